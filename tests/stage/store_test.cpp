/*
 * Writes settings with one Store and reads them with another, since only a fresh one shows what
 * has reached the file. Between the two, tests kill the writer, spoil the file or block the name
 * for damaged ones. The fixture gives each test an empty folder and gathers what is logged, so
 * silence can be checked as well as complaints.
 */
#include "stage/store.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "stage/loop.h"

using namespace stage;
namespace fs = std::filesystem;

namespace {
struct Stores : testing::Test {
  Stores() {
    fs::remove_all(folder);
    onLog = [this](std::string_view line) { logged += line; };
  }
  ~Stores() override {
    onLog = before;
    fs::remove_all(folder);
  }
  // The process number keeps runs at the same time apart. The folder deep doesn't exist at first,
  // so a Store has to make it.
  const std::string folder = testing::TempDir() + "store" + std::to_string(::getpid()), file = folder + "/deep/settings";
  // Members are set up before the constructor's body runs, so this still gets the old onLog. The
  // destructor has to put it back, as the new one refers to this fixture.
  const std::function<void(std::string_view)> before = onLog;
  std::string logged;
};
}  // namespace

TEST_F(Stores, KeepEveryKindOfValue) {
  // The length is given because there is a null inside the text; 12 takes in the closing null as
  // well.
  const std::string odd("a\tb\\n\nc\0d=\\", 12);
  {
    Store store(file);
    store.set(odd, odd);
    store.set("number", int64_t(-9'000'000'000));
    store.set("real", 0.1);
    store.set("flag", true);
    store.set("gone", "x");
    store.remove("gone");
    EXPECT_TRUE(store.flush());
  }
  const Store store(file);
  EXPECT_EQ(store.text(odd), odd);
  EXPECT_EQ(store.number("number"), -9'000'000'000);
  EXPECT_EQ(store.real("real"), 0.1);
  EXPECT_TRUE(store.flag("flag"));
  EXPECT_FALSE(store.has("gone"));
  // 0.1 is no whole number, so the fallback of 7 is returned.
  EXPECT_EQ(store.number("real", 7), 7);
  EXPECT_EQ(logged, "");
}

// A child writes as fast as it can and tells each value that set() has returned for; it is killed at any moment.
// Every second one keeps a secret, whose file is written anew each time: that is where a kill does most harm.
TEST_F(Stores, AreWholeAfterAKill) {
  int64_t round = 0;
  for (int kills = 0; kills < 200; ++kills) {
    int pipe[2];
    ASSERT_EQ(::pipe(pipe), 0);
    const pid_t child = ::fork();
    if (child == 0) {
      Store store(file, kills % 2);
      // Counting goes on from what the last child left. The kinds of store take turns on one file,
      // so each also opens what the other has written.
      for (int64_t i = round + 1;; ++i) {
        store.set("text", std::to_string(i) + std::string(3000, 'x'));
        store.set("number", i);
        if (::write(pipe[1], &i, sizeof i) != sizeof i) ::_exit(1);
      }
    }
    ::close(pipe[1]);
    // This waits for the first value, so a child is never killed before it has stored anything.
    int64_t told = 0;
    ASSERT_EQ(::read(pipe[0], &told, sizeof told), ssize_t(sizeof told));
    const auto end = std::chrono::steady_clock::now() + std::chrono::microseconds(random(0, 3000));
    while (std::chrono::steady_clock::now() < end && ::read(pipe[0], &told, sizeof told) == ssize_t(sizeof told)) {
    }
    ::kill(child, SIGKILL);
    ::waitpid(child, nullptr, 0);
    // Values told just before the kill are still in the pipe. The parent has closed its writing
    // end, so the reading stops once they are used up.
    while (::read(pipe[0], &told, sizeof told) == ssize_t(sizeof told)) {
    }
    ::close(pipe[0]);
    const Store store(file);
    round = store.number("number");
    // A kill may fall between set() and write(), which leaves the file one ahead of what was told,
    // but never behind.
    ASSERT_TRUE(round == told || round == told + 1) << round << " after " << told;
    // The text is set before the number, so it may be ahead: after 7 was told, it can hold 8 while
    // the number is still 7. Reading stops at the first x.
    ASSERT_GE(std::atoll(store.text("text").c_str()), told);
  }
}

TEST_F(Stores, SetDamageAsideAndUseTheRest) {
  {
    Store store(file);
    for (const char* key : {"first", "second", "third"}) store.set(key, 1);
  }
  std::fstream(file, std::ios::in | std::ios::out).seekp(22).write("?", 1);  // in the second line
  std::ofstream(file, std::ios::app) << "torn";
  {
    Store store(file);
    EXPECT_TRUE(store.flag("first") && !store.has("second") && store.flag("third"));
    EXPECT_NE(logged.find(file), std::string::npos);
    EXPECT_TRUE(fs::exists(file + ".damaged"));
    store.set("fourth", 1);
  }
  logged.clear();
  // Once the damage is set aside the file is whole again, so opening it a third time logs nothing.
  EXPECT_TRUE(Store(file).flag("fourth"));
  EXPECT_EQ(logged, "");
}

TEST_F(Stores, LoseNothingToHalfALineThatCantBeSetAside) {
  // A folder with this name stands in the way of the damaged copy. The next value must still not
  // be joined to the torn half line, or it would be lost with it.
  fs::create_directories(file + ".damaged");
  Store(file).set("first", 1);
  std::ofstream(file, std::ios::app) << "torn";
  Store(file).set("second", 1);
  const Store store(file);
  EXPECT_TRUE(store.flag("first") && store.flag("second"));
}

TEST_F(Stores, KeepSecretsForTheUser) {
  fs::create_directories(folder + "/deep");
  std::ofstream(file) << "an old file that all could read\n";
  fs::permissions(file, fs::perms(0644));
  Store store(file, true);
  store.set("key", "secret");
  // Looks at every file in the folder, so a helper file beside the settings would have to be
  // closed to others too.
  for (const auto& entry : fs::directory_iterator(folder + "/deep")) EXPECT_EQ(int(entry.status().permissions()), 0600) << entry.path();
}
