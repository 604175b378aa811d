// What the sect learns of the people of the outer world, piece by piece.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/difficulty_mgr.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "npc/npc.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/events/map_story_mgr.h"
#include "story/progress/treasure_book_mgr.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/people/belongings.h"
#include "world/people/facts.h"
#include "world/people/jianghu_mgr.h"
#include "world/people/people_ids.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

constexpr float MostFavour = 100, MostReservedFavour = 60;

// Where somebody of the outer world goes next: not where the party is just now. Null if the world has no place to go
// to.
Str drawDestination() {
  // About one draw in twenty ends in Roaming, which stands in the place field like a destination
  // but names no spot to visit.
  if (!World::RandomRate(0.95f)) return JHNpcData::Roaming;
  bool onJourney = GameWatch::Instance()->Mode == g_emGameMode::Fight && FightMapMgr::MainMap;
  return PlacesMgr::Instance->RandomPlaceNpcOut(onJourney ? FightMapMgr::visitedPlace()->FightMap->Name : Str());
}

}  // namespace

// The reference points into the dictionary, so assigning to it stores the new record. Callers get
// a record in either case, and a first meeting raises NewStory.
JHNpcData* JianghuMgr::meet(int lseed) {
  auto& known = KnowNpcData[lseed];
  if (!known) {
    known = new JHNpcData;
    NewStory = true;
  }
  return known;
}

bool JianghuMgr::IsKnowNpc(int lseed, Fact t) const {
  JHNpcData* known = GetKnowNpcData(lseed);
  // For Fact::None the mere existence of a record is enough.
  return known && (t == Fact::None || known->IsKnowInfo(t));
}

int JianghuMgr::GetKnowNpcDataCount(int lseed) const {
  JHNpcData* known = GetKnowNpcData(lseed);
  return known ? known->datas.Count() : 0;
}

// Two independent parts: the fact is stored at most once, then favour moves. A call with f at 0
// stops after the first part, so learning something neither moves favour nor fires its event.
void JianghuMgr::AddKnowNpcData(int lseed, Fact t, float f, const Str& p) {
  JHNpcData* known = meet(lseed);
  if (t != Fact::None && !known->IsKnowInfo(t)) {
    known->UnlockType(t, p);
    NewStory = true;
  }
  if (f == 0) return;
  // A wary person takes a gain of 10 as 1 and a loss of 10 as 20. The bonus below then applies to
  // gains only, so with NpcFavourAddp at 0.5 that 1 becomes 1.5.
  if (known->get_IsVigilance()) f = f > 0 ? 1 : f * 2;
  if (f > 0) f *= 1 + RuntimeVar::get_Var()->NpcFavourAddp;
  float old = known->favour;
  // While the heart is locked, 55 plus 10 stops at 60. The event then reports the 5 really gained,
  // and a change swallowed whole by the limit reports nothing.
  known->favour = std::clamp(old + f, 0.f, known->get_HeartIsLock() ? MostReservedFavour : MostFavour);
  if (known->favour == old) return;
  EventMgr::Instance->EventTrigger(g_emEvent::JianghuNpcFavourChange, nullptr,
                                   {Value(lseed), Value(known->favour - old)});
  DifficultyMgr::Instance->UpdateLeaderFavour(lseed);
}

int JianghuMgr::UnLockJiangHuNpc(const Str& name) {
  int seed = SchoolGlobleMgr::Instance->FindJHNpcByTemplateName(name);
  // A seed of 0 or less means that nobody was found, and no record may be begun for it.
  if (seed > 0) meet(seed);
  return seed;
}

int JianghuMgr::introduce(const Str& name) {
  return IsKnowNpc(SchoolGlobleMgr::Instance->FindJHNpcByTemplateName(name)) ? 0 : UnLockJiangHuNpc(name);
}

bool JianghuMgr::UnLockNpcDataKnow(int seed, Fact t, bool check) {
  Ref<JianghuNpcDef> def = GetJHNpcDataBySeed(seed);
  // Feature and Esoterica may be learnt even where DataExits says no; GetNpcKnowDataDesc then
  // describes them as none.
  if (t != Fact::Feature && t != Fact::Esoterica && !def->DataExits(t)) return false;
  // The item's name goes into the record with the fact, and GetNpcKnowDataDesc prefers that stored
  // name to the one in the definition.
  if (!check) AddKnowNpcData(seed, t, 0, def->itemOf(t));
  if (auto book = TreasureBookMgr::Instance.get())
    book->AddCount(g_emTreasureBookCountKind::Special, 1, {"UnLockNpcDataKnow"});
  return true;
}

bool JianghuMgr::learn(int seed, Fact t) {
  if (t != Fact::Track) return UnLockNpcDataKnow(seed, t);
  JHNpcData* known = meet(seed);
  if (known->place.empty()) {
    Str place = drawDestination();
    // Without a destination the person stays at home and can't be tracked, though meet has begun
    // their record by now.
    if (place.empty()) return false;
    known->place = place;
    MapStoryMgr::Instance->AddSecret(SecretId::StayAbroad, false, place, JHNpcLocaltionSeed2School(seed), 0, {}, {},
                                     {seed});
  }
  // Equal, non-empty places are what counts as tracked. When noteWhereabouts later changes place
  // alone, knowplace stays behind and the trail is lost.
  known->knowplace = known->place;
  return true;
}

void JianghuMgr::KnowNpcAllData(int seed, bool msg) {
  // Relies on the facts from Feature to Secret2 being consecutive values. Facts the person lacks
  // are turned down one by one.
  for (Fact fact = Fact::Feature; fact <= Fact::Secret2; fact = fact + 1) UnLockNpcDataKnow(seed, fact);
  if (msg) Stage::Get().ShowMessage(formatText(TFMgr::Get("获得{0}的所有异闻信息"), GetJHNpcName(seed)));
}

void JianghuMgr::KnowNpcAllData(Npc* npc, bool msg) {
  if (npc->get_JiangHuSeed() > 0) KnowNpcAllData(npc->get_JiangHuSeed(), msg);
}

Str JianghuMgr::GetNpcKnowDataDesc(int seed, Fact t, int index) const {
  Ref<JianghuNpcDef> def = GetJHNpcDataBySeed(seed);
  Fact fact = t + index;
  // This guards the indexing below: the index must stay within the family of t and, for the listed
  // kinds, within the person's own list.
  if (index < 0 || familyOf(fact) != t || !def->DataExits(fact)) return TFMgr::Get("无");
  switch (t) {
    case Fact::Feature: return GameDefine::JHFeatureTxts.get(def->Feature);
    case Fact::Esoterica: return def->artName();
    case Fact::Secret: return GetClueTypeName(def->Secret[index]);
    case Fact::Hobby: {
      HobbyData* hobby = GetHobby(def->Hobby[index]);
      return hobby ? hobby->Title : TFMgr::Get("丢失");
    }
    case Fact::Carry:
      // Only kind 0 names an item that can be looked up, so it alone falls through to the item
      // names.
      if (int kind = def->Carry[index]->ThingType; kind != 0) return TFMgr::Get(kind == 1 ? "独门秘籍" : "无");
      [[fallthrough]];
    case Fact::LikeItem:
    case Fact::HateItem: {
      Str learnt;
      if (JHNpcData* known = GetKnowNpcData(seed)) known->IsKnowInfo(fact, learnt);
      return ThingMgr::Instance->GetDef(g_emThingType::Item, learnt.empty() ? def->itemOf(fact) : learnt)
          ->get_ThingName();
    }
    default: return TFMgr::Get("无");
  }
}

void JianghuMgr::noteWhereabouts(int seed, const Str& place) {
  // Somebody without a record is left alone; a move by itself doesn't make them known.
  if (JHNpcData* known = GetKnowNpcData(seed)) known->place = place;
}

void JianghuMgr::noteRobbery(Npc* victim) {
  if (victim->get_JiangHuSeed() < 1) return;
  JHNpcData* known = meet(victim->get_JiangHuSeed());
  // partWith leaves a mark for each treasure, and giveTreasures heeds it when this person is made
  // again, so stolen things don't come back with them.
  for (auto& treasure : treasuresOf(victim)) known->partWith(treasure);
  known->AddKnowKey("NotGo");
}

}  // namespace Tolvaran
