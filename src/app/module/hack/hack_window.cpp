/*
 * Draws the parts shared by the hacking windows, while subclasses decide what to show. Selecting a
 * tab calls the subclass's ask(); its answer is then drawn by clearSlots(), addSlot() and the show
 * functions, or by clearLog(), addRecord() and logDone(). Both tabs fill the same list, so
 * clearing has to come first. Places and records are copies of two panels in the layout, which
 * stay unchanged as patterns.
 */
#include "app/module/hack/hack_window.h"

#include "app/app.h"
#include "app/component/countdown.h"
#include "app/component/rich_text.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/time.h"
#include "app/system/node_ext.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr float card_scale = 0.81f;

// An empty text hides the label, so callers need no case for a missing one.
void say(Node& parent, std::string_view name, const std::string& text) {
  const auto label = parent.child<Label>(name);
  label->setVisible(!text.empty());
  setRich(*label, text);
}

}  // namespace

// No tab is selected here, because ask() is pure virtual until the subclass is built; onEnter()
// does it. window_ has to be declared before list_, which is looked up in it.
HackWindow::HackWindow(const std::string& title, const std::string& tabs)
    : PopupLayer("hack/Hacker", {.mask_closable = true}),
      tabs_(
          *main_node->child("img_bg/tabs"), [this](int tab) { ask(tab); }, "btn_change_"),
      window_(main_node->child("img_bg")),
      list_(window_->child<List>("list")) {
  say(*window_, "title", LANG(title));
  for (const int tab : {slots, log}) setRich(*tabs_[tab]->child<Label>("name"), LANG(tabs, tab));
  helper::action::panelComeIn(*main_node);
}

// Only the places in a lying view run sideways; the log always runs down. It depends on the
// selected tab, so both clear functions call it as well as a turn of the view.
void HackWindow::turn() { list_->setWay(tabs_.selected() == slots && view().lying() ? List::right : List::down); }

// ---- The places ----

void HackWindow::clearSlots() {
  // The log may have left this note visible.
  window_->child("empty")->setVisible(false);
  list_->removeItems();
  list_->setBounce(false);
  list_->jumpTo(0);
  turn();
}

Node& HackWindow::addSlot(int type, const std::string& name, const std::string& about, const std::string& more) {
  const auto slot = copyOf(*main_node->child("panel_module"));
  // The name is what slot() searches for: type 2 becomes slot_2. The reference returned is good
  // until the list is cleared.
  slot->setName("slot_" + std::to_string(type));
  slot->child<Sprite>("img_kind")->setPicture("#main/hack_" + std::to_string(type));
  say(*slot, "name", name);
  say(*slot, "txt1", about + (more.empty() ? "" : "<|>" + more));
  list_->append(slot);
  return *slot;
}
Node* HackWindow::slot(int type) const { return list_->seek("slot_" + std::to_string(type)).get(); }

void HackWindow::showEmpty(Node& slot, std::function<void()> press) {
  for (const char* part : {"add", "img_kind"}) slot.child(part)->setVisible(true);
  say(slot, "txt_add", LANG("HACK_ADD_MAN"));
  slot.onTouch(app.tintClickHandler(std::move(press)));
}

void HackWindow::showStaff(Node& slot, int64_t employee) {
  const auto card = helper::component::createStaffIcon(employee, {.scale = card_scale});
  card->setName("item_staff");
  // The card leaves taps to the place beneath it.
  card->setTouchable(false);
  const auto place = slot.child("panel_staff");
  // A second call replaces the card instead of stacking another on it.
  place->clear();
  card->setPosition(place->centre());
  place->add(card);
}

void HackWindow::showState(Node& slot, const std::string& state) {
  slot.child("img_1")->setVisible(true);
  say(slot, "img_1/txt_des", state);
}

// end is a moment that the countdown runs towards, unlike the seconds of a Preview, which are a
// fixed length and stand still.
void HackWindow::showTime(Node& slot, const std::string& caption, int64_t end, std::function<void()> ended) {
  say(slot, "txt_des", caption);
  slot.child("time_bg")->setVisible(true);
  countdown(*slot.child<Label>("time_bg/time"), end,
            {.ended = std::move(ended), .say = [](int64_t left) { return helper::time::intToCountDown(left, {.color = "w"}); }});
}

void HackWindow::showPreview(Node& slot, const Preview& preview, std::function<void()> start) {
  showStaff(slot, preview.who.id());
  say(slot, "txt_des", preview.caption);
  // Undoes what showEmpty() has shown, so the card doesn't stand among the signs of an empty
  // place.
  for (const char* part : {"add", "txt_add", "img_kind"}) slot.child(part)->setVisible(false);
  slot.child("time_bg")->setVisible(true);
  setRich(*slot.child<Label>("time_bg/time"), helper::time::intToCountDown(preview.seconds, {.color = "w"}));
  const auto button = slot.child("btn");
  button->setVisible(true);
  say(*button, "txt", preview.start);
  say(*button, "txt_need", LANG("HACK_ATTACK_NEED", {{"num", helper::mystring::grouped(preview.price)}}));
  button->onTouch(app.commClickHandler(std::move(start)));
}

void HackWindow::begun(Node& slot, const std::string& state) {
  slot.child("btn")->setVisible(false);
  showState(slot, state);
  // The handler from showEmpty() is still attached, and without this a tap would open the picker
  // for a place already taken.
  slot.setTouchable(false);
}

// ---- The log ----

void HackWindow::clearLog() {
  list_->removeItems();
  list_->setBounce(true);
  list_->jumpTo(0);
  turn();
}

Node& HackWindow::addRecord(const std::string& what, const std::string& result) {
  const auto record = copyOf(*main_node->child("panel_log"));
  say(*record, "txt1", what);
  say(*record, "txt2", result);
  list_->append(record);
  return *record;
}
// To be called after the last record: clearLog() doesn't touch the note, so it is shown or hidden
// only here.
void HackWindow::logDone() { window_->child("empty")->setVisible(list_->items().empty()); }

// Type 1 gives the money item and everything else 105, so callers have to sort out kinds that take
// neither, as DefendLayer does with its slowdown.
int HackWindow::pictureOf(int type) {
  constexpr int fans = 105;
  return type == 1 ? ITEM_MONEY : fans;
}
