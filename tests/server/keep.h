// What an account, or the whole world, keeps: messages of the wire by their kind, and notes in JSON. One readable file each.
#pragma once

#include <google/protobuf/message.h>

#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <string>
#include <string_view>

class Keep {
 public:
  explicit Keep(std::string file = "");  // goes on from there if it exists; none: in memory alone
  virtual ~Keep() = default;
  Keep(const Keep&) = delete;

  template <class M>
  M& of(std::string_view name = "") {
    return static_cast<M&>(message(M::default_instance(), name));
  }
  template <class M>
  const M& see(std::string_view name = "") {
    return static_cast<const M&>(*stored(M::default_instance(), name).now);
  }  // to read; costs less
  nlohmann::json& notes(const std::string& domain);

  // Whatever was touched since the last of these calls.
  void hold();  // stays, and is written
  void undo();  // goes back to what it was

 protected:
  void touch();

 private:
  struct Message {
    std::unique_ptr<google::protobuf::Message> now, before;  // `before`: as it was when it was first touched
    std::string text;                                        // as in the file
  };
  struct Notes {
    nlohmann::json now, before;
    bool touched = false;
  };
  Message& stored(const google::protobuf::Message& kind, std::string_view name);
  google::protobuf::Message& message(const google::protobuf::Message& kind, std::string_view name);

  std::string file_;
  std::map<std::string, Message, std::less<>> messages_;
  std::map<std::string, Notes> notes_;
  bool touched_ = false;
};
