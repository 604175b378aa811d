// The master forms his core, and drives the invaders away.
#include "fight/fight_body.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "practice/npc_practice.h"
#include "things/buildings/building_helper_zhen.h"
#include "things/buildings/building_thing.h"
#include "things/enums/zhen_state.h"
#include "things/thing_mgr.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/teaching/prologue.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "uikit/button.h"
#include "view/map/map_camera.h"
#include "work/job_npc_engine.h"
#include "work/jobs/breakthrough_jobs.h"
#include "work/jobs/new_job.h"
#include "work/orders/command.h"
#include "work/orders/give.h"
#include "work/orders/place_commands.h"

namespace Tolvaran {

constexpr int HeroAtFormation = 11830, MasterTakesOff = 10964;
constexpr const char* Blow = "DamageSkill_Teach";

// The master starts his breakthrough and is then held still in it while the hero opens the
// formation. He is let go after that, and the chapter ends when his gold level is above 0.
Task<> Prologue::breakThrough() {
  hint({});
  hero_->LockStep = true;
  follow(master_);
  // Answers the HideUI at the end of planWork, so that the speech can be seen.
  stage_->ShowUI();
  co_await talk("掌门", "做的很好，天时地利皆备，我要开始突破了。你速去激活护山大阵以拖延时间。", "18");
  co_await heroSays("弟子遵命！", "19");
  stage_->HideUI();
  UI::Button::lockAll = true;
  // Takes away all he has, so that the amount added next doesn't depend on the save: with 320 it
  // is 320 - 320 + 500 = 500.
  master_->AddLing(-master_->get_LingV());
  master_->AddLing(500);
  Ref<Command> order = give<CommandBrokenNeck>(master_, master_->Key);
  master_->JobEngine->BeginJobImmediately(newJobFor<JobBrokenNeck>(order));
  master_->LockStep = false;
  // Half a second in which he can take up the job before he is frozen again.
  co_await stage_->GWaitForSeconds(0.5f);
  master_->LockStep = true;
  co_await look(54.6f, 80.7f, 7, 2, 2);
  Ref<BuildingHelperZhen> formation = as<BuildingHelperZhen>(formation_->Helper.get());
  if (!formation) throw std::runtime_error("the prologue's formation is none");
  formation->OpenCMD();
  hero_->SetPostion(HeroAtFormation);
  // Takes back the priority for building that goToWork gave him in planWork.
  hero_->JobEngine->SetVipWork({});
  hero_->LockStep = false;
  hero_->JobEngine->ForceEnd("Teach");
  // There is no time limit: the story goes on only when the formation reports that it is open,
  // which is why the hero was moved and released just before.
  std::function<bool()> open = [formation] { return formation->State == ZhenState::Open; };
  co_await Until(open);
  co_await look(79.67f, 64.52f, 20, 4, 4);
  co_await stage_->GWaitForSeconds(2);
  co_await look(77, 100.2f, 6, 1, 1);
  master_->LockStep = false;
  // Follows him only now, as a look would have let go of him.
  follow(master_);
  MapCamera::Instance->ShakeCamera(4.5f, 0.5f, false);
  std::function<bool()> formed = [master = master_] { return master->get_Practice()->GetGoldLevel() > 0; };
  co_await Until(formed);
  co_await stage_->GWaitForSeconds(2);
}

// The interface comes back for speech and goes for the fighting. HideUI and ShowUI are counted, so
// one HideUI too many would keep it hidden through the closing lines.
Task<> Prologue::victory() {
  stage_->ShowUI();
  master_->AddLing(master_->get_MaxLing());
  co_await talk("掌门", "你等贼人，竟然趁老夫闭关犯我Haldorn门，如今我金丹已成，尔等受死吧！", "20");
  stage_->HideUI();
  freeze(stage_->DNpcs, false);
  freeze(stage_->ENpcs, false);
  follow(master_);
  Ref<Npc> first = as<Npc>(ThingMgr::Instance->FindThingByID(stage_->ENpcs[0]));
  master_->FightWith(first);
  // Added under the same name that CastSkill uses a second later.
  master_->FightBody->AddSkill(Blow);
  co_await stage_->GWaitForSeconds(1);
  master_->CastSkill(Blow, first);
  co_await stage_->GWaitForSeconds(2);
  stage_->ShowUI();
  co_await talk("掌门", "接招，看我太虚神剑！！", "21");
  stage_->HideUI();
  // talk has unlocked the buttons, and none is to be pressed during the final blow.
  UI::Button::lockAll = true;
  co_await stage_->GWaitForSeconds(0.7f);
  co_await look(118.7f, 60.15f, 11, 3.5f, 3.5f);
  for (int id : stage_->ENpcs)
    if (auto invader = as<Npc>(ThingMgr::Instance->FindThingByID(id))) invader->get_BodyData()->Kill();
  co_await stage_->GWaitForSeconds(2);
  master_->SetPostion(MasterTakesOff);
  master_->EnterFlying();
  master_->PlayAnimation("Run");
  // The remaining waits still end during the pause, because GWaitForSeconds counts real seconds.
  MainManager::Instance->Pause(true);
  co_await look(84.99f, 84.589f, 6, 1, 1);
  UILogicMgr::LockDrag = false;
  stage_->ShowUI();
  co_await talk("掌门",
                "本座已成上品金丹，我Haldorn门今日便以妖人之血，立威天下！诸弟子听令，速速跟随本座追杀敌人，除恶务尽！",
                "22");
  co_await talk("众门人", "弟子领命！", "23");
  co_await stage_->GWaitForSeconds(2);
  co_await card(
      "恭喜您完成《Quorvel》新手教学！\n时长问题无法为您展示游戏大部分内容，这个世界留待您自己去探索了。\n"
      "游戏中您可以随时通过左下角主菜单中的帮助按钮打开帮助功能，祝您游戏愉快！");
}

}  // namespace Tolvaran
