// Faults in the definitions of formations are named in the log; what would break the windows is taken out.
#include "core/log/log.h"
#include "practice/enums/zhen_suit_type.h"
#include "practice/formations/zhen_mgr.h"

namespace Tolvaran {

// Builds one log line from the folder, the mod if there is one, the name and the fault: folder
// Node, mod M and name N give "Settings/Zhen/Node of M, N: ...". What happens to the definition is
// up to the caller.
static void report(const char* folder, const NameDefBase& def, const Str& fault) {
  KLog::Err("Settings/Zhen/{0}{1}, {2}: {3}", folder, def.FromMod.empty() ? Str("") : " of " + def.FromMod, def.Name,
            fault);
}

static void checkProperty(const char* folder, const NameDefBase& def, const Str& property) {
  if (!ZhenMgr::s_mapSlotProperty.ContainsKey(property)) report(folder, def, "there is no property " + property);
}

static void checkEffects(const char* folder, const NameDefBase& def, const ZhenMgr::SuitEffects& effects) {
  for (auto& effect : effects)
    if (effect->SuitType == g_emZhenSuitType::AddZhenProperty) checkProperty(folder, def, effect->TypeExtra);
}

static void checkNode(ZhenNodeDef& node) {
  // One bit for each side already held. Slots at sides 2, 2 and 7 leave 4 here: the first sets the
  // bit, the second finds it set and the third is out of range, so the last two are removed.
  int taken = 0;
  auto misplaced = [&](ZhenSlot* slot) {
    // The range is tested first, as a shift by a negative or too large number is undefined.
    // get_SlotSignature later uses Pos as an index, so no such slot may stay.
    if (slot->Pos < 0 || slot->Pos >= GameDefine::ZHEN_SLOT_MAX_COUNT || taken >> slot->Pos & 1) {
      report("Node", node, "no free side " + Str(std::to_string(slot->Pos)) + " for the slot " + slot->SlotName);
      return true;
    }
    taken |= 1 << slot->Pos;
    if (!ZhenMgr::s_mapZhenSlot.ContainsKey(slot->SlotName)) report("Node", node, "there is no slot " + slot->SlotName);
    return false;
  };
  if (node.Slots) node.Slots.RemoveAll(misplaced);
  for (auto& suit : node.Suit)
    if (!suit->SuitName.empty() && !ZhenMgr::s_mapZhenSuit.ContainsKey(suit->SuitName))
      report("Node", node, "there is no suit " + suit->SuitName);
  for (auto& name : node.SlotSuits)
    if (!ZhenMgr::s_mapSlotSuit.ContainsKey(name)) report("Node", node, "there is no slot suit " + name);
}

// Needs the maps that LoadSetting fills, and must run before a node's get_SlotPos, which keeps its
// first answer and would go on showing removed slots.
void ZhenMgr::CheckSetting() {
  for (auto& [name, node] : s_mapZhenNode) checkNode(*node);
  for (auto& [name, suit] : s_mapZhenSuit) checkEffects("Suit", *suit, suit->SuitEffect);
  for (auto& [name, suit] : s_mapSlotSuit) checkEffects("SlotSuit", *suit, suit->SuitEffect);
  for (auto& [name, slot] : s_mapZhenSlot)
    for (auto& effects : {slot->Effect, slot->CoreEffect})
      for (auto& effect : effects) checkProperty("Slot", *slot, effect->Type);
}

}  // namespace Tolvaran
