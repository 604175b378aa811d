/*
 * Adds 10 an hour over simulated days and checks that daily comes near 24 * 10 = 240, drops to 0
 * after thirty idle days and recovers within two.
 */
#include "practice/recent_gain.h"

using namespace Tolvaran;

TEST(RecentGain, IsForgottenAfterALongPause) {
  RecentGain gain;
  float now = 0;
  const auto passDays = [&](float days, float hourly) {
    for (const float end = now + days * DaySeconds; now < end; now += HourSeconds) gain.add(hourly, now);
  };
  passDays(5, 10);
  EXPECT_NEAR(gain.daily(now), 240, 20);
  now += 30 * DaySeconds;
  EXPECT_EQ(gain.daily(now), 0) << "the next stage would be thousands of years away";
  passDays(2, 10);
  EXPECT_NEAR(gain.daily(now), 240, 20);
}
