// Treasures with their ling, and what an attacker of another sect carries.
#include "game/stage/stage.h"
#include "npc/npc_equip_data.h"
#include "things/item_thing.h"
#include "things/things_bag.h"
#include "ui/bindings/UI_Bnt_EquipItem.h"
#include "ui/bindings/UI_FabaoSlider.h"
#include "ui/windows/panels/thing_panel.h"
#include "ui/windows/panels/wnd_tip_pop_panel.h"

namespace Tolvaran::ThingPanel {
namespace {

Str iconOf(ItemThing* item) { return item ? formatText("thingid://{0}", item->ID) : ""; }

void showSlot(Info& info, int& slots, int& bars, ItemThing* fabao, bool locked) {
  if (fabao && !fabao->get_IsFaBao()) fabao = nullptr;
  auto slot = nextEntry<UI_Bnt_EquipItem>(info.m_fabaoLingList_Equip, slots);
  slot->set_visible(fabao || !locked);
  slot->set_icon(iconOf(fabao));
  slot->set_greyed(locked);
  slot->m_ShowFabao->set_selectedIndex(fabao && !locked);
  slot->m_Lock->set_selectedIndex(locked);
  slot->set_tooltip({});
  slot->onClick().set([item = Ref(fabao), locked] {
    if (item) Wnd_TipPopPanel::get_Instance()->ShowOrUpdate({item});
    if (locked) Stage::Get().ShowTip(tr("尚未解锁!"));
  });
  if (!fabao) return;
  float ling = fabao->get_LingV(), most = fabao->get_MaxLing();
  Str tip =
      tr("{2}\n灵气值：{0:N0}/{1:N0}\n法宝在空闲时，或灵气耗完后会从角色身上吸取灵气。", ling, most, fabao->GetName());
  slot->set_tooltip(tip);
  showBar(slot->m_n29, ling, most, tip);
  showBar(nextEntry<UI_FabaoSlider>(info.m_fabaoLingList, bars), ling, most, tip);
}

void askToDrop(Npc* npc, g_emEquipType cell) {
  if (!npc->get_IsRealPlayerThing() || inFight(npc) || npc->IsGod || npc->get_IsRent()) return;
  Stage::Get().Ask(tr("丢下这个物品吗？"), tr("装备"), [who = Ref(npc), cell](bool yes) {
    if (yes && who->IsValid) who->Equip->UnEquipItem(cell, true);
    Wnd_TipPopPanel::get_Instance()->Hide();
  });
}

}  // namespace

void showTreasures(Info& info, Npc* npc) {
  int slots = 0, bars = 0;
  if (npc->get_IsLingShou()) {
    for (auto& item : npc->Bag->AllLingShouFabaoItem()) showSlot(info, slots, bars, item, false);
  } else if (npc->get_IsEliteEnemy()) {
    for (auto& item : npc->Bag->m_lisItems) showSlot(info, slots, bars, item, slots >= npc->Equip->AtkFabaoCount);
  } else if (npc->get_IsDisciple()) {
    int open = int(npc->GetProperty(Npc::NpcFightFabaoNum));
    for (auto type : GameDefine::get_AtkFabaoEquipTypes())
      showSlot(info, slots, bars, npc->GetEquip(type), slots >= open);
  }
  dropEntriesFrom(info.m_fabaoLingList_Equip, slots);
  dropEntriesFrom(info.m_fabaoLingList, bars);
}

void UpdateAttackerNpcPack(Info& info, Npc* npc) {
  int count = 0;
  for (int type = int(g_emEquipType::Cell1);
       npc->EnemyType == g_emEnemyType::PlayerAttacker && type <= int(g_emEquipType::Cell6); ++type) {
    auto cell = nextEntry<UI_Bnt_EquipItem>(info.m_bagcell, count);
    auto item = npc->Equip->GetEquipReal(g_emEquipType(type));
    if (item && npc->Equip->IsNormalWeapon(item)) item = nullptr;
    cell->set_icon(iconOf(item));
    cell->set_enabled(!item || !item->IsLockInBag);
    cell->onClick().clear();
    Wnd_TipPopPanel::RemoveBind(cell);
    if (!item) continue;
    Wnd_TipPopPanel::AddBind(cell, item, npc, true);
    cell->onClick().set([who = Ref(npc), type] { askToDrop(who, g_emEquipType(type)); });
  }
  dropEntriesFrom(info.m_bagcell, count);
}

}  // namespace Tolvaran::ThingPanel
