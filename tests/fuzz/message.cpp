// Any bytes may come under any command: they parse or they don't, and what has parsed can be merged, printed and sent again.
#include "app/net/message.h"

#include <google/protobuf/text_format.h>

#include "app/net/command_table.h"

using namespace google::protobuf;

extern "C" int LLVMFuzzerInitialize(int*, char***) {
  SetLogHandler(nullptr);
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static const std::vector<const Descriptor*> types = [] {
    std::vector<const Descriptor*> all;
    for (const CommandRow& row : commandTable()) {
      all.insert(all.end(), row.requests.begin(), row.requests.end());
      if (row.answer) all.push_back(row.answer);
    }
    std::ranges::sort(all, {}, [](const Descriptor* type) { return type->full_name(); });
    all.erase(std::unique(all.begin(), all.end()), all.end());
    return all;
  }();
  if (size == 0) return 0;
  const Message& prototype = *MessageFactory::generated_factory()->GetPrototype(types[data[0] % types.size()]);
  const std::unique_ptr<Message> first(prototype.New()), stored(prototype.New());
  if (!first->ParseFromArray(data + 1, int(size) - 1)) return 0;
  message::merge(*stored, *first);
  message::merge(*stored, *first);  // the same again changes nothing
  first->DiscardUnknownFields();
  if (stored->SerializeAsString() != first->SerializeAsString()) abort();
  std::string text;
  TextFormat::PrintToString(*first, &text);
  return 0;
}
