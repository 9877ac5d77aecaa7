// Whatever a player types or a server sends: it is laid out, within bounds.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "stage/files.h"

extern "C" int LLVMFuzzerInitialize(int*, char***) {
  stage::addPath("res");
  stage::addPath("build/art");
  stage::onLog = [](std::string_view) {};
  stage::setFonts("font/latin.ttf", "font/han.ttf");
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const std::string_view text(reinterpret_cast<const char*>(data), size);
  const RichLook look{.width = size % 2 ? 100.f : 0.f};
  for (const auto& run : richRuns(text, look))
    if (run.size < 8 || run.size > 50) __builtin_trap();
  const auto laid = stage::layOut(richRuns(text, look), look.width);
  if (!(laid.size.h > 0 && laid.size.h < 100 * float(size + 1))) __builtin_trap();
  return 0;
}
