// Resources that came after the install. Each package lies in a folder of its own before all that was there, so nothing is ever
// written over: until a new one is whole, checked and listed, the client starts with the old ones.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace package {

void useAll();  // at start, those of this client; an older client's go

struct Source {
  std::string url, md5;
  int64_t size = 0;
};
// Downloads, goes on where an earlier try has ended, checks, unpacks, and puts it in place in one step. `done` is told why not, or "".
void install(const Source& source, std::function<void(double percent)> progress, std::function<void(const std::string& why_not)> done);

// A compressed tar of files into a folder; false, and there may be a part of it, unless all is well. Links, devices and ways out
// of the folder are refused.
bool unpack(const std::string& archive, const std::string& folder);

}  // namespace package
