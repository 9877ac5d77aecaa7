// A tab of the workshop with consoles in a list, and what to see of them: one's own, or the licences that others sell.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "proto/console.pb.h"
#include "stage/node.h"

class Shelf {
 public:
  virtual ~Shelf() = default;
  virtual void build() = 0;  // anew, with the filters as they are
};
// `all` stays the window's, and is empty until it has come.
using Consoles = std::optional<LogicMsg_pb::ConsoleInfoList>;
std::unique_ptr<Shelf> ownConsoles(stage::Node& view, const Consoles& all);
std::unique_ptr<Shelf> licenceMarket(stage::Node& view, const Consoles& all);

// ---- What they go by ----
// Options of the filters; 0 takes everything. A value on a border belongs to both sides.
bool fitsLevel(const LogicMsg_pb::ConsoleInfo& console, size_t option);
bool fitsHours(const LogicMsg_pb::ConsoleInfo& console, size_t option);
bool fitsPrice(const LogicMsg_pb::ConsoleInfo& console, size_t option);

bool isSpent(const LogicMsg_pb::ConsoleInfo& console, int64_t now);
void sortOwn(std::vector<LogicMsg_pb::ConsoleInfo>& consoles, int64_t now);  // what still serves comes first
std::string licenceLeft(int64_t seconds);
std::string shortPrice(int64_t money);  // by ten thousands; half of one isn't counted
