#pragma once
#include "core/object/in_out.h"

namespace Tolvaran {

class BuildingThing;
class ItemThing;
class Thing;
class ThingDef;
class ThingPicture;
enum class g_emItemLable;

// Items kept off the map, as amounts by name, while a storage building works. One item of each name stands for them.
class RemoteStorage : public Object {
  GAME_CLASS(RemoteStorage, RECORD)
 public:
  UNSAVED Set<int> WorkingBuild = Set<int>::make();
  UNSAVED float FoodCount = 0;
  UNSAVED int DrugCount = 0;
  UNSAVED float PracticeFoodCount = 0;
  Dict<Str, int> StorageWanted;  // set aside
  Dict<Str, int> Storage;
  Dict<Str, int> StorageItem;  // name: id of its item
  UNSAVED Dict<Str, List<int>> TagItem;
  UNSAVED Dict<int, Set<Str>> ItemLabel2Name;

  UNSAVED bool get_CanUse() const { return !WorkingBuild.empty(); }
  void NotifyBuildingState(BuildingThing* building, bool working);
  int GetItemCount(const Str& name) const;
  int GetLabelCount(g_emItemLable lable) const;
  void ForeachItemInStorage(const Action<Str, int>& f) const;
  void AddStorage(const Str& name, int change, bool nodel = false);
  void AddWanted(const Str& name, int count);
  void RemoveWanted(const Str& name, int count);

  List<Ref<ItemThing>> TakeOut(const Str& name, int count);
  // All of it, of one item with one of the labels, or nothing.
  List<Ref<ItemThing>> TakeOut(int count, const List<g_emItemLable>& lables, const List<Str>& restricts = {},
                               const Str& tag = {}, int levelmin = 0, int levelmax = 9999);
  // Onto the map.
  List<Ref<ItemThing>> TakeOut(const Str& name, int count, int key, Vec3 start = {});

  void FindItem(const Str& name, const Str& tag, InOut<List<int>> ids) const;
  ItemThing* FindItem(const Str& name, const Str& tag, int levelmin, int levelmax,
                      const Fn<bool(ItemThing*)>& test = {}) const;
  ItemThing* FindItemByLabels(const List<g_emItemLable>& lables, const List<Str>& restricts = {}, const Str& tag = {},
                              int levelmin = 0, int levelmax = 9999, const Fn<bool(ItemThing*)>& test = {}) const;
  List<Ref<ThingDef>> FindItemDefByLables(const List<g_emItemLable>& lables, bool one = false,
                                          const List<Str>& restricts = {}) const;

  Thing* GetFirstWorkThing() const;
  Thing* GetNearestWorkThing(Vec3 pos) const;
  void LineFly(Thing* to, OrNull<ThingPicture> view = nullptr) const;
  void LineFly(Vec3 to) const;
  HIDDEN static float flightTime();  // of a light between the map and the storage
  void AfterLoad();

 private:
  ItemThing* create(const Str& name, int count);
  List<Ref<ItemThing>> take(ItemThing* item, int count);
  void enter(ItemThing* item);
  void leave(ItemThing* item);
  void markLabel(const Str& name);
  void count(const Str& name, int change);
  List<Ref<ItemThing>> stacks(ItemThing* item);
  ItemThing* best(const List<int>& ids, const Str& tag, int levelmin, int levelmax,
                  const Fn<bool(ItemThing*)>& test) const;
};

}  // namespace Tolvaran
