// What the adapters of several channels do alike.
#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

#include "app/sdk/sdk.h"

namespace channel {

// The player's role by the names of its fields, as the SDKs want it: all texts, a word for "none" in place of his league, and
// "zone_name" beside them. A role is reported once its company has a name.
std::string role(std::string_view field);
void addRole(nlohmann::json& args, std::initializer_list<std::string_view> fields);
bool isNamed();
void reportRole();  // to the statistics of the phone's side

void toLogin();     // out of the game, if he was ever in it
void initFailed();  // nobody can log in: one message, and the way out
void leave(float seconds = 0);

// Hands the account to the login screen, if it is there.
bool logIn(const nlohmann::json& account);

// The order that the payment screen has got, if there is one to be paid; else the player has read why.
std::optional<nlohmann::json> orderToPay(const nlohmann::json& answer);
void chargeResult(const nlohmann::json& code, const nlohmann::json& message = {}, const nlohmann::json& info = {});

void claimShareReward(int share_type);

// What a phone is given to call back.
void onLogin(const nlohmann::json& account_or_token);
void onSwitched(const nlohmann::json&);
void onCharged(const nlohmann::json& code);

}  // namespace channel
