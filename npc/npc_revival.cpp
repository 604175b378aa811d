// Coming back to life, and bodies that change hands: rebirth, puppets, zombies, stolen bodies, copies.
#include "assets/tf_mgr.h"
#include "core/json/json.h"
#include "core/log/log.h"
#include "core/state/raised.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "engine/app/guarded.h"
#include "fight/enums/fight_body_type.h"
#include "fight/fabao_base.h"
#include "fight/fight_body.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/script_bearer.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/areas/area_room.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_rank.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/mind/mind_needs.h"
#include "npc/mind/need_base.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_needs.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/our_own.h"
#include "npc/population/backstory_ids.h"
#include "npc/population/face.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "npc/population/reincarnate_data.h"
#include "practice/body_practice.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "save/records/sl_thing.h"
#include "story/messages/message_ids.h"
#include "story/modifiers/modifier_base.h"
#include "story/modifiers/modifier_kinds.h"
#include "things/buildings/building_thing.h"
#include "things/crowd.h"
#include "things/enums/item_lable.h"
#include "things/fill_ling.h"
#include "things/item_data.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_class_base.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/job_npc_engine.h"
#include "work/orders/command.h"
#include "work/orders/command_mgr.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/trade/school_trade_data.h"
#include "world/trade/trade_mgr.h"
#include "world/trade/walk_trader_data.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;
using Health = g_emNpcHealthState;

namespace {

bool followsGods(Npc* npc) {
  return npc->get_GongKind() == g_emGongKind::God && npc->get_Practice() && npc->get_Practice()->GodPracticeData;
}

void endOrder(Command* order) {
  order->StopAllLinkJob();
  order->FinishCommand(true);
}

// In a list of its own, as those that end leave theirs.
List<Ref<Command>> ordersAt(Npc* npc) {
  auto all = List<Ref<Command>>::make();
  for (auto& [type, orders] : CommandMgr::Instance->GetCommandsAtThing(npc)) all.AddRange(orders);
  return all;
}
// What others were to do with whoever lived in the body, or lay there dead. Its wounds ask for help by themselves.
void endOrders(Npc* body) {
  for (auto& order : ordersAt(body)) endOrder(order);
}
// Whoever begins anew has none of the arts that he was still to use.
void endArts(Npc* npc) {
  for (auto& order : ordersAt(npc))
    if (order->isOwnArt() && !order->get_OnlyWorkOn()) order->FinishCommand(true);
}
void endMagicMeantFor(Npc* body) {
  // Keys below 0 stand for orders: -57 is the lock of command 57. Other keys give a null order
  // here and are passed over.
  for (auto& [id, count] : Dict<int, int>(body->Lock->m_mapLockSave))  // a spell reserves its target
    if (Command* order = id < 0 ? CommandMgr::Instance->FindCommandByID(-id) : nullptr) endOrder(order);
}

// Plans, duties and spells were those of him who lived in the body: whoever has it now isn't bound by them.
void forgetFormerOwner(Npc* body) {
  if (body->JobEngine) body->JobEngine->ClearJob();
  body->ClearFollow();
  if (NpcPractice* practice = body->get_Practice(); practice && practice->IsWaitReceive()) practice->CancelApprentice();
  // WalkTraderBack gets the body while its trader fields are still set. They are cleared even
  // without a TradeMgr, so that he is no trader afterwards in either case.
  if (body->get_IsWalkTrader()) {
    if (TradeMgr::Instance) TradeMgr::Instance->get_WalkTrader()->WalkTraderBack(body);
    body->WalkTraderName = {};
    body->WalkTraderType = 0;
    body->WalkerExtraItems = nullptr;
  }
  if (body->get_IsRent() && TradeMgr::Instance) TradeMgr::Instance->get_SchoolTradeData()->RentNpcReturn(body);
  body->RentFrom = 0;

  NpcPropertyMgr& mgr = *body->PropertyMgr;
  mgr.RemoveModifier("Dissatisfaction", /*im=*/true);
  mgr.RemoveModifier("Modifier_WaitLeave", /*im=*/true);
  for (auto& modifier : mgr.m_lisModifiers.copy())
    if (as<Modifier_KillSelfWhenContollerLeave>(modifier)) mgr.RemoveModifier(modifier->ID, /*im=*/true);
  body->bOSet = false;  // the next such spell gives him back to the side that he is on by then
  for (auto flag : {Flag::WaitDefection, Flag::WaitReceive, Flag::WaitHelping, Flag::FLAG_ANIMAL_LEAVEMAP})
    body->RemoveSpecialFlag(flag);
}

// Those who were after the body, such as hunters, would else slay a friend.
void makePeace(Npc* body) {
  // Compares camps, so the body must have its new camp before this runs. KillNpc holds an id and
  // the target a thing, so a hunter may need both cleared; NPCs of another camp keep theirs.
  for (auto& npc : ThingMgr::Instance->NpcList) {
    if (npc->Camp != body->Camp || !npc->FightBody) continue;
    if (npc->KillNpc == body->ID) npc->KillNpc = 0;
    if (npc->FightBody->get_Target() == body) npc->FightBody->SetTarget(nullptr);
  }
}

void restoreTraits(Npc* body) {
  for (auto& trait : body->PropertyMgr->m_lisModifiers.copy()) trait->backInWorld();
}

// What knows him by his old body: secret treasures, gear to which he has entrusted his arts, and planned formations.
void takeAlong(Npc* from, Npc* to) {
  for (auto& thing : ThingMgr::Instance->GetThingList(g_emThingType::Item)) {
    auto item = as<ItemThing>(thing.get());
    if (!item) continue;
    if (item->Bind2Npc == from->ID) item->BindItem2Npc(to);
    if (item->HelianValue && item->HelianValue->npcid == from->ID) item->HelianValue->npcid = to->ID;
    // The carrying record moves from the old id to the new one, and worn holds it while it is in
    // neither place. An entry that the new body had there is replaced.
    if (Ref worn = item->ItemCarryDic.get(from->ID)) {
      item->ItemCarryDic.Remove(from->ID);
      item->ItemCarryDic[to->ID] = worn;
    }
  }
  if (!ZhenMgr::Instance) return;
  // Ids are replaced in place, so he keeps his position in a plan. If 12 moves into 31, then 5,
  // 12, 9 becomes 5, 31, 9.
  for (auto& [id, plan] : ZhenMgr::Instance->m_mapZhenScheme)
    for (int& member : plan->npcids)
      if (member == from->ID) member = to->ID;
  ZhenMgr::Instance->MarkZhenSchemeChange();
}

// Clears the marks of death and reads them in the same step. Orders and spells end only if there
// was such a mark; for somebody who was alive, as may be in Reborn, they are left alone here.
void standUp(Npc* npc) {
  const bool buried = std::exchange(npc->IsCorpse, false);
  const bool lingered = std::exchange(npc->CorpseTime, 0) > 0;
  npc->HealthState = Health::Normal;
  if (buried || lingered) {
    endOrders(npc);
    endMagicMeantFor(npc);
  }
  restoreTraits(npc);
  if (buried && npc->get_Practice()) npc->get_Practice()->showMinds();  // corpses have no marks of them
}

void swallowElixir(Npc* npc) {
  if (npc->get_IsDeath()) npc->get_BodyData()->RemoveAllDamange();  // else they kill again
  // The elixir exists only for this one meal: made, eaten and removed again, with a Ref to hold it
  // throughout. Resurrection() follows once it has been eaten.
  Ref<ItemThing> elixir = ThingMgr::Instance->AddItemThing(0, "Item_Dan_ExtremeLofty");
  npc->EatItem(elixir);
  ThingMgr::Instance->RemoveThing(elixir);
  npc->get_BodyData()->Resurrection();
}

}  // namespace

void Npc::Resurrection() {
  if (!get_CanResurrection()) return;
  // Asked before swallowElixir, which ends his death; otherwise a disciple who had died would not
  // be counted again below.
  const bool died = get_IsDeath();  // the living are healed so, too
  swallowElixir(this);
  bool buried = IsCorpse;
  standUp(this);
  AddModifier("Modifier_Sys_GodMode", 1, false, 1, 0.5f);
  if (followsGods(this)) get_Practice()->GodPracticeData->ClearGodFabaoData(false);
  if (isOurOwn(this)) {
    if (buried && get_IsSmartRace()) AddSchoolDeathData(-1, get_GongKind() == g_emGongKind::God);
    // A count of 11 becomes 12 when a dead disciple returns; for one who was only healed it stays
    // at 11.
    if (died && Rank == g_emNpcRank::Disciple && SchoolMgr::Instance)
      SchoolMgr::Instance->set_DiscipleCount(SchoolMgr::Instance->get_DiscipleCount() + 1);
  }
  PlayerNews::endMessage(MessageId::Died, this);
}

// The same healing as in Resurrection, but without the effect Modifier_Sys_GodMode and without
// touching the school's numbers of deaths and disciples.
void Npc::PayResurrention() {
  if (!get_CanResurrection()) return;
  swallowElixir(this);
  standUp(this);
  if (followsGods(this)) get_Practice()->GodPracticeData->ClearGodFabaoData(false);
  PlayerNews::endMessage(MessageId::Died, this);
}

// --- Enemies of adventures that get up again ---

int Npc::GetMaxBack2LifeC() { return RPGMapMgr::rules().Back2LifeC; }

bool Npc::TryBack2Life(bool force) {
  // force lifts only the bar on body parts, not the limit. With a limit of 2, back2lifec goes to 1
  // and then 2, and the third try gives false.
  if (!get_IsEnemyThing() || (get_IsPart() && !force) || back2lifec >= GetMaxBack2LifeC()) return false;
  ++back2lifec;
  get_IsBoss() ? BossBack2Life() : _Back2Life();
  return true;
}

void Npc::_Back2Life() {
  get_BodyData()->Resurrection();
  get_BodyData()->RemoveAllDamange();
  standUp(this);
  if (!get_IsBoss() && !get_IsPart()) RestHp();
  if (!get_IsDisciple()) return;
  // Those who practise with the body get ZhenQi in the amount of their maximum, and the filling of
  // Ling and treasures below is skipped for them.
  if (get_GongKind() == g_emGongKind::Body) {
    if (BodyPractice* body = get_Practice()->BodyPracticeData) body->AddZhenQi(get_MaxZhenQi());
    return;
  }
  fillLing(this);
  auto fill = [](ItemThing* item) {
    if (item && item->Fabao) fillLing(item);
  };
  // For elite enemies the whole bag is searched, for others only the attack slots. fill passes
  // over empty slots and items that are no treasures.
  if (EliteEnemyData)
    for (auto& item : Bag->m_lisItems) fill(item);
  else
    for (auto slot : get_AtkFabaoEquipTypes()) fill(Equip->GetEquipReal(slot));
}

void Npc::BossBack2Life() {
  _Back2Life();
  // Noted before ClearJob, so that FightWith at the end can take up the fight with the same
  // target.
  Ref<Thing> target = FightBody->get_Target();
  JobEngine->ClearJob();
  // A whole part is the NPC with the stored id and rises as it is. A broken one is made anew from
  // the race: a record with ID 40 and St 1 becomes, say, 75 and 0. If the race has no such part,
  // it stays broken.
  for (auto& [name, data] : FightParts) {
    if (data->St == 0) {
      if (Npc* part = Npc::byId(data->ID)) part->_Back2Life();
      continue;
    }
    RacePart* def = get_Race()->GetPart(name);
    if (!def) continue;
    Ref<Npc> part = CreateFightPart(def);
    data->ID = part->ID;
    data->St = 0;
    ThingMgr::Instance->AddNpcThing(part, Key, get_map());
    part->SetCamp(Camp);
    if (view) view->SendMessage2ViewHelper("RebornBodyPart", name);
    if (IsFlying) part->EnterFlying();
    for (auto& modifier : PropertyMgr->m_lisModifiers)
      if (modifier->IsVaild) part->AddModifier(modifier->def->Name, modifier->Scale, false, modifier->Stack);
  }
  FightWith(target);
}

// --- Rebirth: it stays where it is and becomes what the fresh one is ---

void Npc::Reborn(Npc* from, bool memery) {
  tonglingmodify.Clear();
  resetGongKind();
  TargetMode = 0;
  // Remembered now, as PropertyMgr->Reborn brings another practice; the needs and effects that
  // belonged to the old one are dealt with further down.
  bool god = followsGods(this);
  if (god) get_Practice()->GodPracticeData->ClearGodFabaoData(true);
  // SpecialFlag is replaced as a whole in the next step, so the tie to a puppet is read before and
  // set again after.
  const int puppet = CheckSpecialFlag(Flag::NpcBindPuppet);
  SpecialFlag = from->SpecialFlag;
  if (puppet) SetSpecialFlag(Flag::NpcBindPuppet, puppet);  // which still obeys him
  ElixirFesistance.Clear();
  FightBody->RecallFaBao(true);
  FightBody->Skills = Dict<Str, float>::make();
  FightBody->AutoSkills = nullptr;
  FightBody->RemoveZhenSkill();
  from->HERebornBeforeSetProperty();
  // Takes practice, skills, body and sums from the fresh NPC, which shares them afterwards, and
  // drops the modifiers. So what has to be asked of the old life is read above, and gear, room and
  // school follow below.
  PropertyMgr->Reborn(from);
  HERebornAfterSetProperty();
  endArts(this);
  // True means that he forgets.
  if (memery) MemeriesList.Clear();
  if (int seed = get_JiangHuSeed(); seed > 0 && SchoolGlobleMgr::Instance)
    SchoolGlobleMgr::Instance->RemoveJianghuNpcDie(seed);
  DieCause = nullptr;
  standUp(this);
  if (ZhuYan > 0) {
    ZhuYan = 0;
    LastAgeLevel = -1;
    Face::settle(*this);
    raise(g_emEvent::UpdateNpcView);
  }
  if (god) {
    if (auto mind = as<MindStateNeed>(Needs->GetNeed(g_emNeedType::MindState))) mind->MindLevelUp();
    if (auto power = Needs->GetNeed(g_emNeedType::GodPower)) power->ChangeValue(0);
    for (const char* suffix : {"", "_A", "_B"}) RemoveModifier(std::string("GodPractice_GodPowerEffect") + suffix);
  }
  if (get_IsRealPlayerThing()) {
    UpdateSchoolGlobalModifier(false);
    UpdateSchoolGlobalModifier(true);
  }
  if (AreaRoom* room = get_MyRoom()) room->UpdateFengshuiModifier(this, false);
  TongLingNpcReborn_ResetRate();
  resetGongKind();
  raise(g_emEvent::UpdatePanelEquipt);
  Equip->ReactiveAllDefEquipData();
}

void Npc::TongLingNpcReborn_ResetRate() {
  if (!ThingToHuman) return;
  if (Thing* origin = ThingMgr::Instance->FindThingByID(ThingToHuman->thingid)) ThingToHuman->rate = origin->get_Rate();
}

// What a thing keeps of its nature when it becomes human.
void Npc::TongLingNpcReborn() {
  Thing* origin = ThingToHuman ? ThingMgr::Instance->FindThingByID(ThingToHuman->thingid) : nullptr;
  if (!origin) return;
  ThingToHuman->rate = origin->get_Rate();
  auto give = [&](const char* modifier) { PropertyMgr->AddModifier(modifier); };
  // For a building or a plant the type decides alone and the method ends here; only items go on to
  // the tests by state and label.
  if (origin->ThingType == g_emThingType::Building) return (void)AddSpecialFlag(Flag::EatBlock);
  if (origin->ThingType == g_emThingType::Plant) return give("PlantToHuman");
  ItemThing* item = as<ItemThing>(origin);
  if (!item || !item->def->Item) return;
  using Lable = g_emItemLable;
  Lable lable = item->def->Item->Lable;
  auto isOne = [&](std::initializer_list<Lable> list) {
    return std::find(list.begin(), list.end(), lable) != list.end();
  };
  // The first test that fits wins: an item with FSItemState above 0 that is a treasure, too, gets
  // this flag and not FabaoToHuman.
  if (item->FSItemState > 0)
    AddSpecialFlag(Flag::UpgradeFengShuiModifier);
  else if (item->Fabao)
    give("FabaoToHuman");
  else if (isOne({Lable::Drug, Lable::Dan})) {
    if (tonglingmodify.Contains("DanToHuman")) give("DanToHuman");
  } else if ((int(lable) >= 1 && int(lable) <= 12) || isOne({Lable::MetalBlock, Lable::LeftoverMaterial}))
    AddSpecialFlag(Flag::EatMaterial);
  else if (isOne({Lable::Weapon, Lable::Clothes, Lable::Trousers, Lable::Tool}))
    AddSpecialFlag(Flag::UpgradeEquipModifier);
  else if (lable == Lable::Food)
    give("FoodToHuman");
  else if (lable == Lable::LingStone)
    give("LingStoneToHuman");
  else if (lable == Lable::SoulCrystal)
    AddSpecialFlag(Flag::UpgradeCuiLian);
}

// --- Corpses that serve or haunt ---

// Returns its rate.
static int raiseCorpse(Npc* npc, g_emFightCamp camp) {
  // A stage of 0 counts as 1, so that the rate set below, and the values that a puppet draws from
  // it, start from at least 1.
  int stage = std::max(npc->get_LogicStage(), 1);
  // Must come before Camp is set to None below, or the former camp would be lost.
  npc->SetSpecialFlag(Flag::PuppetFrom, int(npc->Camp));
  npc->IsCorpse = false;
  restoreTraits(npc);
  npc->CorpseTime = 0;
  endOrders(npc);
  forgetFormerOwner(npc);
  for (auto need : {g_emNeedType::Food, g_emNeedType::Water, g_emNeedType::Rest}) npc->Needs->AddNeedValue(need, 100);
  npc->Camp = g_emFightCamp::None;
  npc->FightBody->SetCamp(g_emFightCamp::None, true);
  npc->SetCamp(camp);  // the change of camp of the living doesn't know all races
  npc->get_MoodData()->RemoveAllMood();
  npc->get_RelationData()->RemoveAllFavour();
  npc->MemeriesList.Clear();
  npc->AutoWear = false;
  npc->set_Rate(stage);
  npc->AddLing(-npc->get_LingV(), 1);
  return stage;
}

// Runs after the caller has set values such as MaxHp, since RestHp fills up to them. It also gives
// the name its prefix, so it must run once for a body.
static void finishRaising(Npc* npc, const Str& title, const char* modifier) {
  npc->get_BodyData()->Revive2PuppetBody();
  npc->get_BodyData()->RemoveAllDamange();  // what killed it has nothing to do with its new life
  npc->BodyColor = 4;
  npc->RestHp();
  npc->InitBehaviour();
  npc->HealthState = Health::Normal;
  npc->SetName(title.str() + npc->GetName().str());
  npc->AddModifier(modifier);
  if (npc->view) npc->view->UpdateModel();
  npc->InvokeMessageRemoveEven();
}

void Npc::Change2Puppet() {
  if (get_IsPuppet() || get_IsZombie() || !IsCorpse || !FightBody) return;  // without one it has left the game
  BodyPuppet = true;
  Crowd::changed();
  int stage = raiseCorpse(this, g_emFightCamp::Player);
  // Stage 1 gives 1 * 1 * 200 + 2000 = 2200, and stage 5 gives 7000. It must be set before
  // finishRaising, which restores health.
  PropertyMgr->SetPropertyOverwrite("MaxHp", stage * stage * 200 + 2000);
  PropertyMgr->ModifierProperty("MoveSpeed", 2 * stage);
  finishRaising(this, TFMgr::Get("傀·"), "SysNpcPuppet");
}

void Npc::Change2Zombie() {
  if (get_IsPuppet() || get_IsZombie() || !IsCorpse || !FightBody) return;  // without one it has left the game
  BodyZombie = true;
  raiseCorpse(this, g_emFightCamp::Enemy);
  finishRaising(this, TFMgr::Get("尸·"), "Sys_Zombie");
  FightBody->SetWarningRange(8);
  Equip->SetNormalAttackWeapon(ThingMgr::Instance->GetNormalWeapon("Zombie_NormalAttack"));
  Equip->UnEquipItem(g_emEquipType::Weapon, true);
  FightBody->AttackWait = 10;
}

// The life of a puppet, shown as the wear of its body.
void Npc::AddPuppetHP(float v) {
  if (World::Instance->GameMode == g_emGameMode::Build || GameWatch::Instance()->Mode == g_emGameMode::Create) return;
  Hp += v;
  NpcBodyData* body = get_BodyData();
  // The first call makes the wound, and its id is kept in PuppetCoreDamage, so that later calls
  // find the same one.
  NpcDamage* wear = PuppetCoreDamage == 0 ? AddDamage("TheWholeBody", "Puppet_Abrasion", 0, false)
                                          : body->GetDamage(PuppetCoreDamage);
  if (!wear) {
    body->Kill(TFMgr::Get("丢失核心"));
    KLog::Err("Puppet Core Missiong!");
    return;
  }
  PuppetCoreDamage = wear->ID;
  // The wound grows as health falls: 1650 of 2200 gives 1 - 0.75 = 0.25.
  body->UpdateDamageP(wear, 1 - Hp / get_MaxHp());
  if (Hp <= 0) body->Kill(TFMgr::Get("丢失核心"));
  raise(g_emEvent::NpcHealthChanged);
}

// --- Stolen bodies ---

void Npc::BeRobBody(Npc* from, int level, int type) {
  if (from == this || !from->FightBody || !FightBody) return;  // one of them may have left the game
  // The body is brought back and freed of its former owner before the newcomer's practice goes in.
  // forgetFormerOwner still asks the old practice about a pending apprenticeship, so it must come
  // before PropertyMgr->BeRobBody.
  IsCorpse = false;
  endOrders(this);
  endMagicMeantFor(this);
  forgetFormerOwner(this);
  restoreTraits(this);
  PropertyMgr->BeRobBody(from->PropertyMgr);
  takeAlong(from, this);
  if (get_IsSmartRace()) {
    int story = level == 0 ? BackstoryId::InAnothersBody : BackstoryId::ChangedBodies;
    PropertyMgr->EffectStory(NpcMgr::Instance->GetStory(story));
    const bool attacked = FightBody->IsAttacker;  // the change of camp clears it
    SetCamp(from->Camp, false);
    if (attacked) {
      FightBody->IsAttacker = false;
      raise(g_emEvent::NpcPutDown);
    }
    ChangeRank(g_emNpcRank::Disciple);
  } else {
    QiZhi();
    if (A2H) A2H->BeRobLevel = level + 1;
    SetCamp(from->Camp, false);
  }
  if (level == 0 && type == 0) {
    // Looks at the body that he leaves, since modifiers don't move with the soul. The stack counts
    // on: none before gives 1, a stack of 2 gives 3.
    ModifierBase* before = from->PropertyMgr->FindModifier("Gong_SnatchBody");
    AddModifier("Gong_SnatchBody", 1, false, before ? before->Stack + 1 : 1);
  }
  SubSpecialFlag(Flag::FLAG_ISVISTOR);
  RemoveSpecialFlag(Flag::FLAG_VISTOR_FLAG);
  SchoolID = 0;
  // Join is set before the removal, so that the modifier already has it when it ends.
  if (auto visit = as<Modifier_Vistor>(PropertyMgr->FindModifier("SysVistorModifier"))) visit->Join = true;
  RemoveModifier("SysVistorModifier");
  SetCamp(from->Camp, false);
  makePeace(this);
  // The flag comes before ChangeToCorpse, so that it is there while the body left behind becomes a
  // corpse.
  from->AddSpecialFlag(Flag::FLAG_NOSOUL);
  from->ChangeToCorpse(false, /*nojiehui=*/true);
  if (!get_IsSmartRace()) {
    if (get_Practice()) get_Practice()->KillCloud();
    AddSpecialFlag(Flag::FLAG_PRACTICEDIE);
  }
  if (get_IsSmartRace()) get_RelationData()->endLoveOfTheYoung();  // the new body may be a child's
  raise(g_emEvent::ThingUpdate);
}

// --- Back from another map, where a copy lived ---

// All that is saved of somebody is taken from there, but for what tests/play/back_as_he_was.lua names.
void Npc::BeOverride(Npc* from, const List<Ref<ModifierBase>>& modifiers) {
  HairID = from->HairID;
  HairWay = from->HairWay;
  HuziID = from->HuziID;
  BodyColor = from->BodyColor;
  ScaleAdd = from->ScaleAdd;
  ScaleAddIM = from->ScaleAddIM;
  BodyType = from->BodyType;
  ElixirFesistance = from->ElixirFesistance;
  MemeriesList = from->MemeriesList;
  SpecialFlag = from->SpecialFlag;
  AtkMode = from->AtkMode;  // as the player has set them on the way
  DefMode = from->DefMode;
  TargetMode = from->TargetMode;
  AutoWear = from->AutoWear;
  NoRideHorse = from->NoRideHorse;
  CloseEatP = from->CloseEatP;
  CloseDanFrist = from->CloseDanFrist;
  HardZJ = from->HardZJ;
  // ChangeName runs only if the family name differs, so that relatives aren't renamed for nothing.
  // SuffixName is then written directly, which brings over his own name in either case.
  if (const Str& family = from->PropertyMgr->PrefixName; family != PropertyMgr->PrefixName)
    PropertyMgr->ChangeName(family, {});  // his relatives follow
  PropertyMgr->SuffixName = from->PropertyMgr->SuffixName;
  SetName(from->get_Nick().empty() ? usualName() : from->get_Nick());
  ZhuYan = from->ZhuYan;  // elixirs that he has eaten
  LastAgeLevel = from->LastAgeLevel;
  ForceNewPaint = from->ForceNewPaint;
  REyesID = from->REyesID;  // as drawn for that age
  LEyesID = from->LEyesID;
  MouthID = from->MouthID;
  NoseID = from->NoseID;
  EyebrowsID = from->EyebrowsID;
  EarID = from->EarID;
  YinjiID = from->YinjiID;
  BahenID = from->BahenID;
  ShipinID = from->ShipinID;
  HeadID = from->HeadID;
  Rolepaint = from->Rolepaint;
  NpcMods = from->NpcMods;  // as effects and clothes have it that he still has
  m_sMod = from->m_sMod;
  m_sDesc = from->m_sDesc;
  SpecailDesc = from->SpecailDesc;
  AddActiveFuCount = from->AddActiveFuCount;
  GodSoulCost = from->GodSoulCost;
  PuppetCoreDamage = from->PuppetCoreDamage;  // a wound of the body that he gets
  DieCause = from->DieCause;
  savebtns = from->savebtns;
  // Copied first, or the buttons that aren't saved would be added to savebtns, too.
  btns = savebtns.copy();
  btns.AddRange(nosavebtns);
  if (AnimalHumanFrom && from->AnimalHumanFrom) AnimalHumanFrom->takeShape(*from->AnimalHumanFrom);
  PropertyMgr->BeOverride(from->PropertyMgr, modifiers);
  if (FightBody && from->FightBody) FightBody->LastFightAttitude = from->FightBody->LastFightAttitude;
  TitleMID = from->TitleMID;
  CurTitlte = from->CurTitlte;
  // A list of his own, so that titles added or removed later don't change the other's list; null
  // becomes an empty one.
  Titles = from->Titles ? from->Titles.copy() : List<Ref<NpcTitle>>::make();
  GrabJoiners = from->GrabJoiners;
  m_GlobalModifierData = from->m_GlobalModifierData;                      // names effects that have come along
  tempdata = ThingClassBase::isAwaited(from) ? from->tempdata : nullptr;  // for his class, which is still to begin
  // By now the body data is that of from, so WaitDead reaches the body with which he goes on.
  // Either of the two being dead is enough.
  if (from->CorpseTime > 0 || IsCorpse) get_BodyData()->WaitDead = true;
}

void Npc::RPGOverride(Npc* from) {
  if (get_Practice() && from->get_Practice()) {
    get_Practice()->LearnedTreeV = from->get_Practice()->LearnedTreeV;
    get_Practice()->EsotericaV = from->get_Practice()->EsotericaV;
  }
  if (!FightBody || !from->FightBody) return;
  auto skills = Dict<Str, float>::make();  // the pauses between casts go on as they were here
  // The skills are those of the copy. For a skill known here this body's own time counts; a new
  // one is capped at the present, so with the clock at 500 a time of 900 becomes 500.
  for (auto& [name, cast] : from->FightBody->Skills)
    skills[name] = FightBody->Skills.get(name, std::min(cast, World::Instance->get_TolSecond()));
  FightBody->Skills = skills;
  FightBody->AutoSkills = from->FightBody->AutoSkills;
}

// --- Copies ---

// A copy of the NPC without its equipment and without what lasts only for a time. Never part of the world.
Ref<Npc> Npc::GetRealClone() {
  const Raised copying(OnRealClone);
  std::vector<std::pair<g_emEquipType, Ref<ItemThing>>> active, laidDown;
  // Puts the gear back on whichever way the method ends, even by an exception. Only what went into
  // laidDown is put on, and each item is guarded by itself so that one failure doesn't hold up the
  // rest.
  const AtEnd dress([&] {
    for (auto& [slot, item] : laidDown)
      Engine::guarded("equipment", [&] { Equip->ActiveItemThing(item, slot, false, /*noevent=*/true); });
  });
  for (auto& [slot, item] : Equip->m_mapEquips)
    if (item && Equip->CheckActive(g_emEquipType(slot))) active.emplace_back(g_emEquipType(slot), item);
  for (auto& [slot, item] : active) {
    Equip->CloseItemthing(item, slot, true, /*nocheck=*/true);
    laidDown.emplace_back(slot, item);
  }
  Equip->CheckHelianActive(nullptr, false, /*MustClose=*/true);
  // Modifier changes that were not made at once wait for the next step; a step of no length brings
  // them in before the NPC is written out.
  PropertyMgr->Step(0);

  const Raised loading(WorldMgr::Instance->IsLoading), withoutClass(isOnlyRead);
  // The way through JSON gives an NPC with objects of its own, but only with what is saved. That
  // is why its job engine and property data are set up by hand below.
  Ref<Npc> clone = fromJson<Npc>(toJson(this));
  clone->RealClone = true;
  clone->JobEngine = new JobNpcEngine(clone);
  clone->PropertyMgr->RealCloneAfterLoad(clone, get_Race());
  List<Ref<ModifierBase>> passing = PropertyMgr->m_lisModifiers.copy();
  // What remains in the list is what the copy must lose. Taken out, and so kept by the copy, are
  // those without IsVaild and lasting ones that sync or come from a trait or an experience. An
  // effect with a duration of 30 remains and leaves.
  passing.RemoveAll([](auto& modifier) {
    bool ofTrait = !modifier->def->FromFeature.empty() || !modifier->def->FromExperience.empty();
    return !modifier->IsVaild || (modifier->GetDuration() <= 0 && (modifier->def->Sync != 0 || ofTrait));
  });
  for (auto& modifier : passing) {
    auto brought = [&](auto& other) { return other->lisModifier.Contains(modifier->ID); };  // leaves with that one
    // Leave works on the copy's data, while the modifier itself belongs to the original. One that
    // another in the list has brought is passed over, or its effect would be taken off twice.
    if (!std::ranges::any_of(passing, brought)) modifier->Leave(clone->PropertyMgr, true);
  }
  return clone;
}

// Two bodies with one life between them.
void Npc::AfterSplitNpc(Npc* from) {
  AddSpecialFlag(Flag::FLAG_NODAMAGE);
  from->SplitChildID = ID;
  SplitFromID = from->ID;
  // Both bodies hold the same managers from here on, so a change to the properties, bag or needs
  // of one is a change to the other's. Fighting and jobs are set up for this body alone.
  PropertyMgr = from->PropertyMgr;
  Bag = from->Bag;
  Equip = from->Equip;
  m_cFeeling = from->m_cFeeling;
  Needs = from->Needs;
  Fun = from->Fun;
  FightBody->Init(this, g_emFightBodyType::Npc);
  JobEngine->RestEngine(this);
  InitBehaviour();
  if (!AtG) return;
  // The exact position is noted before placing by Key, which may move him, and is restored
  // afterwards.
  Vec3 pos = Pos;
  SetPostion(Key, true);
  SetPostion(pos);
}

static Npc* splitNpc(Ref<Npc>& known, int id) {
  // Found once and then kept. An id of 0 or less means none, and a search that fails is repeated
  // at the next call.
  if (!known && id > 0) known = Npc::byId(id);
  return known;
}
Npc* Npc::get_SplitFrom() const {
  Npc* origin = splitNpc(splitFrom_, SplitFromID);
  return origin && origin->SplitFromID <= 0 ? origin : nullptr;  // a ring of copies would ask one another for ever
}
Npc* Npc::get_SplitChild() const { return splitNpc(splitChild_, SplitChildID); }

}  // namespace Tolvaran
