// The web service: paths, query forms, and how a form is filled.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>

struct UrlConfig {
  const char* POST_USER_REG = "user/reg";
  const char* GET_BIG_ZONES = "server/bigzone?channel=%d&account=%s&type=%s&timestamp=%.0f&sign=%s&status=%s&version=%s&app_version=%s";
  const char* GET_ZONE_LIST = "server/zones?channel=%d&account=%s&bigzone=%d&timestamp=%.0f&sign=%s&version=%s&app_version=%s";
  const char* GET_SELECT_ZONE = "server/select_zone?account=%s&channel=%d&bigzone=%d&timestamp=%.0f&sign=%s&version=%s&app_version=%s";
  const char* GET_UPDATE_VERSION_V1 = "update/version?channel=%d&appid=%s&version_no=%s&timestamp=%.0f&sign=%s&account=%s&app_version=%s";
  const char* GET_UPDATE_VERSION = "update/version?channel=%d&version_no=%s&timestamp=%.0f&sign=%s&account=%s&app_version=%s";  // without an app id
  const char* POST_ASK_SEND = "feedback/questionnaire_survey";
  const char* POST_ERROR = "bug/upload";
};

// Puts the values in the places of a form, texts escaped, so that an account named "a&b=1" arrives whole.
// Throws if the number or the kind of the values is not the form's.
std::string fillUrl(std::string_view form, std::initializer_list<std::variant<int64_t, std::string_view>> values);
