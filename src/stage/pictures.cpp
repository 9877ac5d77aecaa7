// Sheets and single pictures, the pages that small ones share, and grey copies: see canvas.h.
#include <algorithm>
#include <array>
#include <map>
#include <nlohmann/json.hpp>
#include <optional>
#include <span>

#include "stage/canvas.h"
#include "stage/figure.h"
#include "stage/files.h"
#include "stage/large.h"
#include "stage/letters.h"

namespace stage {

namespace {

constexpr int page_side = 2048, letters = 512;  // a page for letters alone is that high: a new one is quickly made

// The state of one loaded sheet. Known::in points at it inside the map loaded, whose entries keep
// their address until they are erased.
struct Sheet {
  double asked = 0;              // when somebody last wanted something of it
  bool shared = false;           // its room among the letters can't be given back, so it stays
  // This is compared with the source of grey copies and owns nothing.
  const Texture* own = nullptr;  // unless it is shared
};
SDL_Renderer* screen = nullptr;
// Counts the renderers set so far. A Texture remembers the count at its birth and so knows whether
// its handle still belongs to the present one.
int screens = 0;
struct Known {
  Frame frame;
  Sheet* in;
};
// These frames own a share of their texture, so a sheet's texture lives at least as long as its
// names stand here.
std::map<std::string, Known, std::less<>> named;
// Weak, so a single picture goes when the last frame that shows it does.
std::map<std::string, Weak<Texture>, std::less<>> files;
std::map<std::string, Sheet, std::less<>> loaded;
std::map<std::string, Weak<Texture>, std::less<>> shown;  // the sheets' textures: one that was dropped may still be on the screen
// A grey copy and where it came from. It is found again by the address of the source texture and
// the uv in it.
struct Grey {
  Weak<Texture> from;
  Rect uv;
  Frame to;
  std::string dropped;  // the sheet that it comes from, while that isn't loaded: the copy's room can't be given back
};
std::vector<Grey> greys;
Frame spot, lost;

Frame whole(const Ref<Texture>& texture, float points_per_pixel = 1) {
  return {texture, {0, 0, 1, 1}, {float(texture->w) * points_per_pixel, float(texture->h) * points_per_pixel}};
}

int64_t texture_bytes = 0;
// IYUV takes one and a half bytes a pixel, anything else is counted as four: 100 by 100 gives
// 15000 or 40000.
int64_t bytesOf(const Texture& texture) {
  uint32_t format = 0;
  if (texture.handle) SDL_QueryTexture(texture.handle, &format, nullptr, nullptr, nullptr);
  return int64_t(texture.w) * texture.h * (format == SDL_PIXELFORMAT_IYUV ? 3 : 8) / 2;
}
}  // namespace
int64_t textureBytes() { return texture_bytes; }

// Turns the uv back into pixels. The half rounds, since a fraction such as 99.9999 would otherwise
// be cut to 99. At least one pixel remains, also for a frame of no width like white().
SDL_Rect pixelsOf(const Frame& frame) {
  const auto whole = [](float part, int all) { return int(part * float(all) + 0.5f); };
  const auto [w, h] = std::pair(frame.sheet->w, frame.sheet->h);
  return {whole(frame.uv.x, w), whole(frame.uv.y, h), std::max(1, whole(frame.uv.w, w)), std::max(1, whole(frame.uv.h, h))};
}

// Takes over the surface: the caller goes on with the result alone, as the one passed in is freed
// when it had to be converted. Null comes back for null and for a failed conversion.
SDL_Surface* argb(SDL_Surface* surface) {
  if (!surface || surface->format->format == SDL_PIXELFORMAT_ARGB8888) return surface;
  SDL_Surface* made = SDL_ConvertSurfaceFormat(surface, SDL_PIXELFORMAT_ARGB8888, 0);
  SDL_FreeSurface(surface);
  return made;
}

void premultiply(SDL_Surface* surface) {
  SDL_PremultiplyAlpha(surface->w, surface->h, surface->format->format, surface->pixels, surface->pitch, surface->format->format, surface->pixels,
                       surface->pitch);
}

SDL_Texture* newTexture(uint32_t format, int access, int w, int h) {
  SDL_Texture* made = SDL_CreateTexture(screen, format, access, w, h);
  if (!made) return nullptr;
  SDL_SetTextureBlendMode(made, premultiplied());
  SDL_SetTextureScaleMode(made, SDL_ScaleModeLinear);
  return made;
}

Texture::Texture(SDL_Texture* handle, int w, int h) : handle(handle), w(w), h(h), screen_(screens) { texture_bytes += bytesOf(*this); }
Texture::~Texture() {
  // The count of bytes is left alone too, because setRenderer() has already set it to zero.
  if (screen_ != screens) return;  // it went with its renderer
  texture_bytes -= bytesOf(*this);
  if (handle) SDL_DestroyTexture(handle);
}

SDL_Renderer* renderer() { return screen; }
// The order matters. Textures let go before ++screens are still destroyed by hand and taken off
// the count; those that somebody holds longer see another number and leave their handle alone.
// named goes before loaded, into which it points, and before atlas().clear(), which keeps pages
// that a name still uses.
void setRenderer(SDL_Renderer* to) {
  finishPictures();
  named.clear();
  files.clear();
  shown.clear();
  loaded.clear();
  greys.clear();
  spot = lost = {};
  atlas().clear();
  dropFigures(true);  // they keep pictures, and so do texts
  dropLetters();
  screen = to;
  ++screens;
  texture_bytes = 0;
}

// The result is source + destination * (1 - alpha), so the colours must already be multiplied by
// their alpha. A colour with an alpha of 0 is simply added.
SDL_BlendMode premultiplied() {
  static const SDL_BlendMode mode = SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                                               SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
  return mode;
}

// Takes over the surface and frees it. With clear the colours are multiplied by their alpha first.
// Without a renderer the texture has a size but no handle, so frames can still be measured; if the
// renderer has no room the result is empty.
Ref<Texture> upload(SDL_Surface* surface, bool clear) {
  surface = argb(surface);
  if (!surface) return {};
  if (clear) premultiply(surface);
  Ref<Texture> made;
  if (!screen)
    made = make<Texture>(nullptr, surface->w, surface->h);
  else if (SDL_Texture* texture = newTexture(SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, surface->w, surface->h)) {
    SDL_UpdateTexture(texture, nullptr, surface->pixels, surface->pitch);
    made = make<Texture>(texture, surface->w, surface->h);
  }
  SDL_FreeSurface(surface);
  return made;
}

// ---- The shared pages ----

Atlas& atlas() {
  static Atlas shared;
  return shared;
}

// What only letters and grey copies have filled goes; whoever shows them keeps them so long.
void Atlas::clear() {
  // Holding the textures here keeps their addresses valid while the frames are compared with them
  // below.
  std::vector<Ref<Texture>> gone;
  std::erase_if(pages_, [&](const Page& page) {
    if (std::ranges::any_of(named, [&](const auto& known) { return known.second.frame.sheet == page.texture; })) return false;
    gone.push_back(page.texture);
    return true;
  });
  if (gone.empty()) return;
  const auto lost = [&](const Frame& frame) { return std::ranges::find(gone, frame.sheet) != gone.end(); };
  if (lost(spot)) spot = {};
  std::erase_if(greys, [&](const Grey& known) { return lost(known.to); });
  dropLetters(lost);
}

// Takes over the surface, also when there is no room and the frame is empty. The pixels go in as
// they are, so colours with transparency have to come multiplied by their alpha.
Frame Atlas::add(SDL_Surface* surface, float points) {
  surface = argb(surface);
  if (!surface) return {};
  const Frame made = room(surface->w, surface->h, points);
  if (made) {
    const SDL_Rect place = pixelsOf(made);
    SDL_UpdateTexture(made.sheet->handle, &place, surface->pixels, surface->pitch);
  }
  SDL_FreeSurface(surface);
  return made;
}

// Finds a place and leaves filling it to the caller. What is larger than a page gets a texture of
// its own; more than 256 high takes a corner as described below; the rest stand side by side in
// rows.
Frame Atlas::room(int w, int h, float points) {
  if (w > page_side || h > page_side) {
    SDL_Texture* texture = newTexture(SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, w, h);
    return texture ? whole(make<Texture>(texture, w, h), points) : Frame();
  }
  // A large picture takes the corner of an untouched area; what is left beside and below it are areas of their own.
  const auto put = [&](Page& page) -> std::optional<SDL_Rect> {
    for (size_t i = 0; i < page.areas.size(); ++i) {
      Area& area = page.areas[i];
      if (h > 256) {
        if (area.x || area.y || w > area.w || h > area.h) continue;
        const Area old = area;
        // A picture of 300 by 400 in an empty page of 2048 leaves 1747 by 400 beside it and 2048
        // by 1647 below. The old area is copied first, because its slot is overwritten and
        // push_back() may move the list.
        page.areas[i] = {old.left + w + 1, old.top, old.w - w - 1, h};
        page.areas.push_back({old.left, old.top + h + 1, old.w, old.h - h - 1});
        return SDL_Rect{old.left, old.top, w, h};
      }
      if (w > area.w) continue;
      // The row is full, so the next begins under its highest picture: after a row at 0 that is 20
      // high it starts at 21.
      if (area.x + w > area.w) {
        area.x = 0;
        area.y += std::exchange(area.row, 0) + 1;
      }
      if (area.y + h > area.h) continue;
      const SDL_Rect place{area.left + area.x, area.top + area.y, w, h};
      // The spare pixel keeps linear filtering from mixing in the neighbour.
      area.x += w + 1;
      area.row = std::max(area.row, h);
      return place;
    }
    return {};
  };
  std::optional<SDL_Rect> place;
  Page* page = nullptr;
  for (size_t i = 0; i < pages_.size() && !place; ++i) place = put(*(page = &pages_[i]));
  if (!place) {
    // Large pictures need the full height. Either way the new page has room for what is asked, so
    // the second put() succeeds.
    const int high = h > 256 ? page_side : letters;
    SDL_Texture* texture = newTexture(SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, page_side, high);
    if (!texture) return {};
    pages_.push_back({make<Texture>(texture, page_side, high), {{0, 0, page_side, high}}});
    // SDL leaves the pixels of a new texture undefined, and the gaps between pictures are not
    // written by add().
    wipe(*pages_.back().texture);
    place = put(*(page = &pages_.back()));
  }
  const float across = 1.f / page_side, down = 1 / float(page->texture->h);
  return {page->texture, {float(place->x) * across, float(place->y) * down, float(w) * across, float(h) * down}, {float(w) * points, float(h) * points}};
}

// ---- By name ----

const Frame& white() {
  if (!spot) {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 6, 6, 32, SDL_PIXELFORMAT_ARGB8888);
    SDL_FillRect(surface, nullptr, 0xffffffff);
    spot = atlas().add(surface);
    // A uv without size in the middle of the white square reads the same spot at each corner, so
    // filtering reaches no edge. If there was no room, spot stays empty and the next call tries
    // again.
    if (spot) spot.uv = {spot.uv.x + spot.uv.w / 2, spot.uv.y + spot.uv.h / 2, 0, 0};
  }
  return spot;
}

const Frame& placeholder() {
  if (lost) return lost;
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 48, 48, 32, SDL_PIXELFORMAT_ARGB8888);
  for (int i = 0; i < 16; ++i) {
    const SDL_Rect cell{i % 4 * 12, i / 4 * 12, 12, 12};
    // Adding the row number shifts the pattern by one cell a row: cell 0 gives 0, and cell 4 right
    // below it gives 1.
    SDL_FillRect(surface, &cell, (i + i / 4) % 2 ? 0xffff00c8 : 0xffffe600);
  }
  return lost = whole(upload(surface, false));
}

// "shop/coat" lies in the sheet "shop", which is loaded at its first use. Of some only a few pictures are shown at once: there each
// one has a sheet of its own, "shop/coat", or each film, "shop/bell" for "shop/bell_3".
static std::array<size_t, 3> sheetEnds(std::string_view name) { return {name.find('/'), name.size(), name.rfind('_')}; }

// Looks for the name, then loads the possible sheets one after another until one brings it.
// Finding it also renews the sheet's time for dropSheets(). The pointer leads into named and is
// good until the sheet is dropped.
static const Frame* frameNamed(std::string_view name) {
  const auto known = [name]() -> const Frame* {
    const auto found = named.find(name);
    if (found == named.end()) return nullptr;
    found->second.in->asked = now();
    return &found->second.frame;
  };
  const Frame* frame = known();
  for (const size_t end : sheetEnds(name))
    if (!frame && end != name.npos && loadSheet(name.substr(0, end))) frame = known();
  return frame;
}

// For a "#" name this may load the sheet; for a file it merely looks whether there is one.
bool hasPicture(std::string_view name) { return name.starts_with('#') ? bool(frameNamed(name.substr(1))) : bool(findFile(name)); }

Frame picture(std::string_view name) {
  if (name.starts_with('#')) {
    if (const Frame* found = frameNamed(name.substr(1))) return *found;
  } else if (const auto found = files.find(name); found != files.end() && found->second) {
    return whole(found->second.lock());
  } else if (findFile(name)) {
    // This branch is reached when no living texture is known for the name, so openPictures() gives
    // back exactly one. If the file can't be read, that is the placeholder's.
    return whole(openPictures({std::string(name)})[0]);
  }
  missing("picture", name);
  return placeholder();
}

// Those of several sheets, too, are read at once.
static void openSheets(std::span<const std::string> names) {
  std::vector<std::string> wanted;
  for (const std::string_view all : names) {
    const auto name = all.substr(1);
    if (named.contains(name)) continue;
    for (const size_t end : sheetEnds(name)) {
      std::string sheet(name.substr(0, end));
      // The first possible sheet that has a description is taken, in the same order in which
      // frameNamed() tries them.
      if (end == name.npos || !findFile(sheet + ".json")) continue;
      // A sheet whose texture is still shown needs no reading ahead: placeOf() will take that
      // texture up again.
      if (!loaded.contains(sheet) && !shown[sheet] && std::ranges::find(wanted, sheet) == wanted.end()) wanted.push_back(std::move(sheet));
      break;
    }
  }
  for (const auto& sheet : wanted) loadSheet(sheet);
}

// The caller has to hold what comes back, since files is weak. The list is sorted and leaves out
// "#" names, doubles and files already open, so it doesn't line up with the names passed in.
std::vector<Ref<Texture>> openPictures(std::vector<std::string> names) {
  std::ranges::sort(names);
  names.erase(std::unique(names.begin(), names.end()), names.end());
  const auto files_from = std::stable_partition(names.begin(), names.end(), [](const auto& name) { return name.starts_with('#'); });
  openSheets({names.begin(), files_from});
  names.erase(names.begin(), files_from);
  // contains() comes first, as files[name] alone would add an empty entry.
  std::erase_if(names, [](const auto& name) { return files.contains(name) && files[name]; });
  std::vector<Ref<Texture>> made;
  for (const auto& name : names) {
    auto texture = openFile(name);
    if (!texture) missing("picture", name);
    // lost holds the placeholder, so this weak entry stays alive until the next setRenderer().
    files[name] = made.emplace_back(texture ? texture : placeholder().sheet);  // it isn't tried again
  }
  return made;
}

// The pixels as the renderer has them; null if it has no room to draw them anew.
static SDL_Surface* copyOf(const Frame& frame) {
  finishPictures(frame.sheet.get());
  const SDL_Rect from = pixelsOf(frame);
  // SDL reads pixels back from the render target, so the frame is drawn into one of its own size
  // first.
  SDL_Texture* target = newTexture(SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, from.w, from.h);
  if (!target) return nullptr;
  SDL_Texture* before = SDL_GetRenderTarget(screen);
  SDL_SetRenderTarget(screen, target);
  SDL_SetRenderDrawColor(screen, 0, 0, 0, 0);
  // Over a target of zeros the blending adds nothing, and the pixels arrive unchanged.
  SDL_RenderClear(screen);
  SDL_RenderCopy(screen, frame.sheet->handle, &from, nullptr);
  SDL_Surface* copy = SDL_CreateRGBSurfaceWithFormat(0, from.w, from.h, 32, SDL_PIXELFORMAT_ARGB8888);
  SDL_RenderReadPixels(screen, nullptr, copy->format->format, copy->pixels, copy->pitch);
  // The caller may be in the middle of drawing elsewhere, so its target is put back.
  SDL_SetRenderTarget(screen, before);
  SDL_DestroyTexture(target);
  return copy;
}

Frame grey(const Frame& frame) {
  if (!frame) return frame;
  // A copy whose source has ended can't be found again, unless its sheet was dropped and may come
  // back.
  std::erase_if(greys, [](const Grey& known) { return !known.from && known.dropped.empty(); });
  for (const Grey& known : greys)
    if (frame.sheet == known.from.get() && known.uv == frame.uv) return known.to;
  SDL_Surface* copy = copyOf(frame);
  // Without a copy the coloured frame is shown; nothing is noted, so the next call tries again.
  if (!copy) return frame;
  for (int y = 0; y < copy->h; ++y) {
    auto* row = reinterpret_cast<uint32_t*>(static_cast<char*>(copy->pixels) + y * copy->pitch);
    for (int x = 0; x < copy->w; ++x) {
      // The weights add up to 1000, so the result stays within 255: full red gives 76. As a
      // weighted mean it also never exceeds the alpha if the three colours don't, and the pixel
      // stays properly multiplied.
      const uint32_t p = row[x], v = ((p >> 16 & 255) * 299 + (p >> 8 & 255) * 587 + (p & 255) * 114) / 1000;
      row[x] = (p & 0xff000000) | v << 16 | v << 8 | v;
    }
  }
  const bool alone = frame.uv == Rect{0, 0, 1, 1} || copy->h > 256;  // then the copy is, too, and goes with it: no page of the letters has room
  Frame made = alone ? whole(upload(copy, false)) : atlas().add(copy);
  // The copy was measured in pixels, but the original may be denser: 100 pixels at a density of 2
  // stand 50 wide.
  made.size = frame.size;
  made.cap = frame.cap;
  greys.push_back({frame.sheet, frame.uv, made, ""});
  return made;
}

// ---- Sheets ----

// Its pictures stay where somebody still shows them; else they lie among the shared ones, or in a texture of their own.
static Frame placeOf(const std::string& name, Sheet& sheet, int w, int h) {
  Weak<Texture>& before = shown[name];
  Frame all;
  // A texture that outlived dropSheet() is used again, which saves reading it and keeps a second
  // one from being made. Sharing needs a renderer; without one the sheet gets a texture of its
  // own.
  if (before)
    all = whole(before.lock());
  else if (sheet.shared && screen)
    readInto(all = atlas().room(w, h), stripsOf(name, h));
  else
    all = whole(openStrips(name, w, h));
  if (!sheet.shared) sheet.own = (before = all.sheet).get();
  // The copies made before the sheet was dropped are tied to its present texture, so grey() finds
  // them by address again.
  for (Grey& known : greys)
    if (known.dropped == name) {
      known.from = all.sheet;
      known.dropped.clear();
    }
  return all;
}

static void readFrames(std::string_view name, Sheet& sheet, const nlohmann::json& frames, const Frame& all, float w, float h) {
  bool damaged = false;
  float finest = 0;
  for (const auto& [key, frame] : frames.items()) {
    const auto& place = frame.at("place");
    const float x = place.at(0), y = place.at(1), fw = place.at(2), fh = place.at(3), cap = frame.value("cap", 0.f), density = frame.value("density", 1.f);
    // A frame that fails this is left out and the others still count; the log names the first one.
    if (x < 0 || y < 0 || fw <= 0 || fh <= 0 || x + fw > w || y + fh > h || density <= 0) {
      if (!std::exchange(damaged, true)) log("the sheet " + std::string(name) + " is damaged: the frame " + key + " lies outside");
      continue;
    }
    // Places are pixels in the sheet, and the sheet may itself be a part of a page. If it fills
    // 0.1 of the page from 0.5 on, a frame at 50 of 200 begins at 0.525.
    const Rect uv{all.uv.x + x / w * all.uv.w, all.uv.y + y / h * all.uv.h, fw / w * all.uv.w, fh / h * all.uv.h};
    // The size is in points: 200 pixels at a density of 2 are 100. A key that another sheet has
    // used before now leads here.
    named[key] = {{all.sheet, uv, {fw / density, fh / density}, cap}, &sheet};
    finest = std::max(finest, density);
  }
  if (finest > 2 && !sheet.shared && screen) soften(all.sheet);  // drawn for a large card, it also stands small in a list
}

// True means that there is a description, not that it was sound. A missing one leaves no entry and
// is looked for again at the next call.
bool loadSheet(std::string_view name) {
  if (const auto there = loaded.find(name); there != loaded.end()) {
    there->second.asked = now();
    return true;
  }
  const auto text = readFile(std::string(name) + ".json");
  if (!text) return false;
  Sheet& made = loaded.emplace(name, Sheet{now()}).first->second;  // a damaged one, too, is read only once
  try {
    const auto json = nlohmann::json::parse(*text);
    const float width = json.at("size").at(0), height = json.at("size").at(1);
    // This has to be set before placeOf(), which chooses the texture by it.
    made.shared = json.value("shared", false);
    if (!(width >= 1 && height >= 1 && width <= 4096 && height <= 4096)) throw std::runtime_error("it has no size between 1 and 4096");
    const int w = int(width), h = int(height);
    readFrames(name, made, json.at("frames"), placeOf(std::string(name), made, w, h), float(w), float(h));
  } catch (const std::exception& error) {
    log("the sheet " + std::string(name) + " is damaged: " + error.what());
  }
  return true;
}

// Forgets the names, while frames already handed out keep the texture alive and shown can find it
// again.
void dropSheet(std::string_view name) {
  const auto found = loaded.find(name);
  if (found == loaded.end()) return;
  // A shared sheet has no own, and a source that has ended is null as well; the first test keeps
  // those two from counting as equal.
  for (Grey& known : greys)
    if (known.from && known.from.get() == found->second.own) {
      known.from = {};
      known.dropped = name;
    }
  // The names go first, as they are recognised by the address of the entry erased next.
  std::erase_if(named, [in = &found->second](const auto& known) { return known.second.in == in; });
  loaded.erase(found);
}

// Drops sheets last asked for before since, except shared ones and those that keep holds back;
// keep is asked last. The names are a copy, because dropSheet() erases from loaded during the
// loop.
void dropSheets(double since, const std::function<bool(std::string_view)>& keep) {
  for (const auto& name : sheets())
    if (!loaded[name].shared && loaded[name].asked < since && !keep(name)) dropSheet(name);
}

std::vector<std::string> sheets() {
  std::vector<std::string> names;
  for (const auto& [name, sheet] : loaded) names.push_back(name);
  return names;
}

}  // namespace stage
