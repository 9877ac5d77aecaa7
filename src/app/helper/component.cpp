/*
 * Builds the frames that show items, and a few small animated nodes. createItemIcon makes a frame
 * and hands it to showItem, which looks up the table row and the player's own item, then sets
 * background, picture, count, level and name. Each of these helpers replaces, reuses or drops its
 * part by name, so one frame can show item after item without piling up parts. Sizes follow the
 * width of the frame, and letters are kept legible when the frame is scaled down.
 */
#include "app/helper/component.h"

#include <array>

#include "app/component/rich_text.h"
#include "app/config/ids.h"
#include "app/csv/csv.h"
#include "app/csv/tables/item.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/helper/animation.h"
#include "app/helper/icons.h"
#include "app/helper/layout.h"
#include "app/helper/mystring.h"
#include "app/helper/quality.h"
#include "app/helper/tip.h"
#include "app/system/log.h"
#include "app/system/node_ext.h"
#include "app/system/upward.h"

using namespace stage;

namespace helper::component {

namespace {

// A part that the frame has already is used again.
template <class T>
Ref<T> part(Node& frame, std::string_view name, int z) {
  // A part that is found keeps its depth; `z` counts only for a new one.
  if (auto there = frame.find<T>(name)) return there;
  auto made = make<T>();
  made->setName(name);
  frame.add(made, z);
  return made;
}
void drop(Node& frame, std::string_view name) {
  if (const auto there = frame.find(name)) there->remove();
}

// A level as on a monument: without its feet and on a busy picture an "I" might be any stroke.
Ref<Node> levelTag(std::string_view level, float font) {
  auto tag = make<Plaque>("#ui/counter", level);
  tag->setName("level_tag");
  tag->setAnchor({0, 1});
  tag->label().setFont(font);
  tag->setSize({});
  tag->setRoom({font * 0.95f, font * 0.15f});
  const Size letters = tag->label().size();
  // One bar above the middle and one below, slightly wider than the letters. At font 20 they lie
  // at 8.4 and -6.4 points and are 4.8 wider.
  for (const float side : {-1.f, 1.f}) {
    auto foot = make<Panel>(tag->label().textColor());
    foot->setSize({letters.w + font * 0.24f, font * 0.11f});
    foot->setPosition(tag->label().position() + Point{0, (0.05f + side * 0.37f) * font});
    tag->add(foot);
  }
  return tag;
}

// ---- The parts of an item's frame, which may be of any size: 101 points wide they are drawn as they are ----

float partOf(const Node& frame) { return frame.size().w / 101; }
float legible(const Node& frame, float font) { return std::max(font * partOf(frame), least_letters / std::max(0.1f, frame.scale().y)); }

void showPicture(Node& frame, int64_t id, int64_t type) {
  drop(frame, "img_icon");
  const auto icon = logic::getItemIcon(id);
  const bool staff = type == item_type::staff_card;
  // Heights for a frame 101 wide, by the kind of item. A game on a frame of 202 is thus drawn 174
  // high.
  const float high = staff ? 90 : type == item_type::piece ? 84 : type == item_type::game ? 87 : 69;
  icon->setName("img_icon");
  icon->setScale(partOf(frame) * high / icon->size().h);
  // A staff card stands 11 units above the lower edge; the others are placed by their middle.
  icon->setPosition(frame.size().w / 2, staff ? 11 * partOf(frame) + icon->box().h / 2 : frame.size().h * 0.53f);
  frame.add(icon, 6);
}

void showCount(Node& frame, std::optional<int64_t> number) {
  // No number removes the label, while a count of zero is shown as 0.
  if (!number) return drop(frame, "label_num");
  const auto count = part<Label>(frame, "label_num", 7);
  const float scale = partOf(frame), font = legible(frame, 23);
  count->setFont(font);
  count->setOutline({COLOR_INK, font / 9});
  count->setAlign(Align::right);
  count->setSize({frame.size().w - 18 * scale, font * 1.3f});
  count->setPosition(frame.size().w / 2, 21 * scale);
  count->setText(mystring::grouped(*number));
}

void showItemLevel(Node& frame, const std::string& level) {
  // Built anew each time, unlike the labels, because its bars are cut to the letters.
  drop(frame, "level_tag");
  if (level.empty()) return;
  const auto tag = levelTag(level, legible(frame, 19));
  tag->setPosition(10 * partOf(frame), frame.size().h - 10 * partOf(frame));
  frame.add(tag, 100);
}

void showName(Node& frame, const csv::Item* row, int font) {
  if (!font || !row) return drop(frame, "label_name");
  const auto name = part<Label>(frame, "label_name", 7);
  name->setFont(float(font));
  name->setAnchor({0.5f, 1});
  name->setSize({frame.size().w + 20 * partOf(frame), float(font) * 1.4f});
  name->setPosition(frame.size().w / 2, -5);
  // The name may hold several words split by commas. A game shows the first two with a space
  // between, so "A,B,C" becomes "A B"; other items show the name unchanged.
  const auto words = csv::texts(row->name, ',');
  const bool game = row->item_type == item_type::game && words.size() > 1;
  logic::setQualityName(*name, game ? std::string(words[0]) + " " + std::string(words[1]) : std::string(row->name), int(row->quality));
}

}  // namespace

// Zero, negative numbers and those above 15 give an empty text, which showItemLevel takes as no
// level.
std::string roman(int64_t number) {
  constexpr std::array numbers = {"", "I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X", "XI", "XII", "XIII", "XIV", "XV"};
  return number >= 1 && number < int64_t(numbers.size()) ? numbers[size_t(number)] : "";
}

void showItem(Sprite& frame, int64_t id, const ItemLook& look) {
  auto row = csv::item(id);
  ItemManager::Item mine;
  if (global) {
    // The id is first tried as a row of the table. If there is none, it is taken as the id of a
    // single item in the bag, whose item_id then leads to the row. Before `global` exists only the
    // table is asked.
    mine = row ? global->item.getItem(id) : global->item.getItem64(id);
    if (!row && mine) row = csv::item(mine->item_id());
  }
  if (!row) printft("addItemIcon: item config lose.{}", id);
  logic::changeQualityBg(frame, row ? int(row->quality) : 0);
  showPicture(frame, row ? row->item_id : id, row ? row->item_type : 0);
  showCount(frame, look.count);
  showItemLevel(frame, row ? roman(row->item_lv) : "");
  showName(frame, row ? &*row : nullptr, look.name);
  if (!look.tip || !row) return;
  const std::string custom = mine ? mine->custom_name() : "";
  // A name given by the caller wins. Otherwise the tip shows the custom name and score of the
  // player's own item, if there is one.
  const tip::Game known = look.game.empty() ? tip::Game{custom, mine ? mine->score() : 0} : tip::Game{look.game, {}};
  bubble(frame, {.bubble = {.text = tip::item(*row, known)}});
}

Ref<Sprite> createItemIcon(int64_t id, const ItemLook& look) {
  auto frame = logic::createQualityBg();
  showItem(*frame, id, look);
  return frame;
}

// ---- Small things that move ----

Ref<Sprite> addAnimation(Node& node, std::string_view name, std::optional<Action> end, Point offset, int z) {
  auto made = animation::createByName(name, std::move(end));
  made->setPosition(node.centre() + offset);
  node.add(made, z);
  layout::stayInMiddle(*made);
  return made;
}

Ref<Sprite> createItemSelect() { return animation::createByName("item_select"); }

// Takes over name, anchor, position and depth, so the layout's node serves as a mere placeholder.
// Without a parent the arrow is only returned, and the node stays.
Ref<Sprite> addCommonArrow(Node& node, float rotation) {
  auto arrow = animation::createByName("common_arrow");
  arrow->setName(node.name());
  arrow->setAnchor(node.anchor());
  arrow->setPosition(node.position());
  arrow->setRotation(rotation);
  // The node goes last, since its depth is still needed for the arrow.
  if (Node* parent = node.parent()) {
    parent->add(arrow, node.z());
    node.remove();
  }
  return arrow;
}

Ref<Node> addTypeWords(std::string_view text, std::function<void(const Letter&)> each) {
  auto all = make<Node>();
  // Decoded first, so a letter of several bytes stays whole.
  const auto letters = decode(text);
  float x = 0, high = 0;
  for (size_t i = 0; i < letters.size(); ++i) {
    auto letter = make<Label>(encode(letters.substr(i, 1)), 25.f, Color{231, 231, 231});
    const Size size = letter->size();
    letter->setPosition(x + size.w / 2, size.h / 2);
    // Two points between letters and none after the last: three letters of width 10 make 34.
    x += size.w + (i + 1 < letters.size() ? 2 : 0);
    high = std::max(high, size.h);
    // Hidden letters already have their place, so the width is final from the start and the text
    // doesn't shift as it appears.
    letter->setVisible(false);
    letter->setScale(2);
    const Letter now{i + 1, i + 1 == letters.size()};
    // Each letter starts when the one before has finished shrinking to its size: the third appears
    // at 0.3 s and is reported at 0.45 s. An empty text reports nothing.
    letter->run(wait(float(i) * 0.15f)
                    .then(call([self = letter.get()] {
                      self->setVisible(true);
                      upward::sound("key_pressed");
                    }))
                    .then(scaleTo(1, 0.15f))
                    .then(call([each, now] {
                      if (each) each(now);
                    })));
    all->add(letter);
  }
  all->setSize({x, high});
  return all;
}

}  // namespace helper::component
