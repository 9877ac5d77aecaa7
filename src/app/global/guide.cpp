#include "app/global/guide.h"

#include <algorithm>

#include "app/app.h"
#include "app/config/ids.h"
#include "app/csv/tables/guide.h"
#include "app/csv/tables/guide_stage.h"
#include "app/csv/tables/npc_mission_dialog.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/develop.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/global/mission.h"
#include "app/global/player.h"
#include "app/global/pop.h"
#include "app/global/windows.h"
#include "app/global/zonebuild.h"
#include "app/net/commands/guide.h"
#include "app/system/log.h"
#include "app/system/popup_layer.h"
#include "app/system/top_window.h"

using namespace stage;
using LogicMsg_pb::GuideStatus;

GuideLook guide_look;

namespace {

constexpr int End = 2;                         // the one status that means anything here
constexpr int studio_built = 4;                // what ends a guide early
constexpr double ask_again = 2.5, let_go = 6;  // seconds after a tap that nothing has come of

bool skipped() { return app.config.game.IS_SKIP_GUIDE; }
int lastForced() { return app.config.game.FORCE_END_ID; }

Ref<Node> onScene(std::string_view name) { return running() ? running()->find(name) : Ref<Node>(); }
void removeFromScene(std::string_view name) {
  if (const auto node = onScene(name)) node->remove();
}
void removeStep() {
  for (const char* shown : {"GuideLayer", "DialogLayer"}) removeFromScene(shown);
}

csv::Number stageId(const csv::Guide& guide, int number) {
  using G = csv::Guide;
  constexpr csv::Number G::*stages[] = {&G::stage1, &G::stage2, &G::stage3,  &G::stage4,  &G::stage5,  &G::stage6,  &G::stage7,
                                        &G::stage8, &G::stage9, &G::stage10, &G::stage11, &G::stage12, &G::stage13, &G::stage14};
  return number >= 1 && number <= int(std::size(stages)) ? guide.*stages[number - 1] : 0;
}

// The one to whom the first game is sold. Others may have come meanwhile, and he may want something else.
bool travellerWaits() {
  return std::ranges::any_of(global->mission.getUnCompleteMission(MissionManager::order), [](const auto& order) {
    const auto visitor = csv::npc_mission_dialog(order->dialog_id());
    return visitor && visitor->npc == "tourist" && !MissionManager::isNeedHelp(*order);
  });
}

// A guide is begun anew when the game was closed in the middle of it. What it asks for may have been done by then.
bool doneBefore(int guide) {
  constexpr int first_studio = 1, second_employee = 161, first_game = 7003;
  const auto& studio = global->company.getCompany(first_studio);
  const auto& he = global->employee.getEmployeeBy32ID(person::first);
  const auto& game = global->develop.getDevelop(first_studio);
  switch (guide) {
    case 1: return !global->player.name().empty();
    case 2: return studio && (studio->lv() > 0 || studio->is_lv_up());
    case 5: return he && he->company_no() > 0;
    case 7: return game || global->item.getItemNum(first_game) > 0;
    case 8: return !game || game->end_time() <= global->comm.server_time;
    case 10: return !travellerWaits();
    case 11: return bool(global->employee.getEmployeeBy32ID(second_employee));
    default: return false;
  }
}

bool builds(int guide) { return csv::guide(guide)->pertain == studio_built; }

void leave(GuideManager& guide) {
  removeStep();
  if (const auto end = std::exchange(guide.guide_end_fun, {})) end();
  guide.slg_resetState();
  guide.slg_startGuide();
}

}  // namespace

GuideManager::~GuideManager() { cancel(care_); }

// ---- What is over ----

bool GuideManager::setData(const LogicMsg_pb::GuideStatusList& list, bool refresh) {
  const bool first = !std::exchange(known_, true);
  status_list_ = list;
  last_guide = 0;
  for (const GuideStatus& guide : list.list()) {
    if (guide.guide_status() != End) continue;
    status_map_.insert(guide.guide_id());
    if (guide.guide_id() <= lastForced()) last_guide = std::max(last_guide, guide.guide_id());
  }
  if (!care_) care_ = every(0.5, [this] { takeCare(); });
  if (refresh && !first) return false;
  if (!skipped() && last_guide < lastForced() && guide_look.prepare) guide_look.prepare(int(csv::guide(last_guide + 1)->voice));
  return true;
}

const GuideStatus* GuideManager::getGuideInfoById(int id) const {
  const auto found = std::ranges::find(status_list_.list(), id, &GuideStatus::guide_id);
  return found == status_list_.list().end() ? nullptr : &*found;
}

bool GuideManager::isForceOver() const { return skipped() || !now_guide || now_guide > lastForced(); }
bool GuideManager::isFunGuide() const { return !skipped() && now_guide > 100; }

bool GuideManager::isGuideEndById(int id) const {
  const GuideStatus* guide = getGuideInfoById(id);
  return skipped() || (guide && guide->guide_status() == End);
}
bool GuideManager::isGuideOver(int id) const { return !skipped() && status_map_.contains(id); }

bool GuideManager::checkGuideLv(int id) const {
  const auto last = csv::guide(id)->end_lv;
  return last < 1 || global->player.level() < last;
}

void GuideManager::sendGuide(int id, int status) {
  app.net.send<GUIDE_SET>([&](auto& guide) {
    guide.set_guide_id(id);
    guide.set_guide_status(status);
  });
  auto& list = *status_list_.mutable_list();
  const auto known = std::ranges::find(list, id, &GuideStatus::guide_id);
  auto& guide = known == list.end() ? *list.Add() : *known;
  guide.set_guide_id(id);
  guide.set_guide_status(status);
  if (status == End) status_map_.insert(id);
  if (id == lastForced() && guide_look.forget) guide_look.forget();
}

void GuideManager::slg_GuideOver(int id) {
  if (id <= 0) id = now_guide;
  if (id > 0 && !skipped()) sendGuide(id, End);
}

// ---- What the player does ----

// It is heard a moment later: what comes next may point at something below the window that is closing, or on the scene that comes.
// The next player doesn't hear it.
void GuideManager::done(std::string_view what) {
  after(0.01, [this, here = std::weak_ptr(here_), what = std::string(what)] {
    if (!here.expired() && running()) hear(what);
  });
}

void GuideManager::hear(const std::string& what) {
  const auto closes = [](const auto& child) {
    const auto* window = dynamic_cast<const PopupLayer*>(child.get());
    return window && window->closing();
  };
  if (running() != app.getCurScene() || std::ranges::any_of(running()->children(), closes)) return done(what);
  if (const int stage = waitingFor(what)) {
    now_stage = stage;
    now_dialog = stage + 1;
    return slg_nextStage();
  }
  const auto begins = [&](int id) {
    const auto guide = csv::guide(id);
    return guide && guide->begins == what;
  };
  if (begins(now_guide)) return;
  if (begins(next_guide) && slg_FunStart(next_guide)) return;  // an arrow has led him here for it
  for (const auto& guide : csv::guide)
    if (begins(int(guide.id)) && slg_FunStart(int(guide.id))) return;
}

// The stage that ends with it: the one that runs, or a later one. Who is ahead of the secretary isn't sent back.
int GuideManager::waitingFor(std::string_view what) const {
  if (!now_guide) return 0;
  for (int number = std::max(now_stage, 1); const auto* step = stageAt(number); ++number)
    if (step->done == what) return number;
  return 0;
}

// In the first games, who is in the district already isn't asked to go there.
int GuideManager::firstHere() const {
  for (int number = 1; const auto* step = isFunGuide() ? nullptr : stageAt(number); ++number)
    if (step->scene_name == app.getCurSceneName()) return number;
  return 1;
}

// ---- From step to step ----

bool GuideManager::slg_FunStart(int id) {
  if (skipped() || !isForceOver() || isGuideOver(id) || !slg_checkGuideStart(id)) return false;
  const bool due = checkGuideLv(id);
  slg_startGuide(id);
  return due;
}

void GuideManager::notEndStart(int id) {
  if (isGuideOver(id) || !running()) return;
  running()->after(0.01f, [id] {
    if (global && !global->guide.now_guide) global->guide.slg_startGuide(id);
  });
}

// No lesson interrupts the first games: they would never be finished.
void GuideManager::slg_startGuide(int id) {
  if (skipped()) return;
  if (id) {
    if (!csv::guide(id) || isGuideOver(id) || !isForceOver()) return;
    if (!checkGuideLv(id)) {
      sendGuide(id, End);
      return checkFunGuide();
    }
    now_guide = id;
  } else if (!known_) {
    return void(app.net.send<GUIDE_LIST>());  // nobody is led through it twice, only because a list was lost
  } else if (last_guide >= lastForced()) {
    slg_resetState();
    deleteGuideMask();
    guide_touch_limit = swallow_touch = false;
    checkFunGuide();
    return global->pop.showPopLayer();
  } else {
    now_guide = last_guide + 1;
  }
  if (slg_checkGuideEnd(now_guide)) return;
  now_dialog = firstHere();
  now_stage = now_dialog - 1;
  slg_nextStage();
}

bool GuideManager::slg_checkGuideEnd(int id) {
  const auto guide = csv::guide(id);
  if (!guide) return false;
  const int what = int(guide->pertain_args);
  const auto built = [](const auto& thing) { return thing && thing->lv() > 0; };
  const bool over = doneBefore(id) || (guide->pertain == 1 && built(global->zonebuild.getZone(what))) ||
                    (guide->pertain == 2 && global->item.getItemNum(what) > 0) || (guide->pertain == studio_built && built(global->company.getCompany(what)));
  if (over) slg_stopGuide();
  return over;
}

void GuideManager::slg_nextStage() {
  if (skipped() || !now_guide) return;
  removeStep();
  if (!isForceOver()) addGuideMask();
  if (!now_stage)
    now_stage = now_dialog = 1;
  else
    ++(now_dialog == now_stage ? now_dialog : now_stage);
  const auto guide = csv::guide(now_guide);
  if (!guide) return;
  if (!stageId(*guide, now_stage)) return slg_stopGuide();
  if (const auto* step = stageNow()) return slg_doStage(*step);
  printft("guide {} has no stage {}", now_guide, now_stage);
  slg_nextStage();
}

const csv::GuideStage* GuideManager::stageAt(int number) const {
  const auto row = csv::guide_stage(stageId(*csv::guide(now_guide), number));
  return row ? &*row : nullptr;
}

void GuideManager::slg_doStage(const csv::GuideStage& step) {
  const bool speaks = now_dialog == now_stage;
  if (speaks ? !step.dialog_id : step.dialog_only > 0) return slg_nextStage();
  seen_ = now();
  if (speaks) {
    deleteGuideMask();
    if (guide_look.showDialog) guide_look.showDialog(step);
    return;
  }
  if (step.again_panel.empty() || onScene(step.again_panel)) return point(step, targetOf(step).get());
  auto* window = openWindow({std::string(step.again_panel)});
  if (window) window->setName(step.again_panel);
  point(step, window && window->main_node ? window->main_node->find(step.node_name).get() : nullptr);
}

void GuideManager::point(const csv::GuideStage& step, Node* target) {
  removeFromScene("GuideLayer");
  target_ = Weak<Node>(target);
  pointed_ = target;
  const bool led = target && !step.is_free;
  deleteGuideMask();
  guide_touch_limit = led && !isForceOver();
  if (!led && !isForceOver()) addGuideMask(false);  // from the hub he might not find back
  if (guide_look.showGuide) guide_look.showGuide(*csv::guide(now_guide), step, target);
}

Ref<Node> GuideManager::targetOf(const csv::GuideStage& step) const {
  if (step.node_name.empty() || !step.again_panel.empty()) return {};
  if (step.node_name == "guide_temp_name" && !temp_name.empty()) return searchNodeGuide(temp_name);
  const auto found = searchNodeGuide(step.node_name, step.parent_name);
  const auto ground = found && step.lingxing ? found->find("panel_0/img_floor") : Ref<Node>();  // a house is tapped on its plot
  return ground ? ground : found;
}

void GuideManager::answered() {
  removeFromScene("GuideLayer");
  seen_ = now();
  if (!isForceOver()) addGuideMask();
  guide_touch_limit = false;  // this one tap may be for the map
}

void GuideManager::missed() {
  guide_touch_limit = false;
  slg_stopGuide();
}

void GuideManager::dialogPlayMusic() {
  delay_play_music = false;
  if (guide_look.speak) guide_look.speak();
}

// Nobody is ever locked out. A screen may open later than its step begins, and a request may be refused: the step points at
// its node as soon as that is there, and once more when nothing has come of a tap. Where no way leads on, the guide begins anew.
void GuideManager::takeCare() {
  const auto* top = topWindow();
  const bool asked = top && top->z() > app.config.game.ZORDER_LEVEL.GUIDE;       // whether he wants to leave: he thinks as long as he likes
  const bool waits = !running() || !now_guide || asked || onScene("_waiting_");  // an answer is on its way, or soon given up
  const auto* step = waits ? nullptr : stageNow();
  if (!step) return void(seen_ = now());
  if (onScene("special_lv_up") && !waitingFor("level.celebrated")) {  // a level out of turn: afterwards she goes on where she was
    removeStep();
    deleteGuideMask();
    return void(seen_ = now());
  }
  if (onScene("DialogLayer") || now_dialog == now_stage) return careForWords(*step);
  careForTarget(*step);
}

void GuideManager::careForWords(const csv::GuideStage& step) {
  if (onScene("DialogLayer")) seen_ = now();
  if (now() - seen_ > 0.9) return slg_doStage(step);                    // they went with their scene
  if (builds(now_guide) && !topWindow()) slg_checkGuideEnd(now_guide);  // no word of hurry any more
}

void GuideManager::careForTarget(const csv::GuideStage& step) {
  const auto shown = onScene("GuideLayer");
  const auto reached = [&step](const Node* target) {
    const Node* top = step.is_free ? nullptr : topWindow();
    while (target && top && target != top) target = target->parent();
    return bool(target);
  };
  const auto* target = target_.get();
  const bool there = shown && target && target->onStage() && reached(target);
  // Builders may be done before anybody has hurried them.
  if (builds(now_guide) && (!there || step.lingxing) && slg_checkGuideEnd(now_guide)) return;
  if (there) return void(seen_ = now());
  if (!shown && now() - seen_ < ask_again) return;
  if (const auto found = targetOf(step); found && reached(found.get())) return point(step, found.get());
  if (shown && !target && pointed_ && isForceOver() && !topWindow()) return leave(*this);
  if (step.node_name.empty() && topWindow()) return void(seen_ = now());  // he reads as long as he likes
  if (now() - seen_ >= let_go) giveUp(step);
}

void GuideManager::giveUp(const csv::GuideStage& step) {
  if (step.is_free && pointed_ && isForceOver()) return leave(*this);  // he has gone elsewhere, as he may: another time
  if (std::exchange(lost_, int(step.id)) != step.id && !step.node_name.empty())
    log(fmt::format("stage {} of a lesson finds no {} below {}", step.id, step.node_name, step.parent_name));
  if (!isForceOver()) return beginAnew();
  if (!topWindow()) return leave(*this);
  if (!onScene("GuideLayer")) point(step, nullptr);
  guide_touch_limit = false;
}

void GuideManager::beginAnew() {
  if (isGuideOver(now_guide)) last_guide = now_guide;
  removeStep();
  slg_resetState();
  const auto all = running()->children();
  for (const auto& child : all)
    if (dynamic_cast<PopupLayer*>(child.get())) {
      PopLayerManager::closed(*child);
      child->remove();
    }
  slg_startGuide();
}

void GuideManager::slg_stopGuide() {
  if (skipped() || !now_guide) return;
  if (now_guide <= lastForced()) last_guide = now_guide;
  slg_GuideOver();
  leave(*this);
}

void GuideManager::slg_resetState() { now_guide = now_stage = now_dialog = 0; }

// ---- Fingers ----

void GuideManager::addGuideMask(bool windows) {
  guide_touch_limit = true;
  if (!running()) return;
  auto mask = onScene("MaskLayer");
  if (!mask) {
    mask = make<Panel>(Color{12, 24, 28, 0});
    mask->setName("MaskLayer");
    mask->setAnchor({0, 0});
    mask->onTouch([](Node&, const Touch&) {});
    running()->add(mask);
  }
  const auto& levels = app.config.game.ZORDER_LEVEL;
  mask->setZ(windows ? levels.GUIDE + 1 : levels.POP - 1);
  mask->setSize(view().size);
  mask->setVisible(true);
}

void GuideManager::deleteGuideMask(bool remove) {
  const auto mask = onScene("MaskLayer");
  if (!mask) return;
  remove ? mask->remove() : mask->setVisible(false);
}

void GuideManager::changeSceneDo() {
  slg_resetState();
  removeStep();
  removeFromScene("fun_guide_node");
  deleteGuideMask();
}

// ---- Names ----

namespace {
void search(Node& node, std::string_view name, std::string_view parent, Ref<Node>& found) {
  for (const auto& child : node.children()) {
    if (!child->visible()) continue;
    if (child->name() == name && (parent.empty() || node.name() == parent)) found = child;
    search(*child, name, parent, found);
  }
}
}  // namespace

Ref<Node> searchNodeGuide(std::string_view name, std::string_view parent) {
  Ref<Node> found;
  const bool walks = name.starts_with("npcStaff") || name == "papa_npc";  // he is at home in the lobby, and a child of the whole map
  if (running()) search(*running(), name, walks ? "" : parent, found);
  return found;
}
