// The base of nearly every window: a mask that dims what lies below and keeps touches from it, one window of a group at a time.
#pragma once

#include <functional>
#include <string>
#include <type_traits>

#include "app/net/listens.h"
#include "app/system/args.h"
#include "app/system/game_scene.h"
#include "stage/scene.h"

class PopupLayer : public stage::Node, public Orientable, protected Listens {
 public:
  struct Options {
    float opacity = 178.5f;                 // of the mask, 0 to 255
    bool mask_closable = false;             // a tap beside the window closes it, from 0.3 s on
    std::function<void()> onPopClose = {};  // does the whole close; without it the class's own onPopClose does
    int pop_layer = 1;                      // its group: app/config/pop_group.h
    bool close_double_mask = false;         // fingers that were down before it opened go on moving what lies below
    float time = 0;                         // after so many seconds a tap beside it closes it all the same
  };
  PopupLayer() : PopupLayer(Options{}) {}
  explicit PopupLayer(Options options);
  explicit PopupLayer(std::string_view layout) : PopupLayer(layout, Options{}) {}
  PopupLayer(std::string_view layout, Options options);  // with its layout in place, so that members can name its nodes

  stage::Ref<stage::Node> main_node;  // the window itself: slides out when it closes
  Back back;                          // who sent the player here, and opens again when this window has closed; {} once its work is done

  bool refused() const { return refused_; }  // another one of its group is open, or its work was done before it stood: it is never shown
  bool closing() const { return closing_; }
  double born() const { return born_; }
  int pop_layer() const { return options_.pop_layer; }
  bool isPopNodeExit() const;           // another one of its group stands on the current scene
  void removePopFlag();                 // first step of any close: no more touches, the group is free
  void removePopSelf();                 // closes: the window slides out, then it is gone
  void giveWay(const Back& next);       // closes, and the next one opens at once, while this slides out
  void ResetMakeDoubleMask(bool open);  // `close_double_mask`, from now on
  void closeBeside() { options_.mask_closable = true; }
  stage::Node& mask() { return *model_obj_; }

 protected:
  virtual void onPopClose() { removePopSelf(); }  // a tap beside it; one that shall go at once calls remove()
  // When the link has taken its answer along, it closes, unless it asks anew for what it shows, or draws it anew afterLostLink.
  void askServer() override;
  void attached() override;
  void detached() override;

 private:
  void onMaskClick(const stage::Touch&);
  bool onWindow(stage::Point at) const;
  void shut();  // as the player wants it: by a tap beside the window, or on its "btn_close"
  Options options_;
  stage::Ref<stage::Panel> model_obj_;
  double born_;
  bool refused_ = false, closing_ = false, leaving_ = false;
};

// Puts a window on the running scene, above everything but the notify layer. Gives it back in every case: one that was
// refused lives until the end of the frame.
PopupLayer& ADD_TO_SCENE(stage::Ref<PopupLayer> layer);
template <class T, class... A>
T& popUp(A&&... args) {
  return static_cast<T&>(ADD_TO_SCENE(stage::make<T>(std::forward<A>(args)...)));
}

// By module path ("app.module.shop.ShopEnter"), from the registry and nowhere else; one that isn't built yet is a toast.
bool openModule(std::string_view path, const Args& args = {});

// The way to a window that others open, with what it is told. It includes nothing of the window, and what doesn't fit doesn't
// compile. Doors lie in the feature's doors.h; the window stands behind its own with WINDOW:
//
//   namespace doors { inline constexpr Door<int> boothRecord{"app.module.booth.BoothRecordLayer"}; }
//   WINDOW(doors::boothRecord, BoothRecordLayer);
//   doors::boothRecord(pos);               opens it; false: another one of its group is open
//   window.back = doors::boothRecord.back(pos);
template <class... A>
struct Door {
  const char* path;
  bool operator()(const std::type_identity_t<A>&... told) const { return openModule(path, {std::any(told)...}); }
  Back back(const std::type_identity_t<A>&... told) const { return {path, {std::any(told)...}}; }
  template <class T>
  bool stand(const char* by) const {
    static_assert(std::is_constructible_v<T, A...>, "the window takes something else than its door says");
    return Registry<PopupLayer>::add<T, A...>(path, by);
  }
};
#define WINDOW(door, Type) [[maybe_unused]] static const bool window_##Type = (door).stand<Type>(REGISTERED_HERE)
