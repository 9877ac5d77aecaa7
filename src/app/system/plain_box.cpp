/*
 * Builds a message box with one or two buttons, and a plain label, from marked-up text whose tags
 * are cut out first.
 */
#include "app/system/plain_box.h"

#include "app/app.h"
#include "app/system/popup_layer.h"

using namespace stage;

namespace {

// Skips from each '<' to the next '>', so "<b>Hi</b>" gives "Hi". A '<' that nothing closes stays
// as text.
std::string withoutTags(std::string_view rich) {
  std::string plain;
  for (size_t at = 0; at < rich.size(); ++at) {
    const size_t end = rich[at] == '<' ? rich.find('>', at) : rich.npos;
    if (end == rich.npos) plain += rich[at];
    else at = end;
  }
  return plain;
}

class PlainBox final : public PopupLayer {
 public:
  explicit PlainBox(const upward::Box& box) : PopupLayer({.mask_closable = box.closable, .pop_layer = box.group}) {
    const auto ribbon = main_node->child<Plaque>("window/ribbon");
    ribbon->setText(withoutTags(box.title));
    // Without a text the title moves into the body, and the ribbon would only repeat it.
    ribbon->setVisible(!box.text.empty());
    main_node->child<Label>("txt_text")->setText(withoutTags(box.text.empty() ? box.title : box.text));
    const auto first = main_node->child<Button>("btn_first"), second = main_node->child<Button>("btn_second");
    wire(*first, box.first);
    wire(*second, box.second);
    second->setVisible(!box.second.caption.empty());
    if (!second->visible()) first->setPosition(main_node->size().w / 2, first->position().y);
  }

 private:
  void wire(Button& button, const upward::Choice& choice) {
    button.setTitle(choice.caption);
    // The handler keeps its own copy of press, since box is only borrowed. Closing first frees the
    // group, so press may open another window of it.
    button.onTouch(app.commClickHandler([this, press = choice.press] {
      removePopSelf();
      if (press) press();
    }));
  }
  // Runs before the constructor's body, which already needs main_node.
  Ref<Node> window_ = main_node = app.loadJson(this, "PlainBox");
};

}  // namespace

PopupLayer& plainBox(const upward::Box& box) { return popUp<PlainBox>(box); }

Ref<Node> plainText(std::string_view rich, float font, Size box, Color color) {
  auto label = make<Label>(withoutTags(rich), font, color);
  if (box.w > 0) label->setSize(box);
  return label;
}
