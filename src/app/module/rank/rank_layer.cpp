// A season of the league is over, or the company has moved up at once: its tier, its place, and what that brings.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/config/layers.h"
#include "app/config/pop_group.h"
#include "app/csv/csv.h"
#include "app/csv/tables/ranking.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/pop.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/music.h"
#include "app/helper/reward_pairs.h"
#include "app/helper/rewards.h"
#include "app/module/rank/doors.h"
#include "app/system/node_ext.h"
#include "stage/scene.h"
#include "stage/track.h"

using namespace stage;
using LogicMsg_pb::RankChangNotify;

namespace {

// The 24 tiers make four bands of six, one entry of bands for each. With a higher top_tier and no
// further band, the lookup would run past the end.
constexpr int top_tier = 24, tiers_of_a_band = 6;
constexpr float emblem_lands = 0.6f, rewards_after = 1.5f, texts_after = 2.5f, fades = 0.1f;
constexpr const char* own_name = "RankLayer_texiao";

struct Band {
  const char *glow, *sparks;
};
constexpr Band bands[] = {{"ui/asset/green_guang.png", "lvselizi"},
                          {"ui/asset/blue_guang.png", "lanselizi"},
                          {"ui/asset/purple_guang.png", "ziselizi"},
                          {"ui/asset/golden_guang.png", "jinselizi"}};

// Looks only at the scene's direct children; one that is no PopupLayer fails the cast and is
// passed over.
bool anotherWindowIsOpen(Scene& scene) {
  return std::ranges::any_of(scene.children(), [](const Ref<Node>& child) {
    const auto* window = dynamic_cast<PopupLayer*>(child.get());
    return window && window->pop_layer() == 1;
  });
}

// The constructor fills the window with its texts still transparent, then timers lead the show:
// the sound at 0.6 seconds, the rewards built at 1.5, the hidden nodes faded in at 2.5. A tap ends
// it through onPopClose, while onExit also covers a removal without a tap and lets the waiting
// windows go on.
class RankLayer final : public PopupLayer {
 public:
  explicit RankLayer(RankChangNotify news) : PopupLayer("rank/RankLayer", {.pop_layer = pop_group::interlude}), news_(std::move(news)) {
    setName(own_name);
    // Keeps the picture and the band in range: 0 becomes 1, and 30 becomes 24. The texts go by the
    // unclamped rank_id.
    const int tier = std::clamp(news_.rank_id(), 1, top_tier);
    // Counted from zero before dividing, so tier 6 is still in band 0, 7 begins band 1 and 24 ends
    // band 3.
    const Band& band = bands[(tier - 1) / tiers_of_a_band];
    rank_up_->child<Sprite>("Glow/textures")->setPicture(band.glow);
    rank_up_->child<Sprite>("Duanwei/textures")->setPicture(fmt::format("#emblems/league_{}", tier));
    helper::component::addAnimation(*rank_up_->child("glow_lizi"), band.sparks, {}, {}, layer::on_top);
    playTrack(*main_node, "open");
    const auto close = rank_up_->child<Button>("diban_2/diban_3");
    close->setTitle(LANG("RANK_UP_NEXT"));
    close->onTouch(app.commClickHandler([this] { onPopClose(); }));
    showTexts();
    after(rewards_after, [this] { showRewards(); });
    after(texts_after, [this] {
      // These six must match what showTexts makes transparent; a node hidden there and left out
      // here would stay unseen.
      for (const char* name : {"txt_des1", "txt_des2", "title", "img", "panel_reward", "txt_des"}) panel_->child(name)->run(fadeTo(255, fades));
    });
  }

 private:
  void onEnter() override {
    global->pop.setGetGameState();
    const int64_t step = int64_t(news_.rank_id()) - news_.pre_rank_id();
    after(emblem_lands, [step] { helper::music::playSound(step > 0 ? "celebration" : step < 0 ? "loss" : "prize_shown"); });
  }

  // A newer result may have taken this one off the screen: then what waited for it goes on all the same.
  void onExit() override {
    // Told here as well, since the layer can leave without passing through onPopClose.
    PopLayerManager::closed(*this);
    Scene* scene = stage::running();
    if (!scene) return;
    // Captures the scene and not this layer, which may be gone when the timer fires.
    scene->after(0.001f, [scene] {
      if (scene->find(own_name)) return;  // that one is celebrated now
      // Undoes the setGetGameState of onEnter. With a successor on screen the return above skips
      // this, and the successor's own onExit does it.
      global->pop.stopGetGameState();
      // The guide must find nothing in its way; card_panel_special is the panel of a new
      // colleague's card, which checks the guide itself when it is tapped away. The waiting
      // windows are shown in either case.
      if (global->pop.getPopLayerNum() < 1 && !anotherWindowIsOpen(*scene) && !scene->find("card_panel_special")) global->guide.checkFunGuide();
      global->pop.showPopLayer();
    });
  }

  void onPopClose() override {
    // A second tap would otherwise send the rewards flying twice.
    if (std::exchange(closed_, true)) return;
    removePopSelf();
    helper::logic::flyRewards(news_.rewards());
    PopLayerManager::closed(*this);
  }

  void showTexts() {
    const int64_t step = int64_t(news_.rank_id()) - news_.pre_rank_id();
    const bool direct = news_.is_direct() > 0, up = direct || step > 0;
    // 1 is a direct move, whatever the step; 2 is up, 3 down and 4 unchanged. The number ends the
    // key of txt_des1 and, less one, picks from next.
    const int kind = direct ? 1 : step > 0 ? 2 : step < 0 ? 3 : 4;
    text("title", LANG("RANK_UP_DES_TITLE", up ? 1 : 2));
    text("txt_des", up ? LANG("RANK_UP_DES_5") : "");
    constexpr const char* next[] = {"RANK_UP_DES_1_NEXT", "RANK_UP_DES_2_NEXT", "RANK_UP_DES_3_NEXT", "RANK_UP_DES_4_NEXT"};
    // Only staying at the top counts: a rise from 23 to 24 still gets the text for a rise.
    const bool on_top = step == 0 && news_.rank_id() >= top_tier;
    text("txt_des2", LANG(on_top ? "RANK_UP_DES_TOP" : next[kind - 1]));
    // A direct move is told by the direct_doc of the tier that was left, not of the new one. A
    // missing row or an empty text leaves the label blank.
    const auto before = csv::ranking(news_.pre_rank_id());
    const auto goal = before ? csv::texts(before->direct_doc) : std::vector<csv::Text>();
    text("txt_des1", !direct ? LANG("RANK_UP_DES_", kind) : goal.empty() ? "" : "<j>" + std::string(goal[0]));
    // Must follow the filling of txt_des1, whose width showPlace measures.
    if (!direct) showPlace();
    panel_->child("img")->setOpacity(0);
    panel_->child("panel_reward")->setOpacity(0);
  }
  void text(std::string_view name, const std::string& words) {
    const auto label = panel_->child<Label>(name);
    setRich(*label, words);
    label->setOpacity(0);
  }
  // Behind the words, both about the middle.
  void showPlace() {
    const auto words = panel_->child<Label>("txt_des1");
    const auto place = copyOf<Label>(*panel_->child("Atlas_text"));
    place->setText(std::to_string(news_.index()));
    place->setAnchor({0, 0.5f});
    place->setPosition(words->size().w + 5, 20);
    // Shifts the words left by half the number's width. With words 200 wide and a number of 60 the
    // anchor is 0.65: 130 lie to the left, and 70 and 60 to the right, the gap of 5 aside.
    words->setAnchor({0.5f + place->size().w / 2 / words->size().w, 0.5f});
    words->add(place);
  }

  void showRewards() {
    const auto rewards = pairsOf(news_.rewards());
    // Hidden by visibility, because the later fade raises the opacity even when there are no
    // rewards.
    panel_->child("img")->setVisible(!rewards.empty());
    if (!rewards.empty()) helper::logic::addReward(*panel_->child("panel_reward"), rewards, true, "<w>");
  }

  RankChangNotify news_;
  // The order matters, since rank_up_ is looked up in panel_.
  Ref<Node> panel_ = main_node->child("panel"), rank_up_ = panel_->child("rank_up");
  bool closed_ = false;
};
WINDOW(doors::leagueResult, RankLayer);

}  // namespace
