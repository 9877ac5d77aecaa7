// The investors reward the company's place in their contest.
#include "app/component/settlement.h"
#include "app/config/lang.h"
#include "app/module/investors/doors.h"

namespace {

class InvestorRewardLayer final : public Settlement {
 public:
  // Settlement gets everything at construction, and this class keeps nothing of its own. The index
  // goes into the first text as its num, so 7 is shown as 7, while the second text takes no value.
  explicit InvestorRewardLayer(const LogicMsg_pb::CommCountNotifyInfo& settled)
      : Settlement({.name = "InvestorRewardLayer",
                    .title = LANG("INVESTORS_MATCH_TITLE"),
                    .first = LANG("INVESTORS_MATCH_REWARDTIP1", {{"num", settled.index()}}),
                    .second = LANG("INVESTORS_MATCH_REWARDTIP2"),
                    .rewards = settled.rewards(),
                    .pop_layer = 2}) {}
};

}  // namespace

WINDOW(doors::investorReward, InvestorRewardLayer);
