// What the gallery shows, in the order in which one page leads to the next.
#pragma once

namespace gallery {

struct Entry {
  const char *page, *icon, *title;
};
inline constexpr Entry contents[] = {
    // what one wins, and who is there
    {"items", "#ui/bag", "宝贝们"},
    {"staff", "#ui/hands", "员工卡"},
    {"colleagues", "#ui/crown", "大日子"},
    {"corners", "#ui/day", "安静的角落"},
    {"rewards", "#ui/gift", "奖励"},
    {"shop", "#ui/ticket", "商店"},
    {"town", "#ui/town", "小镇"},
    {"district", "#garden_building/gongsi_3", "夜市"},
    {"crowd", "#items/pack_season_5", "人来人往"},
    {"portraits", "#items/poster", "大头照"},
    {"music", "#ui/note", "电台"},
    // what one hears, and is asked
    {"toasts", "#ui/mail", "小消息"},
    {"news", "#ui/horn", "大新闻"},
    {"dialogs", "#rich/question", "对话框"},
    {"bubbles", "#ui/bulb", "提示"},
    {"rules", "#ui/tasks", "守则"},
    {"windows", "#ui/pc", "窗口"},
    // what windows are made of
    {"kit", "#items/brick", "积木"},
    {"pieces", "#ui/piece", "拼图"},
    {"rows", "#parts/letter", "名片"},
    {"choose", "#ui/hands", "挑一挑"},
    {"buttons", "#ui/target", "按钮"},
    {"tabs", "#ui/book", "标签"},
    {"busy", "#ui/clock", "忙忙碌碌"},
    {"work", "#ui/pad", "正在做的游戏"},
    {"dock", "#ui/medal", "卡片架"},
    {"strips", "#ui/ticket", "转转转"},
    {"stepper", "#items/iced_coffee", "买咖啡"},
    {"lists", "#ui/chart", "列表"},
    {"bars", "#ui/bolt", "进度"},
    {"text", "#ui/paint", "文字"},
    {"rich", "#ui/heart", "彩色文字"},
    {"typing", "#items/letter", "打字"},
    {"places", "#ui/box", "排队"},
    // what moves
    {"alive", "#ui/gear", "活道具"},
    {"moves", "#ui/rocket", "小动作"},
    {"actions", "#ui/stick", "赛跑"},
    {"tracks", "#ui/crown", "翻牌"},
    {"animations", "#ui/star", "特效"},
    {"particles", "#items/shengchan_shenqiyaofen", "星光"},
    {"curtain", "#ui/day", "幕布"},
    {"transitions", "#ui/clock", "转场"},
    {"shapes", "#ui/data", "图形"},
    {"fingers", "#ui/thumb", "两根手指"},
    {"sounds", "#ui/chip", "好声音"},
    // what only developers need
    {"tools", "#ui/gear", "工具箱"},
};

}  // namespace gallery
