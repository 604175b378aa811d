// Things on a small map: placed, stepped, stacked, split, kept in bags, built, grown, saved.
#include "core/json/json.h"
#include "defs/enums/building_state.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "map/things_data.h"
#include "save/records/sl_things.h"
#include "tests/support/small_map.h"
#include "tests/things/thing_settings.h"
#include "things/buildings/building_thing.h"
#include "things/collier_data.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/steps/thing_steps.h"
#include "things/things_bag.h"
#include "work/lock_tool.h"

using namespace Tolvaran;

namespace {

// Every test starts from the same four definitions and a fresh world. Plank is the material of
// Cabin and also what Herb yields, so its numbers come up in the building and plant tests as well.
struct Things : ThingSettings {
  Things() {
    putThings(R"(
      <ThingDef Name="Plank" Type="Item"><ThingName>木板</ThingName><MaxStack>50</MaxStack>
        <Item Kind="Material" Lable="WoodBlock"><BeMaterial><MaxHitPointsPerNum>4</MaxHitPointsPerNum></BeMaterial></Item>
      </ThingDef>
      <ThingDef Name="Cabin" Type="Building"><ThingName>小屋</ThingName><MaxHitPoints>100</MaxHitPoints>
        <Building>
          <BeMade><WorkToMake>10</WorkToMake><CostStuffCount>5</CostStuffCount><StuffCategories><Stuff name="WoodBlock"/></StuffCategories></BeMade>
        </Building>
      </ThingDef>
      <ThingDef Name="Fence" Type="Building"><ThingName>篱笆</ThingName><Building><IsWall>1</IsWall></Building></ThingDef>
      <ThingDef Name="Herb" Type="Plant"><ThingName>药草</ThingName><MaxHitPoints>20</MaxHitPoints><GrowAble>1</GrowAble>
        <Plant Kind="LowPlant"><GrowDays>2</GrowDays><HarvestDays>1</HarvestDays><TempMin>-100</TempMin><TempMax>100</TempMax></Plant>
        <Harvest><HarvestItems><li><ThingDef>Plank</ThingDef><Count>4</Count></li></HarvestItems></Harvest>
      </ThingDef>)");
    // The flag is up just while the world is made. The definitions above have to be put in place
    // before that, since the tests then ask for them by name.
    GameWatch::Instance()->ReloadSettings = true;
    world.emplace(24);
    GameWatch::Instance()->ReloadSettings = false;
  }
  ThingMgr& mgr() { return *world->things; }
  // Advances the world before its things, 0.2 at a time. The sum is a float and drifts over long
  // runs, so run(600) makes roughly 3000 steps; checks after it should ask for ranges or for
  // values that have reached their end.
  void run(float seconds) {
    for (float t = 0; t < seconds; t += 0.2f) {
      world->world->Step(0.2f);
      mgr().Step(0.2f);
    }
  }

  // Optional, because a plain member would be constructed before the constructor's body has put
  // the definitions in place.
  std::optional<SmallMap> world;
};

}  // namespace

TEST_F(Things, StandOnTheirCellUntilTheyAreRemoved) {
  int cell = world->at(5, 5);
  Ref<ItemThing> plank = mgr().AddItemThing(cell, "Plank", nullptr, 20);
  EXPECT_TRUE(plank->AtG);
  EXPECT_EQ(world->map->Things->GetItemAtGrid(cell), plank);
  EXPECT_EQ(mgr().FindThingByID(plank->ID), plank);
  plank->PickUp();
  EXPECT_FALSE(world->map->Things->GetItemAtGrid(cell));
  plank->SetPostion(world->at(6, 5));
  // A span of 1 is over well within the 2 that follow. The thing must then be gone everywhere:
  // invalid itself, unknown by its ID, and off the cell it was moved to.
  plank->SetAutoDestroy(1);
  run(2);
  EXPECT_FALSE(plank->IsValid);
  EXPECT_FALSE(mgr().FindThingByID(plank->ID));
  EXPECT_FALSE(world->map->Things->GetItemAtGrid(world->at(6, 5)));
}

TEST_F(Things, SplitAsFarAsTheyAreFree) {
  Ref<ItemThing> pile = mgr().AddItemThing(world->at(5, 5), "Plank", nullptr, 20);
  // 15 of the 20 are now spoken for, which leaves 5 free.
  pile->Lock->Lock(77, 15);
  // If a negative lock counted, 20 - 15 + 300 would be free and the split below would hand out the
  // full 10 instead of 5.
  pile->Lock->Lock(78, -300);  // makes no room
  Ref<ItemThing> part = pile->Split(10);
  EXPECT_EQ(part->Count, 5);
  EXPECT_EQ(pile->Count, 15);
  // Asking for more than the 5 that are there gives the thing itself and makes no second one.
  EXPECT_EQ(part->Split(9), part);
}

TEST_F(Things, LieInBagsAndAreUsedUpThere) {
  Ref<BuildingThing> cabin = mgr().AddBuildingThing(world->at(8, 8), "Cabin");
  Ref<ItemThing> pile = mgr().AddItemThing(world->at(5, 5), "Plank", nullptr, 20);
  // The bag keeps the very thing it is given, so pile can still be asked for its count and place
  // while it lies inside.
  EXPECT_EQ(cabin->Bag->AddItem(pile), pile);
  EXPECT_FALSE(pile->AtG);
  EXPECT_EQ(cabin->Bag->GetItemCount("Plank"), 20);
  // Takes from the thing in place: 20 - 15 leaves 5 in the same object, which DropAll then puts
  // back on the ground.
  cabin->Bag->CostItem("Plank", 15);
  EXPECT_EQ(pile->Count, 5);
  cabin->Bag->DropAll();
  EXPECT_TRUE(pile->AtG);
  EXPECT_EQ(cabin->Bag->GetItemCount("Plank"), 0);
}

TEST_F(Things, BagsTellForWhichTaskAnItemComesAndGoes) {
  Ref<BuildingThing> cabin = mgr().AddBuildingThing(world->at(8, 8), "Cabin");
  std::vector<int> tasks;
  // Notes the flag at the moment of the event, because by the end of the test it has been cleared.
  cabin->Bag->EventOnItemChange += [&](ItemThing* item, bool) { tasks.push_back(item->TaskFlag); };
  // The last argument, 7, is the task that the item delivered for this request has to carry.
  auto request = cabin->Bag->AddBegItem("Plank", 5, ThingsBag::emBegType::Build, {}, 0, 9999, {}, 7);
  Ref<ItemThing> pile = cabin->Bag->AddItem(mgr().AddItemThing(0, "Plank", nullptr, 5), request);
  cabin->Bag->RemoveItem(pile);
  // One 7 for coming and one for going. So the flag is set before the bag tells of the arrival,
  // and cleared only after it has told of the removal.
  EXPECT_EQ(tasks, (std::vector{7, 7}));
  EXPECT_EQ(pile->TaskFlag, 0);
}

TEST_F(Things, BuildingsRiseFromTheirMaterials) {
  // With a stuff named, the cabin begins by waiting for it and asks for the 5 of its
  // CostStuffCount in a single request.
  Ref<BuildingThing> cabin = mgr().AddBuildingThing(world->at(8, 8), "Cabin", nullptr, "Plank");
  EXPECT_EQ(cabin->get_BuildingState(), g_emBuildingState::WaitMats);
  ASSERT_EQ(cabin->Bag->m_lisGetingList.Count(), 1);
  auto request = cabin->Bag->m_lisGetingList[0];
  EXPECT_EQ(request->count, 5);
  cabin->Bag->AddItem(mgr().AddItemThing(0, "Plank", nullptr, 5), request);
  EXPECT_EQ(cabin->get_BuildingState(), g_emBuildingState::WaitBuild);
  int strokes = 0;
  // Build returns true once the work is done, so strokes counts the unfinished ones. The limit of
  // 100 ends the loop if that never happens, and the check for Working then fails.
  while (!cabin->Build(1, 1) && ++strokes < 100) {}
  EXPECT_GT(strokes, 5);
  EXPECT_EQ(cabin->get_BuildingState(), g_emBuildingState::Working);
  // 100 from the definition plus 4 for each of the 5 planks. The planks are used up in the
  // building, so the bag is empty afterwards.
  EXPECT_FLOAT_EQ(cabin->get_MaxHp(), 120);
  EXPECT_EQ(cabin->Bag->GetItemCount("Plank"), 0);
}

TEST_F(Things, PlantsGrowRipenAndGiveTheirHarvest) {
  Ref<PlantThing> herb = mgr().AddPlantThing(world->at(10, 10), "Herb");
  run(600);
  // A look in between: growth has to be under way but not yet at its end, or the later check for
  // 100 would say nothing about the pace.
  float half = herb->GrowProgress;
  EXPECT_GT(half, 5);
  EXPECT_LT(half, 100);
  run(3000);
  // Growth stops at exactly 100, however long the plant stands after that.
  EXPECT_FLOAT_EQ(herb->GrowProgress, 100);
  EXPECT_TRUE(herb->get_IsRiped());
  auto yield = herb->DoHarvest(nullptr);
  ASSERT_EQ(yield.Count(), 1);
  EXPECT_EQ(yield[0]->def->Name, "Plank");
  // Harvesting sets the progress back, so the same plant cannot be harvested again at once.
  EXPECT_LT(herb->HarvestProgress, 100);
}

TEST_F(Things, ComeBackFromASave) {
  Ref<ItemThing> pile = mgr().AddItemThing(world->at(5, 5), "Plank", nullptr, 20);
  Ref<BuildingThing> cabin = mgr().AddBuildingThing(world->at(8, 8), "Cabin", nullptr, "Plank");
  Ref<BuildingThing> fence = mgr().AddBuildingThing(cabin->Key, "Fence");  // by a script, and has no place there
  fence->BuildFinish();
  mgr().AddPlantThing(world->at(10, 10), "Herb");
  // The entry and the total are set together, past Lock(), to get a state into the save that
  // Lock() would not count. After loading, all 20 must be free, not 320.
  pile->Lock->m_mapLockSave[77] = pile->Lock->m_nLCount = -300;  // as in older saves
  std::string text = toJson(mgr().GetSaveData());
  int id = pile->ID, building = cabin->ID;
  // The map outlives the manager that is replaced below. Left on their cells, these things could
  // answer the lookups meant for the loaded ones.
  for (Ref<Thing> t : {Ref<Thing>(pile), Ref<Thing>(cabin), Ref<Thing>(fence)}) mgr().RemoveThing(t);

  world->things = new ThingMgr;
  world->things->Init();
  // Loading takes three passes in this order, with the flag up throughout: first the data, then
  // the two rounds that follow once all things exist.
  WorldMgr::Instance->IsLoading = true;
  mgr().LoadSaveData(fromJson<SaveLoad::SL_Things>(text));
  mgr().AfterLoad();
  mgr().AfterLoad2();
  WorldMgr::Instance->IsLoading = false;
  auto again = as<ItemThing>(mgr().FindThingByID(id));
  ASSERT_TRUE(again);
  EXPECT_EQ(again->Count, 20);
  EXPECT_EQ(again->get_FreeCount(), 20);
  EXPECT_EQ(world->map->Things->GetItemAtGrid(world->at(5, 5)), again);
  auto house = as<BuildingThing>(mgr().FindThingByID(building));
  ASSERT_TRUE(house);
  EXPECT_EQ(house->Bag->m_lisGetingList.Count(), 1);
  // Cabin and fence were saved with the same cell. The cabin must be the one found there,
  // whichever of them is loaded later.
  EXPECT_EQ(world->map->Things->GetThingAtGrid(world->at(8, 8), g_emThingType::Building), house);
  ASSERT_EQ(mgr().GetThingList(g_emThingType::Plant).Count(), 1);
}

// Where somebody works beside a bench is no part of what its picture covers.
TEST(Footprints, APictureIsMovedFromTheMiddleOfWhatIsCovered) {
  using Grid = List<List<int>>;
  // The same two cells in their four turns. If both counted as covered, the middle would lie
  // between them and move with each turn; the offset has to stay (0.2, 0) in all four.
  for (const Grid& turned : {Grid{{3}, {4}}, Grid{{4, 3}}, Grid{{4}, {3}}, Grid{{3, 4}}}) {
    Ref footprint = new CollierData;
    footprint->Init(turned, {0.2f, 0});
    EXPECT_EQ(footprint->fromMiddle, Vec2(0.2f, 0));
  }
}
