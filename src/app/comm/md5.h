// The digest that the servers ask for in signatures.
#pragma once

#include <string>
#include <string_view>

std::string md5(std::string_view text);  // 32 hexadecimal digits, lower case
std::string md5File(const std::string& path);
