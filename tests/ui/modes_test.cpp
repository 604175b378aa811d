// What the pointer does on the map.
#include "defs/enums/thing_type.h"
#include "defs/enums/ui_command_type.h"
#include "defs/thing_def.h"
#include "engine/app/time.h"
#include "engine/input/input.h"
#include "game/enums/ui_logic_mode.h"
#include "map/areas/area_base.h"
#include "map/things_data.h"
#include "tests/support/small_map.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_build.h"
#include "ui/teaching/teaching_mgr.h"

using namespace Tolvaran;
using enum g_emUICommandType;

namespace {

struct Modes : testing::Test {
  Modes() {
    logic->Init();
    TeachingMgr::Instance = new TeachingMgr;
  }
  // The kind and tool of building are static and outlive the mode, so a test that changes them
  // would alter the next one unless they are put back here.
  ~Modes() override {
    TeachingMgr::Instance = nullptr;
    logic->Destroy();
    UILogicMode_Build::BuildType = UILogicMode_Build::Rectangles;
    UILogicMode_Build::BuildDrawMode = UILogicMode_Build::DrawTool;
  }

  void click(int x, int y, int button = 0) { logic->OnMapClick(middle(x, y), small.at(x, y), button); }
  // Just a beginning, one move and an end. The cells between are never reported, so the mode has
  // to work out what lies in the rectangle or on the line.
  void drag(int x, int y, int toX, int toY) {
    logic->OnMapDragBegin(middle(x, y), small.at(x, y), 0);
    logic->OnMapDraging(middle(toX, toY), small.at(toX, toY), 0);
    logic->OnMapDragEnd(middle(toX, toY), small.at(toX, toY), 0);
  }
  // Acts on whichever mode is current, so it has to come before a change of mode if the plan is to
  // be carried out.
  void confirm() { logic->GetCurMode()->pressDo(); }
  void undo() { logic->GetCurMode()->pressUndo(); }
  Thing* building(int x, int y) { return small.map->Things->GetThingAtGrid(small.at(x, y), g_emThingType::Building); }
  UILogicMode_Build& planWalls() {
    logic->ChangeMode(g_emUILogicMode::Build, nullptr, true, {"Wall"});
    return *as<UILogicMode_Build>(logic->GetCurMode());
  }
  Ref<PlantThing> plant(int x, int y, const Str& name) {
    return small.things->AddPlantThing(small.at(x, y), name, small.map);
  }
  // Cell (4, 4) gives (4.5, 4.5), well away from the borders, where a handle could be hit instead.
  static Vec3 middle(int x, int y) { return {float(x) + 0.5f, float(y) + 0.5f, 0}; }

  // Declared before logic, so the map is there when logic is made and goes only after it.
  SmallMap small{20};
  Ref<UILogicMgr> logic = new UILogicMgr;
};

}  // namespace

TEST_F(Modes, DraggedOrdersWaitForTheirConfirmation) {
  auto rock = plant(4, 4, "RockGray"), other = plant(6, 5, "RockGray"), outside = plant(9, 9, "RockGray");
  auto ordered = [](Thing* t) { return t->CheckCommandSingle("Mine") != nullptr; };
  logic->ChangeMode(CommandMode, nullptr, true, {Mine});
  // Drawn backwards, from the high corner to the low one. It holds (4, 4) and (6, 5) but not (9,
  // 9).
  drag(7, 7, 3, 3);
  EXPECT_FALSE(ordered(rock));
  confirm();
  EXPECT_TRUE(ordered(rock) && ordered(other));
  EXPECT_FALSE(ordered(outside));
  // A single click gives its order at once, without confirmation.
  click(9, 9);
  EXPECT_TRUE(ordered(outside));
  logic->ChangeMode(CommandMode, nullptr, true, {CancelCMD});
  click(4, 4);
  EXPECT_FALSE(ordered(rock));
  EXPECT_TRUE(ordered(other));
  // The right button leaves the mode and gives no order.
  click(4, 4, 1);
  EXPECT_EQ(logic->Mode, g_emUILogicMode::Select);
}

TEST_F(Modes, AnAreaGrowsFromWhereItBegins) {
  small.things->AddBuildingThing(small.at(4, 4), "Wall", small.map);
  logic->ChangeMode(g_emUILogicMode::Area, nullptr, true, {g_emUICommandType::AreaStorage});
  drag(3, 3, 5, 4);
  confirm();
  auto area = small.areas->CheckArea(small.at(3, 3), "Storage");
  ASSERT_TRUE(area);
  // 3 to 5 by 3 to 4 makes 6 cells, less the one with the wall.
  EXPECT_EQ(area->m_lisGrids.Count(), 5);  // not under the wall
  // Begins on a cell of the area, so (6, 3) joins it. The next drag begins on free ground and
  // therefore makes an area of its own.
  drag(5, 3, 6, 3);
  confirm();
  EXPECT_EQ(small.areas->CheckArea(small.at(6, 3), "Storage"), area);
  drag(10, 10, 11, 11);
  confirm();
  EXPECT_NE(small.areas->CheckArea(small.at(10, 10), "Storage"), area);
}

TEST_F(Modes, ClicksGoThroughAllOnACell) {
  auto& selection = *logic->BasicMode;
  auto rock = plant(4, 4, "RockGray"), other = plant(8, 4, "RockGray");
  small.areas->CreateArea("Storage", small.at(4, 4), small.map);
  click(4, 4);
  EXPECT_EQ(selection.get_CurSelectThing(), rock);
  EXPECT_TRUE(rock->IsSelected);
  click(4, 4);  // so quickly: all like it
  EXPECT_EQ(selection.SelectThings.Count(), 2);
  // The third click goes on to what else is on the cell, here the area, and lets go of both rocks.
  click(4, 4);
  EXPECT_FALSE(other->IsSelected);
  EXPECT_TRUE(selection.CurSelectArea);
  click(10, 10);
  EXPECT_FALSE(selection.get_CurSelectThing() || selection.CurSelectArea);
}

TEST_F(Modes, ShiftTakesBackWhatTheLastClickTook) {
  auto& selection = *logic->BasicMode;
  // Shares the cell with the rock and comes first when clicking through it, so the rock is reached
  // with the third click.
  Ref item = small.things->AddItemThing(small.at(4, 4), "Item_Wood", small.map, 5);
  auto rock = plant(4, 4, "RockGray");
  click(4, 4);
  ASSERT_EQ(selection.get_CurSelectThing(), item);
  click(4, 4);  // so quickly: all like it
  click(4, 4);
  ASSERT_EQ(selection.get_CurSelectThing(), rock);
  Engine::Input::press(Engine::KeyCode::LeftShift);
  // The press counts only once a frame has begun.
  Engine::Input::beginFrame();
  auto wait = [] {  // else it is a double click
    // Half a second in all, passed on the engine's clock without any real waiting.
    for (int i = 0; i < 5; ++i) Engine::Time::beginFrame(0.1);
  };
  wait();
  // With Shift, the rock that is selected is taken out. Starting again at the top of the cell
  // would add the item instead.
  click(4, 4);
  EXPECT_TRUE(selection.SelectThings.empty()) << "the first thing on the cell is not meant";
  wait();
  click(4, 4);
  EXPECT_EQ(selection.get_CurSelectThing(), rock);
  // The keys are global; a Shift still held would change the clicks of later tests.
  Engine::Input::reset();
}

TEST_F(Modes, WallsAreLaidOutAndADoorReplacesOne) {
  plant(3, 5, "RockGray");
  logic->ChangeMode(g_emUILogicMode::Build, nullptr, true, {"Wall"});
  // Gives the outline of 3 to 6 in both directions. It is only a plan so far, so no wall stands
  // yet.
  drag(3, 3, 6, 6);
  EXPECT_FALSE(building(3, 3));
  click(3, 4);  // moves them all
  // Moves the plan back by the one cell it was shifted, so the corner is at (3, 3) again when it
  // is confirmed.
  click(3, 3);
  confirm();
  EXPECT_TRUE(building(3, 3) && building(6, 4));
  EXPECT_FALSE(building(4, 4) || building(3, 5));  // the room, the rock
  logic->ChangeMode(g_emUILogicMode::Build, nullptr, true, {"Door"});
  click(4, 3);
  auto stone = small.things->GetDef(g_emThingType::Item, "Item_RockGray");
  // Choosing the door again while one is planned must keep the plan and change just the material.
  logic->ChangeMode(g_emUILogicMode::Build, nullptr, true, {"Door", Value(stone)});
  confirm();  // it stays where it was, in the other material
  ASSERT_TRUE(building(4, 3));
  EXPECT_EQ(building(4, 3)->def->Name, "Door");
  EXPECT_EQ(building(4, 3)->StuffDef, stone);
}

TEST_F(Modes, WallsGoFromPointToPoint) {
  UILogicMode_Build::BuildType = UILogicMode_Build::PointToPoint;
  planWalls();
  click(2, 2);
  confirm();
  // From (2, 2) it is 4 across and 2 up, so the wall runs across and ends at (6, 2), not at the
  // cell clicked.
  click(6, 4);  // the longer way counts
  confirm();
  // From (6, 2) it is 2 across and 2 up, so the wall goes up to (6, 4). Across would have put one
  // at (7, 2).
  click(8, 4);  // equal ways: upwards
  confirm();
  EXPECT_TRUE(building(2, 2) && building(4, 2) && building(6, 2) && building(6, 4));
  EXPECT_FALSE(building(7, 2) || building(5, 4));
  // Without this, the next click would go on from (6, 4): 4 across and 6 up, so a wall would rise
  // through (6, 6).
  undo();  // a new start
  click(10, 10);
  confirm();
  EXPECT_TRUE(building(10, 10));
  EXPECT_FALSE(building(6, 6));
}

TEST_F(Modes, TheHandleAtALinesEndStretchesItBesideItsCell) {
  UILogicMode_Build::BuildType = UILogicMode_Build::Stretching;
  planWalls();
  drag(2, 2, 5, 2);
  // The line ends in cell 5, and this point lies in cell 4, just 0.05 before it. It must still
  // catch the handle; a new line from (4, 2) would lose the wall at (2, 2).
  logic->OnMapDragBegin({4.95f, 2.5f, 0}, small.at(4, 2), 0);
  logic->OnMapDraging(middle(8, 2), small.at(8, 2), 0);
  logic->OnMapDragEnd(middle(8, 2), small.at(8, 2), 0);
  confirm();
  EXPECT_TRUE(building(2, 2) && building(8, 2));
  EXPECT_FALSE(building(9, 2));
}

TEST_F(Modes, SingleCellsAndCancelledPlansAreTakenBackStepByStep) {
  auto& mode = planWalls();
  mode.SetDrawMode(UILogicMode_Build::CellTool);
  for (int x : {3, 5, 7, 9}) click(x, 3);
  // Takes back the last click alone, so (9, 3) drops out and the three before it stay.
  undo();
  confirm();
  EXPECT_TRUE(building(3, 3) && building(5, 3) && building(7, 3));
  EXPECT_FALSE(building(4, 3) || building(9, 3));
  mode.SetDrawMode(UILogicMode_Build::CancelTool);
  // Marks the plans at 3 and 5. The click marks 7 as well, and undo takes back that mark only.
  // Nothing is cancelled until the confirmation.
  drag(2, 2, 5, 4);
  click(7, 3);
  undo();
  EXPECT_TRUE(building(3, 3));
  confirm();
  EXPECT_FALSE(building(3, 3) || building(5, 3));
  EXPECT_TRUE(building(7, 3));
}

TEST_F(Modes, OnlyCancellingLeadsBackToTheChoice) {
  int returns = 0;
  planWalls();
  logic->afterCancelling = [&] { ++returns; };
  // Starting to build again drops the callback without calling it, so the right click that follows
  // finds none.
  planWalls();
  click(4, 4, 1);
  EXPECT_EQ(returns, 0);
  planWalls();
  // Has to be set after planWalls, since changing the mode clears it.
  logic->afterCancelling = [&] { ++returns; };
  click(4, 4, 1);
  EXPECT_EQ(returns, 1);
}
