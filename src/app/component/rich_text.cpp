/*
 * Turns inline markup into runs of letters and pictures, for labels and for a widget that grows.
 * richRuns() goes from one '<' to the next: what lies between is written in the current style, and
 * a tag breaks the line, draws a picture from the table or sets a new style, with colour and edge
 * picked for what the letters stand on. RichText collects such runs and lays them all out again
 * after each push; setRich() puts them on a label and keeps the markup there for richOf().
 */
#include "app/component/rich_text.h"

#include <algorithm>
#include <cstdlib>

#include "app/comm/markup.h"
#include "app/config/game.h"

using namespace stage;

namespace {

// ---- Pictures by number. Texts, tables and the server name them by these ----
struct Small {
  int number;
  std::string_view name;
  float ems = 1.25f;  // its height in sizes of the font; 0: a line across the text
  float air = 0;      // behind it, in the same
};
// Not strictly in order of number, which the linear search in small() allows. Several numbers may
// share a picture and differ in height.
constexpr Small pictures[] = {
    {1, "#ui/coin"},
    {2, "#ui/gem"},
    {4, "#ui/coin"},
    {5, "#ui/gem"},
    {101, "#ui/bolt"},
    {102, "#rich/energy"},
    {105, "#ui/heart", 1.25f, 0.25f},
    {21011, "#items/shenqi_yaoshui"},
    {22001, "#items/public_tuzhi"},
    {22006, "#items/shuaxinquan"},
    {22007, "#items/regret_pill"},
    {22011, "#items/dashizhihun"},
    {22021, "#items/shengchan_quqi"},
    {22022, "#items/shengchan_hanbao"},
    {22101, "#items/shengchan_mianfen"},
    {22102, "#items/shengchan_shenqiyaofen"},
    {22103, "#items/shengchan_chaopiao"},
    {22024, "#items/ruchang_1"},
    {22514, "#items/tiny_letter"},
    {99993, "#rich/level"},
    {99994, "#rich/level_up"},
    {99995, "#rich/talent"},
    {99996, "#ui/clock"},
    {99997, "#rich/line", 0},
    {99998, "#rich/notice"},
    {99999, "#ui/clock", 1.7f},
    {100000, "#ui/coin"},
    {100001, "#rich/coin_off"},
    {200000, "#ui/gem"},
    {200001, "#rich/gem_off"},
    {300000, "#ui/data"},
    {300001, "#rich/data_off"},
    {400000, "#ui/coin"},
    {400001, "#rich/coin_off"},
    {500000, "#ui/gem"},
    {500001, "#rich/gem_off"},
    {999971, "#rich/line_light", 0},
    {999972, "#rich/line_dots", 0},
    {999981, "#rich/question"},
    {999991, "#ui/clock"},
    {1000000, "#ui/coin", 1.9f},
    {2000000, "#ui/gem", 1.9f},
    {4000000, "#ui/coin", 1.9f},
    {5000000, "#ui/gem", 1.9f},
    {1111111, "#rich/skill_1"},
    {1111112, "#rich/skill_2"},
    {1111113, "#rich/skill_3"},
    {1111114, "#rich/crayfish"},
    {8888880, "#rich/mood_0"},
    {8888881, "#rich/mood_1"},
    {8888882, "#rich/mood_2"},
    {8888883, "#rich/mood_3"},
    {8888884, "#rich/mood_4"},
    {8888885, "#rich/mood_5"},
    {8888886, "#rich/mood_6"},
    {8888887, "#rich/mood_7"},
    {8888888, "#rich/mood_8"},
    {8888889, "#rich/mood_9"},
    {9999866, "#rich/fire"},
    {9999991, "#rich/detail_1"},
    {9999992, "#rich/detail_2"},
    {9999993, "#rich/detail_3"},
    {9999994, "#rich/detail_4"},
    {88888810, "#rich/mood_10"},
    {88888860, "#ui/horn"},
    {88888861, "#rich/rank"},
    {88888871, "#rich/star"},
    {88888872, "#rich/sun"},
    {123132555, "#rich/stopwatch"},
    {777777771, "#ui/book"},
    {777777772, "#ui/paint"},
    {777777773, "#ui/note"},
    {777777774, "#ui/bulb"},
    {777777775, "#ui/target"},
    {777777776, "#ui/chip"},
};
const Small* small(int number) {
  const auto found = std::ranges::find(pictures, number, &Small::number);
  return found == std::end(pictures) ? nullptr : found;
}

// ---- Tags ----
constexpr float most_more = 30, least_font = 8;  // so much larger at most, and never smaller

// Perceived brightness from 0 to 255, green weighing most: {200, 19, 19} gives 73 and counts as
// dark, {127, 224, 138} gives 185 and counts as bright.
int light(Color color) { return (299 * color.r + 587 * color.g + 114 * color.b) / 1000; }
bool bright(Color color) { return light(color) > 150; }

// What glows in the palette is mixed for letters: deep on cream, where the plain ones are dark or have a bright rim, and pale on dark plates.
Color ink(Color color, const RichLook& look) {
  struct Mixed {
    Color glowing, deep, pale;
  };
  constexpr Mixed mixed[] = {{COLOR_GREEN, {22, 114, 41}, {127, 224, 138}},       {COLOR_BLUE, {25, 101, 176}, {108, 192, 255}},
                             {COLOR_PURPLE, {137, 60, 202}, {206, 162, 255}},     {COLOR_ORANGE_GOLDEN, {147, 85, 0}, {255, 184, 77}},
                             {COLOR_WHITE_GRAY, {94, 100, 115}, {188, 195, 210}}, {COLOR_RED, {200, 19, 19}, COLOR_RED},
                             {COLOR_BLACK_RED, {200, 19, 19}, COLOR_RED}};
  const auto found = std::ranges::find(mixed, color, &Mixed::glowing);
  // Nobody passes the background in, so it is inferred: a dark outline acts as a dark ground, and
  // without an outline bright base letters mean a dark plate.
  const bool on_dark = look.outline.width > 0 ? !bright(look.outline.color) : bright(look.color);
  return found == std::end(mixed) ? color : on_dark ? found->pale : found->deep;
}

Color colorOf(std::string_view key, const RichLook& look) {
  // The base colour comes back as it is, without ink(), so text after "<=>" matches the text
  // before the first tag.
  if (key == "=") return look.color;
  std::string low(key);
  // Setting bit 32 makes an ASCII capital small; other bytes stay, so "<R>" finds the same colour
  // as "<r>".
  for (char& c : low) c |= c >= 'A' && c <= 'Z' ? 32 : 0;
  return ink(RICH_COLOR(low).color, look);
}

// Bright letters among dark ones stand on something light: without an edge nobody could read them. Nor could he if letters are as dark as
// their edge, as red ones on a button.
Outline edge(const Run& run, const RichLook& look) {
  // The added edge is a tenth of the letters' size but at least 2: 2 at 20 points, 3.2 at 32. Dark
  // letters, or bright ones in a bright look, keep the look's own.
  if (look.outline.width == 0) return bright(run.color) && !bright(look.color) ? Outline{COLOR_INK, std::max(2.f, run.size / 10)} : look.outline;
  // Brightness 73 on an edge of 40 differs by 33, less than 45, so the edge turns white and keeps
  // its width.
  return bright(look.color) && std::abs(light(run.color) - light(look.outline.color)) < 45 ? Outline{COLOR_WHITE, look.outline.width} : look.outline;
}

}  // namespace

Frame richPicture(int number) {
  const Small* found = small(number);
  return found ? picture(found->name) : Frame{};
}

// Styles don't nest: each style tag starts again from `look`, so after "<w+5>" a "<r>" is back at
// the plain size. Pictures and breaks leave the style alone.
std::vector<Run> richRuns(std::string_view text, const RichLook& look) {
  std::vector<Run> runs;
  const Run plain{.color = look.color, .size = look.font, .outline = look.outline, .line = look.line};
  Run style = plain;
  const auto write = [&](std::string_view words) {
    runs.push_back(style);
    runs.back().text = words;
  };
  const auto draw = [&](int number) {
    const Small* found = small(number);
    // An unknown number draws nothing, yet its tag is still taken out of the text.
    if (!found) return;
    // The size is the picture's height: 1.25 ems at font 20 make 25 points.
    Run drawn{.size = look.font * found->ems, .picture = picture(found->name)};
    if (found->ems == 0) {  // on a line of its own, and no wider than the text
      if (!runs.empty() && !runs.back().text.ends_with('\n')) write("\n");
      drawn.text = "\n";
      if (look.width > 0 && look.width < drawn.picture.size.w) drawn.size = drawn.picture.size.h * look.width / drawn.picture.size.w;
    }
    runs.push_back(std::move(drawn));
    // The gap is an empty picture as high as the font: with air 0.25 at font 20 it is 5 points
    // wide.
    if (found->air > 0) runs.push_back({.size = look.font, .picture = {.size = {found->air, 1}}});
  };
  size_t written = 0;
  for (size_t at = text.find('<'); at != text.npos; at = text.find('<', at)) {
    const Tag tag = tagAt(text.substr(at));
    // A '<' that opens no tag is an ordinary letter. `written` stays where it is, so the letter
    // goes out with the stretch around it.
    if (!tag.length) {
      ++at;
      continue;
    }
    // Must run before the tag is applied, since the words in front of it belong to the old style.
    if (at > 0) write(text.substr(written, at - written));
    at += tag.length;
    written = at;
    if (tag.key == "|")
      write("\n");
    else if (tag.key == "*")
      draw(tag.number);
    else {
      // Limits what a text can ask for: at font 20, "+5" gives 25, "+500" gives 50 and "-500"
      // gives 8. A label whose own font is 6 never goes below 6.
      style.size = std::max(std::min(look.font, least_font), look.font + tag.sign * std::min(float(tag.number), most_more));
      style.color = colorOf(tag.key, look);
      // Comes last because edge() reads the size and colour just set.
      style.outline = edge(style, look);
    }
  }
  // The rest after the last tag. An empty text still gives one empty run, which carries the font
  // and line height.
  if (written < text.size() || text.empty()) write(text.substr(written));
  return runs;
}

// ---- The widget ----

RichText::RichText(std::string_view text, const RichLook& look) {
  setAlign(Align::left);
  if (!text.empty()) pushText(text, look);
}
void RichText::pushText(std::string_view text, const RichLook& look) {
  width_ = look.width;
  for (Run& run : richRuns(text, look)) runs_.push_back(std::move(run));
  lay();
}
void RichText::pushNode(Ref<Node> node) {
  if (!node) return;
  add(node);
  nodes_.push_back(node);
  const Rect box = node->box();
  // Holds a place as large as the node's box. The id is minus the node's number counted from one,
  // so the first node has -1, which lay() turns back into index 0.
  runs_.push_back({.size = 0, .picture = {.size = {box.w, box.h}}, .id = -int(nodes_.size())});
  lay();
}
// Lays out everything from the start, because new words or a new width can move what was there;
// then the nodes are put on the places that were kept for them.
void RichText::lay() {
  setRuns(runs_, width_);
  for (const auto& [place, id] : laid().places) {
    Node& node = *nodes_[size_t(-id) - 1];
    const Rect box = node.box();
    // Position minus box corner is how far the node's anchor lies from its corner. Adding it puts
    // the box, not the anchor, at the left of the place and in the middle of its height.
    node.setPosition(place.x + node.position().x - box.x, place.y + (place.h - box.h) / 2 + node.position().y - box.y);
  }
}

// ---- Labels ----
namespace {
// `shown` is the label's plain text right after the markup was set. Once the label says something
// else, `rich` is out of date and richOf() passes it over.
struct Markup {
  std::string rich, shown;
};
}  // namespace

void setRich(Label& label, std::string_view text, float line) {
  // Wrapping needs a fixed box with room for about two lines: at font 20 a height of 46 or more.
  const bool wraps = label.fixed() && label.size().w > 0 && label.size().h >= label.font() * 2.3f;  // else it shrinks to fit
  label.setRuns(richRuns(text, {label.font(), label.textColor(), line, wraps ? label.size().w : 0, label.outline()}));
  label.data<Markup>() = {std::string(text), label.text()};
}
std::string richOf(const Label& label) {
  const auto* markup = label.hasData<Markup>();
  return markup && markup->shown == label.text() ? markup->rich : label.text();
}
