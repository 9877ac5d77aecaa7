// The trading house of the district: goods by what they are, and by any of the five qualities.
#include "app/component/filter.h"
#include "app/component/tabs.h"
#include "app/config/lang.h"
#include "app/csv/tables/item.h"
#include "app/module/tradingbanknew/market.h"
#include "app/module/tradingbanknew/trading_house.h"

using namespace stage;

namespace {

// The filters live in kind_ and qualities_. A change to either asks the server for the list again,
// and the base class puts the answer through fits.
class TradingBankMain final : public TradingHouse {
 public:
  TradingBankMain() : TradingHouse("tradingbanknew/TradingBankNew", doors::tradingBankMain.back()) { tabs_.select(1); }

 private:
  bool fits(const csv::Item& item) const override { return market::fits(item, kind_, qualities_); }
  void unlock(int fee) override { doors::unlockShelf(fee); }

  // Each kind begins with all qualities.
  void chooseKind(int chosen) {
    kind_ = market::Kind(chosen);
    for (int tab = 1; tab <= tabs_.count(); ++tab) tabs_[tab]->run(moveTo({tabs_[tab]->position().x, tab == chosen ? 427.5f : 420.5f}, 0.05f));
    std::vector<std::string> captions{LANG("TRADINGBANK_ALL")};
    for (int quality = 1; quality <= 5; ++quality) captions.push_back(LANG("TRADINGBANK_QUALITY_", quality));
    // Only the first slot, all qualities, is on: ticks from the tab before do not carry over.
    qualities_ = {true};
    filterOrAll(*filters_->child("check_panel"), captions, [this](const Ticks& on) {
      qualities_ = on;
      refresh();
    });
    // Off the stage nothing is asked here; askServer sends the same request.
    if (onStage()) refresh();
  }

  market::Kind kind_ = market::Kind::all;
  Ticks qualities_;
  // Declared after kind_ and qualities_, because its callback writes to both.
  Tabs tabs_{*filters_, [this](int tab) { chooseKind(tab); }, "tab"};
};

WINDOW(doors::tradingBankMain, TradingBankMain);

}  // namespace
