/*
 * Builds the short profile that others see of a player from his own records and lists, and tells
 * robots from people by the start of their account.
 */
#include "server/others.h"

#include "proto/studio.pb.h"
#include "server/server.h"

bool isRobot(int64_t account) {
  const auto* who = Server::one().playerById(account);
  return who && who->account.starts_with("robot");
}

// The fields of the record that the profile has too, by name.
LogicMsg_pb::PlayerSimpleInfo seen(Player& who) {
  const auto& info = who.see<LogicMsg_pb::PlayerInfo>();
  LogicMsg_pb::PlayerSimpleInfo profile;
  const auto *from = info.GetReflection(), *to = profile.GetReflection();
  for (int i = 0; i < profile.GetDescriptor()->field_count(); ++i) {
    // A field is copied if the record has it set under the same name and C++ type. Kinds other
    // than the three below, such as bool, are left unset.
    const auto* field = profile.GetDescriptor()->field(i);
    const auto* same = info.GetDescriptor()->FindFieldByName(field->name());
    if (!same || !from->HasField(info, same) || same->cpp_type() != field->cpp_type()) continue;
    if (field->cpp_type() == field->CPPTYPE_INT32) to->SetInt32(&profile, field, from->GetInt32(info, same));
    if (field->cpp_type() == field->CPPTYPE_INT64) to->SetInt64(&profile, field, from->GetInt64(info, same));
    if (field->cpp_type() == field->CPPTYPE_STRING) to->SetString(&profile, field, from->GetString(info, same));
  }
  // Robots have no need of a connection to count as online.
  profile.set_is_online(who.caller() || who.account.starts_with("robot"));
  profile.set_company_count(who.see<LogicMsg_pb::CompanyInfoList>().list_size());
  profile.set_employee_count(who.see<LogicMsg_pb::EmployeeInfoList>().list_size());
  return profile;
}
