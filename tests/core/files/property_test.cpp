/*
 * Checks that dotted names build a tree in which a node has either a value or nodes, and that the
 * later line wins.
 */
#include "core/files/property.h"

using namespace Tolvaran::VUD;

TEST(KPropertyReader, NodesHaveAValueOrNodes) {
  KProperty root = KPropertyReader::OpenString("# comment\na.b = 1\n\nc = x \\# y # z\nd = 2\nd.e = 3\na = 4");
  EXPECT_EQ(root.GetValue<int>("a", 0), 4);
  // a = 4 has replaced the node that held b.
  EXPECT_EQ(root.GetValue<int>("a.b", 7), 7);
  EXPECT_EQ(root.GetValue<int>("d.e", 0), 3);
  EXPECT_EQ(root.GetValue<std::string>("c", ""), "x # y");
  EXPECT_THROW(root.GetValue<int>("c", 0), PropertyError);
  for (const char* bad : {"a", "a1=2", ".a=1", "a..b=1", "=1"})
    EXPECT_THROW(KPropertyReader::OpenString(bad), PropertyError) << bad;
}
