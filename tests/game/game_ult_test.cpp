/*
 * Checks the helpers of GameUlt that turn numbers, times and comparisons into words, pack lists of
 * integers and lay translated texts over definitions. The last test covers EventMgr, with a
 * subclass standing in for the world and the scripts. The language is a setting of the shared
 * TFMgr, so the number test sets it back to "cn" before the others run.
 */
#include "game/game_ult.h"

#include "assets/tf_mgr.h"
#include "core/xml/xml.h"
#include "defs/xml_text.h"
#include "game/enums/event.h"
#include "game/enums/fight_driver_event.h"
#include "game/event_mgr.h"
#include "save/records/sl_int_list.h"

using namespace Tolvaran;

TEST(GameUlt, ChineseNumbers) {
  // Digits are read in groups of four, so 150000 is 15 followed by 万. Only a bare ten drops its
  // leading 一: 10 is 十 but 11 is 一十一. Skipped places get no zero word, which makes 105 一百五.
  const std::pair<int, const char*> cases[] = {
      {0, "零"},
      {10, "十"},
      {11, "一十一"},
      {20, "二十"},
      {105, "一百五"},
      {1000, "一千"},
      {10000, "一万"},
      {100000, "十万"},
      {150000, "一十五万"},
      {1000000, "一百万"},
      {1234567, "一百二十三万四千五百六十七"},
      {200000000, "二亿"},
  };
  for (auto [number, text] : cases) EXPECT_EQ(GameUlt::Num2Chinese(number), text);
  EXPECT_EQ(GameUlt::Nums2BigString(2024), "贰零贰肆");
  // Tenths are rounded down, so 0.35 gives three, and anything above the whole stops at ten.
  EXPECT_EQ(GameUlt::GetRateString(0.35f) + GameUlt::GetRateString(3), "三成十成");
  TFMgr::Instance->lan = "en";
  EXPECT_EQ(GameUlt::Num2Chinese(25) + GameUlt::Num2BigString(4), "25Ⅳ");
  TFMgr::Instance->lan = "cn";
}

TEST(GameUlt, TimesFromNow) {
  // The clock stands at 500 and a day has 600 seconds, 25 to the hour. 100 more end today exactly
  // at 24; 700 more reach 1200, the end of tomorrow; 750 more reach 1250, which is 2 o'clock on
  // the day after.
  const std::pair<int, const char*> cases[] = {
      {100, "今天的24点"}, {101, "4个小时后"}, {700, "1天后的24点"}, {750, "2天后的2点"}};
  for (auto [seconds, text] : cases) EXPECT_EQ(GameUlt::timeFromNow(float(seconds), 500), text);
}

TEST(GameUlt, SignsForBetterAndWorse) {
  EXPECT_EQ(GameUlt::GetPlusFlagString(10, 10, 1), "无");
  // A difference of 2.5 units gives three signs, so a part of a unit counts.
  EXPECT_EQ(GameUlt::GetPlusFlagString(12.5f, 10, 1), "[color=#00FF00]+++[/color]");
  // Ten units below are still drawn with only five signs, and false leaves out the colour tag.
  EXPECT_EQ(GameUlt::GetPlusFlagString(0, 10, 1, false), "-----");
  EXPECT_EQ(GameUlt::GetFabaoValueDesc(6, 10), "[color=#FF0000]---[/color]");
  // Unlike GetPlusFlagString, equal values earn a single plus here.
  EXPECT_EQ(GameUlt::GetFabaoValueDesc(10, 10), "[color=#00FF00]+[/color]");
}

TEST(GameUlt, Texts) {
  // The limit counts characters, not the several bytes that each of them takes.
  EXPECT_EQ(GameUlt::CutString("天地玄黄", 3), "天地玄…");
  // Empty brackets are no tag and survive.
  EXPECT_EQ(GameUlt::RemoveHtmlAndUBBTag("X很[color=#ff0000]想要[/color]说<b>[]"), "X很想要说[]");
  EXPECT_EQ(GameUlt::Cn2Tw("爱abc发书楼"), "愛abc發書樓");
  EXPECT_EQ(GameUlt::ConvertToPercentage("12.5%"), 12.5f);
  // The percent sign is required; a bare number is refused instead of being read as a percentage.
  EXPECT_THROW(GameUlt::ConvertToPercentage("12.5"), std::invalid_argument);
  EXPECT_TRUE(GameUlt::CheckSpecialChar("a:b"));
  EXPECT_EQ(GameUlt::getMD5ByHashAlgorithm(""), "D41D8CD98F00B204E9800998ECF8427E");
}

TEST(GameUlt, PackedLists) {
  auto packed = GameUlt::SaveIntList({7, 3, 4, 5, 10, 11});
  EXPECT_EQ(packed->_mingrid, 3);
  EXPECT_EQ(packed->_nonearGrid.Count(), 1);
  List<int> values;
  GameUlt::LoadIntList(values, packed);
  // The order has to survive, although packing is built around the smallest value 3 and not the
  // first value 7.
  EXPECT_THAT(values.items(), testing::ElementsAre(7, 3, 4, 5, 10, 11));
  // The list still holds six values here, so loading must empty it first. Equal values are both
  // kept.
  GameUlt::LoadIntList(values, GameUlt::SaveIntList({5, 5}));
  EXPECT_THAT(values.items(), testing::ElementsAre(5, 5));
  // Even an empty list gives a record; only its _nearGrid is null.
  EXPECT_TRUE(GameUlt::SaveIntList({})->_nearGrid.isNull());
}

TEST(GameUlt, TextsOfAnotherLanguageReachTheirMembers) {
  auto texts = fromXml<XmlTexts>(
      "<Texts><List><Text "
      "Name='a'><sParam>new</sParam><nParam>many</nParam><Origin>too</Origin></Text></List></Texts>");
  Ref<XmlText> def = new XmlText;
  // Each child element goes to the member of its own name, and nParam standing between the two
  // must not keep Origin from arriving.
  GameUlt::FillText(def, texts->texts[0]);
  EXPECT_EQ(def->sParam + def->Origin, "newtoo");
}

namespace {
// Lets a test switch the world on and off and writes down what the scripts are told, as the
// event's number and the count of its values.
struct OpenEvents : EventMgr {
  bool open = true;
  std::string scripts;
  bool worldListens() const override { return open; }
  void tellScripts(g_emEvent id, Thing*, const List<Value>& objs) override {
    scripts += std::to_string(int(id)) + ":" + std::to_string(objs.Count());
  }
};
}  // namespace

TEST(EventMgr, HeardOnceWhileThereIsAWorld) {
  Ref<OpenEvents> events = new OpenEvents;
  std::string told;
  EventMgr::EventHandler handler = [&](Thing*, List<Value> objs) { told += objs[1].toText().str(); };
  events->RegisterEvent(g_emEvent::FightDriverEvent, handler);
  // Registering the same handler again must not make it heard twice, so told holds 1.5 once.
  events->RegisterEvent(g_emEvent::FightDriverEvent, handler);
  events->LuaRegisterEvent(g_emEvent::Step);
  events->FightDriverEventTrigger(g_emFightDriverEvent::Death, nullptr, 1.5f, 2, "a", "b", nullptr, 3);
  events->EventTrigger(g_emEvent::Step, nullptr, {0.1f});
  // With the world closed this trigger must reach nobody, or a second entry would follow 94:1.
  events->open = false;
  events->EventTrigger(g_emEvent::Step);
  EXPECT_EQ(told, "1.5");
  EXPECT_EQ(events->scripts, "94:1");
}
