// The base of the contest's stages: a window that plays one, from its price to its stars, and leads back to the country.
//
//   class Duel final : public ContestStage {
//    public:
//     explicit Duel(const StageCall& call) : ContestStage("gamecontest/ElectronicLayer", call, {.failed = "PASS_FAILED_1"}) {
//       main_node->child("img_bg/btn_start")->onTouch(app.commClickHandler([this] { begin(detail_->cost); }));
//     }
//
//    private:
//     void started(const LogicMsg_pb::PassDetailInfo& play) override;      the price is paid, and the play runs
//     void closedWhileRunning() override { askToLeave(LANG("PASS_EXIT_TITLE")); }
//   };
//   WINDOW(doors::duelStage, Duel);
//
// When there is nothing more to watch, it calls over(): the result shows as soon as it is there, too. Between the tap that pays
// and the server's answer the window can't be closed.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "app/csv/tables/pass.h"
#include "app/module/gamecontest/doors.h"
#include "app/system/popup_layer.h"

class ContestStage : public PopupLayer {
 protected:
  struct Kind {
    const char* failed;     // the text that tells why it went wrong
    int group = 2;          // of windows
    float pause = 0;        // seconds until a tap takes the result away
    float burst = 0.5f;     // seconds until it is cheered, or mourned
    bool by_stars = false;  // a star wins; else the server's `result` does
    bool stays = false;     // nobody can leave while it plays: its cross is grey
    const char* over = "";  // what the result may cover; "": the middle of the screen
  };
  ContestStage(std::string_view layout, const StageCall& call, const Kind& kind);

  // ---- Yours to say ----
  virtual void started(const LogicMsg_pb::PassDetailInfo& play) = 0;
  virtual void startRefused() {}            // the player has read why
  virtual void resulted() {}                // result() is there; whoever waits for nothing else calls over()
  virtual void closedWhileRunning() {}      // the player taps beside it
  virtual void resultTapped() { leave(); }  // he has seen what came of it
  virtual void finished(bool) { leave(); }  // finish() is answered; false: with a refusal

  // ---- Yours to call ----
  using Fill = std::function<void(LogicMsg_pb::PassStartReq&)>;
  void begin(int64_t price, const Fill& fill = {}, int dialog = 0);          // pays and starts, or tells what is missing, in a window of that group
  void over();                                                               // nothing more to watch
  void finish(const LogicMsg_pb::PassFinishReq& how = {});                   // tells the server, again and again until it has heard
  void askToLeave(const std::string& title, std::function<void()> go = {});  // whoever leaves does `go`, or else finish()
  void pickStaff(const Door<StageCall>& again, size_t most);                 // closes; the picker opens the stage again, with call_.picked
  void leave();                                                              // to the country, and to what was won

  bool idle() const { return state_ == State::idle; }
  bool running() const { return state_ == State::running; }
  const std::optional<LogicMsg_pb::PassResult>& result() const { return result_; }

  StageCall call_;
  const csv::Row<csv::Pass> row_;

 private:
  enum class State : uint8_t { idle, starting, running, over, shown, left };
  void onPopClose() override;
  void askServer() override;
  void waitForStart();
  void showResult();
  void mayLeave(bool can);
  void close(std::function<void()> next);

  const Kind kind_;
  State state_ = State::idle;
  std::optional<LogicMsg_pb::PassResult> result_;
  int patience_ = 0;
};
