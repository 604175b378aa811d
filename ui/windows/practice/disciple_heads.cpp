/*
 * Fills a list with the disciples of one way and camp, each head holding its person as data, and
 * later finds, redraws and marks heads by that data alone.
 */
#include "ui/windows/practice/disciple_heads.h"

#include "npc/npc.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_Bnt_NpcHead.h"
#include "ui/windows/hud/wnd_game_main.h"

namespace Tolvaran::DiscipleHeads {

void fill(UI::ListView& list, g_emGongKind way, g_emFightCamp camp) {
  auto camps = Dict<g_emFightCamp, List<Ref<Npc>>>::make();
  ThingMgr::Instance->SearchAllNpc(camps, way);
  list.removeChildrenToPool();
  for (auto& npc : camps.get(camp))
    if (npc->get_IsDisciple()) list.addItemFromPool()->set_data(npc);
}

bool shows(const UI::ListView& list, Npc* npc) {
  for (int i = 0; i < list.get_childCount(); ++i)
    if (list.getChildAt(i)->get_data().toObject() == npc) return true;
  return false;
}

void refresh(UI::ListView& list, Npc* shown) {
  for (int i = 0; i < list.get_childCount(); ++i) {
    auto head = as<UI::InGame::UI_Bnt_NpcHead>(list.getChildAt(i));
    auto npc = as<Npc>(head->get_data().toObject());
    if (npc->IsValid) Wnd_GameMain::UpdateNpcHead(head, npc);  // somebody may have gone since the list was filled
    // This is done for those who have gone, too, so that the mark leaves a head when another
    // person is shown.
    head->m_Select->set_selectedIndex(npc == shown);
  }
}

}  // namespace Tolvaran::DiscipleHeads
