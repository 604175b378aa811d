/*
 * Turns what happens to the player's people into moods, bonds and scores. The constructor
 * registers a handler per event with EventMgr, and Destroy takes them off again. A person put down
 * is introduced to those he doesn't know yet by raising FristMeet both ways, and that handler
 * works out what one thinks of the other. Death, expulsion and defection go through eachMourner,
 * which finds each survivor's row in LOSSES by his closest relation to the one who is gone. Deaths
 * of strangers branch off early.
 */
#include "npc/mind/npc_event.h"
#include "assets/tf_mgr.h"
#include "defs/enums/npc_specail_flag.h"
#include "engine/app/guarded.h"
#include "fight/last_hitter.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/main_manager.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/facour_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_feature_mgr.h"
#include "npc/population/npc_mgr.h"
#include "practice/npc_practice.h"
#include "things/thing_mgr.h"
#include "world/enums/school_score_type.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/schools/sect_numbers.h"
#include "world/sect_tasks/school_task_data.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

namespace {

using Event = g_emEvent;
using Flag = g_emNpcSpecailFlag;

// Moods of those who lose somebody, by what he was to them; and their discontent with the sect when he left by himself.
struct Loss {
  const char* death;
  bool revenge;
  const char* expelled;
  const char* defection;
  int grudge;
};
// The row number is the int value of g_emRelationLevel, so the rows must keep the order of that
// enum and a new level needs a row here, or eachMourner reads past the end. Level 5, for example,
// finds the friend's row.
constexpr Loss LOSSES[] = {
    {"Death1", false, "Kick1", "Defection1", 1},  // nothing
    {"Death1", false, "Kick1", "Defection1", 1},  // the same sect
    {"Death2", false, "Kick2", "Defection1", 1},  // the same line
    {"Death8", true, "Kick6", "Defection1", 1},   // master or apprentice
    {"Death6", true, "Kick5", "Defection2", 15},  // distant family
    {"Death3", true, "Kick3", "Defection3", 10},  // friend
    {"Death4", true, "Kick4", "Defection4", 15},  // fancied
    {"Death4", true, "Kick4", "Defection4", 15},  // lover
    {"Death7", false, "Kick7", "Defection5", 0},  // enemy
    {"Death6", true, "Kick5", "Defection2", 15},  // family
};

// A copy holding its own Refs, so that the live list may change while a loop runs over this one.
List<Ref<Npc>> playersPeople() { return World::Instance->map->Things->GetPlayerActiveNpcs().copy(); }

// Calls use(who feels it, his loss, what the other was to him and the name).
template <class F>
void eachMourner(Npc* gone, F use) {
  for (auto& npc : playersPeople()) {
    if (npc == gone || !npc->IsValid || npc->get_IsDeath()) continue;
    Str relation;
    // The closest bond picks the row, and its name comes back in relation. If that is empty, the
    // mood shows the bare name of the one who is gone.
    g_emRelationLevel level = npc->get_RelationData()->GetMaxRelationLevel(gone, relation);
    Str name = gone->GetName();
    if (!relation.empty())
      name = GameDefine::JoinName({NpcMgr::Instance->GetRelationDef(relation)->GetRelationName(npc, gone), name});
    use(npc.get(), LOSSES[int(level)], name);
  }
}

Npc* npcOf(Thing* t) { return as<Npc>(t); }

}  // namespace

NpcEvent::NpcEvent() { listen(true); }
void NpcEvent::Destroy() { listen(false); }

// One table serves both directions, so an event added to it is registered and removed alike.
// Without an EventMgr nothing happens, which means that an NpcEvent made before it hears no
// events.
void NpcEvent::listen(bool on) {
  EventMgr* events = EventMgr::Instance;
  if (!events) return;
  const std::pair<Event, EventMgr::EventHandler> handlers[] = {
      {Event::NpcPutDown, method(this, &NpcEvent::onPutDown)},
      {Event::FristMeet, method(this, &NpcEvent::onFirstMeeting)},
      {Event::NpcDeath, method(this, &NpcEvent::onDeath)},
      {Event::NpcBeKick, method(this, &NpcEvent::onExpelled)},
      {Event::NpcDefection, method(this, &NpcEvent::onDefection)},
      {Event::DayChange, method(this, &NpcEvent::onDayChange)},
  };
  for (auto& [event, handler] : handlers)
    on ? events->RegisterEvent(event, handler) : events->RemoveEvent(event, handler);
}

void NpcEvent::onPutDown(Thing* t, const List<Value>&) {
  Npc* npc = npcOf(t);
  if (!npc || !npc->get_IsPlayerThing()) return;
  if (NpcRelation* relations = npc->get_RelationData()) {
    // Whoever already has relation data with the newcomer is skipped. The event goes out twice per
    // pair because onFirstMeeting adds only the favours of the one it is raised on.
    for (auto& other : playersPeople()) {
      if (other == npc || relations->GetRelationData(other)) continue;
      npc->raise(Event::FristMeet, {Value(other)});
      other->raise(Event::FristMeet, {Value(npc)});
    }
  }
  npc->get_map()->ApplyGlobleModifier(npc);
}

void NpcEvent::onFirstMeeting(Thing* t, const List<Value>& objs) {
  Npc* me = npcOf(t);
  Npc* him = objs.empty() ? nullptr : as<Npc>(objs[0].toObject());
  if (!me || !him || me == him || !me->get_IsPlayerThing() || !me->get_RelationData() || !him->get_RelationData())
    return;
  NpcRelation* mine = me->get_RelationData();
  mine->InitRelationData(him);
  him->get_RelationData()->InitRelationData(me);
  for (const Str& name : NpcMgr::s_mapFavourDefs.Keys()) {
    NpcFavourDef* def = NpcMgr::Instance->GetFavourDef(name);
    if (def->Type != emFacourType::Trigger || def->Trigger.empty()) continue;
    Value right;
    Engine::guarded(name.sv(), [&] {
      right = LuaMgr::Instance->NpcDoLuaWithResult(me, def->Trigger, {{"him", Value(him->get_LuaHelper())}});
    });
    // Only a Bool that is true earns the favour; a script that returns nothing, a number or a
    // string adds none.
    if (right.kind() == Kind::Bool && right.toBool()) mine->AddFavour(him, name);
  }
  if (auto head = Npc::byId(SchoolMgr::Instance->MasterID)) mine->AddFavour(head, "Favour_School_ZhangMen");
  // Compares one way: my traits list what they oppose or like, and he is searched for it. Each
  // match counts by itself, so one trait that opposes two of his adds FeatureOpposition twice.
  auto compare = [&](const List<Str>& traits, const char* favour) {
    for (auto& trait : traits) {
      if (him->PropertyMgr->CheckFeature(trait))
        mine->AddFavour(him, favour, NpcMgr::Instance->FeatureMgr->GetDef(trait)->DisplayName);
    }
  };
  for (auto& trait : me->PropertyMgr->FeatureList) {
    compare(trait->Opposition, "FeatureOpposition");
    compare(trait->Close, "FeatureClose");
  }
  for (auto& story : me->PropertyMgr->BackStory) {
    if (story && him->PropertyMgr->BackStory.Contains(story)) mine->AddFavour(him, "SameBackstory", story->Name);
  }
}

// A foundation that nobody works on crumbles.
void NpcEvent::onDayChange(Thing*, const List<Value>&) {
  for (auto& npc : playersPeople()) {
    if (npc->get_IsDeath() || !npc->IsValid || npc->Rank == g_emNpcRank::Disciple) continue;
    if (npc->HasSpecialFlag(Flag::FLAG_BASEPRACTICE)) {
      // The flag pays for the day: whoever has it gives it up, and the others lose 1000 instead.
      // Disciples are passed over above.
      npc->SubSpecialFlag(Flag::FLAG_BASEPRACTICE);
    } else {
      npc->get_Practice()->AddZhuJi(-1000);
    }
  }
}

void NpcEvent::onDeath(Thing* t, const List<Value>& objs) {
  Npc* dead = npcOf(t);
  if (!dead) return;
  if (int seed = dead->get_JiangHuSeed(); seed > 0) {
    SchoolGlobleMgr::Instance->SaveJianghuNpcDie(seed, true);
    TradeMgr::Instance->SchoolTask->JiangHuNpcDie(seed);
  }
  Npc* killer = lastHitter(*dead);
  const bool byOwn = killer && killer->get_IsPlayerThing(), wasGuest = !objs.empty() && objs[0].to<bool>();
  if (byOwn && wasGuest) SchoolMgr::Instance->AddScore(g_emSchoolScoreType::Bad, 150);
  // Strangers leave here, after the Bad score for a killed guest has been counted; all below
  // concerns the player's own dead.
  if (!dead->get_IsPlayerThing()) return strangerDied(dead, wasGuest);
  bool person = dead->get_IsSmartRace() && !dead->get_IsPuppet() && !dead->get_IsZombie();
  if (person) World::Instance->KongMing = true;
  if (byOwn && !killer->get_IsPuppet() && !killer->get_IsZombie()) {
    killer->get_Practice()->AddTreeExp(GameDefine::TREEEXP_KILL[int(dead->get_Practice()->get_GongStateLevel())]);
  }
  if (dead->Rank != g_emNpcRank::Normal && dead->get_IsSmartRace()) mourn(dead, killer);
}

void NpcEvent::strangerDied(Npc* dead, bool wasGuest) {
  if (SectNumber::isSect(dead->SchoolID) &&
      (wasGuest || dead->get_IsVistor() || dead->HasSpecialFlag(Flag::FLAG_VISTOR_FLAG)))
    SchoolGlobleMgr::Instance->guestDied(dead);
}

void NpcEvent::DNDeath(int seed, int school) { SchoolGlobleMgr::Instance->elderDied(seed, school); }

void NpcEvent::mourn(Npc* dead, Npc* killer) {
  eachMourner(dead, [&](Npc* npc, const Loss& loss, const Str& name) {
    npc->AddMood(loss.death, name);
    // The return ends only this mourner's turn. A friend gets Death3 and takes the killer as
    // PersonalEnemy; an enemy gets Death7 and leaves it there, as does everybody when no killer is
    // known.
    if (!loss.revenge || !killer || !killer->get_IsSmartRace()) return;
    npc->get_RelationData()->AddRelationShip(killer, "PersonalEnemy");
    npc->AddFavour(killer, "PersonalEnemy", name);
  });
}

void NpcEvent::onExpelled(Thing* t, const List<Value>&) {
  Npc* gone = npcOf(t);
  if (!gone || !gone->get_IsPlayerThing() || gone->Rank == g_emNpcRank::Normal) return;
  eachMourner(gone, [&](Npc* npc, const Loss& loss, const Str& name) { npc->AddMood(loss.expelled, name); });
}

void NpcEvent::onDefection(Thing* t, const List<Value>&) {
  Npc* gone = npcOf(t);
  if (!gone || !gone->get_IsPlayerThing() || gone->Rank == g_emNpcRank::Normal) return;
  eachMourner(gone, [&](Npc* npc, const Loss& loss, const Str& name) {
    // A friend adds 10 and then gets Defection3, while an enemy, with 0, only gets Defection5.
    if (loss.grudge) npc->AddDissatisfaction(loss.grudge);
    npc->AddMood(loss.defection, name);
  });
}

}  // namespace Tolvaran

#include "npc/mind/npc_event.inc"
