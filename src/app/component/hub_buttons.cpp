#include "app/component/hub_buttons.h"

#include "app/config/ids.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/player.h"

namespace {

using enum HubButton::Place;
using enum RedTypes;

Args news() { return {global->player.flag_event_id()}; }
Args question() { return {global->player.flag_ask_id()}; }

constexpr HubButton buttons[] = {
    {"img_rank", top | more, "#ui/cup", "MAIN_IMG_RANK", doors::rankings.path, feature::ranking},
    {"img_market", top | more, "#ui/chart", "MAIN_IMG_MARKET", "", feature::market, Market},
    {"img_cdk", top | more, "#ui/ticket", "MAIN_IMG_CDK", "app.module.main.CDKRewardLayer"},
    {"img_match", top | more, "#ui/crown", "MAIN_IMG_MATCH", doors::gameMatch.path, feature::match},
    {"img_investors", top | more, "#ui/swords", "MAIN_IMG_INVESTORS", doors::investorMatch.path, feature::investors, Investor},

    {"img_activity", left_lying | more, "#ui/day", "MAIN_IMG_ACTIVITY", "app.module.calendar.Calendar"},
    {"img_sign", left_lying | left_standing, "#ui/gift", "MAIN_IMG_SIGNS", doors::welfare.path, 0, Welfare},
    {"img_mission", left_lying | left_standing, "#ui/tasks", "MAIN_IMG_MISSION", "app.module.task.Task", 0, Mission, false},
    {"img_chat", left_lying | more, "#ui/horn", "MAIN_IMG_TALK"},
    {"img_left", left_standing, "#main/img_left", "MAIN_IMG_LEFT", "app.module.main.BtnLayer", 0, Left, false},
    {"img_event", left_standing, "#ui/horn", "MAIN_IMG_NEWS", "app.module.company.CompanyCutOff", 0, {}, true, news},

    // The staff's before the menu's, whose dot looks at it.
    {"img_staff", drawer, "#main/staff", "MAIN_IMG_STAFF", doors::staffList.path, 0, Employee, false},
    {"img_zhuji", drawer, "#ui/stick", "MAIN_IMG_ZHUJI", doors::workshop.path, feature::consoles},
    {"img_store", drawer, "#ui/bag", "MAIN_IMG_STORE", "app.module.store.StoreLayout", 0, Store, false},
    {"img_box", drawer, "#ui/box", "MAIN_IMG_BOX", doors::boxes.path, 0, Box, false},
    {"img_achieve", drawer | more, "#ui/medal", "MAIN_IMG_ACHIEVE", "app.module.achieve.AchieveWall", 0, Achieve},
    {"img_friend", drawer | visit_left, "#ui/hands", "MAIN_IMG_FRIEND", doors::friends.path, 0, Friend, false},
    {"img_mail", drawer | more, "#ui/mail", "MAIN_IMG_MAIL", "app.module.mail.MailMain", 0, Mail},
    {"img_set", drawer | more, "#ui/gear", "MAIN_IMG_SET_1", "app.module.set.SetMain"},

    {"img_more", menu, "#main/img_more_show", "MAIN_IMG_MORE", "", 0, Menu},
    {"img_sale", above_menu, "#ui/sack", "MAIN_IMG_SALE", doors::saleLayer.path, feature::selling, Sale},
    {"img_zone", map, "#ui/town", "MAIN_IMG_ZONE", "", 0, Zone},
    {"img_back", visit_right, "#ui/town", "MAIN_IMG_BACK"},
    {"img_task", right, "", ""},
    {"img_email_open", right, "#main/invitation", "MAIN_IMG_EMAIL_OPEN", "app.module.emailopen.EmailOpen"},
    {"img_open", next, "", "", "app.module.main.OpenSoon"},
    {"img_question", asks, "#ui/bulb", "MAIN_IMG_QUESTION", "app.module.main.Question", 0, {}, true, question},
};

}  // namespace

std::span<const HubButton> hubButtons() { return buttons; }
