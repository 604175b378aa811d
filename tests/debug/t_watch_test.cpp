/*
 * Checks that TWatch adds up time and calls of repeated runs under one name, and that ShowAll
 * prints the totals to stderr and then forgets them.
 */
#include "debug/switches/t_watch.h"

#include <thread>

namespace Tolvaran {
namespace {

TEST(TWatch, AddsUpAndCounts) {
  for (int i = 0; i < 2; ++i) {
    TWatch::StartWatch("paths");
    std::this_thread::sleep_for(std::chrono::milliseconds(6));
    TWatch::StopWatch();
  }
  TWatch::StartWatch("jobs");
  std::string text = TWatch::GetLog("paths").str();
  int time = 0, calls = 0;
  EXPECT_EQ(sscanf(text.c_str(), "paths use time %dms call:%d", &time, &calls), 2) << text;
  // Each of the two runs sleeps at least 6 ms, so their sum can't be below 12.
  EXPECT_GE(time, 12);
  EXPECT_EQ(calls, 2);
  testing::internal::CaptureStderr();
  TWatch::ShowAll();
  text = testing::internal::GetCapturedStderr();
  EXPECT_LT(text.find("paths"), text.find("jobs"));
  EXPECT_TRUE(TWatch::GetLog("paths").isNull());
  EXPECT_THROW(TWatch::ShowAll("../x"), std::invalid_argument);
}

}  // namespace
}  // namespace Tolvaran
