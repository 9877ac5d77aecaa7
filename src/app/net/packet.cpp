/*
 * Builds requests and takes replies apart. Nothing is copied from a reply: its body is a view into
 * the caller's bytes and lives no longer than they do.
 */
#include "app/net/packet.h"

#include <zlib.h>

#include "app/config/keys.h"

namespace packet {

int32_t number(std::string_view bytes, size_t at) {
  uint32_t value = 0;
  // The cast keeps bytes above 0x7f from being sign-extended. The bytes 00 00 27 10 give 10000.
  // The caller must make sure that four bytes are there.
  for (size_t i = 0; i < 4; ++i) value = value << 8 | uint8_t(bytes[at + i]);
  return int32_t(value);
}

void append(std::string& bytes, uint32_t number) {
  for (int shift = 24; shift >= 0; shift -= 8) bytes += char(number >> shift & 0xff);
}

uint32_t check(uint32_t start, std::string_view bytes) {
  if (bytes.empty()) return start;  // zlib takes no bytes for a wish to begin anew
  return uint32_t(adler32_z(start, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

std::string request(int cmd, int sequence, std::string_view body) {
  std::string bytes;
  bytes.reserve(request_head + body.size());
  append(bytes, uint32_t(cmd));
  append(bytes, uint32_t(body.size()));
  append(bytes, uint32_t(sequence));
  append(bytes, check(keys().body_check, body));
  // Must run while `bytes` holds just the first 16 bytes, since the sum covers those and not the
  // body.
  append(bytes, check(keys().head_check, bytes));
  return bytes.append(body);
}

Reply reply(std::string_view bytes) {
  if (bytes.size() < reply_head) return {Reply::cut};
  Reply found{Reply::whole, number(bytes, 0), number(bytes, 4), number(bytes, 8)};
  // Checked before the size, or a senseless length would pass for a cut packet and be waited for.
  if (found.length < 0 || found.length > longest_reply) {
    found.state = Reply::bad_length;
  } else if (bytes.size() - reply_head < size_t(found.length)) {
    found.state = Reply::cut;
  } else if (found.cmd < first_command || found.cmd > last_command) {
    found.state = Reply::bad_command;
  } else {
    found.body = bytes.substr(reply_head, size_t(found.length));
  }
  return found;
}

}  // namespace packet
