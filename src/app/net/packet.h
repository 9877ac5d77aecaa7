// The bytes of a packet. All numbers are big-endian.
//
//   a request: command, length, sequence number, sum of the body, sum of the 16 bytes before; then the body
//   a reply:   command, length, error code; then the body
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace packet {

inline constexpr size_t request_head = 20, reply_head = 12;
inline constexpr int longest_reply = 163480;
inline constexpr int first_command = 10000, last_command = 1000000;

int32_t number(std::string_view bytes, size_t at);
void append(std::string& bytes, uint32_t number);
uint32_t check(uint32_t start, std::string_view bytes);  // Adler-32, going on from `start`; `start` itself for no bytes

std::string request(int cmd, int sequence, std::string_view body);

struct Reply {
  enum State { whole, cut, bad_length, bad_command } state;
  int cmd = 0, length = 0, error = 0;
  std::string_view body = {};
};
Reply reply(std::string_view bytes);  // the first one; `cut`: there is more to come

}  // namespace packet
