/*
 * Jobs that carry things to their owner, for a wish or for a spirit to devour.
 */
#pragma once
// Wishes, and what spirits devour.
#include "things/item_thing.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

class JobDiMuWish : public OrderedJob {
  GAME_CLASS(JobDiMuWish)
 public:
  class Pick : public Object {
    GAME_CLASS(Pick, RECORD)
   public:
    int thingid = 0;
    int count = 0;

    UNSAVED ItemThing* get_item() const;
  };
  // Filled in OnPreStart and read when the toils are built. The entries hold ids and counts, so
  // the choice can be saved.
  SAVED List<Ref<Pick>> picks = List<Ref<Pick>>::make();

  void OnPreStart(Npc* npc) override;
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobJGTunShi : public OrderedJob {
  GAME_CLASS(JobJGTunShi)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
  HIDDEN bool onAct(const Str& act, ToilDo* toil, bool did) override;
};

}  // namespace Tolvaran
