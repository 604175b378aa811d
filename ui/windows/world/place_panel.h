#pragma once
// What is known of one place, and what can be done there.
#include "ui/bindings/UI_LiLianCom.h"
#include "world/outer/places_mgr.h"

namespace Tolvaran {

Str iconOf(const PlaceDef& place);
Vec2 locationOf(const PlaceDef& place);

class PlacePanel {
 public:
  void Init(UI::InGame::UI_LiLianCom* panel, const std::function<void(const Str&)>& goToNeighbour);
  void show(const Str& name);  // none: closes it
  Str place() const { return def_ ? def_->Name : Str(); }

 private:
  void showSchool();
  void showOwner(const PlaceData* place);
  void showProduce();
  void showNeighbours();

  Ref<UI::InGame::UI_LiLianCom> panel_;
  Ref<PlaceDef> def_;
};

}  // namespace Tolvaran
