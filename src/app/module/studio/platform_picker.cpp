/*
 * Lets the player choose what a game is made for, from a list that grows out of a button. The
 * records are filtered and sorted when they are handed in, which has to happen before opening,
 * since the rows are made from that stored order. Opening lays a catcher for taps under the panel
 * and fills the list once the panel has grown. A tap on an open row closes the panel and hands the
 * record to the callback; a locked platform leads to its research instead.
 */
#include "app/module/studio/platform_picker.h"

#include <algorithm>
#include <tuple>

#include "app/app.h"
#include "app/comm/console_source.h"
#include "app/comm/markup.h"
#include "app/component/rich_text.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/config/layers.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/scope.h"
#include "app/helper/component.h"
#include "app/helper/go_to.h"
#include "app/helper/links.h"
#include "app/helper/logic.h"
#include "app/helper/time.h"
#include "app/module/studio/making.h"
#include "app/system/node_ext.h"
#include "app/system/upward.h"

using namespace stage;
using LogicMsg_pb::ConsoleInfo;

namespace {
using namespace console_source;
}  // namespace

namespace platforms {

bool isPlatform(const ConsoleInfo& console) { return platform_id::is(console.scope_id()); }
// Consoles count as open. For platforms, true from getScopeIs_lock is taken as open, whatever its
// name suggests.
bool isOpen(const ConsoleInfo& console) { return !isPlatform(console) || global->scope.getScopeIs_lock(console.scope_id()); }
// Own consoles wear out by use, the others by server time; one that expires at this very second is
// over already.
bool isOver(const ConsoleInfo& console) {
  if (isPlatform(console)) return false;
  return console.source_type() == own ? console.use_times() <= 0 : console.expire_time() <= global->comm.server_time;
}

void toResearch(int platform) {
  // Comes first, so that the set-up isn't hidden when the research can't be opened.
  if (!helper::logic::levelOpens(feature::platforms)) return;
  if (const auto setup = running()->find("StudioType")) setup->setVisible(false);
  helper::links::toLoading({.parent = "panel_studio", .child = "panel_studio/studio_1000"});
  doors::scope(platform, true);
}

}  // namespace platforms

using namespace platforms;

namespace {

// Open platforms, consoles with the best of the own ones first, what is still to be unlocked.
auto place(const ConsoleInfo& console) {
  const int group = !isPlatform(console) ? 1 : isOpen(console) ? 0 : 2;
  // Inside a group, consoles go by source and then by falling quality: ~30 is -31 and comes before
  // ~10, which is -11. Platforms go by their number.
  return std::tuple(group, group == 1 ? console.source_type() : console.scope_id(), ~console.quality());
}

// The guide's temp_name and the row's node name both come from here, and have to stay equal.
std::string nameOf(const ConsoleInfo& console) { return "platform_" + std::to_string(console.id()); }

}  // namespace

// The list is looked up inside the panel, so the panel's field must be declared before the list's.
PlatformPicker::PlatformPicker(Node& layout, std::function<void(const Console&)> pick)
    : layout_(&layout), panel_(layout.child("gine_bg")), item_(layout.child("gine_item")), list_(panel_->child<List>("list")), pick_(std::move(pick)) {
  panel_->onTouch([](Node&, const Touch&) {});  // a tap on it is none beside it
  helper::component::arrowsBeside(*list_, *panel_->child("left"), *panel_->child("right"));
}

// Equal entries keep the order they came in. Rows that are already shown don't change until the
// next filling.
void PlatformPicker::setList(const LogicMsg_pb::ConsoleInfoList& list) {
  platforms_.assign(list.list().begin(), list.list().end());
  std::erase_if(platforms_, isOver);
  std::ranges::stable_sort(platforms_, {}, place);
}

// True for consoles from any source, not just own ones; false for an empty list.
bool PlatformPicker::haveDiy() const { return !std::ranges::all_of(platforms_, isPlatform); }

void PlatformPicker::open(Node& button) {
  // The catcher is also the mark that the list is open, so a second tap on the button does
  // nothing.
  if (catcher_) return;
  catcher_ = make<Panel>();
  catcher_->setName("GineListLayer");
  catcher_->setSize(view().size);
  catcher_->setPosition(layout_->centre());
  catcher_->onTouch([this](Node&, const Touch& touch) {
    if (touch.phase == Touch::ended) close();
  });
  layout_->add(catcher_, layer::on_top - 1);
  panel_->setZ(layer::on_top);
  // A closing that still runs would otherwise hide the panel and empty the list after this
  // opening.
  panel_->stop();
  const Point full = layout_->centre();
  panel_->setPosition(layout_->toLocal(button.worldCentre()));
  panel_->setScale(0);
  panel_->setVisible(true);
  panel_->run(scaleTo(1, 0.1f).with(moveTo(full, 0.1f)).then(call([this] { fill(); })));
}

void PlatformPicker::close() {
  if (!catcher_) return;
  // The field is emptied first, so the picker counts as closed at once and may be opened again
  // while it shrinks.
  std::exchange(catcher_, {})->remove();
  // Rows that still wait for their turn run on the panel, too, and are cancelled with this.
  panel_->stop();
  // The rows go only after the shrinking. The tapped row, whose handler calls this, is thus still
  // there when the handler goes on to the callback.
  panel_->run(scaleTo(0, 0.1f).then(hide()).then(call([this] { list_->removeItems(); })));
}

void PlatformPicker::fill() {
  list_->removeItems();
  // Until isForceOver says so, the list shows just its first entry.
  const size_t count = upward::isForceOver() ? platforms_.size() : std::min<size_t>(platforms_.size(), 1);
  const auto console = std::ranges::find_if_not(platforms_, isPlatform);
  // The first console in sorted order; without one, temp_name keeps its old value.
  if (console != platforms_.end()) global->guide.temp_name = nameOf(*console);
  for (size_t i = 0; i < count; ++i)
    panel_->run(wait(0.1f * float(i)).then(call([this, shown = platforms_[i], striped = i % 2 > 0] {  // another list may come meanwhile
      const auto row = copyOf(*item_);
      show(*row, shown, striped);
      list_->append(row);
      row->setScale(0.8f);
      row->run(scaleTo(1, 0.15f).ease(backOut));
    })));
  // Told at once, while later rows are still to come.
  global->done("new_game.platforms_shown");
}

void PlatformPicker::show(Node& row, const Console& console, bool striped) {
  row.setName(nameOf(console));
  const auto text = [&](const char* name, const std::string& words) { setRich(*row.child<Label>(name), words); };
  const bool open = isOpen(console), system = isPlatform(console);
  row.child("bg")->setVisible(!striped);
  // A console's name loses its tags, since setRich would read them as markup.
  text("name", system ? LANG("STUDIO_SCOPE_NAME_", int(console.id())) : "<bb>" + withoutTags(console.name()));
  text("type", LANG("STUDIO_GINE_TYPE", console.source_type()));
  // Five pictures, one for every ten points: 37 gives 3, and from 40 on it is 4.
  row.child<Sprite>("quality")->setPicture("#ui/quality_" + std::to_string(std::clamp(console.quality() / 10, 0, 4)));
  const auto picture = row.child<Sprite>("gine");
  picture->setPicture(largePicture(system ? platformIcon(console.scope_id()) : consoleIcon(console.type())));
  text("yan_time", LANG("STUDIO_GINE_YAN_TIME", {{"text", helper::logic::getTimeString(console.dev_time())}}));
  text("energy", LANG("STUDIO_GINE_ENERGY_COST", {{"text", console.energy_cost()}}));
  if (console.source_type() == own) text("times", LANG("STUDIO_GINE_SELF_USE_TIME", {{"num1", console.use_times()}}));
  // The time left is worked out once, when the row is made, and doesn't count down here.
  if (console.source_type() == licence)
    text("times", LANG("STUDIO_GINE_OTHER_USE_TIME", {{"text", helper::time::intToCountDownNew(console.expire_time() - global->comm.server_time)}}));
  if (system) text("times", open ? LANG("STUDIO_GINE_SYSTEM_USE_TIME") : "<*123132555>");
  for (const char* name : {"yan_time", "energy"}) row.child(name)->setVisible(open);
  const auto button = row.child("btn");
  button->setVisible(!open);
  picture->setGrey(!open);
  // An open row can be tapped anywhere, a locked one only on its button. The handler keeps its own
  // copy of the record, because setList may replace the stored ones; the picker itself must
  // outlive the row.
  if (open)
    row.onTouch(app.commClickHandler([this, console] {
      close();
      pick_(console);
    }));
  else
    button->onTouch(app.commClickHandler([id = console.scope_id()] { toResearch(id); }));
}
