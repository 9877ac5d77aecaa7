/*
 * Checks how scenes replace one another, how nodes are ordered and drawn, and how the memory of
 * pictures and letters is given back. Each test starts with the fixture's scene entered and
 * stepped once; after a further enter() a test takes a step before it looks at the outcome. The
 * view, the running scene, the atlas and onError are shared by the whole program, so tests that
 * alter them either put them back or measure against a count taken beforehand. Tests that draw or
 * count texture bytes open a hidden Window of their own.
 */
#include "on_stage.h"
#include "stage/large.h"
#include "stage/shape.h"

using namespace stage;

namespace {

// A scene that runs a given piece of work once as it comes or goes. The function is taken out
// before it is called, so it can't run a second time if its own call to enter() brings this scene
// in or out again.
struct Asking : Scene {
  std::function<void()> entering, leaving;
  void onEnter() override {
    if (entering) std::exchange(entering, nullptr)();
  }
  void onExit() override {
    if (leaving) std::exchange(leaving, nullptr)();
  }
};

struct Broken : Panel {
  void draw(Canvas&) override { throw std::runtime_error("broken"); }
};

}  // namespace

// Whoever is asked for last comes, and nobody else stays on the stage.
TEST_F(OnStage, ASceneMayAskForAnotherAsItComesOrGoes) {
  const Transition ways[] = {{}, {Transition::fade, 0.3f}};
  for (const Transition& first : ways)
    for (const Transition& second : ways)
      for (const char* when : {"entering", "leaving", "leaving in the middle of a change"}) {
        const auto from = make<Asking>(), to = make<Asking>();
        const auto other = make<Scene>(), last = make<Scene>();
        enter(from);
        step(0);
        // In the third case the hook asks for other while the test itself asks for last, so two
        // wishes compete within one change. The first letter of the text chooses the hook: both
        // leaving cases begin with an l.
        const bool middle = std::string_view(when).ends_with("change");
        (when[0] == 'e' ? to->entering : from->leaving) = [&] { enter(middle ? other : last, second); };
        enter(to, first);
        if (middle) enter(last, second);
        // Sixty frames make one second, which is longer than two fades of 0.3 one after the other.
        frames(60);
        EXPECT_EQ(running(), last.get()) << when;
        EXPECT_TRUE(last->onStage()) << when;
        EXPECT_FALSE(from->onStage() || to->onStage() || other->onStage()) << when;
      }
  enter(scene);
  step(0);
}

TEST_F(OnStage, ASceneMadeBeforeATurnFitsTheView) {
  fit(960, 640);
  const auto next = make<Scene>();
  // The view turns after next was made for 960 by 640, so a size taken only at its making would be
  // wrong by the time it is entered.
  fit(640, 960);
  enter(next);
  step(0);
  EXPECT_EQ(next->size(), (Size{640, 960}));
  fit(960, 640);
  enter(scene);
  step(0);
}

TEST_F(OnStage, EqualsKeepTheirOrder) {
  const auto first = make<Node>(), second = make<Node>();
  scene->add(first, 5);
  scene->add(second, 5);
  // Setting the same z again mustn't move first behind second; only a real change, to 6, brings it
  // to the end of the children.
  first->setZ(5);
  EXPECT_TRUE(scene->children().back() == second);
  first->setZ(6);
  EXPECT_TRUE(scene->children().back() == first);
}

TEST_F(OnStage, ACloneIsSeenAsFarAsItsModel) {
  Window window({.hidden = true});
  const auto line = make<Shape>();
  line->addLine({{0, 0}, {100, 0}}, 4, {});
  // With no size and a position of x = -50, the clone's own box lies outside the view, but its
  // line runs from -50 to 50. One draw call shows that the reach of the line was cloned too and
  // that it wasn't skipped.
  put(line->clone(), {-50, 100}, {});
  window.frame();
  EXPECT_EQ(window.canvas().calls(), 1);
}

TEST_F(OnStage, ANineSliceSmallerThanItsCapsShrinksThem) {
  Window window({.hidden = true});
  const Frame frame = picture("#ui/button_go");
  Canvas::Record drawn;
  window.canvas().begin(view().size, 1);
  window.canvas().record(&drawn);
  // Two caps have to share a width of 30, so each gets 15. The height of a corner shrinks to 15
  // with it, although the picture is 90 high.
  window.canvas().nine(frame, {}, {30, 90}, {});
  ASSERT_GE(drawn.vertices.size(), 4u);
  const SDL_Vertex &low = drawn.vertices[0], &high = drawn.vertices[2];  // of the lower left corner
  EXPECT_NEAR(high.position.x - low.position.x, 15, 0.01);
  EXPECT_NEAR(low.position.y - high.position.y, 15, 0.01);
  // The corner still shows the whole cap of the texture: it is made smaller, not cut off.
  EXPECT_NEAR(high.tex_coord.x - low.tex_coord.x, frame.cap / frame.size.w * frame.uv.w, 1e-5);
}

TEST_F(OnStage, ADroppedSheetGivesItsRoomBack) {
  const Window window({.hidden = true});
  // One grey picture is made before counting, so its bytes are part of before and only the dropped
  // sheet makes a difference.
  grey(picture("#ui/knob"));
  const int64_t before = textureBytes();
  Frame first;
  for (int i = 0; i < 2; ++i) {
    const Frame copy = grey(picture("#login/more"));
    EXPECT_GT(textureBytes(), before);
    dropSheet("login/more");
    EXPECT_EQ(textureBytes(), before);
    // The second copy has to land where the first one was; otherwise each round of dropping and
    // greying would use up more room.
    if (i) EXPECT_EQ(copy.uv, first.uv) << "one grey copy is enough";
    first = copy;
  }
}

TEST_F(OnStage, LettersAreDrawnAnewForAnotherWindow) {
  const auto label = put(make<Label>("Wq", 33.f), {200, 200}, {200, 60});
  Ref<Texture> before;
  for (int i = 0; i < 2; ++i) {
    const Window window({.hidden = true});
    ASSERT_EQ(label->laid().over.size(), 2u);
    // As before still holds the last window's texture, the new one can't be given the same
    // address, and the comparison means what it says.
    const Ref<Texture> now = label->laid().over[0].frame.sheet;
    EXPECT_FALSE(now == before);
    before = now;
  }
}

TEST_F(OnStage, LettersOfAnotherSceneGiveTheirRoomBack) {
  const Window window({.hidden = true});
  const int64_t empty = textureBytes();
  white();  // of shapes, which stand among letters
  atlas().clear();
  EXPECT_EQ(textureBytes(), empty);
  picture("#ui/knob");
  const size_t pages = atlas().pages();
  const int64_t before = textureBytes();
  // Each size needs letters of its own, so this goes on until the atlas has to open another page.
  // No node uses these letters, so clear() may drop them.
  for (float size = 200; atlas().pages() == pages; ++size) measure("MWQ", size);
  const auto label = put(make<Label>("Wq", 399.f), {200, 200}, {900, 600});
  EXPECT_EQ(label->laid().over.size(), 2u);
  atlas().clear();
  EXPECT_EQ(atlas().pages(), pages);
  EXPECT_EQ(label->laid().over.size(), 2u) << "whoever is still there is drawn anew";
  // Laying out the empty text makes the label let go of its letters, after which clear() can give
  // back their room as well.
  label->setText("");
  label->laid();
  atlas().clear();
  EXPECT_EQ(textureBytes(), before);
}

TEST_F(OnStage, APictureThatBreaksOffLeavesTheGameRunning) {
  std::string heard;
  // The handler refers to a local string, so the old one must be back in place before the test
  // ends.
  const auto errors = std::exchange(onError, [&](const char*, const std::exception& error) { heard = error.what(); });
  Window window({.hidden = true, .frame = 0});
  const auto broken = put(make<Broken>(), {200, 200}, {50, 50});
  // loop() returns only after quit(), which is called once the error has been reported. The timer
  // still running after the throw is what shows that the loop goes on.
  broken->every(0.001f, [&] {
    if (!heard.empty()) quit();
  });
  window.loop();
  EXPECT_EQ(heard, "broken");
  onError = errors;
}
