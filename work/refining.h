#pragma once
// Making magic treasures, and putting one's attainments into equipment.
#include "work/jobs/ordered_job.h"
#include "work/orders/making_commands.h"
#include "work/toils/toil_base.h"

namespace Tolvaran {

class FabaoHelianData;

class JobRefiningFabao : public OrderedJob {
  GAME_CLASS(JobRefiningFabao)
 public:
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class ToilRefining : public ToilBase {
  GAME_CLASS(ToilRefining)
 public:
  SAVED int itemID = 0;
  SAVED float costtime = 0;
  SAVED bool b_fristtalk = false;  // the building has spoken
  SAVED bool i_fristtalk = false;  // so has the thing
  SAVED int madeID = 0;            // the treasure at which the player looks
  bool WaitConfirm = false;        // until he has seen the outcome
  Action<> EndEvent;

  Str get_ToilAnimation() const override { return "dazuo"; }
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override;
  Str GetDesc() override;
  Str GetToilKey() override { return "refining"; }

  void DoRefining(KStateQUnit* unit);
  void MakeFaBao(bool godfabao);
  ItemThing* DoMakeFabao(ItemThing* source, g_emItemLable kind, bool godfabao, bool remade = false,
                         ItemThing* item = nullptr);
  bool AddSpecialAbilities(OrNull<ItemThing> item);
  void MakeOver(ItemThing* item, Thing* source, bool godfabao);
  void Helian();

 private:
  CommandRefiningFabao* order() const;
  void finished(bool well);
  void fail(ItemThing* source);
  void giveUp(FabaoHelianData* entry, ItemThing* item, const Str& parameter);
};

}  // namespace Tolvaran
