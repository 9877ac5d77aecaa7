/*
 * Keeps a tree of nodes: who holds whom, where each stands, how it is drawn, and who hears of
 * touches and events. A parent's Ref keeps a child alive, so what may run a callback first takes a
 * Ref to itself. Setters mostly just mark a node as moved; its matrix is worked out later, on the
 * way down from the root, when it is drawn or asked for. Drawing passes a shade down the same way,
 * while counts of touch listeners are passed up to the root.
 */
#include "stage/node.h"

#include <algorithm>
#include <cmath>

#include "stage/canvas.h"
#include "stage/fingers.h"
#include "stage/kinds.h"

namespace stage {

// ---- Family ----

void Node::add(Ref<Node> child, int z) {
  // A node put inside itself or its own descendant would make a ring of Refs that keep each other
  // alive.
  for (const Node* up = this; up; up = up->parent_)
    if (child == up) throw std::logic_error("a node can't stand inside itself");
  // Actions go on through a change of parent, but a child that was on the stage still gets onExit
  // here and onEnter again below.
  if (child->parent_) child->remove(false);
  Node& added = *child;
  added.z_ = z;
  added.parent_ = this;
  added.moved_ = true;
  // Kept sorted by z, newcomers after their equals: into -1, 0, 0, 2 a new 0 goes just before the
  // 2. visitFamily() relies on this order.
  children_.insert(std::upper_bound(children_.begin(), children_.end(), z, [](int z, const Ref<Node>& c) { return z < c->z_; }), std::move(child));
  countTouch(added.touchy_);
  if (on_stage_) added.setOnStage(true);
}

void Node::remove(bool end_actions) {
  if (!parent_) return;
  // The parent's list may hold the last Ref, and erasing that would destroy the node in the middle
  // of this method.
  const Ref<Node> keep(this);
  if (on_stage_ && end_actions) stage::letGo(*this);
  if (!parent_) return;  // whoever heard that the finger is gone has removed it
  Node& parent = *std::exchange(parent_, nullptr);
  parent.children_.erase(std::find(parent.children_.begin(), parent.children_.end(), keep));
  parent.countTouch(-touchy_);
  // Its hooks run when it has no parent any more, so a hook that calls remove() again returns at
  // once.
  if (on_stage_) setOnStage(false);
  if (end_actions) endAll();
}

void Node::clear() {
  while (!children_.empty()) children_.back()->remove();
}

void Node::setZ(int z) {
  if (std::exchange(z_, z) == z || !parent_) return;  // it keeps its place among its equals
  auto& list = parent_->children_;
  auto self = std::find(list.begin(), list.end(), Ref<Node>(this));
  Ref<Node> moved = std::move(*self);
  // Its z_ has changed already, so it must be out of the list before the search, which needs the
  // rest sorted.
  list.erase(self);
  list.insert(std::upper_bound(list.begin(), list.end(), z, [](int z, const Ref<Node>& c) { return z < c->z_; }), std::move(moved));
}

// On the way in, a parent's hooks run before its children's; on the way out, after them.
void Node::setOnStage(bool on) {
  if (on_stage_ == on) return;
  const Ref<Node> keep(this);
  on_stage_ = on;
  if (on) {
    guarded("attached", [&] { attached(); });
    guarded("onEnter", [&] { onEnter(); });
  }
  // Hooks may add or remove children, so a copy is walked. The test below skips those that have
  // left, and all of them once this node has changed sides again. A child added by a hook has been
  // told by add() already.
  const auto walk = children_;
  for (const auto& child : walk)
    if (child->parent_ == this && on_stage_ == on) child->setOnStage(on);
  if (!on) {
    guarded("onExit", [&] { onExit(); });
    guarded("detached", [&] { detached(); });
  }
}

void Node::entered() {
  const Ref<Node> keep(this);
  guarded("onEntered", [&] { onEntered(); });
  const auto walk = children_;
  for (const auto& child : walk)
    if (child->parent_ == this) child->entered();
}

// An empty path gives the node itself. At each part the first child of that name is taken, with no
// return to a later namesake if the rest of the path fails there.
Node* Node::walk(std::string_view path) const {
  const Node* at = this;
  while (at && !path.empty()) {
    const auto cut = path.find('/');
    const auto name = path.substr(0, cut);
    path = cut == path.npos ? std::string_view{} : path.substr(cut + 1);
    const Node* next = nullptr;
    for (const auto& child : at->children_)
      if (child->name_ == name) {
        next = child.get();
        break;
      }
    at = next;
  }
  return const_cast<Node*>(at);
}

// Depth first: a match deep inside an earlier child wins over a later direct child. The node
// itself isn't tested.
Ref<Node> Node::seek(std::string_view name) const {
  for (const auto& child : children_) {
    if (child->name_ == name) return child;
    if (auto found = child->seek(name)) return found;
  }
  return {};
}

Ref<Node> Node::standIn(Ref<Node> made, std::string_view path, const char* kind) {
  missing(kind, (name_.empty() ? "" : name_ + "/") + std::string(path));
  // Without a slash rfind() gives npos, and npos + 1 wraps to 0, so the whole path becomes the
  // name.
  made->setName(path.substr(path.rfind('/') + 1));
  made->setSize({60, 40});
  made->setPosition(centre());
  auto bright = make<Panel>(Color{255, 0, 200, 160});
  bright->setSize(made->size());
  bright->setPosition(made->centre());
  made->add(bright, -1);
  add(made);
  return made;
}

Ref<Node> Node::clone() const {
  auto made = make<Node>();
  copyTo(*made);
  return made;
}

void Node::copyTo(Node& copy) const {
  copy.name_ = name_;
  copy.tag_ = tag_;
  copy.position_ = position_;
  copy.anchor_ = anchor_;
  copy.scale_ = scale_;
  copy.rotation_ = rotation_;
  copy.right_ = right_;
  copy.setSize(size_);
  copy.visible_ = visible_;
  copy.cascade_color_ = cascade_color_;
  copy.clipping_ = clipping_;
  copy.touchable_ = touchable_;
  copy.swallow_ = swallow_;
  copy.hold_ = hold_;
  copy.reaches_ = reaches_;
  copy.color_ = color_;
  copy.opacity_ = opacity_;
  copy.own_ = own_;
  copy.moved_ = true;
  if (data_) copy.data_ = std::make_unique<std::map<std::type_index, std::any>>(*data_);
  // Children that the copy made in its own constructor would otherwise stand beside the cloned
  // ones.
  copy.clear();
  for (const auto& child : children_) copy.add(child->clone(), child->z_);
}

// ---- Place ----

void Node::setSize(Size size) {
  if (size == size_) return;
  size_ = size;
  moved_ = true;
}

// The parent's matrix must be up to date. The origin ends at the lower left corner: at position
// 200, 100 with size 100, 40, anchor 0.5 and no turning or scaling, it is 150, 80. The new
// version_ tells the children that their matrices are out of date.
void Node::place() const {
  const Rect reached = reaches_ ? reach() : Rect{0, 0, size_.w, size_.h};
  const Pair x = right_ * scale_.x, y = Pair{-right_[1], right_[0]} * scale_.y;
  Matrix world{x, y, Pair{position_.x, position_.y}};
  if (parent_) world = parent_->world_ * world;
  world.origin = world.at(-anchor_.x * size_.w, -anchor_.y * size_.h);
  world_ = world;
  bounds_ = world.bounds(reached);
  seen_ = parent_ ? parent_->version_ : 0;
  moved_ = false;
  ++version_;
}

const Matrix& Node::world() const {
  if (parent_) parent_->world();
  refresh();
  return world_;
}

Point Node::toWorld(Point p) const { return world()(p); }
Point Node::toLocal(Point p) const { return world().inverse()(p); }
Rect Node::worldBox() const { return world().bounds({0, 0, size_.w, size_.h}); }

Rect Node::box() const {
  const float w = size_.w * scale_.x, h = size_.h * scale_.y;
  // Mirrored sides are negative: width 50, scale -1, anchor 0.5 at x 100 gives w = -50, so left is
  // 100 + 25 - 50 = 75 and the width 50.
  if (rotation_ == 0) return {position_.x - anchor_.x * w + std::min(0.f, w), position_.y - anchor_.y * h + std::min(0.f, h), std::abs(w), std::abs(h)};
  const Matrix& own = world();
  return (parent_ ? parent_->world_.inverse() * own : own).bounds({0, 0, size_.w, size_.h});
}

// ---- Look ----

void Node::tint() { own_ = shadeOf(color_) * Shade{1, 1, 1, opacity_ / 255}; }

void Node::visit(Canvas& canvas, const Shade& up) {
  // A hidden subtree isn't refreshed either; comparing versions lets it catch up when it is shown.
  if (!visible_) return;
  refresh();
  shade_ = up * own_;
  if (!children_.empty() || clipping_) return visitFamily(canvas, up);
  if (shade_.a > 0 && canvas.sees(bounds_)) draw(canvas);
}

void Node::visitFamily(Canvas& canvas, const Shade& up) {
  const bool clip = clipping_;
  // An unclip() goes with each clip(), even one that answers false.
  if (clip && !canvas.clip(world_.bounds({0, 0, size_.w, size_.h}))) return canvas.unclip();
  const Shade& tint = cascade_color_ ? shade_ : up;
  // Opacity reaches the children in any case, the colour only when it cascades, and the colour's
  // own alpha not at all: that fades just this node's picture.
  const Shade down{tint.r, tint.g, tint.b, up.a * opacity_ / 255};
  size_t i = 0;
  for (; i < children_.size() && children_[i]->z_ < 0; ++i) children_[i]->visit(canvas, down);
  if (shade_.a > 0 && canvas.sees(bounds_)) draw(canvas);
  for (; i < children_.size(); ++i) {
    if (i + 8 < children_.size()) prefetch(children_[i + 8].get(), sizeof(Sprite));
    children_[i]->visit(canvas, down);
  }
  if (clip) canvas.unclip();
}

// ---- Touch ----

void Node::countTouch(int more) {
  if (more)
    for (Node* at = this; at; at = at->parent_) at->touchy_ += more;
}

void Node::onTouch(std::function<void(Node&, const Touch&)> listener) {
  // The difference is 1, 0 or -1, so replacing a listener leaves the counts as they are. It must
  // be taken before the listener is moved away.
  countTouch(int(bool(listener)) - int(bool(touch_)));
  touch_ = listener ? std::make_shared<std::function<void(Node&, const Touch&)>>(std::move(listener)) : nullptr;
}

void Node::onFingers(std::function<bool(std::span<const Touch>)> listener) {
  countTouch(int(bool(listener)) - int(bool(fingers_)));
  fingers_ = listener ? std::make_shared<std::function<bool(std::span<const Touch>)>>(std::move(listener)) : nullptr;
}

// A finger beside something small touches the nearest point of it. A node scaled to nothing has no points to touch.
bool Node::under(Point stage) const {
  const Matrix& m = world();
  if (std::abs(m.area()) <= 1e-6f) return false;
  const Point local = m.inverse()(stage);
  if (hit(local)) return true;
  if (size_.w <= 0 || size_.h <= 0) return false;
  const auto near = [](float at, float size, Pair step) {  // along one of its sides
    const float scale = std::hypot(step[0], step[1]), room = std::max(size, finger_room / scale);
    return std::abs(at - size / 2) <= room / 2;
  };
  // With size 20 and finger_room / scale = 50, local points from -15 to 35 are near. The nearest
  // point in the box must still pass hit(), so a kind with its own shape keeps its say.
  return near(local.x, size_.w, m.x) && near(local.y, size_.h, m.y) && hit({std::clamp(local.x, 0.f, size_.w), std::clamp(local.y, 0.f, size_.h)});
}

void Node::touchNow(const Touch& touch) {
  const Ref<Node> keep(this);
  // The copied pointer keeps the function alive if the listener replaces or clears itself while it
  // runs.
  if (const auto listener = touch_) guarded("touch", *listener, *this, touch);
}

// ---- Events ----

int Node::on(std::string_view event, std::function<void(const std::any&)> listener) {
  if (!events_) events_ = std::make_unique<Signal<std::string_view, const std::any&, bool>>();
  return events_->add([this, event = std::string(event), listener = std::move(listener)](std::string_view name, const std::any& what, bool staged) {
    // An event sent on the stage is dropped for listeners whose node has left it meanwhile; one
    // sent off the stage reaches them regardless.
    if (name == event && (on_stage_ || !staged)) listener(what);  // a listener before this one may have ended the window of both
  });
}
void Node::off(int listener) {
  if (events_) events_->remove(listener);
}
void Node::emit(std::string_view event, const std::any& what) {
  const Ref<Node> keep(this);
  if (events_) (*events_)(event, what, on_stage_);
}

}  // namespace stage
