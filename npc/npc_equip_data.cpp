/*
 * Keeps the slots of an NPC and carries each change through to everything that depends on it.
 * EquipItem empties the slot, fills it and switches the item's effects on; UnEquipItem undoes this
 * and puts the natural weapon back when a weapon goes. Both recount the attack treasures, which
 * Step needs to refill their ling, and end by raising events for the change. Property changes and
 * destroyed items lead back to UnEquipItem. AfterLoad fills the slots directly instead, restores
 * or rebuilds the records of effects, and leaves one last pass over the definitions for later.
 */
#include "npc/npc_equip_data.h"

#include "assets/tf_mgr.h"
#include "core/state/raised.h"
#include "core/text/name_hash.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/equip_data.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "fight/enums/fabao_p.h"
#include "fight/fabao_data.h"
#include "fight/fight_body.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/once_begun.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/race_def.h"
#include "practice/npc_practice.h"
#include "save/records/sl_npc.h"
#include "save/records/sl_npc_equip.h"
#include "story/messages/message_ids.h"
#include "story/progress/lesson_ids.h"
#include "things/item_data.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "things/tool_ids.h"

namespace Tolvaran {

using Slot = g_emEquipType;

namespace {

// Init and GetSaveData write this number. A loaded 0 makes FitOldVersion rebuild the records, so a
// new NPC must not start with it.
constexpr int CurrentFormat = 1;

// Both ends are markers and don't belong to the range: with 10 and 14 it holds 11, 12 and 13.
bool within(int type, Slot begin, Slot end) { return type > int(begin) && type < int(end); }
bool isTalisman(Slot type) { return within(int(type), Slot::_FuBegin, Slot::_FuEnd); }
bool isSeen(Slot type) {
  return type == Slot::Hat || type == Slot::Clothes || type == Slot::Trousers || type == Slot::Cape;
}

}  // namespace

void NpcEquipData::Init(Npc* npc) {
  me = npc;
  LoadEquptDataV = CurrentFormat;
}

// Two talismans of one spell don't go together: the new one takes the place of the old.
int NpcEquipData::talismanSlot(ItemThing* item, Slot type) const {
  // Finds the slot of a worn talisman with the same spell, or keeps the slot asked for. If slot 12
  // holds the spell and the new one is meant for 14, the result is 12.
  for (int key = int(Slot::_FuBegin); key < int(Slot::_FuEnd); ++key) {
    ItemThing* worn = m_mapEquips.get(key);
    if (!worn) continue;
    // An Item_Spell that still bears the name of its definition says nothing about its spell, so
    // two of these don't count as the same.
    bool nameless = worn->def->Name == "Item_Spell" && worn->GetName() == worn->def->get_ThingName();
    bool same =
        worn->m_spell.empty() ? !nameless && worn->GetName() == item->GetName() : worn->m_spell == item->m_spell;
    if (same) return key;
  }
  return int(type);
}

void NpcEquipData::removeNeedMessages(ItemThing* item, Slot type) {
  if (type == Slot::Weapon && !item->IsNormalWeapon) PlayerNews::endMessage(MessageId::NoHuntingWeapon, me);
  static const Dict<Str, int> ofTools{
      {ToolId::Axe, MessageId::NoAxe}, {ToolId::Pickaxe, MessageId::NoPickaxe}, {ToolId::Sickle, MessageId::NoSickle}};
  if (int* message = item->def ? ofTools.find(item->def->Name) : nullptr) PlayerNews::endMessage(*message, me);
}

// The code is 1 for putting on and 3 for taking off. The caller must read weaponBefore ahead of
// the change, through GetEquip: an axe in a tool slot can become the weapon though the weapon slot
// itself stays the same.
void NpcEquipData::tellChange(ItemThing* item, Slot type, int what, ItemThing* weaponBefore) {
  me->raise(g_emEvent::EquipUpdate, {item, what});
  if (isSeen(type)) me->raise(g_emEvent::UpdateNpcView);
  if (GetEquip(Slot::Weapon) != weaponBefore) me->raise(g_emEvent::UpdateNpcWeapon);
}

// With normal set, a natural weapon goes into the slot without clearing it first and without a
// destroy handler. UnEquipItem relies on this when it calls back here; otherwise the two would
// call each other again.
void NpcEquipData::EquipItem(ItemThing* given, Slot type, bool normal) {
  // GetRPGNormalItem may hand back a different item, so all that follows uses the result and not
  // the one given.
  Ref<ItemThing> item = given ? given->GetRPGNormalItem(me) : nullptr;
  if (!item || type == Slot::None) return;
  if (!me || !me->IsValid || (me->get_IsDeath() && !normal) || !me->PropertyMgr) return;  // the dead keep their fists

  item->EquipByWho = me->ID;
  Ref<ItemThing> weapon = GetEquip(Slot::Weapon);
  if (!normal) {
    if (World::Instance->NewBee && me->get_IsRealPlayerThing() && item->GetName() == TFMgr::Get("轻身符"))
      PlayerNews::learn(LessonId::Charm);
    takeOff(item);  // it may be worn already, and would be dropped with what it replaces
    UnEquipItem(type, true);
    // Must come after takeOff, because UnEquipItem removes this very handler from an item that was
    // already worn.
    item->EventOnDestroy += method(this, &NpcEquipData::OnItemDestroy);
  }
  if (item->get_IsFabaoEmbryo() && !_FabaoEmbryo.Contains(item->ID)) _FabaoEmbryo.Add(item->ID);

  int key = int(type);
  if (isTalisman(type)) {
    // The talisman may move to another slot than the one asked for. That slot is emptied too, and
    // the effects are switched on for it, not for type.
    key = talismanSlot(item, type);
    UnEquipItem(Slot(key), true);
  }
  m_mapEquips[key] = item;
  ActiveItemThing(item, Slot(key), normal);
  bool treasure = GameDefine::IsAtkFabaoType(type);
  if (treasure && me->get_RaceType() == g_emNpcRaceType::Wisdom) AddFabaoModifier(item);
  // This runs for natural weapons too, so losing a sword also brings back the attack of the claws.
  if (type == Slot::Weapon && me->FightBody && item->def && item->def->Item && item->def->Item->Equip)
    me->FightBody->SetNormalAttack(item->def->Item->Equip->AttackSkill);
  if (type == Slot::Cape) item->GetCapeData();  // it is saved, so it mustn't be left to those who look at it
  removeNeedMessages(item, type);
  if (treasure) UpdateAtkFabaoCount();
  // Set again because takeOff clears it when the item was worn before.
  item->EquipByWho = me->ID;
  tellChange(item, type, 1, weapon);
}

// A natural weapon can't be taken off: the result is null, as for an empty slot.
ItemThing* NpcEquipData::UnEquipItem(Slot type, bool drop, int key) {
  Ref<ItemThing> item = GetEquipReal(type);
  if (!item || IsNormalWeapon(item)) return nullptr;
  Ref<ItemThing> weapon = GetEquip(Slot::Weapon);
  if (item->get_IsFabaoEmbryo()) _FabaoEmbryo.Remove(item->ID);
  item->EventOnDestroy -= method(this, &NpcEquipData::OnItemDestroy);
  // The entry stays in the map with a null item, so whoever walks over the map has to expect
  // nulls.
  m_mapEquips[int(type)] = nullptr;
  // An item that isn't in the bag is taken off without being dropped.
  if (drop && me->Bag && me->Bag->ItemInBag(item)) me->Bag->DropItem(item, key);
  item->EquipByWho = 0;
  if (type == Slot::Weapon) EquipItem(NormalWeapon, type, true);

  bool treasure = GameDefine::IsAtkFabaoType(type);
  if (treasure && item->Fabao) item->Fabao->set_PSModifierDef(nullptr);
  CloseItemthing(item, type);
  if (treasure) UpdateAtkFabaoCount();
  item->EquipByWho = 0;
  tellChange(item, type, 3, weapon);
  return item;
}

// Searches the numbers from 1 up to _ToolEnd only; an item elsewhere gives null. Use takeOff to
// reach every slot.
ItemThing* NpcEquipData::UnEquipItem(ItemThing* item, bool drop, int key) {
  for (int slot = 1; slot < int(Slot::_ToolEnd); ++slot)
    if (item && GetEquipReal(Slot(slot)) == item) return UnEquipItem(Slot(slot), drop, key);
  return nullptr;
}

void NpcEquipData::takeOff(ItemThing* item) {
  // Leaves at the first match, since UnEquipItem writes to the map this loop is reading.
  for (auto& [slot, worn] : m_mapEquips)
    if (worn == item) return void(UnEquipItem(Slot(slot)));
}

void NpcEquipData::UnEquipAll(bool drop) {
  // The keys are copied because the map is written to meanwhile, and sorted so that things come
  // off by slot number, whatever order the map has.
  List<int> slots = m_mapEquips.Keys();
  slots.Sort();
  for (int slot : slots)
    if (slot < int(Slot::_ToolEnd)) UnEquipItem(Slot(slot), drop);
}

// Doesn't stop at the first match: one item may sit in several slots.
void NpcEquipData::OnItemDestroy(Thing* t) {
  for (int slot : m_mapEquips.Keys())
    if (m_mapEquips.get(slot).get() == t) UnEquipItem(Slot(slot), true);
}

// Swaps the entry and the destroy handlers only. Effects, events, EquipByWho and the count of
// treasures stay as they were, so they are the caller's concern.
void NpcEquipData::RepalceItem(Slot tp, ItemThing* item) {
  if (ItemThing* old = GetEquipReal(tp)) old->EventOnDestroy -= method(this, &NpcEquipData::OnItemDestroy);
  m_mapEquips[int(tp)] = item;
  if (item) item->EventOnDestroy += method(this, &NpcEquipData::OnItemDestroy);
}

ItemThing* NpcEquipData::GetEquipReal(Slot type) const {
  return type == Slot::None ? nullptr : m_mapEquips.get(int(type)).get();
}

// For the weapon slot the order is a real weapon, an axe, a pickaxe, then the natural weapon. With
// claws in the slot and a pickaxe among the tools, the pickaxe is returned. FindTool comes back
// here, but only for tool slots, so this ends.
ItemThing* NpcEquipData::GetEquip(Slot type) const {
  ItemThing* item = GetEquipReal(type);
  if (type != Slot::Weapon || (item && !IsNormalWeapon(item))) return item;
  for (const char* tool : {ToolId::Axe, ToolId::Pickaxe})
    if (ItemThing* found = FindTool(tool)) return found;
  return NormalWeapon;
}

ItemThing* NpcEquipData::GetWeapon() const {
  // From 2 on, the flag rules out any held weapon, and the natural one is used.
  bool handless = me && me->CheckSpecialFlag(g_emNpcSpecailFlag::LostHand) >= 2;
  ItemThing* weapon = handless ? nullptr : GetEquip(Slot::Weapon);
  const auto usable = [](ItemThing* it) { return it->def->Item && it->def->Item->Equip; };  // its mod may be off
  if (weapon && usable(weapon)) return weapon;
  if (!NormalWeapon || usable(NormalWeapon)) return NormalWeapon;
  RaceDef* race = me ? me->get_Race() : nullptr;
  // This replacement is only returned; NormalWeapon keeps its old value.
  return race && !race->NormalAttack.empty() ? ThingMgr::Instance->GetNormalWeapon(race->NormalAttack)
                                             : NormalWeapon.get();
}

// Looks at the slot alone, so an NPC with just an axe among its tools has no weapon here, although
// GetEquip would name the axe.
bool NpcEquipData::NoWeapon() const {
  ItemThing* item = GetEquipReal(Slot::Weapon);
  return !item || IsNormalWeapon(item);
}

ItemThing* NpcEquipData::FindTool(const Str& name) const {
  for (int slot = int(Slot::_ToolBegin) + 1; slot < int(Slot::_ToolEnd); ++slot)
    if (ItemThing* tool = GetEquip(Slot(slot)); tool && tool->def && tool->def->Name == name) return tool;
  return nullptr;
}

ItemThing* NpcEquipData::GetFishRot() const {
  for (int slot = int(Slot::_ToolBegin); slot < int(Slot::_ToolEnd); ++slot)
    if (ItemThing* tool = GetEquip(Slot(slot)); tool && tool->TagData && tool->TagData->CheckTag("FishStick") > 0)
      return tool;
  return nullptr;
}

List<Ref<ItemThing>> NpcEquipData::GetEquipAll(bool onlyActive, bool nobagitem) const {
  std::vector<int> slots;
  for (auto& [slot, item] : m_mapEquips)
    if (item && !IsNormalWeapon(item) && slot >= 1 &&
        slot < (nobagitem ? int(Slot::_BagCellBegin) : int(Slot::_BagCellEnd)))
      slots.push_back(slot);
  std::sort(slots.begin(), slots.end());
  List<Ref<ItemThing>> items;
  for (int slot : slots) {
    // Only talismans can be inactive for this filter; other items pass.
    if (onlyActive && isTalisman(Slot(slot)) && !CheackFuThingActive(Slot(slot))) continue;
    // The list is made with the first item that qualifies, which is why an empty result is null.
    if (!items) items = List<Ref<ItemThing>>::make();
    items.Add(m_mapEquips.get(slot));
  }
  return items;
}

// Natural weapons don't count here, but they do in the search by name below.
bool NpcEquipData::HasEquip() const {
  for (auto& [slot, item] : m_mapEquips)
    if (item && !IsNormalWeapon(item)) return true;
  return false;
}

bool NpcEquipData::HasEquip(const Str& name) const {
  for (auto& [slot, item] : m_mapEquips) {
    if (!item) continue;
    // An embryo isn't found under the name of its definition. A treasure is also found under
    // Oitem.
    if (!item->get_IsFabaoEmbryo() && item->def && item->def->Name == name) return true;
    if (item->Fabao && item->Fabao->Oitem == name) return true;
  }
  return false;
}

// An empty name or tag doesn't filter. Whole stacks are added up, so one slot holding 3 pieces
// counts as 3.
int NpcEquipData::CheckEquptCount(const Str& name, const Str& tag, int tmin, int tmax) const {
  int count = 0;
  for (auto& [slot, item] : m_mapEquips) {
    if (!item || (!name.empty() && item->def->Name != name)) continue;
    if (!tag.empty() && !(item->TagData && item->TagData->CheckTag(tag, tmin, tmax) > 0)) continue;
    count += item->Count;
  }
  return count;
}

ItemThing* NpcEquipData::FindResurrectionItem() const {
  for (auto& [slot, item] : m_mapEquips)
    if (item && item->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_ITEM_RESURRECTION)) return item;
  return nullptr;
}

ItemThing* NpcEquipData::GetRandomEqupt() const {
  if (m_mapEquips.empty()) return nullptr;
  // Cleared slots and the natural weapon take part in the draw and give null, so null doesn't mean
  // that nothing is worn.
  int n = World::RandomRange(1, m_mapEquips.Count() + 1);
  for (auto& [slot, item] : m_mapEquips)
    if (--n == 0) return IsNormalWeapon(item) ? nullptr : item.get();
  return nullptr;
}

// Unlike GetEquipAll, this returns an empty list, not null, when nothing fits.
List<Ref<ItemThing>> NpcEquipData::FindFabao(const Fn<bool(ItemThing*)>& func) const {
  auto found = List<Ref<ItemThing>>::make();
  for (Slot slot : GameDefine::get_AtkFabaoEquipTypes())
    if (ItemThing* item = GetEquip(slot); item && item->Fabao && (!func || func(item))) found.Add(item);
  return found;
}

bool NpcEquipData::WaitActiveFabaoEmbryo() const {
  for (int id : _FabaoEmbryo)
    if (auto item = as<ItemThing>(ThingMgr::Instance->FindThingByID(id));
        item && item->FabaoAcriveData && item->FabaoAcriveData->CanActive())
      return true;
  return false;
}

void NpcEquipData::SetNormalAttackWeapon(ItemThing* t) {
  ItemThing* worn = GetEquipReal(Slot::Weapon);
  // Decided before NormalWeapon changes, because IsNormalWeapon compares with the old one. If a
  // real weapon is worn, the new claws are only remembered, and UnEquipItem puts them on later.
  bool equip = !worn || (IsNormalWeapon(worn) && inAdventure());
  NormalWeapon = t;
  if (equip) EquipItem(t, Slot::Weapon);
}

// Counts afresh from the slots, so it can follow any change without drifting.
void NpcEquipData::UpdateAtkFabaoCount() {
  AtkFabaoCount = 0;
  for (Slot slot : GameDefine::get_AtkFabaoEquipTypes()) AtkFabaoCount += GetEquipReal(slot) != nullptr;
}

void NpcEquipData::DamageBroken(Slot type, float p) {
  ItemThing* item = GetEquip(type);
  // The loss is twice the share p: with 100 MaxHp and p at 0.1 the item takes 20.
  if (item && !IsNormalWeapon(item)) item->ReduceDamage(item->get_MaxHp() * p * 2, nullptr);
}

void NpcEquipData::OnPropertyModify(const Str& name) { OnPropertyModify(nameHash(name)); }

void NpcEquipData::OnPropertyModify(int hash) {
  if (hash == u"NpcFight_FabaoNum"_hash) {
    // While this is raised nothing is taken off; followDefinitions depends on it.
    if (me->OnRealClone) return;
    float most = me->GetProperty(hash);
    List<Slot> slots = GameDefine::get_AtkFabaoEquipTypes();
    ItemThing* first = GetEquipReal(Slot::AtkFabao);
    const bool relic = first && first->get_IsGodFabao();  // gods may wear no other treasure, but this one
    // With room for 2 and four slots, i = 2 and i = 3 are emptied, since 3 and 4 exceed 2. A relic
    // in the first slot stays even if the number is 0.
    for (int i = relic ? 1 : 0; i < slots.Count(); ++i)
      if (i + 1 > most) UnEquipItem(slots[i], true);
  } else if (hash == u"AbilityLvAddV"_hash && me->get_Practice()) {
    me->get_Practice()->UpdateYinyangEffect();
  }
}

// A treasure draws its ling from its owner.
void NpcEquipData::recover(ItemThing* treasure, float dt, bool leaveOne) {
  FabaoData* data = treasure->Fabao;
  float missing = treasure->get_MaxLing() - treasure->get_LingV();
  if (missing <= 0) return;
  float amount = data->GetProperty(g_emFaBaoP::LingRecover) *
                 (1 + data->GetNpcPropertyFinalValue(me, "NpcFight_FabaoLingRecoverAddP")) * dt;
  // Never more than is missing and never below zero, so a negative rate can't drain the treasure.
  amount = std::max(std::min(amount, missing), 0.f);
  // The factor makes ling cheaper: 10 for the treasure at a factor of 2 costs the owner 5.
  float cost = amount / data->GetNpcPropertyFinalValue(me, "NpcFight_FabaoLingRecoverK");
  // It is all or nothing: an owner who can't pay more than the cost gives nothing. Written as a
  // negation, the test also stops at a NaN, which 0 divided by 0 would give.
  if (!(me->get_LingV() > cost)) return;
  treasure->AddLing(amount);
  // With leaveOne the payment stops at 1 ling left. An owner with 5 and a cost of 4.5 pays 4, and
  // the treasure still gets the full amount.
  me->AddLing(-(leaveOne ? std::min(cost, me->get_LingV() - 1) : cost));
}

void NpcEquipData::Step(float dt) {
  if (AtkFabaoCount > 0)
    for (Slot slot : GameDefine::get_AtkFabaoEquipTypes()) {
      ItemThing* item = GetEquip(slot);
      if (!item || !item->Fabao) continue;
      // A treasure whose fighting state differs from its owner's is calibrated first, and it
      // recovers only if it isn't fighting after that.
      if (me->FightBody && item->Fabao->get_IsFighting() != me->FightBody->IsFighting) item->Fabao->Calibrate();
      if (!item->Fabao->get_IsFighting()) recover(item, dt, false);
    }
  // These two kinds also refill the treasures they carry in the bag, not just those in slots.
  if ((me->get_IsEliteEnemy() || me->get_IsLingShou()) && me->Bag)
    for (auto& item : me->Bag->m_lisItems)
      if (item->Fabao) recover(item, dt, true);
}

void NpcEquipData::GetSaveData(SL_Npc* data) {
  data->Equip = new SL_NpcEquip;
  data->Equip->FishStick = FishStick;
  data->Equip->Normal = NormalWeapon ? NormalWeapon->ID : 0;
  for (auto& [slot, item] : m_mapEquips)
    if (item) data->Equip->Equips[slot] = item->ID;
  // Copied, so that later switching of talismans doesn't reach the record.
  data->Equip->FuActiveList = _FuThingActiveList.copy();
  data->Equip->HelianEsoterica = HelianEsoterica;
  data->Equip->EquptDatas = EquptDatas;
  data->Equip->Gifts = Gifts;
  data->Equip->EquptDataV = CurrentFormat;
}

// The record only says what is worn where: what the equipment gives is saved with the NPC.
void NpcEquipData::AfterLoad(SL_Npc* data) {
  SL_NpcEquip* saved = data ? data->Equip.get() : nullptr;
  if (!saved) return;
  // Records hold ids only, so the things must be loaded before this runs. An id of 0, or one that
  // finds no item, gives null, and the slot isn't filled.
  auto item = [](int id) { return id > 0 ? as<ItemThing>(ThingMgr::Instance->FindThingByID(id)) : nullptr; };
  NormalWeapon = item(saved->Normal);
  if (RaceDef* race = me->get_Race(); !NormalWeapon && race && !race->NormalAttack.empty())
    NormalWeapon = ThingMgr::Instance->GetNormalWeapon(race->NormalAttack);
  HelianEsoterica = saved->HelianEsoterica ? saved->HelianEsoterica : Dict<Str, int>::make();
  for (auto& [slot, id] : saved->Equips) {
    ItemThing* worn = item(id);
    if (!worn) continue;
    m_mapEquips[slot] = worn;
    worn->EventOnDestroy -= method(this, &NpcEquipData::OnItemDestroy);  // a script may have put it into many slots
    worn->EventOnDestroy += method(this, &NpcEquipData::OnItemDestroy);
    worn->EquipByWho = me->ID;
    if (worn->get_IsFabaoEmbryo() && !_FabaoEmbryo.Contains(worn->ID)) _FabaoEmbryo.Add(worn->ID);
  }
  // A record without this list counts every worn talisman as working, in slot order. The slots
  // must be filled by then.
  if (saved->FuActiveList)
    _FuThingActiveList.AddRange(saved->FuActiveList);
  else
    for (int slot = int(Slot::_FuBegin) + 1; slot < int(Slot::_FuEnd); ++slot)
      if (m_mapEquips.get(slot)) _FuThingActiveList.Add(slot);
  Gifts = saved->Gifts;
  for (auto& [slot, worn] : m_mapEquips) {
    if (worn == NormalWeapon || !CheckActive(Slot(slot))) continue;
    // In new games of version 1.2 it wasn't noted by which rule something was put on.
    if (worn->EquipVision == 0) worn->EquipVision = GameWatch::Instance()->LoadVersion;
    if (Gifts.get(worn->ID)) continue;
    giveLateEffect(worn);
    noteGifts(worn);  // nor, until later, what it gives
  }
  FishStick = saved->FishStick;
  EquptDatas = saved->EquptDatas;
  // Must be set before FitOldVersion, which does its work only for 0.
  LoadEquptDataV = saved->EquptDataV;
  UpdateAtkFabaoCount();
  FitOldVersion();
  for (auto& [slot, worn] : m_mapEquips.copy()) renewHelian(worn);  // may take something off: needs all of the above
  // The action holds a Ref to this object, so it can't be gone when the action runs. A corpse gets
  // no such pass.
  if (!me->IsCorpse) OnceBegun::act([self = Ref(this)] { self->followDefinitions(); });
}

void NpcEquipData::followDefinitions() {
  // What allows him several treasures may be taken and given again: none falls in between. The next step counts them.
  const Raised uncounted(me->OnRealClone);
  // The walk uses a copy, and each slot is looked at again, because an earlier round may have
  // emptied or refilled it.
  for (auto& [slot, worn] : m_mapEquips.copy())
    if (worn && worn != NormalWeapon && GetEquipReal(Slot(slot)) == worn && CheckActive(Slot(slot)))
      followDefinition(worn);
}

// Rebuilds the record of what each item gave from the definitions of today. AfterLoad has to fill
// in EquipVision first, as the quality value depends on it. The format is raised at the end, so a
// second call does nothing.
void NpcEquipData::FitOldVersion() {
  if (LoadEquptDataV != 0) return;
  EquptDatas = Dict<int, List<Ref<SL_EquipData>>>::make();
  List<Ref<ItemThing>> items = GetEquipAll(true, /*nobagitem=*/true);
  for (int i = items.Count() - 1; i >= 0; --i) {
    ItemThing* item = items[i];
    EquipData* equip = item->def && item->def->Item ? item->def->Item->Equip.get() : nullptr;
    if (!equip || !equip->EquptData) continue;
    float q = item->GetQualityEquipValue(item->EquipVision);
    auto records = List<Ref<SL_EquipData>>::make();
    for (auto& data : equip->EquptData) {
      Ref<SL_EquipData> record = new SL_EquipData;
      record->data = data;
      record->qualityvalue = q;
      record->scale = GetDefEquipDataScale(data, item);
      records.Add(record);
    }
    EquptDatas[item->ID] = records;
  }
  LoadEquptDataV = CurrentFormat;
}

}  // namespace Tolvaran

#include "npc/npc_equip_data.inc"
