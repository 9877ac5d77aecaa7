// The player's league: who is in it, who wants to be, what has happened, what it stands for, and who may do what.
#include "app/global/commerce.h"

#include <algorithm>

#include "app/app.h"
#include "app/comm/markup.h"
#include "app/component/rich_text.h"
#include "app/component/tone.h"
#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/icons.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/time.h"
#include "app/module/commerce/doors.h"
#include "app/module/commerce/impeachment.h"
#include "app/module/commerce/offices.h"
#include "app/net/commands/commerce.h"
#include "app/system/node_ext.h"
#include "stage/bars.h"
#include "stage/edit.h"
#include "stage/list.h"
#include "stage/scene.h"

using namespace stage;
using namespace LogicMsg_pb;
using helper::mystring::grouped;

namespace {

// These are values of pos_id, which names a position. Its rank is pos_index, and the two must not
// be mixed up: openCard() uses these to see whether a step up or down is possible at all.
constexpr int second_place = 2, ordinary = 3;  // positions that every league has
constexpr size_t fewest_voters = 8;            // the chairman among them
constexpr size_t at_once = 5;                  // applications that one sees, and that each pull past the last one adds

// Keeps its own copies of the league, the members and the ladder of positions, and draws from
// these alone. They arrive as separate answers in no order that the code relies on, so each
// drawing method copes with the others still being empty. Most answers are stored first and drawn
// afterwards; rights are worked out anew from members_ and ladder_ whenever they are needed.
class Commerce final : public PopupLayer {
 public:
  Commerce() : PopupLayer("commerce/Commerce", {.mask_closable = true}) {
    window_->child("btn_member")->onTouch(app.tintClickHandler([this] { show(members); }));
    window_->child("btn_news")->onTouch(app.tintClickHandler([this] { show(news); }));
    window_->child("btn_manage")->onTouch(app.tintClickHandler([this] { show(manage); }));
    for (const auto& [name, page] : {std::pair{"btn_list", roster}, {"btn_log", events}, {"btn_apply", applies}})
      panel_->child("sub_tabs/" + std::string(name))->onTouch(app.tintClickHandler([this, page = page] { showSub(page); }, ClientApp::each_tap));
    // No member is known yet, so mine() is null and the tabs for managing and for applications
    // start hidden.
    showRights();
    // Id 0 with value 1 stands for all applicants at once; the button in a single row sends that
    // applicant's id with value 0.
    panel_->child("apply_bar/btn_all")->onTouch(app.commClickHandler([this] {
      if (apply_list_.list_size()) answer<LEAGUE_APPROVE_APPLY>(0, 1);
    }));
    panel_->child("apply_bar/btn_update")->onTouch(app.commClickHandler([] { app.net.send<LEAGUE_GET_APPLY_LIST>(); }));
    // With 7 applications the first 5 are drawn, and one pull asks for 10, which drawApplies()
    // cuts to 7.
    applies_->onEvent([this](List&, List::Event event) {
      if (event == List::bouncedAtEnd) drawApplies(apply_list_, applies_shown_ + at_once);
    });
    wireNews();
    window_->child("btn_impeach")->onTouch(app.tintClickHandler([this] { show(impeach); }));
    manage_->child("btn_dissolve")->onTouch(app.commClickHandler([] { doors::leaveLeague(Farewell::dissolve); }));
    manage_->child("btn_hand_over")->onTouch(app.commClickHandler([this] {
      // While a vote against him is under way the chairman can't hand over his office.
      league_.impeach_flag() == 1 ? helper::pop::message(LANG("COMMERCE_EXIT_OUT_GO_ERROR")) : void(doors::leaveLeague(Farewell::hand_over));
    }));
    // The short wait lets a tap on another row open its card first, which changes shown_. If
    // shown_ is still the same, the card closes, also after a second tap on its own row, since
    // openCard() ignores that one.
    watch(*this, touches, [this](const Touch& touch) {
      if (touch.phase != Touch::ended || !card_->visible()) return;
      after(0.07f, [this, shown = shown_] {
        if (shown == shown_) closeCard();  // else another member's has taken its place
      });
    });
    helper::action::panelComeIn(*main_node);
    hearLeague();
    hearMembers();
    hearPositions();
  }

 private:
  enum Panel { members = 1, news, manage, impeach };
  enum Page { roster = 1, events = 2, applies = 3 };

  // Fit to be run again after answers were lost: it repeats a purpose that is still unanswered and
  // asks for all the lists anew. Each answer then draws its own part.
  void askServer() override {
    if (global->player.league_id() <= 0) return removePopSelf();  // he has left, and the answer was lost
    if (!proposed_.empty()) propose();
    offices_.tell();
    for (const GameCmd cmd : {LEAGUE_GET_INFO, LEAGUE_POS_LIST, LEAGUE_GET_MEMBER_LIST}) app.net.send(cmd);
    askPage();
  }
  void askPage() { app.net.send(now_page_ == roster ? LEAGUE_GET_MEMBER_LIST : now_page_ == events ? LEAGUE_LOG_LIST : LEAGUE_GET_APPLY_LIST); }
  // The card was placed by its row's position and the tabs by their widths, so after a new layout
  // the card is closed and the tabs are measured again.
  void layoutRevise() override {
    closeCard();
    showRights();
  }

  // ---- What the server says ----
  void hearLeague() {
    const auto take = [this](const LeagueInfo& league) {
      league_ = league;
      // A fresh page of news calls off an impeachment that still waits for the member list, so
      // that a late list doesn't open the dialogue.
      if (now_panel_ == news) wants_vote_ = false;
      drawNews();
      drawVote();
    };
    listen<LEAGUE_GET_INFO>(take);
    // Either answer empties proposed_, or askServer() would send the same purpose again.
    listen<LEAGUE_MODIFY_PURPOSE>(
        [this, take](const LeagueInfo& league) {
          proposed_.clear();
          take(league);
        },
        [this] {
          // propose() has already put the new text on the page. Drawing from league_, which is
          // unchanged, brings back the old one together with the button to modify it.
          proposed_.clear();
          drawNews();
        });
    listen<LEAGUE_INFO_NOTIFY>([this](const LeagueInfo& changed) {
      // Must be read before the merge overwrites it: the end of a vote shows only as the flag
      // going from set to unset, and that is the moment to ask for the result.
      const bool voted = league_.impeach_flag();
      league_.MergeFrom(changed);
      drawVote();
      if (voted && !league_.impeach_flag()) app.net.send<LEAGUE_IMPEACH_RESULT>();
    });
    // The answers to an impeachment and to a vote carry nothing that is used here; the new state
    // comes with the league's data, and take() then draws the tab.
    listen<LEAGUE_IMPEACH>([](const auto&) { app.net.send<LEAGUE_GET_INFO>(); }, quietly);
    listen<LEAGUE_IMPEACH_VOTE>([](const auto&) { app.net.send<LEAGUE_GET_INFO>(); });
    listen<LEAGUE_IMPEACH_RESULT>([this](const LeagueImpeachResult& result) {
      // Taken from global->commerce and not from members_, because the window is removed before
      // the result is shown.
      const auto& mine = global->commerce.getMyMemberInfo();
      removePopSelf();
      if (mine) doors::impeachmentResult(result, *mine);
    });
    listen<LEAGUE_LEAVE>([this](const auto&) { removePopSelf(); }, quietly);
    listen<LEAGUE_DISSOLVE_NOTIFY>([this](const auto&) { removePopSelf(); }, quietly);
    listen<LEAGUE_OUTGOING_AND_NEW>([this](const auto&) { removePopSelf(); }, quietly);
    listen<LEAGUE_LOG_LIST>([this](const LeagueLogList& log) { drawLog(log); });
  }
  void hearMembers() {
    listen<LEAGUE_GET_MEMBER_LIST>([this](const LeagueMemberList& list) { take(list); });
    listen<LEAGUE_CHANGE_POS>([this](const LeagueMemberList& list) {
      // The exchange empties told_, so the message appears once and a later change of position
      // doesn't repeat it.
      if (!told_.empty()) helper::pop::message(std::exchange(told_, ""));
      take(list);
    });
    // The answer names just the one who has gone, so he is taken out of members_ here without
    // asking for the list again. If his card was open, closeCard() finds no such member any more
    // and simply hides it.
    listen<LEAGUE_KICK>([this](const auto& gone) {
      std::erase_if(members_, [&](const LeagueMember& one) { return one.info().account_id() == gone.id(); });
      drawRoster();
    });
    // A list that was asked for starts again from the top with the first five rows.
    listen<LEAGUE_GET_APPLY_LIST>([this](const LeagueApplyList& list) {
      applies_->removeItems();
      drawApplies(list, at_once);
    });
    // After an answer the player keeps his place: with 10 of 12 shown and one dealt with, 10 of
    // the remaining 11 are shown.
    const auto answered = [this](const LeagueApplyList& left) { drawApplies(left, applies_shown_); };
    // When approving or refusing fails, the list on the screen may be out of date, so it is
    // fetched again.
    const auto again = [] { app.net.send<LEAGUE_GET_APPLY_LIST>(); };
    listen<LEAGUE_APPROVE_APPLY>(answered, again);
    listen<LEAGUE_REFUSE_APPLY>(answered, again);
  }

  void hearPositions() {
    // The sorting matters beyond the display: change() relies on the last entry being the lowest
    // position.
    const auto hold = [this](const LeaguePositionInfoList& ladder) {
      ladder_.assign(ladder.list().begin(), ladder.list().end());
      std::ranges::sort(ladder_, {}, &LeaguePositionInfo::pos_index);
    };
    // On the page of offices the ladder is drawn at once. Elsewhere the members are asked for
    // again, since the names of their positions and the player's own rights depend on the ladder,
    // and take() draws all of that.
    const auto show = [this, hold](const LeaguePositionInfoList& ladder) {
      hold(ladder);
      now_panel_ == manage ? drawOffices(true) : void(app.net.send<LEAGUE_GET_MEMBER_LIST>());
    };
    const auto again = [] { app.net.send<LEAGUE_POS_LIST>(); };
    listen<LEAGUE_POS_LIST>(show);
    listen<LEAGUE_ADD_POS>(show, again);
    listen<LEAGUE_DELETE_POS>(show, again);
    listen<LEAGUE_MODIFY_POS_INDEX>(show, again);
    // A pushed ladder is stored without drawing; the screen follows at the next occasion.
    listen<LEAGUE_POS_LIST_NOTIFY>(hold);
    // For a position already held only the fields that are set are copied over. An unknown one
    // goes in before the last: a ladder of A, B, C becomes A, B, new, C. An empty ladder has no
    // last entry, so nothing is put in.
    const auto change = [this](const LeaguePositionInfo& changed) {
      const auto held = std::ranges::find(ladder_, changed.pos_id(), &LeaguePositionInfo::pos_id);
      if (held != ladder_.end())
        held->MergeFrom(changed);
      else if (!ladder_.empty())
        ladder_.insert(ladder_.end() - 1, changed);  // a new one, above the ordinary members
    };
    listen<LEAGUE_POS_NOTIFY>(change);
    listen<LEAGUE_MODIFY_POS>(
        [this, change](const LeaguePositionInfo& changed) {
          change(changed);
          offices_.answered();
          drawOffices();
        },
        [this] {
          // A refusal has left ladder_ as it was, so this draws what held before the change.
          offices_.answered();
          drawOffices();
        });
  }

  // ---- Tabs ----
  void show(Panel panel) {
    // Until the first member list has come, the tabs don't react, because the player's position
    // and rights aren't known.
    if (members_.empty() || panel == now_panel_) return;
    // Set before anything is drawn: drawOffices() and drawVote() do their page only if now_panel_
    // already names it.
    now_panel_ = panel;
    if (panel == manage) app.net.send<LEAGUE_POS_LIST>();
    window_->child<Button>("btn_member")->setPressed(panel == members);
    window_->child<Button>("btn_news")->setPressed(panel == news);
    window_->child<Button>("btn_manage")->setPressed(panel == manage);
    panel_->setVisible(panel == members);
    news_->setVisible(panel == news);
    manage_->setVisible(panel == manage);
    impeach_->setVisible(panel == impeach);
    const auto vote = window_->child<Button>("btn_impeach");
    vote->setPressed(panel == impeach);
    for (const char* line : {"txt_1", "txt_2"}) {
      const auto text = vote->child<Label>(line);
      text->setColor(panel == impeach ? COLOR_INK : COLOR_WHITE);
      text->setOutline({COLOR_DARK_BROWN, panel == impeach ? 0.f : 2.f});
    }
    // Must stay the last step. If the right to manage has been lost, drawOffices() calls
    // show(members) from within, and whatever followed here would work against that inner call. It
    // ends there, since the page of members draws no offices.
    if (panel == manage) return drawOffices();
    if (panel == impeach) return drawVote();
    // These two pages are drawn when the answer comes, and show what was there before until then.
    app.net.send(panel == members ? LEAGUE_GET_MEMBER_LIST : LEAGUE_GET_INFO);
  }
  // The tab is there while a vote is under way.
  void drawVote() {
    window_->child("btn_impeach")->setVisible(league_.impeach_flag() == 1);
    const auto& mine = global->commerce.getMyMemberInfo();
    // The page needs the player's own entry, so without it only the tab is updated.
    if (now_panel_ == impeach && mine) vote_.draw(league_, mine->member());
  }
  // Whoever has lost the right to be on that page finds himself among the members.
  void drawOffices(bool anew = false) {
    // Done whatever page is open, since the tabs are visible from all of them.
    showRights();
    if (now_panel_ != manage) return;
    // The league's account_id is its chairman's, so nobody else sees these two, even if he may
    // manage.
    for (const char* button : {"btn_dissolve", "btn_hand_over"}) manage_->child(button)->setVisible(league_.account_id() == global->player.account_id());
    // mayManage() is true only if mine() isn't null, which is what allows the dereference.
    mayManage() ? offices_.draw(*mine(), anew) : show(members);
  }
  bool mayManage() const { return mine() && mine()->manage_position() == 1; }
  void showRights() {
    const bool admits = mine() && mine()->add_member() == 1;
    const auto manage = window_->child("btn_manage"), vote = window_->child("btn_impeach");
    manage->setVisible(mayManage());
    const auto& last = mayManage() ? manage : window_->child("btn_news");  // beside which the vote's tab stands
    // Positions are centres. Beside a tab at 300 that is 100 wide, a vote's tab 80 wide goes to
    // 300 + 50 + 4 + 40 = 394, which leaves a gap of 4.
    vote->setPosition(last->position().x + last->size().w / 2 + 4 + vote->size().w / 2, vote->position().y);
    const auto row = panel_->child("sub_tabs");
    row->child("btn_apply")->setVisible(admits);
    // In a row 600 wide three tabs get 200 each, with centres at 100, 300 and 500 and a width of
    // 192. Without the right to admit, two get 300 each, with centres at 150 and 450; the hidden
    // third lands outside the row, where it doesn't matter.
    const float part = row->size().w / (admits ? 3 : 2);  // those that are there share the row
    for (float x = part / 2; const char* name : {"btn_list", "btn_log", "btn_apply"}) {
      const auto tab = row->child(name);
      tab->setSize({part * 0.96f, tab->size().h});
      tab->setPosition(std::exchange(x, x + part), tab->position().y);
    }
  }
  void showSub(Page page) {
    if (page == now_page_) return;
    // Set first, because askPage() below chooses its request by it.
    now_page_ = page;
    for (const auto& [name, own] : {std::pair{"btn_list", roster}, {"btn_log", events}, {"btn_apply", applies}})
      panel_->child<Button>("sub_tabs/" + std::string(name))->setPressed(own == page);
    for (const char* part : {"list", "heads"}) panel_->child(part)->setVisible(page == roster);
    panel_->child("list_log")->setVisible(page == events);
    for (const char* part : {"list_apply", "heads_apply", "apply_bar"}) panel_->child(part)->setVisible(page == applies);
    askPage();
  }

  // ---- The roster ----
  const LeaguePositionInfo* positionOf(const LeagueMember& member) const {
    // Null while the ladder hasn't arrived, or if the position has been deleted since the member
    // list was made. The pointer leads into ladder_ and holds only until that is changed.
    const auto found = std::ranges::find(ladder_, member.info().league_pos(), &LeaguePositionInfo::pos_id);
    return found == ladder_.end() ? nullptr : &*found;
  }
  // Relies on take() having sorted the player to the front, and yet checks it, as a list may lack
  // him. Null means no rights anywhere in this window.
  const LeaguePositionInfo* mine() const { return members_.empty() || !isMe(members_[0]) ? nullptr : positionOf(members_[0]); }
  static bool isMe(const LeagueMember& member) { return member.info().account_id() == global->player.account_id(); }

  void take(const LeagueMemberList& list) {
    members_.assign(list.list().begin(), list.list().end());
    // The player comes first, since false sorts before true, then the lower pos_index, then the
    // higher level. The ~ turns the order of levels round: 30 becomes -31 and 20 becomes -21, so
    // 30 stands before 20.
    std::ranges::sort(members_, {}, [](const LeagueMember& one) { return std::tuple(!isMe(one), one.member().pos_index(), ~one.info().level()); });
    // Only after the sorting, as mine() looks at the first entry.
    showRights();
    // The second half of the button for impeachment: with 7 members there is a message, with 8 the
    // dialogue. The wish is cleared in the same step, so that one press is answered by one list.
    if (std::exchange(wants_vote_, false))
      members_.size() >= fewest_voters ? void(doors::impeach()) : helper::pop::message(LANG("COMMERCE_NEWS_TANHE_MEMBER7"));
    // An open page of news is left alone: a purpose just proposed may stand there, and drawing
    // from league_ would put the old one back.
    if (now_panel_ != news) drawNews();
    drawRoster();
  }

  void drawRoster() {
    // The card belongs to a row that is about to be filled anew, perhaps with somebody else.
    closeCard();
    const auto list = panel_->child<List>("list");
    // The rows come one after another, and each reads members_[i] when its turn comes. Whoever
    // changes members_ must therefore draw the roster again, as take() and the answer to
    // LEAGUE_KICK do.
    helper::component::fillInTurn(*list, members_.size(), 0.01f, [this](Node& row, size_t i) {
      const LeagueMember& member = members_[i];
      // By this name markRow() finds the row again, so no pointers to rows need to be kept.
      row.setName("member_" + std::to_string(member.info().account_id()));
      row.child<Sprite>("head")->setPicture(helper::logic::getCeoPath(member.info().hero_id()));
      dress(row, member, false);
      // The handler keeps the id and not the index, because members_ may have been sorted anew by
      // the time of the tap.
      row.onTouch(app.tintClickHandler([this, &row, id = member.info().account_id()] { openCard(id, row); }));
    });
  }

  // One's own is dark, with white letters; whoever is chosen stands on light.
  void dress(Node& row, const LeagueMember& member, bool chosen) {
    const bool dark = isMe(member) && !chosen;
    row.child<Sprite>("ground")->setPicture(chosen ? "#parts/row_on" : dark ? "#parts/row_me" : "#ui/row");
    const auto inked = [=](const std::string& text) {
      return dark ? "<w>" + text : LANG(chosen ? "COMMERCE_MEMBERLIST_TEXT_SET" : "COMMERCE_MEMBERLIST_TEXT", {{"text", text}});
    };
    const auto* position = positionOf(member);
    const auto level = std::to_string(member.info().level());
    // setRich() reads tags as markup, so those in names that players have chosen are taken out
    // first.
    setRich(*row.child<Label>("name"), inked(withoutTags(member.info().name())));
    setRich(*row.child<Label>("level"), dark || chosen ? inked("Lv" + level) : LANG("COMMERCE_MEMBERLIST_GRADE_TEXT", {{"text", level}}));
    // Without a known position, for instance before the ladder has come, a general text stands in
    // its place.
    setRich(*row.child<Label>("pos"), inked(position ? withoutTags(position->pos_name()) : LANG("COMMERCE_MEMBERLIST_ZHIWEI_TEXT")));
  }

  // ---- One member, and what may be done with him ----
  auto memberOf(int64_t id) const {
    // Gives end() for an unknown id, so callers compare before they use it. The iterator holds
    // until members_ is next changed.
    return std::ranges::find(members_, id, [](const LeagueMember& one) { return one.info().account_id(); });
  }
  void openCard(int64_t id, const Node& row) {
    const auto member = memberOf(id);
    if (member == members_.end() || id == shown_) return;
    closeCard();
    const auto* position = positionOf(*member);
    // The list names a position that the ladder doesn't have, so one of them is out of date. No
    // card is opened, and a new list is asked for.
    if (!position) {
      helper::pop::message(LANG("COMMENCE_GRADE_CHANGE"));
      return void(app.net.send<LEAGUE_GET_MEMBER_LIST>());
    }
    const auto& info = member->info();
    const auto about = card_->child("about");
    setRich(*about->child<Label>("title"), LANG("COMMERCE_MEMBERLIST_TEXT", {{"text", withoutTags(info.name())}}));
    for (const auto& [line, key, count] : {std::tuple("txt_1", "COMMERCE_MEMBER_FENSI_NUM", int64_t(info.fans())),
                                           {"txt_2", "COMMERCE_MEMBER_SEHNWANG_NUM", info.fame()},
                                           {"txt_3", "COMMERCE_MEMBER_OFFER", info.company_count()},
                                           {"txt_4", "COMMERCE_MEMBER_NUM", info.employee_count()}})
      setRich(*about->child<Label>(line), LANG(key, {{"text", grouped(count)}}));
    const auto* own = mine();
    // A lower pos_index is a higher rank: with 2 one stands above somebody with 4. Equals don't
    // count, so on one's own card, and on those of the same rank, none of the three buttons is
    // there.
    const bool above = own && own->pos_index() < position->pos_index();
    // The target is worked out now, while the card shows it, and goes along by value. The handler
    // must not refer to position, which leads into ladder_ and may be gone at the tap.
    const auto moves = [&](int step) { return [this, id, step, to = beside(position->pos_index(), step)] { move(id, step, to); }; };
    // Missing rights hide a button, while a step that can't be made leaves it there in grey.
    // Somebody in second place can't be promoted, and an ordinary member can't be demoted; a tap
    // then says why.
    offer("btn_1", above && own->promotion(), position->pos_id() != second_place, "COMMERCE_MEMBER_SHENGZHI_NOTICE", moves(-1));
    offer("btn_2", above && own->demotion(), position->pos_id() != ordinary, "COMMERCE_MEMBER_JIANGZHI_NOTICE", moves(1));
    offer("btn_3", above && own->remove_member(), true, "", [id, name = info.name()] { expel(id, name); });
    // Comes after the offers, because the height depends on which buttons they have made visible.
    fitCard(row);
    markRow(*member, true);
    shown_ = id;
    card_->setZ(10);
    card_->setVisible(true);
    helper::action::scalePop(*card_);
  }
  // As high as what may be done, and beside his row.
  void fitCard(const Node& row) {
    constexpr float about = 174, step = 70;
    // Buttons are stacked from the bottom at 44, 114 and 184, and hidden ones leave no gap. With
    // all three, y ends at 254 and the card is 174 + 254 - 44 = 384 high; with none it is 174.
    float y = 44;
    for (const char* name : {"btn_3", "btn_2", "btn_1"})
      if (const auto button = card_->child(name); button->visible()) button->setPosition(button->position().x, std::exchange(y, y + step));
    card_->setSize({card_->size().w, about + y - 44});
    card_->child("about")->setPosition(card_->size().w / 2, card_->size().h);
    constexpr float rim = 20, corner = 36;
    const float at = window_->toLocal(row.worldCentre()).y, half = card_->size().h / 2;
    // In a window 800 high a card of 384 has its middle between 212 and 588. A row at 700 puts it
    // at 588. std::clamp needs the lower bound not to exceed the upper, so the card may be at most
    // 40 less than the window's height.
    const float middle = std::clamp(at, rim + half, window_->size().h - rim - half);
    card_->setPosition(card_->position().x, middle);
    const auto tail = card_->child("tail");
    // The tail still points at the row though the card was held back: 700 - 588 + 192 = 304 from
    // the card's bottom, kept 36 away from either corner.
    tail->setPosition(tail->position().x, std::clamp(at - middle + half, corner, 2 * half - corner));
    // Last, since it compares the boxes of the card in its final size and place. closeCard()
    // brings the motto back.
    motto_->setVisible(!card_->worldBox().meets(motto_->worldBox()));  // else its rim looks out
  }
  void closeCard() {
    card_->setVisible(false);
    motto_->setVisible(true);
    // May be called with no card open: shown_ is then 0, no member is found, and no row is
    // touched. The same holds for a member who has left the list meanwhile.
    if (const auto member = memberOf(std::exchange(shown_, 0)); member != members_.end()) markRow(*member, false);
  }
  void markRow(const LeagueMember& member, bool chosen) {
    // The row may not have been filled yet or may be gone; then there is nothing to dress, and
    // drawRoster() will do it plainly.
    if (const auto row = panel_->child("list")->seek("member_" + std::to_string(member.info().account_id()))) dress(*row, member, chosen);
  }
  void offer(const char* name, bool there, bool possible, const char* why, std::function<void()> what) {
    const auto button = card_->child<Button>(name);
    button->setVisible(there);
    gray(*button, !possible, true);
    // The handler is set in both cases, so that a grey button explains itself instead of staying
    // silent.
    button->onTouch(app.commClickHandler([possible, why, what = std::move(what)] { possible ? what() : helper::pop::message(LANG(why)); }));
  }

  // The position so many steps further down the ladder; 0: there is none.
  int beside(int64_t pos_index, int step) const {
    // Takes a rank but gives a pos_id, which is what the server is sent. The rank must match
    // exactly: from the lowest one a step of 1 finds nothing and gives 0.
    const auto found = std::ranges::find(ladder_, pos_index + step, &LeaguePositionInfo::pos_index);
    return found == ladder_.end() ? 0 : found->pos_id();
  }
  // Only to where his card has promised: the ladder may have changed since.
  void move(int64_t id, int step, int to) {
    // Both lists are looked up anew. If the member has gone, or the step from his present rank no
    // longer leads to the promised position, nothing is sent and the list is refreshed.
    const auto member = memberOf(id);
    if (member == members_.end() || !to || beside(member->member().pos_index(), step) != to) {
      helper::pop::message(LANG("COMMENCE_GRADE_CHANGE_FAIL"));
      return void(app.net.send<LEAGUE_GET_MEMBER_LIST>());
    }
    if (!answer<LEAGUE_CHANGE_POS>(id, to)) return;  // it says so of the one before
    const auto position = std::ranges::find(ladder_, to, &LeaguePositionInfo::pos_id);
    // The words are made now, from the lists as they are, but shown only when the answer to
    // LEAGUE_CHANGE_POS arrives. position can't be end() here, as beside() has just found it in
    // ladder_.
    told_ = LANG(step < 0 ? "COMMERCE_MEMBER_SZ_SUCCESS" : "COMMERCE_MEMBER_JZ_SUCCESS",
                 {{"name", withoutTags(member->info().name())}, {"text", withoutTags(position->pos_name())}});
  }

  // Static, with its own copies of id and name, so the question that is opened needs nothing from
  // this window when it is answered.
  static void expel(int64_t id, const std::string& name) {
    const auto send = [id] { app.net.send<LEAGUE_KICK>([=](auto& request) { request.set_id(id); }); };
    // If the player isn't to be asked, the request goes out at once.
    if (!GoldConfirm::asks) return send();
    helper::pop::goldconfirm({.title = LANG("COMMERCE_MEMBER_ZHUCHU"),
                              .text = LANG("COMMERCE_MEMBER_ZHUCHU_TEXT", {{"text", withoutTags(name)}}),
                              .sure = LANG("GOLD_CONFIRM_BTN2_NAME"),
                              .func = send,
                              .hide = true});
  }

  // ---- What has happened, and who knocks ----
  void drawLog(const LeagueLogList& log) {
    const auto list = panel_->child<List>("list_log");
    // The log is captured by value: it isn't kept in a field, and rows are still being filled
    // after this method has returned.
    helper::component::fillInTurn(*list, size_t(log.list_size()), 0.01f, [log](Node& row, size_t i) {
      const auto& entry = log.list(int(i));
      row.child("bg")->setVisible(i % 2 == 0);
      setRich(*row.child<Label>("time"), LANG("COMMERCE_EVENT_TIME", {{"text", helper::time::intToDateDot(entry.log_time())}}));
      setRich(*row.child<Label>("msg"), entry.msg());
    });
  }

  // The command decides what the pair means: a member and his new position for LEAGUE_CHANGE_POS,
  // an applicant and the mark for all when approving. The result tells move() whether the request
  // went out.
  template <GameCmd C>
  static bool answer(int64_t id, int value) {
    return app.net.send<C>([=](Base_pb::Int64IDValue& request) {
      request.set_id(id);
      request.set_value(value);
    });
  }
  void drawApplies(const LeagueApplyList& applies, size_t most) {
    // When the list is pulled, applies is apply_list_ itself; a protobuf message assigned to
    // itself stays as it is. The rows read the field later, so it has to be set before they are
    // filled.
    apply_list_ = applies;
    applies_shown_ = std::min(most, size_t(applies.list_size()));
    const auto bar = panel_->child("apply_bar");
    const bool nobody = !applies.list_size();
    bar->child("nobody")->setVisible(nobody);
    const auto all = bar->child<Button>("btn_all");
    setTone(*all, nobody ? "off" : "go");
    all->setTouchable(!nobody);
    helper::component::fillInTurn(*applies_, applies_shown_, 0.2f, [this](Node& row, size_t i) {
      const LeagueApply& apply = apply_list_.list(int(i));
      const auto write = [&](const char* place, const char* key, const std::string& text) { setRich(*row.child<Label>(place), LANG(key, {{"text", text}})); };
      write("name", "COMMERCE_MEMBERLIST_TEXT", withoutTags(apply.name()));
      write("level", "COMMERCE_MEMBERLIST_GRADE_TEXT", std::to_string(apply.level()));
      write("fans", "COMMERCE_MEMBERLIST_TEXT", grouped(apply.fans()));
      write("fame", "COMMERCE_MEMBERLIST_TEXT", grouped(apply.fame()));
      // The id is copied, since apply refers into apply_list_, which the next answer replaces.
      row.child("btn_yes")->onTouch(app.commClickHandler([id = apply.account_id()] { answer<LEAGUE_APPROVE_APPLY>(id, 0); }));
      row.child("btn_no")->onTouch(app.commClickHandler([id = apply.account_id()] { answer<LEAGUE_REFUSE_APPLY>(id, 0); }));
    });
  }

  // ---- What it stands for ----
  void wireNews() {
    news_->child("btn_quit")->onTouch(app.commClickHandler([] { doors::leaveLeague(Farewell::quit); }));
    // Works in two steps. What league_ and the own entry can rule out is said at once; the number
    // of members needs a fresh list, so wants_vote_ is set and take() goes on from there.
    news_->child("btn_tanhe")->onTouch(app.commClickHandler([this] {
      const auto& mine = global->commerce.getMyMemberInfo();
      if (!mine) return;
      if (const char* why = keepsFromImpeaching(league_, mine->member())) return helper::pop::message(LANG(why));
      wants_vote_ = true;
      app.net.send<LEAGUE_GET_MEMBER_LIST>();
    }));
    news_->child("btn_modify")->onTouch(app.commClickHandler([this] {
      // Checked again at the tap, because the right may have been taken away since the button was
      // drawn.
      if (!mine() || mine()->modify_purpose() != 1) return helper::pop::message(LANG("COMMERCE_NEWS_NO_MODIGFY_TENET"));
      // The input takes the place of the label, and propose() swaps them back as soon as it is
      // closed.
      news_->child("txt_purpose")->setVisible(false);
      purpose_->setVisible(true);
      purpose_->setText(league_.purpose());
      purpose_->open();
    }));
    purpose_->onEvent([this](Edit& edit, Edit::Event event) {
      if (event == Edit::closed) propose(edit.text());
    });
  }
  void propose(const std::string& text) {
    purpose_->setVisible(false);
    const auto shown = news_->child<Label>("txt_purpose");
    shown->setVisible(true);
    // An unchanged text sends nothing. An emptied one goes on, and the default text is sent in its
    // place.
    if (!text.empty() && text == league_.purpose()) return;
    const std::string purpose = text.empty() ? LANG("COMMERCE_NEWS_TENET_DEFAULT") : text;
    setRich(*shown, LANG("COMMERCE_NEWS_TENET_TEXT", {{"text", withoutTags(purpose)}}));
    // Kept until the server has answered, so that askServer() can send it once more.
    proposed_ = purpose;
    propose();
  }
  void propose() {
    // If the request doesn't go out, the button stays and proposed_ waits for askServer().
    if (app.net.send<LEAGUE_MODIFY_PURPOSE>([this](auto& request) { request.set_key(proposed_); }))
      news_->child("btn_modify")->setVisible(false);  // the page is drawn anew with the answer: until then it would bring back the old text
  }

  // Fills two places from league_: the home beside the roster and the page of news. Hence it is
  // called whichever of them is open.
  void drawNews() {
    const auto& league = league_;
    const std::string purpose =
        league.purpose().empty() ? LANG("COMMERCE_NEWS_TENET_DEFAULT") : LANG("COMMERCE_NEWS_TENET_TEXT", {{"text", withoutTags(league.purpose())}});
    const auto home = panel_->child("home");
    // Before the first answer the id is 0 and the home stays hidden.
    home->setVisible(league.league_id());
    home->child<Label>("txt_name")->setText(league.name());
    home->child<Label>("txt_count")->setText(fmt::format("{}/{}", league.member_count(), league.member_max()));
    setRich(dynamic_cast<Label&>(*home->seek("txt_purpose")), purpose);
    // Pictures are chosen for levels 1 to 5 only: level 0 takes the first and level 7 the fifth.
    for (const auto& place : {home, news_})
      place->child<Sprite>("img_home")->setPicture("#garden_building/shanghui_" + std::to_string(std::clamp(league.level(), 1, 5)));
    news_->child<Label>("txt_name")->setText(league.name());
    news_->child<Label>("txt_id")->setText("ID:" + std::to_string(league.league_id()));
    setRich(*news_->child<Label>("txt_chair"), LANG("COMMERCE_NEWS_CHAIR_NAME", {{"text", withoutTags(league.head_name())}}));
    setRich(*news_->child<Label>("txt_level"), LANG("COMMERCE_NEWS_ID_TEXT") + " " + LANG("COMMERCE_NEWS_ID_NUM", {{"num", league.level()}}));
    const auto bar = news_->child<Bar>("bar_member");
    // 30 of 40 members give 75. Before the league's data has come the maximum is 0, and the check
    // avoids dividing by it.
    bar->setPercent(league.member_max() > 0 ? float(league.member_count()) * 100 / float(league.member_max()) : 0);
    setRich(*bar->child<Label>("txt_num"), LANG("COMMERCE_NEWS_MEMBER_PRECENT", {{"num1", league.member_count()}, {"num2", league.member_max()}}));
    setRich(*news_->child<Label>("txt_purpose"), purpose);
    news_->child("btn_modify")->setVisible(mine() && mine()->modify_purpose() == 1);
    // The chairman can neither quit nor impeach himself; his ways out are on the page of offices.
    for (const char* button : {"btn_quit", "btn_tanhe"}) news_->child(button)->setVisible(league.account_id() != global->player.account_id());
  }

  // Fields are initialised in the order of their declaration, so window_ has to stand before the
  // nodes found within it, and ladder_ before offices_, which is given it.
  Ref<Node> window_ = main_node->child("img_bg"), panel_ = window_->child("panel_member"), news_ = window_->child("panel_news");
  Ref<Node> card_ = window_->child("member_card"), motto_ = panel_->child("home/motto"), manage_ = window_->child("panel_manage"),
            impeach_ = window_->child("panel_impeach");
  Ref<List> applies_ = panel_->child<List>("list_apply");
  Ref<Edit> purpose_ = news_->child<Edit>("purpose");
  LeagueInfo league_;
  std::vector<LeagueMember> members_;  // the player himself first
  // In order of rank, the highest first, as hold() sorts it.
  Offices::Ladder ladder_;
  Offices offices_{*manage_, ladder_};
  Impeachment vote_{*impeach_};
  LeagueApplyList apply_list_;
  size_t applies_shown_ = 0;  // also those that are still to come
  // An account id, or 0 when no card is open.
  int64_t shown_ = 0;         // whose card is open
  std::string told_;          // what a change of position says when it has worked
  std::string proposed_;      // the purpose that the server hasn't answered yet
  int now_panel_ = members, now_page_ = roster;
  bool wants_vote_ = false;  // the next list says whether they are enough, unless the page of news is drawn anew before
};

}  // namespace

WINDOW(doors::league, Commerce);
