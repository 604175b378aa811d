/*
 * Shows the party's shared bag as a fixed number of slots and passes clicks on to using or
 * dropping an item. Uplist redraws the slots through render, after each bag event and whenever the
 * marked slot changes. InUsed marks the slot whose item waits for a person, and it is cleared on
 * opening or once that slot is empty.
 */
#include "ui/windows/adventure/wnd_rpg_map_bags.h"

#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/kinds_of_game.h"
#include "things/item_thing.h"
#include "ui/bindings/UI_SelectStuffPopupMenu_item.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/windows/adventure/wnd_rpg_select_npc.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/panels/wnd_tip_pop_panel.h"
#include "ui/windows/prompt.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

// The bag can be shorter than the number of slots drawn, so a slot past its end counts as empty.
// The adventure must exist, as Instance isn't checked here.
static ItemThing* itemIn(int slot) {
  auto& bag = RPGMapMgr::Instance->bags;
  return slot < bag.Count() ? bag[slot].get() : nullptr;
}

void Wnd_RPGMapBags::OnInit() {
  SingletonWindowEx::OnInit();
  clickback = true;
  set_closeButton(UIInfo->m_frame->closeButton());
  UIInfo->slots()->itemRenderer = [this](int index, Element* entry) { render(index, entry); };
  events_.add(g_emEvent::RPGBagsItemChange, [this](Thing*, const List<Value>&) { Uplist(); });
  center();
}

void Wnd_RPGMapBags::OnShowUpdate(const Objects&) {
  if (!inAdventure()) return Hide();
  // Reset before Uplist, because render reads it.
  InUsed = -1;
  events_.start();
  Uplist();
}

void Wnd_RPGMapBags::OnHide() {
  events_.stop();
  if (auto choice = Wnd_RPGSelectNpc::shown()) choice->Hide();
  center();  // it stood aside for the choice
}

void Wnd_RPGMapBags::Uplist() {
  if (get_isShowing()) UIInfo->slots()->set_numItems(RPGMapMgr::BAG_COUNT);
}

void Wnd_RPGMapBags::render(int index, Element* entry) {
  auto& slot = *as<UI::InGame::UI_SelectStuffPopupMenu_item>(entry);
  ItemThing* item = itemIn(index);
  if (!item && InUsed == index) InUsed = -1;
  slot.m_select->set_selectedIndex(InUsed == index);
  slot.set_title(item ? item->GetName() : Str(""));
  slot.set_icon(item ? Str(formatText("thingid://{0}", item->ID)) : Str(""));
  slot.m_count->set_text(item ? std::to_string(item->Count) : "");
  slot.onClick().set([this, index] { DropItem(index); });
  slot.onRightClick().set([this, index] { DoUseItem(index); });
  // Entries are used again for other items, so the old tip goes first, and an empty slot is left
  // with none.
  Wnd_TipPopPanel::RemoveBind(&slot);
  if (item) Wnd_TipPopPanel::AddBind(&slot, item);
}

void Wnd_RPGMapBags::DoUseItem(int index) {
  ItemThing* item = itemIn(index);
  if (!item) return;
  // An item is usable if it is equipment, has a use script, can be eaten or is an esoterica; for
  // anything else the click does nothing.
  if (!Wnd_RPGSelectNpc::isEquipment(item) && item->def->Item->UseLua.empty() && !item->EatAble() &&
      !item->get_IsEsoterica())
    return;
  Wnd_RPGSelectNpc::get_Instance()->DoShow(item, index);
  InUsed = index;
  Uplist();
}

void Wnd_RPGMapBags::DropItem(int index) {
  // While a person is being chosen, a left click picks another item to use instead of throwing it
  // away.
  if (Wnd_RPGSelectNpc::shown()) return DoUseItem(index);
  if (Ref item = itemIn(index))
    Prompt::confirmOnHold(tr("是否要丢弃 {0}?", item->GetName()), [item, index] {
      // The bag may have changed, or the adventure ended, before the player confirms. The item is
      // dropped only if it still lies in the same slot; if slot 3 holds something else by then,
      // nothing happens.
      if (RPGMapMgr::Instance && itemIn(index) == item)
        RPGMapMgr::Instance->DeleBagThing(index, true, /*Destroy=*/false);
    });
}

}  // namespace Tolvaran

#include "ui/windows/adventure/wnd_rpg_map_bags.inc"
