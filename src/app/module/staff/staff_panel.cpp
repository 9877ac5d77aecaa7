// What one of the staff can be given to do. While his studio is busy, the panel stops that, or gives what its game waits for.
#include "app/app.h"
#include "app/component/low_panel.h"
#include "app/component/rich_text.h"
#include "app/component/tone.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_random_event.h"
#include "app/csv/tables/item.h"
#include "app/global/comm.h"
#include "app/global/develop.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/global/sale.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/component.h"
#include "app/module/staff/doors.h"
#include "app/net/commands/develop.h"
#include "app/net/commands/unopened.h"
#include "app/system/node_ext.h"

using namespace stage;
using LogicMsg_pb::EmployeeInfo;

namespace {

// The constructor picks one of three layers by the state of the employee's studio: give what the
// game needs, stop the game or sale under way, or choose new work. Buttons wired through on() act
// and then remove the panel; the three that lead to a choice of work leave it standing.
class StaffPanel final : public LowPanel {
 public:
  explicit StaffPanel(int64_t employee) : LowPanel("staff/StaffPanel") {
    const auto& who = global->employee.getEmployee(employee);
    if (!who) {
      // Removal waits until the constructor is through, instead of taking the panel away while it
      // is still being built.
      after(0, [this] { remove(); });
      return;
    }
    // An employee without a studio is treated as one of the first: company number 0 becomes 1.
    const int studio = std::max(1, who->company_no());
    const auto& game = global->develop.getDevelop(studio);
    const auto& sale = saleOf(studio);
    // The order matters. A game that waits for something comes before one that merely runs, so its
    // need is shown and not the button that stops it; a sale counts only if no game is in the way.
    // Without a game the need is 0, and neither game branch is taken.
    if (const int need = game ? DevelopManager::needOf(*game) : 0)
      initMisson(*who, *csv::employee_random_event(need), game->id());
    else if (game && isOn(*game))
      initCancel("zhongzhikaifa", "STUDIO_CANCEL_YANFA", "STUDIO_CANCEL_BTN", game->custom_name(), [id = game->id()] { ask<DEVELOP_CANCEL>(id); });
    else if (sale)
      initCancel("zhongzhixiaoshou", "STUDIO_CANCEL_SALE", "STUDIO_CANCEL_SALE_BTN", sale->custom_name(), [id = sale->id()] { ask<SALE_CANCEL>(id); });
    else
      initBase(*who, studio);
  }

 private:
  void onPopClose() override {
    app.net.send<DEVELOP_LIST>();
    remove();
  }

  // Serves games and sales alike. Work that ends at exactly the present server time is already
  // over.
  static bool isOn(const auto& work) { return work.end_time() > global->comm.server_time; }
  static const Record<LogicMsg_pb::SaleInfo>& saleOf(int studio) {
    for (const auto& sale : global->sale.getSaleList())
      if (sale->company_no() == studio && !sale->is_collected() && isOn(*sale)) return sale;
    // The function returns a reference, so finding nothing needs an empty record to refer to; the
    // caller tests for it.
    return noRecord<LogicMsg_pb::SaleInfo>();
  }
  template <GameCmd command>
  static void ask(int64_t id) {
    // The commands used here differ only in their type: each takes a single id.
    app.net.send<command>([=](auto& request) { request.set_id(id); });
  }

  Ref<Node> show(const char* layer) {
    const auto shown = main_node->child(layer);
    shown->setVisible(true);
    return shown;
  }
  void on(Node& button, std::function<void()> press) {
    // press runs before remove(), so the command is out before the panel goes.
    button.onTouch(app.commClickHandler([this, press = std::move(press)] {
      press();
      remove();
    }));
  }

  void initBase(const EmployeeInfo& who, int studio) {
    const auto layer = show("layer_base");
    const auto face = helper::component::createStaffItemIcon(who.id(), {.level = who.level()});
    // The icon becomes a child of "face", so it is placed by that node's centre.
    face->setPosition(layer->child("face")->centre());
    layer->child("face")->add(face);
    // The handler outlives this call, so it copies the id instead of keeping the reference to the
    // employee. The name is a view, which stays valid because the callers below pass literals.
    const auto leads = [&](std::string_view name, StaffWork work) {
      layer->child(name)->onTouch(app.commClickHandler([=, this, id = who.id()] {
        changeButton(name);
        doors::staffChoice(id, work, studio);
      }));
    };
    leads("btn_yunying", StaffWork::sale);
    leads("btn_youxi", StaffWork::game);
    leads("btn_yinqing", StaffWork::engine);
    // The card is opened for him alone, at the training tab.
    on(*layer->child("btn_peiyang"), [id = who.id()] { doors::staffCard({.staff = {id}, .shown = id, .tab = StaffCards::training}); });
  }

  void changeButton(std::string_view pressed) {
    // All three are set each time, so the one pressed before falls back to "calm".
    for (const std::string name : {"btn_yunying", "btn_youxi", "btn_yinqing"})
      setTone(*main_node->child<Button>("layer_base/" + name), name == pressed ? "price" : "calm");
  }

  // One tap is enough: nobody asks again.
  void initCancel(const char* sign, const char* what, const char* caption, const std::string& game, std::function<void()> stop) {
    const auto layer = show("layer_cancel");
    helper::action::scalePop(*helper::armature::createHalf(sign, *layer->child("panel_anim"), 1));
    // what is itself a text key: it is translated first, then put into the title as the name.
    layer->child<Label>("font")->setText(LANG("STUDIO_CANCEL_TITLE", {{"name", LANG(what)}}));
    helper::action::scalePop(*layer->child("font"));
    layer->child<Label>("name")->setText(game);
    const auto button = layer->child<Button>("btn_cancel");
    button->setTitle(LANG(caption));
    helper::component::addAnimation(*button, "light_red");
    on(*button, std::move(stop));
  }

  void initMisson(const EmployeeInfo& who, const csv::EmployeeRandomEvent& wish, int64_t game) {
    const auto layer = show("layer_misson");
    const auto item = csv::item(wish.need_item);
    const int64_t held = global->item.getItemNum(wish.need_item);
    // Having exactly the count is enough. With 3 of 5 the text shows 3/5 with tag "r", with 5 of 5
    // it shows 5/5 with tag "g".
    const bool enough = held >= wish.item_count;
    helper::armature::createHalf(csv::employee(EmployeeManager::kindOf(who.employee_id()))->ui_action, *layer->child("half"));
    setRich(*layer->child<Label>("dialog/text"), "<bb>" + std::string(wish.doc));
    helper::component::showItem(*layer->child<Sprite>("icon"), wish.need_item);
    layer->child<Label>("content")->setText(item->name);
    setRich(*layer->child<Label>("num"),
            LANG("DEVELOP_NEED_FOOD2", {{"tag", enough ? "g" : "r"}, {"num", std::to_string(held) + "/" + std::to_string(wish.item_count)}}));
    const auto give = layer->child("btn_give");
    if (enough)
      helper::component::addAnimation(*give, "light_comm");
    else
      grays(*give, true, false);
    // What goes out is the id of the game, not of the employee or the item.
    on(*give, [game] { ask<DEVELOP_GIVE_NEED>(game); });
  }
};
WINDOW(doors::staffPanel, StaffPanel);

}  // namespace
