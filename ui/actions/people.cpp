/*
 * Asks the player to pick people in the Wnd_SelectNpc window and answers small questions about
 * what somebody can do. Picking runs through choosePeople: the window returns ids, which are
 * turned back into Npcs and handed to a callback, and both choosePerson and chooseSquad build on
 * it. Numbered squads live in ThingMgr's hot keys, while Panel_ThingInfo::TeamKey notes the one
 * being selected.
 */
#include "ui/actions/people.h"
#include "assets/tf_mgr.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_skill_type.h"
#include "fight/fight_body.h"
#include "game/define/game_define.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_Bnt_SelectNpcItem.h"
#include "ui/logic/mode_screen.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/panels/panel_thing_info.h"
#include "work/job_npc_engine.h"
#include "work/jobs/free_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"

namespace Tolvaran::Actions {

void choosePeople(NpcChoice choice, const std::function<void(const List<Ref<Npc>>&)>& chosen) {
  // Holds its own copy of chosen, since the window may answer after this function has returned.
  choice.CallBack = [chosen](List<int> ids) {
    auto people = List<Ref<Npc>>::make();
    for (int id : ids)  // the list may have stood open for long
      if (auto npc = Npc::byId(id); npc && npc->IsValid && !npc->get_IsDeath()) people.Add(npc);
    // Also called with an empty list, when nobody picked is still there: chooseSquad needs that to
    // empty a group, and choosePerson has to check for it.
    chosen(people);
  };
  Wnd_SelectNpc::get_Instance()->ask(choice);
}

void choosePerson(NpcChoice choice, const std::function<void(Npc&)>& chosen) {
  choosePeople(choice, [chosen](auto& people) {
    if (people.Count()) chosen(*people[0]);
  });
}

void chooseSquad(int key) {
  NpcChoice choice;
  // Zero lets the player confirm with nobody, which empties the group.
  choice.MinCount = 0;
  choice.MaxCount = 999;
  choice.selectnpc = ThingMgr::Instance->GetHotKey(key);
  choice.Condition = [](Npc* npc) { return !npc->get_IsVistor() && !npc->IsGod && npc->AtG; };
  choice.withLent = true;
  choosePeople(choice, [key](auto& people) {
    ThingMgr::Instance->SetHotKey(List<Ref<Thing>>(people.begin(), people.end()), key);
    if (!people.empty()) return selectSquad(key);
    // An emptied squad clears the selection only if it is the one noted last; otherwise the player
    // may be looking at something else.
    if (Panel_ThingInfo::TeamKey != key) return;
    UILogicMgr::Instance->BasicMode->ClearSelect();
    ModeScreen::cancelSelection(true);
  });
}

void selectSquad(int key) {
  ThingMgr::Instance->Jump2HotKey(key);
  Panel_ThingInfo::TeamKey = key;
}

NpcChoice disciples(const Fn<bool(Npc*)>& condition) {
  NpcChoice choice;
  choice.Mode = g_emNpcRank::Disciple;
  choice.Condition = condition;
  return choice;
}

bool readsBooks(Npc* npc) {
  return npc->get_CanDoDiscipleWork() && npc->get_GongKind() != g_emGongKind::God &&
         npc->get_GongKind() != g_emGongKind::Body;
}

Str socialGifts(Npc* npc) {
  int level = npc->PropertyMgr->SkillData->GetSkillLevel(g_emNpcSkillType::SocialContact);
  return TFMgr::Get("处事等级:{0}({1})", {level, GameDefine::GetSkillLevelDes(level)}) + "\n" +
         TFMgr::Get("{0}:{1}\n", {GameDefine::GetBasePropertyName(g_emNpcBasePropertyType::Charisma),
                                  npc->PropertyMgr->get_Charisma()});
}

void showSocialGifts(UI::InGame::UI_Bnt_SelectNpcItem* entry, Npc* npc) {
  entry->m_stage->set_text(TFMgr::Get(
      "魅力{0:N0} 处事{1}",
      {npc->PropertyMgr->get_Charisma(), npc->PropertyMgr->SkillData->GetSkillLevel(g_emNpcSkillType::SocialContact)}));
}

// Health must be Normal, so somebody in a coma or dying doesn't count, though he is still alive.
bool fitAndOurs(Npc* npc) {
  return npc->IsValid && npc->HealthState == g_emNpcHealthState::Normal && npc->get_IsPlayerThing() &&
         !npc->get_IsDeath();
}

// Ends the fight first, then sets the 180 seconds of running and replaces his job at once.
void flee(Npc* npc) {
  constexpr float Seconds = 180;
  npc->FightBody->InterruptFight();
  npc->FightBody->RunAway = Seconds;
  npc->JobEngine->BeginJobImmediately(newJobAs<JobFree>("JobRunAway", nullptr, true));
}

}  // namespace Tolvaran::Actions
