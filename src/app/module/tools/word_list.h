// The names that the code shares, for an editor's word list.
#pragma once

#include <string>
#include <vector>

namespace tools {

std::vector<std::string> words();                             // "LANG.OK", "csv.item.name", "GameCmd_pb.LOGIN"; in groups, each in its own order
std::string wordList(const std::vector<std::string>& names);  // the editor's file; names that are nobody else's business are left out

}  // namespace tools
