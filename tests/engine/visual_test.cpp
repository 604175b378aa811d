/*
 * Builds small scenes in an app that draws into memory, runs frames and compares single pixels or
 * positions. The fixture's camera stands at (10, 20) with size 5, so 10 units fill the 200 rows
 * and one unit is 20 pixels. Without graphics the tests of the fixture are skipped. The brush test
 * paints directly on a texture and needs no app.
 */
#include <set>

#include "engine/app/app.h"
#include "engine/draw/brush.h"
#include "engine/scene/scene_object.h"
#include "engine/visual/camera.h"
#include "engine/visual/figure_renderer.h"
#include "engine/visual/light.h"
#include "engine/visual/line_renderer.h"
#include "engine/visual/particles.h"
#include "engine/visual/photograph.h"
#include "engine/visual/sprite_renderer.h"
#include "engine/visual/text_label.h"
#include "engine/visual/weather.h"

using namespace Tolvaran;
using namespace Tolvaran::Engine;

namespace {

struct VisualTest : testing::Test {
  void SetUp() override {
    try {
      // A skip here keeps the test body from running, but TearDown still does, so finish also
      // follows a start that failed.
      App::start({.screen = Screen::Memory, .width = 320, .height = 200});
    } catch (const std::exception&) { GTEST_SKIP() << "no graphics on this machine"; }
    camera = SceneObject::create("camera")->add<Camera>();
    camera->object()->setPosition({10, 20, -300});
    camera->size = 5;
  }
  void TearDown() override { App::finish(); }

  // The texture is white, so the sprite shows its colour unchanged. The square is one unit wide
  // around its place.
  SpriteRenderer* square(Vec3 at, Color32 color) {
    auto sprite = SceneObject::create("square")->add<SpriteRenderer>();
    sprite->object()->setPosition(at);
    sprite->sprite = make<Sprite>(make<Texture>(100, 100, Color32{255, 255, 255}));
    sprite->color = color;
    return sprite;
  }
  // Draws a frame first, so changes made just before are visible. Each call therefore also moves
  // the app on by a frame.
  Color32 pixelAt(Vec3 world) {
    App::frame();
    Vec3 screen = camera->worldToScreen(world);
    return Device::capture().at(int(screen.x), int(screen.y));
  }
  Camera* camera = nullptr;
};
constexpr Color32 Red{255, 0, 0}, Blue{0, 0, 255};

}  // namespace

TEST_F(VisualTest, CameraTurnsPlacesIntoPixelsAndBack) {
  EXPECT_EQ(camera->worldToScreen({10, 20, 0}).xy(), Vec2(160, 100));
  EXPECT_EQ(camera->worldToScreen({10, 25, 0}).xy(), Vec2(160, 200));
  // The view is 320 / 20 = 16 units wide and 10 high, so its lower left corner is (10 - 8, 20 -
  // 5).
  EXPECT_EQ(camera->worldToViewport({2, 15, 0}).xy(), Vec2(0, 0));
  EXPECT_NEAR(distance(camera->screenToWorld({0, 0}), {2, 15, 0}), 0, 1e-5);
  EXPECT_EQ(Camera::main(), camera);
  for (float anything : {0.f, NAN, 1e30f}) {  // of a script
    camera->size = anything;
    // A NaN fails this comparison too, so the way to the world and back must give a number for any
    // size, within a pixel.
    EXPECT_NEAR(camera->worldToScreen(camera->screenToWorld({40, 50})).x, 40, 1);
  }
}

TEST_F(VisualTest, CopiesOfACameraDontAllDraw) {
  // The copies must not pile up: after a frame fewer than 20 cameras are left, and the original is
  // still the main one.
  for (int i = 0; i < 1000; ++i) camera->object()->copy();
  App::frame();
  EXPECT_LT(Camera::all().size(), 20u);
  EXPECT_EQ(Camera::main(), camera);
}

TEST_F(VisualTest, TheNearerSpriteCoversTheFartherOne) {
  // The camera looks from z = -300, so the smaller z is nearer. The red square covers x from 9.5
  // to 10.5 and the blue one from 9.9 to 10.9, so 10.2 lies in both and 10.7 only in the blue one.
  auto near = square({10, 20, -1}, Red);
  auto far = square({10.4f, 20, 1}, Blue);
  EXPECT_EQ(pixelAt({10.2f, 20, 0}), Red);
  EXPECT_EQ(pixelAt({10.7f, 20, 0}), Blue);
  // The sorting layer counts before the depth, so the farther square now comes on top.
  far->sortingLayer = SortingLayer::UI;
  EXPECT_EQ(pixelAt({10.2f, 20, 0}), Blue);
  far->object()->layer = 5;
  // Takes out the bit of layer 5 only, which hides the blue square and leaves the red one.
  camera->layerMask = ~(1 << 5);
  EXPECT_EQ(pixelAt({10.2f, 20, 0}), Red);
  camera->layerMask = 0;
  camera->background = {0, 1, 0, 1};
  EXPECT_EQ(pixelAt({10.2f, 20, 0}), Color32(0, 255, 0));
  near->object()->destroy();
}

TEST_F(VisualTest, APhotographCanBeLargerThanTheScreen) {
  square({12, 20, 0}, Red);
  auto large = photograph(*camera, 1600, 1000);
  ASSERT_TRUE(large);
  // With 1000 rows a unit has 100 pixels. The square is 2 units right of the middle, at 800 + 200,
  // and ends at 1050.
  EXPECT_EQ(large->at(1000, 500), Red);
  EXPECT_NE(large->at(1060, 500), Red);
  EXPECT_EQ(pixelAt({12, 20, 0}), Red) << "the camera draws on the screen again";
  EXPECT_FALSE(photograph(*camera, 100000, 10));
}

TEST_F(VisualTest, VerticalTextGrowsUpwardsAndShrinksWithTheMap) {
  auto label = SceneObject::create("gate")->add<TextLabel>();
  label->object()->setPosition({10, 18, 0});
  label->text = "山门大殿";
  label->size = 1;
  // Counts the rows with at least one pixel bright in red, which gives the height of the writing.
  // The background has to be dark for this.
  auto inkedRows = [] {
    App::frame();
    Image shown = Device::capture();
    std::set<size_t> rows;
    for (size_t i = 0; i < shown.pixels.size(); ++i)
      if (shown.pixels[i].r > 100) rows.insert(i / shown.width);
    return rows.size();
  };
  size_t flat = inkedRows();
  label->vertical = true;
  size_t high = inkedRows();
  EXPECT_GT(high, flat * 3);
  // Twice the size shows twice the world, so the writing must take half the rows. Three rows are
  // allowed for rounding at the edges.
  camera->size *= 2;
  EXPECT_NEAR(float(inkedRows()), float(high) / 2, 3) << "it doesn't shrink with what it is written on";
}

TEST(Brush, PaintsAlongItsWayAndStaysOnTheTexture) {
  auto paper = make<Texture>(20, 20, Blue);
  // The way ends far outside, and the paint must stop at the last column. Pixel (4, 9) is 1.4 from
  // the start and gets painted, while (1, 10) is 4 away and (10, 13) is 3 off the line.
  Brush{Red, 2}.stroke(*paper, {5, 10}, {500, 10});
  EXPECT_EQ(paper->pixel(19, 10), Red);
  EXPECT_EQ(paper->pixel(4, 9), Red);
  EXPECT_EQ(paper->pixel(1, 10), Blue);
  EXPECT_EQ(paper->pixel(10, 13), Blue);
}

TEST_F(VisualTest, AFigureCarriesWhatHangsOnItsPoints) {
  auto figure = SceneObject::create("npc")->add<FigureRenderer>();
  figure->object()->setPosition({10, 20, 3});
  auto head = figure->point("Bip001 Head");
  // Asking again for a point gives the same object, so what hangs on it stays attached.
  EXPECT_EQ(figure->point("Bip001 Head"), head);
  App::frames(2);
  EXPECT_GT(head->position().y, 20.5f);
  EXPECT_EQ(head->position().z, 3);
  figure->object()->setPosition({12, 20, 3});
  // The point follows the figure when a frame runs. It may sit a little to the side, as the pose
  // moves the head.
  App::frame();
  EXPECT_NEAR(head->position().x, 12, 0.3f);
}

// For the eye: TOLVARAN_PICTURE=out.png test_engine --gtest_filter='*Everything*'
TEST_F(VisualTest, EverythingTogether) {
  auto path = getenv("TOLVARAN_PICTURE");
  if (!path) GTEST_SKIP() << "only on demand";
  Device::resize(1280, 720);
  camera->background = {0.45f, 0.6f, 0.35f, 1};
  for (int i = 0; i < 6; ++i) {
    auto npc = SceneObject::create("npc")->add<FigureRenderer>();
    // Height and depth grow together, so figures standing higher up are also farther away.
    npc->object()->setPosition({4.f + i * 2, 18.f + i % 3, 18.f + i % 3});
    npc->sortingLayer = SortingLayer::Standing;
    npc->figure.facing = 180 - 60 * i;
    npc->figure.setSnow(i / 6.f);
    npc->figure.motion.play(i % 2 ? "Run" : "Idle");
    auto label = SceneObject::create("name", npc->point("Bip001 Head"))->add<TextLabel>();
    label->object()->setLocalPosition({0, 0.5f, 0});
    label->text = "弟子 " + std::to_string(i + 1);
  }
  auto line = SceneObject::create("path")->add<LineRenderer>();
  line->points = {{4, 17, 0}, {8, 16.5f, 0}, {14, 17, 0}};
  auto dust = SceneObject::create("dust")->add<Particles>();
  dust->object()->setPosition({15, 17, 0});
  dust->sprite = make<Sprite>(make<Texture>(10, 10, Color32{255, 255, 200}));
  dust->perSecond = 40;
  auto night = SceneObject::create("night")->add<LightRenderer>();
  night->map.setAmbient({0.4f, 0.4f, 0.6f, 1});
  auto lamp = SceneObject::create("lamp")->add<Light>();
  lamp->object()->setPosition({8, 19, 0});
  auto weather = SceneObject::create("weather")->add<Weather>();
  weather->rain = 0.3f;
  weather->snow = 0.3f;
  weather->wind = 3;
  camera->afterDrawing = [](Canvas& canvas) {
    canvas.fill({900, 300, 200, 120}, {0, 255, 0, 50});
    canvas.outline({900, 300, 200, 120}, 2, {0, 255, 0});
  };
  // Gives the particles, the weather and the motions two dozen or fewer steps to show something.
  // No pixel is compared; only the writing of the file is checked.
  App::frames(20);
  EXPECT_TRUE(savePng(path, Device::capture()));
}
