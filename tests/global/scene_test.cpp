// What the running scene hears from the model.
#include <fmt/format.h>

#include "app/config/config.h"
#include "app/global/employee.h"
#include "global/in_game.h"
#include "proto/staff.pb.h"
#include "proto/studio.pb.h"

namespace {

std::string said;
bool looked = false, walking = false;

class ListeningScene final : public GameScene {
  void checkRed() override { looked = true; }
  void isOpenSoon() override { said += "soon "; }
  void emailOpenEvent(bool hide) override { said += hide ? "no letter " : "letter "; }
  void btnStateChange(int event, int before) override { said += fmt::format("event {} after {} ", event, before); }
  void btnQuestion(int open, int id, int status) override { said += fmt::format("question {}{}{} ", open, id, status); }
  void staffStarUp(const LogicMsg_pb::EmployeeInfo& employee) override { said += fmt::format("star {} ", employee.employee_id()); }
  void resetStudio() override { said += "studios "; }
  void refalshStudio(const LogicMsg_pb::CompanyInfo& studio) override { said += fmt::format("studio {} ", studio.no()); }
  void hideStudio(bool hide) override { said += hide ? "closed " : "opened "; }
  void addPlayerEventTrouble() override { said += "protest "; }
  void employeeHideShow(const LogicMsg_pb::EmployeeInfo& employee) override {
    said += fmt::format("{} {} ", employee.is_arrested() ? "arrested" : "free", employee.employee_id());
  }
  bool startMoveStaff(int64_t id) override {
    if (!walking) said += fmt::format("{} goes ", id);
    return !walking;
  }
  void startMovePapa() override { said += "hero "; }
};
SCENE("ListeningScene", ListeningScene);

}  // namespace

TEST_F(InGame, TheRunningSceneHearsWhatChanges) {
  login();
  server.play(2);  // at some hours a new company is told at once that a meal is ready
  app.enterScene("ListeningScene");
  server.play(0.1);
  app.config.game.EMAIL_FROM.GameShow = false;
  const std::pair<const char*, const char*> rows[] = {
      {"PLAYER_INFO_CHANGE_NOTIFY level: 3", "soon studios "},
      {"PLAYER_INFO_CHANGE_NOTIFY level: 21", "soon letter studios hero "},
      {"PLAYER_INFO_CHANGE_NOTIFY level: 21 fame: 4", "studios "},
      {"PLAYER_INFO_CHANGE_NOTIFY exp: 4", ""},
      {"PLAYER_FLAG_CHANGE_NOTIFY energy: 4 ask_open_status: 1 ask_id: 2", "question 120 "},
      {"PLAYER_FLAG_CHANGE_NOTIFY event_id: 7 protest_status: 1", "protest event 7 after 0 question 120 "},
      {"PLAYER_FLAG_CHANGE_NOTIFY event_id: 0 protest_status: 1", "event 0 after 7 question 120 "},
      {"COMPANY_CHANGE_NOTIFY no: 1 decorate: 31", "studio 1 "},
      {"COMPANY_ZONE_OPEN", "opened "},
      {"EMPLOYEE_STAR_UP id: 90001 employee_id: 122", "star 122 "},
      {"EMPLOYEE_CHANGE_NOTIFY id: 90001 employee_id: 121", ""},
      {"CRIMINAL_ADD_NOTIFY list { id: 90001 }", "arrested 121 "},
      {"CRIMINAL_REMOVE_NOTIFY id: 90001", "free 121 "},
      {"PLAYER_FLAG_GET event_id: 7 protest_status: 1 ask_id: 3", "event 7 after 0 question 030 "},
  };
  for (const auto& [push, hears] : rows) {
    said.clear();
    looked = false;
    server.tell(std::string("push ") + push);
    server.play(0.05);
    EXPECT_EQ(said, hears) << push;
    EXPECT_TRUE(looked) << "red dots after " << push;
  }
  EXPECT_TRUE(app.config.game.EMAIL_FROM.GameShow);
}

// He leaves once, when it is time and he has arrived from where he went before.
TEST_F(InGame, SomebodyGoesToHisEventWhenItIsDue) {
  login();
  app.enterScene("ListeningScene");
  server.play(0.1);
  const auto figure = stage::make<stage::Node>();
  app.getCurScene()->add(figure);
  global->employee.EmployeeNode(90001, figure);
  server.tell("push EMPLOYEE_CHANGE_NOTIFY id: 90001 employee_id: 121");
  said.clear();
  const auto trips = [] {  // whatever else the server says meanwhile
    int trips = 0;
    for (size_t at = 0; (at = said.find("90001 goes ", at)) != said.npos; ++at) ++trips;
    return trips;
  };
  for (const int seconds : {60, 30}) {  // the second notice takes the place of the first
    server.tell(fmt::format("push EMPLOYEE_EVENT_NOTIFY list {{ id: 90001 event_id: 3 event_time: {} }}", global->comm.server_time + seconds));
    server.play(0.05);
  }
  server.play(28);
  EXPECT_EQ(trips(), 0);
  walking = true;
  server.play(5);
  EXPECT_EQ(trips(), 0);
  walking = false;
  server.play(1);
  EXPECT_EQ(trips(), 1);
  server.play(60);
  EXPECT_EQ(trips(), 1);

  server.tell("push EMPLOYEE_DISMISS id: 90001 employee_id: 121");
  server.play(0.05);
  EXPECT_FALSE(figure->parent());
}
