#pragma once
// Bringing a thing or somebody to a place, and putting on gear.
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

// An item or a person to the order's owner; the order's definition may add a wait, a script and a description.
class JobMoveThingTo : public OrderedJob {
  GAME_CLASS(JobMoveThingTo)
 public:
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  Str GetDesc() override;
  ToilBase* GetLastToil();
  void MoveEnd(Thing* moveItem, int key, Npc* npc);

 private:
  Thing* moved() const;
};

class JobEquipItem : public JobBase {
  GAME_CLASS(JobEquipItem)
 public:
  Ref<ItemThing> item;

  Toils GetToilList() override;
  HIDDEN void given(ItemThing* thing = nullptr) { item = thing; }
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

}  // namespace Tolvaran
