#pragma once
// What the simulation shows, on a screen: pictures of the map and of all things, effects and sounds.
#include "game/stage/stage.h"

namespace Tolvaran {

class WindowStage : public Stage {
  GAME_CLASS(WindowStage)
 public:
  bool get_Silent() const override { return false; }
  Ref<NpcPicture> MakeNpc(Npc*) override;
  Ref<BuildingPicture> MakeBuilding(BuildingThing*) override;
  Ref<PlantPicture> MakePlant(PlantThing*) override;
  Ref<ThingPicture> MakeItem(ItemThing*) override;
  MapPicture* get_MapPicture() override;
  bool InCamera(int key) const override;
  void LookAt(int key) override;
  void ShakeCamera(float strength, float seconds) override;
  void ShowPaused(bool paused) override;
  void Strike(Vec3 from, Vec3 to) override;
  void CloseWindows() override;

 private:
  Ref<MapPicture> map_;
};

}  // namespace Tolvaran
