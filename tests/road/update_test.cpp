// New resources at login: fetched, checked, in place in one step, and the old ones there until then.
#include "server/update.h"

#include <sys/resource.h>

#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "app/comm/md5.h"
#include "app/config/lang.h"
#include "app/helper/pop.h"
#include "app/module/login/update_layer.h"
#include "app/sdk/platform.h"
#include "app/system/file.h"
#include "app/system/package.h"
#include "app/system/profile.h"
#include "road/walk.h"
#include "stage/bars.h"
#include "stage/files.h"

namespace {

namespace fs = std::filesystem;

struct Update : Walk {
  Update() {
    startBehindTheDoor();
    fs::remove_all(home);
    app.profile.setUpdateVersion("");
    app.profile.setVersionApp(0);
  }
  // The offered packages, arrives and forgets are shared by all tests, as are the profile and the
  // platform. What is left here would change the next test.
  ~Update() override {
    update::packages().clear();
    update::arrives.clear();
    update::forgets = false;
    fs::remove_all(home);
    app.profile.setUpdateVersion("");
    app.profile.setUpdateAccount("");
    app.net.login_token.clear();
    app.restarts = false;
    helper::pop::clear();
    helper::platform::play("windows");
  }
  // The cast checks nothing: it holds only while the bridge is a PlayedPhone.
  PlayedPhone& phone() { return static_cast<PlayedPhone&>(*helper::platform::bridge()); }
  // A phone's player logs in, and the service has sent him here.
  void fetch(const char* platform = "ios", bool lying = true) {
    // Goes straight to the UpdateLayer, without the login window. The callback counts how often
    // the layer hands the login back. Neither asked_again nor app.restarts is reset here, so tests
    // that fetch repeatedly and check them do it themselves.
    lying ? stage::fit(960, 640) : stage::fit(640, 960);
    helper::http::setAddresses({server.url()});
    helper::platform::play(platform);
    const auto scene = stage::make<stage::Scene>();
    const auto layer = stage::make<UpdateLayer>("7_ann", "ann", [this] { ++asked_again; });
    scene->add(layer);
    stage::enter(scene);
    play(0.1);
    layer->checkUpdate();
    play(1);
  }
  // Plays a game start that goes well: useAll() puts the fetched packages in place and
  // startedWell() confirms them. Without the confirmation they are given up after some starts.
  static void startAnew() {
    package::useAll();
    package::startedWell();
  }
  // Without a box this is empty, so comparing with "" means that no alert came up. reason() needs
  // the box to be there.
  std::string question() { return shows("_messagebox_") ? read("_messagebox_/img_bg/text_title") : ""; }
  std::string reason() { return read("_messagebox_/img_bg/label_content"); }
  // "old" stands for no news.txt among the resources.
  std::string installed() { return stage::readFile("news.txt").value_or("old"); }

  const std::string home = helper::file::writablePath() + "resources";
  int asked_again = 0;
};

// The same size gives the same bytes each time, so a second call can serve as the expected value.
// The bytes hardly compress, which keeps an archive about as large as its content; the tests that
// cut it at given places rely on that.
std::string noise(size_t size) {
  std::string all;
  for (unsigned number = 1; all.size() < size;) all += char((number = number * 1103515245 + 12345) >> 16);
  return all;
}

}  // namespace

TEST_F(Update, TwoPackagesOneAfterTheOtherThenTheAccountGoesOn) {
  update::offer(update::packed({{"news.txt", "first"}, {"deep/er/old.txt", "stays"}}));
  // "./news.txt" names the same file as "news.txt", so the second package replaces it, while
  // old.txt from the first one stays.
  update::offer(update::packed({{"./news.txt", "second"}}));
  helper::platform::play("ios");
  start();
  play(1.1);
  type("input_account", "ann");
  tap("btn_ok");
  play(1.5);
  EXPECT_EQ(question(), "");
  EXPECT_TRUE(app.restarts);
  EXPECT_EQ(app.profile.getUpdateVersion(true), "20180401.001.2");
  EXPECT_EQ(installed(), "old");  // until the start
  startAnew();
  EXPECT_EQ(installed(), "second");
  EXPECT_EQ(stage::readFile("deep/er/old.txt"), "stays");

  start();  // what the next start does: nobody types anything
  play(1.5);
  EXPECT_TRUE(shows("btn_login"));
  EXPECT_EQ(app.profile.getUpdateAccount(), "");
  EXPECT_FALSE(shows("panel_account"));

  // The higher number is needed only while startAnew() compares versions. It is taken back at once
  // because the configuration is shared.
  app.config.game.VERSION_APP += 1;  // a newer client brings its own
  startAnew();
  app.config.game.VERSION_APP -= 1;
  EXPECT_EQ(installed(), "old");
  EXPECT_EQ(app.profile.getUpdateVersion(), "000");
}

// As after a minute in the background.
TEST_F(Update, ALineThatBreaksOnTheWayIsOpenedAnew) {
  update::offer(update::packed({{"news.txt", noise(30'000)}}));
  // Each number is what one connection brings before it breaks. Together they make 14,096 bytes of
  // more than 30,000, so a further connection has to bring the rest, all within one fetch.
  update::arrives = {9999, 1, 4096};
  fetch();
  EXPECT_EQ(question(), "");
  startAnew();
  EXPECT_EQ(md5(installed()), md5(noise(30'000)));
}

// Wherever it stays broken, the alert ends the game; the next try fetches only the rest.
TEST_F(Update, GoesOnWhereItWasCut) {
  const auto bytes = update::packed({{"news.txt", noise(30'000)}});
  update::offer(bytes);
  size_t had = 0;
  // The cuts are totals and must rise, because cut - had is unsigned: the tries add 0, 1, 4095,
  // 5903 and so on. The 0 that follows in arrives is a connection that brings nothing, and there
  // the update gives up.
  for (const size_t cut : {size_t(0), size_t(1), size_t(4096), size_t(9999), bytes.size() - 1}) {
    SCOPED_TRACE(cut);
    update::arrives = {cut - had, 0};
    fetch("android");
    EXPECT_EQ(question(), LANG("UPDATE_FAILED"));
    EXPECT_EQ(reason(), LANG("UPDATE_FAILED_1"));
    EXPECT_EQ(installed(), "old");
    EXPECT_EQ(app.profile.getUpdateVersion(), "000");
    std::error_code none;
    // What has arrived waits in a .part file named after the package's sum, and the next try
    // continues from its size. For a cut of 0 it is not looked up.
    had = cut ? fs::file_size(home + "/" + update::packages()[0].md5 + ".archive.part", none) : 0;
    EXPECT_EQ(had, cut);
    phone().calls.clear();
    tap("btn_1");
    EXPECT_EQ(phone().calls, std::vector<std::string>{"GameActivity.onKillProcessOrExit([])"});
  }
  update::arrives = {1};  // all that is left
  fetch("android");
  EXPECT_EQ(question(), "");
  EXPECT_EQ(phone().calls.back(), "GameActivity.restartGame([])");
  startAnew();
  EXPECT_EQ(md5(installed()), md5(noise(30'000)));
}

TEST_F(Update, PackagesAreWhatCommonToolsMake) {
  // Lies beside home, not in it, because home is emptied for each tool.
  const fs::path folder = fs::path(home).parent_path() / "made";
  // 121 characters, more than the 100 that the name field of a tar header holds, so the tools have
  // to store the path in another way.
  const std::string deep = std::string(60, 'a') + "/" + std::string(60, 'b');
  fs::create_directories(folder / "in" / deep);
  std::ofstream(folder / "in/news.txt") << "new";
  std::ofstream(folder / "in" / deep / "far.txt") << "away";
  // Compressed and plain tar, the pax format and zip. The tar commands pack ".", so their names
  // begin with "./".
  for (const char* tool : {"tar -czf ../out .", "tar --format=pax -czf ../out .", "tar -cf ../out .", "python3 -m zipfile -c ../out *"}) {
    SCOPED_TRACE(tool);
    ASSERT_EQ(std::system(("cd '" + (folder / "in").string() + "' && " + tool).c_str()), 0);
    fs::remove_all(home);
    update::packages().clear();
    update::offer(stage::readWhole(folder / "out").value());
    // The round before raised the version; with that still set, this package would count as
    // installed.
    app.profile.setUpdateVersion("000");
    fetch();
    EXPECT_EQ(question(), "");
    startAnew();
    EXPECT_EQ(stage::readFile(deep + "/far.txt"), "away");
  }
  fs::remove_all(folder);
}

TEST_F(Update, NothingIsInstalledThatIsntWhatWasAnnounced) {
  const auto good = update::packed({{"news.txt", "new"}});
  const auto offered = [](std::string bytes, std::string sum = "") {
    // Where no sum is given it is the right one, so those packages pass that check and have to be
    // refused for their content.
    if (sum.empty()) sum = md5(bytes);
    return update::Package{std::move(bytes), std::move(sum)};
  };
  const std::pair<const char*, update::Package> offers[] = {
      {"a wrong sum", offered(good, std::string(32, '0'))},
      {"a sum that is a path", offered(good, "../../../../tmp/evil")},
      {"no archive", offered("MZ")},
      {"no file", offered(update::packed({}))},
      {"half an archive", offered(good.substr(0, good.size() / 2))},
      {"a way up", offered(update::packed({{"news.txt", "new"}, {"../evil.txt", "evil"}}))},
      {"a way up, later", offered(update::packed({{"deep/../../../evil.txt", "evil"}}))},
      {"a way from the root", offered(update::packed({{home + "/evil.txt", "evil"}}))},
      {"a link", offered(update::packed({{"evil.txt", ""}}, '2'))},
      {"a device", offered(update::packed({{"evil.txt", ""}}, '3'))},
  };
  for (const auto& [what, package] : offers) {
    SCOPED_TRACE(what);
    update::packages() = {package};
    fetch();
    EXPECT_EQ(question(), LANG("UPDATE_FAILED"));
    EXPECT_EQ(reason(), LANG("UPDATE_FAILED_3"));
    EXPECT_EQ(app.profile.getUpdateVersion(), "000");
    EXPECT_FALSE(fs::exists(home + "/installed.json"));
    // The search starts one folder above home, to find also what got out of it by one step.
    for (const auto& left : fs::recursive_directory_iterator(fs::path(home).parent_path())) EXPECT_NE(left.path().filename(), "evil.txt");
    startAnew();
    EXPECT_EQ(installed(), "old");
  }
}

TEST_F(Update, APackageThatNothingStartsWithGoes) {
  update::offer(update::packed({{"news.txt", "new"}}));
  fetch();
  // useAll() without startedWell() is a start that did not get far. The package gets two such
  // tries; the third start goes back to the old files and resets the version.
  for (const char* has : {"new", "new", "old"}) {
    package::useAll();
    EXPECT_EQ(installed(), has);
  }
  EXPECT_EQ(app.profile.getUpdateVersion(), "000");
}

TEST_F(Update, AFullDiskCostsNothingThatWasThere) {
  update::offer(update::packed({{"news.txt", "first"}}));
  fetch();
  startAnew();
  for (const size_t size : {100'000, 300'000}) {  // no room for the archive; none for what is in it
    // The noise does not compress, so its archive already exceeds the limit of 60,000 bytes. The
    // 300,000 equal letters make a tiny archive that fits, and only unpacking them fails.
    const bool packs = size > 200'000;
    // Keeps the installed package and drops the one that failed in the round before.
    update::packages().resize(1);
    update::offer(update::packed({{"news.txt", packs ? std::string(size, 'n') : noise(size)}}));
    rlimit before{};
    getrlimit(RLIMIT_FSIZE, &before);
    // Writing past the limit raises SIGXFSZ, which by default ends the process. Ignored, it lets
    // the write fail with an error that the game can handle.
    const auto handler = std::signal(SIGXFSZ, SIG_IGN);
    // Only the soft limit is lowered; the hard one stays, so that the old value can be set again.
    const rlimit full{60'000, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    fetch();
    // The limit holds for the whole process, so it is lifted before anything else is written.
    setrlimit(RLIMIT_FSIZE, &before);
    std::signal(SIGXFSZ, handler);
    EXPECT_EQ(question(), LANG("UPDATE_FAILED"));
    EXPECT_EQ(reason(), LANG("UPDATE_FAILED_2"));
    EXPECT_EQ(app.profile.getUpdateVersion(), "1");
    startAnew();
    EXPECT_EQ(installed(), "first");
  }
  fetch();  // there is room again
  EXPECT_EQ(question(), "");
  startAnew();
  EXPECT_EQ(installed().size(), 300'000u);
}

// What the service says, and where it leads.
TEST_F(Update, EveryAnswerLeadsSomewhere) {
  const std::pair<const char*, std::string> answers[] = {
      {R"({"code": 0, "msg": ""})", ""},
      {R"({"code": 1, "msg": "Come back tomorrow"})", "Come back tomorrow"},
      {R"({"code": 200, "msg": "", "versions": [{"version_no": "20180401.1"}, 7]})", ""},
      {R"("<html>")", LANG("UPDATE_INVALID")},
      {"500", LANG("UPDATE_INVALID")},
  };
  for (const auto& [answer, toast] : answers) {
    SCOPED_TRACE(answer);
    server.tell(std::string("web update/version ") + answer);
    asked_again = 0;
    fetch();
    // Whatever the service answers here, the login is handed back exactly once and no progress bar
    // stays behind.
    EXPECT_EQ(asked_again, 1);
    EXPECT_FALSE(shows("progress"));
    std::string told;
    if (const auto toasts = stage::overlay().find("msg_container"))
      for (const auto& line : toasts->children()) told += richOf(static_cast<stage::Label&>(*line->children().at(0)));
    EXPECT_NE(told.find(toast), told.npos) << told;
    // Takes the toasts away, so the next answer cannot pass with the text of this one.
    helper::pop::clear();
  }
  server.tell(R"(web update/version {"code": 201, "msg": "", "content": "A whole new game", "game_url": "https://store.example/studio"})");
  fetch("android");
  EXPECT_EQ(question(), "A whole new game");
  tap("btn_1");
  // The box stays after the first tap, so the page can be opened again: two taps, two calls.
  tap("btn_1");
  EXPECT_EQ(std::ranges::count(phone().calls, R"(GameActivity.openUrl(["https://store.example/studio"]))"), 2);
}

TEST_F(Update, WhatIsThereIsNotInstalledForEver) {
  for (const char* content : {"first", "second"}) update::offer(update::packed({{"news.txt", content}}));
  // The first round installs and restarts. In the later ones the service offers the same packages
  // again, and the client must see that it has them and hand the login back; otherwise it would
  // restart for ever.
  for (int start = 0; start < 3; ++start) {
    app.restarts = false;
    asked_again = 0;
    fetch();
    EXPECT_EQ(app.restarts, start == 0);
    EXPECT_EQ(asked_again, start > 0);
    update::forgets = true;  // that it has been told
  }
}

TEST_F(Update, ShowsHowFarItIs) {
  for (const bool lying : {true, false}) {
    update::packages().clear();
    update::offer(update::packed({{"news.txt", noise(400'000)}}));
    update::offer(update::packed({{"news.txt", "second"}}));
    // Each try ends in a connection that brings nothing. Together 250,001 bytes of a little over
    // 400,000 have arrived, which is 62.5 percent, so the bar must count what the first try left.
    for (const size_t more : {250'000, 1}) {  // the second time most of it is there already
      update::arrives = {more, 0};
      fetch("ios", lying);
    }
    EXPECT_NEAR(node<stage::Bar>("progress")->percent(), 62.5, 0.1);
    EXPECT_EQ(node("tip_text")->children().size(), 2u);
    helper::pop::clear();
    // The alert of the broken fetch would cover the bar in the picture.
    if (const auto box = stage::running()->find("_messagebox_")) box->remove();
    play(0.2);
    picture(lying ? "update" : "update_tall");
    // Without this the second round would continue from the part file of the first.
    fs::remove_all(home);
  }
}
