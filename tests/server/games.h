// Games between the quote and the sale: what one is called in the bag, who makes it, and what it will be like.
#pragma once

#include "proto/console.pb.h"
#include "proto/develop.pb.h"
#include "proto/staff.pb.h"
#include "proto/studio.pb.h"
#include "server/economy.h"
#include "server/player.h"

int attribute(const LogicMsg_pb::EmployeeInfo& one, int part);  // of a game's six parts, from 0
constexpr int talent_gain = 2;                                  // a point of talent is worth so much of an attribute
constexpr int legend = 101;                                     // the best score there is

int gameItem(int type, int subject, int platform, int score);          // the better the game, the finer its box
int platformOf(Player& me, int64_t scope);                             // 1 to 9; a console of one's own counts as the best of its kind
void improve(Player& me, LogicMsg_pb::DevelopInfo& game, int points);  // while it is being made

// Who works in a studio today: seated, free, and without a wish of his own.
std::vector<LogicMsg_pb::EmployeeInfo*> freeStaff(Player& me, const LogicMsg_pb::CompanyInfo& studio);

const LogicMsg_pb::ConsoleInfo* consoleOf(Player& me, int64_t scope);  // designed or licensed; none for one of the nine platforms
int energyOf(Player& me, int64_t scope);                               // of one game, which the staff share

struct Quote {
  economy::Project project;
  int seconds, energy;  // to make one; the staff share the energy
  int64_t cost;
};
// Refuses what the studio, its people or the company can't make.
Quote quote(Player& me, const LogicMsg_pb::CompanyInfo& studio, int type, int subject, int64_t scope);

// What those who lead the six parts of the work bring to them, and what research adds.
economy::Attributes led(Player& me, const LogicMsg_pb::CompanyInfo& studio, int platform);
bool shareWork(Player& me, LogicMsg_pb::CompanyInfo& studio);  // among all who are there now; false: it is shared already

// What the company has made before. A finished game keeps what its sale will bring in `expect` of its item.
economy::Past past(Player& me, int type, int subject);
// What was noted under a name, also when nothing ever was.
template <class T>
T noted(const nlohmann::json& notes, const std::string& name, T otherwise) {
  return notes.is_object() && notes.contains(name) ? notes[name].get<T>() : otherwise;
}

int timesMade(Player& me, int type, int subject);
void remember(Player& me, int type, int subject);
void learnPair(Player& me, int type, int subject, int pieces);  // of the six that show how well they go together
