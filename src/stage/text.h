// Text as runs of one look, laid out from a shared atlas of glyphs.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "stage/canvas.h"
#include "stage/geometry.h"

namespace stage {

struct Outline {
  Color color{45, 45, 45, 255};
  float width = 0;  // in points; 0: none
  bool operator==(const Outline&) const = default;
};

// A stretch of text, or a picture that stands among the letters. "\n" breaks the line.
struct Run {
  std::string text;
  Color color{255, 255, 255, 255};
  float size = 24;
  Outline outline{};
  Frame picture{};  // `size` is its height then, 0 its own. One with only a size keeps that room free
  bool underlined = false;
  int id = 0;      // for whoever asks which run lies under a finger
  float line = 0;  // height of its lines in points; 0: as its letters need
};

enum class Align : uint8_t { left, middle, right };

// Runs in their places, y up from the lower left corner of `size`.
struct Text {
  struct Piece {
    Frame frame;
    Rect box;
    Color color;
  };
  std::vector<Piece> under, over;            // outlines first, so none covers a neighbour
  std::vector<std::pair<Rect, int>> places;  // where each run with an id stands
  Size size;
  int lines = 0;
  bool broken = false;  // a word was longer than its line
  unsigned made = 0;    // of which glyph generation
};

// width 0: as wide as it needs; line is the distance between lines in sizes.
Text layOut(std::span<const Run> runs, float width = 0, Align align = Align::left, float line = 1.25f);
Size measure(std::span<const Run> runs, float width = 0);
Size measure(std::string_view text, float size);
bool canShow(std::string_view text);  // the fonts have every letter

bool setFonts(std::string_view latin, std::string_view han);  // files; false if one can't be read
void setTextDensity(float pixels_per_point);                  // when the window changes; texts are laid out anew by themselves
unsigned textGeneration();
void keepTogether(std::string_view word);  // Chinese has no blanks between words: lines rather end elsewhere than in this one

std::u32string decode(std::string_view utf8);  // damaged bytes become U+FFFD
std::string encode(std::u32string_view text);

}  // namespace stage
