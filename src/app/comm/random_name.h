// Names to start from: for a company, and for a game of a subject and a type. Their words are in res/text/names.csv.
#pragma once

#include <string>

std::string RandomName_Client();                              // 贪睡水獭工作室, Sleepy Yak Inc
std::string Client_RandomName(int sex);                       // 1: a company; any other: a squad
std::string RandGameName_Client(int subject, int type);       // 咒语飞车, Spell Racer
std::string RandomName_GetRankName(int n = 1, int kind = 0);  // always the same for the same n and kind
