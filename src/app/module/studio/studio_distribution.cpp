// The team of a game: who leads each of the six parts of the work, where talent goes, how many copies; and the start.
#include <algorithm>

#include "app/app.h"
#include "app/comm/can_work.h"
#include "app/component/leads.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/config/limits.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/game_subject.h"
#include "app/csv/tables/game_type.h"
#include "app/csv/tables/new_hint.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/company.h"
#include "app/global/develop.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/global/tips.h"
#include "app/helper/action.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/module/studio/making.h"
#include "app/net/commands/develop.h"
#include "app/net/commands/studio.h"
#include "app/system/upward.h"
#include "stage/bars.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

// Collects the last choices before a game starts and takes them through a chain of requests. The
// plan comes in through the constructor; the copies are changed in plan_ itself, while leads and
// talent points live in leads_ until plan() or onChecked reads them. A start runs onBegin,
// onQuote, the price in spend, the challenge check and onChecked, each step waiting for the one
// before. finish() is the common way out: it tells the caller, through the plan's comback, whether
// a game has begun. Tips, hints and the line about absent staff only decorate the window.
constexpr int parts = Leads::parts;
// The last player level that still gets the tip: at 10 it shows, at 11 it doesn't.
constexpr int tip_level = 10;

class StudioDistribution final : public PopupLayer {
 public:
  // The fields at the end of the class are set before this body runs, so the lookups and leads_
  // are ready here. showHints() has to come before the guide check below, which looks for what it
  // left behind.
  explicit StudioDistribution(const Plan& plan)
      : PopupLayer("studio/StudioDistribution", {.mask_closable = true, .pop_layer = 4}), plan_(plan), company_no_(plan.studio) {
    setName("StudioDistribution");
    begin_->setName("StudioBeginYanFa");
    begin_->onTouch(app.commClickHandler([this] { onBegin(); }));
    window_->child<Label>("title")->setText(title());
    setRich(*window_->child<Label>("chose_develop_num"), LANG("STUDIO_WORK_CHOSE_GAME_NUM"));
    showHints();
    showAway();
    wireCopies();
    after(0.3f, [this] { developTip(); });
    // TalentHint exists only if showHints() found at least one hint, so without hints the guide
    // has nothing to point at and doesn't start.
    if (hasData<TalentHint>() && !global->guide.isGuideOver(FunGuideType::DevelopTip))
      after(0.2f, [] { global->guide.slg_startGuide(FunGuideType::DevelopTip); });
    helper::action::panelComeIn(*main_node);

    // The flag is cleared by the first answer, good or bad, and is tested before the body is read.
    // An answer that this window didn't ask for is dropped without a word.
    listenTo(DEVELOP_COST, [this](int, std::string_view body, int error) {
      DevelopCostResp answer;
      if (std::exchange(begins_, false) && readAnswer(answer, body, error)) onQuote(answer);
    });
    // Both callbacks let go of the touches that onQuote() held; without the second one a refused
    // check would leave the screen deaf.
    listen<DEVELOP_CHALLENGE_CHECK>([this](const auto& answer) { onChecked(answer); }, [] { helper::pop::holdTouches(false); });
    listen<COMPANY_SET_IN_CHARGE>([](const auto&) {});                      // a refusal is told
    listen<DEVELOP_START>([this](const auto&) { finish(true); }, quietly);  // the map tells of a refusal
    listen<DEVELOP_LIST>([this](const auto&) {                              // it may have begun as the link broke
      if (global->develop.getDevelop(company_no_)) finish(true);
    });
  }

 private:
  // Requests nothing. It only gives back the start button, which onChecked() turns off before the
  // game is sent.
  void askServer() override { begin_->setEnabled(true); }
  // The company must exist, as the result is dereferenced at once. start() may come here while the
  // window is still being built.
  const CompanyInfo& studio() const { return *global->company.getCompany(company_no_); }
  std::string title() const {
    // The scope may or may not be a platform's number; if platform_id::is() says no, the title
    // ends after the type.
    const std::string platform = platform_id::is(plan_.scope) ? " / " + LANG("STUDIO_WORK_GUI_NAME", int(plan_.scope)) + LANG("STUDIO_WORK_GUI_NAME_ADD") : "";
    return std::string(csv::game_subject(plan_.subject)->name) + " / " + std::string(csv::game_type(plan_.type)->name) + platform;
  }

  // What the player had chosen before he was sent away, else as the last time.
  Leads::Start start() const {
    Leads::Start now{.talent = int(global->player.flag_dev_point()), .points = plan_.points, .ids = plan_.leads, .find = whoComes};
    // Points and leads fall back separately, so a plan that brings only one of them keeps it. A
    // stored "10,20,30" becomes the points 10, 20 and 30 in that order, one for each part.
    if (now.points.empty())
      for (const auto point : helper::mystring::split(studio().dev_point_set(), ",")) now.points.push_back(std::atoi(std::string(point).c_str()));
    if (now.ids.empty()) now.ids.assign(studio().id_in_charges().array().begin(), studio().id_in_charges().array().end());
    return now;
  }
  // Gives an empty record for somebody who is unknown, cannot work or is walking about, so a
  // remembered id alone doesn't make a lead.
  static Record<EmployeeInfo> whoComes(int64_t id) {
    const auto& one = global->employee.getEmployee(id);
    return one && canWork(*one) && !global->employee.isWalking(id) ? one : Record<EmployeeInfo>();
  }
  // Parts count from 0 in the code but from 1 in the layout: at("row", 0) finds "row1".
  template <class T = Node>
  Ref<T> at(const char* name, int part) {
    return window_->child<T>(name + std::to_string(part + 1));
  }

  // ---- Who will be missed ----
  static int whereabouts(const EmployeeInfo& who) {
    // The value goes to LANG as the number behind STUDIO_WORK_AWAY_, so changing this order would
    // change which text is shown. The tests below also rank the states: somebody arrested is told
    // as arrested even if an event waits for him.
    enum { out, wishes, arrested, at_booth, travelling };  // wishes: for something, and a tap on him tells what
    if (who.is_arrested()) return arrested;
    if (who.is_in_stall()) return at_booth;
    if (who.is_in_travel()) return travelling;
    return who.event_id() > 0 ? wishes : out;
  }
  // One line has to do for several messages, so they are ranked: a single absentee by name and
  // reason, several as a number, then empty seats. With everybody present and no seat free the
  // label is emptied.
  void showAway() {
    if (!upward::isForceOver()) return;
    auto away = global->company.studioEmployee(company_no_);
    std::erase_if(away, [](const auto& one) { return canWork(*one); });
    // A 0 among the employee ids stands for a seat that nobody has.
    const auto free = std::ranges::count(studio().id_employees().array(), 0);
    std::string words;
    if (away.size() == 1)
      words = LANG("STUDIO_WORK_AWAY_", whereabouts(*away[0]), {{"name", csv::employee(EmployeeManager::kindOf(away[0]->employee_id()))->name}});
    else if (!away.empty())
      words = LANG("STUDIO_WORK_AWAY", {{"num", away.size()}});
    else if (free)
      words = LANG("STUDIO_WORK_FREE_SEATS", {{"num", free}});
    window_->child<Label>("away")->setText(words);
  }

  // ---- What the games before have taught ----
  void showHints() {
    // The smaller the hint, the stronger the praise: 1 gives three plus signs, 2 gives two, 3
    // gives one, and whatever lies above 3 gives a single minus. Zero or less means no hint for
    // that part.
    enum { three_plus = 1, two_plus, one_plus };
    // The shorter of the two counts is the limit, so a match with fewer hints than parts, or with
    // none, is fine.
    for (int part = 0; part < std::min(parts, plan_.match.attr_hints().array_size()); ++part) {
      const int hint = plan_.match.attr_hints().array(part);
      if (hint <= 0) continue;
      const bool plus = hint <= one_plus;
      const auto place = at("add_panel", part);
      for (int mark = 0; mark < (hint == three_plus ? 3 : hint == two_plus ? 2 : 1); ++mark) {
        const auto sign = make<Sprite>(plus ? "#parts/more" : "#parts/less");
        // Signs line up leftwards from the right edge: the first sits 14 from it, the second 38,
        // the third 62. Each starts at scale 0 and pops up 0.1 s after its neighbour.
        sign->setPosition({place->size().w - 14 - 24 * float(mark), place->size().h / 2});
        sign->setScale(0);
        sign->run(wait(0.4f + 0.1f * float(mark)).then(scaleTo(1, 0.2f).ease(backOut)));
        place->add(sign);
      }
      // One number tells both the part and the direction. With six parts, the third part gives 3
      // for a plus and 9 for a minus. Each hint overwrites the one before, so the guide gets the
      // last hinted part, and temp_name below names the same row.
      data<TalentHint>().is_add = plus ? part + 1 : part + 1 + parts;
      global->guide.temp_name = at("row", part)->name();
    }
  }

  // Which part such games need most. It comes another time while the secretary explains the points.
  void developTip() {
    const auto row = csv::new_hint(plan_.type, 0, 0);
    // All conditions are tested before tipsEnd() marks the tip as seen, so a return here doesn't
    // use it up.
    if (!row || !upward::isForceOver() || global->guide.isFunGuide() || global->player.level() > tip_level || global->tips.haveTips(plan_.type, 0)) return;
    showTip(*this, *row);
    global->tips.tipsEnd(plan_.type, 0);
  }

  // ---- Copies ----
  void wireCopies() {
    const bool open = global->player.level() >= csv::system_unlock(feature::copies)->lv;
    chooser_->setVisible(open);
    window_->child("chose_develop_num")->setVisible(open);
    chooser_->onTouch(app.commClickHandler([this] { fold(chooser_->child("panel")->visible()); }, ClientApp::each_tap));
    showCopies();
  }
  // True closes the list of copies, false opens it. Opening also lays an invisible catcher over
  // the window, so that a tap elsewhere closes the list.
  void fold(bool away) {
    chooser_->child("panel")->setVisible(!away);
    // Goes first in both directions, so there is at most one catcher. The field is emptied as the
    // panel is removed and holds no dead panel afterwards.
    if (aside_) std::exchange(aside_, {})->remove();
    if (!away) {  // a tap beside it folds it, too
      aside_ = make<Panel>();
      aside_->setSize(window_->size());
      aside_->setPosition(window_->centre());
      aside_->onTouch([this](Node&, const Touch& touch) {
        if (touch.phase == Touch::ended) fold(true);
      });
      window_->add(aside_, 10);
      // The chooser has to lie above the catcher at 10, or the catcher would cover its entries.
      chooser_->setZ(11);
    }
    chooser_->child("img")->setScale({1, away ? 1.f : -1.f});
  }
  // Draws the chosen number and offers all the others. It runs again after each choice, since the
  // texts and handlers of the entries depend on the current number.
  void showCopies() {
    chooser_->child<Label>("num")->setText(std::to_string(plan_.copies));
    int entry = 0;
    for (int copies = 1; copies <= limits::copies; ++copies) {
      if (copies == plan_.copies) continue;
      // Counts only the numbers offered, so no gap is left for the current one. With 2 chosen,
      // entry 1 offers 1 copy and entry 2 offers 3. The layout therefore needs one entry fewer
      // than limits::copies.
      const std::string number = std::to_string(++entry);
      const auto button = chooser_->child("panel/num_bg/panel_" + number);
      button->child<Label>("num_" + number)->setText(LANG("STUDIO_WORK_NUM_CHOSE_", copies));
      button->onTouch(app.commClickHandler(
          [this, copies] {
            plan_.copies = copies;
            fold(true);
            showCopies();
          },
          0));
    }
    const bool several = plan_.copies > 1;
    begin_->child("img")->setVisible(several);
    begin_->child("need")->setVisible(several);
    // The first copy takes no ITEM_GAME_COPY, only the further ones do: for 3 copies and 5 in
    // stock it reads "5/2".
    begin_->child<Label>("need")->setText(std::to_string(global->item.getItemNum(ITEM_GAME_COPY)) + "/" + std::to_string(plan_.copies - 1));
  }

  // ---- The start: a fresh quote, energy, coins, whoever wants to boast, and off it goes ----
  void onBegin() {
    hideTip(*this);
    begins_ = true;
    app.net.send<DEVELOP_COST>([this](auto& request) {
      request.set_company_no(company_no_);
      request.set_type(plan_.type);
      request.set_subject(plan_.subject);
      request.set_scope(plan_.scope);
    });
  }

  // Energy is checked before coins, so nobody is asked to pay for a game that the staff is too
  // tired to make.
  void onQuote(const DevelopCostResp& quote) {
    const auto staff = freeStaff(company_no_);
    // The cost of all copies is shared equally: 90 energy for 2 copies among 4 people makes 45
    // each. Doubles keep the fraction. Without free staff the need is 0, which avoids a division
    // by zero, and the check below finds nobody too tired.
    const double need = staff.empty() ? 0 : double(quote.energy_cost()) * plan_.copies / double(staff.size());
    if (std::ranges::any_of(staff, [=](const auto& one) { return one->energy() < need; })) return toEnergy(need);
    // Number and copies are captured by value, because spend() gets this as a callback and may run
    // it later. Touches stay held from here until the check is answered.
    const auto check = [no = company_no_, copies = plan_.copies] {
      helper::pop::holdTouches(true);
      app.net.send<DEVELOP_CHALLENGE_CHECK>([=](auto& request) {
        request.set_id(no);
        request.set_value(copies);
      });
    };
    // With a single copy the second price is 0. The way back carries plan(), not plan_, so that
    // leads and points moved in this window survive a trip to buy what is lacking.
    spend({{ITEM_MONEY, plan_.cost}, {ITEM_GAME_COPY, plan_.copies - 1}}, check, {.lack = {.back = doors::studioDistribution.back(plan()), .pop_layer = 5}});
  }

  // plan_ still has the leads and points that the window was opened with; the current ones are in
  // leads_. A window that is to come back as the player left it needs this copy.
  Plan plan() const {
    Plan now = plan_;
    now.points.assign(leads_.points().begin(), leads_.points().end());
    now.leads = leads_.ids();
    return now;
  }

  // The set-up goes on waiting, for the window that comes back with this plan.
  void toEnergy(double need) {
    // Has to be copied before the next line empties comback: the copy takes the callback along,
    // and finish() finds none here and doesn't tell the set-up that it is over.
    const Plan now = plan();
    plan_.comback = {};
    goOn(*this, [now, need] { doors::studioStaffEnergy(now, need); });
  }

  // Sends off the leads first, then either the game itself or the challenge window with the
  // finished message.
  void onChecked(const DevelopChallengeCheckResp& answer) {
    helper::pop::holdTouches(false);
    begin_->setEnabled(false);
    app.net.send<COMPANY_SET_IN_CHARGE>([this](auto& request) {
      // The first number is the company, the leads follow in the order of the parts.
      request.add_array(company_no_);
      for (const int64_t id : leads_.ids()) request.add_array(id);
    });
    DevelopStart game;
    game.set_company_no(company_no_);
    game.set_custom_name(plan_.name);
    game.set_type(plan_.type);
    game.set_subject(plan_.subject);
    game.set_scope(plan_.scope);
    game.set_dev_num(plan_.copies);
    for (const int points : leads_.points()) game.mutable_dev_points()->add_array(points);
    // Without a challenger the window stays open until DEVELOP_START is answered, and that
    // listener closes it. With one, it closes now and the whole message goes to the challenge
    // window instead of the server.
    if (!answer.flag()) return void(app.net.send<DEVELOP_START>([&](auto& request) { request = game; }));
    finish(true);
    after(0.4f, [game, who = answer.id_employee(), part = answer.type()] { doors::studioWorkChallenge(who, part, game); });
  }

  // The set-up hears of it as this slides away.
  void finish(bool done) {
    // The exchange lets the callback run once at most, even if closing leads here again. The
    // delayed call owns its copy and uses nothing of this window.
    if (plan_.comback) stage::after(0.4f, [comback = std::exchange(plan_.comback, {}), done] { comback(done); });
    removePopSelf();
    if (done) global->done("game.begun");
  }
  void onPopClose() override { finish(false); }

  Ref<Node> window_ = main_node->child("img_bg"), chooser_ = window_->child("chose_num_bg");
  Ref<Button> begin_ = window_->child<Button>("btn_begin");
  Plan plan_;
  int company_no_;
  // Must stay below plan_ and company_no_: start() reads both, and fields are built in the order
  // of their declaration.
  Leads leads_{*window_, start()};
  // Set only while the list of copies is open.
  Ref<Node> aside_;
  bool begins_ = false;  // with the next quote; others may still be for the set-up
};
WINDOW(doors::studioDistribution, StudioDistribution);

}  // namespace
