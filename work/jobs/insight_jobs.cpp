#include "work/jobs/insight_jobs.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/game_time.h"
#include "game/main_manager.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/enums/treasure_book_count_kind.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "work/enums/practice_behaviour_kind.h"
#include "work/job_npc_engine.h"
#include "work/jobs/more_important.h"
#include "work/toils/idle_toils.h"
#include "work/toils/toil_goto.h"
#include "world/enums/school_data.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Flag_ = g_emNpcSpecailFlag;
using Kind_ = g_emPracticeBehaviourKind;

void JobFeelEsoterica::OnEnterJob(KStateQUnit* unit) {
  Worker->get_Practice()->SetBehavourKind(Kind_::Skill);
  if (Worker->GetEquip(g_emEquipType::Esoterica)) return;
  if (Worker->get_Practice()->PracticeMode == Kind_::Skill) Worker->get_Practice()->ChangeMode(Kind_::None);
  Did = unit->IsFinished = true;  // FinishJob can't end a job that is only being entered
}

JobBase::Toils JobFeelEsoterica::GetToilList() {
  auto toils = Toils::make();
  auto map = Worker->get_map();
  auto scope = map->GetActivityScope();
  int key = scope.empty() ? 0 : scope[World::RandomRange(0, scope.Count())];
  if (key && GridMgr::Inst->sqrDistance(key, Worker->Key) <= 400 && map->CheckPath(Worker, key) > 0)
    toils.Add(ToilGoto::GotoGrid(key));
  bool reads = Worker->CheckSpecialFlag(Flag_::LostHand) <= 1 &&
               Worker->PropertyMgr->GetBodyFunction(g_emNpcBasePropertyType::Feeling) > 0.3f && World::RandomRate(0.5f);
  const char* ani = !reads ? "dazuo" : World::RandomRate(0.5f) ? "Setbook" : "Standbook";
  float time = DaySeconds * World::RandomRange(0.8f, 1.2f);
  toils.Add((new ToilIdle(time, false, TFMgr::Get("参悟"), ani))->SetFlag("Doing"));
  return toils;
}

void JobFeelEsoterica::OnToilBegin(ToilBase* toil) { doing = doing || (toil && toil->Flag == "Doing"); }

void JobFeelEsoterica::OnStepJob(float dt, KStateQUnit*) {
  if (!doing) return;
  if (Worker->Needs->GetNeedLevel(g_emNeedType::Practice) >= 3) return FinishJob();
  Worker->get_Practice()->spendNeed(dt);
  if (Worker->get_Practice()->AddEsotericaExp(2 * dt, Worker)) FinishJob();
}

bool JobFeelEsoterica::OnCheckFaildCondition() {
  auto mode = Worker->get_Practice()->PracticeMode;
  return (mode == Kind_::None || mode == Kind_::Skill) && !isCalledAway(this, newjobT);
}
void JobFeelEsoterica::OnLeaveJob(KStateQUnit*) {
  Worker->get_Practice()->SetBehavourKind(Kind_::None);
  Worker->JumpOutFromBuilding(false);
}

void JobPracticeFeeling::given(bool god) {
  isgod = god;
  CantInterruptJob = isgod;
}
JobBase::Toils JobPracticeFeeling::GetToilList() {
  return {new ToilIdle(isgod ? 120 : 20, false, TFMgr::Get("感悟天地"), "dazuo")};
}
void JobPracticeFeeling::OnEnterJob(KStateQUnit*) {
  if (isgod) {
    Worker->AddSimpleActionCommand(120, "ketou", TFMgr::Get("观礼"), {});
  } else {
    Worker->SetSpecialFlag(Flag_::WaitReceive, 1);
    Worker->get_map()->AddHotFreePoint(Worker->Key);
    SchoolMgr::Instance->AddSchoolData(g_emSchoolData::WaitReceive, 1);
  }
}
void JobPracticeFeeling::OnLeaveJob(KStateQUnit*) {
  if (MainManager::Instance->Destroying) return;
  if (!isgod && SchoolMgr::Instance->GetSchoolData(g_emSchoolData::WaitReceive) > 0)
    SchoolMgr::Instance->AddSchoolData(g_emSchoolData::WaitReceive, -1);
  if (!Worker->IsValid) return;
  if (isgod) {
    Worker->get_Practice()->BrokenNeck();
  } else {
    Worker->SubSpecialFlag(Flag_::WaitReceive);
    Worker->get_map()->RemoveHotFreePoint(Worker->Key);
    Worker->get_Practice()->Up2Disciple();
  }
  GongDef* gong = Worker->get_Practice()->get_Gong();
  if (!gong || !Worker->get_IsRealPlayerThing()) return;
  PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"PracticeFeeling", formatText("{0}", gong->GongKind)});
  PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"PracticeFeeling_Gong", gong->Name});
}

}  // namespace Tolvaran

#include "work/jobs/insight_jobs.inc"
