// Things on a small map: placed, stepped, stacked, split, kept in bags, built, grown, saved.
#include "core/json/json.h"
#include "defs/thing_def.h"
#include "map/things_data.h"
#include "save/records/sl_things.h"
#include "tests/support/small_map.h"
#include "tests/things/thing_settings.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/steps/thing_steps.h"
#include "things/things_bag.h"
#include "work/lock_tool.h"

using namespace Tolvaran;

namespace {

struct Things : ThingSettings {
  Things() {
    putThings(R"(
      <ThingDef Name="Plank" Type="Item"><ThingName>木板</ThingName><MaxStack>50</MaxStack>
        <Item Kind="Material" Lable="WoodBlock"><BeMaterial><HitPointMaxMultiplier>2</HitPointMaxMultiplier></BeMaterial></Item>
      </ThingDef>
      <ThingDef Name="Cabin" Type="Building"><ThingName>小屋</ThingName><MaxHitPoints>100</MaxHitPoints>
        <Building><WorkToBuild>10</WorkToBuild>
          <BeMade><CostStuffCount>5</CostStuffCount><StuffCategories><Stuff name="WoodBlock"/></StuffCategories></BeMade>
        </Building>
      </ThingDef>
      <ThingDef Name="Herb" Type="Plant"><ThingName>药草</ThingName><MaxHitPoints>20</MaxHitPoints>
        <Plant Kind="LowPlant"><GrowDays>2</GrowDays><HarvestDays>1</HarvestDays><TempMin>-100</TempMin><TempMax>100</TempMax></Plant>
        <Harvest><HarvestItems><li><ThingDef>Plank</ThingDef><Count>4</Count></li></HarvestItems></Harvest>
      </ThingDef>)");
    GameWatch::Instance()->ReloadSettings = true;
    world.emplace(24);
    GameWatch::Instance()->ReloadSettings = false;
  }
  ThingMgr& mgr() { return *world->things; }
  void run(float seconds) {
    for (float t = 0; t < seconds; t += 0.2f) {
      world->world->Step(0.2f);
      mgr().Step(0.2f);
    }
  }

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
  plank->SetAutoDestroy(1);
  run(2);
  EXPECT_FALSE(plank->IsValid);
  EXPECT_FALSE(mgr().FindThingByID(plank->ID));
  EXPECT_FALSE(world->map->Things->GetItemAtGrid(world->at(6, 5)));
}

TEST_F(Things, SplitAsFarAsTheyAreFree) {
  Ref<ItemThing> pile = mgr().AddItemThing(world->at(5, 5), "Plank", nullptr, 20);
  pile->Lock->Lock(77, 15);
  Ref<ItemThing> part = pile->Split(10);
  EXPECT_EQ(part->Count, 5);
  EXPECT_EQ(pile->Count, 15);
  EXPECT_EQ(part->Split(9), part);
}
