// What players choose with: amounts, drop-downs, filters.
#include "app/component/amount.h"
#include "app/component/drop_down.h"
#include "app/component/filter.h"
#include "stage/edit.h"
#include "stage/layout.h"
#include "stage/on_stage.h"

using namespace stage;

namespace {

// Puts one piece of layout in the middle of the stage and works it as a finger or a keyboard
// would.
struct Choosers : OnStage {
  Ref<Node> lay(const char* piece) {
    const auto made = buildLayout({{"is", piece}, {"at", {480, 320}}});
    scene->add(made);
    return made;
  }
  void tapOn(Node& node) {
    tap(node.worldCentre());
    frames(40);  // past the guard of the buttons
  }
  void type(Node& chooser, const char* amount) {
    const auto number = chooser.child<Edit>("txt_num");
    number->open();
    number->type(amount);
    number->close();
  }
};

}  // namespace

TEST_F(Choosers, AnAmountStaysWithinItsBounds) {
  const auto chooser = lay("amount_typed");
  std::vector<int64_t> told;
  const auto changed = [&](int64_t amount) { told.push_back(amount); };
  chooseAmount(*chooser, {.most = 3, .changed = changed});
  tapOn(*chooser->child("btn_less"));
  tapOn(*chooser->child("btn_more"));
  tapOn(*chooser->child("btn_most"));
  tapOn(*chooser->child("btn_more"));
  type(*chooser, "2");
  type(*chooser, "4");  // too many: as before
  type(*chooser, "");
  // The first 1 is told at the start. Less can't go below it, more gives 2, most gives 3, and a
  // further more changes nothing. The typed 2 counts, while 4 and the empty text tell nothing.
  EXPECT_EQ(told, (std::vector<int64_t>{1, 2, 3, 2}));

  told.clear();
  // With nearest, an amount out of bounds isn't refused but moved to the closer bound: 5 becomes
  // 900 and 99999 becomes 1100.
  chooseAmount(*chooser, {.least = 900, .most = 1100, .first = 1000, .nearest = true, .changed = changed});
  type(*chooser, "5");
  type(*chooser, "99999");
  EXPECT_EQ(told, (std::vector<int64_t>{1000, 900, 1100}));
  EXPECT_EQ(chooser->child<Edit>("txt_num")->text(), "1,100");

  told.clear();
  chooseAmount(*chooser, {.most = 0, .changed = changed});
  tapOn(*chooser->child("btn_more"));
  EXPECT_EQ(told, (std::vector<int64_t>{0})) << "there is nothing to choose";

  const auto plain = lay("amount");
  chooseAmount(*plain, {.most = 3});
  tapOn(*plain->child("btn_more"));
  EXPECT_EQ(plain->child<Label>("txt_num")->text(), "2");
  // It began at 1, the least, and stands at 2, so there is something to take away again.
  EXPECT_TRUE(plain->child("btn_less")->touchable());
  tapOn(*plain->child("btn_more"));
  EXPECT_FALSE(plain->child("btn_more")->touchable());
}

TEST_F(Choosers, ADropDownOffersTheOthersAndFoldsAtAFingerElsewhere) {
  const auto button = lay("drop_down");
  std::string told;
  dropDown(*button, {"a", "b", "c"}, 1, [&](size_t option) { told += std::to_string(option); });
  EXPECT_EQ(button->child<Label>("num")->text(), "b");
  const auto open = [&] { return button->child("panel")->visible(); };
  tapOn(*button);
  EXPECT_TRUE(open());
  // The open panel leaves out what is chosen, here "b". The others keep their numbers in the full
  // list, so "c" is still option 2.
  EXPECT_TRUE(button->seek("option_0") && !button->seek("option_1"));
  tap({20, 20});
  frames(40);
  EXPECT_FALSE(open());
  tapOn(*button);
  tapOn(*button->seek("option_2"));
  EXPECT_FALSE(open());
  // Folding by a tap elsewhere has told nothing; only the real choice did.
  EXPECT_EQ(told, "2");
  EXPECT_EQ(button->child<Label>("num")->text(), "c");
}

TEST_F(Choosers, AFilterMayHaveABoxForAll) {
  const auto place = put(make<Node>(), {480, 320}, {600, 48});
  std::string told;
  filterOrAll(*place, {"all", "b", "c"}, [&](const Ticks& on) {
    for (const bool one : on) told += one ? '1' : '0';
    told += ' ';
  });
  for (const int box : {1, 2, 0, 2, 2}) tapOn(*place->child("box_" + std::to_string(box)));
  // The first digit is the box for all. Box 1 gives 010, box 2 joins it for 011, box 0 clears both
  // for 100, box 2 replaces it for 001. Unticking that last one would leave nothing, so all comes
  // back: 100.
  EXPECT_EQ(told, "010 011 100 001 100 ");
}
