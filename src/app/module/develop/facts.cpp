/*
 * Writes into a window what one console is and does, either as an offer with licence time, price
 * and number left, or with its counts of uses and licences. showFacts fills the rows and the four
 * fixed effects, then gathers the bonus line and whatever extrasOf returns into three lines at the
 * end. The count from bonuses steers both: it decides whether there is a bonus line, and how much
 * room extrasOf has beside it.
 */
#include "app/module/develop/facts.h"

#include <algorithm>

#include "app/comm/abilities.h"
#include "app/comm/markup.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/helper/logic.h"
#include "app/helper/mystring.h"
#include "app/module/develop/console.h"

using namespace stage;
using LogicMsg_pb::ConsoleInfo;

namespace {

// Serves twice: bonusOf shows no more than this, and a console with this many gets no extras.
constexpr int most_bonuses = 4;

int64_t bonuses(const ConsoleInfo& console) {
  return std::ranges::count_if(abilities(console.attrs()), [](float value) { return value > 0; });
}

// Rounded up, so that nothing ever takes less than it says.
std::string timeOf(int64_t seconds) {
  // Exactly 3600 seconds still read as 60 minutes, while 3601 become 2 hours.
  const bool hours = seconds > 3600;
  const int64_t unit = hours ? 3600 : 60;
  return std::to_string((seconds + unit - 1) / unit) + LANG(hours ? "DEVELOP_MARKET_MY_HOURS" : "DEVELOP_MARKET_MY_MIN");
}

}  // namespace

std::vector<std::string> extrasOf(const ConsoleInfo& console) {
  const int faster = console.time_add_ex(), more = console.sale_add_ex();
  const std::string time = LANG("DEVELOP_MARKET_MY_YAN_TIME", {{"num1", signedNumber(faster)}});
  const std::string sale = LANG("DEVELOP_MARKET_MY_SALE_ADD", {{"num1", signedNumber(more)}});
  const int64_t count = bonuses(console);
  if (count >= most_bonuses) return {};
  // A console with neither bonuses nor a change in time still gets one line, even if that is a
  // sale of "+0".
  if (!count && !faster) return {sale};
  // Without bonuses the time is shown whatever its sign, and the sale joins it only if both are
  // above 0: 5 and -3 give the time alone.
  if (!count) return more > 0 && faster > 0 ? std::vector{time, sale} : std::vector{time};
  // With one to three bonuses, a time above 0 brings the sale along whatever that is; otherwise
  // the sale must be above 0 itself, so 0 and 0 give nothing.
  if (faster > 0) return {time, sale};
  return more > 0 ? std::vector{sale} : std::vector<std::string>{};
}

void showFacts(Node& window, const ConsoleInfo& console, Seen as) {
  const bool offered = as == Seen::offered;
  const auto text = [&](const std::string& name, const std::string& words) { setRich(*window.child<Label>(name), words); };
  const auto row = [&](int number, std::string_view title, const std::string& value) {
    text("row_" + std::to_string(number) + "/title", LANG(title));
    text("row_" + std::to_string(number) + "/value", value);
  };
  text("name", "<bb>" + withoutTags(console.name()));
  showConsole(*window.child("console"), console.type(), console.quality());
  row(1, "DEVELOP_MARKET_MY_USE_LV", "<r>" + LANG("DEVELOP_MARKET_MY_COMPANY") + "Lv" + std::to_string(console.use_lv()));
  if (offered) {
    row(2, "DEVELOP_MARKET_DAN_SQ_TIME", "<r>" + std::to_string(console.auth_hour()) + LANG("DEVELOP_MARKET_MY_HOURS"));
    row(3, "DEVELOP_MARKET_MY_DANJIA", "<bb><*1>" + helper::mystring::grouped(console.auth_price()));
    row(4, "DEVELOP_MARKET_MY_SY_NUM", "<r>" + std::to_string(console.left_times()));
  } else {
    row(2, "DEVELOPING_DES2", fmt::format("<r>{}/{}", console.use_times(), console.use_times_max()));
    row(3, "DEVELOP_HELP_TIME", fmt::format("<bb>{}/{}", console.auth_times(), console.auth_times_max()));
  }
  // Row 4 is filled only for an offer, so it is hidden otherwise.
  window.child("row_4")->setVisible(offered);

  // An offer shows energy with its sign: 5 reads "+5" there and "5" elsewhere.
  text("effects/txt_1",
       "<bb>" + LANG("DEVELOP_MARKET_MY_ENERGY0NE", {{"num1", offered ? signedNumber(console.energy_cost()) : std::to_string(console.energy_cost())}}));
  text("effects/txt_2", "<bb>" + LANG("DEVELOP_MARKET_MY_YAN_CB", {{"num1", signedNumber(console.dev_cost_add())}}));
  text("effects/txt_3",
       "<bb>" + LANG("DEVELOP_MARKET_MY_YAN_JC_TIME", {{"num1", offered ? helper::logic::getTimeString(console.dev_time()) : timeOf(console.dev_time())}}));
  text("effects/txt_4", "<bb>" + LANG("DEVELOP_MARKET_MY_SALE_SY", {{"num1", signedNumber(console.sale_add())}}));

  // What there is moves up.
  std::vector<std::string> more;
  if (bonuses(console)) more.push_back(LANG("DEVELOP_MARKET_MY_ATTR_ADD") + "  " + bonusOf(console.attrs(), most_bonuses));
  for (const auto& extra : extrasOf(console)) more.push_back(extra);
  // One bonus line and at most two extras never exceed three, so this only adds empty strings,
  // which clear the labels that are left over.
  more.resize(3);
  for (size_t i = 0; i < more.size(); ++i) text("effects/more_" + std::to_string(i + 1), "<bb>" + more[i]);
}
