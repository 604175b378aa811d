#include "ui/windows/adventure/vitals.h"

#include "defs/enums/gong_kind.h"
#include "npc/npc.h"
#include "ui/framework/input_mgr.h"
#include "ui/logic/ui_logic_mode_rpg.h"
#include "ui/windows/panels/texts.h"

namespace Tolvaran {

Energy Energy::of(Npc* npc) {
  switch (npc->get_GongKind()) {
    case g_emGongKind::Dao:
    case g_emGongKind::God: return {npc->get_LingV(), npc->get_MaxLing()};
    case g_emGongKind::Body: return {npc->get_ZhenQi(), npc->get_MaxZhenQi(), true};
    default: return {};
  }
}

Energy Energy::ofEnemy(Npc* npc) {
  return npc->get_GongKind() == g_emGongKind::Soul ? Energy{npc->get_LingV(), npc->get_MaxLing()} : of(npc);
}

Str vitalsTip(Npc* npc, const Str& healthCaption, bool withEnergy) {
  auto line = [](const Str& what, float now, float most) { return tr("{0}：{1}/{2}", what, int(now), int(most)); };
  Str tip = line(healthCaption, npc->get_HealthValue() * npc->get_MaxHp(), npc->get_MaxHp());
  if (auto energy = Energy::of(npc); withEnergy && npc->get_GongKind() != g_emGongKind::Soul)
    tip += "\n" + line(tr(energy.ofBody ? "真炁" : "灵气"), energy.now, energy.most);
  return tip + "\n\n" + tr("点击打开角色健康面板");
}

bool keyReleased(const Str& binding) {
  return UILogicMode_RPG::takesKeys() && InputMgr::Instance->GetInputKeyUp(binding);
}

}  // namespace Tolvaran
