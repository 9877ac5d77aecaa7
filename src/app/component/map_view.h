// A window onto something large: a finger moves it, and whoever owns it learns of taps.
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "stage/node.h"

class MapView : public stage::Node {
 public:
  struct Limits {
    float least = 0.5f, most = 3;
  };
  MapView(stage::Ref<stage::Node> map, stage::Size view);

  stage::Node& map() { return *map_; }
  float zoom() const { return zoom_; }
  stage::Point middle() const;                                               // what of the map is there
  Limits limits() const;                                                     // as far as it can shrink now
  void setLimits(Limits limits);                                             // never so small that one sees beyond the map
  void scaleByPoint(stage::Point point, float zoom, bool animated = false);  // the point, of the view, stays where it is
  void scrollToCenter(stage::Point on_map, float seconds = 0.3f);
  void revise(stage::Size view);  // it has another shape; what was in its middle stays there, and is back as it was after two turns
  stage::Ref<stage::Node> ring(stage::Point on_map, float wide);  // shows for two seconds what is meant, so many points wide
  stage::Ref<stage::Node> ring(stage::Node& who);                 // ... and goes along, until he has arrived

  // What hangs on the map grows and shrinks less than the map, so that it can be read.
  using Readable = std::function<float(float zoom)>;
  void keepReadable(stage::Node& label, Readable scale, bool fades = true);
  void clearLabels(std::vector<stage::Rect> taken);                                     // those that only tell something fade where the screen is taken
  const std::vector<stage::Rect>& taken() const { return taken_; }                      // as told last
  void onlyTells(stage::Node& part) { telling_.emplace_back(&part, part.position()); }  // a part of a label that steps aside or fades, though it can be tapped

  // Lower or to the side, as long as its "room" would meet a button, who waits there, or what is told. All that swings in it stays in its
  // "room", and its "tail" where it was, as far as it can. It fades if it had to go far.
  void hangLower(stage::Node& label);
  std::vector<stage::Rect> hung() const;                               // where those are now
  std::vector<stage::Rect> told() const;                               // what is read on labels that only tell something
  void keepFree(stage::Rect on_map) { kept_free_.push_back(on_map); }  // of both: somebody waits there

  std::function<bool(stage::Point on_map)> onTouchLocation;  // a tap; true if it was for something
  // Whether a sign or a bubble there belongs to this house, or to whoever walks: then it does what he does.
  std::function<bool(const stage::Node& whose, stage::Point world)> hangsOver;
  std::function<void()> onPinch;                              // two fingers, or a second tap on nothing: how near is it, and how near could it be?
  void setSwallTouch() { deaf_until_ = stage::now() + 0.6; }  // the finger that closes a window is still on its way up

 private:
  struct Finger {
    stage::Point start, last;
    double down = 0;
  };
  bool takesOver(const stage::Touch& touch) override;  // a drag may begin on what stands on the map
  bool follow(std::span<const stage::Touch> fingers);
  void comeDown(const stage::Touch&);
  void goUp(const stage::Touch&);
  void pinch();
  void pan(stage::Point by);
  bool tap(stage::Point at);
  bool guidedTap(stage::Point at);
  void lifted(const Finger& finger, stage::Point at, size_t others);
  std::vector<stage::Rect> occupied() const;                   // where buttons are, and people who wait
  stage::Point kept(stage::Point position, float zoom) const;  // within the map
  float whole() const;                                         // the zoom at which it fills the view
  stage::Ref<stage::Node> map_;
  Limits limits_;
  float zoom_ = 1;
  struct Look {
    stage::Point middle;
    float zoom = 0;
    bool operator==(const Look&) const = default;
  } chosen_, turned_;  // before it got another shape, and what that left of it
  struct Scaled {
    stage::Weak<stage::Node> node;
    Readable scale;
    bool fades;
  };
  std::vector<Scaled> labels_;
  std::vector<std::pair<stage::Weak<stage::Node>, stage::Point>> telling_;  // and where each is at home
  std::vector<stage::Weak<stage::Node>> hung_;
  std::vector<stage::Rect> taken_, kept_free_;  // the latter on the map
  std::map<int, Finger> fingers_;
  double tapped_ = -1, deaf_until_ = 0;
  float apart_ = 0;     // two fingers
  bool moved_ = false;  // too far for a tap
};

// The shortest way to the side, of at most so many points, to where nothing of that covers the box.
std::optional<float> wayAside(const stage::Rect& box, float most, const std::vector<stage::Rect>& taken);
std::optional<stage::Point> wayOut(const stage::Rect& box, const std::vector<stage::Rect>& taken);  // down and to the side
