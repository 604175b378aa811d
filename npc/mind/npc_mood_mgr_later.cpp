// Operations that are declared and not built yet.
#include "npc/mind/npc_mood_mgr.h"

namespace Tolvaran {

float NpcMoodMgr::get_CurMoodValue() { return LATER("cur mood value"); }
float NpcMoodMgr::get_MoodComplexity() const { return LATER("mood complexity"); }
NpcMood* NpcMoodMgr::AddMood(const Str&, const Str&) { return LATER("add mood"); }
void NpcMoodMgr::RemoveMood(NpcMood*) { LATER("remove mood"); }
void NpcMoodMgr::RemoveMoodByGroup(const Str&) { LATER("remove mood by group"); }
void NpcMoodMgr::RemoveTimeMood() { LATER("remove time mood"); }
void NpcMoodMgr::RemoveAllMood() { LATER("remove all mood"); }
void NpcMoodMgr::Reborn() { LATER("reborn"); }
bool NpcMoodMgr::UpdateMood(int) { return LATER("update mood"); }
NpcMoodDef* NpcMoodMgr::GetRandomMood(int) { return LATER("get random mood"); }
void NpcMoodMgr::CheckMeetMoodDemand() { LATER("check meet mood demand"); }
void NpcMoodMgr::UpdateMoodComplexity() { LATER("update mood complexity"); }
void NpcMoodMgr::BeOverride(NpcMoodMgr*) { LATER("be override"); }
void NpcMoodMgr::Step(float) { LATER("step"); }
void NpcMoodMgr::GetSaveData(SL_NpcPropertyMgr*) { LATER("get save data"); }
void NpcMoodMgr::AfterLoad(SL_NpcPropertyMgr*) { LATER("after load"); }
Npc* NpcMoodMgr::me() const { return LATER("me"); }
void NpcMoodMgr::count(NpcMoodDef*, float) { LATER("count"); }
void NpcMoodMgr::apply(NpcMoodDef*, const Str&) { LATER("apply"); }
void NpcMoodMgr::deepen(NpcMood*) { LATER("deepen"); }
void NpcMoodMgr::unApply(NpcMood*) { LATER("un apply"); }
void NpcMoodMgr::changed() { LATER("changed"); }
void NpcMoodMgr::age(float) { LATER("age"); }
void NpcMoodMgr::follow(float) { LATER("follow"); }
void NpcMoodMgr::considerStrike(float) { LATER("consider strike"); }

}  // namespace Tolvaran
