// Sheets, figures and frame animations that come and go with the scenes, and sounds that heed the player's switches.
#include "app/app.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/helper/animation.h"
#include "app/helper/armature.h"
#include "app/helper/music.h"
#include "app/helper/rewards.h"
#include "app/system/profile.h"
#include "proto/logic.pb.h"
#include "stage/on_stage.h"

using namespace stage;

namespace {

// A type of its own gives these tests their own suite name while they use the same stage.
struct Media : OnStage {};

bool loaded(std::string_view sheet) {
  const auto all = sheets();
  return std::find(all.begin(), all.end(), sheet) != all.end();
}

// A scene that shows these pictures.
struct Room final : GameScene {
  explicit Room(std::vector<const char*> pictures) {
    for (const char* name : pictures) add(make<Sprite>(name));
  }
};

}  // namespace

TEST_F(Media, ASheetGoesASecondAfterTheLastSceneThatShowsIt) {
  // Pictures from four sheets: the next room shows only the first again, so the other three are no
  // longer needed by any scene.
  enter(make<Room>(std::vector{"#light/star", "#scope/phone_1", "#motion/netbusy_0", "#ui/cup"}));
  frames(60);
  const auto kept = picture("#motion/netbusy_0").sheet;
  enter(make<Room>(std::vector{"#light/star"}));
  const auto shared = picture("#light/star").sheet;
  // 50 frames are less than a second and the sheet is still there; 20 more take it past the
  // second.
  frames(50);
  EXPECT_TRUE(loaded("scope"));
  frames(20);
  EXPECT_FALSE(loaded("scope"));
  EXPECT_TRUE(picture("#light/star").sheet == shared) << "it was loaded again";
  // Not each sheet goes when its last picture leaves: motion and ui stay loaded.
  EXPECT_TRUE(picture("#motion/netbusy_0").sheet == kept && loaded("ui"));
}

TEST_F(Media, AnAnimationPlaysItsRoundsAndThenItsEnd) {
  // The action passed in runs when the animation is over; here it takes the sprite off the stage.
  const auto once = put(Ref<Sprite>(helper::animation::createByName("reward_tx", removeSelf())), {100, 100}, {100, 100});
  const auto forever = put(helper::animation::createByName("netbusy", {}, 2), {100, 100}, {100, 100});
  const Rect first = forever->frame().uv;
  // One picture lasts about 0.067 seconds, or four frames, so after five frames another one must
  // be showing.
  frames(5);  // 12 pictures in 0.8 s
  EXPECT_NE(forever->frame().uv, first);
  frames(30);
  EXPECT_TRUE(once->onStage() && forever->visible());
  // 55 frames in all, about 0.92 seconds: the round of 0.8 is over.
  frames(20);
  EXPECT_FALSE(once->onStage());
  EXPECT_FALSE(forever->visible());  // rests for two seconds
  // Round and rest take 2.8 seconds together. 175 frames are about 2.9, so the second round has
  // begun.
  frames(120);
  EXPECT_TRUE(forever->visible());

  expectMissing("animation", "no_such");
  bool went_on = false;
  // An animation that doesn't exist must still run its end action, or whatever waits for it would
  // never go on.
  scene->add(helper::animation::createByName("no_such", call([&] { went_on = true; })));
  frames(1);
  EXPECT_TRUE(went_on);
}

TEST_F(Media, FiguresStandWhereTheLayoutKeptRoomForThem) {
  const auto place = put(make<Node>(), {300, 200}, {200, 300});
  place->setName("img_half");
  const auto figure = helper::armature::createHalf("coder_half", *place, {}, true);
  // The figure takes over the name of the placeholder and its place in the scene; the placeholder
  // itself leaves the stage.
  EXPECT_TRUE(scene->child<Figure>("img_half") == figure && !place->onStage());
  EXPECT_NEAR(figure->box().h, 300, 0.1);
  // The placeholder is 300 high around y = 200, so its lower edge lies at 50, and the figure
  // stands on it.
  EXPECT_NEAR(figure->box().y, 50, 0.1);
  helper::armature::removeAllNowArmature();
  const auto clouds = put(helper::armature::createByName("qiehuan", {}, 1), {480, 320}, {1136, 640});
  std::string told;
  // Writes down the events as text: the movement's name with a full stop when it is completed,
  // with a space for other events. The final string thus proves the order as well as the number of
  // events.
  clouds->onEvent([&](Figure& self, Figure::Event event) { told += self.movement() + (event == Figure::completed ? "." : " "); });
  clouds->play(0, false);
  frames(64);
  EXPECT_EQ(told, "play ");
  // These two frames let the first movement complete before the second starts; its "play." must
  // come before "play2".
  frames(2);
  clouds->play("play2", false);
  frames(53);
  EXPECT_EQ(told, "play play.play2 play2.");

  expectMissing("armature", "nobody");
  EXPECT_EQ(helper::armature::figureOf("nobody"), "nobody");
}

TEST_F(Media, RewardsStandInARowAndAMultiplierSwaysWhileItLasts) {
  const auto panel = put(make<Node>(), {300, 300}, {400, 40});
  // The returned value is half the width of the row. The panel is 400 wide, so the row has to
  // reach equally far to both sides of 200.
  const float half = helper::logic::addReward(*panel, {{22019, 3}, {30001, 12}}, true, "<r>");
  ASSERT_EQ(panel->children().size(), 4u);
  EXPECT_NEAR(panel->children()[0]->box().x, 200 - half, 0.1);
  EXPECT_NEAR(panel->children()[3]->box().x + panel->children()[3]->box().w, 200 + half, 0.1);

  // Starts from fresh global data, so no multiplier is active at the first call.
  global.renew();
  const auto anchor = put(make<Label>("100"), {100, 100}, {60, 30});
  constexpr int energy = LogicMsg_pb::Activity_MultiBuyEnergy;
  const auto tip = [&] { return helper::logic::addMultiDropTip(energy, *anchor, "MULTIPLE_ENERGY_BUY"); };
  EXPECT_FALSE(tip());
  // Both digits are read: 2 is how many times it holds, 3 is the factor, as the text below says.
  global->comm.active_buttons[energy] = 23;
  const auto first = tip();
  ASSERT_TRUE(first);
  EXPECT_EQ(richOf(*first), "前2次 x3");
  // Asking again gives the same tip and doesn't put a second one on top. Once the value is 0, the
  // call removes it.
  EXPECT_TRUE(tip() == first);
  global->comm.active_buttons[energy] = 0;
  EXPECT_FALSE(tip());
  EXPECT_FALSE(first->onStage());
}

TEST_F(Media, SoundsHeedTheSwitches) {
  using namespace helper;
  app.profile.setMusicOn(false);
  app.profile.setSoundOn(false);
  music::playMusic("guide", true);
  EXPECT_FALSE(music::isPlayingMusic());
  EXPECT_EQ(music::playSound("coins_added"), 0);
  app.profile.setMusicOn(true);
  app.profile.setSoundOn(true);
  // Played again after the switches are on: the attempt made while they were off started nothing.
  music::playMusic("guide", true);
  EXPECT_TRUE(music::isPlayingMusic());
  // 0 means that nothing plays. An empty name gives it even with sound on.
  EXPECT_EQ(music::playSound(""), 0);
  EXPECT_NE(music::playSound("coins_added"), 0);
  music::stopAllSounds();
  music::stopMusic();
  EXPECT_FALSE(music::isPlayingMusic());
}
