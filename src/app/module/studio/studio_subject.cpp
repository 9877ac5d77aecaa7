// All subjects there are, to begin a game with one of them.
#include "app/app.h"
#include "app/csv/tables/game_subject.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/module/studio/making.h"
#include "app/module/studio/older.h"
#include "stage/list.h"

using namespace stage;

namespace {

// Lists the whole subject table as tiles that whirl in one after another, and passes the chosen
// subject on to the choice of a type. The studio's number is carried through unchanged.
class StudioSubject final : public PopupLayer {
 public:
  StudioSubject(int no, Back from) : PopupLayer("studio/StuioSubject", {.mask_closable = true}), no_(no) {
    back = std::move(from);
    const auto list = main_node->child<List>("img_stuio/list");
    list->fill(csv::game_subject.size(), [this](Node& cell, size_t i) { show(cell, int(i) + 1, csv::game_subject[i]); });
    helper::action::panelComeIn(*main_node);
  }

 private:
  void show(Node& cell, int place, const csv::GameSubject& subject) {
    const auto tile = cell.child("tile");
    tile->child<Sprite>("img")->setPicture(subjectIcon(int(subject.subject)));
    tile->child<Label>("name")->setText(subject.name);
    // Place counts from 1 in table order and also sets the delay below: the third tile waits 0.3
    // s. The tap carries the subject's own id, not its place.
    cell.setName("StudioSubjectItem_" + std::to_string(place));
    cell.onTouch(app.commClickHandler([this, id = int(subject.subject)] { choose(id); }));
    const Point whole = tile->scale();  // the list needs the cell as large as it is
    tile->setScale(0);
    tile->setOpacity(0);
    // 10800 degrees are 30 whole turns, so the tile ends upright.
    tile->run(wait(0.1f * float(place)).then(scaleTo(whole, 0.1f).with(fadeIn(0.1f)).with(rotateBy(10800, 0.1f))));  // whirls in
  }

  void choose(int subject) {
    // The way back is emptied first, so leaving doesn't reopen the window before; the next window
    // gets one that leads here.
    back = {};
    goOn(*this, [no = no_, subject] { doors::studioType(no, doors::studioSubject.back(no, {}), subject, 0, 0); });
  }

  int no_;
};
WINDOW(doors::studioSubject, StudioSubject);

}  // namespace
