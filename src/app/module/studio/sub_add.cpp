// How to make more kinds of games: who brings new subjects, and which types come with a better studio.
#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/config/layers.h"
#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/game_subject.h"
#include "app/csv/tables/studio.h"
#include "app/global/company.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/icons.h"
#include "app/helper/links.h"
#include "app/helper/pop.h"
#include "app/module/studio/build_doors.h"
#include "app/module/studio/making.h"
#include "app/system/node_ext.h"
#include "stage/list.h"

using namespace stage;

namespace {

// The upper list shows what the studio has, the lower what is missing. Aspect decides the texts
// and how the lower list is filled: with subjects and the staff who bring them, or with studio
// levels and the types they add.
class SubAdd final : public PopupLayer {
 public:
  SubAdd(int studio, const std::vector<int>& have, Aspect aspect)
      : PopupLayer("studio/SubAdd", {.opacity = 0, .mask_closable = true, .pop_layer = 6}), studio_(studio), have_(have), aspect_(aspect) {
    // Both prefixes are followed by the same endings, so a text added for one aspect needs its
    // counterpart for the other.
    const std::string kind = aspect == Aspect::subject ? "STUDIO_SUB_ADD_" : "STUDIO_TYPE_ADD_";
    window_->child<Label>("title")->setText(LANG(kind + "TITLE"));
    window_->child<Label>("tip_bg1/text")->setText(LANG(kind + "HAVE_SUB"));
    window_->child<Label>("tip_bg2/text")->setText(LANG(kind + "NO_HAVE_SUB"));
    const auto ready = window_->child<List>("have_list");
    for (const int id : have) ready->append(tile(id));
    aspect == Aspect::subject ? addSubjects() : addTypes();
    helper::action::panelComeIn(*main_node);
  }

 private:
  // Copies the hidden pattern of the layout and lets showAspect fill it as a subject or a type, so
  // both lists look alike.
  Ref<Node> tile(int id) {
    const auto made = copyOf<Button>(*main_node->child("sub"));
    showAspect(*made, aspect_, id);
    return made;
  }
  static void put(Node& place, const Ref<Node>& what) {
    place.add(what);
    what->setPosition(place.centre());
  }

  void addSubjects() {
    std::vector<const csv::GameSubject*> missing;
    // Compares every subject in the table with those the studio has; what isn't found there gets a
    // line.
    for (const auto& subject : csv::game_subject)
      if (!std::ranges::count(have_, subject.subject)) missing.push_back(&subject);
    more_->setTemplate(main_node->child("item"));
    // The list of missing subjects is copied into the function, as lines may be filled after
    // addSubjects has returned. Its pointers lead to rows of the table itself.
    more_->fill(missing.size(), [this, missing](Node& line, size_t i) {
      line.setVisible(true);
      put(*line.child("sub"), tile(int(missing[i]->subject)));
      line.child<Label>("line/text")->setText(LANG("STUDIO_SUB_ADD_NEED"));
      // One employee of that kind is enough, whichever it is.
      const auto owned = [](csv::Number kind) { return bool(global->employee.getEmployeeBy32ID(int(kind))); };
      auto kinds = csv::numbers(missing[i]->employee);
      // Staff he has come first, then higher quality, then the lower number. With one owned of
      // quality 2, one not owned of 5 and one owned of 4, the order is owned 4, owned 2, then the
      // 5.
      std::ranges::sort(kinds, {}, [&](csv::Number kind) { return std::tuple(!owned(kind), -csv::employee(kind)->quality, kind); });
      const auto staff = line.child<List>("staff_list");
      for (const auto kind : kinds) staff->append(card(int(kind), owned(kind)));
    });
  }
  // The tick and the tap go by the same flag: an employee he has brings a hint about his seat,
  // another one the offer to go and find him.
  Ref<Node> card(int kind, bool owned) {
    const auto holder = make<Panel>();
    holder->setSize({105, 132});
    put(*holder, helper::component::createStaffIcon(kind, {.star = 0, .scale = 0.6f, .press = [owned] { owned ? tellSeat() : askMarket(); }}));
    if (owned) {
      const auto mark = make<Sprite>("#ui/tick");
      mark->setPosition({86, 22});
      holder->add(mark, layer::on_top);
    }
    return holder;
  }
  static void tellSeat() { helper::pop::message(LANG("STUDIO_SUB_ADD_SET_STAFF")); }
  // Needs nothing from the window, so the confirmation works even after this one has closed.
  static void askMarket() {
    helper::pop::goldconfirm({.title = LANG("STUDIO_SUB_ADD_GET_STAFF"),
                              .text = LANG("STUDIO_SUB_ADD_GET_TEXT"),
                              .sure = LANG("STUDIO_SUB_ADD_GET_GO"),
                              .func = [] { helper::links::toLoading({.company = false, .parent = "panel_studio", .child = "panel_technical"}); },
                              .hide = true});
  }

  void addTypes() {
    const auto& studio = studioAt(studio_);
    std::vector<const csv::Studio*> levels;
    // Only levels of the studio's present decoration count, and only those above its own; at the
    // highest level the list stays empty.
    for (const auto& level : csv::studio)
      if (level.id == studio.decorate() && level.lv > studio.lv()) levels.push_back(&level);
    more_->setTemplate(main_node->child("item2"));
    more_->fill(levels.size(), [this, levels](Node& line, size_t i) {
      line.setVisible(true);
      const csv::Studio& level = *levels[i];
      line.child<Sprite>("icon_bg/img")->setPicture(helper::logic::getStudioPath(level.id, level.lv));
      line.child<Label>("icon_bg/name")->setText(LANG("STUDIO_TYPE_ADD_STUDIO_LV", {{"num1", level.lv}}));
      // Compares each level with the one below it. The loop takes the tail of the longer list, so
      // the table must add new types at the end: {1, 2} followed by {1, 2, 7} shows only 7. The
      // row one level lower has to exist.
      const auto all = csv::numbers(level.game_type), before = csv::numbers(csv::studio(level.id, level.lv - 1)->game_type);
      for (size_t type = before.size(); type < all.size(); ++type) {
        const auto brought = tile(int(all[type]));
        // Types in the lower list offer the better studio when tapped.
        brought->onTouch(app.commClickHandler([this] { askLevel(); }));
        line.child<List>("staff_list")->append(brought);
      }
    });
  }
  void askLevel() {
    helper::pop::goldconfirm({.title = LANG("STUDIO_TYPE_ADD_STUDIO_LVUP"),
                              .text = LANG("STUDIO_TYPE_ADD_GO_LV_TEXT"),
                              .sure = LANG("STUDIO_TYPE_ADD_GO_LV_SURE"),
                              .func =
                                  [self = Weak<SubAdd>(this)] {
                                    // The confirmation may outlast this window; if it has gone,
                                    // agreeing does nothing.
                                    if (const auto window = self.lock()) window->levelUpClick();
                                  },
                              .hide = true});
  }
  void levelUpClick() {
    // Asked before anything closes, so a refusal leaves both this window and the game's setup as
    // they were.
    if (staffWalks(studio_)) return;
    removePopSelf();
    // The setup may not be open, hence the test. It has to leave before the window for building
    // comes up.
    if (const auto setup = GameSetup::open()) setup->leave();
    doors::studioBuildLevel(studio_);
  }

  int studio_;
  std::vector<int> have_;
  Aspect aspect_;
  Ref<Node> window_ = main_node->child("img_bg");
  // Looked up in window_, so it must stay declared after it.
  Ref<List> more_ = window_->child<List>("list");
};
WINDOW(doors::subAdd, SubAdd);

}  // namespace
