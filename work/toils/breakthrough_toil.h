#pragma once
#include "game/stage/effect_picture.h"
#include "practice/enums/broken_neck_type.h"
#include "practice/enums/gong_bottle_neck_type.h"
#include "work/toils/body_arts.h"
#include "work/toils/toil_base.h"

namespace Tolvaran {

class BodyPractice;
class FabaoBase;
class GongStageNeck;
class Thing;
enum class g_emElementKind;

// Breaks through the neck that a method has reached, or stands a heavenly tribulation under its cloud.
class ToilBrokenNeck : public ToilBase {
  GAME_CLASS(ToilBrokenNeck)
 public:
  SAVED float gold = 0;  // the core in the making
  SAVED float yingold = 0;
  SAVED float waitcloud = 0;  // until the thunder begins
  SAVED float waitcloudMax = 0;
  SAVED float castting = 0;
  SAVED int brokenkind = 0;  // BrokenNeckType
  SAVED int godcitystory = 0;
  SAVED int fubrokenstate = 0;  // 1: the talisman is chosen
  SAVED int fubrokenfuid = 0;
  SAVED bool fubrokenselect = false;
  SAVED int fubrokenlevel = 0;
  SAVED Str fubrokenname;
  SAVED g_emElementKind thunderElement = {};
  SAVED float basethunder = 0;
  SAVED float maxwaitt = 0;

  bool get_IsSimpleThunder() const { return kind() == BrokenNeckType::ToHuman; }
  Str get_ToilAnimation() const override { return "dazuo"; }
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override;
  Str GetDesc() override;
  Str GetToilKey() override { return "brokenneck"; }

 protected:
  void withdraw(bool on);  // from everything around it
  void standUp();
  virtual bool standsAlone() const { return false; }  // a thunder that takes no heed of what its cloud held before

 private:
  using Neck = g_emGongBottleNeckType;
  static constexpr float GatheringSeconds = 50;

  BrokenNeckType kind() const { return BrokenNeckType(brokenkind); }
  bool fromHeaven() const { return kind() != BrokenNeckType::Normal && !get_IsSimpleThunder(); }
  bool ofFaith() const { return kind() >= BrokenNeckType::Faith && kind() <= BrokenNeckType::BreakFaith; }
  GongStageNeck* neck() const;
  Neck neckKind() const;  // none in a tribulation
  bool underThunder() const;
  void showEffect();
  void beginNeck();
  void succeed();
  void survive();
  void fail();

  // --- Necks without thunder (breakthrough_toil_necks.cpp) ---
  void stepNeck(float dt, KStateQUnit* unit);
  void stepGold(float dt, KStateQUnit* unit);
  void stepGodCity(float dt, KStateQUnit* unit);
  void stepTalisman(KStateQUnit* unit);
  void takeTalisman(const Str& name, float p, int power, bool notemp);
  void burnTalismanIn();

  // --- The cloud (breakthrough_toil_thunder.cpp) ---
  FabaoBase* cloud() const;
  void EnterThunderToil(float thunder, g_emElementKind element, float wait);
  float heavenlyThunder() const;
  g_emElementKind heavenlyElement() const;
  void ThunderStep(float dt, KStateQUnit* unit);
  void ThunderAfterLoad();
  void showCloud(FabaoBase& it) const;
  void NeckSkill(float dt);

  // --- Body cultivators leap at it (breakthrough_toil_leaps.cpp) ---
  enum Leap { Ready, Rising, Falling, Striking, Defending = 9 };
  BodyPractice* leaper() const;  // null: it sits
  void watchDefence(bool on);
  void OnBodyFightDef(Thing* t, const List<Value>& objs);
  void BodyAttack(float dt);
  void leap();
  void rise(float dt, FabaoBase& target);
  void strike(FabaoBase& target, Vec3 at);
  void drop(FabaoBase& target);
  void fall(float dt, bool hurried);
  void defend(float dt);
  void lift(float height);

  SAVED int BP_step = Ready;
  SAVED int BP_SEED = 0;       // of this leap's aim
  SAVED float BP_cost = 0;     // seconds of this phase
  SAVED float BP_costuse = 0;  // of them, those that are over
  SAVED int FallKey = 0;
  SAVED int BeginKey = 0;
  SAVED float BP_hitcost = 0;
  SAVED Str nextpart;  // that the player wants it to strike with

  Ref<EffectPicture> effectobj;
  Ref<EffectPicture> GodCity;
  bool resumed_ = false;  // loaded, and not stepped since
  FigureLift height_;
  float summit_ = 0;  // of a leap
};

// One thunder without a result of its own: its job decides what follows.
class ToilThunder : public ToilBrokenNeck {
  GAME_CLASS(ToilThunder)
 public:
  SAVED float basethunderv = 0;
  SAVED g_emElementKind thunderKind = {};

  // Makes a thunder that kills an NPC who can't withstand it.
  static ToilBase* AddThunder(float thunderv, g_emElementKind element, float waitSec);

  ToilThunder() { brokenkind = int(BrokenNeckType::ToHuman); }
  void OnEnterToil(KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override {}

 private:
  bool standsAlone() const override { return true; }
};

}  // namespace Tolvaran
