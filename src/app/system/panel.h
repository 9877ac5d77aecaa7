// How windows come and go. Both answer how long it takes.
#pragma once

namespace stage {
class Node;
}

namespace helper::action {

float panelComeIn(stage::Node& node);  // slides in from the left
float panelComeOut(stage::Node& node);

}  // namespace helper::action
