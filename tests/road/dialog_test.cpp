// What the secretary says outside any lesson.
#include "app/global/dialog.h"

#include "road/hub.h"

// Text inside say tags becomes queued entries, while the loose "rest" after the last tag adds
// none: two deletions leave the queue empty.
TEST_F(Hub, TheSecretaryHasMoreToSayThanOneLine) {
  enterHub("oldann");
  auto& dialog = global->dialog;
  dialog.start_dialog("<say:7>早上好</say><say:8><r>有信</say>rest");
  ASSERT_TRUE(dialog.cur_hero_content());
  EXPECT_EQ(dialog.cur_hero_content()->id, "7");
  dialog.showDailog();
  play(1);
  EXPECT_EQ(read("text_content"), "<bb>早上好");
  tapAt(stage::view().centre());
  EXPECT_FALSE(shows("DialogLayer"));
  // Tapping closed the window; this explicit delete then moves the second entry to the front.
  dialog.delete_cur_content();
  EXPECT_EQ(dialog.cur_hero_content()->content, "<r>有信");
  dialog.delete_cur_content();
  EXPECT_FALSE(dialog.cur_hero_content());
}
