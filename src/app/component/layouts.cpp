// Layouts, with their texts in the player's language.
#include <cctype>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/config/translation.h"
#include "app/system/node_ext.h"
#include "stage/edit.h"
#include "stage/layout.h"
#include "stage/list.h"
#include "stage/scene.h"

using namespace stage;

namespace {

// "SALE_NOW_POS|num=6" is the text of that key with its value; all else is translated as it stands.
std::string spoken(std::string_view text) {
  // Cuts the next piece off the front of text, up to a bar or the end, and takes the bar with it.
  // Both min calls keep the cut in range when no bar is left.
  const auto word = [&text] {
    const auto bar = std::min(text.find('|'), text.size());
    const auto first = text.substr(0, bar);
    text.remove_prefix(std::min(bar + 1, text.size()));
    return first;
  };
  // all is copied before word() shortens text, so a string whose first piece is no key can still
  // be translated whole, bars included.
  const std::string_view all = text, key = word();
  if (!lang::has(key)) return std::string(translation::ofLayout(all));
  std::string out = LANG(key);
  while (!text.empty()) {
    // From "num=6" come the name "$num" and the value "6". The first "$num" in the text is
    // replaced, later ones stay. A piece without "=" puts nothing in place of its name.
    const auto value = word();
    const auto is = std::min(value.find('='), value.size());
    const std::string name = "$" + std::string(value.substr(0, is));
    if (const auto at = out.find(name); at != out.npos) out.replace(at, name.size(), value.substr(std::min(is + 1, value.size())));
  }
  return out;
}
void speak(Label& label) {
  if (richOf(label) != label.text()) return;  // it has been written by code
  const std::string text = spoken(label.text());
  if (text.find('<') == text.npos)
    label.setText(text);
  else
    setRich(label, text);
}

}  // namespace

// Walks the tree below node, and a list's item template besides its children. A label that code
// has already written keeps its text.
void translate(Node& node) {
  if (auto* label = dynamic_cast<Label*>(&node))
    speak(*label);
  else if (auto* edit = dynamic_cast<Edit*>(&node)) {
    edit->setText(spoken(edit->text()));
    edit->setHint(spoken(edit->hint()));
  } else if (auto* list = dynamic_cast<List*>(&node); list && list->itemTemplate())
    translate(*list->itemTemplate());
  for (const auto& child : node.children()) translate(*child);
  // After the children, so that a label among them has its translated text by the time it is
  // handed to the plaque.
  if (auto* plaque = dynamic_cast<Plaque*>(&node); plaque && richOf(plaque->label()) == plaque->label().text()) plaque->setText(plaque->label().text());
}

Ref<Node> ClientApp::loadJson(Node* parent, std::string_view file) {
  const auto root = loadLayout(file);
  // "studio/StudioFenpei" becomes "_studiofenpei_". Without a "/" rfind gives npos, and npos + 1
  // is 0, so the whole name is taken.
  std::string name = "_" + std::string(file.substr(file.rfind('/') + 1)) + "_";  // without its folder: a "/" can't be looked for
  for (char& c : name) c = char(std::tolower(uint8_t(c)));
  root->setName(name);
  translate(*root);
  // Without a parent the root is translated but not placed, and the caller has to add it.
  if (parent) {
    root->setAnchor({0.5f, 0.5f});
    root->setPosition(view().centre());
    parent->add(root);
  }
  return root;
}
