/*
 * Decides whether an answer can be used and finds the text for a refusal. The error code is looked
 * at before the body, because with an error the body is read as a StringMsg, not as the answer.
 */
#include "app/net/msg.h"

#include "app/config/lang.h"
#include "app/system/log.h"
#include "app/system/upward.h"
#include "proto/base.pb.h"

namespace helper::msg {

std::string errorMessage(std::string_view body, int error) {
  if (error == 0) return "";
  Base_pb::StringMsg text;
  // A body that doesn't parse, or has no text, falls through to the general message with the code.
  if (text.ParseFromArray(body.data(), int(body.size())) && !text.msg().empty()) return "<R>" + text.msg();
  return LANG("UNKNOW_ERROR", {{"code", error}});
}

bool errorCheck(std::string_view body, int error) {
  if (error == 0) return true;
  upward::toast(errorMessage(body, error));
  return false;
}

}  // namespace helper::msg

bool readAnswer(google::protobuf::MessageLite& answer, std::string_view body, int error, bool quiet) {
  if (error != 0) return quiet ? false : helper::msg::errorCheck(body, error);
  if (answer.GetTypeName() == "google.protobuf.Empty") return true;  // whatever came, nobody reads it
  if (answer.ParseFromArray(body.data(), int(body.size()))) return true;
  // This failure goes to the log alone; the player sees no toast, whatever quiet says.
  printft("an answer is no {}", answer.GetTypeName());
  return false;
}
