// The notice board: a tab for each notice.
#include "app/component/rich_text.h"
#include "app/config/pop_group.h"
#include "app/global/doors.h"
#include "app/helper/action.h"
#include "app/module/announcement/doors.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::NoticeInfo, LogicMsg_pb::NoticeInfoList;

namespace {

// Shows one notice at a time, with a row of tabs to choose from. The constructor fills the tabs
// first and then chooses notice 0, since choose() looks its tab up among them. A tab and its
// notice share one index, so tabs_ and info_list_ must keep the same order.
constexpr float above_scene = 150;  // a longer text needs the whole page

class AnnouncementNew final : public PopupLayer {
 public:
  explicit AnnouncementNew(const NoticeInfoList& notices)
      : PopupLayer("announcement/AnnouncementNew", {.mask_closable = true, .pop_layer = pop_group::news}), info_list_(notices) {
    setName("AnnouncementNew");
    tabs_->fill(size_t(notices.list_size()), [this](Node& tab, size_t i) {
      tab.onTouch([this, i](Node&, const Touch& touch) {
        if (touch.phase == Touch::ended) choose(i);
      });
      name(i, tab, false);
    });
    if (notices.list_size()) choose(0);
    helper::action::panelComeIn(*main_node);
  }

 private:
  void name(size_t at, Node& tab, bool chosen) {
    setRich(*tab.child<Label>("name"), (chosen ? "<gb>" : "<bb>") + info_list_.list(int(at)).b_title());
    dynamic_cast<Button&>(tab).setPressed(chosen);
  }
  void choose(size_t at) {
    // A second tap on the open tab changes nothing.
    if (at == chosen_) return;
    const auto& tabs = tabs_->items();
    if (chosen_ < tabs.size()) name(chosen_, *tabs[chosen_], false);
    chosen_ = at;
    name(at, *tabs.at(at), true);
    const NoticeInfo& notice = info_list_.list(int(at));
    setRich(*main_node->child<Label>("window/title"), "<gb>" + notice.title());
    auto& text = dynamic_cast<Label&>(*main_node->child<List>("window/body")->items().at(0));
    setRich(text, "<gb>" + notice.content());
    // Measured after the new text is set, as the height decides whether the scene has room: 149
    // shows it, 150 hides it.
    main_node->child("window/scene")->setVisible(text.laid().size.h < above_scene);
  }

  // A copy of its own, because taps read it long after the constructor has returned.
  NoticeInfoList info_list_;
  Ref<List> tabs_ = main_node->child<List>("window/tabs");
  // SIZE_MAX means that nothing is chosen yet: choose(0) then differs from it, and no old tab is
  // reset.
  size_t chosen_ = SIZE_MAX;
};

}  // namespace

WINDOW(doors::notices, AnnouncementNew);
