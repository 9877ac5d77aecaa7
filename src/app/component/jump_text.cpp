#include "app/component/jump_text.h"

#include "app/config/color.h"
#include "app/helper/mystring.h"

using namespace stage;

JumpText::JumpText(std::string_view text, const Look& look) {
  float x = 0, high = 0;
  for (const auto piece : helper::mystring::split(text, look.spliter)) {
    auto label = make<Label>(piece, look.font_size, look.font_color);
    label->setShadow({1.5f, -1.5f}, COLOR_STROKE);
    label->setTag(int(pieces_.size()) + 1);
    label->setAnchor({0, 0.5f});
    label->setPosition(x, label->size().h / 2);
    x += label->size().w;
    high = std::max(high, label->size().h);
    add(label);
    pieces_.push_back(label);
  }
  setSize({x, high});
  if (pieces_.empty()) return;
  // The next one jumps before the last has landed; with few pieces one starts again in the air, and its moves add up.
  const auto jump = [this, up = Point{0, look.jump_height}, speed = look.speed] {
    pieces_[next_]->run(moveBy(up, speed).ease(sineOut).then(moveBy(up * -1, speed).ease(sineIn)));
    next_ = (next_ + 1) % pieces_.size();
  };
  run(call(jump).then(wait(look.speed / 2)).forever());
}
