// What the player reads of properties.
#include "npc/property_texts.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/define/game_define.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/property_mgr.h"

namespace Tolvaran {

// Whole percents would blur small shares, so below 10% one decimal may show: 0.054 reads 5.4%, not
// 5%. Other formats are used as given.
Str figureOfChange(const Str& format, float v) {
  const bool isSmallShare = std::abs(v) < 0.1f && format == "{0:P0}";
  return formatText(isSmallShare ? Str("{0:0.#%}") : format, v);
}

// notitile drops only the heading; the list of functions still follows.
Str PropertyMgr::GetPropertyEffectDesc(const Str& name, Npc* npc, bool notitile) {
  PropertyDef* def = GetDef(name);
  if (!def || !npc) return "";
  std::string text;
  if (def->Functions.Count() > 0 && !notitile) text = TFMgr::Get("\n[color=#FFFF00]受以下状态影响:[/color]").str();
  for (auto& term : def->Functions) {
    // The margin below 1 keeps a function that is barely reduced from being marked in red.
    bool impaired = npc->PropertyMgr->GetBodyFunction(term->Name) <= 0.99f;
    text += formatText(impaired ? "\n <font color='#FF0000'>-{0}</font>" : "\n {0}",
                       GameDefine::GetBasePropertyName(term->Name));
  }
  // This is the definition's weight, not the NPC's present mood: 0.3 shows as 30%.
  if (def->MoodWeight) text += formatText(TFMgr::Get("\n情绪影响:\n {0:N0}%"), def->MoodWeight->Weight * 100);
  if (def->PracticeStage) text += formatText(TFMgr::Get("\n境界影响:\n {0:N0}%"), def->PracticeStage->Weight * 100);
  return text;
}

Str PropertyMgr::GetPropertyAddtionDesc(const Str& name, Npc* npc, float addv, float addp, float baddv, float baddp) {
  PropertyDef* def = GetDef(name);
  return def ? GetPropertyAddtionDesc(name, npc, def->get_ValueRelativeFormat(), addv, addp, baddv, baddp) : Str("");
}
// Differs from GetPropertyAddtionDesc only in the format passed on; the figure is worked out
// alike.
Str PropertyMgr::GetPropertyAddtionAbsoultDesc(const Str& name, Npc* npc, float addv, float addp, float baddv,
                                               float baddp) {
  PropertyDef* def = GetDef(name);
  return def ? GetPropertyAddtionDesc(name, npc, def->DisplayValue, addv, addp, baddv, baddp) : Str("");
}

Str PropertyMgr::GetPropertyAddtionDesc(const Str& name, Npc* npc, const Str& valueformat, float addv, float addp,
                                        float baddv, float baddp) {
  PropertyDef* def = GetDef(name);
  if (!def) return "";
  float v = addv;
  if (addp != 0 && name.sv().ends_with("AddP")) {
    // For such a name the share itself is shown, and addv and the base changes are left out.
    v = addp;
  } else if (addp != 0 || baddv != 0 || baddp != 0) {
    float base = npc && npc->PropertyMgr ? baseOf(def, npc) : def->BaseValue;
    Ref<PropertyExData> now = npc && npc->PropertyMgr ? npc->PropertyMgr->GetGetPropertyData(name) : nullptr;
    if (!now) now = new PropertyExData;
    // Both lines leave out factor and the limits. With base 100, nothing added so far, addv 5,
    // addp 0.1 and baddp 0.2, after is 120 * 1.1 + 5 = 137 and before is 100, so the change is 37.
    float after = (now->basev + base * (1 + baddp + now->basep) + baddv) * (1 + now->addp + addp) + addv;
    float before = (now->basev + base * (1 + now->basep)) * (1 + now->addp);
    v = after - before;
  }
  // Only the plus is added here, for 0 as well; a negative figure brings its own sign.
  return formatText("{2}{1}  {0}", def->DisplayName.empty() ? def->Name : def->DisplayName,
                    figureOfChange(valueformat, v), v >= 0 ? "+" : "");
}

// Needs an NPC, and works out every property anew for it.
Str PropertyMgr::GetNpcPropertyDebug(Npc* npc) {
  std::string text;
  for (auto& [name, def] : s_mapProperties) {
    text += formatText("{0}:{1}   {2}\n", name, npc->GetProperty(name), def->DisplayName);
  }
  return text;
}

}  // namespace Tolvaran
