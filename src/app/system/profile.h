// What belongs to the device and not to the player's account: switches, the last account and its zones, what an update left.
// Each setter has written its value when it returns.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "stage/store.h"

class Profile {
 public:
  explicit Profile(const std::string& folder) : store_(folder + "settings"), secrets_(folder + "secrets", true) {}

#define PROPERTY(Type, read, Name, key, otherwise)                     \
  Type get##Name() const { return Type(store_.read(key, otherwise)); } \
  void set##Name(Type value) { store_.set(key, value); }
  PROPERTY(int, number, VersionApp, "version-app", 0)           // the client that last looked for resources
  PROPERTY(std::string, text, LastAccount, "last-account", "")  // fills the login panel
  PROPERTY(std::string, text, ResourcePath, "resource-path", "")
  PROPERTY(bool, flag, MarkOn, "mark-on", false)  // skips the reviews of poor games
  PROPERTY(bool, flag, MusicOn, "music-on", true)
  PROPERTY(bool, flag, SoundOn, "sound-on", true)
  PROPERTY(double, real, MusicVol, "music-vol", 100)  // percent
  PROPERTY(double, real, SoundVol, "sound-vol", 100)
  PROPERTY(std::string, text, Language, "language-choose", "China")
#undef PROPERTY

  // The next login screen logs this account in at once. An SDK may give a token as the account, so both lie with the secrets.
  std::string getUpdateAccount() const { return secrets_.text("update-account"); }
  void setUpdateAccount(std::string_view account) { keep("update-account", account); }
  std::string getUpdateToken() const { return secrets_.text("update-token"); }
  void setUpdateToken(std::string_view token) { keep("update-token", token); }

  // Has this player seen the first comic.
  bool getCGAccount() const;
  void setCGAccount(bool seen);

  // Of the resources that are installed. Whole: as the web service wants it, "20180401.001.0".
  std::string getUpdateVersion(bool whole = false) const;
  void setUpdateVersion(std::string_view code) { store_.set("current-version-code", code); }

  // Where accounts have logged in, the newest first.
  struct Zone {
    int bigzone_id = 0;
    std::string bigzone_name;
    int status = 0;
  };
  void addLoginZone(std::string_view account, const Zone& zone);
  std::vector<Zone> getLoginZoneList(std::string_view account = "") const;  // without an account: of all

  stage::Store& store() { return store_; }  // for what a feature keeps under a key of its own

 private:
  void keep(std::string_view key, std::string_view secret);
  std::vector<std::vector<std::string>> getFormatField(std::string_view key) const;
  stage::Store store_, secrets_;
};
