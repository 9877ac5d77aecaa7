/*
 * Holds the table of the hubs' buttons and the two questions whether one is shut or may open. A
 * row is constant data, and its window is a plain function that yields the way there, with
 * arguments fixed in the table or read from the player when it is called. closed() compares the
 * company's level and fame itself, whereas opens() leaves that to the helpers.
 */
#include "app/component/hub_buttons.h"

#include "app/component/hub_doors.h"
#include "app/config/ids.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/go_to.h"

namespace {

using enum HubButton::Place;
using enum RedTypes;

// The door and its arguments are template parameters, so each use is a function without state that
// fits the pointer in HubButton. to<doors::missions, false> calls doors::missions.back(false);
// where the player came from is dropped.
template <const auto& door, auto... told>
Back to(const Back&) {
  return door.back(told...);
}
// A window that opens again whoever has sent the player there.
template <const auto& door>
Back toAndFro(const Back& from) {
  return door.back(from);
}
// The event's id is read at the call, not when the table is made, because it belongs to the
// player. That needs global to be set by then.
Back toNews(const Back&) { return doors::powerCut.back(global->player.flag_event_id()); }
Back toQuestions(const Back&) { return doors::questions.back(global->player.flag_ask_id()); }

// Values go by position, so a row with a dot but no feature has to write 0 in between. Places can
// be combined: img_friend has both drawer and visit_left, so its path starts with panel_more_btn/
// and onHub() is true as well.
constexpr HubButton buttons[] = {
    {"img_rank", top, "#ui/cup", "MAIN_IMG_RANK", to<doors::rankings>, feature::ranking},
    {"img_market", top, "#ui/chart", "MAIN_IMG_MARKET", {}, feature::market, Market},
    {"img_cdk", top, "#ui/ticket", "MAIN_IMG_CDK", toAndFro<doors::giftCode>},
    {"img_match", top, "#ui/crown", "MAIN_IMG_MATCH", to<doors::gameMatch>, feature::match},
    {"img_investors", top, "#ui/swords", "MAIN_IMG_INVESTORS", to<doors::investorMatch>, feature::investors, Investor},

    {"img_activity", left_lying, "#ui/day", "MAIN_IMG_ACTIVITY", toAndFro<doors::calendar>},
    {"img_sign", left_lying | left_standing, "#ui/gift", "MAIN_IMG_SIGNS", to<doors::welfare>, 0, Welfare},
    {"img_mission", left_lying | left_standing, "#ui/tasks", "MAIN_IMG_MISSION", to<doors::missions, false>, 0, Mission, false},
    {"img_chat", left_lying, "#ui/pc", "MAIN_IMG_TEST"},  // for developers
    {"img_left", left_standing, "#main/img_left", "MAIN_IMG_LEFT", to<doors::moreButtons>, 0, Left, false},
    {"img_event", left_standing, "#ui/horn", "MAIN_IMG_NEWS", toNews},

    {"img_staff", drawer, "#main/staff", "MAIN_IMG_STAFF", to<doors::staffList, 0>, 0, Employee, false},
    {"img_zhuji", drawer, "#ui/stick", "MAIN_IMG_ZHUJI", to<doors::workshop>, feature::consoles},
    {"img_store", drawer, "#ui/bag", "MAIN_IMG_STORE", to<doors::bag>, 0, Store, false},
    {"img_box", drawer, "#ui/box", "MAIN_IMG_BOX", to<doors::boxes>, 0, Box, false},
    {"img_achieve", drawer, "#ui/medal", "MAIN_IMG_ACHIEVE", to<doors::awards>, 0, Achieve},
    {"img_friend", drawer | visit_left, "#ui/hands", "MAIN_IMG_FRIEND", to<doors::friends, 0>, 0, Friend, false},
    {"img_mail", drawer, "#ui/mail", "MAIN_IMG_MAIL", toAndFro<doors::mail>, 0, Mail},
    {"img_set", drawer, "#ui/gear", "MAIN_IMG_SET_1", toAndFro<doors::settings>},

    {"img_more", menu, "#main/img_more_show", "MAIN_IMG_MORE", {}, 0, Menu},
    {"img_sale", above_menu, "#ui/sack", "MAIN_IMG_SALE", to<doors::saleLayer>, feature::selling, Sale},
    {"img_zone", map, "#ui/town", "MAIN_IMG_ZONE", {}, 0, Zone},
    {"img_back", visit_right, "#ui/town", "MAIN_IMG_BACK"},
    {"img_task", right, "", ""},
    {"img_email_open", right, "#main/invitation", "MAIN_IMG_EMAIL_OPEN", to<doors::invitation>},
    {"img_open", next, "", "", to<doors::openSoon>},
    {"img_question", asks, "#ui/bulb", "MAIN_IMG_QUESTION", toQuestions},
};

}  // namespace

// The table lives as long as the program, so the span may be kept.
std::span<const HubButton> hubButtons() { return buttons; }

bool closed(const HubButton& button) {
  // A button without a feature is never closed, and global is not touched for it.
  if (!button.feature) return false;
  const auto needs = csv::system_unlock(button.feature);
  const auto& company = global->player;
  // Falling short in one thing is enough: if lv were 5 and prestige 100, a company at level 6 with
  // fame 80 would still find it closed. The market needs a place besides.
  return company.level() < needs->lv || company.fame() < needs->prestige || (button.name == "img_market" && !helper::logic::hasPlace());
}

bool opens(const HubButton& button) {
  using namespace helper::logic;
  // Level is asked before fame, and fame only if the level suffices, so at most one of the two
  // helpers refuses. The market has its own check after both.
  if (button.feature && !(levelOpens(button.feature) && fameOpens(button.feature))) return false;
  return button.name != "img_market" || marketOpens();
}
