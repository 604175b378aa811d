#pragma once
#include "game/i_manager_module.h"
#include "map/grid_manager.h"
#include "map/per_cell.h"

namespace Tolvaran {

class AreaBase;
class AreaRoom;
class AreaStorage;
class AreaTypeDef;
class ItemThing;
class Map;
class Npc;
class SpaceThing;
class Thing;
namespace SaveLoad {
class SL_Areas;
class SL_FormerRoom;
}  // namespace SaveLoad

// All areas of the map: AreaMgr::Instance->CheckArea(key, "Room")
class AreaMgr : public IManagerModule {
  GAME_CLASS(AreaMgr)
 public:
  using AreaTest = Fn<bool(AreaBase*)>;

  static inline Ref<AreaMgr> Instance;
  static inline Dict<Str, Ref<AreaTypeDef>> m_mapAreaTypes;

  Str Showing;  // type whose areas are shown
  List<Ref<AreaBase>> m_lisAreas = List<Ref<AreaBase>>::make();
  int MID = 1000000;

  AreaMgr();
  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override { Instance = this; }
  void PreRun() override;
  void Step(float dt) override;
  void Destroy() override;
  // The world manager saves and loads the areas between other parts of the world.
  Ref<SL_Areas> GetSaveData();
  void LoadSaveData(SL_Areas* data);
  using IManagerModule::AfterLoad;
  using IManagerModule::AfterLoad2;
  void AfterLoad();
  void AfterLoad2();
  void visitReferences(ReferenceVisitor& visitor) const override;
  void dropReferences() override;
  static AreaTypeDef* GetDef(const Str& name);

  // Null if the cell is invalid or already in an area of a kind that excludes it.
  AreaBase* CreateArea(const Str& typename_, int key, Map* map = nullptr);
  AreaBase* MustCreateArea(const Str& typename_);  // without cells
  AreaBase* CreateOrAddArea(const Str& typename_, int key, Map* map = nullptr);
  AreaBase* AddAreaFromFightMap(const Str& typename_, int id, const List<int>& grids, Map* map = nullptr);
  void UpdateMID();
  void RemoveArea(AreaBase* area);
  void RemoveArea(int key, const Str& typename_);
  void RandomKillSchool();

  bool CheckType(int key, const Str& type) const;
  AreaBase* CheckArea(int key, std::string_view typename_) const;
  List<Ref<AreaBase>> CheckAreas(int key, std::string_view typename_) const;
  HIDDEN AreaRoom* roomAt(int key) const { return size_t(key) < rooms_.size() ? rooms_[key] : nullptr; }
  List<Ref<AreaBase>> GetAreas(const Str& typename_) const;
  bool CheckArea(const AreaTest& predicate) const { return CheckAreaObj(predicate); }
  AreaBase* CheckAreaObj(const AreaTest& predicate) const;
  int GetAreaCount(const AreaTest& predicate) const;
  AreaBase* FindAreaByID(int id) const { return m_Id2Areas.get(id); }
  int RandomAreaSpace(const Str& type, Npc* npc = nullptr, bool walkable = false, const AreaTest& predicate = {});

  // Who comes and goes
  void ThingEnter(int key, Thing* thing);
  void ThingLeave(int key, Thing* thing);
  void UpdateNpcKey(Npc* npc, int okey, int tkey);
  void RegiestWall(AreaRoom* area, const List<Ref<Thing>>& things, bool remove);

  // What the player has called a room outlasts its walls, for the room that is built in its place.
  HIDDEN void keepName(const AreaRoom& room);
  HIDDEN Str takeKeptName(const List<int>& cells);  // empty: none

  void ShowAllArea(const Str& type);

  // The slot to which an item should be carried
  SpaceThing* FindStorageSpace(int okey, const Str& type, OrNull<Npc> npc, int r, int count, OrNull<ItemThing> thing,
                               bool needsort = true);
  static void ClearStorageItemCharCache();

  HIDDEN void indexCell(AreaBase* area, int key);
  HIDDEN void leaveCell(AreaBase* area, int key, bool empty);

 private:
  using Areas = List<Ref<AreaBase>>;
  AreaBase* make(AreaTypeDef* type, int id);
  template <class F>
  void tell(int key, F&& notice);
  void sortStorages(List<Ref<AreaStorage>> storages, Npc* npc) const;

  GridManagerEx<Areas> atGrid_;
  PerCell<AreaRoom*> rooms_;  // by cell
  List<Ref<SL_FormerRoom>> formerRooms_ = List<Ref<SL_FormerRoom>>::make();
  Dict<int, Areas> m_RoomWall = Dict<int, Areas>::make();
  Dict<int, Ref<AreaBase>> m_Id2Areas = Dict<int, Ref<AreaBase>>::make();
};

}  // namespace Tolvaran
