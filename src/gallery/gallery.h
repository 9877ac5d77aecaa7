// A page for each kind of thing, to look at and to play with. A page registers itself:
//
//   PAGE("button", [](Node& page) { page.add(...); });
//
// `page` is as large as the view below the title; it is built anew when the view turns.
#pragma once

#include <functional>
#include <map>
#include <string>

#include "stage/scene.h"

namespace gallery {

using Build = std::function<void(stage::Node& page)>;
std::map<std::string, Build>& pages();
// A scene with this page, and ways to the others.
void open(const std::string& page = "", stage::Transition how = {stage::Transition::crossFade, 0.2f});
void onTap(stage::Node& node, std::function<void()> what);  // gives way under the finger; `what` hears the tap

struct Page {
  Page(const char* name, Build build) { pages().emplace(name, std::move(build)); }
};

}  // namespace gallery

#define PAGE_NAME2(line) page_##line
#define PAGE_NAME(line) PAGE_NAME2(line)
#define PAGE(name, ...) static const gallery::Page PAGE_NAME(__LINE__)(name, __VA_ARGS__)
