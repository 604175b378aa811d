/*
 * Works out what one person is called by another, whether a bond is one of love, and which layer
 * of a favour holds at a value. The GetRelationName that takes two people only settles who is the
 * elder and leaves the choice of word to the other.
 */
#include "npc/population/npc_defs.h"

#include "core/text/string_util.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "practice/npc_practice.h"

namespace Tolvaran {

Str NpcRelationDef::GetRelationName(Npc* me, Npc* other) const {
  // With Practice of 1 or more, the lower apprentice index is the elder whatever the ages.
  bool elder = Practice < 1 ? other->get_Age() > me->get_Age()
                            : other->get_Practice()->GetApprenticeIndex() < me->get_Practice()->GetApprenticeIndex();
  return GetRelationName(me, other->get_Sex(), elder);
}

Str NpcRelationDef::GetRelationName(Npc*, g_emNpcSex sex, bool elder) const {
  const auto names = splitText(sex == g_emNpcSex::Female ? DisplayNameF : DisplayNameM, ",");
  // A single name serves elder and younger alike.
  return names.size() < 2 || elder ? names[0] : names[1];
}

// Also what mods call by names of their own.
bool NpcRelationDef::isLove() const {
  const Str opposite = get_Opposite();
  for (const char* bond : {"Spouse", "Lover", "Fancy", "FancyFlag", "RivalInlove"})
    if (Name == bond || opposite == bond) return true;
  return OppositeSex > 0 || Favour == "Bond_Lover" || Favour == "Bond_Admired";
}

NpcFavourDef* NpcFavourDef::GetRealDef(float value) {
  for (auto& layer : Layers) {
    // Both ends belong to the range, so the first layer wins where two meet.
    if (float(layer->RangeMin) <= value && value <= float(layer->RangeMax)) return layer;
  }
  return this;
}

}  // namespace Tolvaran

#include "npc/population/npc_defs.inc"
