// Layouts, with their texts in the player's language.
#include <cctype>

#include "app/app.h"
#include "app/config/lang.h"
#include "app/system/node_ext.h"
#include "stage/edit.h"
#include "stage/layout.h"
#include "stage/list.h"
#include "stage/scene.h"

using namespace stage;

// Replaces the texts of a whole tree in place. A list's item template is translated as well, so
// that what is built from it later starts with the right words.
void translate(Node& node) {
  if (auto* label = dynamic_cast<Label*>(&node)) label->setText(lang::translated(label->text()));
  else if (auto* button = dynamic_cast<Button*>(&node)) button->setTitle(lang::translated(button->title()));
  else if (auto* edit = dynamic_cast<Edit*>(&node)) edit->setText(lang::translated(edit->text())), edit->setHint(lang::translated(edit->hint()));
  else if (auto* list = dynamic_cast<List*>(&node); list && list->itemTemplate()) translate(*list->itemTemplate());
  for (const auto& child : node.children()) translate(*child);
}

Ref<Node> ClientApp::loadJson(Node* parent, std::string_view file) {
  const auto root = loadLayout(file);
  std::string name = "_" + std::string(file) + "_";
  // "ui/Main.json" is named "_ui/main.json_". The cast matters: std::tolower is undefined for
  // negative chars.
  for (char& c : name) c = char(std::tolower(uint8_t(c)));
  root->setName(name);
  translate(*root);
  // Without a parent the root keeps the place its layout gave it, and the caller adds it.
  if (parent) {
    root->setAnchor({0.5f, 0.5f});
    root->setPosition(view().centre());
    parent->add(root);
  }
  return root;
}
