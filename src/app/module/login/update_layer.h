// New resources, asked for by the web service when the player logs in: one package after the other, then the client starts anew.
#pragma once

#include <functional>
#include <string>

#include "app/module/login/service.h"
#include "app/system/package.h"
#include "stage/node.h"

class UpdateLayer final : public stage::Node {
 public:
  // `again`: there was nothing to install, and the player may try to log in once more.
  UpdateLayer(std::string account, std::string original_account, std::function<void()> again);
  void checkUpdate();

 private:
  void onVersions(const login::Updates& answer);
  void showTip();
  void next();
  void onSuccess();
  void fail(package::Result why);
  void restart();

  std::string account_, original_account_;
  std::function<void()> again_;
  std::vector<login::Updates::Version> list_;  // what is still to be installed
  size_t update_count_ = 0;
};
