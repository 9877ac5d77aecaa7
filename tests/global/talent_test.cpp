// What a card says of somebody's talent comes true.
#include "app/global/talent.h"

#include "app/comm/abilities.h"
#include "app/global/employee.h"
#include "global/in_game.h"
#include "proto/studio.pb.h"
#include "server/games.h"

using namespace Base_pb;

// Checks talents from three sides: the bare number for a kind and its stars, the price that the
// server quotes for a game, and the abilities of somebody just hired. The first needs no game at
// all; the other two hire through the server and then find the person in the client's model.
TEST(Talent, GrowsWithTheStars) {
  const auto of = [](int kind, int star, TalentTypes what, int about = 0) {
    LogicMsg_pb::EmployeeInfo who;
    who.set_employee_id(kind);
    who.set_star(star);
    return talent(who, what, about);
  };
  constexpr int inventor = 111, weightless = 141, baker = 161, food = 6, city = 5;
  EXPECT_EQ(of(inventor, 1, TALENT_TYPE_SALARY_PER), -3);
  EXPECT_EQ(of(weightless, 3, TALENT_TYPE_DEV_TIME_PER), -6);
  EXPECT_EQ(of(weightless, 3, TALENT_TYPE_DEV_COST_TIME_PER), -1.5) << "the second thing that he is good for";
  EXPECT_EQ(of(baker, 5, TALENT_TYPE_GAME_SUBJECT_ADD_SCORE, food), 5);
  EXPECT_EQ(of(baker, 5, TALENT_TYPE_GAME_SUBJECT_ADD_SCORE, city), 0);
}

TEST_F(InGame, TheStudioWorksByItsPeoplesTalents) {
  login();
  constexpr int producer = 291, tower_defence = 7, science_fiction = 1, first_platform = 1;
  const auto costs = [&] {
    auto& me = server.player("ann");
    return quote(me, me.studio(1), tower_defence, science_fiction, first_platform).cost;
  };
  const auto before = costs();
  server.tell("hire " + std::to_string(producer));
  server.play(1);
  const auto& hired = global->employee.getEmployeeBy32ID(producer);
  ASSERT_TRUE(hired);
  auto& seats = *server.player("ann").studio(1).mutable_id_employees()->mutable_array();
  // The quote is made from the server's record, so he is seated there. He takes the last seat from
  // whoever had it, which keeps the number of seats as it was.
  seats.Set(seats.size() - 1, hired->id());
  // Three percent less, in whole numbers: a cost of 1000 would become 970.
  EXPECT_EQ(costs(), before * 97 / 100);
}

TEST_F(InGame, WhoeverIsHiredCanDoWhatHisCardSaid) {
  login();
  constexpr int boxer_who_paints = 241;
  server.tell("hire " + std::to_string(boxer_who_paints));
  server.play(1);
  const auto& hired = global->employee.getEmployeeBy32ID(boxer_who_paints);
  ASSERT_TRUE(hired);
  const auto candidate = newcomer(boxer_who_paints);
  EXPECT_EQ(abilities(skillsOf(*hired)), abilities(skillsOf(candidate)));
  // Without this the comparison above would also hold if talents were left out on both sides.
  EXPECT_NE(abilities(skillsOf(candidate)), abilities(candidate.attrs())) << "his talent counts";
}
