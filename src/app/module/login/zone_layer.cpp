/*
 * Shows the zones an account can log in to and emits the one that is chosen. The constructor takes
 * the patterns out of the layout and asks the service; the answer becomes up to three tabs, whose
 * sections lie in tabs_ until onBigZoneClick builds the rows of the selected one. A tapped row,
 * the close button and onPopClose all end in choose, which emits first and then removes the layer.
 */
#include "app/module/login/zone_layer.h"

#include "app/app.h"
#include "app/config/const.h"
#include "app/config/lang.h"
#include "app/helper/action.h"
#include "app/helper/pop.h"

using namespace stage;

ZoneLayer::ZoneLayer(std::string account) : PopupLayer("login/ZoneLayer", {.mask_closable = true}), account_(std::move(account)) {
  const auto panel = main_node->child("panel_bg");
  scroll_zone_ = panel->child<List>("scroll_zone");
  zone_template_ = panel->child("zone_template");
  heading_ = panel->child("img_temp");
  tab_template_ = panel->child<Button>("tab_temp");
  // Out of the layout they are not seen; the Ref members keep them alive as patterns for clone().
  for (Node* taken : {zone_template_.get(), heading_.get(), static_cast<Node*>(tab_template_.get())}) taken->remove();
  panel->child<Button>("btn_close")->onTouch(app.commClickHandler([this] { choose({}); }));
  helper::action::scalePop(*panel);

  after(0, [this] {  // it stands on the scene by then, and the spinner above it
    helper::pop::waiting(true, "zones");
    login::getBigZoneList(account_, [this, open = Weak<Node>(this)](const std::optional<login::Zones>& answer) {
      // Ends the spinner before asking whether the layer is still open, so it goes away even when
      // the player closed the list before the answer came.
      helper::pop::waiting(false, "zones");
      if (open && answer) onBigZoneResp(*answer);
    });
  });
}

void ZoneLayer::onBigZoneResp(const login::Zones& answer) {
  // Added even when both sections are empty, so that tabs_[0] exists for the click below. The
  // other two tabs appear only with zones in them.
  addTab("RECOMMEND_ZONE", {{"ZONE_LAST_ZONE", app.profile.getLoginZoneList(account_)}, {"ZONE_RECOMMENT", answer.top_zones}});
  if (!answer.test_zones.empty()) addTab("TEST_ZONE", {{"", answer.test_zones}});
  if (!answer.all_bigzone.empty()) addTab("ZONE_LIST", {{"", answer.all_bigzone}});
  onBigZoneClick(0);
}

void ZoneLayer::addTab(std::string_view title, std::vector<Section> sections) {
  // Read before the push at the end, so the button's index is also the index of its sections in
  // tabs_. If a button is 100 wide, the three stand at 0, 104 and 208.
  const size_t at = tabs_.size();
  auto tab = Ref<Button>(static_cast<Button*>(tab_template_->clone().get()));
  tab->setName("tab_" + std::to_string(at + 1));
  tab->setTitle(LANG(title));
  tab->setAnchor({0, 0});
  tab->setPosition(float(at) * (tab->size().w + 4), 0);
  tab->onTouch(app.tintClickHandler([this, at] { onBigZoneClick(at); }, ClientApp::each_tap));
  main_node->child("panel_bg/tabs")->add(tab);
  tabs_.push_back(std::move(sections));
}

void ZoneLayer::onBigZoneClick(size_t tab) {
  // exchange stores the new tab while it compares the old one, so a second tap on the open tab
  // builds nothing. last_bigzone_ starts as size_t(-1), which no tab has, and so the first call
  // with 0 goes through.
  if (tab == std::exchange(last_bigzone_, tab)) return;
  const auto& tabs = main_node->child("panel_bg/tabs")->children();
  for (size_t i = 0; i < tabs.size(); ++i) static_cast<Button&>(*tabs[i]).setPressed(i == tab);
  scroll_zone_->removeItems();
  // Counts the zones through all sections and leaves headings out, so the second section's rows
  // follow those of the first.
  int place = 0;
  for (const auto& [heading, zones] : tabs_[tab]) {
    if (zones.empty()) continue;
    if (!heading.empty()) {
      const auto line = heading_->clone();
      line->child<Label>("Text_17")->setText(LANG(heading));
      scroll_zone_->append(line);
    }
    for (const auto& zone : zones) showZone(zone, place++);
  }
}

// Comes in from the right, one after the other.
void ZoneLayer::showZone(const Profile::Zone& zone, int place) {
  const auto item = zone_template_->clone();
  const auto face = item->child("face");
  face->child<Label>("label_name")->setText(lang::translated(zone.bigzone_name));
  face->child<Sprite>("img_status")->setPicture(login::stateIcon(zone.status));
  face->onTouch(app.tintClickHandler([this, zone, light = face->child("light").get()] {
    light->setVisible(true);
    choose(zone);
  }));
  // Starts 800 to the right and unseen, then moves the same 800 back to where the pattern had it.
  // Every place waits 0.05 s longer: place 0 starts at once, place 4 after 0.2 s.
  face->setPosition(face->position() + Point{800, 0});
  face->setOpacity(0);
  face->run(wait(0.05f * float(place)).then(moveBy({-800, 0}, 0.1f).with(fadeIn(0.2f))));
  scroll_zone_->append(item);
}

void ZoneLayer::choose(const Choice& zone) {
  emit(event::ZONE_SELECT, zone);
  removePopSelf();
}
