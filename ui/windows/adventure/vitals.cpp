/*
 * Reads a person's energy by their kind of cultivation, words the tooltip for health and energy,
 * and tells when a key pressed for the adventure is let go. The key check keeps state between
 * calls, so it has to be asked regularly to notice the press.
 */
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
    // Other kinds have a most of zero, for which share gives 0.
    default: return {};
  }
}

Energy Energy::ofEnemy(Npc* npc) {
  return npc->get_GongKind() == g_emGongKind::Soul ? Energy{npc->get_LingV(), npc->get_MaxLing()} : of(npc);
}

Str vitalsTip(Npc* npc, const Str& healthCaption, bool withEnergy) {
  auto line = [](const Str& what, float now, float most) { return tr("{0}：{1}/{2}", what, int(now), int(most)); };
  // The health value is a share: 0.5 of 200 reads 100/200. Fractions are cut off, not rounded.
  Str tip = line(healthCaption, npc->get_HealthValue() * npc->get_MaxHp(), npc->get_MaxHp());
  if (auto energy = Energy::of(npc); withEnergy && npc->get_GongKind() != g_emGongKind::Soul)
    tip += "\n" + line(tr(energy.ofBody ? "真炁" : "灵气"), energy.now, energy.most);
  return tip + "\n\n" + tr("点击打开角色健康面板");
}

// A key that went down for a window, such as a digit that answered a story, does nothing here when it is let go.
bool keyReleased(const Str& binding) {
  // Shared by all callers. A release is reported once, to whoever asks first, as the answer
  // removes the binding.
  static std::set<std::string> held;
  if (!UILogicMode_RPG::takesKeys()) return held.erase(binding.str()), false;
  if (InputMgr::Instance->GetInputKeyDown(binding)) held.insert(binding.str());
  return InputMgr::Instance->GetInputKeyUp(binding) && held.erase(binding.str()) > 0;
}

}  // namespace Tolvaran
