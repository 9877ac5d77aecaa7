/*
 * Turns a moment into local time text and puts such a stamp before each line for the stage's log.
 */
#include "app/system/log.h"

#include "stage/loop.h"

std::string helper::now(std::time_t time, const char* format) {
  std::tm parts{};
  localtime_r(&time, &parts);
  char text[100];
  return {text, std::strftime(text, sizeof text, format, &parts)};
}

void printLine(std::string_view line) { stage::log("[" + helper::now(std::time(nullptr), "%H:%M:%S") + "] " + std::string(line)); }
