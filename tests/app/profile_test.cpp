/*
 * Sets values in a Profile and reads them back, often through a second one on the same folder, so
 * that they have been to disk in between. Plain settings and tokens go to separate files,
 * "settings" and "secrets".
 */
#include "app/system/profile.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include <filesystem>
#include <fstream>

#include "stage/files.h"

namespace {
struct Settings : testing::Test {
  // The folder is emptied first; what an earlier test or run saved would hide the defaults.
  Settings() { std::filesystem::remove_all(folder); }
  std::string file(const char* name) const {
    std::ifstream in(folder + name, std::ios::binary);
    return {std::istreambuf_iterator<char>(in), {}};
  }
  const std::string folder = std::string(std::getenv("STUDIO_HOME")) + "/profile/";
};
std::string zones(const Profile& profile, std::string_view account = "") {
  std::string all;
  for (const auto& zone : profile.getLoginZoneList(account)) all += std::to_string(zone.bigzone_id) + zone.bigzone_name + std::to_string(zone.status) + " ";
  return all;
}
}  // namespace

TEST_F(Settings, OutliveTheRunFromTheirDefaultsOn) {
  {
    // The braces end this Profile before the next one reads the same files.
    Profile fresh(folder);
    EXPECT_TRUE(fresh.getMusicOn() && fresh.getSoundOn() && !fresh.getMarkOn() && !fresh.getCGAccount());
    EXPECT_EQ(fresh.getMusicVol(), 100);
    EXPECT_EQ(fresh.getLanguage(), "China");
    EXPECT_EQ(fresh.getUpdateVersion(), "");
    EXPECT_EQ(fresh.getUpdateVersion(true), "20180401.001.0");
    fresh.setSoundOn(false);
    fresh.setCGAccount(true);
    fresh.setLastAccount("ann");
    fresh.setUpdateVersion("000");
  }
  Profile again(folder);
  EXPECT_TRUE(!again.getSoundOn() && again.getCGAccount());
  EXPECT_EQ(again.getLastAccount(), "ann");
  // A short version takes the place of the last part of the built-in one: "000" turns
  // 20180401.001.0 into 20180401.001.000. A whole one comes back as it is.
  EXPECT_EQ(again.getUpdateVersion(true), "20180401.001.000");
  again.setUpdateVersion("20170101.001.7");
  EXPECT_EQ(again.getUpdateVersion(true), "20170101.001.7");
}

TEST_F(Settings, ZonesKeepTheirOrderAndAnyName) {
  Profile profile(folder);
  profile.store().set("zone-list", "ann,1,One,2;damaged,1;bob,1,50%25 off,0");  // as an older client wrote it
  // "damaged,1" lacks fields and is skipped, and %25 is read as a percent sign.
  EXPECT_EQ(zones(profile), "1One2 150% off0 ");
  profile.addLoginZone("ann", {2, "Two; or, 2%2C", 1});
  // Zone 1 is already known for ann: it isn't listed twice, but takes the new status 3.
  profile.addLoginZone("ann", {1, "One", 3});
  EXPECT_EQ(zones(profile, "ann"), "1One3 2Two; or, 2%2C1 ");
  EXPECT_EQ(zones(profile), "1One3 2Two; or, 2%2C1 150% off0 ");
  EXPECT_EQ(zones(profile, "a,nn"), "");
}

TEST_F(Settings, SecretsAreForTheUserAloneAndGoWithoutATrace) {
  Profile profile(folder);
  profile.setUpdateAccount("t0ken-a");
  profile.setUpdateToken("t0ken-b");
  struct stat facts {};
  ASSERT_EQ(stat((folder + "secrets").c_str(), &facts), 0);
  EXPECT_EQ(facts.st_mode & 0777, 0600u);
  EXPECT_EQ(Profile(folder).getUpdateToken(), "t0ken-b");
  EXPECT_EQ(file("settings").find("t0ken"), std::string::npos);
  profile.setUpdateAccount("");
  profile.setUpdateToken("");
  EXPECT_EQ(file("secrets").find("t0ken"), std::string::npos);
  EXPECT_EQ(Profile(folder).getUpdateAccount(), "");
}
