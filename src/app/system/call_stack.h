// Where an exception was thrown, for whoever reads the log.
#pragma once

#include <cstdint>
#include <exception>
#include <string>
#include <vector>

namespace callStack {

using Stack = std::vector<uintptr_t>;
const Stack& of(const std::exception&);  // of the one caught last on this thread; empty for any other
std::string text(const Stack&);          // a line for each of our own functions, the innermost first: "  src/app/app.cpp:30 init"

}  // namespace callStack
