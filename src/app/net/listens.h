// A screen's ear for the game server: what it listens to is taken when it enters the stage, and gone when it leaves.
#pragma once

#include <concepts>
#include <functional>
#include <string_view>
#include <vector>

#include "app/net/command.h"

class Listens {
 public:
  Listens() = default;
  Listens(const Listens&) = delete;

 protected:
  ~Listens() { hush(); }

  enum Refusal : bool { aloud, quietly };
  // The answer, parsed. A refusal is not told: the player has read its text, unless it was taken quietly.
  template <GameCmd C, class F>
  void listen(F call, Refusal refusal = aloud) {
    using Answer = typename Command<C>::Answer;
    listenTo(C, [call = std::move(call), refusal](int, std::string_view body, int error) {
      Answer answer;
      if (readAnswer(answer, body, error, refusal == quietly)) call(std::as_const(answer));
    });
  }
  // With a second function for a refusal, whose text the player has read by then.
  template <GameCmd C, class F, std::invocable R>
  void listen(F call, R refused, Refusal refusal = aloud) {
    using Answer = typename Command<C>::Answer;
    listenTo(C, [call = std::move(call), refused = std::move(refused), refusal](int, std::string_view body, int error) {
      Answer answer;
      if (readAnswer(answer, body, error, refusal == quietly))
        call(std::as_const(answer));
      else
        refused();
    });
  }
  // For those that need the code.
  void listenTo(int cmd, std::function<void(int cmd, std::string_view body, int error)> call);
  // The link is back, and so are the lists: the model knows again what is so.
  void afterLostLink(std::function<void()> call);

  // Asks for what the screen shows: called just before it enters, and again when the link is back, for what was under way is lost.
  virtual void askServer() {}
  bool drawsAnew() const;  // afterLostLink
  bool lost() const;       // has the link taken an answer along that nobody has asked for again? Not as it enters

  void hear();  // on entering; later listens are taken at once
  void hush();  // on leaving

 private:
  friend class Hold;
  struct Wish {
    int cmd;
    std::function<void(int, std::string_view, int)> call;
  };
  std::vector<Wish> wishes_;
  bool hearing_ = false, entered_ = false;
};
