#include "npc/held_by_script.h"

#include "core/script/before_call.h"
#include "core/script/given_names.h"
#include "core/script/limits.h"
#include "core/text/format.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "game/game_time.h"
#include "map/map.h"
#include "mods/mod_faults.h"
#include "mods/mod_flag.h"
#include "mods/mods_in_saves.h"
#include "mods/mods_mgr.h"
#include "npc/npc_property_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "things/item_thing.h"
#include "work/enums/behaviour_work_kind.h"
#include "work/lock_tool.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran::ThingStep {

using Flag = g_emNpcSpecailFlag;

namespace {

struct Way {
  std::string_view member;  // and the operations that end like it
  bool (*isOn)(Thing*);
  void (*end)(Thing*);
  Flag flag = Flag::None;  // for those that are one
  bool ofAll = false;      // not only of people
  bool isAway = false;     // he isn't among the player's people meanwhile
  bool mayStay = false;    // perhaps for good: a story lets somebody leave as a play does
};

// What stands on a shelf is hidden by that.
bool isShelved(Thing* thing) {
  auto item = as<ItemThing>(thing);
  return item && item->AtG && item->InWhoseBag > 0;
}

template <bool Npc::*mark>
constexpr bool isSet(Thing* thing) {
  auto npc = as<Npc>(thing);
  return npc && npc->*mark;
}

template <Flag flag>
constexpr Way ByFlag{"SpecialFlag", [](Thing* npc) { return npc->HasSpecialFlag(flag); },
                     [](Thing* npc) { npc->SetSpecialFlag(flag, 0); }, flag};

bool isOnOtherSide(Thing* thing) {
  auto npc = as<Npc>(thing);
  return npc && npc->get_IsSmartRace() && !npc->get_IsPlayerThing() && !npc->get_IsVistor() && !npc->get_IsDeath() &&
         npc->Leave == 0;
}
void takeBack(Thing* thing) { as<Npc>(thing)->SetCamp(g_emFightCamp::Player, false); }

// On no cell, and with nobody
bool isNowhere(Thing* thing) {
  if (thing->AtG) return false;
  if (auto npc = as<Npc>(thing))
    return npc->get_IsRealPlayerThing() && !npc->get_IsDeath() && !npc->IsGod && !npc->get_IsOutsTypeNpc();
  auto item = as<ItemThing>(thing);
  return item && item->InWhoseBag < 1 && item->InWhoseHand < 1 && item->EquipByWho < 1 && !item->get_IsInRemote();
}
void putBack(Thing* thing) {
  Map* map = thing->get_map();
  const int last = thing->LastWalkable > 0 ? thing->LastWalkable : map->BornCenter;
  if (auto item = as<ItemThing>(thing))
    map->DropItem(item, last, {});
  else
    thing->SetPostion(std::max(map->GetWalkableAround(last), last));
}

// Saves name them by their place here.
const Way AllWays[] = {
    {"LockMove", isSet<&Npc::m_bLockMove>, [](Thing* npc) { as<Npc>(npc)->set_LockMove(false); }},
    {"LockStep", isSet<&Npc::LockStep>, [](Thing* npc) { as<Npc>(npc)->LockStep = false; }},
    {"RPGMode", isSet<&Npc::RPGMode>,
     [](Thing* thing) {
       auto npc = as<Npc>(thing);
       npc->RPGMode = false;
       npc->InitBehaviour();
     }},
    {.member = "Hide",
     .isOn = [](Thing* t) { return t->Hide && !t->HasSpecialFlag(Flag::FLAG_FIGHTHIDE) && !isShelved(t); },
     .end =
         [](Thing* thing) {
           thing->Hide = false;
           if (as<Npc>(thing)) thing->SetPostion(thing->Key, true);
         },
     .ofAll = true},
    ByFlag<Flag::FLAG_MAGICING>,
    ByFlag<Flag::FLAG_INVISIBLE_THING>,
    {.member = "ActLogicDisable",
     .isOn = [](Thing* thing) { return thing->ActLogicDisable; },
     .end = [](Thing* thing) { thing->ActLogicDisable = false; },
     .ofAll = true},
    {.member = "ActDisable",  // goods the player allows himself
     .isOn = [](Thing* thing) { return thing->ActDisable && thing->ThingType != g_emThingType::Item; },
     .end = [](Thing* thing) { thing->SetActable(true); },
     .ofAll = true},
    {.member = "MoveSpeed",
     .isOn = [](Thing* thing) { return as<Npc>(thing) && as<Npc>(thing)->GetProperty("MoveSpeed") <= 0; },
     .end = [](Thing* thing) { as<Npc>(thing)->PropertyMgr->RemovePropertyOverwrite("MoveSpeed"); }},
    {.member = "OriCamp", .isOn = isOnOtherSide, .end = takeBack, .isAway = true},
    {.member = "SetCamp", .isOn = isOnOtherSide, .end = takeBack, .isAway = true, .mayStay = true},
    {.member = "PickUp", .isOn = isNowhere, .end = putBack, .ofAll = true, .isAway = true},
};

bool begins(const Way& way, std::string_view member, const Value* given, int count) {
  if (member == "SetPropertyOverwrite")
    return way.member == "MoveSpeed" && count > 1 && given[0].toText() == "MoveSpeed" && given[1].toDouble() <= 0;
  if (member == "SetActable" && way.member == "ActDisable") return count > 0 && !given[0].toBool();
  if (way.member == "PickUp") return member == way.member;
  if (!member.ends_with(way.member) || count == 0) return false;
  if (way.isOn == isOnOtherSide) return given[0].toWhole() != int(g_emFightCamp::Player);
  if (way.flag == Flag::None) return given[0].toBool();
  return (member.starts_with("Set") || member.starts_with("Add")) && given[0].toWhole() == int(way.flag) &&
         (count == 1 || given[1].toWhole() > 0);
}

HeldByScript* stepOf(Thing* thing) {
  auto step = thing->GetStep<HeldByScript>();
  if (!step) thing->AddStep(step = new HeldByScript);
  return step;
}

bool isOthersPerson(Thing* thing) { return thing->ThingType == g_emThingType::Npc && !thing->get_IsPlayerThing(); }

void noteReserved(LockTool& lock, std::string_view member, const Value* given, int count) {
  const bool takes = member == "Lock";
  if ((!takes && member != "UnLock") || count < 2) return;
  Thing* thing = lock.get_Owner();
  if (!thing || &lock != thing->Lock || isOthersPerson(thing)) return;
  auto who = as<Thing>(given[0].counted());
  const int id = who ? who->ID : int(given[0].toWhole()), units = int(given[1].toWhole());
  if (units < 1 || (takes && lock.get_FreeCount() < units)) return;
  if (GivenNames::isByMod() && (takes || thing->GetStep<HeldByScript>()))
    stepOf(thing)->reserve(id, takes ? units : -units);
}

void noteHold(Object* self, std::string_view member, const Value* given, int count) {
  if (auto lock = as<LockTool>(self)) return noteReserved(*lock, member, given, count);
  if (auto mgr = as<NpcPropertyMgr>(self); mgr && member == "BanJob" && count > 0) {
    const bool bans = count == 1 || given[1].toBool();
    if (mgr->me->get_IsPlayerThing() && GivenNames::isByMod() && (bans || mgr->me->GetStep<HeldByScript>()))
      stepOf(mgr->me)->banJob(g_emBehaviourWorkKind(given[0].toWhole()), bans);
    return;
  }
  if (auto mgr = as<NpcPropertyMgr>(self)) self = mgr->me;
  // Whom the player steers by clicks, the map knows only until the game is saved.
  Thing* thing = as<Thing>(member == "EnterRPGMode" && count > 0 ? given[0].toObject() : self);
  if (!thing || isOthersPerson(thing)) return;
  for (int i = 0; i < int(std::size(AllWays)); ++i) {
    if (!AllWays[i].ofAll && thing->ThingType != g_emThingType::Npc) continue;
    if (AllWays[i].isOn == isNowhere && !thing->AtG) continue;  // there was no place to take it from
    const bool holds = self == thing ? begins(AllWays[i], member, given, count) : AllWays[i].member == "RPGMode";
    if (!holds || !GivenNames::isByMod()) continue;
    stepOf(thing)->hold(i);
  }
}
[[maybe_unused]] const auto Prepared = beforeScriptChange = noteHold;

}  // namespace

void HeldByScript::hold(int way) {
  Ways |= 1 << way;
  takeHold();
}

void HeldByScript::banJob(g_emBehaviourWorkKind job, bool ban) {
  Bans[job] = std::max(0, Bans.get(job) + (ban ? 1 : -1));
  if (ban) takeHold();
}

void HeldByScript::reserve(int who, int count) {
  Reserved[who] = std::max(0, Reserved.get(who) + count);
  if (count > 0) takeHold();
}

void HeldByScript::takeHold() {
  Mod = ModFaults::modAt(ScriptLimits::placeOfAuthor(ScriptLimits::caller()));
  isLeftBehind_ = isModGone_ = false;
  Alone = 0;
}

void HeldByScript::OnAfterLoad(Thing*) {
  isModGone_ = Mod.empty() ? goneMods.hadScripts : !ModsMgr::Instance->FindMod(Mod, {}, true);
}

bool HeldByScript::keepsFromWork(Npc* npc, bool ends) {
  bool keeps = false;
  for (auto& [job, count] : Bans) {
    keeps |= count > 0;
    for (int i = 0; ends && i < count; ++i) npc->PropertyMgr->BanJob(job, false);
  }
  return keeps;
}

bool HeldByScript::keepsReserved(LockTool& lock, bool ends) {
  bool keeps = false;
  for (auto& [who, count] : Reserved) {
    keeps |= count > 0 && lock.GetOwerCout(who) > 0;
    if (ends) lock.UnLock(who, count);
  }
  return keeps;
}

// The script of a thing, or of an effect that somebody has, comes back with the save and lets go by itself.
static bool hasScriptOf(const Str& mod, Thing* thing) {
  const auto isOfMod = [&](const Str& flag) { return !flag.empty() && modNameIn(flag) == mod; };
  if (thing->luaclass && isOfMod(thing->FromMod)) return true;
  auto npc = as<Npc>(thing);
  const auto isOne = [&](auto& effect) { return effect->helper && isOfMod(effect->def->FromMod); };
  return npc && std::ranges::any_of(npc->PropertyMgr->m_lisModifiers, isOne);
}

bool HeldByScript::keepsAway(Thing* thing) const {
  for (int i = 0; i < int(std::size(AllWays)); ++i)
    if (Ways & 1 << i && AllWays[i].isAway && AllWays[i].isOn(thing)) return true;
  return false;
}

ThingStepRes HeldByScript::OnStep(Thing* thing, float dt) {
  // Whoever was held this long while the script was there is meant to stay.
  constexpr float Longest = 2 * DaySeconds;
  if (Seconds < Longest) (isLeftBehind_ && !hasScriptOf(Mod, thing) ? Alone : Seconds) += dt;
  const bool isLong = Seconds + Alone >= Longest, isForgotten = isLong && Seconds < Longest;
  const bool ends = isModGone_ || isForgotten;
  bool isHeld = keepsReserved(*thing->Lock, ends);
  if (auto npc = as<Npc>(thing)) isHeld |= keepsFromWork(npc, ends);
  for (int i = 0; i < int(std::size(AllWays)); ++i) {
    if (!(Ways & 1 << i) || !AllWays[i].isOn(thing)) continue;
    if (AllWays[i].mayStay && isLong && !isModGone_) continue;
    isHeld = true;
    if (ends) AllWays[i].end(thing);
  }
  if (isHeld && isForgotten)
    ModFaults::tellOf(Mod, formatText("{0} was held by a script when the game was saved, and goes on now, as no script "
                                      "has let go since. OnInit is the place for that",
                                      thing->GetName()));
  if (isHeld && !ends) return ThingStepRes::emContinue;
  if (as<Npc>(thing) && SchoolMgr::Instance) SchoolMgr::Instance->UpdateCountNextStep();
  return ThingStepRes::emDestroySelf;
}

}  // namespace Tolvaran::ThingStep

#include "npc/held_by_script.inc"
