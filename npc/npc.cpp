/*
 * Sets an NPC up, carries it through each game step, and answers questions about its race, name,
 * size, properties and ling. InitNpc builds or reattaches the helper objects, PropertyMgr before
 * the needs, the fight body and the modifiers; InitNpcReal then adds what needs a finished NPC.
 * OnStep drives those helpers in a fixed order and returns early for the locked, hidden, dead or
 * removed, while JobStep looks for work on its own. Many getters read through PropertyMgr and give
 * a neutral value while there is none. Loading takes separate branches, so that saved state is
 * kept and not granted a second time.
 */
#include "npc/npc.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/name_hash.h"
#include "defs/enums/enemy_type.h"
#include "defs/enums/fabao_even_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/fun_def.h"
#include "defs/thing_def.h"
#include "fight/enums/fight_body_type.h"
#include "fight/fabao_event_mgr.h"
#include "fight/fight_body.h"
#include "fight/npc_fight_driver.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/runtime_var.h"
#include "game/stepping.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "lua/npc_lua_helper.h"
#include "map/areas/area_room.h"
#include "map/enums/season.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_sex.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/mind/animal_needs.h"
#include "npc/mind/body_needs.h"
#include "npc/mind/mind_needs.h"
#include "npc/mind/need_base.h"
#include "npc/mind/npc_feeling.h"
#include "npc/mind/npc_fun.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_needs.h"
#include "npc/mind/npc_relation.h"
#include "npc/mind/practice_needs.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "npc/stay_mark.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/beasts/tree.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/enums/ill_hand_type.h"
#include "story/events/event_defs.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "story/messages/msg_show_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "story/modifiers/modifier_kinds.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/enums/time_planning.h"
#include "work/job_npc_engine.h"
#include "work/jobs/fun_define.h"
#include "work/jobs/job_base.h"
#include "work/orders/base_commands.h"
#include "work/orders/command.h"
#include "work/orders/command_mgr.h"
#include "world/auctions/auction_item.h"
#include "world/enums/school_data.h"
#include "world/schools/school_mgr.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

namespace {

// Seconds of carrying that OnStep gathers before it reports them to the treasures in one go.
constexpr float CarryReport = 5;

// Null before the event manager exists or while no driver is set, so callers test it and go
// without the bonus.
EventDriverDef* eventDriver() { return GameEventMgr::Instance ? GameEventMgr::Instance->GetCurDriver() : nullptr; }

}  // namespace

// Defaulted here and not in the header, which only forward-declares the types its Refs hold.
Npc::~Npc() = default;
Npc::Npc() : Thing(g_emThingType::Npc, nullptr) {}
Npc::Npc(Map* map) : Thing(g_emThingType::Npc, map) {}

// Quietly does nothing before the event manager exists, so setup code may call it at an early
// point.
void Npc::raise(g_emEvent event, const List<Value>& objs) {
  if (EventMgr::Instance) EventMgr::Instance->EventTrigger(event, this, objs);
}

// --- Beginning ---

void Npc::InitNpc(RaceDef* race, bool oncreate, bool justfight, bool random, g_emNpcSex sex) {
  // Read once, since every later choice between keeping saved state and making it afresh hangs on
  // it.
  bool loading = isLoading();
  if (!Titles) Titles = List<Ref<NpcTitle>>::make();
  // A race that is gone for now may come back.
  if (!race->isLost() || RaceDefName.empty()) RaceDefName = race->Name;
  if (!loading) HealthState = g_emNpcHealthState::Normal;
  m_cFeeling = new NpcFeeling(this);
  // A loaded NPC has its saved manager attached again, and no JobEngine or Bag is made for it. One
  // that was loaded without a PropertyMgr takes the other branch and gets all three new.
  if (loading && PropertyMgr) {
    PropertyMgr->AfterLoad(this, race);
  } else {
    PropertyMgr = new NpcPropertyMgr(this, race);
    JobEngine = new JobNpcEngine(this);
    Bag = new ThingsBag(this, 0);
  }
  Equip = new NpcEquipData;
  Equip->Init(this);

  if (loading && FightBody) {
    // The saved fight body keeps its camp; just a new one is told the NPC's camp.
    FightBody->Init(this, g_emFightBodyType::Npc);
  } else {
    FightBody = new Tolvaran::FightBody;
    FightBody->Init(this, g_emFightBodyType::Npc);
    FightBody->SetCamp(Camp);
  }
  // Set after both branches, so a loaded body also follows the current race definition. A zombie
  // has 8, whatever its race says.
  FightBody->SetWarningRange(BodyZombie ? 8 : race->WarningRange);

  // A loaded one without parts is a corpse, and a part has none of its own.
  if (race->FightParts && !FightParts && !loading && !justfight) {
    // Each part is an NPC of its own, kept here by ID under the part's name. The record is stored
    // even if CreateFightPart gives nothing; its ID then keeps its default.
    FightParts = Dict<Str, Ref<FightPartData>>::make();
    for (auto& part : race->FightParts) {
      Ref<FightPartData> data = new FightPartData;
      if (Ref<Npc> body = CreateFightPart(part)) data->ID = body->ID;
      FightParts[part->Name] = data;
    }
  }
  // With justfight Fun stays null, which is why OnStep tests it before stepping it.
  if (!justfight) InitFun();
  InitNeeds();
  // With oncreate set, the caller must run InitNpcReal later; until then InitBehaviour and RestHp
  // have not been run from here.
  if (!oncreate) InitNpcReal();
  // A race without genders is made male, whatever sex was asked for.
  if (random) PropertyMgr->RandomAgeSexAndName(race->HasGenders < 1 ? g_emNpcSex::Male : sex);
  if (loading) {
    // The owner's ID goes in before AfterLoad, so the engine already knows whom it serves when it
    // restores itself.
    JobEngine->NpcID = ID;
    JobEngine->AfterLoad();
  } else if (def && !def->BindModifier.empty()) {
    AddModifier(def->BindModifier);
  }
}

// Makes a new NpcNeeds, which drops the one held before. The race type is asked first: a Wisdom
// race gets the eight needs below even if LsInfo is set. Otherwise LsInfo leads to the spirit
// beast's set, and what remains gets food and rest.
void Npc::InitNeeds() {
  Needs = new NpcNeeds(this);
  if (get_RaceType() == g_emNpcRaceType::Wisdom) {
    Needs->AddNeed(new FoodNeed(this));
    Needs->AddNeed(new WaterNeed(this));
    Needs->AddNeed(new RestNeed(this));
    Needs->AddNeed(new FunNeed(this));
    Needs->AddNeed(new DemonNeed(this));
    Needs->AddNeed(new MindStateNeed(this));
    Needs->AddNeed(new PracticeNeed(this));
    Needs->AddNeed(new GodPowerNeed(this));
  } else if (LsInfo) {
    MakeLsNeeds();
  } else {
    Needs->AddNeed(new AnimalFoodNeed(this));
    Needs->AddNeed(new AnimalRestNeed(this));
  }
}

// Adds one entry for each definition in FunDefine, so those must be filled before an NPC is made.
void Npc::InitFun() {
  Fun = new NpcFun(this);
  for (auto& [name, fun] : FunDefine::sFunDefs) Fun->AddFun(name);
}

// The second half of the setup. After loading it renews just the behaviours and the picture:
// health, a title and the modifiers were granted when the NPC was made, and would be granted
// twice.
void Npc::InitNpcReal() {
  InitBehaviour();
  if (!isLoading()) {
    RestHp();
    RaceDef* race = get_Race();
    if (!get_IsPlayerThing() && get_IsDisciple() && !bDaNeng) {
      // The stage level is an index into the table of title chances, hence the clamp: with 10
      // entries, a level of 12 uses entry 9 and a level of -1 uses entry 0.
      int level = std::clamp(int(get_Practice()->get_GongStateLevel()), 0, GameDefine::NpcLevel2TitleRate.Count() - 1);
      if (World::RandomRate(GameDefine::NpcLevel2TitleRate[level])) AddTitle(NpcMgr::Instance->RandomTitle(this));
    }
    // The inverse modifier replaces the race's usual one, never joins it. It takes both a name in
    // the race definition and the runtime setting at 1 or more.
    bool inverse = !race->InverseFiveElementModifier.empty() && RuntimeVar::get_Var()->OpenInverseFiveElement >= 1;
    const Str& own = inverse ? race->InverseFiveElementModifier : race->Modifier;
    if (!own.empty()) AddModifier(own);
    // The driver's difficulty becomes the modifier's scale. Without a driver the fight modifier is
    // left out, not added at scale 1.
    if (EventDriverDef* driver = eventDriver(); driver && !race->FightModifier.empty())
      AddModifier(race->FightModifier, driver->FightDifficultCoefficient);
    if (get_IsEnemyThing() || EnemyType == g_emEnemyType::Defender) AddNoLimitEnemyModifier();
  }
  if (view) view->UpdateData();
}

void Npc::SetupJobSearchTree(Tree* tree) {
  // The tree may be null, which clears the search tree. The link back to this NPC is set before
  // the engine gets the tree, and the beast's needs are made anew at the end.
  if (tree) tree->npc = this;
  JobEngine->set_SearchTree(tree);
  MakeLsNeeds();
}

void Npc::ChangeRank(g_emNpcRank rank, bool, bool vistor, bool checksame) {
  using Rank_ = g_emNpcRank;
  // Setting the same rank again would repeat the counting and the features below, so it is ignored
  // unless the caller turns checksame off.
  if (checksame && rank == Rank) return;
  // A spirit beast, or one with WorkBroken, can hold a rank without being added to the sect's
  // numbers.
  bool ours = get_IsRealPlayerThing(), counted = ours && !HasSpecialFlag(Flag::WorkBroken) && !LsInfo;
  // Adjusts one of the sect's totals; without a SchoolMgr it does nothing.
  auto count = [](g_emSchoolData data, int v) {
    if (!SchoolMgr::Instance) return;
    SchoolMgr::Instance->AddSchoolData(data, v);
    // Before it had a rank, the NPC may have been counted among the workers.
    if (v > 0) SchoolMgr::Instance->UpdateCountNextStep();
  };
  if (rank == Rank_::Worker) {
    PropertyMgr->RemoveFeature("Sys_Disciple");
    PropertyMgr->AddFeature("Sys_Worker");
    if (counted) count(g_emSchoolData::NumWorker, 1);
  } else if (rank == Rank_::Disciple) {
    PropertyMgr->RemoveFeature("Sys_Worker");
    PropertyMgr->AddFeature("Sys_Disciple");
    // The worker's complaints end here as well: a disciple would otherwise keep messages about
    // missing tools or refused work.
    RemoveModifier("NegativeTime");
    for (int message : {MessageId::RefusesToWork, MessageId::NoHuntingWeapon, MessageId::NoAxe, MessageId::NoPickaxe,
                        MessageId::NoSickle})
      PlayerNews::endMessage(message, this);
    // Tops the Practice need up to 50 for each point of Physique. With Physique 6 the floor is
    // 300: a value of 120 is raised by 180, one of 400 stays. Without Needs, now equals least and
    // nothing is added.
    float least = PropertyMgr->get_Physique() * 50, now = Needs ? Needs->GetNeedValue(g_emNeedType::Practice) : least;
    if (now < least) Needs->AddNeedValue(g_emNeedType::Practice, least - now);
    if (counted) {
      // Rank still holds the old value here. A worker who becomes a disciple thus gives NumWorker
      // -1 and NumDisciple +1, and the total stays the same.
      if (Rank == Rank_::Worker) count(g_emSchoolData::NumWorker, -1);
      count(g_emSchoolData::NumDisciple, 1);
    }
  } else if (ours && !vistor && !LsInfo) {
    // The new rank is neither worker nor disciple, so the place he held in the counts is given up.
    if (Rank == Rank_::Disciple) count(g_emSchoolData::NumDisciple, -1);
    if (Rank == Rank_::Worker) count(g_emSchoolData::NumWorker, -1);
  }
  // Stored after the counting above, which compares against the old rank, and before the
  // behaviours are built for the new one.
  Rank = rank;
  InitBehaviour();
  if (get_IsPlayerThing()) {
    if (Map* m = get_map()) m->ApplyGlobleModifier(this);
    NpcMgr::Instance->CheckWorkFree();
  }
  raise(g_emEvent::ThingUpdate);
}

// --- Stepping ---

static bool hidesForWinter(Npc* animal) {
  // The roll and the light test come last and are tried at each step while the season value is
  // below 0.7, so animals vanish one by one and not on the day winter begins. The player's own
  // animals stay.
  WeatherMapData* weather = World::Instance->Weather;
  return !animal->get_IsPlayerThing() && weather && weather->GetSeason() == g_emSeason::Winter &&
         weather->GetSeasonV() < 0.7f && World::RandomRate(0.1f) && !animal->get_map()->IsInLight(animal->Key);
}

// Treasures remember who carried them, and for how long.
static void noteCarrying(Npc* npc, float seconds) {
  // Without a practice a default level is reported, so that ordinary carriers are noted too.
  auto level = npc->get_Practice() ? npc->get_Practice()->get_GongStateLevel() : g_emGongStageLevel{};
  FabaoEventMgr::SetNpcFabaoActive(npc, FabaoEvenType::Carry, 1, int(npc->get_Sex()), npc->get_Age(), npc->RaceDefName,
                                   level, 0, seconds);
  for (auto& item : npc->Bag->m_lisItems) item->SetCarryTime(npc->ID, seconds, 0);
}

void Npc::OnStep(float dt) {
  if (checkFabaoCount) {
    // Done ahead of the lock test, so the equipment learns of a changed NpcFightFabaoNum even
    // while the NPC is locked.
    if (Equip) Equip->OnPropertyModify(NpcFightFabaoNum);
    checkFabaoCount = false;
  }
  if (LockStep || LockSelf) return;
  psecond += dt;
  // Empties the cache behind GetPropertySecond once a second. At steps of 0.02 s, about 50 steps
  // share one computed value.
  if (psecond >= 1) {
    TempPropertySecond.clear();
    psecond = 0;
  }
  // Removal waits for the start of a step, so code that sets the flag can finish with the NPC
  // first. The job is interrupted while he is still on the map, and the return keeps the rest of
  // the step from running on one who is gone.
  if (SelfDestroyFlag) {
    if (JobEngine) JobEngine->InterruptJob("SelfDestroy");
    if (Map* m = get_map()) m->Things->RemoveNpc(this);
    ThingMgr::Instance->RemoveThing(this, true);
    return;
  }
  // Gifts go on running for one who is on the ground but hidden; the next line then ends his step.
  if (AtG && Hide && !get_IsDeath()) PropertyMgr->stepGifts(dt);
  // The tests run from left to right, so CorpseStep and then DeathStep are reached just by whole
  // NPCs who are on the ground and shown. Either one ends the step by returning true.
  if (!AtG || Hide || get_IsPart() || CorpseStep(dt) || DeathStep(dt)) return;
  if (Npc* origin = get_SplitFrom()) {
    // A split-off copy shows its origin's ling and has no store of its own. Once that is down to 1
    // or less, the copy is removed at its next step.
    set_LingV(origin->get_LingV());
    if (get_LingV() <= 1) SelfDestroyFlag = true;
  }
  RPGStep(dt);
  LsStep_FromNpcStep(dt);
  HEStep(dt);
  FollowStep(dt);
  RaceDef* race = get_Race();
  if (!race->JYRace.empty()) {
    CheckIfMakeSelfToEliteEnemey();
    // The check can replace this NPC with an elite one; if that made it invalid, nothing more may
    // be stepped.
    if (!IsValid) return;
  }
  // Passive animals in the dark with no job skip everything below, so their needs and properties
  // stand still until light or a job reaches them.
  if (!get_IsPlayerThing() && get_IsPassiveAttacker() && get_InDark() && !JobEngine->get_CurJob()) return;
  if (race->WinterHide >= 1 && hidesForWinter(this)) {
    // The race and the home cell are noted before the animal is destroyed, since they are read
    // from it.
    get_map()->AddAnimalCall(race->Name, BornGrid);
    DestroySelf();
    return;
  }
  if (Fun) Fun->Step(dt);
  StayMark::step(this, dt);
  if (DynamicLing > 0 && !HasSpecialFlag(Flag::FLAG_NOLING)) {
    // Small gains are gathered until they pass 1, so AddLing is not called at each step. At 0.5 a
    // second and steps of 0.1 s, about 1.05 is handed over after some 21 steps.
    addling += DynamicLing * dt;
    if (addling > 1) AddLing(std::exchange(addling, 0.f));
  }
  if (Equip) Equip->Step(dt);
  if (m_cFeeling) m_cFeeling->Step(dt);
  PropertyMgr->Step(dt);
  if (Needs && !(GameMain::Instance && GameMain::Instance->NoNeed)) Needs->Step(dt);
  if (JobEngine) JobEngine->Step(dt);
  FixCanNotStayKey(dt);
  // Comes after the job has been stepped, so that the one carried ends up where the carrier now
  // stands.
  if (carried_) carried_->SetPostion(Pos, true);
  if (CheckSpecialFlag(Flag::WaitDefection) == 1 && SchoolMgr::Instance &&
      SchoolMgr::Instance->GetTimePlanning() == g_emTimePlanning::Sleep && World::RandomRate(0.005f)) {
    // Raised to 2 before NpcDefection is called, so the test for 1 cannot start the defection
    // twice.
    SetSpecialFlag(Flag::WaitDefection, 2);
    NpcDefection();
  }
  // An ordinary puppet wears out by 1 for each second it is stepped; the two flags and the
  // GodPuppet setting exempt it.
  if (get_IsPuppet() && !HasSpecialFlag(Flag::FLAG_ISFREE) && !HasSpecialFlag(Flag::FLAG_INFHP_PUPPET) &&
      RuntimeVar::get_Var()->GodPuppet <= 0)
    AddPuppetHP(-dt);
  if (!NoFristLostActionForce && !get_CanDoAction()) {
    // Set before the call and not reset here, so the special messages are cleared just the first
    // time he is found unable to act.
    NoFristLostActionForce = true;
    if (MessageMgr::Instance) MessageMgr::Instance->CheckThingConditionRemoveSpecial(this);
  }
  // DeathStep was asked near the top, but the steps since then may have killed him, and the dead
  // carry nothing on.
  if (get_IsDeath()) return;

  CheckFabaoTime += dt;
  // The time really gathered is passed on, not the nominal 5: at 5.02 s it reports 5.02 and starts
  // again from 0.
  if (CheckFabaoTime >= CarryReport) noteCarrying(this, std::exchange(CheckFabaoTime, 0.f));
}

bool Npc::JobStep(float) {
  // A locked NPC claims its turn, as if it had searched. The refusals below return false and leave
  // the turn unused.
  if (LockStep || LockSelf) return true;
  if (SelfDestroyFlag) return false;  // gone with the next step: he would leave the map once more
  if (RPGMode || !JobEngine || JobEngine->get_CurJob()) return false;
  // The same test as in OnStep: in the dark, passive animals do not start looking for work either.
  if (!get_IsPlayerThing() && get_IsPassiveAttacker() && get_InDark()) return false;
  if (IsCorpse || !AtG || get_IsPart() || get_IsDeath()) return false;
  JobEngine->FindAndStartJob();
  return true;
}

void Npc::OnPutToGround() {
  if (!isLoading()) {
    // Written at each placing and not just the first, so the home cell is where he was last put
    // down. Loading must not touch it.
    BornGrid = Key;
    if (RaceDef* race = get_Race(); race && !race->NormalAttack.empty())
      Equip->SetNormalAttackWeapon(ThingMgr::Instance->GetNormalWeapon(race->NormalAttack));
    PropertyMgr->OnPutDown();
    if (RaceDef* race = get_Race(); race && Camp == g_emFightCamp::Player)
      PlayerNews::light(IllHandType::ZhongShen, race->IllustratedHandLabel, race->Name);
  }
  // Corpses take no part in fights, so their fight body stays off the ground.
  if (FightBody && !IsCorpse) FightBody->OnPutDown();
  for (auto& [name, part] : FightParts)
    if (part->St == 0)
      if (Npc* body = Npc::byId(part->ID)) body->SetPostion(Key);
  raise(g_emEvent::NpcPutDown);
}

void Npc::OnPickUp() {
  // The mark and the job are ended first, while he still stands in his cell.
  StayMark::end(this);
  if (JobEngine) JobEngine->InterruptJob("PickUp");
  for (auto& [name, part] : FightParts)
    if (part->St == 0)
      if (Npc* body = Npc::byId(part->ID)) body->PickUp();
  if (view) view->PickUp();
  if (get_IsPlayerThing()) NpcMgr::Instance->CheckWorkFree();
  if (MsgShowMgr::Instance) MsgShowMgr::Instance->SetNpcHide(ID, false);
}

void Npc::OnAddHp(float change) {
  Thing::OnAddHp(change);
  if (Hp > 0) return;
  // A spirit beast cannot fall below 1 here and so does not die of lost health; others go on to
  // TryBack2Life.
  if (LsInfo)
    Hp = 1;
  else
    TryBack2Life();
}

// --- Who it is ---

RaceDef* Npc::get_Race() const { return PropertyMgr ? PropertyMgr->racedef.get() : nullptr; }
g_emNpcSex Npc::get_Sex() const { return PropertyMgr ? PropertyMgr->Sex : g_emNpcSex::None; }
float Npc::get_Age() const { return PropertyMgr ? PropertyMgr->Age : 0; }
void Npc::AddMaxAge(float v) { PropertyMgr->ModifierProperty("MaxAge", v); }
NpcPractice* Npc::get_Practice() const { return PropertyMgr ? PropertyMgr->Practice.get() : nullptr; }
NpcBodyData* Npc::get_BodyData() const { return PropertyMgr ? PropertyMgr->BodyData.get() : nullptr; }
NpcMoodMgr* Npc::get_MoodData() const { return PropertyMgr ? PropertyMgr->MoodData.get() : nullptr; }
NpcRelation* Npc::get_RelationData() const { return PropertyMgr ? PropertyMgr->RelationData.get() : nullptr; }
int Npc::get_LogicStage() const { return get_Practice() ? get_Practice()->get_LogicStage() : 0; }
float Npc::get_RealMoodValue() const { return get_MoodData() ? get_MoodData()->RealMoodValue : 0; }

// Made on first use, as many NPCs never meet a script.
NpcLuaHelper* Npc::get_LuaHelper() {
  if (!_LuaHelper) _LuaHelper = new NpcLuaHelper(this);
  return _LuaHelper;
}

g_emNpcRaceType Npc::get_RaceType() const {
  RaceDef* race = get_Race();
  return race ? race->RaceType : g_emNpcRaceType{};
}

g_emGongKind Npc::get_GongKind() {
  // The answer is remembered until resetGongKind. Without a practice Dao is returned but not
  // remembered, so a practice that comes later is still read.
  if (gongKind_ < 0) {
    if (!get_Practice()) return g_emGongKind::Dao;
    GongDef* gong = get_Practice()->get_Gong();
    gongKind_ = gong ? int(gong->GongKind) : int(g_emGongKind::Dao);
  }
  return g_emGongKind(gongKind_);
}

Str Npc::get_FromRace() {
  // Tried in order: the animal he came from, his race's own FromRace, and last the race name
  // itself. The first that is not empty is kept.
  if (fromRace_.empty() && AnimalHumanFrom) fromRace_ = AnimalHumanFrom->FromRace;
  if (fromRace_.empty() && get_Race()) fromRace_ = get_Race()->FromRace;
  if (fromRace_.empty()) fromRace_ = RaceDefName;
  return fromRace_;
}

g_emNpcRaceType Npc::get_FromRaceType() {
  if (fromRaceType_ < 0) {
    // If that race's definition is not found, the NPC's present race type stands in and is
    // remembered like a found one.
    RaceDef* race = NpcMgr::Instance->GetRaceDef(get_FromRace());
    fromRaceType_ = int(race ? race->RaceType : get_RaceType());
  }
  return g_emNpcRaceType(fromRaceType_);
}

g_emNpcRaceType Npc::get_ViewRaceType() {
  return AnimalHumanFrom && AnimalHumanFrom->get_ShowAnimal() ? get_FromRaceType() : get_RaceType();
}
int Npc::get_ViewHairID() const {
  // The animal's hair gives way at body type 2, whereas race type and body colour follow
  // get_ShowAnimal.
  return AnimalHumanFrom && AnimalHumanFrom->bodyType != 2 ? AnimalHumanFrom->AnimalHairID : HairID;
}
int Npc::get_ViewBodyColor() const {
  return AnimalHumanFrom && AnimalHumanFrom->get_ShowAnimal() ? AnimalHumanFrom->AnimalBodyColor : BodyColor;
}

float Npc::get_HealthValue() const { return get_IsDeath() || !get_BodyData() ? 0 : get_BodyData()->HealthValue; }
AreaRoom* Npc::get_MyRoom() const { return MyBed && MyBed->IsValid ? MyBed->AtRoom.get() : nullptr; }

float Npc::get_AgeScale() {
  if (LsInfo) {
    // Example for LsFox: at level 1 and 15 percent grown the factor is 1 + 15/30 = 1.5; at level 2
    // and 40 percent it is 1 + 0.7 * (140 - 30) / 100 = 1.77. LsDragon, fully grown, has 1 + (350
    // - 30) / 100 = 4.2, times 0.3 gives 1.26. The factor is capped at 5 before the size is
    // applied.
    float level = GetLsGrowLevel(), grown = LsInfo->GrowPercent;
    bool furred = RaceDefName == "LsDog" || RaceDefName == "LsFox";
    float size = RaceDefName == "LsDragon" ? 0.3f : 1, adult = furred ? 0.7f : 1;
    float factor = 1;
    if (level == 1 && furred) factor = 1 + std::clamp(grown / 30, 0.f, 1.f);  // the others grow later
    if (level >= 2) factor = 1 + adult * (grown * 3.5f - 30) / 100;
    return size * std::min(factor, 5.f);
  }
  // A newborn stands at half scale, an adult at full scale. At age 5 of 10 and scale 1 that is
  // 0.75, which the clamp lifts to 0.8. An AdultAge of 0 counts as 1, so nothing is divided by
  // zero.
  float grown = std::clamp(get_Age() / std::max(get_Race()->AdultAge, 1), 0.f, 1.f);
  return ScaleAddIM + std::clamp(get_Scale() * (0.5f + 0.5f * grown), 0.8f, 1.2f);
}

g_emNpcSex Npc::GetLogicSex() const {
  // The two flags swap the sex used for appearance and leave get_Sex alone. One without a sex
  // counts as male.
  if (get_Sex() == g_emNpcSex::Female)
    return HasSpecialFlag(Flag::FLAG_OPPOSITESEXANI_F) ? g_emNpcSex::Male : g_emNpcSex::Female;
  return HasSpecialFlag(Flag::FLAG_OPPOSITESEXANI_M) ? g_emNpcSex::Female : g_emNpcSex::Male;
}

bool Npc::get_IsDisciple() const { return get_Practice() && get_Race() && (get_LogicStage() >= 1 || get_IsBoss()); }

Str Npc::GetName() {
  // A name set by hand wins over the one PropertyMgr composes. The origin of a split gets the
  // first mark and the copy the second, so the pair can be told apart.
  Str name = m_szName.empty() && PropertyMgr ? PropertyMgr->get_Name() : m_szName;
  if (SplitChildID >= 1) return name.str() + TFMgr::Get("(阳)").str();
  if (SplitFromID >= 1) return name.str() + TFMgr::Get("(阴)").str();
  return name;
}

Str Npc::usualName() const {
  if (!PropertyMgr || !PropertyMgr->racedef) return {};
  // One with both a prefix and a suffix name has a name of his own, so no usual name is given.
  const bool isNamed = !PropertyMgr->PrefixName.empty() && !PropertyMgr->SuffixName.empty();
  return isNamed ? Str() : PropertyMgr->raceName();
}

Str Npc::GetNameSuffix() {
  if (get_IsBrPregnant()) return TFMgr::Get("怀孕中");
  if (LsInfo && GameWatch::Instance()->Mode == g_emGameMode::Fight) return TFMgr::Get("幻影");
  return Thing::GetNameSuffix();
}

Str Npc::GetDebugLog() {
  auto need = [&](g_emNeedType type) { return Needs ? Needs->GetNeedValue(type) : 0; };
  return Thing::GetDebugLog().str() + formatText("\n Needs: Food.{0}\nRest.{1}\nFun.{2}", need(g_emNeedType::Food),
                                                 need(g_emNeedType::Rest), need(g_emNeedType::Fun));
}

// --- Properties ---

float Npc::GetProperty(const Str& name) { return PropertyMgr ? PropertyMgr->GetProperty(name) : 0; }
float Npc::GetProperty(int hash) { return PropertyMgr ? PropertyMgr->GetProperty(hash) : 0; }
float Npc::GetPropertyReal(const Str& name) {
  return PropertyMgr->GetProperty(name, true, /*noadd=*/false, /*real=*/true);
}
float Npc::GetPropertySecond(const Str& name) { return GetPropertySecond(nameHash(name)); }
float Npc::GetPropertySecond(int hash) {
  // Outside a step the value is computed anew and not stored, so the cache holds just what was
  // asked for during stepping.
  if (!Stepping::now()) return GetProperty(hash);
  if (auto known = TempPropertySecond.find(hash)) return *known;
  return TempPropertySecond.keep(hash, GetProperty(hash));
}

float Npc::GetWorkEfficiency(JobBase*) {
  if (GameMain::Instance && GameMain::Instance->QuickWork) return 200;
  EventDriverDef* driver = eventDriver();
  float satisfied = get_MoodData() && get_MoodData()->MeetMoodDemand ? RuntimeVar::get_Var()->WorkEfficiencyAddP : 0;
  // With WorkAddp 0.5 and a satisfied-mood bonus of 0.25 this gives (1 + 0.5 + 0.25) * 4 = 7.
  // Neither bonus is needed; the plain value is 4.
  return (1 + (driver ? driver->WorkAddp : 0) + satisfied) * 4;
}

float Npc::get_MaxHp() const {
  // A corpse has a fixed maximum, so later changes to its properties do not alter it.
  if (IsCorpse) return 100;
  return PropertyMgr ? PropertyMgr->GetProperty("MaxHp") : Thing::get_MaxHp();
}

float Npc::get_MaxLing() const {
  // The cast is needed because reading the kind and the properties fills caches. The order
  // matters: a Body cultivator has 0 even if he is an elite enemy.
  auto self = const_cast<Npc*>(this);
  if (self->get_GongKind() == g_emGongKind::Body) return 0;
  if (EliteEnemyData) return self->GetProperty("YaoShou_BaseLing");
  if (!get_IsDisciple() && get_Race() && get_Race()->HasLing < 1) {
    // For one whose race has no ling: a positive flag value sets the maximum, else the
    // definition's LingMax does, and without a definition it is 0.
    int given = CheckSpecialFlag(Flag::FLAG_ADDTIONLINGMAX);
    return given > 0 ? given : def ? def->LingMax : 0;
  }
  return self->GetProperty("NpcLingMaxValue");
}

void Npc::DynamicAddLing(float v) {
  // The copy passes ling on to its origin, who holds the store for both; OnStep mirrors the amount
  // back.
  if (Npc* origin = get_SplitFrom()) return origin->DynamicAddLing(v);
  Thing::DynamicAddLing(v);
}
void Npc::AddLing(float v, int type) {
  if (Npc* origin = get_SplitFrom()) return origin->AddLing(v, type);
  Thing::AddLing(v, type);
}
void Npc::OnAddLing(float change) {
  if (Zhen* zhen = formationOf(this)) ZhenMgr::Instance->OnZhenLingAdd(zhen, change, this);
}
// A spirit beast takes part in the flow of ling just while it fights.
bool Npc::get_ForbidLing() const { return LsInfo ? !isFighting() : Thing::get_ForbidLing(); }

ModifierBase* Npc::AddModifier(const Str& name, float scale, bool makedesc, int stack, float duration, bool once,
                               int version) {
  // The dead gain no modifiers, so callers must expect null.
  if (get_IsDeath()) return nullptr;
  ModifierBase* modifier = PropertyMgr->AddModifier(name, scale, makedesc, stack, once, version);
  if (modifier && duration > 0) modifier->Duration = duration;
  return modifier;
}
void Npc::RemoveModifier(const Str& name) {
  if (PropertyMgr) PropertyMgr->RemoveModifier(name);
}
void Npc::RemoveModifier(int id) {
  if (PropertyMgr) PropertyMgr->RemoveModifier(id);
}

// The visit ends because the visitor stays.
void Npc::ClearJobAndVisterModifier() {
  // Join has to be set before the modifier is removed, as its ending reads it. One who is not
  // visiting has no such modifier, and just his job is cleared.
  if (auto visit = as<Modifier_Vistor>(PropertyMgr->FindModifier("SysVistorModifier"))) visit->Join = true;
  RemoveModifier("SysVistorModifier");
  if (JobEngine) JobEngine->ClearJob();
}

// --- Little things ---

void Npc::SetAddActiveFuCount(int addcount) {
  AddActiveFuCount += addcount;
  // Just a lowered limit can leave too many in use, so the equipment is looked over in that case
  // alone.
  if (addcount < 0 && Equip) Equip->RefreshFu();
}

void Npc::OnAddRPGCommand(Command* cmd) {
  // One command at a time: the one before is finished when another comes, and null finishes it
  // without a successor. It is kept by ID, which can be saved.
  if (Command* last = CommandMgr::Instance->FindCommandByID(LastRPGCommand)) last->FinishCommand(true);
  LastRPGCommand = cmd ? cmd->ID : 0;
}

ItemThing* Npc::CreateThing(AuctionItem* data) {
  if (!data) return nullptr;
  // A trade item already describes the goods and goes first; otherwise a plain item is made from
  // its name.
  if (data->tradeItem) return TradeMgr::Instance->CreateTradeItem(data->tradeItem, 1);
  return ThingMgr::Instance->AddItemThing(0, data->ItemName, World::Instance->map);
}

Npc* Npc::byId(int id) { return id > 0 ? as<Npc>(ThingMgr::Instance->FindThingByID(id)) : nullptr; }
// Gives null if the part's owner can no longer be found, so callers test the result even when they
// passed an NPC.
Npc* wholeOf(Npc* npc) { return npc && npc->get_IsPart() ? Npc::byId(npc->ParentID) : npc; }

bool Npc::isFighting() const { return FightBody && FightBody->IsFighting; }
bool Npc::get_IsSeen() const {
  return !get_InDark() || isFighting() || HasSpecialFlag(g_emNpcSpecailFlag::FLAG_OVERLAYFOG);
}

}  // namespace Tolvaran

#include "npc/npc.inc"
