/*
 * Draws the page where a league votes on its chairman, and holds the popups that start such a vote
 * and tell how it ended. The page sends requests but listens for nothing: its owner passes league
 * and member data to draw, which sets the texts, bars and countdown and then lets offerVote decide
 * about the buttons. The popups are opened through their doors and handle their own touches and
 * answers.
 */
#include "app/module/commerce/impeachment.h"

#include "app/app.h"
#include "app/comm/markup.h"
#include "app/component/countdown.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/config/limits.h"
#include "app/global/comm.h"
#include "app/global/commerce.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/time.h"
#include "app/helper/votes.h"
#include "app/module/commerce/doors.h"
#include "app/net/commands/commerce.h"
#include "stage/bars.h"
#include "stage/edit.h"
#include "stage/list.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

constexpr int day = 86400, chairman = 1;

// Counts seconds of server time: 86399 after joining is still new, 86400 is not.
bool isNew(const LeagueMemberInfo& member) { return global->comm.server_time - member.join_time() < day; }

}  // namespace

const char* keepsFromImpeaching(const LeagueInfo& league, const LeagueMemberInfo& mine) {
  // A running vote comes first, since no second one can be called whoever asks; the key depends on
  // whether this member has voted.
  if (league.impeach_flag()) return mine.impeach_vote() ? "COMMERCE_TANHE_LAYER_TIP" : "COMMERCE_NEWS_TANHE_TIP";
  if (isNew(mine)) return "COMMERCE_NEWS_TANHE_LEVEL_NO";
  // A full day must lie behind the end of the last vote: with impeach_end 1000 the result is null
  // from 87400 on.
  return global->comm.server_time - league.impeach_end() < day ? "COMMERCE_NEWS_TANHE_TIME_NO" : nullptr;
}

Impeachment::Impeachment(Node& page) : page_(&page) {
  // btn_1 sends -1 and btn_2 sends 1, both in the id field. They are wired once here; offerVote
  // only shows or hides them.
  for (const auto& [button, vote] : {std::pair{"btn_1", -1}, {"btn_2", 1}})
    page.child(button)->onTouch(app.commClickHandler([vote = vote] { app.net.send<LEAGUE_IMPEACH_VOTE>([=](auto& request) { request.set_id(vote); }); }));
}

void Impeachment::draw(const LeagueInfo& league, const LeagueMemberInfo& mine) {
  dynamic_cast<Label&>(*page_->seek("txt_reason")).setText(league.impeach_reason());
  setRich(*page_->child<Label>("txt_need"), LANG("COMMERCE_TANHE_PRO_NOTICE", {{"text", league.need_rate()}}));
  setRich(*page_->child<Label>("txt_heir"), LANG("COMMERCE_TANHE_SUCCESS_TEXT", {{"text", withoutTags(league.will_account_name())}}));
  countdown(*page_->child<Label>("txt_time"), league.impeach_end(),
            {.ended =
                 [] {
                   // Reads the shared info when the time runs out, not the league given to draw,
                   // which may be gone by then. While the flag is still set, nothing is asked for.
                   if (!global->commerce.getLeagueInfo().impeach_flag()) app.net.send<LEAGUE_IMPEACH_RESULT>();
                 },
             .say = [](int64_t left) { return LANG("COMMERCE_TANHE_END_TIEM") + helper::time::intToCountDown(left, {.color = "r"}); }});
  const auto votes = helper::votes(league);
  // The shares are percentages. This bar takes both, so only its part beyond bar_for stands for
  // the votes against: with 40 yes and 25 no it reaches 65 and bar_for 40.
  page_->child<Bar>("bar_against")->setPercent(float(votes.yes + votes.no));
  page_->child<Bar>("bar_for")->setPercent(float(votes.yes));
  const auto tell = [&](const char* label, const char* key, int share) { setRich(*page_->child<Label>(label), LANG(key) + std::to_string(share) + "%"); };
  tell("txt_for", "COMMERCE_TANHE_TONGYI_TEXT", votes.yes);
  tell("txt_against", "COMMERCE_TANHE_FANDUI_TEXT", votes.no);
  tell("txt_open", "COMMERCE_TANHE_WEICANYU_TEXT", votes.open);
  offerVote(mine);
}

void Impeachment::offerVote(const LeagueMemberInfo& mine) {
  // The buttons need all three to be false. The notice tells why they are missing, except to a
  // chairman who hasn't voted, and having voted outranks being new.
  const bool leads = mine.pos() == chairman, late = isNew(mine), voted = mine.impeach_vote();
  for (const char* button : {"btn_1", "btn_2"}) page_->child(button)->setVisible(!voted && !leads && !late);
  const auto notice = page_->child<Label>("txt_notice");
  notice->setVisible(voted || (late && !leads));
  setRich(*notice, LANG(voted ? "COMMERCE_TANHE_LAYER_TIP" : "COMMERCE_NEWS_TANHE_LEVEL_NO"));
}

namespace {

// Calls for a vote, and says why.
class CommerceTanLayer final : public PopupLayer {
 public:
  CommerceTanLayer() : PopupLayer("commerce/TanheChairman", {.mask_closable = true, .pop_layer = 2}) {
    rules_->fill(4, [](Node& row, size_t i) {
      setRich(*row.child<Label>("txt"), LANG("COMMERCE_TANHE_RULE", int(i) + 1));
      fit(row);
    });
    reason_->onEvent([](Edit& edit, Edit::Event event) {
      // Length is checked here alone. Clearing a reason that is too long makes the button refuse
      // it as empty.
      if (event != Edit::closed || helper::mystring::nameWidth(edit.text()) <= limits::reason) return;
      helper::pop::message(LANG("COMMERCE_TANHE_TEXT_LEN"));
      edit.setText("");
    });
    main_node->child("window/btn")->onTouch(app.commClickHandler([this] {
      if (reason_->text().empty()) return helper::pop::message(LANG("COMMERCE_TANHE_LAYER_POP"));
      app.net.send<LEAGUE_IMPEACH>([&](auto& request) { request.set_key(reason_->text()); });
    }));
    helper::action::panelComeIn(*main_node);
    listen<LEAGUE_IMPEACH>([this](const auto&) {
      app.net.send<LEAGUE_GET_MEMBER_LIST>();
      removePopSelf();
    });
    listen<LEAGUE_GET_INFO>([this](const auto& league) {  // after a lost link
      // The answer to LEAGUE_IMPEACH may have been lost with the link; the flag then shows that a
      // vote is running.
      if (league.impeach_flag()) removePopSelf();
    });
  }

 private:
  void askServer() override {}  // what he has typed stays
  void layoutRevise() override {
    // Rows first, then the list, which has to place them by their new heights.
    for (const auto& row : rules_->items()) fit(*row);
    rules_->layOut();
  }
  static void fit(Node& row) {
    const auto rule = row.child<Label>("txt");
    // The row follows its laid-out text: a text 50 high makes a row of 60 with the label at 30.
    row.setSize({row.size().w, rule->laid().size.h + 10});
    rule->setPosition(rule->position().x, row.size().h / 2);
  }

  Ref<List> rules_ = main_node->child<List>("window/list");
  Ref<Edit> reason_ = main_node->child<Edit>("window/reason");
};

// What the members have decided.
class CommerceTanheSuccess final : public PopupLayer {
 public:
  CommerceTanheSuccess(const LeagueImpeachResult& result, const LeagueMember& mine)
      : PopupLayer("commerce/TanheSuccess", {.mask_closable = true, .pop_layer = 2}) {
    const bool passed = mine.member().impeach_flag() == 1, was_me = result.pre_hz_account() == global->player.account_id();
    const auto window = main_node->child("window");
    window->child("passed")->setVisible(!result.will_name().empty());
    window->child("failed")->setVisible(result.will_name().empty());
    const char* key = was_me   ? (passed ? "COMMERCE_TANHE_END_SUCCESS_MY" : "COMMERCE_TANHE_END_FAIL_MY")
                      : passed ? "COMMERCE_TANHE_END_SUCCESS"
                               : "COMMERCE_TANHE_END_FAIL";
    setRich(*window->child<Label>("txt"),
            LANG(key, {{"name1", withoutTags(result.impeach_name())}, {"num", result.rate()}, {"name2", withoutTags(result.will_name())}}));
    helper::armature::createHalf(was_me && passed ? "exit2" : "secretary_half", *window->child("figure"))->play(0);
    window->child("btn")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    // A player without a league has no league page to return to, so back stays as it was.
    if (global->player.league_id() > 0) back = doors::league.back();
    helper::action::panelComeIn(*main_node);
  }
};

class CommerceTanheFail final : public PopupLayer {
 public:
  CommerceTanheFail() : PopupLayer("commerce/TanheFail", {.mask_closable = true}) {
    main_node->child("window/btn")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    helper::action::panelComeIn(*main_node);
    helper::armature::createHalf("exit2", *main_node->child("window/figure"))->play(0);
  }
};

}  // namespace

WINDOW(doors::impeach, CommerceTanLayer);
// The door's two types are those the constructor takes, in the same order.
WINDOW(doors::impeachmentResult, CommerceTanheSuccess);
WINDOW(doors::impeachmentFailed, CommerceTanheFail);
