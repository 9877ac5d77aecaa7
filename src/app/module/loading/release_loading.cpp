// People carry in what is new, and a bar shows how far they are.
#include "app/app.h"
#include "app/component/jump_text.h"
#include "app/config/lang.h"
#include "app/system/loading.h"
#include "stage/bars.h"
#include "stage/layout.h"
#include "stage/scene.h"

using namespace stage;

class ReleaseLoading final : public LoadingLayer, public Orientable {
 public:
  // The tip is only stored here; the text is made on entering, when the layer is also given its
  // size.
  explicit ReleaseLoading(std::string tip) : tip_string_(std::move(tip)) {
    setAnchor({0, 0});
    onTouch([](Node&, const Touch&) {});  // nothing below it can be pressed
  }

  void setTipString(std::string_view tip) override {
    tip_string_ = tip;
    // The text is found by its name and replaced, so there is one at a time.
    if (const auto before = find("tip_text")) before->remove();
    const auto text = make<JumpText>(tip, JumpText::Look{.jump_height = 16});
    text->setName("tip_text");
    text->setPosition(view().size.w / 2, 100);
    add(text);
  }

  void setPercent(double percent) override {
    // Once 100 has been reached the layer is on its way out, and later calls must not start a
    // second removal.
    if (is_removed_) return;
    bar_->run(percentTo(float(percent), 0.1f));
    if (percent < 100) return;
    is_removed_ = true;
    // The wait is as long as the bar's last move, so it is seen full before the layer goes.
    run(wait(0.1f).then(removeSelf()));
  }

 private:
  void onEnter() override {
    layOut();
    setTipString(tip_string_.empty() ? LANG("RESOURCE_SET_UP") : tip_string_);
  }
  // Entering again sizes everything for the new view and sets the kept tip anew, since its
  // position depends on the view's size.
  void layoutRevise() override { onEnter(); }

  void layOut() {
    setSize(view().size);
    screen_->setSize(view().size);
    screen_->setPosition(view().centre());
    reviseLayout(*screen_);
  }

  std::string tip_string_;
  Ref<Node> screen_ = app.loadJson(this, "loading/ReleaseLoading");
  Ref<Bar> bar_ = screen_->child<Bar>("progress");
  bool is_removed_ = false;
};
LOADING("ReleaseLoading", ReleaseLoading);
