// A few companies that are always there: for friends, the league, the market and the rankings.
#include "app/csv/csv.h"
#include "server/serve.h"

void Server::peopled() {
  const struct {
    const char* name;
    const char* ceo;
    int level, fame;
  } companies[] = {{"午睡猫游戏", "毛豆", 6, 120},
                   {"三点水像素社", "江小河", 11, 460},
                   {"下次一定制作组", "拖拖", 17, 900},
                   {"纸箱互动", "阿方", 24, 2100},
                   {"半夜鸡叫工作室", "鸣鸣", 33, 5200}};
  int number = 0;
  for (const auto& company : companies) {
    auto& robot = player("robot" + std::to_string(++number));
    if (robot.exists()) continue;
    robot.create(1 + number % 3);
    robot.info().set_name(wording(company.name));
    robot.info().set_ceo_name(wording(company.ceo));
    robot.info().set_level(company.level);
    robot.info().set_next_exp(int32_t(csv::company_exp(company.level)->exp));
    robot.info().set_fame(company.fame);
    robot.give(MONEY, 10000 * company.level);
  }
}
