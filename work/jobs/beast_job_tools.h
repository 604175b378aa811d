#pragma once
// What the jobs of spirit beasts share.
#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "work/enums/job_toil_state.h"
#include "work/reach.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran::BeastJobs {

constexpr const char* Casting = "LcTrainEffect";  // the modifier by which one sees it

inline ToilIdle* pose(float seconds, const Str& ani, const Str& desc = {}) {
  return new ToilIdle(seconds, false, desc, ani);
}
inline ToilGoto* goNear(Thing* thing, float distance = 0.7f) { return ToilGoto::GotoThing(thing)->SetMinDis(distance); }
inline bool succeeded(ToilBase* toil, g_emJobToilState how, const char* flag) {
  return how == g_emJobToilState::Succeeded && toil->Flag == flag;
}

}  // namespace Tolvaran::BeastJobs
