// Small movements written down in a layout, played by name:
//
//   "tracks": { "open": { "img_bg": { "scale": [[0, 0.7], [0.2, 1, "backOut"]], "opacity": [[0, 0], [0.1, 255]] } } }
//
// A key is the second, the value, and the easing on the way to it. `by` moves a node from where it stands, `at` to a place;
// the rest are scale, turn, opacity and show. An empty path is the node that holds the tracks.
// "loop": true goes round, "start": true begins at once.
#pragma once

#include <string_view>

#include "stage/layout.h"

namespace stage {

bool playTrack(Node& holder, std::string_view name, Callback done = {}, float speed = 1);  // false, and logged, if there is none
void stopTrack(Node& holder, std::string_view name);                                       // all stays where it is; `done` isn't called
void placeTracked(Node& holder, const Callback& place);                                    // what `by` moves goes on from where that puts it
void readTracks(Node& holder, const Spec& tracks);                                         // the loader does

}  // namespace stage
