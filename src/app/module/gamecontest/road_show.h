// What happens on a road show. The server has settled how warm the crowd will be; the way there is told by chance, and ends there.
#pragma once

#include <string_view>
#include <vector>

struct Happening {
  enum Effect : uint8_t { warms = 1, nothing, cools } effect;  // as the table of lines counts them
  std::string_view line;
  int change, heat;  // what it does to the heat, and the heat after it
};
// `full`: the heat of the third star. Once it is passed, there is nothing more to tell.
std::vector<Happening> roadShow(int heat, int full);
