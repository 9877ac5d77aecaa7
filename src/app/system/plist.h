// Sheets of pictures come by themselves as soon as something shows them. Here they go again.
#pragma once

namespace helper::plist {

void sceneStart();     // a new scene is made: who asks for a sheet from now on needs it
void doClear();        // drops those that only the scenes before have asked for
void windowGone();     // drops what nobody shows, once there is much of it: what stays opens at once
void addGuidePic();    // loads what the tutorial will show, before it does
void printNowPlist();  // to the log

}  // namespace helper::plist
