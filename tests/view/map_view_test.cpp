#include <filesystem>
#include <fstream>

#include "defs/enums/thing_dir.h"
#include "defs/terrain_def.h"
#include "engine/draw/image.h"
#include "engine/draw/pictures.h"
#include "engine/scene/scenes.h"
#include "game/game_watch.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/enums/tile_map_type.h"
#include "mods/mods_mgr.h"
#include "save/save_mgr.h"
#include "save/slot_saves.h"
#include "tests/support/small_map.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "ui/stage/window_stage.h"
#include "view/enums/mini_map_type.h"
#include "view/map/map_camera.h"
#include "view/map/map_render.h"
#include "view/map/map_sprites.h"
#include "view/things/item_view.h"

using namespace Tolvaran;
using enum g_emTileMapType;

namespace {

// The window's pictures, without a window.
struct MapView : testing::Test {
  MapView() {
    ModsMgr::Instance = nullptr;  // other tests have definitions of their own
    Stage::Set(new WindowStage);
  }
  ~MapView() override {
    Stage::Get().get_MapPicture()->Destroy();
    Engine::Scenes::destroyAll();
    Stage::Set(nullptr);
  }
  void open(int side) { small.emplace(side); }
  int tile(g_emTileMapType layer, int x, int y) { return MapRender::Instance->GetTilemap(layer)->at(x, y).number; }

  std::optional<SmallMap> small;
};

}  // namespace

TEST_F(MapView, TilesMoveAndFloorsCatchSnow) {
  open(20);
  MapRender& map = *MapRender::Instance;
  map.SetTileData(Floor, small->at(3, 4), 0, 7, g_emThingDir::Left, {1, 0, 0, 1});
  EXPECT_EQ(tile(Floor, 3, 4), 7);
  EXPECT_EQ(tile(FloorSnow, 3, 4), 1);
  EXPECT_EQ(map.GetTilemap(Floor)->at(3, 4).color, (Color32{255, 0, 0, 255}));
  map.SetTileData(Floor, small->at(5, 4), small->at(3, 4), 7);
  EXPECT_EQ(tile(Floor, 3, 4), 0);
  EXPECT_EQ(tile(FloorSnow, 3, 4), 0);
  EXPECT_EQ(tile(Floor, 5, 4), 7);
  map.SetTileData(Floor, -1, 0, 7);  // no cell: nothing happens
}

TEST_F(MapView, AWallHidesTheFaceOfTheOneBehindIt) {
  open(20);
  auto build = [&](int y) {
    auto wall = ThingMgr::Instance->AddBuildingThing(small->at(8, y), "Wall", nullptr, "Item_WoodBlock");
    wall->BuildFinish();
    return Ref<BuildingThing>(wall);
  };
  auto behind = build(9);
  EXPECT_NE(tile(PlantBuilding, 8, 9), 0);
  auto before = build(8);
  EXPECT_EQ(tile(PlantBuilding, 8, 9), 0);
  EXPECT_NE(tile(PlantBuildingTop, 8, 9), 0);
  before->Destroy(false);
  EXPECT_NE(tile(PlantBuilding, 8, 9), 0);
  EXPECT_EQ(tile(PlantBuilding, 8, 8), 0);

  auto fall = [&](int y) {
    return Ref(ThingMgr::Instance->AddBuildingThing(small->at(8, y), "Wall", nullptr, "Item_WoodBlock",
                                                    g_emThingDir::Down, {}, nullptr, /*ruins=*/true));
  };
  auto rubble = fall(8);
  behind->View->ReSetSpr();
  EXPECT_NE(tile(PlantBuilding, 8, 9), 0) << "covered by rubble";
  behind->Destroy(false);
  fall(9);
  rubble->Destroy(false);
  EXPECT_EQ(tile(PlantBuilding, 8, 9), 0) << "rubble with a face";
}

TEST_F(MapView, AnAreaLeavesNoColourBehind) {
  open(20);
  AreaBase* field = AreaMgr::Instance->CreateArea("Plant", small->at(4, 4));
  const Color32 white{255, 255, 255, 255};
  EXPECT_NE(MapRender::Instance->GetTilemap(Area)->at(4, 4).color, white);
  field->RemoveAllGrid();
  AreaMgr::Instance->CreateArea("Storage", small->at(4, 4));
  EXPECT_EQ(MapRender::Instance->GetTilemap(Area)->at(4, 4).color, white);
}

TEST_F(MapView, AShownAreaShowsItsNewCells) {
  open(20);
  for (const char* type : {"Tang", "Modifier", "Trade"}) {
    AreaBase* area = AreaMgr::Instance->CreateArea(type, small->at(4, 4));
    area->Show(true, true);
    area->AddGrid(5, 4);
    area->Show(true, false);
    EXPECT_NE(tile(SelectUI, 5, 4), 0) << type;
    area->RemoveAllGrid();
  }
}

TEST(ShadowRender, IsAsWideAsTheWidestAndAsDarkAsTheHighest) {
  ShadowRender shadows(32);
  shadows.AddGridShadow(0, 1, 2, 0.5f);
  shadows.AddGridShadow(0, 2, 0.5f, 1);
  const Color32 dark = shadows.tiles()->at(0, 0).color;
  EXPECT_EQ(shadows.tiles()->at(0, 0).scale, 2);
  shadows.RemoveGridShadow(0, 2);
  EXPECT_LT(shadows.tiles()->at(0, 0).color.a, dark.a);
  shadows.RemoveGridShadow(0, 3);
  shadows.RemoveGridShadow(0, 1);
  EXPECT_EQ(shadows.tiles()->at(0, 0).number, 0);
}

TEST(MapLight, TintsTheSquaresOfItsCircle) {
  MapLight light(96);  // three cells to a square
  light.AddLight(1.5f, 1.5f, 4, {1, 0, 0, 1});
  auto alphaAt = [&](int x, int y) { return light.lighttex->pixel(x, y).a / 255.f; };
  EXPECT_EQ(alphaAt(0, 0), 0) << "it is clear in the middle";
  EXPECT_NEAR(alphaAt(1, 0), 0.25f, 0.01f);
  EXPECT_NEAR(alphaAt(2, 0), 1, 0.01f);
  EXPECT_EQ(alphaAt(2, 1), 0) << "outside of the circle";
  light.AddLight(7.5f, 4.5f, 4, {0, 0, 1, 1});
  EXPECT_NEAR(alphaAt(2, 0), 1, 0.01f) << "the stronger one stays";
  EXPECT_NEAR(light.lighttex->pixel(2, 0).b / 255.f, 0.25f, 0.01f);
}

TEST_F(MapView, MarksOnTheSmallMapOutlastItsGround) {
  open(20);
  MiniMapRender& mini = *MapRender::Instance->MiniMap;
  int wall = small->at(2, 2), rock = small->at(3, 2);
  mini.SetPoint(wall, MiniMapType::Wall);
  mini.DrawTerrain();
  EXPECT_EQ(mini.Undertex->pixel(2, 2), (Color32{255, 255, 255, 255}));
  Color32 ground = mini.Undertex->pixel(3, 2);
  mini.SetPoint(rock, MiniMapType::Mine);
  EXPECT_NE(mini.Undertex->pixel(3, 2), ground);
  mini.SetPoint(rock, MiniMapType::None);
  EXPECT_EQ(mini.Undertex->pixel(3, 2), ground);
}

TEST_F(MapView, TheSmallMapShowsChangedGround) {
  open(20);
  MiniMapRender& mini = *MapRender::Instance->MiniMap;
  mini.DrawTerrain();
  TerrainData& terrain = *small->map->Terrain;
  int key = small->at(4, 4);
  const Color32 soil = mini.Undertex->pixel(4, 4);
  terrain.FullTerrain(key, "ShallowWater");
  EXPECT_EQ(mini.Undertex->pixel(4, 4), (Color32{0x4C, 0x9D, 0xB8}));
  terrain.FullTerrain(key, "Soil");
  EXPECT_EQ(mini.Undertex->pixel(4, 4), soil);
  terrain.SetTerrain(key, "Floor_Wood", true);
  terrain.RemoveTerrain(key, true);
  EXPECT_EQ(mini.Undertex->pixel(4, 4), soil) << "the floor that was taken away";
}

TEST_F(MapView, SavedGroundIsTakenWhileItsKindsLookAsTheyDid) {
  open(20);
  Str& save = GameWatch::Instance()->LoadFile;
  save = "7/ground";
  const std::string pictures = SlotSaves::picturesOf(SaveMgr::fileOf(save).str()).string();
  MapRender::Instance->SaveRender(pictures)();
  auto isTaken = [] {
    MapRender::Instance->Init(BiomenMgr::GetBiomenDef("128Biome"), 20);
    return MapRender::Instance->Terrain1->fromLoad;
  };
  EXPECT_TRUE(isTaken());
  TerrainDef* soil = TerrainMgr::GetTerraniDef("Soil");
  const Str brown = std::exchange(soil->ColorTxt, "C02020FF");  // a mod's autumn
  EXPECT_FALSE(isTaken());
  soil->ColorTxt = brown;
  std::filesystem::remove_all(pictures);
  save = {};
}

TEST_F(MapView, DetailsFollowTheCamerasSize) {
  open(40);
  MapCamera& camera = *MapCamera::Instance;
  struct Case {
    float size;
    int people, plants;
  };
  for (Case c : {Case{6, 0, 0}, {13, 2, 1}, {20, 3, 1}, {30, 3, 1}}) {
    camera.SetOSize(c.size);
    EXPECT_EQ(camera.ModelLODIndex, c.people) << c.size;
    EXPECT_EQ(camera.CurPlantLOD, c.plants) << c.size;
  }
  camera.SetOSize(9);
  camera.LockOSize(15);
  camera.SetOSize(7);
  EXPECT_EQ(camera.get_OSize(), 15);
  camera.UnLockOSize();
  EXPECT_EQ(camera.get_OSize(), 9);

  camera.LookPos({10, 12, 0});
  EXPECT_TRUE(camera.InScreen({10, 22, 0}));
  EXPECT_FALSE(camera.InScreen({10, 22.1f, 0}));
  camera.LookPos({-30, 12, 0});  // the middle of the picture stays on the map
  EXPECT_GE(camera.object()->position().x, 0);
}

TEST(MapSprites, TellWhomTheyHide) {
  struct Case {
    const char* what;
    Vec2 feet;
    bool isTree, isSelected, isHidden;
    float size = 1;
  };
  for (Case c : {Case{"behind a tree", {5, 6}, true, false, true},
                 {"before it", {5, 4}, true, false, false},
                 {"before one that a mod has made larger than any map", {5, 4}, true, false, false, 1e8f},
                 {"beside it", {8, 6}, true, false, false},
                 {"behind a house", {5, 6}, false, false, false},
                 {"selected behind a house", {5, 6}, false, true, true}}) {
    auto picture = make<MapSprite>();
    picture->sprite = make<Engine::Sprite>(make<Engine::Texture>(20, 30), Rect{0, 0, 20, 30}, Vec2{10, 0}, 10);
    picture->isTree = c.isTree;
    picture->scale = {c.size, c.size};
    picture->moveTo({5, 5});
    const int somebody = MapSprites::keepInSight(c.feet, c.isSelected);
    Engine::DrawQueue queue;
    queue.begin({.center = {5, 5}, .size = 5, .width = 100, .height = 100});
    picture->draw(queue);
    MapSprites::keepNothingInSight();
    EXPECT_EQ(MapSprites::wasHidden(somebody), c.isHidden) << c.what;
  }
  MapSprites::keepNothingInSight();
  EXPECT_FALSE(MapSprites::wasHidden(0)) << "long forgotten";
}

TEST_F(MapView, AHatLiesInItsCellThoughItIsDrawnForAHead) {
  open(20);
  const auto folder = std::filesystem::temp_directory_path() / ("hats" + std::to_string(getpid()));
  std::filesystem::create_directories(folder);
  Engine::savePng((folder / "hats.png").string(), Engine::Image(8, 4, {255, 255, 255, 255}));
  std::ofstream(folder / "hats.txt") << "name\tx\ty\twidth\theight\tpivot x\tpivot y\tdensity\n"
                                     << "npc/veilhat_f\t0\t0\t8\t4\t4\t14\t10\n";
  Engine::Pictures::open(folder.string());
  auto hat = ThingMgr::Instance->AddItemThing(small->at(5, 5), "Item_VeilHat");
  EXPECT_EQ(ItemView::spriteOf(*hat)->pivot(), Vec2(4, 2));
  Engine::Pictures::close();
  std::filesystem::remove_all(folder);
}
