#pragma once
// The body: parts that can be hurt, lost and healed, the wounds on them, and death.

namespace Tolvaran {

class ModifierBase;
class NpcDamage;
class BodyPartDef;
class DamageInfo;
class Npc;
class NpcDamageDef;
class NpcPropertyMgr;
class ThingDef;
enum class g_emBodyPartKind;
enum class g_emDamageLable;
namespace SaveLoad {
class SL_NpcPropertyMgr;
}  // namespace SaveLoad

class NpcBodyPart : public Object {
  GAME_CLASS(NpcBodyPart)
 public:
  Ref<BodyPartDef> def;  // null for the root of all
  Ref<Npc> Owner;
  float Integrity = 0;  // 1 whole, 0 lost
  Ref<NpcBodyPart> Parent;
  Ref<NpcBodyPart> Root;  // the grouping part it belongs to
  List<Ref<NpcBodyPart>> Child;
  List<Ref<NpcDamage>> Damages = List<Ref<NpcDamage>>::make();
  float Weight = -1;  // -1: not worked out yet

  float GetWeight();
};

class NpcDamage : public Object {
  GAME_CLASS(NpcDamage, RECORD)
 public:
  int ID = 0;
  float Progress = 0;  // 0 to 1
  bool IsVaild = false;
  float TreatDuration = 0;
  float Treat = 0;
  Str PartName;
  float lastuvalue = 0;  // taken from the part
  float lastpvalue = 0;  // felt as pain
  Ref<NpcDamageDef> def;
  Str From;
  float ValueMax = 0;  // 0: the definition's, as the next
  float ValueMin = 0;
  Ref<DamageInfo> Info;
  UNSAVED float TreatValue = 0;  // change of progress a second
  UNSAVED Ref<NpcBodyPart> Part;

  float GetProgress() const { return Progress == 2 ? 1 : Progress; }
  float GetValue() const;
  HIDDEN bool isMagic() const;
};

// Parts whose wounds together cost a function no more than so much.
class PartGroupData : public Object {
  GAME_CLASS(PartGroupData, RECORD)
 public:
  float MaxValue = 0;
  float Value = 0;
  Dict<Str, float> PartValue = Dict<Str, float>::make();
};

class ElixirTreatTreatData : public Object {
  GAME_CLASS(ElixirTreatTreatData, RECORD)
 public:
  float Duration = 0;
  float Value = 0;
  List<g_emDamageLable> Lables;
  int Modifier = 0;
};

class NpcBodyData : public Object {
  GAME_CLASS(NpcBodyData)
 public:
  Ref<NpcPropertyMgr> Mgr;
  int sDamageID = 1;
  Dict<Str, Ref<PartGroupData>> m_mapGroups = Dict<Str, Ref<PartGroupData>>::make();
  Dict<Str, Ref<NpcBodyPart>> m_mapName2Part = Dict<Str, Ref<NpcBodyPart>>::make();
  Dict<int, List<Ref<NpcBodyPart>>> m_mapKind2Part = Dict<int, List<Ref<NpcBodyPart>>>::make();
  Dict<int, float> m_mapKindWeight = Dict<int, float>::make();
  Ref<NpcBodyPart> BodyRoot;
  Dict<int, Ref<NpcDamage>> m_DamageID = Dict<int, Ref<NpcDamage>>::make();
  List<Ref<NpcBodyPart>> RemovedParts = List<Ref<NpcBodyPart>>::make();
  List<Ref<NpcBodyPart>> DamageParts = List<Ref<NpcBodyPart>>::make();  // hurt, not lost
  Dict<Str, Ref<ElixirTreatTreatData>> m_mapElixirs = Dict<Str, Ref<ElixirTreatTreatData>>::make();
  Dict<int, float> m_mapDamageLableTreatDuration = Dict<int, float>::make();
  float HealthValue = 1;
  bool Dying = false;
  bool Dead = false;
  bool WaitDead = false;  // dies when it is back from its trip

  NpcBodyData() = default;
  NpcBodyData(NpcPropertyMgr* mgr, const Str& bodyname);

  // --- Parts ---
  NpcBodyPart* GetPart(const Str& name) const { return m_mapName2Part.get(name); }
  bool PartIsBroken(const Str& name) const;
  bool PartCantLost(NpcBodyPart* part) const;
  NpcBodyPart* RandomPart(g_emBodyPartKind kind);
  void BrokenPart(OrNull<NpcBodyPart> part, float v, bool makemood = true,
                  NpcDamage* damage = nullptr);  // v < 0: heals
  void BrokenPart(const Str& name, float v);
  void PartIntegrityChange(const Str& name);
  void EffectPartFunction(NpcBodyPart* part, float v);
  void CutPart(OrNull<NpcBodyPart> part, bool makemood = true, NpcDamage* damage = nullptr);
  void CutPart(const Str& name, bool mood = true, NpcDamage* damage = nullptr);
  void RemovePart(NpcBodyPart* part);
  void RemovePartDamage(NpcBodyPart*) {}
  void RevivePart(NpcBodyPart* part);
  NpcBodyPart* RevivePart(const Str& name);
  void BuildBody();
  void Revive2PuppetBody();
  void Resurrection();
  void BeOverride(NpcPropertyMgr* mgr);
  void GetSaveData(SL_NpcPropertyMgr* data);
  void AfterLoad(SL_NpcPropertyMgr* data);

  // --- Wounds (npc_wounds.cpp) ---
  // Null if there was none: the part is lost, or the NPC can't be hurt.
  NpcDamage* AddDamage(OrNull<NpcBodyPart> part, const Str& name, float p = 1, bool makemood = true, bool fight = false,
                       float damagefixmin = 0, float damagefixmix = 0, DamageInfo* info = nullptr);
  NpcDamage* AddDamage(const Str& partname, const Str& name, float p = 1, bool makemood = true, bool fight = false,
                       float damagefixmin = 0, float damagefixmix = 0, DamageInfo* info = nullptr);
  struct Blow {
    bool mood = true;    // the NPC minds it, and the player is told
    bool fight = false;  // clothes suffer, too
    float least = 0;     // of the part's strength
    float most = 0;      // 0: no limit
    DamageInfo* by = nullptr;
    Str from = {};  // what did it, in the player's words
  };
  HIDDEN NpcDamage* AddDamage(NpcBodyPart* part, const Str& name, float p, const Blow& blow);
  HIDDEN NpcDamage* AddDamage(const Str& part, const Str& name, float p, const Blow& blow) {
    return AddDamage(GetPart(part), name, p, blow);
  }
  NpcDamage* RandomDamage(float damage, const Str& damagename, g_emBodyPartKind kind, DamageInfo* info = nullptr);
  HIDDEN NpcDamage* RandomDamage(float damage, const Str& name, g_emBodyPartKind kind, const Blow& blow) {
    return AddDamage(RandomPart(kind), name, damage, blow);
  }
  NpcDamage* GetDamage(int id) const { return m_DamageID.get(id); }
  List<Ref<NpcDamage>> FindDamage(const Str& dmg) const;  // null: none
  bool HasDamage(const Str& dmg) const;
  bool HasDamage(g_emDamageLable damageLable) const;
  List<Ref<NpcDamage>> FindMagicDamage() const;  // null: none
  NpcDamage* GetRandomDamage() const;
  NpcDamage* GetTreatDamage(const List<g_emBodyPartKind>& kinds) const;
  float GetDamageLableTreat(g_emDamageLable lable) const { return m_mapDamageLableTreatDuration.get(int(lable)); }
  void RemoveDamage(NpcDamage* damage);
  void RemoveDamage(int id);
  void RemoveAllDamange();
  void UpdateDamageP(NpcDamage* damage, float p);
  void AddElixir(ThingDef* def, float elixir = 1);
  void AddElixir(const Str& thingName, const Str& RecoveryLable, float RecoveryValue, float RecoveryDuration,
                 float elixir = 1);
  static List<g_emDamageLable> ArrayToList(const List<Str>& strarray);

  // --- Life and death (npc_body_step.cpp) ---
  void Step(float dt, bool checkstep = false);
  void Kill(const Str& cause = {}, bool god = false, bool must = false, DamageInfo* lastDamageInfo = nullptr);
  struct Death {
    bool god = false;   // by a god's will
    bool must = false;  // nothing protects from it
    DamageInfo* by = nullptr;
  };
  HIDDEN void Kill(const Str& cause, Death how) { Kill(cause, how.god, how.must, how.by); }
  bool CheckWaitDie();

  // A sign of the medicine at work. What is given again begins anew.
  HIDDEN ModifierBase* showMedicine(const Str& name, float seconds);

 private:
  struct Condition;

  Npc* owner() const;
  bool isBodyCultivator() const;
  bool untouchable(NpcBodyPart* part) const;
  void build(NpcBodyPart* parent, BodyPartDef* def);
  void markLoss(NpcBodyPart* part, bool lost);
  Str causeOf(NpcDamage* damage) const;
  void addElixir(const Str& key, const Str& name, const List<g_emDamageLable>& labels, float value, float days);
  void stepElixirs(float dt);
  void stepPart(NpcBodyPart* part, float dt, Condition& now);
  void askForHelp(const Condition& now);
  void dieOfWounds(const List<Ref<NpcDamage>>& candidates);
  bool useResurrectionItem();
  void countElite(DamageInfo* info);
  void considerMonster();

  float stepdt = 0;
  List<Ref<NpcDamage>> lastdamages = List<Ref<NpcDamage>>::make();  // what may have killed it
  // Of parts that this body doesn't have now, but may have again: its definition has an error, or a mod is off.
  List<Ref<NpcDamage>> restingWounds_ = List<Ref<NpcDamage>>::make();
  List<Str> restingLosses_ = List<Str>::make();
};

}  // namespace Tolvaran
