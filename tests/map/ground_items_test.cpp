// Items that fall to the ground, and where they are stored; rooms that walls shut in.
#include "defs/thing_def.h"
#include "map/areas/area_room.h"
#include "map/areas/area_storage.h"
#include "map/effect_map_data.h"
#include "map/things_data.h"
#include "tests/support/small_map.h"
#include "tests/things/thing_settings.h"
#include "things/buildings/building_thing.h"
#include "things/enums/item_lable.h"
#include "things/item_thing.h"
#include "things/space_thing.h"
#include "things/world_warehouse.h"

using namespace Tolvaran;

namespace {

// Defines a handful of things and then a map of 40 by 40 cells that uses them. Stacks hold at most
// 10, which is the number the tests below reckon with.
struct OnTheGround : ThingSettings {
  OnTheGround() {
    putThings(R"(
      <ThingDef Name="Stone" Type="Item"><MaxStack>10</MaxStack><Rate>1</Rate>
        <Item Kind="Material" Lable="Rock"><BeMaterial><HitPointMaxMultiplier>1</HitPointMaxMultiplier></BeMaterial></Item>
      </ThingDef>
      <ThingDef Name="Rag" Type="Item"><MaxStack>10</MaxStack><Rate>1</Rate><Item Kind="Material" Lable="Garbage" /></ThingDef>
      <ThingDef Name="Bread" Type="Item"><MaxStack>10</MaxStack><Rate>1</Rate><MaxHitPoints>100</MaxHitPoints>
        <Item Kind="Consumable" Lable="Food">
          <Food><Nutrition>10</Nutrition></Food><Rot><DaysToRotStart>10</DaysToRotStart><RotSpeed>1</RotSpeed></Rot>
        </Item>
      </ThingDef>
      <ThingDef Name="StorageSpace" Type="Space"><MaxStack>10</MaxStack></ThingDef>
      <ThingDef Name="GrassRoof" Type="Building" />
      <ThingDef Name="Wall" Type="Building"><MaxHitPoints>100</MaxHitPoints><ColliderKind>NoPass</ColliderKind>
        <Building><CanMakeRoom>1</CanMakeRoom></Building>
      </ThingDef>)");
    // The switch is up only while the world is being built, after the definitions were put in
    // place, so that building it takes them up.
    GameWatch::Instance()->ReloadSettings = true;
    world.emplace(40);
    GameWatch::Instance()->ReloadSettings = false;
  }
  ThingMgr& things() { return *world->things; }
  // Makes the item first and lays it down afterwards. Go on with the returned item: it may lie on
  // another cell than the one asked for.
  ItemThing* drop(const char* name, int count, int key, bool combine = true) {
    return world->map->DropItem(things().AddItemThing(0, name, nullptr, count), key,
                                {.carry = false, .stack = combine});
  }
  // An empty cell has no item and counts as 0.
  int countAt(int key) {
    ItemThing* item = world->map->Things->GetItemAtGrid(key);
    return item ? item->Count : 0;
  }
  // A failed assertion leaves only this helper, and the calling test goes on.
  void build(int x, int y) {
    BuildingThing* wall = things().AddBuildingThing(world->at(x, y), "Wall", world->map);
    ASSERT_TRUE(wall);
    wall->BuildFinish();
  }

  // Optional because the map may only be built once the definitions exist, in the body of the
  // constructor.
  std::optional<SmallMap> world;
};

}  // namespace

TEST_F(OnTheGround, ItemsJoinAStackThatHasRoom) {
  int cell = world->at(20, 20);
  drop("Stone", 8, cell);
  // 8 and 5 would exceed 10, so the five are not split but lie on another cell as a whole. The 2
  // dropped afterwards fit exactly.
  Ref<ItemThing> apart = drop("Stone", 5, cell);
  EXPECT_EQ(countAt(cell), 8);
  EXPECT_NE(apart->Key, cell);
  Ref<ItemThing> joined = drop("Stone", 2, cell);
  EXPECT_EQ(joined->Key, cell);
  EXPECT_EQ(countAt(cell), 10);
}

// A mod may let books and treasures stack, too.
TEST_F(OnTheGround, WhatIsOneOfItsKindJoinsNoStack) {
  const int cell = world->at(20, 20);
  Ref<ItemThing> book = things().AddItemThing(0, "Stone"), other = drop("Stone", 1, cell);
  // The book has the same definition as the stone on the ground, so this id alone must keep them
  // apart, even though stacking is allowed.
  book->EsotericaID = "Clouds";
  world->map->DropItem(book, cell, {.carry = false, .stack = true});
  EXPECT_NE(book->Key, cell);
  EXPECT_EQ(countAt(cell), 1);
}

TEST_F(OnTheGround, ManyItemsMakeSeveralStacks) {
  // 25 stones fill two stacks of 10 and leave 5. The ling of 50 is shared by count, so the last
  // stack gets 5 / 25 of it, which is 10.
  List<Ref<ItemThing>> stacks =
      world->map->DropItems("Stone", nullptr, 25, world->at(20, 20), {.carry = false, .ling = 50});
  ASSERT_EQ(stacks.Count(), 3);
  EXPECT_EQ(stacks[0]->Count, 10);
  EXPECT_EQ(stacks[2]->Count, 5);
  EXPECT_NEAR(stacks[2]->get_LingV(), 10, 0.01f);
  EXPECT_NE(stacks[0]->Key, stacks[1]->Key);
}

TEST_F(OnTheGround, NothingLiesOutsideTheMap) {
  int placed = 0;
  // 95 stones need ten stacks, more than there are cells around (0, 1), so the search has to
  // spread along the border without leaving the map.
  for (auto& stack : world->map->DropItems("Stone", nullptr, 95, world->at(0, 1), {.carry = false})) {
    EXPECT_TRUE(world->map->KeyVaild(stack->Key)) << stack->Key;
    placed += stack->Count;
  }
  // Stones without a valid place must not simply vanish.
  EXPECT_EQ(placed, 95);
}

TEST_F(OnTheGround, NothingJoinsWhatIsForbidden) {
  const int cell = world->at(20, 20);
  // The storage has just two cells: one will hold the reserve, the other stays empty.
  AreaMgr::Instance->CreateArea("Storage", cell)->AddGrid(world->at(21, 20));
  Ref<ItemThing> reserve = drop("Stone", 2, cell), more = drop("Stone", 1, world->at(5, 5));
  // Asks anew each time where the single stone should be stored.
  auto place = [&] { return AreaMgr::Instance->FindStorageSpace(more->Key, "Storage", nullptr, 100, 1, more)->Key; };
  // A stack already begun is preferred to the empty cell.
  EXPECT_EQ(place(), cell);
  reserve->SetActable(false);
  EXPECT_EQ(place(), world->at(21, 20));
  // Both ways of dropping, DropItem and DropItems, have to leave the forbidden stack alone.
  drop("Stone", 1, cell);
  world->map->DropItems("Stone", nullptr, 1, cell, {.carry = false});
  // Here the place is not searched for but given, so putting the item in has to check the stack
  // again.
  more->PickUp();
  reserve->get_SpaceThing()->PutInThing(more);  // forbidden while somebody was on his way
  EXPECT_EQ(reserve->Count, 2);
  // The stone that was turned away must not be lost.
  EXPECT_TRUE(more->IsValid);
}

TEST_F(OnTheGround, ForbiddenFoodFeedsNobody) {
  const WorldWarehouse& stores = *World::Instance->Warehouse;
  Ref<ItemThing> bread = drop("Bread", 8, world->at(20, 20));
  EXPECT_GT(stores.daysOfFood(1), 0);
  // This bread is the only food on the map, so forbidding it brings the days down to 0.
  bread->SetActable(false);
  EXPECT_EQ(stores.daysOfFood(1), 0);
}

TEST_F(OnTheGround, AStackKeepsForTheMeanOfItsPieces) {
  const int cell = world->at(20, 20);
  Ref<ItemThing> bread = drop("Bread", 2, cell);
  // Sets the stack back to 2 old, damaged pieces before each way of joining, so both ways start
  // alike.
  auto expectMean = [&](const char* joins, auto&& join) {
    bread->ChangeCount(2);
    bread->RotStartDay = -1;
    bread->Hp = 20;
    join();
    ASSERT_EQ(bread->Count, 8) << joins;
    // Six fresh pieces start to rot at 10 days of 600 seconds, the two old ones at about 0, so the
    // mean over 8 is 6 * 6000 / 8 = 4500.
    EXPECT_NEAR(bread->RotStartDay, 10 * 600 * 6 / 8., 1) << joins;
    // Two pieces with 20 and six with 100 make 640, and 640 / 8 = 80.
    EXPECT_NEAR(bread->Hp, 80, 0.1) << joins;
  };
  expectMean("what falls onto it", [&] { drop("Bread", 6, cell); });
  expectMean("a harvest", [&] { world->map->DropItems("Bread", nullptr, 6, cell, {.carry = false}); });
}

TEST_F(OnTheGround, StoragesOfferRoomToWhatTheyAccept) {
  // Makes a storage of two cells, one above the other, in the given column.
  auto storage = [&](int x) {
    auto area = as<AreaStorage>(AreaMgr::Instance->CreateArea("Storage", world->at(x, 5)));
    area->AddGrid(world->at(x, 6));
    return Ref<AreaStorage>(area);
  };
  Ref<AreaStorage> first = storage(5), second = storage(30);
  Ref<ItemThing> stone = drop("Stone", 3, world->at(6, 8)), rag = drop("Rag", 1, world->at(8, 8));
  auto find = [&](ItemThing* item) {
    return AreaMgr::Instance->FindStorageSpace(item->Key, "Storage", nullptr, 100, item->Count, item);
  };
  SpaceThing* slot = find(stone);
  ASSERT_TRUE(slot);
  // Both storages would take the stone, and the nearer one wins.
  EXPECT_TRUE(first->m_lisGrids.Contains(slot->Key));
  EXPECT_FALSE(find(rag)) << "storages refuse garbage";
  first->ExcludeItemLable.Add(int(g_emItemLable::Rock));
  // The area has to be refreshed after its list of exclusions was changed by hand. The search then
  // passes over it to the distant storage.
  first->UpdateStorageCharValue();
  // The assignment inside the assertion is meant: slot takes the new result, which must not be
  // null.
  ASSERT_TRUE(slot = find(stone));
  EXPECT_TRUE(second->m_lisGrids.Contains(slot->Key));
}

TEST_F(OnTheGround, WallsShutInARoom) {
  // The walls form a square of 5 by 5 cells. Its right side lacks (14, 13), so for now the inside
  // is open.
  for (int i = 10; i <= 14; ++i) {
    build(i, 10);
    build(i, 14);
  }
  for (int i = 11; i <= 12; ++i) {
    build(10, i);
    build(14, i);
  }
  build(10, 13);
  EXPECT_FALSE(world->map->FindRoom(world->at(12, 12)));
  EXPECT_FALSE(AreaMgr::Instance->roomAt(world->at(12, 12)));
  EffectMapData& effects = *world->map->Effect;
  auto lamp = effects.AddEffectSource(world->at(12, 12), g_emMapEffectKind::Light, 100, 0.9f, 5, 9);
  auto light = [&](int x) { return effects.GetEffectMax(world->at(x, 12), g_emMapEffectKind::Light, 0); };
  // The wall at (14, 12) stands between the lamp and this cell, so the light comes round through
  // the gap.
  EXPECT_GT(light(15), 0);
  // Closing the gap must spread the light anew, though nobody touches the lamp.
  build(14, 13);
  EXPECT_EQ(light(15), 0) << "a lamp shines through the new wall";
  EXPECT_GT(light(13), 0);
  // A square of 5 by 5 with walls one cell thick encloses 3 by 3, which is 9 cells. The search and
  // the area have to agree on that.
  EXPECT_EQ(world->map->FindRoom(world->at(12, 12)).Count(), 9);
  AreaRoom* room = AreaMgr::Instance->roomAt(world->at(12, 12));
  ASSERT_TRUE(room);
  EXPECT_EQ(room->m_lisGrids.Count(), 9);
}
