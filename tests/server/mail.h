// A letter to a player, with or without a present. Its texts are Chinese, with a row in res/text/server.csv.
//
//   sendMail(me, "欢迎入住游戏街", "街道办", "<bb>打开看看吧。", {{MONEY, 1000}});
#pragma once

#include <string>

#include "server/rewards.h"

void sendMail(Player& me, const char* title, const char* sender, const char* text, const Rewards& rewards);
void say(Player& me, const std::string& words);                  // for a moment, over whatever he looks at
void callOut(Player& me, const char* sender, const char* text);  // in the ticker of his screen, if he is there: who pays him, for example
