// Everything that shows an amount, moved by one slider.
#include "stage/bars.h"

#include "gallery/gallery.h"

using namespace stage;

PAGE("bars", [](Node& page) {
  const auto layout = gallery::lay(page, "bars");
  Node* all = layout.get();
  layout->child<Slider>("slider")->onChange([all](Slider& slider, Slider::Event) {
    slider.setPercent(std::round(slider.percent()));
    for (const char* name : {"thin", "thick", "clock", "face"}) all->child<Bar>(name)->setPercent(slider.percent());
    all->child<Digits>("digits")->setText(std::to_string(int(slider.percent())));
    all->child<Label>("thick/txt_num")->setText(std::to_string(int(slider.percent())) + "/100");
  });

  // A skill that cools down: a dark slice over its icon.
  const auto skill = layout->child("skill");
  gallery::onTap(*skill, [cool = skill->child<Bar>("cool").get()] {
    if (cool->percent() > 0) return;
    cool->setPercent(100);
    cool->run(percentTo(0, 3));
  });
});
