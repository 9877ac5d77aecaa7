/*
 * Remembers where an exception was thrown and makes readable lines of it. The program's own
 * __cxa_throw stands before the runtime's: it stores bare addresses for the thread, then calls the
 * real one. Files and names are looked up only when text() is asked.
 */
#include "app/system/call_stack.h"

#include <backtrace.h>
#include <cxxabi.h>
#include <dlfcn.h>
#include <fmt/format.h>

#include <cstdlib>
#include <memory>
#include <string_view>
#include <typeinfo>

namespace {

thread_local struct {
  const char* thrown = nullptr;
  callStack::Stack stack;
} last;

void unreadable(void*, const char*, int) {}

backtrace_state* program() {
  // libbacktrace can't free a state, so one serves the whole run; `true` lets several threads
  // share it.
  static backtrace_state* const known = backtrace_create_state(nullptr, true, unreadable, nullptr);
  return known;
}

// Compilers write where the file was when they read it: what counts begins at the project's folder.
std::string_view inProject(std::string_view file) {
  // "/home/me/game/src/app/app.cpp" becomes "src/app/app.cpp"; the last match counts.
  for (const std::string_view folder : {"/src/", "/tests/"})
    if (const auto at = file.rfind(folder); at != file.npos && !file.starts_with("/usr/")) return file.substr(at + 1);
  return {};
}

int writeLine(void* to, uintptr_t, const char* file, int line, const char* function) {
  const auto place = inProject(file ? file : "");
  if (place.empty() || place == "src/stage/loop.h" || place == "src/app/system/call_stack.cpp") return 0;
  // The demangled name is malloc'ed, hence std::free. For a name that isn't mangled there is none,
  // and the raw one is used.
  const std::unique_ptr<char, void (*)(void*)> plain(function ? abi::__cxa_demangle(function, nullptr, nullptr, nullptr) : nullptr, std::free);
  const std::string_view name = plain ? plain.get() : function ? function : "";
  if (name.starts_with("__invoke")) return 0;  // the library's way to a callback
  *static_cast<std::string*>(to) += fmt::format("\n  {}:{} {}", place, line, name.substr(0, name.find('<', 1)));
  // Zero means go on: one address may stand for several inlined functions.
  return 0;
}

}  // namespace

// Every throw passes here, also those of the standard library.
void __cxxabiv1::__cxa_throw(void* thrown, std::type_info* type, void (*destroy)(void*)) {
  last.thrown = static_cast<const char*>(thrown);
  last.stack.clear();
  const auto keep = [](void* stack, uintptr_t place) {
    static_cast<callStack::Stack*>(stack)->push_back(place);
    return 0;
  };
  backtrace_simple(program(), 1, keep, unreadable, &last.stack);
  // RTLD_NEXT skips this definition; a plain lookup could find it again and never end.
  static const auto real = reinterpret_cast<decltype(&__cxxabiv1::__cxa_throw)>(dlsym(RTLD_NEXT, "__cxa_throw"));
  real(thrown, type, destroy);
  __builtin_unreachable();
}

const callStack::Stack& callStack::of(const std::exception& error) {
  static const Stack unknown;
  // An object thrown at 1000 whose std::exception part lies at 1016 gives 16, which passes as the
  // same object.
  const auto inside = reinterpret_cast<const char*>(&error) - last.thrown;  // the base may stand behind others
  return last.thrown && inside >= 0 && inside < 256 ? last.stack : unknown;
}

std::string callStack::text(const Stack& stack) {
  std::string all;
  for (const uintptr_t place : stack) backtrace_pcinfo(program(), place, writeLine, unreadable, &all);
  return all;
}
