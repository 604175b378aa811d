#pragma once
#include "game/stage/effect_picture.h"
#include "npc/npc.h"
#include "work/toils/toil_base.h"

namespace Tolvaran {

// Eyes closed and silent, in a circle of light of the method's element.
class SittingToil : public ToilBase {
  GAME_CLASS(SittingToil)
 public:
  SAVED float keeptime = 0;
  Ref<EffectPicture> effectobj;
  float damagecheck = 0;

  SittingToil();
  Str GetToilKey() override { return "practice"; }
  void OnNpcStoryTrigger() override {}  // the mind is still

 protected:
  void sit();
  void rise(bool practisesOn = false);
  void AddEffect();
  void hauntedRoom(float dt);
};

// For about a day, or until nothing is left to practise with.
class ToilPractice : public SittingToil {
  GAME_CLASS(ToilPractice)
 public:
  SAVED double beginTime = 0;

  Str get_ToilAnimation() const override { return "dazuo"; }
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override;
  Str GetDesc() override;
};

// Fighting arts: with treasures in the air, spells, or the shield.
class ToilPracticeSkill : public ToilBase {
  GAME_CLASS(ToilPracticeSkill)
 public:
  enum Style { Treasures = 1, Spells, Shield };

  SAVED float keeptime = 0;
  SAVED int kind = 0;
  SAVED List<int> fabaoIds = List<int>::make();
  float castskill = 0;
  float hit = 0;

  ToilPracticeSkill() = default;
  explicit ToilPracticeSkill(int style) : kind(style) {}
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  Str GetDesc() override;
  Str GetToilKey() override;

 private:
  void launch();
  void showSpell();
};

// Tempers one part of the body.
class ToilBodyPractice : public SittingToil {
  GAME_CLASS(ToilBodyPractice)
 public:
  SAVED Str doingkey;
  SAVED bool waitfinish = false;  // the tempering was cancelled

  Str get_ToilAnimation() const override { return "Bodydazuo"; }
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  Str GetDesc() override;

 private:
  void listen(bool on);
  void OnCancel(Thing* who, const List<Value>& objs);
};

class ToilBodyPracticeTuna : public SittingToil {
  GAME_CLASS(ToilBodyPracticeTuna)
 public:
  Str get_ToilAnimation() const override { return "Bodydazuo"; }
  void OnEnterToil(KStateQUnit*) override { sit(); }
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit*) override { rise(); }
  Str GetDesc() override;
};

class ToilGodPractice : public SittingToil {
  GAME_CLASS(ToilGodPractice)
 public:
  Str get_ToilAnimation() const override { return "dazuo"; }
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit*) override { rise(); }
  Str GetDesc() override;
};

// Until it is told to practise otherwise.
class ToilGodPractice_Renunciation : public SittingToil {
  GAME_CLASS(ToilGodPractice_Renunciation)
 public:
  Str get_ToilAnimation() const override { return "keji"; }
  void OnEnterToil(KStateQUnit*) override { sit(); }
  void OnStepToil(float dt, KStateQUnit*) override { hauntedRoom(dt); }
  void OnLeaveToil(KStateQUnit*) override { rise(true); }
  Str GetDesc() override;
};

// Forms of boxing, or a dance with the weapon; in step with all others on the training grounds.
class ToilBasePractice : public ToilBase {
  GAME_CLASS(ToilBasePractice)
 public:
  SAVED float keeptime = 0;
  SAVED bool wujian = false;  // holds its weapon
  float waitplay = 0;         // when it joins the others

  ToilBasePractice() = default;
  explicit ToilBasePractice(bool free);
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  Str GetDesc() override;
  Str GetToilKey() override { return "basepractice"; }

 private:
  bool armed() const;
  Str GetAni() const;
  void PlayBdAni();
  void hold(bool weapon);
};

}  // namespace Tolvaran
