#pragma once
// What is known of one place, and what can be done there.
#include "ui/bindings/UI_LiLianCom.h"
#include "world/outer/places_mgr.h"

namespace Tolvaran {

class SecretData;
class SecretDef;

Str describeRumour(const SecretData& secret, const SecretDef& def);
Str iconOf(const PlaceDef& place);
Str exploredShare(const PlaceDef& def, const PlaceData* place);
Vec2 locationOf(const PlaceDef& place);
// From green to red; `light` is 1 on the map, and less on paper.
void showDanger(UI::TextField& label, const PlaceDef& def, const PlaceData* place, float light = 1);

class PlacePanel {
 public:
  std::function<void()> onRegionChanged;  // an agent was sent or recalled

  void Init(UI::InGame::UI_LiLianCom* panel, const std::function<void(const Str&)>& goToNeighbour);
  void show(const Str& name);  // none: closes it
  void RefreshNoopenboard();
  Str place() const { return def_ ? def_->Name : Str(); }

 private:
  void showSchool();
  void showRegion();
  void showOwner(const PlaceData* place);
  void showProduce();
  void showNeighbours();

  Ref<UI::InGame::UI_LiLianCom> panel_;
  Ref<PlaceDef> def_;
};

}  // namespace Tolvaran
