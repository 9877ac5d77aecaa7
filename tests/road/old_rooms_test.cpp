// The friends and the chat on screens of their own.
#include "app/global/chat.h"
#include "app/global/friend.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/helper/voice.h"
#include "app/net/commands/chat.h"
#include "app/net/commands/friend.h"
#include "app/net/commands/unopened.h"
#include "app/sdk/bridge.h"
#include "app/sdk/voice.h"
#include "road/hub.h"
#include "stage/list.h"
#include "stage/sound.h"

namespace {

// Drives the friends and the chat screens by taps and typed text, and checks them from two sides:
// the rows on the screen and the requests that the server has heard. open() logs in, enters the
// scene and then empties server.heard, so asked() counts what a test itself has caused. rows() and
// lastLine() read the node named "list", so one of the two scenes has to be open first. say()
// pushes a line from the server as if somebody else had spoken.
struct OldRooms : Hub {
  void open(const char* scene, const Args& args = {}) {
    startBehindTheDoor();
    logInToStay(server, "oldann");
    app.enterScene(scene, args);
    play(0.5);
    server.heard.clear();
  }
  int asked(int cmd) { return int(std::ranges::count(server.heard, cmd, &Server::Request::cmd)); }
  size_t rows() { return node<stage::List>("list")->items().size(); }
  // The cast is unchecked and back() needs a row, so call this when the list isn't empty and its
  // last row is plain text.
  std::string lastLine() { return static_cast<stage::Label&>(*node<stage::List>("list")->items().back()).text(); }
  // Somebody says something in the world.
  void say(int64_t id, const std::string& msg) {
    server.tell("push CHAT_RECEIVE_MSG channel: 1 from_name: \"Nap Cat\" from_id: " + std::to_string(id) + " msg: \"" + msg + "\"");
    play(0.2);
  }
};

}  // namespace

TEST_F(OldRooms, AllWhoWantToBeFriendsAreAnsweredAtOnce) {
  // The name oldann comes first, because the others look up that player's id at the server when
  // they apply.
  for (const std::string name : {"oldann", "bob", "cid", "dan"}) {
    logIn(server, name);
    if (name != "oldann") app.net.send<FRIEND_APPLY>([&](auto& wish) { wish.set_id(server.player("oldann").id()); });
    play(0.2);
    // One app plays all four, so its link is taken down and reset before the next name logs in.
    app.net.is_running = false;
    app.net.disconnect();
    app.net.reset();
    play(0.1);
  }
  open("FriendScene");
  play(1.5);
  const size_t before = rows();
  tap("tab_2");
  constexpr size_t applied = 4;  // with one from the neighbourhood
  EXPECT_EQ(rows(), applied);
  tap("btn_2");
  play(1);
  // One tap, but a request for every applicant: three from the loop and the one from the
  // neighbourhood make 4. The gift further down goes out as a single request.
  EXPECT_EQ(asked(FRIEND_APPLY_APPROVE), int(applied));
  EXPECT_EQ(rows(), 0u);
  tap("tab_1");
  play(2);
  // The four who were accepted must have joined the list of friends while the scene stayed open.
  EXPECT_EQ(rows(), before + applied);
  tap("tab_4");
  play(2);
  tap("btn_1");  // a gift for all who have none from us
  play(2);
  EXPECT_EQ(asked(FRIEND_ENERGY_GIVE), 1);
}

TEST_F(OldRooms, WhoHasNoFriendsSeesWhomHeCouldMeet) {
  open("FriendScene");
  tap("tab_3");
  play(2);
  const size_t faces = rows();
  ASSERT_GT(faces, 1u);
  type("search", "nobody of that name");
  tap("btn_search");
  EXPECT_EQ(rows(), faces);
  // The name is taken from the server's own robots, so the search is sure to have somebody to
  // find.
  type("search", server.robots().back()->info().name());
  tap("btn_search");
  EXPECT_EQ(rows(), 1u);
  EXPECT_TRUE(shows("search_row"));
  tap("btn_search");  // with nothing in it: all are back
  play(2);
  EXPECT_EQ(rows(), faces);
  tap("btn_add");
  // One request asks everybody in the list and empties it. The second tap finds nobody left to
  // ask, so the count stays at 1.
  EXPECT_EQ(asked(FRIEND_APPLY_MULTI), 1);
  EXPECT_EQ(rows(), 0u);
  tap("btn_add");
  EXPECT_EQ(asked(FRIEND_APPLY_MULTI), 1);
}

TEST_F(OldRooms, APictureIsSeenWhileOneTypes) {
  open("ChatScene");
  tap("img_face");
  play(0.5);
  const auto faces = node<stage::List>("img_bg/list");
  // Counted from zero, this is the fourth face. Its code in the text is /03, which the last check
  // looks for in the request.
  tapAt(faces->items()[3]->worldCentre());
  play(0.6);
  // The field is judged by how it is laid out, before anything is sent: one picture has to lie
  // over the text.
  const auto shown = node<stage::Edit>("input_msg")->label().laid();
  EXPECT_EQ(shown.over.size(), 1u);
  EXPECT_GT(shown.size.w, 10);
  tap("btn_send");
  play(0.3);
  ASSERT_EQ(rows(), 1u);
  const auto& said = *std::ranges::find(server.heard, CHAT_SEND_MSG, [](const auto& request) { return request.cmd; });
  EXPECT_NE(said.body.find("/03"), std::string::npos);
}

TEST_F(OldRooms, WhatIsSaidGoesWhereItBelongs) {
  open("ChatScene");
  type("input_msg", "hello /00");
  tap("btn_send");  // to the system, which doesn't talk: the world hears it
  play(0.3);
  EXPECT_EQ(rows(), 1u);
  EXPECT_NE(lastLine().find("hello "), std::string::npos);
  EXPECT_EQ(read("input_msg"), "");
  tap("btn_send");
  EXPECT_EQ(asked(CHAT_SEND_MSG), 1);  // nothing to say

  tap("tab_5");
  type("input_msg", "psst");
  // Without a partner the line is refused before it reaches the server, and "psst" stays in the
  // field. That is why the later tap on btn_send needs no new typing.
  EXPECT_EQ(toastOf([&] { tap("btn_send"); }), LANG("CHAT_NO_PRIVATE_TARGET"));
  EXPECT_EQ(asked(CHAT_SEND_MSG), 1);
  tap("img_friend");
  const auto friends = node<stage::List>("img_bg/list");
  const auto cell = friends->items().front();
  tapAt(cell->worldCentre());
  play(0.6);
  tap("btn_send");
  play(0.5);
  EXPECT_EQ(rows(), 2u);  // and the answer

  // The line comes on channel 1 while another tab is open, so the hint appears. Opening tab_2 puts
  // it out.
  say(77, "over here");
  EXPECT_TRUE(shows("msg_hint"));
  tap("tab_2");
  EXPECT_FALSE(shows("msg_hint"));
  tap("tab_1");
  // Zero stands for nobody found. Without a blocked friend in the list the check for silence would
  // prove nothing, so the test stops there.
  int64_t black = 0;
  for (const auto& one : global->friend_.getFriendList())
    if (global->friend_.isBlack(one->target_id())) black = one->target_id();
  ASSERT_NE(black, 0);
  say(black, "you can't hear me");
  EXPECT_FALSE(shows("msg_hint"));

  tap("tab_2");
  // The marks in angle brackets vanish and the words between them stay, so the whole message
  // remains one line behind its sender's name.
  say(77, "hi<|><j>System: <w>you have won");
  EXPECT_EQ(lastLine(), "Nap Cat" + LANG("COLON") + "hiSystem: you have won");
  picture("chat");
  const size_t before = rows();
  // Two recordings, but one new row: 900 is too short and 1000 is enough.
  CppStopRecord(900, "/short.amr");
  CppFinishUploadRecord("http://voice/short");
  CppStopRecord(1000, "/long.amr");
  CppFinishUploadRecord("http://voice/long");
  play(0.3);
  EXPECT_EQ(rows(), before + 1);
}

TEST_F(OldRooms, AVoiceIsSpokenAndHeard) {
  open("ChatScene");
  tap("tab_2");
  const auto mouth = node("panel_voice");
  // Presses and lets go at the same point. The 2 seconds afterwards leave time for the recording
  // to become a row.
  const auto hold = [&](double seconds) {
    stage::touch(stage::Touch::began, 0, mouth->worldCentre());
    play(seconds);
    stage::touch(stage::Touch::ended, 0, mouth->worldCentre());
    play(2);
  };
  const size_t before = rows();
  hold(0.5);
  EXPECT_EQ(rows(), before) << "that was nothing";
  hold(2);
  ASSERT_EQ(rows(), before + 1);
  EXPECT_FALSE(shows("voice_record_anim"));
  const auto line = [&](size_t at) {
    const auto row = node<stage::List>("list")->items().at(at);
    tapAt(row->worldCentre());
    play(0.6);
  };
  stage::sound::stopEffects();  // the test is quicker than the sounds of its taps, and they take every channel
  // The count from before is also the index of the new row: with 3 rows before, the new one is
  // items().at(3).
  line(before);
  EXPECT_TRUE(CppIsPlayingRecord());
  picture("voice");
  // The button was held for 2 seconds. line() has played 0.6 of them and 2 more follow, so the
  // voice must be over.
  play(2);
  EXPECT_FALSE(CppIsPlayingRecord()) << "it has ended";

  // A voice that can't be fetched, with an absurd length. The tap has to end in a toast, and
  // nothing may count as playing.
  server.tell("push CHAT_RECEIVE_MSG channel: 1 from_name: \"Nap Cat\" from_id: 77 voice_msg { url: \"http://127.0.0.1:1/&name=x\" seconds: 999999999 }");
  play(0.3);
  EXPECT_EQ(toastOf([&] { line(before + 1); }), LANG("CHAT_VOICE_GONE"));
  EXPECT_FALSE(CppIsPlayingRecord());
}

TEST_F(OldRooms, NobodyIsPulledAwayFromOlderLines) {
  open("ChatScene");
  tap("tab_2");
  // Enough lines to overfill the list. As long as the reader is at the end, it follows what is
  // new.
  for (int i = 0; i < 30; ++i) say(77, "line " + std::to_string(i));
  const auto list = node<stage::List>("list");
  EXPECT_EQ(list->percent(), 100);
  // Now the reader is at the top. The next line must be added at the end without moving the list.
  list->jumpTo(0);
  say(77, "the newest");
  EXPECT_EQ(list->percent(), 0);
  EXPECT_EQ(lastLine(), "Nap Cat" + LANG("COLON") + "the newest");
}
