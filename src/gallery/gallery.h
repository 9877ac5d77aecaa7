// A page for each kind of thing, to look at and to play with. A page registers itself:
//
//   PAGE("buttons", [](Node& page) { gallery::lay(page, "buttons"); });
//
// `page` is as large as the view below the title; it is built anew when the view turns. contents.h gives it a title and an icon.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "stage/scene.h"

namespace gallery {

using Build = std::function<void(stage::Node& page)>;
std::map<std::string, Build, std::less<>>& pages();
std::vector<std::string> order();  // their names, as one leads to the next
// A scene with this page, and ways to the others; without a name, the first.
void open(std::string_view page = "", stage::Transition how = {stage::Transition::crossFade, 0.2f});

// ---- For pages ----
stage::Ref<stage::Node> lay(stage::Node& page, std::string_view layout);  // res/layout/gallery/<layout>.json, in the player's language
std::string say(std::string_view text);                                   // in the player's language; the English stands in res/text/gallery.csv
void onTap(stage::Node& node, std::function<void()> what);                // gives way under the finger; `what` hears the tap

struct Page {
  Page(const char* name, Build build) { pages().emplace(name, std::move(build)); }
};

}  // namespace gallery

#define PAGE_NAME2(line) page_##line
#define PAGE_NAME(line) PAGE_NAME2(line)
#define PAGE(name, ...) static const gallery::Page PAGE_NAME(__LINE__)(name, __VA_ARGS__)
