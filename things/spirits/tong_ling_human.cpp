// How a spirit takes human shape, and becomes a thing again when that human dies.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_time.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/stage/script_stage.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_needs.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/backstory_ids.h"
#include "npc/population/body_def.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "practice/enums/body_part_kind.h"
#include "story/enums/achievement_count_kind.h"
#include "things/buildings/building_helper_base.h"
#include "things/buildings/building_thing.h"
#include "things/collier_data.h"
#include "things/enums/item_lable.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_jg_revival.h"
#include "work/jobs/new_job.h"
#include "work/lock_tool.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

// A negative keeptime is a mark, not a time: the change still waits for its name. Otherwise
// keeptime counts the seconds of the change up to ChangeTime.
static constexpr float ChangeTime = 2, AwaitsName = -1;
using Lable = g_emItemLable;

static bool isNameless(const Ref<TongLingToHuman>& change) { return change->keeptime < 0; }

// The game stands still until the answer. What was saved meanwhile is asked for anew: the change is paid for.
static void askForName(TongLingToHuman* change) {
  auto& game = *MainManager::Instance;
  if (game.syspause > 0) return;  // for another question: this one comes with the next step
  // The pause lasts until SetName accepts an answer and calls Play.
  game.Pause(true);
  auto& spirits = *TongLingMgr::Instance;
  // Both callers have made sure that the thing and its spirit data exist, and the answer in
  // SetName uses the thing without a test.
  spirits.SetName(ThingMgr::Instance->FindThingByID(change->thingid), spirits.GetTongLingData(change->thingid));
}

// --- The player's wish ---

static void rejuvenate(Npc* npc) {
  npc->PropertyMgr->Age = 14;
  if (npc->get_RelationData()) npc->get_RelationData()->endLoveOfTheYoung();
  NpcBodyData& body = *npc->PropertyMgr->BodyData;
  // Walks over a copy, so that RevivePart may change RemovedParts meanwhile. A part comes back
  // only if its parent has integrity left, and meridians stay lost.
  for (auto& part : body.RemovedParts.copy())
    if (part->Parent->Integrity > 0 && part->def->Kind != g_emBodyPartKind::Meridian) body.RevivePart(part);
  EventMgr::Instance->EventTrigger(g_emEvent::NpcHealthChanged, npc);
}

void TongLingMgr::ZaoHuaSuTi(int thingid) {
  Thing* thing = ThingMgr::Instance->FindThingByID(thingid);
  if (!thing) return;
  auto npc = as<Npc>(thing);
  auto& school = *SchoolMgr::Instance;
  // The limit counts for things alone, since making an Npc young again adds nobody to the school.
  if (!npc && school.GetNpcCount() >= GameDefine::GetSchoolMaxNpc(school.Level))
    return Stage::Get().ShowMessage(TFMgr::Get("门派人数已达上限，无法增加弟子！"));
  // A thing that is locked, invalid or not on the ground is left as it is, and so is an Npc.
  if (thing->Lock->get_IsLocked() || !thing->IsValid || !thing->AtG) return;
  if (npc) return rejuvenate(npc);
  TongLingData* data = GetTongLingData(thingid);
  if (!data) return;
  auto change = make<TongLingToHuman>();
  change->thingid = thingid;
  change->keeptime = AwaitsName;
  // Entered before the question is asked, so that a save made meanwhile holds the waiting change
  // and stepToHuman can ask again after loading.
  tonglingtohumandic[thingid] = change;
  askForName(change);
}

void TongLingMgr::SetName(Thing* thing, TongLingData* data) {
  // The answer may come much later, so the references keep the thing and its data alive until
  // then.
  Ref<Thing> named = thing;
  Ref<TongLingData> kept = data;
  Stage::Get().AskName([=, this](Str family, Str given, g_emNpcSex sex) {
    if (GameUlt::WordCheck(family + given)) {
      // A refused name opens the question again; the game stays paused, because Play isn't reached
      // on this path.
      SetName(named, kept);
      return ScriptStage::Instance->ShowMessage(TFMgr::Get("文中含有敏感词汇，请斟酌后重书。"),
                                                {});  // above the question
    }
    named->Lock->Lock(named, 1);  // not before: a save that is made meanwhile would keep the lock
    // Replaces the waiting record under the same id and relies on the defaults of a new one:
    // keeptime must not be negative, or the name would be asked for again, and showtype must be 0
    // to lead to CreatTongLingNpc.
    auto change = make<TongLingToHuman>();
    // f takes the given name and l the family name; stepToHuman hands them on in that order as
    // fname and lname.
    change->f = given;
    change->l = family;
    change->sex = sex;
    change->thingid = named->ID;
    tonglingtohumandic[named->ID] = change;
    MainManager::Instance->Play(0, true);
  });
}

// --- Shrinking away and growing back ---

void TongLingMgr::stepToHuman(float dt) {
  // Finished changes are collected first and carried out after the loop, because removing entries
  // during the walk would disturb it.
  List<Ref<TongLingToHuman>> finished;
  Ref<TongLingToHuman> nameless;
  for (auto& [id, change] : tonglingtohumandic) {
    Thing* thing = ThingMgr::Instance->FindThingByID(id);
    // If the thing or its data is gone, the missing name doesn't hold the change back. It runs out
    // like the others, and CreatTongLingNpc then returns null for it.
    if (isNameless(change) && thing && GetTongLingData(id)) {
      // One question fits in a step. If several changes wait, the last one found is asked about
      // and the others get their turn in later steps.
      nameless = change;
      continue;
    }
    change->keeptime += dt;
    // A thing that is picked up, hidden, invalid or gone ends its change at once, with the same
    // outcome as after the full time.
    if (!thing || !thing->AtG || !thing->IsValid || thing->get_IsHide() || change->keeptime > ChangeTime) {
      finished.Add(change);
      continue;
    }
    float done = change->keeptime / ChangeTime;
    // Half a second into the two, done is 0.25: a thing growing back is shown at 0.25, one on its
    // way to human shape at 0.75.
    if (thing->picture()) thing->picture()->ShowChange(change->showtype == 1 ? done : 1 - done);
    change->showline += dt;
    if (change->showline > 0.3f) {
      change->showline = 0;
      int near = thing->get_map()->GetRandomGrid(thing->Key, 5);
      Vec3 from = GridMgr::Inst->Grid2Pos(near), to = thing->get_ViewPos();
      // Lights fly in from a nearby cell while the thing shrinks, and out from it while it grows
      // back.
      if (change->showtype == 1) std::swap(from, to);
      Stage::Get().Fly(from, to, 0.5f, {1, 0, 0, 1});
    }
  }
  for (auto& change : finished) {
    tonglingtohumandic.Remove(change->thingid);
    if (change->showtype == 0) {
      CreatTongLingNpc(change->thingid, change->sex, change->f, change->l);
    } else if (Thing* thing = ThingMgr::Instance->FindThingByID(change->thingid)) {
      // The last step in the loop may have stopped short of 1, so the full size is set here.
      if (thing->picture()) thing->picture()->ShowChange(1);
      // Gives back the lock that ThongToHumanDeath put on the thing for the time of its growth.
      thing->Lock->UnLockAllByOwner(thing);
    }
  }
  // Asked after the walk, since the answer writes to tonglingtohumandic.
  if (nameless) askForName(nameless);
}

// --- The new human ---

namespace {
// The kind of thing that became human decides the human's story and gift.
struct Origin {
  int story;
  // An empty flag and a null modifier mean that there is none; CreatTongLingNpc tests both before
  // it applies them.
  g_emNpcSpecailFlag flag = {};
  const char* modifier = nullptr;
  bool talisman = false;
};

// The first match wins, so what an item has become counts before its label: a weapon that is also
// a FaBao gets the story of a treasure, not of equipment.
Origin originOf(Thing* thing) {
  using Flag = g_emNpcSpecailFlag;
  if (thing->ThingType == g_emThingType::Building) return {BackstoryId::WasBuilding, Flag::EatBlock};
  if (thing->ThingType == g_emThingType::Plant) return {BackstoryId::WasPlant, {}, "PlantToHuman"};
  // Whatever is neither building nor plant has to be an item here, because the result is used
  // without a test.
  auto item = as<ItemThing>(thing);
  if (item->FSItemState >= 1) return {BackstoryId::WasFengshuiItem, Flag::UpgradeFengShuiModifier};
  if (item->get_IsFaBao()) return {BackstoryId::WasTreasure, {}, "FabaoToHuman"};
  if (!item->m_spell.empty()) return {BackstoryId::WasTalisman, {}, nullptr, true};
  Lable lable = item->def->Item->Lable;
  // Depends on the order of g_emItemLable: whatever stands from Wood to Bone counts as material,
  // so a label put in between joins them.
  if (lable >= Lable::Wood && lable <= Lable::Bone) return {BackstoryId::WasMaterial, Flag::EatMaterial};
  switch (lable) {
    case Lable::MetalBlock:
    case Lable::LeftoverMaterial: return {BackstoryId::WasMaterial, Flag::EatMaterial};
    case Lable::Weapon:
    case Lable::Clothes:
    case Lable::Trousers:
    case Lable::Tool: return {BackstoryId::WasEquipment, Flag::UpgradeEquipModifier};
    case Lable::Food: return {BackstoryId::WasFood, {}, "FoodToHuman"};
    case Lable::Drug:
    case Lable::Dan: return {BackstoryId::WasElixir, {}, "DanToHuman"};
    case Lable::Spell: return {BackstoryId::WasTalisman, {}, nullptr, true};
    case Lable::LingStone: return {BackstoryId::WasLingStone, {}, "LingStoneToHuman"};
    case Lable::SoulCrystal: return {BackstoryId::WasSoulCrystal, Flag::UpgradeCuiLian};
    default: return {BackstoryId::WasSomethingElse};
  }
}

}  // namespace

int TongLingMgr::awakeningStory(TongLingData* data) const {
  if (data->tonglingtype == TongLingType::NpcLingPower) return BackstoryId::WokenByCultivator;
  if (data->tonglingtype == TongLingType::Active) return BackstoryId::WokeByItself;
  // The weather stories need consecutive ids in the order of tonglingweather: index 2 gives
  // WokenByWeather + 2. A text that isn't in the list counts as the first.
  return BackstoryId::WokenByWeather + std::max(tonglingweather.IndexOf(data->sParam), 0);
}

static void beginLife(Npc* npc) {
  // In the editor's mode the human is a locked friend, without the revival job and the lowered
  // needs.
  if (GameWatch::Instance()->Mode == g_emGameMode::EditorRPG) {
    npc->SetCamp(g_emFightCamp::Friend, false);
    npc->LockSelf = true;
    return;
  }
  npc->SetCamp(g_emFightCamp::Player, false);  // this ends any job
  npc->JobEngine->BeginJob(newJob<JobJGRevival>(10));
  for (auto need : {g_emNeedType::Food, g_emNeedType::Water}) npc->Needs->AddNeedValue(need, -80);
}

// What the human goes back to in death
static Ref<ThingToHumanData> memoryOf(Thing* thing, const TongLingData& spirit) {
  auto memory = make<ThingToHumanData>();
  memory->thingid = thing->ID;
  memory->rate = thing->get_Rate();
  memory->item = thing->GetName();
  // AfterLifeTime is counted in seconds by Step, and the memory keeps it in days.
  memory->time = spirit.AfterLifeTime / DaySeconds;
  if (spirit.tonglingtype == TongLingType::Active) memory->tname = spirit.sParam;
  return memory;
}

Npc* TongLingMgr::CreatTongLingNpc(int tid, g_emNpcSex sex, const Str& fname, const Str& lname, int seed) {
  // References, because seedInstead may remove the plant from the game while this method still
  // works with it.
  Ref<TongLingData> data = GetTongLingData(tid);
  Ref<Thing> thing = ThingMgr::Instance->FindThingByID(tid);
  if (!data || !thing) return nullptr;
  // The type must be settled first: giveReason chooses the text by it, and awakeningStory then
  // chooses the story by both.
  if (data->tonglingtype == TongLingType::None) data->tonglingtype = TongLingType(World::RandomRange(1, 3));
  giveReason(data);
  // Taken from the thing as it is now; further down a plant may be exchanged for its seed, which
  // would give another origin.
  Origin origin = originOf(thing);

  auto birth = make<ReincarnateData>();
  birth->BackStory1 = awakeningStory(data);
  birth->BackStory2 = origin.story;
  birth->BackStory3 = BackstoryId::MadeHuman;
  birth->Sex = sex;
  birth->FristName = fname;
  birth->LastName = lname;
  birth->Race = "Human_JGZT";
  birth->Age = 14;
  if (seed != 0) birth->_seed = seed;

  float sum = 0;
  // Balanced means that all five powers are equal and not zero.
  bool balanced = data->Property[0] != 0;
  for (float power : data->Property) {
    sum += power;
    balanced = balanced && power == data->Property[0];
  }
  // Avoids dividing by zero. All shares are then 0, so all five elements are marked as lost and
  // the base properties gain nothing.
  if (sum == 0) sum = 10;
  auto purest = g_emElementKind::None;
  for (int i = 0; i < 5; ++i) {
    // Powers of 16, 3, 1, 0, 0 give shares of 0.8, 0.15, 0.05, 0 and 0: the first element gets its
    // Add feature, the second none, and the other three are lost.
    float share = data->Property[i] / sum;
    if (share < 0.1f) birth->Features.Add(formatText("Inborn_{0}_lost", nameOf(g_emElementKind(i + 1))));
    if (share > 0.75f) birth->Features.Add(formatText("Inborn_{0}_Add", nameOf(g_emElementKind(i + 1))));
    // Reached when a single element holds all the power. The kinds start at 1 and the array at 0,
    // as in SetItemLife.
    if (share == 1) purest = g_emElementKind(i + 1);
  }
  PlayerNews::check(g_emAchievementCountKind::JGZaoHuaSuTi, 0, balanced ? "1" : "0");

  Npc* npc = NpcRandomMechine::RandomNpc("Human_JGZT", sex, seed, {}, lname, fname, true, 0, birth);
  npc->SetName(nullptr);
  // The human appears on the cell of the thing, so this has to come before the thing is picked up.
  NpcMgr::Instance->AddNpc(npc, thing->Key, thing->get_map());
  beginLife(npc);
  npc->Reaincarnate = 0;
  npc->IsPrefabNpc = false;
  npc->AddMood("Jingguai_HappyHuman");
  npc->MemeriesList.AddRange(data->MemeriesList);

  using Base = g_emNpcBasePropertyType;
  constexpr Base bases[] = {Base::Perception, Base::Physique, Base::Charisma, Base::Intelligence, Base::Luck};
  // The five additions share out twice the thing's rate: at rate 4, a share of 0.25 adds 2. The
  // order of bases decides which element feeds which property.
  for (int i = 0; i < 5; ++i)
    npc->PropertyMgr->BaseData->AddAddion(bases[i], data->Property[i] / sum * 2 * thing->get_Rate());
  if (origin.flag != g_emNpcSpecailFlag{}) npc->AddSpecialFlag(origin.flag);
  if (origin.modifier) npc->AddModifier(origin.modifier);
  if (origin.talisman) npc->SetAddActiveFuCount(1);

  // With 2, Step passes the data over and IsJingGuai is false, so the spirit no longer talks or
  // moves, though its data stays.
  data->CameToLife = 2;
  if (auto building = as<BuildingThing>(thing)) building->WaitMove(nullptr, true);
  // From here on thing may be the seed, so the memory below holds the id of what the human will
  // turn back into.
  if (auto plant = as<PlantThing>(thing)) thing = seedInstead(plant, npc->Key);
  thing->PickUp();
  npc->ThingToHuman = memoryOf(thing, *data);
  npc->ThingToHuman->ppmax = purest;
  return npc;
}

// A spirit plant leaves a seed, if it has any.
Thing* TongLingMgr::seedInstead(PlantThing* plant, int key) {
  // A plant that isn't a bLingPlant, or has no seed, is returned itself; ThongToHumanDeath
  // compares the result with the plant to tell the two cases apart.
  Str seedName = plant->bLingPlant ? plant->def->Plant->PlantSeed : Str();
  if (seedName.empty()) return plant;
  ItemThing* seed = ThingMgr::Instance->AddItemThing(0, seedName);
  seed->set_Rate(seed->get_Rate() + 1);
  // GetThing refuses things with this mark, so the seed can't be woken in its turn.
  seed->JGBack = 1;
  plant->get_map()->DropItem(seed, key);
  // Comes last, since the map is still reached through the plant. Callers go on with the returned
  // thing.
  ThingMgr::Instance->RemoveThing(plant);
  return seed;
}

// --- Death ---

int TongLingMgr::GetPutDownKeyForRuin(int key, BuildingThing* building) {
  int found = 0;
  // Returning false ends the search at the first cell that can be cleared. The cell in the middle
  // is left out because putBuildingBack tests it itself, and a result of 0 means that no place was
  // found.
  GridMgr::Inst->DoAroundKey(key, 10, [&](int, int cell) {
    if (cell != key && building->get_map()->ClearBuildingArea(building->def->Name, cell, building->Dir,
                                                              {.check = true, .harvest = true}))
      found = cell;
    return found == 0;
  });
  return found;
}

Thing* TongLingMgr::putBuildingBack(BuildingThing* building, int at) {
  Map& map = *building->get_map();
  int key = GetPutDownKeyForRuin(at, building);
  if (key == 0) {  // no place: it comes in a box
    ItemThing* box = ThingMgr::Instance->AddItemThing(0, "Item_BuildingBox");
    box->SetName(building->GetName() + TFMgr::Instance->get_SpaceConnectStr() + TFMgr::Get("打包"));
    // The box remembers the building by its id, so the building itself must go on existing while
    // it is packed.
    box->PackBuilding = building->ID;
    building->Lock->UnLockAllByOwner(building);
    map.DropItem(box, at);
    return box;
  }
  // An awakened building that had become human stands again where the human died, unless something stays there that
  // can't be cleared away.
  if (map.ClearBuildingArea(building->def->Name, at, building->Dir, {.check = true, .harvest = true})) key = at;
  // The calls with check only ask whether the cell can be cleared; this one clears it, and has to
  // do so before the building moves there.
  map.ClearBuildingArea(building->def->Name, key, building->Dir, {.harvest = true});
  moveThere(building, key);
  return building;
}

void TongLingMgr::ThongToHumanDeath(Npc* npc) {
  auto link = npc->ThingToHuman;
  // An Npc that never was a thing has no link, and its death goes on without anything from here.
  Ref<Thing> thing = link ? ThingMgr::Instance->FindThingByID(link->thingid) : nullptr;
  if (!thing) return;
  KLog::Dbg("StartDeath");
  // The rate is the one kept when the human was made, up to 15: a rate of 18 comes back as 15.
  thing->set_Rate(std::min(15, link->rate));
  if (auto item = as<ItemThing>(thing)) {
    npc->get_map()->DropItem(item, npc->Key);
  } else if (auto building = as<BuildingThing>(thing)) {
    // The result may be the box instead of the building; the mark, the lock and the growth below
    // then belong to the box.
    thing = putBuildingBack(building, npc->Key);
  } else if (auto plant = as<PlantThing>(thing)) {
    thing = seedInstead(plant, npc->Key);
    // Set once more, because a new seed comes with a rate of its own.
    thing->set_Rate(std::min(15, link->rate));
    // A seed has already been dropped on the cell, so a place must be cleared only for the plant
    // itself.
    if (thing == plant && npc->get_map()->ClearPlantArea(plant->def->Name, npc->Key, true)) plant->SetPostion(npc->Key);
  }
  // Marks it as a thing that has been a spirit, so that GetThing doesn't let it wake again.
  thing->JGBack = 1;
  // Nobody can take all of it while it grows; stepToHuman releases the lock at the end.
  thing->Lock->Lock(thing, 1);
  auto change = make<TongLingToHuman>();
  change->thingid = thing->ID;
  change->showtype = 1;
  tonglingtohumandic[thing->ID] = change;
  // Starts from nothing, so that the full picture doesn't flash up before the first step.
  if (thing->picture()) thing->picture()->ShowChange(0);
  KLog::Dbg("EndDeath");
  if (npc->Equip) npc->Equip->UnEquipAll(true);
  npc->CorpseTime = 0.01f;
}

}  // namespace Tolvaran
