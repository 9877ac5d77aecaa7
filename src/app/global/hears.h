// How the model hears the server. Beside each manager stands what every command of its domain changes:
//
//   ALWAYS(SALE_LIST) { global->sale.setSaleList(answer); }                 one of the first lists, and later whenever it comes
//   AT_LOGIN(GUIDE_LIST) { global->guide.setData(answer); }                 only while the first lists come
//   IN_GAME(SALE_START) { global->sale.saleAdd(answer.list()); }            only after them
//   IN_GAME(BROADCAST_NOTIFY, aloud) { ... }                                a refusal shows its text
//
// Several files may hear the same command in the game; they hear it in the order of their names. One alone stores a first list,
// and init_request.cpp asks for it.
//
// A refusal changes nothing, and shows nothing either: the screen that asked does that.
#pragma once

#include <map>
#include <vector>

#include "app/global/global.h"
#include "app/net/command.h"
#include "app/net/msg_listener.h"
#include "app/system/once.h"

namespace hears {

enum Refusal { quietly, aloud, anyway };  // anyway: the code is not looked at

std::map<int, Heard>& atLogin();
std::map<int, std::vector<Heard>>& inGame();
bool add(std::map<int, Heard>& table, GameCmd cmd, Heard heard, const char* by);
inline bool add(std::map<int, std::vector<Heard>>& table, GameCmd cmd, Heard heard, const char*) {
  table[cmd].push_back(std::move(heard));
  return true;
}
inline bool told = false;  // the model has changed since the screen last looked

template <GameCmd C>
Heard hear(void (*change)(const typename Command<C>::Answer&), Refusal refusal = quietly) {
  return [=](int, std::string_view body, int error) {
    typename Command<C>::Answer answer;
    if (!readAnswer(answer, body, refusal == anyway ? 0 : error, refusal != aloud)) return;
    change(answer);
    told = true;
  };
}

}  // namespace hears

#define HEARS_(when, C, ...)                                                                                    \
  static void when##C(const Command<C>::Answer&);                                                               \
  [[maybe_unused]] static const bool hears_##when##C =                                                          \
      hears::add(hears::when(), C, hears::hear<C>(when##C __VA_OPT__(, hears::) __VA_ARGS__), REGISTERED_HERE); \
  static void when##C([[maybe_unused]] const Command<C>::Answer& answer)

#define AT_LOGIN(C, ...) HEARS_(atLogin, C, __VA_ARGS__)
#define IN_GAME(C, ...) HEARS_(inGame, C, __VA_ARGS__)
#define ALWAYS(C, ...)                               \
  static void always_##C(const Command<C>::Answer&); \
  AT_LOGIN(C, __VA_ARGS__) { always_##C(answer); }   \
  IN_GAME(C, __VA_ARGS__) { always_##C(answer); }    \
  static void always_##C([[maybe_unused]] const Command<C>::Answer& answer)
