// Whatever a player types or a server sends: it is laid out, within bounds.
#include "app/component/rich_text.h"

#include "app/app.h"
#include "stage/files.h"

extern "C" int LLVMFuzzerInitialize(int*, char***) {
  stage::addPath("res");
  stage::addPath("build/art");
  stage::onLog = [](std::string_view) {};
  stage::setFonts("font/latin.ttf", "font/han.ttf");
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  // Low bytes stand for pieces of markup, so that most texts hold some.
  constexpr std::string_view pieces[] = {
      "<", ">", "<|>", "<*", "<r", "<bb", "<=>", "<~", "+", "-", "0", "1", "99", "99997>", "1000000>", "888888888888888888888", "<*1>", "好", " "};
  std::string text;
  for (size_t i = 0; i < size; ++i) data[i] < std::size(pieces) ? text += pieces[data[i]] : text += char(data[i]);
  const RichLook look{.width = size % 2 ? 100.f : 0.f};
  const auto runs = richRuns(text, look);
  for (const auto& run : runs)
    if (run.picture ? run.size < 0 || run.size > 50 : run.size < 8 || run.size > 50) __builtin_trap();
  const auto laid = stage::layOut(runs, look.width);
  if (!(laid.size.h > 0 && laid.size.h < 100 * float(text.size() + 1))) __builtin_trap();
  return 0;
}
