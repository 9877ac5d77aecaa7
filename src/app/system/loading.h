// What hides the screen while something slow goes on: a picture over a jump to another scene, and a screen with a bar for whoever
// unpacks, updates or restarts.
#pragma once

#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <string_view>

#include "app/system/args.h"
#include "stage/node.h"

std::optional<std::string> getGameTip();  // something to read meanwhile; none: nobody has written one

void CppSceneToggle();  // the picture comes, and stays until one of the next two
void CppRemoveToggleLoading(double seconds = 0.6);
void CppGotoScene(const std::string& scene);

class LoadingLayer : public stage::Node {
 public:
  std::string title, desc, info;
  virtual void setTipString(std::string_view tip) = 0;
  virtual void setPercent(double percent) = 0;  // it goes by itself when it is full
};
// LOADING("ReleaseLoading", ReleaseLoading): its constructor takes the first tip, "" for none
#define LOADING(name, Type) [[maybe_unused]] static const bool loading_##Type = Registry<LoadingLayer>::add<Type, std::string>(name, REGISTERED_HERE)

// "create" with a name, or {"title": name, "tip_string": tip}; "tip" with a text; "percent" with a number; "remove".
void CppLoading(std::string_view operation, const nlohmann::json& value = {}, const std::string& title = "", const std::string& desc = "",
                const std::string& info = "");
