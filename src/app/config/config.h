// All settings, as app.config has them.
#pragma once

#include <map>
#include <string_view>

#include "app/config/game.h"
#include "app/config/url.h"

struct Config {
  GameConfig game;
  UrlConfig url;
  const std::map<std::string_view, int> channel = {  // a build's name to its number; the keys are in keys.h
      {"VARO", 60010001},   {"Inside", 60020001},   {"Outside", 60030001}, {"Lumet", 60040001},
      {"111548", 60040001}, {"IosStore", 60040018}, {"banshu", 61000001},  {"dev50005", 60020002}};
  const std::map<std::string_view, int> module = {  // a feature to its row in the function guide
      {"PAYMENT", 1200},   {"ENERGY_BUY", 1202}, {"MONEY_BUY", 1203}, {"MISSION", 1500},   {"MISSION_ACHIEVE", 1501}, {"MISSION_DAILY", 1502},
      {"MONEY_BOX", 1601}, {"POINT_BOX", 1602},  {"EQUIP_BOX", 1603}, {"STORY_BOX", 1604}, {"ELITE_BOX", 1605},       {"SHOP", 1701},
      {"SEVEN_DAY", 1801}, {"SIGN_IN", 1802},    {"RANK", 2101},      {"POWER_VIP", 2601}};
};
