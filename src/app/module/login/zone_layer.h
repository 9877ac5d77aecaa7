// The servers to choose from, in tabs. It tells event::ZONE_SELECT with the zone, or with none when it was only closed.
#pragma once

#include <optional>

#include "app/module/login/service.h"
#include "app/system/popup_layer.h"
#include "stage/list.h"

class ZoneLayer final : public PopupLayer {
 public:
  using Choice = std::optional<Profile::Zone>;
  explicit ZoneLayer(std::string account);

 private:
  using Section = std::pair<std::string, std::vector<Profile::Zone>>;  // its heading, "" for none
  void onPopClose() override { choose({}); }
  void onBigZoneResp(const login::Zones& answer);
  void addTab(std::string_view title, std::vector<Section> sections);
  void onBigZoneClick(size_t tab);
  void showZone(const Profile::Zone& zone, int place);
  void choose(const Choice& zone);

  std::string account_;
  std::vector<std::vector<Section>> tabs_;
  size_t last_bigzone_ = size_t(-1);
  stage::Ref<stage::Node> zone_template_, heading_;
  stage::Ref<stage::Button> tab_template_;
  stage::Ref<stage::List> scroll_zone_;
};
