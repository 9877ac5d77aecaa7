// The strip across the top of both hubs: the company's name, level and fame, what it owns, attacks on it, and the game's calendar.
// It keeps no state of its own: it shows the model, and looks again when the server has changed something.
#pragma once

#include <functional>
#include <string_view>

#include "app/net/listens.h"
#include "app/system/game_scene.h"
#include "stage/kinds.h"

class TopBar final : public stage::Node, public Orientable, protected Listens {
 public:
  explicit TopBar(int64_t friend_id = 0);  // whose district is visited; 0: nobody's

  void setAllFields();   // as the model has them now, whatever waits
  void setNameFields();  // the company has another name
  void fansChangeNotify();
  void fameChangeNotify();
  void moneyChangeNotify_old();              // the salary notice has closed
  void reflashZoneInfor(int64_t friend_id);  // a friend's name and level in place of the player's
  void baseLayout();

 private:
  struct Counter {
    stage::Ref<stage::Label> label;
    std::function<int64_t()> now;                      // in the model
    int64_t last = 0;                                  // as far as the bar knows
    std::vector<std::weak_ptr<int64_t>> awaited = {};  // gains that it doesn't show yet: their celebration is still to come
  };
  void attached() override { hear(); }
  void detached() override { hush(); }
  void layoutRevise() override { baseLayout(); }
  Counter counter(std::string_view block, std::function<int64_t()> now);
  void show(Counter& counter);
  void showWithSound(Counter& counter);
  void changed(Counter& counter, int type);  // why it has changed: a PointMoneyChangeTypes value
  void scopeChangeNotify();
  void scopePointChangeNotify();
  void levelChangeNotify();
  void showLevel();
  void showMore();  // the way to the diamonds is grey until it opens
  void setRank(int rank);
  void setHackBuff();
  void setTime();

  stage::Ref<stage::Node> main_Node, level_;
  Counter coins_, diamonds_, data_, points_[3];
  int64_t friend_id_;
};
