// What everybody hears: banners that slide in, and strips on which one line after the other rolls past.
#include <algorithm>
#include <deque>

#include "app/component/rich_text.h"
#include "app/helper/pop.h"
#include "stage/scene.h"

using namespace stage;

// ---- Banners ----
namespace {

constexpr std::string_view banner_names[] = {"broadcast_msg_1", "broadcast_msg_2"};
// Lines that wait for their banner, oldest first. They live outside the overlay, so they outlast
// the banners on it.
std::deque<std::string> news;

Ref<Node> makeBanner(const std::string& line) {
  constexpr float font = 20;
  const float most = view().size.w - 100;
  // Players write it: one line, and no higher than one, so that nobody speaks in another's name or covers the screen.
  auto runs = richRuns("<*88888860> " + line, {.font = font});
  for (Run& run : runs) {
    // The limits are set on the finished runs and not on the source, so they hold for whatever
    // tags the line contains: breaks become spaces and no run is larger than 25.
    std::ranges::replace(run.text, '\n', ' ');
    run.size = std::min(run.size, font * 1.25f);
  }
  const auto words = make<Label>("", font, COLOR_WHITE);
  words->setRuns(std::move(runs));
  // Shrinks the whole label instead of breaking it: 1200 wide where 900 fit gives a scale of 0.75.
  // The banner below is measured by box() and not by size(), to go with the scaled words.
  if (words->size().w > most) words->setScale(most / words->size().w);
  words->setName("massage");
  const auto banner = make<Sprite>("#ui/banner");
  banner->setSize({words->box().w + 56, 44});
  words->setPosition(banner->centre());
  banner->add(words);
  return banner;
}

}  // namespace

namespace helper::pop {

// Queues the line and shows the oldest waiting one. An empty line just asks for the next, which is
// how a banner that has arrived keeps the queue moving. At most two banners hold the names, the
// newest below and the older above it.
void broadcast(std::string_view line) {
  if (!line.empty()) news.emplace_back(line);
  if (news.empty()) return;
  const auto newest = overlay().find(banner_names[0]), older = overlay().find(banner_names[1]);
  const float middle = view().size.w / 2;
  // With both places taken the older banner gives way at once, unless the newest is still sliding
  // in. In that case the line stays in the queue.
  if (older) {
    if (newest && newest->position().x > middle + 1) return;  // it calls for the next one when it has come in
    older->remove();
  }
  const auto banner = makeBanner(news.front());
  news.pop_front();
  if (newest) {
    // Up by half of both heights and a gap of 5, then renamed, so that the next call finds it as
    // the older one. This must come before the new banner takes the first name.
    newest->run(moveBy({0, (newest->size().h + banner->size().h) / 2 + 5}, 0.1f));
    newest->setName(banner_names[1]);
  }
  banner->setName(banner_names[0]);
  banner->setPosition(view().size.w + banner->size().w, view().size.h * 17 / 24 + 20);
  overlay().add(banner, 100);
  // To the middle of the view, also when that turns meanwhile.
  const auto slide = [way = middle + banner->size().w](Node& self, float part) { self.setPosition(view().size.w / 2 + way * (1 - part), self.position().y); };
  // The next line is called for 0.4 seconds after the start, long before this banner fades at 2.2
  // seconds, so two can be seen together.
  banner->run(tween(0.2f, slide).ease(easeOut()).then(wait(0.2f)).then(call([] { broadcast(); })).then(wait(1.8f)).then(fadeOut(0.5f)).then(removeSelf()));
}

}  // namespace helper::pop

// ---- Strips ----
namespace {

constexpr float pace = 100;  // points a second

// A kind of strip with its own queue. build runs each time the strip opens, so it takes the view's
// size of that moment. The strips are globals because running actions keep a reference to them.
struct Strip {
  const char* name;
  float font;
  std::string_view tag;  // before each line
  bool upright;          // how it opens and closes
  Ref<Node> (*build)();  // holds "panel", in which the lines roll
  std::deque<std::string> lines = {};
};

Ref<Node> clipped(Size size) {
  const auto panel = make<Panel>();
  panel->setName("panel");
  panel->setSize(size);
  panel->setClipping(true);
  return panel;
}

Strip common{"_roll_comm_msg_bg_", 20, "", false, [] {
               const auto ground = make<Sprite>("#ui/banner");
               // 620 wide at most, and less in a narrow view: 800 gives 580.
               ground->setSize({std::min(620.f, view().size.w - 220), 44});  // between the hub's buttons
               ground->setPosition(view().size.w / 2, view().size.h * 17 / 24 - 30);
               const auto horn = make<Sprite>("#ui/horn");
               horn->setScale(0.5f);
               horn->setPosition(36, 22);
               ground->add(horn);
               const auto panel = clipped({ground->size().w - 100, 44});
               // The panel is 100 narrower than the ground and set 25 to the right of its middle,
               // which leaves the left end to the horn: on 620 it covers 75 to 595.
               panel->setPosition(ground->size().w / 2 + 25, 22);
               ground->add(panel);
               return Ref<Node>(ground);
             }};
Strip top{"_roll_msg_bg_", 18, "<bf>", true, [] {
            const auto strip = make<Node>();
            strip->setSize({400, 26});
            strip->setPosition(view().size.w / 2 + 95, view().size.h - 15);
            const auto panel = clipped(strip->size());
            panel->setPosition(strip->centre());
            strip->add(panel);
            return strip;
          }};

Strip top_banner{"_roll_msg_bg_1_", 24, "", true, [] {
                   const auto ground = make<Sprite>("#ui/banner");
                   ground->setSize({std::min(560.f, view().size.w - 40), 48});
                   ground->setPosition(view().size.w / 2, view().size.h - 70);
                   const auto panel = clipped({ground->size().w - 84, 48});
                   panel->setPosition(ground->centre());
                   ground->add(panel);
                   return Ref<Node>(ground);
                 }};

// The scale of a closed strip: an upright one is flat and opens in height, the others are thin and
// open in width.
Point shut(const Strip& strip) { return strip.upright ? Point{1, 0} : Point{0, 1}; }

// A line that comes while the strip is open only joins the queue. An empty one is the call of a
// line that has rolled through: it starts the next or, if none waits, closes the strip.
void roll(Strip& strip, std::string_view line) {
  auto ground = overlay().find(strip.name);
  if (!line.empty()) {
    strip.lines.emplace_back(line);
    if (ground) return;  // the running line calls for the next one
  }
  if (strip.lines.empty()) {
    if (!ground) return;
    // Without its name the closing strip can't be found any more, so a line that comes during
    // these 0.2 seconds opens a new strip instead of waiting on one that is about to go.
    ground->setName("");
    return ground->run(scaleTo(shut(strip), 0.2f).then(removeSelf()));
  }
  if (!ground) {
    ground = strip.build();
    ground->setName(strip.name);
    ground->setScale(shut(strip));
    ground->run(scaleTo(1, 0.2f));
    overlay().add(ground);
  }
  const auto words =
      make<RichText>(std::string(strip.tag) + strip.lines.front(), RichLook{.font = strip.font, .outline = {COLOR_STROKE, strip.upright ? 2.f : 0.f}});
  strip.lines.pop_front();
  const auto panel = ground->child("panel");
  words->setAnchor({0, 0.5f});
  words->setPosition(ground->size().w, panel->size().h / 2);
  words->setOpacity(0);
  panel->add(words);
  // From the strip's right end until the last letter has left on the left: 400 for the strip and
  // 200 for the words take 6 seconds. The fade starts one second before that.
  const float way = ground->size().w + words->size().w, time = way / pace;
  words->run(fadeIn(1).with(moveBy({-way, 0}, time)).with(wait(time - 1).then(fadeOut(0.5f))).then(call([&strip] { roll(strip, ""); })).then(removeSelf()));
}

}  // namespace

namespace helper::pop {
void rollcommmsg(std::string_view line) { roll(common, line); }
void rollmsg(std::string_view line) { roll(top, line); }
void rollmsg_1(std::string_view line) { roll(top_banner, line); }
}  // namespace helper::pop

AT_START(news) {
  upward::broadcast = helper::pop::broadcast;
  upward::rollmsg = helper::pop::rollmsg;
  upward::rollcommmsg = helper::pop::rollcommmsg;
}
