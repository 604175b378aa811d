// Dying, lingering, the corpse, and everything that is left behind.
#include "npc/npc_death.h"

#include "assets/tf_mgr.h"
#include "core/containers/list_util.h"
#include "core/random/seeded_stream.h"
#include "defs/enums/enemy_type.h"
#include "defs/enums/fabao_even_type.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/thing_aspects.h"
#include "fight/fabao_event_mgr.h"
#include "fight/fight_body.h"
#include "fight/last_hitter.h"
#include "game/define/game_define.h"
#include "game/difficulty_mgr.h"
#include "game/enums/burying_point_type.h"
#include "game/enums/event.h"
#include "game/enums/fight_driver_event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "lua/npc_lua_helper.h"
#include "map/affix_mgr.h"
#include "map/areas/area_room.h"
#include "map/enums/effect_affix_type.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/our_own.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "npc/population/sp_npc_mgr.h"
#include "npc/stay_mark.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/body_practice.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "practice/obsession_ids.h"
#include "story/biographies/npc_biography_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/enums/ill_hand_type.h"
#include "story/enums/kill_kind.h"
#include "story/events/event_defs.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_ids.h"
#include "story/modifiers/modifier_base.h"
#include "story/mutations/mutation_mgr.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/challenge_mgr.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/job_npc_engine.h"
#include "work/orders/command.h"
#include "world/auctions/auction_item.h"
#include "world/enums/school_data.h"
#include "world/enums/school_score_type.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/trade/school_trade_data.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

namespace {

// Takes an NPC from its death to its removal from the world and hands out what it leaves. DoDeath
// settles its ties and either gives a disciple time to linger or calls ChangeToCorpse at once;
// DeathStep runs that time down and then makes the corpse, which CorpseStep lets decay to dust.
// Both phases count with CorpseTime, and IsCorpse tells them apart. Separate parts of a creature
// enter DoDeath too, but end in losePart and harm the whole through BodyPartBroken. OnDestroy also
// serves those that leave alive, so after a death it tells some managers again.
void dropMade(Npc* npc, const Str& name) {
  Ref<ItemThing> item = ItemRandomMachine::RandomItem(name);
  if (!item) return;
  item->Author = npc->GetName();
  npc->get_map()->DropItem(item, npc->Key, {.beside = true, .click = true});
}

void killBoundPuppet(Npc* npc) {
  // The flag holds the puppet's ID. Setting it to 0 afterwards keeps the later call from OnDestroy
  // from killing the same puppet again.
  Npc* puppet = Npc::byId(npc->CheckSpecialFlag(Flag::NpcBindPuppet));
  if (puppet && puppet->get_BodyData()) puppet->get_BodyData()->Kill(TFMgr::Get("失去控制"));
  npc->SetSpecialFlag(Flag::NpcBindPuppet, 0);
}

void removeParts(Npc* npc) {
  // Taken out of the NPC before the bodies are removed, so a second call finds nothing left to
  // remove.
  auto parts = npc->FightParts;
  npc->FightParts = nullptr;
  for (auto& [name, part] : parts)
    if (Thing* body = ThingMgr::Instance->FindThingByID(part->ID)) ThingMgr::Instance->RemoveThing(body);
}

// A part that is destroyed leaves its own things and cripples the whole.
void losePart(Npc* part) {
  // Held by a Ref, because BodyPartBroken may kill the whole while it is still in use here.
  Ref<Npc> whole = Npc::byId(part->ParentID);
  RacePart* def = part->FightPartDef;
  Map* map = part->get_map();
  if (whole && map && def && !def->DropItems.empty() && whole->PartHasDrop(part->ID) && !part->get_NoDeathDrop()) {
    auto dropped = map->DropItems(def->DropItems, part, part->Key, {.found = false, .click = true, .apart = true});
    for (auto& item : dropped) Stage::Get().Fly(part->get_ViewPos(), item->Pos, 0.3f, {1, 1, 1, 1});
  }
  // Before the part is removed, as BodyPartBroken reads its Ling, position and last hitter.
  if (whole) whole->BodyPartBroken(part);
  ThingMgr::Instance->RemoveThing(part);
}

void rewardKiller(Npc* killer, Npc* dead) {
  if (MutationMgr::Instance) MutationMgr::Instance->TryCheckMutationKill(killer, dead, g_emKillKind::KillDie);
  g_emGongStageLevel level = dead->get_Practice() ? dead->get_Practice()->get_GongStateLevel() : g_emGongStageLevel{};
  FabaoEventMgr::SetNpcFabaoActive(killer, FabaoEvenType::KillCount, 1, int(dead->get_Sex()), killer->get_Age(),
                                   dead->RaceDefName, level);
  if (NpcPractice* practice = killer->get_Practice()) {
    practice->AddObsessionMindValue(ObsessionId::Slaughter, 1);
    // Pride grows only for a victim of higher stage than the killer's own.
    if (killer->get_LogicStage() < dead->get_LogicStage()) practice->AddObsessionMindValue(ObsessionId::Pride, 1);
  }
  if (killer->get_IsRealPlayerThing()) PlayerNews::light(IllHandType::ZhongShen, {}, dead->RaceDefName);
}

// Deaths on the map of a fight aren't counted there: the fallen die again when the party is home.
bool countsDeathsHere() { return SchoolMgr::Instance && GameWatch::Instance()->Mode != g_emGameMode::Fight; }

// Before his sect may end with him: the next one counts anew.
void leaveDisciples(Npc* npc) {
  if (countsDeathsHere() && npc->Rank == g_emNpcRank::Disciple && isOurOwn(npc))
    SchoolMgr::Instance->set_DiscipleCount(SchoolMgr::Instance->get_DiscipleCount() - 1);
}

}  // namespace

// A disciple who lingers is dead here too, through Dead, although IsCorpse is still false. An NPC
// without body data also counts as dead.
bool Npc::get_IsDeath() const { return InTomb || IsCorpse || !get_BodyData() || get_BodyData()->Dead; }

void Npc::OnDeath(g_emDamageSource source) {
  Thing::OnDeath(source);
  if (ZhenMgr::Instance) ZhenMgr::Instance->OnNpcDeath(this);
  if (LingShouMgr::Instance) LingShouMgr::Instance->RemoveLsNpc(this);
  if (HumanoidEvolutionMgr::Instance) HumanoidEvolutionMgr::Instance->RemoveNpc(this);
}

void Npc::DoDeath(bool) {
  // Keeps the NPC alive as an object until the function ends, even if something below drops the
  // last other reference.
  Ref<Npc> keep = this;
  if (get_IsWalkTrader()) {
    if (TradeMgr::Instance) TradeMgr::Instance->get_WalkTrader()->WalkTraderBeenKill(this);
    RemoveWalkTraderCommand();
  }
  if (ZhenMgr::Instance) ZhenMgr::Instance->OnNpcDeath(this);
  ImmortalNpcDeath(false);
  DoDeath_Follow();
  DoDeath_RPG();
  // Parts end here; the corpse, the drops and the rewards below are for whole NPCs.
  if (get_IsPart()) return losePart(this);
  if (get_IsBoss() && get_map()) get_map()->BossFightEnd();
  LeaveFlying();
  if (JobEngine) JobEngine->InterruptJob("DoDeath");

  if (!IsCorpse) leaveDisciples(this);
  RaceDef* race = get_Race();
  // CorpseTime above 0 is the time in which a disciple lingers; DeathStep counts it down. Whoever
  // doesn't qualify, or had such time already, becomes a corpse at once.
  if (get_IsDisciple() && CorpseTime <= 0 && !get_IsPuppet() && !get_IsZombie() && race && !get_IsBoss() &&
      race->NoLingering < 1) {
    if (get_GongKind() == g_emGongKind::God) get_Practice()->GodPracticeData->ClearGodFabaoData(true);
    CorpseTime = GameDefine::NPC_CORPSETIME;
    raise(g_emEvent::NpcHealthStateChanged, {-1});
    raise(g_emEvent::NpcLingering);
  } else {
    ChangeToCorpse();
  }
  raise(g_emEvent::RPGDoDeath);
  raise(g_emEvent::ThingUpdate);
  if (get_IsPlayerThing()) RemoveCommand("TreatHim");
  if (race && get_map() && get_RaceType() == g_emNpcRaceType::Animal && !get_IsPlayerThing() && race->Revive > 0 &&
      !EliteEnemyData && !LsInfo)
    get_map()->AddAnimalCall(race->Name, BornGrid);
  if (EnemyType == g_emEnemyType::PlayerAttacker) DropBagCell();
  DropAllAwardItem();
  RemoveGuardArea();
  PlayAnimation("Die", false);
  DropOneOffDrop();
  if (view) view->CloseShield();
  killBoundPuppet(this);
  PlayerNews::forget(this);
  InvokeMessageRemoveEven();
  // For a lingering disciple this is the first of two messages; DeathStep sends the other when the
  // time is up.
  if (get_IsRealPlayerThing()) PlayerNews::message(MessageId::Died, this, {}, 0, /*branch=*/get_IsLingering());
  if (Npc* killer = lastHitter(*this)) rewardKiller(killer, this);
  removeParts(this);
  if (bDaNeng && SchoolID < 1) {
    PlayerNews::achieve(AchievementId::GiantSlayer);
    if (ChallengeMgr::Instance)
      for (auto& name : DNModifiers) ChallengeMgr::Instance->AddCount("KillDaNeng_" + name.str(), 1, true);
  }
}

// Counts the death for the tasks that the difficulty sets.
void Npc::ImmortalNpcDeath(bool destroy) {
  DifficultyMgr* tasks = DifficultyMgr::Instance;
  if (!tasks) return;
  if (BornNpc > 0) tasks->BornNpcDie();
  // OnDestroy comes here too; the kills below are left to the call from DoDeath, or a removal
  // would count them again.
  if (destroy) return;
  if (!EnemyTarget.empty()) tasks->AddEnemyKill(EnemyTarget);
  if (!EliteEnemyData) return;
  Npc* killer = lastHitter(*this);
  // Either sign is enough: the last hitter has LsInfo, or the modifier is still on the dead.
  if ((killer && killer->LsInfo) || PropertyMgr->HasModifier(AtkByLcModifier))
    tasks->EliteEnemyKillByLingShou(EliteEnemyData->nPowerLevel);
}

void Npc::DoDeath_Follow() {
  ClearFollow();
  // A copy is walked from the end, because ClearFollow may take him out of Follower.
  List<int> followers = Follower.copy();
  for (int i = followers.Count() - 1; i >= 0; --i)
    if (Npc* him = Npc::byId(followers[i])) him->ClearFollow();
}

void Npc::DoDeath_RPG() {
  if (!RPGMapMgr::Instance) return;
  Thing* killer = FightBody ? ThingMgr::Instance->FindThingByID(FightBody->LastHit) : nullptr;
  RPGMapMgr::Instance->DoRPGEvent("Dead", this, {}, killer);
}

void Npc::BodyPartBroken(Npc* part) {
  Npc* killer = lastHitter(*part);
  Str lost;
  for (auto& [name, data] : FightParts)
    if (data->ID == part->ID) {
      // Marks the part as lost and remembers its name for the messages below.
      data->St = 1;
      lost = name;
    }
  // Losing a part costs half of its greatest Ling: a part with 300 takes 150 from the whole.
  AddLing(-part->get_MaxLing() / 2, 1);
  // If the loss uses the whole up, it dies unless it can be brought back; a rescue also leaves out
  // the effect and the event below.
  if (get_LingV() <= 0) {
    if (TryBack2Life()) return;
    get_BodyData()->Kill();
  }
  if (RaceDef* race = get_Race(); race && !race->PartBrokenEffect.empty())
    Stage::Get().ShowEffect(race->PartBrokenEffect, part->get_ViewPos(), 5);
  SetFightDriverTempData(lost.str() + "_Broken", 1);
  if (view) view->SendMessage2ViewHelper("CutBodyPart", lost);
  EventMgr::Instance->FightDriverEventTrigger(g_emFightDriverEvent::BodyPartBroken, this, 0, 0, lost, {}, killer, 0);
}

void Npc::SetNoDropPart(const Str& names) {
  if (!names.empty()) NoDropParts = DataTools_l::GetStringForSymbols(names, ",");
}
// Without a list of exceptions the answer is yes for whatever ID is asked about; the ID is looked
// up only once there is a list.
bool Npc::PartHasDrop(int id) const {
  if (!FightParts) return false;
  if (!NoDropParts) return true;
  for (auto& [name, part] : FightParts)
    if (part->ID == id) return !NoDropParts.Contains(name);
  return false;
}

// --- The corpse ---

bool Npc::DeathStep(float dt) {
  if (!get_IsDeath()) return false;
  // CorpseStep uses the same field for decay, so a corpse that came here would have its time run
  // down, too.
  if (CorpseTime > 0) {
    CorpseTime -= dt;
    if (CorpseTime <= 0) {
      ChangeToCorpse();
      if (get_IsRealPlayerThing()) PlayerNews::message(MessageId::Died, this, {}, 0, /*branch=*/0);
      return true;
    }
  }
  // A lingering NPC still has its jobs stepped; a corpse or a part doesn't.
  if (!IsCorpse && !get_IsPart() && JobEngine) JobEngine->Step(dt);
  return true;
}

void Npc::AddSchoolDeathData(int count, bool isgod) {
  if (!countsDeathsHere()) return;
  SchoolMgr* school = SchoolMgr::Instance;
  // With WorkBroken a worker is counted among the disciples.
  bool worker = Rank == g_emNpcRank::Worker && !HasSpecialFlag(Flag::WorkBroken);
  auto living = worker ? g_emSchoolData::NumWorker : g_emSchoolData::NumDisciple;
  if (!school->SchoolData.ContainsKey(living)) return;  // a map is tried out by strangers, without a sect
  school->AddSchoolData(living, -count);
  // Whoever ascends leaves the living without being added to the dead.
  if (!isgod) school->AddSchoolData(g_emSchoolData::NumDie, count);
  school->UpdateCountNextStep();
}

void countKill(Npc* dead) {
  // Counts deaths by someone's hand: a LastHit of 0 or less means that no hitter is on record.
  if (dead->get_IsPlayerThing() || !dead->FightBody || dead->FightBody->LastHit <= 0) return;
  auto record = [](g_emSchoolData data) {
    if (SchoolMgr::Instance) SchoolMgr::Instance->AddSchoolData(data, 1);
  };
  PlayerNews::count(g_emAchievementCountKind::Kill_Count);
  if (dead->get_IsDisciple()) {
    record(g_emSchoolData::KillDisciple);
    PlayerNews::count(g_emAchievementCountKind::KillDisciple_Count);
    GameWatch::Instance()->BuryingPoint(BuryingPointType::Kill, 2);
  } else if (dead->get_IsSmartRace()) {
    record(g_emSchoolData::KillNormal);
    GameWatch::Instance()->BuryingPoint(BuryingPointType::Kill, 1);
  } else if (dead->get_RaceType() == g_emNpcRaceType::Animal) {
    GameWatch::Instance()->BuryingPoint(BuryingPointType::Kill, 3);
  }
  // A disciple of stage 3 brings 2 * 3 + 2 = 8, others 2.
  if (dead->EnemyType == g_emEnemyType::Attacker && SchoolMgr::Instance)
    SchoolMgr::Instance->AddScore(g_emSchoolScoreType::Base,
                                  2 * (dead->Rank == g_emNpcRank::Disciple ? dead->get_LogicStage() : 0) + 2);
}

// Draws of its own, so that the same body always leaves the same.
static void dropSuperParts(Npc* npc) {
  BodyPractice* body = npc->get_Practice() ? npc->get_Practice()->BodyPracticeData.get() : nullptr;
  if (!body || npc->get_IsPlayerThing() || npc->get_NoDeathDrop() || npc->get_GongKind() != g_emGongKind::Body) return;
  // Seeded with the NPC's ID. The draws below share one stream, so adding or reordering one
  // changes what follows.
  const SeededStream seeded(World::RandomType::emBodyPractice, npc->ID);
  // One chance of 2.5 in 100 per level: at level 4 at least one draw succeeds in about 9.6 of 100
  // cases.
  for (int n = int(npc->get_Practice()->get_GongStateLevel()); n > 0; --n) {
    if (!World::RandomRate(0.025f, World::RandomType::emBodyPractice)) continue;
    Str name = body->RandomSuperPart(World::RandomType::emBodyPractice);
    Ref<ItemThing> item = name.empty() ? nullptr : ItemRandomMachine::GetSuperPartItem(name);
    if (!item) continue;
    item->Author = npc->GetName();
    npc->get_map()->DropItem(item, npc->Key, {.beside = true, .click = true, .wait = 30});
  }
}

// Whoever was carried to a bed lies in it without a job.
static void leavePlaces(Npc* npc) {
  npc->SetBed(nullptr);
  npc->SetPracticePlace(nullptr);
  if (npc->JobEngine) npc->JobEngine->ClearJob();
  npc->JumpOutFromBuilding(false);
}

// His traits stay with him, but the valley has nothing of them any more.
static void giveNothing(Npc* dead) {
  for (auto& modifier : dead->PropertyMgr->m_lisModifiers.copy()) modifier->takeFromWorld();
}

// Reached at death, at the end of lingering, and with isgod for an ascension, which runs much of
// the same clean-up but leaves no corpse. nojiehui holds back the item for penalties.
void Npc::ChangeToCorpse(bool isgod, bool nojiehui) {
  if (IsCorpse) return;
  // It says that he can still be saved.
  PlayerNews::endMessage(MessageId::Died, this);
  if (!isgod && !get_IsDeath()) leaveDisciples(this);  // his soul leaves a living body
  IsGod = isgod;
  if (FightBody) FightBody->OnPickUp();
  if (get_IsSmartRace() && isOurOwn(this)) {
    AddSchoolDeathData(1, isgod);
    if (!isgod) {
      PlayerNews::count(g_emAchievementCountKind::Die_Count);
      if (get_IsDisciple()) PlayerNews::count(g_emAchievementCountKind::DiscipleDie_Count);
      GameWatch::Instance()->BuryingPoint(BuryingPointType::Die, get_IsDisciple() ? 2 : 1);
    }
  }
  countKill(this);
  dropSuperParts(this);
  IsCorpse = !isgod;  // before the sect looks who is left
  if (get_IsRealPlayerThing() && countsDeathsHere()) {
    SchoolMgr::Instance->CheckSchoolKill();
    SchoolMgr::Instance->UpdateCountNextStep();  // whoever ascends is still here
  }

  if (!isgod) {
    const bool atHome = !GameMain::Instance || !GameMain::Instance->get_SpecialMap();
    // At home a thing that became human is handed to TongLingMgr and ends here, without the
    // crystals, the corpse time and the NpcDeath event below. On a special map it goes on like
    // others.
    if (ThingToHuman && atHome) {
      leavePlaces(this);
      if (SchoolMgr::Instance) SchoolMgr::Instance->UpdateNpcRemove(this);
      giveNothing(this);
      TongLingMgr::Instance->ThongToHumanDeath(this);
      return;
    }
  } else if (ThingToHuman) {
    if (Thing* origin = ThingMgr::Instance->FindThingByID(ThingToHuman->thingid))
      ThingMgr::Instance->RemoveThing(origin);
    TongLingMgr::Instance->RemoveTongLingData(ID);
  }
  if (get_IsRent() && TradeMgr::Instance) TradeMgr::Instance->get_SchoolTradeData()->RentNpcReturn(this);
  leavePlaces(this);
  PlayAnimation("Die", false);
  // From now on the field counts the decay. A boss gets no time here, and CorpseStep leaves a
  // corpse without time as it lies.
  if (!isgod && !get_IsBoss()) CorpseTime = GameDefine::NPC_BODYDESTROYTIME;

  bool drops = !isgod && !get_NoDeathDrop() && get_IsSmartRace() && get_map();
  if (drops && AtRoom && int(AtRoom->get_FengShui()) > 3 && !HasSpecialFlag(Flag::FLAG_DROPSOULCRYSTAL)) {
    int rank = int(AtRoom->get_FengShui());
    // Rank 4 gives one chance in ten, 5 one in two, 6 and above are certain.
    if (World::RandomRate(rank >= 6 ? 1 : rank == 5 ? 0.5f : 0.1f)) {
      // Set before the drop, so that DropSoulCrystal below adds no second crystal.
      SetSpecialFlag(Flag::FLAG_DROPSOULCRYSTAL, 1);
      dropMade(this, "Item_SoulCrystalYou");
    }
  }
  int stage = get_LogicStage();
  // The chance grows with the square of the stage: 25 in 1000 at stage 5, 100 in 1000 at stage 10.
  // A zombie needs no luck.
  if (drops && (get_IsZombie() || (get_IsDisciple() && World::RandomRate(stage * stage / 1000.f)))) DropSoulCrystal();
  if (!nojiehui && !get_NoDeathDrop() && !get_IsZombie() && !get_IsPuppet() && get_Practice() && get_map()) {
    // One item for every 100 points begun: 250 gives 3, and 1 gives 1.
    float penalty = get_Practice()->GetPenalty();
    if (penalty >= 1)
      get_map()->DropItems(Str("Item_God_JieHui"), {}, int(std::ceil(penalty / 100)), Key, {.click = true});
  }
  if (view) view->OnChangeToCorpse();
  const bool wasGuest = get_IsPlayerThing() && get_IsVistor();  // until the modifier ends
  PropertyMgr->ClearNormalModifier();
  giveNothing(this);
  raise(g_emEvent::ThingUpdate);
  raise(isgod ? g_emEvent::NpcGod : g_emEvent::NpcDeath, {wasGuest});
  // A race that leaves no body gets a tenth of a second, so CorpseStep clears it away almost at
  // once, after the drops and events above have been dealt with.
  if (RaceDef* race = get_Race(); race && race->LeaveBody == 0) CorpseTime = 0.1f;
}

void Npc::DropSoulCrystal() {
  if (get_NoDeathDrop() || HasSpecialFlag(Flag::FLAG_DROPSOULCRYSTAL)) return;
  SetSpecialFlag(Flag::FLAG_DROPSOULCRYSTAL, 1);
  // Picks one of three kinds: a mood of 40 gives the first in 60 of 100 cases, 140 the second in
  // 40, otherwise it is the third. The first two exclude each other, since one of their chances is
  // 0.
  float mood = get_RealMoodValue();
  if (World::RandomRate(std::max(0.f, 100 - mood) * 0.01f))
    dropMade(this, "Item_SoulCrystalYou");
  else if (World::RandomRate(std::max(0.f, mood - 100) * 0.01f))
    dropMade(this, "Item_SoulCrystalLing");
  else
    dropMade(this, "Item_SoulCrystalNing");
  if (ThingToHuman) dropMade(this, "Item_SoulCrystalYuanLing");
}

bool Npc::CorpseStep(float dt) {
  if (!IsCorpse) return false;
  // A body without time doesn't decay; this also keeps the removal below from running twice.
  if (CorpseTime <= 0) return true;
  Map* map = get_map();
  float temperature = map->GetTemperature(Key), ling = map->GetLing(Key);
  // Warmth speeds decay: 20 degrees make it 1 + 0.03 * 20 = 1.6 times as fast. Frost or a Ling of
  // 500 brings it back to the plain rate, but doesn't stop it.
  CorpseTime -= dt * (ling >= 500 || temperature < 0 ? 1 : 1 + 0.03f * temperature);
  if (CorpseTime > 0) return true;

  // Puppets and zombies count as ours only if the flag PuppetFrom is 1.
  const bool wasOurs = (!get_IsPuppet() && !get_IsZombie()) || CheckSpecialFlag(Flag::PuppetFrom) == 1;
  if (get_IsPlayerThing() && get_IsSmartRace() && wasOurs) {
    World::Instance->AddMood2AllPlayerNpc("NotBury", GetName());
    NpcBiographyMgr::record(*this, BiographyType::Died);
  }
  ThingMgr::Instance->AddDust(Key);
  if (get_RaceType() != g_emNpcRaceType::Puppet) {
    map->AddFertilityAddtion(Key, 0.2f);
    // The corpse's own cell is skipped, since it has had its share.
    for (int key : map->GetAroundKey(Key, 2))
      if (key != Key) map->AddFertilityAddtion(key, 0.2f);
  }
  // PickUp and RemoveThing may let go of the last reference while this still runs.
  Ref<Npc> keep = this;
  PickUp();
  InvokeMessageRemoveEven();
  if (!get_IsPlayerThing()) ThingMgr::Instance->RemoveThing(this);
  return true;
}

// --- What it brought home ---

void Npc::AddAwardItem(ItemThing* item) {
  item->PickUp();
  // Kept by ID, so an item that is gone by the time of the drop is simply passed over.
  AwardItems.Add(item->ID);
}
bool Npc::DropAllAwardItem() {
  if (AwardItems.empty() || get_NoDeathDrop()) return false;
  // Copied and cleared first, so that a second call in between drops nothing twice.
  List<int> items = AwardItems.copy();
  AwardItems.Clear();
  for (int id : items) {
    ItemThing* item = as<ItemThing>(ThingMgr::Instance->FindThingByID(id));
    if (!item) continue;
    // Without AtG the items are removed from the world rather than dropped.
    if (AtG)
      get_map()->DropItem(item, Key, {.beside = true, .click = true});
    else
      ThingMgr::Instance->RemoveThing(item);
  }
  return AtG;
}
void Npc::DropGrabJoiner() {
  // The list is kept if a condition fails, so a later call can still deliver it.
  if (GrabJoiners.empty() || !AtG || get_IsHide() || get_IsDeath() || onSpecialMap()) return;
  for (auto& joiner : GrabJoiners.copy())
    get_map()->GrabJoiner(this, "Human", joiner->count, joiner->level, joiner->fb);
  GrabJoiners.Clear();
}
void Npc::DropCatchAnimal() {
  if (CatchAnimals.empty() || !AtG || get_IsDeath()) return;
  for (auto& animal : CatchAnimals.copy()) HumanoidEvolutionMgr::Instance->AddCatchThinkAnimal(animal, Key, get_map());
  CatchAnimals.Clear();
}
void Npc::DropOneOffDrop() {
  if (OneOffDrops.empty() || get_NoDeathDrop()) return;
  // The list is emptied before the first drop, so a call that comes in between finds nothing to
  // drop.
  for (auto& key : std::exchange(OneOffDrops, {})) SpNpcMgr::Instance->SpDrop(key, this);
}
void Npc::DropAuctionItems() {
  if (BuyAuctionItems.empty() || get_NoDeathDrop()) return;
  // Walks the old list while those not yet due go into the new one; adding to the list being
  // walked would disturb the loop.
  for (auto& bought : std::exchange(BuyAuctionItems, {}))
    if (bought->NeedRemove)
      BuyAuctionItems.Add(bought);  // he has paid for it: it comes with his next return
    else if (ItemThing* item = CreateThing(bought))
      get_map()->DropItem(item, Key);
}

// --- Butchering ---

bool Npc::get_CanBeSlaughter() const {
  // An animal may be butchered whoever owned it; other races only if they don't belong to the
  // player.
  return !LsInfo && !get_IsSmartRace() && get_IsDeath() && !get_IsMiniFollower() &&
         (get_RaceType() == g_emNpcRaceType::Animal || !get_IsPlayerThing());
}

void Npc::DoSlaughter(Npc* worker) {
  RaceDef* race = get_Race();
  if (race->SlaughterItems && !get_NoDeathDrop() && !RuntimeVar::get_Var()->get_IsVainWork()) {
    EventDriverDef* driver = GameEventMgr::Instance ? GameEventMgr::Instance->GetCurDriver() : nullptr;
    float season = AffixMgr::Instance ? AffixMgr::Instance->GetEffectValue(g_emEffectAffixType::AnimalDropAdd) : 0;
    // An efficiency of 1.2 with a DropAddp of 0.5 and no season bonus gives a share of 1.2 * 1.5 =
    // 1.8.
    float yield = worker->GetProperty("ButcherYieldEfficiency") * (1 + (driver ? driver->DropAddp : 0) + season);
    if (get_Age() < race->AdultAge) yield *= get_Age() / race->AdultAge;
    auto items = get_map()->DropItems(race->SlaughterItems, worker, Key, {.share = yield, .click = true});
    bool adventure = inAdventure();
    for (auto& item : items) {
      if (Command* carry = item->CheckCommandSingle("Carry")) {
        carry->Priority = 1;
        carry->ClearCreateTime();  // before other loads
      }
      if (adventure && RPGMapMgr::Instance) RPGMapMgr::Instance->SetMapThingPickAndEQUIP(item);
      if (GameWatch::Instance()->Mode == g_emGameMode::Fight) item->SetCamp(g_emFightCamp::Player);
    }
  }
  if (EventMgr::Instance) EventMgr::Instance->EventTrigger(g_emEvent::PickUpItem, nullptr, {this});
  DropEliteAward();
  DestroySelf();
}

// --- Leaving the world ---

void Npc::DestroySelf() {
  if (SplitFromID > 0) {  // what a split copy has is its origin's
    set_ItemInHand(nullptr);
    SelfDestroyFlag = true;
    return;
  }
  // Held by a Ref, since emptying the hand may drop the last reference before RemoveThing.
  if (Ref<ItemThing> item = m_cItemInHand) {
    set_ItemInHand(nullptr);
    ThingMgr::Instance->RemoveThing(item);
  }
  SelfDestroyFlag = true;
  if (Equip) Equip->UnEquipAll();
  if (Bag) {
    Bag->RemoveBeg();
    Bag->DelAll();
  }
}

// Whoever leaves on foot or dies has left them before.
static void leaveSeats(Npc* npc) {
  npc->SetBed(nullptr);
  npc->SetPracticePlace(nullptr);
  if (SchoolMgr::Instance) SchoolMgr::Instance->UpdateNpcRemove(npc);
}

// Also runs for NPCs that leave without having died, so it repeats some of DoDeath. The bag,
// equipment and modifiers of a split copy belong to its origin and are left alone.
void Npc::OnDestroy() {
  StayMark::end(this);
  Thing::OnDestroy();
  if (get_IsWalkTrader() && TradeMgr::Instance) TradeMgr::Instance->get_WalkTrader()->WalkTraderBack(this);
  ImmortalNpcDeath(true);
  RemoveGuardArea();
  if (get_IsRent() && TradeMgr::Instance) TradeMgr::Instance->get_SchoolTradeData()->RentNpcReturn(this);
  if (get_IsPlayerThing() && SchoolMgr::Instance) SchoolMgr::Instance->UpdateCountNextStep();
  if (LingShouMgr::Instance) LingShouMgr::Instance->RemoveLsNpc(this);
  if (HumanoidEvolutionMgr::Instance) HumanoidEvolutionMgr::Instance->RemoveNpc(this);
  ThingMgr::Instance->RemoveYaoShou(this);
  if (ZhenMgr::Instance) ZhenMgr::Instance->OnNpcDeath(this);
  OnDestory_Follow();
  ThingMgr::Instance->CleanNpcMask(this);
  const bool isCopy = SplitFromID > 0;  // what it has is its origin's
  if (!isCopy && !onSpecialMap()) leaveSeats(this);
  if (Bag && !isCopy) {
    Bag->RemoveBeg();
    Bag->DelAll();
  }
  if (PropertyMgr && !isCopy) {
    PropertyMgr->RemoveAllModifier();
    // The manager may belong to another NPC, which still needs it.
    if (PropertyMgr->me == this) PropertyMgr->OnDestroy();
  }
  _LuaHelper = nullptr;
  if (JobEngine) JobEngine->Destroy();
  if (!isCopy) {
    if (Equip) Equip->RepalceItem(g_emEquipType::Weapon, nullptr);  // all of a kind share their claws, which hold it
    // After DoDeath these find the flag and the list already cleared.
    killBoundPuppet(this);
    removeParts(this);
  }
  InvokeMessageRemoveEven();
}

}  // namespace Tolvaran
