/*
 * Builds the buttons of a hub and of its drawer from the table hubButtons(), and stands them along
 * the edges of the view. The constructor draws them out of sight; baseLayout() then sends the
 * hub's buttons away and puts back those that belong to the present shape, or to a visit, group by
 * group. It can be called again at any change of shape, since bind() gives a button its handler
 * once. A press goes out through press_ with the button's name. The later methods show, hide or
 * fill single buttons from the player's state.
 */
#include "app/component/main_layout.h"

#include <algorithm>

#include "app/app.h"
#include "app/component/hub_buttons.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/csv/tables/company_random_event.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/papa.h"
#include "app/global/pass.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/system/node_ext.h"
#include "stage/layout.h"
#include "stage/scene.h"

using namespace stage;

namespace {

// Inside the panel, a closed drawer and its buttons stand at this x.
constexpr float hidden_x = 900, drawer_time = 0.2f;
// Tags, so that stopping a flight leaves a pulse alone, and the other way round.
constexpr int flight = 9871, pulse = 9870;
constexpr Point nowhere{-300, -300};
constexpr std::string_view appear_later[] = {"img_email_open", "img_event", "img_task"};

// The button's own fields are laid over kind, and it waits out of sight until place() or
// setDrawer() gives it a position.
void draw(Node& parent, const HubButton& button, nlohmann::json kind) {
  kind.update({{"name", button.name}, {"icon", button.picture}, {"caption", button.caption}, {"at", {nowhere.x, nowhere.y}}});
  const auto made = buildLayout(std::move(kind));
  translate(*made);
  parent.add(made);
}

// The button must already stand at its home, which is read here before it is moved off. It stays
// invisible while it waits for its turn.
void flyIn(Node& button, Point from, float later) {
  const Point home = button.position();
  button.setPosition(home + from);
  button.setOpacity(0);
  button.run(wait(later).then(fadeIn(0.001f)).then(moveTo(home, 0.3f).ease(backOut)).tagged(flight));
}

// At once, whatever it was on its way to.
void put(Node& button, Point place) {
  // The flight has to stop first, or it would carry the button on from its new place. It may also
  // have been caught while still invisible, hence the full opacity.
  button.stop(flight);
  button.setOpacity(255);
  button.setPosition(place);
}

}  // namespace

// Along an edge of the view, from a corner on.
struct MainLayout::Group {
  // A mask of HubButton bits; a button belongs to the group if it has one of them.
  unsigned where;
  bool left = false, top = false;  // else the right edge, and the lower one
  bool across = false;             // else up or down
  float x = 10, y = 10, between = 0;
  float later = 0;  // each flies in so much after the one before
};

MainLayout::MainLayout(Node& buttons, std::function<void(std::string_view)> press) : main_node(buttons), press_(std::move(press)) {
  for (const HubButton& button : hubButtons()) {
    // A button with both bits is drawn twice under the same name, once in the drawer and once on
    // the hub.
    if (button.where & HubButton::drawer) draw(*main_node.child("panel_more_btn"), button, {{"is", "drawer_button"}});
    // One without a picture isn't drawn here, though place() still looks it up by its name.
    if (button.onHub() && !button.picture.empty()) draw(main_node, button, {{"is", "hub_button"}, {"size", {button.size(), button.size()}}});
  }
}

// May run again whenever the view or the visit changes. The drawer shuts each time, and the
// buttons that appear later are hidden only on the first run, so that a new layout doesn't undo
// what events have shown since.
void MainLayout::baseLayout(bool first) {
  open_ = false;
  for (const HubButton& button : hubButtons())
    if (button.where & HubButton::drawer) bind(*main_node.child(button.path()));
  for (const auto name : appear_later)
    if (first) main_node.child(name)->setVisible(false);
  const bool lying = view().lying();
  const std::vector<Group> visit = {{.where = HubButton::visit_left, .left = true}, {.where = HubButton::visit_right}};
  const unsigned down_left = lying ? HubButton::left_lying : HubButton::left_standing;
  std::vector<Group> groups = {{.where = HubButton::map, .left = true, .later = 0.1f},
                               {.where = down_left, .left = true, .top = true, .y = 110, .between = 8, .later = 0.1f},
                               {.where = HubButton::menu | HubButton::above_menu, .between = 20},
                               {.where = HubButton::right, .top = true, .y = 210, .between = 10},
                               {.where = HubButton::next, .top = true, .across = true, .x = 255, .y = 30}};
  if (lying) groups.push_back({.where = HubButton::top, .left = true, .top = true, .across = true, .x = 260, .y = 36, .between = 10});
  // Those of the other shape go out of sight.
  for (const auto& child : main_node.children())
    if (child->name().starts_with("img_") && child->name() != "img_question") put(*child, nowhere);
  // On a visit only the two visiting groups are placed, so the other buttons stay out of sight.
  for (const Group& group : visiting_ ? visit : groups) place(group, first);
  const auto more = main_node.child("img_more"), panel = main_node.child("panel_more_btn");
  more->setZ(100);
  // Before the panel's height is read below, because this is what sets its size.
  setDrawer(0);
  if (const auto line = main_node.find("Test_input")) line->setVisible(false);  // its button may have gone
  const float high = panel->size().h * panel->scale().y;
  panel->setPosition(view().size.w - 10 - more->size().w + 11, std::max(10 + more->size().h / 2 - 3, high / 2 + 2));  // beside it, once it has flown in
  isOpenSoon();
  const auto& player = global->player;
  if (global->pass.letter.waits) emailOpenEvent(false);
  // The question button was left out of the sweep above, so it keeps its place unless this call
  // moves it.
  btnQuestion(player.flag_ask_open_status(), player.flag_ask_id(), player.flag_ask_status());
  // Last, since flyIn() takes the position of this moment as the home.
  if (first) flyIn(*main_node.child("img_question"), lying ? Point{0, 200} : Point{200, 0}, 0.5f);
}

// Nothing flies here: the buttons change places at once.
void MainLayout::reflashZoneInfor(int64_t friend_id) {
  visiting_ = friend_id > 0;
  baseLayout();
}

// Goes through the table in its order and moves x or y on past each button of the group, so the
// order of the rows is the order on the screen.
void MainLayout::place(const Group& group, bool first) {
  const Size all = view().size;
  float x = group.x, y = group.y;
  int number = 0;
  for (const HubButton& row : hubButtons()) {
    if (!(row.where & group.where)) continue;
    Node& button = *main_node.child(row.name);
    const Size size = button.size();
    // The centre of the button. With an x of 10 and a width of 80 that is 50 from the left, or 590
    // from the right in a view 640 wide.
    const Point home{group.left ? x + size.w / 2 : all.w - x - size.w / 2, group.top ? all.h - y - size.h / 2 : y + size.h / 2};
    ++number;
    // In a group that runs across, the gap after the fourth button is 10 wider.
    if (group.across)
      x += size.w + group.between + (number == 4 ? 10 : 0);
    else
      y += size.h + group.between;
    // Only after x or y has moved on: the chat button stays out of sight, but its room is kept
    // free.
    if (row.name == "img_chat" && !app.config.game.IS_OPEN_TEST) continue;
    put(button, home);
    // A button that was bound before goes no further. Otherwise each new layout would start one
    // more shaking timer on it.
    if (!bind(button)) continue;
    if (row.where & HubButton::right) button.every(2, [&button] { helper::action::shakeNode(button, 8); });
    // With a later of 0.1, the third button of its group sets off after 0.8 s.
    if (first) flyIn(button, group.across ? Point{0, 200} : Point{group.left ? -200.f : 200.f, 0}, 0.5f + group.later * float(number));
  }
}

// The name is copied into the handler. It is the bare name, not the path, so a button in the
// drawer and its twin on the hub press the same.
bool MainLayout::bind(Node& button) {
  if (button.hasTouch()) return false;
  button.onTouch(app.commClickHandler([this, name = std::string(button.name())] { press_(name); }));
  return true;
}

// ---- The drawer ----

void MainLayout::onBtnMore() {
  open_ = !open_;
  setDrawer(drawer_time);
}

// It is as large as its buttons need. They stand in rows from the right, the first ones lowest.
void MainLayout::setDrawer(float seconds) {
  const auto panel = main_node.child("panel_more_btn"), sheet = panel->child("morePanel");
  std::vector<Ref<Node>> buttons;
  for (const HubButton& button : hubButtons())
    if (button.where & HubButton::drawer) buttons.push_back(main_node.child(button.path()));
  const bool lying = view().lying();
  // Rows are rounded up and then filled evenly: nine buttons lying, at most eight in a row, make
  // two rows of five and four, not of eight and one.
  const size_t most = lying ? 8 : 4, rows = (buttons.size() + most - 1) / most, in_row = (buttons.size() + rows - 1) / rows;
  const float step = lying ? 90 : 104;
  // For those nine, 90 * 5 + 53 = 503 wide and 138 + 134 = 272 high.
  const Size size{step * float(in_row) + (lying ? 53 : 20), 138 + 134 * float(rows - 1)};
  sheet->setSize(size);
  panel->setSize({size.w + 27, size.h});
  // Closed and open differ only in x, so things slide sideways. Stopping the flight first lets a
  // quick second press turn them round from where they are.
  const auto slide = [&](Node& node, Point open) {
    node.stop(flight);
    const Point to{open_ ? open.x : hidden_x, open.y};
    if (seconds > 0)
      node.run(moveTo(to, seconds).ease(sineOut).tagged(flight));
    else
      node.setPosition(to);
  };
  slide(*sheet, {27, size.h / 2});
  // Columns count from the right and rows from below. Number 6 of the nine, counted from 0, has
  // column 1 and row 1: x is 503 - 28 - 90 = 385 and y is 200.
  for (size_t i = 0; i < buttons.size(); ++i) slide(*buttons[i], {size.w - (lying ? 28 : 35) - step * float(i % in_row), 69 + 131 * float(i / in_row)});
  main_node.child("img_question")->setVisible(!open_ && !visiting_);  // it would stick out
  const auto more = main_node.child("img_more");
  more->child<Sprite>("img")->setPicture(open_ ? "#main/img_more_hide" : "#main/img_more_show");
  more->child<Label>("txt")->setText(LANG(open_ ? "MAIN_IMG_LESS" : "MAIN_IMG_MORE"));
}

void MainLayout::move_effect(std::string_view name) {
  const auto node = main_node.find(name);
  if (!node) return;
  // A pulse that is cut short may leave the button at an odd size, so the scale goes back to 1
  // before the next begins.
  node->stop(pulse);
  node->setScale(1);
  node->run(scaleTo(1.1f, 0.05f).then(scaleTo(1, 0.05f)).then(scaleTo(0.9f, 0.05f)).then(scaleTo(1, 0.05f)).tagged(pulse));
}

// ---- What comes and goes ----

void MainLayout::isOpenSoon() {
  const auto button = main_node.child("img_open");
  const csv::SystemUnlock* next = nullptr;
  // Looks for the lowest level above the player's among the rows with a remind. Of several with
  // the same level the first one stays, and if there is none the button is hidden.
  for (const auto& row : csv::system_unlock)
    if (row.remind > 0 && row.lv > global->player.level() && (!next || row.lv < next->lv)) next = &row;
  button->setVisible(next);
  if (!next) return;
  button->child<Sprite>("img")->setPicture("#lose_path/" + std::string(next->icon));
  button->child<Label>("txt")->setText(LANG("STUDIO_WORK_LEVEL_MAIN", {{"level", next->lv}}));
}

void MainLayout::emailOpenEvent(bool hide) { main_node.child("img_email_open")->setVisible(!hide); }

// A status of 1 sends the button away. It is brought in only if the status is 0, there is an id
// and open_status is 1; in other cases it stays as it is.
void MainLayout::btnQuestion(int open_status, int ask_id, int ask_status) {
  const auto button = main_node.child("img_question");
  if (ask_status == 1) put(*button, nowhere);
  if (open_status != 1 || !ask_id || ask_status != 0) return;
  bind(*button);
  put(*button, {150, 46});  // beside the way to the other map
}

void MainLayout::btnStateChange(int event_id, int old_event_id) {
  // With an event_id of 0 the event is over, and the old id tells which row it was. Only events of
  // mission type 1 touch the button.
  const auto row = csv::company_random_event(event_id ? event_id : old_event_id);
  if (row && row->mission_type == 1) main_node.child("img_event")->setVisible(event_id != 0);
}

namespace {
bool calls(int64_t id) {
  // Ids of 0 and below stand for no employee, so the story's messenger, kept in staff_ as -100,
  // doesn't count as calling.
  const auto& employee = id > 0 ? global->employee.getEmployee(id) : EmployeeManager::Employee();
  // The event must be due by the server's time. Besides, he must have a node and not be walking.
  const bool needs = employee && employee->event_id() > 0 && employee->event_time() <= global->comm.server_time;
  return needs && global->employee.EmployeeNode(id) && !global->employee.isWalking(id);
}
// The first one who needs something and isn't on his way.
int64_t whoCalls() {
  for (const auto& [no, studio] : global->company.getCompanyList())
    for (const int64_t id : studio->id_employees().array())
      if (calls(id)) return id;
  return 0;
}
}  // namespace

void MainLayout::showStaffEvent(int64_t employee) {
  constexpr int64_t story = -100;
  const auto button = main_node.child("img_task");
  const bool reward = global->papa.isRewatdGet();  // before whoever needs something
  // After the reward comes the one asked for, then the one already shown as long as he still needs
  // something, and only then a search. So the face doesn't change while its matter is open.
  staff_ = reward ? story : calls(employee) ? employee : calls(staff_) ? staff_ : whoCalls();
  button->setVisible(staff_ != 0);
  if (!staff_) return;
  // Without a reward staff_ has passed calls(), so the employee is there.
  const int face = reward ? PapaMissionManager::messenger : global->employee.getEmployee(staff_)->employee_id();
  button->child("notice")->setVisible(!reward);
  button->child<Sprite>("icon")->setPicture("#avator/" + std::string(csv::employee(face)->avator));
  button->child<Label>("txt")->setText(reward ? LANG("MISSION_REWARD") : std::string(lang::translated("有事找你")));
}
