// An error that escaped a callback: told in the log, reported where that is wanted. The next event is served as ever.
#pragma once

#include <exception>

void onScriptError(const char* where, const std::exception& error);
