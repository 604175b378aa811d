// Buttons of people and animals.
#include "fight/fight_body.h"
#include "game/world.h"
#include "npc/npc.h"
#include "practice/npc_practice.h"
#include "ui/actions/button_list.h"
#include "ui/logic/ui_logic_mode_individual_command.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Order = g_emIndividualCommandType;
using Order::EatItem, Order::EquipItem, Order::Attack, Order::MoveNpc;

namespace {

template <class F>
ThingUIActionBntBase::Test ofNpc(F test) {
  return [test](Thing* t, AreaBase*) { return test(*static_cast<Npc*>(t)); };
}

// One of ours who does as told
bool obeys(Npc& npc) {
  return !npc.get_IsRent() && npc.EnemyType != g_emEnemyType::PlayerAttacker && npc.IsValid && !npc.IsCorpse &&
         npc.get_IsRealPlayerThing() && npc.get_CanDoAction() && !npc.get_IsPuppet() && !npc.get_IsZombie();
}

bool grown(Npc& npc) { return !npc.get_IsMiniFollower() && npc.GetLsGrowLevel() != 1; }

}  // namespace

ButtonList npcButtons() {
  ButtonList list(59);

  auto& eat = list.add(5, "食用", "选择并食用一个道具。\n角色会自动食用食物", "icon/meal");
  eat.Shift = eat.canBack = true;
  eat.MulTarget = 2;
  eat.IsVaild = ofNpc([](Npc& n) { return n.get_GongKind() != g_emGongKind::Body && obeys(n) && grown(n); });
  orderWithTarget(eat, "EatItem", EatItem);

  auto& wear = list.add(8, "装备道具", "装备或者拾取一个道具", "icon/battle-gear");
  wear.Shift = wear.canBack = true;
  wear.MulTarget = 2;
  wear.IsVaild = ofNpc([](Npc& n) {
    return !n.get_IsRent() && (n.CheckCommandSingle("EquipItem", true) || (obeys(n) && n.get_IsSmartRace()));
  });
  orderWithTarget(wear, "EquipItem", EquipItem);

  auto& hunt = list.addCommand(18, "Hunting", {}, "狩猎", "狩猎这个动物并进行屠宰", "icon/high-shot");
  hunt.MulTarget = 1;
  hunt.WorkKind = g_emBehaviourWorkKind::Hunting;
  hunt.IsVaild = ofNpc([](Npc& n) { return outsideFights() && n.get_CanBeHunting(); });

  auto& slaughter = list.addCommand(19, "Slaughter", {}, "屠宰", "屠宰这个动物获得产物。", "icon/meat-cleaver");
  slaughter.MulTarget = 1;
  slaughter.WorkKind = g_emBehaviourWorkKind::Hunting;
  slaughter.IsVaild = ofNpc([](Npc& n) { return n.get_CanBeSlaughter(); });

  auto& search = list.addCommand(20, "Seach", {}, "搜索", "搜索这个角色，获得他身上的道具。", "icon/hand");
  search.MulTarget = 1;
  search.IsVaild = ofNpc([](Npc& n) { return n.get_CanSearch(); });

  auto& carry = list.add(21, "移动", "搬运并移动这个角色到指定地点。", "icon/hand");
  carry.MulTarget = 2;
  carry.WorkKind = g_emBehaviourWorkKind::Carry;
  carry.IsVaild = ofNpc([](Npc& n) {
    bool ownAndAlive = n.get_IsPlayerThing() && n.get_IsSmartRace() && !n.IsCorpse;
    return outsideFights() && !ownAndAlive && !n.get_CanDoActionNoMagic();
  });
  orderWithTarget(carry, "MoveNpc", MoveNpc);

  auto& promote = list.add(23, "晋升内门", "将这个筑基成功的弟子晋升到内门", "icon/temple-gate");
  promote.IsVaild = ofNpc([](Npc& n) {
    return n.EnemyType != g_emEnemyType::PlayerAttacker && n.get_IsRealPlayerThing() && n.get_CanDoAction() &&
           !n.get_IsDisciple() && n.get_Practice()->get_IsZhuJi() && SchoolMgr::Instance->Practice &&
           !n.get_Practice()->IsWaitReceive();
  });
  promote.Act = [](Thing* t, AreaBase*) { SchoolMgr::Instance->UpNpc2Disciple(static_cast<Npc*>(t)); };

  auto& neck = list.add(24, "突破", "突破瓶颈", "icon/lightning-trio");
  neck.IsVaild = ofNpc([](Npc& n) {
    return !n.get_IsRent() && n.EnemyType != g_emEnemyType::PlayerAttacker && n.get_IsRealPlayerThing() &&
           n.get_CanDoMagic() && n.get_CanDoDiscipleWork() && n.get_Practice()->TouchNeck;
  });
  neck.Act = [icon = neck.Icon](Thing* t, AreaBase*) {
    pickTarget(t, BrokenNeck, icon.c_str());
  };

  auto& expel = list.addCommand(29, "WalkerExpel", {}, "驱逐", "我们什么都不会答应你，你走吧", "icon/exit-door");
  expel.MulTarget = 1;
  expel.IsVaild = ofNpc([](Npc& n) { return n.get_CanExpel(); });
  return list;
}

ButtonList fightButtons() {
  ButtonList list(2);
  auto fights = [](Npc& n) {
    return n.HealthState == g_emNpcHealthState::Normal && n.get_IsPlayerThing() && !n.get_IsDeath() && n.IsValid;
  };
  auto& attack = list.add(1, "攻击", "选择一个单位,对其发起攻击。", "");
  attack.IsVaild = ofNpc(fights);
  attack.Act = [](Thing* t, AreaBase*) { pickTarget(t, Attack, "icon/crossed-swords"); };

  auto& flee = list.add(2, "逃跑", "脱离战斗并尝试逃跑", "");
  flee.IsVaild = ofNpc([fights](Npc& n) { return fights(n) && !n.get_InZhen(); });
  flee.IsEnable = ofNpc([](Npc& n) { return n.FightBody->IsFighting && !n.FightBody->CantStop; });
  flee.Act = [](Thing* t, AreaBase*) {
    auto& npc = *static_cast<Npc*>(t);
    npc.FightBody->InterruptFight();
    npc.FightBody->RunAway = 180;
    npc.JobEngine->BeginJobImmediately(JobMgr::Instance->CreateJob("JobRunAway", nullptr, {true}));
  };
  return list;
}

}  // namespace Tolvaran
