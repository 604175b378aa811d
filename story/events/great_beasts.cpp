/*
 * Brings bosses onto the map and settles what follows when a great beast falls. EventBoss::Check
 * and Enter decide whether and where one appears, and countGreatBeast records its death in a world
 * flag that Check reads the next time. The table of great beasts ties each race to its flag,
 * chronicle, challenge and rewards. A race that isn't in it can still be called, but gets no
 * chronicle entry and no rewards.
 */
#include "story/events/great_beasts.h"

#include "fight/boss_ids.h"
#include "game/difficulty_mgr.h"
#include "game/enums/world_flag.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/breeding_mgr.h"
#include "npc/npc.h"
#include "story/events/event_defs.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "story/progress/challenge_mgr.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

namespace {

struct GreatBeast {
  const char* race;
  g_emWorldFlag slain;
  // Enter opens a message under this number, countGreatBeast removes it and greatBeastOf searches
  // by it, so no two beasts may share one.
  int chronicle;
  const char* challenge;
  int achievement;
  void (DifficultyMgr::*tell)();
  std::vector<const char*> capes;  // that can be made from then on
  // Null for a beast that leaves no egg.
  const char *young = nullptr, *egg = nullptr;
};

const GreatBeast* greatBeast(const Str& race) {
  using enum g_emWorldFlag;
  // clang-format off
  static const GreatBeast all[] = {
      {"Boss_Long", Boss_FinishJiaoLong, 1, "KillJiaoLong", AchievementId::DragonFalls, &DifficultyMgr::LongDie,
       {"Item_Cape_Sp3"}, "MiniLong", "Item_LongEgg"},
      {"Boss_Feng", Boss_FinishXiongFeng, 2, "KillXiongFeng", AchievementId::PhoenixFalls, &DifficultyMgr::FengDie,
       {"Item_Cape_Sp2"}, "MiniFeng", "Item_FengEgg"},
      {"Boss_Zhulong", Boss_FinishZhulong, 3, "KillZhulong", AchievementId::TorchDragonFalls, &DifficultyMgr::ZLDie,
       {"Item_Cape_Sp8", "Item_Cape_Sp9"}}};
  // clang-format on
  auto found = std::ranges::find(all, race.sv(), &GreatBeast::race);
  // Points into the static table, so it stays valid and nobody has to free it.
  return found == std::end(all) ? nullptr : found;
}

bool isSlain(const GreatBeast& beast) { return World::Instance->GetFlag(beast.slain) > 0; }

}  // namespace

bool EventBoss::Check(EventData* event) {
  const GreatBeast* beast = greatBeast(event->sParam1);
  // A beast slain before comes back only if fParam1 is above 0. Races outside the table aren't
  // held back here.
  if (beast && isSlain(*beast) && event->fParam1 <= 0) return false;
  // One living boss on the map is enough to keep another away.
  return std::ranges::none_of(ThingMgr::Instance->NpcList, [](auto& npc) {
    return npc->IsValid && npc->AtG && npc->get_IsBoss() && !npc->get_IsDeath();
  });
}

bool EventBoss::Enter(EventData* event, EventSaveData*) {
  constexpr int Farthest = 50;
  Map& map = *World::Instance->map;
  int cell = 0;
  // Asks for at least 30 first, and for 14 only if no cell was found.
  for (int nearest : {30, 14})  // to where the sect lives: near enough to be seen, and far enough to be left alone
    if (cell < 1) cell = map.GetWalkableAround(map.BornCenter, Farthest, true, nearest);
  // Nothing has been changed up to here, so the event can fail and leave no trace.
  if (cell < 1) return false;
  map.OpenFog(cell, 6);
  map.CallBoss(event->sParam1, cell);
  if (const GreatBeast* beast = greatBeast(event->sParam1)) {
    MessageMgr::Instance->AddChainEventMessage(beast->chronicle, -1, event->Desc, cell, 0, {}, event->Name);
    World::Instance->OpenIllustratedHandbook(event->sParam1, 1);
  }
  Stage::Get().LookAt(cell);
  return true;
}

void countGreatBeast(const Str& race, int key) {
  const GreatBeast* beast = greatBeast(race);
  if (!beast) return;
  // Must come before the flag is raised below: the egg is for the first kill, and afterwards
  // isSlain would be true.
  if (beast->egg && !isSlain(*beast)) BreedingMgr::Instance->DoBirthNewAnimalEgg(beast->young, key, beast->egg);
  MessageMgr::Instance->RemoveChainEventMessage(beast->chronicle);
  // Adds up, so the flag holds the number of kills.
  World::Instance->AddFlag(beast->slain, 1);
  ChallengeMgr::Instance->AddCount(beast->challenge, 1, true);
  AchievementMgr::unlock(beast->achievement);
  (DifficultyMgr::Instance.get()->*beast->tell)();
  for (const char* cape : beast->capes) ThingMgr::Instance->UnlockMade(cape, MessageId::NewRecipe);
}

// Null if the beast of that chronicle isn't alive on the map. A boss outside the table is passed
// over.
Npc* greatBeastOf(int chronicle) {
  for (auto& npc : ThingMgr::Instance->NpcList) {
    if (!npc->IsValid || !npc->AtG || !npc->get_IsBoss() || npc->get_IsDeath()) continue;
    const GreatBeast* beast = greatBeast(npc->RaceDefName);
    if (beast && beast->chronicle == chronicle) return npc;
  }
  return nullptr;
}

}  // namespace Tolvaran

#include "story/events/great_beasts.inc"
