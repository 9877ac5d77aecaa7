// The office radio: a tune to each dancer, and the player's own switches and volumes.
#include "app/helper/music.h"

#include "app/app.h"
#include "app/helper/animation.h"
#include "app/helper/armature.h"
#include "app/system/profile.h"
#include "gallery/gallery.h"
#include "stage/bars.h"
#include "stage/sound.h"

using namespace stage;

namespace {

struct Tune {
  const char *name, *dancer, *movement;
};
// The place in this table is the number of the button: row 2 belongs to "tunes/btn_2". A new row
// needs a button of that name in the layout.
constexpr Tune tunes[] = {
    {"login", "singer", "front_stand"}, {"company", "rocker", "front_cheer"}, {"district", "dancer", "front_walk"}, {"guide", "panda", "front_cheer"}};

// Starts the tune and then sets the whole page after it: buttons, stage and notes. It builds
// everything anew, so it can be called at any time, also just to show that the music has been
// switched off.
void play(Node& all, size_t chosen) {
  const Tune& tune = tunes[chosen];
  helper::music::playMusic(tune.name, true);
  // Asked after playMusic, because the page shows what is really playing and not what was wished
  // for. In silence no button is pressed, and "mao" takes the stage without rays.
  const bool on = helper::music::isPlayingMusic();
  for (size_t i = 0; i < std::size(tunes); ++i) all.child<Button>("tunes/btn_" + std::to_string(i))->setPressed(on && i == chosen);
  const auto stage = all.child("stage");
  // Without this each call would put one more dancer on the stage.
  stage->clear();
  if (on) {
    const auto rays = helper::animation::createByName("word_effect_back");
    rays->setScale(1.7f);
    rays->setPosition(stage->centre() + Point{0, 10});
    stage->add(rays);
  }
  const auto dancer = helper::armature::createByName(on ? tune.dancer : "mao", {}, on ? 1 : 0.5);
  dancer->play(on ? tune.movement : "front_stand_04");
  dancer->setScale(on ? 3.1f : 3.6f);
  dancer->setPosition(stage->size().w / 2, 10);
  stage->add(dancer);
  all.child("notes")->setVisible(on);
}

}  // namespace

PAGE("music", [](Node& page) {
  const auto layout = gallery::lay(page, "music");
  auto* all = layout.get();
  // Kept in the layout's data so that the music switch can resume the tune last chosen. It starts
  // at 0, the tune played when the page opens.
  struct State {
    size_t tune = 0;
  };
  for (size_t i = 0; i < std::size(tunes); ++i)
    layout->child("tunes/btn_" + std::to_string(i))->onTouch(app.commClickHandler([=] { play(*all, all->data<State>().tune = i); }, ClientApp::each_tap));

  const auto music = layout->child<Button>("tick_music"), effects = layout->child<Button>("tick_sound");
  music->setPressed(app.profile.getMusicOn());
  effects->setPressed(app.profile.getSoundOn());
  // The new setting is stored and the old tune stopped before play is called, since play asks
  // whether music is on and draws the page from the answer.
  music->onTouch(app.commClickHandler([=, self = music.get()] {
    const bool on = !self->pressed();
    self->setPressed(on);
    app.profile.setMusicOn(on);
    if (!on) helper::music::stopMusic();
    play(*all, all->data<State>().tune);
  }));
  effects->onTouch(app.commClickHandler([self = effects.get()] {
    const bool on = !self->pressed();
    self->setPressed(on);
    app.profile.setSoundOn(on);
    // Cuts off the sounds already under way.
    if (!on) helper::music::stopAllSounds();
  }));
  // The slider gets its value before it gets its listener, so that showing the stored volume does
  // not count as a change by the player.
  const auto volume = [&](const char* name, double now, std::function<void(float)> set) {
    const auto slider = layout->child<Slider>(name);
    slider->setPercent(float(now));
    slider->onChange([set = std::move(set)](Slider& self, Slider::Event) { set(self.percent()); });
  };
  // The profile keeps the percentage as it is, while the sound takes a share of 1: 70 is stored as
  // 70 and played at 0.7.
  volume("slide_music", app.profile.getMusicVol(), [](float percent) {
    app.profile.setMusicVol(double(percent));
    sound::setTuneVolume(percent / 100);
  });
  volume("slide_sound", app.profile.getSoundVol(), [](float percent) {
    app.profile.setSoundVol(double(percent));
    sound::setEffectVolume(percent / 100);
  });
  // Comes after the switches and volumes have been set up, and gives the stage its first dancer,
  // with music or without.
  play(*all, 0);
});
