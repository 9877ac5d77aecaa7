/*
 * Drives CppLoading against a recording screen, which joins every tip and percentage it is told
 * into one string. That string shows which screen took the messages, and in what order.
 */
#include "app/system/loading.h"

#include <gtest/gtest.h>

#include "stage/scene.h"

namespace {
struct Screen final : LoadingLayer {
  explicit Screen(std::string tip) : told(std::move(tip)) {}
  void setTipString(std::string_view tip) override { told += "|" + std::string(tip); }
  void setPercent(double percent) override { told += "|" + std::to_string(int(percent)); }
  std::string told;
};
LOADING("TestLoading", Screen);
}  // namespace

TEST(Loading, TheLastScreenMadeTakesThePlaceOfTheOneBefore) {
  const auto scene = stage::make<stage::Scene>();
  stage::enter(scene);
  stage::step(0);
  CppLoading("create", "TestLoading");
  CppLoading("create", {{"title", "TestLoading"}, {"tip_string", "new"}}, "Title");
  // Nothing here registers this name, and the screen made before it stays: its text still begins
  // with "new".
  CppLoading("create", "os.execute");
  CppLoading("tip", "half");
  CppLoading("percent", "50");
  // Screen cuts to whole numbers: 51.5 is told as 51.
  CppLoading("percent", 51.5);
  ASSERT_EQ(scene->children().size(), 1u);
  const stage::Ref<stage::Node> last = scene->children().back();
  EXPECT_EQ(static_cast<Screen&>(*last).told, "new|half|50|51");
  EXPECT_EQ(static_cast<Screen&>(*last).title, "Title");
  CppLoading("remove");
  CppLoading("percent", 99);  // nobody is there
  EXPECT_TRUE(scene->children().empty());
  stage::enter(stage::make<stage::Scene>());
  stage::step(0);
}
