// Every sound to press, and the tunes, which fade into each other.
#include <algorithm>

#include "gallery/gallery.h"
#include "stage/files.h"
#include "stage/list.h"
#include "stage/sound.h"

using namespace stage;

// Fills one list with the fixed tunes and another with whatever else the sound folder holds. Both
// go through dress, which titles a button and ties its tap to a sound: tunes use sound::play, or
// sound::stop for silence, and the others use sound::effect.
PAGE("sounds", [](Node& page) {
  constexpr std::string_view tunes[] = {"login", "company", "district", "guide", "silence"};
  const auto layout = gallery::lay(page, "sounds");
  const auto dress = [](Node& button, const std::string& name, std::function<void()> play) {
    static_cast<Button&>(button).setTitle(name);
    gallery::onTap(button, std::move(play));
  };
  layout->child<List>("tunes")->fill(std::size(tunes), [=](Node& button, size_t i) {
    dress(button, std::string(tunes[i]), [name = tunes[i]] { name == "silence" ? sound::stop() : sound::play(name); });
  });
  std::vector<std::string> names;
  // Six characters go at the front for "sound/" and four at the end for ".ogg": "sound/login.ogg"
  // has 15, so five stay, "login", which is then left out as a tune.
  for (const auto& file : listFiles("sound", ".ogg"))
    if (std::string name = file.substr(6, file.size() - 10); std::find(std::begin(tunes), std::end(tunes), name) == std::end(tunes)) names.push_back(name);
  // The key is the length for names that begin with a digit and 0 for the others. Names with the
  // same key stay in the order of listFiles, as the sort is stable.
  const auto order = [](const std::string& name) { return isdigit(uint8_t(name[0])) ? name.size() : 0; };  // voices last, 2 before 10
  std::ranges::stable_sort(names, {}, order);
  auto* all = layout->child<List>("effects").get();
  all->setColumns(view().lying() ? 5 : 3);
  all->fill(names.size(), [=](Node& button, size_t i) {
    dress(button, isdigit(uint8_t(names[i][0])) ? "voice " + names[i] : names[i], [name = names[i]] { sound::effect(name); });
  });
});
