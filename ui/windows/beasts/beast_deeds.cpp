/*
 * Reads and judges what a spirit beast has done, with LingShouMgr holding the data. deedsOf()
 * gives the list whose indexes judgeDeed() takes; the other two functions turn the fondness for
 * one action into a slider and a text. Judging changes the weight of an action, so a caller has to
 * show its fondness anew afterwards.
 */
#include "ui/windows/beasts/beast_deeds.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/npc_specail_flag.h"
#include "npc/npc.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "ui/bindings/UI_FavourSlider_action.h"
#include "ui/bindings/UI_item_face.h"
#include "ui/windows/prompt.h"
#include "work/job_npc_engine.h"

namespace Tolvaran {

List<Ref<ActionHappen>> deedsOf(Npc* beast) {
  return beast && beast->get_IsLingShou() ? LingShouMgr::Instance->GetLsData(beast)->happens : nullptr;
}

void showFondness(UI::InGame::UI_FavourSlider_action* slider, Npc* beast, const Str& action) {
  LingShouMgr& beasts = *LingShouMgr::Instance;
  LsActionDef* def = beasts.GetActionDef(action);
  if (!def) return;
  slider->set_touchable(false);
  slider->set_min(float(def->MinExp));
  slider->set_max(float(def->MaxExp));
  slider->set_value(beasts.GetActionExp(beast, action));
  // Levels count from 1 and pages from 0: level 3 shows page 2, and level 0 stays on page 0.
  slider->face()->m_Kind->set_selectedIndex(std::max(beasts.GetActionLevel(beast, action) - 1, 0));
}

Str fondnessText(Npc* beast, const Str& action) {
  return LingShouMgr::Instance->GetActionExtraDesc(action, LingShouMgr::Instance->GetActionLevel(beast, action));
}

void judgeDeed(Npc* beast, int deed, bool reward) {
  constexpr int Praised = 1, Scolded = 2;
  const auto deeds = deedsOf(beast);
  // The list of anybody but a spirit beast is null and counts as empty, so this also turns them
  // away before beast is used.
  if (deed < 0 || deed >= deeds.Count()) return;
  const Str action = deeds[deed]->action;
  if (LsActionDef* def = LingShouMgr::Instance->GetActionDef(action)) {
    LingShouMgr::Instance->AddActionWeight(beast, action, float(reward ? def->CExp : -def->CExp));
    Prompt::tip(formatText(reward ? TFMgr::Get("{0}受到奖励：{1}") : TFMgr::Get("{0}受到惩罚：{1}"), beast->GetName(),
                           def->Desc));
  }
  // An action without a definition earns neither weight nor tip, but judging it still answers a
  // waiting beast.
  if (beast->JobEngine->IsInJob("JobLsDecide"))
    beast->SetSpecialFlag(g_emNpcSpecailFlag::LingShouDecide, reward ? Praised : Scolded);
}

}  // namespace Tolvaran
