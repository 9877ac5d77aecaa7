// The player's record by the names of its fields, for those who know only names: reports, the phone, the native layer.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace google::protobuf {
class Message;
}

// "league.name" goes down into records. "" and 0 for a field that there isn't, and before the first login.
std::string playerField(std::string_view path);
int64_t playerNumber(std::string_view path);

std::string fieldOf(const google::protobuf::Message* record, std::string_view path);
