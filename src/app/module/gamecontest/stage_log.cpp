/*
 * Keeps each line as text in lines_ and as an item in list_, in the same order, so that refit can
 * make the items anew for a changed width.
 */
#include "app/module/gamecontest/stage_log.h"

#include "app/component/rich_text.h"

using namespace stage;

namespace {
constexpr size_t most = 50, dropped = 10;
}

void StageLog::write(const std::string& line) {
  if (line.empty()) return;
  lines_.push_back(line);
  show(line);
}

void StageLog::show(const std::string& line) {
  list_->append(make<RichText>(line, RichLook{.font = 20, .color = COLOR_INK, .line = 26, .width = list_->size().w}));
}

void StageLog::follow() {
  list_->after(0.01f, [this] {
    list_->scrollTo(100, 0.5f);
    if (lines_.size() <= most) return;
    // Both sides lose the same number from the front to stay in step: at 51 lines ten go and 41
    // remain.
    lines_.erase(lines_.begin(), lines_.begin() + dropped);
    for (size_t i = 0; i < dropped; ++i) list_->removeItem(0);
  });
}

void StageLog::refit() {
  list_->removeItems();
  for (const auto& line : lines_) show(line);
  list_->jumpTo(100);
}
