// The notice board: the same for all. Who logs in is greeted by what he hasn't read yet.
#include "app/net/commands/announcement.h"

#include <algorithm>

#include "server/serve.h"

using namespace LogicMsg_pb;

SERVE(NOTICE_INFO_LIST) {
  answer = Server::one().world().see<NoticeInfoList>();
  if (!me.greeted()) return;  // he has asked for it, or is on his way in
  auto& read = me.notes("notices")["read"];
  const int all = answer.list_size(), old = read.is_null() ? 0 : read.get<int>();
  answer.mutable_list()->DeleteSubrange(0, std::min(old, all));
  read = all;
}
LIVED(notice) { me.notes("notices")["read"] = Server::one().world().see<NoticeInfoList>().list_size(); }

OPEN(notice) {
  auto& notices = Server::one().world().of<NoticeInfoList>();
  if (notices.list_size()) return;
  const struct {
    const char *tab, *title, *text;
  } board[] = {{"欢迎", "欢迎来到游戏街", "<bb>街口的猫叫保安，保安叫老王。两位都不收礼。"},
               {"展会", "世界游戏展开幕", "<bb>带上您最得意的作品。评委已经吃过早饭，心情不错。"},
               {"维护", "电梯停一小时", "<bb>周三中午检修。请走楼梯，顺便想想新点子。"}};
  for (const auto& [tab, title, text] : board) {
    auto& notice = *notices.add_list();
    notice.set_b_title(wording(tab));
    notice.set_title(wording(title));
    notice.set_content(wording(text));
  }
}
