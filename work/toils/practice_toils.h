#pragma once
#include "game/stage/effect_picture.h"
#include "npc/npc.h"
#include "work/toils/toil_base.h"

namespace Tolvaran {

// Sits cross-legged for about a day, or until nothing is left to practise with.
class ToilPractice : public ToilBase {
  GAME_CLASS(ToilPractice)
 public:
  SAVED float keeptime = 0;
  SAVED double beginTime = 0;
  Ref<EffectPicture> effectobj;
  float damagecheck = 0;

  ToilPractice();
  Str get_ToilAnimation() const override { return "dazuo"; }
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override;
  Str GetDesc() override;
  Str GetToilKey() override { return "practice"; }

 private:
  void AddEffect();
  void hauntedRoom();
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
