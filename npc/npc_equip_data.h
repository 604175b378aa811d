/*
 * Holds the slots together with several lists derived from them: the working talismans, the
 * embryos, the count of attack treasures and the records of what was given. EquipItem and
 * UnEquipItem keep slots, embryos and count in step, so code that writes to m_mapEquips directly
 * has to see to the rest itself. Init or AfterLoad comes before other use. Step then runs with the
 * time passed and reads the count, while GetSaveData and AfterLoad carry the state through a save.
 */
#pragma once
// What an NPC wears and carries in its slots, and what that gives it. Slots are numbered by g_emEquipType.
#include "npc/item_equpt_data.h"
#include "save/records/sl_equip_data.h"
#include "save/records/sl_worn_gifts.h"

namespace Tolvaran {

class ItemThing;
class Npc;
class Thing;
// An enum class is an int underneath by default, so it can be declared and passed by value here
// without its list of values.
enum class g_emEquipType;
namespace SaveLoad {
class SL_Npc;
}  // namespace SaveLoad

class NpcEquipData : public Object {
  GAME_CLASS(NpcEquipData)
 public:
  // Set by Init. EquipItem checks it for null, but Step and AfterLoad use it unchecked.
  Ref<Npc> me;
  // Derived from the slots by UpdateAtkFabaoCount. At 0, Step passes over the treasure slots.
  int AtkFabaoCount = 0;
  // A slot that was cleared keeps its key with a null item, so the size of the map isn't the
  // number of things worn.
  Dict<int, Ref<ItemThing>> m_mapEquips = Dict<int, Ref<ItemThing>>::make();
  List<int> _FuThingActiveList = List<int>::make();  // slots of talismans that work, in that order
  // Ids, not references, so an embryo on this list may no longer exist when it is looked up.
  List<int> _FabaoEmbryo = List<int>::make();
  Dict<Str, int> HelianEsoterica = Dict<Str, int>::make();
  // Keyed by the id of the item, not by its slot.
  Dict<int, List<Ref<SL_EquipData>>> EquptDatas;  // what each item gave
  Dict<int, Ref<SL_WornGifts>> Gifts;             // and what it gave as a whole
  // The format of the loaded record; 0 means that EquptDatas has yet to be built.
  int LoadEquptDataV = 0;
  int FishStick = 0;
  // Also stands in the weapon slot while no real weapon is worn. IsNormalWeapon compares with this
  // pointer, so a change here changes what counts as a weapon; use SetNormalAttackWeapon for it.
  Ref<ItemThing> NormalWeapon;  // claws, fists

  void Init(Npc* me);
  void EquipItem(OrNull<ItemThing> item, g_emEquipType type, bool normal = false);
  // With drop, the item also leaves the bag if it is there, and key is passed on to DropItem. Null
  // means that nothing was taken off.
  ItemThing* UnEquipItem(g_emEquipType type, bool drop = false, int key = 0);
  ItemThing* UnEquipItem(OrNull<ItemThing> item, bool drop = false, int key = 0);
  HIDDEN void takeOff(ItemThing* item);  // wherever it is, in a cell for luggage too
  void UnEquipAll(bool drop = false);
  void OnItemDestroy(Thing* t);
  void RepalceItem(g_emEquipType tp, OrNull<ItemThing> item);

  // Just what the slot holds, natural weapon included. Changes to a slot build on this one, as
  // GetEquip may name an item from another slot.
  ItemThing* GetEquipReal(g_emEquipType type) const;
  ItemThing* GetEquip(g_emEquipType type) const;  // a tool or claws serve as a weapon
  ItemThing* GetWeapon() const;
  bool NoWeapon() const;
  bool IsNormalWeapon(OrNull<ItemThing> item) const { return item && item == NormalWeapon; }
  ItemThing* FindTool(const Str& name) const;
  ItemThing* GetFishRot() const;
  List<Ref<ItemThing>> GetEquipAll(bool onlyActive = false, bool nobagitem = false) const;  // null: none
  bool HasEquip() const;
  bool HasEquip(const Str& name) const;
  int CheckEquptCount(const Str& name, const Str& tag = {}, int tmin = 0, int tmax = 9999) const;
  ItemThing* FindResurrectionItem() const;
  ItemThing* GetRandomEqupt() const;
  List<Ref<ItemThing>> FindFabao(const Fn<bool(ItemThing*)>& func = {}) const;
  List<Ref<ItemThing>> FindFabaoLua(const Fn<bool(ItemThing*)>& func = {}) const { return FindFabao(func); }
  List<int> FindFabaoEmbryo() const { return _FabaoEmbryo; }
  bool WaitActiveFabaoEmbryo() const;
  // Puts the item on only if the weapon slot is empty, or holds the old natural weapon during an
  // adventure.
  void SetNormalAttackWeapon(OrNull<ItemThing> t);
  void UpdateAtkFabaoCount();
  void DamageBroken(g_emEquipType type, float p);
  void OnPropertyModify(const Str& name);
  void OnPropertyModify(int hash);
  void Step(float dt);
  void GetSaveData(SL_Npc* data);
  void AfterLoad(SL_Npc* data);
  void FitOldVersion();

  // --- What equipment does (npc_equip_effects.cpp) ---
  bool ActiveItemThing(ItemThing* item, g_emEquipType type, bool normal = false, bool noevent = false);
  void CloseItemthing(ItemThing* item, g_emEquipType type, bool noevent = false, bool nocheck = false);
  bool CheckActive(g_emEquipType type) const;
  bool CheackFuThingActive(g_emEquipType fu) const { return _FuThingActiveList.Contains(int(fu)); }
  bool CheckFuActiveMax(g_emEquipType et) const;
  void RefreshFu();
  void CheckHelianActive(ItemThing* item = nullptr, bool CloseItem = false, bool MustClose = false,
                         const Str& CleanEsoName = {});
  List<Ref<ItemThing>> GetHelianThings(int npcid) const;  // -1: all; null: none
  void AddFabaoModifier(ItemThing* item);
  static float GetDefEquipDataScale(ItemEquptData* data, ItemThing* item);
  HIDDEN static float scaleOfTool(ItemThing* item);  // how strongly its ToolModifier works
  void ActiveAllDefEquipData(ItemThing* item, float QualityValue);
  void ActiveDefEquipData(const List<Ref<ItemEquptData>>& EquptData, float QualityValue, ItemThing* item);
  void DeactiveAllDefEquipData(ItemThing* item, float QualityValue);
  void DeactiveDefEquipData(ItemEquptData* data, float QualityValue, float scale);
  void ReactiveAllDefEquipData();

 private:
  int talismanSlot(ItemThing* item, g_emEquipType type) const;
  void tellChange(ItemThing* item, g_emEquipType type, int what, ItemThing* weaponBefore);
  void removeNeedMessages(ItemThing* item, g_emEquipType type);
  // Moves ling from the owner to one treasure for a step of dt. leaveOne is used for treasures in
  // the bag.
  void recover(ItemThing* treasure, float dt, bool leaveOne);
  int mostTalismans() const;
  void giveOwn(ItemThing* item, float q, int sign);
  void giveGifts(ItemThing* item, float q);
  void takeGifts(ItemThing* item);
  void followDefinition(ItemThing* item);
  void followDefinitions();
  void noteGifts(ItemThing* item);
  void giveLateEffect(ItemThing* item);
  void switchHelian(ItemThing* item, bool on);
  void renewHelian(ItemThing* item);
};

}  // namespace Tolvaran
