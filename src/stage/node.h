// A thing on the stage, with a place, a look, and children drawn on top of it.
//
// A parent owns its children; a child knows its parent by a plain pointer. A callback captures `this`, never a Ref.
// A child stands relative to the lower left corner of its parent.
#pragma once

#include <any>
#include <cstring>
#include <functional>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "stage/action.h"
#include "stage/geometry.h"
#include "stage/loop.h"
#include "stage/own.h"

namespace stage {

class Canvas;

struct Touch {
  enum Phase : uint8_t { began, moved, ended, cancelled } phase;  // ended: lifted on the node; cancelled: lifted elsewhere, or taken away
  int finger;
  Point at, start, last;  // on the stage
  bool lifted = false;    // tells the two ways of cancelled apart
};

// The colour that a node is drawn with: its own times what it inherits, opacity last, each 0 to 1.
struct Shade {
  float r = 1, g = 1, b = 1, a = 1;
  friend Shade operator*(const Shade& s, const Shade& t) { return {s.r * t.r, s.g * t.g, s.b * t.b, s.a * t.a}; }
  bool operator==(const Shade& other) const { return std::memcmp(this, &other, sizeof other) == 0; }
};
inline Shade shadeOf(Color c) {
  constexpr float part = 1 / 255.f;
  return {float(c.r) * part, float(c.g) * part, float(c.b) * part, float(c.a) * part};
}

class Node : public Counted {
 public:
  Node();
  ~Node() override;

  // ---- Family ----
  void add(Ref<Node> child, int z = 0);  // off its old parent. Drawn by z, then by arrival; below 0: under the node's own picture
  void remove(bool end_actions = true);  // off its parent; its actions and timers end, and those of all it holds
  void clear();                          // takes off all children
  void setZ(int z);
  int z() const { return z_; }
  Node* parent() const { return parent_; }
  const std::vector<Ref<Node>>& children() const { return children_; }
  bool onStage() const { return on_stage_; }

  // By path ("img_bg/btn_ok"). `child` gives a bright stand-in for a node that isn't there, and says so in the log;
  // `find` gives an empty handle. `seek` looks through the whole subtree for a name.
  template <class T = Node>
  Ref<T> child(std::string_view path);
  template <class T = Node>
  Ref<T> find(std::string_view path) const;
  Ref<Node> seek(std::string_view name) const;
  virtual Ref<Node> clone() const;  // looks, side data and children; no callbacks, no actions

  const std::string& name() const { return name_; }
  void setName(std::string_view name) { name_ = name; }
  int tag() const { return tag_; }
  void setTag(int tag) { tag_ = tag; }
  template <class T>
  T& data();  // whatever else belongs to the node, by type; made at first use
  template <class T>
  T* hasData() const;

  // ---- Place ----
  Point position() const { return position_; }
  void setPosition(Point p) {
    moved_ |= p != position_;
    position_ = p;
  }
  void setPosition(float x, float y) { setPosition({x, y}); }
  Size size() const { return size_; }
  virtual void setSize(Size);
  Point anchor() const { return anchor_; }
  void setAnchor(Point a) {
    anchor_ = a;
    moved_ = true;
  }
  Point scale() const { return scale_; }
  void setScale(float s) { setScale(Point{s, s}); }
  void setScale(Point s) {  // below 0 mirrors
    scale_ = s;
    moved_ = true;
  }
  float rotation() const { return rotation_; }
  void setRotation(float degrees) {
    if (degrees == rotation_) return;
    rotation_ = degrees;
    right_ = direction(-degrees);
    moved_ = true;
  }
  Rect box() const;             // in the parent's points
  const Matrix& world() const;  // from own points to the stage
  Point toWorld(Point) const;
  Point toLocal(Point) const;
  Rect worldBox() const;  // on the stage
  Point centre() const { return {size_.w / 2, size_.h / 2}; }
  Point worldCentre() const { return toWorld(centre()); }

  // ---- Look ----
  bool visible() const { return visible_; }
  void setVisible(bool on) { visible_ = on; }
  float opacity() const { return opacity_; }  // 0 to 255
  void setOpacity(float o) {
    opacity_ = std::clamp(o, 0.f, 255.f);
    tint();
  }
  Color color() const { return color_; }
  void setColor(Color c) {
    color_ = c;
    tint();
  }
  void cascadeColor(bool on) { cascade_color_ = on; }  // off at first
  void setClipping(bool on) { clipping_ = on; }        // shows and touches children only within its box
  bool clipping() const { return clipping_; }

  // ---- Time ----
  void run(Action);  // steps while the node is on the stage
  void stop();       // all actions; timers go on
  void stop(int tag);
  void stopExcept(int tag);
  bool running(int tag) const;
  int after(float seconds, Callback);  // a timer that ends with the node; the answer is for unschedule()
  int every(float seconds, Callback);
  void unschedule(int timer);

  // ---- Touch ----
  // Follows a finger that goes down on the node until it is lifted. It is "cancelled" if the node leaves the stage. One listener; setting replaces.
  void onTouch(std::function<void(Node&, const Touch&)>);
  bool hasTouch() const { return bool(touch_); }
  void setTouchable(bool on) { touchable_ = on; }
  bool touchable() const { return touchable_; }
  void setSwallow(bool on) { swallow_ = on; }  // on at first: nothing below gets the finger
  void holdTouch(bool on) { hold_ = on; }      // true: no list above may take the finger away to scroll
  // All fingers at once that no node above has swallowed, wherever they are. True keeps them from what lies below: there they are cancelled.
  void onFingers(std::function<bool(std::span<const Touch>)>);
  void touchNow(const Touch&);  // calls the listener, as the stage does

  // ---- Events by name, with whatever belongs to them ----
  //   tabs->on<int>("TAB_CHANGED", [this](int tab) { show(tab); });      tabs->emit("TAB_CHANGED", 2);
  int on(std::string_view event, std::function<void(const std::any&)>);  // the answer is for off()
  template <class T>
  int on(std::string_view event, std::function<void(const T&)> listener);
  void off(int listener);
  void emit(std::string_view event, const std::any& what = {});

  // ---- For kinds of nodes. Empty hooks: forgetting to call the base breaks nothing ----
  void visit(Canvas&, const Shade& inherited);

 protected:
  virtual void onEnter() {}      // it is on the stage now; its children follow
  virtual void onExit() {}       // it leaves the stage
  virtual void onEntered() {}    // the transition that brought the scene has ended
  virtual void attached() {}     // the same two for base classes that others derive from: just before onEnter,
  virtual void detached() {}     // right after onExit
  virtual void draw(Canvas&) {}  // called only when something of it may be seen
  // Where it draws, if that is more than its box. Such a kind says reachChanged() once, and again whenever it changes.
  virtual Rect reach() const { return {0, 0, size_.w, size_.h}; }
  void reachChanged() { reaches_ = moved_ = true; }
  // Asked when a finger comes down on the node or a descendant, and as it moves: true takes it for good, as a list does to scroll.
  virtual bool takesOver(const Touch&) { return false; }
  virtual bool wheel(float lines) { return false; }  // a mouse wheel over it, up above 0; true: it was for this node
  virtual bool hit(Point local) const { return Rect{0, 0, size_.w, size_.h}.holds(local); }
  void copyTo(Node& copy) const;  // for clone()
  const Shade& shade() const { return shade_; }
  const Matrix& placed() const { return world_; }  // what world() says, for draw(): nothing moves meanwhile

 private:
  friend class Fingers;
  friend class Stage;
  friend void stepActions(float);
  friend void finishActions(int tag);
  struct Running;

  void tint();
  void setOnStage(bool);
  void entered();
  Node* walk(std::string_view path) const;
  Ref<Node> standIn(Ref<Node> made, std::string_view path, const char* kind);
  static std::vector<Running>& all();
  int start(std::unique_ptr<Step>, int tag, bool timer);
  template <class Test>
  void end(Test);  // actions
  void endAll();
  void countTouch(int more);
  void refresh() const {  // brings the own matrix up to date; the parent's must be
    if (moved_ || seen_ != (parent_ ? parent_->version_ : 0)) place();
  }
  void place() const;
  void visitFamily(Canvas&, const Shade& inherited);
  bool under(Point stage) const;

  // First what actions change, then what drawing reads: the nearer together, the fewer lines of memory a frame goes through.
  mutable bool moved_ = true;
  bool on_stage_ = false, visible_ = true, cascade_color_ = false, clipping_ = false;
  bool touchable_ = true, swallow_ = true, hold_ = false, reaches_ = false;
  Point position_;
  float rotation_ = 0;
  Pair right_{1, 0};  // where the rotation turns it
  Point scale_{1, 1}, anchor_{0.5f, 0.5f};
  Size size_;
  Node* parent_ = nullptr;
  mutable uint32_t version_ = 1, seen_ = 0;  // of the own and the parent's matrix
  mutable Matrix world_;
  mutable Rect bounds_;  // on the stage, of all that it draws
  Shade own_, shade_;    // of the colour and opacity below; with what it inherited
  std::vector<Ref<Node>> children_;
  Color color_;
  float opacity_ = 255;
  int z_ = 0, tag_ = 0;
  int touchy_ = 0;   // listeners in this subtree
  int actions_ = 0;  // that run, timers included
  std::string name_;
  std::shared_ptr<std::function<void(Node&, const Touch&)>> touch_;
  std::shared_ptr<std::function<bool(std::span<const Touch>)>> fingers_;
  std::unique_ptr<std::map<std::type_index, std::any>> data_;
  std::unique_ptr<Signal<std::string_view, const std::any&, bool>> events_;  // the last: it was on the stage
};

template <class T>
int Node::on(std::string_view event, std::function<void(const T&)> listener) {
  return on(event, [listener = std::move(listener)](const std::any& what) { listener(std::any_cast<const T&>(what)); });
}

template <class T>
Ref<T> Node::find(std::string_view path) const {
  return Ref<T>(dynamic_cast<T*>(walk(path)));
}

template <class T>
Ref<T> Node::child(std::string_view path) {
  if (auto found = find<T>(path)) return found;
  auto made = make<T>();
  standIn(made, path, walk(path) ? "kind of node" : "node");
  return made;
}

template <class T>
T& Node::data() {
  if (!data_) data_ = std::make_unique<std::map<std::type_index, std::any>>();
  auto& slot = (*data_)[typeid(T)];
  if (!slot.has_value()) slot = T{};
  return std::any_cast<T&>(slot);
}

template <class T>
T* Node::hasData() const {
  if (!data_) return nullptr;
  const auto found = data_->find(typeid(T));
  return found == data_->end() ? nullptr : std::any_cast<T>(&found->second);
}

}  // namespace stage
