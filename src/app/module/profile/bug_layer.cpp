// The player tells what went wrong.
#include <utility>

#include "app/app.h"
#include "app/config/lang.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/http.h"
#include "app/helper/pop.h"
#include "app/module/profile/doors.h"
#include "app/module/profile/trimmed.h"
#include "app/sdk/platform.h"
#include "app/sdk/sdk.h"
#include "stage/edit.h"

using namespace stage;

namespace {

// Takes a bug report and posts it as a signed form over HTTP. submit() checks and sends, and the
// callback hands the body to answered(), which either closes the window or leaves it open with a
// message. A report that the player closes unsent is kept as a Draft in global and put back into
// the fields the next time. The waiting sign is raised and withdrawn under the one name in who.
constexpr const char* POST_BUG_SEND = "feedback/add";
constexpr const char* asks_no_phone = "000255";  // the main channel
constexpr const char* who = "BugLayer";

struct Draft {  // of a report that the player has closed before he sent it
  std::string content, phone;
};

class BugLayer final : public PopupLayer {
 public:
  BugLayer() : PopupLayer("profile/BugLayer", {.mask_closable = true}) {
    back = doors::profile.back();
    // Taking the draft also empties it, so it comes back only once; after a report that was sent,
    // the next one starts blank.
    const Draft left = std::exchange(global->of<Draft>(), {});
    line("input_content")->setText(left.content);
    line("input_phone")->setText(left.phone);
    if (helper::sdk().getMainChannel() == asks_no_phone) hidePhone();
    window_->child("btn_submit")->onTouch(app.commClickHandler([this] { submit(); }));
    main_node->setScale(0.8f);
    main_node->run(scaleTo(1, 0.2f).ease(backOut));
  }

 private:
  // The window can go while an answer is still awaited, so the waiting sign is withdrawn here too.
  void onExit() override { helper::pop::waiting(false, who); }
  // Keeps both fields just as they were typed, blanks included; trimming is left to submit().
  void onPopClose() override {
    global->of<Draft>() = {line("input_content")->text(), line("input_phone")->text()};
    removePopSelf();
  }

  // The phone field is only hidden, not removed: the draft and the form still read it. The content
  // field is shifted by 33 to even out the gap.
  void hidePhone() {
    for (const auto* part : {"phone_icon", "txt_phone", "img_phone_bg", "input_phone"}) window_->child(part)->setVisible(false);
    for (const auto* part : {"content_bg", "input_content"}) {
      const auto node = window_->child(part);
      node->setPosition(node->position() - Point{0, 33});
    }
  }

  Ref<Edit> line(std::string_view field) { return window_->child<Edit>(field); }
  std::string typed(std::string_view field) { return trimmed(line(field)->text()); }

  void submit() {
    const std::string content = typed("input_content");
    // A text of nothing but blanks is empty after trimming and is not sent.
    if (content.empty()) return helper::pop::message(LANG("INPUT_BUG_CONTENT"));
    const auto& me = global->player;
    // Read once, because the form's timestamp and its sign must rest on the same moment.
    const int64_t time = helper::http::timestamp();
    const std::string appid = helper::platform::getAppID();
    helper::http::Form form = {{"channel", std::to_string(app.getChannel().type)},
                               {"phone", typed("input_phone")},
                               {"content", content},
                               {"account", me.account()},
                               {"server_id", std::to_string(me.server_id())},
                               {"role_id", std::to_string(me.account_id())},
                               {"timestamp", std::to_string(time)},
                               {"sign", helper::http::makeSign(time, appid)},
                               {"app_version", helper::platform::getVersion()}};
    // The field is left out when there is no app ID, though the sign is made with the empty string
    // all the same.
    if (!appid.empty()) form.emplace_back("appid", appid);
    helper::pop::waiting(true, who);
    helper::http::getURL(
        POST_BUG_SEND,
        [open = Weak<BugLayer>(this)](const helper::http::Body& body) {
          // Comes before the look at the window, so that the sign goes even if the window has
          // gone.
          helper::pop::waiting(false, who);
          // The weak reference does not keep the window alive; an answer that comes too late finds
          // none and is dropped.
          if (const auto window = open.lock(); window && body) window->answered(*body);
        },
        std::move(form));
  }

  void answered(const std::string& body) {
    // With exceptions turned off, a broken body gives a discarded value. That is no object, so the
    // next lines treat it like an answer without a code.
    const auto answer = nlohmann::json::parse(body, nullptr, false);
    const auto code = answer.is_object() ? answer.find("code") : answer.end();
    if (code == answer.end() || !code->is_number_integer()) return helper::pop::message(LANG("NETWORK_ERROR"));
    // Any code but 0 is a refusal: the server's own words are shown if it sent some, and the
    // window stays with what was typed.
    if (code->get<int64_t>() != 0) {
      const auto said = answer.find("msg");
      return helper::pop::message(said != answer.end() && said->is_string() ? said->get<std::string>() : LANG("NETWORK_ERROR"));
    }
    helper::pop::message(LANG("BUG_SEND_SUCC"));
    removePopSelf();
  }

  Ref<Node> window_ = main_node->child("img_bg");
};

WINDOW(doors::bugReport, BugLayer);

}  // namespace
