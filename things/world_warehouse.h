#pragma once

namespace Tolvaran {

class ItemCostData;
class ItemThing;
class RemoteStorage;
class ThingDef;
class World;
enum class g_emItemLable;

// What the colony has and what it lacks: items that were found, needs of open requests, finished buildings.
class WorldWarehouse : public Object {
  GAME_CLASS(WorldWarehouse, RECORD)
 public:
  class LableCountData : public Object {
    GAME_CLASS(LableCountData, RECORD)
   public:
    Str name;
    int count = 0;
    int need = 0;
  };

  UNSAVED Ref<Tolvaran::World> World;
  // Each holds two numbers: what there is, and what is needed.
  UNSAVED Dict<Str, List<int>> m_mapItemsAtGround;
  UNSAVED Dict<g_emItemLable, List<int>> m_mapitemLableAtGround;
  UNSAVED Dict<Str, int> m_mapExsitBuilding = Dict<Str, int>::make();
  UNSAVED Dict<Str, int> m_mapExsitBuildingTag = Dict<Str, int>::make();
  UNSAVED float FoodCount = 0;
  UNSAVED int DrugCount = 0;
  UNSAVED float PracticeFoodCount = 0;
  UNSAVED float updatedt = 0;

  WorldWarehouse() = default;
  explicit WorldWarehouse(Tolvaran::World* world);

  // With what the remote storage holds, while it is open.
  UNSAVED float get_CanUseFoodCount() const;
  UNSAVED int get_CanUseDrugCount() const;
  UNSAVED float get_CanUsePracticeFoodCount() const;
  float daysOfFood(int people) const;
  HIDDEN bool isFoodLow(int people) const;  // this is news
  HIDDEN static const float FewDays;        // so long it lasts then, if none is forbidden

  void AddItem(ItemThing* item);
  void ChangeItemCount(ItemThing* item, int change, bool checkmap = true);
  void RemoveItem(ItemThing*) {}
  void AddItemNeed(int count, const Str& name, g_emItemLable lable = {});
  void RemoveItemNeed(int count, const Str& name, g_emItemLable lable = {});
  int GetItemCount(const Str& name) const;
  int GetItemCount(OrNull<ThingDef> def) const;
  HIDDEN int usable(const Str& item) const;     // neither forbidden nor in a trade area
  HIDDEN int unclaimed(const Str& item) const;  // usable, and no earlier plan waits for it; below 0: too many do
  List<int> GetItemData(const Str& name) const { return m_mapItemsAtGround.get(name); }
  List<int> GetItemLableData(g_emItemLable lable) const { return m_mapitemLableAtGround.get(lable); }
  int GetItemLableCount(g_emItemLable lable) const;
  bool CheckLableCount(const List<g_emItemLable>& lables, int count) const;
  List<Ref<LableCountData>> GetLableCount(const List<g_emItemLable>& lables, int count) const;
  List<Ref<ThingDef>> FindItemDefByLables(const List<g_emItemLable>& lables, bool one = false,
                                          const List<Str>& restricts = {}) const;
  List<Ref<ThingDef>> FindMadeItemDefByThingDef(ThingDef* def, bool one = false) const;
  List<Ref<ThingDef>> FindItemDefByNameTag(const List<Ref<ItemCostData>>& costs) const;

  void AddNewBuilding(ThingDef* def);
  void RemoveBuilding(ThingDef* def);
  int GetBuildingCount(const Str& name) const { return m_mapExsitBuilding.get(name); }
  int GetBuildingCountByTag(const Str& tag) const { return m_mapExsitBuildingTag.get(tag); }

  void Step(float dt);
  Str GetGroundDEBUG();
  Str GetTempList();

 private:
  RemoteStorage* openStorage() const;
  void changeTotals(ItemThing* item, int change);
  void changeNeed(int count, const Str& name, g_emItemLable lable);
  void changed(const Str& name);
  void checkLessons(ItemThing* item);
  void warn(bool low, int message, const char* help);
};

}  // namespace Tolvaran
