/*
 * Checks how labels are drawn and how text is fitted and broken into lines. The first test
 * compares the raw vertices of two drawings, so it notices a label that keeps old letters after a
 * change as well as one that alters without cause. The others look at the size and the lines that
 * the layout chose. Text density and the words kept together are settings of the whole program.
 */
#include "on_stage.h"

using namespace stage;

// A label that stands still hands over the same letters again. Whatever changes how it looks must show in the next frame.
TEST_F(OnStage, ALabelShowsEachChangeAtOnce) {
  Window window({.hidden = true});
  const auto box = put(make<Node>(), {200, 200}, {200, 60});
  const auto label = make<Label>("300", 24.f);
  box->add(label);
  const auto letters = [&] {
    Canvas& canvas = window.canvas();
    canvas.begin(view().size, view().scale);
    // Asking for no quads gives the place where the next would go. Asked before and after the
    // drawing, the two places enclose the vertices written between them, which holds while they
    // lie in one buffer.
    const SDL_Vertex* first = canvas.quads(*white().sheet, 0);
    drawStage(canvas);
    const auto* last = canvas.quads(*white().sheet, 0);
    const std::string drawn(reinterpret_cast<const char*>(first), reinterpret_cast<const char*>(last));
    canvas.end();
    return drawn;
  };
  std::string before = letters();
  // Three letters with four corners each.
  ASSERT_EQ(before.size(), 3 * 4 * sizeof(SDL_Vertex));
  const std::pair<const char*, std::function<void()>> changes[] = {
      {"text", [&] { label->setText("301"); }},
      {"colour",
       [&] {
         label->setTextColor({255, 0, 0, 255});
       }},
      {"outline",
       [&] {
         label->setOutline({{0, 0, 0, 255}, 2});
       }},
      {"shadow",
       [&] {
         label->setShadow({0, -2}, {0, 0, 0, 99});
       }},
      {"place", [&] { label->setPosition(7, 0); }},
      {"parent's place", [&] { box->setPosition(190, 200); }},
      {"parent's opacity", [&] { box->setOpacity(100); }},
      {"density", [&] { setTextDensity(2); }},
  };
  // The changes pile up, each compared with the look the last one left. The first check also makes
  // sure that nothing moves while nothing has changed.
  for (const auto& [what, change] : changes) {
    EXPECT_EQ(letters(), before) << "before " << what;
    change();
    const std::string now = letters();
    EXPECT_NE(now, before) << what;
    before = now;
  }
  setTextDensity(1);
}

TEST_F(OnStage, TextGrowsSmallerBeforeAWordBreaks) {
  struct Case {
    const char* text;
    Size box;
    bool smaller, broken;
  };
  // Long texts shrink below 24 until they fit without breaking a word. The last is a single word
  // too wide for the box, and there breaking is expected instead of shrinking.
  const Case cases[] = {{"Plot Art", {80, 80}, false, false},
                        {"Controls and more", {80, 80}, true, false},
                        {"Plot and Art and Music and more and more", {80, 80}, true, false},
                        {"aaaaaaaaaaaaaaaaaaaaaaaaaaaa", {80, 200}, false, true}};
  for (const auto& [text, box, smaller, broken] : cases) {
    const auto label = make<Label>(text, 24.f);
    label->setSize(box);
    EXPECT_EQ(label->written() < 24, smaller) << text;
    EXPECT_EQ(label->laid().broken, broken) << text;
    EXPECT_LE(label->laid().size.h, box.h) << text;
  }
}

// Each line of a short text ends where a reader would take a breath, and none holds a letter or two alone.
TEST_F(OnStage, ShortTextsBreakEvenlyAndBetweenWords) {
  struct Case {
    float width;  // in letters
    std::vector<const char*> lines;
  };
  const Case cases[] = {{18.5f, {"董事长说这封信不急。", "他打了六个电话来催。"}},
                        {12.5f, {"别人不要的，", "说不定您正缺呢！"}},
                        {13.5f, {"您好，新老板！我是您的", "秘书，咖啡两块糖，对吗？"}},
                        {8.5f, {"随机一间", "工作室体力+7"}},
                        {4.5f, {"厨神", "二手店"}},
                        {20.5f, {"The singer is seasick. ", "The tune goes up and down."}}};
  // With room for 4.5 letters, the five of 厨神二手店 would otherwise fill a line with four and leave
  // one over. Kept together, the last three move down as one.
  for (const auto* word : {"工作室", "二手店"}) stage::keepTogether(word);
  for (const auto& [width, lines] : cases) {
    std::vector<stage::Run> runs;
    // Each wanted line is a run with its own id. A break anywhere else would cut a run in two and
    // give it a second place, so as many places as lines means that the breaks fall exactly
    // between the runs.
    for (const char* line : lines) runs.push_back({.text = line, .id = int(runs.size()) + 1});
    const Text text = layOut(runs, width * 24);
    EXPECT_EQ(text.lines, int(lines.size())) << lines[0];
    ASSERT_EQ(text.places.size(), lines.size()) << lines[0];
    for (size_t i = 1; i < lines.size(); ++i) EXPECT_LT(text.places[i].first.y, text.places[i - 1].first.y) << lines[i];
  }
  const stage::Run pair[] = {{.text = "Woman", .id = 1}, {.text = " · ", .id = 2}, {.text = "Interstellar Hacker", .id = 3}};
  const Text parted = layOut(pair, 12 * 24);
  EXPECT_EQ(parted.lines, 2);
  EXPECT_EQ(parted.places.size(), 2u) << "the dot stands only between things in one line";
}
