// Reads answers, and shows in one way what the server refused.
//
//   if (const auto quote = RESP<LogicMsg_pb::DevelopCostResp>(body, error)) ...     a refusal has shown its text
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "app/net/command.h"

namespace helper::msg {

std::string errorMessage(std::string_view body, int error);  // rich text; empty without an error
bool errorCheck(std::string_view body, int error);           // shows the text; true without an error

}  // namespace helper::msg

template <class Answer>
std::optional<Answer> RESP(std::string_view body, int error = 0) {
  std::optional<Answer> answer(std::in_place);
  if (!readAnswer(*answer, body, error)) answer.reset();
  return answer;
}
