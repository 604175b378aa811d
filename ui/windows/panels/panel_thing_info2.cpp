/*
 * Fills the small target panel and keeps it current. Show stores the target and runs a first
 * update at once; an update closes the panel when the target has gone, and otherwise refreshes the
 * facts, the odds and the action buttons, in that order. The steps share _thing, which Hide
 * clears, so they must be reached through OnUpdate, where it has been checked.
 */
#include "ui/windows/panels/panel_thing_info2.h"

#include "defs/enums/fengshui_rank.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/thing_def.h"
#include "map/areas/area_base.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "ui/actions/odds.h"
#include "ui/bindings/UI_Com_Fengshui.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/windows/npc/wnd_npc_info.h"
#include "ui/windows/panels/thing_panel.h"
#include "ui/windows/panels/wnd_tip_pop_panel.h"

namespace Tolvaran {

using namespace ThingPanel;

Panel_ThingInfo2::Panel_ThingInfo2(UI_ThingInfo2* info2) : Panel(info2) {
  info2->set_visible(false);
  info2->storyButton()->onClick().add([this] { openTab("Info", _thing); });
  info2->detailsButton()->onClick().add([this] {
    auto tip = Wnd_TipPopPanel::get_Instance();
    if (tip->get_isShowing()) return tip->Hide();
    tip->ShowOrUpdate({_thing});
    // Sits on top of the panel but stays on the screen: with the panel at 300 and a tip 340 high
    // the difference is -40, so 0 is used.
    tip->set_y(std::max(0.f, Panel->get_y() - tip->get_height()));
  });
}

void Panel_ThingInfo2::Show(Thing* thing, AreaBase* area, bool showcmd) {
  _thing = thing;
  _area = area;
  Panel->set_visible(true);
  Panel->m_cmdbnts->set_visible(showcmd);
  OnUpdate();
}

void Panel_ThingInfo2::Hide() {
  Panel->set_visible(false);
  _thing = nullptr;
  _area = nullptr;
}

void Panel_ThingInfo2::OnUpdate() {
  if (!Panel->get_visible()) return;
  // Hide clears _thing, so the update has to end here: UpdateInfo would read it next. _thing is
  // tested first because the other two tests read it.
  if (!_thing || !_thing->IsValid || !_thing->AtG) return Hide();
  UpdateInfo();
  showOdds();
  UpdateThingCMD();
}

// Everybody is weighed for them: ten times a second will do.
void Panel_ThingInfo2::showOdds() {
  // A new target doesn't wait out the tenth of a second, or the odds of the previous one would
  // stay beside its name.
  if (weighed_ != _thing) weighing_.hurry();
  if (!weighing_.due()) return;
  weighed_ = _thing;
  const Str odds = as<Npc>(_thing) ? Actions::whoCanFight(as<Npc>(_thing)) : Str();
  Panel->m_odds->set_text(odds);
  Panel->m_odds->set_visible(!odds.empty());
}

void Panel_ThingInfo2::UpdateInfo() {
  constexpr int LingBar = 2, QiBar = 5;
  auto& info = *Panel;
  auto npc = as<Npc>(_thing);
  auto building = as<BuildingThing>(_thing);
  bool ordinary = npc && !npc->get_IsPart() && npc->get_RaceType() != g_emNpcRaceType::Boss;
  bool disciple = npc && npc->get_IsDisciple();
  info.name()->set_text(_thing->GetName());
  info.m_count->set_text(npc && npc->get_IsPart() ? Str() : stateOf(_thing));
  info.m_Hp->set_value(100 * (npc ? npc->get_HealthValue() : share(_thing->Hp, _thing->get_MaxHp())));
  info.m_Nei->set_selectedIndex(disciple);
  info.elementMark()->set_visible(!npc);
  info.elementMark()->m_Fouls->set_selectedIndex(int(_thing->get_ElementKind()));
  info.detailsButton()->set_visible(!npc);
  info.detailsButton()->m_Status->set_selectedIndex(Wnd_TipPopPanel::shown() != nullptr);
  info.storyButton()->set_visible(ordinary);
  auto sheet = Wnd_NpcInfo::showing ? Wnd_NpcInfo::get_Instance() : nullptr;
  info.storyButton()->m_IsSelect->set_selectedIndex(sheet && (sheet->npc == _thing || sheet->thing == _thing));
  info.m_lvl->set_visible(disciple && ordinary);
  info.m_buffs->set_visible(npc);
  info.m_fabaoLingList->set_visible(npc);
  if (building)
    showFengshui(info.m_fengshui, building->get_FengShui());
  else
    info.m_fengshui->set_visible(false);
  // From here on the panel is filled for people, then for disciples. What doesn't apply must be
  // hidden or switched above, since after a return the last target's contents are still there.
  if (!npc) return;
  UpdateBuff(info.m_buffs, npc, 0, /*mutations=*/false);
  showTreasureLing(info.m_fabaoLingList, npc);
  if (!disciple) return;
  showStage(info.m_lvl, npc);
  bool body = npc->get_GongKind() == g_emGongKind::Body;
  info.m_Ling->m_mode->set_selectedIndex(body ? QiBar : LingBar);
  showBar(info.m_Ling, body ? npc->get_ZhenQi() : npc->get_LingV(), body ? npc->get_MaxZhenQi() : npc->get_MaxLing(),
          {});
}

}  // namespace Tolvaran

#include "ui/windows/panels/panel_thing_info2.inc"
