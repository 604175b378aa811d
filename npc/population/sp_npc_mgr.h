/*
 * Declares the records of strong fighters, the definitions of what they drop, and the manager that
 * joins them. A record describes a fighter before he exists or while he is away, and leaves the
 * manager's list once he is called. Drop definitions are found by key, and the same key leads to
 * the history of what has already dropped.
 */
#pragma once
// Great powers: strong people who are announced, come, may flee and return, and leave what drops only once.
#include "core/random/math_util.h"
#include "defs/def_base.h"
#include "defs/thing_aspects.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

class Map;
class Npc;
class Thing;
enum class g_emNpcSex;

class SpNpcInfo : public Object {
  GAME_CLASS(SpNpcInfo, RECORD)
 public:
  // Read as a g_emGongKind; it decides the modifier pool and which of the two ways of making him
  // is used.
  int GType = 0;
  Str PName;
  // Empty when PName already holds the whole name.
  Str SName;
  List<Str> DropKeys;
  int NpcID = 0;  // once it has been seen
  g_emNpcSex Sex = {};
  Str Title;
  List<Str> Modifiers;
  // Matches Modifiers index by index.
  List<float> ModifierScales;

  UNSAVED Str get_Name() const;
  void ForEachModifier(const Action<Str, float>& use) const;
};

class SpDropDef : public DefBase {
  GAME_CLASS(SpDropDef)
 public:
  XML("@Key") Str Key;
  // From 1 upwards, each item of the definition drops once per key.
  int OneOff = 0;
  int DropMode = 0;
  List<Ref<DropItemData>> Drops;
};
class SpDropDefs : public Object {
  GAME_CLASS(SpDropDefs)
 public:
  XML("List") XML_ITEM("Def") List<Ref<SpDropDef>> SpDrops;
};

// The one-time drops that have happened already.
class OneOffDrop : public Object {
  GAME_CLASS(OneOffDrop, RECORD)
 public:
  // Holds the ToString text of items, so changing that text makes saved drops count as new. SpDrop
  // creates the set before either method is used.
  Set<Str> FinishObj;

  bool CanDrop(DropItemData* item) const { return !FinishObj.Contains(item->ToString()); }
  void Callback_OnDrop(DropItemData* item) { FinishObj.Add(item->ToString()); }
};

class SpNpcMgr : public IManagerModule {
  GAME_CLASS(SpNpcMgr)
 public:
  using RandomType = GMathUtl::RandomType;

  static inline Ref<SpNpcMgr> Instance;
  static inline Dict<Str, Ref<SpDropDef>> m_SpDropDef;

  // Null until the first record is added or loaded.
  List<Ref<SpNpcInfo>> m_SpNpcInfo;
  Dict<Str, Ref<OneOffDrop>> m_dicOneOffDrop;

  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void AfterLoad(SL_GAME* data) override;

  SpNpcInfo* AddSpNpc(const List<Str>& dropKeys = {});
  Ref<SpNpcInfo> RandomSpNpcInfo();
  Str RandomTitle(g_emNpcSex sex);
  void CreateRandomModifierInfo(SpNpcInfo* info);
  void CreateRandomModifierInfo(Npc* npc, SpNpcInfo* info);
  void CreateSpNpcBaseInfo(Npc* npc, SpNpcInfo* info);
  Npc* CallSpNpc(int index);
  Npc* CallSpNpc(const Str& name);
  Npc* CreateSpNpc(Map* map, SpNpcInfo* info, int key, int seed = 0, float powerfix = 1, RandomType rt = {});
  // Seed and key stand in the opposite order to the overload above. Both are int, so the compiler
  // doesn't notice a swap.
  Npc* CreateSpNpc(Npc* npc, Map* map, SpNpcInfo* info, int seed, int key, float powerfix = 1, RandomType rt = {});
  void SpNpcEscape(Npc* npc);
  bool CanHasSpNpc() const { return !m_SpNpcInfo.isNull(); }
  void SpDrop(const Str& key, OrNull<Thing> thing);
  int GetAvailableKey();

 private:
  void drawModifiers(SpNpcInfo* info, const List<Str>& pool, int count);
  void makeBodyPower(Npc* npc, SpNpcInfo* info, int seed, float scale);
  void makeDaoPower(Npc* npc, SpNpcInfo* info, int seed, float scale, RandomType rt);
  void addModifiers(Npc* npc, SpNpcInfo* info);
  void equip(Npc* npc);
  void place(Npc* npc, Map* map, int key);
  void setAttack(Npc* npc);
  void restore(Npc* npc);
};

}  // namespace Tolvaran
