// All that a file of handlers needs. README.md beside it shows one.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "app/system/once.h"
#include "server/player.h"
#include "server/server.h"

namespace serving {

template <GameCmd C, class = void>
struct AskOf {
  using type = google::protobuf::Empty;
};
template <GameCmd C>
struct AskOf<C, std::void_t<typename Command<C>::Request>> {
  using type = typename Command<C>::Request;
};
template <GameCmd C, class = void>
struct AnswerOf {
  using type = google::protobuf::Empty;
};
template <GameCmd C>
struct AnswerOf<C, std::void_t<typename Command<C>::Answer>> {
  using type = typename Command<C>::Answer;
};
template <GameCmd C>
using Ask = typename AskOf<C>::type;
template <GameCmd C>
using Answer = typename AnswerOf<C>::type;

using Handler = std::function<std::string(Player&, std::string_view body)>;
using Timer = void (*)(Player&, int64_t id);
using Born = void (*)(Player&);
using Open = void (*)();
std::map<int, Handler>& handlers();
std::map<std::string, Timer>& timers();
std::vector<Born>& births();
std::vector<Born>& lives();
std::vector<Born>& crownings();
std::vector<Open>& openings();
std::vector<Born>& days();
std::vector<Born>& growths();

template <GameCmd C>
bool add(void (*serve)(Player&, const Ask<C>&, Answer<C>&), const char* name, const char* by) {
  registered::once("the handler of", name, by);
  return handlers()
      .emplace(C,
               [serve](Player& me, std::string_view body) {
                 Ask<C> request;
                 if (!request.ParseFromArray(body.data(), int(body.size()))) refuse("the request doesn't parse");
                 Answer<C> answer;
                 serve(me, request, answer);
                 return answer.SerializeAsString();
               })
      .second;
}

// What a person at the console, or a test, tells the server to do.
class Order {
 public:
  explicit Order(std::string_view text) : rest_(text) {}
  Player& me() const;  // who logged in last, or was chosen by "as"
  std::string word();  // empty at the end
  int64_t number(int64_t otherwise = 0);
  std::string rest();
  std::string reply;

 private:
  std::string_view rest_;
};
struct Known {
  const char* help;
  void (*obey)(Order&);
};
std::map<std::string, Known>& orders();

// A request of the web service, its fields decoded, and the JSON that answers it.
using Fields = std::map<std::string, std::string>;
using Page = void (*)(const Fields&, nlohmann::json&);
std::map<std::string, Page>& pages();
std::string unescaped(std::string_view text);

template <class T>
bool add(std::map<std::string, T>& table, const char* kind, const std::string& name, T what, const char* by) {
  return registered::once(kind, name, by) && table.emplace(name, std::move(what)).second;
}

}  // namespace serving

// SERVE(ITEM_BUY) { ... }            me, request, answer
#define SERVE(C)                                                                                   \
  static void serve_##C(Player&, const serving::Ask<C>&, serving::Answer<C>&);                     \
  [[maybe_unused]] static const bool serves_##C = serving::add<C>(serve_##C, #C, REGISTERED_HERE); \
  static void serve_##C(Player& me, const serving::Ask<C>& request, serving::Answer<C>& answer)

// SERVE_LIST(STALL_LIST)             the answer is what the player keeps of that kind
#define SERVE_LIST(C) \
  SERVE(C) { answer = me.of<serving::Answer<C>>(); }

// WHEN(studio_done) { ... }          me, id: what me.start("studio_done", seconds, id) began has come to its end
#define WHEN(what)                                                                                                                     \
  static void when_##what(Player&, int64_t);                                                                                           \
  [[maybe_unused]] static const bool whens_##what = serving::add(serving::timers(), "the timer", #what, when_##what, REGISTERED_HERE); \
  static void when_##what(Player& me, int64_t id)

// BORN(studio) { ... }               me: a new role, to be given what it starts with
#define BORN(domain)                                                                                      \
  static void born_##domain(Player&);                                                                     \
  [[maybe_unused]] static const bool borns_##domain = (serving::births().push_back(born_##domain), true); \
  static void born_##domain(Player& me)

// LIVED(studio) { ... }              me: a company that has been there for long, to be given what it would have by now
//                                    The company's own comes first: others send its staff about
#define LIVED(domain)                                                                                                                              \
  static void lived_##domain(Player&);                                                                                                             \
  [[maybe_unused]] static const bool liveds_##domain =                                                                                             \
      (serving::lives().insert(std::string_view(#domain) == "company" ? serving::lives().begin() : serving::lives().end(), lived_##domain), true); \
  static void lived_##domain(Player& me)

// CROWNED(pass) { ... }              me: a company that has got everywhere, to be given the last of all that grows. LIVED comes before
#define CROWNED(domain)                                                                                            \
  static void crowned_##domain(Player&);                                                                           \
  [[maybe_unused]] static const bool crowneds_##domain = (serving::crownings().push_back(crowned_##domain), true); \
  static void crowned_##domain(Player& me)

// DAY(shop) { ... }                  me: a new day has begun, by the clock on the player's wall. Also the first one of a new role, and
//                                    for whoever was away at midnight
#define DAY(domain)                                                                                   \
  static void day_##domain(Player&);                                                                  \
  [[maybe_unused]] static const bool days_##domain = (serving::days().push_back(day_##domain), true); \
  static void day_##domain(Player& me)

// GROWN(pass) { ... }                me: the company's level or fame has changed
#define GROWN(domain)                                                                                        \
  static void grown_##domain(Player&);                                                                       \
  [[maybe_unused]] static const bool growns_##domain = (serving::growths().push_back(grown_##domain), true); \
  static void grown_##domain(Player& me)

// OPEN(league) { ... }               the server starts; the robots are there
#define OPEN(domain)                                                                                        \
  static void open_##domain();                                                                              \
  [[maybe_unused]] static const bool opens_##domain = (serving::openings().push_back(open_##domain), true); \
  static void open_##domain()

// ORDER(give, "ITEM [COUNT]  what it does") { ... }   order; two spaces end the words that it takes
#define ORDER(name, help)                                                                                                                                      \
  static void order_##name(serving::Order&);                                                                                                                   \
  [[maybe_unused]] static const bool orders_##name = serving::add(serving::orders(), "the order", #name, serving::Known{help, order_##name}, REGISTERED_HERE); \
  static void order_##name(serving::Order& order)

// PAGE(bigzone, "server/bigzone") { ... }  fields, json (a text in it is sent as it is, such as a file)
#define PAGE(name, path)                                                                                                            \
  static void page_##name(const serving::Fields&, nlohmann::json&);                                                                 \
  [[maybe_unused]] static const bool pages_##name = serving::add(serving::pages(), "the page", path, page_##name, REGISTERED_HERE); \
  static void page_##name(const serving::Fields& fields, nlohmann::json& json)
