// What the windows say of a formation's values and suits.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "lua/lua_mgr.h"
#include "npc/npc.h"
#include "practice/enums/zhen_suit_type.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/formations/zhen_shape_description.h"

namespace Tolvaran {

// --- Values ---

Str ZhenMgr::GetEffectDescript(ZhenEffectV* v, const Str& k, SlotPropertyVDef* kv, bool skipZero) {
  if (!v || k.isNull()) return {};
  // A caller that already holds the definition hands it in; otherwise k is looked up, and an
  // unknown k gives no text.
  if (!kv) kv = GetSlotPropertyVDef(k);
  const float amount = v->get(k);
  if (!kv || (amount == 0 && skipZero)) return {};
  return formatText("<ti v='{0}'>{1}</ti>", kv->Name, describeAmount(kv->Descript, amount));
}

// Goes through the whole table of slot properties rather than what the formation has, so with
// skipZero false the properties at 0 are listed too.
Str ZhenMgr::GetEffectDescript(ZhenEffectV* v, const Str& join, bool skipZero) {
  auto texts = List<Str>::make();
  for (auto& [name, def] : s_mapSlotPropertyV)
    if (def->HideInUi != 1)
      if (Str text = GetEffectDescript(v, name, def, skipZero); !text.empty()) texts.Add(text);
  return texts.empty() ? Str() : joinLines(texts, join.sv());
}

// z must not be null. Properties at 0 are listed here; skipSpecialThree leaves out only the lines
// of stability, scale and load.
Str ZhenMgr::GetZhenPropertyDesc(Zhen* z, bool skipSpecialThree) {
  Str values = GetEffectDescript(z->TotalEffectV, "\n", false);
  return skipSpecialThree ? values : joinLines({stabilityLine(z->fStability), scaleLine(*z), loadLine(*z), values});
}

// Without a formation, or without a Lua text in the definition, the fixed tool tip is the answer.
// Otherwise the script runs with the formation as z, and a result that is neither text nor a
// function giving text ends as null.
Str ZhenMgr::GetZhenPropertyVToolTip(Zhen* z, const Str& name) {
  SlotPropertyVDef* def = GetSlotPropertyVDef(name);
  if (!def) return {};
  if (!z || def->LuaToolTips.empty()) return def->ToolTips.empty() ? Str() : def->ToolTips;
  auto given = Dict<Str, Value>::make();
  given["z"] = Value(z);
  Value tip = LuaMgr::Instance->NpcDoLuaWithResult(z->coreNpc, def->LuaToolTips, given);
  if (tip.kind() == Kind::Func) {  // a definition may name one
    given["tip"] = tip;
    tip = LuaMgr::Instance->NpcDoLuaWithResult(z->coreNpc, "tip(z)", given);
  }
  return tip.kind() == Kind::Text ? tip.toText() : Str();
}

// --- Suits ---

Str ZhenMgr::ZhenSuitEffectDescript(ZhenSuitEffect* e) {
  // Only this type has its text built from the amount; the others show their written description.
  if (e->SuitType != g_emZhenSuitType::AddZhenProperty) return e->Description;
  SlotPropertyDef* property = GetSlotPropertyDef(e->TypeExtra);
  if (!property) return "";
  Str text = describeAmount(property->Descript, e->fParam1), tip = property->Tip;
  // The property's own tip goes first; the value's tool tip is looked up only when that is empty.
  if (SlotPropertyVDef* value = tip.empty() ? GetSlotPropertyVDef(property->PropVTip) : nullptr) tip = value->ToolTips;
  // A straight apostrophe would end the tip.
  return tip.empty() ? text : Str(formatText("<ti tip='{0}'>{1}</ti>", replaceAll(tip.str(), "'", "’"), text));
}

// With show the heading gives only the number of members, the names are white and a dot marks
// those that are lit. Without it the heading reads like 2/4 and the colour makes the difference.
Str ZhenMgr::GetZhenSuitInfoStr(const Str& suitName, SuitInfo* suitInfo, int huajieCount, bool show) {
  ZhenSuitDef* suit = GetSuitDef(suitName);
  if (!suit) return "";
  const int members = suit->NodeName.Count(), present = suitInfo->get_Count();
  List<Str> lines{show ? formatText("[color=#FF99FF]【{0}】({1})[/color]", suit->DisplayName, members)
                       : formatText("[color=#FF99FF]【{0}】({1}/{2})[/color]", suit->DisplayName, present, members)};
  int standIns = suitInfo->nCommonCount;
  for (int i = 0; i < members; ++i) {
    const bool lit = suitInfo->Contains(i) || standIns-- > 0;
    const char* colour = lit ? "#00FF00" : "#999999";
    lines.Add(formatText("{2}<font color={1}>{0}</font>", suit->NodeName[i], show ? "#FFFFFF" : colour,
                         lit && show ? "●" : ""));
  }
  // With huajieCount 1 and two present, an effect that requires 3 is lit and one that requires 4
  // is grey.
  for (auto& effect : suit->SuitEffect)
    lines.Add(formatText("<font color={3}>[{2}]{0}:{1}</font>", effect->DisplayName, ZhenSuitEffectDescript(effect),
                         effect->RequireCount, huajieCount + present >= effect->RequireCount ? "#99FF00" : "#999999"));
  return joinLines(lines);
}

Str ZhenMgr::GetZhenSuitInfoStr(Zhen* z) {
  if (!z) return "";
  auto blocks = List<Str>::make();
  for (auto& [name, info] : z->dicSuitInfo)
    if (Str block = GetZhenSuitInfoStr(name, info, z->nHuaJieCount, false); !block.empty()) blocks.Add(block);
  if (!blocks.empty()) blocks.Add("\n");
  blocks.Add(GetZhenSlotSuitInfoStr(z->shape));
  return joinLines(blocks);
}

// --- Slot suits ---

void ZhenMgr::GetZhenSlotSuitInfoStr(SlotSuitDef* def, List<Str> l, bool addDisplayName, const Str& color) {
  // A definition without effects adds nothing, not even its name. What is added to l must reach
  // the caller's list, which the overload below joins afterwards.
  if (def->SuitEffect.empty()) return;
  if (addDisplayName) l.Add(def->DisplayName);
  for (auto& effect : def->SuitEffect) {
    Str text = ZhenSuitEffectDescript(effect);
    l.Add(color.empty() ? text : Str(formatText("[color=#{1}]{0}[/color]", text, color)));
  }
}

Str ZhenMgr::GetZhenSlotSuitInfoStr(ZhenShape* shape) {
  ZhenNodeDef* main = shape->nodes.empty() ? nullptr : shape->nodes[0]->get_def();
  auto lines = List<Str>::make();
  for (auto& def : slotSuitsOf(main ? main->SlotSuits : List<Str>(), shape->node_slotlink_count, true))
    GetZhenSlotSuitInfoStr(def, lines, true, "99FF00");
  return joinLines(lines);
}

// The name, with its first character repeated at the end until there is one for each link.
static Str marks(const Str& name, int count, const char* colour) {
  // A longer name is not cut: AB becomes ABAA for 4 and stays AB for 1.
  Str text = name;
  for (int i = int(charCount(name)); i < count; ++i) text += firstChars(name, 1);
  return formatText("[color=#{1}]{0}[/color]", text, colour);
}

Str ZhenMgr::GetSlotSuitSimpleLinkInfoWithName(SlotSuitDef* def, ZhenShape* shape, Out<bool> allok) {
  // One unmet condition clears this; a definition without conditions leaves it true.
  allok = true;
  Str parts = "";
  for (auto& condition : def->Conditions) {
    const int ends = shape ? shape->node_slotlink_count.get(ABLink2K(condition->A, condition->B)) : 0;
    // Both are rounded up: 3 ends make 2 links, and a Count of 4 needs 2.
    const int have = (ends + 1) / 2, need = (condition->Count + 1) / 2;  // a link is counted from both ends
    NodeTypeInfoDef* type = GetNodeTypeInfo(condition->A);
    const Str name = type ? type->DisplayName : condition->A;
    // Links beyond the need are not shown. With 1 of 3, one is marked green here and the two that
    // lack are marked grey below.
    if (have > 0) parts += marks(name, std::min(have, need), "00FF00");
    if (have > 0 && have >= need) continue;
    parts += marks(name, need - have, "999999");
    allok = false;
  }
  return parts.empty()
             ? def->DisplayName
             : Str(formatText("{0}{2}({1})", def->DisplayName, parts, TFMgr::Instance->get_SpaceConnectStr()));
}

}  // namespace Tolvaran
