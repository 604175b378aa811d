/*
 * Lists the active party members and gives the chosen bag item to the one whose button is clicked.
 * DoShow stores the item with its bag index, and OnUpdate rebuilds the list each time and closes
 * the window once the bag no longer holds the item. A click goes to UseItem, which hands equipment
 * to equip and everything else to consume. Both ways delete from the bag by BagIdx, so that index
 * must still belong to UseThing when the click arrives.
 */
#include "ui/windows/adventure/wnd_rpg_select_npc.h"

#include "defs/enums/item_kind.h"
#include "defs/thing_def.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc_equip_data.h"
#include "things/item_thing.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/bindings/UI_RPGSelectNpcItem.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/windows/adventure/vitals.h"
#include "ui/windows/adventure/wnd_rpg_map_bags.h"
#include "ui/windows/npc/wnd_npc_info.h"
#include "ui/windows/panels/thing_panel.h"
#include "ui/windows/prompt.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

using Row = UI::InGame::UI_RPGSelectNpcItem;

void Wnd_RPGSelectNpc::OnInit() {
  SingletonWindowEx::OnInit();
  clickback = true;
  set_closeButton(UIInfo->m_frame->closeButton());
  UIInfo->people()->itemRenderer = [this](int index, Element* entry) { render(index, entry); };
  center();
}

// Esoterica are ruled out first, so they go to consume and are learnt, whatever their kind says.
bool Wnd_RPGSelectNpc::isEquipment(ItemThing* item) {
  return !item->get_IsEsoterica() && (item->def->Item->Kind == g_emItemKind::Equipment || item->get_IsFaBao());
}

void Wnd_RPGSelectNpc::DoShow(ItemThing* thing, int bagidx) {
  UseThing = thing;
  BagIdx = bagidx;
  ShowOrUpdate();
  // Another item can be chosen in the bag beside it.
  constexpr float Apart = 24;  // for the bag's own button to close it
  // Centres bag and window as a pair. With a root 1920 wide, a bag of 600 and this window of 400,
  // both is 1024, so the bag goes to 448 and this window to 1072.
  auto bag = Wnd_RPGMapBags::shown();
  if (!bag) return;
  const float both = bag->get_width() + Apart + get_width();
  bag->set_x(std::trunc((Root::instance()->get_width() - both) / 2));
  set_x(bag->get_x() + both - get_width());
}

void Wnd_RPGSelectNpc::OnHide() {
  SingletonWindowEx::OnHide();
  // DoShow pushed the bag aside; alone again, it returns to the middle.
  if (auto bag = Wnd_RPGMapBags::shown()) bag->center();
}

void Wnd_RPGSelectNpc::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  if (!UseThing || !RPGMapMgr::Instance->bags.Contains(UseThing)) return Hide();
  UIInfo->itemText()->set_text(formatText("{0}*{1}", UseThing->GetName(), UseThing->Count));
  // A copy, so that the indices given to render keep matching this list when the map's own list
  // changes.
  party_ = World::Instance->map->Things->GetPlayerActiveNpcs().copy();
  UIInfo->people()->set_numItems(party_.Count());
}

void Wnd_RPGSelectNpc::render(int index, Element* entry) {
  constexpr int LingBar = 2, QiBar = 5;
  auto& row = *as<Row>(entry);
  Ref<Npc> member = party_[index];
  UI::InGame::UI_NpcRolepaint* portrait = row.portrait();
  UI::TextField &name = *row.personName(), &healthText = *row.healthText(), &energyText = *row.energyText();
  // faces_ runs parallel to the rows and grows by one entry when the next index is first drawn,
  // which relies on the rows being drawn in ascending order.
  if (index == faces_.Count()) faces_.Add(nullptr);
  auto& face = faces_[index];
  const bool isNew = !face || face->get_Loader() != portrait;
  if (isNew) face = new NpcRolepaintUI(portrait);
  // The row's data still names the member drawn last, so the comparison must come before set_data.
  // It spares a SetNpc on every update.
  if (isNew || row.get_data().toObject() != member.get()) face->SetNpc(member);
  row.set_data(member.get());
  // render runs again for the same row on each update; set replaces the handler where add would
  // pile them up.
  portrait->onClick().set([member] { Wnd_NpcInfo::get_Instance()->SetNpcSelect(member); });
  row.m_get->onClick().set([this, member, entry] { UseItem(member, entry); });
  name.set_text(member->GetName());
  row.m_Hp->set_value(member->get_HealthValue() * 100);
  healthText.set_text(formatText("{0}/100", member->get_HealthValue() * 100));
  auto energy = Energy::of(member);
  row.m_Ling->set_visible(member->get_IsDisciple());
  row.m_Ling->m_mode->set_selectedIndex(energy.ofBody ? QiBar : LingBar);
  row.m_Ling->set_value(energy.share() * 100);
  energyText.set_text(member->get_IsDisciple() ? Str(formatText("{0}/{1}", energy.now, energy.most)) : Str(""));
  ThingPanel::UpdateBuff(row.m_buffs, member, 0, /*mutations=*/false);
}

void Wnd_RPGSelectNpc::UseItem(Npc* member, Element* entry) {
  // Holds the item through its use, as its count and validity are read afterwards.
  Ref<ItemThing> item = UseThing;
  if (isEquipment(item)) return equip(member);
  Str name = item->GetName();
  if (Str refusal = consume(member); !refusal.empty()) return Prompt::tell(refusal);
  auto& row = *as<Row>(entry);
  row.usedText()->set_text(formatText("{0} -1", name));
  row.m_useitem->play([used = row.usedText()] { used->set_text(""); });
  // Only a used-up or invalid item leaves the bag. With at least one left, the window stays open
  // for the next use.
  if (item->Count < 1 || !item->IsValid) {
    Hide();
    RPGMapMgr::Instance->DeleBagThing(BagIdx, false, /*Destroy=*/true);
  }
  Wnd_RPGMapBags::get_Instance()->Uplist();
}

// A member who is no disciple is refused an esoterica before his practice is asked for anything.
Str Wnd_RPGSelectNpc::consume(Npc* member) {
  Str who = member->GetName(), what = UseThing->GetName();
  if (UseThing->get_IsEsoterica()) {
    Str reason = member->get_IsDisciple()
                     ? member->get_Practice()->GetCheckCanLearnEsotericString(UseThing->EsotericaID, nullptr, false)
                     : tr("该弟子还未能成为内门弟子");
    if (!reason.empty())
      return formatText("{1}{3}{0}\n{2}", tr("无法学习"), who, reason, TFMgr::Instance->get_SpaceConnectStr());
    member->get_Practice()->LearnEsoterica(UseThing);
    return {};
  }
  if (!UseThing->CheckCanUse(member)) return tr("{0}无法使用{1}", who, what);
  return UseThing->UseItem(member) ? Str() : tr("{0}尝试使用了{1}，没有效果，便放回了背包", who, what);
}

// What was worn before takes the item's place in the bag. A refused item stays there.
void Wnd_RPGSelectNpc::equip(Npc* member) {
  // The old item has to come off before the new one can be tried. If the new one is refused, the
  // old one is put back on and the bag is left as it was.
  auto& adventure = *RPGMapMgr::Instance;
  Ref<ItemThing> item = UseThing;
  auto slot = g_emEquipType(member->CheckEquipCell(item, false));
  // Slot 0 means that the item fits nowhere; the slots for which IsAtkFabaoType holds also ask for
  // the rank of Disciple.
  bool fits = int(slot) && (!GameDefine::IsAtkFabaoType(slot) || member->Rank == g_emNpcRank::Disciple);
  Ref<ItemThing> old = fits ? member->Equip->UnEquipItem(slot, true, 0) : nullptr;
  if (old) old = old->GetRPGSourceItem(member);
  bool worn = fits && member->EquipItem(item, slot);
  // Not destroyed, unlike a used-up item in UseItem, because the member now wears this very
  // object.
  if (worn) adventure.DeleBagThing(BagIdx, false, /*Destroy=*/false);
  if (old && worn) adventure.KeepThing(old);
  if (old && !worn) member->EquipItem(old, slot);
  if (!worn) return Prompt::tell(tr("{0}无法使用{1}", member->GetName(), item->GetName()));
  Hide();
  Wnd_RPGMapBags::get_Instance()->InUsed = -1;
  Wnd_RPGMapBags::get_Instance()->Uplist();
}

}  // namespace Tolvaran

#include "ui/windows/adventure/wnd_rpg_select_npc.inc"
