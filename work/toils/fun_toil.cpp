/*
 * Lets an NPC pass the time with an amusement that fills the need for fun. Entering marks the spot
 * on the map and sets the practice to Quiet; leaving takes both back. Each step adds to the need,
 * and leaving adds tiredness and skill experience and now and then produces a work of art. The
 * fun's definition sets duration, efficiency and reward, while funtype bears on the animation and
 * the weight of the spot.
 */
#include "work/toils/fun_toil.h"

#include "assets/tf_mgr.h"
#include "core/text/name_hash.h"
#include "core/text/string_util.h"
#include "defs/enums/npc_skill_type.h"
#include "game/define/game_define.h"
#include "game/game_time.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/enums/fun_look_sky_type.h"
#include "map/map.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_fun.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_mgr.h"
#include "practice/npc_practice.h"
#include "story/enums/achievement_count_kind.h"
#include "story/modifiers/modifier_base.h"
#include "story/progress/achievement_mgr.h"
#include "things/spirits/tong_ling_mgr.h"
#include "work/enums/fun_produce_type.h"
#include "work/enums/practice_behaviour_kind.h"
#include "work/jobs/fun_define.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

using Need = g_emNeedType;

ToilGetFun::ToilGetFun(FunBase* f, g_emFunLookSkyType type) : fun(f), funtype(type) {}

Str ToilGetFun::get_ToilAnimation() const {
  static const char* const books[] = {"sdbook", "LFbook", "Setbook", "Standbook"};
  static const char* const watching[] = {"LSXX", "LFXX", "Idle"};
  // The kinds named by funtype come before the fun's own animations. The choice is random, so two
  // calls may give different names.
  if (funtype == g_emFunLookSkyType::Dance) return "wudao1@F";
  if (funtype == g_emFunLookSkyType::ReadBook) return books[World::RandomRange(0, 4)];
  if (funtype != g_emFunLookSkyType::None) return watching[World::RandomRange(0, 3)];
  if (!fun || fun->FunDef->Animation.empty()) return "produce";
  // The definition holds a list parted by commas, from which one name is drawn.
  auto names = splitText(fun->FunDef->Animation, ",");
  return names[World::RandomRange(0, int(names.size()))];
}

Str ToilGetFun::GetDesc() { return formatText(TFMgr::Get("娱乐:{0}"), fun ? fun->FunDef->Desc : Str()); }

void ToilGetFun::OnNpcStoryTrigger() {
  // Watching the sky shares one general story, told with the job's description; every other fun
  // has its own, under "Fun_" and its name.
  if (fun->FunDef->Name == "LookAtSky")
    NpcMgr::Instance->TriggerNpcStory("NormalFun", npc, nullptr, Job->GetDesc());
  else
    NpcMgr::Instance->TriggerNpcStory("Fun_" + fun->FunDef->Name, npc, nullptr, fun->FunDef->Desc);
}

// Only the ID is saved; after loading, the fun is looked up again among the NPC's own, and stays
// null for an NPC without Fun.
void ToilGetFun::OnGetSaveData(SL_Toil* data) { data->nP1 = fun ? fun->ID : 0; }
void ToilGetFun::OnAfterLoad(SL_Toil* data) {
  if (data) fun = npc->Fun ? npc->Fun->GetFunBase(data->nP1) : nullptr;
}

void ToilGetFun::OnEnterToil(KStateQUnit*) {
  npc->get_Practice()->SetBehavourKind(g_emPracticeBehaviourKind::Quiet);
  // A dance adds its cell five times, so it weighs more than other amusements.
  int weight = funtype == g_emFunLookSkyType::Dance ? 5 : 1;
  for (int i = 0; i < weight; ++i) npc->get_map()->AddHotFreePoint(npc->Key);
}

void ToilGetFun::OnStepToil(float dt, KStateQUnit* unit) {
  // Duration is in days: 0.1 lasts a tenth of DaySeconds.
  spend(unit, fun->FunDef->Duration * DaySeconds);
  npc->get_Practice()->AddTreeExp(dt * GameDefine::TREEEXP_GETFUN);
  // The more tired of this type of fun, the less it gives: a tiredness of 0.25 leaves three
  // quarters of the gain.
  float fresh = 1 - (npc->Fun ? npc->Fun->GetTired(fun->FunDef->FunType) : 0);
  npc->Needs->AddNeedValue(
      Need::Fun, fresh * fun->FunDef->Efficiency * dt * npc->GetPropertySecond(u"HappyRecoveryConstant"_hash));
}

void ToilGetFun::OnLeaveToil(KStateQUnit* unit) {
  npc->get_map()->RemoveHotFreePoint(npc->Key);
  npc->get_Practice()->SetBehavourKind(g_emPracticeBehaviourKind::None);
  // The spot and the practice are already restored by now, so a toil without a fun still cleans up
  // after itself.
  if (!fun) return;
  // Grows with the time really spent: 50 adds 0.3. The experience and the chance of a work below
  // don't depend on it, so they come even after a short stay.
  if (npc->Fun) npc->Fun->AddTired(fun->FunDef->FunType, unit->keeptime * 0.006f);
  if (fun->FunDef->AddExpSkill != g_emNpcSkillType::None)
    npc->PropertyMgr->SkillData->AddSkillExp(fun->FunDef->AddExpSkill, fun->FunDef->AddExp);
  if (fun->FunDef->Produce != g_emFunProduceType::None) makeWork(fun->FunDef->Produce);
}

// Now and then something worth keeping comes of it.
void ToilGetFun::makeWork(g_emFunProduceType kind) {
  int art = npc->PropertyMgr->SkillData->GetSkillLevel(g_emNpcSkillType::Art);
  // The chance of a work is 0.00055 for each level of Art: at level 20 it is 1.1 percent, and at
  // level 0 there is none.
  if (World::RandomRate(1 - 0.00055f * float(art))) return;
  // Indexed by the value of the kind, so order and length must match the enum. The first entry
  // isn't reached, as the caller leaves out None.
  static const char* const works[] = {"", "Item_FunMusic", "Item_FunPainting", "Item_FunChess", "Item_FunPoem"};
  auto dropped = npc->get_map()->DropItems(works[int(kind)], {}, 1, npc->Key, {.ling = 1});
  if (dropped.empty()) return;
  ItemThing* work = dropped[0];
  work->set_Rate(World::RandomNumberInNormalDistributionInt(npc->GetProperty("ArtRateValue"), 2, 1, 12));
  // One work in ten gets a special name.
  if (World::RandomRate(0.1f)) work->SetName(ThingMgr::Instance->GetSpecialRandomName(work->def, nullptr));
  work->Author = npc->GetName();
  // Counts only from a rate of 7 up, read back from the work after it was set.
  if (work->get_Rate() > 6) AchievementMgr::count(g_emAchievementCountKind::ArtItem_Count);
}

}  // namespace Tolvaran

#include "work/toils/fun_toil.inc"
