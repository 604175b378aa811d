/*
 * Holds the targets of a magic from the moment it is ordered until the order ends, and decides
 * whether the caster can begin. Each given stores its targets first and then reserves them through
 * hold; OnFinished releases them under the same key. CouldBeFind checks reach, busy people and,
 * for some kinds, the items to be spent. A CommandAbsorbLing can also follow itself: when it ends,
 * it may add an order of its own type on the thing just made, with one repetition fewer. OnSee
 * passes what a witness saw on to PracticeMgr.
 */
#include "work/orders/magic_commands.h"

#include "defs/command_type_def.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "game/runtime_var.h"
#include "map/enums/path_end_mode.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "practice/enums/magic_target.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/things_bag.h"
#include "work/orders/place_commands.h"
#include "work/reach.h"
#include "work/toils/toil_on.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Flag_ = g_emNpcSpecailFlag;

// --- What an order holds while it exists ---

// Reserves the target of a magic, and marks it if it is an NPC. CommandAbsorbGong marks things, too.
static void hold(Command* cmd, Thing* thing, bool on = true) {
  // The caster may be the target as well and isn't reserved, as the order would otherwise stand in
  // its own way.
  if (!thing || thing == cmd->get_OwnerThing()) return;
  // The negative order ID is the key of the lock. Taking and releasing must both use it, so that
  // only this order's reservations are undone.
  if (on)
    thing->Lock->Lock(-cmd->ID, 1);
  else
    thing->Lock->UnLockAllByOwner(-cmd->ID);
  // The same test guards adding and removing the flag, so a thing that was never marked doesn't
  // lose a mark.
  if (thing->ThingType != g_emThingType::Npc && !as<CommandAbsorbGong>(cmd)) return;
  if (on)
    thing->AddSpecialFlag(Flag_::FLAG_MAGIC);
  else
    thing->SubSpecialFlag(Flag_::FLAG_MAGIC);
}

static bool isBusy(Npc* npc) {
  return npc->HasSpecialFlag(Flag_::BrokenNeck) || npc->HasSpecialFlag(Flag_::MapExploring);
}

static bool reachable(Npc* npc, Thing* thing) {
  if (thing->ThingType != g_emThingType::Building) return canReach(npc, thing->Key, Mode_::Touch);
  return thing->GetWalkAbleTouchGrid(npc, {.any = true, .seen = true}) > 0;  // also by air
}

// Someone who watches a magic on a person thinks something of it.
static void seen(Command* cmd, Thing* target, Npc* seer, Npc* caster) {
  if (auto him = as<Npc>(target)) PracticeMgr::Instance->AddMagicLookMood(cmd->get(Param::Magic), him, seer, caster);
}

// --- Magic on people and things ---

Npc* CommandAbsorbGong::get_target() const { return thingOf<Npc>(npcId); }
Thing* CommandAbsorbGong::get_targetthing() const { return thingOf<Thing>(thingId); }
// The person comes before the thing, and a live target gives its present cell, so the order
// follows someone who walks away.
int CommandAbsorbGong::get_GridKey() {
  if (auto him = get_target()) return him->Key;
  auto it = get_targetthing();
  return it ? it->Key : Command::get_GridKey();
}
// The IDs are stored before hold is called, because both getters read them. The second argument is
// accepted but ignored.
void CommandAbsorbGong::given(GivenThing person, const Value&, GivenThing thing) {
  npcId = person.id;
  thingId = thing.id;
  hold(this, get_target());
  hold(this, get_targetthing());
}
// If there is a person, that person alone decides and the thing isn't checked. With neither,
// nothing has to be reached.
bool CommandAbsorbGong::CouldBeFind(Npc* npc) {
  if (auto him = get_target()) return !isBusy(him) && reachable(npc, him);
  auto it = get_targetthing();
  return !it || reachable(npc, it);
}
void CommandAbsorbGong::OnFinished(bool) {  // the task book doesn't count it
  hold(this, get_target(), false);
  hold(this, get_targetthing(), false);
}
void CommandAbsorbGong::OnSee(Npc* seer) { seen(this, get_target(), seer, Caster); }

// --- Ling, life and time ---

Thing* CommandAbsorbLing::get_target() const { return thingOf<Thing>(thingId); }
bool CommandAbsorbLing::atPlace() const { return def->Param == APlace || def->Param == Retreat; }
// A target that still exists gives its present cell; targetkey is only what was noted when the
// order was given.
int CommandAbsorbLing::get_GridKey() {
  Thing* target = get_target();
  return target ? target->Key : targetkey;
}
// What the first argument means depends on the definition's Param: for APlace and Retreat it is a
// cell, otherwise the target itself. Years are kept for a Retreat only.
void CommandAbsorbLing::given(const Value& at, Thing* building, int years) {
  if (atPlace()) {
    targetkey = at;
    thingId = idOf(building);
    if (def->Param == Retreat) age = years;
  } else {
    thingId = idOf(at.to<Thing*>());
    if (Thing* target = get_target()) targetkey = target->Key;
  }
  // Buildings are left unreserved here, and OnFinished makes the same exception.
  if (Thing* target = get_target(); target && target->ThingType != g_emThingType::Building) hold(this, target);
}

bool CommandAbsorbLing::CouldBeFind(Npc* npc) {
  Thing* target = get_target();
  // An invalid target counts as none. That still allows magic at a place, where only the room
  // there is asked for, but refuses the other kinds.
  if (target && !target->IsValid) target = nullptr;
  if (atPlace()) return PlaceCommand::hasRoom(npc, as<BuildingThing>(target));
  if (!target) return false;
  if (auto him = as<Npc>(target); him && isBusy(him)) return false;
  // The three kinds that spend items skip the check of the way and are judged by their costs
  // below.
  if (def->Param != SoulCrystal && def->Param != LingPower && def->Param != DaoPower) return reachable(npc, target);
  MagicDef* magic = PracticeMgr::Instance->GetMagicDef(get(Param::Magic));
  if (!magic) return true;
  auto costs = GetCostItems();
  // These kinds need enough Ling for this caster's real cost and at least one item set aside; an
  // empty list of costs refuses the order.
  if (npc->get_LingV() < magic->RealCostLing(npc) || costs.empty()) return false;
  for (auto& cost : costs)
    if (!thingOf<ItemThing>(cost->id)) return false;
  return true;
}

void CommandAbsorbLing::OnFinished(bool did) {
  Command::OnFinished(did);
  if (Thing* target = get_target(); target && target->ThingType != g_emThingType::Building) hold(this, target, false);
  // Releases the items set aside by AddCostItem under the same key. This comes before a following
  // order is added, so what is left over can be found and reserved again.
  for (auto& cost : GetCostItems())
    if (auto item = thingOf<ItemThing>(cost->id)) item->Lock->UnLockAllByOwner(-ID);
  // Goes on only if repetitions are left and something was made. With a count of 2 the next order
  // gets 1 and the one after it 0, which makes two more in all.
  if (count < 1 || tid <= 0) return;
  if (def->Param == SoulCrystal) {
    if (auto next = TryAddNewCommand("Item_SoulCrystalYou", get_cuiCostCount())) next->youtomax = youtomax;
  } else if (def->Param == LingPower) {
    TryAddNewCommand("Item_SoulCrystalLing", get_cuiCostCount());
  } else if (def->Param == DaoPower) {
    TryAddNewCommand("Item_God_JieHui", get_cuiCostCount());
  }
}

void CommandAbsorbLing::OnSee(Npc* seer) { seen(this, get_target(), seer, Caster); }
// The addition is cut to a whole number and one is added, with 1 as the least: 2 gives 3, while -3
// would give -2 and is raised to 1.
int CommandAbsorbLing::get_cuiCostCount() { return std::max(1, int(RuntimeVar::get_Var()->RefineCostAddv) + 1); }

// Costs can sit in the param, in the list or in both, so both are joined. Callers must use this
// and not CostItem alone.
CommandAbsorbLing::Costs CommandAbsorbLing::GetCostItems() const {
  auto costs = Costs::make();
  if (has(Param::Cost)) {
    auto one = make<AbsorbLingCostItem>();
    one->id = get(Param::Cost);
    one->count = 1;
    if (one->id > 0) costs.Add(one);
  }
  for (auto& cost : CostItem) costs.Add(cost);
  return costs;
}

// Reserves free pieces stack by stack; the last single piece goes to Param::Cost and larger shares
// to CostItem. For a need of 3 with 2 and 5 free, the first stack gives 2 to CostItem, which
// leaves 1, and the second gives 1 to Param::Cost.
void CommandAbsorbLing::AddCostItem(const List<Ref<ItemThing>>& items, int needCount) {
  for (auto& item : items) {
    int taken = std::min(item->get_FreeCount(), std::max(needCount, 1));
    if (taken <= 0) continue;
    item->Lock->Lock(-ID, taken);
    if (needCount <= 1) return set(Param::Cost, item->ID);
    auto cost = make<AbsorbLingCostItem>();
    cost->id = item->ID;
    cost->count = taken;
    if (!CostItem) CostItem = Costs::make();
    CostItem.Add(cost);
    if ((needCount -= taken) <= 0) return;
  }
}

CommandAbsorbLing* CommandAbsorbLing::TryAddNewCommand(const Str& thingname, int needCount) {
  Thing* made = thingOf<Thing>(tid);
  Thing* owner = get_OwnerThing();
  if (!made || !owner) return nullptr;
  auto items = owner->get_map()->Things->FindItems(nullptr, 9999, needCount, thingname, 0, {}, 0, 9999, {}, true);
  if (items.empty()) return nullptr;
  // What was made last becomes the target of the new order. Nothing is added if it is gone, the
  // owner is gone or no items are found.
  auto next = as<CommandAbsorbLing>(owner->AddCommand(CommandType, {made}));
  if (!next) return nullptr;
  next->AddCostItem(items, needCount);
  next->set(Param::Magic, get(Param::Magic));
  next->count = count - 1;
  return next;
}

// --- Magic on many ---

void CommandMagicNormal::given(const List<int>& targets, bool things, const Str& magicName) {
  keys = targets;
  isthing = things;
  magic = PracticeMgr::Instance->GetMagicDef(magicName);
  // Must come last, as eachPerson reads keys, isthing and magic.
  eachPerson([&](Npc* him) { hold(this, him); });
}
void CommandMagicNormal::OnAfterLoad() {
  magic = PracticeMgr::Instance->GetMagicDef(get(Param::Magic));
  // Noted on loading; given leaves it false, so a fresh order doesn't wait here.
  isMagicGone_ = !magic;
}

// Whoever it is to be cast on would be reserved for it all the while.
bool CommandMagicNormal::waitsForMod() {
  return isMagicGone_ && !(isthing && std::ranges::any_of(keys, [](int id) { return thingOf<Npc>(id) != nullptr; }));
}

template <class F>
void CommandMagicNormal::eachPerson(F use) {
  // Keys are people only if they are thing IDs and the magic can be aimed at NPCs. A missing magic
  // passes, so that people reserved earlier are still released.
  if (!isthing || (magic && !magic->CheckTarget(g_emMagicTarget::Npc)))
    return;  // a save's magic may have gone with its mod
  for (int id : keys)
    if (auto him = thingOf<Npc>(id); him && him != get_OwnerThing()) use(him);
}

bool CommandMagicNormal::CouldBeFind(Npc* npc) {
  // Only a single target is checked for reach; with several or none the order may start anyway.
  // The key is a cell or a thing ID, depending on isthing.
  if (keys.Count() != 1) return true;
  if (!isthing) return canReach(npc, keys[0], Mode_::Touch);
  Thing* target = thingOf<Thing>(keys[0]);
  return target && reachable(npc, target);
}
void CommandMagicNormal::OnFinished(bool did) {
  Command::OnFinished(did);
  eachPerson([&](Npc* him) { hold(this, him, false); });
}
void CommandMagicNormal::OnSee(Npc* seer) {
  eachPerson([&](Npc* him) { seen(this, him, seer, Caster); });
}

}  // namespace Tolvaran

#include "work/orders/magic_commands.inc"
