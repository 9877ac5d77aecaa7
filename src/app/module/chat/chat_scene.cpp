// The chat on a screen of its own: five channels, faces, things from the bag, and voices.
#include <algorithm>
#include <array>

#include "app/app.h"
#include "app/comm/markup.h"
#include "app/component/rich_text.h"
#include "app/component/tabs.h"
#include "app/config/config.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/csv/tables/item.h"
#include "app/global/chat.h"
#include "app/global/friend.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/helper/music.h"
#include "app/helper/pop.h"
#include "app/helper/voice.h"
#include "app/module/chat/chat_pick.h"
#include "app/module/store/doors.h"
#include "app/net/commands/chat.h"
#include "app/net/commands/commerce.h"
#include "app/net/commands/friend.h"
#include "app/net/commands/unopened.h"
#include "app/net/msg.h"
#include "app/sdk/voice.h"
#include "app/system/game_scene.h"
#include "proto/logic.pb.h"
#include "stage/edit.h"
#include "stage/fingers.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::ChatReceiveMsg;

namespace {

// Tabs count from 1 and the channels below from 0, so tab - 1 finds the channel. The two must keep
// the same order.
enum Tab { system_tab = 1, world_tab, private_tab = 5 };
constexpr std::array channels = {LogicMsg_pb::CHAT_CHANNEL_SYSTEM, LogicMsg_pb::CHAT_CHANNEL_WORLD, LogicMsg_pb::CHAT_CHANNEL_GUILD,
                                 LogicMsg_pb::CHAT_CHANNEL_TEAM, LogicMsg_pb::CHAT_CHANNEL_PRIVATE};

// What a line holds beside its text.
struct More {
  int64_t item = 0;  // in the bag, and what it is
  int kind = 0;
  double milliseconds = 0;
  std::string url = {};
};

// Beside a line that can be heard: a tap plays it, the next one stops it.
class VoiceMark final : public Sprite, public VoiceItem {
 public:
  explicit VoiceMark(std::string url) : Sprite("#ui/horn"), url_(std::move(url)) {
    setSize({34, 34});
    if (helper::voice::playing() == url_) sound();  // the line has been written anew meanwhile
  }
  ~VoiceMark() override { CppSetChatNode(this, true); }
  // Three cases: in silence the mark plays its voice; while its own plays, it stops it; while
  // another plays, it puts itself down as the next and then stops that one.
  void toggle() {
    const bool mine = helper::voice::playing() == url_;
    if (!CppIsPlayingRecord()) return playVoice();
    if (!mine) CppSetNextVoice(this);
    helper::voice::stopPlay();
  }

  std::string url() const override { return url_; }
  void playVoice() override {
    helper::voice::play(url_);
    sound();
  }
  // The pulse can be stopped anywhere up to 1.25, hence the return to 1.
  void stopPlayEffect() override {
    stop();
    setScale(1);
  }

 private:
  // Shows that the voice is playing but doesn't start it, so the constructor can use it for a
  // voice that is on already.
  void sound() {
    CppSetChatNode(this);
    run(scaleTo(1.25f, 0.3f).then(scaleTo(1, 0.3f)).forever());
  }
  std::string url_;
};

// Whatever is said here, be it text, a thing or a voice, goes out through send(). What arrives is
// drawn from global->chat by show(), apart from a line added while older ones are being read. The
// first tab is chosen in onEnter(), once the whole scene has been built.
class ChatScene final : public GameScene, public VoiceScene {
 public:
  ChatScene(std::string target, std::string back_scene, bool avoid_link, std::function<void()> leave)
      : target_(std::move(target)), back_scene_(std::move(back_scene)), avoid_link_(avoid_link) {
    main_node->child("btn_back")->onTouch(app.commClickHandler([this, leave = std::move(leave)] { leave ? leave() : goBack(); }));
    const auto on = [this](const char* name, std::function<void()> what) { bar_->child(name)->onTouch(app.commClickHandler(std::move(what))); };
    on("btn_send", [this] { send(); });
    on("img_face", [this] { pickFace([this](int face) { input_->setText(input_->text() + faceLetter(face)); }); });
    on("img_search", [this] { pickItem([this](int64_t id, int item) { send({.item = id, .kind = item}); }); });
    on("img_friend", [this] { pickPlayer(false, [this](const std::string& name) { talkTo(name); }); });
    // The blacklist is only there to look at: choosing a name does nothing more than close it.
    on("img_blacklist", [] { pickPlayer(true, [](const std::string&) {}); });
    const auto voice = bar_->child("panel_voice");
    voice->setVisible(!app.isFunctionClose("VOICE"));
    // Recording starts with the finger and ends when it lifts or the touch is cancelled. A touch
    // that ends within 0.3 seconds is also taken as a tap; a recording that short is under the
    // second that send() asks for and is dropped there.
    voice->onTouch([this](Node&, const Touch& touch) {
      if (touch.phase == Touch::began) record();
      if (touch.phase == Touch::ended || touch.phase == Touch::cancelled) helper::voice::stopRecord();
      if (touch.phase == Touch::ended && now() - downSince(touch.finger) < 0.3) tapHorn();
    });
    input_->setPictures(faceOf);
    hearTheOthers();
  }

  // ---- What the phone says of a voice ----
  void removeTeXiao() override {
    helper::music::resumeMusic();
    // record() has put up the horn under this name; it may be gone already.
    if (const auto figure = find("voice_record_anim")) figure->remove();
  }
  void sendVoice(double milliseconds, const std::string& url) override { send({.milliseconds = milliseconds, .url = url}); }

 private:
  void onEnter() override {
    // The voice code gets this scene to call back, and onExit() takes it away again, so that a
    // late call doesn't reach a scene that has been left.
    CppSetChatScene(this);
    tabs_.select(target_.empty() ? system_tab : private_tab);
  }
  void onExit() override {
    CppSetChatScene(nullptr);
    helper::voice::leave();
  }
  void goBack() {
    // The name comes from whoever opened the chat; if no scene is registered under it, MainScene
    // opens instead.
    const bool there = Registry<GameScene>::all().contains(back_scene_);
    app.enterScene(there ? back_scene_ : "MainScene", back_scene_ == "LeagueScene" ? Args{2} : Args{}, {"crossFade"});
  }

  // ---- To say something ----
  void send(const More& more = {}) {
    if (!more.url.empty() && more.milliseconds < 1000) return;
    std::string text = withCodes(input_->text());
    if (tabs_.selected() == system_tab) tabs_.select(world_tab);  // nobody answers the system
    // Read only now, as the line above may have changed the tab.
    const auto channel = channels[size_t(tabs_.selected()) - 1];
    // This return and the next leave the typed text in the box; it is cleared at the end, after
    // the line has been handed over.
    if (channel == LogicMsg_pb::CHAT_CHANNEL_PRIVATE && target_.empty()) return helper::pop::message(LANG("CHAT_NO_PRIVATE_TARGET"));
    if (text.empty() && !more.item && more.url.empty()) return;
    app.net.send<CHAT_SEND_MSG>([&](auto& line) {
      line.set_channel(channel);
      if (channel == LogicMsg_pb::CHAT_CHANNEL_PRIVATE) line.set_target_name(target_);
      if (more.item) {
        const auto item = csv::item(more.kind);
        const auto held = global->item.getItem64(more.item);
        std::string name(held ? held->custom_name() : "");  // a game has its own
        if (name.empty()) name = item->name;
        line.set_id_item(more.item);
        line.set_quality(int32_t(item->quality));
        // saidBy() looks for the last opening bracket to colour the thing again, so the thing has
        // to stay at the end of the text.
        text = fmt::format("{} [<{}>{}<w>]", text, QUALITY_RICH_TAG(int(item->quality)), name);
      }
      line.set_msg(text);
      if (more.url.empty()) return;
      line.mutable_voice_msg()->set_url(more.url);
      // The field holds milliseconds, whatever its name; row() divides by 1000.
      line.mutable_voice_msg()->set_seconds(int32_t(more.milliseconds));
    });
    input_->setText("");
  }
  void talkTo(const std::string& name) {
    target_ = name;
    // With the private tab open already only the target changes, so the list is drawn here
    // directly; otherwise choosing the tab does it.
    if (tabs_.selected() == private_tab)
      show();
    else
      tabs_.select(private_tab);
  }
  // It is held to speak; a tap is for the megaphone in the bag.
  static void tapHorn() { global->item.getItemNum(ITEM_HORN) > 0 ? void(doors::horn()) : helper::pop::message(LANG("CHAT_HOLD")); }
  void record() {
    const auto horn = make<Sprite>("#ui/horn");
    horn->setName("voice_record_anim");
    horn->setPosition(view().centre());
    horn->run(scaleTo(1.6f, 0.4f).then(scaleTo(1.2f, 0.4f)).forever());
    add(horn, 1000);
    helper::voice::record();
  }

  // ---- What the others say ----
  void hearTheOthers() {
    listenTo(CHAT_SEND_MSG, [](int, std::string_view body, int error) { helper::msg::errorCheck(body, error); });
    listen<CHAT_RECEIVE_MSG>([this](const ChatReceiveMsg& line) {
      // The guild is at index 2 and gives tab 3. A channel that isn't in the list gives 6, beyond
      // private_tab, and is dropped below together with lines from the blacklisted.
      const auto tab = std::ranges::find(channels, line.channel()) - channels.begin() + 1;
      if (global->friend_.isBlack(line.from_id()) || tab > private_tab) return;
      // Only a dot for now: show() reads the lines from global->chat when the tab is opened.
      if (tab != tabs_.selected()) return hint(int(tab));
      // He reads older lines when the list is longer than its frame and isn't scrolled to the end.
      const bool own = line.from_id() == global->player.account_id(), reads = list_->inner().size().h > list_->size().h && list_->percent() < 99;
      // A private line may come from somebody other than target_, so it can't just be added:
      // show() asks for the lines of that one person.
      if (own || !reads || tab == private_tab) return show();
      list_->append(row(line));  // nobody is pulled away from older ones
    });
    listen<GET_ITEM_INFO>([](const LogicMsg_pb::ItemInfo& item) {
      const auto row = csv::item(item.item_id());
      helper::pop::alert({.title = withoutTags(item.custom_name().empty() ? std::string_view(row->name) : item.custom_name()), .text = std::string(row->des1)});
    });
    listen<FRIEND_APPLY>([](const auto&) { helper::pop::message(LANG("FRIEND_TIPS_APPLY")); });
    listen<FRIEND_BLACKLIST_SET>([](const auto& one) { helper::pop::message(LANG("FRIEND_TIPS_BLACKLIST", {{"name", withoutTags(one.info().name())}})); });
  }
  void hint(int tab) {
    // One dot is enough, however many lines come; show() removes it.
    if (tabs_[tab]->find("msg_hint")) return;
    const auto dot = make<Sprite>("#ui/dot");
    dot->setName("msg_hint");
    dot->setPosition(tabs_[tab]->size().w - 14, tabs_[tab]->size().h - 10);
    dot->run(scaleTo(0.6f, 0.5f).then(scaleTo(1, 0.5f)).forever());
    tabs_[tab]->add(dot);
  }

  // ---- The channel that is shown ----
  void show() {
    const int tab = tabs_.selected();
    if (const auto seen = tabs_[tab]->find("msg_hint")) seen->remove();
    list_->removeItems();
    const auto& lines = tab == private_tab ? global->chat.getPrivateMsgs(target_) : global->chat.getChannelMsgs(channels[size_t(tab) - 1]);
    for (const auto& line : lines) list_->append(row(line));
    list_->jumpTo(100);
    const auto empty = main_node->child<Label>("bg/panel/empty");
    empty->setVisible(lines.empty());
    // An empty private tab names the person, or asks for one if nobody has been chosen.
    empty->setText(tab == private_tab && target_.empty() ? LANG("CHAT_NO_PRIVATE_TARGET") : tab == private_tab ? target_ : LANG("CHAT_SILENCE"));
  }

  // Only what he shows from his bag has a colour of its own.
  static std::string saidBy(const ChatReceiveMsg& line) {
    std::string text = withoutTags(line.msg());
    // The markup is gone by now, so the thing gets its colour from the quality sent with the line.
    // The search runs from the end, because what was typed before it may hold a bracket too.
    if (const size_t thing = text.rfind('['); line.id_item() && thing != text.npos)
      text = fmt::format("{}[<{}>{}", text.substr(0, thing), QUALITY_RICH_TAG(line.quality()), text.substr(thing + 1));
    return "<j>" + withoutTags(line.from_name()) + LANG("COLON") + "<w>" + text;
  }
  Ref<Node> row(const ChatReceiveMsg& line) {
    const RichLook look{.font = 23, .width = list_->size().w - 24};
    // A line without a sender keeps its own markup. Faces are put in last, because saidBy() strips
    // the tags and would take their pictures away.
    const auto node = make<RichText>(withFaces(line.from_name().empty() ? line.msg() : saidBy(line)), look);
    if (!line.has_voice_msg()) {
      node->onTouch(app.tintClickHandler([this, line] { follow(line); }));
      return node;
    }
    const auto mark = make<VoiceMark>(line.voice_msg().url());
    node->pushNode(mark);
    // Rounded to whole seconds: 2600 milliseconds give (2600 + 500) / 1000 = 3.
    node->pushText(fmt::format(" <y>{}\"", (int64_t(line.voice_msg().seconds()) + 500) / 1000), look);
    node->onTouch(app.tintClickHandler([mark = mark.get()] { mark->toggle(); }));  // it goes with its line
    return node;
  }

  // What a line leads to: a thing, a guild, or the one who has said it.
  void follow(const ChatReceiveMsg& line) {
    // The first case that fits is followed. With avoid_link_ set, an invitation falls through to
    // its sender. Lines without a name, and one's own, open no talk.
    if (line.id_item())
      app.net.send<GET_ITEM_INFO>([&](auto& wish) {
        wish.set_account_id(line.from_id());
        wish.set_id(line.id_item());
      });
    else if (line.link_type() == LogicMsg_pb::CHAT_LINK_LEAGUE_INVITE && !avoid_link_)
      app.net.send<LEAGUE_APPLY>([&](auto& wish) { wish.set_id(line.link_value()); });
    else if (!line.from_name().empty() && line.from_id() != global->player.account_id())
      talkTo(line.from_name());
  }

  // main_node is set within this first initialiser, and the three below look things up in it or in
  // bar_, so bar_ has to stay on top.
  Ref<Node> bar_ = (main_node = app.loadJson(this, "chat/ChatScene"))->child("panel_main");
  Ref<Edit> input_ = bar_->child<Edit>("input_msg");
  Ref<List> list_ = main_node->child<List>("bg/panel/list");
  Tabs tabs_{*main_node->child("bg"), [this](int) { show(); }};
  std::string target_, back_scene_;  // whom he talks to in private; where he came from
  bool avoid_link_;
};
SCENE("ChatScene", ChatScene, std::string, std::string, bool, std::function<void()>);

}  // namespace
