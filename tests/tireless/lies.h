// Answers that no good server gives: a number, a text or a list in them is another one.
#pragma once

#include <random>
#include <string>
#include <string_view>

std::string lie(std::mt19937& chance, int command, std::string_view body);  // the truth most of the time
