// What an NPC carries: a stack in its hand, somebody in its arms, and which slot a piece of equipment goes to.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "story/enums/treasure_book_count_kind.h"
#include "things/enums/item_lable.h"
#include "things/heaps.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"

namespace Tolvaran {

using Slot = g_emEquipType;
using Lable = g_emItemLable;

// Changes to the hand come through here, so the item's InWhoseHand, the destroy handler, the flag
// and the view stay in step. Null empties the hand.
void Npc::set_ItemInHand(ItemThing* item) {
  if (item && item != m_cItemInHand) {
    // Drops what is held. That calls this method again with null, so below old is empty unless the
    // same item is set once more.
    ClearHand();
    ThingsBag::takeFromHolder(item);
    item->PickUp();
    item->InWhoseHand = ID;
  }
  if (Ref<ItemThing> old = m_cItemInHand) {
    // Taken off before it is added again below, so setting the same item twice still leaves one
    // handler.
    old->EventOnDestroy -= method(this, &Npc::ItemInHandDestroy);
    if (old != item && old->InWhoseHand == ID) old->InWhoseHand = 0;  // a split copy holds what is its origin's
  }
  m_cItemInHand = item;
  if (item) item->EventOnDestroy += method(this, &Npc::ItemInHandDestroy);
  SetSpecialFlag(g_emNpcSpecailFlag::CarryKind, item ? 1 : 0);
  if (view) view->ChangeItemInHand(item ? item->def.get() : nullptr);
}

// Takes an item in hand, joins it to an equal stack already there, or puts the old one on the
// ground or in the bag. Null just empties the hand.
void Npc::PickItem(ItemThing* item, bool dropold) {
  if (item && item == m_cItemInHand) return;
  if (item) {
    ThingsBag::takeFromHolder(item);
    item->PickUp();
  }
  if (Ref<ItemThing> old = m_cItemInHand) {
    if (item && Heaps::isSame(item->def, old->def) && item->def->MaxStack > 1 && item->get_CanStack() &&
        old->get_CanStack()) {
      // The held stack takes in the new one, whose thing must then go, or the goods would exist
      // twice.
      Heaps::add(*old, *item);
      ThingMgr::Instance->RemoveThing(item);
      return;
    }
    // Emptied first, because set_ItemInHand would otherwise drop the old item even when it should
    // go into the bag.
    set_ItemInHand(nullptr);
    if (dropold)
      get_map()->DropItem(old, Key, {.found = false});
    else
      Bag->AddItem(old);
  }
  set_ItemInHand(item);
}

// Hands the item to the caller, who must find it a place. A count of 0 means all that is free.
// With 10 free, 4 splits off a new stack and the rest stays in hand, while 10 or more gives the
// held item itself.
ItemThing* Npc::PutDownItem(int count) {
  Ref<ItemThing> item = m_cItemInHand;
  if (!item) return nullptr;
  int free = item->get_FreeCount();
  if (count == 0) count = free;
  if (count < free) return item->Split(count);
  set_ItemInHand(nullptr);
  return item;
}

void Npc::ClearHand() {
  if (ItemThing* item = PutDownItem()) get_map()->DropItem(item, Key, {.beside = true, .wait = 60});
}
void Npc::MoveItemInHand2Bag() {
  Ref<ItemThing> item = m_cItemInHand;
  if (!item) return;
  set_ItemInHand(nullptr);
  Bag->AddItem(item);
}
void Npc::ItemInHandDestroy(Thing*) { set_ItemInHand(nullptr); }

// Scripts may ask for any two. Whether a bearer can move depends on whom he carries (`get_LockMove`): in a ring, even
// one of several people, that question would never end.
static bool canCarry(Npc* bearer, Npc* him) {
  // Follows the chain of people carried: if A carries B and B carries C, then C asking for A meets
  // himself and is refused. Nobody can carry himself either, and null passes, which lets
  // set_NpcInHand clear the hand.
  for (Npc* carried = him; carried; carried = carried->get_NpcInHand()) {
    if (carried != bearer) continue;
    KLog::Err("{0} can't carry {1}, who carries him", bearer->GetName(), him->GetName());
    return false;
  }
  return true;
}

// Sets the link alone, without the flags and the view that PickNpc and PutDownNpc look after.
void Npc::set_NpcInHand(Npc* him) {
  if (canCarry(this, him)) carried_ = him;
}

void Npc::PickNpc(Npc* him) {
  // Checked before PutDownNpc, so a refusal leaves the present burden where it is.
  if (!him || !canCarry(this, him)) return;
  PutDownNpc();
  carried_ = him;
  SetSpecialFlag(g_emNpcSpecailFlag::CarryKind, 2);
  // The flag's value is the bearer's ID, and 0 means nobody carries him.
  him->SetSpecialFlag(g_emNpcSpecailFlag::FLAG_BEPICK, ID);
  if (view) view->OnPickUpNpc(him, false);
}
void Npc::PutDownNpc() {
  Ref<Npc> him = carried_;
  if (!him) return;
  him->SetSpecialFlag(g_emNpcSpecailFlag::FLAG_BEPICK, 0);
  if (view) view->OnPickUpNpc(him, true);
  carried_ = nullptr;
  SetSpecialFlag(g_emNpcSpecailFlag::CarryKind, 0);
}

// --- Slots ---

static int firstFree(const NpcEquipData* equip, Slot begin, Slot end) {
  // The begin and end markers are not slots themselves. No free slot, or no equipment at all,
  // gives 0, which EquipItem takes as a refusal.
  for (int slot = int(begin) + 1; equip && slot < int(end); ++slot)
    if (!equip->GetEquip(Slot(slot))) return slot;
  return 0;
}

int Npc::GetToolCell() const { return firstFree(Equip, Slot::_ToolBegin, Slot::_ToolEnd); }
int Npc::GetFuEquipCell(ItemThing*) const { return firstFree(Equip, Slot::_FuBegin, Slot::_FuEnd); }
int Npc::GetBagCell() const { return firstFree(Equip, Slot::_BagCellBegin, Slot::_BagCellEnd); }
int Npc::GetBagCellFree() const {
  int free = 0;
  for (int slot = int(Slot::_BagCellBegin) + 1; Equip && slot < int(Slot::_BagCellEnd); ++slot)
    free += !Equip->GetEquip(Slot(slot));
  return free;
}
// Prefers the slot of an equal tool already worn, so that a new one takes its place rather than a
// second slot.
int Npc::GetToolEquipCell(ItemThing* item) const {
  for (int slot = int(Slot::_ToolBegin) + 1; slot < int(Slot::_ToolEnd); ++slot)
    if (ItemThing* tool = Equip->GetEquip(Slot(slot));
        tool && Heaps::isSame(tool->def, item->def) && tool->def->Item->Lable == Lable::Tool)
      return slot;
  return GetToolCell();
}

// Finds the slot by the item's label, or 0 if it can't be worn. Body practice rules out horses,
// spells and attack fabao.
int Npc::CheckEquipCell(ItemThing* item, bool bagcell) {
  if (!item || !Equip || !item->def || !item->def->Item) return 0;
  if (bagcell) return GetBagCell();
  bool body = get_GongKind() == g_emGongKind::Body;
  switch (item->def->Item->Lable) {
    case Lable::Weapon: return int(Slot::Weapon);
    case Lable::Hat: return int(Slot::Hat);
    case Lable::Clothes: return int(Slot::Clothes);
    case Lable::Trousers: return int(Slot::Trousers);
    case Lable::Cape: return int(Slot::Cape);
    case Lable::Horse: return body ? 0 : int(Slot::Horse);
    case Lable::Spell: return body ? 0 : GetFuEquipCell(item);
    case Lable::FightFabao: {
      if (body) return 0;
      // The property limits how many slots are tried: with 2 allowed out of 3, the third isn't
      // looked at. If none is free, AtkFabao is given although it may be taken.
      int most = int(GetProperty(NpcFightFabaoNum));
      List<Slot> slots = get_AtkFabaoEquipTypes();
      for (int i = 0; i < std::min(most, slots.Count()); ++i)
        if (!Equip->GetEquip(slots[i])) return int(slots[i]);
      return int(Slot::AtkFabao);
    }
    default: return GetToolEquipCell(item);
  }
}

bool Npc::EquipItem(ItemThing* item, Slot type) {
  if (!item || !Equip) return false;
  // The two begin markers and None ask for a slot to be chosen; any other type is used as it
  // stands.
  int slot = type == Slot::_BagCellBegin ? CheckEquipCell(item, true)
             : type == Slot::_ToolBegin  ? GetToolCell()
             : type == Slot::None        ? CheckEquipCell(item)
                                         : int(type);
  if (slot == 0 || (GameDefine::IsAtkFabaoType(Slot(slot)) && Rank != g_emNpcRank::Disciple)) return false;
  // A second embryo of the same kind is refused, while different kinds may be worn together.
  if (item->get_IsFabaoEmbryo())
    for (int id : Equip->FindFabaoEmbryo())
      if (Thing* worn = ThingMgr::Instance->FindThingByID(id); worn && Heaps::isSame(worn->def, item->def)) {
        Stage::Get().ShowMessage(formatText(TFMgr::Get("身上已经携带了法宝胚胎{0},无法穿戴多个"), item->GetName()));
        return false;
      }
  if (!Bag->ItemInBag(item)) Bag->AddItem(item);
  Equip->EquipItem(item, Slot(slot));
  if (get_IsRealPlayerThing()) {
    auto count = [](const Str& name) { PlayerNews::note(g_emTreasureBookCountKind::EquipItem, 1, {name}); };
    count(item->def->Name);
    // A cape counts under its own name and under the common one, so Item_Cape_A adds to both.
    if (item->def->Name.sv().find("Item_Cape") != std::string_view::npos) count("Item_Cape");
  }
  return true;
}

bool Npc::EquipItemMaybeJingguai(ItemThing* item, Slot type, float rate) {
  // Rolled before the item is put on, whatever EquipItem then answers.
  if (item && World::RandomRate(rate)) TongLingMgr::Instance->SetItemLife(item->ID, false);
  return EquipItem(item, type);
}

ItemThing* Npc::GetEquip(Slot type) const { return Equip ? Equip->GetEquip(type) : nullptr; }
List<Slot> Npc::get_AtkFabaoEquipTypes() { return GameDefine::get_AtkFabaoEquipTypes(); }
bool Npc::HasAtkFabao() const { return Equip && Equip->AtkFabaoCount > 0; }
ItemThing* Npc::GetFirstAtkFabao() const {
  for (Slot slot : get_AtkFabaoEquipTypes())
    if (ItemThing* item = GetEquip(slot)) return item;
  return nullptr;
}

void Npc::DropBagCell() {
  for (int slot = int(Slot::_BagCellBegin) + 1; slot < int(Slot::_BagCellEnd); ++slot) {
    if (!GetEquip(Slot(slot))) continue;
    Ref<ItemThing> item = Equip->UnEquipItem(Slot(slot), AtG);
    // Without AtG the item taken off is removed from the game.
    if (item && !AtG) ThingMgr::Instance->RemoveThing(item);
  }
}

}  // namespace Tolvaran
