// Passes whenever the test program builds and runs at all.
TEST(Build, Works) { EXPECT_EQ(1 + 1, 2); }
