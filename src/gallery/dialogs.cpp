// The small windows that ask.
#include "app/app.h"
#include "app/config/lang.h"
#include "app/helper/pop.h"
#include "gallery/gallery.h"
#include "proto/config.pb.h"

using namespace stage;
namespace pop = helper::pop;
using gallery::say;

// Ties each button to one kind of window from the pop helpers, with sample texts and handlers.
// Most answers come back as a short message, which shows that the handler ran.
PAGE("dialogs", [](Node& page) {
  const auto layout = gallery::lay(page, "dialogs");
  // The handler is taken as auto, so each lambda passes through with its own type. The node is
  // looked up at once, so every name needs its child in the layout.
  const auto tap = [&](const char* name, auto what) { gallery::onTap(*layout->child(name), what); };
  tap("btn_note", [] { pop::alert({.title = say("服务器正在午睡，半小时后再来。")}); });
  tap("btn_ask", [] {
    pop::alert({.title = say("新版本"),
                .subtitle = say("有新内容！"),
                .text = say("新增十二种题材，城区也变大了。"),
                .first = {say("去看看"), [] { pop::message(say("<g>出发！")); }},
                .second = {say("以后再说")}});
  });
  tap("btn_chain", [] {
    // The second window is opened from the first one's answer, so this also tries an alert raised
    // while another is being answered.
    pop::alert({.title = say("您吃了吗？"), .first = {say("吃了"), [] { pop::alert({.title = say("那要不要再来一份甜点？")}); }}, .second = {LANG("CANCEL")}});
  });
  tap("btn_exit", [] { app.exitAlert(); });
  tap("btn_spend", [] {
    pop::goldconfirm(
        {.title = say("立即完成？"), .text = say("《魔法赛车手》立刻完成<|><*2>20"), .sure = say("完成"), .func = [] { pop::message(say("<g>做完了！")); }});
  });
  tap("btn_rule", [] {
    pop::rule({.title = say("比赛规则"), .content = say("每天中午和晚上各有一场比赛。<|>每队三人，可以带一只宠物。<|><|><r>迟到的不能参加。<=>宠物除外。")});
  });
  tap("btn_ranks", [] { pop::rule({.title = say("每周奖励"), .content = say("投资人每周给前几名送礼。"), .table = Rule::arena, .scale_in = true}); });
  tap("btn_type", [] {
    // What was typed is put behind the tag and shown, so tags within it become part of the message
    // as well.
    pop::input(say("给这条路线起个名字"), {.press = [](const std::string& typed) { pop::message("<g>" + typed); }}, {.caption = LANG("CANCEL")},
               say("去食堂的近路"));
  });
  tap("btn_sure", [] { pop::sure(say("往上移一层？"), {.press = [] { pop::message(say("<g>做完了！")); }}, {.caption = LANG("CANCEL")}); });
  tap("btn_items", [] {
    config_msg::MissionRewardList rewards;
    // Item 1 comes twice, with 500 and 250, and goes in as two separate entries; nothing is summed
    // here.
    for (const auto& [item, num] : {std::pair{1, 500}, {2, 5}, {22006, 1}, {1, 250}, {22001, 3}, {7, 8}, {22007, 1}}) {
      auto& reward = *rewards.add_list();
      reward.set_type_id(item);
      reward.set_num(num);
    }
    pop::item(rewards);
  });
  tap("btn_share", [] { pop::share(1, true); });
});
