// Operations that are declared and not built yet.
#include "npc/population/animal_thoughts.h"

namespace Tolvaran {

// The bodies here have the same form whatever they return, so the result of LATER has to convert
// to Str, float, bool, Set and pointers alike. The parameters have no names because the bodies
// don't use them.
Str ThinkFrag::GetDesc(int, const Str&) const { return LATER("get desc"); }
Str ThinkFrag::GetNormalDesc(HumanoidEvoRuleDef*, bool) const { return LATER("get normal desc"); }
Str ThinkFrag::ToString() const { return LATER("to string"); }
Str ThinkAggregate::ToString() const { return LATER("to string"); }
float ThinkFinal::GetFragTypeLv(const Str&) const { return LATER("get frag type lv"); }
Str ThinkFinal::ToString() const { return LATER("to string"); }
void NoEffectFragT::Clear() { LATER("clear"); }
void NoEffectFragT::AddNoEffectFrag(int, const Set<Str>&) { LATER("add no effect frag"); }
Set<Str> NoEffectFragT::GetNoEffectFrag(int, int) const { return LATER("get no effect frag"); }
void NoEffectFragT::RemoveNoEffectFrag(int, int) { LATER("remove no effect frag"); }
bool NoEffectFragT::IsNoEffectFrag(const Str&) const { return LATER("is no effect frag"); }
void AnimalToHuman::SetConsiderS(int, Npc*) { LATER("set consider s"); }
// Both overloads of FindAgg pass the same text, so it doesn't tell which of them was called. The
// same holds for the three ToString methods above.
ThinkAggregate* AnimalToHuman::FindAgg(const Str&) const { return LATER("find agg"); }
ThinkAggregate* AnimalToHuman::FindAgg(const Str&, Out<int>) const { return LATER("find agg"); }
void AnimalToHuman::AddThinkAgg(ThinkAggregate*) { LATER("add think agg"); }
void AnimalToHuman::AddThinkFinal(ThinkFinal*) { LATER("add think final"); }
void AnimalToHuman::RemoveThink(ThinkFrag*) { LATER("remove think"); }
// The text is the method's name in small letters with spaces. It is a label for the developer and
// doesn't go through TFMgr, unlike text for players.
void AnimalToHuman::MoveThink_Think2Cache(ThinkFrag*) { LATER("move think_think2 cache"); }
void AnimalToHuman::MoveThink_Cache2Think(ThinkFrag*) { LATER("move think_cache2 think"); }
void AnimalToHuman::RemoveThinkInCache(int) { LATER("remove think in cache"); }
void AnimalToHuman::DeleteCountDown() { LATER("delete count down"); }
void AnimalToHuman::RemoveAllTState() { LATER("remove all t state"); }
void AnimalToHuman::FinishThink(Npc*) { LATER("finish think"); }
void AnimalToHuman::AfterLoad() { LATER("after load"); }
void AnimalToHuman::recordAggregate(ThinkAggregate*) { LATER("record aggregate"); }
void AnimalToHuman::recordFinal(ThinkFinal*) { LATER("record final"); }
void AToHFrom::BuildNoEffectFrag() { LATER("build no effect frag"); }

}  // namespace Tolvaran
