/*
 * Holds a price against what the player owns, and then sends the request, asks before sending it,
 * or opens the window for what is missing. Both spend() and the coloured labels of showCost() take
 * their answer from missing().
 */
#include "app/component/spend.h"

#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/helper/icons.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"

Cost missing(const Cost& cost) {
  Cost lacks;
  // With 5 wanted and 2 owned, 3 are missing. The subtraction is unsigned because a negative stock
  // could make the signed one overflow.
  for (const auto& [item, count] : cost)
    if (const int64_t owned = global->item.getItemNum(item); count > owned) lacks.emplace_back(item, int64_t(uint64_t(count) - uint64_t(owned)));
  return lacks;
}

std::string priceTag(int64_t type, int64_t amount) { return "<*" + std::to_string(currency(type)) + ">" + helper::mystring::grouped(amount); }

void showCost(stage::Node& place, const Cost& cost, std::string_view words, std::string_view words_if_missing) {
  place.clear();
  const bool on_button = !words_if_missing.empty();  // nothing else says what is missing
  // An empty cost counts as one column, so nothing is divided by zero.
  const float step = place.size().w / float(std::max<size_t>(1, cost.size()));
  for (size_t i = 0; i < cost.size(); ++i) {
    const auto& [item, count] = cost[i];
    // Two items in a place 200 wide get their middles at 50 and 150.
    const float middle = (float(i) + 0.5f) * step;
    std::string picture = helper::logic::getItemPath(item);
    if (const auto small = "#items/tiny_" + picture.substr(picture.find('/') + 1); stage::hasPicture(small)) picture = small;
    const auto icon = stage::make<stage::Sprite>(picture);
    icon->setScale(30 / std::max(1.f, icon->size().h));
    // Asked for this item alone, so one shortage doesn't colour the others.
    const bool lacks = on_button && !missing({cost[i]}).empty();
    const auto text =
        stage::make<RichText>(LANG(lacks ? words_if_missing : words, {{"num", helper::mystring::grouped(count)}}),
                              on_button ? RichLook{.font = 23, .outline = {lacks ? COLOR_WHITE : COLOR_INK, 2}} : RichLook{.font = 23, .color = COLOR_INK});
    icon->setPosition(middle - text->size().w / 2 - 4, place.size().h / 2);
    text->setPosition(middle + 17, place.size().h / 2);
    place.add(icon);
    place.add(text);
  }
}

// True also when the request has only been handed to the question and the player has yet to
// answer; false means it went to the shortfall window instead.
bool spend(const Cost& cost, std::function<void()> request, Spending how) {
  how.lack.need = missing(cost);
  if (!how.lack.need.empty()) {
    how.lack.back_fun = std::move(request);
    if (how.leave) how.leave();
    doors::shortfall(how.lack);
    return false;
  }
  if (how.ask.text.empty() || !GoldConfirm::asks) {
    request();
    return true;
  }
  how.ask.func = std::move(request);
  if (how.ask.sure.empty()) how.ask.sure = LANG("GOLD_CONFIRM_BTN2_NAME");
  helper::pop::goldconfirm(how.ask);
  return true;
}
