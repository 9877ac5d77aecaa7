// Rules that many screens share: what it costs not to wait, and how amounts and spans are written.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace google::protobuf {
class Message;
}

namespace helper::logic {

int getPrice(int64_t end_time, int64_t server_time);  // points that end a timer at once
std::string getNum(int64_t number);                   // 123,456 is 12.4万, or 123.4K
std::string inShort(int64_t number);                  // the same; what is short already has its comma: 3,000
std::string getTimeString(int64_t seconds);           // 90秒, 20分钟, 1小时
std::string formatLastLogin(bool online, int64_t seconds);
bool canStringShow(std::string_view text);  // the fonts have every letter

// Is all that `a` says the same in `b`? What `a` leaves open is not looked at.
bool valueCompare(const google::protobuf::Message& a, const google::protobuf::Message& b);
bool isEqualValue(const google::protobuf::Message& a, const google::protobuf::Message& b);

}  // namespace helper::logic
