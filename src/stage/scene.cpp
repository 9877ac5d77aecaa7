#include "stage/scene.h"

#include <algorithm>

#include "stage/fingers.h"

namespace stage {

Signal<> turned;
Signal<int> keys;

namespace {

View now_view;
// They stay to the end, as what their nodes would ask for then has gone before them. `coming` is empty but during a transition.
Ref<Scene>&scene = *new Ref<Scene>, &coming = *new Ref<Scene>;
Ref<Node>& upper = *new Ref<Node>;
Transition change;
float changed = 0;
int changing = 0;  // the poller of a running transition

}  // namespace

const View& view() { return now_view; }

void fit(int width, int height, Size design) {
  const float w = float(std::max(1, width)), h = float(std::max(1, height));
  if (w > h) std::swap(design.w, design.h);
  const bool by_height = design.w / design.h < w / h;
  const View before = now_view;
  now_view.scale = by_height ? h / design.h : w / design.w;
  now_view.size = by_height ? Size{w / now_view.scale, design.h} : Size{design.w, h / now_view.scale};
  setTextDensity(now_view.scale);
  if (now_view.size == before.size) return;
  for (Node* root : {static_cast<Node*>(scene.get()), static_cast<Node*>(coming.get()), upper.get()})
    if (root) root->setSize(now_view.size);
  turned();
}

Scene::Scene() {
  setAnchor({0, 0});
  setSize(now_view.size);
}

// Reaches what nodes keep to themselves and the stage.
class Stage {
 public:
  static void set(Node& node, bool on) { node.setOnStage(on); }
  static void entered(Node& node) { node.entered(); }
};

Scene* running() { return scene.get(); }
Node& overlay() {
  if (!upper) {
    upper = make<Scene>();
    upper->setName("overlay");
  }
  Stage::set(*upper, true);
  return *upper;
}
bool inTransition() { return changing != 0; }

namespace {

void finish() {
  if (scene) letGo(*scene);
  forgetFreeFingers();
  const Ref<Scene> old = std::exchange(scene, std::exchange(coming, {}));
  if (changing) cancel(std::exchange(changing, 0));
  if (old) Stage::set(*old, false);
  if (!scene->onStage()) Stage::set(*scene, true);
  Stage::entered(*scene);
}

}  // namespace

void enter(Ref<Scene> next, Transition how) {
  while (coming) finish();  // an unfinished change ends at once; a scene that leaves may ask for another
  coming = std::move(next);
  coming->setSize(now_view.size);  // the view may have turned since it was made
  change = how;
  if (!scene || how.kind == Transition::cut || how.seconds <= 0) {
    after(0, [wanted = coming] {
      if (coming == wanted) finish();
    });
    return;
  }
  changed = 0;
  changing = poll([start = now()] {
    changed = float(now() - start) / change.seconds;
    if (changed >= 1) finish();
  });
  Stage::set(*coming, true);  // at the end, as it may ask for another at once
}

void leave() {
  if (changing) cancel(std::exchange(changing, 0));
  for (const auto& gone : {std::exchange(coming, {}), std::exchange(scene, {})}) {
    if (!gone) continue;
    letGo(*gone);
    Stage::set(*gone, false);
  }
}

void drawStage(Canvas& canvas) {
  const auto cover = [&](float part) {
    const Color c = change.through;
    canvas.quad(*white().sheet, {}, {0, 0, now_view.size.w, now_view.size.h}, white().uv, {float(c.r) / 255, float(c.g) / 255, float(c.b) / 255, part});
  };
  const auto shrunk = [](Scene& scene, float part) {
    const float scale = std::max(0.001f, part);
    scene.setScale(scale);
    scene.setPosition(now_view.centre() * (1 - scale));
  };
  const float part = std::clamp(changed, 0.f, 1.f);
  const bool on = coming && coming->onStage();
  const bool first_half = part < 0.5f;
  if (on && change.kind == Transition::crossFade) {
    if (scene) scene->visit(canvas, {});
    coming->visit(canvas, {1, 1, 1, part});
  } else if (on && change.kind == Transition::fade) {
    (first_half && scene ? *scene : *coming).visit(canvas, {});
    cover(first_half ? part * 2 : 2 - part * 2);
  } else if (on && change.kind == Transition::shrinkGrow) {
    Scene& shown = first_half && scene ? *scene : *coming;
    shrunk(shown, first_half ? 1 - part * 2 : part * 2 - 1);
    shown.visit(canvas, {});
    shrunk(shown, 1);
  } else if (scene) {
    scene->visit(canvas, {});
  }
  if (upper) upper->visit(canvas, {});
}

}  // namespace stage
