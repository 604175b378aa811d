/*
 * Declares the record that turns an item into a treasure: its values, its marks of growth, the
 * flights it is in and its effect on the owner. Init fills a new record, while LoadInit completes
 * one whose saved fields are already there. The other fields are derived or borrowed and come back
 * through LoadInit or at first use.
 */
#pragma once

namespace Tolvaran {

class FabaoSpecialAbility;
class ItemThing;
class ModifierDef;
class ModifierPropertyData;
class Npc;
class ThingDef;
enum class g_emFaBaoP;
enum class g_emItemLable;

// What makes an item a magic treasure.
class FabaoData : public Object {
  GAME_CLASS(FabaoData)
 public:
  // Holds the values before the god bonus, which GetProperty adds to the attack power. SetProperty
  // therefore has to be given a value without it.
  SAVED Dict<g_emFaBaoP, float> PS = Dict<g_emFaBaoP, float>::make();
  SAVED_P g_emItemLable Kind = {};
  SAVED_P Str Oitem;  // what it was made from
  // Has no list until AddFightID makes one.
  SAVED List<int> FightIDs;
  SAVED_P int TrailID = 0;
  SAVED_P Str OName;
  SAVED_P int GodCount = 0;
  SAVED List<Ref<FabaoSpecialAbility>> AbilityDatas = List<Ref<FabaoSpecialAbility>>::make();
  SAVED Str PSModifierName;
  // Not marked as saved, so LoadInit has to set it before the scale or the trail can be worked
  // out.
  Ref<ItemThing> Owner;

  void Init(ItemThing* it, ThingDef* oitemdef, const Str& oStuffname, g_emItemLable kind, bool godfabao,
            float fixScale = -1);
  void LoadInit(ItemThing* it);
  void RefuseFabaoData(const List<Str>& lables, bool random);
  float GetProperty(g_emFaBaoP key) const;
  void SetProperty(g_emFaBaoP key, float v) { PS[key] = v; }
  float GetBaseValue(g_emFaBaoP key) const;
  float GetGodAddtion() const { return GodCount < 1 ? 1 : 1 + 0.02f * GodCount; }
  void AddGodCount(int c);
  void MakeTrailID();
  void AddFightID(int id);
  void RemoveFightID(int id) { FightIDs.Remove(id); }
  bool get_IsFighting() const { return !FightIDs.empty(); }
  void Calibrate();  // forgets flights that have ended
  void AddAbilityData(FabaoSpecialAbility* data) { AbilityDatas.Add(data); }
  void RemoveAbility(FabaoSpecialAbility* data) { AbilityDatas.Remove(data); }
  void RemoveAbilityDataByFlag(const Str& flag);
  ModifierDef* get_PSModifierDef() const { return modifier_; }
  void set_PSModifierDef(OrNull<ModifierDef> def);
  // The key is the nameHash of the property's name.
  ModifierPropertyData* GetOwnerProperty(int hash) const { return ownerProperties_.get(hash); }
  float GetNpcPropertyFinalValue(OrNull<Npc> owner, const Str& name, bool force = false);
  void ClearPropertyCache() { cache_.Clear(); }
  ThingDef* get_OitemDef();

 private:
  using Additions = Dict<g_emFaBaoP, Vec2>;  // shares and amounts
  static void addLabels(Additions& sums, const List<Str>& labels);
  float scale() const;
  void fill(const Additions& additions, const Fn<float()>& factor);
  void addEquipment(ThingDef* source);
  float ownerValue(Npc* owner, int hash);

  // Made when a modifier with properties is set, and dropped again by one without.
  Dict<int, Ref<ModifierPropertyData>> ownerProperties_;
  Ref<ModifierDef> modifier_;
  // FabaoBase::Step clears this when its caller asks for it.
  Dict<int, float> cache_ = Dict<int, float>::make();
  Ref<ThingDef> source_;
};

}  // namespace Tolvaran
