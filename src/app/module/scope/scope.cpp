// Research: step by step, each of the nine platforms opens for the company's games.
#include "app/global/scope.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/config/layers.h"
#include "app/config/pop_group.h"
#include "app/csv/csv.h"
#include "app/csv/tables/scope.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/icons.h"
#include "app/helper/music.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/module/studio/making.h"
#include "app/net/commands/scope.h"
#include "app/system/node_ext.h"
#include "stage/list.h"

using namespace stage;

namespace {

constexpr std::array page_names = {"sj", "zj", "vr", "cartridge", "home1", "home2", "plugin", "html", "client"};
constexpr int tabs = 3, of_a_tab = 3;
// Grades 1 to 3 are therefore the items 9, 10 and 11.
constexpr int research_points = 8;  // their items follow this one
constexpr int a_part = 7;           // an advantage that is a part of something

// The count also serves as the number of the last step, so the table has to number the steps of a
// platform from 1 without gaps.
int stepsOf(int platform) { return int(std::ranges::count(csv::scope, platform, &csv::Scope::scope_id)); }
// Rounds up: platforms 1 to 3 give tab 1, platform 4 gives (4 + 2) / 3 = 2.
int tabOf(int platform) { return (platform + of_a_tab - 1) / of_a_tab; }
// Anything below 1 counts as open, which lets platform 1 pass the test for a platform before it. A
// true getScopeIs_lock is taken as open here.
bool open(int platform) { return platform < 1 || global->scope.getScopeIs_lock(platform); }
bool done(int platform, int step) { return global->scope.getScopeNode(platform, step) != 0; }
// The first step of a platform waits for the platform before to be open, a later one for the step
// before it. Platform 4, step 1 asks for platform 3; platform 4, step 2 asks for step 1 of the
// same platform.
bool next(int platform, int step) { return !done(platform, step) && (step == 1 ? open(platform - 1) : done(platform, step - 1)); }

// Three tabs hold three pages each, one page for a platform. The server's list draws them; a
// touched step opens a tip, whose button pays and sends the step. The answer then comes to
// onResearched, which plays an effect and draws all pages of the tab again from the global state.
class Scope final : public PopupLayer {
 public:
  Scope(int platform, bool last) : PopupLayer("scope/Scope", {.mask_closable = true, .pop_layer = pop_group::detail}), last_(last) {
    setName("Scope");
    // Without a valid platform from the caller the window starts at the current one. Only the tab
    // is set here; the pages follow with redraw.
    const int first = platform_id::is(platform) ? platform : global->scope.getNowScope();
    tab_ = tabOf(first);
    for (int tab = 1; tab <= tabs; ++tab) button(tab)->onTouch(app.commClickHandler([this, tab] { select(tab); }, ClientApp::each_tap));
    showPoints();
    helper::action::panelComeIn(*main_node);

    // This answer can come again while the window is open, and redraw then keeps the page that is
    // being looked at.
    listen<SCOPE_INFO_LIST>([this](const auto&) {
      redraw();
      global->done("platforms.opened");
    });
    listen<SCOPE_ACTIVE_NODE>([this](const auto& answer) { onResearched(answer); });
  }

 private:
  void askServer() override { app.net.send<SCOPE_INFO_LIST>(); }
  void layoutRevise() override { redraw(); }
  // The set-up of a game may wait for what opens here.
  void onPopClose() override {
    closeTip();
    removePopSelf();
    // The set-up is looked for when the half second is over, not now, and nothing of this window
    // is captured, since it may be gone by then.
    if (last_)
      stage::after(0.5f, [] {
        if (const auto setup = GameSetup::open()) setup->platformsChanged();
      });
  }

  Ref<Button> button(int tab) { return window_->child<Button>("tab" + std::to_string(tab)); }
  // Tabs count from 1 and pages from 0: tab 2 with page 1 is 1 * 3 + 1 + 1 = platform 5.
  int platform() const { return (tab_ - 1) * of_a_tab + int(pages_->page()) + 1; }

  void showPoints() {
    for (int grade = 1; grade <= 3; ++grade) {
      const auto counter = window_->child("tk_title/point" + std::to_string(grade));
      counter->child<Sprite>("img_icon")->setPicture(helper::logic::getItemPath(research_points + grade));
      counter->child<Label>("txt_num")->setText(helper::mystring::grouped(points(grade)));
    }
  }
  static int64_t points(int grade) {
    const auto& flags = global->player.getPlayerFlag();
    return grade == 1 ? flags.scope_point_1() : grade == 2 ? flags.scope_point_2() : flags.scope_point_3();
  }

  // Marks the tab, draws its three platforms and turns to the page nearest to the current
  // platform.
  void select(int tab) {
    closeTip();
    tab_ = tab;
    for (int one = 1; one <= tabs; ++one) {
      button(one)->setPressed(one == tab);
      const auto name = button(one)->child<Label>("tex");
      name->setOutline(one == tab ? Outline{} : Outline{{122, 71, 24, 255}, 2.5f});
      setRich(*name, (one == tab ? "<bb>" : "<w>") + LANG("SCOPE_TAB_NAME", one));
    }
    drawPages();
    const int now = global->scope.getNowScope(), first = (tab - 1) * of_a_tab + 1;
    // With platform 5 as the current one, tab 2 starts at 4 and shows page 1. Tab 1 would get 4
    // and is held at its last page, 2; tab 3 would get -2 and is held at 0.
    pages_->turnTo(size_t(std::clamp(now - first, 0, of_a_tab - 1)), 0);
    showDot(int(pages_->page()));
  }

  // Without pages this is the first drawing, and select has to choose one. Later the pages are
  // only replaced, so the player is not thrown back to the current platform.
  void redraw() {
    closeTip();
    pages_->count() ? drawPages() : select(tab_);
  }

  void showDot(int page) {
    for (int dot = 0; dot < of_a_tab; ++dot) window_->child<Button>("point_" + std::to_string(dot + 1))->setPicture(dot == page ? "#ui/lamp_2" : "#ui/lamp_0");
  }
  void onTurned(int page) {
    closeTip();
    showDot(page);
    // A page can be looked at before its turn has come; the message says that the platform before
    // it must open first. Platform 1 never gets it, as open(0) is true.
    if (!open(platform() - 1)) helper::pop::message(LANG("SCOPE_POP_LOCK_BEFORE_SCOPE"));
  }

  // ---- Steps ----
  void drawPages() {
    showPoints();
    // Read before the pages go, to turn back to it once the new ones are in.
    const size_t page = pages_->page();
    // Without a listener, the removal and the turn below cannot reach onTurned, which might repeat
    // its message about a closed platform at each redraw.
    pages_->onTurn({});  // it stays where it was
    pages_->removePages();
    for (int i = 1; i <= of_a_tab; ++i) pages_->append(drawPlatform((tab_ - 1) * of_a_tab + i));
    pages_->turnTo(page, 0);
    pages_->onTurn([this](size_t turned) { onTurned(int(turned)); });
  }

  // Its steps go up and down along the page, each tied to the one before.
  Ref<Node> drawPlatform(int platform) {
    const auto page = copyOf(*main_node->child("page"));
    // onResearched finds the page again by this name, and the step by the "btn" name from
    // drawStep.
    page->setName(page_names.at(size_t(platform) - 1));
    page->child<Sprite>("platform")->setPicture(largePicture(platformIcon(platform)));
    page->child<Sprite>("platform")->setGrey(!open(platform));
    setRich(*page->child<Label>("name"), LANG("STUDIO_SCOPE_NAME_", platform));
    const auto ground = page->child("bg");
    const int count = stepsOf(platform);
    constexpr float side = 76;
    // The first and last step keep 76 from the edges and the others share the rest evenly. A
    // ground 1152 wide with 5 steps gives (1152 - 152) / 4 = 250 between neighbours. The lower
    // limit of 1 keeps a single step from dividing by zero.
    const float room = (ground->size().w - 2 * side) / float(std::max(1, count - 1)), middle = ground->size().h / 2;
    const float swing = middle - 80;  // the way goes up and down as far as there is room
    // Odd steps lie above the middle, even ones below it, so two steps on the same side are two
    // rooms apart.
    const auto place = [=](int step) { return Point{side + room * float(step - 1), middle + 13 + (step % 2 ? swing : -swing)}; };
    int found = 0;
    for (int step = 1; step <= count; ++step) {
      const bool active = done(platform, step);
      found += active;
      if (step > 1) {
        const auto link = drawLink(place(step - 1), place(step), active);
        link->setName("line" + std::to_string(step - 1));
        // Below the buttons, so that a link never covers a step.
        ground->add(link, -1);
      }
      // The name gets the width up to the next one on its side, but no more than the margin allows
      // at the ends. A room of 250 gives 152 - 6 = 146, a room of 60 gives 120 - 6 = 114.
      const auto button = drawStep(platform, step, std::min(2 * side, 2 * room) - 6);
      button->setPosition(place(step));
      ground->add(button);
    }
    setRich(*page->child<Label>("state"), std::to_string(found) + "/" + std::to_string(count));
    return page;
  }

  static Ref<Node> drawLink(Point from, Point to, bool active) {
    const Point way = to - from;
    auto link = make<Sprite>(active ? "#develop/link_on" : "#develop/link_off");
    // The link lies centred between both steps and stops 30 short of each centre. A way of 300 by
    // 400 is 500 long and gives a link of 440.
    link->setSize({std::hypot(way.x, way.y) - 60, 16});
    link->setPosition((from + to) * 0.5f);
    // From radians to degrees with the sign turned: a way of 100 to the right and 100 up gives
    // -45.
    link->setRotation(-std::atan2(way.y, way.x) * 57.29578f);
    return link;
  }

  // Draws a step in one of three states: done, next in turn, or still out of reach. A copy of the
  // template is changed, so each call starts from the same untouched node.
  Ref<Node> drawStep(int platform, int step, float wide) {
    const bool active = done(platform, step), possible = next(platform, step);
    auto button = copyOf<Button>(*main_node->child("step"));
    button->setName("btn" + std::to_string(step));
    button->setPicture(active ? "#develop/step_on" : possible ? "#develop/step_next" : "#develop/step_off");
    const auto row = csv::scope(tabOf(platform), platform, step);
    button->child<Sprite>("head_img")->setPicture("#scope/" + std::string(row->icon));
    button->child<Sprite>("head_img")->setGrey(!active);
    button->child("img")->setVisible(possible);
    const auto name = button->child<Label>("name");
    name->setSize({wide, name->size().h});
    if (step % 2) {  // outside of the way: those beside it are on the other side
      name->setAnchor({0.5f, 0});
      name->setPosition(name->position().x, button->size().h + 2);
      name->setAlign(Align::middle, Align::left);  // its lower edge
    }
    name->setText(row->scope_name);
    // Only a step that can be researched now pulses, without end; onResearched has to stop this
    // before its own scaling.
    if (possible) button->run(scaleTo(1.08f, 0.6f).ease(sineInOut).then(scaleTo(1, 0.6f).ease(sineInOut)).forever());
    // The tip comes with the first contact, not with the release, and also for steps that are done
    // or out of reach, as it tells why.
    button->onTouch([this, platform, step](Node& self, const Touch& touch) {
      app.commClickEffect(self, touch.phase);
      if (touch.phase == Touch::began) showTip(platform, step, self);
    });
    return button;
  }

  // Joins the advantages of a step, one to a line, from three parallel lists in the table. The
  // shorter of kinds and values sets the number, and a missing name is left empty.
  static std::string bonuses(const csv::Scope& row) {
    const auto kinds = csv::numbers(row.add_type);
    const auto names = csv::texts(row.type_name), values = csv::texts(row.add_value);
    std::string all;
    for (size_t i = 0; i < kinds.size() && i < values.size(); ++i) {
      // A part is stored as a fraction: 0.05 of kind 7 becomes a green +5%, while 20 of another
      // kind stays +20. Values below zero are red and get no plus.
      const double value = std::atof(std::string(values[i]).c_str()) * (kinds[i] == a_part ? 100 : 1);
      all += (all.empty() ? "<bb>" : "<|><bb>") + std::string(i < names.size() ? names[i] : "") + (value < 0 ? " <r>" : " <g>+") + lang::Value("", value).text +
             (kinds[i] == a_part ? "%" : "");
    }
    return all;
  }

  // Builds the tip for one step. It has a fixed name, by which closeTip finds it, and the old one
  // goes first, so there is at most one.
  void showTip(int platform, int step, Node& button) {
    closeTip();
    const auto row = csv::scope(tabOf(platform), platform, step);
    const auto tip = app.loadJson(main_node.get(), "scope/Tip");
    tip->setName("panel_item");
    tip->setZ(50);
    const auto text = [&](const char* name, const std::string& words) { setRich(*tip->child<Label>(name), words); };
    text("title", std::string(row->scope_name));
    text("des", "<bb>" + std::string(row->des));
    text("bonus", bonuses(*row));
    // `first` marks platforms 1, 4 and 7, the ones that begin a tab; they choose the reason for a
    // closed step differently below.
    const bool possible = next(platform, step), first = platform % of_a_tab == 1;
    tip->child("cost")->setVisible(!done(platform, step));
    tip->child("why")->setVisible(!possible);
    tip->child("cost/btn")->setVisible(possible);
    const std::array needs{row->expend1, row->expend2, row->expend3};
    for (int grade = 1; grade <= 3; ++grade) {
      const std::string number = std::to_string(grade);
      tip->child<Sprite>("cost/icon" + number)->setPicture(helper::logic::getItemPath(research_points + grade));
      // A grade of which the player has too few points is red, so it shows which one is lacking
      // before anything is pressed.
      setRich(*tip->child<Label>("cost/need" + number), (points(grade) < needs[size_t(grade) - 1] ? "<r>" : "<bb>") + std::to_string(needs[size_t(grade) - 1]));
    }
    // A done step says so, and one within reach gets its price. For a closed one, platform 4 with
    // step 2 names the step before, even while platform 3 is closed; platform 5 with step 2 names
    // the platform before as long as 4 is closed.
    if (done(platform, step))
      text("why", LANG("SCOPE_BTN_NAME2"));
    else if (!possible)
      text("why", LANG((first ? step > 1 : open(platform - 1)) ? "SCOPE_TEXT_BEFORE_NODE" : "SCOPE_TEXT_BEFORE_SCOPE"));
    else
      wirePrice(*tip, *row);

    // Towards the nearer edge, if there is room for it.
    const Point at = main_node->toLocal(button.worldCentre());
    // `half` is the distance from the button to the middle of the tip. In a window of 1000 a tip
    // of 300 has 150 + 64 = 214, and needs 214 + 150 + 50 = 414 on its side.
    const float all = main_node->size().w, half = tip->size().w / 2 + 64;
    // `right` is true if the right edge is near and fits, or the left one is near and does not.
    // With the numbers above, a button at 450 has its tip on the left at 236; one at 300 lacks
    // room there and gets it on the right at 514.
    const bool near_right = at.x > all / 2, fits = (near_right ? all - at.x : at.x) >= half + tip->size().w / 2 + 50, right = near_right == fits;
    tip->setPosition({std::clamp(at.x + (right ? half : -half), half - 50, main_node->size().w - half + 50), main_node->size().h / 2});
    tip->setScale(0);
    tip->run(scaleTo(1, 0.2f).ease(backOut));
    tip->onTouch([](Node&, const Touch&) {});  // nothing below it is touched
  }

  // The handler keeps `row` by reference, so the table row must live as long as the tip.
  void wirePrice(Node& tip, const csv::Scope& row) {
    setRich(*tip.child<Label>("cost/btn/price"), priceTag(row.expend_type, row.expend_count));
    tip.child("cost/btn")->onTouch(app.commClickHandler([this, &row] {
      const auto send = [platform = int(row.scope_id), step = int(row.node), self = Weak<Scope>(this)] {
        const bool sent = app.net.send<SCOPE_ACTIVE_NODE>([=](auto& request) {
          request.set_id(platform);
          request.set_value(step);
        });
        // Only a request that really went out is noted, and only if the window still lives;
        // onResearched compares the answer with it.
        if (const auto tree = self.lock(); tree && sent) tree->asked_ = {platform, step};
      };
      // The way back from a lack leads to the platform shown at the time of the tap, with the same
      // `last_`, so the set-up is still told afterwards.
      Spending how{.lack = {.back = doors::scope.back(platform(), last_), .pop_layer = 5}};
      const Cost points{{research_points + 1, row.expend1}, {research_points + 2, row.expend2}, {research_points + 3, row.expend3}};
      // Research needs both points and a currency. If no points are missing, spend is given the
      // currency alone. Otherwise it is given the points, with for_sale switched off, to deal with
      // that lack first.
      if (missing(points).empty()) return void(spend({{currency(row.expend_type), row.expend_count}}, send, how));
      how.lack.for_sale = false;
      spend(points, send, how);
    }));
  }

  // May be called at any time; without a tip it does nothing.
  void closeTip() {
    if (const auto tip = main_node->find("panel_item")) tip->remove();
  }

  // ---- Found out ----
  void onResearched(const LogicMsg_pb::ScopeSubPlatfrom& answer) {
    closeTip();
    // Still a pair of zeros if this window has sent nothing; the pages are then merely drawn
    // again.
    const auto [platform, step] = asked_;
    if (!platform) return drawPages();  // a tree that has been closed since has asked
    // The answer must be about the platform asked for and show that very step as active, else even
    // the last step of a platform brings no celebration.
    const bool active = answer.scope_id() == platform &&
                        std::ranges::any_of(answer.nodes(), [step = step](const auto& node) { return node.node_id() == step && node.is_active(); });
    if (active && step == stepsOf(platform)) return celebrate(platform);
    helper::music::playSound("star_gained");
    if (const auto page = pages_->seek(page_names.at(size_t(platform) - 1)))
      if (const auto button = page->find("bg/btn" + std::to_string(step))) {
        // No second tip may open on the step during the effect, and its pulsing must end before
        // the new scaling begins, or both would pull at the same scale.
        button->setTouchable(false);
        button->stop();
        helper::component::addAnimation(*button, "reward", removeSelf(), {}, 5);
        button->run(scaleTo(1.4f, 0.15f).then(scaleTo(1, 0.3f).ease(bounceOut)));
      }
    // Drawing replaces the buttons, so it waits until the effect on this one has been seen.
    after(1.5f, [this] { drawPages(); });
  }

  // Covers the window with a sheet for a platform whose last step is done. Rays, picture, words
  // and paper are placed from its centre, and a tap on it leads on to the next platform.
  void celebrate(int platform) {
    const auto sky = make<Panel>(Color{0, 0, 0, 30});
    sky->setName("layout_tx");
    sky->setSize(view().size);
    sky->setPosition(main_node->centre());
    main_node->add(sky, layer::on_top);
    const auto add = [&](const Ref<Node>& node, Point from_centre) {
      node->setPosition(sky->centre() + from_centre);
      sky->add(node);
    };
    const auto rays = make<Sprite>("#festive/rays");
    add(rays, {});
    rays->setScale(0);
    // The growth and the turning run side by side: full size after 0.4 seconds, one round in 30.
    rays->run(scaleTo(1.2f, 0.4f));
    rays->run(rotateBy(360, 30).forever());
    const auto picture = make<Sprite>(largePicture(platformIcon(platform)));
    picture->setSize({220, 220});
    add(picture, {0, -10});
    picture->setScale(0);
    picture->run(scaleTo(1.2f, 0.2f).ease(backOut).then(scaleTo(1, 0.1f)));
    const auto words = make<Label>(LANG("SCOPE_GET_TEXT", platform), 42, Color{255, 226, 122, 255});
    words->setOutline({{122, 35, 72, 255}, 5});
    add(words, {0, 170});
    words->setOpacity(0);
    words->run(wait(0.3f).then(fadeIn(0.2f)));
    const auto paper = make<Particles>("shower");
    add(paper, {0, view().size.h / 2 + 60});
    helper::music::playSound("celebration");
    // The new state is drawn under the sheet and is already there when the sheet goes.
    drawPages();
    sky->onTouch([this, platform](Node& self, const Touch& touch) {
      // Acts on the release, so the touch that closes the sheet is over before anything below can
      // be pressed.
      if (touch.phase != Touch::ended) return;
      self.remove();
      if (platform == platform_id::last) return;
      select(tabOf(platform + 1));
      // From 1 to 2 the tab stays the same and nothing is said. From 3 to 4 the next tab comes up,
      // and the message names the platform that is now open.
      if (platform % of_a_tab == 0) helper::pop::message(LANG("SCOPE_ZHUJI_JIESUO", platform + 1));
    });
  }

  // Members are set in this order before the constructor's body runs: `pages_` is looked up
  // through `window_` and must stay behind it.
  Ref<Node> window_ = main_node->child("bg");
  Ref<Pages> pages_ = window_->child<Pages>("pageview");
  int tab_ = 1;
  bool last_;
  std::pair<int, int> asked_{};  // the step that the server was asked for
};
WINDOW(doors::scope, Scope);

}  // namespace
