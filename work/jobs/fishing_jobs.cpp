#include "work/jobs/fishing_jobs.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/game_define.h"
#include "defs/terrain_def.h"
#include "fight/enums/fight_camp.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/enums/npc_health_state.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "story/messages/message_ids.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_random_machine.h"
#include "things/player_news.h"
#include "things/space_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "work/behaviours/find.h"
#include "work/job_npc_engine.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;

// --- The order ---

SpaceThing* CommandGoFishing::place() const {
  return fishkey > 0 ? as<SpaceThing>(World::Instance->map->Things->GetThingAtGrid(fishkey, g_emThingType::CMD))
                     : nullptr;
}

// The nearest shore two cells from the water, from where the angler is now.
void CommandGoFishing::OnInit(const List<Value>& objs) {
  if (objs.empty()) return;
  fishkey = objs[0];
  type = 0;
  Thing* angler = get_OwnerThing();
  auto reachable = [angler](int key) {
    auto npc = as<Npc>(angler);
    return npc && npc->get_map()->CheckPath(npc, key, Mode_::OnPos, false, true, true) > 0;
  };
  walkkey = GridMgr::Inst->GetNearKeyForXY(angler->Key, fishkey, 2, reachable, type);
}

bool CommandGoFishing::CheckRemoveAble() {
  auto npc = as<Npc>(get_OwnerThing());
  return npc && npc->get_IsDeath();
}
bool CommandGoFishing::CouldBeFind(Npc* npc) {
  auto angler = as<Npc>(get_OwnerThing());
  return angler && !angler->IsCorpse && !angler->get_IsDeath() && walkkey > 0 &&
         npc->get_map()->CheckPath(npc, walkkey, Mode_::OnPos, false, true, true) > 0;
}
void CommandGoFishing::OnFinished(bool did) {
  Command::OnFinished(did);
  auto angler = as<Npc>(get_OwnerThing());
  if (!angler) return;
  if (auto spot = place()) spot->Lock->UnLock(angler, 1);
  angler->FishOn = angler->PickUpFish = false;
}

Ref<JobBase> BehaviourGoFishing::Check(Npc* npc, int, bool) {
  return npc->HealthState == g_emNpcHealthState::Normal ? jobForOwn(npc, {{"GoFishing", "JobGoFishing"}}) : nullptr;
}

JobBase::Toils JobGoFishing::GetToilList() {
  auto order = static_cast<CommandGoFishing*>(CMD.get());
  SpaceThing* spot = order->place();
  if (!spot) spot = ThingMgr::Instance->AddCMDThing(order->fishkey);
  if (spot && !spot->Lock->get_IsLocked()) spot->Lock->Lock(Worker, 1);
  // North and south of the water it stands a little nearer.
  Vec3 shore = World::Instance->Key2Position(order->walkkey);
  if (order->type >= 2) shore.y += order->type == 2 ? -0.6f : 0.6f;
  return {new ToilGoto(shore, Mode_::OnPos, {}, true), new ToilGoFishing(order->fishkey)};
}
void JobGoFishing::OnLeaveJob(KStateQUnit*) {
  if (CMD) CMD->FinishCommand(true);
}

// --- Fishing ---

static constexpr float PatienceOfFish = 3;  // seconds from the bite until it gets away

static float lengthOf(const char* ani) {
  auto movement = NpcMgr::Instance ? NpcMgr::Instance->AniData->GetAnimationData(ani) : nullptr;
  return movement ? movement->length : 1;
}

// A rod with a spirit strikes by itself.
bool ToilGoFishing::get_auto_pickup() const {
  ItemThing* rod = npc->Equip ? npc->Equip->GetFishRot() : nullptr;
  return rod && TongLingMgr::isSpirit(rod);
}
int ToilGoFishing::behind() const {
  Vec3 there = npc->Pos - npc->get_Forword() * 2;
  return World::Instance->Position2GridKey(there);
}
void ToilGoFishing::show(const char* effect) {
  if (fishingeff) fishingeff->Kill();
  fishingeff = effect ? Stage::Get().ShowEffect(effect, World::Instance->Key2Position(_facekey), 0) : nullptr;
}

void ToilGoFishing::OnEnterToil(KStateQUnit*) {
  if (_facekey > 0) npc->Face2Pos(_facekey);
}

void ToilGoFishing::OnStepToil(float dt, KStateQUnit* unit) {
  _keeptime += dt;
  auto enter = [&](Phase phase) {
    state = phase;
    _keeptime = unit->keeptime = 0;
  };
  if (state == Begins) {
    npc->PlayAnimation("diaoyupaogan");
    enter(Casting);
  } else if (state == Casting && unit->keeptime > lengthOf("diaoyupaogan")) {
    npc->PlayAnimation("diaoyu2");
    endeff = false;
    enter(Settling);
  } else if (state == Settling && _keeptime >= 1) {
    show("Effect/System/fishing");
    enter(Waiting);
    fishtime = float(World::RandomRange(3, 9));
    NpcMgr::Instance->TriggerNpcStory("Fishing", npc);
  } else if (state == Waiting && _keeptime > fishtime) {
    wait(unit);
  } else if (state == ReelingIn) {
    float length = lengthOf("diaoyushougan");
    if (!endeff && unit->keeptime >= length / 2) {
      DropItem();
      endeff = true;
    }
    if (unit->keeptime >= length) enter(Begins);
  }
}

// A fish has bitten: until somebody strikes, or it gets away.
void ToilGoFishing::wait(KStateQUnit* unit) {
  if (!npc->PickUpFish && !npc->FishOn) {
    npc->FishOn = true;
    show("Effect/System/fx_diaoyu01");
    PlayerNews::message(MessageId::FishOnTheHook, npc);
  }
  bool strikes = npc->PickUpFish || get_auto_pickup();
  if (!strikes && _keeptime <= fishtime + PatienceOfFish) return;
  npc->FishOn = npc->PickUpFish = false;
  PlayerNews::endMessage(MessageId::FishOnTheHook, npc);
  _keeptime = 0;
  if (strikes) {
    show(nullptr);
    unit->keeptime = 0;
    HarvesFish();
    PickUp();
  } else {
    show("Effect/System/fishing");
    state = Casting;  // the line is still out
  }
}

void ToilGoFishing::PickUp() {
  state = ReelingIn;
  npc->PlayAnimation("diaoyushougan");
}

void ToilGoFishing::OnLeaveToil(KStateQUnit*) {
  state = Begins;
  npc->FishOn = npc->PickUpFish = false;
  show(nullptr);
  PlayerNews::endMessage(MessageId::FishOnTheHook, npc);
}
Str ToilGoFishing::GetDesc() { return TFMgr::Get("垂钓中"); }

// --- The catch ---

void ToilGoFishing::HarvesFish() {
  static constexpr g_emItemLable fishitems[] = {g_emItemLable::Wood,  g_emItemLable::Bone,    g_emItemLable::LingStone,
                                                g_emItemLable::Rock,  g_emItemLable::Leather, g_emItemLable::Metal,
                                                g_emItemLable::Cloth, g_emItemLable::Garbage};
  _GetFishingItem = nullptr;
  int luck = World::RandomRange(0, 100);
  if (luck >= 8) return SetFish();
  if (luck >= 5) return SetNpc();
  auto lable = fishitems[World::RandomRange(0, 8)];
  ItemThing* item = nullptr;
  if (lable == g_emItemLable::LingStone) {
    item = ThingMgr::Instance->AddItemThing(0, "Item_LingStone");
    AchievementMgr::unlock(AchievementId::LuckyCatch);
  } else {
    item = ItemRandomMachine::RandomItem(lable, 0, 4);
  }
  if (!item) return;
  item->SetCamp(g_emFightCamp::Player);
  _GetFishingItem = item;
}

void ToilGoFishing::SetFish() {
  TerrainDef* water = npc->get_map()->Terrain->GetTerrain(_facekey);
  if (!water || behind() <= 0) return;
  ItemThing* rod = npc->Equip ? npc->Equip->GetFishRot() : nullptr;
  auto fish = ThingMgr::Instance->RandomFishThing(0, "OurPlace", water->Name, rod ? float(rod->get_Rate()) : 0,
                                                  rod ? rod->get_ElementKind() : g_emElementKind::None, npc->Key);
  if (!fish) return;
  fish->SetCamp(g_emFightCamp::Player);
  _GetFishingItem = fish;
  SetFishTitle(fish);
  Str weight = fish->GetFishScaleStr();
  if (fish->FishScale >= GameDefine::BigFishScale) {
    npc->AddMood(fish->FishScale >= GameDefine::BestBigScale ? "Mood_BigBigFish" : "Mood_BigFish");
    npc->AddMemery(formatText(TFMgr::Get("运气不错，钓到了一条{0:f1}斤的{1}"), weight, fish->GetName()));
  }
  if (fish->get_IsPreciousFish())
    npc->AddMemery(formatText(TFMgr::Get("运气不错，钓到了一条极为珍稀的{0}"), fish->GetName()));
}

void ToilGoFishing::SetFishTitle(ItemThing* fish) {
  auto award = [this](const Str& title) {
    if (title.empty()) return;
    for (auto& had : npc->Titles)
      if (had->title == title) return;
    npc->AddTitle(title);
  };
  npc->PropertyMgr->ModifierProperty("FishTimes", 1);
  award(GameDefine::FishCountTitle(npc->GetProperty("FishTimes")));
  float weight = fish->FishScale * fish->get_GetFishBaseWeight();
  if (float more = weight - npc->GetProperty("HeaviestFish"); more > 0)
    npc->PropertyMgr->ModifierProperty("HeaviestFish", more);
  award(GameDefine::FishScaleTitle(weight));
}

// Something alive, and not pleased.
void ToilGoFishing::SetNpc() {
  static const char* const races[] = {"Frog", "Snake", "Turtle"};
  Str race = races[World::RandomRange(0, 3)];
  auto creature = NpcRandomMechine::RandomNpc(race);
  if (!creature) return;
  creature->SetCamp(g_emFightCamp::Enemy);
  creature->AddMood("Mood_BeFished");
  creature->AddDamage(GameDefine::BODYPART_FACE, "BeFished", 1, false);
  npc->AddMemery(formatText(TFMgr::Get("钓到了野生的{0}"), creature->GetName()));
  AchievementMgr::unlock(AchievementId::ThatIsNoFish);
  _GetFishingItem = creature;
}

void ToilGoFishing::DropItem() {
  auto map = npc->get_map();
  if (auto creature = as<Npc>(_GetFishingItem.get())) {
    NpcMgr::Instance->AddNpc(creature, map->GetRandomGrid(_facekey, 3), map, creature->Camp);
  } else if (auto item = as<ItemThing>(_GetFishingItem.get())) {
    auto landed = map->DropItem(item, behind(), true, true, false, true, 0, false, true, {npc->Key});
    if (landed && landed->FishScale >= GameDefine::BigFishScale) landed->SetActable(false);
  }
  _GetFishingItem = nullptr;
}

}  // namespace Tolvaran

#include "work/jobs/fishing_jobs.inc"
