// The small windows that ask.
#include "app/app.h"
#include "app/config/lang.h"
#include "app/helper/pop.h"
#include "gallery/gallery.h"
#include "proto/config.pb.h"
#include "stage/layout.h"

using namespace stage;
namespace pop = helper::pop;

PAGE("dialogs", [](Node& page) {
  const auto layout = loadLayout("gallery/dialogs", page);
  const auto tap = [&](const char* name, auto what) { gallery::onTap(*layout->child(name), what); };
  tap("btn_note", [] { pop::alert({.title = "服务器正在休息，半小时后再来。 The server takes a nap. Come back in half an hour."}); });
  tap("btn_ask", [] {
    pop::alert({.title = "新版本 News",
                .subtitle = "有新内容！ There is more to play!",
                .text = "新增十二种题材，城区也变大了。 Twelve new subjects and a bigger district wait for you.",
                .first = {"去看看 Get it", [] { pop::message("<g>好！ Here we go!"); }},
                .second = {"以后再说 Later"}});
  });
  tap("btn_chain", [] {
    pop::alert({.title = "第一个问题 The first question",
                .first = {"继续 Next", [] { pop::alert({.title = "第二个问题 The second question"}); }},
                .second = {LANG("CANCEL")}});
  });
  tap("btn_exit", [] { app.exitAlert(); });
  tap("btn_spend", [] {
    pop::goldconfirm(
        {.title = "立即完成？ Finish now?", .text = "《魔法赛车手》立刻完成 Wizard Wheels is done at once<|><*2>20", .sure = "完成 Finish", .func = [] {
           pop::message("<g>做完了！ Done!");
         }});
  });
  tap("btn_rule", [] {
    pop::rule({.title = "规则 Rules",
               .content =
                   "每天中午和晚上各有一场比赛。<|>There is a match at noon and one in the evening.<|><|><r>迟到的不能参加。 Who comes late can't take part."});
  });
  tap("btn_ranks", [] {
    pop::rule(
        {.title = "奖励 Rewards", .content = "投资人每周给前几名送礼。 The investors reward the best of each week.", .table = Rule::arena, .scale_in = true});
  });
  tap("btn_type", [] {
    pop::input("给这条路线起个名字 Name this route", {.press = [](const std::string& typed) { pop::message("“" + typed + "”"); }}, {.caption = LANG("CANCEL")},
               "Route 7");
  });
  tap("btn_sure", [] { pop::sure("往上移一层？ Bring it one level up?", {.press = [] { pop::message("<g>好 Done"); }}, {.caption = LANG("CANCEL")}); });
  tap("btn_items", [] {
    config_msg::MissionRewardList rewards;
    for (const auto& [item, num] : {std::pair{1, 500}, {2, 5}, {22006, 1}, {1, 250}, {22001, 3}, {7, 8}, {22007, 1}}) {
      auto& reward = *rewards.add_list();
      reward.set_type_id(item);
      reward.set_num(num);
    }
    pop::item(rewards);
  });
  tap("btn_share", [] { pop::share(1, true); });
});
