/*
 * Holds the state of one fighter, person or building, and makes it something that treasures can
 * aim at through IFaBaoTarget. What it points to is kept as a saved ID with a cached reference
 * beside it, which is looked up on demand. Fight timers, skills and treasure IDs are saved, while
 * scan times, the lists for automatic casting and lock counts are not marked so. The methods are
 * spread over several source files that share these fields, so a changed meaning here reaches all
 * of them.
 */
#pragma once
// The side of a thing that fights: its target, skills, treasures, and how it answers blows.
#include "core/json/live_object.h"
#include "defs/enums/fight_camp.h"
#include "fight/enums/fabao_target_type.h"
#include "fight/i_fa_bao_target.h"
#include "save/records/sl_fight_body.h"

namespace Tolvaran {

class AreaBase;
class FightSkillDef;
class ItemThing;
class NextSkillModifyInfo;
class SkillHelper;
class Thing;
class Zhen;
// An enum class declared without its values is already complete, with int beneath. So it can serve
// as a member and as a default argument, where {} means 0.
enum class g_emFaBaoMode;
enum class g_emFightBodyType;

// An order to cast a skill.
class SkillCastData : public Object {
  GAME_CLASS(SkillCastData)
 public:
  SAVED Str Skill;
  // Counts when no thing is set or found; otherwise get_Key and get_Pos follow the thing.
  SAVED int TargetKey = 0;
  // Zero means that the order is aimed at a cell.
  SAVED int ThingID = 0;
  SAVED Str sParam;

  Tolvaran::Thing* get_Thing() const;
  void set_Thing(OrNull<Tolvaran::Thing> thing);
  int get_Key() const;
  Vec3 get_Pos() const;

 private:
  // Mutable, because the const getter fills it. It may be null while ThingID is set, so read it
  // through get_Thing.
  mutable Ref<Tolvaran::Thing> thing_;
};

class FightBody : public SLClassDataAddion<SL_FightBody>, public IFaBaoTarget {
  GAME_CLASS(FightBody)
 public:
  bool CanBeFbTarget = false;  // in the ranking for treasures
  // The higher it is, the sooner a treasure picks this body. It is as old as the last ranking and
  // means nothing while CanBeFbTarget is false.
  float FbSearchV = 0;
  SAVED bool IsFighting = false;
  // FightBegin sets it to its argument and FightEnd clears it, even when no fight is on.
  SAVED bool CantStop = false;
  // A skill other than a normal attack, here or in WaitCast, holds back the automatic spells.
  // FightEnd drops both orders.
  Ref<SkillCastData> Casting;
  Ref<SkillCastData> WaitCast;
  Str WaitBreak;
  // Zero when there is no target. Change it through set_Target, or target_ will go on naming the
  // old thing.
  SAVED int TargetID = 0;
  SAVED bool AutoNext = false;
  SAVED bool MustAutoNext = false;
  SAVED bool IsAttacker = false;  // attacks at set times
  // Seconds until a raider sets out. They run down while AttackTime is above zero and it is not
  // fighting.
  SAVED float AttackWait = 0;
  // Seconds of attack left, used up during the fight. Above zero it also keeps the fighter from
  // scanning its surroundings.
  SAVED float AttackTime = 0;
  SAVED float ResetAttackWait = 0;
  // Zero or less means a single attack; otherwise FightEnd starts the timetable over with it and
  // ResetAttackWait.
  SAVED float ResetAttackTime = 0;
  // The cell from which a chase is measured; three times WarningRange away from it the chase ends.
  SAVED int FightStartKey = 0;
  Dict<Str, int> ZhenSkills;
  // Leads from a class of formation skill to the name of the skill to cast.
  Dict<Str, Str> ZhenSkillClass2Name;
  SAVED Dict<Str, float> Skills;  // second of the last cast, 0: never
  SAVED List<Str> AutoSkills;
  SAVED g_emFightCamp Camp = {};
  // Made at once, since a List that is merely declared is null. The first ID counts as the main
  // treasure, see get_FabaoID.
  SAVED List<int> FabaoIDs = List<int>::make();
  SAVED Str NormalAttack;
  SAVED int LastHit = 0;
  HIDDEN int blows = 0;  // that have met it so far
  // Seconds left in which the fighter does not come to the help of others. Step counts them down
  // to zero.
  SAVED float RunAway = 0;
  List<int> FBLockList;
  Ref<Thing> BindThing;
  g_emFightBodyType BodyType = {};
  // Null when BindThing is not an NPC.
  Ref<Tolvaran::Npc> Npc;
  // In cells. At zero the fighter does not look out for enemies by itself.
  float WarningRange = 0;
  int FB_LockCount = 0;
  // May lie up to a second in the future, which is how watch varies the pause between scans.
  float lastscan = 0;
  // When the last chase was given up. For five seconds after it no new enemy is looked for.
  float backtime = 0;
  // Shared by CallPlayerAutoSkill and CallPlayAutoSkillBody. They do not disturb each other, as
  // one leaves out body cultivators and the other takes nobody else.
  float AutoNextSkillCastTime = 0;
  float DNNextSkillCastTime = 0;
  int DNNextCheckSkillIdx = 0;
  // Null until CallDNSkill fills it from Skills. An empty list, in contrast, means that there was
  // nothing to take.
  List<Str> DNSkills;
  float LsNextSkillCastTime = 0;
  int LsNextCheckSkillIdx = 0;
  // This being null makes CallLsSkill sort the skills anew, and it then fills LsSkills_Friend too.
  List<Str> LsSkills_Enemy;
  List<Str> LsSkills_Friend;
  float NextZhenSkillCheckTime = 0;
  SAVED Str LastFightAttitude;
  SAVED float JointFabaoLing = 0;

  FightBody() = default;
  ~FightBody() override = default;
  Ref<SL_FightBody> GetSaveData() override { return new SL_FightBody; }
  void LoadSaveData(SL_FightBody*) override {}
  void Init(Thing* bind, g_emFightBodyType type);
  void Destroy() {}
  void OnPutDown();
  void OnPickUp();
  void OnChangeCamp();
  void SetCamp(g_emFightCamp camp, bool just = false);
  void SetWarningRange(float v) { WarningRange = v; }
  void Step(float dt);
  void FightBegin(bool cantstop = false);
  void FightEnd();
  void InterruptFight();

  // --- Targets ---
  Thing* get_Target() const;
  void set_Target(OrNull<Thing> t);
  void SetTarget(OrNull<Thing> t);
  Thing* FindNextTarget();
  Thing* ScanEnemy(float r, bool fighting = false);
  Thing* ScanEnmeyNpcZombie(float r);
  bool CheckScanArea(OrNull<AreaBase> area) const;
  void OnFightBodyBeHit(Thing* t, const List<Value>& objs);

  // --- Skills (fight_body_skills.cpp) ---
  void AddSkill(const Str& name, bool normal = false);
  void RemoveSkill(const Str& name);
  void SetNormalAttack(const Str& name);
  bool HasFightSkill(const Str& name) const { return Skills.ContainsKey(name); }
  void ResetLsSkill();
  void SetAutoSkill(const List<Str>& names) { AutoSkills = names; }
  void AddZhenSkill(const Str& name, int nCost);
  void RemoveZhenSkill();
  void RemoveZhenSkill(const Str& name);
  bool IsZhenSkill(const Str& skill) const;
  void RecoverCD(const Str& name);
  void SubAllFightSkillCD(float v);
  bool CastSkill(const Str& name, Thing* who = nullptr, int key = 0, const Str& sparam = {});
  void BreakSkillCast(const Str& name) { WaitBreak = name; }
  bool CheckSkillCast(SkillCastData* cast);
  bool CheckSkillCast(const Str& skill);
  bool CheckNormalSkillCast(const Str& skill);
  bool CheckZhenSkillCast(const Str& skill);
  bool CheckNormalFightSkill(const Str& skill) const;
  // Answers in two ways, with a thing or with a cell in key. Null together with key 0 means that
  // there is nothing to aim at.
  Thing* GetSkillCastTarget(SkillCastData* cast, Out<int> key);
  void CostSkillLing(const Str& skillname);
  List<Ref<FightBody>> GetSkillTargets(SkillCastData* cast, Out<int> centerkey, bool missile, int count);  // null: none
  void PreCastSkill(SkillCastData* castdata, const List<Ref<FightBody>>& targets = {}, int fid = 0);
  void CastSkillFail(SkillCastData* castdata, const List<Ref<FightBody>>& targets = {}, int fid = 0);
  void DoCastSkill(SkillCastData* castdata, const List<Ref<FightBody>>& targets = {}, int fid = 0,
                   Vec3 missilebegin = {});

  // --- By itself (fight_body_choices.cpp) ---
  void CallDNSkill();
  void CastZhenSkill();
  bool _CastZhenSkill_Auto(const Str& className, Zhen* z);
  void CallLsSkill();
  bool FindSkillWho(const List<Ref<FightBody>>& fightbodys, int targetlevel, float lingp, Out<Ref<Tolvaran::Npc>> who);
  bool _CheckAndCastLsSkill(const Str& skillName, Tolvaran::Npc* who);
  void CallPlayerAutoSkill();
  void CallPlayAutoSkillBody();

  // --- Treasures and blows (fight_body_treasures.cpp) ---
  int get_FabaoID() const { return FabaoIDs.empty() ? 0 : FabaoIDs[0]; }
  ItemThing* GetWeapon() const;
  void Step_CastFabao();
  void CastFabao(Vec3 beginpos = {}, g_emFaBaoMode fabaoMode = {}) { CastUnexistFabao(beginpos, fabaoMode); }
  void CastUnexistFabao(Vec3 beginpos = {}, g_emFaBaoMode fabaoMode = {});
  FabaoBase* _CastFabao(ItemThing* fabao, g_emFaBaoMode mode, Vec3 beginpos = {}, bool isMirror = false,
                        bool isyin = false);
  FabaoBase* CastFaboFromBag(ItemThing* item, g_emFaBaoMode mode, Vec3 beginpos = {});
  List<Ref<FabaoBase>> CastFaboFromBagAll(g_emFaBaoMode mode, Vec3 beginpos = {}, Vec3 offset = {});
  List<Ref<FabaoBase>> RecallFaBao(bool kill = false, g_emFaBaoMode mode = {});
  void RemoveFabaoID(int id, FabaoBase* fabao = nullptr);
  void CastJointFabao(float powerupk, float addling);
  void DeleteJointFabao();
  float GetFirstFabaoRawMaxLing() const;
  void OnBeReduceDamage(OrNull<Tolvaran::Npc> from);
  void SetLastHit(OrNull<Thing> from);

  // --- As a target of treasures ---
  HIDDEN Object* asObject() override { return this; }
  bool get_RandomizeTargetPos() override;
  int get_FB_Key() override;
  Vec3 get_FB_TargetPos() override;
  float get_FB_TargetHeight() override { return 0; }
  float get_FB_TargetAng() override { return 0; }
  g_emFaBaoTargetType get_FB_Type() override { return g_emFaBaoTargetType::FightBody; }
  int get_FB_LockCount() override { return FB_LockCount; }
  void set_FB_LockCount(int count) override { FB_LockCount = count; }
  bool FB_IsVaild(OrNull<Tolvaran::Npc> from, bool checkmod) override;
  bool FB_BeHit(FabaoBase* fabao) override;
  int get_FB_ID() override;
  void AddFB_Lock(int id) override;
  void RemoveFB_Lock(int id) override { FBLockList.Remove(id); }

 private:
  class Eligible;
  bool isBusy() const;
  // Camps other than these two scan the Player camp for their targets.
  bool attacksEnemies() const { return Camp == g_emFightCamp::Player || Camp == g_emFightCamp::Friend; }
  void listenToBlows(bool on);
  void dropBadTarget();
  void watch();
  void _AttackStep(float dt);
  void flyOrLand();
  bool keepsChasing();
  List<Ref<FightBody>> side(FightSkillDef* skill) const;
  void apply(FightBody* target, FightSkillDef* def, SkillHelper* script, float powerk);
  void castMissiles(SkillCastData* cast, FightSkillDef* def, const List<Ref<FightBody>>& targets, int fid, Vec3 begin,
                    NextSkillModifyInfo* info);
  void fleeOrStrikeBack(Tolvaran::Npc* from);
  void runAway();
  void woundByTreasure(FabaoBase* fabao, const Str& desc);

  // Filled by the const get_Target from TargetID, hence mutable.
  mutable Ref<Thing> target_;
  // Whether the handlers are registered now; listenToBlows compares with it to avoid doing so
  // twice.
  bool listening_ = false;
};

}  // namespace Tolvaran
