// The window around the stage: what the system tells it, and the loop that draws.
#include <SDL2/SDL_image.h>
#include <SDL2/SDL_ttf.h>

#include <algorithm>

#include "stage/clock.h"
#include "stage/scene.h"

namespace stage {

Signal<bool> active;
Signal<int> typedKeys;
// `composed` is what an input method is still putting together, `typed` what has been settled.
Signal<const std::string&> typed, composed;

namespace {
// quit() only clears it, so loop() still finishes its round with a step and a picture. loop() sets
// it at its start, so a quit() before that has no effect.
bool going = false;
// A phone that slept, or a process that was stopped, goes on where it was: nothing plays a whole day in one frame.
constexpr double longest_frame = 1;
}  // namespace
void quit() { going = false; }

Window::Window(const Options& options) : options_(options) {
  // Has to come before SDL_Init(), which picks the video driver.
  if (options.hidden) SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
  SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
  SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "1");
  SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");
  if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_EVENTS) != 0) throw std::runtime_error(std::string("no display: ") + SDL_GetError());
  window_ = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width, options.height,
                             SDL_WINDOW_OPENGL | (options.hidden ? SDL_WINDOW_HIDDEN : SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI));
  renderer_ = window_ ? SDL_CreateRenderer(window_, -1, options.hidden ? 0 : SDL_RENDERER_PRESENTVSYNC) : nullptr;
  if (!renderer_) throw std::runtime_error(std::string("can't draw: ") + SDL_GetError());
  SDL_StopTextInput();  // a desktop starts with it on
  setRenderer(renderer_);
  canvas_ = std::make_unique<Canvas>(renderer_);
  int w = options.width, h = options.height;
  // On a high-density display the picture has more pixels than the window has points, and fit()
  // gets the pixels.
  if (!options.hidden) SDL_GetRendererOutputSize(renderer_, &w, &h);
  fit(w, h);
}

Window::~Window() {
  leave();  // while all that its nodes listen to is still there
  // From here on in the reverse of the order they were made: the canvas stands on the renderer,
  // the renderer on the window.
  canvas_.reset();
  setRenderer(nullptr);
  SDL_DestroyRenderer(renderer_);
  SDL_DestroyWindow(window_);
  SDL_Quit();
}

void Window::resize(int width, int height) {
  SDL_SetWindowSize(window_, width, height);
  fit(width, height);
}

void Window::turn() {
  int w, h;
  SDL_GetWindowSize(window_, &w, &h);
  resize(h, w);
}

void Window::handle(const SDL_Event& event) {
  // Mouse places count from the top left in window points, the stage from the bottom left in its
  // own units. In a window of 800 by 600 with a view of 1600 by 1200, (200, 150) becomes (400,
  // 900).
  const auto point = [&](int x, int y) {
    int w, h;
    SDL_GetWindowSize(window_, &w, &h);
    return Point{float(x) / float(w) * view().size.w, (1 - float(y) / float(h)) * view().size.h};
  };
  // With Ctrl held, the mouse is two fingers, mirrored about the middle.
  const auto mouse = [&](Touch::Phase phase, Point at) {
    // Settled at the press and kept until the next one, so a Ctrl let go midway still ends the
    // second finger.
    static bool second = false;
    touch(phase, 0, at);
    if (phase == Touch::began) second = SDL_GetModState() & KMOD_CTRL;
    if (second) touch(phase, 1, view().centre() * 2 - at);
  };
  switch (event.type) {
    case SDL_QUIT: quit(); break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      // SDL also makes mouse events out of touches; those fingers come below as themselves and
      // would count twice.
      if (event.button.button == SDL_BUTTON_LEFT && event.button.which != SDL_TOUCH_MOUSEID)
        mouse(event.type == SDL_MOUSEBUTTONDOWN ? Touch::began : Touch::ended, point(event.button.x, event.button.y));
      break;
    case SDL_MOUSEMOTION:
      if (event.motion.state & SDL_BUTTON_LMASK && event.motion.which != SDL_TOUCH_MOUSEID) mouse(Touch::moved, point(event.motion.x, event.motion.y));
      break;
    case SDL_MOUSEWHEEL: {
      int x, y;
      SDL_GetMouseState(&x, &y);
      wheel(point(x, y), event.wheel.preciseY);
      break;
    }
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
      const auto phase = event.type == SDL_FINGERDOWN ? Touch::began : event.type == SDL_FINGERUP ? Touch::ended : Touch::moved;
      // Adding 10 keeps fingers clear of 0 and 1, the mouse and its mirrored finger: fingerId 2003
      // becomes 13. SDL gives their places from 0 to 1, so the window's size isn't needed.
      touch(phase, 10 + int(event.tfinger.fingerId % 1000), {event.tfinger.x * view().size.w, (1 - event.tfinger.y) * view().size.h});
      break;
    }
    case SDL_KEYDOWN: {
      const bool paste = event.key.keysym.sym == SDLK_v && event.key.keysym.mod & (KMOD_CTRL | KMOD_GUI);  // as it went down; by now both may be up
      (SDL_IsTextInputActive() ? typedKeys : keys)(paste ? int(SDLK_PASTE) : event.key.keysym.sym);
      break;
    }
    case SDL_TEXTEDITING: composed(event.edit.text); break;
    case SDL_TEXTINPUT: typed(event.text.text); break;
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
        int w, h;
        SDL_GetRendererOutputSize(renderer_, &w, &h);
        fit(w, h);
      }
      if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) active(false);
      if (event.window.event == SDL_WINDOWEVENT_RESTORED) active(true);
      break;
    default: break;
  }
}

// Draws on whatever target is set and doesn't present: loop() shows the result, picture() reads it
// back.
void Window::frame() {
  SDL_SetRenderDrawColor(renderer_, 0, 0, 0, 255);
  SDL_RenderClear(renderer_);
  canvas_->begin(view().size, view().scale);
  drawStage(*canvas_);
  canvas_->end();
}

void Window::loop() {
  going = true;
  const double unit = 1 / double(SDL_GetPerformanceFrequency());
  uint64_t last = SDL_GetPerformanceCounter();
  while (going) {
    SDL_Event event;
    while (SDL_PollEvent(&event)) guarded("event", [&] { handle(event); });
    // Taken before the step, so the time spent on stepping and drawing goes into the next step.
    const uint64_t begin = SDL_GetPerformanceCounter();
    // After an hour asleep this steps one second; the rest is dropped, since `last` moves on to
    // `begin`.
    step(std::min(double(begin - last) * unit, longest_frame));
    last = begin;
    followClock();
    guarded("drawing", [&] { frame(); });
    SDL_RenderPresent(renderer_);
    // Of a frame of 0.0167 s with 0.005 used, 11 ms are slept, the fraction cut off. Less than a
    // millisecond isn't slept at all.
    const double rest = options_.frame - double(SDL_GetPerformanceCounter() - begin) * unit;
    if (rest > 0.001) SDL_Delay(Uint32(rest * 1000));
  }
}

// An offscreen window may keep its old height after a turn, so a picture is drawn into a texture of its own.
bool Window::picture(const std::string& png, int width, int height) {
  SDL_Texture* target = SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, width, height);
  SDL_Surface* copy = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888);
  bool good = target && copy && SDL_SetRenderTarget(renderer_, target) == 0;
  if (good) {
    frame();
    // Reads from the current target, so it has to come before the window is set again.
    good = SDL_RenderReadPixels(renderer_, nullptr, copy->format->format, copy->pixels, copy->pitch) == 0;
    SDL_SetRenderTarget(renderer_, nullptr);
    // RGB24 has no alpha, so the PNG has no see-through places.
    SDL_Surface* plain = SDL_ConvertSurfaceFormat(copy, SDL_PIXELFORMAT_RGB24, 0);
    good = good && IMG_SavePNG(plain, png.c_str()) == 0;
    SDL_FreeSurface(plain);
  }
  SDL_FreeSurface(copy);
  SDL_DestroyTexture(target);
  return good;
}

}  // namespace stage
