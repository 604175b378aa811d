// Operations that are declared and not built yet.
#include "npc/npc_body_data.h"

namespace Tolvaran {

// Gives a body to operations of NpcBodyPart, NpcDamage and NpcBodyData that do no work of their
// own: they hand LATER a short label in words. Where a result is declared, the value of LATER is
// returned, so the same expression has to convert to float, bool, Str, pointers and lists;
// elsewhere it stands as a plain statement. Parameters are left unnamed because nothing reads
// them, and no member is read or written, so these functions share no state and need no order of
// calls.
float NpcBodyPart::GetWeight() { return LATER("get weight"); }
float NpcDamage::GetValue() const { return LATER("get value"); }
bool NpcDamage::isMagic() const { return LATER("is magic"); }
// Differs from its neighbours in not calling LATER, so a body can be constructed. Both arguments
// are ignored and the members keep the initial values of the class: sDamageID 1, HealthValue 1,
// the flags false.
NpcBodyData::NpcBodyData(NpcPropertyMgr*, const Str&) {}
bool NpcBodyData::PartIsBroken(const Str&) const { return LATER("part is broken"); }
bool NpcBodyData::PartCantLost(NpcBodyPart*) const { return LATER("part cant lost"); }
NpcBodyPart* NpcBodyData::RandomPart(g_emBodyPartKind) { return LATER("random part"); }
// The header declares the part as OrNull<NpcBodyPart>; this definition matches it only if that
// names the same type as a plain pointer. The same holds for the pointer overloads of CutPart and
// AddDamage.
void NpcBodyData::BrokenPart(NpcBodyPart*, float, bool, NpcDamage*) { LATER("broken part"); }
void NpcBodyData::BrokenPart(const Str&, float) { LATER("broken part"); }
void NpcBodyData::PartIntegrityChange(const Str&) { LATER("part integrity change"); }
void NpcBodyData::EffectPartFunction(NpcBodyPart*, float) { LATER("effect part function"); }
void NpcBodyData::CutPart(NpcBodyPart*, bool, NpcDamage*) { LATER("cut part"); }
void NpcBodyData::CutPart(const Str&, bool, NpcDamage*) { LATER("cut part"); }
void NpcBodyData::RemovePart(NpcBodyPart*) { LATER("remove part"); }
void NpcBodyData::RevivePart(NpcBodyPart*) { LATER("revive part"); }
NpcBodyPart* NpcBodyData::RevivePart(const Str&) { return LATER("revive part"); }
void NpcBodyData::BuildBody() { LATER("build body"); }
void NpcBodyData::Revive2PuppetBody() { LATER("revive2 puppet body"); }
void NpcBodyData::Resurrection() { LATER("resurrection"); }
void NpcBodyData::BeOverride(NpcPropertyMgr*) { LATER("be override"); }
void NpcBodyData::GetSaveData(SL_NpcPropertyMgr*) { LATER("get save data"); }
void NpcBodyData::AfterLoad(SL_NpcPropertyMgr*) { LATER("after load"); }
// The default values stand in the header alone, since C++ doesn't allow them to be given a second
// time here.
NpcDamage* NpcBodyData::AddDamage(NpcBodyPart*, const Str&, float, bool, bool, float, float, DamageInfo*) {
  return LATER("add damage");
}
NpcDamage* NpcBodyData::AddDamage(const Str&, const Str&, float, bool, bool, float, float, DamageInfo*) {
  return LATER("add damage");
}
NpcDamage* NpcBodyData::RandomDamage(float, const Str&, g_emBodyPartKind, DamageInfo*) {
  return LATER("random damage");
}
List<Ref<NpcDamage>> NpcBodyData::FindDamage(const Str&) const { return LATER("find damage"); }
bool NpcBodyData::HasDamage(const Str&) const { return LATER("has damage"); }
bool NpcBodyData::HasDamage(g_emDamageLable) const { return LATER("has damage"); }
List<Ref<NpcDamage>> NpcBodyData::FindMagicDamage() const { return LATER("find magic damage"); }
NpcDamage* NpcBodyData::GetRandomDamage() const { return LATER("get random damage"); }
NpcDamage* NpcBodyData::GetTreatDamage(const List<g_emBodyPartKind>&) const { return LATER("get treat damage"); }
void NpcBodyData::RemoveDamage(NpcDamage*) { LATER("remove damage"); }
void NpcBodyData::RemoveDamage(int) { LATER("remove damage"); }
void NpcBodyData::RemoveAllDamange() { LATER("remove all damange"); }
void NpcBodyData::UpdateDamageP(NpcDamage*, float) { LATER("update damage p"); }
void NpcBodyData::AddElixir(ThingDef*, float) { LATER("add elixir"); }
void NpcBodyData::AddElixir(const Str&, const Str&, float, float, float) { LATER("add elixir"); }
List<g_emDamageLable> NpcBodyData::ArrayToList(const List<Str>&) { return LATER("array to list"); }
void NpcBodyData::Step(float, bool) { LATER("step"); }
void NpcBodyData::Kill(const Str&, bool, bool, DamageInfo*) { LATER("kill"); }
bool NpcBodyData::CheckWaitDie() { return LATER("check wait die"); }
Npc* NpcBodyData::owner() const { return LATER("owner"); }
bool NpcBodyData::isBodyCultivator() const { return LATER("is body cultivator"); }
bool NpcBodyData::untouchable(NpcBodyPart*) const { return LATER("untouchable"); }
void NpcBodyData::build(NpcBodyPart*, BodyPartDef*) { LATER("build"); }
void NpcBodyData::markLoss(NpcBodyPart*, bool) { LATER("mark loss"); }
Str NpcBodyData::causeOf(NpcDamage*) const { return LATER("cause of"); }
// Differs from the two AddElixir overloads by the case of its first letter and by its parameters;
// the label is the same for the three, so it doesn't tell them apart.
void NpcBodyData::addElixir(const Str&, const Str&, const List<g_emDamageLable>&, float, float) { LATER("add elixir"); }
void NpcBodyData::stepElixirs(float) { LATER("step elixirs"); }
// Condition is only declared at this point, not defined. A reference to it is enough as long as
// the body doesn't look inside.
void NpcBodyData::stepPart(NpcBodyPart*, float, Condition&) { LATER("step part"); }
void NpcBodyData::askForHelp(const Condition&) { LATER("ask for help"); }
void NpcBodyData::dieOfWounds(const List<Ref<NpcDamage>>&) { LATER("die of wounds"); }
bool NpcBodyData::useResurrectionItem() { return LATER("use resurrection item"); }
void NpcBodyData::countElite(DamageInfo*) { LATER("count elite"); }
void NpcBodyData::considerMonster() { LATER("consider monster"); }

}  // namespace Tolvaran
