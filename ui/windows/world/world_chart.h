#pragma once
// The picture of the world, which can be dragged and zoomed, and where things stand on it.
#include "ui/bindings/UI_panel_WorldMap.h"

namespace Tolvaran {

class WorldChart {
 public:
  static constexpr float FarthestZoom = 0.8f, NearestZoom = 2;

  std::function<void()> onZoom;  // what stands on it has to be placed anew
  std::function<void()> onClickLand;

  void Init(UI::InGame::UI_panel_WorldMap* panel);
  float nearness() const { return (lastscale - FarthestZoom) / (NearestZoom - FarthestZoom); }  // 0 to 1
  float zoom() const { return lastscale; }
  void ChangeMapSize(float distance);
  void centreOn(Vec2 location);  // in the world's own measure, like that of places
  void put(UI::Element* marker, Vec2 location, Vec2 offset = {}) const;  // with its middle there
  void cover(UI::Element* part, const Str& picture) const;  // with one whose pivot is the corner of the whole map
  void fit();                                               // after the screen's size has changed

 private:
  Vec2 view() const { return {panel_->get_width(), panel_->get_height()}; }
  float scale() const;  // units for one of the world's measure
  void SetMapPosition(Vec2 position);
  void zoomAbout(Vec2 point, float distance);

  Ref<UI::InGame::UI_panel_WorldMap> panel_;
  float lastscale = 1;
  Vec2 at_, pointer_;
  float dragged_ = 0;  // since the button went down
};

}  // namespace Tolvaran
