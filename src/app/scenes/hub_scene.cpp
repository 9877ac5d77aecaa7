/*
 * Runs the screen that hubs share: the constructor loads the buttons and starts the music, and
 * enterHub adds the top bar, lays the buttons out, starts the timers and registers the listeners.
 * A tap reaches press, which looks the button up in hubButtons and opens its window. The same
 * table drives the locks and the red dots, which checkRed brings up to date once a second. Notices
 * from the server and a restored link end in showFlags or refresh. enterHub has to come before
 * refresh, for top_bar is empty until then.
 */
#include "app/scenes/hub_scene.h"

#include <algorithm>
#include <utility>

#include "app/app.h"
#include "app/component/hub_buttons.h"
#include "app/component/map_view.h"
#include "app/config/config.h"
#include "app/global/comm.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/player.h"
#include "app/global/pop.h"
#include "app/global/red.h"
#include "app/helper/action.h"
#include "app/helper/links.h"
#include "app/helper/music.h"
#include "app/module/rank/doors.h"
#include "app/net/commands/chat.h"
#include "app/net/commands/login.h"
#include "app/net/commands/player.h"
#include "app/net/commands/rank.h"
#include "app/system/log.h"
#include "app/system/popup_layer.h"
#include "app/system/upward.h"
#include "proto/logic.pb.h"
#include "stage/edit.h"

using namespace stage;

namespace {

// Runs in the constructor's initializer list, since main_layout wants the node there; the name
// lets the constructor's body find the same node again for main_node.
Ref<Node> buttonsOf(Scene& scene) {
  auto made = app.loadJson(&scene, "MainScene");
  made->setName("main_node");
  return made;
}

// Behind a window that dims nothing, half of the drawer would look out.
bool dimsNothing(const Ref<Node>& child) {
  auto* window = dynamic_cast<PopupLayer*>(child.get());
  // A window on its way out no longer counts, so the drawer's panel may come back while it closes.
  return window && !window->closing() && !dynamic_cast<const Panel&>(window->mask()).fill().a;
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

// The constructor calls this too, and there it is HubScene's own version that runs, whatever a
// subclass overrides.
void HubScene::resumeBackScene() { helper::music::playMusic(music_, true); }

void HubScene::enterHub(MapView& map, int64_t friend_id) {
  printft("{} onEnter", name());
  // Made before the timers below, because pieces(), which takes the first samples there, reads the
  // bar's children.
  top_bar = make<TopBar>(friend_id);
  add(top_bar, -1);  // its shade lies below the buttons
  main_layout.baseLayout(true);
  main_layout.btnStateChange(event_ = global->player.flag_event_id(), 0);
  every(1, [this] { checkRed(); });
  // Twenty times a second the places are compared with the last ones, and still takes them over
  // only when two samples in a row agree. A button that goes 100, 104, 108, 100 leaves still at
  // 100 throughout; one that moves to 130 and stays is taken over one sample later.
  every(0.05f, [this, &map, last = pieces(), still = pieces()]() mutable {
    const auto before = std::exchange(last, pieces());
    if (last == before) still = last;  // a button that leaps is soon back
    map.clearLabels(still);
    main_node->child("panel_more_btn")->setVisible(std::ranges::none_of(children(), dimsNothing));
  });
  after(6, [] { SCREEN_LOCK(); });
  listenAll();
  // The hook is global and may outlive this hub; the weak pointer makes it do nothing once the map
  // is gone.
  upward::mapIgnoresTaps = [map = Weak<MapView>(&map)] {
    if (const auto view = map.lock()) view->setSwallTouch();
  };
  offerLine();
  offerButtons();
}

// What developers tell a server.
void HubScene::offerLine() {
  const auto line = main_node->child("Test_input");
  if (!app.config.game.IS_OPEN_TEST) return line->remove();
  line->child("buttom")->onTouch(app.commClickHandler([field = line->child<Edit>("text").get()] {
    app.net.send<CHAT_SEND_MSG>([field](auto& request) {
      request.set_channel(LogicMsg_pb::CHAT_CHANNEL_WORLD);
      request.set_msg(field->text());
    });
    field->setText("");
  }));
}

void HubScene::listenAll() {
  listen<PLAYER_FLAG_CHANGE_NOTIFY>([this](const auto&) { showFlags(); });
  afterLostLink([this] { refresh(); });
  // Who has won a part of the market since he last asked; or, with no news, the market itself.
  listen<RANK_COMPANY_NOTIFYS>([](const auto& news) {
    if (news.list_size())
      doors::marketResult(news.list(0));
    else
      doors::market();
  });
  // A league's step up or down. Celebrations that are on the way come first.
  listen<RANK_CHANGE_NOTIFY>([this](const auto& notice) {
    if (const auto before = find("RankLayer_texiao")) before->remove();
    if (global->guide.isFunGuide())
      global->pop.addPopLayer(doors::leagueResult.back(notice));
    else
      global->pop.celebrate(doors::leagueResult.back(notice));
  });
}

void HubScene::offerButtons() {
  // Finds the node for a path, in the top bar first and then among the buttons. What lies in the
  // closed drawer can't be seen, so "img_more", which opens the drawer, stands in for a path such
  // as "panel_more_btn/img_x". Once the hub is gone the result is empty.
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

// is_first_in is cleared as it is read, so CLIENT_LOGIN_OK isn't sent again by the hubs entered
// after the first.
bool HubScene::welcome() {
  checkRed();
  if (!std::exchange(global->comm.scene.main.is_first_in, false)) return false;
  app.net.send<CLIENT_LOGIN_OK>();
  printft("Client login ok sent!");
  return true;
}

void HubScene::refresh() {
  top_bar->setAllFields();
  showFlags();
  checkRed();
}

void HubScene::showFlags() {
  const auto& player = global->player;
  // event_ keeps what was last shown: when the event goes from 0 to 5 the layout gets 5 and 0, and
  // on the next call 5 and 5.
  const int before = std::exchange(event_, player.flag_event_id());
  main_layout.btnStateChange(event_, before);
  main_layout.btnQuestion(player.flag_ask_open_status(), player.flag_ask_id(), player.flag_ask_status());
}

// Where a button or a counter stands, and the date, or news that roll past.
std::vector<Rect> HubScene::pieces() const {
  constexpr float high = 34;
  // A view of 1136 by 640 gives the strip {0, 606, 1136, 34}. Hidden pieces are left out below, so
  // one that appears or vanishes makes two samples differ just as a move does.
  std::vector<Rect> all{{0, view().size.h - high, view().size.w, high}};
  const auto take = [&all](const Node& piece) {
    if (piece.visible()) all.push_back(piece.worldBox());
  };
  for (const Node* layer : {main_node.get(), top_bar->children().front().get()})
    for (const auto& piece : layer->children())
      if (piece->name().starts_with("img_")) take(*piece);
  for (const auto& attack : top_bar->seek("panel_point")->children()) take(*attack);
  return all;
}

// What the company is too small for is small and pale, and only in the drawer has a name; a tap says from when on. It leaps as it opens.
void HubScene::showClosed() {
  for (const HubButton& row : hubButtons()) {
    if (!row.feature) continue;
    const auto button = main_node->child(row.path()), lock = button->child("closed");
    const bool shut = closed(row);
    // The lock's visibility is the memory of the last state. Without this line checkRed, which
    // comes here every second, would make the open buttons leap each time.
    if (shut == lock->visible()) continue;
    lock->setVisible(shut);
    button->child<Sprite>("img")->setGrey(shut);
    button->child("img")->setOpacity(shut ? 110 : 255);
    button->child("txt")->setVisible(!shut || row.where & HubButton::drawer);
    if (!shut) main_layout.move_effect(row.path());
  }
}

void HubScene::checkRed() {
  showClosed();
  for (const HubButton& row : hubButtons()) {
    if (!row.dot || (row.dot == RedTypes::Zone && name() == "ZoneScene")) continue;  // he is there
    const auto button = main_node->child(row.path());
    // Compares whether a dot is due with whether one is there. Only a difference goes on to the
    // longer call, so a dot that stays isn't touched each second.
    if (global->red.checkRed(*row.dot) == bool(button->find("RedPoint"))) continue;
    const bool drawer = row.where & HubButton::drawer;
    const Point offset = drawer ? Point{-14, -24} : row.size() == 64 ? Point{-8, -8} : Point{-12, -11};
    global->red.checkRed(button.get(), *row.dot, {}, {.offset = offset, .corner = 2, .texture = "#main/news", .scale = drawer ? 1.3f : 1, .useTaskAnim = true});
  }
}

void HubScene::press(std::string_view button) {
  if (button == "img_more") return main_layout.onBtnMore();
  if (button == "img_chat") return main_node->child("Test_input")->setVisible(!main_node->child("Test_input")->visible());
  const auto row = std::ranges::find(hubButtons(), button, &HubButton::name);
  // Only rows marked free answer before upward::isForceOver() is true. The test for end() has to
  // come first, for an unknown name has no row to read.
  if (row == hubButtons().end() || (!row->free && !upward::isForceOver())) return;
  if (!opens(*row)) return;
  // Opens nothing itself: the answer reaches the listener in listenAll, which shows the result if
  // the list has an entry and the market if it is empty.
  if (button == "img_market") return void(app.net.send<RANK_COMPANY_NOTIFYS>());
  if (row->window) row->window({}).open();
}
