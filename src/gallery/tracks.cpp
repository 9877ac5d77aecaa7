// Movements that a layout holds: no line here says how a card turns.
#include "gallery/gallery.h"
#include "stage/track.h"

using namespace stage;

PAGE("tracks", [](Node& page) {
  const auto layout = gallery::lay(page, "tracks");
  Node* all = layout.get();
  gallery::onTap(*layout->child("btn_play"), [all] {
    all->child<Label>("txt_told")->setText("...");
    playTrack(*all, "open", [all] { all->child<Label>("txt_told")->setText(gallery::say("翻完了，恭喜")); });
  });
  gallery::onTap(*layout->child("btn_stop"), [all] { stopTrack(*all, "open"); });
  playTrack(*all, "open");
});
