/*
 * Keeps protobuf messages and JSON notes in one text file and lets changes either last or vanish
 * together. A message is parsed when it is first asked for. The first access for writing sets a
 * copy aside and reports the Keep to the server. Later hold() compares with the copies and
 * rewrites the file if something differs, or undo() puts the copies back. After either, a message
 * must be fetched again before it is changed, or the change has no copy to be compared with.
 */
#include "server/keep.h"

#include <google/protobuf/text_format.h>

#include <fstream>
#include <sstream>

#include "server/server.h"
#include "stage/files.h"
#include "stage/loop.h"

// The file: a line "== KIND" or "== notes DOMAIN" before each piece.
Keep::Keep(std::string file) : file_(std::move(file)) {
  std::ifstream in(file_);
  std::string line, *piece = nullptr;
  std::map<std::string, std::string> notes;
  // Lines before the first heading belong to no piece and are dropped.
  while (std::getline(in, line)) {
    if (line.starts_with("== notes "))
      piece = &notes[line.substr(9)];
    else if (line.starts_with("== "))
      piece = &messages_[line.substr(3)].text;
    else if (piece)
      *piece += line + "\n";
  }
  for (const auto& [domain, text] : notes) notes_[domain].now = nlohmann::json::parse(text);
}

void Keep::touch() {
  // Reported once, until hold() or undo() resets the mark.
  if (!std::exchange(touched_, true)) Server::one().touched(*this);
}

Keep::Message& Keep::stored(const google::protobuf::Message& kind, std::string_view name) {
  auto key = kind.GetDescriptor()->full_name();
  if (!name.empty()) key += " " + std::string(name);
  auto& message = messages_[key];
  // A kind that isn't in the file has an empty text, which parses to an empty message.
  if (!message.now) {
    message.now.reset(kind.New());
    if (!google::protobuf::TextFormat::ParseFromString(message.text, message.now.get())) throw std::runtime_error(file_ + ": " + key + " is damaged");
  }
  return message;
}

google::protobuf::Message& Keep::message(const google::protobuf::Message& kind, std::string_view name) {
  auto& [now, before, text] = stored(kind, name);
  if (!before) {
    touch();
    before.reset(now->New());
    before->CopyFrom(*now);
  }
  return *now;
}

nlohmann::json& Keep::notes(const std::string& domain) {
  auto& notes = notes_[domain];
  if (!std::exchange(notes.touched, true)) {
    touch();
    notes.before = notes.now;
  }
  return notes.now;
}

void Keep::hold() {
  touched_ = false;
  bool changed = false;
  google::protobuf::TextFormat::Printer printer;
  printer.SetUseUtf8StringEscaping(true);  // a person may read it, and change it
  for (auto& [key, message] : messages_) {
    if (!message.before) continue;
    // Being fetched for writing isn't enough: equal contents cause no writing.
    if (message.now->SerializeAsString() != message.before->SerializeAsString()) {
      changed = true;
      if (!file_.empty()) printer.PrintToString(*message.now, &message.text);
    }
    message.before.reset();
  }
  for (auto& [domain, notes] : notes_)
    if (std::exchange(notes.touched, false)) changed |= notes.now != notes.before;
  if (!changed || file_.empty()) return;
  std::ostringstream out;
  // Messages that nobody asked for go back with the text they came with.
  for (const auto& [key, message] : messages_)
    if (!message.text.empty()) out << "== " << key << "\n" << message.text;
  for (const auto& [domain, notes] : notes_)
    if (!notes.now.is_null()) out << "== notes " << domain << "\n" << notes.now.dump(1) << "\n";
  if (!stage::writeWhole(file_, out.str())) stage::log(file_ + " can't be written");
}

void Keep::undo() {
  touched_ = false;
  for (auto& [key, message] : messages_)
    if (message.before) {
      message.now->CopyFrom(*message.before);
      message.before.reset();
    }
  for (auto& [domain, notes] : notes_)
    if (std::exchange(notes.touched, false)) notes.now = notes.before;
}
