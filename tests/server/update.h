// New resources for phones, as long as the process runs. The order "update" offers some.
#pragma once

#include <string>
#include <utility>
#include <vector>

namespace update {

struct Package {
  std::string bytes, md5;
};
std::vector<Package>& packages();
std::vector<size_t> since(const std::string& version);  // "20180401.001.2" has all before the third; their places

using Files = std::vector<std::pair<std::string, std::string>>;  // name and content
std::string packed(const Files& files, char kind = '0');         // kind: as in a tar's head
void offer(std::string bytes);

inline bool forgets = false;         // what a phone has: all is new to it each time
inline std::vector<size_t> arrives;  // bytes of the next downloads, before the line of each breaks

}  // namespace update
