/*
 * Builds components from short layout texts and compares the places of their elements with numbers
 * worked out by hand. A table covers the ways of placing; the tests after it change a page, a
 * flag, a position or the text itself on a living component and read the places again. They do so
 * without running a frame, except where a saved file has to be noticed. Faults in a text are
 * collected by the package and read from there.
 */
#include <filesystem>
#include <fstream>

#include "engine/app/frame.h"
#include "tests/uikit/support.h"
#include "uikit/dev_tools.h"

namespace Tolvaran::UI {
namespace {

struct Case {
  const char* what;
  const char* layout;                      // of the component "Box" with the images a, b, c and the group g
  // An entry is x, y, width and height, as place returns them. The test reads three of them, so a
  // case can't leave one out.
  std::vector<std::array<float, 4>> want;  // a, b, c
};

// A star takes what is left: in the row with a share, 100 less twice 10 of padding, two gaps of 5
// and the widths 10 and 20 makes 40. Spreading shares out the rest: 100 less 30 leaves 35 on
// either side of b. A wrapped line begins under the tallest element before it: 15 and the gap of 5
// make 20.
const Case cases[] = {
    {"each on its own",
     "Box w=100 h=50\n  a l=5 t=6 w=10 h=11\n  b r=5 b=6 w=10 h=11\n  c cx=0 cy=2 w=10 h=10\n",
     {{5, 6, 10, 11}, {85, 33, 10, 11}, {45, 22, 10, 10}}},
    {"edges on both sides",
     "Box w=100 h=50\n  a fill=3\n  b l=10 r=20 t=1 h=5\n  c l=1 w=5 t=4 b=6\n",
     {{3, 3, 94, 44}, {10, 1, 70, 5}, {1, 4, 5, 40}}},
    {"row with a share",
     "Box w=100 h=20 flow=row gap=5 pad=10,0\n  a w=10 h=10\n  b w=* h=10\n  c w=20 h=10\n",
     {{10, 0, 10, 10}, {25, 0, 40, 10}, {70, 0, 20, 10}}},
    {"two shares, centred across",
     "Box w=100 h=20 flow=row align=center\n  a w=* h=10\n  b w=* h=20\n  c w=20 h=*\n",
     {{0, 5, 40, 10}, {40, 0, 40, 20}, {80, 0, 20, 20}}},
    {"packed at the end",
     "Box w=100 h=20 flow=row pack=end gap=2\n  a w=10 h=5\n  b w=10 h=5\n  c w=10 h=5\n",
     {{66, 0, 10, 5}, {78, 0, 10, 5}, {90, 0, 10, 5}}},
    {"spread between the ends",
     "Box w=100 h=20 flow=row pack=between\n  a w=10 h=5\n  b w=10 h=5\n  c w=10 h=5\n",
     {{0, 0, 10, 5}, {45, 0, 10, 5}, {90, 0, 10, 5}}},
    {"column with a share of the height",
     "Box w=50 h=100 flow=col gap=10\n  a w=* h=20\n  b w=10 h=*\n  c w=10 h=10 self=end\n",
     {{0, 0, 50, 20}, {0, 30, 10, 50}, {40, 90, 10, 10}}},
    {"an anchored element takes no room",
     "Box w=100 h=20 flow=row\n  a fill\n  b w=10 h=5\n  c w=10 h=5\n",
     {{0, 0, 100, 20}, {0, 0, 10, 5}, {10, 0, 10, 5}}},
    {"wrapping lines",
     "Box w=50 h=50 flow=wrap gap=5\n  a w=20 h=10\n  b w=20 h=15\n  c w=20 h=10\n",
     {{0, 0, 20, 10}, {25, 0, 20, 15}, {0, 20, 20, 10}}},
    {"grid",
     "Box w=50 h=50 flow=grid cols=2 gap=2\n  a w=* h=10\n  b w=* h=10\n  c w=* h=10\n",
     {{0, 0, 24, 10}, {26, 0, 24, 10}, {0, 12, 24, 10}}},
    {"a group is its box",
     "Box w=100 h=50\n  row:g l=10 t=5 gap=2\n    a w=10 h=10\n    b w=10 h=12\n  c l=0 t=0 w=1 h=1\n",
     {{10, 5, 10, 10}, {22, 5, 10, 12}, {0, 0, 1, 1}}},
};

std::array<float, 4> place(Component& box, const char* name) {
  auto e = box.getChild(name);
  return {e->get_x(), e->get_y(), e->get_width(), e->get_height()};
}

const std::vector<TestComponent> boxes = {{"Box", "component", "a:image b:image c:image g:group", "Mode:3 Size:2"}};

TEST(Layout, PlacesElements) {
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    TestPackage package(boxes, c.layout);
    // Declared after the package, so it ends first in each round, before the next case brings its
    // own layout for the same name.
    Ref<Component> box = Package::create("Box");
    EXPECT_EQ(place(*box, "a"), c.want[0]);
    EXPECT_EQ(place(*box, "b"), c.want[1]);
    EXPECT_EQ(place(*box, "c"), c.want[2]);
  }
}

TEST(Layout, TakesTheSizeOfItsContent) {
  TestPackage package(boxes,
                      "Box flow=col pad=5 gap=1 minw=30\n  a w=10 h=10\n  b w=12 h=10\n  c w=10 h=10 on=Mode:1\n");
  Ref<Component> box = Package::create("Box");
  // The widest element and the padding make 12 + 10 = 22, so minw decides. The height is 5 + 10 +
  // 1 + 10 + 5 = 31 without c, which takes neither room nor gap until page 1 adds 11.
  EXPECT_EQ(box->get_width(), 30);
  EXPECT_EQ(box->get_height(), 31);
  box->getController("Mode")->set_selectedIndex(1);
  EXPECT_EQ(box->get_height(), 42);
}

TEST(Layout, HiddenElementsLeaveTheirRoom) {
  TestPackage package(boxes,
                      "Box w=100 h=20 flow=row\n  row:g\n    a w=10 h=10\n    b w=10 h=10 on=Mode:0\n  c w=10 h=10\n");
  Ref<Component> box = Package::create("Box");
  // The x of c tells how much room the group before it takes: 20 with both members, 10 with one, 0
  // when the group is hidden.
  auto x = [&](const char* name) { return box->getChild(name)->get_x(); };
  EXPECT_EQ(x("c"), 20);
  box->getController("Mode")->set_selectedIndex(2);
  EXPECT_EQ(x("c"), 10);
  EXPECT_TRUE(box->getChild("b")->get_visible()) << "pages leave the own flag alone";
  box->getController("Mode")->set_selectedIndex(0);
  box->getChild("a")->set_visible(false);
  EXPECT_EQ(x("c"), 10);
  box->getChild("g")->set_visible(false);
  EXPECT_EQ(x("c"), 0);
  box->getChild("g")->set_visible(true);
  EXPECT_EQ(x("c"), 10) << "a group brings back only what is visible itself";
}

TEST(Layout, AChineseSentenceBreaksBeforeItShrinks) {
  TestPackage package({{"Note", "component", "words:text"}}, "Note w=200 h=100\n  words w=120 h=60 wrap shrink\n");
  Ref<Component> note = Package::create("Note");
  auto words = dynamic_cast<TextField*>(note->getChild("words"));
  words->set_text("储物区");
  float line = words->get_textHeight();
  words->set_text("划出堆放物品的区域以后可照样再建");
  // Half as high again as a single line can't be reached without a break. The upper bound is the
  // box height of 60 and 1 for rounding.
  EXPECT_GT(words->get_textHeight(), line * 1.5f);
  EXPECT_LE(words->get_textHeight(), 61);
}

TEST(Layout, ATextThatOnePageShrinksIsWrappedOnTheOthers) {
  TestPackage package({{"Note", "component", "words:text", "Mode:2"}},
                      "Note w=200 h=100\n  words w=60 wrap\n    at Mode=1 w=190 h=20 shrink\n");
  Ref<Component> note = Package::create("Note");
  auto words = dynamic_cast<TextField*>(note->getChild("words"));
  words->set_text("划出堆放物品的区域以后可照样再建");  // without a blank
  float height = words->get_textHeight();
  note->getController("Mode")->set_selectedIndex(1);
  // Page 1 has one low box of 190 by 20 instead of a column 60 wide. Going back has to restore the
  // very same height, so nothing of the shrinking may stay behind.
  EXPECT_LT(words->get_textHeight(), height / 2);
  note->getController("Mode")->set_selectedIndex(0);
  EXPECT_EQ(words->get_textHeight(), height);
}

TEST(Layout, WhatCanScrollIsAsHighAsItsLinesBesideTheBar) {
  TestPackage package({{"Lines", "component", "a:image b:image"}, {"Page", "component", "lines:Lines"}},
                      "Lines w=* flow=wrap\n  a w=20 h=10\n  b w=20 h=10\nPage w=45 h=90 flow=col\n  lines w=* bar\n");
  Ref<Component> page = Package::create("Page");
  // Both images would fit side by side into 45 and make a height of 10. The bar leaves less than
  // the 40 they need, so there are two lines of 10.
  EXPECT_EQ(page->getChild("lines")->get_height(), 20);
}

// If only one of them measured its content twice, this would never end.
TEST(Layout, BoxesInBoxesAreMeasuredOnceEach) {
  std::string lines = "Box w=100 h=50\n";
  // Each level is indented one blank more and so lies inside the one before, with the five kinds
  // taking turns. If every level measured its content twice, that would make 2 to the power of 60
  // measurements.
  for (int depth = 1; depth <= 60; ++depth) {
    static constexpr const char* Kinds[] = {"row w=*", "grid w=* cols=1", "col w=*", "wrap w=*", "box w=*"};
    lines += std::string(depth, ' ') + Kinds[depth % std::size(Kinds)] + "\n";
  }
  TestPackage package(boxes, (lines + std::string(61, ' ') + "a w=* h=10\n").c_str());
  Ref<Component> box = Package::create("Box");
  EXPECT_EQ(place(*box, "a"), (std::array<float, 4>{0, 0, 100, 10}));
}

TEST(Layout, ListsInListsAreMeasuredOnceEach) {
  constexpr int Levels = 28;
  std::vector<std::string> names;
  // Filled completely before c_str is called on its strings, because a later push_back could move
  // them and leave those pointers dangling.
  for (int i = 0; i <= Levels; ++i) names.push_back("Level" + std::to_string(i));
  std::vector<TestComponent> levels = {{names[Levels].c_str(), "component", "a:image"}};
  std::string lines = names[Levels] + " flow=col\n  a w=10 h=10\n";
  // Runs from the innermost level outwards, so each component names the one made just before it as
  // the entry of its list.
  for (int i = Levels; i-- > 0;) {
    levels.push_back({names[i].c_str(), "component", "all:list", "", "", {{"all", names[i + 1].c_str(), 1}}});
    lines += names[i] + " flow=row pad=1\n  all w=* flow=grid iw=500\n";
  }
  TestPackage package(levels, lines.c_str());
  Ref<Component> outermost = Package::create(names[0]);
  // Each of the 28 levels adds its padding of 1 above and below: 10 + 56 = 66.
  EXPECT_EQ(outermost->get_height(), 10 + 2 * Levels);
}

TEST(Layout, PagesChangePlacesAndCodeWinsUntilThen) {
  TestPackage package(boxes, "Box w=100 h=20\n  a l=1 t=1 w=10 h=10\n    at Mode=1 l=50 w=20\n  b l=5 t=5 w=5 h=5\n");
  Ref<Component> box = Package::create("Box");
  auto mode = box->getController("Mode");
  mode->set_selectedIndex(1);
  // The page gives l and w alone, so y and height still come from the line above it.
  EXPECT_EQ(place(*box, "a"), (std::array<float, 4>{50, 1, 20, 10}));
  box->getChild("a")->set_x(33);
  // Hiding another element has the box laid out anew, and this must not put a back from 33 to 50.
  // Only the change of page does away with what code has set.
  box->getChild("b")->set_visible(false);
  EXPECT_EQ(place(*box, "a"), (std::array<float, 4>{33, 1, 20, 10}));
  mode->set_selectedIndex(0);
  EXPECT_EQ(place(*box, "a"), (std::array<float, 4>{1, 1, 10, 10}));
}

TEST(Layout, MovingAGroupMovesItsMembers) {
  TestPackage package(boxes, "Box w=100 h=50\n  row:g l=10 t=5\n    a w=10 h=10\n    b w=10 h=10\n");
  Ref<Component> box = Package::create("Box");
  box->getChild("g")->setPosition(40, 7);
  // Members have their places in the coordinates of Box and not of the group, so they have to be
  // moved along: a to 40, and b to 50 behind its width of 10.
  EXPECT_EQ(place(*box, "a"), (std::array<float, 4>{40, 7, 10, 10}));
  EXPECT_EQ(place(*box, "b"), (std::array<float, 4>{50, 7, 10, 10}));
}

TEST(Layout, AFaultyFileLeavesTheOldOneStanding) {
  TestPackage package(boxes, "Box w=100 h=50\n  a l=1 t=1 w=10 h=10\n");
  Ref<Component> box = Package::create("Box");
  // The text goes on calling it a, so a new layout has to find the element without relying on its
  // present name.
  box->getChild("a")->set_name("renamed");
  package.layout("Box w=100 h=50\n  a l=2 t=1 w=10 h=10\n  nobody l=1\n");
  ASSERT_EQ(Package::errors().size(), 1u);
  EXPECT_THAT(Package::errors()[0], testing::StartsWith("test.ui:3:"));
  // The line for a was good and asked for 2, but one fault rejects the text as a whole, so nothing
  // of it is applied.
  EXPECT_EQ(place(*box, "renamed")[0], 1);
  package.layout("Box w=100 h=50\n  a l=2 t=1 w=10 h=10\n");
  EXPECT_EQ(place(*box, "renamed")[0], 2) << "living components follow a good one";
}

TEST(Layout, SavedFilesAreReadAnewForDevelopers) {
  TestPackage package(boxes, "Box w=100 h=50\n  a l=1 t=1 w=10 h=10\n");
  Ref<Component> box = Package::create("Box");
  DevTools::start(package.folder());
  auto save = [file = package.folder() + "/test.ui"](const char* text) {
    auto before = std::filesystem::last_write_time(file);
    std::ofstream(file) << text;
    // Two saves may fall within one step of the file system's clock. Setting the time 1 s on makes
    // sure that the change can be seen.
    std::filesystem::last_write_time(file, before + std::chrono::seconds(1));
    // 40 frames of 0.02 s give the watcher 0.8 s to notice the file.
    for (int i = 0; i < 40; ++i) Engine::Frame::run(0.02);
  };
  save("Box w=100 h=50\n  a l=2 t=1 w=10 h=10\n");
  EXPECT_EQ(place(*box, "a")[0], 2);
  save("Box w=100 h=50\n  a l=3 t=1 w=10 h=10\n  nobody l=1\n");
  EXPECT_EQ(place(*box, "a")[0], 2);
  EXPECT_THAT(Package::errors(), testing::ElementsAre(testing::StartsWith("test.ui:3:")));
  Engine::Frame::clear();
}

TEST(Layout, ReportsWhatIsWrong) {
  // The words inf and nan are here because common number parsers accept them, while a layout can't
  // calculate with them.
  struct {
    const char* text;
    const char* error;
  } faults[] = {
      {"Box w=wide\n", "test.ui:1: w=wide: a number expected"},
      {"Box w=inf\n", "test.ui:1: w=inf: a number expected"},
      {"Box\n  a h=nan\n", "test.ui:2: h=nan: a number expected"},
      {"Box colour=red\n", "test.ui:1: unknown word \"colour\""},
      {"Box\n  a on=Nothing:1\n", "test.ui:2: Box has no controller Nothing"},
      {"Box\n  a text=\"open\n", "test.ui:2: a quote is not closed"},
      {"Box\n  a\n  a\n", "test.ui:3: a is placed twice"},
      {"Box\nBox\n", "test.ui:2: Box stands in line 1, too; the later one counts"},
  };
  TestPackage package(boxes, "Box\n");
  Ref<Component> box = Package::create("Box");
  for (auto& fault : faults) {
    package.layout(fault.text);
    // ElementsAre wants this one message and no other, so the faults of one text have to be gone
    // when the next is read.
    EXPECT_THAT(Package::errors(), testing::ElementsAre(fault.error));
  }
}

}  // namespace
}  // namespace Tolvaran::UI
