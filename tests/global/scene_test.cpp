// What the running scene hears from the model.

#include "app/global/employee.h"
#include "app/global/pass.h"
#include "global/in_game.h"
#include "proto/staff.pb.h"
#include "proto/studio.pb.h"

namespace {

// Puts a scene into the running game that writes down what the model calls on it, then pushes
// changes from the server and compares the notes. The notes are file-wide because the scene is
// made by its name and the tests hold no ListeningScene of their own. The second test only needs
// the scene as ground for a figure to stand on.
std::string said;
bool looked = false;

class ListeningScene final : public GameScene {
  void checkRed() override { looked = true; }
  void isOpenSoon() override { said += "soon "; }
  void emailOpenEvent(bool hide) override { said += hide ? "no letter " : "letter "; }
  void resetStudio() override { said += "studios "; }
};
SCENE("ListeningScene", ListeningScene);

}  // namespace

TEST_F(InGame, TheRunningSceneHearsWhatChanges) {
  login();
  server.play(2);  // at some hours a new company is told at once that a meal is ready
  app.enterScene("ListeningScene");
  server.play(0.1);
  // The rows build on each other: level 21 is news in the second row but not in the third, where
  // only the fame differs.
  const std::pair<const char*, const char*> rows[] = {
      {"PLAYER_INFO_CHANGE_NOTIFY level: 3", "soon studios "},     {"PLAYER_INFO_CHANGE_NOTIFY level: 21", "soon letter studios "},
      {"PLAYER_INFO_CHANGE_NOTIFY level: 21 fame: 4", "studios "}, {"PLAYER_INFO_CHANGE_NOTIFY exp: 4", ""},
      {"EMPLOYEE_CHANGE_NOTIFY id: 90001 employee_id: 121", ""},
  };
  for (const auto& [push, hears] : rows) {
    said.clear();
    looked = false;
    server.tell(std::string("push ") + push);
    server.play(0.05);
    EXPECT_EQ(said, hears) << push;
    EXPECT_TRUE(looked) << "red dots after " << push;
  }
  EXPECT_TRUE(global->pass.letter.waits);
}

TEST_F(InGame, WhoIsDismissedLeavesTheMap) {
  login();
  app.enterScene("ListeningScene");
  server.play(0.1);
  const auto figure = stage::make<stage::Node>();
  app.getCurScene()->add(figure);
  global->employee.EmployeeNode(90001, figure);
  // He must be on the staff, with his figure tied to his id, before the dismissal can take it off
  // the map.
  server.tell("push EMPLOYEE_CHANGE_NOTIFY id: 90001 employee_id: 121");
  server.tell("push EMPLOYEE_DISMISS id: 90001 employee_id: 121");
  server.play(0.05);
  EXPECT_FALSE(figure->parent());
}
