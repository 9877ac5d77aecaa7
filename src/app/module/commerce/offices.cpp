/*
 * Edits a league's positions on two tabs, one for names and order, one for rights. Names and
 * rights go through the queue wishes_: wish appends a request, tell sends the first, and answered
 * removes it and sends the next, so the owner must call answered after each reply. Adding,
 * deleting and moving are sent directly. ladder_ belongs to the owner and may change after a draw,
 * so moving and deleting check what was drawn against it.
 */
#include "app/module/commerce/offices.h"

#include <algorithm>

#include "app/app.h"
#include "app/component/drop_down.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/config/limits.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/net/commands/commerce.h"
#include "app/system/node_ext.h"
#include "stage/list.h"

using namespace stage;
using Position = Offices::Position;

namespace {

constexpr int ordinary = 3;  // the last of the three positions that every league has

// Pointers to generated accessors, so that one loop can show or copy all the rights.
struct Right {
  int32_t (Position::*get)() const;
  void (Position::*set)(int32_t);
};
// Indices into all_rights, which must follow its order. That order also ties each right to its
// box, right_1 for index 0.
enum { upgrade = 1, manage = 2, impeach = 3 };
constexpr Right all_rights[] = {
    {&Position::modify_purpose, &Position::set_modify_purpose},
    {&Position::upgrade_league, &Position::set_upgrade_league},
    {&Position::manage_position, &Position::set_manage_position},
    {&Position::impeach_chairman, &Position::set_impeach_chairman},
    {&Position::add_member, &Position::set_add_member},
    {&Position::remove_member, &Position::set_remove_member},
    {&Position::promotion, &Position::set_promotion},
    {&Position::demotion, &Position::set_demotion},
};

std::string boxOf(size_t right) { return "rights/right_" + std::to_string(right + 1); }

}  // namespace

void Offices::wire() {
  add_->onTouch(app.commClickHandler([this] {
    if (ladder_.size() >= limits::titles) return helper::pop::message(LANG("COMMERCE_ADD_GRADE"));
    app.net.send<LEAGUE_ADD_POS>();
  }));
  for (size_t i = 0; i < std::size(all_rights); ++i) page_->child(boxOf(i))->onTouch(app.tintClickHandler([this, i] { flip(i); }));
}

// Points into ladder_, so the result is good only until the ladder changes; null if the position
// is gone.
const Position* Offices::held(int id) const {
  const auto found = std::ranges::find(ladder_, id, &Position::pos_id);
  return found == ladder_.end() ? nullptr : &*found;
}

void Offices::draw(const Position& own, bool anew) {
  own_index_ = own.pos_index();
  // Drawing now would put the ladder's old values over changes not yet answered.
  if (!wishes_.empty()) return tell();  // the page already shows what is wished for
  const int tab = tabs_.selected();
  if (!tab) return tabs_.select(names);
  // A plain refresh keeps the position chosen on the rights tab; a fresh visit goes through show,
  // which chooses one.
  tab == rights && !anew ? drawRights() : show(tab);
}

void Offices::show(int tab) {
  page_->child("names")->setVisible(tab == names);
  page_->child("rights")->setVisible(tab == rights);
  if (tab == names) return drawNames();
  // The choice falls on the position right below the player's own: at index 2, the one with index
  // 3.
  const auto next = std::ranges::find(ladder_, own_index_ + 1, &Position::pos_index);
  if (own_index_ == ordinary)
    chosen_ = ordinary;
  else if (next != ladder_.end())
    chosen_ = next->pos_id();
  drawRights();
}

// ---- Names and order ----

void Offices::drawNames() {
  const auto list = page_->child<List>("names/list");
  std::string open, typed;
  for (const auto& row : list->items()) {
    if (row == add_) continue;
    const auto name = row->child<Edit>("name");
    // Detached before the rows go, or closing the field could call rename with half a name. The
    // open field's text is kept and put back below.
    name->onEvent({});  // what goes now hasn't been typed to its end
    if (!name->isOpen()) continue;
    open = row->name();
    typed = name->text();
  }
  list->removeItems();
  list->fill(ladder_.size(), [this, ladder = ladder_](Node& row, size_t i) {
    const Position& position = ladder[i];
    row.setName("position_" + std::to_string(position.pos_id()));
    setRich(*row.child<Label>("rank"), LANG("COMMERCE_GRADE_NAME", {{"num", i + 1}}));
    const auto name = row.child<Edit>("name");
    name->setText(position.pos_name());
    name->onEvent([this, position](Edit& edit, Edit::Event event) {
      if (event == Edit::closed) rename(edit, position);
    });
    for (const char* button : {"btn_up", "btn_down", "btn_delete"}) row.child(button)->setVisible(position.pos_id() > ordinary);
    // The first two rows and the last one are fixed, so row i = 2 can't rise and the last but one
    // can't sink: of five rows, i = 3.
    gray(*row.child("btn_up"), i == 2, i != 2);
    gray(*row.child("btn_down"), i + 2 == ladder.size(), i + 2 != ladder.size());
    row.child("btn_up")->onTouch(app.commClickHandler([this, position] { move(position, -1); }));
    row.child("btn_down")->onTouch(app.commClickHandler([this, position] { move(position, 1); }));
    row.child("btn_delete")->onTouch(app.commClickHandler([this, id = position.pos_id()] {
      // The position may have been deleted since the row was drawn.
      if (held(id)) app.net.send<LEAGUE_DELETE_POS>([=](auto& request) { request.set_id(id); });
    }));
  });
  const bool full = ladder_.size() >= limits::titles;
  add_->setTitle(LANG(full ? "COMMERCE_ADD_GRADE_GRAY" : "COMMERCE_ADD_GRADE_COMM"));
  gray(*add_, full, !full);
  list->append(add_);
  // The row's name holds the id, so this is the same position even after a move; a deleted one
  // isn't opened again.
  if (const auto row = open.empty() ? Ref<Node>() : list->seek(open)) {
    row->child<Edit>("name")->setText(typed);
    row->child<Edit>("name")->open();
  }
}

void Offices::rename(Edit& edit, const Position& position) {
  if (helper::mystring::nameWidth(edit.text()) > limits::name) {
    helper::pop::message(LANG("COMMERCE_GRADE_INPUT_ILLEGAL"));
    return edit.setText("");  // its hint asks for another one
  }
  if (edit.text().empty()) return edit.setText(position.pos_name());
  if (edit.text() == position.pos_name()) return;
  // Carries no rights; flip knows such a request by its name and passes it over.
  Position request;
  request.set_pos_id(position.pos_id());
  request.set_pos_index(position.pos_index());
  request.set_pos_name(edit.text());
  wish(request);
}

// One after another: the link takes no second one until the first is answered.
void Offices::wish(const Position& request) {
  wishes_.push_back(request);
  tell();
}
void Offices::tell() {
  // The first stays in the queue while it is under way, so a later call can send it again.
  if (!wishes_.empty()) app.net.send<LEAGUE_MODIFY_POS>([this](Position& request) { request = wishes_.front(); });
}
void Offices::answered() {
  // A refused wish goes too, or it would hold up the rest.
  if (!wishes_.empty()) wishes_.pop_front();
  tell();
}

void Offices::move(const Position& drawn, int step) {
  const auto* now = held(drawn.pos_id());
  // The drawn index must still hold, or the step would lead to another neighbour than the player
  // saw.
  if (!now || now->pos_index() != drawn.pos_index()) {
    helper::pop::message(LANG("COMMERCE_AUTH_MODIFY_ERROR"));
    return void(app.net.send<LEAGUE_POS_LIST>());
  }
  const auto other = std::ranges::find(ladder_, int64_t(drawn.pos_index()) + step, &Position::pos_index);
  if (other == ladder_.end()) return;
  app.net.send<LEAGUE_MODIFY_POS_INDEX>([&](auto& request) {
    request.set_from_pos(drawn.pos_id());
    request.set_to_pos(other->pos_id());
  });
}

// ---- Rights ----

void Offices::drawRights() {
  if (!held(chosen_)) chosen_ = ordinary;
  std::vector<std::string> options;
  std::vector<int> ids;
  for (const auto& position : ladder_) {
    options.push_back(position.pos_name());
    ids.push_back(position.pos_id());
  }
  const auto chosen = size_t(std::ranges::find(ids, chosen_) - ids.begin());
  // ids is copied along with the options, so an option number keeps its meaning even if ladder_
  // changes later.
  dropDown(*page_->child("rights/position"), std::move(options), chosen, [this, ids](size_t option) {
    chosen_ = ids[option];
    drawTicks();
  });
  drawTicks();
}

// Some rights go with the position and can't be given: everybody may call a vote, nobody upgrades, and ordinary members manage nothing.
void Offices::drawTicks() {
  const auto* position = held(chosen_);
  if (!position) return;
  const bool below = position->pos_index() > own_index_;
  for (size_t i = 0; i < std::size(all_rights); ++i) {
    const bool never = i == upgrade || (i == manage && chosen_ == ordinary), always = i == impeach;
    const bool granted = (position->*all_rights[i].get)() == 1;
    const auto box = page_->child(boxOf(i));
    // The player's own position and higher ones show what is stored. Lower ones show the fixed
    // rights as they hold: with impeach at 0 the tick is still on.
    box->child<Button>("tick")->setPressed(below ? (granted || always) && !never : granted);
    const bool free = below && !never && !always;
    gray(*box->child("tick"), !free);
    box->setTouchable(free);
    box->child("txt")->setOpacity(free ? 255 : 140);
  }
}

void Offices::flip(size_t right) {
  const auto* position = held(chosen_);
  if (!position) return;
  const auto tick = page_->child<Button>(boxOf(right) + "/tick");
  tick->setPressed(!tick->pressed());
  Position request;
  request.set_pos_id(position->pos_id());
  request.set_pos_index(position->pos_index());
  for (const auto& [get, set] : all_rights) (request.*set)((position->*get)());
  // The latest queued rights of this position replace those from the ladder. Quick taps on right_5
  // and then right_7 thus end in a second request that carries both changes.
  for (const auto& wished : wishes_)
    if (wished.pos_id() == chosen_ && !wished.has_pos_name()) request = wished;
  (request.*all_rights[right].set)(tick->pressed());
  wish(request);
}
