/*
 * Holds the state and operations of one treasure in flight, or of one cloud, spread over several
 * sources by subject. Init ties it to an item and an owner, and SetTarget gives it something to
 * strike. It is itself an IFaBaoTarget, so treasures can aim at each other. The ability methods
 * write named bonuses into a shared dictionary and keep their counters in flags of the item.
 * KillSelf and Destroy end it.
 */
#pragma once
// A magic treasure that flies and strikes by itself, or the cloud of a heavenly tribulation.
#include "core/random/general_random.h"
#include "fight/enums/fabao_mode.h"
#include "fight/enums/fabao_special_ability.h"
#include "fight/enums/fabao_target_type.h"
#include "fight/i_fa_bao_target.h"
#include "game/stage/fabao_picture.h"

namespace Tolvaran {

class FabaoSpecialAbility;
class FightBody;
class ItemThing;
class Thing;
// A scoped enum declared without a base is an int, so fields of these types work here without
// their lists of values.
enum class g_emElementKind;
enum class g_emFaBaoP;
enum class g_emFaBaoState;
enum class g_emFightCamp;

class FabaoBase : public Object, public IFaBaoTarget {
  GAME_CLASS(FabaoBase)
 public:
  class HitInfo : public Object {
    GAME_CLASS(HitInfo)
   public:
    Str type;
    Str key;
    float stoptime = 0;
  };
  // One CantAttack-like entry of the item's abilities, copied in OnEnter: fParam1 and fParam2
  // become rate and addp, nParam1 and nParam2 become kind and special.
  class AtkRateAdd : public Object {
    GAME_CLASS(AtkRateAdd)
   public:
    float rate = 0;
    float addp = 0;
    int kind = 0;     // 1 against fighters, 2 against treasures, 0 both
    int special = 0;  // 1: a share of the ling, 2: of the most possible ling
    g_emElementKind element = {};
  };

  int ID = 0;
  // Set by Init once there is an item, cleared by KillSelf. Other treasures no longer find it a
  // valid target after that.
  bool IsVaild = false;
  Ref<Thing> Owner;
  // The same thing as Owner if that is an Npc, otherwise null, so it needs a check before use.
  Ref<Npc> OwnerNpc;
  float MoveSpeed = 0;
  float RotSpeed = 0;
  float TargetAng = 0;
  // SetPos always stores 0 for z and moves the picture along; writing here directly leaves the
  // picture behind.
  Vec3 Pos;
  float Ang = 0;  // degrees, 0 along y, counter-clockwise
  float AngOffset = 0;
  g_emFightCamp Camp = {};
  float CloudP = 0;
  float CloudDamage = 0;
  float FabaoPowerupAddp = 0;
  // One entry for each bonus, under a name. Change it through SetFabaooSpecialPowerAddp, which
  // drops zeros.
  Dict<Str, float> FabaooSpecialPowerAddp = Dict<Str, float>::make();
  // Chosen in Init, where it decides between the two pictures. It also decides about locks and
  // what Recall does.
  g_emFaBaoMode Mode = {};
  bool IsMirror = false;
  bool IsYin = false;
  float LiveTime = 0;  // 0: unlimited
  float Height = 0;
  float TargetHeight = 0;
  // Set in RevertView when a treasure of mode None has no ling left. While it is set, FB_IsVaild
  // gives false.
  bool NeedLing = false;
  // Ling, properties and ability counters are the item's; get_Ling and GetProperty only pass them
  // on.
  Ref<ItemThing> FromItem;
  float waitcd = 0;
  bool atkleave = false;
  Vec3 knocktarget;
  float knockrot = 0;
  float knocktime = 0;
  float atkkeep = 0;
  // After Init with an item a treasure has this one and a cloud has cloudview, so users check for
  // null.
  Ref<FabaoPicture> fabaohelper;
  Ref<CloudPicture> cloudview;
  bool JieRuning = false;
  List<Ref<FabaoSpecialAbility>> SpecialAbility;
  // A number, not a yes or no: OnEnter adds one for each such ability.
  int CantAttack = 0;
  List<Ref<AtkRateAdd>> AtkRateAddData = List<Ref<AtkRateAdd>>::make();
  int lastHitFb = 0;
  int HitSameFbCount = 0;
  // Above 0 the treasure is frozen, and aim() takes no new lock.
  float freezn = 0;
  // Hides the picture in RevertView, but only together with a freeze.
  int catchNpcID = 0;
  bool FristHit = false;
  float LastLingCost = 0;
  // How many treasures aim at this one. Their aim() raises and lowers it, leaving out those of
  // formations and bosses.
  int FB_LockCount = 0;
  bool nopos = true;
  float StrikeT = 1;
  int FixFrameCount = 0;
  bool LastFixFrame = false;
  float addl = 0;
  float backt = 0;
  int LastWarning = 0;
  float speedfix = 1;
  List<Ref<HitInfo>> hitinfo = List<Ref<HitInfo>>::make();
  // One value for all treasures, since it is static.
  static inline int FindTargetFrame = -1;

  // --- Life ---
  void Init(int id, ItemThing* item, Thing* owner, g_emFaBaoMode mode, Vec3 beginpos = {});
  void SetPos(Vec3 p, bool froce = false);
  void RevertView();
  HIDDEN IFaBaoTarget* target() const { return target_; }
  // An IFaBaoTarget is not an Object by itself, so the way back goes through asObject.
  Object* get_Target() const { return target_ ? target_->asObject() : nullptr; }
  void SetTarget(OrNull<Object> target);  // a FightBody or another treasure
  void Recall(bool now = false);
  void KillSelf();
  void Destroy();
  void CallMirror(int count, float t);
  g_emFaBaoState get_State() const { return state_; }
  void set_State(g_emFaBaoState state);
  float get_Ling() const;
  void set_Ling(float v);
  float get_MaxLing();
  bool get_IsJieCloud() const { return Mode == g_emFaBaoMode::Jie; }
  bool get_IsPractice() const { return Mode == g_emFaBaoMode::Practice; }
  float GetOwnerProperty(const Str& name);
  float GetProperty(g_emFaBaoP key) const;  // of the treasure itself

  // --- Flight (fabao_flight.cpp) ---
  void Step(float dt, bool clearFbPropertyCache, int frame);
  void AddLing(float v);
  void Freezen(float keep, int catchNpc = 0);
  void KnockBack(Vec3 dir, float dis, float r, float t);

  // --- Targets (fabao_targets.cpp) ---
  Object* FindTarget(int frame, bool justfb);
  bool CheckEnemyVaild(OrNull<Npc> nt);
  Vec3 GetTargetPos(Object* t);
  HIDDEN Vec3 GetTargetPos(IFaBaoTarget* t);

  // --- Strikes and abilities (fabao_strikes.cpp, fabao_abilities.cpp) ---
  float GetPower();
  float GetAtkPower(int kind, Npc* npc = nullptr, FabaoBase* fb = nullptr);
  void HitTarget();
  void OnBeforeHitFightBody(FightBody* fb);
  void OnHitFightBody(FightBody* fb, float damage);
  void OnAfterHitFightBody(FightBody* fb);
  void SetHitInfo(const Str& type, const Str& key, float lastTime);
  void HitGround(int k);
  void SetFabaooSpecialPowerAddp(const Str& key, float v);
  // The index runs from 0 to 9 within a kind; a higher one is logged and nothing is counted.
  int AddSpecialAbilityFlag(g_emFabaoSpecialAbility kind, int index, int value);
  void SetSpecialAbilityFlag(g_emFabaoSpecialAbility kind, int index, int value);
  int GetSpecialAbilityFlag(g_emFabaoSpecialAbility kind, int index) const;
  void RemoveSpecialAbility(g_emFabaoSpecialAbility kind, int index);
  void CastSkill(const Str& skill, OrNull<Thing> fb);
  void DoAction(FabaoSpecialAbility* data);
  void FabaoEffect(FabaoBase* fb, int kind);
  void OnNpcDeathMultiKill(Thing* t, const List<Value>& objs);

  // --- Clouds (fabao_clouds.cpp) ---
  void SetJieCloudProgress(float p);
  void BeginJieCloud();
  void CloudKillSelf();

  // --- As a target ---
  HIDDEN Object* asObject() override { return this; }
  bool get_RandomizeTargetPos() override { return false; }
  int get_FB_Key() override;
  Vec3 get_FB_TargetPos() override { return Pos; }
  float get_FB_TargetHeight() override { return Height; }
  float get_FB_TargetAng() override { return Ang; }
  g_emFaBaoTargetType get_FB_Type() override { return g_emFaBaoTargetType::FaBao; }
  int get_FB_LockCount() override { return FB_LockCount; }
  void set_FB_LockCount(int count) override { FB_LockCount = count; }
  bool FB_IsVaild(OrNull<Npc> from, bool checkmod) override;
  bool FB_BeHit(FabaoBase* fabao) override;
  int get_FB_ID() override { return ID; }
  // Both stay empty because a treasure keeps only the number of those that aim at it, not their
  // IDs.
  void AddFB_Lock(int) override {}
  void RemoveFB_Lock(int) override {}

 private:
  using Reason = g_emFabaoSpecialAbility;

  bool stateStep(float dt, int frame);
  bool act(g_emFaBaoState state, float dt);
  bool IdleStep(float dt);
  bool MoveCenterStep(float dt);
  bool WaitAtkStep(float dt);
  bool AtkStep(float dt);
  bool KnockBackStep(float dt);
  bool BackStep(float dt);
  bool JieCloudStep(float dt);
  bool StepLive(float dt);
  bool StepFreeze(float dt);
  bool CheckDrop();
  bool NeedAdjustPosByDistance() const;
  void reviewTarget(int frame);
  void fly(float dt);
  bool orbit(float dt);  // whether it is still far away
  void resume();
  void recharge(float dt);
  bool targetIsValid();
  static IFaBaoTarget& targetIn(Object* object);
  bool staysOut() const;  // of a formation, a boss or a joint treasure
  // Also asked in Recall, where it means that an emptied treasure loses its item; a change here
  // touches both.
  bool keepsNoLock() const { return Mode == g_emFaBaoMode::Zhen || Mode == g_emFaBaoMode::Boss; }
  float centreRadius() const;
  float heading(Vec3 to) const;
  void warn();
  void aim(bool on);
  void UpdateHitInfo();
  FabaoBase* findTreasure(const std::vector<g_emFightCamp>& camps);
  void rankBodies(const std::vector<List<Ref<FightBody>>>& lists, bool noBuildings);
  FightBody* chooseBody(const std::vector<List<Ref<FightBody>>>& lists, bool noBuildings);
  void OnEnter();
  void OnLeave();
  void stepAbilities(float dt);
  void onChangeState(g_emFaBaoState state);
  void onHitFabao(FabaoBase* fb, bool atker, float damage);
  bool countTo(FabaoSpecialAbility* data);
  void strikeOwner(float dt);
  bool gatheringEnds() const;

  g_emFaBaoState state_ = {};
  // Points into the object that keptTarget_ holds, so the two may only change together, as in
  // SetTarget.
  BORROWED IFaBaoTarget* target_ = nullptr;
  bool aims_ = false;  // and the target knows
  // Holds the reference that keeps target_ from dangling.
  Ref<Object> keptTarget_;
  // Null unless an ability counts kills; OnLeave needs it to sign off.
  Action<Thing*, List<Value>> deaths_;
};

}  // namespace Tolvaran
