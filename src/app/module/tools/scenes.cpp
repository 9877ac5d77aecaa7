// Small scenes for developers. The gallery's page "tools" leads here, and so does --scene.
#include <algorithm>
#include <cmath>

#include "app/app.h"
#include "app/config/color.h"
#include "app/module/breakout/doors.h"
#include "app/module/tools/module_graph.h"
#include "app/module/tools/word_list.h"
#include "app/system/file.h"
#include "app/system/log.h"
#include "app/system/popup_layer.h"
#include "proto/policestation.pb.h"
#include "stage/files.h"
#include "stage/list.h"
#include "stage/scene.h"
#include "stage/shape.h"

using namespace stage;

namespace {

using Leave = std::function<void()>;

// Common ground of the scenes below: it loads the shared layout and shows the back button only if
// there is somewhere to go. Its constructor runs before the members of a derived scene are built.
class ToolScene : public GameScene {
 protected:
  explicit ToolScene(Leave leave) {
    main_node = app.loadJson(this, "tools/ToolScene");
    // Keeps the back button above what the derived scenes add beside the layout.
    main_node->setZ(10);
    main_node->child("btn_back")->setVisible(bool(leave));
    if (leave) main_node->child("btn_back")->onTouch(app.commClickHandler(std::move(leave)));
  }
};

// The list is written while the scene is built, so opening it is all it takes. The label only
// tells where to look.
struct GrammarScene final : ToolScene {
  explicit GrammarScene(Leave leave) : ToolScene(std::move(leave)) {
    const std::string path = helper::file::writablePath() + "grammar.txt";
    stage::writeWhole(path, tools::wordList(tools::words()));
    printft("see {}", path);
    const auto label = make<Label>("See grammar.txt", 64, COLOR_WHITE);
    label->setPosition(view().centre());
    add(label);
  }
};

// Every module with its name. A tap on the left half of a name shows what it includes, on the right half who includes it.
class RequireScene final : public ToolScene {
 public:
  explicit RequireScene(Leave leave) : ToolScene(std::move(leave)) {
    add(board_);
    board_->setAnchor({0, 0});
    // Above the boxes, which lie at 0, or at 1 while coloured.
    board_->add(lines_, 2);
    std::vector<std::string> names;
    for (const auto& [name, module] : modules_) names.push_back(name);
    // Sorted by the last part of the name, without regard to case. Names that share it keep the
    // order of the map, which is that of their full names.
    std::ranges::stable_sort(names, {}, [](const std::string& name) {
      std::string last = lastOf(name);
      for (char& c : last) c = char(std::toupper(uint8_t(c)));
      return last;
    });
    // A view 620 high gives 30 rows. It must be at least 40 high, since the lines below divide by
    // this number.
    const int rows = int((view().size.h - 20) / 20);
    // Fills column by column from the top. With 30 rows and a height of 620, name 31 stands in
    // column 1, row 1: x is 190 and y is 620 - 39 = 581.
    for (int k = 0; k < int(names.size()); ++k) place(names[size_t(k)], {10 + float(k / rows) * 180, view().size.h - (10 + float(k % rows) * 20 + 9)});
    board_->setSize({20 + std::ceil(float(names.size()) / float(rows)) * 180, view().size.h});
    board_->onTouch([this](Node&, const Touch& touch) { onFinger(touch); });
  }

 private:
  static constexpr Color grey{77, 77, 77, 128}, tapped{204, 0, 204}, needs{204, 26, 0}, needs_further{204, 128, 0}, serves{0, 204, 128},
      serves_further{0, 179, 204};

  static std::string lastOf(const std::string& name) { return name.substr(name.rfind('.') + 1); }

  void place(const std::string& name, Point at) {
    const auto& module = modules_.at(name);
    const bool alone = module.includes.empty() && module.included_by.empty();
    const auto text = make<Label>(lastOf(name), 14, alone ? Color{160, 160, 160} : Color{240, 240, 240});
    const auto box = make<Panel>(grey);
    const Size size = text->size();
    box->setSize({size.w + 4, size.h + 4});
    box->setPosition(at.x + size.w / 2, at.y);
    const auto mark = [&](float x, Color color) {
      const auto half = make<Panel>(color);
      half->setSize({size.w / 2, 2});
      half->setPosition(x, 2);
      box->add(half);
    };
    // The marks lie under the two halves that can be tapped. For a text 40 wide the box is 44: the
    // left mark is centred at 12 and covers 2 to 22, the right one at 32 and covers 22 to 42.
    if (!module.includes.empty()) mark(2 + size.w / 4, {204, 26, 0, 204});
    if (!module.included_by.empty()) mark(2 + size.w * 3 / 4, {0, 204, 128, 204});
    text->setPosition(box->centre());
    box->add(text);
    board_->add(box);
    boxes_[name] = box;
  }

  void onFinger(const Touch& touch) {
    // The board moves sideways only, and no further than its ends: 1500 wide in a view of 1000,
    // its x stays between -500 and 0. A board narrower than the view stays at 0.
    if (touch.phase == Touch::moved)
      board_->setPosition(std::clamp(board_->position().x + touch.at.x - touch.last.x, std::min(0.f, view().size.w - board_->size().w), 0.f), 0);
    // A finger that has ended far from where it began was dragging the board, so it doesn't count
    // as a tap.
    if (touch.phase != Touch::ended || std::abs(touch.at.x - touch.start.x) > slop) return;
    for (const auto& [name, box] : boxes_) {
      // Measured in the box's own coordinates, so it holds however far the board has been moved.
      const Point at = box->toLocal(touch.at);
      if (Rect{0, 0, box->size().w, box->size().h}.holds(at)) return show(name, at.x < box->size().w / 2 ? tools::Way::includes : tools::Way::included_by);
    }
  }

  void show(const std::string& from, tools::Way way) {
    lines_->clearShapes();
    for (const auto& name : coloured_) {
      boxes_.at(name)->setFill(grey);
      boxes_.at(name)->setZ(0);
    }
    coloured_.clear();
    const auto colour = [this](const std::string& name, Color color) {
      if (std::ranges::find(coloured_, name) != coloured_.end()) return;  // the first one stays
      coloured_.push_back(name);
      boxes_.at(name)->setFill(color);
      boxes_.at(name)->setZ(1);  // a long name beside it would cover it
    };
    // Coloured before the walk, so that a circle leading back here doesn't repaint it.
    colour(from, tapped);
    const bool out = way == tools::Way::includes;
    tools::follow(modules_, from, way, [&](const std::string& one, const std::string& other, int depth) {
      const Color color = depth == 0 ? (out ? needs : serves) : (out ? needs_further : serves_further);
      // Both names have a box, since follow reports only modules of the map and the constructor
      // placed each of them. The line is drawn even if the other box already has its colour.
      lines_->addLine({boxes_.at(one)->position(), boxes_.at(other)->position()}, 1, color);
      colour(other, color);
    });
  }

  // Built before the constructor's body runs, which needs it for the names. If the sources don't
  // lie beside the resources it is empty, and so is the board.
  const tools::Modules modules_ = tools::scan(tools::resources().parent_path() / "src/app");
  Ref<Node> board_ = make<Node>();
  Ref<Shape> lines_ = make<Shape>();
  std::map<std::string, Ref<Panel>> boxes_;
  std::vector<std::string> coloured_;
};

// Five seconds, then the break-out runner, for somebody under arrest and the price of his bail.
class TestScene final : public ToolScene {
 public:
  TestScene(LogicMsg_pb::CriminalInfo arrested, int64_t coins, Leave leave) : ToolScene(std::move(leave)), arrested_(std::move(arrested)), coins_(coins) {}

 private:
  void onEnter() override {
    // Counted from entering the scene, not from building it.
    after(5, [this] { doors::breakOut(arrested_, coins_); });
  }
  LogicMsg_pb::CriminalInfo arrested_;
  int64_t coins_;
};

struct CtrlTestScene final : ToolScene {
  explicit CtrlTestScene(Leave leave) : ToolScene(std::move(leave)) {}
};

SCENE("GrammarScene", GrammarScene, Leave);
SCENE("RequireScene", RequireScene, Leave);
SCENE("TestScene", TestScene, LogicMsg_pb::CriminalInfo, int64_t, Leave);
SCENE("CtrlTestScene", CtrlTestScene, Leave);

}  // namespace
