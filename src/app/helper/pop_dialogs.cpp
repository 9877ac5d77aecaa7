// The openers of the common windows.
#include "app/component/alert.h"
#include "app/component/exit_pop.h"
#include "app/helper/pop.h"

namespace helper::pop {

PopupLayer& alert(const upward::Box& box) { return popUp<Alert>(box); }
PopupLayer& exit(const upward::Box& box) { return popUp<ExitPop>(box); }

}  // namespace helper::pop

AT_START(questions) {
  upward::ask = [](const upward::Box& box) -> PopupLayer& { return box.figure.empty() ? helper::pop::alert(box) : helper::pop::exit(box); };
}
