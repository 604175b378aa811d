// What the people under the player's hand can do to a target.
#include "defs/enums/fight_camp.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "fight/fight_body.h"
#include "game/on_fight_map.h"
#include "npc/enums/npc_health_state.h"
#include "practice/formations/zhen_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "ui/actions/people.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/panels/panel_thing_info2.h"
#include "ui/windows/panels/thing_panel.h"
#include "ui/windows/pickers/wnd_select_npc.h"
#include "ui/windows/prompt.h"
#include "ui/windows/world/trips.h"
#include "work/job_npc_engine.h"
#include "work/jobs/fight_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "work/orders/give.h"
#include "work/orders/move_commands.h"
#include "work/orders/people_commands.h"
#include "world/fight_maps/fight_map_mgr.h"

namespace Tolvaran {

using namespace ThingPanel;

namespace {

// Picks the people out of what the main panel has selected, in that order; buildings and items are
// passed over. Without a panel the list is empty, and callers must cope with that.
List<Ref<Npc>> inControl() {
  List<Ref<Npc>> people;
  auto panel = Wnd_GameMain::get_Instance()->PanelThingInfo;
  if (!panel) return people;
  for (auto& each : panel->subjects())
    if (auto npc = as<Npc>(each)) people.Add(npc);
  return people;
}

// --- Attacks

bool canAttack(Thing* target) {
  if (auto building = as<BuildingThing>(target))
    return building->get_IsSelectAble() && building->def->Building->NoFight < 1 && building->CheckWorkingAfterPutdown();
  auto npc = as<Npc>(target);
  if (!npc || npc->IsCorpse || npc->get_IsDeath() || !npc->get_IsSelectAble() || inControl().Contains(npc))
    return false;
  auto visit = onFightMap() ? FightMapMgr::Instance : nullptr;
  // All of these must hold to spare the target: a friend whose school is not the map's own passes
  // this test.
  if (visit && npc->Camp == g_emFightCamp::Friend && visit->IsSubmission && visit->IsSchoolCore &&
      npc->GetSchoolID() == visit->MapSchool)
    return false;
  // The first of the selected speaks for the group. If he stands in a formation, whoever shares it
  // can't be attacked.
  auto ours = Panel_ThingInfo2::GetInControlNpc();
  return !ours || !ours->get_InZhen() || ZhenMgr::Instance->GetZhen(ours) != ZhenMgr::Instance->GetZhen(npc);
}

void attack(Thing* target) {
  // People are attacked without a question when they are enemies, other things when they are not
  // the player's own. So a neutral person asks for confirmation and a neutral building does not.
  if (as<Npc>(target) ? target->get_IsEnemyThing() : !target->get_IsPlayerThing())
    return Panel_ThingInfo2::DoAttackEnemy(target);
  Prompt::confirmOnHold(tr("攻击目标为非敌方单位，确定要发起攻击吗？"), [t = Ref(target)] {
    // The target may be gone by the time the player confirms; the Ref keeps the object readable
    // until then.
    if (t->IsValid) Panel_ThingInfo2::DoAttackEnemy(t);
  });
}

// --- Errands: for the one under the player's hand on a foreign map, else for whom the player picks

void sendSomebody(void (*order)(Thing* who, Thing* target), Thing* target, NpcChoice choice) {
  // The picker is skipped here, so choice and its Condition count just for the other way. Two
  // selected people also lead to the picker.
  if (auto people = inControl(); onFightMap() && people.Count() == 1) return order(people[0], target);
  choice.CallBack = [order, t = Ref(target)](const List<int>& ids) {
    // Both can vanish while the picker is open, so the person is looked up by id again and the
    // target is tested.
    if (auto npc = ThingMgr::Instance->FindThingByID(ids[0]); npc && t->IsValid) order(npc, t);
  };
  choice.title = tr("指定角色");
  choice.panelInfoStatus = 1;
  Wnd_SelectNpc::get_Instance()->ask(choice);
}

bool canTalkTo(Thing* target) {
  auto npc = as<Npc>(target);
  if (!npc || !npc->get_CanDoAction()) return false;
  // Goes before the tests below, so an enemy with this flag can be talked to as well.
  if (npc->HasSpecialFlag(Flag::FLAG_COMPULSORYCOMMUNICATION)) return true;
  return !npc->get_IsEnemyThing() && (!npc->get_IsRealPlayerThing() || npc->get_IsRent()) && !npc->get_IsZombie() &&
         !npc->get_IsPuppet() && npc->get_JiangHuSeed() > 0 && npc->get_IsSmartRace();
}

void talkTo(Thing* target) {
  // The order is looked for on the target, the same test that lights the button; a second press
  // takes it back.
  if (target->CheckCommandSingle("TryTalk")) return target->RemoveCommand("TryTalk");
  sendSomebody([](Thing* who, Thing* other) { give<CommandTryTalk>(who, other); }, target,
               {.Condition = [id = target->ID](Npc* npc) { return npc->ID != id; },
                .ExDescFun = Actions::socialGifts,
                .RenderFunc = Actions::showSocialGifts,
                .delay = tellIfDown});
}

bool canPickUp(Thing* target) {
  auto item = as<ItemThing>(target);
  return item && onFightMap() && item->get_IsSelectAble() && item->get_FreeCount() > 0;
}

void pickUp(Thing* item) {
  sendSomebody([](Thing* who, Thing* prey) { give<CommandRobItem>(who, prey); }, item,
               {.Condition = [](Npc* npc) { return npc->get_CanDoAction() && !npc->CheckCommandSingle("RobItem"); }});
}

bool canCapture(Thing* target) { return onFightMap() && target->HasSpecialFlag(Flag::FightMapAnimalFromSecretIdx); }

void capture(Thing* animal) {
  animal->CheckCommandSingle("MoveToTake") ? animal->RemoveCommand("MoveToTake")
                                           : void(giveAs<CommandGotoAndStay>("MoveToTake", animal));
}

struct TargetAction {
  g_emThingType of;
  const char *name, *icon, *desc;
  bool (*offered)(Thing*);
  void (*act)(Thing*);
  const char* order = nullptr;  // on the target, while it is under way
};
// Rows are tried from top to bottom, which gives the order of the buttons: a person may get talk,
// attack and capture together. The click handlers keep references to rows, so the table must
// outlive the panel.
constexpr TargetAction sThingUIFightCommands[] = {
    {g_emThingType::Building, "攻击", "res/Sprs/ui/icon_gongji01", "攻击该建筑。", canAttack, attack},
    {g_emThingType::Npc, "交流", "res/Sprs/ui/icon_quanshuo01",
     "尝试与这个单位交流。\n处事等级及对方对门派的好感度会影响交流结果，但也不是每件事都会直接告诉你。", canTalkTo,
     talkTo, "TryTalk"},
    {g_emThingType::Npc, "攻击", "res/Sprs/ui/icon_gongji01", "攻击该角色。", canAttack, attack},
    {g_emThingType::Npc, "捕获", "res/Sprs/ui/icon_tuolo01", "捕获小动物。", canCapture, capture, "MoveToTake"},
    {g_emThingType::Item, "拾取", "res/Sprs/ui/icon_zhuangbeidaoju01", "拾取该道具。", canPickUp, pickUp}};

}  // namespace

void Panel_ThingInfo2::UpdateThingCMD() {
  int count = 0;
  for (auto& action : sThingUIFightCommands) {
    if (action.of != _thing->ThingType || !action.offered(_thing)) continue;
    auto button = nextEntry<UI_ThingCMDButton>(Panel->m_cmdbnts, count);
    dress(button, tr(action.name), action.icon, tr(action.desc),
          action.order && _thing->CheckCommandSingle(action.order), false);
    // The button is used again at the next update, so the handler is replaced and not added, or
    // one click would act several times. It holds the target of this update, whatever _thing is by
    // then.
    button->onClick().set([&action, target = _thing] { action.act(target); });
  }
  addStoryButtons(Panel->m_cmdbnts, count, _thing, true);
  dropEntriesFrom(Panel->m_cmdbnts, count);
}

Npc* Panel_ThingInfo2::GetInControlNpc() {
  auto people = inControl();
  return people.empty() ? nullptr : people[0].get();
}

void Panel_ThingInfo2::DoAttackEnemy(Thing* t) {
  for (auto& attacker : inControl()) as<Npc>(t) ? AttackNpc(as<Npc>(t), attacker) : attacker->FightWith(t);
}

void Panel_ThingInfo2::AttackNpc(Npc* t, Npc* attacker) {
  if (!attacker->FightBody || !attacker->JobEngine) return;
  bool resists = t->get_CanDoAction() || t->HealthState == g_emNpcHealthState::Demon;
  bool fromAfar = attacker->get_IsDisciple() && attacker->JobEngine->CanInterruptJob();
  // Someone in a coma who can't act is killed by a job, unless the attacker is a disciple whose
  // job can be interrupted: he fights as usual. With resists false, AutoNext is then off.
  if (!resists && !fromAfar && t->CheckHealthState(g_emNpcHealthState::Coma))
    return attacker->JobEngine->BeginJobImmediately(newJob<JobKill>(as<Npc>(t)));
  // Cleared before the fight starts, so an earlier RunAway doesn't carry over into it.
  attacker->FightBody->RunAway = 0;
  attacker->FightWith(t, true);
  attacker->FightBody->AutoNext = resists;
}

}  // namespace Tolvaran
