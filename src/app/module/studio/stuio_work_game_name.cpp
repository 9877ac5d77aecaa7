// Another name for a game that is about to begin.
#include "app/app.h"
#include "app/config/lang.h"
#include "app/config/limits.h"
#include "app/helper/action.h"
#include "app/helper/pop.h"
#include "app/module/studio/older.h"
#include "stage/edit.h"

using namespace stage;

namespace {

constexpr const char* no_name = "#*";  // typed, it counts as nothing

class StuioWorkGameName final : public PopupLayer {
 public:
  StuioWorkGameName(const std::string& name, const std::function<void(std::string)>& use)
      : PopupLayer("studio/StuioWorkGameName", {.mask_closable = true, .pop_layer = 2}), name_(name), set_name(name), use_(use) {
    input_edit->setText(name);
    input_edit->setHint(LANG("DEVELOP_NAME_NAME"));
    input_edit->onEvent([this](Edit& box, Edit::Event) {  // an emptied box keeps what it held
      if (!box.text().empty()) set_name = box.text() == no_name ? "" : box.text();
    });
    window_->child("btn_cancel")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    window_->child("btn_sure")->onTouch(app.commClickHandler([this] { sure(); }));
    helper::action::panelComeIn(*main_node);
  }

 private:
  void sure() {
    if (helper::pop::tooLong(set_name, limits::name)) return;
    if (set_name.empty()) helper::pop::message(LANG("SET_NAME_NIL"));
    if (use_) use_(set_name.empty() ? name_ : set_name);
    removePopSelf();
  }

  std::string name_, set_name;  // as it was, and as it shall be
  std::function<void(std::string)> use_;
  Ref<Node> window_ = main_node->child("bg");
  Ref<Edit> input_edit = window_->child<Edit>("put_name");
};
WINDOW(doors::stuioWorkGameName, StuioWorkGameName);

}  // namespace
