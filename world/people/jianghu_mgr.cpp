/*
 * Carries the manager of the outer world's people through saving, loading and teardown. Load takes
 * over the saved records, fills gaps in the noted lists and raises a flag; the next Step lowers it
 * and passes the unlocked secrets to DifficultyMgr once.
 */
#include "world/people/jianghu_mgr.h"

#include "assets/tf_mgr.h"
#include "core/script/g_lua_table.h"
#include "defs/defs_loader.h"
#include "game/difficulty_mgr.h"
#include "npc/npc.h"
#include "save/records/sl_game.h"
#include "save/records/sl_jianghu.h"

namespace Tolvaran {

Str JianghuMgr::get_Desc() const { return TFMgr::Get("芸芸众生"); }

JianghuNpcDef* JianghuMgr::GetJianghuNpcDef(const Str& name) const { return DefsLoader::GetDef(name, sJHNpcs); }

void JianghuMgr::Destroy() {
  Instance = nullptr;
  mapTalkActions = nullptr;
  CheckJianghuTalkAction = {};
}

void JianghuMgr::Step(float) {
  if (!std::exchange(recheckSecretAchievent, false)) return;
  // Walking a copy keeps the loop sound should finishing a task change UnLockSecrets.
  for (auto& secret : UnLockSecrets.copy()) DifficultyMgr::Instance->FinishMainTask(secret->id);
}

void JianghuMgr::Save(SL_GAME* data) {
  auto saved = make<SaveLoad::SL_Jianghu>();
  saved->KnowNpcs = KnowNpcData;
  saved->UnLockClues = UnLockClues;
  saved->UnLockSecretDatas = UnLockSecrets;
  saved->NewStory = NewStory;
  // Has to come before the lists are handed to the save, or names not yet drawn from would be
  // missing there.
  noteLists(/*withoutMods=*/false);
  saved->NameLists = noted_.names;
  saved->ItemRates = noted_.itemRates;
  data->Jianghu = saved;
}

void JianghuMgr::Load(SL_GAME* data) {
  if (!data->Jianghu) return;
  auto& saved = *data->Jianghu;
  // A field absent from the save leaves the manager's present value standing.
  if (saved.KnowNpcs) KnowNpcData = saved.KnowNpcs;
  if (saved.UnLockClues) UnLockClues = saved.UnLockClues;
  if (saved.UnLockSecretDatas) UnLockSecrets = saved.UnLockSecretDatas;
  NewStory = saved.NewStory;
  if (saved.NameLists) noted_.names = saved.NameLists;
  if (saved.ItemRates) noted_.itemRates = saved.ItemRates;
  // Older games have none, and a mod may be on for one evening.
  noteLists(/*withoutMods=*/true);
  recheckSecretAchievent = true;
}

}  // namespace Tolvaran

#include "world/people/jianghu_mgr.inc"
