// The first page: a way to every other, and somebody who knows them all.
#include "app/component/even_lines.h"
#include "gallery/contents.h"
#include "gallery/gallery.h"
#include "stage/figure.h"
#include "stage/list.h"

using namespace stage;

namespace {

// Lists every entry of the contents as a tile that opens its page, with a guide who says one of
// these lines at each tap. How far she has come is kept as data on the layout's node, so it starts
// anew with each visit. The page itself calls talk once, which gives the greeting.
constexpr const char* lines[] = {"欢迎光临！喜欢就点一点，碰坏了就怪程序员好了。", "按一下键盘上的 F2，世界就会站起来哦！",
                                 "宝贝们我每天都数一遍，一件也不能少，真的。", "悄悄告诉你一个小秘密：谁都能点，包括我哦。"};
struct Said {
  size_t lines = 0;
};

void talk(Node& all) {
  const size_t next = all.data<Said>().lines++;
  all.child<Figure>("guide")->play(next ? "front_talk" : "front_wave");
  const auto bubble = all.child("bubble");
  setEven(*bubble->child<Label>("txt"), gallery::say(lines[next % std::size(lines)]));
  // The bubble goes back to 0.8 first, so that it pops up for each line and not only for the
  // first.
  bubble->setScale(0.8f);
  bubble->run(scaleTo(1, 0.25f).ease(backOut));
}

}  // namespace

PAGE("welcome", [](Node& page) {
  const auto layout = gallery::lay(page, "welcome");
  const auto list = layout->child<List>("window/list");
  for (const gallery::Entry& entry : gallery::contents) {
    const auto tile = list->append();
    tile->child<Sprite>("img_icon")->setPicture(entry.icon);
    tile->child<Label>("txt_name")->setText(gallery::say(entry.title));
    gallery::onTap(*tile, [page = entry.page] { gallery::open(page); });
  }
  layout->child("guide")->onTouch([all = layout.get()](Node&, const Touch& touch) {
    if (touch.phase == Touch::ended) talk(*all);
  });
  talk(*layout);
});
