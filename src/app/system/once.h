// Tables that source files add themselves to before the program starts. A name that two of them take is a mistake that would
// hide one of the two for good, so it ends the start and names both.
#pragma once

#include <string>

namespace registered {

bool once(const char* kind, const std::string& name, const char* by);  // true, or the end of the program

}

#define REGISTERED_HERE2(line) #line
#define REGISTERED_HERE1(line) REGISTERED_HERE2(line)
#define REGISTERED_HERE __FILE__ ":" REGISTERED_HERE1(__LINE__)
