// What is on the screen: one scene, a layer above all scenes, the fingers, and the window around them.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "stage/canvas.h"
#include "stage/kinds.h"
#include "stage/node.h"

namespace stage {

// As large as the view, standing at its corner.
class Scene : public Node {
 public:
  Scene();
};

struct Transition {
  enum Kind : uint8_t { cut, fade, crossFade, shrinkGrow } kind = cut;
  float seconds = 0.3f;
  Color through{0, 0, 0, 255};
};

void enter(Ref<Scene>, Transition = {});  // at the end of the step; the old scene goes when the transition has ended
void leave();                             // takes it off, and none comes: the window does so when it closes
Scene* running();                         // the one on the screen; empty before the first
Node& overlay();                          // above every scene, and stays

// ---- The view ----
struct View {
  Size size{960, 640};  // in points; never cuts the design, only lengthens it
  float scale = 1;      // pixels in a point
  Point centre() const { return {size.w / 2, size.h / 2}; }
  bool lying() const { return size.w > size.h; }
};
const View& view();
void fit(int width, int height, Size design = {640, 960});  // the window in pixels, the design standing
extern Signal<> turned;                                     // after the view has another shape

// ---- Fingers and keys ----
void touch(Touch::Phase, int finger, Point at);  // as the window reports it, and tests do
void wheel(Point at, float lines);               // a mouse wheel, for the topmost node there that wants it
extern Signal<const Touch&> touches;             // sees every touch, swallowed or not
extern Signal<int> keys;                         // SDL key codes as they go down
// While somebody types (SDL text input is on) keys go here, and nobody else takes them for commands.
extern Signal<int> typedKeys;
extern Signal<const std::string&> typed;
extern Signal<const std::string&> composed;  // what the input method holds but has not handed over yet

// Hears one of these signals while the node is on the stage, by a child that nobody sees.
template <class... A>
void watch(Node& node, Signal<A...>& signal, std::type_identity_t<std::function<void(A...)>> slot) {
  class Watch final : public Node {
   public:
    Watch(Signal<A...>& signal, std::function<void(A...)> slot) : signal_(signal), slot_(std::move(slot)) {}

   private:
    void onEnter() override { id_ = signal_.add(slot_); }
    void onExit() override { signal_.remove(id_); }
    Signal<A...>& signal_;
    std::function<void(A...)> slot_;
    int id_ = 0;
  };
  node.add(make<Watch>(signal, std::move(slot)));
}

// ---- Drawing ----
void drawStage(Canvas&);  // scene, transition and overlay

class Window {
 public:
  struct Options {
    std::string title = "stage";
    int width = 960, height = 640;
    bool hidden = false;  // draws without a display
    double frame = 1 / 60.;
  };
  explicit Window(const Options&);  // throws if there is neither display nor offscreen driver
  ~Window();
  void loop();   // until quit()
  void frame();  // draws one
  Canvas& canvas() { return *canvas_; }
  void resize(int width, int height);
  void turn();                                                  // lying to standing, and back
  bool picture(const std::string& png, int width, int height);  // what is on the stage, to a file
  SDL_Window* handle() const { return window_; }

 private:
  void handle(const SDL_Event&);
  Options options_;
  SDL_Window* window_ = nullptr;
  SDL_Renderer* renderer_ = nullptr;
  std::unique_ptr<Canvas> canvas_;
};
void quit();
extern Signal<bool> active;  // false: to the background; true: back again

}  // namespace stage
