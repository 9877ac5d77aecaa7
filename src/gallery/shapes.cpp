// Slices, lines, and a cover with a hole that points at things.
#include "app/config/color.h"
#include "gallery/gallery.h"
#include "stage/layout.h"
#include "stage/shape.h"

using namespace stage;

PAGE("shapes", [](Node& page) {
  const auto layout = gallery::lay(page, "shapes");

  auto pie = make<Shape>();
  float from = 0;
  // The shares must add up to 1 for the pie to close. Each slice starts where the last one ended,
  // carried along in from.
  for (const auto& [share, fill] : {std::pair{0.45f, "#5fc465"}, {0.25f, "#4aa0f5"}, {0.2f, "#ffab2e"}, {0.1f, "#ab70ee"}}) {
    // The first point is the centre; the 21 points after it draw the arc, with both ends included
    // so that neighbouring slices meet without a gap.
    std::vector<Point> slice{{}};
    for (int i = 0; i <= 20; ++i) {
      const float angle = (from + share * float(i) / 20) * 6.2831853f;
      // Sine for x and cosine for y, so that the pie starts at the top and runs clockwise. The
      // first share, 0.45, ends at 162 degrees.
      slice.push_back({std::sin(angle) * 100, std::cos(angle) * 100});
    }
    pie->addPolygon(slice, color(fill));
    from += share;
  }
  pie->run(rotateBy(360, 12).forever());
  layout->child("pie")->add(pie);

  auto chart = make<Shape>();
  std::vector<Point> line;
  // A wave on a slope: x goes from 0 to 288, and the middle of the wave climbs by 6 a point, 48 in
  // all.
  for (int i = 0; i < 9; ++i) line.push_back({float(i) * 36, 70 + 50 * std::sin(float(i) * 0.9f) + float(i) * 6});
  chart->addLine(line, 7, color("#e04f43"));
  // The discs come after the line so that they cover its corners.
  for (const Point at : line) chart->addDisc(at, 8, COLOR_INK);
  layout->child("chart")->add(chart);

  auto cover = make<Cover>(Color{31, 42, 71, 190});
  cover->setSize(page.size());
  cover->setPosition(page.centre());
  cover->setVisible(false);
  page.add(cover, 5);
  const char* names[] = {"one", "two", "three"};
  // Each thing points to the next: a tap on "one" opens the hole over "two", then "three". A tap
  // on the last one hides the cover, and the round can begin again.
  for (size_t i = 0; i < std::size(names); ++i) {
    Node* here = layout->child(names[i]).get();
    Node* next = layout->child(names[(i + 1) % std::size(names)]).get();
    gallery::onTap(*here, [cover = cover.get(), next, last = i + 1 == std::size(names)] {
      // Worked out at the tap, since the thing and the cover have different parents. Taking off 60
      // each way puts the middle of the 120 square on it.
      const Point middle = cover->toLocal(next->worldCentre());
      cover->setHole({middle.x - 60, middle.y - 60, 120, 120}, 24);
      cover->setVisible(!last);
    });
  }
});
