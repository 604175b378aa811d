/*
 * Asks the processor for the memory of people who are about to step, so that it can arrive before
 * their turn. The distance decides the depth: ten places ahead only the person is asked for, at
 * seven its parts, at five its current job and what hangs on its properties, and then states,
 * toils and step functions, down to the very next person. Each stage follows pointers that an
 * earlier one has asked for, so moving one to another distance can make it wait for memory itself.
 */
#include "npc/fetching.h"

#include "core/containers/fetch.h"
#include "fight/fight_body.h"
#include "npc/mind/npc_feeling.h"
#include "npc/mind/npc_fun.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_needs.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "practice/npc_practice.h"
#include "work/job_npc_engine.h"

namespace Tolvaran {

// A crowd is larger than the processor's cache. An object's parts can only be asked for once the object has come, so
// those further ahead in the list are at an earlier stage.
void fetchBehind(const List<Ref<Npc>>& people, int stepping) {
  auto ahead = [&](int places) {
    return stepping + places < people.Count() ? people[stepping + places].get() : nullptr;
  };
  // Goes through JobEngine, which was asked for at seven places. The end of the list, a missing
  // engine and a missing job all give null, and the stage is left out.
  auto jobAhead = [&](int places) {
    Npc* npc = ahead(places);
    return npc && npc->JobEngine ? npc->JobEngine->get_CurJob() : nullptr;
  };
  if (Npc* npc = ahead(10)) fetch(npc);
  if (Npc* npc = ahead(7)) {
    fetch(static_cast<const DictData<int, int>*>(npc->SpecialFlag.container()));
    fetch(npc->PropertyMgr.get());
    fetch(npc->JobEngine.get());
    fetch(npc->Needs.get());
    fetch(npc->Fun.get());
    fetch(npc->m_cFeeling.get());
    fetch(npc->Equip.get());
    fetch(npc->FightBody.get());
  }
  if (Npc* npc = ahead(5)) {
    if (NpcPropertyMgr* properties = npc->PropertyMgr) {
      fetch(properties->MoodData.get());
      fetch(properties->RelationData.get());
      fetch(properties->BodyData.get());
      fetch(properties->Practice.get());
      fetch(properties->BaseData.get());
    }
    if (npc->JobEngine) {
      fetch(npc->JobEngine->get_CurJob());
      fetch(npc->JobEngine->waitC.get());
    }
  }
  if (JobBase* job = jobAhead(4)) {
    fetch(job->state.get());
    fetch(job->m_lisToils.container());
    fetch(job->CMD.get());
  }
  if (JobBase* job = jobAhead(3)) {
    // CMD and state were asked for one place earlier, so what they point to can be read here.
    if (job->CMD) __builtin_prefetch(job->CMD->get_OwnerThing());
    fetch(job->state->get_CurState());
    fetch(job->GetCurToil());
  }
  if (JobBase* job = jobAhead(2)) {
    if (KStateQUnit* unit = job->state->get_CurState()) fetch(unit->StateStep.callable());
    if (ToilBase* toil = job->GetCurToil()) fetch(toil->state.get());
  }
  if (JobBase* job = jobAhead(1))
    if (ToilBase* toil = job->GetCurToil()) fetch(toil->state->get_CurState());
}

}  // namespace Tolvaran
