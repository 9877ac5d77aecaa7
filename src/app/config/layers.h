// How high something lies that belongs above others, whatever they are.
#pragma once

namespace layer {

inline constexpr int on_top = 9999;              // among the children of one node
inline constexpr int above_windows = 9'999'999;  // on a scene
inline constexpr int above_all = 999'999'999;

}  // namespace layer
