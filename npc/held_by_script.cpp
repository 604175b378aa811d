/*
 * Notes what mod scripts do to the player's people and to goods, so that it can be undone when no
 * script does it any more. noteHold sees a script's change before it happens and sorts it by the
 * kind of object; what counts as a hold goes into a HeldByScript step of the thing. From then on
 * OnStep compares the notes with the thing, ends the holds if the mod is gone or the hold is
 * forgotten, and removes the step once nothing is held. Both sides share AllWays: a bit in Ways is
 * a place in that table.
 */
#include "npc/held_by_script.h"

#include "core/script/before_call.h"
#include "core/script/given_names.h"
#include "core/text/format.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/npc_damage_pack_unit.h"
#include "game/runtime_var.h"
#include "game/script_bearer.h"
#include "game/world.h"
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

// What a script is about to do
struct Change {
  Thing* thing;
  std::string_view member;
  const Value* given;
  int count;
};

// A member is written, or one of the operations that end like it is called.
bool turnsOn(const Change& change, std::string_view member) {
  // Only the end of the name has to match, so "set_LockMove" counts as "LockMove". Writing false
  // begins nothing.
  return change.member.ends_with(member) && change.count > 0 && change.given[0].toBool();
}

// One kind of hold. begins judges a change that hasn't happened yet, isOn looks at the thing
// afterwards, and end undoes it. As isOn is asked at each step, it doesn't matter who ended the
// hold.
struct Way {
  std::string_view member;
  bool (*isOn)(Thing*);
  void (*end)(Thing*);
  bool (*begins)(const Change&, std::string_view member) = turnsOn;  // whether a change does it
  bool ofAll = false;                                                // not only of people
  bool isAway = false;                                               // he isn't among the player's people meanwhile
  bool mayStay = false;  // perhaps for good: a story lets somebody leave as a play does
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
bool raises(const Change& change, std::string_view member) {
  // A call without an amount counts as raising the flag. With an amount of 0, as ByFlag itself
  // uses to end it, nothing begins.
  const bool mayRaise = change.member.starts_with("Set") || change.member.starts_with("Add");
  return mayRaise && change.member.ends_with(member) && change.count > 0 && change.given[0].toWhole() == int(flag) &&
         (change.count == 1 || change.given[1].toWhole() > 0);
}
template <Flag flag>
constexpr Way ByFlag{"SpecialFlag", [](Thing* npc) { return npc->HasSpecialFlag(flag); },
                     [](Thing* npc) { npc->SetSpecialFlag(flag, 0); }, raises<flag>};

bool forbidsActs(const Change& change, std::string_view member) {
  // SetActable has the opposite sense of ActDisable: false begins the hold.
  if (change.member == "SetActable") return change.count > 0 && !change.given[0].toBool();
  return turnsOn(change, member);
}

bool stops(const Change& change, std::string_view member) {
  // Only an overwrite with 0 or less counts; somebody who is merely slowed isn't noted.
  return change.member == "SetPropertyOverwrite" && change.count > 1 && change.given[0].toText() == member &&
         change.given[1].toDouble() <= 0;
}

bool changesSides(const Change& change, std::string_view member) {
  // A plain write to Camp goes to the SetCamp entry alone, and so counts as a change that may
  // stay.
  const bool isIt = change.member.ends_with(member) || (change.member == "Camp" && member == "SetCamp");
  return isIt && change.count > 0 && change.given[0].toWhole() != int(g_emFightCamp::Player);
}

bool isOnOtherSide(Thing* thing) {
  auto npc = as<Npc>(thing);
  return npc && npc->get_IsSmartRace() && !npc->get_IsPlayerThing() && !npc->get_IsVistor() && !npc->get_IsDeath() &&
         npc->Leave == 0;
}
void takeBack(Thing* thing) { as<Npc>(thing)->SetCamp(g_emFightCamp::Player, false); }

bool takesAway(const Change& change, std::string_view member) {
  // AtG still has its old value here, so only what stands on the map now can be taken from it.
  const bool isMarked = change.member == "AtG" && change.count > 0 && !change.given[0].toBool();
  return (isMarked || change.member == member) && change.thing->AtG;
}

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
    thing->SetPostion(std::max(map->GetWalkableAround(last), last), true);  // his cell may have stayed the same
}

// Saves name them by their place here.
const Way AllWays[] = {
    {"LockMove", isSet<&Npc::m_bLockMove>, [](Thing* npc) { as<Npc>(npc)->set_LockMove(false); }},
    {"LockStep", isSet<&Npc::LockStep>, [](Thing* npc) { as<Npc>(npc)->LockStep = false; }},
    {"RPGMode", isSet<&Npc::RPGMode>,
     [](Thing* thing) {
       auto npc = as<Npc>(thing);
       // Cleared first, so that InitBehaviour already finds the mode off.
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
     .begins = forbidsActs,
     .ofAll = true},
    {.member = "MoveSpeed",
     .isOn = [](Thing* thing) { return as<Npc>(thing) && as<Npc>(thing)->GetProperty("MoveSpeed") <= 0; },
     .end = [](Thing* thing) { as<Npc>(thing)->PropertyMgr->RemovePropertyOverwrite("MoveSpeed"); },
     .begins = stops},
    {.member = "OriCamp", .isOn = isOnOtherSide, .end = takeBack, .begins = changesSides, .isAway = true},
    {.member = "SetCamp",
     .isOn = isOnOtherSide,
     .end = takeBack,
     .begins = changesSides,
     .isAway = true,
     .mayStay = true},
    {.member = "PickUp", .isOn = isNowhere, .end = putBack, .begins = takesAway, .ofAll = true, .isAway = true},
};

// The hold that the mod at work has begun since the game was loaded, perhaps just now
HeldByScript& holdOn(Thing* thing, const auto& isIt) {
  // Steps from before the load are passed over, so what a mod does anew gets a step of its own,
  // while a repeat in the same game joins the step that is there. isIt keeps different holds of
  // one mod apart.
  const Str mod = ModFaults::modOfRunningFile();
  for (auto& step : thing->GetAllStep<HeldByScript>())
    if (!step->isLeftBehind() && step->Mod == mod && isIt(*step)) return *step;
  Ref step = new HeldByScript;
  step->begin();
  thing->AddStep(step);
  return *step;
}

// Bans and reserved pieces add up. This takes them from the notes, those of the mod at work and the latest first; or,
// if it only begins to do them anew, those that it had before the game was loaded. Gives their number.
int takeNoted(Thing* thing, int most, bool isAnew, const auto& countIn) {
  constexpr double Beginning = 1;  // in which scripts begin anew, some with the first steps
  if (isAnew && World::Instance && World::Instance->BeginSecond > Beginning) return 0;
  const Str mod = ModFaults::modOfRunningFile();
  const auto steps = thing->GetAllStep<HeldByScript>();
  int taken = 0;
  // To let go of 3 with two own notes of 2 takes 2 from the later and 1 from the earlier, which
  // keeps 1. Notes of other mods are touched only if the own ones don't suffice.
  for (bool ofOthers : {false, true})
    for (int i = steps.Count(); i-- > 0;) {
      if ((steps[i]->Mod != mod) != ofOthers || (isAnew && (ofOthers || !steps[i]->isLeftBehind()))) continue;
      int* count = countIn(*steps[i]);
      const int part = count ? std::min(*count, most - taken) : 0;
      if (part > 0) *count -= part;
      taken += part;
    }
  return taken;
}

bool isOthersPerson(Thing* thing) { return thing->ThingType == g_emThingType::Npc && !thing->get_IsPlayerThing(); }

// UnLock only shortens the notes. Lock first gives back what the same mod had reserved before the
// load: if that was 4 and its script asks for 4 again at the start, the 4 are released here, and
// the call that follows leaves 4 reserved instead of 8.
void noteReserved(LockTool& lock, std::string_view member, const Value* given, int count) {
  const bool takes = member == "Lock";
  if ((!takes && member != "UnLock") || count < 2 || !GivenNames::isByMod()) return;
  Thing* thing = lock.get_Owner();
  if (!thing || &lock != thing->Lock || isOthersPerson(thing)) return;
  auto who = as<Thing>(given[0].counted());
  const int id = who ? who->ID : int(given[0].toWhole()), units = int(given[1].toWhole());
  const auto countIn = [id](HeldByScript& held) { return held.Reserved.find(id); };
  // What he has reserved already counts as free here, since some of it may be given back below.
  if (units < 1 || (takes && lock.get_FreeCount() + lock.GetOwerCout(id) < units)) return;
  const int noted = takeNoted(thing, units, takes, countIn);
  if (!takes) return;
  lock.UnLock(id, noted);  // it is about to reserve them again
  // Asked after the release, so that the pieces just given back count. A call that still finds too
  // few isn't noted.
  if (lock.get_FreeCount() >= units) holdOn(thing, countIn).Reserved[id] += units;
}

// Works as noteReserved does, one ban at a time. The caller makes sure that there is a first
// value; without a second the call counts as a ban.
void noteBan(Npc* npc, const Value* given, int count) {
  if (!npc->get_IsPlayerThing() || !GivenNames::isByMod()) return;
  const auto job = g_emBehaviourWorkKind(given[0].toWhole());
  const bool bans = count == 1 || given[1].toBool();
  const auto countIn = [job](HeldByScript& held) { return held.Bans.find(job); };
  const int noted = takeNoted(npc, 1, bans, countIn);
  if (!bans) return;
  if (int* all = npc->PropertyMgr->BanJobMap.find(job)) *all -= noted;  // it is about to add it again
  ++holdOn(npc, countIn).Bans[job];
}

void noteWay(Thing* thing, int way) {
  if (!GivenNames::isByMod()) return;
  // The step has to be looked up before the bits are cleared, because it is found by its bit. An
  // older step that loses its bit has nothing left to hold and goes when it next steps.
  HeldByScript& held = holdOn(thing, [way](HeldByScript& one) { return one.Ways & 1 << way; });
  for (auto& step : thing->GetAllStep<HeldByScript>()) step->Ways &= ~(1 << way);  // it is of whoever does it last
  held.Ways = 1 << way;
}

// Runs ahead of the change, so a note may be for something that then has no effect; OnStep finds
// isOn false and drops it. The order matters: locks and bans are dealt with before the object is
// taken for a thing with ways.
void noteHold(Object* self, std::string_view member, const Value* given, int count) {
  if (auto rules = as<RuntimeVar>(self); rules && count > 0) return rules->noteScript(member, given[0]);
  if (auto harm = as<NpcDamagePackUnit>(self); harm && harm->Name.empty()) {  // new
    harm->Mod = ModFaults::modAtWork();
    harm->Bearer = bearerAtWork();
    // While the game begins, it may make some that it only uses later.
    harm->isOfStart = RuntimeVar::get_Var()->SetsAnew && RuntimeVar::get_Var()->IsWithoutStart;
  }
  if (auto lock = as<LockTool>(self)) return noteReserved(*lock, member, given, count);
  if (auto mgr = as<NpcPropertyMgr>(self)) {
    if (member == "BanJob" && count > 0) return noteBan(mgr->me, given, count);
    self = mgr->me;
  }
  // Whom the player steers by clicks, the map knows only until the game is saved.
  Thing* thing = as<Thing>(member == "EnterRPGMode" && count > 0 ? given[0].toObject() : self);
  if (!thing || isOthersPerson(thing)) return;
  for (int i = 0; i < int(std::size(AllWays)); ++i) {
    const Way& way = AllWays[i];
    if (!way.ofAll && thing->ThingType != g_emThingType::Npc) continue;
    if (way.begins({thing, member, given, count}, way.member)) noteWay(thing, i);
  }
}
// The assignment in the initializer puts the hook in place while the program's globals are set up.
[[maybe_unused]] const auto Prepared = beforeScriptChange = noteHold;

}  // namespace

// A step starts out as left behind, and this clears the mark. As the mark isn't saved, a step that
// comes back with a save has it again.
void HeldByScript::begin() {
  hold_.begin();
  isLeftBehind_ = false;
}

void HeldByScript::OnAfterLoad(Thing*) {
  // The present name comes first: goneMods is asked by it, and later the notes are matched by it
  // with the mod at work.
  Mod = ModsMgr::NameNow(Mod);
  isModGone_ = goneMods.haveLeft(Mod);
}

bool HeldByScript::keepsFromWork(Npc* npc, bool ends) {
  bool keeps = false;
  for (auto& [job, count] : Bans) {
    keeps |= count > 0;
    // Bans add up, so a count of 2 takes two calls to lift. The counts may stay as they are,
    // because OnStep removes the step right after.
    for (int i = 0; ends && i < count; ++i) npc->PropertyMgr->BanJob(job, false);
  }
  return keeps;
}

bool HeldByScript::keepsReserved(LockTool& lock, bool ends) {
  bool keeps = false;
  for (auto& [who, count] : Reserved) {
    // A note counts only while he still has pieces in the lock, so the step can go once they are
    // released in another way.
    keeps |= count > 0 && lock.GetOwerCout(who) > 0;
    if (ends) lock.UnLock(who, count);
  }
  return keeps;
}

// The script of a thing, or of an effect that somebody has, comes back with the save and lets go by itself.
static bool hasScriptOf(const Str& mod, Thing* thing) {
  const auto isOfMod = [&](const Str& flag) { return !flag.empty() && ModsMgr::NameNow(modNameIn(flag)) == mod; };
  if (thing->luaclass && isOfMod(thing->FromMod)) return true;
  auto npc = as<Npc>(thing);
  const auto isOne = [&](auto& effect) { return effect->helper && isOfMod(effect->def->FromMod); };
  return npc && std::ranges::any_of(npc->PropertyMgr->m_lisModifiers, isOne);
}

// Joins the ways of all steps and then asks the thing itself, as a note may outlast what it noted.
// Only OriCamp, SetCamp and PickUp are marked isAway.
bool HeldByScript::keepsAway(Thing* thing) {
  int ways = 0;
  for (auto& step : thing->GetAllStep<HeldByScript>()) ways |= step->Ways;
  for (int i = 0; i < int(std::size(AllWays)); ++i)
    if (ways & 1 << i && AllWays[i].isAway && AllWays[i].isOn(thing)) return true;
  return false;
}

// Time passes first, since whether the hold is forgotten depends on it. Then reserved pieces, bans
// and ways are checked and, if ends is set, undone in the same go. The step stays only while
// something is held and nothing ends it.
ThingStepRes HeldByScript::OnStep(Thing* thing, float dt) {
  hold_.pass(dt, hasScriptOf(Mod, thing));
  const bool isForgotten = hold_.isForgotten(), ends = isModGone_ || isForgotten;
  bool isHeld = keepsReserved(*thing->Lock, ends);
  if (auto npc = as<Npc>(thing)) isHeld |= keepsFromWork(npc, ends);
  for (int i = 0; i < int(std::size(AllWays)); ++i) {
    if (!(Ways & 1 << i) || !AllWays[i].isOn(thing)) continue;
    // After a long time a change of camp is taken as lasting: it no longer holds, and he isn't
    // brought back. If the mod is gone, he is brought back all the same.
    if (AllWays[i].mayStay && hold_.isLong() && !isModGone_) continue;
    isHeld = true;
    if (ends) AllWays[i].end(thing);
  }
  if (isHeld && isForgotten)
    ModFaults::tellOf(Mod, formatText("{0} was held by a script when the game was saved, and goes on now, as no script "
                                      "has let go since. OnInit is the place for that",
                                      thing->GetName()));
  if (isHeld && !ends) return ThingStepRes::emContinue;
  // keepsAway reads these steps, so its answer may change when this one goes.
  if (as<Npc>(thing) && SchoolMgr::Instance) SchoolMgr::Instance->UpdateCountNextStep();
  return ThingStepRes::emDestroySelf;
}

}  // namespace Tolvaran::ThingStep

#include "npc/held_by_script.inc"
