// The founder's three skills. He learns one in three ways; where he has one already, the player chooses which stays.
#include "app/csv/tables/ceo_skill.h"

#include <array>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/config/pop_group.h"
#include "app/csv/tables/ceo.h"
#include "app/global/ceo.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/mystring.h"
#include "app/module/ceo/doors.h"
#include "app/net/commands/ceo.h"
#include "app/net/commands/unopened.h"
#include "stage/bars.h"

using namespace stage;
using LogicMsg_pb::CeoSkillInfo;

namespace {

constexpr int slots = 3, ways = 3;
// The animation closes itself after this time, and those who start it wait just as long on a timer
// of their own before they show the result.
constexpr float lesson = 2;  // seconds

// Both count from 1, and go to the server like that.
struct Choice {
  int slot, way;
};

// An entry whose skill_id is 0 counts as empty. For an empty slot the answer is a message with
// skill_id 0, which is what the callers test.
CeoSkillInfo skillIn(int slot) {
  for (const auto& skill : global->ceo.getCeoInfor().skills().list())
    if (skill.no() == slot && skill.skill_id()) return skill;
  return {};
}

int64_t feeOf(int way) {
  const auto& flags = global->player.getPlayerFlag();
  // Way 2 takes index 1, the second fee. A way outside 1 to 3 makes at() throw.
  return std::array{flags.ceo_skill_learn_fee1(), flags.ceo_skill_learn_fee2(), flags.ceo_skill_learn_fee3()}.at(size_t(way) - 1);
}
std::string priceOf(int way, int picture) { return LANG("CEO_PRICE", {{"id", picture}, {"num", helper::mystring::grouped(feeOf(way))}}); }

bool learn(const Choice& choice) {
  return app.net.send<CEO_SKILL_LEARN>([=](auto& request) {
    request.set_id(choice.slot);
    request.set_value(choice.way);
  });
}
void keep() {
  app.net.send<CEO_SKILL_LEARN_SAVE>([](auto& request) { request.set_id(1); });
}

// An empty slot shows a plus.
void showSkill(Node& row, const CeoSkillInfo& skill) {
  const auto about = csv::ceo_skill(skill.skill_id(), skill.lv());
  row.child("img_add")->setVisible(!about);
  for (const char* part : {"icon", "title", "des"}) row.child(part)->setVisible(bool(about));
  if (!about) return;
  row.child<Sprite>("icon")->setPicture("#ceo_skill/" + std::string(about->icon));
  setRich(*row.child<Label>("title"), LANG("CEO_SKILL_NAME", {{"name", about->name}, {"level", skill.lv()}}));
  setRich(*row.child<Label>("des"), about->desc);
}

// Only a show. Tapping it away early doesn't bring the result sooner, since the timer for that
// belongs to the window that opened it.
class CeoAnima final : public PopupLayer {
 public:
  explicit CeoAnima(int way) : PopupLayer("ceo/CeoSpecial", {.mask_closable = true, .pop_layer = pop_group::none}) {
    const auto& founder = global->ceo.getCeoInfor();
    const auto row = csv::ceo(founder.ceo_id() ? founder.ceo_id() : 1);
    const auto window = main_node->child("img_skill");
    window->child<Label>("title")->setText(LANG("CEO_SKILL_", way));
    for (int each = 1; each <= ways; ++each) window->child("panel_" + std::to_string(each))->setVisible(each == way);
    setRich(*window->child<Label>("dialog/txt"), LANG("CEO_SKILL_Dialog", way));
    helper::armature::createHalf(row->ui_action.empty() ? "Secretary" : row->ui_action, *window->child("img_half"))->play(0);
    window->child<Bar>("pr")->run(tween(lesson, [](Node& bar, float part) {
      static_cast<Bar&>(bar).setPercent(100 * part);
      bar.child<Label>("txt_num")->setText(LANG("CEO_ABILITY_NUM", {{"num", int(100 * part)}}));
    }));
    after(lesson, [this] { remove(); });
  }

 private:
  void onPopClose() override { remove(); }
};

class CeoSkillChoose final : public PopupLayer {
 public:
  CeoSkillChoose(int slot, std::function<void(Choice)> chosen)
      : PopupLayer("ceo/CeoSkillChoose", {.opacity = 0, .mask_closable = true, .pop_layer = pop_group::none}) {
    // Counted from 0, so slot 2 takes index 1 and moves the window by -69.
    constexpr std::array over_slot{65.f, -69.f, -160.f};  // from the middle
    const auto window = main_node->child("img_choose");
    window->setPosition(window->position() + Point{0, over_slot.at(size_t(slot) - 1)});
    showSkill(*window->child("slot"), skillIn(slot));
    for (int way = 1; way <= ways; ++way) {
      const auto button = window->child("btn" + std::to_string(way));
      setRich(*button->child<Label>("name_1"), LANG("CEO_SKILL_", way));
      setRich(*button->child<Label>("name_2"), priceOf(way, 100000));
      // remove() comes last, since this handler, and the chosen it holds, belong to the window.
      button->onTouch(app.commClickHandler([this, choice = Choice{slot, way}, chosen] {
        chosen(choice);
        remove();
      }));
    }
  }

 private:
  void onPopClose() override { remove(); }
};

// Opens when the slot was filled already: the old skill comes from global, the new one from
// learnt_. The first button learns again for the same slot and way, the second keeps what was
// learnt.
class CeoChangeSkill final : public PopupLayer {
 public:
  CeoChangeSkill(const Choice& choice, const CeoSkillInfo& learnt)
      : PopupLayer("ceo/CeoChangeSkill", {.mask_closable = true, .pop_layer = pop_group::none}), learnt_(learnt) {
    back = doors::founderSkills.back(doors::founder.back());
    showSkill(*window_->child("item_old"), skillIn(choice.slot));
    setRich(*window_->child<Label>("btn_1/text_name"), LANG("CEO_SKILL_", choice.way));
    setRich(*window_->child<Label>("btn_1/text_price"), priceOf(choice.way, 1));
    window_->child("btn_1")->onTouch(app.commClickHandler([choice] { learn(choice); }));
    window_->child("btn_2")->onTouch(app.commClickHandler([] { keep(); }));
    redraw();
    helper::action::panelComeIn(*main_node);
    // The new skill is stored at once but drawn after the animation, so that the window doesn't
    // give it away early.
    listen<CEO_SKILL_LEARN>([this, choice](const auto& founder) {
      global->ceo.ChangeCeoInfor(founder);
      learnt_ = founder.temp_skill();
      popUp<CeoAnima>(choice.way);
      after(lesson, [this] { redraw(); });
    });
    listen<CEO_SKILL_LEARN_SAVE>([this](const auto& founder) {
      global->ceo.ChangeCeoInfor(founder);
      removePopSelf();
    });
    listen<CEO_INFO>([this](const auto& founder) {  // after a lost link: he may have learnt something else, or kept it
      learnt_ = founder.temp_skill();
      // Without a skill_id there is nothing left to choose between.
      learnt_.skill_id() ? redraw() : removePopSelf();
    });
  }

 private:
  void askServer() override {}  // the model asks for the founder
  void redraw() { showSkill(*window_->child("item_new"), learnt_); }
  CeoSkillInfo learnt_;
  Ref<Node> window_ = main_node->child("img_skill");
};

class CeoSkill final : public PopupLayer {
 public:
  explicit CeoSkill(Back from) : PopupLayer("ceo/CeoSkill", {.mask_closable = true}) {
    back = std::move(from);
    for (int slot = 1; slot <= slots; ++slot)
      row(slot)->onTouch(app.tintClickHandler([this, slot] {
        popUp<CeoSkillChoose>(slot, [self = Weak<CeoSkill>(this)](Choice choice) {  // one skill after the other
          // The chooser holds this window weakly, so it can outlast it. No second lesson starts
          // while one runs, and choice_ changes only when learn() returns true, so that onLearnt()
          // speaks of the lesson that was asked for.
          if (const auto skills = self.lock(); skills && !skills->learning_ && learn(choice)) skills->choice_ = choice;
        });
      }));
    redraw();
    helper::action::panelComeIn(*main_node);
    listen<CEO_SKILL_LEARN>([this](const auto& founder) { onLearnt(founder); });
    listen<CEO_SKILL_LEARN_SAVE>([this](const auto& founder) {
      global->ceo.ChangeCeoInfor(founder);
      redraw();
    });
    listen<CEO_INFO>([this](const auto&) {
      redraw();
      // A lesson under way has its timer already; a second one would bring the result twice.
      if (!learning_) goOnLearning();
    });
  }

 private:
  void askServer() override {}  // as above
  void onEnter() override { goOnLearning(); }
  Ref<Node> row(int slot) { return main_node->child("img_skill/slot_" + std::to_string(slot)); }
  void redraw() {
    for (int slot = 1; slot <= slots; ++slot) showSkill(*row(slot), skillIn(slot));
  }

  // What he learnt as the link broke is paid for, too.
  void goOnLearning() {
    const auto& founder = global->ceo.getCeoInfor();
    const int slot = founder.temp_skill().no();
    // A skill that waits for an empty slot is taken up again. For a filled slot this happens only
    // if it is the slot chosen in this window and lost() holds.
    if (!slot || (skillIn(slot).skill_id() && (slot != choice_.slot || !lost()))) return;  // he has left it
    // Only the slot is taken over; the way stays as it was, which is 1 in a window just opened.
    choice_.slot = slot;
    onLearnt(founder);
  }

  // What he has learnt is paid for: the screen stays until it is in its place.
  void onLearnt(const LogicMsg_pb::CeoInfo& founder) {
    // Set before the animation starts, for it holds off both a second lesson and the closing of
    // the window until the timer ends.
    learning_ = true;
    popUp<CeoAnima>(choice_.way);
    // The founder is copied, since the reference needn't last for the two seconds.
    after(lesson, [this, founder] {
      learning_ = false;
      // The skills in global haven't taken in the new one yet, so this asks whether the slot was
      // empty until now. If so, the skill goes in and is kept without a question; if not, global
      // stays as it is, because CeoChangeSkill reads the old skill from there.
      if (!skillIn(choice_.slot).skill_id()) {
        global->ceo.ChangeCeoInfor(founder);
        return keep();
      }
      // Emptied so that closing opens nothing: CeoChangeSkill takes this window's place and has
      // its own way back here.
      back = {};
      removePopSelf();
      popUp<CeoChangeSkill>(choice_, founder.temp_skill());
    });
  }
  void onPopClose() override {
    if (!learning_) removePopSelf();
  }

  Choice choice_{1, 1};
  bool learning_ = false;
};
WINDOW(doors::founderSkills, CeoSkill);

}  // namespace
