// Who has how much of the market, as a list and as a pie, and the games that are on it.
#include <algorithm>
#include <numeric>

#include "app/app.h"
#include "app/comm/markup.h"
#include "app/component/countdown.h"
#include "app/component/rich_text.h"
#include "app/component/tabs.h"
#include "app/config/lang.h"
#include "app/csv/tables/game_subject.h"
#include "app/csv/tables/game_type.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/pop.h"
#include "app/helper/time.h"
#include "app/module/rank/doors.h"
#include "app/module/rank/pie.h"
#include "app/net/commands/rank.h"
#include "app/system/node_ext.h"
#include "stage/list.h"
#include "stage/scene.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

// Shows the market shares as a table with a pie on one tab, and the games grouped by type on the
// other. refreshAll() asks for two answers at once: the table and pie need only the companies, but
// the types wait for both, because a game's row takes its company's name from the company list.
// Table, pie and arrows all work by place, counted from 1, on company_info_ and the angles_ made
// from it. A change notice or the end of the countdown starts the whole round again.
enum Tab { companies = 1, games = 2 };
constexpr Color color_list[] = {{43, 193, 254}, {44, 112, 255}, {78, 44, 255}, {242, 57, 236}, {242, 58, 94},
                                {219, 81, 32},  {35, 159, 47},  {98, 211, 41}, {251, 238, 46}, {252, 175, 47}};
constexpr float radius = 170, chosen_radius = 185, slides = 0.3f;
constexpr float middle = 298, right = 950, left = -310;
constexpr int full_marks = 100;

// Parts are hundredths of a percent, and needless zeros are dropped: 1234 gives 12.34%, 1200 gives
// 12%.
std::string percent(int parts) { return fmt::format("{:g}%", parts / 100.); }
bool isMe(int64_t account) { return account == global->player.account_id(); }

class MarketRankLayer final : public PopupLayer {
 public:
  MarketRankLayer() : PopupLayer("rank/MarkRankLayer", {.mask_closable = true}) {
    panel_->child("time_bg/rule")->onTouch(app.commClickHandler([] { helper::pop::rule({.title = LANG("RANK_DES_NAME"), .table = Rule::market}); }));
    back_->onTouch(app.commClickHandler([this] { showChart(false); }));
    chart_->child("arrow_1")->onTouch(app.commClickHandler([this] { select(now_percent_ - 1); }, ClientApp::each_tap));
    chart_->child("arrow_2")->onTouch(app.commClickHandler([this] { select(now_percent_ + 1); }, ClientApp::each_tap));
    helper::component::arrowListView(*list_);
    helper::action::panelComeIn(*main_node);
    // The two answers may come in either order. Each handler sets its own flag, and whichever
    // comes second draws the types.
    listen<RANK_COMPANY_LIST>([this](const RankCompanyInfoList& answer) {
      company_info_ = answer;
      is_company_ = true;
      freshList();
      if (is_game_) showTypes();
    });
    listen<RANK_GAME_RECORD_LIST>([this](const RankGameRecordAllList& answer) {
      game_info_ = answer;
      is_game_ = true;
      if (is_company_) showTypes();
    });
    listen<RANK_CHANGE_NOTIFY>([this](const auto&) { refreshAll(); }, quietly);
  }

 private:
  void onEnter() override {
    tabs_.select(companies);
    global->done("market.opened");
  }
  void onExit() override {
    // Hung on the running scene and not on this window, which is just leaving.
    if (Scene* scene = stage::running()) scene->after(0.01f, [] { global->guide.checkFunGuide(); });
  }
  void askServer() override { refreshAll(); }
  void refreshAll() {
    // Both flags fall together, so that a fresh answer is not paired with an old one from the
    // round before.
    is_company_ = is_game_ = false;
    app.net.send<RANK_COMPANY_LIST>();
    app.net.send<RANK_GAME_RECORD_LIST>();
  }
  void changeTab(int tab) {
    panel_->child("panel_1")->setVisible(tab == companies);
    panel_->child("panel_2")->setVisible(tab == games);
    // showChart() leaves the pie at 298 when it is shown and at -310 when it is not, so an x above
    // 0 tells that there is something to go back from.
    back_->setVisible(tab == companies && chart_->position().x > 0);
  }

  // ---- The companies ----
  void freshList() {
    // Builds the table anew, then the pie, and chooses the first place. The title row belongs to
    // the list as well, so a place stands at the item of the same number.
    list_->removeItems();
    const auto head = copy("rank_title");
    head->child("panel_click")->onTouch(app.commClickHandler([this] { showChart(true); }));
    list_->append(head);
    const auto& all = company_info_.list();
    std::vector<int> parts;
    for (const auto& company : all) parts.push_back(company.total_ratio());
    angles_ = pie::angles(parts);
    // A season has begun when somebody has a share. The pie also needs a second company: one
    // company alone gets the countdown, but the list is that of addNobody().
    const bool begun = std::ranges::any_of(parts, [](int part) { return part > 0; }), open = begun && all.size() > 1;
    if (begun)
      showTime();
    else
      countdown(*time_, 0, {.say = [](int64_t) { return LANG("RANK_NOT_SC"); }});
    showOpen(open);
    // Stays hidden unless the player's own company turns up in the loop below.
    own_->setVisible(false);
    if (!open) return addNobody();
    for (int i = 0; i < all.size(); ++i) {
      const bool mine = isMe(all[i].account_id());
      addCompany(i + 1, all[i].name(), percent(all[i].total_ratio()), mine);
      if (!mine) continue;
      fill(*own_, i + 1, all[i].name(), percent(all[i].total_ratio()), true);
      own_->setVisible(true);
    }
    circle_->clear();
    // A white disc of radius 193, added before the slices so that it lies beneath them; it shows a
    // rim of 8 even around the chosen slice of 185.
    const auto rim = make<Shape>();
    rim->addDisc({0, 0}, chosen_radius + 8, COLOR_WHITE);
    circle_->add(rim);
    for (int place = 1; place <= all.size(); ++place) drawCircle(place, radius);
    // select() first redraws the slice that was chosen before. An old place 8 would reach beyond
    // the angles of a new list of 5, so the choice is set to 1 beforehand.
    now_percent_ = 1;
    select(1);
  }
  Ref<Node> copy(std::string_view name) {
    const auto made = copyOf(*main_node->child(name));
    return made;
  }
  void addCompany(int place, const std::string& name, const std::string& part, bool mine) {
    const auto row = copy("rank_module");
    fill(*row, place, name, part, mine);
    list_->append(row);
  }
  // Fills a row of the table and the player's extra row alike. Even places get a ground for the
  // stripes, his own gets one at any place; a place below 1 shows no number, and an empty part
  // shows no share.
  static void fill(Node& row, int place, const std::string& name, const std::string& part, bool mine) {
    const bool medal = place >= 1 && place <= 3;
    row.child("img_rank")->setVisible(medal);
    if (medal) row.child<Sprite>("img_rank")->setPicture("#quality/rank_" + std::to_string(place));
    row.child("bg")->setVisible(mine || place % 2 == 0);
    if (mine) row.child<Sprite>("bg")->setPicture("#parts/row_me");
    const std::string ink = mine ? "<w>" : "<bb>";
    setRich(*row.child<Label>("rank_num"), medal || place < 1 ? "" : ink + std::to_string(place));
    setRich(*row.child<Label>("txt_name"), ink + withoutTags(name));
    setRich(*row.child<Label>("percent"), part.empty() ? "" : ink + part);
  }
  void showTime() {
    // When the count ends, both lists are asked for again a second later.
    countdown(*time_, company_info_.count_time(),
              {.ended = [this] { after(1, [this] { refreshAll(); }); },
               .say =
                   [](int64_t rest) {
                     return LANG("RANK_MARKET_TIME", {{"txt", helper::time::intToCountDown(rest, {.words = true, .color = "w"})}});
                   }});
  }

  // Nobody has sold anything yet.
  void addNobody() {
    addCompany(1, global->player.name(), "0%", true);
    // Place 0 and an empty share leave a row with nothing but the text.
    addCompany(0, LANG("RANK_DES_7"), "", false);
  }
  void showOpen(bool open) {
    panel_->child("panel_1/panel_m1/img_not_data")->setVisible(!open);
    chart_->child("market")->setVisible(open);
    for (const char* arrow : {"arrow_1", "arrow_2"}) chart_->child(arrow)->setVisible(open);
    chart_->child("data_not")->setVisible(!open);
  }

  // ---- The pie ----
  void showChart(bool on) {
    // The table and the pie change places: when the pie slides in to 298, the table leaves for
    // 950; on the way back the table takes 298 and the pie goes to -310.
    back_->setVisible(on);
    const auto list = panel_->child("panel_1/panel_m1");
    chart_->run(moveTo({on ? middle : left, chart_->position().y}, slides).ease(easeOut()));
    list->run(moveTo({on ? right : middle, list->position().y}, slides).ease(easeOut()));
  }
  void drawCircle(int place, float size) {
    const auto name = "pencil_" + std::to_string(place);
    while (const auto before = circle_->find(name)) before->remove();
    // A slice starts where those before it end: with angles of 200, 100 and 60, place 3 starts at
    // 300 and spans 60.
    const auto until = angles_.begin() + (place - 1);
    for (const auto& piece : pie::pieces(std::accumulate(angles_.begin(), until, 0), *until)) {
      // Ten colours serve any number of places; place 11 takes the first again.
      const auto shape = pie::draw(piece, size, color_list[size_t(place - 1) % std::size(color_list)]);
      shape->setName(name);
      circle_->add(shape);
    }
  }
  void select(int place) {
    const int count = company_info_.list_size();
    // An empty list would make the count 0, and the remainder below cannot be taken by 0.
    if (!count) return;
    // The old slice shrinks back before now_percent_ changes; the new one is then drawn last, so
    // that it lies over its neighbours.
    drawCircle(now_percent_, radius);
    // Goes round at both ends. Of 5 companies, place 6 gives (5 + 5) % 5 + 1 = 1, and place 0
    // gives (-1 + 5) % 5 + 1 = 5.
    now_percent_ = (place - 1 + count) % count + 1;
    drawCircle(now_percent_, chosen_radius);
    const RankCompanyInfo& company = company_info_.list(now_percent_ - 1);
    const auto about = chart_->child("market");
    setRich(*about->child<Label>("txt_name"), "<bb>" + withoutTags(company.name()));
    setRich(*about->child<Label>("txt_percent"), percent(company.total_ratio()));
    about->child<Sprite>("percent_bg")->setColor(color_list[size_t(now_percent_ - 1) % std::size(color_list)]);
    const auto types = about->child<List>("list_type");
    types->removeItems();
    // The function carries its own copy of the parts, so it does not depend on company_info_,
    // which the next answer replaces.
    types->fill(size_t(company.type_ratios().array_size()), [parts = company.type_ratios()](Node& row, size_t i) {
      const auto& part = parts.array(int(i));
      const auto type = csv::game_type(part.id());
      row.child("img_bg")->setVisible(i % 2 == 1);
      row.child<Sprite>("icon")->setPicture("#type/" + std::to_string(part.id()) + "_light");
      setRich(*row.child<Label>("type_name"), "<gg>" + std::string(type ? type->name : ""));
      setRich(*row.child<Label>("percent"), "<gg>" + percent(part.value()));
    });
  }

  // ---- The games, by type ----
  void showTypes() {
    const auto list = panel_->child<List>("panel_2/list");
    list->removeItems();
    // It pointed to a bar that has just been taken out of the list; expand() would otherwise look
    // for it there.
    last_click_ = nullptr;
    // Starts at 1 so that the widths below can be divided by it even when no type has a game.
    int most = 1;
    for (const auto& type : game_info_.list()) most = std::max(most, type.list_size());
    for (const auto& type : game_info_.list()) {
      const auto bar = copy("panel_md");
      const auto row = csv::game_type(type.type());
      // From half the width for no games to the full width for the type with the most: on a bar of
      // 400 with a most of 8, a type with 4 games gets 200 * 1.5 = 300.
      const float wide = bar->size().w / 2 * (1 + float(type.list_size()) / float(most));
      bar->child("bg")->setSize({wide, bar->child("bg")->size().h});
      setRich(*bar->child<Label>("type"), std::string(row ? row->name : "") + LANG("COLON"));
      setRich(*bar->child<Label>("num"), LANG("RANK_MARKET_NUM", {{"num", type.list_size()}}));
      bar->child("num")->setPosition(wide - 10, bar->child("num")->position().y);
      bar->setName("type_" + std::to_string(type.type()));
      // The handler belongs to the bar itself, so it holds a plain pointer; a counted one would
      // keep the bar alive for ever. The type is copied along.
      bar->onTouch(app.tintClickHandler([this, bar = bar.get(), type] { expand(*bar, type); }, ClientApp::each_tap));
      list->append(bar);
    }
  }
  void expand(Node& bar, const RankGameRecordList& type) {
    const auto list = panel_->child<List>("panel_2/list");
    // At most one type is open. Taking the pointer out first means that a second tap on the same
    // bar closes it and leaves none open.
    Node* before = std::exchange(last_click_, nullptr);
    if (before) {
      // The opened games always stand as the very next item after their bar.
      list->removeItem(size_t(list->indexOf(*before)) + 1);
      before->child<Sprite>("bg")->setPicture("#parts/column_calm");
    }
    if (before == &bar) return;
    last_click_ = &bar;
    bar.child<Sprite>("bg")->setPicture("#parts/column_price");
    const auto open = copy("list_bg");
    const auto rows = open->child<List>("list_game");
    constexpr float row_high = 46, rim = 10;
    // The height follows the number of games: three give 138 for the rows and 148 with the rim.
    // The size is set first, because centre() below is taken from it.
    const float high = row_high * float(type.list_size());
    open->setSize({open->size().w, high + rim});
    open->child("ground")->setSize(open->size());
    open->child("ground")->setPosition(open->centre());
    rows->setSize({rows->size().w, high});
    rows->setPosition(open->centre());
    open->child("arrow")->setPosition(open->child("arrow")->position().x, open->size().h);
    // The index is looked up only after the old block has gone. With bars at 0 and 2 and games
    // open at 1, removing them moves the second bar to 1, and its own games go to 2.
    list->insert(open, size_t(list->indexOf(bar)) + 1);
    // The rows are filled one after another, so the function keeps its own copy of the type.
    helper::component::fillInTurn(*rows, size_t(type.list_size()), 0.1f, [this, type](Node& row, size_t i) { showGame(row, type.list(int(i)), int(i) + 1); });
  }
  void showGame(Node& row, const RankGameRecord& game, int place) {
    const auto& all = company_info_.list();
    // A game whose company is not in the list keeps its row, with the company's name left blank.
    const auto company = std::ranges::find(all, game.account_id(), &RankCompanyInfo::account_id);
    const auto subject = csv::game_subject(game.subject());
    const bool mine = isMe(game.account_id());
    const std::string ink = mine ? "<w>" : "<bb>";
    row.child("bg")->setVisible(mine || place % 2 == 0);
    if (mine) row.child<Sprite>("bg")->setPicture("#parts/row_me");
    const auto text = [&](std::string_view name, const std::string& words) { setRich(*row.child<Label>(name), ink + words); };
    text("rank_num", std::to_string(place));
    text("name", withoutTags(game.name()));
    text("company_name", company == all.end() ? "" : withoutTags(company->name()));
    text("type_name", std::string(subject ? subject->name : ""));
    // A score of 100 is still shown as a number; only one above it gets the special words.
    text("mark", game.score() > full_marks ? LANG("RANK_BEST") : std::to_string(game.score()) + LANG("RANK_MARKT_MARK"));
  }

  // The later nodes are found through the earlier ones, and tabs_ needs panel_ as well, so the
  // order of declaration matters.
  Ref<Node> panel_ = main_node->child("panel"), chart_ = panel_->child("panel_1/panel_m2"), back_ = panel_->child("btn_back");
  Ref<Node> circle_ = chart_->child("market/panel_circle");
  Ref<List> list_ = panel_->child<List>("panel_1/panel_m1/list_rank");
  Ref<Node> own_ = panel_->child("panel_1/panel_m1/own");  // the player's row once more, below the list
  Ref<Label> time_ = panel_->child<Label>("time_bg/time");
  Tabs tabs_{*panel_, [this](int tab) { changeTab(tab); }, "btn_change_"};
  RankCompanyInfoList company_info_;
  RankGameRecordAllList game_info_;
  bool is_company_ = false, is_game_ = false;  // the answer has come since it was asked for
  std::vector<int> angles_;                    // of the slices, by place
  int now_percent_ = 1;                        // the place that the pie shows
  // Not counted: the list owns the bar, and the pointer must be cleared whenever the list is
  // emptied.
  Node* last_click_ = nullptr;                 // the type whose games are listed
};
WINDOW(doors::market, MarketRankLayer);

}  // namespace
