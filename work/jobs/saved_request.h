#pragma once
#include "save/records/sl_job.h"
#include "things/things_bag.h"

namespace Tolvaran {

// A job for a bag's request finds it again after loading, by its owner and its number.
ThingsBag::GetingData* requestOf(SL_Job* data);
void saveRequest(ThingsBag::GetingData* request, SL_Job* data);

}  // namespace Tolvaran
