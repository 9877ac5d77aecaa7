// What the login asks of the web service, and what comes back. Failures have shown their text already, unless it says otherwise.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "app/system/profile.h"

namespace login {

// Makes the account known; a phone's build does so, the desktop needs none.
struct Registration {
  enum Next { enter, update, again } next = again;  // go on; new resources first; ask the player to try again
  std::string account, original_account, token;     // as the service knows him, as he knows himself
};
void registerUser(const std::string& original_account, std::function<void(const Registration&)> done);

// What there is newer than the installed resources.
struct Updates {
  struct Version {
    std::string game_url, version_res_no, md5;  // where it is; the code that is kept once it is installed
    int64_t size = 0;
  };
  std::vector<Version> versions;
  std::string content, game_url;  // only a new install helps: what the player reads, and the store's page
};
void checkVersion(const std::string& account, std::function<void(const Updates&)> done);

// The servers there are, as one sees them: zones.
struct Zones {
  std::vector<Profile::Zone> top_zones, test_zones, all_bigzone;
};
void getBigZoneList(const std::string& account, std::function<void(const std::optional<Zones>&)> done);
std::string stateIcon(int status);

// Where a zone's game server is.
struct ZoneServer {
  std::string ip;
  int port = 0, zone_id = 0;
};
void selectZone(const std::string& account, int bigzone_id, std::function<void(const std::optional<ZoneServer>&)> done);

}  // namespace login
