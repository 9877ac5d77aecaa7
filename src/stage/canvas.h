// Where everything is drawn. All pictures are premultiplied.
#pragma once

#include <SDL2/SDL.h>

#include <functional>
#include <string_view>
#include <vector>

#include "stage/geometry.h"
#include "stage/node.h"
#include "stage/own.h"

namespace stage {

class Texture : public Counted {
 public:
  Texture(SDL_Texture* handle, int w, int h);
  ~Texture() override;
  SDL_Texture* const handle;
  const int w, h;

 private:
  const int screen_;  // the renderer that it belongs to
};

// A part of a texture. `cap` is what a nine-slice keeps on every side, in points; one as large as the picture has it stretched as a whole.
struct Frame {
  Ref<Texture> sheet;
  Rect uv;    // 0 to 1, y down
  Size size;  // in points
  float cap = 0;
  explicit operator bool() const { return bool(sheet); }
};

class Canvas {
 public:
  // Quads are handed over in small heaps, which stay in the processor's cache; the renderer joins them to one call.
  explicit Canvas(SDL_Renderer* renderer, size_t heap = 256);

  void begin(Size view, float scale);  // points to see, pixels in a point
  void end();

  bool sees(const Rect& world) const { return world.meets(seen_); }
  bool clip(const Rect& world);  // along the axes; false if nothing is left to see; undo in either case
  void unclip();

  // Four vertices for each quad, in pixels; joins the last call when the texture is the same.
  SDL_Vertex* quads(const Texture& texture, int count);
  // Any triangles, in pixels.
  void triangles(const Texture& texture, const SDL_Vertex* vertices, int count);

  // One quad: `box` in own points of the matrix, `uv` as in Frame.
  void quad(const Texture& texture, const Matrix& world, Rect box, Rect uv, const Shade& shade);
  void picture(const Frame& frame, const Matrix& world, Rect box, const Shade& shade) { quad(*frame.sheet, world, box, frame.uv, shade); }
  void nine(const Frame& frame, const Matrix& world, Size size, const Shade& shade);

  // Quads that stay the same from frame to frame are worked out once: between record() and its end they are not drawn but kept.
  struct Record {
    std::vector<SDL_Vertex> vertices;
    std::vector<std::pair<const Texture*, size_t>> stretches;  // where each texture ends; whoever keeps a record keeps its textures
  };
  void record(Record* record) { record_ = record; }
  void play(const Record& record);

  // While it is on, a quad goes with earlier ones of its texture as long as none that came in between touches it: a crowded
  // map takes tens of calls, not hundreds.
  void regroup(bool on);

  SDL_FPoint pixel(Point world) const { return {world.x * scale_, (height_ - world.y) * scale_}; }
  static SDL_Color blend(const Shade& s) {
    const float k = s.a * 255;
    return {Uint8(s.r * k + 0.5f), Uint8(s.g * k + 0.5f), Uint8(s.b * k + 0.5f), Uint8(k + 0.5f)};
  }
  float scale() const { return scale_; }
  int calls() const { return calls_; }  // of the last whole picture
  SDL_Renderer* renderer() const { return renderer_; }
  void flush();

 private:
  struct Layer {
    const Texture* texture;
    std::vector<SDL_Vertex> vertices;
  };
  void applyClip();
  bool goesOn(const Texture& texture, int count) const { return texture_ == &texture && used_ + size_t(count) <= heap_ && !layers_used_; }
  void corners(SDL_Vertex* four, const Matrix& world, Rect box, Rect uv) const;
  [[gnu::noinline]] void quadAside(const Texture& texture, const Matrix& world, Rect box, Rect uv);
  void keep(const Texture& texture, const SDL_Vertex* quad);
  void hand(const Texture& texture, const SDL_Vertex* vertices, size_t quads);
  std::vector<SDL_Vertex>& layerFor(const Texture& texture, const SDL_Vertex* quad);
  SDL_Renderer* renderer_;
  const Texture* texture_ = nullptr;
  size_t heap_, used_ = 0;  // in quads
  std::vector<SDL_Vertex> vertices_;
  std::vector<int> indices_;
  Rect seen_;
  std::vector<Rect> clips_;
  Shade shade_;  // of the last quad: neighbours mostly have the same
  SDL_Color color_ = blend({});
  float scale_ = 1, height_ = 0;
  int calls_ = 0, counting_ = 0;
  bool regrouping_ = false;
  Record* record_ = nullptr;
  std::vector<Layer> layers_;  // in drawing order; their room is kept from frame to frame
  size_t layers_used_ = 0;
  std::vector<uint16_t> top_;  // for each square of the view, how many layers lie up to the last one that touches it
  int columns_ = 0, rows_ = 0;
};

// ---- Pictures ----
SDL_Renderer* renderer();
void setRenderer(SDL_Renderer*);  // before any picture; null lets go of all. Without one pictures have a size only
SDL_BlendMode premultiplied();
Ref<Texture> upload(SDL_Surface* surface, bool premultiply = true);  // takes the surface; empty if it can't

// A picture by name. With "#" it is a frame of the loaded sheets, else a file ("ui/asset/update.jpg").
// An unknown one is a bright placeholder, and logged; hasPicture() asks in silence.
Frame picture(std::string_view name);
bool hasPicture(std::string_view name);
Frame grey(const Frame&);    // a grey copy, made once
const Frame& white();        // a spot of plain white, for shapes
const Frame& placeholder();  // bright, for what is missing

// Sheets: <name>.json tells the frames, <name>_0.png ... hold strips that go below each other. "#shop/coat" loads the sheet "shop".
bool loadSheet(std::string_view name);                                             // true if it is there; a loaded one costs nothing
void dropSheet(std::string_view name);                                             // nodes that show its frames keep them
void dropSheets(double since, const std::function<bool(std::string_view)>& keep);  // those that nobody has asked for since then
std::vector<std::string> sheets();

// Small pictures that share a few large textures, so that they are drawn together: glyphs and the common sheet.
class Atlas {
 public:
  Frame add(SDL_Surface* surface, float points_per_pixel = 1);  // takes the surface, white or premultiplied
  Frame room(int w, int h, float points_per_pixel = 1);         // for whoever fills it later
  void clear();
  size_t pages() const { return pages_.size(); }

 private:
  struct Area {  // filled in rows from its upper left corner
    int left, top, w, h;
    int x = 0, y = 0, row = 0;
  };
  struct Page {
    Ref<Texture> texture;
    std::vector<Area> areas;
  };
  std::vector<Page> pages_;
};
Atlas& atlas();

}  // namespace stage
