#include "app/component/main_layout.h"

#include <fmt/format.h>

#include <algorithm>
#include <span>

#include "app/app.h"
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
#include "app/global/player.h"
#include "app/helper/action.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr float hidden_x = 900, drawer_time = 0.2f;
constexpr int flight = 9871, pulse = 9870;
constexpr Point nowhere{-300, -300};
constexpr std::string_view drawer[] = {"img_staff", "img_zhuji", "img_store", "img_box", "img_achieve", "img_friend", "img_mail", "img_set"};

constexpr std::pair<std::string_view, const char*> captions[] = {
    {"img_sign", "MAIN_IMG_SIGNS"},  {"img_mission", "MAIN_IMG_MISSION"}, {"img_event", "MAIN_IMG_NEWS"},      {"img_activity", "MAIN_IMG_ACTIVITY"},
    {"img_sale", "MAIN_IMG_SALE"},   {"img_zone", "MAIN_IMG_ZONE"},       {"img_staff", "MAIN_IMG_STAFF"},     {"img_zhuji", "MAIN_IMG_ZHUJI"},
    {"img_store", "MAIN_IMG_STORE"}, {"img_box", "MAIN_IMG_BOX"},         {"img_achieve", "MAIN_IMG_ACHIEVE"}, {"img_mail", "MAIN_IMG_MAIL"},
    {"img_set", "MAIN_IMG_SET_1"},   {"img_rank", "MAIN_IMG_RANK"}};
constexpr std::string_view appear_later[] = {"img_email_open", "img_event", "img_task"};

void flyIn(Node& button, Point from, float later) {
  const Point home = button.position();
  button.setPosition(home + from);
  button.setOpacity(0);
  button.run(wait(later).then(fadeIn(0.001f)).then(moveTo(home, 0.3f).ease(backOut)).tagged(flight));
}

// At once, whatever it was on its way to.
void put(Node& button, Point place) {
  button.stop(flight);
  button.setOpacity(255);
  button.setPosition(place);
}

void caption(Node& button) {
  const auto text = std::ranges::find(captions, button.name(), &std::pair<std::string_view, const char*>::first);
  if (const auto label = button.find<Label>("txt"); label && text != std::end(captions)) label->setText(LANG(text->second));
}

}  // namespace

// Along an edge of the view, from a corner on.
struct MainLayout::Group {
  bool left, top, across;
  float x, y, between;
  std::vector<std::string_view> buttons;
  float later = 0;  // each flies in so much after the one before
};

MainLayout::MainLayout(Node& buttons, std::function<void(std::string_view)> press) : main_node(buttons), press_(std::move(press)) {}

void MainLayout::baseLayout(bool first) {
  open_ = false;
  for (const auto name : drawer) bind(*main_node.child("panel_more_btn")->child(name));
  for (const auto name : appear_later)
    if (first) main_node.child(name)->setVisible(false);
  const bool lying = view().lying();
  const std::vector<Group> visit = {{true, false, false, 10, 10, 0, {"img_friend"}}, {false, false, false, 10, 10, 0, {"img_back"}}};
  const std::vector<Group> groups = {
      {true, false, false, 10, 10, 0, {"img_zone"}, 0.1f},
      {true, true, false, 10, 110, 8,
       lying ? std::vector<std::string_view>{"img_activity", "img_sign", "img_mission", "img_chat"}
             : std::vector<std::string_view>{"img_sign", "img_mission", "img_left", "img_event"},
       0.1f},
      {false, false, false, 10, 10, 20, {"img_more", "img_sale"}},
      {false, true, false, 10, 210, 10, {"img_task", "img_email_open"}},
      {true, true, true, 260, 36, 10,
       lying ? std::vector<std::string_view>{"img_rank", "img_market", "img_cdk", "img_match", "img_investors"} : std::vector<std::string_view>{}},
      {false, true, true, 255, 30, 0, {"img_open"}}};
  // Those of the other shape go out of sight.
  for (const auto& child : main_node.children())
    if (child->name().starts_with("img_") && (visiting_ || child->name() != "img_question")) put(*child, nowhere);
  for (const Group& group : visiting_ ? visit : groups) place(group, first);
  const auto more = main_node.child("img_more"), panel = main_node.child("panel_more_btn");
  more->setZ(100);
  const float high = panel->size().h * panel->scale().y;
  panel->setPosition(view().size.w - 10 - more->size().w + 11, std::max(10 + more->size().h / 2 - 3, high / 2 + 2));  // beside it, once it has flown in
  setDrawer(0);
  isOpenSoon();
  const auto& player = global->player;
  if (app.config.game.EMAIL_FROM.GameShow && app.config.game.EMAIL_GAME_SHOW_PASS_ID > 0) emailOpenEvent(false);
  btnQuestion(player.flag_ask_open_status(), player.flag_ask_id(), player.flag_ask_status());
  if (first) flyIn(*main_node.child("img_question"), lying ? Point{0, 200} : Point{200, 0}, 0.5f);
}

void MainLayout::reflashZoneInfor(int64_t friend_id) {
  visiting_ = friend_id > 0;
  baseLayout();
}

void MainLayout::place(const Group& group, bool first) {
  const Size all = view().size;
  float x = group.x, y = group.y;
  int number = 0;
  for (const auto name : group.buttons) {
    Node& button = *main_node.child(name);
    const Size size = button.size();
    const Point home{group.left ? x + size.w / 2 : all.w - x - size.w / 2, group.top ? all.h - y - size.h / 2 : y + size.h / 2};
    ++number;
    if (group.across)
      x += size.w + group.between + (number == 4 ? 10 : 0);
    else
      y += size.h + group.between;
    put(button, home);
    if (!bind(button)) continue;
    if (name == "img_task" || name == "img_email_open") button.every(2, [&button] { helper::action::shakeNode(button, 8); });
    if (first) flyIn(button, group.across ? Point{0, 200} : Point{group.left ? -200.f : 200.f, 0}, 0.5f + group.later * float(number));
  }
}

bool MainLayout::bind(Node& button) {
  if (button.hasTouch()) return false;
  caption(button);
  button.onTouch(app.commClickHandler([this, name = std::string(button.name())] { press_(name); }));
  return true;
}

// ---- The drawer ----

void MainLayout::onBtnMore() {
  open_ = !open_;
  setDrawer(drawer_time);
}

void MainLayout::setDrawer(float seconds) {
  const auto panel = main_node.child("panel_more_btn");
  const auto slide = [&](Node& node, float x) {
    node.stop(flight);
    const Point to{open_ ? x : hidden_x, node.position().y};
    if (seconds > 0)
      node.run(moveTo(to, seconds).ease(sineOut).tagged(flight));
    else
      node.setPosition(to);
  };
  slide(*panel->child("morePanel"), 27);
  // From the right; a standing view has them in two rows.
  const bool lying = view().lying();
  const size_t row = lying ? std::size(drawer) : std::size(drawer) / 2;
  const float first = lying ? 745 : 401, step = lying ? 90 : 104;
  for (size_t i = 0; i < std::size(drawer); ++i) slide(*panel->child(drawer[i]), first - step * float(i % row));
  const auto more = main_node.child("img_more");
  more->child<Sprite>("img")->setPicture(open_ ? "#main/img_more_hide" : "#main/img_more_show");
  more->child<Label>("txt")->setText(std::string(lang::translated(open_ ? "收起" : "菜单")));
}

void MainLayout::move_effect(std::string_view name) {
  const auto node = main_node.find(name);
  if (!node) return;
  node->stop(pulse);
  node->setScale(1);
  node->run(scaleTo(1.1f, 0.05f).then(scaleTo(1, 0.05f)).then(scaleTo(0.9f, 0.05f)).then(scaleTo(1, 0.05f)).tagged(pulse));
}

// ---- What comes and goes ----

void MainLayout::isOpenSoon() {
  const auto button = main_node.child("img_open");
  const csv::SystemUnlock* next = nullptr;
  for (const auto& row : csv::system_unlock)
    if (row.remind > 0 && row.lv > global->player.level() && (!next || row.lv < next->lv)) next = &row;
  button->setVisible(next);
  if (!next) return;
  button->child<Sprite>("img")->setPicture("#lose_path/" + std::string(next->icon));
  button->child<Label>("txt")->setText(LANG("STUDIO_WORK_LEVEL_MAIN", {{"level", next->lv}}));
}

void MainLayout::emailOpenEvent(bool hide) { main_node.child("img_email_open")->setVisible(!hide); }

void MainLayout::btnQuestion(int open_status, int ask_id, int ask_status) {
  if (visiting_) return;
  const auto button = main_node.child("img_question");
  const Size all = view().size;
  const bool asked = open_status == 1 && ask_id && ask_status == 0;
  if (asked) bind(*button);
  if (asked || (button->hasTouch() && ask_status != 1)) {  // beside the way to the other map; in a narrow view below the invitation
    put(*button, view().lying() ? Point{150, 46} : Point{all.w - 52, all.h - 440});
  } else if (ask_status == 1) {
    put(*button, nowhere);
  }
}

void MainLayout::btnStateChange(int event_id, int old_event_id) {
  const auto row = csv::company_random_event(event_id ? event_id : old_event_id);
  if (row && row->mission_type == 1) main_node.child("img_event")->setVisible(event_id != 0);
}

namespace {
bool calls(int64_t id) {
  const auto& employee = id > 0 ? global->employee.getEmployee(id) : EmployeeManager::Employee();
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
  const bool reward = global->papa.isRewatdGet();  // it comes first
  staff_ = reward ? story : calls(employee) ? employee : calls(staff_) ? staff_ : whoCalls();
  button->setVisible(staff_ != 0);
  if (!staff_) return;
  const int face = reward ? PapaMissionManager::messenger : global->employee.getEmployee(staff_)->employee_id();
  button->child<Sprite>("icon")->setPicture("#avator/" + std::string(csv::employee(face)->avator));
  button->child<Label>("txt")->setText(reward ? LANG("MISSION_REWARD") : std::string(lang::translated("有事找你")));
}
