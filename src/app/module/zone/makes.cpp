/*
 * Keeps the rows of bubbles in step with the make lists of zonebuild and turns a tap on a finished
 * one into a request. News of a make in the player's own houses leads to buildAnimaPao, which
 * replaces the whole row of that house. A tap runs through onBtnGet, which sends the request and
 * remembers the bubble; the answer then lets flyAway start the reward from there. The bubble is
 * remembered weakly, since a redraw can remove it before the answer comes.
 */
#include "app/module/zone/makes.h"

#include <algorithm>

#include "app/app.h"
#include "app/config/lang.h"
#include "app/csv/tables/item.h"
#include "app/global/global.h"
#include "app/global/zonebuild.h"
#include "app/helper/action.h"
#include "app/helper/icons.h"
#include "app/helper/pop.h"
#include "app/module/zone/main_zone.h"
#include "app/net/commands/friend.h"
#include "app/net/commands/zone.h"
#include "app/system/upward.h"

using namespace stage;
using LogicMsg_pb::MakeInfo;

namespace {
constexpr float wide = 104, apart = 84;  // of a bubble; more than three move closer together
}

Makes::Makes(MainZone& zone) : zone_(zone) {
  listen<MAKE_FINISH>([this](const MakeInfo& taken) {
    if (zone_.friendId() > 0) return;
    // Before buildAnimaPao, which removes the old row and with it the bubble that the reward
    // starts from.
    flyAway(taken.item_id(), taken.num());
    buildAnimaPao(taken.build_id());
    if (running()->find("FoodMakeLayer")) return;  // which tells it itself
    helper::pop::message(LANG("ZONE_MAKE_GET", {{"txt", csv::item(taken.item_id())->name}, {"num", taken.num()}}));
  });
  // The item is read at index 1 and the count at index 2; a shorter list gives 0 for them. After a
  // refusal the friend's houses are asked for anew.
  listen<FRIEND_GARDEN_PICK>(
      [this](const auto& picked) {
        const int item = picked.array_size() > 1 ? picked.array(1) : 0, count = picked.array_size() > 2 ? picked.array(2) : 0;
        flyAway(item, count);
        const auto row = csv::item(item);
        helper::pop::message(LANG("ZONE_PICK_ITEM", {{"name", row ? row->name : ""}, {"num", count}}));
      },
      [this] { app.net.send<FRIEND_GARDEN_INFO>([this](auto& request) { request.set_id(zone_.friendId()); }); });
  const auto redraw = [this](const MakeInfo& make) {
    if (zone_.friendId() <= 0) buildAnimaPao(make.build_id());
  };
  // Quietly: a refusal shows no text from here and leaves the bubbles as they are.
  listen<MAKE_START>(redraw, quietly);
  listen<MAKE_CHANGE_NOTIFY>(redraw, quietly);
  listen<MAKE_REMOVE_NOTIFY>(redraw, quietly);
  listen<MAKE_SPEED_UP>(redraw, quietly);
  listen<MAKE_CANCEL>(redraw, quietly);
}

// One for each product that is ready; else one that says that somebody is at it.
void Makes::buildAnimaPao(int building, bool hidden) {
  const auto house = zone_.panelOf(building);
  if (!house) return;
  const auto signs = zone_.scroll_child->signs(house->name());
  // The old row goes before the check for an empty list, so that the last product taken, or
  // hidden, leaves the roof bare.
  if (const auto old = signs->find("paos")) old->remove();
  auto makes = global->zonebuild.getMakeList(building, zone_.friendId() > 0);
  if (makes.empty() || hidden) return;
  // With two of three makes finished, two bubbles remain; with none finished, just the first make
  // stands for the house. The list isn't empty here, so resize only shortens it.
  if (std::ranges::any_of(makes, [](const auto& make) { return make->is_finish() > 0; }))
    std::erase_if(makes, [](const auto& make) { return make->is_finish() < 1; });
  else
    makes.resize(1);
  // Up to three bubbles stand 84 apart. Four get 3 * 84 / 4 = 63, which makes the row 63 * 3 + 104
  // = 293 wide; however many there are, it stays below 356.
  const float between = std::min(apart, 3 * apart / float(makes.size()));
  const auto row = make<Node>();
  row->setName("paos");
  row->setSize({between * float(makes.size() - 1) + wide, 0});
  row->setAnchor({0.5f, 0});
  row->setPosition(house->size().w / 2, house->size().h);
  float x = wide / 2;
  int k = 0;
  for (const auto& make : makes) {
    const auto pao = bubble(*make);
    pao->setName("pao_anim_" + std::to_string(++k));
    pao->setPosition(x, 0);
    row->add(pao);
    x += between;
  }
  signs->add(row, 2);
  zone_.keepReadable(*row, 0.7f, 1);
  // makeWay notes the present position as the row's home, so the row has to be placed before.
  zone_.makeWay(*row, MainZone::goods);
}

Ref<Node> Makes::bubble(const MakeInfo& make) {
  if (make.is_finish() < 1) {
    const auto doing = app.loadJson(nullptr, "zone/MakeAnimaDoingParent");
    doing->child<Label>("node/text")->setText(LANG("ZONE_MAKEING_TITLE"));
    return doing;
  }
  const auto pao = app.loadJson(nullptr, "zone/MakeAnimaEnding");
  const auto image = pao->child("img_pao");
  image->child<Sprite>("img_icon")->setPicture(helper::logic::getItemPath(make.item_id()));
  // The handler hangs on the image itself, so it holds a plain pointer; a Ref would let the node
  // keep itself alive.
  image->onTouch(app.commClickHandler([this, id = make.id(), image = image.get()] { onBtnGet(id, *image); }));
  return pao;
}

// From the bubble that was tapped into the bag.
void Makes::flyAway(int item, int count) {
  // Nothing happens if no bubble was tapped or a redraw has taken it away. With a count of 0 it
  // goes without the reward; its place is read before it is removed.
  const auto bubble = choose_sender_.lock();
  if (!bubble) return;
  if (count > 0) helper::action::playRewardAnimNew(bubble->worldCentre(), item, count, {.flash = true});
  bubble->remove();
}

void Makes::onBtnGet(int64_t make, Node& bubble) {
  // The order in the array is fixed: first the friend, then the make.
  const auto pick = [&](auto& request) {
    request.add_array(zone_.friendId());
    request.add_array(make);
  };
  const bool sent = zone_.friendId() > 0 ? pick_.send<FRIEND_GARDEN_PICK>(pick) : app.net.send<MAKE_FINISH>([=](auto& request) { request.set_id(make); });
  // Noted only once the request is out; a tap that sends nothing leaves the earlier bubble
  // remembered.
  if (sent) choose_sender_ = Weak<Node>(&bubble);
}
