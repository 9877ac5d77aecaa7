// Reads the keys of a layout's node, for kinds of nodes. What is absent or of another type gives the value named last.
#pragma once

#include <nlohmann/json.hpp>
#include <string>

#include "stage/kinds.h"
#include "stage/layout.h"

namespace stage::spec {

const Spec* has(const Spec&, const char* key);
std::string text(const Spec&, const char* key);  // a number too
float number(const Spec&, const char* key, float otherwise);
bool flag(const Spec&, const char* key, bool otherwise);
Color color(const Spec&, const char* key, Color otherwise);
Align align(const Spec&, const char* key, Align otherwise);
Ease ease(const std::string& name);            // "backOut", "easeIn" ...
float length(const Spec& value, float whole);  // 12, "50%", "100%-20", "50%>300": never less than 300
Point pair(const Spec& value, Size whole);     // two of them, or one for both
void dress(Label&, const Spec&);               // font, color, outline, align, up, lines

}  // namespace stage::spec
