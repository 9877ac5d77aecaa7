// The settings. They ship with the client; `--set NAME=VALUE` changes one for a run. The game changes none.
#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "app/config/color.h"

struct GameConfig {
  // ---- Start and platform ----
  int ZHEN_TIME = 60;  // frames a second
  int VERSION_APP = 20180401;
  std::string USE_LANG;  // empty: the texts as they are written; else the translated set
  struct Logo {
    std::string PATH;
    float TIME;          // seconds before the next one
    stage::Color COLOR;  // behind it
  };
  std::vector<Logo> PARTNER_LOGOS = {{"varo_logo.jpg", 1, {255, 255, 255, 255}}};
  std::vector<Logo> PARTNER_LOGOS_SHU = {{"varo_logo_shu.jpg", 1, {255, 255, 255, 255}}};  // for a standing view
  bool UPLOAD_CRASH_REPORT = true;
  bool ANALYTICS_ON = false;                                              // the platform says so at start
  std::map<std::string, std::string, std::less<>> PLATFORM_SOUND_FORMAT;  // by platform; none: ".mp3"

  // ---- Connection and tutorial ----
  int HEARTBEAT_INTERVAL = 6;  // seconds between two checks of the link
  int HEARTBEAT_TIME = 30;     // seconds without a server time after which the link is opened anew
  int FORCE_END_ID = 12;       // the last guide of the forced tutorial
  int ALL_GUIDE_ID = 50;
  bool IS_SKIP_GUIDE = false;

  // ---- Display ----
  struct {
    int POP = 99999, DIALOG = 9999997, GUIDE = 9999997, EXIT = 9999999;
  } ZORDER_LEVEL;
  int BUTTON_TEXT_SPACE = 2;  // blanks between the two characters of a short Chinese title
  double ARMATURE_SPEED = 0.55;
  double ARMATURE_COMM_SPEED = 1;        // people who walk
  double ARMATURE_COMM_SPEED_ADD = 1.5;  // people who run

  // ---- Economy and features ----
  int TIME_CHANGE = 180;  // seconds that a point speeds up
  int COMPANY_NO = 1;
  struct Price {
    int num, type;  // type 1: money, 2: points
  };
  std::vector<Price> TALENT_MARKET_PRICE = {{5000, 1}, {15000, 1}, {266, 2}, {798, 2}};
  int MAX_CHAT_ROWS = 40;
  std::vector<std::string> LAN_ADD = {"China", "Usa", "Uk", "Korea", "Japan"};

  bool IS_OPEN_ROLD = false;  // the route recorder is there
  bool IS_OPEN_TEST = false;  // the hub has a line to the server

  // By the name above, "ZORDER_LEVEL.POP" for a part. Lists are JSON: PARTNER_LOGOS=[] starts without the logo.
  // False: there is none, or the value is of another kind.
  bool set(std::string_view name, std::string_view value);
};

// ---- Quality ----
// An employee's quality code is its tier times 10 and a step; a tier is 0 to 4.
enum QUALITY { WHITE = 0, GREEN = 1, BLUE = 2, PURPLE = 3, GOLDEN = 4 };
inline constexpr std::array QUALITY_INDEX = {0, 10, 11, 12, 20, 21, 22, 23, 30, 31, 32, 33, 40};
stage::Color QUALITY_COLOR(int tier_or_code);  // white for a tier that there isn't
std::string_view QUALITY_RICH_TAG(int tier_or_code);
int qualityBefore(int code);  // 0 for the first, and for one that there isn't

// ---- Colour keys of the markup ----
struct RichColor {
  stage::Color color = COLOR_WHITE;
  bool outline = false;
};
RichColor RICH_COLOR(std::string_view key);  // white for an unknown one
