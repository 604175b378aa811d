#pragma once
#include "game/stage/effect_picture.h"
#include "practice/enums/broken_neck_type.h"
#include "practice/enums/gong_bottle_neck_type.h"
#include "work/toils/toil_base.h"

namespace Tolvaran {

class FabaoBase;
class GongStageNeck;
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
  Ref<EffectPicture> effectobj;

  Str get_ToilAnimation() const override { return "dazuo"; }
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override;
  Str GetDesc() override;
  Str GetToilKey() override { return "brokenneck"; }

 private:
  using Neck = g_emGongBottleNeckType;
  BrokenNeckType kind() const { return BrokenNeckType(brokenkind); }
  bool fromHeaven() const { return kind() != BrokenNeckType::Normal && kind() != BrokenNeckType::ToHuman; }
  GongStageNeck* neck() const;
  Neck neckKind() const;
  bool underThunder() const;
  FabaoBase* cloud() const;
  FabaoBase* cloudOf(g_emElementKind element);
  float thunderScale(g_emElementKind element) const;
  void showEffect(int id, float seconds = 0);

  void beginNeck();
  void gather(float thunder, g_emElementKind element, float wait);
  float heavenlyThunder() const;
  void stepNeck(float dt, KStateQUnit* unit);
  void stepThunder(float dt, KStateQUnit* unit);
  void stepGold(float dt, KStateQUnit* unit);
  void castSkills(float dt);
  void succeed();
  void survive();
  void fail();
};

// One thunder of an element, without a neck.
class ToilThunder : public ToilBrokenNeck {
  GAME_CLASS(ToilThunder)
 public:
  static ToilBase* AddThunder(float thunderv, g_emElementKind element, float waitSec);
};

}  // namespace Tolvaran
