/*
 * Declares a toil that holds one activity object in fun and fails its check when that reference is
 * empty, with saving and loading hooks around the enter, step and leave calls.
 */
#pragma once
// What people do for their pleasure.
#include "npc/npc_body_data.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "work/toils/toil_on.h"

namespace Tolvaran {

class FunBase;
// Without a stated underlying type a scoped enum is an int, so the member and the default argument
// below compile from this declaration alone.
enum class g_emFunLookSkyType;
enum class g_emFunProduceType;

class ToilGetFun : public ToilBase {
  GAME_CLASS(ToilGetFun)
 public:
  Ref<FunBase> fun;
  g_emFunLookSkyType funtype = {};

  ToilGetFun() = default;
  explicit ToilGetFun(FunBase* f, g_emFunLookSkyType type = {});
  Str get_ToilAnimation() const override;
  void OnGetSaveData(SL_Toil* data) override;
  void OnAfterLoad(SL_Toil* data) override;
  bool OnCheckCondition() override { return fun; }  // after loading, its mod may be gone
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override;
  Str GetDesc() override;
  Str GetToilKey() override { return "getfun"; }

 private:
  void makeWork(g_emFunProduceType kind);
};

}  // namespace Tolvaran
