/*
 * Turns a bag's request into two numbers of a job record, nP1 for the owner and nP2 for the
 * request, and back again.
 */
#include "work/jobs/saved_request.h"

#include "core/log/log.h"
#include "work/toils/toil_on.h"

namespace Tolvaran {

ThingsBag::GetingData* requestOf(SL_Job* data) {
  if (!data || data->nP1 < 1) return nullptr;
  auto owner = thingOf<Thing>(data->nP1);
  if (!owner || !owner->Bag) {
    KLog::Err("JobCarry Error!");
    return nullptr;
  }
  return owner->Bag->GetGetingData(data->nP2);
}

void saveRequest(ThingsBag::GetingData* request, SL_Job* data) {
  auto owner = request ? thingOf<Thing>(request->OwnerID) : nullptr;
  // The record stays untouched here, so requestOf reads whatever it held before.
  if (!owner || !owner->Bag || !owner->Bag->GetGetingData(request->ID)) return;  // it has been met meanwhile
  data->nP1 = request->OwnerID;
  data->nP2 = request->ID;
}

}  // namespace Tolvaran
