// Operations that are declared and not built yet.
#include "fight/fabao_data.h"

namespace Tolvaran {

// These are the same members that fabao_data.cpp defines, so one program can link only one of the
// two files. The default for fixScale stands in the header alone, as the language wants it.
void FabaoData::Init(ItemThing*, ThingDef*, const Str&, g_emItemLable, bool, float) { LATER("init"); }
void FabaoData::LoadInit(ItemThing*) { LATER("load init"); }
void FabaoData::RefuseFabaoData(const List<Str>&, bool) { LATER("refuse fabao data"); }
// What LATER gives is passed straight on, so it has to convert to a float here and to a ThingDef
// pointer in get_OitemDef.
float FabaoData::GetProperty(g_emFaBaoP) const { return LATER("get property"); }
float FabaoData::GetBaseValue(g_emFaBaoP) const { return LATER("get base value"); }
void FabaoData::AddGodCount(int) { LATER("add god count"); }
void FabaoData::MakeTrailID() { LATER("make trail id"); }
void FabaoData::AddFightID(int) { LATER("add fight id"); }
void FabaoData::Calibrate() { LATER("calibrate"); }
void FabaoData::RemoveAbilityDataByFlag(const Str&) { LATER("remove ability data by flag"); }
void FabaoData::set_PSModifierDef(ModifierDef*) { LATER("ps modifier def"); }
float FabaoData::GetNpcPropertyFinalValue(Npc*, const Str&, bool) { return LATER("get npc property final value"); }
ThingDef* FabaoData::get_OitemDef() { return LATER("oitem def"); }
// The private helpers are defined here too, so a changed signature in the header has to be
// followed in both places.
void FabaoData::addLabels(Additions&, const List<Str>&) { LATER("add labels"); }
float FabaoData::scale() const { return LATER("scale"); }
void FabaoData::fill(const Additions&, const Fn<float()>&) { LATER("fill"); }
void FabaoData::addEquipment(ThingDef*) { LATER("add equipment"); }
float FabaoData::ownerValue(Npc*, int) { return LATER("owner value"); }

}  // namespace Tolvaran
