// Packets as text, and text as packets: to read what went over the wire, and to make by hand what never did.
//
//   request 7 COMPANY_CREATE Int32IDValue       the 7th since the link came up
//   id: 3
//   value: 1
//
//   answer COMPANY_CREATE CompanyInfo           a push looks the same
//   no: 3
//
//   refusal 14 COMPANY_CREATE StringMsg
//   msg: "..."
//
// A body that is none of the command's messages is "bytes" and hexadecimal digits. Whatever opens an account is left out.
#pragma once

#include <string>
#include <string_view>

namespace packet {

std::string print(std::string_view bytes, bool requests);  // a stream of one side's packets
std::string make(std::string_view text);                   // throws with the number of the line that it can't read

}  // namespace packet
