/*
 * Checks the text form of packets in both directions. Text goes through packet::make to bytes and
 * through packet::print back to text, and the flag given to print tells requests from what the
 * server says. Bad text must name its line, and damaged bytes must still print.
 */
#include "app/net/packet.h"

#include <gtest/gtest.h>

#include "app/net/command.h"
#include "app/net/commands/login.h"
#include "app/net/packet_text.h"
#include "proto/login.pb.h"

TEST(PacketText, ReadsAndMakesBothSides) {
  const std::string sent =
      "request 1 WORLD_TASK_SUBMIT Int32IDValue\nid: 5\nvalue: 7\n\n"
      "request 2 WORLD_TASK_SUBMIT Int64Array\narray: 5\narray: 10012\n\n"
      "request 3 COMPANY_LIST nothing\n\n"
      "request 4 LEAGUE_IMPEACH_VOTE Int32ID\nid: -1\n\n"
      "request 5 12345 bytes\n00ff\n\n";
  // A refusal carries its code before the command, and the line break inside its message must come
  // back escaped, or the text would no longer match.
  const std::string heard =
      "answer COMPANY_CREATE CompanyInfo\nno: 3\nid_employees {\n  array: 10001\n}\n\n"
      "refusal 14 COMPANY_CREATE StringMsg\nmsg: \"钱不够\\n\"\n\n"
      "answer TIME_BOX_NUM_CHANGE_NOTIFY nothing\n\n";
  EXPECT_EQ(packet::print(packet::make(sent), true), sent);
  EXPECT_EQ(packet::print(packet::make(heard), false), heard);
}

TEST(PacketText, NamesTheLineThatItCannotRead) {
  struct {
    const char* text;
    const char* why;
  } const cases[] = {{"hello", "line 1: not the first line of a packet"},
                     {"answer NO_SUCH CompanyInfo", "line 1: no command NO_SUCH"},
                     {"\nanswer COMPANY_LIST Studios\n", "line 2: no message Studios"},
                     {"answer COMPANY_CREATE CompanyInfo\nno: 3\nrooms: 4\n", "line 3: Message type \"logic_msg.CompanyInfo\" has no field named \"rooms\"."},
                     {"request 1 COMPANY_LIST bytes\n0f0\n", "line 2: not hexadecimal"}};
  // Without the failure after make, a text that is wrongly accepted would pass unnoticed.
  for (const auto& [text, why] : cases) {
    try {
      packet::make(text);
      ADD_FAILURE() << "read " << text;
    } catch (const std::runtime_error& error) {
      EXPECT_STREQ(error.what(), why);
    }
  }
}

TEST(PacketText, ShowsDamageAndHidesWhatOpensAnAccount) {
  LogicMsg_pb::Login login;
  login.set_account("me");
  login.set_token("secret");
  login.set_sign("0123456789ABCDEF");
  std::string bytes = packet::request(LOGIN, 1, login.SerializeAsString());
  // One flipped bit spoils the sum but leaves the account readable. The three bytes added below
  // are too few for a packet, so they are only counted. Token and sign are set, yet must not show
  // up in the text.
  bytes[15] = char(bytes[15] ^ 1);
  EXPECT_EQ(packet::print(bytes + "abc", true),
            "request 1 LOGIN Login\naccount: \"me\"\n# the server refuses it: a sum is wrong\n\n# 3 bytes of the next packet\n");
}
