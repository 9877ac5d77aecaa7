// Places nodes by the edges of the view, and beside each other.
#pragma once

#include <initializer_list>
#include <span>
#include <string_view>

#include "stage/node.h"

namespace helper::layout {

// align(node, "rb", {20, 15}): its right edge 20 points from the view's, its lower edge 15 above it. l, r, b, t are the edges;
// h and v the view's middle, from which its own is so far right or up. It must have a parent.
void align(stage::Node& node, std::string_view letters, std::initializer_list<float> distances);
void fullScreen(stage::Node& node, stage::Point part = {1, 1});  // as wide and high as that part of the view; 0 leaves that way alone
void cover(stage::Node& picture);                                // as large as the view, or larger
void adaptation(stage::Node& node);                              // stretches a background where the view is wider than 1136
void stayInMiddle(stage::Node& child, bool as_high = false);     // though a turn gives its parent another size; as_high: it grows with that
void addChildCenter(stage::Node& parent, stage::Ref<stage::Node> child, stage::Point offset = {});

// A row of siblings. `first` stays where it is, the others follow; left, right and centre are those of their parent.
enum class Link : uint8_t { first, left, right, center };
void link(Link mode, std::span<stage::Node* const> nodes, float margin = 0, float gap = 0);
void link(Link mode, std::initializer_list<stage::Node*> nodes, float margin = 0, float gap = 0);
void setXCenter(float x, stage::Node& first, stage::Node& second, float gap = 5);  // the two side by side about x

void changeAnchor(stage::Node& node, stage::Point anchor);                                // it stays where one sees it
stage::Point gridPos(int columns, stage::Point gap, const stage::Node& cell, int index);  // from 1, row by row

}  // namespace helper::layout
