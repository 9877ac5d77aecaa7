#include "app/scenes/hub_scene.h"

#include <algorithm>

#include "app/app.h"
#include "app/component/map_view.h"
#include "app/config/lang.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/player.h"
#include "app/global/pop.h"
#include "app/global/red.h"
#include "app/global/windows.h"
#include "app/helper/action.h"
#include "app/helper/go_to.h"
#include "app/helper/links.h"
#include "app/helper/music.h"
#include "app/net/commands/login.h"
#include "app/net/commands/player.h"
#include "app/net/commands/rank.h"
#include "app/system/log.h"
#include "app/system/popup_layer.h"
#include "app/system/upward.h"

using namespace stage;

namespace {

// What a button opens, from which row of "system_unlock" on, whether the forced tutorial keeps it shut, and what the window is told.
struct Way {
  std::string_view button, module;
  int feature = 0;
  bool free = true;
  Args (*with)() = [] { return Args(); };
};
constexpr Way ways[] = {
    {"img_sign", "app.module.welfare.Welfare"},
    {"img_mission", "app.module.task.Task", 0, false},
    {"img_left", "app.module.main.BtnLayer", 0, false},
    {"img_event", "app.module.company.CompanyCutOff", 0, true, [] { return Args{global->player.flag_event_id()}; }},
    {"img_activity", "app.module.calendar.Calendar"},
    {"img_sale", "app.module.studio.SaleLayer", 19},
    {"img_email_open", "app.module.emailopen.EmailOpen"},
    {"img_rank", "app.module.rank.AllRankLayer", 5},
    {"img_cdk", "app.module.main.CDKRewardLayer"},
    {"img_match", "app.module.match.GameMatch", 4},
    {"img_open", "app.module.main.OpenSoon"},
    {"img_question", "app.module.main.Question", 0, true, [] { return Args{global->player.flag_ask_id()}; }},
    {"img_staff", "app.module.staff.StaffList", 0, false, [] { return Args{false}; }},
    {"img_zhuji", "app.module.develop.DevelopMainLayer", 6},
    {"img_store", "app.module.store.StoreLayout", 0, false},
    {"img_box", "app.module.box.BoxList", 0, false},
    {"img_achieve", "app.module.achieve.AchieveWall"},
    {"img_friend", "app.module.friend.Friend", 0, false},
    {"img_mail", "app.module.mail.MailMain"},
    {"img_set", "app.module.set.SetMain"},
};

// The staff's dot before the menu's, which looks at it.
struct Dot {
  std::string_view button;
  RedTypes type;
  Point offset;
  bool task = false;  // it waves
};
constexpr Dot dots[] = {{"img_mission", RedTypes::Mission, {-12, -11}, true},
                        {"img_sign", RedTypes::Welfare, {-12, -11}},
                        {"img_zone", RedTypes::Zone, {-12, -11}},
                        {"img_left", RedTypes::Left, {-12, -11}},
                        {"panel_more_btn/img_staff", RedTypes::Employee, {-14, -24}},
                        {"panel_more_btn/img_box", RedTypes::Box, {-14, -24}},
                        {"panel_more_btn/img_friend", RedTypes::Friend, {-14, -24}},
                        {"panel_more_btn/img_mail", RedTypes::Mail, {-14, -24}},
                        {"panel_more_btn/img_achieve", RedTypes::Achieve, {-14, -24}},
                        {"img_more", RedTypes::Menu, {-12, -11}},
                        {"img_sale", RedTypes::Sale, {-12, -11}},
                        {"img_market", RedTypes::Market, {-8, -8}, true},
                        {"img_investors", RedTypes::Investor, {-8, -8}},
                        {"panel_more_btn/img_store", RedTypes::Store, {-14, -24}}};

Ref<Node> buttonsOf(Scene& scene) {
  auto made = app.loadJson(&scene, "MainScene");
  made->setName("main_node");
  return made;
}

}  // namespace

HubScene::HubScene(std::string_view name, std::string_view music)
    : main_layout(*buttonsOf(*this), [this](std::string_view button) { press(button); }), music_(music) {
  main_node = child("main_node");
  loadSheet("parts");  // nearly every window has something of it
  setName(name);
  helper::music::stopAllSounds();
  resumeBackScene();
}

void HubScene::resumeBackScene() { helper::music::playMusic(music_, true); }

void HubScene::enterHub(MapView& map, int64_t friend_id) {
  printft("{} onEnter", name());
  top_bar = make<TopBar>(friend_id);
  add(top_bar, -1);  // its shade lies below the buttons
  main_layout.baseLayout(true);
  main_layout.btnStateChange(int(global->player.flag_event_id()), 0);
  every(1, [this] { checkRed(); });
  after(6, [] { SCREEN_LOCK(); });
  listenTo(PLAYER_FLAG_GET, [this](auto...) { refresh(); });  // the last answer that the model asks for then
  // Who has won a part of the market since he last asked; or, with no news, the market itself.
  listen<RANK_COMPANY_NOTIFYS>([](const auto& news) {
    if (news.list_size())
      openModule("app.module.rank.MarkOverLayer", {news.list(0)});
    else
      openModule("app.module.rank.MarketRankLayer");
  });
  // A league's step up or down. Celebrations that are on the way come first.
  listen<RANK_CHANGE_NOTIFY>([this](const auto& notice) {
    if (const auto before = find("RankLayer_texiao")) before->remove();
    if (global->pop.getGetGameState() || global->guide.isFunGuide())
      global->pop.addPopLayer("app.module.rank.RankLayer", {notice});
    else
      openWindow("RankLayer", {notice});
  });
  upward::mapIgnoresTaps = [map = Weak<MapView>(&map)] {
    if (const auto view = map.lock()) view->setSwallTouch();
  };
  helper::action::hub.part = [self = Weak<HubScene>(this)](std::string_view path) -> Ref<Node> {
    const auto scene = self.lock();
    if (!scene) return {};
    if (const auto block = scene->top_bar->seek(path)) return block;
    const bool hidden = path.starts_with("panel_more_btn/") && !scene->main_layout.drawerOpen();
    return scene->main_node->find(hidden ? "img_more" : path);
  };
  helper::action::hub.pulse = [self = Weak<HubScene>(this)](std::string_view path) {
    if (const auto scene = self.lock())
      scene->main_layout.move_effect(path.starts_with("panel_more_btn/") && !scene->main_layout.drawerOpen() ? "img_more" : path);
  };
}

bool HubScene::welcome() {
  checkRed();
  if (!std::exchange(global->comm.scene.main.is_first_in, false)) return false;
  app.net.send<CLIENT_LOGIN_OK>();
  printft("Client login ok sent!");
  return true;
}

void HubScene::refresh() {
  top_bar->setAllFields();
  checkRed();
}

// What the company is too small for looks so; a tap says from when on.
void HubScene::showClosed() {
  const auto show = [this](std::string_view name, int feature) {
    const auto button = main_node->seek(name);
    const bool closed = global->player.level() < csv::system_unlock(feature)->lv;
    button->child<Sprite>("img")->setGrey(closed);
    button->child("closed")->setVisible(closed);
  };
  for (const Way& way : ways)
    if (way.feature) show(way.button, way.feature);
  show("img_investors", 17);
  show("img_market", 20);
}

void HubScene::checkRed() {
  showClosed();
  for (const Dot& dot : dots) {
    const auto button = main_node->child(dot.button);
    if (dot.type == RedTypes::Zone && name() == "ZoneScene") {  // he is there
      if (const auto old = button->find("RedPoint")) old->remove();
      continue;
    }
    const bool drawer = dot.button.starts_with("panel_more_btn");
    if (global->red.checkRed(dot.type) != bool(button->find("RedPoint")))
      global->red.checkRed(button.get(), dot.type, {},
                           {.offset = dot.offset, .corner = 2, .texture = "#main/news", .scale = drawer ? 1.3f : 1, .useTaskAnim = dot.task});
  }
}

void HubScene::press(std::string_view button) {
  if (button == "img_more") return main_layout.onBtnMore();
  if (button == "img_chat" || button == "img_talk")  // it stands behind "More" in the other view
    return helper::links::toChat({std::string(), std::string(name()), false, std::function<void()>()});
  if (button == "img_investors") {
    if (helper::logic::levelOpens(17) && helper::logic::fameOpens(17)) openModule("app.module.investors.InvestorMatch");
    return;
  }
  if (button == "img_market") {
    if (!helper::logic::levelOpens(20)) return;
    if (global->player.rank_id() < 3) return upward::toast(LANG("MARKET_NOT_OPEN"));
    return void(app.net.send<RANK_COMPANY_NOTIFYS>());
  }
  const auto way = std::ranges::find(ways, button, &Way::button);
  if (way == std::end(ways) || (!way->free && !upward::isForceOver())) return;
  if (!way->feature || helper::logic::levelOpens(way->feature)) openModule(way->module, way->with());
}
