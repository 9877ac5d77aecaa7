#include "app/helper/rewards.h"

#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/helper/icons.h"
#include "app/helper/layout.h"
#include "proto/logic.pb.h"

using namespace stage;

namespace helper::logic {

namespace {
struct Told {
  std::string text;
};
}  // namespace

float addReward(Node& panel, const std::vector<std::pair<int64_t, int64_t>>& rewards, bool centred, std::string_view prefix) {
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
    const auto icon = getItemIcon(item);
    icon->setScale(icon_height / std::max(1.f, icon->size().h));
    put(icon);
    put(make<RichText>(std::string(prefix) + "x" + std::to_string(count), RichLook{.color = COLOR_ORANGE}));
  }
  layout::link(centred ? layout::Link::center : layout::Link::right, row, centred ? 0 : edge);
  return half;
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
  layout::link(layout::Link::first, {&anchor, there.get()});
  there->run(moveBy({8, 0}, 0.6f).ease(sineInOut).then(moveBy({-8, 0}, 0.6f).ease(sineInOut)).forever());
  return there;
}

}  // namespace helper::logic
