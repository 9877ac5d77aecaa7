// When a member of the staff can be given more: each rule just before its border, and at it.
#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_culture.h"
#include "app/csv/tables/employee_exp.h"
#include "app/csv/tables/employee_star.h"
#include "app/global/employee.h"
#include "app/global/item.h"
#include "global/in_game.h"

using namespace LogicMsg_pb;

namespace {

// Asks the model directly, without a server, whether one employee can be given a star, quality, a
// level, studies or training. The fixture starts a fresh model with plenty of money, and each test
// then sets one thing just below its limit and at it. Because all else is in plenty, a refusal can
// only come from the thing being tried.
constexpr int kind = 111;

struct Staff : testing::Test {
  Staff() {
    global.renew();
    player().set_level(30);
    flags().set_data_point(1000000);
    rich();
  }
  static PlayerInfo& player() { return global->player.getPlayerInfo(); }
  static PlayerFlag& flags() { return global->player.getPlayerFlag(); }
  // Called again inside the tests, after a purse has been brought down to the border of a price.
  static void rich() {
    player().set_money(1000000000);
    player().set_point(1000000);
  }
  static void have(int item, int count) {
    // A cost row may name item 0, which stands for nothing to pay.
    if (item == 0) return;
    ItemInfo row;
    // The item's own number serves as the row's id too, so a later call for the same item speaks
    // of the same row.
    row.set_id(item);
    row.set_item_id(item);
    row.set_item_num(count);
    global->item.addItemByItemInfo(row);
  }
  // Him, with one thing changed.
  static void is(std::function<void(EmployeeInfo&)> change = [](EmployeeInfo&) {}) {
    // The list is built from the same base values at each call, so what an earlier call changed is
    // gone again unless it is asked for once more.
    EmployeeInfoList list;
    auto& him = *list.add_list();
    him.set_id(20001);
    him.set_employee_id(kind);
    him.set_level(12);
    him.set_star(1);
    him.set_quality(10);
    him.set_attr_max(100);
    him.set_train_times_max(10);
    // Comes last, so it can override any of the values above.
    change(him);
    global->employee.setEmployeeList(list);
  }
};

}  // namespace

TEST_F(Staff, AStarAndAQualityCostPiecesThingsAndMoney) {
  // One star stands for those below five, where the next star is open and quality is not; at five
  // it is the other way round.
  for (const int star : {1, 5}) {
    const auto can = [=] { return star < 5 ? global->employee.canStartUpByID(kind) : global->employee.canQualityUpById(kind); };
    const auto other = [=] { return star < 5 ? global->employee.canQualityUpById(kind) : global->employee.canStartUpByID(kind); };
    const auto cost = csv::employee_star(kind, star, 10);
    ASSERT_TRUE(cost);
    is([=](EmployeeInfo& him) { him.set_star(star); });
    // The two columns run side by side: the first count belongs to the first item, and so on.
    const auto items = csv::numbers(cost->item_id), counts = csv::numbers(cost->item_count);
    for (size_t i = 0; i < items.size(); ++i) have(int(items[i]), int(counts[i]));
    const int piece = int(csv::employee(kind)->piece_id), pieces = int(cost->piece_count);
    have(piece, pieces - 1);
    EXPECT_FALSE(can());
    have(piece, pieces);
    EXPECT_TRUE(can());
    EXPECT_FALSE(other());
    // Money type 1 is paid from the money, any other from the points, so the border is set in the
    // purse that the row really uses.
    const auto purse = [&](int64_t amount) { cost->money_type == 1 ? player().set_money(amount) : player().set_point(int32_t(amount)); };
    purse(cost->money_count - 1);
    EXPECT_FALSE(can());
    purse(cost->money_count);
    EXPECT_TRUE(can());
    // The purse stands exactly at the price, so it is filled again first; otherwise the refusal at
    // quality 40 might be put down to money.
    rich();
    is([=](EmployeeInfo& him) {
      him.set_star(star);
      him.set_quality(40);
    });
    EXPECT_FALSE(can());
  }
}

TEST_F(Staff, AnIdThatCountsItsStarsIsOfTheSameKind) {
  // He is listed as 113 while the pieces in the bag are those of 111. The pieces must still count
  // for him, yet asking for 111 finds nobody.
  is([](EmployeeInfo& him) { him.set_employee_id(kind + 2); });
  have(int(csv::employee(kind)->piece_id), 1000);
  EXPECT_TRUE(global->employee.canStartUpByID(kind + 2));
  EXPECT_FALSE(global->employee.canStartUpByID(kind));
}

TEST_F(Staff, LevelsEndAtTheCompanysAndAtFifty) {
  const auto need = csv::employee_exp(12)->exp1;  // his kind's quality is 10
  is();
  // His own level is 12, so a company at 12 holds him back and one at 13 lets him go on.
  player().set_level(12);
  EXPECT_FALSE(global->employee.canLevelUpById(kind));
  player().set_level(13);
  EXPECT_TRUE(global->employee.canLevelUpById(kind));
  flags().set_data_point(int32_t(need - 1));
  EXPECT_FALSE(global->employee.canLevelUpById(kind));
  flags().set_data_point(int32_t(need));
  // Asked by his own id this time; the calls above use the number of his kind, and both must find
  // him.
  EXPECT_TRUE(global->employee.canLevelUpById(20001));
  player().set_level(60);
  flags().set_data_point(1000000);
  // The company's level 60 and the million data points would allow more, so only the limit of 50
  // can refuse.
  is([](EmployeeInfo& him) { him.set_level(50); });
  EXPECT_FALSE(global->employee.canLevelUpById(kind));
}

TEST_F(Staff, StudiesAndTrainingStopWhenEverythingIsKnown) {
  const auto study = csv::employee_culture(1);
  is();
  have(int(study->item_id), int(study->consume) - 1);
  EXPECT_FALSE(global->employee.canDevelopById(kind));
  have(int(study->item_id), int(study->consume));
  EXPECT_TRUE(global->employee.canDevelopById(kind));
  EXPECT_TRUE(global->employee.canTrainById(kind));
  // Five of the six are at the limit of 100 or above it, so the last alone decides: 99 leaves
  // something to learn, 100 does not.
  const auto knows = [](EmployeeInfo& him, float last) {
    auto& attrs = *him.mutable_attrs();
    attrs.set_attr1(100);
    attrs.set_attr2(100);
    attrs.set_attr3(120);
    attrs.set_attr4(100);
    attrs.set_attr5(100);
    attrs.set_attr6(last);
  };
  is([&](EmployeeInfo& him) { knows(him, 99); });
  EXPECT_TRUE(global->employee.canDevelopById(kind) && global->employee.canTrainById(kind));
  is([&](EmployeeInfo& him) { knows(him, 100); });
  EXPECT_FALSE(global->employee.canDevelopById(kind) || global->employee.canTrainById(kind));

  // The pairs stand at both ends of each price step: the first training costs 2000, those after 1
  // to 4 cost 3000, after 5 to 8 cost 4000, and after 9 cost 5000.
  for (const auto& [times, price] : std::vector<std::pair<int, int>>{{0, 2000}, {1, 3000}, {4, 3000}, {5, 4000}, {8, 4000}, {9, 5000}}) {
    is([times = times](EmployeeInfo& him) { him.set_train_times(times); });
    player().set_money(price - 1);
    EXPECT_FALSE(global->employee.canTrainById(kind)) << times;
    player().set_money(price);
    EXPECT_TRUE(global->employee.canTrainById(kind)) << times;
  }
  rich();
  // Ten of ten trainings are used up, and with the purse full nothing else can be the reason.
  is([](EmployeeInfo& him) { him.set_train_times(10); });
  EXPECT_FALSE(global->employee.canTrainById(kind));
}

TEST_F(Staff, PiecesMakeSomebodyWhoIsNotThereYet) {
  const auto row = csv::employee(kind);
  const int piece = int(row->piece_id);
  // Nobody has been put on the staff yet, which is what lets the pieces count at all.
  have(piece, int(row->need_piece) - 1);
  EXPECT_FALSE(global->item.isPieceToStaff() || global->item.isToStaffById(piece));
  have(piece, int(row->need_piece));
  EXPECT_TRUE(global->item.isPieceToStaff() && global->item.isToStaffById(piece));
  // The pieces are still in the bag; his being there is enough to turn both answers to false.
  is();
  EXPECT_FALSE(global->item.isPieceToStaff() || global->item.isToStaffById(piece));
}
