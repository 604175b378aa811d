/*
 * Changes a list's items, layout, position or selection and reads the outcome from its children at
 * once, with no frame in between. The fixture's numbers recur in the expectations: a Row is 20
 * high, the gap 2 and the view 100, so entries repeat every 22 and five of them touch the view. A
 * plain list has a child for each item; a virtual one has children just for items near the view,
 * so child and item indices differ and must be converted. The last tests turn to trees and to
 * handlers that interfere with a change.
 */
#include "tests/uikit/support.h"
#include "uikit/pointer.h"

namespace Tolvaran::UI {
namespace {

const std::vector<TestComponent> parts = {
    {"Row", "button", "title:text", "button:6"},
    {"Head", "label", "title:text"},
    {"Panel", "component", "list:list", "", "", {{"list", "Row", 2, {}}}},
};

// Members are made in the order they are declared: Panel can be created once the package is
// registered, and list is looked up in that panel. They go in reverse, so the panel's Ref is
// dropped before the package resets the Root. list is a plain reference and owns nothing.
struct Lists : testing::Test {
  Lists() {
    Root::instance()->resize(1440, 900);
    Root::instance()->showWindow(panel);
  }
  std::vector<float> tops() {
    std::vector<float> all;
    for (int i = 0; i < list.get_childCount(); ++i) all.push_back(list.getChildAt(i)->get_y());
    return all;
  }
  TestPackage package{
      parts,
      "Row w=80 h=20\n  title fill\nHead w=80 h=30\n  title fill\nPanel w=100 h=100\n  list w=100 h=100 gap=2\n"};
  Ref<Component> panel = Package::create("Panel");
  ListView& list = *dynamic_cast<ListView*>(panel->getChild("list"));
};

TEST_F(Lists, EntriesOfThePackageAndTheirPool) {
  ASSERT_EQ(list.get_childCount(), 2);
  Ref<Element> first = list.getChildAt(0);
  first->set_data("mine");
  first->set_text("one");
  dynamic_cast<Button*>(first.get())->set_selected(true);
  // Both Rows go to the pool. Head is not among them, while the call without a name asks for the
  // default Row and gets the one put in first, which keeps its data and text but not its
  // selection.
  list.removeChildrenToPool();
  auto head = list.addItemFromPool("Head");
  auto again = list.addItemFromPool();
  EXPECT_EQ(again, first) << "taken back from the pool";
  EXPECT_EQ(again->get_data(), Value("mine"));
  EXPECT_EQ(again->get_text(), "one");
  EXPECT_EQ(list.get_selectedIndex(), -1);
  EXPECT_EQ(list.getChildIndex(head), 0);
  // Head is 30 high, so the Row starts at 30 + 2 = 32. Once hidden, Head takes neither height nor
  // gap.
  EXPECT_EQ(tops(), (std::vector<float>{0, 32}));
  head->set_visible(false);
  EXPECT_EQ(again->get_y(), 0);
}

TEST_F(Lists, CountCallsTheRendererForEach) {
  std::vector<int> rendered;
  list.itemRenderer = [&](int index, Element* entry) {
    rendered.push_back(index);
    entry->set_text(std::to_string(index));
  };
  list.set_numItems(3);
  list.set_numItems(3);
  EXPECT_EQ(rendered, (std::vector<int>{0, 1, 2, 0, 1, 2}));
  list.set_numItems(1);
  EXPECT_EQ(list.get_childCount(), 1);
}

// Two rows take 10 + 4 + 10 = 24 of the height of 30, and pack=end leaves the other 6 at the top.
// The last entry thus stands at (20 + 4, 30 - 10) = (24, 20) for each count.
TEST(ListsPackedToTheirEnd, KeepThePlaceOfTheLastEntry) {
  TestPackage package{
      {parts[0], {"Panel", "component", "list:list", "", "", {{"list", "Row", 0, {}}}}},
      "Row w=20 h=10\n  title fill\nPanel w=100 h=100\n  list w=44 h=30 flow=grid cols=2 gap=4 pack=end\n"};
  Ref<Component> panel = Package::create("Panel");
  auto& list = *dynamic_cast<ListView*>(panel->getChild("list"));
  Root::instance()->showWindow(panel);
  for (int count = 1; count <= 4; ++count) {
    list.set_numItems(count);
    auto last = list.getChildAt(count - 1);
    EXPECT_EQ(Vec2(last->get_x(), last->get_y()), Vec2(24, 20)) << count;
  }
  EXPECT_EQ(list.getChildAt(0)->get_y(), 6);
}

// A plain list would need a million children and refuses. A virtual one needs those that touch the
// view, five at 22 each, and the bound leaves one to spare.
TEST_F(Lists, NeverTakeAllMemory) {
  EXPECT_THROW(list.set_numItems(1'000'000), std::length_error);
  list.setVirtual();
  list.set_numItems(1'000'000);
  EXPECT_LE(list.get_childCount(), 6);
}

// The callbacks hold the owner and the owner holds the list, a ring that reference counting alone
// would not free, so Dispose has to drop both callbacks. held keeps the list alive to the end, so
// a count of 1 cannot come from its destruction.
TEST_F(Lists, LetTheOwnerOfTheirRendererGoAtTheirEnd) {
  auto owner = std::make_shared<int>();
  Ref<ListView> held = &list;  // by that owner
  list.itemRenderer = [owner](int, Element*) {};
  list.itemProvider = [owner](int) { return Str(); };
  panel->Dispose();
  releaseEnded();
  EXPECT_EQ(owner.use_count(), 1);
}

TEST_F(Lists, VirtualRowsMoveWithTheView) {
  int calls = 0;
  list.itemRenderer = [&](int index, Element* entry) {
    ++calls;
    entry->set_text(std::to_string(index));
    entry->set_height(index % 2 ? 30 : 20);
  };
  list.setVirtual();
  list.set_numItems(10000);
  EXPECT_EQ(list.getChildAt(1)->get_text(), "1") << "up to date in the same line";
  EXPECT_LE(list.get_childCount(), 6);
  EXPECT_EQ(list.get_numItems(), 10000);
  // Even items are 20 high and odd ones 30: 20 + 2 + 30 + 2 = 54.
  EXPECT_EQ(tops()[2], 54);

  calls = 0;
  // The jump passes thousands of items, and the bound of 12 calls ensures that they are not
  // rendered on the way.
  list.scrollToView(5000, false, true);
  EXPECT_EQ(list.getChildAt(list.itemIndexToChildIndex(5000))->get_text(), "5000");
  EXPECT_LE(calls, 12);
  EXPECT_EQ(list.childIndexToItemIndex(0), list.getFirstItemInView());

  // A selection belongs to the item, not to the child showing it: 5000 stays selected out of view,
  // and the button that now shows item 0 must not look selected. Shrinking to 2 items removes 5000
  // and its selection.
  list.addSelection(5000);
  list.scrollToView(0);
  EXPECT_EQ(list.get_selectedIndex(), 5000);
  EXPECT_FALSE(dynamic_cast<Button*>(list.getChildAt(0))->get_selected());
  list.set_numItems(2);
  EXPECT_EQ(list.get_childCount(), 2);
  EXPECT_EQ(list.get_selectedIndex(), -1);
}

// At position 20, item 1 has ended at 10 while item 0, 40 high, still reaches into the view. Item
// 1 must keep its child, or item 2 would slide into its column. Columns start at 0 and 40 + 2 =
// 42.
TEST_F(Lists, ItemsStandAtTheirPlacesBesideOneThatEndsAboveTheView) {
  list.itemRenderer = [](int index, Element* entry) { entry->setSize(40, index == 1 ? 10 : 40); };
  list.set_flow(ListFlow::Grid);
  list.set_columns(2);
  list.setVirtual();
  list.set_numItems(10);
  list.get_scrollPane()->set_posY(20);
  for (int item = 0; item < 6; ++item) EXPECT_EQ(list.getChildAt(item)->get_x(), item % 2 * 42) << item;
}

TEST_F(Lists, ALongItemLeavesNoEmptyRoomBelowTheOthers) {
  list.itemRenderer = [](int index, Element* entry) { entry->set_height(index == 0 ? 900 : 20); };
  list.setVirtual();
  // In the first round the long item is the only one measured. The 39 added in the second must
  // still count as 22 each: 900 + 858 = 1758.
  for (int items : {1, 40}) {
    list.set_numItems(items);
    list.get_scrollPane()->scrollBottom();
  }
  EXPECT_EQ(list.get_scrollPane()->get_contentHeight(), 900 + 39 * 22);
  EXPECT_EQ(list.childIndexToItemIndex(list.get_childCount() - 1), 39);
  EXPECT_GE(list.get_childCount(), 4) << "the view is full";
}

// A virtual list learns these heights when the renderer runs. The last two items are 60 high after
// 38 of 20, so the content can grow while it scrolls to its end, and the position has to follow.
TEST_F(Lists, TheEndIsReachedWhateverTheLastItemsMeasure) {
  list.itemRenderer = [](int index, Element* entry) { entry->set_height(index < 38 ? 20 : 60); };
  list.setVirtual();
  list.set_numItems(40);
  auto& pane = *list.get_scrollPane();
  pane.scrollBottom();
  EXPECT_EQ(pane.get_posY() + pane.get_viewHeight(), pane.get_contentHeight());
  EXPECT_EQ(list.childIndexToItemIndex(list.get_childCount() - 1), 39);
}

// Note asks for 50, but the list gives its items 500. There the long text fits in one line, so its
// height must equal that of a single letter.
TEST(ListItems, AreAsHighAsTheirTextIsAtTheWidthThatTheListGives) {
  TestPackage package{
      {{"Note", "label", "title:text"}, {"Page", "component", "list:list", "", "", {{"list", "Note", 1, {}}}}},
      "Note flow=col w=50\n  title w=* wrap\nPage w=600 h=300\n  list fill flow=col iw=500\n"};
  Ref<Component> page = Package::create("Page");
  Root::instance()->showWindow(page);
  Element* note = dynamic_cast<ListView*>(page->getChild("list"))->getChildAt(0);
  note->set_text("x");
  const float line = note->get_height();
  note->set_text("a few words that need several lines in fifty pixels");
  EXPECT_EQ(note->get_height(), line);
}

TEST_F(Lists, AfterTheLastItemOfALoopComesTheFirst) {
  list.itemRenderer = [](int index, Element* entry) { entry->set_text(std::to_string(index)); };
  list.setVirtual(true);
  list.set_numItems(6);  // 22 high each, in a view of 100
  auto& pane = *list.get_scrollPane();
  auto shown = [&] {
    std::string all;
    for (int i = 0; i < 5; ++i) all += list.getChildAt(i)->get_text().str();
    return all;
  };
  EXPECT_EQ(list.get_numItems(), 6);
  EXPECT_EQ(shown(), "01234");
  // Six items of 22 make a round of 132. Going back 44 brings two items before item 0, and 20
  // steps of 66 are 1320, ten whole rounds, so the same items show again.
  pane.set_posY(pane.get_posY() - 44);
  EXPECT_EQ(shown(), "45012") << "before the first stands the last";
  for (int i = 0; i < 20; ++i) pane.set_posY(pane.get_posY() + 66);
  EXPECT_EQ(shown(), "45012") << "ten times round";
  list.scrollToView(5, false, true);
  EXPECT_EQ(list.getFirstItemInView(), 5);
  EXPECT_EQ(shown(), "50123");
}

TEST_F(Lists, SelectionByClickAndByCode) {
  list.set_numItems(4);
  int clicks = 0;
  list.onClickItem().add([&] { ++clicks; });
  list.set_selectedIndex(2);
  EXPECT_EQ(clicks, 0);
  list.clickItem(1);
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(list.get_selectedIndex(), 1);
  // Item 1 stays selected when the mode changes, and clicks now toggle: 3 is added, then 1 is
  // taken away.
  list.set_selectionMode(SelectionMode::Multiple);
  list.clickItem(3);
  EXPECT_EQ(list.getSelection().Count(), 2);
  list.clickItem(1);
  EXPECT_EQ(list.get_selectedIndex(), 3);
}

TEST_F(Lists, ScrollingByDragIsNoClick) {
  package.layout("Row w=80 h=20\n  title fill\nPanel w=100 h=100\n  list w=100 h=100 gap=2 bar\n");
  list.set_numItems(50);
  int clicks = 0;
  list.onClickItem().add([&] { ++clicks; });
  auto& pointer = Pointer::instance();
  pointer.press({20, 80});
  pointer.move({20, 60});
  pointer.move({20, 40});
  pointer.release({20, 40});
  EXPECT_EQ(clicks, 0);
  EXPECT_GT(list.get_scrollPane()->get_posY(), 15);
  // From the top, one wheel step can be read directly as the position. The bottom is 50 * 22, less
  // the gap that no entry follows, less the view: 998.
  list.get_scrollPane()->scrollTop();
  EXPECT_TRUE(pointer.wheel({20, 40}, -1));
  EXPECT_EQ(list.get_scrollPane()->get_posY(), 60);
  list.get_scrollPane()->scrollBottom();
  EXPECT_EQ(list.get_scrollPane()->get_posY(), 50 * 22 - 2 - 100);
}

// Four rows end at 86 and a fifth would end at 108, past the view, so entries 4 and 5 begin a
// second page one view width to the right.
TEST_F(Lists, PagesStandSideBySide) {
  list.set_flow(ListFlow::Pages);
  list.set_columns(1);
  list.set_numItems(6);
  EXPECT_EQ(tops(), (std::vector<float>{0, 22, 44, 66, 0, 22}));
  EXPECT_EQ(list.getChildAt(4)->get_x(), 100);
}

// Padding is 10 at the sides and 5 above and below, so the fitted height is 5 + 20 + 2 + 20 + 5 =
// 52.
TEST_F(Lists, EntriesKeepToThePadding) {
  package.layout("Row w=80 h=20\n  title fill\nPanel w=100 h=100\n  list w=100 h=100 gap=2 pad=10,5\n");
  EXPECT_EQ(tops(), (std::vector<float>{5, 27}));
  EXPECT_EQ(list.getChildAt(0)->get_x(), 10);
  EXPECT_EQ(list.getChildAt(0)->get_width(), 80);
  list.resizeToFit();
  EXPECT_EQ(list.get_height(), 52);
}

TEST_F(Lists, TreesShowOneCellForEachVisibleNode) {
  auto tree = make<TreeView>();
  tree->set_defaultItem("Row");
  tree->nodeRenderer = [](TreeNode* node, Component* cell) { cell->set_text(std::to_string(node->id)); };
  auto node = [](int id) {
    auto n = make<TreeNode>();
    n->id = id;
    return n;
  };
  auto folder = node(1), last = node(4);
  tree->get_rootNode()->addChild(folder);
  tree->get_rootNode()->addChild(last);
  folder->addChild(node(2));
  folder->addChild(node(3));
  auto cells = [&] {
    std::string all;
    for (int i = 0; i < tree->get_childCount(); ++i) all += tree->getChildAt(i)->get_text().str();
    return all;
  };
  EXPECT_EQ(cells(), "14");
  folder->set_expanded(true);
  EXPECT_EQ(cells(), "1234");
  EXPECT_EQ(folder->getChildAt(0)->get_level(), 1);
  folder->addChildAt(node(5), 0);
  EXPECT_EQ(cells(), "15234");
  tree->selectNode(last);
  EXPECT_EQ(tree->get_selectedNode(), last);
  folder->set_expanded(false);
  EXPECT_EQ(cells(), "14");
  tree->get_rootNode()->removeChild(folder);
  EXPECT_EQ(cells(), "4");

  // kept is node 5, still a child of folder. Adding folder beneath it would close a ring and is
  // refused. A child does not keep its parent alive, and its pointer must turn null when the last
  // Ref to folder goes.
  Ref<TreeNode> kept = folder->getChildAt(0);
  EXPECT_THROW(kept->addChild(folder), std::invalid_argument);
  folder = nullptr;
  releaseEnded();
  EXPECT_EQ(kept->get_parent(), nullptr);
}

// Who hears that an entry comes or goes may change the list, or the tree, that is in the middle of it.
TEST_F(Lists, ChangeWhileTheyTellOfTheirEntries) {
  auto more = [&](Component* holder) {
    for (int i = 0; i < 100; ++i) holder->addChild(make<Element>());
  };
  list.itemRenderer = [&](int, Element* entry) {
    entry->on(EventType::AddedToStage).set([&] { list.removeChildren(); });
    entry->on(EventType::RemovedFromStage).set([&] { more(&list); });
  };
  list.set_numItems(4);
  // Four entries leave and each adds 100 elements, so 400 remain: what handlers add during a
  // removal is not removed by the same call. The calls after the check have no count to meet; they
  // just have to return.
  list.set_numItems(0);
  EXPECT_EQ(list.get_childCount(), 400);
  list.set_numItems(2);
  list.setVirtual();
  list.set_numItems(4);
  list.set_numItems(4);

  Ref<Component> window = make<Component>();
  Ref<TreeView> tree = make<TreeView>();
  tree->set_defaultItem("Row");
  window->addChild(tree);
  Root::instance()->showWindow(window);
  auto above = make<TreeNode>(true), node = make<TreeNode>();
  tree->get_rootNode()->addChild(above);
  // A node has a cell while its parent is open, and the handler below is set on that cell.
  above->set_expanded(true);
  above->addChild(node);
  // Ending at exactly 100 shows that node had left the children before its cell left the stage.
  // Had it still been counted, the loop would have stopped one short and 99 would remain.
  node->get_cell()->on(EventType::RemovedFromStage).set([&] {
    while (above->get_childCount() < 100) above->addChild(make<TreeNode>());
  });
  above->removeChild(node);
  EXPECT_EQ(above->get_childCount(), 100);
  above->removeChildren();
  EXPECT_EQ(above->get_childCount(), 0);
}

}  // namespace
}  // namespace Tolvaran::UI
