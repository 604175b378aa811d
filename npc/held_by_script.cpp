#include "npc/held_by_script.h"

#include "core/script/before_call.h"
#include "core/script/given_names.h"
#include "core/script/limits.h"
#include "core/text/format.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/game_time.h"
#include "map/map.h"
#include "mods/mod_faults.h"
#include "mods/mods_in_saves.h"
#include "mods/mods_mgr.h"
#include "npc/npc_property_mgr.h"

namespace Tolvaran::ThingStep {

using Flag = g_emNpcSpecailFlag;

namespace {

struct Way {
  std::string_view member;  // and the operations that end like it
  bool (*isOn)(Npc*);
  void (*end)(Npc*);
  Flag flag = Flag::None;  // for those that are one
};

template <Flag flag>
constexpr Way ByFlag{"SpecialFlag", [](Npc* npc) { return npc->HasSpecialFlag(flag); },
                     [](Npc* npc) { npc->SetSpecialFlag(flag, 0); }, flag};

// Saves name them by their place here.
const Way AllWays[] = {
    {"LockMove", [](Npc* npc) { return npc->m_bLockMove; }, [](Npc* npc) { npc->set_LockMove(false); }},
    {"LockStep", [](Npc* npc) { return npc->LockStep; }, [](Npc* npc) { npc->LockStep = false; }},
    {"RPGMode", [](Npc* npc) { return npc->RPGMode; },
     [](Npc* npc) {
       npc->RPGMode = false;
       npc->InitBehaviour();
     }},
    {"Hide", [](Npc* npc) { return npc->Hide && !npc->HasSpecialFlag(Flag::FLAG_FIGHTHIDE); },  // not on a journey
     [](Npc* npc) {
       npc->Hide = false;
       npc->SetPostion(npc->Key, true);
     }},
    ByFlag<Flag::FLAG_MAGICING>,
    ByFlag<Flag::FLAG_INVISIBLE_THING>,
};

bool begins(const Way& way, std::string_view member, const Value* given, int count) {
  if (!member.ends_with(way.member) || count == 0) return false;
  if (way.flag == Flag::None) return given[0].toBool();
  return (member.starts_with("Set") || member.starts_with("Add")) && given[0].toWhole() == int(way.flag) &&
         (count == 1 || given[1].toWhole() > 0);
}

HeldByScript* stepOf(Npc* npc) {
  auto step = npc->GetStep<HeldByScript>();
  if (!step) npc->AddStep(step = new HeldByScript);
  return step;
}

void noteHold(Object* self, std::string_view member, const Value* given, int count) {
  if (auto mgr = as<NpcPropertyMgr>(self); mgr && member == "BanJob" && count > 0) {
    const bool bans = count == 1 || given[1].toBool();
    if (mgr->me->get_IsPlayerThing() && GivenNames::isByMod() && (bans || mgr->me->GetStep<HeldByScript>()))
      stepOf(mgr->me)->banJob(g_emBehaviourWorkKind(given[0].toWhole()), bans);
    return;
  }
  // Whom the player steers by clicks, the map knows only until the game is saved.
  Npc* npc = as<Npc>(member == "EnterRPGMode" && count > 0 ? given[0].toObject() : self);
  if (!npc || !npc->get_IsPlayerThing()) return;
  for (int i = 0; i < int(std::size(AllWays)); ++i) {
    const bool holds = self == npc ? begins(AllWays[i], member, given, count) : AllWays[i].member == "RPGMode";
    if (!holds || !GivenNames::isByMod()) continue;
    stepOf(npc)->hold(i);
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

void HeldByScript::takeHold() {
  Mod = ModFaults::modAt(ScriptLimits::placeOfAuthor(ScriptLimits::caller()));
  isLeftBehind_ = isModGone_ = false;
  Alone = 0;
}

void HeldByScript::OnAfterLoad(Npc*) {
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

ThingStepRes HeldByScript::OnStep(Npc* npc, float dt) {
  // Whoever was held this long while the script was there is meant to stay.
  constexpr float Longest = 2 * DaySeconds;
  (isLeftBehind_ ? Alone : Seconds) += dt;
  const bool isForgotten = Seconds < Longest && Seconds + Alone >= Longest;
  const bool ends = isModGone_ || isForgotten;
  bool isHeld = keepsFromWork(npc, ends);
  for (int i = 0; i < int(std::size(AllWays)); ++i) {
    if (!(Ways & 1 << i) || !AllWays[i].isOn(npc)) continue;
    isHeld = true;
    if (ends) AllWays[i].end(npc);
  }
  if (isHeld && isForgotten)
    ModFaults::tellOf(Mod, formatText("{0} was held by a script when the game was saved, and goes on now, as no script "
                                      "has let go since. OnInit is the place for that",
                                      npc->GetName()));
  return isHeld && !ends ? ThingStepRes::emContinue : ThingStepRes::emDestroySelf;
}

}  // namespace Tolvaran::ThingStep

#include "npc/held_by_script.inc"
