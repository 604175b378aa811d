/*
 * Gives particular modifiers behaviour of their own, through the hooks that ModifierBase offers
 * for entering, stepping, leaving and loading. A step usually adds up the time or looks at the day
 * or the bearer's state, and then acts or brings the modifier to its end. It ends either by Kill,
 * which makes it invalid, or by a short Duration; 0 wouldn't do there, since it stands for the
 * definition's. Other people are remembered by ID and looked up anew, because they may have died
 * or left. Whoever listens to events has to stop listening when it leaves.
 */
#include "story/modifiers/modifier_kinds.h"

#include "assets/tf_mgr.h"
#include "core/object/values_as.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/fight_body.h"
#include "game/enums/burying_point_type.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/stage/effect_ids.h"
#include "game/stage/stage.h"
#include "game/teacher_says.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/map.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "practice/enums/body_part_kind.h"
#include "practice/npc_practice.h"
#include "story/events/event_ids.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"

namespace Tolvaran {

namespace {

// Null is allowed, so the result of Npc::byId can be passed in directly.
bool isHere(Thing* thing) { return thing && thing->IsValid && thing->AtG && !thing->get_IsDeath(); }
bool isInFormation(Npc* npc) { return npc->HasSpecialFlag(g_emNpcSpecailFlag::In_ZhenId); }

// Who draws in the strength of this NPC; null if he can't any more.
Npc* absorber(int id, Npc* from) {
  Npc* npc = Npc::byId(id);
  // Once the giver has become a disciple himself, it is over too.
  return isHere(npc) && npc->get_IsDisciple() && from->Rank != g_emNpcRank::Disciple ? npc : nullptr;
}

void leaveSect(Npc* npc) {
  npc->ChangeRank(g_emNpcRank::Joiner, {.visitor = true});
  npc->SetCamp(g_emFightCamp::Friend);
  npc->SetBed(nullptr);
  if (npc->view) npc->view->SetFogReveal(false);
}

// Stopping must name the same object and method as starting did, so callers build both from one
// place. Without an event manager there is nothing to do.
void listenTo(std::initializer_list<g_emEvent> events, const EventMgr::EventHandler& act, bool on) {
  if (!EventMgr::Instance) return;
  for (auto event : events)
    on ? EventMgr::Instance->RegisterEvent(event, act) : EventMgr::Instance->RemoveEvent(event, act);
}

void gainPractice(Npc* npc, float v) {
  npc->get_Practice()->AddPractice(v);
  npc->get_Practice()->AddTreeExp(v);
}
float takeFoundation(Npc* npc) {
  // Read before it is taken, since afterwards nothing would be left to return.
  float v = npc->get_Practice()->ZhuJiValue;
  npc->get_Practice()->AddZhuJi(-v);
  return v;
}
void tellSpiritLeft(Npc* npc) {
  MessageMgr::Instance->AddMessage(MessageId::SpiritPasses, {npc}, npc->GetName(), 0, npc->Key);
}

// Takes a plain bool instead of the NPC, who may be gone by the time the talk is over.
Task<> tellTeacherLeft(bool died) {
  // Holding the old world keeps its address from being used again, so the comparison after the
  // wait can tell a new game from this one.
  Ref<World> world = World::Instance;
  co_await teacherSays(died ? TeacherSaying::Dying : TeacherSaying::Farewell);
  if (World::Instance != world) co_return;
  GameEventMgr::Instance->TriggerEvent(died ? EventId::TeacherFalls : EventId::TeacherLeaves);
  if (died) GameWatch::Instance()->BuryingPoint(BuryingPointType::KillVIP, 1);
}

}  // namespace

// --- Strength that others draw in ---
void Modifier_AbsorbGong_5::OnStep(float dt) {
  // Acts about once a second, however short the steps are.
  if ((t += dt) < 1) return;
  t = 0;
  Npc* from = owner();
  Npc* to = absorber(npcid, from);
  if (!to) return Kill();
  // Somebody in hiding gains nothing, but the change of day below still counts for him.
  if (!to->get_IsHide()) {
    float mood = from->get_RealMoodValue();
    // The further the mood is outside 60 to 160, the more it yields, and between them the factor
    // is 1. With a charisma of 5, a mood of 180 gives 5 * 20 * 0.007 = 0.7, and a mood of 110
    // gives 0.035.
    float v = Mgr->get_Charisma() * std::max({mood - 160, 60 - mood, 1.f}) * 0.007f;
    gainPractice(to, v);
  }
  int today = World::Instance->DayCount;
  // 0 means that no day has been noted yet, so the first time only notes it.
  if (day != 0 && day != today) to->AddModifier("Gong_TaHua_Self1");
  day = today;
}

void Modifier_AbsorbGong_6::OnStep(float) {
  int today = World::Instance->DayCount;
  // The new day is noted before anything else, so a day on which the other is hidden is lost and
  // not made up for.
  int last = std::exchange(day, today);
  if (last == 0 || last == today) return;
  Npc* from = owner();
  Npc* to = absorber(npcid, from);
  if (!to) return Kill();
  if (to->get_IsHide()) return;
  // The whole foundation goes over at once, and the giver is left with none.
  gainPractice(to, takeFoundation(from));
  from->AddMood("AfterAbsorbGong_6");
  to->AddModifier("Gong_HunTin_Self");
}

// --- Those that end with a state ---
void Modifier_Concealment::OnStep(float) {
  // Any of these ends it within a moment. Modifier_ZhenLink does the same, but needs the formation
  // that this one can't bear.
  if (owner()->isFighting() || isInFormation(owner()) || !owner()->get_CanDoAction()) Duration = 0.1f;
}
void Modifier_ZhenLink::OnStep(float) {
  if (owner()->isFighting() || !isInFormation(owner()) || !owner()->get_CanDoAction()) Duration = 0.1f;
}
void Modifier_GodMonster::OnLeave() {
  if (!owner()->get_IsPlayerThing()) owner()->AddSpecialFlag(g_emNpcSpecailFlag::FLAG_ANIMAL_LEAVEMAP);
}
void Modifier_YaoShouUpgrade::OnLeave() {
  // The reward is for the living: dying with it brings no higher level.
  if (!owner()->get_IsDeath()) owner()->IncreaseEliteLevel(1);
}

void Modifier_Jiangling::OnStep(float) {
  if (owner()->get_LingV() <= 1) Duration = 1;
}
void Modifier_Jiangling::OnLeave() {
  Npc* npc = owner();
  // Effect and message need the NPC's place and name, so PickUp comes last.
  Stage::Get().ShowEffect(EffectId::Arrival, npc->get_ViewPos(), 10);
  tellSpiritLeft(npc);
  npc->PickUp();
}

// --- Those that do something now and then ---
void Modifier_Item_Laxative::OnStep(float dt) {
  // The limit is drawn anew at every step. It can't happen before 30 seconds, and with many short
  // steps it comes long before 150 as a rule.
  if ((t += dt) < World::RandomRange(30, 150)) return;
  t = 0;
  Map* map = owner()->get_map();
  Ref item = ThingMgr::Instance->AddItemThing(0, "Item_Shit", map);
  if (!item) return;
  item->Author = owner()->GetName();
  map->DropItem(item, owner()->Key);
}

void Modifier_JieNanHuangu::OnStep(float dt) {
  if ((t += dt) < 300) return;
  t = 0;
  // There may be no bone to pick. Then nothing happens until the next 300 seconds are over.
  if (auto bone = Mgr->BodyData->RandomPart(g_emBodyPartKind::Bone))
    Mgr->BodyData->AddDamage(bone, "JieNanHuangu", World::RandomRange(0.1f, 0.5f));
}

void Modifier_SysNewYear::OnStep(float dt) {
  if ((dd += dt) < 6) return;
  dd = 0;
  Stage::Get().ShowEffect(EffectId::Festive, owner()->Pos, 5);
}

// --- Chains of people ---
Npc* Modifier_Link::GetLink() {
  if (Npc* npc = Npc::byId(Link); isHere(npc)) return npc;
  // A link to somebody who is gone is forgotten, and the chain ends here from now on.
  Link = 0;
  return nullptr;
}

Modifier_Link* Modifier_Link::of(Npc* npc) {
  return as<Modifier_Link>(npc->PropertyMgr->FindModifier("SysNewYearLink"));
}

void Modifier_Link::SetLink(Npc* npc) {
  if (!isHere(npc)) return;
  // Link points forward from this bearer, and Follow points back from the other, if he has such a
  // modifier.
  Link = npc->ID;
  if (auto link = of(npc)) link->Follow = owner()->ID;
}

Npc* Modifier_Link::GetLastLink() {
  Npc* last = owner();
  // Chains can close. If A leads to B, B to C and C to A, the walk stops on meeting A again and
  // returns C. Without any link it returns the bearer.
  std::set<Npc*> seen{last};
  for (auto link = this; link && link->Link > 0; link = of(last)) {
    Npc* next = link->GetLink();
    if (!next || !seen.insert(next).second) break;
    last = next;
  }
  return last;
}

// --- People under another's control ---
void Modifier_KillSelfWhenContollerLeave::listenToController(bool on) {
  listenTo({g_emEvent::NpcBeKick, g_emEvent::NpcDeath}, method(this, &Modifier_KillSelfWhenContollerLeave::NpcLeave),
           on);
}
void Modifier_KillSelfWhenContollerLeave::NpcLeave(Thing* thing, const List<Tolvaran::Value>&) {
  if (thing && thing->ID == ControlNpcID) Kill();
}
void Modifier_KillSelfWhenContollerLeave::OnAfterLoad() {
  // Listeners don't come back with a saved game, so they are set up again here.
  listenToController(true);
  Refresh();
}

void Modifier_RestoreCampAfterTime::OnEnter() {
  Modifier_KillSelfWhenContollerLeave::OnEnter();
  StartTimeD = World::Instance->TolSecondD;
}
void Modifier_RestoreCampAfterTime::moveTimes(double seconds) {
  Modifier_KillSelfWhenContollerLeave::moveTimes(seconds);
  // The start is a reading of the clock, so it has to move along with it. Refresh follows, to work
  // with the new start.
  StartTimeD += seconds;
  Refresh();
}
void Modifier_RestoreCampAfterTime::OnStep(float) {
  // A negative InControlTime means that time alone never ends the control.
  if (World::Instance->TolSecondD > EndTimeD && InControlTime >= 0) Duration = 1;
}
void Modifier_RestoreCampAfterTime::OnLeave() {
  Modifier_KillSelfWhenContollerLeave::OnLeave();
  owner()->RestoreCamp();
}

void Modifier_TianMoWuRestore::OnEnter() {
  Modifier_KillSelfWhenContollerLeave::OnEnter();
  StartDay = World::Instance->DayCount;
}
void Modifier_TianMoWuRestore::OnLeave() {
  Modifier_KillSelfWhenContollerLeave::OnLeave();
  owner()->RestoreCamp();
}
void Modifier_TianMoWuRestore::Refresh() {
  ControlNpc = Npc::byId(ControlNpcID);
  if (!ControlNpc && !onSpecialMap()) return Kill();  // there the master may come later, or have stayed at home
  // Both are 0 only while no check is planned, so one that is already planned stays.
  if (Day == 0 && DaySec == 0) CreateNextCheckDayAndDaySec(0);
}
void Modifier_TianMoWuRestore::CreateNextCheckDayAndDaySec(int add) {
  Day = World::Instance->DayCount + add;
  DaySec = World::RandomRange(10.f, 590.f);
}
void Modifier_TianMoWuRestore::OnStep(float) {
  int today = World::Instance->DayCount;
  // Due once the planned day is over, or on that day from the planned second on.
  if (Day > today || (Day == today && World::Instance->DaySecond < DaySec)) return;
  // Planned before the chance is tried, so there is one try a day and a failed one waits for
  // tomorrow.
  CreateNextCheckDayAndDaySec(1);
  if (CheckCanStop()) Duration = 1;
}
bool Modifier_TianMoWuRestore::CheckCanStop() {
  if (!ControlNpc) ControlNpc = Npc::byId(ControlNpcID);
  if (!owner()->get_IsDisciple() || !ControlNpc) return false;
  auto& master = *ControlNpc->PropertyMgr;
  // Time works for the bearer, four times as fast if both have the same sex. After 5 days that is
  // 0.2; with 2 less charisma than the master and one stage more it becomes 0.2 - 0.2 + 0.1 = 0.1.
  double daily = Mgr->Sex == master.Sex ? 0.04 : 0.01;
  double chance = daily * (World::Instance->DayCount - StartDay) + (Mgr->get_Charisma() - master.get_Charisma()) * 0.1 +
                  (owner()->get_LogicStage() - ControlNpc->get_LogicStage()) * 0.1;
  return World::RandomRate(float(chance));
}

// --- The teacher ---
void Modifier_Teacher::listenToFights(bool on) {
  listenTo({g_emEvent::FightBodyBeHit}, method(this, &Modifier_Teacher::OnFightBodyBeHit), on);
}

void Modifier_Teacher::OnEnter() {
  listenToFights(true);
  int ling = World::RandomRange(500, 2000);
  Mgr->SetPropertyOverwrite("NpcLingMaxValue", float(ling));
  // Fills up to the new maximum, which is set first: with 1200 drawn and 300 there, 900 are added.
  owner()->AddLing(ling - owner()->get_LingV());
}

void Modifier_Teacher::OnFightBodyBeHit(Thing* thing, const List<Tolvaran::Value>& objs) {
  Npc* npc = owner();
  auto [through, where, attacker] = valuesAs<bool, Tolvaran::Value, Npc*>(objs);
  // Only an attack by an outsider on one of the player's people counts.
  if (!as<Npc>(thing) || !thing->get_IsPlayerThing() || !attacker || attacker->get_IsPlayerThing()) return;
  if (npc->get_CanDoAction() && npc->FightBody && !npc->isFighting()) npc->FightWith(attacker);
}

void Modifier_Teacher::OnStep(float) {
  constexpr auto Lesson = g_emNpcSpecailFlag::TeachFlag;
  // The number is read once, and each test below also takes the lower ones. A player who has
  // already built everything goes from 1 to 4 in one step.
  int lesson = std::abs(owner()->CheckSpecialFlag(Lesson));
  if (lesson > 3) return;
  auto& warehouse = *World::Instance->Warehouse;
  if (lesson <= 1 && warehouse.GetBuildingCount("Bonfire") > 0) owner()->SetSpecialFlag(Lesson, 2);
  if (lesson <= 2 && warehouse.GetBuildingCount("MaterialWorkPlace") > 0) owner()->SetSpecialFlag(Lesson, 3);
  if (!AreaMgr::Instance->GetAreas("Room").empty()) owner()->SetSpecialFlag(Lesson, 4);
}

void Modifier_Teacher::OnLeave() {
  // Before the return below, or somebody who stays with the player would go on listening.
  listenToFights(false);
  Npc* npc = owner();
  if (npc->get_IsPlayerThing()) return;
  leaveSect(npc);
  GameWatch::Instance()->StartMonoCoroutine(tellTeacherLeft(npc->get_IsDeath()));
}

void Modifier_Vistor::OnLeave() {
  if (Join) return;
  leaveSect(owner());
  owner()->Leave = 3;
}

// --- Fengshui ---
void Modifier_Zhenwu::changeMood(int count) {
  // Scale's sign picks the good or the bad mood, so it must be the same when the mood is taken
  // back.
  const Str mood = Scale > 0 ? "SHUN_FSZhenWu" : "NI_FSZhenWu";
  // Before a journey the mood may go first. Taking from what isn't there would begin it anew.
  if (count > 0 || Mgr->FindModifier(mood, [](ModifierBase* m) { return m->IsVaild; }))
    owner()->AddModifier(mood, 1, false, count);
}
void Modifier_Zhenwu::OnStep(float) {
  auto item = FSItemID >= 1 ? as<ItemThing>(ThingMgr::Instance->FindThingByID(FSItemID)) : nullptr;
  // A good effect needs the item active, a bad one needs it inactive. If that turns, or the item
  // is gone, this ends.
  if (!item || !item->AtG || item->get_FengshuiActive() != (Scale > 0)) Duration = 0.01f;
}

}  // namespace Tolvaran

#include "story/modifiers/modifier_kinds.inc"
