// Weathers come one of a kind, change the land while they last, and leave no trace.
#include "game/enums/event.h"
#include "map/affix_mgr.h"
#include "map/enums/map_property.h"
#include "map/enums/weather_kind.h"
#include "tests/support/small_map.h"

namespace Tolvaran {

TEST(Weathers, ARainChangesTheLandUntilItEnds) {
  SmallMap small(20);
  WeatherMapData& weather = *small.world->Weather;
  float before = small.map->GetMapProperty(g_emMapProperty::FertilityAddP);
  ASSERT_TRUE(weather.BeginWeather("Rainstorm"));
  EXPECT_EQ(weather.CurWeather, g_emWeatherKind::Rain);
  EXPECT_GT(small.map->GetMapProperty(g_emMapProperty::FertilityAddP), before);

  // The rainstorm is still on, so a weather that is begun without the second argument is refused.
  // With true, as in the next call, the new one comes and the old one goes.
  EXPECT_FALSE(weather.BeginWeather("Snow")) << "one of a kind";
  EXPECT_TRUE(weather.BeginWeather("SunnyDay", true)) << "drives the other away";
  // SunnyDay has just begun, and the kind is None all the same: CurWeather alone doesn't tell
  // whether a weather was begun.
  EXPECT_EQ(weather.CurWeather, g_emWeatherKind::None);
  EXPECT_TRUE(weather.BeginWeather("Rainstorm", true));

  EXPECT_TRUE(weather.StopWeather("Rainstorm"));
  EXPECT_FALSE(weather.StopWeather("Rainstorm")) << "is stopped already";
  // StopWeather is not asked to undo anything at once. The list and the fertility are checked only
  // after the clock has moved on and a Step has run, unlike with StopWeatherImmediate below.
  small.world->TolSecondD = 10;
  weather.Step(0.1f);
  EXPECT_TRUE(weather.Weathers.empty());
  EXPECT_NEAR(small.map->GetMapProperty(g_emMapProperty::FertilityAddP), before, 1e-5f);
}

TEST(Weathers, LeaveNoTraceOfWhatTheyDidNotDoYetWhenTheGameWasSaved) {
  SmallMap small(20);
  WeatherMapData& weather = *small.world->Weather;
  ASSERT_TRUE(weather.BeginWeather("Rainstorm", true));
  // The rain is on, but the land lacks its ShuiBroken and the weather has no record of what it
  // added. LoadInit has to add the property then, and the stop has to bring it back to 0, not
  // below.
  small.map->MapProperty.Remove(int(g_emMapProperty::ShuiBroken));
  weather.Weathers[0]->added = nullptr;  // as in a save from then
  weather.LoadInit(small.map);
  EXPECT_GT(small.map->GetMapProperty(g_emMapProperty::ShuiBroken), 0);
  EXPECT_TRUE(weather.StopWeatherImmediate("Rainstorm"));
  EXPECT_NEAR(small.map->GetMapProperty(g_emMapProperty::ShuiBroken), 0, 1e-5f);
}

TEST(Weathers, TakeNothingFromWhatAScriptHasSetSince) {
  SmallMap small(20);
  WeatherMapData& weather = *small.world->Weather;
  const auto fertility = [&] { return small.map->GetMapProperty(g_emMapProperty::FertilityAddP); };
  ASSERT_TRUE(weather.BeginWeather("Rainstorm", true));
  // Rain raises fertility, so taking its share from the 0 that was set here would leave a negative
  // number. Neither LoadInit may add the share again nor the stop subtract it.
  small.map->SetMapProperty(g_emMapProperty::FertilityAddP, 0);
  weather.LoadInit(small.map);
  EXPECT_NEAR(fertility(), 0, 1e-5f);
  EXPECT_TRUE(weather.StopWeatherImmediate("Rainstorm"));
  EXPECT_NEAR(fertility(), 0, 1e-5f);

  ASSERT_TRUE(weather.BeginWeather("Rainstorm", true));
  // Here the share of the rain is still in the sum: from 0 it goes to r, then to r + 3, and the
  // stop takes r away, which leaves 3.
  small.map->SetMapProperty(g_emMapProperty::FertilityAddP, fertility() + 3);  // a bit more, whatever the weather
  EXPECT_TRUE(weather.StopWeatherImmediate("Rainstorm"));
  EXPECT_NEAR(fertility(), 3, 1e-5f);
}

// Its mod may be gone, or an update have changed it.
TEST(Weathers, TakeBackWhatTheyAddedWhenTheyBegan) {
  SmallMap small(20);
  WeatherMapData& weather = *small.world->Weather;
  const auto fertility = [&] { return small.map->GetMapProperty(g_emMapProperty::FertilityAddP); };
  const float before = fertility();
  ASSERT_TRUE(weather.BeginWeather("Rainstorm", true));
  const float inRain = fertility();
  small.map->AddMapProperty(g_emMapProperty::FertilityAddP, 7);  // it was a stronger rain once
  // Land and record grow by the same 7, so they agree with each other but not with the definition.
  // LoadInit must take the surplus back: inRain + 7 becomes inRain.
  weather.Weathers[0]->added[g_emMapProperty::FertilityAddP] += 7;
  weather.LoadInit(small.map);
  EXPECT_NEAR(fertility(), inRain, 1e-5f);
  // No definition has this name, so LoadInit can go only by the record in added: it drops the
  // weather and takes back what the record holds.
  weather.Weathers[0]->Name = "RainOfAMod";
  weather.LoadInit(small.map);
  EXPECT_TRUE(weather.Weathers.empty());
  EXPECT_NEAR(fertility(), before, 1e-5f);
}

TEST(MapProperties, AreNothingLeftOfAnEndlessEffect) {
  SmallMap small(20);
  const auto warmth = [&] { return small.map->GetMapProperty(g_emMapProperty::TempAddV); };
  const float before = warmth(), endless = std::numeric_limits<float>::infinity();
  // In plain float arithmetic infinity + 2 - infinity is NaN, and the 2 would be lost. The endless
  // part must be kept apart from the finite sum for this to come out as before + 2.
  for (float change : {endless, 2.f, -endless}) small.map->AddMapProperty(g_emMapProperty::TempAddV, change);
  EXPECT_EQ(warmth(), before + 2);
}

// As a mod may have it: the weather's event is the one that brings the weather.
TEST(Weathers, BeginOnceThoughTheirEventCallsForThem) {
  SmallMap small(20);
  WeatherMapData& weather = *small.world->Weather;
  const auto fertility = [&] { return small.map->GetMapProperty(g_emMapProperty::FertilityAddP); };
  const float before = fertility();
  ASSERT_TRUE(weather.BeginWeather("Rainstorm"));
  // Measured in a run without the handler, to know what one rain adds.
  const float change = fertility() - before;
  ASSERT_TRUE(weather.StopWeatherImmediate("Rainstorm"));

  int calls = 0;
  const EventMgr::EventHandler call = [&](Thing*, List<Value>) {
    // Begins the same weather again from within its own event, and with true, which could even
    // drive out the one that is just beginning. The limit of 100 ends the recursion if
    // BeginWeather lets the calls through.
    if (++calls < 100) weather.BeginWeather("Rainstorm", true);
  };
  EventMgr::Instance->RegisterEvent(g_emEvent::FightDriverEvent, call);
  EXPECT_TRUE(weather.BeginWeather("Rainstorm"));
  // The handler refers to local variables, so it must be gone before they are.
  EventMgr::Instance->RemoveEvent(g_emEvent::FightDriverEvent, call);
  // Without this the test would also pass if the event was never raised.
  EXPECT_GT(calls, 0);
  EXPECT_EQ(weather.Weathers.Count(), 1);
  EXPECT_NEAR(fertility(), before + change, 1e-5f);
}

TEST(Weathers, TheSkyFollowsTheHour) {
  SmallMap small(20);
  WeatherMapData& weather = *small.world->Weather;
  small.world->DaySecond = 300;
  weather.temphour = 23;
  weather.Step(0.4f);
  // From 23 the hour goes 2 forward to 25, which is 1, and not 22 back.
  EXPECT_NEAR(weather.temphour, 1, 1e-4f) << "through midnight";
  // At 2 hours a step the 11 hours to noon take 6 steps; the steps after that must leave the hour
  // at 12.
  for (int i = 0; i < 20; ++i) weather.Step(0.4f);
  EXPECT_NEAR(weather.temphour, 12, 1e-4f);
}

// Scripts can set any day.
TEST(Weathers, ADayOutsideTheYearHasItsSeason) {
  SmallMap small(20);
  WeatherMapData& weather = *small.world->Weather;
  // The remainder of a negative number is negative in C++: with a year of 10 days, (3 - 10000) %
  // 10 is -7, where day 3 is wanted.
  small.world->YearDayCount = 3 - 1000 * weather.YearLength;
  EXPECT_NEAR(weather.GetSeasonPoint(), weather.GetSeasonPoint(3), 1e-3f);
  // INT_MIN has no positive counterpart in an int, so neither negating it nor subtracting from it
  // is possible without overflow.
  small.world->YearDayCount = INT_MIN;
  EXPECT_GE(weather.GetSeasonPoint(), 0);
  EXPECT_GE(weather.GetSeasonLingShaIncreaseSpeed(1, INT_MIN), 0);
}

TEST(Affixes, ValuesOfChosenOnesAddUp) {
  SmallMap small(10);
  AffixMgr affixes;
  affixes.InitConfig();
  affixes.SetAffix({"BeastsRise", "Invaders", "Unknown"});
  small.world->DayCount = 45;
  // Both are filled by the call and hold nothing before it.
  float rate;
  int level;
  affixes.GetAnimalToMonsterRateAndLevel(0.05f, 10, 0.01f, 0, rate, level);
  EXPECT_NEAR(rate, 0.09f, 1e-5f);
  EXPECT_EQ(level, 4);
  EXPECT_EQ(affixes.GetAffixDef("Invaders")->Effects.Count(), 2);
}

}  // namespace Tolvaran
