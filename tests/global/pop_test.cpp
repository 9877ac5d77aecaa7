// Celebrations one after the other, and the counters that wait for them.
#include "app/global/pop.h"

#include "app/config/config.h"
#include "app/global/doors.h"
#include "app/global/windows.h"
#include "app/system/popup_layer.h"
#include "global/in_game.h"

namespace {

// Plays celebrations through the pop queue with two bare windows in place of the game's, and
// checks in which order they open and when the held gains are let out. A celebration's close()
// frees its place, tells the queue that it has closed, which pays what waited for it, and only
// then asks for the next window. It holds a reference to itself, because remove() may drop the
// last other one. Queue logs in, registers the two windows and enters a bare scene before each
// test.
struct Celebration : PopupLayer {
  Celebration(const char* name, int group) : PopupLayer({.pop_layer = group}) { setName(name); }
  void close() {
    const stage::Ref<stage::Node> stays(this);
    removePopFlag();
    remove();
    PopLayerManager::closed(*this);
    global->pop.showPopLayer();
  }
};
struct CompnyLv final : Celebration {
  CompnyLv() : Celebration("level", 88) {}
};
struct RankLayer final : Celebration {
  explicit RankLayer(int rank) : Celebration("rank", 47), rank(rank) {}
  int rank;
};

Back result(int rank) { return {doors::leagueResult.path, {rank}}; }

struct Queue : InGame {
  // In place of the game's own, which have more to show than this test wants to see.
  const std::decay_t<decltype(Registry<PopupLayer>::all())> registered = Registry<PopupLayer>::all();
  PopLayerManager& queueOf(std::string who) {
    // login() renews global, so the queue must be fetched after it; a reference taken earlier
    // would belong to the model before.
    login(std::move(who));
    return global->pop;
  }
  Queue() : pop(queueOf("ann")) {
    auto& windows = Registry<PopupLayer>::all();
    windows[doors::levelUp.path] = [](const Args&) { return stage::make<CompnyLv>(); };
    windows[doors::leagueResult.path] = [](const Args& args) { return stage::make<RankLayer>(arg<int>(args, 0)); };
    stage::enter(stage::make<GameScene>());
    server.play(0.1);
  }
  // The registry outlives the test, so the copy made before the makers were replaced is put back.
  ~Queue() override { Registry<PopupLayer>::all() = registered; }
  // Gives null when no window of that name is in the running scene, which the tests use to see
  // that one hasn't opened.
  Celebration* open(const char* name) { return stage::running()->find<Celebration>(name).get(); }
  PopLayerManager& pop;
};

}  // namespace

TEST_F(Queue, TheLevelComesBeforeTheRankAndEachBringsItsGain) {
  std::string shown;
  // The rank is added first on purpose: the order of opening must come from the queue and not from
  // the order of the calls.
  pop.addPopLayer(result(3));
  pop.addPopLayer(doors::levelUp.back());
  pop.hold(100, [&] { shown += "level's money "; });
  pop.hold(110, [&] { shown += "rank's money "; });
  // With index 0 and nobody holding, it runs inside the call; 100 waits for the level to close and
  // 110 for the rank.
  pop.hold(0, [&] { shown += "at once "; });
  EXPECT_EQ(shown, "at once ");
  pop.stopGetGameState();
  EXPECT_TRUE(pop.getGetGameState()) << "somebody waits";
  pop.showPopLayer();
  ASSERT_TRUE(open("level"));
  EXPECT_FALSE(open("rank"));
  open("level")->close();
  EXPECT_EQ(shown, "at once level's money ");
  ASSERT_TRUE(open("rank"));
  EXPECT_EQ(static_cast<RankLayer*>(open("rank"))->rank, 3);
  open("rank")->close();
  EXPECT_EQ(shown, "at once level's money rank's money ");
  EXPECT_FALSE(pop.getGetGameState());
}

TEST_F(Queue, ACelebrationWaitsForTheWindowInItsWay) {
  bool shown = false;
  // An ordinary window with group 47, the same as RankLayer's, keeps the rank in the queue until
  // its flag is gone.
  auto& booth = popUp<PopupLayer>(PopupLayer::Options{.pop_layer = 47});
  pop.celebrate(result(3));
  pop.addPopFuncByIndex(110, [&] { shown = true; });
  server.play(2);
  EXPECT_FALSE(open("rank"));
  EXPECT_EQ(pop.getPopLayerNum(), 1);
  booth.removePopFlag();
  booth.remove();
  server.play(1);
  ASSERT_TRUE(open("rank"));
  open("rank")->close();
  EXPECT_TRUE(shown);
}

TEST_F(Queue, ASequenceOutlivesACelebrationThatEndsInIt) {
  int shown = 0;
  const Held claim;
  pop.take(claim);
  pop.setLayerAim(PlayerEvent);
  global->player.getPlayerInfo().set_money(200);
  // Held although the index is 0, because a claim is taken and a layer is set. It reads the money
  // when it runs: 200 now, 50 by then.
  pop.hold(0, [&] { shown = int(global->player.money()); });
  pop.setLayerAim();
  pop.letGo(claim);
  pop.addLayerPop(PlayerEvent, result(1));
  pop.addLayerPop(PlayerEvent, result(2));
  pop.showPopLayer();                            // as a celebration does when it closes
  global->player.getPlayerInfo().set_money(50);  // spent meanwhile
  pop.popLayerByType(PlayerEvent);
  ASSERT_TRUE(open("rank"));
  // Of the two results added for the same type, the second is the one that opens.
  EXPECT_EQ(static_cast<RankLayer*>(open("rank"))->rank, 2);
  pop.runLayerFunc(PlayerEvent);
  EXPECT_EQ(shown, 50);

  pop.setLayerAim(PlayerEvent);
  pop.addLayerFunc([&] { shown = 0; });
  // The function added just before is dropped, so shown stays 50 and doesn't become 0.
  pop.resetPopLayer();
  pop.runLayerFunc(PlayerEvent);
  EXPECT_EQ(shown, 50);
}

TEST_F(Queue, ALostAnswerHoldsNothingBack) {
  bool shown = false;
  const Held claim;
  pop.take(claim);
  pop.setGetGameState();
  pop.setLayerAim(GetGame);
  pop.hold(0, [&] { shown = true; });
  server.tell("cut");
  server.play(3);
  // The new login after the cut must release all three: the held function, the state and the claim
  // on the coins, though nobody called letGo().
  EXPECT_TRUE(shown);
  EXPECT_FALSE(pop.getGetGameState());
  EXPECT_FALSE(pop.holds(&Held::coins));
}
