// The clouds that close over one hub and open over the other, and what is loaded behind them.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace helper::logic {

void closeClouds(std::string_view scene);                          // and meanwhile its map is read
void loadRes(std::string_view scene, std::function<void()> done);  // then the clouds open
void removeClouds();                                               // at once, if there are any

// Without clouds: opened in small steps while another scene still moves. Whoever holds the answer until he enters finds it all there.
std::shared_ptr<void> openAhead(std::string_view scene);
void whenOpened(std::function<void()> then);

}  // namespace helper::logic
