#include "app/component/map_view.h"

#include <algorithm>
#include <cmath>

using namespace stage;

MapView::MapView(Ref<Node> map, Size view) : map_(std::move(map)) {
  setAnchor({0, 0});
  setSize(view);
  map_->setAnchor({0, 0});
  add(map_);
  setZoom(1, {});
  onFingers([this](std::span<const Touch> fingers) { return follow(fingers); });
}

void MapView::setLimits(float least, float most) {
  least_ = least, most_ = most;
  setZoom(zoom(), Node::centre());
}

Point MapView::kept(Point p) const {
  const Size all = map_->size() * zoom();
  return {std::clamp(p.x, std::min(0.f, size().w - all.w), 0.f), std::clamp(p.y, std::min(0.f, size().h - all.h), 0.f)};
}

void MapView::setZoom(float zoom, Point about) {
  const float whole = std::max(size().w / map_->size().w, size().h / map_->size().h);
  zoom = std::clamp(zoom, std::max(least_, whole), std::max(most_, whole));
  const Point on_map = (about - map_->position()) * (1 / this->zoom());
  const bool changed = zoom != this->zoom();
  map_->setScale(zoom);
  map_->setPosition(kept(about - on_map * zoom));
  if (changed && onZoom) onZoom(zoom);
}

void MapView::centre(Point on_map, float seconds) {
  map_->stop();
  const Point target = kept(Node::centre() - on_map * zoom());
  if (seconds > 0) map_->run(moveTo(target, seconds).ease(sineOut));
  else map_->setPosition(target);
}

bool MapView::wheel(float lines) {
  setZoom(zoom() * std::pow(1.1f, lines), Node::centre());
  return true;
}

bool MapView::follow(std::span<const Touch> fingers) {
  std::map<int, Point> now;
  bool same = true;
  for (const Touch& touch : fingers) {
    if (touch.phase == Touch::ended || touch.phase == Touch::cancelled) continue;
    now[touch.finger] = toLocal(touch.at);
    same &= fingers_.contains(touch.finger);
  }
  const auto shape = [](const std::map<int, Point>& all) {
    const Point a = all.begin()->second, b = all.rbegin()->second;
    return std::pair{(a + b) * 0.5f, distance(a, b)};
  };
  if (same && !now.empty() && now.size() == fingers_.size()) {
    const auto [from, wide] = shape(fingers_);
    const auto [to, wider] = shape(now);
    move(to - from);
    if (now.size() > 1 && wide > 1) setZoom(zoom() * wider / wide, to);
    const float passed = float(std::max(stage::now() - moved_, 1 / 120.));
    speed_ = speed_ * 0.5f + (to - from) * (0.5f / passed);
  } else if (!now.empty()) {
    map_->stop();
    speed_ = {};
  } else if (stage::now() - moved_ < 0.1 && distance(speed_, {}) > 60) {
    map_->run(tween(0.8f, [this, before = 0.f](Node&, float part) mutable {     // glides on, ever slower
      move(speed_ * (0.25f * (part - before)));
      before = part;
    }).ease(easeOut(3)));
  }
  moved_ = stage::now();
  fingers_ = std::move(now);
  return true;
}
