#include "app/module/guide/sheet.h"

#include "app/app.h"
#include "app/csv/csv.h"
#include "app/helper/layout.h"
#include "stage/layout.h"

using namespace stage;

GuideSheet::GuideSheet(std::string_view layout) {
  setAnchor({0, 0});
  setSize(view().size);
  main_node = app.loadJson(this, layout);
}

void GuideSheet::revise() {
  setSize(view().size);
  main_node->setSize(view().size);
  reviseLayout(*main_node);
  main_node->setPosition(view().centre());
  arrange();
}

void alignAs(Node& node, std::string_view place) {
  const auto parts = csv::texts(place);
  if (parts.size() < 2) return;
  const auto letters = csv::texts(parts[0], ','), distances = csv::texts(parts[1], ',');
  for (size_t i = 0; i < std::min(letters.size(), distances.size()); ++i)
    helper::layout::align(node, letters[i], {std::strtof(std::string(distances[i]).c_str(), nullptr)});
}
