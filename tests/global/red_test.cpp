// Red dots: when each of them shows, and where it stands.
#include "app/global/red.h"

#include "app/csv/tables/system_unlock.h"
#include "global/in_game.h"
#include "proto/config.pb.h"
#include "stage/kinds.h"
#include "stage/layout.h"

// Logs a player in, changes things on the server one order at a time, and asks the model before
// and after whether the dot shows. The rows share one session and are never reset, so a flag set
// by one row is the starting point of a later one, and their order matters. The second test uses
// the other form of checkRed, which takes a node, answers the same question and also adds or
// removes the dot as that node's child.
TEST_F(InGame, EachDotFollowsItsRule) {
  login();
  server.play(1);  // the kitchen may ring for a meal
  // The level is read from the unlock table and pasted into an order as text, so the row for the
  // second-hand game keeps fitting when the table changes.
  const auto level = [](int feature) { return std::to_string(csv::system_unlock(feature)->lv); };
  const std::string selling = level(feature::selling);
  const struct {
    std::string order;  // what changes on the server
    RedTypes type;
    RedArg arg;
    // Equal values mean that the order must leave this dot alone, or that it was lit already. The
    // Menu row, for instance, starts as true only because the Left row before it set temp_item_red
    // to 1.
    bool before, after;
  } rows[] = {
      {"push MISSION_LIST_CHANGE_NOTIFY list { mission_id: 1 mission_type: 1 status: 2 }", RedTypes::Mission, {}, false, false},
      {"push MISSION_LIST_CHANGE_NOTIFY list { mission_id: 2 mission_type: 2 status: 2 }", RedTypes::Mission, {}, false, true},
      {"push MISSION_REMOVE_NOTIFY list { mission_id: 1 }", RedTypes::Mission, {.red_type = 3}, false, false},
      {"set is_sign_today: 1 energy_get_red: 1", RedTypes::Welfare, {.red_type = 1}, true, false},
      {"set energy_get_red: 0", RedTypes::Sign, {}, true, false},
      {"push MAKE_START id: 1 build_id: 3 is_finish: 1", RedTypes::Zone, {}, false, true},
      {"set box_red: 0", RedTypes::Box, {}, true, false},         // and a box to open
      {"set temp_item_red: 0", RedTypes::Mail, {}, true, false},  // a new company has a mail
      {"set temp_item_red: 1", RedTypes::Left, {}, false, true},
      {"set temp_item_red: 1", RedTypes::Achieve, {}, false, false},  // a mail is no achievement
      {"set temp_item_red: 0", RedTypes::Menu, {}, true, false},
      {"set box_red: 1", RedTypes::Box, {}, false, true},
      {"set box_red: 0", RedTypes::Menu, {}, true, false},
      {"set friend_gift_red: 1", RedTypes::Friend, {.red_type = 3}, false, true},
      {"set friend_gift_red: 1", RedTypes::Friend, {.red_type = 1}, false, false},
      {"set friend_gift_red: 1", RedTypes::Friend, {}, true, true},
      {"push ACHIEVEMENT_CHANGE_NOTIFY id: 1 status: 1", RedTypes::Achieve, {}, false, true},
      {"set rank_red: 1", RedTypes::Rank, {}, false, true},
      {"set rank_company_red: 1", RedTypes::Market, {}, false, true},
      {"set sale_red: 1", RedTypes::Sale, {.red_type = 1}, false, true},
      {"set sale_red: 0", RedTypes::Sale, {}, true, false},
      {"push ITEM_ADD_NOTIFY list { id: 9 item_id: 7001 item_num: 1 }", RedTypes::Sale, {.red_type = 2}, false, false},  // a game, but no level yet
      {"set level: " + selling, RedTypes::Sale, {.red_type = 2}, false, true},
      {"set sale_pos_num: 0", RedTypes::Sale, {}, true, false},
      {"push PASS_MAP_CHANGE_NOTIFY list { map_id: 1 star: 5 reward_status: 1 }", RedTypes::Pass, {.red_type = 2, .map_id = 1, .box_id = 1}, false, false},
      {"push PASS_MAP_CHANGE_NOTIFY list { map_id: 1 star: 30 reward_status: 1 }", RedTypes::Pass, {.red_type = 1, .map_id = 1}, false, true},
      {"set arnea_reward_red: 1", RedTypes::Investor, {}, false, true},
      {"set arnea_reward_red: 1", RedTypes::Investor, {.red_type = 1}, false, false},
      {"set arnea_reward_red: 1", RedTypes::Seven, {}, false, false},
  };
  for (const auto& [order, type, arg, before, after] : rows) {
    EXPECT_EQ(global->red.checkRed(type, arg), before) << "before " << order << " of " << int(type);
    // Without this answer a row that expects false twice would pass even if its order had done
    // nothing.
    EXPECT_EQ(server.tell(order), "done") << order;
    // The order changes the server's side; a moment must be played before the model is asked
    // again.
    server.play(0.02);
    EXPECT_EQ(global->red.checkRed(type, arg), after) << "after " << order << " of " << int(type);
  }
  ConfigMsg_pb::MissionRewardList mail;
  mail.set_is_read(1);
  EXPECT_TRUE(global->red.checkRed(RedTypes::Mail, {.mail = &mail})) << "its present waits";
  // The mail stays marked as read, so the deletion alone turns the answer.
  mail.set_is_delete(1);
  EXPECT_FALSE(global->red.checkRed(RedTypes::Mail, {.mail = &mail}));
}

TEST_F(InGame, ADotStandsAtItsCornerOnce) {
  login();
  const auto button = stage::make<stage::Node>();
  button->setSize({100, 80});
  // The second call must find the dot of the first instead of adding another.
  for (int i = 0; i < 2; ++i) EXPECT_TRUE(global->red.checkRed(button.get(), RedTypes::Sign, {}, {.offset = {-20, -25}, .corner = 2}));
  ASSERT_EQ(button->children().size(), 1u);
  // Corner 2 counts from the full width and height: 100 - 20 = 80 and 80 - 25 = 55.
  EXPECT_EQ(button->children()[0]->position(), (stage::Point{80, 55}));
  button->setSize({160, 60});  // as after a turn of the phone
  stage::reviseLayout(*button);
  // The place is worked out again from corner and offset, not kept: 160 - 20 = 140 and 60 - 25 =
  // 35.
  EXPECT_EQ(button->children()[0]->position(), (stage::Point{140, 35}));
  // Custom with an empty argument answers false, and that answer takes the old dot away.
  EXPECT_FALSE(global->red.checkRed(button.get(), RedTypes::Custom));
  EXPECT_TRUE(button->children().empty());
}
