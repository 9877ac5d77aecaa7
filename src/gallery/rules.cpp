// A long text in rows, with values at the right and an arrow while there is more; below it, a text that waits.
#include "app/app.h"
#include "app/component/jump_text.h"
#include "app/component/property_view.h"
#include "app/config/lang.h"
#include "app/helper/rewards.h"
#include "gallery/gallery.h"

using namespace stage;

PAGE("rules", [](Node& page) {
  const auto layout = gallery::lay(page, "rules");
  const auto place = layout->child("view");
  auto view = make<PropertyView>(place->size());
  view->setPosition(place->centre());
  view->pushSpace(4);
  // The number is added to the key, "GALLERY_RULE_1" to "GALLERY_RULE_4". Another rule needs both
  // its text and a higher bound.
  for (int rule = 1; rule <= 4; ++rule) view->pushText({LANG("GALLERY_RULE_", rule)});
  view->pushLine();
  const std::pair<const char*, const char*> rows[] = {{"收入", "<*1>12,400"}, {"咖啡支出", "<*1><r>9,120"}, {"丢失的椅子", "<r>3"}, {"心情", "<g>96%"}};
  // Only the name is translated; the value goes in as it stands, marks and all.
  for (const auto& [name, value] : rows) view->pushText({std::string(lang::translated(name))}, {value});
  view->pushLine();
  auto prizes = make<Node>();
  // As wide as the view itself, so that the prizes have the whole row to stand in.
  prizes->setSize({place->size().w, 44});
  helper::logic::addReward(*prizes, {{22019, 3}, {30001, 1}, {60001, 2}}, true);
  view->pushCenterNode(prizes);
  view->pushSpace();
  place->add(view);
  auto wait = make<JumpText>(LANG("GALLERY_WAIT"), JumpText::Look{.font_size = 26, .jump_height = 14});
  layout->child("wait")->add(wait);
  // The count lives in the handler itself, which is why it is mutable; it begins again at 1 when
  // the page is rebuilt. The row is pushed before scrolling, so that the way down includes it.
  layout->child("btn_ok")->onTouch(app.commClickHandler([view = view.get(), n = 0]() mutable {
    view->pushText({LANG("GALLERY_ACCEPTED", {{"num", ++n}})});
    view->scrollTo(100, 0.4f);
  }));
});
