// Runs the tests of a room without a display. Something shown and missing fails the test in which it was logged.
// CLOCK=$(date -d "sunday 23:50" +%s) ./test runs them at another time: much in the game goes by the hour.
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "app/app.h"
#include "stage/clock.h"
#include "stage/files.h"
#include "stage/loop.h"
#include "stage/text.h"

// The graphics driver stays loaded, so that the leak checker can tell its leaks by its name.
extern "C" int dlclose(void*) { return 0; }

namespace {
class Loud final : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override { before_ = stage::missed().size(); }
  void OnTestEnd(const testing::TestInfo& test) override {
    if (test.result()->test_property_count()) return;  // RecordProperty("missing", "expected")
    for (size_t i = before_; i < stage::missed().size(); ++i) ADD_FAILURE() << "missing " << stage::missed()[i];
  }
  size_t before_ = 0;
};
}  // namespace

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  testing::UnitTest::GetInstance()->listeners().Append(new Loud);
  stage::addPath("res");
  stage::addPath("build/art");
  stage::setFonts("font/latin.ttf", "font/han.ttf");
  stage::loadSheet("ui");
  char home[] = "/tmp/studio_test_XXXXXX";  // a player of its own
  setenv("STUDIO_HOME", mkdtemp(home), 1);
  if (const char* clock = std::getenv("CLOCK")) stage::setClock(std::atoll(clock));
  ClientApp::create();
  const int result = RUN_ALL_TESTS();
  std::filesystem::remove_all(home);
  return result;
}
