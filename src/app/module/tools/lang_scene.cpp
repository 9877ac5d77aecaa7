// The translators' workbench with its buttons. Only developers come here.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/helper/pop.h"
#include "app/module/tools/module_graph.h"
#include "app/module/tools/workbench.h"
#include "app/system/file.h"
#include "stage/list.h"

using namespace stage;

namespace {

// The last row of the language list bears this text. A tap on it opens the input and leaves the
// choice as it was.
constexpr const char* more = "Add...";

// One item of a list is chosen; the choice moves with a tap.
class Choice {
 public:
  explicit Choice(Ref<List> list) : list_(std::move(list)) {}
  void add(const std::string& text, size_t at) {
    const auto item = list_->itemTemplate()->clone();
    setRich(*item->child<Label>("txt"), text);
    list_->insert(item, at);
  }
  // The exchange stores the new row and hands back the old one, so the old mark fades out and the
  // new one in. A negative number chooses nothing; any other must be a row of the list.
  void choose(int at) {
    if (const auto before = std::exchange(at_, at); before >= 0) list_->items()[size_t(before)]->child("on")->run(fadeOut(0.3f));
    if (at >= 0) list_->items()[size_t(at)]->child("on")->run(fadeIn(0.3f));
  }
  int at() const { return at_; }

 private:
  Ref<List> list_;
  int at_ = -1;
};

}  // namespace

class LangScene final : public GameScene {
 public:
  explicit LangScene(std::function<void()> leave) {
    lang::load();  // what is translated are the game's own texts
    csv::load();
    for (const auto& language : bench_.languages()) languages_.add(language, languages().size());
    // This row stays last, so from here on the list is one longer than the number of languages.
    // With three languages it has four rows, and a tap on row 3 asks for a new name.
    languages_.add(std::string("<g>") + more, languages().size());
    for (const auto& type : Workbench::types()) types_.add(type, main_node->child<List>("box_types/types")->items().size());
    types_.choose(0);
    main_node->child<List>("box_languages/languages")->onItem([this](Node&, size_t at) {
      if (at + 1 == languages().size())
        ask();
      else
        languages_.choose(int(at));
    });
    main_node->child<List>("box_types/types")->onItem([this](Node&, size_t at) { types_.choose(int(at)); });
    btn_tag_->onTouch(app.commClickHandler([this] { btn_tag_->setPressed(!btn_tag_->pressed()); }));
    main_node->child("txt_tag")->onTouch(app.commClickHandler([this] { btn_tag_->setPressed(!btn_tag_->pressed()); }));
    main_node->child("btn_export")->onTouch(app.commClickHandler([this] { work(true); }));
    main_node->child("btn_import")->onTouch(app.commClickHandler([this] { work(false); }));
    main_node->child("btn_back")->setVisible(bool(leave));
    if (leave) main_node->child("btn_back")->onTouch(app.commClickHandler(std::move(leave)));
  }

 private:
  const std::vector<Ref<Node>>& languages() { return main_node->child<List>("box_languages/languages")->items(); }
  void onEnter() override {
    if (languages().size() > 1)
      languages_.choose(0);
    else
      ask();
  }

  void ask() {
    helper::pop::input("Input language", {.press = [this](const std::string& typed) {
                         if (!bench_.add(typed)) return log("<r>" + LANG("TOOLS_LANGUAGE_NAME"));
                         const bool first = languages().size() == 1;
                         // The new row goes just before the last one: with two languages the list
                         // has three rows and the new language takes index 2. Rows before it keep
                         // their numbers, so the choice still fits.
                         languages_.add(typed, languages().size() - 1);
                         if (first) languages_.choose(0);
                       }});
  }

  void work(bool out) {
    if (bench_.languages().empty()) return log("<r>no language config yet!");
    if (languages_.at() < 0) return log("<r>select language first!");
    // The name comes from the row itself. bench_.languages() is sorted, while a language added
    // since the scene opened stands at the end, so the row number wouldn't fit there.
    const auto language = richOf(*languages()[size_t(languages_.at())]->child<Label>("txt"));
    const auto type = Workbench::types()[size_t(types_.at())];
    const bool tag = btn_tag_->pressed();
    log(fmt::format("{} lang=<g>{}<=>, type=<g>{}<=>, tag=<g>{}<=> ...", out ? "export" : "import", language, type, tag));
    // The work runs in one go, so the pause leaves time to draw the line just logged. The values
    // are copied, and a tap during the pause no longer changes them.
    after(0.3f, [=, this] { out ? bench_.exportTexts(language, type, tag) : bench_.importTexts(language, type); });
  }

  void log(const std::string& line) {
    const auto list = main_node->child<List>("box_log/log");
    list->append(make<RichText>(line, RichLook{.font = 16, .color = COLOR_DARK_BROWN, .width = list->size().w}));
    list->scrollTo(100, 0.1f);
  }

  // The log function needs main_node, which the next member's initialiser sets. This works because
  // the constructor of Workbench stores the function and logs nothing.
  Workbench bench_{helper::file::writablePath() + "Translate", tools::resources(), [this](const std::string& line) { log(line); }};
  // Members are built in the order they are declared. Loading the layout here sets main_node
  // before the two choices below look for their lists in it, so this line must stay above them.
  Ref<Button> btn_tag_ = (main_node = app.loadJson(this, "tools/LangScene"))->child<Button>("btn_tag");
  Choice languages_{main_node->child<List>("box_languages/languages")}, types_{main_node->child<List>("box_types/types")};
};
SCENE("LangScene", LangScene, std::function<void()>);
