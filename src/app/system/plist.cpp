#include "app/system/plist.h"

#include <string_view>

#include "app/system/log.h"
#include "stage/canvas.h"
#include "stage/loop.h"

namespace helper::plist {

namespace {
double newest = 0;                                                // when the last scene was made
bool stays(std::string_view sheet) { return sheet == "motion"; }  // the spinner must not wait for its own pictures
}  // namespace

void sceneStart() { newest = stage::now(); }
void doClear() { stage::dropSheets(newest, stays); }

void addGuidePic() {
  for (const char* sheet : {"guide", "studio", "staff_card"}) stage::loadSheet(sheet);
}

void printNowPlist() {
  for (const auto& name : stage::sheets()) printft("sheet {}", name);
}

}  // namespace helper::plist
