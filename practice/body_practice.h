#pragma once
// How somebody cultivates the body: parts are tempered and gain qualities, and groups of them become weapons that work
// on the body's own essence. Files: body_practice.cpp (the record, materials), body_quenching.cpp (tempering),
// body_labels.cpp (qualities), body_breathing.cpp, super_parts.cpp (weapons), body_slots.cpp, body_fight.cpp.
#include "core/random/math_util.h"
#include "npc/npc_property_mgr.h"
#include "practice/body_defs.h"
#include "practice/enums/body_part_kind.h"
#include "practice/enums/body_practice_property.h"
#include "practice/enums/super_part_equpt_kind.h"
#include "practice/super_part.h"

namespace Tolvaran {

class FabaoBase;
class ItemThing;
class NpcMoodDef;
class Thing;
enum class g_emChineseTime;
enum class g_emDamageSource;
enum class g_emElementKind;
enum class g_emEvent;
class NpcBodyPart;
class NpcDamage;

// A quality of a part, and how far it goes.
class Label : public Object {
  GAME_CLASS(Label, RECORD)
 public:
  Str n;
  int l = 0;
};
class BodyQuenchingData : public Object {
  GAME_CLASS(BodyQuenchingData, RECORD)
 public:
  List<Ref<Label>> ls = List<Ref<Label>>::make();
  int c = 0;  // how often it was tempered

  Label* FindLabel(const Str& name, int maxcount) const;  // among the first so many
};

class DoQuenchingData : public Object {
  GAME_CLASS(DoQuenchingData, RECORD)
 public:
  Str part;
  Str item;
  float keep = 0;
  bool yishan = false;  // old blood had its chance to awake
  float need = 0;
  List<int> seeds;  // of results that wait for a choice; null while it goes on
  Str mustcache;
  Str method;
  bool loop = false;
  Str from;                         // the weapon whose page it was begun on
  List<Ref<BPDrawnLabel>> offered;  // qualities for the first of the seeds, once the player may have seen them
};
// A result that waits for a choice.
class DidQuenchingData : public Object {
  GAME_CLASS(DidQuenchingData, RECORD)
 public:
  Str i;
  Str m;
  int s = 0;
  List<int> left;  // seeds without a quality yet, if the choice had begun
  List<Ref<BPDrawnLabel>> offered;
};

class BodyPractice : public Object {
  GAME_CLASS(BodyPractice)
 public:
  using Slot = g_emSuperPartEquptKind;
  using PartKind = g_emBodyPartKind;
  using Property = g_emBodyPractice_Property;
  static constexpr int SUPERPART_EQUPTCELLMAX = 6;

  Ref<Npc> me;
  SAVED Dict<Str, Ref<BodyQuenchingData>> QuenchingDatas = Dict<Str, Ref<BodyQuenchingData>>::make();
  SAVED Dict<Str, Ref<DoQuenchingData>> DoQuenchingMap = Dict<Str, Ref<DoQuenchingData>>::make();
  SAVED Dict<Str, List<Ref<DidQuenchingData>>> DidQueching = Dict<Str, List<Ref<DidQuenchingData>>>::make();
  SAVED Dict<Str, int> QuenchingMaterial = Dict<Str, int>::make();
  SAVED Dict<Str, Ref<SuperPart>> SuperParts = Dict<Str, Ref<SuperPart>>::make();
  SAVED Dict<g_emSuperPartEquptKind, List<Str>> EquptSuperParts;
  SAVED List<Str> QuenchingMethod = List<Str>::make();
  SAVED List<Str> Attitudes;
  SAVED int DamageRateDay = 0;
  SAVED float QiValue = 0;
  SAVED float YishanRate = -0.05f;
  SAVED Str DoingPart;
  SAVED Str CurAttitude;
  SAVED Str AttitudeModifier;  // which that one gave
  SAVED Dict<int, float> CatchFabao;
  SAVED bool WaitFull = false;
  SAVED Dict<Str, Str> BadMoods;
  SAVED float LTunaKey = 0;
  SAVED float LTunaKeep = 0;
  SAVED List<int> TunaTime;
  SAVED Dict<Str, float> TunaItems = Dict<Str, float>::make();
  SAVED Str LastDoingPart;
  SAVED Dict<g_emBodyPartKind, float> PartKindNumAdd = Dict<g_emBodyPartKind, float>::make();
  SAVED int NextSeed = 0;
  SAVED List<Ref<DoQuenchingData>> Choosing;  // results whose qualities the player is just choosing
  SAVED List<int> CareColor{1, 1, 1, 1, 1};   // by colour: the player wants to choose
  Str SpecialCast;
  Ref<BPAttitudeDef> CurAttitudeDef;
  Dict<Str, List<Str>> Part2SuperPart = Dict<Str, List<Str>>::make();
  List<Str> NeedCheckActSuperPart = List<Str>::make();
  float EquptRecoverQi = 0;
  List<float> EquptCostQi{0, 0, 0, 0};
  float QiOffsetClear = 0;
  float QiOffsetS = 0;
  float QiOffsetTempS = 0;
  List<g_emBodyPartKind> NeedUpdateLabelNum = List<g_emBodyPartKind>::make();
  float TunaDt = 0;
  float lastdefeffect = 0;

  // --- The record (body_practice.cpp) ---
  void Init(Npc* npc);
  void AfterLoad();
  void OnDestroy();
  void Step(float dt);
  void OnBodyPartBeCut(Thing* t, const List<Value>& objs);
  void OnNpcPropertyModifier(Thing* t, const List<Value>& objs);
  void OnFreeStep(Thing* t, const List<Value>& objs);
  void PartIntegrityChange(const Str& name);
  BodyQuenchingData* GetQuenchingData(const Str& part) const { return QuenchingDatas.get(part); }
  int GetPartQuenchingCount(const Str& part) const;
  int AddPartQuenchingCount(const Str& part, int count);
  DoQuenchingData* GetDoQuenchingData(const Str& key) const { return DoQuenchingMap.get(key); }
  DoQuenchingData* GetDoingQuenching(const Str& partname) const { return DoQuenchingMap.get(partname); }
  bool PartHasDidData(const Str& name) const { return !DidQueching.get(name).empty(); }
  bool HasDidData() const { return !DidQueching.empty(); }
  int GetPartMaxLabelCount(const Str& partn) const;
  int GetPartMaxLabelCount(NpcBodyPart* part) const;
  void AddQuenchingItem(const Str& name, int count);
  void AddQuenchingItem(ItemThing* item, int count);
  bool CostQuenchingItem(const Str& name, int count);
  void DeleteQuenchingItem(const Str& name);
  int GetQuenchingItemCount(const Str& name) const { return QuenchingMaterial.get(name); }
  bool AddQuenchingMethod(const Str& name, bool msg = false);
  void RemoveQuenchingMethod(const Str& name) { QuenchingMethod.Remove(name); }
  bool CheckQuenchingMethod(const Str& name) const { return QuenchingMethod.Contains(name); }

  // --- Tempering (body_quenching.cpp) ---
  float GetPracticeNeedCost(const Str& part) const { return float(GetPartQuenchingCount(part)) / 10 + 10; }
  float GetItemCost(const Str& part) const { return float(GetPartQuenchingCount(part)) / 50 + 1; }
  void BeginBodyQuenching(NpcBodyPart* part, const Str& itemname, const Str& methodname, bool loop,
                          const Str& from = {});
  Str ReBeginDoQuenching(const Str& partname, bool doit);  // null, or why it can't go on
  void CancelBodyQuenching(const Str& partname);
  // -1: nothing to do; -2: the result waits; 0: it goes on; else the results to choose from
  int DoQuenchingStep(float dt, const Str& key, int seed = 0);
  int _DoQuenchingStep(float dt, const Str& key, int seed = 0);  // for scripts: what it brings doesn't wait
  Str RandomDoingKey() const;
  void CheckYishan(DoQuenchingData* run);
  void PartDamageRemove(NpcDamage* damage);
  // The player chooses what a result brings; without windows its plain quality is taken.
  HIDDEN void chooseLabels(DoQuenchingData* run);
  HIDDEN Ref<DoQuenchingData> beginChoice(DoQuenchingData* run);
  HIDDEN void seedChosen(DoQuenchingData* choice);  // the first one
  HIDDEN void goOn(const Str& part);                // once more, or the player hears why not

  // --- Qualities (body_labels.cpp) ---
  void AddLabel(const Str& part, const Str& name, int level, bool noupdate = false);
  int CheckAddLabel(const Str& part, const Str& name, Out<Str> msg);
  int AddLabelLevel(Label* data, int addion);
  void RemoveLabel(const Str& part, Label* data);
  void RemoveLabel(const Str& part, const Str& name);
  void RemoveLabelByGroup(const Str& part, const Str& group);
  void RemoveAllLabel(const Str& part);
  void AddLabelNumAddtion(PartKind kind, float v);
  int GetLabelNumAddtion(PartKind kind) const;
  void OnBaseLabelNumChanged(PartKind kind);
  void _OnBaseLabelNumChanged(const List<g_emBodyPartKind>& kinds);
  int GetPartLabelLevel(const Str& part, const Str& lname, int maxcount = std::numeric_limits<int>::max()) const;
  bool CheckLabelNeed(const Str& part, const Str& lname) const { return !GetLabelNeedText(part, lname).isNull(); }
  Str GetLabelNeedText(const Str& part, const Str& lname) const;
  bool ColorCare(int rate) const;

  // --- Breathing (body_breathing.cpp) ---
  void SetTunaTime(const List<int>& hours) { TunaTime = hours; }
  bool HasTunanPlan() const { return !TunaTime.empty(); }
  bool CheckTunaTime(g_emChineseTime t) const { return TunaTime.Contains(int(t)); }
  void SaveTunaGrid(int key);
  void AddTunaKeep(float dt);
  float TunaLingEffect(int key = 0) const;
  float TunaMindStateEffect() const;
  float TunaGridEffect() const { return std::min(LTunaKeep / 18000, 1.f) + 0.5f; }
  float TunaOtherEffect() const;
  void CheckSpecialTunaItem(float dt);
  void AddSpecialTunaItem(const Str& name, float count);
  bool DevourItem(ItemThing* item);  // false: refuses it

  // --- Weapons (super_parts.cpp) ---
  SuperPart* GetSuperPartData(const Str& name) const;
  Str UnLockSuperPart(const Str& name, bool msg = false);  // null, or why not
  void UpdateSuperPartBaseValue(SuperPart* spart, bool Refush);
  void AddSuperPartValue(const Str& name, Property pname, float addv, float addp, float baddv, float baddp);
  void UpgradSuperPart2RandomLevel(const Str& name);
  void UpdateSuperPartPartLinkAndInfo(const Str& name, bool load);
  void UpdateSuperPartActive(SuperPart* sdata, bool load);
  void UpdateSuperPartActiveState(bool old, SuperPart* sdata);
  void ForeachPartLinkSuperPart(const Str& part, const Action<Str>& action) const;
  Str RandomSuperPart(GMathUtl::RandomType rt = {}) const;
  int GetSuperPartFightScore(const Str& name) const;
  Str GetSupetPartPropertyDesc(const Str& pname, bool addp) const;
  Str GetSuperPartLevelConditionText(const Str& name, int level, bool withlabeltip = false) const;

  // --- Slots, essence of the body, special casts (body_slots.cpp). "_L_": locked ---
  void InitEquptSuperPartCell();
  int GetSuperPartEquptMaxCount(Slot kind) const;
  void OnSuperPartEquptMaxCountChanged(Slot kind);
  Str GetEquptSuperPart(Slot kind, int index) const;
  bool EquptSuperPart(Slot kind, const Str& name, int index);
  bool UnEquptSuperPart(Slot kind, int index, bool dontdo = false);
  void EquptSuperPartMove(Slot kind, int index, bool left);
  void SwapSuperPartCell(Slot fkind, int findex, Slot tkind, int tindex);
  void DoEquptSuperPart(Slot kind, SuperPart* data) { doSlot(kind, data, 1); }
  void DoUnEquptSuperPart(Slot kind, SuperPart* data) { doSlot(kind, data, -1); }
  void DoSuperPartLevelData(BPLevelData* leveldata, float Scale);
  bool IsNeedEquptSuperPart() const;
  float get_MaxZhenQi() const;
  float get_RecoverZhenQi() const;
  float GetZhenQiCost() const;
  void AddZhenQi(float v);
  void FightSpecialCast(const Str& name) { SpecialCast = name; }
  void DoSpecialCast();
  void RecordSpecialCastCD(const Str& name);
  void DoAtkFireState(const Str& from, float scale);
  Str GetSupetPartAtkPropertyDesc(const Str& pname, bool addp) const;

  // --- Stances and fights (body_fight.cpp) ---
  bool UnLockAttitude(const Str& name, bool msg = false);
  void RemoveAttitude(const Str& name);
  void ChangeAttitude(const Str& name);
  void ClearAttitude() { ChangeAttitude(nullptr); }
  void InitBadMood();
  void AddMood(NpcMoodDef* def, const Str& desc, bool sort);
  void ApplyAngerFire();
  bool DoDefense(float v, OrNull<Thing> from, g_emElementKind element, g_emDamageSource source, const Vec3& hitpos = {},
                 float penetration = 0, const Str& desc = {}, FabaoBase* fabao = nullptr);  // true: it goes through
  Str DoAttack(OrNull<Thing> thing, OrNull<FabaoBase> fabao, const Str& nextpart = {});
  void DoSuperPartDamage(SuperPart* part, OrNull<Thing> thing, OrNull<FabaoBase> fabao, bool special);
  void CatchFabo(FabaoBase* fabao);
  void FreeAllCatch();

  HIDDEN static bool isTunaTime(Npc* npc);        // the hours of his breathing practice, if he has any
  HIDDEN bool temper(const Str& part, float dt);  // false: nothing more to do

 private:
  BodyQuenchingData* dataOf(const Str& part);
  void listen(bool on);
  void told(g_emEvent event, const List<Value>& objs = {}) const;
  void rebuild(const Str& part);      // the weapons that it belongs to
  bool works(SuperPart* part) const;  // in an open slot, and whole enough
  List<Ref<BPLevelData>> grantsOf(SuperPart* part) const;
  void grantLevels(SuperPart* part, float sign);
  void renewGrants(SuperPart* part);  // after loading, if a mod has changed them
  void countQi(Slot kind, SuperPart* part, float sign);
  void doSlot(Slot kind, SuperPart* data, float sign);
  void store(const Str& material, int count);
  void showGain(const Str& text, const Str& item = {}) const;
  bool finished(DoQuenchingData* run, BPQuenchingMethodDef* method);  // false: that was all
  int draw(DoQuenchingData* run, int count, int seed);
  void sortMoods();
  float advantage(Npc* other) const;
  void wound(const Str& where, const Str& pack, float strength, Npc* from, g_emElementKind element,
             g_emDamageSource source, const Vec3& hitpos, float penetration, const Str& desc);
};

}  // namespace Tolvaran
