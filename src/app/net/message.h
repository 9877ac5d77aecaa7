// Messages by name, and the one way to bring a stored message up to date.
#pragma once

#include <google/protobuf/message.h>

#include <concepts>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

namespace message {

using google::protobuf::Message;

// What has come overwrites what is stored, a 0 too; what has not come stays; a list that has come replaces the stored one.
void mergeSame(Message& stored, const Message& come);
template <std::derived_from<Message> M>
void merge(M& stored, const std::type_identity_t<M>& come) {
  mergeSame(stored, come);
}

// A new message by its bare name; empty if there is none.
std::unique_ptr<Message> create(std::string_view name);

// The number of an enum's member, a command or an error code: member("LogicMsg_pb", "GAME_MODULE_NOTICE").
std::optional<int> member(std::string_view module, std::string_view name);

// Every message and constant of a module, in the order in which they are written.
std::vector<std::string> names(std::string_view module);

// A single field by its name, or by a path of names ("attrs.attr1"). An unset one reads as 0, "" or an empty message; one that
// doesn't exist, and a list, as nothing.
using Value = std::variant<std::monostate, int64_t, double, std::string, const Message*>;
Value read(const Message& from, std::string_view path);

}  // namespace message
