#pragma once
// Fishing at a cell of water, catch after catch, until told otherwise.
#include "things/item_thing.h"
#include "work/behaviours/behaviour_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

class CommandGoFishing : public Command {
  GAME_CLASS(CommandGoFishing)
 public:
  SAVED int fishkey = -1;
  SAVED int walkkey = -1;  // where it stands
  SAVED int type = -1;     // the side of the water: 0 east, 1 west, 2 north, 3 south

  SpaceThing* place() const;  // reserves the water
  int get_GridKey() override { return fishkey; }
  HIDDEN void given(int cell = 0);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
  void OnFinished(bool did) override;
};

class BehaviourGoFishing : public BehaviourBase {
  GAME_CLASS(BehaviourGoFishing)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class JobGoFishing : public OrderedJob {
  GAME_CLASS(JobGoFishing)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

}  // namespace Tolvaran
