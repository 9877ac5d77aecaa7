// Where files are: what ships, and what the client writes.
#pragma once

#include <string>
#include <string_view>

std::string FULL_PATH(std::string_view name);  // the name itself if no search path has it

namespace helper::file {

bool isExist(std::string_view path);
// Both with a "/" at the end.
std::string writablePath();         // a folder for this user alone
std::string getWritablePathRoot();  // where tools write what ships: the desktop's own resources, else the same folder

}  // namespace helper::file
