// Formations in the handbook: the ancient ones, and the slot suits.
#include "defs/stand_ins.h"
#include "practice/formations/zhen_mgr.h"
#include "story/enums/ill_hand_kind.h"
#include "story/enums/ill_hand_label.h"
#include "story/enums/ill_hand_type.h"
#include "story/handbook/all_illustrated_hand_mgr.h"

namespace Tolvaran {

void AllIllustratedHandMgr::AddSlotSuitData(SlotSuitDef* def) {
  // Suits that are hidden or have no name to show would be entries the player couldn't make sense
  // of.
  if (def->Name != StandIn::Formation && def->HideInUi == 0 && !def->DisplayName.empty())
    add(IllHandType::MiaoFa, IllHandLabel::SlotSuit, IllHandKind::SlotSuit, def->Name, def->DisplayName, def);
}

void AllIllustratedHandMgr::AddZhen(ZhenSuitDef* def) {
  if (def->Name != StandIn::Formation)
    add(IllHandType::MiaoFa, IllHandLabel::ShangGuZhen, IllHandKind::Zhen, def->Name, def->DisplayName, def);
}

// Lights whatever the given formation completes: first ancient formations, then the slot suits of
// its first node.
void AllIllustratedHandMgr::SetLighten_Zhen(Zhen* zhen) {
  if (!zhen) return;
  ZhenMgr& mgr = *ZhenMgr::Instance;
  if (zhen->shape->nSystem >= 1)
    for (auto& [name, members] : zhen->dicSuitInfo)
      if (ZhenSuitDef* suit = mgr.GetSuitDef(name); suit && members->vInfo.Count() >= suit->NodeName.Count())
        SetLighten(IllHandType::MiaoFa, IllHandLabel::ShangGuZhen, name, 1);

  // The shape must have at least one node. A node without a definition simply has no slot suits.
  ZhenNodeDef* main = zhen->shape->nodes[0]->get_def();
  for (auto& name : main ? main->SlotSuits : List<Str>()) {
    // Starts afresh for each suit, or a complete one would light those after it. The call below is
    // made just for this answer.
    bool complete = false;
    if (SlotSuitDef* suit = mgr.GetSlotSuitDef(name))
      mgr.GetSlotSuitSimpleLinkInfoWithName(suit, zhen->shape, complete);
    if (complete) SetLighten(IllHandType::MiaoFa, IllHandLabel::SlotSuit, name, 1);
  }
}

}  // namespace Tolvaran
