/*
 * Carries the state that the sect's world and a fight's world have in common across the change of
 * world. Taking runs while the old world is still the current one and fills this object from its
 * managers; giving runs in the next world and writes the same state into the managers there. Each
 * value taken needs its counterpart in giving, or it is lost on the way, except for the clock and
 * the settings, which the builder applies itself.
 */
#include "world/fight_maps/fight_map_data.h"

#include "game/game_ult.h"
#include "game/world.h"
#include "npc/population/sp_npc_mgr.h"
#include "save/miscellaneous_save_mgr.h"
#include "save/records/sl_challenge_dra.h"
#include "save/records/sl_data_factor_dra.h"
#include "story/progress/challenge_mgr.h"
#include "story/progress/treasure_book_mgr.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "world/fight_maps/sect_settings.h"
#include "world/outer/places_mgr.h"
#include "world/people/jianghu_mgr.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/sl_rpg_load_extra.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

void MainMapData::takeSharedState() {
  TolSecond = World::Instance->TolSecondD;
  WorldFlags = World::Instance->WorldFlags;
  // The managers themselves are held, not copies; the references keep them alive once the next
  // world has its own instances.
  Schooldata = SchoolMgr::Instance;
  SchoolGlobledata = SchoolGlobleMgr::Instance;
  Jianghudata = JianghuMgr::Instance;
  TongLingData = TongLingMgr::Instance;
  // These three write into fresh records, which giveSharedState hands to the matching load calls.
  TreasureBookMgr::Instance->SaveFactoryDatas(FightMapTreasureData = new SL_DataFactorDra);
  ChallengeMgr::Instance->SaveChallengeDatas(FightMapChallengeDra = new SL_ChallengeDra);
  MiscellaneousSaveMgr::Instance->SaveFactoryDatas(FightMapMiscData = new SL_DataFactorDra);
  settings = SectSettings::now();
  recipes = ThingMgr::Instance->m_hsUnlockMade;
  adventures = RPGMapMgr::Instance->LoadE;
  greatPowers = SpNpcMgr::Instance->m_SpNpcInfo;
  givenByGreatPowers = SpNpcMgr::Instance->m_dicOneOffDrop;
}

// Needs an earlier takeSharedState, since the references read here are null until then.
void MainMapData::giveSharedState() const {
  World::Instance->WorldFlags = WorldFlags;
  // Copies into the manager of this world instead of replacing it, so whoever already points to
  // that one stays right.
  GameUlt::CopyJsonProperty(Schooldata, SchoolMgr::Instance);

  auto& schools = *SchoolGlobleMgr::Instance;
  // Only these fields pass over; whatever else the manager holds stays that of the new world.
  schools.SchoolPowerData = SchoolGlobledata->SchoolPowerData;
  schools.JianghuNpcs = SchoolGlobledata->JianghuNpcs;
  schools.JianghuNpcIndex = SchoolGlobledata->JianghuNpcIndex;
  schools.JianghuNpcLeave = SchoolGlobledata->JianghuNpcLeave;

  auto& people = *JianghuMgr::Instance;
  people.KnowNpcData = Jianghudata->KnowNpcData;
  people.UnLockSecrets = Jianghudata->UnLockSecrets;
  people.UnLockClues = Jianghudata->UnLockClues;
  people.NewStory = Jianghudata->NewStory;
  people.keepLists(*Jianghudata);

  TongLingMgr::Instance->m_tonglingdatas = TongLingData->m_tonglingdatas;
  TreasureBookMgr::Instance->LoadFactoryDatas(FightMapTreasureData);
  // Follows the load, so that the mark applies to the data just brought in.
  TreasureBookMgr::Instance->SetDirty();
  ChallengeMgr::Instance->LoadChallengeDatas(FightMapChallengeDra);
  MiscellaneousSaveMgr::Instance->LoadFactoryDatas(FightMapMiscData);
  ThingMgr::Instance->m_hsUnlockMade = recipes;
  RPGMapMgr::Instance->LoadE = adventures;
  SpNpcMgr::Instance->m_SpNpcInfo = greatPowers;
  SpNpcMgr::Instance->m_dicOneOffDrop = givenByGreatPowers;
}

}  // namespace Tolvaran

#include "world/fight_maps/fight_map_data.inc"
