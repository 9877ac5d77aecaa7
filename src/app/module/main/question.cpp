// A questionnaire of the table "ask": answers go to the web service; once it has them, the game server pays.
#include <fmt/format.h>

#include <algorithm>
#include <nlohmann/json.hpp>

#include "app/app.h"
#include "app/component/hub_doors.h"
#include "app/component/rich_text.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/csv/tables/ask.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/http.h"
#include "app/helper/pop.h"
#include "app/helper/reward_pairs.h"
#include "app/helper/rewards.h"
#include "app/net/commands/promotion.h"
#include "app/system/node_ext.h"
#include "app/system/popup_layer.h"
#include "stage/edit.h"
#include "stage/list.h"

using namespace stage;
using ConfigMsg_pb::MissionRewardList;

namespace {

// These numbers are compared with the type column of the table, so they must not be renumbered. A
// row of type reward is no question: its name becomes the heading over the rewards.
enum Kind { single = 1, several = 2, text = 3, reward = 4 };
// Rows 1 to 50 are tried one by one; gaps are skipped, and a row above 50 is not seen.
constexpr int most_rows = 50;
constexpr size_t most_letters = 500;

// The list is built when the rewards arrive. Touching options or writing in fields changes
// answers_, post() sends them to the web service, and answered() tells the game server and closes
// if the service reports success.
class Question final : public PopupLayer {
 public:
  explicit Question(int) : PopupLayer("main/Question", {.mask_closable = true}), id_(global->player.flag_ask_id()) {
    helper::action::panelComeIn(*main_node);
    listen<ASK_REWARD_LIST>([this](const MissionRewardList& rewards) { build(rewards); });
  }

 private:
  void askServer() override {
    // build() makes an entry for each question, even while it is still empty. Another request
    // would bring another build(), which wipes what has been entered.
    if (!answers_.empty()) return;  // he is writing
    app.net.send<ASK_REWARD_LIST>([this](auto& request) { request.set_id(id_); });
  }

  Ref<Node> append(std::string_view part) {
    const auto row = copyOf(*main_node->child(part));
    list_->append(row);
    return row;
  }

  void build(const MissionRewardList& rewards) {
    answers_.clear();
    places_.clear();
    list_->removeItems();
    rewards_ = rewards;
    for (int row = 1; row <= most_rows; ++row) {
      const auto ask = csv::ask(id_, row);
      if (!ask) continue;
      if (ask->type == reward) {
        heading_ = ask->name;
        showRewards();
        continue;
      }
      // The place is taken before the question's own row is appended, so it is the index of that
      // row. A first question with three options fills places 0 to 3, and the second one starts at
      // 4.
      answers_.emplace_back();
      places_.push_back(list_->items().size());
      setRich(*append("panel_q")->child<Label>("txt"), "<bb>" + std::string(ask->name));
      if (ask->type == text)
        addField(answers_.size() - 1);
      else
        addOptions(*ask, answers_.size() - 1);
    }
    append("panel_btn")->child("bnt")->onTouch(app.commClickHandler([this] { post(); }));
  }

  void layoutRevise() override { showRewards(); }
  void showRewards() {
    // The layout may be revised before the rewards have come; without a heading there is nothing
    // to place yet.
    if (heading_.empty()) return;
    const auto tip = main_node->child("bg/tip");
    tip->clear();
    const float half = helper::logic::addReward(*tip, pairsOf(rewards_), true);
    const auto label = make<Label>(heading_, 22.f);
    label->setTextColor({0x4d, 0x2a, 0x10});
    constexpr float gap = 30;
    const float room = tip->size().w - 2 * half - gap;
    if (label->size().w > room) label->setSize({room, tip->size().h});
    // Heading and rewards are centred as one group. With a tip 600 wide, half = 100 and a label of
    // 200, the rewards move right by 115 and the label's middle goes to 185, which leaves 85 free
    // on both sides. The label is added only after this loop, or it would be moved along.
    for (const auto& gain : tip->children()) gain->setPosition(gain->position() + Point{(label->size().w + gap) / 2, 0});
    label->setPosition(tip->size().w / 2 - half - gap / 2, tip->size().h / 2);
    tip->add(label);
  }

  void addField(size_t question) {
    const auto field = append("input")->child<Edit>("txt");
    field->setMost(most_letters);
    // The handler keeps the index and not a reference to the string, because answers_ still grows
    // while later questions are added and may move its strings.
    field->onEvent([this, question](Edit& edit, Edit::Event) { answers_[question] = edit.text(); });
  }

  void addOptions(const csv::Ask& ask, size_t question) {
    const std::string_view options[] = {ask.option1, ask.option2, ask.option3, ask.option4, ask.option5, ask.option6, ask.option7, ask.option8};
    // All options of a question share this vector. The first handler is made when it holds only
    // one tick, yet it must reach those added later.
    const auto ticks = std::make_shared<std::vector<Ref<Button>>>();
    // The first empty option ends the list. With eight at most, '1' + i stays a single digit,
    // which choose() relies on.
    for (size_t i = 0; i < std::size(options) && !options[i].empty(); ++i) {
      const auto row = append("option");
      row->setName(fmt::format("option_{}_{}", question + 1, i + 1));
      setRich(*row->child<Label>("txt"), "<bb>" + std::string(options[i]));
      ticks->push_back(row->child<Button>("tick"));
      const size_t most = ask.type == several ? size_t(ask.max_chose) : 1;
      row->onTouch(
          app.tintClickHandler([this, question, number = char('1' + i), most, ticks] { choose(question, number, most, *ticks); }, ClientApp::each_tap));
    }
  }

  // An answer holds the options' numbers in the order in which they were chosen.
  void choose(size_t question, char number, size_t most, const std::vector<Ref<Button>>& ticks) {
    // With two allowed, tapping 3 and then 1 gives "31"; 2 is then refused with a message, and
    // tapping 3 again leaves "1".
    std::string& answer = answers_[question];
    if (const auto there = answer.find(number); there != answer.npos) {
      answer.erase(there, 1);
    } else {
      // Where only one may be chosen, the new option replaces the old one instead of being
      // refused.
      if (most == 1) answer.clear();
      if (answer.size() >= most) return helper::pop::message(LANG("QUESTION_TIPS", {{"num", int64_t(most)}}));
      answer += number;
    }
    for (size_t i = 0; i < ticks.size(); ++i) ticks[i]->setPressed(answer.find(char('1' + i)) != answer.npos);
  }

  void post() {
    // Written answers count as well: the first empty one is scrolled into view and nothing is
    // sent.
    if (const auto open = std::ranges::find_if(answers_, &std::string::empty); open != answers_.end()) {
      list_->showItem(places_[size_t(open - answers_.begin())], 0.3f);
      return helper::pop::message(LANG("QUESTION_NOT_ALL"));
    }
    auto form = helper::http::signedForm();
    form.insert(
        form.end(),
        {{"bigzone_id", std::to_string(app.zone_id)}, {"role_id", std::to_string(global->player.account_id())}, {"questionnaire_id", std::to_string(id_)}});
    std::string numbers;
    // The field names count from 0, the numbers in "id" from 1: three questions give issue_option0
    // to issue_option2 and "1,2,3,", with the comma at the end.
    for (size_t i = 0; i < answers_.size(); ++i) {
      form.emplace_back("issue_option" + std::to_string(i), answers_[i]);
      numbers += std::to_string(i + 1) + ",";
    }
    form.emplace_back("id", numbers);
    helper::pop::waiting(true, "question");
    // The window may be closed before the reply comes, so only a weak reference is kept. The
    // waiting sign is taken down in either case.
    helper::http::getURL(
        app.config.url.POST_ASK_SEND,
        [open = Weak<Question>(this)](const helper::http::Body& body) {
          helper::pop::waiting(false, "question");
          if (const auto window = open.lock()) window->answered(body);
        },
        std::move(form));
  }

  void answered(const helper::http::Body& body) {
    // Parsing throws nothing here: a missing or broken body gives a value that is no object. The
    // window then stays open with its answers, and they can be posted again.
    const auto answer = nlohmann::json::parse(body.value_or(""), nullptr, false);
    if (!answer.is_object()) return helper::pop::message(LANG("NETWORK_ERROR"));
    const auto code = answer.find("code"), said = answer.find("msg");
    if (code == answer.end() || !code->is_number_integer() || code->get<int64_t>() != 0) return;
    if (said != answer.end() && said->is_string()) helper::pop::message(said->get<std::string>());
    app.net.send<ASK_FINISH>([this](auto& request) { request.set_id(id_); });
    removePopSelf();
  }

  int id_;
  Ref<List> list_ = main_node->child<List>("bg/list");
  std::string heading_;  // over what it brings
  MissionRewardList rewards_;
  std::vector<std::string> answers_;  // of each question
  std::vector<size_t> places_;        // where in the list they stand
};

}  // namespace

WINDOW(doors::questions, Question);
