// What is put together from the pieces of the kit, for many screens: cards, prices, choosers, faces that speak; and rows for lists.
#include "app/component/amount.h"
#include "app/component/drop_down.h"
#include "app/component/skills.h"
#include "app/component/speaker.h"
#include "app/component/star_row.h"
#include "app/component/versus.h"
#include "app/config/lang.h"
#include "gallery/gallery.h"

using namespace stage;

namespace {

Skills skills(float most) {
  Skills made;
  made.set_attr1(most / 3);
  made.set_attr2(most);
  made.set_attr3(most / 4);
  made.set_attr4(most / 2);
  made.set_attr5(most / 5);
  made.set_attr6(most / 6);
  return made;
}

// The more one buys, the more the left one has.
void playWithAmounts(Node& page) {
  const auto versus = page.child("versus");
  chooseAmount(*page.child("amount"), {.most = 99, .first = 12, .changed = [=](int64_t amount) { showVersus(*versus, amount * 100, 760); }});
  chooseAmount(*page.child("few"), {.most = 3});
  std::vector<std::string> copies;
  for (int i = 1; i <= 10; ++i) copies.push_back(LANG("STUDIO_WORK_NUM_CHOSE_", i));
  dropDown(*page.child("drop_down"), copies, 1, {}, 2);
}

}  // namespace

PAGE("pieces", [](Node& page) {
  const auto layout = gallery::lay(page, "pieces");
  playWithAmounts(*layout);
  for (const char* table : {"skills", "skills_tall"}) showSkills(*layout->child(table), skills(120), skills(132));
  const auto stars = layout->child<Bar>("stars");
  showStars(*stars, 3);
  gallery::onTap(*layout->child("btn_star"), [stars, won = 3]() mutable {
    winStars(*stars, won % 5, won % 5 + 1);
    won = won % 5 + 1;
  });
  say(*layout->child("speaker"), gallery::say("终于开饭了！"));
});
PAGE("rows", [](Node& page) { gallery::lay(page, "rows"); });
