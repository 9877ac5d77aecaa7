/*
 * Shows rewards as rows of pictures with counts, sends them flying to their counters, and keeps a
 * label about multiplied gains. addRewardLeft lets addReward build the row and then arranges it
 * anew. The flights run by themselves once started, and flyTo reports its landing through a
 * callback. What the label must remember is stored on its own node, the activity as its tag and
 * the text as Told, so a repeated call can tell whether anything has changed.
 */
#include "app/helper/rewards.h"

#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/item.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/icons.h"
#include "app/helper/layout.h"
#include "app/helper/mystring.h"
#include "app/system/upward.h"
#include "proto/config.pb.h"
#include "proto/logic.pb.h"
#include "stage/scene.h"

using namespace stage;

namespace helper::logic {

namespace {
struct Told {
  std::string text;
};
constexpr float apart = 4, between = 8;  // a picture and its count; what a reward and the next have more

// Who comes shows his face: his card has room for a hat, and is small in a row.
Ref<Node> small(int64_t item) {
  const auto row = csv::item(item);
  // An item that isn't a staff card, or that the table doesn't know, is looked up as employee 0
  // and so falls back to its icon.
  const auto person = csv::employee(row && row->item_type == item_type::staff_card ? item : 0);
  return person ? make<Sprite>("#avator/" + std::string(person->avator)) : getItemIcon(item);
}
}  // namespace

// Nodes are first put at x 0 and then spread by the layout. The row alternates picture and count,
// so i / 2 is the number of the reward.
float addReward(Node& panel, const ItemCounts& rewards, bool centred, std::string_view prefix) {
  constexpr float icon_height = 36, edge = 15;
  const float middle = panel.size().h / 2;
  std::vector<Node*> row;
  float half = 0;
  const auto put = [&](const Ref<Node>& node) {
    node->setPosition(0, middle);
    panel.add(node);
    row.push_back(node.get());
    half += node->box().w / 2;
  };
  for (const auto& [item, count] : rewards) {
    const auto icon = small(item);
    icon->setScale(icon_height / std::max(1.f, icon->size().h));
    put(icon);
    put(make<RichText>(std::string(prefix) + "x" + mystring::grouped(count), RichLook{.color = COLOR_ORANGE}));
  }
  layout::link(centred ? layout::Link::center : layout::Link::right, row, centred ? 0 : edge, apart);
  if (centred)
    for (size_t i = 0; i < row.size(); ++i) row[i]->setPosition(row[i]->position() + Point{between * (float(i / 2) - float(rewards.size() - 1) / 2), 0});
  // Must come before the sum, where size() - 1 of an empty row would wrap round to a huge number.
  if (row.empty()) return 0;
  // Half of all widths and gaps: two centred rewards whose nodes are 132 wide together give 66 +
  // (3 * 4 + 8) / 2 = 76. The wider gap counts only when centred, as the row at the right isn't
  // pushed apart.
  return half + (apart * float(row.size() - 1) + (centred ? between * float(rewards.size() - 1) : 0)) / 2;
}

// Arranges all children of the panel and takes them for pairs of picture and count, so the panel
// should be empty beforehand.
void addRewardLeft(Node& panel, const ItemCounts& rewards, std::string_view prefix) {
  addReward(panel, rewards, false, prefix);
  std::vector<Node*> row;
  for (const auto& child : panel.children()) row.push_back(child.get());
  layout::link(layout::Link::left, row, 4, apart);
  // The first pair stays where it is, the second moves by 8, the third by 16.
  for (size_t i = 2; i < row.size(); ++i) row[i]->setPosition(row[i]->position() + Point{between * float(i / 2), 0});
}

void flyRewards(const config_msg::MissionRewardList& rewards, std::optional<Point> from) {
  int slot = 0;
  for (int i = 0; i < rewards.list_size(); ++i) {
    const auto& reward = rewards.list(i);
    if (!reward.type_id()) continue;  // nothing is no reward
    const bool left = reward.type_id() == ITEM_EXPERIENCE;
    // Experience flies to the left and takes no slot; the others are numbered from 1. Experience
    // and two items get the variants 0, 1 and 2.
    action::playRewardAnimNew(from.value_or(view().centre()), reward.type_id(), reward.num(), {.flash = i == 0, .left = left, .variant = left ? 0 : ++slot});
  }
}

// Without a running scene nothing flies, and landed isn't called either.
void flyTo(const Node& picture, Node& counter, std::function<void()> landed) {
  Scene* scene = running();
  if (!scene) return;
  const auto flying = picture.clone();
  const Point from = picture.worldCentre(), to = counter.worldCentre();
  // The length of one unit of the picture as seen on the screen. The copy hangs on the scene and
  // loses the scales of the picture's parents: 0.5 within 0.8 must become 0.4 here.
  const float size = distance(picture.toWorld({0, 0}), picture.toWorld({1, 0}));
  flying->setAnchor({0.5f, 0.5f});
  flying->setPosition(from);
  flying->setScale(size);
  scene->add(flying, 10'000'000);
  // The curve first swings up and away from its goal: from x 100 to x 600 it bends towards x 0. It
  // then comes down on the counter from above.
  const Point side{from.x + (from.x - to.x) * 0.2f, from.y + 140};
  flying->run(curveTo(side, {to.x, to.y + 60}, to, 0.6f)
                  .ease(sineIn)
                  .with(scaleTo(size * 0.6f, 0.6f))
                  .then(call([there = Weak<Node>(&counter), landed = std::move(landed)] {
                    // The counter may be gone before the picture lands, so it is held weakly. The
                    // sound and landed come all the same.
                    upward::sound("coins_added");
                    if (const auto counter = there.lock()) counter->run(scaleTo(1.15f, 0.08f).then(scaleTo(1, 0.15f)));
                    if (landed) landed();
                  }))
                  .then(removeSelf()));
}

Ref<RichText> addMultiDropTip(int activity, Node& anchor, std::string_view text_key, float font, float width) {
  constexpr std::string_view name = "_multi_drop_tip_";
  Node* parent = anchor.parent();
  const auto& active = global->comm.active_buttons;
  const auto found = active.find(activity);
  if (!parent || found == active.end()) return {};
  const int value = found->second;
  // One number says how often and how much: 23 is twice, three times as much.
  const std::string text =
      activity == LogicMsg_pb::Activity_MultiBuyEnergy ? LANG(text_key, {{"times", value / 10}, {"num", value % 10}}) : LANG(text_key, {{"num", value}});
  auto there = parent->find<RichText>(name);
  // An unchanged label stays, so that repeated calls don't restart its swaying. The name is shared
  // by all activities, so under one parent a label for another activity replaces it.
  if (there && value > 0 && there->tag() == activity && there->hasData<Told>() && there->data<Told>().text == text) return there;
  if (there) there->remove();
  if (value <= 0) return {};
  there = make<RichText>(text, RichLook{.font = font, .width = width});
  there->setName(name);
  there->setTag(activity);
  there->data<Told>().text = text;
  there->setAnchor(anchor.anchor());
  there->setPosition(anchor.position());
  parent->add(there);
  // The swaying moves relative to where the label stands, so it has to start after the layout has
  // put it in place.
  layout::link(layout::Link::first, {&anchor, there.get()});
  there->run(moveBy({8, 0}, 0.6f).ease(sineInOut).then(moveBy({-8, 0}, 0.6f).ease(sineInOut)).forever());
  return there;
}

}  // namespace helper::logic
