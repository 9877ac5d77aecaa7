// What a scene or pop-up is opened with when it is named by a text: values by position, any of them absent.
#pragma once

#include <any>
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "app/system/once.h"
#include "stage/own.h"

using Args = std::vector<std::any>;

// The value at a position: an absent one is T{}; whole numbers and texts change into each other's kinds, nothing else does.
template <class T>
T arg(const Args& args, size_t at) {
  if (at >= args.size() || !args[at].has_value()) return T{};
  const std::any& value = args[at];
  if (const T* exact = std::any_cast<T>(&value)) return *exact;
  if constexpr (std::is_integral_v<T> || std::is_floating_point_v<T> || std::is_enum_v<T>) {
    if (const auto* v = std::any_cast<int>(&value)) return T(*v);
    if (const auto* v = std::any_cast<int64_t>(&value)) return T(*v);
    if (const auto* v = std::any_cast<double>(&value)) return T(*v);
  }
  if constexpr (std::is_same_v<T, std::string>) {
    if (const auto* v = std::any_cast<const char*>(&value)) return *v;
    if (const auto* v = std::any_cast<std::string_view>(&value)) return std::string(*v);
  }
  throw std::invalid_argument("argument " + std::to_string(at + 1) + " is of another kind");
}

// A window to open later, by its module path. Its door fills this in, so that what it is told fits.
struct Back {
  std::string path = {};
  Args args = {};
  explicit operator bool() const { return !path.empty(); }
  bool open() const;  // false: nothing stands here, or the window was refused
};

// Makers by name. Only what is written here can be opened by a name from a table, a packet or a file.
template <class Base>
class Registry {
 public:
  using Make = std::function<stage::Ref<Base>(const Args&)>;
  static std::map<std::string, Make, std::less<>>& all() {
    static std::map<std::string, Make, std::less<>> makers;
    return makers;
  }
  template <class T, class... A>
  static bool add(const char* name, const char* by) {
    return registered::once("the window or scene", name, by) &&
           all().emplace(name, [](const Args& args) { return build<T, A...>(args, std::index_sequence_for<A...>{}); }).second;
  }

 private:
  template <class T, class... A, size_t... I>
  static stage::Ref<Base> build(const Args& args, std::index_sequence<I...>) {
    return stage::make<T>(arg<A>(args, I)...);
  }
};
