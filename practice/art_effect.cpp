/*
 * Joins an art's own description with those of its modifier, each on a new line. Without a
 * modifier only the first remains, and no line break precedes the first text.
 */
#include "practice/art_effect.h"

#include "practice/esoterica_data.h"
#include "story/modifiers/modifier_mgr.h"

namespace Tolvaran {

Str effectOfArt(const EsotericaDef& art, EsotericaData* data, Npc* npc) {
  std::string text = art.GetEffectDesc(data, npc).str();
  ModifierDef* modifier = art.Modifier.empty() ? nullptr : ModifierMgr::Instance->GetDef(art.Modifier);
  if (modifier)
    for (auto& line : modifier->GetSimpleDesc(1)) text += (text.empty() ? "" : "\n") + line.str();
  return text;
}

}  // namespace Tolvaran
