#pragma once
// Plans buildings: a click picks the place of a single one, a drag lays out walls, floors and roofs, and the player
// confirms. It also moves a building that stands, or puts down one that waits in an item.
//   ChangeMode(g_emUILogicMode::Build, entry, true, {"Wall", stuff})
#include "things/collier_data.h"
#include "ui/logic/planning.h"
#include "ui/logic/ui_logic_mode_select_things_base.h"

namespace Tolvaran {

class UILogicMode_Build : public UILogicMode_SelectThingsBase {
  GAME_CLASS(UILogicMode_Build)
 public:
  using CellTest = Fn<bool(int)>;
  struct Cell {
    int key;
    bool workspace;  // must not be free
    bool fits;
  };

  Ref<ThingDef> def;
  Ref<ThingDef> StuffDef;
  Ref<BuildingThing> MoveBuilding;
  Ref<ItemThing> MoveBuildingItem;
  g_emThingDir dir = g_emThingDir::Down;

  UILogicMode_Build() { Mode = g_emUILogicMode::Build; }

  void OnModeEnter(const List<Value>& objs) override;  // name, material; building to move, item that it is in
  void OnModeLeave() override;
  void OnClickMap(Vec3 pos, int key, int bnt) override;
  void OnUpdate(int key, float dt) override;
  g_emThingType GetThingType() override { return g_emThingType::None; }
  bool CheckThing(int key, Thing* t) override;
  void Apply2Thing(int key, Thing* t) override;
  void DoMapRender(const List<int>& grids) override;
  void DoSelectGrids() override;
  List<int> GetShape(int ox, int oy, int ex, int ey) const override;
  void DoBuildRot();

  // Whether a building can be planned there: 1; or -1 off the map, -2 there are enough of them, -3 the place.
  HIDDEN static int CheckThing(ThingDef* def, int key, Map* map, CollierData* coldata, ThingDef* StuffDef,
                               g_emThingDir dir, const CellTest& SkipCheck = {});
  HIDDEN static bool CheckPutDown(ThingDef* def, int key, Map* map, CollierData* coldata, ThingDef* StuffDef,
                                  g_emThingDir dir, const CellTest& SkipCheck = {}, std::vector<Cell>* cells = nullptr);

 private:
  void ChangeDir();
  void pick(int key);
  bool single() const { return SelectMode == g_emSelectMode::Single; }
  bool changesMaterial(int key) const;
  void plan(int key);

  HIDDEN std::optional<Planning> planning_;
  Ref<CollierData> coldata = new CollierData;
  bool outline_ = false;  // walls stand around a rectangle
};

}  // namespace Tolvaran
