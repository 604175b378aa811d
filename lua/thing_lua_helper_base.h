#pragma once
#include "game/world.h"

namespace Tolvaran {

class DropItemData;
class ItemThing;

// What scripts may do on behalf of a thing. What they tell with it becomes a line of the running story's result;
// lasting effects wait until that result is accepted.
class ThingLuaHelperBase : public Object {
  GAME_CLASS(ThingLuaHelperBase)
 public:
  bool test = false;  // a story is being tried out: no windows

  int GetFlag(int index);
  void SetFlag(int index, int value);
  void ShowMsgBox(const Str& txt, const Str& title = {});
  int RandomInt(int min, int max) { return World::RandomRange(min, max); }
  float RandomFloat(float min, float max) { return World::RandomRange(min, max); }
  int GetRoomFengshui();

  // --- Sects ---
  Str GetSchoolName(int id);
  float GetSchoolScore(int kind);
  int GetSchoolRank(int id = 0);
  float GetSchoolRelation(int id);
  void UnLockGong(const Str& name);

  // --- What is left of the old sect ---
  bool HasOldSchoolFabao();
  void DropOldSchoolFabao();
  Str RandomOldSchoolNpcName();
  void RemoveOldSchoolNpcName(const Str& name);
  void UnLockOldGong();

  // --- Arrivals and secrets ---
  void AddJoiners(int count, int level = 0, float delay = 0, float fb1 = 0, float fb2 = 0, float fb3 = 0, float fb4 = 0,
                  float fb5 = 0, Str race = {});
  void AddEnemy(int Powerlevel, float delay = 0, int school = 0, float atktime = 100, const Str& rachlable = "Normal",
                Str race = {});
  void AddYaoShou(const Str& race, int powerlevel = 0, int glevel = 0, float scale = -1, const Str& extraDrop = {});
  void AddManyYaoShou(const Str& race, int powerlevel = 0, int powerdiff = 0, float scale = -1,
                      const Str& extraDrop = {});
  bool HasSecret(int id);
  void AddSecret(int id);
  void AddSecretFromCache(const List<int>& cache);

  // --- Places: whether something new was found ---
  bool UnLockPlace(const Str& name);
  void OpenPlaceLinks(const Str& place);
  void UnLockRandomChild(const Str& place, int count = 1);
  bool UnLockPlaceFromCache(const List<Str>& cache);
  void UnLockPlaceFromSchool(int id);

  // --- Gains ---
  List<Ref<ItemThing>> DropAwardItem(const Str& name, int count = 1, const Str& stuff = {}, int ArtIndex = -1,
                                     float q = -1);
  ItemThing* DropRandomItem(const Str& lable, int minr = 0, int maxr = 12, bool FsItem = false);
  ItemThing* DropEsoteric(const Str& name);
  ItemThing* DropEsotericCustomize(const Str& namePrefix, int nKind, int nEsoericaType, float valueCoe = 2,
                                   int difficulty = 1, int gongLevel = 0, const Str& valueDesc = {});
  void DropEsotericFromCache(const List<Ref<DropItemData>>& cache, int mode = 0, int count = 1);
  void DropSuperPartItem(const Str& superpartname);
  void DropFabao(int kind, const Str& oitemname, const Str& osutff, const Str& name, const Str& desc, float q = 0,
                 int rate = 0, int godcount = 0);
  void DropSpell(int level, const Str& name, float p);
  void DropAwardItemFromCache(const List<Ref<DropItemData>>& cache, int mode = 0, int count = 1);

 protected:
  virtual Thing* thing() const { return nullptr; }
  virtual void putDown(ItemThing* item, bool needclick);
  // Without `record` a rejected outcome leaves the item where it is.
  void gain(const char* record, const char* line, ItemThing* item, bool needclick = true);
  static void addSchoolScore(int type, float v);
};

}  // namespace Tolvaran
