// Operations that are declared and not built yet.
#include "npc/population/evolution_defs.h"

namespace Tolvaran {

// Three methods of different classes pass the text "parse", this one, HERacePerferEnviroment and
// HumanoidEvoRuleDef, so the text alone doesn't name the class.
void HEFragmentDef::Parse() { LATER("parse"); }
Color HEFragmentDef::GetLevelColor() const { return LATER("get level color"); }
Str HEFragmentDef::GetLevelColorSup() const { return LATER("get level color sup"); }
Str HEFragmentDef::GetFormatDisplayName_NoColor() const { return LATER("get format display name_no color"); }
// The two overloads differ only in their parameters and share one text, as do the GetWeight
// methods of HERaceFragR and HERaceFrag.
Str HEFragmentDef::GetFormatDisplayName(HumanoidEvoRuleDef*, bool) const { return LATER("get format display name"); }
Str HEFragmentDef::GetFormatDisplayName(const Str&) const { return LATER("get format display name"); }
void HERacePerferEnviroment::parse() { LATER("parse"); }
int HERaceFragR::GetWeight(const Str&) const { return LATER("get weight"); }
int HERaceFrag::GetWeight(const Str&, const Str&) const { return LATER("get weight"); }
float HEFinalNode::at(const List<float>&, int) const { return LATER("at"); }
void HumanoidEvoRuleDef::Parse() { LATER("parse"); }
Str HumanoidEvoRuleDef::GetColorByFragTypeAndLevel(const Str&, int) const {
  return LATER("get color by frag type and level");
}

}  // namespace Tolvaran
