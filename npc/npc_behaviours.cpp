// What each kind of NPC does of itself: the behaviours that its engine tries, in the order of adding. See
// BehaviourBase::UpdatePriority for the order of trying.
#include "core/object/class.h"
#include "defs/enums/enemy_type.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/produce_kind.h"
#include "game/enums/game_mode.h"
#include "game/kinds_of_game.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/running.h"
#include "npc/enums/behaviour_kind.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "things/things_bag.h"
#include "work/behaviours/behaviour_base.h"
#include "work/enums/behaviour_work_kind.h"
#include "work/job_npc_engine.h"

namespace Tolvaran {

using Work = g_emBehaviourWorkKind;

namespace {

constexpr auto None = g_emBehaviourKind::None, Need = g_emBehaviourKind::Need, Magic = g_emBehaviourKind::Magic,
               Labour = g_emBehaviourKind::Work, Free = g_emBehaviourKind::Free;
// Must differ from every value passed as more, since add compares against it to choose between
// three and four constructor arguments.
constexpr int NoMore = -1;
// Held as ints because more is a single int that carries a produce kind for MakeItem and a request
// kind for BagBeg.
constexpr int refining = int(g_emProduceKind::Refining), pills = int(g_emProduceKind::RefiningDan);
constexpr int forBuildings = int(ThingsBag::emBegType::Build), forMaking = int(ThingsBag::emBegType::MakeItem),
              forMachines = int(ThingsBag::emBegType::Drive), anything = int(ThingsBag::emBegType::None);

// Fills the list of one NPC.
class Behaviours {
 public:
  explicit Behaviours(Npc* npc) : npc_(npc) {}

  // more: what it makes, or which requests it serves
  Behaviours& add(const char* name, g_emBehaviourKind kind, Work work = Work::None, int priority = 3,
                  int more = NoMore) {
    // The class is found by name at run time: "MoveTo" looks up BehaviourMoveTo. An unknown name
    // adds nothing and the chain goes on, so a misspelling shows only as a behaviour that is not
    // there.
    const Class* type = findClassByShortName(std::string("Behaviour") + name);
    if (!type) return *this;
    Ref<BehaviourBase> behaviour;
    // A class that registers its own "new" takes kind, work and priority through it, and more as a
    // fourth argument only when the caller gave one. Other classes are created bare and get the
    // three values set afterwards; more is not used on that path.
    if (const Method* maker = type->findMethod("new")) {
      Value arguments[]{kind, work, priority, more}, made[MostResults];
      maker->call(nullptr, arguments, more == NoMore ? 3 : 4, made);
      behaviour = as<BehaviourBase>(made[0].to<Object*>());
    } else if ((behaviour = as<BehaviourBase>(type->create().get()))) {
      behaviour->BehaviourKind = kind;
      behaviour->BehaviourWorkKind = work;
      behaviour->ChangeMainPriority(priority);
    }
    // Both ways of making it can end in null, when the class does not yield a BehaviourBase, and
    // then the list stays as it was.
    if (behaviour) npc_->JobEngine->AddBehaviour(behaviour);
    return *this;
  }
  // Adds the names in the order given, with no work kind and the default priority 3.
  Behaviours& needs(std::initializer_list<const char*> names) {
    for (auto name : names) add(name, Need);
    return *this;
  }
  // All the names share one work, so a single ban call for that work covers the whole group.
  Behaviours& labours(std::initializer_list<const char*> names, Work work = Work::None) {
    for (auto name : names) add(name, Labour, work);
    return *this;
  }
  // Bans the work only if the NPC may not do it at all.
  Behaviours& ban(Work work) {
    // The answer is handed over whether true or false, so filling the list again also passes on a
    // ban that no longer holds.
    npc_->JobEngine->ChangeBehaviourBan(work, npc_->PropertyMgr->IsJobBan(work));
    return *this;
  }

 private:
  Npc* npc_;
};

}  // namespace

// The first test that matches decides the list, so their order is a ranking: a walking trader who
// is also a Defender gets the trader's list. The special kinds return early, and only ordinary
// people reach the shared needs and then the list for their rank.
void Npc::InitBehaviour() {
  if (get_IsPart()) return;
  // While loading, what the engine already holds is left in place.
  if (!isLoading()) JobEngine->ClearBehaviour(true);
  Behaviours list(this);
  if (inAdventure()) {
    list.add("InZhen", None, Work::None, 1).add("RPGNpcAI", Labour);
    return;
  }
  if (get_IsWalkTrader()) return InitWalkTraderBehaviour();
  if (get_IsPlayerThing() && get_IsRent()) return InitRentBehaviour();
  if (EnemyType == g_emEnemyType::Defender) return InitNpcDefenderBehaviour();
  if (EnemyType == g_emEnemyType::PlayerAttacker) return InitPlayerAttackerBehaviour();
  if (RPGMode) return InitRPGBehaviour();

  // The branches above return before this, so here the engine is marked only for the kinds that
  // are chosen below.
  JobEngine->Inited = true;
  RaceDef* race = get_Race();
  // Tested before race, so a zombie gets the zombie list whatever it was in life.
  if (get_IsZombie()) return InitZombieBehaviour();
  if (get_IsPuppet() || (race && race->RaceType != g_emNpcRaceType::Wisdom)) {
    // Added ahead of the race's list, so for an enemy LeaveMap stands before the Free behaviour
    // that closes most of those lists.
    if (get_IsEnemyThing()) list.add("LeaveMap", Free);
    // Race type Animal is asked before puppet, so a puppet of an animal race behaves as an animal.
    // A race type that none of these tests names gets no list of its own.
    if (race->RaceType == g_emNpcRaceType::Animal)
      InitAnimalBehaviour();
    else if (get_IsPuppet())
      InitPuppetBehaviour();
    else if (race->RaceType == g_emNpcRaceType::Boss)
      InitBossBehaviour();
    else if (race->RaceType == g_emNpcRaceType::Special)
      InitSpecialBehaviour();
    return;
  }
  if (Rank == g_emNpcRank::Joiner) {
    list.add("TakeRest", Need).add("LeaveMap", Free);
    return;
  }
  // These three answers steer the rest of the function; the lists below are built from their
  // combinations.
  bool visitor = get_IsVistor(), disciple = Rank == g_emNpcRank::Disciple, enemy = get_IsEnemyThing();
  if (!visitor) {
    if (disciple) list.add("IamDemon", Need);
    list.needs({"MoveTo", "EatItem"});
  }
  if (!enemy) {
    if (!visitor) list.add("ZhenAction", Need);
    if (!disciple) list.add("Alarmbell", Need);
    // OutFire and CarryToBed leave the default priority of 3 for 2 and 1. Only OutFire belongs to
    // a work, so only it can be banned.
    list.add("OutFire", Need, Work::OutFire, 2).ban(Work::OutFire).add("CarryToBed", Need, Work::None, 1);
  }
  // Enemies and visitors share these needs too, which is why they stand outside the tests.
  list.needs({"EquipItem", "DrinkWater", "EatFood", "TakeRest", "GetFun", "GoFishing"});
  if (enemy) {
    // An enemy disciple gets InZhen here because the return below keeps it from
    // InitDiscipleBehaviour, where the player's own disciples get theirs.
    if (disciple) list.add("InZhen", None, Work::None, 1);
    list.add("LeaveMap", Free);
    return;
  }
  if (!visitor) {
    list.labours({"TryTalk", "WalkHelp"});
    // Left out during a lesson, while the labours around it stay.
    if (!inLesson()) list.add("SimpleAction", Labour);
    list.labours({"Seach", "JGTunShi"});
  }
  // Other ranks end with the shared lists. A visiting disciple, for example, has the shared needs
  // plus the three behaviours of InitDiscipleVistorBehaviour.
  if (Rank == g_emNpcRank::Worker) visitor ? InitVistorWorkerBehaviour() : InitWorkerBehaviour();
  if (disciple) visitor ? InitDiscipleVistorBehaviour() : InitDiscipleBehaviour();
}

// The tests for dao and body are spread through the list instead of being gathered, because the
// place of each entry is its place in the order of trying. No entry here carries a work kind, so
// bans on works do not reach this list.
void Npc::InitDiscipleBehaviour() {
  Behaviours list(this);
  bool dao = get_GongKind() == g_emGongKind::Dao, body = get_GongKind() == g_emGongKind::Body;
  list.add("InZhen", None, Work::None, 1).needs({"MoveToBed", "EatPractice"});
  list.add("RobBody", Magic);
  if (dao) list.add("MasterHelp", Magic).add("ReceiveApprentice", Magic);
  list.add("AbsorbLing", Magic).add("AbsorbGong", Magic);
  if (dao) list.add("TeachHim", Magic);
  list.add("GoMapExplore", Magic);
  // A second MakeItem, told apart from the next one only by what it makes; for Dao disciples pills
  // stand before refining.
  if (dao) list.add("MakeItem", Magic, Work::None, 3, pills);
  list.add("MakeItem", Magic, Work::None, 3, refining).add("RefiningFabao", Magic).add("Melting", Magic);
  list.labours({"MoveThingTo", "GotoAndStay", "FeedHim", "TreatHim", "BuryHim"});
  // Stands before BasePractice, so a Body disciple has both of these ahead of the common practice.
  if (body) list.add("BodyTunaManual", Free).add("BodyTuna", Free);
  list.add("BasePractice", Free).add("CangJingGe", Magic);
}

void Npc::InitDiscipleVistorBehaviour() {
  Behaviours(this).add("MoveToBed", Need).add("FeedHim", Labour).add("BasePractice", Free);
}

// Each work has its run of behaviours, closed by a ban call for that work. Moving an entry to
// another work changes which ban governs it as well as its place in the order.
void Npc::InitWorkerBehaviour() {
  Behaviours list(this);
  // Several MakeItem behaviours live side by side, one for each pair of work and product;
  // make(Work::Cooking, g_emProduceKind::Cooking) adds one at priority 3 that makes only that
  // kind.
  auto make = [&](Work work, g_emProduceKind kind) { list.add("MakeItem", Labour, work, 3, int(kind)); };
  auto bring = [&](Work work, int requests) { list.add("BagBeg", Labour, work, 3, requests); };
  // Practice is a Need under a work that can be banned here; for disciples it is a Free behaviour
  // without a work.
  list.add("BasePractice", Need, Work::Xiulian).ban(Work::Xiulian);
  list.add("CleanFloor", Labour, Work::Clean).ban(Work::Clean);
  list.add("MoveToBed", Labour, Work::Rest).ban(Work::Rest);
  list.add("FeedHim", Labour, Work::Care).ban(Work::Care);
  list.labours({"Slaughter", "Hunting", "Explore"}, Work::Hunting).ban(Work::Hunting);
  list.labours({"MoveThingTo", "SimpleCMDAction", "GotoAndStay"});
  // This Handwork entry stands ahead of the carrying, far from the others. Its ban still comes
  // from the one call for Handwork further down.
  make(Work::Handwork, g_emProduceKind::Sacrifice);
  list.labours({"BuryHim", "MoveNpc"}, Work::Carry);
  // Requests for machines stand before those of no particular type, so they come first in the
  // order.
  bring(Work::Carry, forMachines);
  bring(Work::Carry, anything);
  // Sacrifice is of kind Magic but counts as Carry, so a ban on carrying covers it as well.
  list.labours({"CarryWater", "Carry"}, Work::Carry).add("Sacrifice", Magic, Work::Carry).ban(Work::Carry);
  list.add("TreatHim", Need, Work::Treat);
  make(Work::Treat, g_emProduceKind::DrugProduct);
  bring(Work::Treat, forMaking);
  list.ban(Work::Treat).add("Mine", Labour, Work::Mine).ban(Work::Mine);
  make(Work::Cooking, g_emProduceKind::Cooking);
  bring(Work::Cooking, forMaking);
  bring(Work::Cooking, forMachines);
  list.ban(Work::Cooking).labours({"RemoveFloor", "Dismantle", "MoveBuilding", "Build"}, Work::Build);
  bring(Work::Build, forBuildings);
  list.add("FixBuilding", Labour, Work::Build).ban(Work::Build);
  make(Work::Smithing, g_emProduceKind::Smithing);
  bring(Work::Smithing, forMaking);
  list.ban(Work::Smithing);
  make(Work::Sew, g_emProduceKind::Sew);
  bring(Work::Sew, forMaking);
  list.ban(Work::Sew);
  make(Work::Handwork, g_emProduceKind::StoneWork);
  bring(Work::Handwork, forMaking);
  make(Work::Handwork, g_emProduceKind::Handwork);
  bring(Work::Handwork, forMaking);
  list.ban(Work::Handwork).labours({"Harvest", "Plant"}, Work::Plant).ban(Work::Plant);
  make(Work::Cutoff, g_emProduceKind::CutWood);
  bring(Work::Cutoff, forMaking);
  // Free closes the list, behind every kind of work.
  list.add("Cutoff", Labour, Work::Cutoff).ban(Work::Cutoff).add("Free", Free);
}

void Npc::InitVistorWorkerBehaviour() {
  Behaviours list(this);
  list.add("CleanFloor", Labour, Work::Clean).ban(Work::Clean).add("MoveToBed", Labour, Work::Rest).ban(Work::Rest);
  list.add("FeedHim", Labour, Work::Care).ban(Work::Care).add("CarryWater", Labour, Work::Carry).ban(Work::Carry);
  list.add("Free", Free);
}

// InitBehaviour returns straight after this, so food, water and rest have to be listed here again.
// Dropping one would leave defenders without it.
void Npc::InitNpcDefenderBehaviour() {
  Behaviours list(this);
  bool disciple = Rank == g_emNpcRank::Disciple;
  list.add("InZhen", None, Work::None, 1).add("ZhenAction", Need);
  if (!disciple) list.add("Alarmbell", Need);
  list.add("OutFire", Need, Work::OutFire, 2).ban(Work::OutFire).add("CarryToBed", Need, Work::None, 1);
  list.needs({"DrinkWater", "EatFood", "TakeRest", "SimpleAction", "GetFun"});
  list.add("TreatHim", Need, Work::Treat).add(disciple ? "BasePractice" : "WorkerPerform", Free);
}

// No ban calls here: FeedHim carries the work Care, yet the NPC's own job bans are not passed on.
void Npc::InitPlayerAttackerBehaviour() {
  Behaviours list(this);
  list.add("InZhen", None, Work::None, 1).needs({"MoveTo", "RobItem", "EatItem"}).add("FeedHim", Labour, Work::Care);
  list.labours({"SimpleAction", "Seach", "TryTalk", "MoveThingTo", "Slaughter", "GotoAndStay"});
  list.add("FightWait", Free).add("GoFishing", Need).add("AbsorbLing", Magic);
}

// MoveTo and EatItem are labours here, where the common list has them as needs.
void Npc::InitRPGBehaviour() {
  Behaviours list(this);
  list.labours({"MoveTo", "EatItem"}).add("Mine", Labour, Work::Mine).labours({"Harvest", "Plant"}, Work::Plant);
  list.add("MakeItem", Labour, Work::Cutoff, 3, int(g_emProduceKind::CutWood));
}

void Npc::InitWalkTraderBehaviour() { Behaviours(this).add("TryTalk", Labour).add("LeaveMap", Free); }
void Npc::InitRentBehaviour() {
  Behaviours(this).needs({"DrinkWater", "EatFood", "TakeRest"}).add("BasePractice", Free).add("LeaveMap", Free);
}
void Npc::InitZombieBehaviour() { Behaviours(this).add("Free", Free); }
// An enemy boss already has LeaveMap from InitBehaviour in front of this.
void Npc::InitBossBehaviour() { Behaviours(this).add("Free", Free); }

void Npc::InitAnimalBehaviour() {
  Behaviours(this)
      .needs({"StudyThing", "EatItem", "AnimalEatFood", "AnimalTakeRest", "AnimalFollow"})
      .add(get_IsPlayerThing() ? "BAnimalFree" : "Free", Free);
}

void Npc::InitPuppetBehaviour() {
  Behaviours list(this);
  list.add("MoveNpc", Labour, Work::Carry);
  // Outside this game mode a puppet only carries and cleans. The extra entries go in the middle,
  // so building and harvesting stand before BagBeg and Carry.
  if (World::Instance->GameMode == g_emGameMode::Build)
    list.add("ZhenAction", Need)
        .add("SimpleAction", Labour)
        .add("Harvest", Labour, Work::Plant)
        .labours({"RemoveFloor", "MoveBuilding"}, Work::Build);
  list.add("BagBeg", Labour, Work::Carry, 3, anything).add("Carry", Labour, Work::Carry);
  list.add("CleanFloor", Labour, Work::Clean).add("Free", Free);
}

// The race's Flag picks the list, and a Flag that matches none of the three adds nothing.
void Npc::InitSpecialBehaviour() {
  Behaviours list(this);
  const Str& kind = get_Race()->Flag;
  if (kind == "Zhuyao") list.add("NY_Zhuyao", Need).add("LeaveMap", Free);
  if (kind == "Jingguai") list.add("NY_Jingguai", Need);
  if (kind == "Zhulong") list.add("JustIdle", Need);
}

}  // namespace Tolvaran
