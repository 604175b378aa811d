/*
 * Keeps what the sect knows of one person: learnt facts, a day of wariness, an opened heart and
 * marks of past dealings. UnlockType writes facts into datas and IsKnowInfo reads them back,
 * counting tracking and agents' reports as known even without an entry there.
 */
#include "world/people/jh_npc_data.h"

#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/item_thing.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/outer/outspread_mgr.h"
#include "world/people/facts.h"
#include "world/people/people_ids.h"

namespace Tolvaran {

namespace {

// On a journey into the map of a fight the sect's calendar counts.
int today() {
  if (GameWatch::Instance()->Mode == g_emGameMode::Fight && FightMapMgr::MainMap) return FightMapMgr::MainMap->Day;
  return World::Instance->DayCount;
}

Str partingKey(int treasure) { return "CarryRemove" + std::to_string(treasure); }

}  // namespace

bool JHNpcData::IsKnowInfo(Fact t) const {
  if ((t == Fact::Track && isTracked()) || datas.ContainsKey(int(t))) return true;
  int toldByAgents = OutspreadMgr::Instance ? OutspreadMgr::Instance->get_KnowLike() : 0;
  // With KnowLike at 2, the likes at places 0 and 1 count as known and the one at place 2 does
  // not.
  return familyOf(t) == Fact::LikeItem && placeInFamily(t) < toldByAgents;
}

bool JHNpcData::IsKnowInfo(Fact t, Out<Str> text) const {
  text = t == Fact::Track && isTracked() ? place : datas.get(int(t));
  return IsKnowInfo(t);
}

void JHNpcData::UnlockType(Fact t, const Str& p) {
  datas[int(t)] = p;
  if (familyOf(t) == Fact::Hobby) AchievementMgr::unlock(AchievementId::Weakness);
}

bool JHNpcData::get_IsVigilance() const { return Vigilance == today(); }
void JHNpcData::EnterVigilance() { Vigilance = today(); }

void JHNpcData::UnlockHeart() {
  hlock = 1;
  AchievementMgr::unlock(AchievementId::OpenHeart);
}

void JHNpcData::AddKnowKey(const Str& key, const Str& removehead) {
  // The loop walks a copy because Remove changes the list itself.
  if (!removehead.empty())
    for (auto& known : KnowOther.copy())
      if (known.sv().starts_with(removehead.sv())) KnowOther.Remove(known);
  if (!KnowOther.Contains(key)) KnowOther.Add(key);
}

void JHNpcData::partWith(ItemThing* treasure) {
  // JHNpcCarryIndex counts from 1 and the key from 0, so index 1 leaves the mark CarryRemove0. The
  // index must still be set here; partWith clears it only afterwards.
  AddKnowKey(partingKey(treasure->JHNpcCarryIndex - 1));
  treasure->JHNpcCarryIndex = 0;
}

bool JHNpcData::hasPartedWith(int treasure) const { return CheckKnowKey(partingKey(treasure)); }

}  // namespace Tolvaran

#include "world/people/jh_npc_data.inc"
