// How the things of a world move on. Most are stepped in turns, a few each tick; who died is dropped at the end.
#include <set>

#include "core/files/script_reach.h"
#include "core/script/faults.h"
#include "core/script/own_step.h"
#include "core/state/raised.h"
#include "defs/enums/enemy_type.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/thing_type.h"
#include "engine/app/guarded.h"
#include "game/game_main.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/map.h"
#include "npc/fetching.h"
#include "npc/held_by_script.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "things/crowd.h"
#include "things/thing_mgr.h"
#include "work/orders/command_mgr.h"

namespace Tolvaran {

// If a script has spoilt one thing, the others still get their step.
template <class F>
static void takeTurn(Thing* t, F&& turnOf) {
  if (OwnStep::rests(t)) return;
  try {
    OwnStep turn(t);
    Faults::contain(turnOf);
  } catch (const std::exception& e) { Engine::warnOnce(e.what()); }
}
static void step(Thing* t, float dt) {
  takeTurn(t, [&] { t->Step(dt); });
}

// Of somebody who isn't on the map only this counts: a script may have taken him off it.
static void stepHold(Npc* npc, float dt) {
  using Hold = ThingStep::HeldByScript;
  if (!npc->GetStep<Hold>()) return;
  takeTurn(npc, [&] {
    auto& steps = npc->m_listStep;
    for (int i = steps.Count() - 1; i >= 0; --i)
      if (i < steps.Count() && as<Hold>(steps[i])) npc->stepAttachedAt(i, dt);
  });
}

void ThingMgr::Step(float dt) {
  if (stepping_ && ScriptActs::now()) throw std::logic_error("the things are taking their step");
  {
    const Raised stepping(stepping_);
    Crowd::changed();
    stepSlowly(dt);
    stepEachTick(dt);
    NpcJobStep(dt);
    stepNpcs(dt);
    dropGone();
  }
  for (auto& thing : late_)
    if (!thing->ListDelayRemoveUseInThingMgrStep) file(thing, nullptr);
  late_.Clear();
  constexpr size_t Many = 300;  // to find out what scripts still have takes some milliseconds
  dropForgotten(Many);
}

// Notes a thing that goes, and tells whether it can be stepped. One that ended stays while commands still need it.
bool ThingMgr::canStep(Thing* t, int index, StepList list) {
  if (t->D >= 1)
    ended_.push_back({t, index, list});
  else if (!t->IsValid && !CommandMgr::Instance->ThingHaveCommand(t))
    gone_.push_back({t, index, list});
  return t->D < 1 && t->IsValid;
}

static bool sleepsWhileTeaching(Thing* t) {
  return t->ThingType == g_emThingType::Plant && GameMain::Instance->TeachMode;
}

// A slice of the things that change slowly. Each gets the time that the last whole round took.
void ThingMgr::stepSlowly(float dt) {
  constexpr int MostThings = 100;
  slowTime_ += dt;
  for (int handled = 0; handled < MostThings;) {
    if (++slowIndex_ >= slow_.Count()) {
      lastSlowTime_ = std::exchange(slowTime_, 0.f);
      slowIndex_ = -1;
      if (std::exchange(firstRound_, false)) AreaMgr::Instance->AfterLoad2();
      return;
    }
    Thing* t = slow_[slowIndex_];
    size_t noted = ended_.size() + gone_.size();
    if (canStep(t, slowIndex_, Slowly) && !sleepsWhileTeaching(t)) step(t, lastSlowTime_);
    if (ended_.size() + gone_.size() == noted) ++handled;
  }
}

void ThingMgr::stepEachTick(float dt) {
  for (int i = 0; i < eachTick_.Count(); ++i) {
    Thing* t = eachTick_[i];
    if (canStep(t, i, EachTick) && !sleepsWhileTeaching(t)) step(t, dt);
  }
}

void ThingMgr::stepNpcs(float dt) {
  for (int i = 0; i < NpcList.Count(); ++i) {
    fetchBehind(NpcList, i);
    Npc* npc = NpcList[i];
    if (canStep(npc, i, Npcs)) npc->AtG ? step(npc, dt) : stepHold(npc, dt);
  }
}

void ThingMgr::dropGone() {
  for (auto& end : ended_) {
    Engine::guarded("the end of a thing", [&] { RemoveThing(end.thing); });
    gone_.push_back(end);
  }
  ended_.clear();
  if (gone_.empty()) return;
  std::sort(gone_.begin(), gone_.end());
  std::set<g_emThingType> kinds;
  std::vector<Thing*> went;
  for (auto drop = gone_.rbegin(); drop != gone_.rend(); ++drop) {  // from the back, so that the places stay right
    Thing* t = drop->thing;
    t->ListDelayRemoveUseInThingMgrStep = true;
    kinds.insert(t->ThingType);
    went.push_back(t);
    if (drop->list == Npcs)
      NpcList.RemoveAt(drop->index);
    else
      (drop->list == Slowly ? slow_ : eachTick_).RemoveAt(drop->index);
    if (drop->list == Slowly && drop->index <= slowIndex_) --slowIndex_;
    forget(t);
    if (t->ThingType == g_emThingType::Npc) NpcRelation::somebodyWent();
  }
  std::ranges::sort(went);
  // Only the references are compared: to ask thousands of things whether they go would take long.
  auto dropped = [&went](auto& t) { return std::ranges::binary_search(went, t.get()); };
  for (auto kind : kinds) m_mapThings[int(kind)].RemoveAll(dropped);
  if (kinds.contains(g_emThingType::Npc) || kinds.contains(g_emThingType::Item)) sortthings.RemoveAll(dropped);
  gone_.clear();
  if (kinds.contains(g_emThingType::Npc)) Crowd::changed();
}

// Idle NPCs look for work, a few in each tick: it is the dearest thing they do.
void ThingMgr::NpcJobStep(float dt) {
  constexpr int MostNpcs = 11, MostSearches = 3;
  jobTime_ += dt;
  int crowd = NpcList.Count() / 100;
  for (int handled = 0, searches = 0; ++jobIndex_ < NpcList.Count();) {
    Npc* npc = NpcList[jobIndex_];
    if (crowd >= 2 && passedOver(npc, crowd)) continue;
    if (OwnStep::rests(npc)) continue;
    OwnStep turn(npc);
    if (!npc->IsValid || npc->JobStep(lastJobTime_)) ++searches;
    if (++handled >= MostNpcs || searches >= MostSearches) return;
  }
  lastJobTime_ = std::exchange(jobTime_, 0.f);
  jobIndex_ = -1;
  ++jobRound_;
}

// In a crowd, animals that none of the player's people sees search only in turns. The turn goes by their number: in the
// order of the list, some would never have one.
bool ThingMgr::passedOver(Npc* npc, int share) const {
  if (npc->get_IsPlayerThing() || npc->get_RaceType() != g_emNpcRaceType::Animal || npc->get_InLight()) return false;
  return (npc->ID + jobRound_) % (share + 1) != 0;
}

void ThingMgr::Render(float dt) {
  if (Stage::Get().get_Silent() || GameMain::Instance->DebugMode || !World::Instance || !World::Instance->map) return;
  Map* map = World::Instance->map;
  for (auto& [kind, things] : m_mapThings) {
    auto type = g_emThingType(kind);
    if (type > g_emThingType::Building) continue;
    for (auto& t : things) {
      if (!t->AtG || !t->IsValid) continue;
      bool render = t->get_NeedRender();
      if (!render && type == g_emThingType::Npc)
        render = t->get_IsPlayerThing() || !map->IsInDark(t->Key, true) ||
                 as<Npc>(t.get())->EnemyType == g_emEnemyType::Attacker;
      if (!render && type == g_emThingType::Building)
        render = Stage::Get().InCamera(t->Key) && (t->get_IsPlayerThing() || !map->IsInDark(t->Key, true));
      if (render) t->Render(dt);
    }
  }
}

void ThingMgr::CheckRenderLod(float) {
  if (Stage::Get().get_Silent() || GameMain::Instance->TeachMode) return;
  for (auto type : {g_emThingType::Building, g_emThingType::Plant})
    for (auto& t : GetThingList(type))
      if (ThingPicture* view = t->AtG && t->IsValid ? t->picture() : nullptr)
        Stage::Get().InCamera(t->Key) ? view->DoLod() : view->SetLod(1);
}

}  // namespace Tolvaran
