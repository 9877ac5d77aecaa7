// What is wrong with the texts that one sees: cut, too small, or off the screen.
#pragma once

#include <set>
#include <string>

#include "stage/kinds.h"
#include "stage/list.h"
#include "stage/scene.h"

namespace legible {

constexpr float least_font = 13, least_part = 0.62f;  // of the size that the layout asks for

inline std::string pathOf(const stage::Node& node) { return (node.parent() ? pathOf(*node.parent()) + "/" : "") + (node.name().empty() ? "-" : node.name()); }

// Each is told once. Whatever moves may be on its way out of the screen.
inline void measure(const stage::Node& node, std::set<std::string>& wrong, bool moves) {
  if (!node.visible() || node.opacity() == 0 || node.scale() == stage::Point{}) return;
  moves = moves || node.clipping() || dynamic_cast<const stage::List*>(&node);
  if (const auto* label = dynamic_cast<const stage::Label*>(&node); label && !label->text().empty()) {
    const auto tell = [&](const std::string& what) { wrong.insert(pathOf(node) + " " + what + ": " + label->text()); };
    const stage::Text& text = label->laid();
    if (text.broken) tell("breaks a word");
    if (label->fixed() && label->size().h > 0 && text.size.h > label->size().h + 1 && text.lines > 1) tell("is higher than its box");
    if (label->written() < least_font && label->written() < label->font() * 0.99f) tell("is written in " + std::to_string(int(label->written())));
    if (label->written() < label->font() * least_part) tell("shrinks by more than a third");
    const stage::Rect box = node.worldBox();
    const stage::Size all = stage::view().size;
    if (!moves && (box.x < -2 || box.y < -2 || box.right() > all.w + 2 || box.top() > all.h + 2)) tell("leaves the screen");
  }
  for (const auto& child : node.children()) measure(*child, wrong, moves);
}

}  // namespace legible
