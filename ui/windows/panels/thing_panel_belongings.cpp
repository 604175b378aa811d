// Treasures with their ling, and what an attacker of another sect carries.
#include "defs/enums/enemy_type.h"
#include "defs/enums/equip_type.h"
#include "game/stage/stage.h"
#include "npc/npc_equip_data.h"
#include "things/item_thing.h"
#include "things/things_bag.h"
#include "ui/bindings/UI_Bnt_EquipItem.h"
#include "ui/bindings/UI_FabaoSlider.h"
#include "ui/framework/show_window.h"
#include "ui/windows/npc/panel_equpt.h"
#include "ui/windows/panels/thing_panel.h"
#include "ui/windows/panels/wnd_tip_pop_panel.h"

namespace Tolvaran::ThingPanel {
namespace {

Str iconOf(ItemThing* item) { return item ? formatText("thingid://{0}", item->ID) : ""; }

// One place of the treasure list. A place without a treasure still counts, because whether a later
// one is locked depends on its position.
struct Slot {
  ItemThing* fabao;  // may be empty
  bool locked;
};

// Lists the places in the order they are shown. A spirit beast has no limit, so open stays at
// INT32_MAX and none of its places is locked. Anybody who is neither beast, elite enemy nor
// disciple gets an empty list, which clears the row in the callers.
std::vector<Slot> slotsOf(Npc* npc) {
  List<Ref<ItemThing>> items;
  int open = INT32_MAX;
  if (npc->get_IsLingShou()) {
    items = npc->Bag->AllLingShouFabaoItem();
  } else if (npc->get_IsEliteEnemy()) {
    // The bag is taken whole, other goods included. These become empty places but still use up the
    // number open: with two open and a bag of pill, treasure, treasure, the second treasure is
    // locked.
    items = npc->Bag->m_lisItems;
    open = npc->Equip->AtkFabaoCount;
  } else if (npc->get_IsDisciple()) {
    for (auto type : GameDefine::get_AtkFabaoEquipTypes()) items.Add(npc->GetEquip(type));
    open = int(npc->GetProperty(Npc::NpcFightFabaoNum));
  }
  std::vector<Slot> slots;
  // The size before the push is the position of the item at hand, so with three open the positions
  // 0 to 2 are free and 3 is the first locked one.
  for (auto& item : items)
    slots.push_back({item && item->get_IsFaBao() ? item.get() : nullptr, int(slots.size()) >= open});
  return slots;
}

void showLing(UI::ProgressBar* bar, ItemThing* fabao) {
  float ling = fabao->get_LingV(), most = fabao->get_MaxLing();
  showBar(
      bar, ling, most,
      tr("{2}\n灵气值：{0:N0}/{1:N0}\n法宝在空闲时，或灵气耗完后会从角色身上吸取灵气。", ling, most, fabao->GetName()));
}

void showSlot(UI_Bnt_EquipItem* slot, ItemThing* fabao, bool locked) {
  // An empty place is hidden rather than left out, so the entries keep matching the positions of
  // slotsOf. A locked treasure stays visible, but without its icon.
  slot->set_visible(fabao);
  slot->m_loading->set_visible(false);
  slot->set_icon(locked ? Str() : iconOf(fabao));
  slot->m_ShowFabao->set_selectedIndex(fabao && !locked);
  slot->m_Lock->set_selectedIndex(locked);
  // Entries are used again at the next refresh, so the old tooltip has to go before the return
  // below for empty and locked places.
  slot->set_tooltip({});
  slot->onClick().set([item = Ref(fabao), locked] {
    if (item) showWindow<Wnd_TipPopPanel>(item);
    if (locked) Stage::Get().ShowTip(tr("尚未解锁!"));
  });
  if (!fabao || locked) return;
  showLing(slot->lingGauge(), fabao);
  slot->set_tooltip(slot->lingGauge()->get_tooltip());
}

// Asks before an item is dropped; those who may not drop anything never see the question.
void askToDrop(Npc* npc, g_emEquipType cell) {
  if (!npc->get_IsRealPlayerThing() || inFight(npc) || npc->IsGod || npc->get_IsRent()) return;
  Stage::Get().Ask(tr("丢下这个物品吗？"), tr("装备"), [who = Ref(npc), cell](bool yes) {
    // The answer comes later, when the NPC may be gone, hence the second check. The tip panel
    // closes whichever answer is given.
    if (yes && who->IsValid) who->Equip->UnEquipItem(cell, true);
    Wnd_TipPopPanel::get_Instance()->Hide();
  });
}

}  // namespace

// Gives bars to real treasures only, locked ones among them, so a bar's position need not be that
// of its slot.
void showTreasureLing(UI::ListView* bars, Npc* npc) {
  int count = 0;
  for (auto slot : slotsOf(npc))
    if (slot.fabao) showLing(nextEntry<UI_FabaoSlider>(bars, count), slot.fabao);
  dropEntriesFrom(bars, count);
}

void showTreasures(Info& info, Npc* npc) {
  int count = 0;
  for (auto slot : slotsOf(npc))
    showSlot(nextEntry<UI_Bnt_EquipItem>(info.m_fabaoLingList_Equip, count), slot.fabao, slot.locked);
  dropEntriesFrom(info.m_fabaoLingList_Equip, count);
  showTreasureLing(info.m_fabaoLingList, npc);
}

void UpdateAttackerNpcPack(Info& info, Npc* npc) {
  int count = 0;
  // The kind of enemy is tested in the loop's condition: for anybody else no cell is counted, and
  // the call after the loop empties the row.
  for (int type = int(g_emEquipType::Cell1);
       npc->EnemyType == g_emEnemyType::PlayerAttacker && type <= int(g_emEquipType::Cell6); ++type) {
    auto cell = nextEntry<UI_Bnt_EquipItem>(info.m_bagcell, count);
    auto item = npc->Equip->GetEquipReal(g_emEquipType(type));
    // An ordinary weapon is shown as an empty cell.
    if (item && npc->Equip->IsNormalWeapon(item)) item = nullptr;
    cell->set_icon(iconOf(item));
    Panel_Equpt::SetLoading(cell, item);
    cell->set_enabled(!item || !item->IsLockInBag);
    // The click and the tip of the former item are taken off before the empty cell is skipped;
    // otherwise it would still answer for an item that is no longer there.
    cell->onClick().clear();
    Wnd_TipPopPanel::RemoveBind(cell);
    if (!item) continue;
    Wnd_TipPopPanel::AddBind(cell, item, npc, true);
    cell->onClick().set([who = Ref(npc), type] { askToDrop(who, g_emEquipType(type)); });
  }
  dropEntriesFrom(info.m_bagcell, count);
}

}  // namespace Tolvaran::ThingPanel
