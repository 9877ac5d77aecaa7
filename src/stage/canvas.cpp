/*
 * Turns quads given in points into vertices in pixels and gathers them, so that SDL gets many at
 * once. Quads of one texture collect in a heap, which goes out when the texture or the clip
 * changes or the heap is full. While regrouping is on they collect in layers instead, one texture
 * to a layer, and while a record is set they are stored there for play(). A picture runs from
 * begin() to end(), and clip() and unclip() must come in pairs between them.
 */
#include "stage/canvas.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <utility>

#include "stage/large.h"

namespace stage {

namespace {
constexpr float square = 16;  // pixels; two quads in one square count as touching
}

Canvas::Canvas(SDL_Renderer* renderer, size_t heap) : renderer_(renderer), heap_(heap), vertices_(heap * 4), indices_(heap * 6) {
  // Two triangles share the four vertices of a quad, so quad 1 gets 4, 5, 6, 6, 7, 4. This holds
  // for any texture, so it is filled once.
  constexpr int corners[] = {0, 1, 2, 2, 3, 0};
  for (size_t i = 0; i < indices_.size(); ++i) indices_[i] = int(i / 6 * 4) + corners[i % 6];
}

void Canvas::begin(Size view, float scale) {
  scale_ = scale;
  height_ = view.h;
  seen_ = {0, 0, view.w, view.h};
  clips_.clear();
  counting_ = 0;
  used_ = 0;
  record_ = nullptr;
  regrouping_ = false;  // in case the last picture was broken off
  // top_ may keep its old marks here, since regroup(true) assigns it anew.
  for (; layers_used_ > 0; --layers_used_) layers_[layers_used_ - 1].vertices.clear();
  SDL_RenderSetClipRect(renderer_, nullptr);
}

void Canvas::end() {
  regroup(false);
  flush();
  calls_ = counting_;
}

void Canvas::flush() {
  // The heap goes out before the layers: quads() flushes whenever layers exist, so what is in the
  // heap is older than they are.
  if (used_) {
    hand(*texture_, vertices_.data(), std::exchange(used_, 0));
    ++counting_;
  }
  for (size_t i = 0; i < layers_used_; ++i, ++counting_) {
    hand(*layers_[i].texture, layers_[i].vertices.data(), layers_[i].vertices.size() / 4);
    layers_[i].vertices.clear();
  }
  if (std::exchange(layers_used_, 0)) std::fill(top_.begin(), top_.end(), 0);
}

void Canvas::hand(const Texture& texture, const SDL_Vertex* vertices, size_t quads) {
  finishPictures(&texture);
  // A layer can hold more quads than indices_ covers. With a heap of 256, 600 quads go as 256, 256
  // and 88.
  for (size_t from = 0; from < quads; from += heap_) {
    const int count = int(std::min(heap_, quads - from));
    SDL_RenderGeometry(renderer_, texture.handle, vertices + from * 4, count * 4, indices_.data(), count * 6);
  }
}

void Canvas::regroup(bool on) {
  if (on == regrouping_) return;
  // What was gathered so far goes out before top_ gets a new size and loses its marks.
  flush();
  regrouping_ = on;
  columns_ = int(seen_.right() * scale_ / square) + 2;
  rows_ = int(height_ * scale_ / square) + 2;
  top_.assign(size_t(columns_ * rows_), 0);
}

std::vector<SDL_Vertex>& Canvas::layerFor(const Texture& texture, const SDL_Vertex* v) {
  const auto [left, right] = std::minmax({v[0].position.x, v[1].position.x, v[2].position.x, v[3].position.x});
  const auto [top, low] = std::minmax({v[0].position.y, v[1].position.y, v[2].position.y, v[3].position.y});
  // What lies outside the grid counts for its outermost squares. That may part quads that could
  // have gone together, but it doesn't upset their order.
  const auto within = [](float pixels, int most) { return std::clamp(int(pixels / square), 0, most - 1); };
  const int l = within(left, columns_), r = within(right, columns_), t = within(top, rows_), b = within(low, rows_);
  // top_ holds the number of a layer plus one, and 0 for none. If the highest mark under the quad
  // is 3, the search begins at layer 2: within that layer the quad still comes after what it
  // touches, and any later layer is drawn above it.
  uint16_t under = 0;
  for (int y = t; y <= b; ++y)
    for (int x = l; x <= r; ++x) under = std::max(under, top_[size_t(y * columns_ + x)]);
  size_t at = under ? under - 1u : 0;  // the layer that it would touch will do if it has the same texture
  while (at < layers_used_ && layers_[at].texture != &texture) ++at;
  if (at == layers_used_) {
    if (++layers_used_ > layers_.size()) layers_.emplace_back();
    layers_[at].texture = &texture;
  }
  for (int y = t; y <= b; ++y)
    for (int x = l; x <= r; ++x) top_[size_t(y * columns_ + x)] = uint16_t(at + 1);
  return layers_[at].vertices;
}

// `count` may be at most heap_. The quads count as used at once, so the caller has to fill them
// all before anything else is drawn.
SDL_Vertex* Canvas::quads(const Texture& texture, int count) {
  if (layers_used_ || texture_ != &texture) {
    flush();
    texture_ = &texture;
  }
  // Here the heap is merely full. It isn't counted as a call, since more of the same texture
  // follows and flush() counts them together.
  if (!goesOn(texture, count)) hand(texture, vertices_.data(), std::exchange(used_, 0));
  SDL_Vertex* place = vertices_.data() + used_ * 4;
  used_ += size_t(count);
  return place;
}

void Canvas::triangles(const Texture& texture, const SDL_Vertex* vertices, int count) {
  // The triangles are drawn at once, so earlier quads must go out first or they would cover them.
  flush();
  finishPictures(&texture);
  SDL_RenderGeometry(renderer_, texture.handle, vertices, count, nullptr, 0);
  ++counting_;
}

inline void Canvas::corners(SDL_Vertex* v, const Matrix& m, Rect box, Rect uv) const {
  // World y goes up and pixel y goes down, hence the negative scale and the shift by the height in
  // `low`. With the two sides worked out, the corners take only additions.
  const Pair pixels{scale_, -scale_}, across = m.x * pixels * box.w, up = m.y * pixels * box.h;
  const Pair low = m.at(box.x, box.y) * pixels + Pair{0, height_ * scale_};
  const float right = uv.x + uv.w, bottom = uv.y + uv.h;
  const auto set = [color = color_](SDL_Vertex& v, Pair at, Pair uv) {
    std::memcpy(&v.position, &at, sizeof at);
    v.color = color;
    std::memcpy(&v.tex_coord, &uv, sizeof uv);
  };
  set(v[0], low, Pair{uv.x, bottom});
  set(v[1], low + across, Pair{right, bottom});
  set(v[2], low + across + up, Pair{right, uv.y});
  set(v[3], low + up, Pair{uv.x, uv.y});
}

void Canvas::quad(const Texture& texture, const Matrix& m, Rect box, Rect uv, const Shade& shade) {
  if (shade != shade_) {
    shade_ = shade;
    color_ = blend(shade);
  }
  if (!goesOn(texture, 1) || record_ || regrouping_) return quadAside(texture, m, box, uv);
  corners(vertices_.data() + used_++ * 4, m, box, uv);
}

void Canvas::quadAside(const Texture& texture, const Matrix& m, Rect box, Rect uv) {
  SDL_Vertex own[4];
  const bool aside = record_ || regrouping_;
  corners(aside ? own : quads(texture, 1), m, box, uv);
  if (aside) keep(texture, own);
}

void Canvas::keep(const Texture& texture, const SDL_Vertex* quad) {
  // A record comes before regrouping: its quads look for their layers when they are played.
  auto& list = record_ ? record_->vertices : layerFor(texture, quad);
  list.insert(list.end(), quad, quad + 4);
  if (!record_) return;
  auto& stretches = record_->stretches;
  if (stretches.empty() || stretches.back().first != &texture) stretches.emplace_back(&texture, 0);
  // The end counts vertices, not quads: two quads of one texture and one of another give the ends
  // 8 and 12.
  stretches.back().second = list.size();
}

void Canvas::play(const Record& record) {
  size_t from = 0;
  for (const auto& [texture, end] : record.stretches)
    while (from < end) {
      const SDL_Vertex* first = &record.vertices[from];
      // While regrouping, each quad has to find its own layer. Otherwise a piece is as large as
      // quads() can take.
      const size_t count = regrouping_ ? 4 : std::min(end - from, heap_ * 4);
      if (regrouping_)
        keep(*texture, first);
      else
        std::copy_n(first, count, quads(*texture, int(count / 4)));
      from += count;
    }
}

void Canvas::nine(const Frame& frame, const Matrix& world, Size size, const Shade& shade) {
  // Where the picture has no room for a cap on both sides, it keeps its whole height (or width) and is only stretched.
  // Where its place has none, the caps shrink as a whole, so that round corners stay round.
  const float cap = frame.cap;
  const auto room = [=](float whole, float place) { return whole < 2 * cap ? cap : std::min(cap, place / 2); };
  // One edge for both directions: with a cap of 20 and a place 100 by 30, all corners shrink to
  // 15.
  const float edge = std::min(room(frame.size.w, size.w), room(frame.size.h, size.h));
  // Fills in the borders of the pieces and returns how many there are. A picture 50 wide with a
  // cap of 20, in a place of 100, is cut at 0, 20, 30, 50 and put at 0, 20, 80, 100.
  const auto cuts = [=](float whole, float place, float* from, float* to) {
    from[0] = to[0] = 0;
    if (whole < 2 * cap) {
      from[1] = whole;
      to[1] = place;
      return 1;
    }
    from[1] = cap;
    to[1] = edge;
    from[2] = whole - cap;
    to[2] = place - edge;
    from[3] = whole;
    to[3] = place;
    return 3;
  };
  float fx[4], tx[4], fy[4], ty[4];
  const int columns = cuts(frame.size.w, size.w, fx, tx), rows = cuts(frame.size.h, size.h, fy, ty);
  const float ku = frame.uv.w / frame.size.w, kv = frame.uv.h / frame.size.h;
  for (int i = 0; i < columns; ++i)
    for (int j = 0; j < rows; ++j) {
      const Rect box{tx[i], ty[j], tx[i + 1] - tx[i], ty[j + 1] - ty[j]};
      // Where the edges fill the whole place, nothing is left for the middle.
      if (box.empty()) continue;
      // fy counts from below and uv from above, so the upper border of a piece gives its uv.y.
      quad(*frame.sheet, world, box,
           {frame.uv.x + fx[i] * ku, frame.uv.y + (frame.size.h - fy[j + 1]) * kv, (fx[i + 1] - fx[i]) * ku, (fy[j + 1] - fy[j]) * kv}, shade);
    }
}

bool Canvas::clip(const Rect& world) {
  clips_.push_back(seen_);
  seen_ = seen_.common(world);
  if (seen_.empty()) {
    seen_ = {};
    return false;
  }
  applyClip();
  return true;
}

void Canvas::unclip() {
  // When clip() left nothing to see, it didn't touch the renderer's clip, so there is nothing to
  // put back.
  const bool drawn = !seen_.empty();
  seen_ = clips_.back();
  clips_.pop_back();
  if (drawn) applyClip();
}

void Canvas::applyClip() {
  // Quads gathered so far belong to the old clip.
  flush();
  if (clips_.empty()) {
    SDL_RenderSetClipRect(renderer_, nullptr);
    return;
  }
  const SDL_FPoint low = pixel({seen_.x, seen_.y}), high = pixel({seen_.right(), seen_.top()});
  // Rounded outwards to whole pixels: 10.4 to 20.2 becomes 10 to 21.
  const int x = int(std::floor(low.x)), y = int(std::floor(high.y));
  const SDL_Rect rect{x, y, int(std::ceil(high.x)) - x, int(std::ceil(low.y)) - y};
  SDL_RenderSetClipRect(renderer_, &rect);
}

}  // namespace stage
