// Taming: an unconscious animal that is fed may follow whoever feeds it.
#include "defs/enums/npc_race_type.h"
#include "game/world.h"
#include "npc/enums/npc_health_state.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/progress/achievement_ids.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/tag_data.h"

namespace Tolvaran {

namespace {

// Decides whether a fed animal can be tamed and carries the attempt out. IsBreeding is the test,
// Breeding the single try that draws for success, and ChangeToBreedingAnimal moves the animal to
// the feeder's side. The test and the try are tied by the modifier named here: a try adds it, and
// while it lasts IsBreeding says no.
constexpr const char* WaitsAfterTrial = "Modifier_Sys_TameCD";

int tameLevel(ItemThing* item) { return item->TagData ? item->TagData->CheckTag("Tame") : 0; }

}  // namespace

bool Npc::IsBreeding(ItemThing* item, Npc*) {
  return get_RaceType() == g_emNpcRaceType::Animal && get_Race()->AnimalType < 1 &&
         CheckHealthState(g_emNpcHealthState::Coma) && tameLevel(item) > 0 &&
         !PropertyMgr->HasModifier(WaitsAfterTrial) && CanChangeCamp();
}

void Npc::Breeding(ItemThing* item, Npc* feedNpc) {
  // Added before the checks below, so a try without a feeder, or by one of the same camp, also
  // starts the wait.
  AddModifier(WaitsAfterTrial);
  if (!feedNpc || feedNpc->Camp == Camp) return;
  // Favourite food makes success eleven times as likely: a rate of 0.05 becomes 0.55.
  int liking = 1;
  for (auto& tag : get_Race()->BreedingLikeTame)
    if (item->TagData && item->TagData->CheckTag(tag) > 0) liking = 11;
  NpcMgr::Instance->TriggerNpcStory(liking > 1 ? "Animal_EatLikeFood" : "Animal_EatDisLikeFood", feedNpc, this,
                                    item->GetName());
  if (World::RandomRate(liking * GetTameLevelRate(tameLevel(item)))) ChangeToBreedingAnimal(feedNpc->Camp);
}

void Npc::ChangeToBreedingAnimal(g_emFightCamp camp) {
  if (!BrAnimalData) BrAnimalData = new BrAnimal;
  BrAnimalData->TameTime = World::Instance->TolSecondD;
  AutoWear = false;
  SetCamp_WithSaveOriCamp(camp);
  InitBehaviour();
  // Scripts let animals change to other sides this way, too.
  if (camp == g_emFightCamp::Player) PlayerNews::achieve(AchievementId::Husbandry);
  if (get_IsRealPlayerThing()) PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"ChangeToBreedingAnimal"});
}

}  // namespace Tolvaran
