#include "app/system/plist.h"

#include <string_view>

#include "app/system/log.h"
#include "stage/canvas.h"
#include "stage/figure.h"
#include "stage/large.h"
#include "stage/loop.h"

namespace helper::plist {

namespace {
double newest = 0;                                                // when the last scene was made
constexpr int64_t much = 250'000'000;                             // bytes
bool stays(std::string_view sheet) { return sheet == "motion"; }  // the spinner must not wait for its own pictures
}  // namespace

void sceneStart() {
  newest = stage::now();
  stage::atlas().clear();
}
void doClear() { stage::dropSheets(newest, stays); }

void windowGone() {
  if (stage::textureBytes() < much) return;
  stage::dropFigures();
  stage::dropSheets(stage::now() + 1, stays);
}

void addGuidePic() { stage::loadSheet("guide"); }

void printNowPlist() {
  for (const auto& name : stage::sheets()) printft("sheet {}", name);
}

}  // namespace helper::plist
