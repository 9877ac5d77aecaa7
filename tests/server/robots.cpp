// A few companies that are always there: for friends, the league, the market and the rankings.
#include "app/csv/tables/company_exp.h"
#include "server/serve.h"

// Runs at each start of the server, after the players' files have been read, and creates only the
// robots that aren't there yet.
void Server::peopled() {
  const struct {
    const char* name;
    const char* ceo;
    int level, fame;
  } companies[] = {{"午睡猫游戏", "毛豆", 6, 480},    {"三点水像素社", "江小河", 11, 1840},  {"下次一定制作组", "拖拖", 17, 3600},
                   {"纸箱互动", "阿方", 24, 8400},    {"半夜鸡叫工作室", "鸣鸣", 33, 20800}, {"左手画圆", "圆圆", 4, 240},
                   {"凉茶便利店", "阿凉", 8, 920},    {"第九张草稿", "修修", 9, 1240},       {"楼下修伞铺", "伞伞", 13, 2240},
                   {"会飞的砖头", "小砖", 14, 2560},  {"晚点名", "点点", 16, 3280},          {"四只袜子", "阿袜", 19, 4800},
                   {"云上锅炉房", "老汤", 21, 6000},  {"隔壁的隔壁", "邻邻", 27, 11600},     {"橡皮鸭法庭", "鸭鸭", 30, 15600},
                   {"一勺糖工坊", "甜甜", 36, 25600}, {"雪糕温度计", "冰冰", 41, 35200},     {"月光打字机", "阿键", 46, 48000}};
  int number = 0;
  for (const auto& company : companies) {
    // The account comes from the place in the table, robot1 to robot18. A company put in the
    // middle would shift the numbers of those after it, while robots that exist keep their old
    // names.
    auto& robot = player("robot" + std::to_string(++number));
    if (robot.exists()) continue;
    robot.create(1 + number % 3);
    robot.info().set_name(wording(company.name));
    robot.info().set_ceo_name(wording(company.ceo));
    robot.info().set_level(company.level);
    robot.info().set_next_exp(experienceFrom(company.level));
    robot.info().set_fame(company.fame);
    // Level 6 starts with 60000.
    robot.give(MONEY, 10000 * company.level);
  }
}
