// The sheet about the item in a slot.
#include "defs/enums/equip_type.h"
#include "npc/npc_equip_data.h"
#include "things/item_thing.h"
#include "ui/bindings/UI_ButtonMove.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/bindings/UI_TipContextScroll2.h"
#include "ui/bindings/UI_chooseButton.h"
#include "ui/windows/npc/panel_equpt.h"
#include "ui/windows/npc/wnd_npc_info.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

// Wired once. The handlers read the stored actions when clicked, so they serve whichever slot was
// shown last.
void Wnd_NpcInfo::setUpEquptTips() {
  UIInfo->itemText()->m_title->set_color(Color32(243, 232, 205));
  UIInfo->dropButton()->onClick().add([this] {
    // Without an action the sheet simply closes; an action that answers false keeps it open.
    if (!_lck || _lck(_context)) HideEquptTips();
  });
  UIInfo->useButton()->onClick().add([this] {
    if (_rck) _rck(_context);
  });
  for (bool on : {true, false})
    (on ? UIInfo->talismanOn() : UIInfo->talismanOff())->onClick().add([this, on] {
      // Clicking the side that already holds changes nothing in the talisman, but the buttons must
      // still be set back to its real state.
      if (on != npc->Equip->CheackFuThingActive(Panel_Equpt::slotOf(_context))) FuClick();
      showFuState();
    });
}

void Wnd_NpcInfo::ShowEquptTips(ItemThing* item, Component* context, const Str& tipdesc, const SlotAction& lck,
                                const SlotAction& rck, const Action<Component*>& activefu) {
  auto& ui = *UIInfo;
  // Stored first, because showFuState below works out the slot from _context.
  _lck = lck, _rck = rck, _activefu = activefu, _context = context;
  ui.itemPage()->set_visible(true);
  ui.itemName()->set_text(item->GetName());
  ui.itemText()->set_text(onDark(tipdesc));
  ui.dropButton()->set_enabled(lck && npc->get_IsPlayerThing());
  // The hint is given only for one's own people whose item can't be put down now.
  ui.dropButton()->set_tooltip(lck || !npc->get_IsPlayerThing() ? Str() : tr("人在外面，回来才能放下"));
  ui.useButton()->set_enabled(rck && npc->get_IsPlayerThing());
  auto slot = Panel_Equpt::slotOf(context);
  // Relies on Fu1 to Fu6 standing together in the enum. It must come before showFuState, which
  // takes a hidden switch as inactive.
  ui.talismanSwitch()->set_visible(slot >= g_emEquipType::Fu1 && slot <= g_emEquipType::Fu6);
  showFuState();
  ui.m_clothes->set_icon(context->get_icon());
  ui.m_clothes->m_ShowElement->set_selectedIndex(1);
  ui.m_clothes->m_element->m_Fouls->set_selectedIndex(int(item->get_ElementKind()));
  Panel_Equpt::SetLoading(ui.m_clothes, item);
}

// Also frees the slot's mark in the panel, so that no slot looks chosen without its sheet.
void Wnd_NpcInfo::HideEquptTips() {
  UIInfo->itemPage()->set_visible(false);
  EquptPanel->SelectBtn(nullptr);
}

// The limit is checked before the action, and a refusal explains itself in a tip.
void Wnd_NpcInfo::FuClick() {
  if (!npc->Equip->CheckFuActiveMax(Panel_Equpt::slotOf(_context)))
    Prompt::tip(EquptPanel->tooManyTalismans());
  else if (_activefu)
    _activefu(_context);
}

// Sets both buttons from one answer, so exactly one of them is pressed.
void Wnd_NpcInfo::showFuState() {
  bool active =
      UIInfo->talismanSwitch()->get_visible() && npc->Equip->CheackFuThingActive(Panel_Equpt::slotOf(_context));
  UIInfo->talismanOn()->set_selected(active);
  UIInfo->talismanOff()->set_selected(!active);
}

}  // namespace Tolvaran
