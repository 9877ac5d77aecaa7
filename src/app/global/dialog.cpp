/*
 * Cuts a marked text into a queue of lines and shows the first in a box on the running scene.
 * Showing takes nothing off the queue; the caller does that.
 */
#include "app/global/dialog.h"

#include "app/app.h"
#include "app/config/config.h"
#include "stage/scene.h"

std::function<stage::Ref<stage::Node>(std::string_view)> dialog_look;

// Whatever stands outside the marks, or in marks that don't end, is nobody's line.
void DialogManager::start_dialog(std::string_view text) {
  half_say_list_.clear();
  constexpr std::string_view end = "</say>";
  for (size_t close; (close = text.find(end)) != text.npos; text.remove_prefix(close + end.size())) {
    const auto piece = text.substr(0, close);
    // In "<say:1>Good morning." the colon is at 4 and the bracket at 6, which gives id "1" and the
    // rest as content.
    const auto colon = piece.find(':'), from = piece.find('>', colon == piece.npos ? 0 : colon);
    if (colon == piece.npos || from == piece.npos) continue;
    half_say_list_.push_back({std::string(piece.substr(colon + 1, from - colon - 1)), std::string(piece.substr(from + 1))});
  }
}

void DialogManager::showDailog() {
  const Say* say = cur_hero_content();
  // Leaves before the old box is cleaned away, so that one stays if nothing can replace it.
  if (!say || !stage::running() || !dialog_look) return;
  cleanDialogLayer();
  const auto box = dialog_look(say->content);
  box_ = stage::Weak<stage::Node>(box.get());
  stage::running()->add(box, app.config.game.ZORDER_LEVEL.DIALOG);
}

void DialogManager::cleanDialogLayer() {
  if (const auto box = box_.lock()) box->remove();
}
