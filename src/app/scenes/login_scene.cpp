// From the player's name to his company: account, server, queue, role, the first lists. Whatever goes wrong leads back to the button.
#include "app/app.h"
#include "app/config/config.h"
#include "app/config/const.h"
#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/clouds.h"
#include "app/helper/links.h"
#include "app/helper/music.h"
#include "app/helper/pop.h"
#include "app/module/login/backdrop.h"
#include "app/module/login/login_queue.h"
#include "app/module/login/update_layer.h"
#include "app/module/login/zone_layer.h"
#include "app/net/commands/login.h"
#include "app/net/commands/staff.h"
#include "app/net/msg.h"
#include "app/sdk/native.h"
#include "app/sdk/platform.h"
#include "app/sdk/sdk.h"
#include "app/system/log.h"
#include "app/system/package.h"
#include "stage/edit.h"

using namespace stage;

namespace {

// The clock starts anew with each call of heard, so the whole way in may take longer than this.
constexpr float patience = 12;  // seconds for each step after the tap
constexpr int leaving = 1;      // the account panel, when all is typed
constexpr const char* queue_name = "_login_queue_layer";
constexpr float name_room = 114;  // on the account button

// Cuts whole characters, not bytes, from the end until the rest and the ellipsis fit, so a name in
// UTF-8 is never split inside a letter. If not even one letter fits, the ellipsis alone is left.
std::string fitted(const std::string& name, float font, float room) {
  if (measure(name, font).w <= room) return name;
  auto letters = decode(name);
  while (!letters.empty() && measure(encode(letters) + "…", font).w > room) letters.pop_back();
  return encode(letters) + "…";
}

}  // namespace

// The way in is a chain of callbacks, and step_ says how far it has come: checking the zone,
// connecting, linked while role and login are asked for, perhaps queueing, then lists. A missing
// role makes a detour through createPlayer and a second doLogin. Web answers come through asked,
// the login answers of the game server through hearOnTheWayIn, and both drop what no longer
// belongs. watch ends a try that is lost or silent, and reset makes the button ready for the next.
class LoginScene final : public GameScene, LoginDesk {
 public:
  LoginScene() {
    add(backdrop_, -1);
    main_node->setZ(100);
    btn_ok_->onTouch(app.commClickHandler([this] { onBtnAccountOk(); }));
    btn_login_->onTouch(app.commClickHandler([this] { onBtnLogin(); }));
    img_zone_->onTouch(app.tintClickHandler([this] { onBtnZone(); }));
    btn_account_->onTouch(app.commClickHandler([this] { onBtnAccount(); }));
    input_account_->setText(app.profile.getLastAccount());
    for (const auto& input : {input_account_, input_pass_})
      input->onEvent([this](Edit& self, Edit::Event event) {
        if (event != Edit::confirmed) return;
        // With a name typed and no password, confirming the name leads on to the password; in the
        // other cases it counts as a tap on OK, which itself asks for a missing name.
        const bool more = &self == input_account_.get() && !self.text().empty() && input_pass_->text().empty();
        more ? input_pass_->open() : onBtnAccountOk();
      });
    version_->setText(LANG("GAME_VERSION") + app.profile.getUpdateVersion(true));
    helper::music::playMusic("login", true);

    hearOnTheWayIn(CHECK_HAS_PLAYER, &LoginScene::onRoleCheckResp);
    hearOnTheWayIn(LOGIN_QUEUE_NOTIFY, &LoginScene::onLoginQueueNotify);
    hearOnTheWayIn(LOGIN_RESP, &LoginScene::onLoginResp);
    hearOnTheWayIn(CREATE_PLAYER_RESP, &LoginScene::onCreatePlayerResp);
    listenTo(EMPLOYEE_LIST, [this](auto...) {  // by then it is known how large his company is, and the other lists take their time
      if (step_ == lists) hub_ = helper::logic::openAhead("MainScene");
    });
  }

 private:
  // An answer that comes after its try has ended, or after the scene, is for nobody.
  template <class F>
  auto asked(F then) {
    // Keeps the number of the try at the time of asking. If that was 3 and hangUp has since made
    // it 4, the answer is dropped. here is tested first, because attempt_ can't be read once the
    // scene is gone.
    return [this, here = Weak<Node>(this), attempt = attempt_, then](const auto&... answer) {
      if (here && attempt == attempt_) then(answer...);
    };
  }

  void hearOnTheWayIn(int cmd, void (LoginScene::*then)(std::string_view body, int error)) {
    listenTo(cmd, [this, then](int, std::string_view body, int error) {
      // Looked at when the packet comes, not when the listener is set: after a reset the step is
      // idle, and a late login answer changes nothing.
      if (step_ == linked || step_ == queueing) (this->*then)(body, error);
    });
  }

  void onEnter() override {
    app.login_desk = this;
    guarded("packages", package::startedWell);
    every(0.25f, [this] { watch(); });
    const std::string account = app.profile.getUpdateAccount();
    // An account kept in the profile takes the place of the login, together with its token.
    if (account.empty()) return helper::sdk().login(*this);
    app.net.login_token = app.profile.getUpdateToken();
    // Both are emptied before they are used, so they serve for one start, and the next one asks
    // who he is again.
    app.profile.setUpdateAccount("");
    app.profile.setUpdateToken("");
    helper::sdk().sdkLoginBack(account);
  }
  void onExit() override {
    // Another desk may have signed in by now, and that one must stay.
    if (app.login_desk == this) app.login_desk = nullptr;
    // After a successful login the step is already idle, so the link lives on into the game;
    // leaving at another step ends the try.
    if (step_ != idle) hangUp();
  }

  // ---- Who he is ----
  Node& scene() override { return *main_node; }
  const std::string& originalAccount() const override { return original_account_; }
  // Both ways of naming an account meet here: the SDK's callback and the account panel's OK.
  void sdkAccount(const std::string& account) override {
    original_account_ = account;
    loginWebServer();
  }
  void onBtnAccountOk() {
    // While the panel fades after a first OK, a second tap or a confirmed field would start the
    // login twice.
    if (panel_account_->running(leaving)) return;
    if (input_account_->text().empty()) {
      input_account_->open();
      return helper::pop::message(LANG("INPUT_ACCOUNT"));
    }
    if (!helper::platform::isOnline()) return helper::pop::message(LANG("NETWORK_INVALID"));
    app.original_account = input_account_->text();
    label_account_->setText(fitted(input_account_->text(), label_account_->font(), name_room));
    // The login starts only at the end of the fade, when the panel is hidden; the tag is what the
    // test above looks for.
    panel_account_->run(fadeOut(0.5f).then(hide()).then(call([this] { sdkAccount(input_account_->text()); })).tagged(leaving));
  }
  void onBtnAccount() {  // it isn't his, or he mistyped it
    showPanel(false);
    helper::sdk().login(*this);
  }
  void askWeb(bool on) {
    // watch reads this flag and renews the spinner as long as the web request is out, since step_
    // is idle during the registration and says nothing of it.
    asks_web_ = on;
    helper::pop::waiting(on);
  }
  void loginWebServer() {
    account_ = original_account_;
    // On Windows there is no registration: the typed name stays the account, and no token is set
    // here.
    if (helper::platform::name() == "windows") return afterLogin();
    askWeb(true);
    login::registerUser(original_account_, asked([this](const login::Registration& answer) { onRegResponse(answer); }));
  }
  void onRegResponse(const login::Registration& answer) {
    askWeb(false);
    account_ = answer.account;
    // The service may answer with other names than were typed, and from here on its answer holds
    // for both.
    original_account_ = app.original_account = answer.original_account;
    if (answer.next == login::Registration::enter) {
      app.net.login_token = answer.token;
      return afterLogin();
    }
    if (answer.next == login::Registration::again) return askAgain();
    // Neither enter nor again: the update layer takes over, and its callback leads back to the
    // question whether to log in once more.
    const auto update = make<UpdateLayer>(account_, original_account_, [this] { askAgain(); });
    add(update);
    update->checkUpdate();
  }
  void askAgain() {
    helper::pop::alert({.title = LANG("RELOGIN_WEB"), .first = {LANG("OK"), [this] { loginWebServer(); }}, .closable = false});
  }

  // ---- Where he plays ----
  void afterLogin() {
    if (!panel_login_->visible()) panel_login_->run(wait(0.5f).then(call([this] { showPanel(true); })));
    // The first zone in the list kept for this account is taken without asking the web service.
    if (const auto played = app.profile.getLoginZoneList(account_); !played.empty()) return setZone(played.front());
    zone_.reset();  // another account's is none of his
    label_zone_->setText("");
    askWeb(true);
    login::getBigZoneList(account_, asked([this](const auto& answer) { onBigZoneResp(answer); }));
  }
  void onBigZoneResp(const std::optional<login::Zones>& answer) {
    askWeb(false);
    // Without an answer, or with an empty list, no zone is set, and the tap on login then asks him
    // to choose one.
    if (answer && !answer->top_zones.empty()) setZone(answer->top_zones.front());
  }
  void showPanel(bool on) {
    // Has to come before setVisible, for it asks whether the panel was hidden until now; one that
    // already stands there doesn't pop again.
    if (on && !panel_login_->visible()) helper::action::scalePop(*panel_login_);
    panel_login_->setVisible(on);
    btn_account_->setVisible(on && !label_account_->text().empty());  // only who has typed one can type another
    backdrop_->makeRoom(on);
  }
  void setZone(const Profile::Zone& zone) {
    zone_ = zone;
    img_state_->setPicture(login::stateIcon(zone.status));
    label_zone_->setText(lang::translated(zone.bigzone_name));
    app.zone_name = zone.bigzone_name;
    app.zone_id = zone.bigzone_id;
  }
  void onBtnZone() {
    showPanel(false);
    auto& list = popUp<ZoneLayer>(account_);
    list.setName("zone_layer");
    list.on<ZoneLayer::Choice>(event::ZONE_SELECT, [this](const ZoneLayer::Choice& choice) {
      // The choice may be empty; then the old zone stays, but the panel has to come back all the
      // same.
      if (choice) setZone(*choice);
      showPanel(true);
    });
  }

  // ---- The way in ----
  void onBtnLogin() {
    // onLoginResp dereferences zone_ without asking again, so nothing may get past here without
    // one.
    if (!zone_) return helper::pop::message(LANG("SELECT_ZONE_FIRST"));
    // Stays off until reset, so that a second tap can't start another try beside this one.
    btn_login_->setEnabled(false);
    helper::pop::waiting();
    heard(checking);
    login::selectZone(account_, zone_->bigzone_id, asked([this](const auto& answer) { onCheckZoneResp(answer); }));
  }
  void onCheckZoneResp(const std::optional<login::ZoneServer>& answer) {
    if (!answer) return reset();
    // Kept because its zone_id is needed twice more, for the role check and for the login itself.
    zone_server_ = *answer;
    heard(connecting);
    app.net.connect(answer->ip, answer->port, [this] { onConnected(); });
  }
  void onConnected() {
    heard(linked);
    // The request has no fields of its own for these: the account travels in msg and the zone's
    // number in level.
    app.net.send<CHECK_HAS_PLAYER>([this](auto& request) {
      request.set_msg(account_);
      request.set_level(zone_server_.zone_id);
    });
  }
  void onRoleCheckResp(std::string_view body, int error) {
    Base_pb::Int32IDValue role;
    if (error == 1 || error == 2) helper::pop::message(LANG(error == 1 ? "SERVER_NOT_OPEN" : "SERVER_BUSY"));
    // Errors 1 and 2 have already been shown in words of their own, which the last argument passes
    // on.
    if (!readAnswer(role, body, error, error == 1 || error == 2)) return reset();
    // Id 0 means no role yet. The login goes on regardless; it is the answer no_role that leads to
    // createPlayer.
    if (role.id() == 0) global.newcomer = true;
    doLogin();
  }
  void doLogin() {
    // Gives the login its own 12 seconds, also when it comes again after a role has been made.
    heard(linked);
    app.net.login(account_, zone_server_.zone_id, false);
  }
  void onLoginQueueNotify(std::string_view body, int error) {
    Base_pb::Int32Value place;
    if (!readAnswer(place, body, error)) return;
    // In this step watch doesn't count the seconds, for a queue may be long; only a lost link ends
    // it.
    heard(queueing);
    helper::pop::waiting(false);
    // Each further notice changes the number in the open window instead of stacking another one on
    // it.
    if (const auto open = find<LoginQueue>(queue_name)) return open->updateNum(place.value());
    popUp<LoginQueue>(place.value(), [this] {
      app.net.is_running = false;
      reset();
    }).setName(queue_name);
  }
  void onLoginResp(std::string_view body, int error) {
    // Whatever the answer is, the wait in the queue is over.
    closeQueue();
    helper::pop::waiting();
    if (error) {
      printft("code={}, msg={}", error, LANG(error == 2 ? "SERVER_BUSY" : "SERVER_NOT_OPEN"));
      return reset();
    }
    LogicMsg_pb::LoginResp answer;
    if (!readAnswer(answer, body, error)) return reset();
    // Remembered before the result is looked at, so the name and the zone are there next time even
    // if he is refused now.
    app.profile.setLastAccount(original_account_);
    app.profile.addLoginZone(account_, *zone_);
    constexpr int accepted = 0, no_role = 1, not_verified = 2, not_verified_either = 3, bad_account = 5, full = 6;
    // accepted and no_role return and keep the link; the other results show a message and fall
    // through to the reset below.
    switch (answer.result()) {
      case accepted: return enterGame(answer);
      case no_role: return createPlayer();
      case not_verified:
      case not_verified_either:
      case bad_account: helper::pop::message(LANG("VERIFY_FAIL")); break;
      case full: helper::pop::message(LANG("SERVER_BUSY")); break;
      default: helper::pop::message(LANG("LOGIN_FORBIDDEN"));
    }
    printft("result={}, the server lets nobody in", answer.result());
    reset();
  }
  void createPlayer() {
    printft("no role yet");
    // The step may still be queueing, where silence is allowed; back at linked, the 12 seconds
    // count for this request.
    heard(linked);
    app.net.send<CREATE_PLAYER>([this](auto& role) {
      role.set_account(account_);
      role.set_name("");
      role.set_ceo_name("");
      role.set_partner_id(1);
      role.set_hero_id(random(1, 3));
    });
  }
  void onCreatePlayerResp(std::string_view body, int error) {
    if (!helper::msg::errorCheck(body, error)) return reset();
    // The new role is entered by the same login as an old one, and its answer comes to onLoginResp
    // again.
    doLogin();
    helper::sdk().onLog(1);
    helper::sdk().onLog(2);
  }

  // ---- In ----
  void enterGame(const LogicMsg_pb::LoginResp& answer) {
    heard(lists);
    // Comes before setPlayerInfo, which fills the renewed state; the other way round the player's
    // record would be lost.
    global.renew();
    global->player.setPlayerInfo(answer.player());
    printft("has player already. name={}  money={}  level={}", global->player.name(), global->player.money(), global->player.level());
    helper::sdk().BIUpLoad(1, nullptr);
    if (global->player.last_login() == 0) {
      printft("first login.");
      helper::sdk().BIUpLoad(3, 1);
    }
    helper::sdk().onLoginResp(*this, answer.result());
    // The end of the requests isn't enough: whenOpened is waited for as well, and asked drops its
    // callback if the try has failed meanwhile.
    global->initRequest([this] { helper::logic::whenOpened(asked([this] { onInitRequestDone(); })); }, [this] { fail(); });
  }
  void onInitRequestDone() {
    // First of all, so that neither watch nor onExit takes the change of scene for a broken try
    // and cuts the link.
    step_ = idle;
    global->comm.logined = true;
    app.net.heartbeat_time = app.config.game.HEARTBEAT_TIME;
    app.net.is_running = true;
    app.login_desk = nullptr;
    native::reportLogin(std::to_string(global->player.account_id()));
    helper::links::toLoading({}, true);
    SCREEN_LOCK(false);
  }

  // ---- When it goes wrong ----
  enum Step { idle, checking, connecting, linked, queueing, lists };
  void heard(Step step) {
    step_ = step;
    heard_at_ = now();
  }
  void watch() {
    if (asks_web_ || (step_ != idle && step_ != queueing)) helper::pop::waiting();  // all of it may take longer than a spinner lasts
    // The order of the steps counts here: from linked on there is a link to lose, while checking,
    // connecting and linked are the ones with a clock. A step heard at second 100 fails at 112.
    const bool lost = step_ >= linked && !app.net.isConnected();
    const bool silent = step_ != idle && step_ < queueing && now() - heard_at_ >= patience;  // the lists look after that themselves
    if (lost || silent) fail();
  }
  void fail() {
    helper::pop::message(LANG("NETWORK_ERROR"));
    reset();
  }
  // Ends the try and puts the scene back to where the button can be tapped. hangUp goes first, so
  // that answers still on their way find their try over.
  void reset() {
    hangUp();
    closeQueue();
    btn_login_->setEnabled(true);
    helper::pop::waiting(false);
  }
  void hangUp() {
    // This is what makes the callbacks wrapped by asked go silent.
    ++attempt_;
    asks_web_ = false;
    // exchange sets the step to idle before the state is renewed, and still tells whether the
    // lists were being loaded.
    if (std::exchange(step_, idle) == lists) global.renew();  // and with it the requests that are still out
    app.net.disconnect();
  }
  // Does nothing when no queue is open, so the callers needn't know whether there was one.
  void closeQueue() {
    if (const auto open = find<LoginQueue>(queue_name)) {
      open->removePopFlag();
      open->remove();
    }
  }

  Ref<LoginBackdrop> backdrop_ = make<LoginBackdrop>();
  // Members are initialized in the order they are declared, and this initializer also loads
  // main_node. The fields below look their nodes up in it, so none of them may move above this
  // line.
  Ref<Node> panel_account_ = (main_node = app.loadJson(this, "LoginScene"))->child("panel_account"), panel_login_ = main_node->child("panel_login");
  Ref<Edit> input_account_ = panel_account_->child<Edit>("img_bg/input_account"), input_pass_ = panel_account_->child<Edit>("img_bg/input_pass");
  Ref<Button> btn_ok_ = panel_account_->child<Button>("img_bg/btn_ok"), btn_login_ = panel_login_->child<Button>("btn_login"),
              img_zone_ = panel_login_->child<Button>("img_zone"), btn_account_ = main_node->child<Button>("btn_account");
  Ref<Label> version_ = panel_account_->child<Label>("img_bg/version"), label_zone_ = img_zone_->child<Label>("label_zone"),
             label_account_ = btn_account_->child<Label>("label_account");
  Ref<Sprite> img_state_ = img_zone_->child<Sprite>("img_state");
  std::string original_account_, account_;  // as he typed it; as the web service knows him
  std::optional<Profile::Zone> zone_;
  // Filled when EMPLOYEE_LIST arrives during the lists, and held until the scene goes.
  std::shared_ptr<void> hub_;  // what it is drawn with
  login::ZoneServer zone_server_;
  Step step_ = idle;
  double heard_at_ = 0;
  int attempt_ = 0;
  bool asks_web_ = false;
};
SCENE("LoginScene", LoginScene);
