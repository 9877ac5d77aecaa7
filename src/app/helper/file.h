// Where files are: what ships, and what the client writes.
#pragma once

#include <string>
#include <string_view>

std::string FULL_PATH(std::string_view name);    // the name itself if no search path has it

namespace helper::file {

bool isExist(std::string_view path);
std::string getWritablePathRoot();               // with a "/" at the end; a folder for this user alone

}  // namespace helper::file
