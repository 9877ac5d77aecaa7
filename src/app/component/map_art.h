// What a map is drawn with. Whoever builds one needs all of it; behind the clouds it is read before, a step in each frame.
#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "stage/figure.h"
#include "stage/large.h"

// The ground lies in eight tiles, <name><first>.png and so on, four in a row.
inline std::vector<stage::Ref<stage::Texture>> openGround(const std::string& name, int first = 0) {
  std::vector<std::string> files;
  for (int i = 0; i < 8; ++i) files.push_back(name + std::to_string(first + i) + ".png");
  auto tiles = stage::openFilms(files);
  for (const auto& tile : tiles)
    if (tile) stage::soften(tile);
  return tiles;
}

// As many as fill a page; false: none is left.
inline bool openSome(std::vector<std::string>& figures) {
  const auto rest = figures.end() - std::min<ptrdiff_t>(12, std::ssize(figures));
  stage::openFigures({rest, figures.end()});
  figures.erase(rest, figures.end());
  return !figures.empty();
}

// An Art that derives from it has next(): one step; false: all is there.
template <class Art>
struct MapArt {
  static std::shared_ptr<Art> whole() {
    auto art = shared();
    while (art->next()) {
    }
    return art;
  }
  static std::function<bool()> ahead() {
    return [art = shared()] { return art->next(); };
  }

 private:
  static std::shared_ptr<Art> shared() {
    static std::weak_ptr<Art> known;
    auto art = known.lock();
    if (!art) known = art = std::make_shared<Art>();
    return art;
  }
};
