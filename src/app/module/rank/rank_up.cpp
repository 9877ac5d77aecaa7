// The company has come among those of its league who will move up, or among those who will move down.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/config/pop_group.h"
#include "app/global/doors.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/music.h"
#include "proto/base.pb.h"
#include "stage/track.h"

using namespace stage;

namespace {

constexpr int up = 1;
constexpr float arrow_after = 0.5f, stays = 2;

// Needs no tap: the constructor dresses the banner for its direction, then one timer brings the
// arrow and the sound at 0.5 seconds and another starts the leaving at 2.
class RankUp final : public PopupLayer {
 public:
  explicit RankUp(const Base_pb::Int32ID& news) : PopupLayer("rank/RankUpLayer", {.opacity = 0, .pop_layer = pop_group::news}) {
    mask().setTouchable(false);  // whoever is busy goes on
    ResetMakeDoubleMask(true);
    // Any id other than 1 is shown as a fall.
    const bool rises = news.id() == up;
    const auto banner = main_node->child("rank_up");
    banner->child<Sprite>("jiantou01/shangsheng")->setPicture(rises ? "#parts/up" : "#parts/down");
    banner->child<Sprite>("jinru/shengji")->setPicture(rises ? "#ui/button_go" : "#ui/button_warn");
    setRich(*banner->child<Label>("ziti/shengduanzi"), LANG(rises ? "RANK_ZONE_UP" : "RANK_ZONE_DOWN"));
    setRich(*banner->child<Label>("ziti/shengduan2"), LANG(rises ? "RANK_ZONE_UP_DES" : "RANK_ZONE_DOWN_DES"));
    playTrack(*main_node, "open");
    // Both are captured by value, because the constructor's locals are gone when this runs.
    after(arrow_after, [banner, rises] {
      helper::component::addAnimation(*banner->child("jianotu02"), rises ? "shangsheng" : "xiajiang");
      helper::music::playSound(rises ? "event_good" : "event_bad");
    });
    after(stays, [this] {
      // The result of panelScaleOut serves as the delay, so the window is removed once the
      // shrinking has had its time.
      after(helper::action::panelScaleOut(*main_node), [this] {
        removePopFlag();
        remove();
      });
    });
  }
};
WINDOW(doors::leagueZone, RankUp);

}  // namespace
