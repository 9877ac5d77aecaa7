// Resources that came after the install. Each package lies in a folder of its own before all that was there, so nothing is ever
// written over: until a new one is whole, checked and listed, the client starts with the old ones.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace package {

void useAll();       // at start, those of this client; an older client's go, and those that it can't start with
void startedWell();  // a better one could be fetched now
bool has(const std::string& md5);

struct Source {
  std::string url, md5;
  int64_t size = 0;
};
enum class Result : uint8_t {
  good,
  cut,     // the line broke, or nobody answered; what has come is kept
  full,    // the phone has no room for it
  broken,  // it isn't what was announced, or nothing that can be unpacked
};
// Downloads, goes on where an earlier try has ended, checks, unpacks, and puts it in place in one step.
void install(const Source& source, std::function<void(double percent)> progress, std::function<void(Result)> done);

// A tar or a zip into a folder. Unless all is well there may be a part of it. Links, devices and ways out of the folder are refused.
Result unpack(const std::string& archive, const std::string& folder);

}  // namespace package
