// The player's friends: who they are, who wants to be one, whom one could meet, what they need and what they have sent.
#include "app/net/commands/friend.h"

#include <algorithm>

#include "app/app.h"
#include "app/comm/markup.h"
#include "app/component/countdown.h"
#include "app/component/even_lines.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/component/tone.h"
#include "app/config/lang.h"
#include "app/config/prices.h"
#include "app/csv/csv.h"
#include "app/csv/tables/help_rewards.h"
#include "app/csv/tables/item.h"
#include "app/global/comm.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/global/red.h"
#include "app/global/zonebuild.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/component.h"
#include "app/helper/icons.h"
#include "app/helper/links.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/helper/rewards.h"
#include "app/helper/time.h"
#include "app/module/friend/player_row.h"
#include "app/net/commands/player.h"
#include "stage/bars.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::FriendApplyInfoList, LogicMsg_pb::FriendAssistInfo, LogicMsg_pb::FriendAssistInfoList, LogicMsg_pb::FriendInfo, LogicMsg_pb::FriendInfoList,
    LogicMsg_pb::PlayerSimpleInfo, LogicMsg_pb::PlayerSimpleInfoList;

namespace {

// The numbers matter beyond this list: they are part of the buttons' names, pick the red dots and
// are the index of the texts for empty pages. No tab is 0, so 0 can stand for none.
enum Tab { VISIT = 1, ADD = 2, AGREEN = 3, REQUEST = 4, GIFT = 5 };
constexpr int tabs = 5;
constexpr int64_t new_faces_after = 600;  // seconds

// Asks before a friend is removed. The button only sends the wish, and the answer decides: success
// closes the window, failure leaves it open with a message.
class FriendDelete final : public PopupLayer {
 public:
  FriendDelete(int64_t id, const std::string& name) : PopupLayer("friend/FriendDelete", {.mask_closable = true, .pop_layer = 2}) {
    setEven(*main_node->child<Label>("bg/txt"), LANG("FRIEND_DELETE_TXT", {{"name", withoutTags(name)}}));
    main_node->child("bg/btn")->onTouch(app.commClickHandler([id] { app.net.send<FRIEND_DELETE>([=](auto& wish) { wish.set_id(id); }); }));
    helper::action::panelComeIn(*main_node);
    listen<FRIEND_DELETE>(
        [this](const auto&) {
          helper::pop::message(LANG("FRIEND_DELETE_SUCCESS"));
          // Just the requests for help are asked for here. The window of friends hears the same
          // answer and asks for the friends itself.
          app.net.send<FRIEND_ASSIST_LIST>();
          removePopSelf();
        },
        [] { helper::pop::message(LANG("FRIEND_DELETE_FAILED")); }, quietly);
  }
};

// Four lists from the server are kept here, and fill() turns the one for now_panel_ into rows. A
// tap in a row sends a command; its answer mostly asks for the list again, which comes in through
// a listener and draws the page anew. The tabs of friends and of gifts both read friends_, so one
// answer serves the two.
class Friend final : public PopupLayer {
 public:
  explicit Friend(int recommend) : PopupLayer("friend/Friend", {.mask_closable = true}), recommend_(recommend != 0) {
    setName("Friend Layer");
    for (int number = 1; number <= tabs; ++number)
      tab(number)->onTouch(app.tintClickHandler(
          [this, number] {
            // Has to be set first, as fill() goes by it for the list, the rows and the counts.
            now_panel_ = number;
            fill();
          },
          ClientApp::each_tap));
    bg_->child("btn_ref")->onTouch(app.commClickHandler([this] {
      // As 0 is no tab, fill() finds that filled_ differs from now_panel_ and throws the old rows
      // away.
      filled_ = 0;  // other people are another list
      app.net.send<FRIEND_RANDOM_REFRESH>();
    }));
    helper::action::panelComeIn(*main_node);
    hearLists();
    hearGifts();
    hearRequests();
  }

 private:
  // The first three lists are the ones known() counts before it may change the tab. The requests
  // for help aren't counted.
  void askServer() override {
    askFriends();
    app.net.send<FRIEND_RANDOM_REFRESH>();
    app.net.send<FRIEND_APPLY_LIST>();
    app.net.send<FRIEND_ASSIST_LIST>();
  }
  void onEnter() override {
    showRed();
    paintTabs();
  }
  // Static, so that listeners which don't hold the window can call it too.
  static void askFriends() {
    app.net.send<FRIEND_LIST>([](auto& wish) { wish.set_value(0); });
  }

  // ---- What the server says ----
  void hearLists() {
    listen<FRIEND_LIST>([this](const FriendInfoList& list) {
      friends_ = list;
      // Gifts are picked out of the friends, so either tab is drawn again by this answer.
      known(VISIT, GIFT);
    });
    listen<FRIEND_RANDOM_REFRESH>([this](const PlayerSimpleInfoList& list) {
      faces_ = list;
      known(ADD);
    });
    listen<FRIEND_APPLY_LIST>([this](const FriendApplyInfoList& list) {
      applies_ = list;
      known(AGREEN);
    });
    // The person who was asked is taken out of faces_ right here, without a new list from the
    // server, so the other faces keep their places. If none is left, the page for "nobody" appears
    // through fill().
    listen<FRIEND_APPLY>(
        [this](const LogicMsg_pb::FriendAdd& asked) {
          helper::pop::message(LANG("FRIEND_ADD_SUCCESS"));
          auto& faces = *faces_.mutable_list();
          faces.erase(std::remove_if(faces.begin(), faces.end(), [&](const auto& one) { return one.account_id() == asked.id(); }), faces.end());
          if (now_panel_ == ADD) fill();
        },
        [] { helper::pop::message(LANG("FRIEND_ADD_FAILED")); }, quietly);
    // Only a yes, value 1, makes a new friend and needs the list of friends again. The
    // applications and the faces are asked for after a no as well.
    listen<FRIEND_APPLY_APPROVE>([](const auto& answered) {
      if (answered.value() == 1) {
        helper::pop::message(LANG("FRIEND_AGREEN_SUCCESS"));
        askFriends();
      }
      app.net.send<FRIEND_APPLY_LIST>();
      app.net.send<FRIEND_RANDOM_REFRESH>();
    });
    listen<FRIEND_APPLY_NOTIFY>([](const auto&) { app.net.send<FRIEND_APPLY_LIST>(); });
    listen<FRIEND_LIST_CHANGE_NOTIFY>([this](const auto&) {
      showRed();
      askFriends();
      app.net.send<FRIEND_APPLY_LIST>();
    });
    listen<FRIEND_DELETE>([](const auto&) { askFriends(); }, quietly);
    // Renews the red dots and the counts but not the rows. That is why the handlers in the rows
    // read the flags again when they are tapped.
    listen<PLAYER_FLAG_CHANGE_NOTIFY>([this](const auto&) {
      showRed();
      showCounts();
    });
    // The garden has to be stored before the journey starts, as the link carries just the account
    // id.
    listen<FRIEND_GARDEN_INFO>([this](const LogicMsg_pb::FriendGradenInfo& garden) {
      global->zonebuild.setFriendInfor(garden);
      removePopSelf();
      helper::links::toLoading({.company = false, .friend_id = garden.simple_info().account_id()});
    });
  }
  void hearGifts() {
    // Nothing is changed in the row itself: the new list of friends says that the gift has been
    // sent.
    listen<FRIEND_GIFT_SEND>([](const auto&) { askFriends(); });
    listen<FRIEND_GIFT_RECV>([](const ConfigMsg_pb::MissionRewardList& rewards) {
      askFriends();
      helper::logic::flyRewards(rewards);
    });
  }
  // Requests change one by one through the two notices below, besides coming as a whole list. The
  // page is drawn again just while its tab is open, as fill() reads requests_ anyway when the tab
  // is chosen.
  void hearRequests() {
    listen<FRIEND_ASSIST_LIST>([this](const FriendAssistInfoList& list) {
      requests_ = list;
      if (now_panel_ == REQUEST) fill();
    });
    listen<FRIEND_ASSIST_GIVE>([](const FriendAssistInfoList& given) {
      app.net.send<FRIEND_ASSIST_LIST>();
      helper::logic::flyRewards(given.rewards());
    });
    listen<FRIEND_ASSIST_CHANGE_NOTIFY>([this](const FriendAssistInfoList& changed) {
      for (const auto& one : changed.list()) {
        // A request whose id is known is overwritten in its place, another is added at the end.
        // The search starts anew for each one, because adding may move the entries.
        const auto there = std::ranges::find(*requests_.mutable_list(), one.id(), &FriendAssistInfo::id);
        (there == requests_.list().end() ? *requests_.add_list() : *there) = one;
      }
      if (now_panel_ == REQUEST) fill();
    });
    listen<FRIEND_ASSIST_REMOVE_NOTIFY>([this](const auto& gone) {
      auto& list = *requests_.mutable_list();
      list.erase(std::remove_if(list.begin(), list.end(), [&](const auto& one) { return one.id() == gone.id(); }), list.end());
      if (now_panel_ == REQUEST) fill();
    });
  }

  // Once all have come, whoever has no friends sees whom he could meet, unless he looks at something else by then.
  void known(int tab, int other_tab = 0) {
    // Without a second tab, other_tab is 0 and matches nothing.
    if (now_panel_ == tab || now_panel_ == other_tab) fill();
    // The change of tab is considered at the third answer and at no other, so later refreshes
    // don't pull the player away. With friends in the list it happens just if the window was
    // opened with a number other than 0.
    if (++answers_ != 3 || now_panel_ != VISIT || !(recommend_ || friends_.list().empty())) return;
    now_panel_ = ADD;
    fill();
  }

  // ---- Tabs ----
  Ref<Button> tab(int number) { return bg_->child<Button>((number <= ADD ? "tab" : "btn") + std::to_string(number)); }
  // Presses the button of the present tab and lets go of the rest.
  void paintTabs() {
    for (int number = 1; number <= tabs; ++number) {
      const bool on = number == now_panel_;
      tab(number)->setPressed(on);
      // Only the first two have a label whose colour and outline change with the tab.
      if (number > ADD) continue;
      const auto name = tab(number)->child<Label>("des");
      name->setOutline(on ? Outline{} : Outline{{122, 71, 24}, 2.5f});
      setRich(*name, LANG("FRIEND_TAB_", number, {{"color", on ? "bb" : "w"}}));
    }
  }
  // The dots count from 1 and start at the third tab, so tabs 3, 4 and 5 ask for red types 1, 2
  // and 3.
  void showRed() {
    for (int number = AGREEN; number <= GIFT; ++number)
      global->red.checkRed(tab(number).get(), RedTypes::Friend, {.red_type = number - 2}, {.offset = {-8, -12}, .corner = 2});
  }

  // ---- The page that is shown ----
  void fill() {
    paintTabs();
    showCounts();
    bg_->child("btn_ref")->setVisible(now_panel_ == ADD);
    // Friends and gifts share list1, faces and applications share list2, and requests have list3
    // for their cards.
    const Ref<List> list = panel_->child<List>(now_panel_ == VISIT || now_panel_ == GIFT ? "list1" : now_panel_ == REQUEST ? "list3" : "list2");
    for (const char* name : {"list1", "list2", "list3"}) panel_->child(name)->setVisible(panel_->child(name) == list);
    // On the same tab the rows stay and are filled again. After a change they go, because two tabs
    // may share a list: from friends to gifts, filled_ is 1 and now_panel_ is 5, and list1 still
    // holds friends.
    if (std::exchange(filled_, now_panel_) != now_panel_) list->removeItems();
    // Each entry is a function that draws one row from its own copy of the data, so the lists may
    // be replaced while rows are still to come.
    rows_.clear();
    switch (now_panel_) {
      case VISIT:
        for (const auto& one : friends_.list()) rows_.push_back([this, one](Node& row) { showFriend(row, one); });
        break;
      case ADD:
        for (const auto& one : faces_.list()) rows_.push_back([this, one](Node& row) { showFace(row, one); });
        break;
      case AGREEN:
        for (const auto& one : applies_.list()) rows_.push_back([this, one](Node& row) { showApply(row, one.info()); });
        break;
      case REQUEST:
        for (const auto& one : requests_.list()) rows_.push_back([this, one](Node& row) { showRequest(row, one); });
        break;
      default:
        // Of all friends, just those with gift_recv at 1 get a row here.
        for (const auto& one : friends_.list())
          if (one.gift_recv() == 1) rows_.push_back([this, one](Node& row) { showGift(row, one); });
    }
    // Takes a copy of rows_, as the rows appear 0.02 seconds apart and the next fill() clears the
    // member.
    helper::component::fillInTurn(*list, rows_.size(), 0.02f, [rows = rows_](Node& row, size_t i) { rows[i](row); });
    // Comes last, since it goes by whether rows_ is empty.
    showEmpty();
  }

  void showCounts() {
    const auto& player = global->player;
    // The number of friends is hidden while there are none, but the number of gifts shows even on
    // an empty page.
    const bool counts = (now_panel_ == VISIT && friends_.list_size()) || now_panel_ == GIFT;
    panel_->child("txt_bg")->setVisible(counts);
    // Counted in int64_t, so that the difference is signed whatever type the flag has. With 3
    // taken, the label says gifts_taken - 3.
    const int64_t left = prices::gifts_taken - int64_t(player.flag_friend_gift_recv());
    setRich(*panel_->child<Label>("txt_bg/txt"), now_panel_ == GIFT ? LANG("GIFT_GET_NUM", {{"num1", left}, {"num2", prices::gifts_taken}})
                                                                    : LANG("FRIEND_NUM", {{"num1", friends_.list_size()}, {"num2", friends_.friend_max()}}));
    panel_->child("num_bg")->setVisible(now_panel_ == VISIT);
    panel_->child<Label>("num_bg/num")->setText(std::to_string(player.flag_friend_gift_left()));
    panel_->child("top_tip")->setVisible(now_panel_ == REQUEST);
    setRich(*panel_->child<Label>("top_tip/tip"),
            LANG("FRIEND_AID_TODAY_TIME", {{"num", int64_t(player.flag_friend_assist_give_max()) - player.flag_friend_assist_give_times()}}));
  }

  // Once a second at most: there may be nobody new for a long time.
  void askForFaces() {
    // Drops the request that is still waiting, so several calls within a second end in one.
    unschedule(asking_);
    asking_ = after(1, [] { app.net.send<FRIEND_RANDOM_REFRESH>(); });
  }

  // Tells two kinds of empty page apart: without faces there are three lines and a clock to the
  // next ones, while the other tabs show a figure and a text.
  void showEmpty() {
    const bool no_faces = now_panel_ == ADD && rows_.empty();
    for (const char* name : {"txt1", "txt2", "txt3"}) panel_->child(name)->setVisible(no_faces);
    // The clock runs to 600 seconds after the last refresh: one at 1000 gives 1600. When it ends,
    // new faces are asked for. If there are still none, the answer leads back here through fill().
    if (no_faces)
      countdown(*panel_->child<Label>("txt3"), global->player.flag_last_friend_refresh() + new_faces_after,
                {.ended = [this] { askForFaces(); },
                 .say =
                     [](int64_t left) {
                       return LANG("FRIEND_TUI_TXT3", {{"tag", 999991}, {"time", helper::time::intToCountDown(left, {.color = "bb", .brief = true})}});
                     }});
    // The index is the tab's number. Entry 0 belongs to no tab, and entry 2 is left blank because
    // an empty page of faces is handled above.
    constexpr std::pair<const char*, const char*> nothing[] = {
        {}, {"FRIEND_NOT_HAVE", "messenger"}, {}, {"FRIEND_NO_INFO", "postman"}, {"FRIEND_NO_AID", "intern"}, {"FRIEND_NO_GIFT", "shopkeeper"}};
    const bool empty = rows_.empty() && !no_faces;
    panel_->child("no_friend")->setVisible(empty);
    panel_->child("tips")->setVisible(empty);
    if (empty) {
      const auto [text, who] = nothing[now_panel_];
      panel_->child<Label>("tips/txt")->setText(LANG(text));
      // The page may be filled many times while empty, so the former figure goes before a new one
      // is added.
      panel_->child("no_friend/who")->clear();
      helper::armature::createHalf(who, *panel_->child("no_friend/who"))->play(0);
    }
    panel_->child("last_day")->setVisible(now_panel_ == GIFT && !rows_.empty());
  }

  // ---- Rows ----
  void showFriend(Node& row, const FriendInfo& one) {
    const auto& player = global->player;
    const bool sent = one.gift_send() != 0;
    // Three pictures: already sent, may be sent, and none left for today's count in the flag.
    const auto give = showPlayer(row, one.info(), sent ? "song_liwu03" : player.flag_friend_gift_left() > 0 ? "song_liwu" : "song_liwu02");
    const int64_t id = one.info().account_id();
    // The button is dead only when this friend has had his gift. With no gifts left it can still
    // be tapped, so that the message can say why nothing is sent.
    give->setTouchable(!sent);
    give->onTouch(app.commClickHandler([id] {
      // Read at the tap and not when the row was drawn, as gifts to other friends lower the number
      // meanwhile.
      if (global->player.flag_friend_gift_left() <= 0) return helper::pop::message(LANG("FRIEND_GIFT_SEND_TIMES_OVER"));
      app.net.send<FRIEND_GIFT_SEND>([=](auto& wish) { wish.set_id(id); });
    }));
    const auto part = row.child("f_panel/delete");
    part->setVisible(true);
    // Takes the id and name by value: the list of friends may be replaced before the tap.
    part->onTouch(app.commClickHandler([id, name = one.info().name()] { popUp<FriendDelete>(id, name); }));
    row.child("f_panel/visit")->setVisible(true);
    row.child("f_panel")->onTouch(app.commClickHandler([id] { app.net.send<FRIEND_GARDEN_INFO>([=](auto& wish) { wish.set_id(id); }); }));
  }

  void showFace(Node& row, const PlayerSimpleInfo& who) {
    // The row isn't touched here. The listener for FRIEND_APPLY removes the face once the server
    // has agreed.
    showPlayer(row, who, "btn_friend_2")->onTouch(app.commClickHandler([this, id = who.account_id()] {
      wish_.send<FRIEND_APPLY>([=](auto& wish) {
        wish.set_type(1);
        wish.set_id(id);
      });
    }));
  }

  void showApply(Node& row, const PlayerSimpleInfo& who) {
    // Serves both buttons: 1 accepts and 0 refuses, the same value that the listener reads from
    // the answer.
    const auto answer = [this, id = who.account_id()](int yes) {
      wish_.send<FRIEND_APPLY_APPROVE>([=](auto& wish) {
        wish.set_id(id);
        wish.set_value(yes);
      });
    };
    showPlayer(row, who, "btn_friend_3")->onTouch(app.commClickHandler([answer] { answer(1); }));
    row.child("f_panel/delete")->setVisible(true);
    row.child("f_panel/delete")->onTouch(app.commClickHandler([answer] { answer(0); }));
  }

  void showGift(Node& row, const FriendInfo& one) {
    // Asked twice, once for the picture and again at the tap, since other gifts may have been
    // taken in between.
    const auto left = [] { return global->player.flag_friend_gift_recv() < prices::gifts_taken; };
    showPlayer(row, one.info(), left() ? "liwu-lingqu" : "liwu-lingq02")->onTouch(app.commClickHandler([left, id = one.info().account_id()] {
      if (!left()) return helper::pop::message(LANG("FRIEND_GIFT_GET_TIMES_OVER"));
      app.net.send<FRIEND_GIFT_RECV>([=](auto& wish) { wish.set_id(id); });
    }));
    const int64_t wait = one.gift_expire() - global->comm.server_time;
    // When the gift runs out, the friends are asked for again, and the row goes if the gift is no
    // longer among them. A gift already past its time sets no timer, or each answer that still
    // holds it would lead to the next question at once.
    if (wait > 0) row.after(float(wait), [] { askFriends(); });
  }

  // ---- What friends need ----
  void showRequest(Node& card, const FriendAssistInfo& wanted) {
    card.setName("request_" + std::to_string(wanted.id()));
    const auto icon = helper::component::createItemIcon(wanted.item_id(), {.tip = true});
    icon->setPosition(60, 138);
    icon->setScale(0.86f);
    card.add(icon);
    // An item that isn't in the table gets quality 0 and an empty name, and the card is still
    // drawn.
    const auto item = csv::item(wanted.item_id());
    card.child<Label>("name_bg/name")->setText(wanted.name());
    setRich(*card.child<Label>("name_bg/lv"), "<g>Lv" + std::to_string(wanted.lv()));
    setRich(*card.child<Label>("bg/name"), helper::logic::getQualityRichTag(item ? int(item->quality) : 0, true) + std::string(item ? item->name : ""));
    // With 3 of 12 the bar stands at 25. When nothing is wanted it stays at 0, which avoids a
    // division by zero.
    card.child<Bar>("bg/progress_bg/progress")->setPercent(wanted.item_num() > 0 ? float(wanted.cur_num()) * 100 / float(wanted.item_num()) : 0);
    card.child<Label>("bg/progress_bg/percent")->setText(fmt::format("{}/{}", wanted.cur_num(), wanted.item_num()));
    countdown(*card.child<Label>("bg/time_bg/time"), wanted.expire_time(),
              {.say = [](int64_t left) { return "<*99996>" + helper::time::intToCountDown(left); }});
    if (const auto thanks = csv::help_rewards(1)) helper::logic::addRewardLeft(*card.child("bg/reward_panel"), csv::pairs(thanks->str_type, thanks->str_count));
    const auto button = card.child<Button>("bg/btn");
    const int64_t have = global->item.getItemNum(wanted.item_id());
    // "off" once help has been given, "go" if the player has the item, "calm" if not. All three
    // stay tappable here, and help() gives the reasons.
    setTone(*button, wanted.is_assisted() ? "off" : have > 0 ? "go" : "calm");
    setRich(*button->child<Label>("have"), LANG("FRIEND_AID_BTN_HAVE", {{"num", have}}));
    button->label().setPosition(button->centre() + Point{0, 12});
    button->onTouch(app.commClickHandler([this, wanted] { help(wanted); }));
  }

  // Tests the reasons against helping in turn and names just the first that holds: no times left,
  // already helped, too late. The time is tested again because the card may have been open past
  // expire_time.
  void help(const FriendAssistInfo& wanted) {
    const auto& player = global->player;
    if (player.flag_friend_assist_give_times() >= player.flag_friend_assist_give_max()) return helper::pop::message(LANG("FRIEND_AID_TIMES_OVER"));
    if (wanted.is_assisted()) return helper::pop::message(LANG("NPC_FRIEND_AID_HACVED_AID"));
    if (wanted.expire_time() <= global->comm.server_time) return helper::pop::message(LANG("FRIEND_AID_TIME_OVER"));
    // The order is fixed, first the id of the request and then the item. Both are copied, so the
    // function doesn't depend on the card.
    const auto fill = [id = wanted.id(), item = wanted.item_id()](auto& wish) {
      wish.add_array(id);
      wish.add_array(item);
    };
    // The window may be closed by the time spend() calls this, so it is held weakly. While it is
    // open the command goes through its hold_, otherwise it is sent directly, and the help isn't
    // lost.
    const auto send = [window = Weak<Friend>(this), fill] {
      const auto open = window.lock();
      open ? open->hold_.send<FRIEND_ASSIST_GIVE>(fill) : app.net.send<FRIEND_ASSIST_GIVE>(fill);
    };
    // One piece is given at a time. Whoever lacks it can come back to this window, opened with 0
    // and so without starting at new faces.
    spend({{wanted.item_id(), 1}}, send, {.lack = {.back = doors::friends.back(0), .pop_layer = 2}});
  }

  // panel_ is found through bg_ and has to be declared after it.
  Ref<Node> bg_ = main_node->child("bg"), panel_ = bg_->child("panel");
  Hold hold_{*this, {FRIEND_ASSIST_GIVE}, {.level = true}};
  Hold wish_{*this, {FRIEND_APPLY, FRIEND_APPLY_APPROVE}, {.coins = false, .spinner = true, .no_dim = true}};
  // This and the next two pair commands with the list they make out of date. The listeners ask for
  // that same list after each of these answers, so a new command that changes a list belongs in
  // both places.
  Hold stale_friends_{*this, {FRIEND_GIFT_SEND, FRIEND_GIFT_RECV, FRIEND_DELETE}, FRIEND_LIST};
  Hold stale_applies_{*this, {FRIEND_APPLY_APPROVE}, FRIEND_APPLY_LIST};
  Hold stale_requests_{*this, {FRIEND_ASSIST_GIVE}, FRIEND_ASSIST_LIST};
  FriendInfoList friends_;
  PlayerSimpleInfoList faces_;
  FriendApplyInfoList applies_;
  FriendAssistInfoList requests_;
  std::vector<std::function<void(Node&)>> rows_;
  // filled_ starts at 0, so the first fill() clears the list whatever the tab. asking_ is the
  // timer of askForFaces().
  int now_panel_ = VISIT, filled_ = 0, answers_ = 0, asking_ = 0;
  bool recommend_;
};

}  // namespace

WINDOW(doors::friends, Friend);
