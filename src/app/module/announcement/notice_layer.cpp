// All notices, asked for anew: their titles as buttons beside the text.
#include "app/app.h"
#include "app/component/rank_button_list.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/config/pop_group.h"
#include "app/global/doors.h"
#include "app/helper/action.h"
#include "app/helper/pop.h"
#include "app/module/announcement/doors.h"
#include "app/module/profile/doors.h"
#include "app/net/commands/announcement.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

// Two ways to read the notices. NoticeLayer asks the server itself and stays invisible until the
// list is there; then show() makes a button for each title and read() puts the chosen notice
// beside them. Announcement is handed its list when it opens and asks for nothing.
class NoticeLayer final : public PopupLayer {
 public:
  explicit NoticeLayer(bool is_auto_pop) : PopupLayer("announcement/NoticeLayer", {.mask_closable = true}) {
    setName("NoticeLayer");
    if (!is_auto_pop) back = doors::profile.back();  // where its button is
    main_node->setVisible(false);
    titles_->setMargin(20);
    menu_->add(titles_);
    stand();
    listen<NOTICE_INFO_LIST>([this, is_auto_pop](const NoticeInfoList& notices) { show(notices, is_auto_pop); }, [this] { removePopSelf(); });
  }

 private:
  // Being invisible doubles as the sign that no list has been shown. Once one is, a further call
  // sends nothing, so show() doesn't add the same buttons again.
  void askServer() override {
    if (!main_node->visible()) app.net.send<NOTICE_INFO_LIST>();
  }
  void layoutRevise() override { stand(); }
  // Run at the start and again whenever the layout is revised, since columns, size and position
  // all follow from the view and the menu.
  void stand() {
    titles_->setColumns(view().lying() ? 1 : 2);
    titles_->setSize(menu_->size());
    titles_->setPosition(menu_->centre());
  }

  void show(const NoticeInfoList& notices, bool is_auto_pop) {
    if (notices.list().empty()) {
      // A player who opened the window himself is told why it closes; one who didn't ask for it
      // sees nothing.
      if (!is_auto_pop) helper::pop::message(LANG("NO_NOTICE_NOW"));
      return removePopSelf();
    }
    main_node->setVisible(true);
    helper::action::panelComeIn(*main_node);
    // The notice travels with its button as data, and the callback of titles_ reads it from there.
    for (const auto& notice : notices.list()) titles_->addButton(notice.b_title(), notice);
    read(notices.list(0));
    titles_->selectButton(1, true);
  }
  void read(const NoticeInfo& notice) {
    setRich(*window_->child<Label>("label_title"), notice.title());
    const auto list = window_->child<List>("listview_content");
    // The last notice has to go first, as the text is appended as a new item each time.
    list->removeItems();
    const auto text = make<RichText>(notice.content(), RichLook{.font = 22, .color = COLOR_INK, .width = list->size().w - 16});
    list->append(text);
    // In a list 600 high the reader shows beside texts lower than 200.
    window_->child("reader")->setVisible(text->size().h < list->size().h / 3);  // where he has room
  }

  Ref<Node> window_ = main_node->child("window"), menu_ = window_->child("listview_menu");
  Ref<RankButtonManager> titles_ = make<RankButtonManager>([this](Node& button) { read(button.data<NoticeInfo>()); }, 22.f);
};

// The same notices one below the other.
class Announcement final : public PopupLayer {
 public:
  // Each notice becomes two items in the list: a title row made by the list itself, then a rich
  // text a little narrower than the list.
  explicit Announcement(const NoticeInfoList& notices) : PopupLayer("announcement/Announcement", {.mask_closable = true, .pop_layer = pop_group::news}) {
    const auto list = window_->child<List>("list");
    for (const auto& notice : notices.list()) {
      setRich(*list->append()->child<Label>("event_name"), notice.title());
      list->append(make<RichText>(notice.content(), RichLook{.font = 25, .color = COLOR_INK, .line = 30, .width = list->size().w - 20}));
    }
    window_->child("btn_sure")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    helper::action::panelComeIn(*main_node);
  }

 private:
  Ref<Node> window_ = main_node->child("img_bg");
};

}  // namespace

WINDOW(doors::noticeList, NoticeLayer);
WINDOW(doors::announcement, Announcement);
