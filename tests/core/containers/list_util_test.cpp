/*
 * Checks helpers for lists, nested dictionaries and ranges read from XML, each by a small input
 * with a known result.
 */
#include "core/containers/list_util.h"

#include "core/containers/min_max.h"
#include "core/xml/xml.h"

using namespace Tolvaran;

TEST(ListUtil, ListsAndKeys) {
  List<int> list{1, 2, 3, 4};
  // The last entry fills the gap: 1 2 3 4 becomes 4 2 3, and resizing to four appends a 9.
  KExtensionMethods::SwapRemove(list, 0);
  ListExtra::Resize(list, 4, 9);
  EXPECT_THAT(list.items(), testing::ElementsAre(4, 2, 3, 9));

  Dict<int, List<int>> groups;
  l2d::Parse(list, groups, [](int n) { return n % 2; });
  EXPECT_THAT(groups[0].items(), testing::ElementsAre(4, 2));

  // The limit counts characters and not bytes.
  EXPECT_EQ(DataTools_l::GetMaxDes("一二三四", 3), "一二三...");
  // What is no number becomes 0.
  EXPECT_THAT(DataTools_l::StringArrayToIntArray({"3", "x", "-2"}).items(), testing::ElementsAre(3, 0, -2));
  // Equal although the repeats differ: how often a value occurs isn't compared.
  EXPECT_TRUE(DataTools_l::ContrastTwoList(List<int>{1, 1, 2}, List<int>{1, 2, 2}));
}

TEST(DFSEnumerator, AllKeysOfEachValue) {
  Dict<Str, Dict<int, float>> levels{{"a", {{1, 0.5f}, {2, 1.5f}}}, {"b", {}}};
  std::string told;
  DFSEnumerator::each(levels,
                      [&](const Str& a, int b, float value) { told += formatText("{0}{1}={2} ", a, b, value); });
  // "b" has no inner keys, so it is never told.
  EXPECT_EQ(told, "a1=0.5 a2=1.5 ");
}

TEST(MinMaxValue, IsReadFromDefinitions) {
  auto range = fromXml<MinMaxValue<float>>("<MinMaxValue Min='0.5' Max='2'/>");
  EXPECT_EQ(range->Min + range->Max, 2.5f);
  EXPECT_EQ(classOf<MinMaxValue<int>>(), MinMaxValue<int>::classInfo());
  // Here a malformed number is an error.
  EXPECT_ANY_THROW(fromXml<MinMaxValue<int>>("<MinMaxValue Min='x'/>"));
}
