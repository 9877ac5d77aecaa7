#include "stage/large.h"

#include <SDL2/SDL_image.h>
#include <SDL2/SDL_opengl.h>

#include <atomic>
#include <deque>
#include <thread>

#include "stage/files.h"

namespace stage {

namespace {

std::vector<SDL_Surface*> read(const std::vector<std::string>& files, bool colour) {
  std::vector<std::string> paths;
  for (const auto& file : files) {
    const auto path = findFile(file);
    if (!path) missing("picture", file);
    paths.push_back(path.value_or(""));
  }
  IMG_Init(IMG_INIT_PNG);  // before the threads would all do it
  std::vector<SDL_Surface*> opened(files.size());
  std::atomic<size_t> next = 0;
  const auto work = [&] {
    for (size_t i; (i = next++) < paths.size();) {
      SDL_Surface* surface = paths[i].empty() ? nullptr : IMG_Load(paths[i].c_str());
      if (surface && colour && surface->format->format != SDL_PIXELFORMAT_ARGB8888) {
        SDL_Surface* made = SDL_ConvertSurfaceFormat(surface, SDL_PIXELFORMAT_ARGB8888, 0);
        SDL_FreeSurface(std::exchange(surface, made));
      }
      if (surface && colour)
        SDL_PremultiplyAlpha(surface->w, surface->h, surface->format->format, surface->pixels, surface->pitch, surface->format->format, surface->pixels,
                             surface->pitch);
      opened[i] = surface;
    }
  };
  std::vector<std::thread> helpers;
  for (size_t i = 1; i < std::min<size_t>(files.size(), std::max(1u, std::thread::hardware_concurrency())); ++i) helpers.emplace_back(work);
  work();
  for (auto& helper : helpers) helper.join();
  for (size_t i = 0; i < files.size(); ++i)
    if (!opened[i] && !paths[i].empty()) log("can't read the picture " + paths[i]);
  return opened;
}

Ref<Texture> blank(uint32_t format, int w, int h) {
  SDL_Texture* made = renderer() ? SDL_CreateTexture(renderer(), format, SDL_TEXTUREACCESS_STATIC, w, h) : nullptr;
  if (!made) return {};
  SDL_SetTextureBlendMode(made, premultiplied());
  SDL_SetTextureScaleMode(made, SDL_ScaleModeLinear);
  return make<Texture>(made, w, h);
}

}  // namespace

std::vector<Ref<Texture>> openTogether(const std::vector<std::string>& files) {
  std::vector<Ref<Texture>> made;
  for (SDL_Surface* surface : read(files, true)) made.push_back(surface ? upload(surface, false) : placeholder().sheet);
  return made;
}

std::vector<Ref<Texture>> openFilms(const std::vector<std::string>& files) {
  SDL_SetYUVConversionMode(SDL_YUV_CONVERSION_JPEG);
  std::vector<Ref<Texture>> made;
  for (SDL_Surface* surface : read(files, false)) {
    const bool planes = surface && surface->format->BytesPerPixel == 1 && surface->h % 3 == 0;
    made.push_back(planes ? blank(SDL_PIXELFORMAT_IYUV, surface->w, surface->h / 3 * 2) : Ref<Texture>{});
    if (made.back()) SDL_UpdateTexture(made.back()->handle, nullptr, surface->pixels, surface->pitch);
    SDL_FreeSurface(surface);
  }
  return made;
}

std::vector<SDL_Surface*> readStrips(std::string_view name, int w, int h) {
  constexpr int rows = 512;
  std::vector<std::string> files;
  for (int y = 0; y < h; y += rows) files.push_back(std::string(name) + "_" + std::to_string(files.size()) + ".png");
  auto strips = read(files, true);
  for (size_t i = 0; i < strips.size(); ++i) {
    const int high = std::min(rows, h - int(i) * rows);
    SDL_Surface*& strip = strips[i];
    if (strip && strip->w == w && strip->h == high) continue;
    if (strip) log(files[i] + " has another size than " + std::string(name) + ".json says");
    SDL_FreeSurface(strip);
    strip = SDL_CreateRGBSurfaceWithFormat(0, w, high, 32, SDL_PIXELFORMAT_ARGB8888);
    SDL_FillRect(strip, nullptr, 0xffff00c8);
  }
  return strips;
}

Ref<Texture> openStrips(std::string_view name, int w, int h) {
  const auto whole = blank(SDL_PIXELFORMAT_ARGB8888, w, h);
  int y = 0;
  for (SDL_Surface* strip : readStrips(name, w, h)) {
    const SDL_Rect place{0, y, strip->w, strip->h};
    if (whole) SDL_UpdateTexture(whole->handle, &place, strip->pixels, strip->pitch);
    y += strip->h;
    SDL_FreeSurface(strip);
  }
  return whole;
}

void soften(const Ref<Texture>& texture) {
  static std::deque<Weak<Texture>> waiting;
  static int poller = 0;
  waiting.emplace_back(texture);
  if (poller) return;
  poller = poll([] {
    const auto next = waiting.front().lock();
    waiting.pop_front();
    if (waiting.empty()) cancel(std::exchange(poller, 0));
    if (!next || SDL_GL_BindTexture(next->handle, nullptr, nullptr) != 0) return;
    const auto active = reinterpret_cast<PFNGLACTIVETEXTUREPROC>(SDL_GL_GetProcAddress("glActiveTexture"));
    const auto generate = reinterpret_cast<PFNGLGENERATEMIPMAPPROC>(SDL_GL_GetProcAddress("glGenerateMipmap"));
    const auto set = reinterpret_cast<decltype(&glTexParameteri)>(SDL_GL_GetProcAddress("glTexParameteri"));
    uint32_t format = 0;
    SDL_QueryTexture(next->handle, &format, nullptr, nullptr, nullptr);
    for (int plane = format == SDL_PIXELFORMAT_IYUV ? 2 : 0; active && generate && set && plane >= 0; --plane) {  // a film has three, in units of their own
      active(GLenum(GL_TEXTURE0 + plane));
      generate(GL_TEXTURE_2D);
      set(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    }
    SDL_GL_UnbindTexture(next->handle);
  });
}

}  // namespace stage
