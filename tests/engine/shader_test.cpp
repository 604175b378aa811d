/*
 * Draws through the engine's shaders into a tiny device and reads single pixels back, because the
 * packing of data into colours can only be checked by its result. Each drawing follows one order:
 * open the device, begin a queue or canvas, add to it, finish it, then capture. Further tests run
 * the same calls without a screen, cut pictures from sheets on disk, and check the plates that
 * stand in for missing pictures. Each test closes what it opened, since Device and Pictures are
 * shared by the whole program.
 */
#include <filesystem>
#include <fstream>

#include "core/script/faults.h"
#include "engine/draw/canvas.h"
#include "engine/draw/device.h"
#include "engine/draw/draw_queue.h"
#include "engine/draw/pictures.h"
#include "engine/light/light_map.h"

using namespace Tolvaran;
using namespace Tolvaran::Engine;

namespace {

constexpr Color32 red{255, 0, 0}, green{0, 255, 0}, white{255, 255, 255};

class ShaderTest : public testing::Test {
 protected:
  // A fatal failure in SetUp() keeps the test body from running, so nothing is drawn without a
  // device.
  void SetUp() override { ASSERT_TRUE(Device::open({.width = 32, .height = 32})); }
  void TearDown() override { Device::close(); }

  // A white picture over a black ground.
  Color32 drawn(const Material& material, Color32 color) {
    auto texture = make<Texture>(Image(100, 100, white), true);
    auto sprite = make<Sprite>(texture);
    DrawQueue queue;
    queue.begin({.size = 0.5f, .width = 32, .height = 32});
    // The queue is given the material's address, so the material must live until finish(). The
    // colour is not only a tint: the shaders under test read packed numbers from its channels.
    queue.add({.sprite = sprite, .order = {SortingLayer::Standing}, .color = color, .material = &material});
    queue.finish();
    return Device::capture().at(16, 16);
  }
};

// Allows two steps for the rounding of the graphics device. Alpha is not compared.
void expectNear(Color32 a, Color32 b, const char* what) {
  EXPECT_NEAR(a.r, b.r, 2) << what;
  EXPECT_NEAR(a.g, b.g, 2) << what;
  EXPECT_NEAR(a.b, b.b, 2) << what;
}

TEST_F(ShaderTest, BuildingsReadTheirPackedColour) {
  Material material("Sprites/Sprites-Stuff-NoArray");
  auto stuffs = make<Texture>(32, 32, white);
  // Each pixel is the colour of one stuff; smoothing would mix it with its neighbours.
  stuffs->setFilter(Filter::Nearest);
  // A stuff lies at its number plus one, counted along rows of 32: 5 + 1 = 6 is (6, 0), and 268 +
  // 1 = 269 = 8 * 32 + 13 is (13, 8).
  stuffs->setPixel(6, 0, red);     // stuff 5
  stuffs->setPixel(13, 8, green);  // stuff 268, which needs the ninth bit
  material.setTexture(propertyId("_StuffValue"), stuffs);
  material.setTexture(propertyId("_Mask"), Texture::white());

  // The four channels are the packed input, shown is the colour expected on a white picture. Alpha
  // holds the low eight bits of the stuff and the lowest bit of blue the ninth: 268 = 256 + 12
  // gives b = 1, a = 12. Bit 5 of green turns the stuff's colour on. The index of the building
  // fills other bits of green and blue, and 44 * 2 leaves the ninth bit at 0.
  struct Case {
    const char* what;
    uint8_t r, g, b, a;
    Color32 shown;
  } const cases[] = {
      {"own colour", 128, 0, 0, 5, white},
      {"colour of stuff 5", 128, 1 << 5, 0, 5, red},
      {"colour of stuff 268", 128, 1 << 5, 1, 12, green},
      {"the building's index changes nothing", 128, 1 << 5 | 2, 44 * 2, 5, red},
      {"waiting for materials", 128 | 2 << 5, 0, 0, 5, {102, 102, 102}},
  };
  for (const Case& c : cases) expectNear(drawn(material, {c.r, c.g, c.b, c.a}), c.shown, c.what);
  // The low five bits of red darken the picture; with all of them set, white must fall clearly
  // below 200.
  EXPECT_LT(drawn(material, {128 | 31, 0, 0, 5}).r, 200) << "burnt down";
}

TEST_F(ShaderTest, TreesLoseTheirLeaves) {
  constexpr int width = 4, place = 4;
  Material material("Sprites/Tree");
  auto values = make<Texture>(width, width, Color32{0, 0, 0, 0});
  values->setPixel(0, 0, {0, 255, 0, 255});                                                   // in leaf
  values->setPixel(1, 0, {0, 0, 0, 255});                                                     // bare
  // Places 4 and 5 are (0, 1) and (1, 1) in a table four wide.
  for (int i : {place, place + 1}) values->setPixel(i % width, i / width, {0, 255, 0, 255});  // the whole pictures
  material.setTexture(propertyId("_Value2D"), values);
  // The picture itself is white and this one is red, so the colour that comes out tells which of
  // the two the shader chose.
  material.setTexture(propertyId("_Next"), make<Texture>(Image(4, 4, red), true));
  // The width is split: its two lowest bits go to the top of blue, the rest to green from bit 3
  // on. For 4 that is 0 and 1 << 3 = 8. The place is stored halved and less one, 4 / 2 - 1 = 1, so
  // it must be even and at least 2.
  constexpr uint8_t healthy = 15 << 4, widthHigh = (width >> 2) << 3, widthLow = (width & 3) << 6,
                    entry = place / 2 - 1;
  expectNear(drawn(material, {healthy, widthHigh, widthLow, entry}), white, "in leaf");
  // The low bits of green hold the tree's own index. Index 1 reads the pixel set as bare above, so
  // the second picture appears.
  expectNear(drawn(material, {healthy, widthHigh | 1, widthLow, entry}), red, "bare");
  expectNear(drawn(material, {0, widthHigh | 1, widthLow, entry}), {61, 0, 0}, "burnt");
}

TEST_F(ShaderTest, NightAndFogDarkenTheMap) {
  // Makes a new map and queue for each call, so no lamp or fog is left from the one before. Ground
  // and daylight are grey, so red alone stands for the brightness.
  auto at = [&](Color day, uint8_t fog, std::vector<Lamp> lamps) {
    LightMap light;
    light.setAmbient(day);
    light.setFog(std::vector<uint8_t>(16, fog), 4);
    light.setLamps(std::move(lamps));
    DrawQueue queue;
    queue.begin({.center = {2, 2}, .size = 2, .width = 32, .height = 32, .background = {0.8f, 0.8f, 0.8f}});
    light.draw(queue);
    queue.finish();
    return int(Device::capture().at(16, 16).r);
  };
  // The ground is 0.8 * 255 = 204. Half the daylight leaves 102, and a fifth would leave about 41
  // if the lamp did not lift it above 150.
  EXPECT_NEAR(at({1, 1, 1}, 0, {}), 204, 3);
  EXPECT_NEAR(at({0.5f, 0.5f, 0.5f}, 0, {}), 102, 3);
  EXPECT_GT(at({0.2f, 0.2f, 0.2f}, 0, {{.at = {2, 2}}}), 150);
  // Fog of 127 out of 255 leaves less than half of the light, which would be 102. Full fog leaves
  // nothing, whatever lamps stand there.
  EXPECT_NEAR(at({1, 1, 1}, 127, {}), 92, 6);
  EXPECT_EQ(at({1, 1, 1}, 255, {{.at = {2, 2}}}), 0);
  const Raised afterMods(Faults::afterMods);
  EXPECT_EQ(at({0.2f, 0.2f, 0.2f}, 255, std::vector<Lamp>(1000, {.at = {2, 2}, .radius = 1.8f})), 0)
      << "a street of lanterns";
}

TEST(NoScreen, EverythingCanBeCalled) {
  // Without a screen the calls below must neither fail nor draw; capture() still gives a picture,
  // and it is black.
  ASSERT_TRUE(Device::open({.screen = Screen::None}));
  EXPECT_FALSE(Device::drawing());
  auto target = Texture::target(8, 8);
  auto sprite = make<Sprite>(make<Texture>(8, 8));
  Material material("Ground");
  material.setTexture(propertyId("_Snow"), target);
  DrawQueue queue;
  queue.begin({});
  queue.add({.sprite = sprite, .order = {SortingLayer::Ground}, .material = &material});
  LightMap light;
  light.draw(queue);
  queue.finish(target);
  Canvas canvas;
  canvas.begin(100, 100);
  canvas.picture(*sprite, {0, 0, 10, 10});
  canvas.finish();
  Device::present();
  EXPECT_EQ(Device::capture().at(5, 5), Color32(0, 0, 0));
  Device::close();
}

TEST(Pictures, ComeFromSheetsAlsoInALaterContext) {
  // The process number keeps test runs at the same time out of each other's folder.
  auto folder = std::filesystem::temp_directory_path() / ("pictures" + std::to_string(getpid()));
  std::filesystem::create_directories(folder);
  const char* const titles = "name\tx\ty\twidth\theight\tpivot x\tpivot y\tdensity\n";
  Image sheet(8, 4, red);
  for (int x = 4; x < 8; x++) sheet.at(x, 3) = green;  // the upper edge of the second picture
  savePng((folder / "some.png").string(), sheet);
  // The stream is a temporary and closes at the end of its statement, so the table is complete on
  // disk before Pictures::open() reads it.
  std::ofstream(folder / "some.txt") << titles << "Res/One\t0\t0\t4\t4\t2\t4\t4\nres/two\t4\t0\t4\t4\t2\t4\t4\n";
  std::ofstream(folder / "broken.png") << "not a picture";
  std::ofstream(folder / "broken.txt") << titles << "res/broken\t0\t0\t9\t9\t0\t0\t1\n";
  Pictures::open(folder.string());
  EXPECT_TRUE(Pictures::exists("RES/one"));
  EXPECT_EQ(Pictures::sheetOf("res/two"), "some");
  // Names come back in lower case and sorted. The broken one is listed because its table can be
  // read; only find() discovers that its sheet is no picture.
  EXPECT_EQ(Pictures::names("res/"), (std::vector<std::string>{"res/broken", "res/one", "res/two"}));
  EXPECT_EQ(Pictures::find("res/broken"), nullptr);
  Sprite* two = Pictures::find("res/two");
  ASSERT_TRUE(two);
  // The table counts the pivot from the upper edge, the sprite from the lower one: 4 - 4 = 0.
  EXPECT_EQ(two->pivot(), Vec2(2, 0));
  // The same sprite is drawn in two devices one after the other. What the first held on the
  // graphics side is gone when it closes, so the picture must be handed over anew.
  for (int context = 0; context < 2; context++) {
    ASSERT_TRUE(Device::open({.width = 4, .height = 4}));
    Canvas canvas;
    canvas.begin(4, 4);
    canvas.picture(*two, {0, 0, 4, 4});
    canvas.finish();
    Image shown = Device::capture();
    EXPECT_EQ(shown.at(1, 3), green) << context;
    EXPECT_EQ(shown.at(1, 0), red) << context;
    Device::close();
  }
  Pictures::close();
  std::filesystem::remove_all(folder);
}

TEST(Pictures, MissingOnesAreShownByTheirCharacter) {
  EXPECT_FALSE(Pictures::exists("res/nothing"));
  EXPECT_EQ(Pictures::find("res/nothing"), nullptr);
  Sprite* plate = Pictures::get("res/nothing");
  ASSERT_TRUE(plate);
  // Case and the kind of slash make no difference, so both spellings share one plate.
  EXPECT_EQ(plate, Pictures::get("RES\\Nothing"));
  Pictures::setCaptions([](std::string_view) { return "药"; });
  Sprite* herb = Pictures::get("res/herb");
  // The caption has one character and the other text two, yet the plate is the same: it goes by
  // the first character.
  EXPECT_EQ(herb, Pictures::plate("药草"));
  EXPECT_FALSE(herb->texture()->image().pixels == plate->texture()->image().pixels);
  // The plate's corner is clear and its inside solid.
  EXPECT_EQ(herb->texture()->pixel(0, 0).a, 0);
  EXPECT_EQ(herb->texture()->pixel(32, 32).a, 255);
  Pictures::close();
}

}  // namespace
