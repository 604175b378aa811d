#pragma once
// A named region of cells. Kinds of areas override the On... hooks. The area manager makes areas, knows which lie on
// which cell, and tells them of the things and NPCs that come and go.
#include "core/json/live_object.h"
#include "defs/enums/fight_camp.h"
#include "map/enums/tile_map_type.h"
#include "save/records/sl_area_base.h"

namespace Tolvaran {

class AreaTypeDef;
class BuildingThing;
class ItemThing;
class Map;
class Npc;
class PlantThing;
class SpaceThing;
class Thing;

class AreaBase : public SLClassDataAddion<SL_AreaBase> {
  GAME_CLASS(AreaBase)
 public:
  SAVED int ID = 0;
  SAVED Str Name;
  SAVED Ref<AreaTypeDef> def;
  SAVED Str SpaceName;  // the storage slot that each cell has, if any
  List<int> m_lisGrids = List<int>::make();
  SAVED g_emFightCamp Camp = g_emFightCamp::Player;
  SAVED Ref<SL_IntList> _gridsave;
  List<Ref<SpaceThing>> m_lisSpace = List<Ref<SpaceThing>>::make();
  List<Ref<SpaceThing>> m_lisFreeSpace = List<Ref<SpaceThing>>::make();
  bool NeedUpdate = false;  // stepped
  Vec3 Center;
  bool HasHUD = false;
  Color ShowColor{0, 0, 0, 0};
  bool foreaching = false;  // being told something: changes of its cells wait
  bool updateCenter = false;

  explicit AreaBase(const Str& spacename = {}) : SpaceName(spacename) {}
  void Init(AreaTypeDef* type, int id);
  void LoadInit() { OnInit(def); }
  void FixDef();
  Map* get_map() const;

  // Cells
  void AddGrid(int key);
  void AddGrid(int x, int y);
  void RemoveGrid(int key);
  void RemoveGrid(OrNull<SpaceThing> slot);
  void RemoveAllGrid();
  void DoForeachAdd();
  bool GridInArea(int key) const;
  int RandomGrid() const;
  int RandomGridWableAble(Npc* npc) const;  // one that it can walk to, or 0
  void MakeCenter();
  void ChangeName(const Str& name);

  // Told by the manager
  void ThingEnter(int key, Thing* thing);
  void ThingLeave(int key, Thing* thing);
  void NpcEnterArea(Npc* npc, int key);
  void NpcLeaveArea(Npc* npc, int key);
  void AfterLoad();
  void AfterLoad2() { OnAfterLoad2(); }
  Ref<SL_AreaBase> GetSaveData() override;
  void LoadSaveData(SL_AreaBase* record) override;

  // Slots with room left, by the item that they take; an empty name: those that take any.
  List<Ref<SpaceThing>> GetFreeSpaces(const Str& name) const { return lock2freeSpace.get(name); }
  void SpaceLockChange(SpaceThing* slot, const Str& previous, const Str& now);
  void SpaceFull(SpaceThing* slot) { _RemoveFromFree(slot); }
  virtual void SpaceFree(SpaceThing* slot) { _AddToFree(slot); }
  static int SpaceThingCompare(SpaceThing* a, SpaceThing* b);

  virtual int get_TiledID() const { return 0; }
  virtual std::optional<Color> get_TiledColor() const { return {}; }
  virtual void OnAfterLoad() {}
  virtual void OnAfterLoad2() {}
  // Across the border of the area
  virtual void OnNpcEnterArea(Npc*, int /*key*/) {}
  virtual void OnNpcLeaveArea(Npc*, int /*key*/) {}
  virtual void OnInit(AreaTypeDef*) {}
  virtual void OnRemove() {}
  virtual void BeforeRemoveAllGrid() {}
  virtual void AfterRemoveAllGrid() {}
  virtual void Show(bool show, bool clean) { Show(show, clean, g_emTileMapType::SelectUI); }
  virtual void Show(bool show, bool clean, g_emTileMapType tileMapType);
  virtual void Step(float /*dt*/) {}
  virtual void SpaceStep(float /*dt*/, SpaceThing*) {}
  virtual void OnAddGird(int /*key*/) { gridShowChange = true; }
  virtual void OnRemoveGird(int /*key*/) { gridShowChange = true; }
  // On each of its cells
  virtual void OnThingEnter(int /*key*/, Thing*) {}
  virtual void OnThingLeave(int /*key*/, Thing*) {}
  virtual void OnPlantEnter(int /*key*/, PlantThing*) {}
  virtual void OnPlantLeave(int /*key*/, PlantThing*) {}
  virtual void OnNpcEnter(int /*key*/, Npc*) {}
  virtual void OnNpcLeave(int /*key*/, Npc*) {}
  virtual void OnBuildingEnter(int /*key*/, BuildingThing*) {}
  virtual void OnBuildingLeave(int /*key*/, BuildingThing*) {}
  virtual void OnItemEnter(int /*key*/, ItemThing*) {}
  virtual void OnItemLeave(int /*key*/, ItemThing*) {}

 protected:
  void _AddToFree(SpaceThing* slot);
  void _RemoveFromFree(SpaceThing* slot);
  void nameIt(const Str& name);  // unless it has a name
  SpaceThing* slotAt(int key) const;

 private:
  friend class AreaMgr;
  void Draw(int key, bool clean);

  mutable Set<int> m_gridcheck;
  Dict<Str, List<Ref<SpaceThing>>> lock2freeSpace = Dict<Str, List<Ref<SpaceThing>>>::make();
  Dict<int, int> ForeachAdd = Dict<int, int>::make();
  List<int> loadTempAreas;
  bool gridShowChange = false;
  bool show = false;
};

}  // namespace Tolvaran
