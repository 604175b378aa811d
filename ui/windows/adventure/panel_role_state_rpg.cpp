/*
 * Shows one person on a card and opens that person's window when the portrait, the name or a bar
 * is clicked. UpdateData chooses the person and sets what depends on the choice, while OnUpdate
 * only refreshes the two bars. The click and tooltip handlers are set once and read npc_ when they
 * run, so they follow whoever was put on the card last.
 */
#include "ui/windows/adventure/panel_role_state_rpg.h"

#include "npc/npc.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_NameLable2.h"
#include "ui/bindings/UI_NormalSlider.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/framework/show_window.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/windows/adventure/vitals.h"
#include "ui/windows/npc/wnd_npc_info.h"
#include "ui/windows/panels/texts.h"

namespace Tolvaran {

Panel_RoleState_RPG::Panel_RoleState_RPG(UI::InGame::UI_Panel_RoleState_RPG* panel, const Action<>& takeTheLead)
    : panel_(panel), portrait_(new NpcRolepaintUI(panel->m_RolePaint)) {
  panel->m_RolePaint->onClick().set([this] { SelectNpc(Properties); });
  panel->m_RolePaint->set_tooltip(tr("点击打开角色属性面板"));
  panel->m_Name->onClick().set([this] { SelectNpc(Properties); });
  panel->m_Switch->onClick().set([takeTheLead] {
    if (takeTheLead) takeTheLead();
  });
  panel->m_Switch->set_tooltip(tr("点击切换至该角色"));
  for (auto& bar : {panel->m_Health, panel->m_Energy}) {
    // Built when it is asked for, so the figures are current; a card without a person has an empty
    // tip.
    bar->setTooltip([this](Element*, const Value&) { return npc_ ? vitalsTip(npc_, tr("血量"), true) : Str(); });
    bar->onClick().set([this] { SelectNpc(Health); });
    bar->m_title->set_visible(false);
  }
}

void Panel_RoleState_RPG::UpdateData(OrNull<Npc> npc, bool isSimple) {
  // These are page numbers in the card's controllers, not values of the game's own enums.
  constexpr int NoCultivator = 4, LingBar = 3, QiBar = 5;
  npc_ = as<Npc>(npc);
  IsShowing = npc_;
  panel_->set_visible(IsShowing);
  portrait_->SetNpc(npc_);
  // The portrait has been told of the null by now; the rest keeps its old content on a hidden
  // card.
  if (!npc_) return;
  panel_->m_Type->set_selectedIndex(isSimple);
  const float size = isSimple ? 0.68f : 1;
  panel_->m_RolePaint->setScale(size, size);
  panel_->m_GongKind->set_selectedIndex(npc_->get_IsDisciple() ? int(npc_->get_GongKind()) : NoCultivator);
  panel_->m_Energy->m_Mode->set_selectedIndex(Energy::of(npc_).ofBody ? QiBar : LingBar);
  panel_->m_Name->set_title(npc_->GetName());
  // Fills the bars at once, so the new person isn't seen with the values of the one before.
  OnUpdate(0);
}

void Panel_RoleState_RPG::OnUpdate(float) {
  // The person can become invalid after UpdateData; the bars then stay as they were.
  if (!npc_ || !npc_->IsValid || !npc_->FightBody) return;
  panel_->m_Health->set_value(npc_->get_HealthValue() * 100);
  panel_->m_Energy->set_value(Energy::of(npc_).share() * 100);
}

void Panel_RoleState_RPG::SelectNpc(int page) {
  // People who don't belong to the player get no window, though their card reacts to the mouse
  // like any other.
  if (npc_ && npc_->IsValid && npc_->get_IsPlayerThing()) showWindow<Wnd_NpcInfo>(npc_.get(), page);
}

}  // namespace Tolvaran

#include "ui/windows/adventure/panel_role_state_rpg.inc"
