// What the native layer of a phone may call in the client, and what the client asks of it. The desktop has none, so
// tell() does nothing there; a played phone writes it down.
#pragma once

#include <nlohmann/json.hpp>
#include <string>
#include <string_view>

namespace native {

// false: nobody does it.
bool tell(std::string_view function, const nlohmann::json& args = nlohmann::json::array());

// By name, from the table of this file and nowhere else; an unknown name is logged and answered with null.
nlohmann::json call(std::string_view function, const nlohmann::json& args = nlohmann::json::array());

void reportLogin(std::string_view account_id);  // after each accepted login

}  // namespace native
