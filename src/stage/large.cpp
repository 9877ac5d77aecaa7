/*
 * Reads large pictures on threads of their own and fills them into textures that are handed out
 * before their pixels are there. readInto() starts the reading and queues where the pixels will
 * lie; takePictures() uploads what is ready within a time limit, and finishPictures() waits for
 * the rest. Smaller pictures share pages, on which free rectangles are kept. The map of readings,
 * the pages and the queue have no lock, so only the decoding itself may run on other threads.
 */
#include "stage/large.h"

#include <SDL2/SDL_image.h>
#include <SDL2/SDL_opengl.h>

#include <algorithm>
#include <climits>
#include <functional>
#include <future>
#include <map>
#include <memory>
#include <numeric>
#include <optional>
#include <semaphore>
#include <string>
#include <thread>

#include "stage/files.h"
#include "stage/page.h"
#include "stage/png.h"
#include "stage/steps.h"

namespace stage {

using Clock = std::chrono::steady_clock;

static SDL_Surface* open(const std::string& path, bool colour) {
  // Without a renderer nothing will be uploaded, so a surface that knows its size is enough.
  if (!renderer())
    if (SDL_Surface* surface = sizeOfPicture(path)) return surface;
  if (SDL_Surface* surface = readPlainPng(path, colour)) return surface;
  SDL_Surface* surface = IMG_Load(path.c_str());
  if (!surface || !colour) return surface;
  // Has to be asked before argb() changes the format. Three bytes a pixel leave no room for alpha,
  // so there is nothing to premultiply.
  const bool solid = surface->format->BytesPerPixel == 3;
  surface = argb(surface);
  if (surface && !solid) premultiply(surface);
  return surface;
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
// A finished reading keeps its pixels here until read() takes it out. Erasing one that still runs
// would wait for it, as futures of std::async do.
static std::map<std::string, std::future<Surface>, std::less<>> ahead;  // by path

static void beginReading(const std::string& path, bool colour = true) {
  IMG_Init(IMG_INIT_JPG | IMG_INIT_PNG);  // before the threads would all do it
  // One core is left to whoever draws meanwhile.
  static std::counting_semaphore<> cores(std::max(1, int(std::thread::hardware_concurrency()) - 1));
  // Each reading has a thread, but only so many decode at once: 7 on 8 cores, and 1 where the
  // number of cores is unknown and comes as 0.
  const auto work = [path, colour] {
    cores.acquire();
    Surface opened(open(path, colour), SDL_FreeSurface);
    cores.release();
    return opened;
  };
  // A path that is already being read is not read twice; the colour asked for first holds.
  if (!ahead.contains(path)) ahead.emplace(path, std::async(std::launch::async, work));
}

// None: there is no such picture, or it is of a kind that doesn't tell its size so easily.
static Surface sizeOf(const std::string& file) {
  const auto path = findFile(file);
  return {path ? sizeOfPicture(*path) : nullptr, SDL_FreeSurface};
}

// Starts all readings before it waits for the first, so they overlap. The surfaces come in the
// order of the files, null where one failed, and belong to the caller.
static std::vector<SDL_Surface*> read(const std::vector<std::string>& files, bool colour) {
  std::vector<std::string> paths;
  for (const auto& file : files) {
    const auto path = findFile(file);
    if (path)
      beginReading(*path, colour);
    else
      missing("picture", file);
    // An empty path keeps the place of a missing file; it finds no reading below and gives null
    // without a second message.
    paths.push_back(path.value_or(""));
  }
  std::vector<SDL_Surface*> opened;
  for (const auto& path : paths) {
    auto read = ahead.extract(path);
    opened.push_back(read ? read.mapped().get().release() : nullptr);
    if (read && !opened.back()) log("can't read the picture " + path);
  }
  return opened;
}

void readAhead(std::vector<std::string> sheets) {
  after(0.1, [sheets = std::move(sheets)] {  // what is about to be drawn comes first
    // Strips are counted from 0 up to the first number without a file. The readings wait in the
    // map until somebody asks for the same path.
    for (const std::string& sheet : sheets)
      for (int strip = 0; const auto path = findFile(sheet + "_" + std::to_string(strip) + ".png"); ++strip) beginReading(*path);
  });
}

void wipe(const Texture& texture) {
  if (!texture.handle) return;
  constexpr int rows = 64;  // small enough to stay in the processor's cache
  // Zeros are transparent in a format of four bytes a pixel, which the pitch below takes for
  // granted. A page 346 high takes five parts of 64 rows and one of 26.
  const std::vector<uint32_t> clear(size_t(texture.w) * rows);
  for (int y = 0; y < texture.h; y += rows) {
    const SDL_Rect part{0, y, texture.w, std::min(rows, texture.h - y)};
    SDL_UpdateTexture(texture.handle, &part, clear.data(), texture.w * 4);
  }
}

std::vector<SDL_Surface*> readPictures(const std::vector<std::string>& files) { return read(files, true); }

static uint32_t formatOf(const Texture& texture) {
  uint32_t format = 0;
  SDL_QueryTexture(texture.handle, &format, nullptr, nullptr, nullptr);
  return format;
}

namespace {

Ref<Texture> blank(uint32_t format, int w, int h) {
  // Without a renderer the texture has a size but no handle, so layout still works and readInto()
  // leaves it alone.
  if (!renderer()) return make<Texture>(nullptr, w, h);
  SDL_Texture* made = newTexture(format, SDL_TEXTUREACCESS_STATIC, w, h);
  return made ? make<Texture>(made, w, h) : Ref<Texture>();
}

// Four figures side by side fit, and up to five rows; strips and small ones find their room beside them.
struct Page {
  static constexpr int wide = 1445, row = 346, high = 5 * row;
  Ref<Texture> texture;
  std::vector<SDL_Rect> free;
  bool smooth = false;

  bool begin(int w, int h, int least = high) {
    texture = blank(SDL_PIXELFORMAT_ARGB8888, std::max(w, wide), std::max(h, least));
    if (!texture) return false;
    free = {{0, 0, texture->w, texture->h}};
    wipe(*texture);
    return true;
  }
  // Where it fits best. What is left beside and below it are rooms of their own.
  std::optional<SDL_Rect> room(int w, int h) {
    // The narrower of the two margins rates a room: 300 x 280 in 400 x 300 leaves 100 and 20, so
    // it counts as 20. The smallest wins, and INT_MAX marks what is too small.
    const auto left = [=](const SDL_Rect& r) { return r.w < w || r.h < h ? INT_MAX : std::min(r.w - w, r.h - h); };
    const auto best = std::ranges::min_element(free, {}, left);
    if (best == free.end() || left(*best) == INT_MAX) return {};
    // A copy, because the entry is overwritten while its old measures are still needed.
    const SDL_Rect r = *best;
    // The larger remainder gets the full side. A picture of 300 x 346 on an empty page of 1445 x
    // 1730 leaves 1144 x 346 beside it and 1445 x 1383 below. One pixel stays free between
    // neighbours, so filtering doesn't mix them; a remainder of -1 never fits anything.
    const bool column = r.w - w > r.h - h;
    *best = {r.x + w + 1, r.y, r.w - w - 1, column ? r.h : h};
    free.push_back({r.x, r.y + h + 1, column ? w : r.w, r.h - h - 1});
    return SDL_Rect{r.x, r.y, w, h};
  }
  std::optional<Frame> put(int w, int h) {
    const auto place = room(w, h);
    if (!place) return {};
    // Each new picture makes the page's smaller levels out of date, so they are ordered again.
    if (smooth) soften(texture);
    const float kx = 1 / float(texture->w), ky = 1 / float(texture->h);
    return Frame{texture, {float(place->x) * kx, float(place->y) * ky, float(w) * kx, float(h) * ky}, {float(w), float(h)}};
  }
};
std::vector<Page> pages;

// A new page is at least so high.
Frame onAPage(int w, int h, int least = Page::high) {
  for (Page& page : pages)
    if (const auto frame = page.put(w, h)) return *frame;
  Page& page = pages.emplace_back();
  // If the texture can't be made, the page stays in the list without free rooms, and the caller
  // gets an empty frame.
  return page.begin(w, h, least) ? page.put(w, h).value_or(Frame()) : Frame();
}

}  // namespace

std::vector<Frame> openTogether(const std::vector<std::string>& files) {
  std::vector<Surface> sizes;
  for (const auto& file : files) sizes.push_back(sizeOf(file));
  std::vector<size_t> order(files.size());
  std::iota(order.begin(), order.end(), 0);
  // The highest go first, so that lower ones fill the rooms beside them. Only indices are sorted,
  // which leaves the result in the order of the files.
  std::ranges::stable_sort(order, std::greater(), [&](size_t i) { return sizes[i] ? sizes[i]->h : 0; });
  std::vector<Frame> made(files.size());
  // Three files ask for 346 rows, five for 692, and from sixteen on it is the full 1730.
  const int least = std::min(Page::high, Page::row * (1 + int(files.size()) / 4));  // room for one more row than a few need; clearing a whole page takes long
  for (const size_t i : order) {
    made[i] = sizes[i] ? onAPage(sizes[i]->w, sizes[i]->h, least) : placeholder();
    if (sizes[i])
      readInto(made[i], {files[i]});
    else
      missing("picture", files[i]);
  }
  return made;
}
// Frames already handed out keep their textures; they just get no new neighbours.
void beginPage() { pages.clear(); }
void addPage(int w, int h) {
  if (pages.emplace_back().begin(w, h)) pages.back().smooth = true;
}

std::vector<Ref<Texture>> openFilms(const std::vector<std::string>& files) {
  SDL_SetYUVConversionMode(SDL_YUV_CONVERSION_JPEG);
  std::vector<Ref<Texture>> made;
  for (const auto& file : files) {
    const auto size = sizeOf(file);
    // A film is stored as one grey picture: brightness in the upper two thirds, the two colour
    // planes in the last. 540 rows thus make a film 360 high.
    const bool planes = size && size->format->BytesPerPixel == 1 && size->h % 3 == 0;
    made.push_back(planes ? blank(SDL_PIXELFORMAT_IYUV, size->w, size->h / 3 * 2) : Ref<Texture>{});
    if (made.back())
      readInto({made.back(), {0, 0, 1, 1}}, {file});
    else
      missing("picture", file);
  }
  return made;
}

constexpr int strip_rows = 512;

std::vector<std::string> stripsOf(std::string_view name, int h) {
  std::vector<std::string> files;
  // A height of 1200 gives three names, ending in _0, _1 and _2.
  for (int y = 0; y < h; y += strip_rows) files.push_back(std::string(name) + "_" + std::to_string(files.size()) + ".png");
  return files;
}

static std::vector<SDL_Surface*> readStrips(const std::vector<std::string>& files, int w, int h, bool colour) {
  auto strips = read(files, colour);
  for (SDL_Surface*& strip : strips) {
    const size_t i = size_t(&strip - strips.data());
    // All but the last are full strips; of 1200 rows the third has 1200 - 1024 = 176.
    const int high = i + 1 < strips.size() ? strip_rows : h - int(i) * strip_rows;
    if (strip && strip->w == w && strip->h == high) continue;
    if (strip) log(files[i] + " has another size than its sheet says");
    SDL_FreeSurface(strip);
    // An opaque pink strip of the expected size stands in for a bad one, so the strips after it
    // keep their places.
    strip = SDL_CreateRGBSurfaceWithFormat(0, w, high, 32, SDL_PIXELFORMAT_ARGB8888);
    SDL_FillRect(strip, nullptr, 0xffff00c8);
  }
  return strips;
}

namespace {

// What others are reading, and where it will lie.
struct Coming {
  Weak<Texture> texture;  // it may go before anybody has seen it
  SDL_Rect place;
  std::vector<std::string> strips;
  bool film;

  bool isRead(Clock::time_point until) const {
    return std::ranges::all_of(strips, [&](const auto& file) {
      const auto path = findFile(file);
      const auto reading = path ? ahead.find(*path) : ahead.end();
      // What isn't in the map counts as read: it has no file or was taken already, and waiting for
      // it would hold up the queue forever.
      return reading == ahead.end() || reading->second.wait_until(until) == std::future_status::ready;
    });
  }
  void put() {
    // A film's texture counts only its brightness rows, so 360 become the 540 of the file again.
    // It is uploaded in one piece, since SDL expects the colour planes right behind.
    for (SDL_Surface* strip : readStrips(strips, place.w, film ? place.h / 2 * 3 : place.h, !film)) {
      if (!film) place.h = strip->h;
      // If the texture is gone, the strips are still taken from the map and freed.
      if (texture) SDL_UpdateTexture(texture.get()->handle, &place, strip->pixels, strip->pitch);
      place.y += strip->h;
      SDL_FreeSurface(strip);
    }
  }
};
std::vector<Coming> coming;

}  // namespace

void readInto(const Frame& frame, std::vector<std::string> strips) {
  // Without a texture to fill there is nothing to read, and put() can rely on a handle.
  if (!frame || !frame.sheet->handle) return;
  const bool film = formatOf(*frame.sheet) == SDL_PIXELFORMAT_IYUV;
  for (const auto& file : strips)
    if (const auto path = findFile(file)) beginReading(*path, !film);
  coming.push_back({frame.sheet, pixelsOf(frame), std::move(strips), film});
  bySteps([] { return false; });  // if nobody draws it soon, the next frames take it
}

bool takePictures(Clock::time_point until) {
  // Only the front is looked at, so pictures arrive in the order they were asked for, and a slow
  // one holds back those behind it. isRead() may wait until the time is up.
  while (!coming.empty() && coming.front().isRead(until)) {
    Coming next = std::move(coming.front());
    coming.erase(coming.begin());
    next.put();
    // Checked after the upload, so a picture that is ready gets through even when the time is
    // already over.
    if (Clock::now() > until) break;
  }
  return coming.empty();
}

// Null finishes everything. Unlike takePictures() this has no time limit: put() waits for readings
// that still run.
void finishPictures(const Texture* on) {
  for (size_t i = 0; i < coming.size();) {
    if (on && coming[i].texture.get() != on) {
      ++i;
      continue;
    }
    Coming next = std::move(coming[i]);
    // The next entry moves into this place, so i stays as it is.
    coming.erase(coming.begin() + ptrdiff_t(i));
    next.put();
  }
}

static Ref<Texture> readMeanwhile(std::vector<std::string> strips, int w, int h) {
  const auto made = blank(SDL_PIXELFORMAT_ARGB8888, w, h);
  readInto({made, {0, 0, 1, 1}}, std::move(strips));
  return made;
}

Ref<Texture> openStrips(std::string_view name, int w, int h) { return readMeanwhile(stripsOf(name, h), w, h); }

Ref<Texture> openFile(const std::string& file) {
  if (const auto size = sizeOf(file)) return readMeanwhile({file}, size->w, size->h);
  // A picture that doesn't tell its size beforehand is read here and now, and the caller waits for
  // it.
  SDL_Surface* surface = readPictures({file})[0];
  return surface ? upload(surface, false) : Ref<Texture>();
}

Frame openStripsOnPage(std::string_view name, int w, int h) {
  const Frame made = onAPage(w, h);
  readInto(made, stripsOf(name, h));
  return made;
}

static void addMipmaps(const Texture& texture) {
  // The smaller levels are made from what the texture holds now; pixels uploaded later would be
  // missing in them.
  finishPictures(&texture);
  // Fails where the renderer doesn't draw with OpenGL; the texture then stays as it is.
  if (SDL_GL_BindTexture(texture.handle, nullptr, nullptr) != 0) return;
  const auto active = reinterpret_cast<PFNGLACTIVETEXTUREPROC>(SDL_GL_GetProcAddress("glActiveTexture"));
  const auto generate = reinterpret_cast<PFNGLGENERATEMIPMAPPROC>(SDL_GL_GetProcAddress("glGenerateMipmap"));
  const auto set = reinterpret_cast<decltype(&glTexParameteri)>(SDL_GL_GetProcAddress("glTexParameteri"));
  const auto bias = reinterpret_cast<decltype(&glTexParameterf)>(SDL_GL_GetProcAddress("glTexParameterf"));
  const auto finish = reinterpret_cast<decltype(&glFinish)>(SDL_GL_GetProcAddress("glFinish"));
  const int planes = formatOf(texture) == SDL_PIXELFORMAT_IYUV ? 3 : 1;  // in units of their own
  // Counts down so that unit 0 is the active one at the end. If a needed function is missing, no
  // plane is touched.
  for (int plane = planes - 1; active && generate && set && plane >= 0; --plane) {
    active(GLenum(GL_TEXTURE0 + plane));
    generate(GL_TEXTURE_2D);
    set(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
        GL_LINEAR_MIPMAP_NEAREST);                              // two levels mixed look no better, and take a third longer to draw without a graphics card
    if (bias) bias(GL_TEXTURE_2D, GL_TEXTURE_LOD_BIAS, -0.5f);  // the smaller level only where it has as many pixels as are drawn
  }
  if (finish) finish();  // a driver without a graphics card keeps all textures of a picture that it begins before it is done with this
  SDL_GL_UnbindTexture(texture.handle);
}

void soften(const Ref<Texture>& texture) {
  static std::vector<Weak<Texture>> waiting;
  // Several pictures put on one page before its turn cost only one pass.
  if (std::ranges::any_of(waiting, [&](const auto& other) { return other.get() == texture.get(); })) return;
  waiting.emplace_back(texture);
  // Each entry orders one step and each step takes one entry, so front() always has something.
  // Being weak, an entry doesn't keep its texture alive.
  bySteps([] {
    const auto next = waiting.front().lock();
    waiting.erase(waiting.begin());
    if (next) addMipmaps(*next);
    return false;
  });
}

}  // namespace stage
