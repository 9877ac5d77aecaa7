// Who is on his way through the district: people on its streets, cars that let the tram pass, boats below the bridges. Each is
// drawn before whatever stands behind him.
//
// Points of the ground: a runs to the lower right of the map and b to the lower left, as streets and walls do.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "stage/figure.h"

class Streets {
 public:
  struct Ground {
    float a0, b0, a1, b1;                                          // from the back corner to the front one
    static Ground between(stage::Point left, stage::Point right);  // its outer corners on the map
    // So far from `from` to `to` along one axis, and so wide on both sides of a line.
    static Ground along(bool along_a, float from, float to, float beside, float wide = 0) {
      return along_a ? Ground{from, beside - wide, to, beside + wide} : Ground{beside - wide, from, beside + wide, to};
    }
    bool holds(float a, float b, float around = 0) const { return a > a0 - around && a < a1 + around && b > b0 - around && b < b1 + around; }
  };
  static stage::Point at(float a, float b) { return {a - b, 3500 - (a + b) / 2}; }
  static stage::Point at(bool along_a, float at, float beside) { return along_a ? Streets::at(at, beside) : Streets::at(beside, at); }
  static constexpr int room = 100;  // between the z of two things that stand, for those who pass

  // What never moves, in the order in which it is drawn: the first one has the z `room`, the next one twice as much.
  void stand(const Ground& ground, stage::Rect picture) { things_.push_back({ground, picture}); }
  void bar(const Ground& ground) { barred_.push_back(ground); }  // nobody walks there
  // To and fro on his street, as far as it is free.
  void walk(const stage::Ref<stage::Figure>& who);

  struct Lane {
    bool along_a;
    float beside, from, to;                                    // on the other axis; from one end of the map to the other
    float speed, half;                                         // points a second; of a vehicle's length
    std::function<stage::Ref<stage::Node>(bool nearer)> next;  // seen from the front when it comes nearer
    bool tram = false;                                         // cars wait for it; it comes back on its rails
    bool sails = false;                                        // below all that stands
    float stop = 1e6f;                                         // where one gets on
  };
  void drive(const Lane& lane, int count);

  void step(float seconds);

 private:
  struct Thing {
    Ground ground;
    stage::Rect picture;
  };
  struct Walker {
    stage::Ref<stage::Figure> figure;
    bool along_a;
    float beside, from, to, at, pace;
    std::string gait;            // "walk"
    int way;                     // 1: to larger numbers
    float rests = 0;             // seconds
    float seen = -1e6f;          // where he was slotted in
    std::vector<int> near = {};  // what he passes
  };
  struct Vehicle {
    stage::Ref<stage::Node> node;
    float at, speed;
    float stops = 5;  // seconds that are left of its stop
  };
  struct Traffic {
    Lane lane;
    std::vector<Vehicle> vehicles;  // the first one ahead
    std::vector<int> near = {};
  };
  void step(Walker& walker, float seconds);
  void step(Traffic& traffic, float seconds);
  float free(const Traffic& traffic, size_t number) const;      // points of the lane before it
  std::vector<int> around(const Ground& way, float far) const;  // the nearest first
  int depth(const Ground& own, stage::Rect picture, const std::vector<int>& near) const;
  bool barred(stage::Point on_map, const std::vector<int>& near) const;
  std::vector<Thing> things_;
  std::vector<Ground> barred_;
  std::vector<Walker> walkers_;
  std::vector<Traffic> traffic_;
};
