// Operations that are declared and not built yet.
#include "npc/ls_data.h"

namespace Tolvaran {

float LsP::get(const Str&) const { return LATER("get"); }
void LsP::set(const Str&, float) { LATER("set"); }
void LsP::Resize() { LATER("resize"); }
void LsP::AddV(const LsP*) { LATER("add v"); }
void LsP::SubV(const LsP*) { LATER("sub v"); }
void LsP::ScaleV(float) { LATER("scale v"); }
bool LsP::TooSmall() const { return LATER("too small"); }
float* LsP::find(const Str&) { return LATER("find"); }
void LsP::add(const LsP*, float) { LATER("add"); }
const Dict<Str, Str>& LsData::propertyNames() { return LATER("property names"); }
bool LsData::HasP(const Str&) { return LATER("has p"); }
Npc* LsData::get_OtherVorrel() { return LATER("other vorrel"); }
float LsData::get(const Str&, Npc*) const { return LATER("get"); }
void LsData::AddP(Npc*, const Str&, float) { LATER("add p"); }
void LsData::UpdateLinkP(Npc*, const Str&, float) { LATER("update link p"); }
void LsData::_AddP(Npc*, const Str&, float) { LATER("add p"); }
void LsData::AddActionCount(const Str&) { LATER("add action count"); }
void LsData::GetActionCount(Dict<Str, int>) const { LATER("get action count"); }
void LsData::AddHappenAction(const Str&) { LATER("add happen action"); }
void LsData::CopySerialized(LsData*) { LATER("copy serialized"); }
void LsData::AfterLoad() { LATER("after load"); }

}  // namespace Tolvaran
