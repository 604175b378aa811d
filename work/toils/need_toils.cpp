/*
 * Carries out single job steps for everyday needs: eating, feeding another, equipping, sleeping,
 * amusement and tending wounds. A step is entered, stepped with the elapsed time and then left,
 * and what entering takes, such as a lock or an event handler, leaving gives back. Stepping
 * measures time or fills a need, while eating an item or treating a wound is settled on leaving,
 * where m_bDid tells whether the step was served to its end. Equipping is the exception and does
 * its work on entering. References to other things are saved as ids and looked up again after
 * loading.
 */
#include "work/toils/need_toils.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/text/string_util.h"
#include "defs/building_data.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/game_define.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_time.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/enums/fun_look_sky_type.h"
#include "map/enums/map_property.h"
#include "map/map.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_specail_flag.h"
#include "npc/mind/npc_fun.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_mgr.h"
#include "practice/enums/body_part_kind.h"
#include "practice/enums/gong_kind.h"
#include "practice/npc_practice.h"
#include "story/enums/achievement_count_kind.h"
#include "story/modifiers/modifier_base.h"
#include "story/mutations/mutation_mgr.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/has_tag.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/tag_data.h"
#include "things/things_bag.h"
#include "work/enums/fun_produce_type.h"
#include "work/enums/job_toil_state.h"
#include "work/enums/practice_behaviour_kind.h"
#include "work/enums/sleep_place.h"
#include "work/enums/sleep_quality.h"
#include "work/enums/time_planning.h"
#include "work/jobs/fun_define.h"
#include "work/jobs/job_base.h"
#include "work/orders/need_commands.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Need = g_emNeedType;

// --- Eating and drinking ---

bool ToilEatItem::isBowl() const { return hasTag(target, "BowlFood"); }

Str ToilEatItem::GetDesc() { return formatText(TFMgr::Get("享用:{0}"), target ? target->GetName() : Str()); }
void ToilEatItem::OnNpcStoryTrigger() {
  NpcMgr::Instance->TriggerNpcStory(drink ? "Drink" : "Eat", npc, nullptr, target->GetName());
}

// Creates one item out of nothing, so that the step has a target even when the job brought none.
// From then on it is locked, eaten and counted down like one that was fetched.
void ToilEatItem::makeUp(const Str& name) {
  target = npc->Bag->AddItem(name, 1);
  npc->PickItem(target, false);
}

// Locks one unit of the target for this eater, once per step. The exchange returns the old flag,
// so a second call, such as the one after loading, leaves before it locks again; OnLeaveToil
// releases only one unit.
void ToilEatItem::reserve() {
  if (std::exchange(islock, true)) return;
  target->Lock->Lock(as<Thing>(npc.get()), 1);
}

// Settles what is consumed, in this order: the target given, the thing in hand, water for a
// drinker, and mud for an eater who has nothing.
void ToilEatItem::OnEnterToil(KStateQUnit*) {
  if (!target) target = npc->get_ItemInHand();
  if (target) {
    npc->PlayAnimation(isBowl() ? "Eat" : "EatSmall");
  } else if (drink) {
    makeUp(clear ? "Item_Water" : "Item_DirtyWater");
  } else {
    makeUp("Item_GuanyinMud");
    npc->PlayAnimation("EatSmall");
    // The hint and the achievement belong to the mud alone, and only to the player's own people.
    if (npc->get_IsRealPlayerThing()) {
      Stage::Get().ShowMiniHelp("25");
      AchievementMgr::unlock(AchievementId::AnythingWillDo);
    }
  }
  // Comes last because only here is the target settled in every branch.
  reserve();
}

void ToilEatItem::OnStepToil(float, KStateQUnit* unit) {
  // Fifteen seconds for a bowl or for a spirit beast, otherwise 1.5, and a fifth of that for those
  // who practise the body: a bowl takes them 3 seconds, a small bite 0.3.
  float seconds = npc->get_IsLingShou() || isBowl() ? 15 : 1.5f;
  if (npc->get_GongKind() == g_emGongKind::Body) seconds /= 5;
  // The time is tested first, so the flag is not used up before the halfway point; after that the
  // exchange lets the story through once.
  if (unit->keeptime > seconds / 2 && !std::exchange(fristtalk, true))
    TongLingMgr::storyIfSpirit("JGRuin", target, npc);
  spend(unit, seconds);
}

// Unlocks first, then either uses up one unit or drops what is in hand on the eater's tile. An
// interrupted meal and one that EatItem refuses take the same second path.
void ToilEatItem::OnLeaveToil(KStateQUnit*) {
  // Held in a local, since the item is looked at again after SubCount may have used up its last
  // unit.
  Ref<ItemThing> item = target;
  if (item) item->Lock->UnLock(as<Thing>(npc.get()), 1);
  // Only an order of this kind can ask for devouring; a meal without one is eaten the plain way.
  auto order = Job->CMD ? as<CommandEatItem>(Job->CMD) : nullptr;
  if (m_bDid && item && npc->EatItem(item, nullptr, order && order->Devour)) {
    item->SubCount(1);
  } else if (Ref<ItemThing> left = npc->get_ItemInHand() ? npc->PutDownItem() : nullptr) {
    npc->get_map()->DropItem(left, npc->Key);
  }
  // What is left of a stack goes back into the bag, but only if it still exists and has units that
  // nobody has locked.
  if (item && item->IsValid && item->get_FreeCount() > 0 && npc->get_ItemInHand()) npc->MoveItemInHand2Bag();
  npc->JumpOutFromBuilding(false);
}

void ToilEatItem::OnAfterLoad(SL_Toil* data) {
  ToilOn::OnAfterLoad(data);
  if (target) reserve();
}

// --- Feeding and equipping ---

Str ToilFeed::GetDesc() {
  return formatText(TFMgr::Get("喂给{0}{1}"), target ? target->GetName() : Str(),
                    item ? item->GetName() : TFMgr::Get("东西"));
}
void ToilFeed::OnNpcStoryTrigger() {
  NpcMgr::Instance->TriggerNpcStory("Feed", npc, target, item ? item->GetName() : TFMgr::Get("东西"));
}

// The one being fed is left to the base class; nP2 carries the food.
void ToilFeed::OnGetSaveData(SL_Toil* data) {
  ToilOn::OnGetSaveData(data);
  data->nP2 = idOf(item);
}
void ToilFeed::OnAfterLoad(SL_Toil* data) {
  ToilOn::OnAfterLoad(data);
  if (data) item = thingOf<ItemThing>(data->nP2);
}

// The food is whatever the feeder holds at this moment. The one fed is kept from moving until
// OnLeaveToil, so the two calls must stay paired.
void ToilFeed::OnEnterToil(KStateQUnit*) {
  item = npc->get_ItemInHand();
  target->set_LockMove(true);
  npc->Face2Pos(target->get_ViewPos());
}

void ToilFeed::OnLeaveToil(KStateQUnit*) {
  target->set_LockMove(false);
  // Missing, vanished or refused food takes the same path: nothing is counted down and the feeder
  // earns FeedBad.
  bool eaten = item && item->IsValid && target->EatItem(item, npc);
  if (eaten) item->SubCount(1);
  target->AddFavour(npc, eaten ? "FeedGood" : "FeedBad");
}

// The end is reported before the item changes hands, so the step counts as done even if EquipItem
// refuses and the piece is dropped from the bag.
void ToilEquipItem::OnEnterToil(KStateQUnit* unit) {
  if (!target) target = npc->get_ItemInHand();
  if (!target) return end(unit, false);
  end(unit, true);
  // Only one piece of a stack is worn. If Split hands back the very thing in hand, it must leave
  // the hand before the bag takes it; otherwise the rest of the stack is still held and is stowed
  // at the end.
  Ref<ItemThing> piece = target->Split(1);
  if (piece == npc->get_ItemInHand()) piece = npc->PutDownItem();
  npc->Bag->AddItem(piece);
  if (!npc->EquipItem(piece))
    npc->Bag->DropItem(piece);
  else if (npc->get_ItemInHand())
    npc->MoveItemInHand2Bag();
}

// --- Sleep ---

ToilTakeRest* ToilTakeRest::SetDesc(const Str& d) {
  desc = d;
  return this;
}
Str ToilTakeRest::GetDesc() { return desc.empty() ? TFMgr::Get("睡觉") : desc; }

// Works without a person too, as the null test comes first. Smart races get one of two poses,
// drawn anew on each call, the first in 60 of 100 cases.
Str ToilTakeRest::get_ToilAnimation() const {
  if (!npc || !npc->get_IsSmartRace()) return "Sleep";
  return World::RandomRate(0.6f) ? "sleep001" : "sleep002";
}

// The event is not addressed to one sleeper, so who has to be compared. Those whose health is not
// normal take no notice.
void ToilTakeRest::OnDisturbed(Thing* who, const List<Value>&) {
  if (who == npc && npc->HealthState == g_emNpcHealthState::Normal) disturbedBy("Sleep3");
}

// Spoils the sleep without ending it: the mark costs the Sleep1 mood on waking, and only a nice
// dream takes it away again.
void ToilTakeRest::disturbedBy(const char* mood) {
  isDisturbed = true;
  npc->AddMood(mood);
}

// Judges the bed by its first owner other than the sleeper. A verdict of 0 spoils the sleep, 2 and
// 3 only bring a mood, and other values change nothing.
void ToilTakeRest::chooseCompany() {
  Npc* other = nullptr;
  for (auto& owner : target->Owners)
    if (owner != npc && !other) other = owner;
  Str name = other ? other->GetName() : Str();
  switch (GameDefine::CanShareThisBed(target, npc)) {
    case 0:
      isDisturbed = true;
      npc->AddMood("SleepWithWhat", name);
      break;
    case 2: npc->AddMood("SleepWithSpouse", name); break;
    case 3: npc->AddMood("SleepWithLover", name); break;
  }
}

void ToilTakeRest::OnEnterToil(KStateQUnit*) {
  Job->NeedCMD = false;
  npc->IsSleeping = true;
  // Drawn once for the whole sleep; whoever gets up before this moment has no dream.
  dreamtime = World::RandomRange(30.f, 100.f);
  if (treat) npc->AddSpecialFlag(g_emNpcSpecailFlag::FLAG_TREATSLEEP);
  beginTime = World::Instance->TolSecondD;
  auto bed = npc->InBuilding.get();
  // A bed the sleeper already lies in becomes the target, so the rest of the step can go by target
  // alone, null meaning the ground.
  if (!target && bed && bed->def->Building->IsBed > 0) target = bed;
  sleepPlace = target ? g_emSleepPlace::Bed : g_emSleepPlace::Ground;
  if (target) chooseCompany();
  EventMgr::Instance->RegisterEvent(g_emEvent::NpcSleepBeDisturbed, method(this, &ToilTakeRest::OnDisturbed));
}

// Tells whether a treatment sleep must go on, and as a side effect whether the job may be
// interrupted. With normal health and a value of 0.6 it still returns true but allows
// interruption; at 0.8 it returns false and the sleep can end like another.
bool ToilTakeRest::healing() {
  if (!treat) return false;
  Job->CantInterruptJob = npc->HealthState != g_emNpcHealthState::Normal;
  return Job->CantInterruptJob || npc->get_HealthValue() < 0.70000005f;
}

// People sleep badly, and worse, in rooms of ill fortune.
void ToilTakeRest::hauntedRoom() {
  auto room = npc->AtRoom.get();
  if (!room || !World::Instance->IsNight()) return;
  // The rank of the room is the index, so a new rank needs an entry here. The roll comes about
  // once a second: at 0.0005, some 600 rolls in the worst room give about a 26 percent chance of
  // harm.
  static const float harm[] = {0, 0, 0, 0, 0.0001f, 0.0002f, 0.0005f};
  if (float chance = harm[int(room->get_FengShui())]; chance == 0 || !World::RandomRate(chance)) return;
  // Disciples are hurt in a meridian, others in the heart. The damage call may yield nothing,
  // hence the test before the room is named as the cause.
  auto body = npc->PropertyMgr->BodyData.get();
  auto wound = npc->get_IsDisciple() ? body->RandomDamage(1, "LingSpillsInjury", g_emBodyPartKind::Meridian)
                                     : body->AddDamage("Heart", "Palpitation", 1);
  if (wound) wound->From = TFMgr::Get("凶宅");
}

// Returns whether the dreamer wakes. The two dreams are rolled separately, so both can come, and
// the nightmare goes second so that its disturbance outlasts the nice dream. A patient gets the
// mood but sleeps on without the modifier.
bool ToilTakeRest::rollDream(bool healing) {
  dream = true;
  auto school = SchoolMgr::Instance;
  auto luck = school->Created ? GameDefine::SchoolFengShuiEffect.get(school->get_FengShui()) : List<float>();
  // The fortune of the school adds to both chances, but only if its entry has at least six values;
  // with no school or a shorter list nothing is added.
  float nice = luck.Count() > 5 ? luck[5] : 0, bad = luck.Count() > 5 ? luck[4] : 0;
  if (World::RandomRate(npc->GetProperty("NiceDreamHappenPercent") + nice)) {
    npc->AddMood("Sleep8");
    isDisturbed = false;
  }
  if (!World::RandomRate(npc->GetProperty("NightmareHappenPercent") + bad)) return false;
  disturbedBy("Sleep2");
  if (!healing) npc->AddModifier("SysDreamCantSleep");
  return !healing;
}

// Only the player's smart races follow the timetable, and not before their rest is above 30. A
// plan of None or Sleep leaves them in bed.
bool ToilTakeRest::calledUp(float rest) const {
  if (!npc->get_IsPlayerThing() || !npc->get_IsSmartRace() || rest <= 30) return false;
  auto plan = SchoolMgr::Instance->GetTimePlanning();
  return plan != g_emTimePlanning::None && plan != g_emTimePlanning::Sleep;
}

void ToilTakeRest::OnStepToil(float dt, KStateQUnit* unit) {
  bool heals = healing();
  float most = npc->Needs->GetNeed(Need::Rest) ? npc->Needs->GetNeed(Need::Rest)->get_MaxValue() : 100;
  // A healing sleep shows no progress of rest, since its end hangs on health.
  if (!heals) SetProgress(npc->Needs->GetNeedValue(Need::Rest) / most);
  // A bed that is gone ends the sleep as a failure. With target cleared, OnLeaveToil also counts
  // the sleeper as having no bed.
  if (target && !target->IsValid) {
    disturbedBy("Sleep3");
    target = nullptr;
    return end(unit, false);
  }
  // Time is gathered so that the rolls come about once a second whatever the length of a step; the
  // amount really gathered is passed on.
  damagecheck += dt;
  if (damagecheck > 1) {
    MutationMgr::Instance->TryCheckMutationSleepSpecial(npc, damagecheck, sleepPlace, g_emSleepQuality::Good);
    damagecheck = 0;
    hauntedRoom();
  }
  // The ground, and a bed with no effectiveness of its own, count as 0.7.
  float comfort = target && target->RestEffectiveness > 0 ? target->RestEffectiveness : 0.7f;
  float warmth = npc->get_map()->GetTemperature(npc->Key);
  // Cold is borne down to 10 below the comfortable minimum, heat not at all: for a range of 15 to
  // 25, trouble starts below 5 and above 25.
  if (warmth < npc->GetPropertySecond("ComfyTMin") - 10) disturbedBy("Sleep4");
  if (warmth > npc->GetPropertySecond("ComfyTMax")) disturbedBy("Sleep5");
  // On the ground with a recovery constant of 1 this is 0.7 * 0.417, about 0.29 a second, so
  // filling 100 points takes some 343 seconds.
  npc->Needs->AddNeedValue(Need::Rest, comfort * 0.417f * dt * npc->GetPropertySecond("FatigueRecoveryConstant"));
  float rest = npc->Needs->GetNeedValue(Need::Rest);
  if (!heals && rest >= most) {
    if (!isDisturbed) npc->AddMood("Sleep1");
    return end(unit, true);
  }
  // dream is tested first, so the roll is made once. A nightmare that wakes the sleeper is
  // reported as a failure, unlike being called up below.
  if (!dream && unit->keeptime >= dreamtime && rollDream(heals)) return end(unit, false);
  if (!heals && calledUp(rest)) end(unit, true);
}

void ToilTakeRest::OnLeaveToil(KStateQUnit*) {
  npc->RemoveSpecialFlag(g_emNpcSpecailFlag::FLAG_TREATSLEEP);
  npc->IsSleeping = false;
  npc->JumpOutFromBuilding(false);
  EventMgr::Instance->RemoveEvent(g_emEvent::NpcSleepBeDisturbed, method(this, &ToilTakeRest::OnDisturbed));
  // Lying on the ground is disliked, and lying outside a room brings a second mood on top.
  if (!target) {
    npc->AddMood("Sleep6");
    if (!npc->AtRoom) npc->AddMood("Sleep7");
  }
  if (!m_bDid) {
    npc->AddMood("Sleep3");
    npc->AddModifier("SysDreamCantSleep");
  }
  // A start of 0 means that none was recorded, so there is no length of sleep to judge.
  if (beginTime > 0 && MutationMgr::Instance)
    MutationMgr::Instance->TryCheckMutationSleep(npc, float(World::Instance->TolSecondD - beginTime), sleepPlace,
                                                 m_bDid ? g_emSleepQuality::Good : g_emSleepQuality::Disturbed);
}

// The place is worked out again from the bed, and a running sleep must register its handler anew
// or it would miss disturbances. Without a recorded start the sleep is counted from the moment of
// loading.
void ToilTakeRest::OnAfterLoad(SL_Toil* data) {
  ToilOn::OnAfterLoad(data);
  sleepPlace = target && target->IsValid ? g_emSleepPlace::Bed : g_emSleepPlace::Ground;
  if (State == g_emJobToilState::Runing && beginTime <= 0) beginTime = World::Instance->TolSecondD;
  if (State == g_emJobToilState::Runing)
    EventMgr::Instance->RegisterEvent(g_emEvent::NpcSleepBeDisturbed, method(this, &ToilTakeRest::OnDisturbed));
}

// --- Fun ---

ToilGetFun::ToilGetFun(FunBase* f, g_emFunLookSkyType type) : fun(f), funtype(type) {}

// funtype goes before the fun's own definition, whose comma-separated list is used only when
// funtype is None. Each call draws anew, and the upper bound of the draw is left out, so 0 to 4
// picks one of four books.
Str ToilGetFun::get_ToilAnimation() const {
  static const char* const books[] = {"sdbook", "LFbook", "Setbook", "Standbook"};
  static const char* const watching[] = {"LSXX", "LFXX", "Idle"};
  if (funtype == g_emFunLookSkyType::Dance) return "wudao1@F";
  if (funtype == g_emFunLookSkyType::ReadBook) return books[World::RandomRange(0, 4)];
  if (funtype != g_emFunLookSkyType::None) return watching[World::RandomRange(0, 3)];
  if (!fun || fun->def->Animation.empty()) return "produce";
  auto names = splitText(fun->def->Animation, ",");
  return names[World::RandomRange(0, int(names.size()))];
}

Str ToilGetFun::GetDesc() { return formatText(TFMgr::Get("娱乐:{0}"), fun->def->Desc); }

void ToilGetFun::OnNpcStoryTrigger() {
  if (fun->def->Name == "LookAtSky")
    NpcMgr::Instance->TriggerNpcStory("NormalFun", npc, nullptr, Job->GetDesc());
  else
    NpcMgr::Instance->TriggerNpcStory("Fun_" + fun->def->Name, npc, nullptr, fun->def->Desc);
}

// Only the id is saved; the object is found again through the person's own Fun data, and 0 stands
// for none.
void ToilGetFun::OnGetSaveData(SL_Toil* data) { data->nP1 = fun ? fun->ID : 0; }
void ToilGetFun::OnAfterLoad(SL_Toil* data) {
  if (data) fun = npc->Fun ? npc->Fun->GetFunBase(data->nP1) : nullptr;
}

void ToilGetFun::OnEnterToil(KStateQUnit*) {
  npc->get_Practice()->SetBehavourKind(g_emPracticeBehaviourKind::Quiet);
  int weight = funtype == g_emFunLookSkyType::Dance ? 5 : 1;
  for (int i = 0; i < weight; ++i) npc->get_map()->AddHotFreePoint(npc->Key);
}

void ToilGetFun::OnStepToil(float dt, KStateQUnit* unit) {
  // Duration is given in days, so 0.5 lasts half of DaySeconds.
  spend(unit, fun->def->Duration * DaySeconds);
  npc->get_Practice()->AddTreeExp(dt * GameDefine::TREEEXP_GETFUN);
  // Being tired of this kind of fun lessens the gain: a tiredness of 0.4 leaves 60 percent of it.
  float fresh = 1 - (npc->Fun ? npc->Fun->GetTired(fun->def->FunType) : 0);
  npc->Needs->AddNeedValue(Need::Fun,
                           fresh * fun->def->Efficiency * dt * npc->GetPropertySecond("HappyRecoveryConstant"));
}

void ToilGetFun::OnLeaveToil(KStateQUnit* unit) {
  npc->get_map()->RemoveHotFreePoint(npc->Key);
  // Each second adds 0.006, so 100 seconds add 0.6, which lowers the gain the next time the same
  // kind is chosen.
  if (npc->Fun) npc->Fun->AddTired(fun->def->FunType, unit->keeptime * 0.006f);
  if (fun->def->AddExpSkill != g_emNpcSkillType::None)
    npc->PropertyMgr->SkillData->AddSkillExp(fun->def->AddExpSkill, fun->def->AddExp);
  npc->get_Practice()->SetBehavourKind(g_emPracticeBehaviourKind::None);
  if (fun->def->Produce != g_emFunProduceType::None) makeWork(fun->def->Produce);
}

// Now and then something worth keeping comes of it.
void ToilGetFun::makeWork(g_emFunProduceType kind) {
  int art = npc->PropertyMgr->SkillData->GetSkillLevel(g_emNpcSkillType::Art);
  // The chance of a work is 0.00055 for each level of art: level 20 gives 1.1 percent.
  if (World::RandomRate(1 - 0.00055f * float(art))) return;
  // Indexed by the kind, so the order must match the enum. The empty first entry stands for None,
  // which the caller keeps out.
  static const char* const works[] = {"", "Item_FunMusic", "Item_FunPainting", "Item_FunChess", "Item_FunPoem"};
  auto dropped = npc->get_map()->DropItems(works[int(kind)], {}, 1, npc->Key, true, true, 1);
  if (dropped.empty()) return;
  ItemThing* work = dropped[0];
  work->set_Rate(World::RandomNumberInNormalDistributionInt(npc->GetProperty("ArtRateValue"), 2, 1, 12));
  if (World::RandomRate(0.1f)) work->SetName(ThingMgr::Instance->GetSpecialRandomName(work->def, nullptr));
  work->Author = npc->GetName();
  if (work->get_Rate() > 6) AchievementMgr::count(g_emAchievementCountKind::ArtItem_Count);
}

// --- Treating wounds ---

Str ToilTreat::GetDesc() {
  if (!damage) return TFMgr::Get("治疗");
  return formatText(TFMgr::Get("治疗:{0}上的{1}"), damage->Part->def->DisplayName, damage->def->DisplayName);
}
void ToilTreat::OnNpcStoryTrigger() {
  if (!damage) return;
  Npc* patient = damage->Part->Owner;
  NpcMgr::Instance->TriggerNpcStory(
      "Treat", npc, patient, formatText(TFMgr::Get("{0}的{1}"), patient->GetName(), damage->Part->def->DisplayName));
}

// A wound is found again by two numbers, its owner and its id among that owner's wounds.
void ToilTreat::OnGetSaveData(SL_Toil* data) {
  ToilOn::OnGetSaveData(data);
  if (!damage) return KLog::Err("OnGetSaveData errr");
  data->nP2 = idOf(damage->Part->Owner);
  data->nP3 = damage->ID;
}
void ToilTreat::OnAfterLoad(SL_Toil* data) {
  ToilOn::OnAfterLoad(data);
  if (auto patient = data ? thingOf<Npc>(data->nP2) : nullptr)
    damage = patient->PropertyMgr->BodyData->m_DamageID.get(data->nP3);
}

// The medicine falls back to what the healer holds; having neither breaks the assertion, so the
// job must have fetched some before.
void ToilTreat::OnEnterToil(KStateQUnit*) {
  if (Job->CMD) npc->Face2Pos(Job->CMD->get_OwnerThing()->get_ViewPos());
  if (!target) target = npc->get_ItemInHand();
  GException::G_Assert(target, "there is no medicine");
}

void ToilTreat::OnStepToil(float, KStateQUnit* unit) {
  // An efficiency of 1.2 and a speed of 2 give 24 / 2.4, that is 10 seconds.
  spend(unit, 24 / (npc->GetWorkEfficiency(Job) * npc->GetPropertySecond("TreatSpeed")));
}

void ToilTreat::OnLeaveToil(KStateQUnit*) {
  Ref<ItemThing> drug = target;
  // The drug's data and name are read before SubCount, which may use up the last unit. The unit is
  // spent whether or not the treatment works.
  auto medicine = drug && drug->def->Item ? drug->def->Item->Drug.get() : nullptr;
  Str name = drug ? drug->GetName() : Str();
  if (drug) drug->SubCount(1);
  if (!damage) return;
  Npc* patient = damage->Part->Owner;
  if (m_bDid && World::RandomRate(npc->GetProperty("TreatSuccessChance"))) {
    if (medicine) {
      float quality = npc->GetProperty("TreatmentExpectQuality") +
                      World::SafeGetWeatherProperty(g_emMapProperty::TreatmentExpectQuality);
      damage->TreatDuration = medicine->Duration * DaySeconds;
      // The healer's quality is scaled by a random share and added to the drug's own value: 0.3
      // with a quality of 0.5 and a share of 0.8 gives 0.7.
      damage->Treat =
          medicine->Value + quality * World::RandomRange(npc->GetProperty("TreatmentRealQualityPercentMin"),
                                                         npc->GetProperty("TreatmentRealQualityPercentMax"));
      // The visible modifier gets the same duration as the treatment, so both run out together.
      if (auto modifier = patient->AddModifier("Sys_DrugTime", 1, false, 1, damage->TreatDuration)) {
        modifier->Name = name;
        modifier->Desc = formatText(TFMgr::Get("{0}正在发挥药效"), name);
      }
    }
    patient->AddFavour(npc, "ThankTreat");
  } else if (World::RandomRate(0.6f)) {
    // A failed or broken-off treatment worsens the wound in 60 of 100 cases, by up to 40 percent.
    // The cap holds it at 0.9: 0.7 * 1.4 would be 0.98.
    damage->Progress = std::clamp(damage->Progress * (1 + World::RandomRange(0.f, 0.4f)), 0.f, 0.9f);
  }
  // The healer learns from failures too, as this stands outside both branches.
  npc->PropertyMgr->SkillData->AddSkillExp(g_emNpcSkillType::Medicine,
                                           npc->GetProperty("WorkKindEXPContent_Treat") * 24);
  Job->DoLoveJob();
}

}  // namespace Tolvaran

#include "work/toils/need_toils.inc"
