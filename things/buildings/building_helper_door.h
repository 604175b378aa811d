#pragma once
#include "things/buildings/building_helper_base.h"

namespace Tolvaran {

class Thing;
enum class g_emGridDir;
enum class g_emThingDir;

// Turns with its wall, opens for NPCs, and joins neighbouring doors into one, of which the head counts for the room.
class BuildingHelperDoor : public BuildingHelperBase {
  GAME_CLASS(BuildingHelperDoor)
 public:
  g_emThingDir olddir = {};
  bool isopen = false;
  List<Ref<BuildingHelperDoor>> links;
  bool IsHead = false;
  Ref<Thing> HeadDoor;

  void UpdateBuildingRot() override;
  void OnAfterLoad2() override;
  void OnPutDown() override;
  void OnPickUp() override;
  void OnNpcEnter(OrNull<Npc> npc) override;
  void OnNpcLeave(OrNull<Npc> npc) override;
  void OnDraw(bool first) override;

  void AddLink(BuildingHelperDoor* door);
  void RemoveLink(BuildingHelperDoor* door);
  g_emThingDir GetDoorDir() const;
  void UpdateDoorRot();
  void UpdateBuildingView() { UpdateBuildingView(olddir); }
  void UpdateBuildingView(g_emThingDir dir);
  void ClearHead();
  void MakeHead();
  void SetHead(Thing* t);
  Thing* GetHeadDoor() const;  // the building of the door that leads the row

 private:
  void close();
  void block(bool blocked);
  int walls(g_emGridDir one, g_emGridDir other) const;
  List<Ref<BuildingHelperDoor>> neighbours() const;
};

}  // namespace Tolvaran
