/*
 * Lets the player choose one of several pictures, and carries a chat face through its forms. A
 * face is known by its place in one list: faceLetter() makes it a single letter for the input box,
 * faceOf() finds the picture for that letter, withCodes() turns the letters into two-digit codes
 * for sending, and withFaces() turns the codes into markup for showing. The three pickers pair
 * each picture with what to do when it is chosen, and ChatPick closes itself before it does that.
 */
#include "app/module/chat/chat_pick.h"

#include <fmt/format.h>

#include "app/comm/markup.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/global/friend.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/helper/component.h"
#include "app/helper/icons.h"
#include "stage/list.h"

using namespace stage;

namespace {

// The place in this list is what is sent, so a picture put in the middle would change the faces of
// lines already written. Two digits leave room for 100.
constexpr int faces[] = {88888871, 88888872, 9999866, 1111114, 777777771, 777777772, 777777773, 777777774, 777777775, 88888860};  // pictures of the markup

constexpr char32_t first_letter = 0xe000;  // what they are while somebody types: no font has these

Ref<Node> cell(Ref<Node> picture, const std::string& caption) {
  const float low = caption.empty() ? 28 : 52;  // two lines of a name
  auto node = make<Node>();
  node->setSize({98, low + 96});
  picture->setPosition(49, low + 48);
  node->add(picture);
  auto name = make<Label>("", 20, COLOR_DARK_BROWN);
  name->setSize({106, low});
  setRich(*name, caption);
  name->setPosition(49, low / 2);
  node->add(name);
  return node;
}

}  // namespace

ChatPick::ChatPick(const std::string& title, std::vector<Choice> choices) : PopupLayer("chat/ChatPick", {.mask_closable = true}) {
  const auto window = main_node->child("img_bg");
  window->child<Label>("title")->setText(title);
  window->child("empty")->setVisible(choices.empty());
  const auto list = window->child<List>("list");
  for (const auto& choice : choices) list->append(choice.face);
  list->onItem([this, choices = std::move(choices)](Node&, size_t at) {
    // Copied out first, since removePopSelf() can end this window and with it the handler that
    // holds the choices.
    const auto chosen = choices[at].chosen;
    removePopSelf();
    chosen();
  });
}

void pickFace(std::function<void(int)> chosen) {
  std::vector<ChatPick::Choice> all;
  for (int face = 0; face < int(std::size(faces)); ++face)
    all.push_back({cell(make<RichText>(fmt::format("<*{}>", faces[face]), RichLook{.font = 48}), ""), [=] { chosen(face); }});
  popUp<ChatPick>(LANG("CHAT_FACES"), std::move(all));
}

void pickItem(std::function<void(int64_t, int)> chosen) {
  std::vector<ChatPick::Choice> all;
  for (const int tab : {ItemManager::GAME, ItemManager::ENGINE, ItemManager::COST})
    for (const auto& item : global->item.getBagItems(tab))
      all.push_back({helper::component::createItemIcon(item->item_id(), {.count = item->item_num()}),
                     [=, id = item->id(), kind = item->item_id()] { chosen(id, kind); }});
  popUp<ChatPick>(LANG("CHAT_ITEMS"), std::move(all));
}

void pickPlayer(bool blacklist, std::function<void(const std::string&)> chosen) {
  std::vector<ChatPick::Choice> all;
  for (const auto& one : global->friend_.getFriendList()) {
    // The friend list holds the blacklisted too; a call shows just one of the two kinds.
    if (global->friend_.isBlack(one->target_id()) != blacklist) continue;
    auto picture = make<Sprite>(helper::logic::getCeoPath(one->info().hero_id()));
    picture->setScale(84 / picture->size().h);
    // The caption loses its markup, while the callback gets the name as it is stored.
    all.push_back({cell(picture, withoutTags(one->info().name())), [=, name = one->info().name()] { chosen(name); }});
  }
  popUp<ChatPick>(LANG(blacklist ? "CHAT_BLACKLIST" : "FRIEND_TAB_MYFRIEND"), std::move(all));
}

std::string faceLetter(int face) {
  const char32_t letter = first_letter + char32_t(face);
  return encode({&letter, 1});
}

Frame faceOf(char32_t letter) {
  return letter >= first_letter && letter < first_letter + std::size(faces) ? richPicture(faces[letter - first_letter]) : Frame{};
}

std::string withCodes(std::string_view text) {
  std::string all;
  // U+E003 becomes /03; other letters are encoded again as they were.
  for (const char32_t letter : decode(text)) all += faceOf(letter) ? fmt::format("/{:02}", unsigned(letter - first_letter)) : encode({&letter, 1});
  return all;
}

std::string withFaces(std::string text) {
  for (int face = 0; face < int(std::size(faces)); ++face) {
    const std::string code = fmt::format("/{:02}", face), picture = fmt::format("<*{}>", faces[face]);
    // Goes on behind the markup just put in, so that this isn't searched itself. A /03 becomes the
    // markup for picture 1111114.
    for (size_t at = 0; (at = text.find(code, at)) != text.npos; at += picture.size()) text.replace(at, code.size(), picture);
  }
  return text;
}
