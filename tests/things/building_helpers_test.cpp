// Buildings that do something of their own.
#include "defs/enums/thing_dir.h"
#include "defs/thing_def.h"
#include "map/things_data.h"
#include "save/records/sl_compress_walls.h"
#include "tests/support/small_map.h"
#include "tests/things/thing_settings.h"
#include "things/buildings/building_drive.h"
#include "things/buildings/building_helper_door.h"
#include "things/buildings/building_helper_zhen.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/tag_data.h"
#include "things/things_bag.h"

using namespace Tolvaran;

namespace {

// Brings its own few buildings, and logs to burn, into a world of 24 by 24 cells. The definitions
// are written first, then the world reads them while it is set up.
struct Helpers : ThingSettings {
  Helpers() {
    putThings(R"(
      <ThingDef Name="Log" Type="Item"><ThingName>木柴</ThingName><MaxStack>50</MaxStack><SelectAble>1</SelectAble>
        <Item Kind="Material" Lable="Wood"><FuelMultiplier>1</FuelMultiplier></Item></ThingDef>
      <ThingDef Name="Fire" Type="Building"><ThingName>篝火</ThingName>
        <Building><HelperClass>BuildingHelperBonfire</HelperClass>
          <Drive><StuffCategories><Stuff name="Wood"/></StuffCategories><CostStuffCount>5</CostStuffCount>
            <Duration>0.1</Duration><RateMin>0</RateMin><RateMax>12</RateMax></Drive></Building></ThingDef>
      <ThingDef Name="Wall" Type="Building"><ThingName>墙</ThingName><ColliderKind>NoPass</ColliderKind>
        <VisualAble>1</VisualAble><Building><IsWall>1</IsWall><CanMakeRoom>1</CanMakeRoom></Building></ThingDef>
      <ThingDef Name="Door" Type="Building"><ThingName>门</ThingName><VisualAble>1</VisualAble><BlockLight>1</BlockLight>
        <Building><IsWall>1</IsWall><IsDoor>1</IsDoor><CanMakeRoom>1</CanMakeRoom>
          <HelperClass>BuildingHelperDoor</HelperClass></Building></ThingDef>
      <ThingDef Name="Stele" Type="Building"><ThingName>石碑</ThingName>
        <Building><HelperClass>BuildingHelperBei</HelperClass></Building></ThingDef>
      <ThingDef Name="Formation" Type="Building"><ThingName>大阵</ThingName>
        <Building><HelperClass>BuildingHelperZhen</HelperClass></Building></ThingDef>)");
    // On only while the world is set up, since that is when the definitions just written are read.
    GameWatch::Instance()->ReloadSettings = true;
    world.emplace(24);
    GameWatch::Instance()->ReloadSettings = false;
  }
  BuildingThing* build(int x, int y, const char* name) {
    return ThingMgr::Instance->AddBuildingThing(world->at(x, y), name);
  }

  // Optional, since a plain member would be made before the constructor's body has written the
  // definitions. It goes before the base class removes the settings, so the map is taken down
  // first.
  std::optional<SmallMap> world;
};

// What a building tells the picture that it gets anew with each place
struct Told : BuildingPicture {
  // Names in the order of arrival, each with a space after it. A message sent twice would stand
  // here twice, so comparing the whole text also shows that it came once.
  std::string names;
  void SendViewMessage(const Str& name, const Value&) override { names += name.str() + " "; }
};

}  // namespace

TEST_F(Helpers, AFireBurnsWhatLiesInItAndGoesOut) {
  Ref<BuildingThing> fire = build(10, 10, "Fire");
  ASSERT_TRUE(fire->CanWork());
  BuildingDrive& drive = *fire->DriveMachine;
  // Without fuel the step can't light the fire, but it leaves a request in the bag's list, and the
  // logs are then handed over against that request.
  drive.Step(1);
  EXPECT_FALSE(drive.Driving);
  ASSERT_EQ(fire->Bag->m_lisGetingList.Count(), 1);  // it asked for wood
  auto request = fire->Bag->m_lisGetingList[0];
  fire->Bag->AddItem(ThingMgr::Instance->AddItemThing(0, "Log", nullptr, 5), request);
  drive.Step(1);
  EXPECT_TRUE(drive.Driving);
  EXPECT_FLOAT_EQ(drive.Duration, 60);
  // Lighting the fire has used up one of the five logs.
  EXPECT_EQ(fire->Bag->GetItemCount("Log"), 4);
  // Five logs at 60 each last for about 300 steps of one second. The other 100 let the fire find
  // the bag empty and go out.
  for (int second = 0; second < 400; ++second) drive.Step(1);
  EXPECT_EQ(fire->Bag->GetItemCount("Log"), 0);
  EXPECT_FALSE(drive.Driving);
}

TEST_F(Helpers, DoorsTurnWithTheirWallAndCountAsOne) {
  // Wall, door, door, wall in one row, from x = 4 to 7.
  for (int x : {4, 7}) build(x, 5, "Wall");
  Ref<BuildingThing> left = build(5, 5, "Door"), right = build(6, 5, "Door");
  auto first = as<BuildingHelperDoor>(left->Helper), second = as<BuildingHelperDoor>(right->Helper);
  EXPECT_EQ(left->Dir, g_emThingDir::Down);
  ASSERT_TRUE(first->links.Contains(second) && second->links.Contains(first));
  // Both are asked, as either may come first, but only one of a linked pair may become the head.
  first->MakeHead();
  second->MakeHead();
  EXPECT_EQ(first->IsHead + second->IsHead, 1);
  EXPECT_TRUE(left->m_bSetLightBlock);
  // An open door lets light through, so the block has to go when somebody enters and return when
  // they leave.
  first->OnNpcEnter(nullptr);
  EXPECT_FALSE(left->m_bSetLightBlock);
  first->OnNpcLeave(nullptr);
  EXPECT_TRUE(left->m_bSetLightBlock);
  // The door that stays must forget its neighbour, or it would keep a link to a building that is
  // gone.
  ThingMgr::Instance->RemoveThing(right);
  EXPECT_TRUE(first->links.empty());
}

TEST_F(Helpers, ADoorTurnsWhenItsWallComesLaterOrFalls) {
  Ref<BuildingThing> door = build(12, 5, "Door");
  EXPECT_EQ(door->Dir, g_emThingDir::Down);
  // The door stands already, so it has to be told of new neighbours. With walls at y = 4 and y = 6
  // it turns from Down to Right, and when both are removed it turns back.
  Ref<BuildingThing> above = build(12, 6, "Wall"), below = build(12, 4, "Wall");
  EXPECT_EQ(door->Dir, g_emThingDir::Right);
  for (auto& wall : {above, below}) ThingMgr::Instance->RemoveThing(wall);
  EXPECT_EQ(door->Dir, g_emThingDir::Down);
}

TEST_F(Helpers, ANewPictureLearnsWhatTheOldOneShowed) {
  Ref<BuildingThing> stele = build(4, 4, "Stele"), formation = build(8, 4, "Formation");
  // Hangs a fresh picture on the building, draws it and lets two steps pass. The answer is what
  // that picture was told; as each call makes a new one, nothing from an earlier call is in it.
  auto shownBy = [](BuildingThing& building) {
    Ref<Told> picture = new Told;
    building.View = picture;
    building.Helper->OnDraw(true);
    for (int step = 0; step < 2; ++step) building.Helper->OnStep(1);
    return picture->names;
  };
  EXPECT_EQ(shownBy(*stele), "SetTitle ");
  // Being picked up must not make the stele forget that the next picture needs its title.
  stele->Helper->OnPickUp();
  EXPECT_EQ(shownBy(*stele), "SetTitle ");

  EXPECT_EQ(shownBy(*formation), "");
  // Set directly, without the opening itself, so the message can only come from the state that the
  // new picture finds.
  as<BuildingHelperZhen>(formation->Helper)->State = ZhenState::Open;
  EXPECT_EQ(shownBy(*formation), "OpenZhen ");
}

// The short record that saves have for walls has no room for what lies in them, nor for what scripts do to them.
TEST_F(Helpers, AWallThatHoldsSomethingIsSavedWhole) {
  // Each call builds a wall of its own, two cells further: nine calls use x = 2 to 18, which fits
  // into the 24 cells, and no two walls touch. QuickSaveWall answers true if the short record is
  // enough, hence the negation.
  auto isSavedWhole = [&, x = 0](auto&& change) mutable {
    Ref<BuildingThing> wall = build(x += 2, 10, "Wall");
    // Finished first, so that the change alone sets this wall apart from a plain one.
    wall->BuildFinish();
    change(*wall);
    return !ThingMgr::Instance->QuickSaveWall(make<SL_CompressWalls>(), wall);
  };
  // A plain wall does fit into the short record. Without this check the others would also pass if
  // no wall ever did.
  EXPECT_FALSE(isSavedWhole([](auto&) {}));
  EXPECT_TRUE(
      isSavedWhole([](auto& shelf) { shelf.Bag->AddItem(ThingMgr::Instance->AddItemThing(0, "Log", nullptr, 5)); }));
  // Changed relative to what the wall has, here and for fire and rate below, so the value differs
  // whatever the definition says.
  EXPECT_TRUE(isSavedWhole([](auto& painted) { painted.ChangeBeauty(painted.get_Beauty() + 5); }));
  EXPECT_TRUE(isSavedWhole([](auto& noted) { noted.SetSpecialFlag(9001, 1); }));
  EXPECT_TRUE(isSavedWhole([](auto& tarred) { tarred.m_fFlammability += 0.5f; }));
  EXPECT_TRUE(isSavedWhole([](auto& inscribed) { inscribed.SetDesc("Here rests Lin"); }));
  EXPECT_TRUE(isSavedWhole([](auto& disguised) { disguised.SetMod("icon/teapot"); }));
  EXPECT_TRUE(isSavedWhole([](auto& signedByLin) { signedByLin.Author = "Lin"; }));
  EXPECT_TRUE(isSavedWhole([](auto& precious) { precious.set_Rate(precious.get_Rate() + 1); }));
}

TEST_F(Helpers, ARuinWithoutARecipeIsBuiltAnew) {
  using enum g_emBuildingState;
  Ref<BuildingThing> wall = build(10, 10, "Wall");
  for (auto state : {Destroied, WaitMats}) wall->ChangeState(state);
  // The definition of this wall has no BeMade, so there is no material to wait for. The ruin has
  // to go on to WaitBuild, or nobody could ever finish it.
  wall->AddMatNeed();
  EXPECT_EQ(wall->get_BuildingState(), WaitBuild);
  EXPECT_TRUE(wall->Build(1, 1));
  EXPECT_TRUE(wall->CanWork());
}

TEST_F(Helpers, OnePieceOfAStackComesAliveAndHopsAway) {
  Ref<ItemThing> pile = ThingMgr::Instance->AddItemThing(world->at(12, 12), "Log", nullptr, 5);
  auto& spirits = *TongLingMgr::Instance;
  // Splits one piece off, so 5 become 4. The answer names the new thing in ThingID; the ID of the
  // pile still means the four that stay.
  TongLingData* data = spirits.SetItemLife(pile->ID, false);
  ASSERT_TRUE(data);
  EXPECT_EQ(pile->Count, 4);
  auto spirit = as<ItemThing>(ThingMgr::Instance->FindThingByID(data->ThingID));
  ASSERT_TRUE(spirit && spirit->AtG);
  // If it could stack, it might merge with the pile again and lose its life.
  EXPECT_FALSE(spirit->get_CanStack());
  int before = spirit->Key;
  spirits.DoTongLingMove(spirit);
  EXPECT_NE(spirit->Key, before);
  // What is alive already can't be given life a second time; the answer is null.
  EXPECT_FALSE(spirits.SetItemLife(spirit->ID, false));
}
