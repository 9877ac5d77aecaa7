// The older trading house: goods by one type and one quality, each from a list that folds out. Nothing in the game leads here.
#include <algorithm>
#include <array>

#include "app/component/drop_down.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/csv/tables/item.h"
#include "app/module/tradingbanknew/trading_house.h"

using namespace stage;

namespace {

constexpr Door<> here{"app.module.tradingbank.TradingBankMain"};
constexpr size_t whatever = 5;  // the last of the six options; of the types, the one before it is all others
constexpr std::array types{13, 4, 7, 8};

class TradingBankMain final : public TradingHouse {
 public:
  TradingBankMain() : TradingHouse("tradingbank/TradingBank", here.back()) {
    slides_ = 0.5f;
    choose("type", "TRADINGBANK_TYPE_", type_);
    choose("quality", "TRADINGBANK_QUALITY_", quality_);
  }

 private:
  void choose(const char* button, const char* captions, size_t& chosen) {
    std::vector<std::string> options;
    for (int option = 1; option <= int(whatever); ++option) options.push_back(LANG(captions, option));
    options.push_back(LANG("TRADINGBANK_ALL"));
    dropDown(*filters_->child(button), options, chosen, [&chosen](size_t option) {
      chosen = option;
      refresh();
    });
  }
  bool fits(const csv::Item& item) const override {
    const auto type = size_t(std::ranges::find(types, item.item_type) - types.begin());
    return (type_ == whatever || type_ == type) && (quality_ == whatever || int64_t(quality_) * 10 == item.quality);
  }
  void unlock(int fee) override {
    spend({{ITEM_POINT, fee}}, [] { app.net.send<MARKET_GIRD_UNLOCK>(); }, {.leave = [this] { removePopSelf(); }, .lack = {.back = here.back()}});
  }

  size_t type_ = whatever, quality_ = whatever;
};

WINDOW(here, TradingBankMain);

}  // namespace
