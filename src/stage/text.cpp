#include "stage/text.h"

#include <SDL2/SDL_ttf.h>

#include <cmath>
#include <map>
#include <unordered_map>

#include "stage/files.h"

namespace stage {

namespace {

struct Glyph {
  Frame face, rim;                 // each reaches its room further out than the thin letter
  float left = 0, low = 0, advance = 0, face_room = 0, rim_room = 0;  // in points
};
struct Key {
  char32_t letter;
  int size, rim;                   // in pixels
  bool operator==(const Key&) const = default;
};
struct Hash {
  size_t operator()(const Key& k) const { return size_t(k.letter) * 1315423911u ^ size_t(k.size) << 20 ^ size_t(k.rim) << 8; }
};

std::string files[2];
std::map<std::pair<int, int>, TTF_Font*> fonts;  // by face and pixel size
std::unordered_map<Key, Glyph, Hash> glyphs;
float density = 1;
unsigned generation = 1;

bool han(char32_t c) { return c >= 0x2e80; }

TTF_Font* font(int face, int pixels) {
  auto& slot = fonts[{face, pixels}];
  if (!slot && !files[face].empty()) slot = TTF_OpenFont(files[face].c_str(), pixels);
  return slot;
}

TTF_Font* fontFor(char32_t letter, int pixels) {
  TTF_Font* first = font(han(letter), pixels);
  if (first && TTF_GlyphIsProvided32(first, letter)) return first;
  TTF_Font* other = font(!han(letter), pixels);
  return other && TTF_GlyphIsProvided32(other, letter) ? other : first;
}

// White letters, premultiplied. A rim is a stroke along the contour, so it covers the letter's edge and `rim` pixels around it.
SDL_Surface* drawn(TTF_Font* font, char32_t letter, int rim) {
  TTF_SetFontOutline(font, rim);
  SDL_Surface* surface = TTF_RenderGlyph32_Blended(font, letter, {255, 255, 255, 255});
  TTF_SetFontOutline(font, 0);
  if (surface)
    SDL_PremultiplyAlpha(surface->w, surface->h, surface->format->format, surface->pixels, surface->pitch, surface->format->format, surface->pixels, surface->pitch);
  return surface;
}

// Chinese letters get a stroke of their own colour, so that they are as heavy and round as the Latin ones.
SDL_Surface* heavier(TTF_Font* font, char32_t letter, SDL_Surface* thin, float weight) {
  const int by = int(std::ceil(weight));
  SDL_Surface* wide = drawn(font, letter, by);
  if (!wide) return thin;
  const float share = weight / float(by);                    // a stroke of less than a pixel is a fainter one
  for (int y = 0; y < wide->h; ++y) {
    const auto* from = reinterpret_cast<const uint32_t*>(static_cast<const char*>(thin->pixels) + (y - by) * thin->pitch);
    auto* to = reinterpret_cast<uint32_t*>(static_cast<char*>(wide->pixels) + y * wide->pitch);
    for (int x = 0; x < wide->w; ++x) {                      // premultiplied white has one value in all four bytes
      uint32_t value = uint32_t(float(to[x] & 255) * share);
      if (y >= by && y - by < thin->h && x >= by && x - by < thin->w) value = std::max(value, from[x - by] & 255);
      to[x] = value * 0x01010101u;
    }
  }
  SDL_FreeSurface(thin);
  return wide;
}

const Glyph& glyph(char32_t letter, float size, float rim_points) {
  const int pixels = std::clamp(int(std::lround(size * density)), 4, 400);
  const int rim = rim_points > 0 ? std::max(1, int(std::lround(rim_points * density))) : 0;
  const float stroke = han(letter) ? float(pixels) / 40 : 0;
  const int weight = int(std::ceil(stroke));
  const Key key{letter, pixels, rim};
  if (const auto found = glyphs.find(key); found != glyphs.end()) return found->second;
  Glyph made;
  const float k = size / float(pixels);
  if (TTF_Font* from = fontFor(letter, pixels)) {
    int left, right, low, high, advance = pixels;
    TTF_GlyphMetrics32(from, letter, &left, &right, &low, &high, &advance);
    made.advance = float(advance) * k;
    // SDL_ttf gives a picture as high as the font, with the base line at its ascent; the outline adds its width on every side.
    const int ascent = TTF_FontAscent(from);
    if (letter != ' ' && renderer()) {
      if (SDL_Surface* face = drawn(from, letter, 0)) {
        made.left = float(std::min(0, left)) * k;
        made.low = float(ascent - face->h) * k;
        made.face_room = float(weight) * k;
        made.face = atlas().add(weight ? heavier(from, letter, face, stroke) : face, k);
      }
      if (rim)
        if (SDL_Surface* edge = drawn(from, letter, rim + weight)) {
          made.rim_room = float(rim + weight) * k;
          made.rim = atlas().add(edge, k);
        }
    }
  }
  return glyphs.emplace(key, made).first->second;
}

struct Placed {
  const Run* run;
  char32_t letter;                 // 0: the run's picture
  float x, width;
};

Size pictureSize(const Run& run) {
  const Size own = run.picture.size;
  return run.size > 0 && own.h > 0 ? own * (run.size / own.h) : own;
}

}  // namespace

bool setFonts(std::string_view latin, std::string_view chinese) {
  if (!TTF_WasInit()) TTF_Init();
  for (auto& [key, font] : fonts)
    if (font) TTF_CloseFont(font);
  fonts.clear();
  const auto a = findFile(latin), b = findFile(chinese);
  files[0] = a.value_or("");
  files[1] = b.value_or("");
  if (!a) missing("font", latin);
  if (!b) missing("font", chinese);
  glyphs.clear();
  ++generation;
  return a && b;
}

void setTextDensity(float pixels) {
  pixels = std::clamp(pixels, 0.5f, 4.f);
  if (pixels == density) return;
  density = pixels;
  glyphs.clear();
  ++generation;
}
unsigned textGeneration() { return generation; }

Text layOut(const std::vector<Run>& runs, float width, Align align, float line_height) {
  Text text;
  text.made = generation;
  std::vector<std::vector<Placed>> lines(1);
  float x = 0;
  size_t word = 0;                 // where the last word of the line begins
  const auto wrap = [&] {
    auto& line = lines.back();
    std::vector<Placed> next(line.begin() + ptrdiff_t(word), line.end());
    line.resize(word);
    while (!line.empty() && line.back().letter == ' ') line.pop_back();
    const float back = next.empty() ? 0 : next[0].x;
    for (auto& placed : next) placed.x -= back;
    x = next.empty() ? 0 : next.back().x + next.back().width;
    lines.push_back(std::move(next));
    word = 0;
  };
  const auto put = [&](const Run& run, char32_t letter, float advance, bool breaks) {
    if (breaks) word = lines.back().size();
    lines.back().push_back({&run, letter, x, advance});
    x += advance;
    if (width > 0 && x > width + 0.01f && letter != ' ') {
      if (word == 0) word = lines.back().size() - 1;  // a word longer than the line is cut
      if (word > 0) wrap();
    }
    if (letter == ' ') word = lines.back().size();
  };
  for (const Run& run : runs) {
    if (run.picture) put(run, 0, pictureSize(run).w, true);
    char32_t before = 0;
    for (const char32_t letter : decode(run.text)) {
      if (letter == '\n') {
        lines.emplace_back();
        x = 0, word = 0, before = 0;
        continue;
      }
      if (letter < 32) continue;
      const Glyph& g = glyph(letter, run.size, run.outline.width);
      // Chinese may break before any character but closing marks.
      const bool closing = letter == U'，' || letter == U'。' || letter == U'！' || letter == U'？' || letter == U'、' || letter == U'：' || letter == U'；' || letter == U'）' || letter == U'”' || letter == U'》';
      put(run, letter, g.advance, (han(letter) || han(before)) && !closing);
      before = letter;
    }
  }
  std::vector<float> heights, widths;
  for (const auto& line : lines) {
    float high = 0;
    for (const auto& placed : line) high = std::max(high, placed.letter ? placed.run->size * line_height : pictureSize(*placed.run).h);
    if (high == 0) high = (runs.empty() ? 24 : runs[0].size) * line_height;
    heights.push_back(high);
    widths.push_back(line.empty() ? 0 : line.back().x + line.back().width);
    text.size.w = std::max(text.size.w, widths.back());
    text.size.h += high;
  }
  text.lines = int(lines.size());
  const float room = width > 0 ? width : text.size.w;
  float y = text.size.h;
  for (size_t i = 0; i < lines.size(); ++i) {
    y -= heights[i];
    const float start = align == Align::left ? 0 : (room - widths[i]) * (align == Align::right ? 1 : 0.5f);
    for (const auto& placed : lines[i]) {
      const Run& run = *placed.run;
      const float at = start + placed.x;
      if (run.id) {
        auto& places = text.places;
        if (places.empty() || places.back().second != run.id || places.back().first.y != y) places.push_back({{at, y, 0, heights[i]}, run.id});
        places.back().first.w = at + placed.width - places.back().first.x;
      }
      if (!placed.letter) {
        const Size size = pictureSize(run);
        text.over.push_back({run.picture, {at, y + (heights[i] - size.h) / 2, size.w, size.h}, {255, 255, 255, run.color.a}});
        continue;
      }
      const Glyph& g = glyph(placed.letter, run.size, run.outline.width);
      const float base = y + (heights[i] - run.size) / 2 + run.size * 0.2f;
      if (g.rim) text.under.push_back({g.rim, {at + g.left - g.rim_room, base + g.low - g.rim_room, g.rim.size.w, g.rim.size.h}, run.outline.color});
      if (g.face) text.over.push_back({g.face, {at + g.left - g.face_room, base + g.low - g.face_room, g.face.size.w, g.face.size.h}, run.color});
      if (run.underlined) text.under.push_back({white(), {at, base - run.size * 0.14f, placed.width, std::max(1.f, run.size / 16)}, run.color});
    }
  }
  if (width > 0) text.size.w = width;
  return text;
}

Size measure(const std::vector<Run>& runs, float width) { return layOut(runs, width).size; }
Size measure(std::string_view text, float size) { return measure({Run{.text = std::string(text), .size = size}}); }

bool canShow(std::string_view text) {
  for (const char32_t letter : decode(text)) {
    TTF_Font* font = fontFor(letter, 24);
    if (letter >= 32 && (letter == 0xfffd || !font || !TTF_GlyphIsProvided32(font, letter))) return false;
  }
  return true;
}

std::u32string decode(std::string_view s) {
  std::u32string out;
  out.reserve(s.size());
  for (size_t i = 0; i < s.size();) {
    const auto byte = [&](size_t k) { return i + k < s.size() ? uint8_t(s[i + k]) : 0; };
    const uint8_t b = byte(0);
    const size_t length = b < 0x80 ? 1 : b >= 0xc2 && b < 0xe0 ? 2 : b >= 0xe0 && b < 0xf0 ? 3 : b >= 0xf0 && b < 0xf5 ? 4 : 0;
    char32_t c = length == 1 ? b : b & (0x7f >> length);
    bool good = length > 0;
    for (size_t k = 1; good && k < length; ++k) {
      good = (byte(k) & 0xc0) == 0x80;
      c = c << 6 | (byte(k) & 0x3f);
    }
    good = good && !(length == 3 && (c < 0x800 || (c >= 0xd800 && c < 0xe000))) && !(length == 4 && (c < 0x10000 || c > 0x10ffff));
    out.push_back(good ? c : 0xfffd);
    i += good ? length : 1;
  }
  return out;
}

std::string encode(std::u32string_view text) {
  std::string out;
  for (const char32_t c : text) {
    if (c < 0x80) out += char(c);
    else if (c < 0x800) out += {char(0xc0 | c >> 6), char(0x80 | (c & 63))};
    else if (c < 0x10000) out += {char(0xe0 | c >> 12), char(0x80 | (c >> 6 & 63)), char(0x80 | (c & 63))};
    else out += {char(0xf0 | c >> 18), char(0x80 | (c >> 12 & 63)), char(0x80 | (c >> 6 & 63)), char(0x80 | (c & 63))};
  }
  return out;
}

}  // namespace stage
