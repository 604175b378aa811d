#include "npc/population/npc_defs.h"

#include "core/text/string_util.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "practice/npc_practice.h"

namespace Tolvaran {

Str NpcRelationDef::GetRelationName(Npc* me, Npc* other) const {
  bool elder = Practice < 1 ? other->get_Age() > me->get_Age()
                            : other->get_Practice()->GetApprenticeIndex() < me->get_Practice()->GetApprenticeIndex();
  return GetRelationName(me, other->get_Sex(), elder);
}

Str NpcRelationDef::GetRelationName(Npc*, g_emNpcSex sex, bool elder) const {
  const auto names = splitText(sex == g_emNpcSex::Female ? DisplayNameF : DisplayNameM, ",");
  return names.size() < 2 || elder ? names[0] : names[1];
}

NpcFavourDef* NpcFavourDef::GetRealDef(float value) {
  for (auto& layer : Layers) {
    if (float(layer->RangeMin) <= value && value <= float(layer->RangeMax)) return layer;
  }
  return this;
}

}  // namespace Tolvaran

#include "npc/population/npc_defs.inc"
