// Items, games and employees on their frames, and what their tooltips say.
#include "../stage/on_stage.h"
#include "app/component/rich_text.h"
#include "app/config/game.h"
#include "app/config/lang.h"
#include "app/csv/tables/item.h"
#include "app/helper/component.h"
#include "app/helper/icons.h"
#include "app/helper/quality.h"
#include "app/helper/tip.h"
#include "app/sdk/platform.h"
#include "app/system/upward.h"

using namespace stage;
using namespace helper;

namespace {

// Gives an empty string for a node that isn't a Sprite, so a wrong kind of node fails the
// comparison instead of crashing the test.
std::string pictureOf(const Node& node) {
  const auto* sprite = dynamic_cast<const Sprite*>(&node);
  return sprite ? sprite->picture() : "";
}

TEST(Quality, HasTagsAndFrames) {
  for (const auto& [quality, tag] : {std::pair{23, "@"}, {0, "~"}, {7, "w"}, {40, "$"}}) EXPECT_EQ(logic::getQualityRichTag(quality), tag);
  const auto label = make<Label>("", 24.f);
  logic::setQualityName(*label, "Ada", 3, 12);
  EXPECT_EQ(richOf(*label), "<#>Ada <g-4>Lv12");
  // Runs through the known qualities, so a quality added to QUALITY_INDEX needs its own item
  // picture and a staff background of 168 by 208 too.
  for (const int quality : QUALITY_INDEX) {  // a missing picture fails the test
    EXPECT_EQ(pictureOf(*logic::createQualityBg(quality)), "#quality/item_" + std::to_string(quality));
    EXPECT_EQ(logic::createStaffQualityBg(quality)->size(), (Size{168, 208}));
  }
  // Below the range, above it and in a gap between known qualities: all three fall back to the
  // picture of quality 0.
  for (const int none : {-1, 41, 13}) EXPECT_EQ(pictureOf(*logic::createQualityBg(none)), "#quality/item_0");
}

TEST(ItemIcon, ShowsCountLevelAndNameOnce) {
  const csv::Item* levelled = nullptr;
  // Goes by reference, because the pointer to the row is used after the loop; a copy would be gone
  // by then. The last row with level 2 wins.
  for (const auto& row : csv::item)
    if (row.item_lv == 2) levelled = &row;
  ASSERT_TRUE(levelled);
  const auto frame = make<Sprite>();
  frame->setSize({101, 101});
  // Shows the same item twice, as a list does when it refreshes a cell. The second call has to
  // replace what the first one added, or the count of four children below would double. A count of
  // 0 is still written out as "0".
  for (int i = 0; i < 2; ++i) component::showItem(*frame, levelled->item_id, {.count = 0, .name = 18});
  EXPECT_EQ(frame->children().size(), 4u);
  EXPECT_EQ(frame->child<Label>("label_num")->text(), "0");
  EXPECT_EQ(frame->child<Plaque>("level_tag")->label().text(), "II");
  EXPECT_FALSE(frame->child<Label>("label_name")->text().empty());
  component::showItem(*frame, 1);  // another item in the same cell leaves nothing behind
  // Without options only one child remains, so the number, the level tag and the name of the item
  // before are gone.
  EXPECT_EQ(frame->children().size(), 1u);
  // Marks exist for levels 1 to 15; 0 and 16 lie just outside and give an empty text.
  for (const auto& [level, mark] : {std::pair{0, ""}, {1, "I"}, {15, "XV"}, {16, ""}}) EXPECT_EQ(component::roman(level), mark);
}

TEST(ItemIcon, ShowsAnythingEvenWhatNobodyKnows) {
  EXPECT_EQ(pictureOf(*component::createItemIcon(987654321)->child("img_icon")), "#quality/lost");
  EXPECT_TRUE(component::createStaffIcon(987654321)->find("staff_layout/img_staff"));
  // One id from each of several number ranges. The id is streamed into the message, since the loop
  // alone wouldn't tell which one lost its picture.
  for (const int64_t id : {1, 1001, 111, 50001}) EXPECT_NE(pictureOf(*component::createItemIcon(id)->child("img_icon")), "#quality/lost") << id;
}

TEST(GameIcon, GetsBetterWithItsScore) {
  // Joins the pictures of the frame, of its first child and of that child's children in drawing
  // order, so a part that is swapped, missing or added changes the text as well.
  const auto pictures = [](int score) {
    const auto frame = logic::getGameIconUnknew(score, 1, 0, 2);
    const Node& box = *frame->children().at(0);
    std::string all = pictureOf(*frame) + " " + pictureOf(box);
    for (const auto& part : box.children()) all += " " + pictureOf(*part);
    return all;
  };
  // 30 and 31 stand on both sides of a step: one point more changes the first four pictures at
  // once. The last one, mark_2, stays the same for all three scores because the other arguments
  // don't change.
  EXPECT_EQ(pictures(30), "#quality/item_0 #quality/game_0 #items_type/juese_1 #quality/unknown_0 #quality/mark_2");
  EXPECT_EQ(pictures(31), "#quality/item_10 #quality/game_1 #items_type/juese_2 #quality/unknown_1 #quality/mark_2");
  EXPECT_EQ(pictures(100), "#quality/item_40 #quality/game_4 #items_type/juese_5 #quality/unknown_4 #quality/mark_2");
  EXPECT_TRUE(logic::gameCsv(1003));
  EXPECT_FALSE(logic::gameCsv(1));
}

TEST(StaffCard, ShowsStarsAndWhatHeDoes) {
  const auto card = component::createStaffIcon(111);
  // Without options the card has one star and no state background; both come only when asked for.
  EXPECT_TRUE(card->find("star1") && !card->find("star2") && !card->find("staff_state_bg"));
  const auto busy = component::createStaffIcon(111, {.star = 3, .level = 9, .state = 0, .scale = 0.5f});
  // Half of the 168 by 208 that a staff background measures.
  EXPECT_EQ(busy->size(), (Size{84, 104}));
  EXPECT_TRUE(busy->find("star3") && !busy->find("star4"));
  EXPECT_EQ(busy->child<Label>("txt_1")->text(), LANG("STAFF_STATUS_0"));
  // The selection mark is already part of the card but hidden, so it can be switched on later
  // without building the card again.
  EXPECT_FALSE(busy->child("selected")->visible());
  const auto panel = make<Node>();
  component::createStaffBigIcon(*panel, 121);
  EXPECT_EQ(panel->child<Label>("staff_item_node/txt_1")->text(), "18");
}

TEST(Tip, TellsAboutAThing) {
  csv::Item item{.item_id = 7, .name = "Cola", .des1 = "Sweet.;Sticky.", .item_type = 1, .quality = 20};
  // The id follows the name only on Windows, so the expected texts are put together at run time to
  // hold on the other platforms too.
  const std::string id = platform::name() == "windows" ? " <~-7>7" : "";
  // A description with one semicolon has two parts, and each gets a line and a colour of its own:
  // "Sweet." after <w>, "Sticky." after a second break.
  EXPECT_EQ(tip::item(item), "<@+3>Cola" + id + "<*999971><w>Sweet.<*99997>Sticky.");
  // With three parts only the first is shown. An empty description still leaves the break and the
  // colour tag at the end.
  item.des1 = "a;b;c";
  EXPECT_EQ(tip::item(item), "<@+3>Cola" + id + "<*999971><w>a");
  item.des1 = "";
  EXPECT_EQ(tip::item(item), "<@+3>Cola" + id + "<*999971><w>");
  // For this item type the name holds three fields split by commas. The first two are shown as
  // they are, and the last picks a text: 2 becomes SCOPE_NAME_2.
  item = {.item_id = 7, .name = "Space,Quest,2", .des1 = "Fun", .item_type = 13, .quality = 0};
  // The name contains format marks on purpose: it must come out letter for letter and never be
  // used as a format itself.
  const std::string game = tip::item(item, {"100%s %n%d", 87});  // a player's own words
  for (const std::string& part : {"<~+3>100%s %n%d" + id, std::string("<~>87<"), "Space / Quest / " + LANG("SCOPE_NAME_2"), std::string("Fun")})
    EXPECT_NE(game.find(part), std::string::npos) << game;
  // Without a score the score line drops out completely, which is why this tip can be compared as
  // a whole.
  EXPECT_EQ(tip::item(item, {"Mailed", {}}), "<~+3>Mailed" + id + "<*999971><w>Space / Quest / " + LANG("SCOPE_NAME_2") + "<|>Fun");
}

TEST_F(OnStage, TypesALetterAtATime) {
  std::vector<size_t> typed;
  bool last = false;
  int heard = 0;
  // Keeps the old sound hook to put it back at the end. The new one writes to a local variable, so
  // it must not stay in place after the test.
  const auto before = std::exchange(upward::sound, [&](std::string_view name) { heard += name == "key_pressed"; });
  // Three letters but five bytes in UTF-8. The indices 1, 2 and 3 expected below show that letters
  // are counted, not bytes, and that counting starts at 1.
  const auto words = component::addTypeWords("a好c", [&](const component::Letter& letter) {
    typed.push_back(letter.index);
    last = letter.is_last;
  });
  scene->add(words);
  // The third letter appears between 0.29 and 0.31 seconds. Its callback comes later than that:
  // is_last is still unset at 0.31 and set by 0.46.
  step(0.29);
  EXPECT_FALSE(words->children()[2]->visible());
  step(0.02);
  EXPECT_TRUE(words->children()[2]->visible());
  EXPECT_FALSE(last);
  step(0.15);
  EXPECT_EQ(typed, (std::vector<size_t>{1, 2, 3}));
  EXPECT_TRUE(last);
  EXPECT_EQ(heard, 3);
  upward::sound = before;
}

TEST_F(OnStage, AnArrowTakesThePlaceOfANode) {
  const auto mark = put(make<Node>(), {70, 80}, {20, 20});
  mark->setName("mark");
  component::addCommonArrow(*mark, 90);
  // Looks the arrow up by the old node's name: it takes over the name, the position and the place
  // in the scene, so code that searches for "mark" finds the arrow from now on.
  const auto arrow = scene->child<Sprite>("mark");
  EXPECT_EQ(arrow->position(), (Point{70, 80}));
  EXPECT_EQ(arrow->rotation(), 90);
  EXPECT_FALSE(mark->parent());
  // The node is off the scene but still held by this test. The offset counts from its middle: 20
  // by 20 gives (10, 10), plus (1, 2) makes (11, 12).
  EXPECT_EQ(component::addAnimation(*mark, "item_select", {}, {1, 2})->position(), (Point{11, 12}));
}

}  // namespace
