// The cards of employees.

#include "app/app.h"
#include "app/comm/abilities.h"
#include "app/comm/staff_status.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/game_subject.h"
#include "app/global/company.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/talent.h"
#include "app/helper/component.h"
#include "app/helper/icons.h"
#include "app/helper/layout.h"
#include "app/helper/quality.h"
#include "app/system/log.h"

using namespace stage;

namespace helper::component {

namespace {

// What all the icons below draw from. personOf fills it once, so that the helpers needn't search
// the tables again; row stays empty when the employee table has no line for the id.
struct Person {
  EmployeeManager::Employee record;  // none: he isn't hired
  csv::Row<csv::Employee> row;
  int quality, star;
};
// The id may be that of a hired employee or that of a kind. A record is looked for first and names
// the kind; without a record, or while there is no global, the id itself is taken for the kind.
Person personOf(int64_t id, const StaffLook& look) {
  EmployeeManager::Employee record;
  if (global) record = global->employee.getEmployee(id);
  const int64_t kind = record ? record->employee_id() : id;
  auto row = csv::employee(kind);
  // A small number that the table doesn't know gets a second try through kindOf. From 10000 on
  // there is none, and the row stays empty.
  if (!row && kind < 10000) row = csv::employee(EmployeeManager::kindOf(int(kind)));
  if (!row) printft("addStaffIcon: staff config lose.{}", id);
  // What the look asks for outweighs the record, and the record outweighs the table; with none of
  // them the quality is 0.
  const int quality = look.quality.value_or(record ? record->quality() : row ? int(row->quality) : 0);
  // Stars follow the same order, but start at 1 without a record. The clamp keeps them between 0
  // and 5: a look that asks for 7 gets 5.
  return {record, row, quality, std::clamp(look.star.value_or(record ? record->star() : 1), 0, 5)};
}

Ref<Sprite> portrait(const Person& who) { return make<Sprite>(logic::getStaffPath(who.row ? who.row->head : "")); }

// Empty for whoever isn't hired; addState then leaves the line of the studio out.
std::string studioOf(const Person& who) { return who.record && global ? global->company.nameOf(who.record->company_no()) : ""; }

// Idle and unseated have a second wording for an employee at a booth. Arrested has a single one,
// and whatever other state comes in is told as STAFF_STATUS_3.
std::string stateText(const Person& who, int state) {
  const bool at_booth = who.record && who.record->is_in_stall();
  if (state == staff_status::idle) return LANG(at_booth ? "STAFF_STATUS_0_1" : "STAFF_STATUS_0");
  if (state == staff_status::unseated) return LANG(at_booth ? "STAFF_STATUS_1_1" : "STAFF_STATUS_1");
  return LANG(state == staff_status::arrested ? "STAFF_STATUS_4" : "STAFF_STATUS_3");
}

// The stars run down from the first point: from y 184 with a step of 21, the third sits at 184 - 2
// * 21 = 142. Their z rises from 11, so that where two overlap the lower one is in front.
void addStars(Node& card, int count, Point first, float step, float size) {
  for (int i = 0; i < count; ++i) {
    auto star = make<Sprite>("#ui/star");
    star->setName("star" + std::to_string(i + 1));
    star->setScale(size);
    star->setPosition(first.x, first.y - float(i) * step);
    card.add(star, 11 + i);
  }
}

// The outline grows with the letters, by a ninth of the font: 2 for a font of 18.
Ref<Label> outlined(std::string_view text, float font, Color color = COLOR_WHITE) {
  auto label = make<Label>(text, font, color);
  label->setOutline({COLOR_INK, font / 9});
  return label;
}

// A card as it grows from 168 x 208: its parts are placed in these points.
struct Card {
  Ref<Node> node = make<Node>();
  float scale = 1;
  // Callers give points of the unscaled card. Both the place and the size are multiplied here, on
  // top of a scale that the part already has: at 0.5 a part for {84, 104} lands at {42, 52}.
  // Whatever is added to node directly has to be scaled by its caller.
  void put(const Ref<Node>& part, std::string_view name, Point at, int z) const {
    part->setName(name);
    part->setScale(part->scale() * scale);
    part->setPosition(at * scale);
    node->add(part, z);
  }
};

// Hats look over the rim.
Ref<Node> behindRim(const Person& who) {
  auto picture = portrait(who);
  picture->setScale(2);
  picture->setName("img_staff");
  auto window = make<Node>();
  window->cascadeColor(true);
  window->setSize({168, 220});
  layout::addChildCenter(*window, picture);
  return window;
}

// A plate across the card: what he does, and where.
void addState(const Card& card, const Person& who, int state) {
  auto plate = make<Sprite>("#quality/state");
  plate->setSize({150, 50});
  card.put(plate, "staff_state_bg", {84, 36}, 20);
  const auto line = [&](std::string_view name, std::string_view text, float font, Color color, float y) {
    auto label = make<Label>(text, font, color);
    label->setSize({140, font * 1.4f});
    card.put(label, name, {84, y}, 22);
  };
  // State 1 leaves the studio out even if there is one. With a studio the plate holds two lines,
  // at 47 and 26; without it the state stands alone at 36, the middle of the plate, and is called
  // txt_1 instead of txt_3. Whoever looks for the label needs both names.
  const std::string studio = state == 1 ? "" : studioOf(who);
  if (!studio.empty()) line("txt_2", studio, 16, {255, 230, 184}, 47);
  line(studio.empty() ? "txt_1" : "txt_3", stateText(who, state), 20, COLOR_WHITE, studio.empty() ? 36.f : 26.f);
}

// What those who let choose show.
void addHiddenMarks(const Card& card) {
  // The marks are added hidden, and nothing here shows them: the owner of the card finds them by
  // these names and switches them on.
  const auto later = [&](const Ref<Node>& node, std::string_view name, Point at, int z) {
    card.put(node, name, at, z);
    node->setVisible(false);
  };
  later(make<Sprite>("#rich/question"), "img_question", {27, 75}, 30);
  auto busy = outlined(LANG("STAFF_QUSETION"), 16);
  // Held by its left edge, so that a longer text grows away from the question mark and not over
  // it.
  busy->setAnchor({0, 0.5f});
  later(busy, "txt_tip", {45, 75}, 31);
  later(make<Sprite>("#rich/desk"), "studio_in", {144, 104}, 30);
  later(make<Sprite>("#ui/tick"), "selected", {146, 185}, 40);
}

}  // namespace

// Stacks the card by z: frame 1, picture 3, name 7, stars from 11, the plate of the state 20 and
// 22, level and marks from 30. A state changes the layout too: the picture moves up from 120 to
// 146 and the level from 28 to 76, which leaves room for the plate.
Ref<Node> createStaffIcon(int64_t id, const StaffLook& look) {
  const Person who = personOf(id, look);
  const float s = look.scale;
  const Card card{.scale = s};
  card.node->cascadeColor(true);
  card.node->setSize({168 * s, 208 * s});
  card.put(logic::createStaffQualityBg(who.quality), "frame", {84, 104}, 1);
  card.put(behindRim(who), "staff_layout", {84, look.state ? 146.f : 120.f}, 3);
  // These don't go through put, so the point, the step and the size are multiplied by s here.
  addStars(*card.node, who.star, Point{22, 184} * s, 21 * s, 0.95f * s);
  if (look.level) {
    auto level = outlined("Lv" + std::to_string(*look.level), 22);
    level->setAnchor({1, 0.5f});
    card.put(level, "level", {156, look.state ? 76.f : 28.f}, 30);
  }
  if (look.state) {
    addState(card, who, *look.state);
    addHiddenMarks(card);
  }
  // look.name is a switch and a font size in one, and 0 means no name. The label hangs from -5
  // downwards, outside the size that the node reports.
  if (look.name && who.row) {
    auto name = make<Label>("", float(look.name));
    name->setAnchor({0.5f, 1});
    name->setSize({168, float(look.name) * 1.4f});
    logic::setQualityName(*name, who.row->name, who.quality);
    card.put(name, "label_name", {84, -5}, 7);
  }
  if (look.press) card.node->onTouch(app.commClickHandler(look.press));
  return card.node;
}

// Places its parts in the unscaled points of the frame and scales the frame as a whole at the end,
// so that, unlike in createStaffIcon, no point is multiplied by the scale. A state or a name in
// the look has no effect here.
Ref<Sprite> createStaffItemIcon(int64_t id, const StaffLook& look) {
  const Person who = personOf(id, look);
  auto frame = logic::createQualityBg(who.quality);
  auto picture = logic::getStaffItemIcon(who.row ? who.row->head : "");
  picture->setName("img_staff");
  picture->setAnchor({0.5f, 0});
  picture->setPosition(50.5f, 11);
  frame->add(picture, 2);
  addStars(*frame, who.star, {14, 86}, 13, 0.6f);
  if (look.level) {
    // The frame's scale will shrink these letters, so the font is divided by it beforehand: at 0.5
    // it is at least twice least_letters. The floor of 0.1 keeps a scale of 0 from dividing by
    // zero.
    auto level = outlined("Lv" + std::to_string(*look.level), std::max(16.f, least_letters / std::max(0.1f, look.scale)));
    level->setName("level");
    level->setAnchor({1, 1});
    level->setPosition(94, 98);
    frame->add(level, 30);
  }
  frame->setScale(look.scale);
  if (look.press) frame->onTouch(app.commClickHandler(look.press));
  return frame;
}

// Fills a layout loaded from a file and centres it in the parent. Its parts are found by name, so
// a layout handed in has to use the names below.
Ref<Node> createStaffBigIcon(Node& parent, int64_t id, std::string_view layout) {
  const Person who = personOf(id, {});
  const auto node = app.loadJson(nullptr, layout);
  node->setName("staff_item_node");
  layout::addChildCenter(parent, node);
  const auto text = [&](std::string_view name, std::string_view words) { setRich(*node->child<Label>(name), words); };
  logic::changeStaffQualityBg(*node->child<Sprite>("img_quality"), who.quality);
  auto picture = portrait(who);
  picture->setScale(2);
  picture->setAnchor({0.5f, 0});
  picture->setName("man");
  const auto panel = node->child("panel_man");
  picture->setPosition(panel->size().w / 2, 0);
  panel->add(picture);
  logic::setQualityName(*node->child<Label>("name"), who.row->name, who.quality);
  for (int i = 1; i <= 5; ++i) {  // in the middle below the card
    const auto star = node->child("start_" + std::to_string(i));
    star->setVisible(i <= who.star);
    // Keeps the visible stars centred whatever their number: three stand at -28, 0 and 28 from the
    // panel, two at -14 and 14. The division has to be one of floats, or an even number would sit
    // half a step aside.
    star->setPosition(panel->position().x + (float(i) - float(who.star + 1) / 2) * 28, star->position().y);
  }
  text("work", "<bb>" + std::string(who.row->profession));
  // Whoever isn't hired counts as unseated, which also empties the studio below. An arrest
  // outweighs the status in the record.
  const int state = !who.record ? staff_status::unseated : who.record->is_arrested() ? staff_status::arrested : who.record->status();
  text("img_quality/txt_studio", state == staff_status::unseated ? "" : studioOf(who));
  text("img_quality/txt_state", stateText(who, state));
  // Without a record there are no attributes yet, so those of a newcomer of the same kind are
  // shown.
  const auto skills = abilities(who.record ? who.record->attrs() : newcomer(int(who.row->employee_id)).final_attrs());
  for (size_t i = 0; i < skills.size(); ++i) text("txt_" + std::to_string(i + 1), "<bb>" + fmt::format("{:.6g}", skills[i]));
  // The separator goes before each name but the first, so that a single subject stands without
  // one.
  std::string good;
  for (const auto subject : csv::numbers(who.row->game_subject))
    good += (good.empty() ? "" : LANG("STAFF_GOOD_AT")) + std::string(csv::game_subject(subject)->name);
  text("txt_d", "<bb>" + good);
  return node;
}

}  // namespace helper::component
