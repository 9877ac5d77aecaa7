// One line to type in, or nothing but the question; both are answered at once.
#pragma once

#include <functional>
#include <string>

#include "app/system/popup_layer.h"
#include "app/system/upward.h"
#include "stage/edit.h"

struct TypedAnswer {
  std::string caption = {};  // without one: "OK", and no second button
  std::function<void(const std::string& typed)> press = {};
};

class InputBox final : public PopupLayer {
 public:
  InputBox(const std::string& content, const TypedAnswer& first, const TypedAnswer& second = {}, const std::string& text = "");
};

class TestRord final : public PopupLayer {
 public:
  TestRord(const std::string& content, const upward::Choice& first, const upward::Choice& second = {});
};
