// A new colleague turns over his card; one who works here already leaves pieces of it.
#include <algorithm>
#include <array>

#include "app/app.h"
#include "app/component/even_lines.h"
#include "app/component/rich_text.h"
#include "app/component/skills.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/config/layers.h"
#include "app/config/pop_group.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_star.h"
#include "app/global/doors.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/item.h"
#include "app/global/talent.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/ground.h"
#include "app/helper/icons.h"
#include "app/helper/layout.h"
#include "app/helper/music.h"
#include "app/helper/quality.h"
#include "app/module/staff/staff_tip.h"
#include "app/system/calm.h"
#include "app/system/upward.h"
#include "stage/bars.h"
#include "stage/layout.h"
#include "stage/track.h"

using namespace stage;

namespace {

constexpr int purple = 30, golden = 40;
// About 0.63 seconds after the flip starts, reveal swaps the turning card for the real one.
constexpr float card_turned = 38 / 60.f;

// fill writes everything in advance and the constructor hides the late nodes; reveal then swaps
// the card and fades in the name and details. For someone new it ends there with txt_get. For a
// duplicate breakUp goes on, shattering the card and moving the piece bar. Taps go to onTap the
// whole time, apart from the short shield at the start.
class CardGet final : public PopupLayer {
 public:
  CardGet(int kind, bool duplicate)
      : PopupLayer("staff/getStaffParent", {.pop_layer = pop_group::news}),
        who_(newcomer(EmployeeManager::kindOf(kind))),
        row_(*csv::employee(who_.employee_id())),
        duplicate_(duplicate) {
    ground();
    fill();
    for (const auto& node : late()) node->setOpacity(0);
    // Visibility separates the two cases and opacity the moments of the show. So onTap can make
    // all the late nodes opaque without showing a text of the wrong case.
    for (const char* piece : {"piece_bar", "img_piece", "txt_here"}) panel_->child(piece)->setVisible(duplicate);
    panel_->child("txt_get")->setVisible(!duplicate);
    tapAnywhere(*panel_->child("tap"), [this] { onTap(); });
    if (!upward::isForceOver()) shield();
    playTrack(*turning_, "flip");
    panel_->child("glow")->run(fadeIn(1.7f));
    after(card_turned, [this] { reveal(); });
  }

 private:
  void onEnter() override {
    setZ(app.config.game.ZORDER_LEVEL.POP + 1);  // whatever opens meanwhile waits below
    global->done("newcomer.shown");
  }
  // Fits the background again whenever the layout is revised, as the constructor did at first.
  void layoutRevise() override { ground(); }
  void ground() { helper::logic::celebrate(*panel_->child<Sprite>("tap")); }

  // Whatever the show fades in must be listed here, or it would be seen from the start and a tap
  // would not hurry it.
  std::array<Ref<Node>, 7> late() {
    return {panel_->child("glow"),      panel_->child("txt_name"),  panel_->child("txt_get"), panel_->child("panel_detail"),
            panel_->child("piece_bar"), panel_->child("img_piece"), panel_->child("txt_here")};
  }

  // The tutorial's last tap must not count here.
  void shield() {
    const auto tap = panel_->child("tap");
    // The mask and the untouchable tap area go together; the timer has to undo both, or the window
    // could not be tapped.
    global->guide.addGuideMask();
    tap->setTouchable(false);
    after(0.2f, [tap] {
      tap->setTouchable(true);
      global->guide.deleteGuideMask();
    });
  }

  // ---- What is told ----
  void fill() {
    const auto text = [&](std::string_view name, std::string_view words) { setRich(*panel_->child<Label>(name), words); };
    const std::string colour = helper::logic::getQualityRichTag(who_.quality());
    text("txt_here", LANG("ZONE_SHA_HERE", {{"num", row_.piece_count}}));
    const std::string count = duplicate_ ? " x " + std::to_string(row_.piece_count) : "";
    text("txt_name", "<" + colour + ">" + std::string(row_.name) + count);
    text("panel_detail/txt_work", LANG("STAFF_SEX_AND_OCCUPA", {{"text1", LANG(row_.sex == 1 ? "STAFF_MAN" : "STAFF_WOMAN")}, {"text2", row_.profession}}));
    text("panel_detail/txt_salary", LANG("STAFF_SALARY", {{"num", who_.salary()}}));
    text("panel_detail/energy", fmt::format("{0}/{0}", who_.energy()));
    setEven(*panel_->child<Label>("panel_detail/txt_talent"), talentOf(who_));
    showSkills(*panel_->child("panel_detail/skills"), skillsOf(who_));
    // Only an exact 30 or 40 gets its own glow, and any other quality the blue one.
    panel_->child<Sprite>("glow")->setPicture(fmt::format("ui/asset/{}_guang.png", who_.quality() == golden   ? "golden"
                                                                                   : who_.quality() == purple ? "purple"
                                                                                                              : "blue"));
    const auto place = panel_->child("card");
    place->clear();
    place->add(turning_);
    turning_->setPosition(place->centre());
    turning_->child<Sprite>("kapai")->setPicture("#quality/card_" + std::to_string(who_.quality()));
    turning_->child<Sprite>("kapai/xjs")->setPicture(helper::logic::getStaffPath(row_.head));
    // The count held is taken to include the new pieces already, so they are subtracted for the
    // start: with 25 held and 10 brought the bar begins at 15, and breakUp later moves it to 25.
    if (duplicate_) showPieces(held() - row_.piece_count);
  }

  int64_t held() const { return global->item.getItemNum(row_.piece_id); }
  int64_t need() const {  // for the next star of the one who is here
    const auto& here = global->employee.getEmployeeBy32ID(who_.employee_id());
    const auto star = csv::employee_star(who_.employee_id(), here ? here->star() : 1, here ? here->quality() : who_.quality());
    // Without a row there is no further star. The 0 then tells showPieces to write the maximum
    // text and percentOf to fill the bar.
    return star ? star->piece_count : 0;
  }
  void showPieces(int64_t count) {
    const auto bar = panel_->child<Bar>("piece_bar");
    bar->child<Label>("txt_num")->setText(need() > 0 ? fmt::format("{}/{}", count, need()) : LANG("STAFF_STAR_MAX_BTN"));
    bar->setPercent(percentOf(count));
  }
  // 15 of 20 pieces give 75, and 30 of 20 stop at 100. The test for 0 also keeps the division away
  // from a zero need.
  float percentOf(int64_t count) const { return need() > 0 ? std::clamp(100 * float(count) / float(need()), 0.f, 100.f) : 100; }

  // ---- The show ----
  void reveal() {
    const auto place = panel_->child("card");
    // Drawn at star 1 and level 1 even for a duplicate, since it stands for the newcomer and not
    // for the one already here. The effects below hang on this card and vanish with it in breakUp.
    card_ = helper::component::createStaffIcon(who_.employee_id(), {.quality = who_.quality(), .star = 1, .level = 1});
    helper::layout::addChildCenter(*place, card_);
    const auto shine = [&](const char* name, int z = 0) { helper::component::addAnimation(*card_, name, {}, {}, z); };
    if (who_.quality() == purple) {
      shine("pdi", 2);
      shine("plizi");
    }
    if (who_.quality() == golden) {
      shine("gdi", 2);
      shine("gfeixing", layer::on_top);
      shine("glizi");
    }
    turning_->remove();
    panel_->child("txt_name")->run(fadeIn(1));
    panel_->child("panel_detail")->run(fadeIn(1.8f));
    helper::music::playSound(who_.quality() >= purple ? "star_gained" : "items_added");
    // Someone new is done here; only a duplicate reaches breakUp.
    if (!duplicate_) return panel_->child("txt_get")->run(fadeIn(1));
    breakUp();
  }

  // His card falls into pieces, which count for the next star of the one who is here.
  void breakUp() {
    const auto pieces = loadLayout("staff/CardPieceParent", *panel_->child("card"));
    pieces->setScale(0.62f);
    for (int i = 1; i <= 8; ++i) {
      const std::string piece = "piece_" + std::to_string(i);
      // The piece frames are numbered by tens of quality: 30 takes piece_3 and 40 takes piece_4.
      pieces->child<Sprite>(piece + "/frame")->setPicture("#quality/piece_" + std::to_string(who_.quality() / 10));
      pieces->child<Sprite>(piece + "/piece")->setPicture("#pieces/" + std::string(row_.head));
    }
    playTrack(*pieces, "play");
    // The card stays for two seconds under the breaking pieces, then it goes and the bar and its
    // texts fade in. It relies on reveal having set card_.
    after(2, [this] {
      card_->setVisible(false);
      for (const char* piece : {"piece_bar", "img_piece", "txt_here"}) panel_->child(piece)->run(fadeIn(1));
    });
    after(6, [this] {
      const auto bar = panel_->child<Bar>("piece_bar");
      // Must be read before showPieces, which sets the bar straight to the new count; read
      // afterwards, the movement would start where it ends.
      const float from = bar->percent();
      showPieces(held());
      helper::action::changePercent(*bar, from, percentOf(held()), 1);
    });
  }

  // The first tap shows everything at once, the next one closes.
  void onTap() {
    // The opacity of the details tells whether the show has got far enough. Untouched, they are
    // opaque about 2.4 seconds after the opening, 0.63 for the flip and 1.8 for the fade, and from
    // then on even a first tap closes.
    if (panel_->child("panel_detail")->opacity() >= 255) {
      remove();
      global->done("newcomer.greeted");
      // Comes after the removal, so the guide no longer finds this card on screen.
      return global->guide.checkFunGuide();
    }
    for (const auto& node : late()) {
      // Stopped first, because a fade still running would overwrite the full opacity in its next
      // step.
      node->stop();
      node->setOpacity(255);
    }
  }

  // Must stay declared before row_, which is looked up with its employee_id while the window is
  // being constructed.
  LogicMsg_pb::EmployeeInfo who_;
  const csv::Employee& row_;
  bool duplicate_;
  // turning_ belongs to no parent until fill puts it in the card's place, and card_ is empty until
  // reveal.
  Ref<Node> panel_ = main_node->child("card_panel_special"), turning_ = loadLayout("staff/CardGetParent"), card_;
};
WINDOW(doors::newCard, CardGet);

}  // namespace
