/*
 * Keeps who took each kind and name first in a function's static, ready whichever initializer
 * calls first; `by` must outlive it, being stored as a pointer.
 */
#include "app/system/once.h"

#include <cstdio>
#include <cstdlib>
#include <map>
#include <utility>

bool registered::once(const char* kind, const std::string& name, const char* by) {
  static std::map<std::pair<std::string, std::string>, const char*> taken;
  const auto [first, fresh] = taken.emplace(std::pair(kind, name), by);
  if (fresh) return true;
  std::fprintf(stderr, "%s %s is there twice: in %s and in %s\n", kind, name.c_str(), first->second, by);
  std::_Exit(1);
}
