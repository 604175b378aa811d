// Operations that are declared and not built yet.
#include "fight/npc_fight_driver.h"

namespace Tolvaran {

// Each body here has the same signature as one in fight/npc_fight_driver.cpp, so a program can
// link only one of the two files.
void NpcFightDriver::OnEnter(Npc*, const List<Value>&) { LATER("on enter"); }
void NpcFightDriver::OnLeave(Npc*, const List<Value>&) { LATER("on leave"); }
void NpcFightDriver::OnAfterLoad(Npc*) { LATER("on after load"); }
// Operations with a result return what LATER gives, so it has to convert to types as different as
// ThingStepRes, bool and a pointer.
ThingStepRes NpcFightDriver::OnStep(Npc*, float) { return LATER("on step"); }
void NpcFightDriver::InitDriver() { LATER("init driver"); }
void NpcFightDriver::ChangeState(int, bool) { LATER("change state"); }
void NpcFightDriver::OnFightDriverEvent(Thing*, const List<Value>&) { LATER("on fight driver event"); }
bool NpcFightDriver::CheckSkillCast(FightDriverStageSkill*) const { return LATER("check skill cast"); }
void NpcFightDriver::CheckSkill() { LATER("check skill"); }
FightDriverStageSkill* NpcFightDriver::FindSkill(Out<int>, Out<int>) { return LATER("find skill"); }
void NpcFightDriver::DoSkill(FightDriverStageSkill*, int, bool, int) { LATER("do skill"); }
bool NpcFightDriver::conditionHolds(FightDriverStageSkill*) const { return LATER("condition holds"); }
bool NpcFightDriver::queued(FightDriverStageSkill*) const { return LATER("queued"); }
void NpcFightDriver::queue(FightDriverStageSkill*, int, int) { LATER("queue"); }
FightDriverStageSkill* NpcFightDriver::chooseNormal() { return LATER("choose normal"); }
bool NpcFightDriver::partIsThere(FightDriverStageSkill*) const { return LATER("part is there"); }
// This one returns LATER's result as well, and does so without reading PID or filling parent_.
Npc* NpcFightPartStep::get_Parent() { return LATER("parent"); }
// Here t is neither moved nor bound to a view, and bound_ stays false.
ThingStepRes NpcFightPartStep::OnStep(Npc*, float) { return LATER("on step"); }

}  // namespace Tolvaran
