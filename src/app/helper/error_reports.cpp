// Reports that go to the web service, one at a time: the next one leaves when the one before has arrived.
#include <SDL2/SDL_platform.h>
#include <fmt/format.h>

#include <deque>
#include <set>

#include "app/app.h"
#include "app/comm/md5.h"
#include "app/config/config.h"
#include "app/helper/http.h"
#include "app/net/player_field.h"
#include "app/sdk/platform.h"
#include "app/system/upward.h"
#include "stage/loop.h"

namespace {

std::deque<std::string> waiting;
std::set<std::string> known;  // by digest
bool sending = false;

void send() {
  // The empty test comes first, so the flag is raised only when a request really leaves. While it
  // is up, further ticks return at once.
  if (waiting.empty() || std::exchange(sending, true)) return;
  helper::http::getURL(app.config.url.POST_ERROR,
                       [](const helper::http::Body& answer) {
                         sending = false;
                         // A failed report stays in front and goes out again at a later tick. New
                         // reports join at the back, so the front is still the one that was sent.
                         if (answer) waiting.pop_front();
                       },
                       {{"error", waiting.front()}});
}

}  // namespace

void ClientApp::uploadError(std::string_view text) {
  using namespace helper::platform;
  std::string report = fmt::format("platform={}  model={}  app_version={}  version_app={}  channel={}", name(), SDL_GetPlatform(), getVersion(),
                                   config.game.VERSION_APP, getChannel().type);
  if (upward::playerInfo())
    for (const std::string field : {"server_id", "partner_id", "account_id", "account", "name", "level", "vip"})
      report += "  " + field + "=" + playerField(field);
  report += "\n" + std::string(text);
  // The digest covers the player's fields too, so the same text at another level counts as a new
  // report. Digests are kept after sending, which stops a repeated error from filling the queue
  // again.
  if (known.insert(md5(report)).second) waiting.push_back(std::move(report));
}

void ClientApp::startErrorUploader() { stage::every(5, send); }
