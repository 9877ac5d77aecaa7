// The ways that begin below the windows: in the model, in lists of ways, at the buttons of the hubs. Those that only a button leads
// to lie in component/hub_doors.h, the others beside the feature's windows, in a doors.h of its own. A door that takes a Back is
// told who opens again when its window closes.
#pragma once

#include <functional>
#include <string>

#include "app/system/popup_layer.h"

namespace base {
class Int32ID;
}
namespace config_msg {
class MissionRewardList;
}
namespace logic_msg {
class InterestEventNotify;
class NoticeInfoList;
class RankChangNotify;
class SalaryPayNofity;
class StallInfo;
}  // namespace logic_msg

namespace doors {

// ---- The company ----
inline constexpr Door<> levelUp{"app.module.alert.CompnyLv"};
inline constexpr Door<> mainBuildLayer{"app.module.main.MainBuildLayer"};  // the second zone is for sale
inline constexpr Door<> papaLetter{"app.module.npc.NpcDialog"};            // brings one of the chairman's missions
inline constexpr Door<logic_msg::SalaryPayNofity> salary{"app.module.main.PaySalary"};
inline constexpr Door<logic_msg::InterestEventNotify> event{"app.module.event.EventSure"};
inline constexpr Door<logic_msg::StallInfo> booth{"app.module.booth.BoothLayer"};  // somebody sets out to sell things
inline constexpr Door<logic_msg::NoticeInfoList> notices{"app.module.Announcement.AnnouncementNew"};
inline constexpr Door<Back> settings{"app.module.set.SetMain"};
inline constexpr Door<Back> mail{"app.module.mail.MailMain"};

// ---- Work ----
inline constexpr Door<int> staffList{"app.module.staff.StaffList"};         // a studio, to give them its desks; 0: to look at them
inline constexpr Door<int, bool> newCard{"app.module.restaurant.CardGet"};  // a kind of employee; true: he is here, and this is a piece of his card
inline constexpr Door<> saleLayer{"app.module.studio.SaleLayer"};           // the games on sale
inline constexpr Door<> workshop{"app.module.develop.DevelopMainLayer"};    // consoles
inline constexpr Door<bool> missions{"app.module.task.Task"};               // true: those of the day
inline constexpr Door<> awards{"app.module.achieve.AchieveWall"};

// ---- Things ----
inline constexpr Door<> bag{"app.module.store.StoreLayout"};
// One of its shelves, who opens again, its group, and the shelf that is asked for first: 0 is as usual.
inline constexpr Door<int, Back, int, int> shop{"app.module.shop.ShopList"};

// ---- Gifts ----
inline constexpr Door<> boxes{"app.module.box.BoxList"};
inline constexpr Door<> welfare{"app.module.welfare.Welfare"};
inline constexpr Door<config_msg::MissionRewardList, std::string, std::string> rewards{"app.module.outline.CommRewardLayer"};

// ---- Other players ----
inline constexpr Door<int> friends{"app.module.friend.Friend"};  // anything but 0: begins with new faces
inline constexpr Door<> rankings{"app.module.rank.AllRankLayer"};
inline constexpr Door<> market{"app.module.rank.MarketRankLayer"};
inline constexpr Door<base::Int32ID> leagueZone{"app.module.rank.RankUp"};  // among those who will move up, or down
inline constexpr Door<logic_msg::RankChangNotify> leagueResult{"app.module.rank.RankLayer"};
inline constexpr Door<> gameMatch{"app.module.match.GameMatch"};
inline constexpr Door<> investorMatch{"app.module.investors.InvestorMatch"};
inline constexpr Door<> investorShop{"app.module.investors.InvestorShop"};
inline constexpr Door<> worldMission{"app.module.worldmission.WorldMission"};
inline constexpr Door<> worldShop{"app.module.worldmission.WorldShop"};

// Nothing in the game leads here:
inline constexpr Door<bool> noticeList{"app.module.main.NoticeLayer"};                // true: nobody has asked for it, so it says nothing if there are none
inline constexpr Door<std::function<void()>> buyCoins{"app.module.main.AddCoin"};     // hears when it has closed
inline constexpr Door<std::function<void()>> buyCoffee{"app.module.main.AddEnergy"};  // the same

}  // namespace doors
