// Every window's layout as a player sees it, in both languages and both ways up: nothing that it shows is missing, and its letters can be read.
#include <gtest/gtest.h>

#include <filesystem>

#include "app/app.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "stage/edit.h"
#include "stage/layout.h"
#include "stage/scene.h"

using namespace stage;

namespace {

// A line in a low box shrinks until it fits.
void expectLegible(const Node& node, const std::string& where) {
  const auto* label = dynamic_cast<const Label*>(&node);
  if (label && label->fixed() && label->size().w > 0 && label->size().h < label->font() * 2.3f) {
    const float size = label->font() * std::min(1.f, label->size().w / std::max(1.f, measure(label->text(), label->font()).w));
    EXPECT_GE(size, 16.f) << where << ": \"" << label->text() << "\" has " << label->size().w << " points of room";
  }
  if (const auto* edit = dynamic_cast<const Edit*>(&node)) EXPECT_FALSE(lang::has(edit->hint())) << where << ": " << edit->hint();
  for (const auto& child : node.children())
    if (child->visible()) expectLegible(*child, where);
}

TEST(Layouts, CanBeShownAndRead) {
  namespace fs = std::filesystem;
  showSamples(true);
  for (const std::string language : {"en", "zh"}) {
    lang::load(language);
    for (const auto& [w, h] : {std::pair{640, 960}, {960, 640}}) {
      fit(w, h);
      for (const auto& folder : fs::directory_iterator("res/layout")) {
        if (!folder.is_directory() || folder.path().filename() == "template" || folder.path().filename() == "gallery") continue;
        for (const auto& file : fs::directory_iterator(folder)) {
          const std::string name = folder.path().filename().string() + "/" + file.path().stem().string();
          const auto scene = make<Scene>();
          enter(scene);
          step(0);
          expectLegible(*app.loadJson(scene.get(), name), name + " " + language + (h > w ? " standing" : ""));
          step(0.1);
        }
      }
    }
  }
  showSamples(false);
  lang::load(app.config.game.USE_LANG);
}

}  // namespace
