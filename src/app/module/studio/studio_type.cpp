// The plan of a game: a subject, a type that suits it, a platform and a name. The server says what it will cost.
#include <algorithm>
#include <array>
#include <optional>
#include <set>

#include "app/app.h"
#include "app/comm/random_name.h"
#include "app/component/rich_text.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/config/limits.h"
#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/new_hint.h"
#include "app/csv/tables/studio.h"
#include "app/global/company.h"
#include "app/global/dev_match.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/player.h"
#include "app/global/tips.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/layout.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/reward_pairs.h"
#include "app/helper/rewards.h"
#include "app/helper/time.h"
#include "app/module/studio/making.h"
#include "app/module/studio/platform_picker.h"
#include "app/net/commands/console.h"
#include "app/net/commands/develop.h"
#include "app/net/commands/player.h"
#include "app/system/calm.h"
#include "app/system/node_ext.h"
#include "app/system/upward.h"
#include "stage/edit.h"
#include "stage/layout.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

// Leads the player through the plan of a game in the order of At: a subject, a type, a free name,
// a quote, then changes until the team's window takes over. The state in at_ decides which answers
// count, and stand() derives from it which papers show and where. Requests for names and quotes
// are remembered as sent; if the wish has changed by the time an answer comes, the request is made
// again. asked_ is the platform to be quoted, platform_ that of the last accepted quote, and the
// plan is handed on only when both have the same id.
constexpr int everything = 15;  // subjects, and types
constexpr int most_tries = 20, all_pieces = 6;
constexpr int tip_level = 10;  // up to it, somebody tells which type suits a subject
constexpr float chosen_scale = 1.22f;
// Tags the slide of left_, so that stand() can stop this one action by itself.
constexpr int sliding = 1;

class StudioType final : public GameSetup {
 public:
  // A 0 for subject, type or platform means that it was not given. Only with both subject and type
  // does the window make the two choices itself.
  StudioType(int no, Back from, int subject, int type, int64_t platform)
      : GameSetup("studio/StuioType", {.mask_closable = true}), company_no_(no), subject_(subject), type_(type), preset_(subject && type) {
    setName("StudioType");
    const auto& studio = studioAt(no);
    // The platform given comes first, then the studio's scope_set, but never less than 1: a
    // scope_set of 0 asks for 1.
    asked_.set_id(platform ? platform : std::max<int64_t>(1, studio.scope_set()));
    platform_ = asked_;
    back = std::move(from);
    subjects_ = subjects(studio);
    // Without a row types_ stays empty, and the list of types then holds just the tile for adding
    // one.
    if (const auto row = csv::studio(studio.decorate(), studio.lv())) types_ = csv::numbers(row->game_type);
    // The order fixes the numbers of the tiles, which developTips works out from the position in
    // types_.
    std::ranges::sort(types_);
    wire();
    fill(*left_, Aspect::subject);
    stand();
    if (preset_) preset();
    helper::action::panelComeIn(*main_node);
    listenAll();
  }
  void platformsChanged() override {
    setVisible(true);
    picker_.fill();
  }
  void leave() override {
    back = {};
    removePopSelf();
  }

 private:
  void wire() {
    // The catcher at 77 covers the left paper but not the right one at 88: a tap beside the type
    // list reaches the catcher while the list itself stays in use.
    for (const auto& [node, z] : {std::pair(left_, 66), {right_, 88}, {catcher_, 77}, {price_, 999}, {name_panel_, 999}, {rewards_, 999}}) node->setZ(z);
    name_->setName("StudioSetNameEditBox");
    name_->setHint(LANG("DEVELOP_NAME_NAME"));
    name_panel_->child("btn_guimo")->onTouch(app.commClickHandler([this] { picker_.open(*name_panel_->child("btn_guimo")); }));
    name_panel_->child("btn_dice")->onTouch(app.commClickHandler([this] { name_->setText(RandGameName_Client(subject_, type_)); }, ClientApp::each_tap));
    name_panel_->child("StudioGoFenPeiBtn")->onTouch(app.commClickHandler([this] { onSure(); }));
    for (const auto& paper : {right_, price_})
      paper->child("btn_close")->onTouch(app.commClickHandler([this] {
        if (upward::isForceOver()) removePopSelf();
      }));
    catcher_->onTouch([this](Node&, const Touch& touch) {
      // Where the touch started goes to goBack, not where it ended, so a finger that slides off a
      // paper does not count as a step back.
      if (touch.phase == Touch::ended && !meantElse(*catcher_, touch.at)) goBack(touch.start);
    });
  }
  void listenAll() {
    listenTo(PLAYER_CHECK_NAME, [this](int, std::string_view body, int error) { onChecked(body, error); });
    listenTo(DEVELOP_COST, [this](int, std::string_view body, int error) { onQuote(body, error); });
    listen<CONSOLE_LIST>([this](const auto& consoles) {
      picker_.setList(consoles);
      for (const auto& console : consoles.list())  // the studio remembers no more of its last one than the id
        for (auto* known : {&asked_, &platform_})
          if (known->id() == console.id()) *known = console;
      // Until a list has come, platform_ may hold nothing but an id, while the icon of a console
      // depends on its type().
      showPlatform();
    });
  }
  // Asks again for what the present state waits for: the name in naming and checking, the quote in
  // pricing. In the other states a quote is due only if a change of platform has not been answered
  // yet.
  void askServer() override {
    app.net.send<CONSOLE_LIST>();
    if (at_ == At::naming || at_ == At::checking) return check(wanted_);
    if (at_ == At::pricing || asked_.id() != platform_.id()) askQuote(asked_);
  }
  void onEnter() override { global->done("new_game.opened"); }
  void layoutRevise() override {
    for (const auto& side : {left_, right_}) fit(*side);
    for (const auto& [panel, way] : panels()) {  // the layout has put them where they belong
      // These panels move by differences, so the rest of an unfinished move would carry them away
      // from the place they have just been given.
      panel->stop();
      if (at_ < At::arriving) panel->setVisible(false);
    }
    stand();
  }

  // ---- What can be made here ----
  static std::vector<csv::Number> subjects(const CompanyInfo& studio) {
    // The set merges the subjects of all the studio's people and sorts them: {3, 1} and {1, 5}
    // give 1, 3, 5. A studio without people gets an empty list.
    std::set<csv::Number> all;
    for (const auto& one : global->company.studioEmployee(studio.no()))
      if (const auto row = csv::employee(EmployeeManager::kindOf(one->employee_id())))
        for (const auto subject : csv::numbers(row->game_subject)) all.insert(subject);
    return {all.begin(), all.end()};
  }

  const std::vector<csv::Number>& known(Aspect aspect) const { return aspect == Aspect::subject ? subjects_ : types_; }

  void fill(Node& side, Aspect aspect) {
    const auto list = side.child<List>("list_all");
    list->removeItems();
    const auto& ids = known(aspect);
    // As long as fewer than 15 are known, one more tile offers to add some: 7 ids make 8 tiles in
    // three rows, 15 ids make 15 in five.
    const size_t tiles = ids.size() + (ids.size() < everything);
    for (size_t i = 0; i < tiles; ++i) {
      const size_t column = i % 3;
      // Each third tile starts a row whose cells are all hidden, and a cell shows once it is used.
      // Index 7 is panel2 of the third row; panel3 there stays hidden.
      if (!column) {
        const auto row = copyOf(*main_node->child("item"));
        for (const char* cell : {"panel1", "panel2", "panel3"}) row->child(cell)->setVisible(false);
        list->append(row);
      }
      const auto cell = list->items().back()->child("panel" + std::to_string(column + 1));
      cell->setVisible(true);
      if (i < ids.size())
        setRow(*cell, int(i) + 1, aspect, int(ids[i]));
      else
        setMore(*cell, aspect);
      popIn(*cell, 0.1f * float(i));
    }
    fit(side);
  }
  // As high as what it offers, and a row that waits to be filled.
  static void fit(Node& side) {
    constexpr size_t most = everything / 3;
    constexpr float frame = 86, row = 104;
    // Three filled rows count as four and give a height of 86 + 4 * 104 = 502; five filled rows
    // stay five, the most there can be.
    const size_t rows = std::min(most, side.child<List>("list_all")->items().size() + 1);
    side.setSize({side.size().w, frame + row * float(rows)});
    // Only after setSize, so that the parts are laid out against the new height.
    for (const auto& part : side.children()) reviseLayout(*part);
    for (size_t i = 1; i <= most; ++i) side.child("hollows" + std::to_string(i))->setVisible(i <= rows);
  }

  // The tiles come one after the other, a tenth of a second apart, and each takes touches only
  // when it has grown to full size.
  static void popIn(Node& cell, float delay) {
    cell.setScale(0);
    cell.setTouchable(false);
    cell.run(wait(delay).then(scaleTo(1, 0.15f).ease(backOut)).then(call([&cell] { cell.setTouchable(true); })));
  }

  void setRow(Node& cell, int place, Aspect aspect, int id) {
    const auto tile = cell.child<Button>("child");
    show(*tile, aspect, id);
    // Carries the place in the list, counted from 1, and not the id; developTips finds the type
    // tiles by it.
    cell.setName((aspect == Aspect::subject ? "StudioSubjectItem_" : "StudioTypeItem_") + std::to_string(place));
    cell.onTouch(app.commClickHandler([this, aspect, id] { decide(aspect, id); }));
    // A grade appears on types alone, and only when one is known and all six pieces are found. The
    // other tiles keep the empty score that show() gave them.
    const bool rated = aspect == Aspect::type && global->devMatch.getMatch(subject_, id) > 0 && global->devMatch.getPieceNum(subject_, id).second == all_pieces;
    if (rated) tile->child<Sprite>("score")->setPicture(gradeIcon(global->devMatch.getMatch(subject_, id)));
  }

  void setMore(Node& cell, Aspect aspect) {
    const auto tile = cell.child<Button>("child");
    tile->setPicture("#ui/button_plain", "#ui/pressed_plain");
    const auto plus = make<Sprite>("#ui/plus");
    plus->setScale(1.6f);
    helper::layout::addChildCenter(*tile, plus);
    cell.setName(aspect == Aspect::subject ? "add_sub" : "add_type");
    cell.onTouch(app.commClickHandler([this, aspect] {
      forgetTip();
      const auto& ids = known(aspect);
      doors::subAdd(company_no_, {ids.begin(), ids.end()}, aspect);
    }));
  }

  static std::string gradeIcon(int grade) { return "#parts/game_score_" + std::to_string(std::clamp(grade, 1, 5)); }
  static void show(Button& tile, Aspect aspect, int id) {
    showAspect(tile, aspect, id);
    // The tiles in the catcher serve for one choice after another, so a grade from before has to
    // go.
    tile.child<Sprite>("score")->setPicture("");
  }

  // ---- Where the plan stands. An answer counts only in the state that waits for it ----
  enum class At {
    // The order carries meaning: tests such as at_ < At::arriving or at_ >= At::pricing divide the
    // states, so a new one must go where they still hold.
    subject,
    type,
    naming,  // looks for a name that is free
    pricing,
    arriving,  // the quote is there, and its panels come
    quoted,
    checking,  // the name that the player has settled on
    team       // in a window of its own
  };

  // For steps that change the picture. Naming and pricing look like type, and quoted and checking
  // like arriving, so those are set in at_ directly.
  void go(At next) {
    at_ = next;
    stand(0.3f);
  }

  // What belongs to this state, and where it is; also after a turn of the view.
  void stand(float seconds = 0) {
    const bool lying = view().lying(), first = at_ == At::subject, priced = at_ >= At::arriving;
    const Point middle = main_node->centre();
    // In a lying view the subjects move 258 aside and stay in sight; in an upright one they go 540
    // beyond the height of the view.
    const Point aside = lying ? middle - Point{258, 0} : Point{middle.x, main_node->size().h + 540};
    left_->stop(sliding);
    left_->run(moveTo(first ? middle : aside, seconds).tagged(sliding));
    left_->child("mask")->setVisible(!first);
    main_node->child("adviser")->setVisible(lying && first && upward::isForceOver());  // in the tutorial she stands at the other side
    right_->setVisible(!first);
    right_->setZ(priced ? 55 : 88);  // the catcher lies between
    right_->child("mask")->setVisible(priced);
    left_->child("btn_close")->setVisible(first);  // of all crosses only the foremost is there
    right_->child("btn_close")->setVisible(!priced);
    catcher_->setVisible(!first);
    // From arriving on, showMatch, showRewards and comeIn decide about these parts. The earlier
    // states clear away what a former quote has left.
    if (priced) return;
    for (const char* tile : {"right_item", "hclj"}) catcher_->child(tile)->setVisible(false);
    rewards_->setVisible(false);
  }

  void decide(Aspect aspect, int id) {
    const bool subject = aspect == Aspect::subject;
    // A type may be chosen again while its name or quote is still on the way. onChecked and
    // onQuote ask anew if what was sent is no longer what is wanted.
    if (subject ? at_ != At::subject : at_ < At::type || at_ > At::pricing) return;  // the finger was down before that
    subject ? chooseSubject(id) : chooseType(id);
  }
  void chooseSubject(int id) {
    // Set before the types are filled in, because setRow looks up their grades for this subject.
    subject_ = id;
    go(At::type);
    choose("left_item", Aspect::subject, id);
    fill(*right_, Aspect::type);
    // After fill(), since the tip points at one of the tiles made there.
    if (!preset_) developTips();
    global->done("new_game.subject_chosen");
  }

  // The chosen one, large, with a glow that breathes.
  Ref<Button> choose(const char* name, Aspect aspect, int id) {
    const auto tile = catcher_->child<Button>(name);
    show(*tile, aspect, id);
    // The tile may still be growing from the last choice; each choice starts again from nothing.
    tile->stop();
    tile->setVisible(true);
    tile->setScale(0);
    tile->run(scaleTo(chosen_scale, 0.3f).ease(backOut));
    const auto glow = tile->child("guang");
    // The glow runs for ever, so without this each new choice would add another one on top.
    glow->stop();
    glow->run(fadeTo(155, 0.8f).then(fadeTo(255, 0.8f)).forever());
    return tile;
  }

  void chooseType(int id) {
    forgetTip();
    type_ = id;
    // Each choice of a type gets the full number of tries, and at_ has to be naming before the
    // request, as onChecked drops answers in other states.
    tries_ = 0;
    at_ = At::naming;
    tryName();
    global->done("new_game.type_chosen");
  }

  void preset() {
    chooseSubject(subject_);
    after(1, [this] {
      // The player can tap a type himself during that second; at_ has then moved on and his choice
      // stands.
      if (at_ == At::type) chooseType(type_);
    });
  }

  // ---- Names: one is found first, and what the player makes of it is checked at the end ----
  void tryName() { check(RandGameName_Client(subject_, type_)); }
  // wanted_ changes in any case, sent_name_ only if the request goes out. The difference tells
  // onChecked that an answer belongs to an earlier name.
  void check(const std::string& name) {
    wanted_ = name;
    if (app.net.send<PLAYER_CHECK_NAME>([&](auto& request) { request.set_key(name); })) sent_name_ = name;
  }

  void onChecked(std::string_view body, int error) {
    if (at_ != At::naming && at_ != At::checking) return;
    if (sent_name_ != wanted_) return check(wanted_);  // that was the one before
    if (at_ == At::checking) {
      // Back to quoted first: after a refused name, or a quote for another platform, the player
      // has to confirm once more. handOff sets its own state.
      at_ = At::quoted;
      if (error) return helper::pop::message(LANG("STUDIO_WORK_INPUT_NAME_NOT"));
      return asked_.id() == platform_.id() ? handOff() : askQuote(asked_);  // of another platform he sees the price first
    }
    // Refusals 1 to 19 fetch another name; the 20th falls through with the error still set and
    // leads back to the types.
    if (error && ++tries_ < most_tries) return tryName();
    at_ = error ? At::type : At::pricing;
    Base_pb::StringKey none;
    if (error) return void(readAnswer(none, body, error));  // says why
    askQuote(asked_);
  }

  void onSure() {
    if (at_ < At::arriving) return;
    const std::string& name = name_->text();
    if (name.empty()) return helper::pop::message(LANG("SET_NAME_NIL"));
    if (helper::pop::tooLong(name, limits::name)) return;
    // Set before the request so that its answer counts. A second press in the meantime checks the
    // text as it then stands.
    at_ = At::checking;
    check(name);
  }

  // ---- The quote ----
  void askQuote(const ConsoleInfo& platform) {
    asked_ = platform;
    // The serialized request allows one comparison to cover studio, type, subject and platform.
    // sent_plan_ takes it only if the request goes out, which lets onQuote notice an answer to an
    // older plan.
    const std::string plan = wish().SerializeAsString();
    if (app.net.send(DEVELOP_COST, plan)) sent_plan_ = plan;
  }
  DevelopCostReq wish() const {
    DevelopCostReq wish;
    wish.set_company_no(company_no_);
    wish.set_type(type_);
    wish.set_subject(subject_);
    wish.set_scope(asked_.id());
    return wish;
  }
  void pick(const ConsoleInfo& platform) {
    if (at_ < At::arriving) return;
    // Also drops a name check under way, as onChecked ignores answers in quoted: the new price is
    // seen before the plan goes on.
    at_ = At::quoted;
    askQuote(platform);
  }

  void onQuote(std::string_view body, int error) {
    if (at_ < At::pricing || (at_ == At::team && error)) return;            // the team's window says why
    if (wish().SerializeAsString() != sent_plan_) return askQuote(asked_);  // he has chosen something else meanwhile
    DevelopCostResp answer;
    if (!readAnswer(answer, body, error)) return refused();
    quote_ = answer;
    // Only an accepted quote moves platform_, so it stays something that refused() can return to.
    platform_ = asked_;
    showQuote();
    // A quote for another platform just changes the figures; the panels come in once, with the
    // first quote of a plan.
    if (at_ != At::pricing) return;
    go(At::arriving);
    showMatch();
    showRewards();
    // Waits until the slide of 0.3 seconds that go() has started is over.
    after(0.4f, [this] { comeIn(); });
  }

  // The studio's last console may be used up, or its licence over: a new plan then gets a quote for the first platform.
  void refused() {
    // With an earlier quote on show, its platform simply stands again.
    if (at_ != At::pricing) return void(asked_ = platform_);
    // Ends the retry as well: if the first platform is refused in its turn, the player is back at
    // the types and nothing more is asked.
    if (platform_id::is(asked_.id())) return go(At::type);
    ConsoleInfo first;
    first.set_id(1);
    askQuote(first);
  }

  void showQuote() {
    app.net.send<CONSOLE_LIST>();
    const auto text = [this](int line, const lang::Value& value) {
      setRich(*price_->child<Label>("Text_" + std::to_string(line)), LANG("STUDIO_WORK_PIPEI_TEXT", line, {value}));
    };
    text(1, {"num", quote_->record_num()});
    text(2, {"text", helper::mystring::grouped(quote_->temp_cost())});
    text(3, {"text", helper::time::intToCountDown(quote_->temp_second(), {.color = "bb"})});
    text(4, {"text", quote_->energy_cost()});
    showPlatform();
  }
  void showPlatform() {
    const auto id = platform_.id();
    name_panel_->child<Sprite>("btn_guimo/platform")->setPicture(platform_id::is(id) ? platformIcon(int(id)) : consoleIcon(platform_.type()));
  }

  void showMatch() {
    const auto badge = choose("right_item", Aspect::type, type_)->child<Sprite>("score");
    const int last = quote_->match().last_piece(), pieces = quote_->match().piece(), grade = quote_->match().subject_hint();
    const auto piece = [](int count) { return "#parts/piece" + std::to_string(std::clamp(count, 0, all_pieces)); };
    // The action gets a bare pointer, since the badge runs it and a Ref inside would let the badge
    // keep itself alive.
    const auto become = [badge](const std::string& picture) { return call([badge = badge.get(), picture] { badge->setPicture(picture); }); };
    badge->stop();
    // A turn that was stopped halfway leaves the badge thin or swollen.
    badge->setScale(1);
    // Begins with what was known before: the grade if all six pieces were there, otherwise the
    // last count. With last 4 and pieces 5 the fourth picture then turns into the fifth.
    badge->setPicture(last == all_pieces && grade > 0 ? gradeIcon(grade) : piece(last));
    if (pieces == last) return;
    // Something new is known: the piece turns over, and the last one shows the whole.
    Action found = wait(0.3f).then(scaleTo(1.5f, 0.5f)).then(scaleTo({0, 1.5f}, 0.1f)).then(become(piece(pieces))).then(wait(0.1f)).then(scaleTo(1, 0.2f));
    // From 5 to 6 the sixth piece shows only briefly: it shrinks away under the animation and the
    // grade grows in its place.
    if (pieces == all_pieces)
      found = std::move(found)
                  .then(call([badge = badge.get()] { helper::component::addAnimation(*badge, "posuixuanzhuan", removeSelf(), {}, 1); }))
                  .then(scaleTo(0, 0.6f))
                  .then(become(gradeIcon(grade)))
                  .then(scaleTo(1, 0.2f).ease(backOut));
    badge->run(std::move(found));
  }

  void showRewards() {
    // Shown only while the match has no grade yet and the server has listed something to win.
    const bool first = !quote_->match().subject_hint() && quote_->first_rewards().list_size();
    rewards_->stop();
    rewards_->setVisible(first);
    if (!first) return;
    const auto panel = rewards_->child("reward_panel");
    panel->clear();
    helper::logic::addReward(*panel, pairsOf(quote_->first_rewards()), true, "<w>");
    rewards_->setOpacity(0);
    rewards_->run(fadeIn(1));
  }

  void comeIn() {
    for (const auto& [panel, way] : panels()) {
      panel->setVisible(true);
      // Put out by its way and brought back by the same amount, it ends where the layout had it.
      // This works only if each move starts from there, so goBack returns the panels too.
      panel->setPosition(panel->position() + way);
      panel->run(moveBy(way * -1, 0.35f).ease(backOut));
    }
    const auto sign = catcher_->child("hclj");
    sign->setVisible(true);
    sign->setScale(0);
    sign->run(scaleTo(1, 0.25f).ease(backOut));
    helper::component::addAnimation(*sign, "yfhcb", removeSelf(), {}, -1);
    name_->setText(wanted_);
    after(0.4f, [this] {
      // A platform picked or a name confirmed during these 0.4 seconds has already changed the
      // state, which then stays as it is.
      if (at_ == At::arriving) at_ = At::quoted;
    });
    if (picker_.haveDiy() && !global->guide.isGuideOver(FunGuideType::DiyMaster)) global->guide.slg_startGuide(FunGuideType::DiyMaster);
  }

  // ---- Back ----
  void goBack(Point at) {
    if (!upward::isForceOver()) return;
    // A touch that starts on one of these papers belongs to it and is no step back.
    for (const auto& paper : {price_, name_panel_, rewards_})
      if (paper->visible() && paper->box().holds(main_node->toLocal(at))) return;
    // A preset plan runs on by itself until its first quote, and panels that are still coming in
    // must not be sent out again.
    if (at_ == At::arriving || (preset_ && !quote_)) return;
    // Before the quote a step leads to the subjects, after it to the types, so from the price it
    // takes two to reach the subjects.
    if (at_ < At::arriving) {
      forgetTip();
      return go(At::subject);
    }
    go(At::type);
    // Hidden first and then moved home unseen, because comeIn starts from that place.
    for (const auto& [panel, way] : panels()) panel->run(moveBy(way, 0.25f).ease(easeIn()).then(hide()).then(moveBy(way * -1, 0)));
  }

  // ---- On to the team ----
  void handOff() {
    at_ = At::team;
    // Hidden and not closed: if the team's window is left undone, comback shows the same plan
    // again in quoted.
    setVisible(false);
    // quote_ is filled by now, since checking can only follow an accepted quote. The callback
    // holds this window weakly and does nothing once it is gone.
    doors::studioDistribution({.studio = company_no_,
                               .subject = subject_,
                               .type = type_,
                               .name = wanted_,
                               .scope = platform_.id(),
                               .cost = quote_->temp_cost(),
                               .match = quote_->match(),
                               .comback = [self = Weak<StudioType>(this)](bool done) {
                                 if (const auto setup = self.lock()) setup->comback(done);
                               }});
    global->done("team.opened");
  }
  void comback(bool done) {
    if (done) return leave();
    at_ = At::quoted;
    setVisible(true);
  }

  // ---- Which type suits the subject ----
  void developTips() {
    const auto row = csv::new_hint(0, subject_, 0);
    if (!row || global->player.level() > tip_level || global->tips.haveTips(0, subject_) || !upward::isForceOver()) return;
    const auto suits = std::ranges::find(types_, row->type_id);
    // Counted from 1 like the names in setRow. Type 5 in {2, 5, 9} gives place 2 and a wait of 0.3
    // seconds, just after that tile has grown at 0.25. A type that is not there gives place 4, and
    // the tip points at the chosen subject.
    const auto place = suits - types_.begin() + 1;
    tip_ = after(0.1f * float(place) + 0.1f, [this, row, place, here = suits != types_.end()] {
      const auto tile = here ? right_->seek("StudioTypeItem_" + std::to_string(place)) : Ref<Node>(catcher_->child("left_item"));
      showTip(*this, *tile, row->content_1, right_->seek("add_type"));
      // Noted only once the tip is shown, so one that was cancelled while waiting can come another
      // time.
      global->tips.tipsEnd(0, subject_);
    });
  }
  void forgetTip() {
    // Covers both cases: a tip that still waits is cancelled, and one on show is hidden.
    unschedule(std::exchange(tip_, 0));
    hideTip(*this);
  }

  // With the way each goes as it leaves.
  std::array<std::pair<Node*, Point>, 2> panels() {
    // At least 560, more in a high view: a height of 900 gives 530 and so 560, a height of 1200
    // gives 680.
    const float out = std::max(560.f, main_node->size().h / 2 + 80);
    return {{{price_.get(), {0, out}}, {name_panel_.get(), {0, -out}}}};
  }

  Ref<Node> left_ = main_node->child("left_bg"), right_ = main_node->child("right_bg"), catcher_ = main_node->child("left_layout");
  Ref<Node> price_ = main_node->child("pipei"), name_panel_ = main_node->child("name_and_guimo"), rewards_ = main_node->child("dev_first_bg");
  // Looked up in name_panel_, so it has to be declared after it.
  Ref<Edit> name_ = name_panel_->child<Edit>("text_in");
  PlatformPicker picker_{*main_node, [this](const ConsoleInfo& chosen) { pick(chosen); }};

  At at_ = At::subject;
  int company_no_, subject_, type_;
  const bool preset_;  // both were settled by whoever opened it
  std::vector<csv::Number> subjects_, types_;
  std::string wanted_, sent_name_;        // the name, and the one that was sent last
  std::optional<DevelopCostResp> quote_;  // the last one that was accepted
  ConsoleInfo asked_, platform_;          // what the next quote is for, and what that one was for
  std::string sent_plan_;                 // what was sent last
  int tries_ = 0, tip_ = 0;
};
WINDOW(doors::studioType, StudioType);

}  // namespace
