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
  if (Npc* npc = ahead(4)) fetch(npc);
  if (Npc* npc = ahead(3)) {
    fetch(npc->PropertyMgr.get());
    fetch(npc->JobEngine.get());
    fetch(npc->Needs.get());
    fetch(npc->Fun.get());
    fetch(npc->m_cFeeling.get());
    fetch(npc->Equip.get());
    fetch(npc->FightBody.get());
  }
  if (Npc* npc = ahead(2)) {
    if (NpcPropertyMgr* properties = npc->PropertyMgr) {
      fetch(properties->MoodData.get());
      fetch(properties->RelationData.get());
      fetch(properties->BodyData.get());
      fetch(properties->Practice.get());
      fetch(properties->BaseData.get());
    }
    if (npc->JobEngine) fetch(npc->JobEngine->get_CurJob());
  }
  JobBase* job = ahead(1) && ahead(1)->JobEngine ? ahead(1)->JobEngine->get_CurJob() : nullptr;
  if (job) {
    fetch(job->state.get());
    fetch(job->GetCurToil());
  }
}

}  // namespace Tolvaran
