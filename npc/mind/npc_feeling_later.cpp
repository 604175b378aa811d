// Operations that are declared and not built yet.
#include "npc/mind/npc_feeling.h"

namespace Tolvaran {

// Gives operations of NpcFeeling bodies that do no work of their own: each passes LATER a label
// for the operation and reads none of its arguments, which is why they are left unnamed. No body
// here names a field or calls another operation, so the order in which they are called makes no
// difference to the moods, light or temperature of an NPC.
void NpcFeeling::Step(float) { LATER("step"); }
void NpcFeeling::Step_HealthState() { LATER("step_health state"); }
void NpcFeeling::EnvironmentDisease(float) { LATER("environment disease"); }
// The result is whatever LATER yields, which therefore has to convert to bool; it says nothing
// about the NPC's clothes or its surroundings.
bool NpcFeeling::Step_Temperature() { return LATER("step_temperature"); }
void NpcFeeling::Step_Pain() { LATER("step_pain"); }
void NpcFeeling::Step_Cons() { LATER("step_cons"); }
void NpcFeeling::Step_Light() { LATER("step_light"); }
bool NpcFeeling::Step_HighMood_Cloth() { return LATER("step_high mood_cloth"); }
void NpcFeeling::TryFindClothes() { LATER("try find clothes"); }
void NpcFeeling::LookAround(bool) { LATER("look around"); }
void NpcFeeling::BrAnimal_LookAround() { LATER("br animal_look around"); }
bool NpcFeeling::LookAround_Condition(Npc*, float) const { return LATER("look around_condition"); }
void NpcFeeling::DaoLvAround_PractivingModify(float, Npc*) { LATER("dao lv around_practiving modify"); }
void NpcFeeling::Sleep_Disturbed(float, Npc*) { LATER("sleep_disturbed"); }
void NpcFeeling::CannotShareRoom(int, Npc*) { LATER("cannot share room"); }
void NpcFeeling::feelOwnState(bool) { LATER("feel own state"); }
void NpcFeeling::feelBedroom() { LATER("feel bedroom"); }
void NpcFeeling::feelBeauty() { LATER("feel beauty"); }
void NpcFeeling::feelMind() { LATER("feel mind"); }
void NpcFeeling::mood(const Str&, const Str&) { LATER("mood"); }
void NpcFeeling::calm(const Str&) { LATER("calm"); }
void NpcFeeling::level(const Str&, int) { LATER("level"); }
void NpcFeeling::eachInSight(const std::function<void(Npc*, float)>&) { LATER("each in sight"); }

}  // namespace Tolvaran
