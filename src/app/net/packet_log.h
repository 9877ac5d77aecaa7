// Every packet as a line of text.
#pragma once

#include <string>
#include <string_view>

void logPackets(const std::string& file);
std::string packetLine(bool sent, int cmd, int error, std::string_view body);  // tokens and signatures are blanked
