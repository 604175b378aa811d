/*
 * Checks the static tables and text helpers of GameDefine by calling them with fixed input and
 * comparing the results. Lookups in step tables come first, then table sizes, element relations,
 * turns of formation slots, and the words made for values and stories. Most calls depend on their
 * arguments alone, but the element test flips a switch in RuntimeVar and the story test fills a
 * temporary dictionary. Both are shared by later calls, so each test puts them back at its end.
 */
#include "game/define/game_define.h"
#include "assets/tf_mgr.h"
#include "defs/enums/cust_item_type.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/element_relation.h"
#include "defs/enums/fengshui_rank.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_skill_type.h"
#include "game/define/time_words.h"
#include "game/runtime_var.h"
#include "map/grid_mgr.h"
#include "npc/enums/npc_sex.h"
#include "practice/enums/mind_state_level.h"
#include "things/enums/item_lable.h"

using namespace Tolvaran;
using G = GameDefine;

TEST(GameDefine, StepsGiveTheHighestThatIsReached) {
  // A step counts as reached at its exact value: 6000 gives 8, while 5999 falls through to 9.
  EXPECT_EQ(G::GetValueByMap(G::GoldDanLevel, 6000), 8);
  EXPECT_EQ(G::GetValueByMap(G::GoldDanLevel, 5999), 9);
  EXPECT_EQ(G::GetValueByMap(G::mapYinyangLevel, 0.5f), 5);
  EXPECT_EQ(G::GetValueByMap(G::mapYinyangLevel, 0.00001f), 8);
  EXPECT_EQ(G::GetValueByMap(G::UnLockScore2Level, 129), 1);
  EXPECT_EQ(G::GetValueByMap(G::TangMasterPressureDesc, -1), "小");  // below all: the last
  EXPECT_EQ(G::GetRoomFengshui(-100001), g_emFengshuiRank::None);
  // A table without steps yields 0 rather than failing.
  EXPECT_EQ(G::GetValueByMap(G::Steps<int>{}, 5), 0);
  // Values between two steps are interpolated, hence the fraction. Outside the table the end
  // values hold: 1e9 gives 48 and -5 gives 1.
  EXPECT_FLOAT_EQ(G::GetLinearValueByMap(G::GodCityArea, 240000), 24.5f);
  EXPECT_FLOAT_EQ(G::GetLinearValueByMap(G::GodCityArea, 1e9f), 48);
  EXPECT_FLOAT_EQ(G::GetLinearValueByMap(G::GodCityArea, -5), 1);
}

TEST(GameDefine, TablesAreWhole) {
  // These nine tables describe the same skills, so an entry added to one of them has to be added
  // to the others too.
  for (auto table : {&G::skilltxt, &G::skilltxtDisciple, &G::skilltxtBodyDisciple, &G::skillicon, &G::skilliconDisciple,
                     &G::skilliconBodyDisciple, &G::skillDesc, &G::skillDescDisciple, &G::skillDescBodyDisciple})
    EXPECT_EQ(table->Count(), 17);
  EXPECT_EQ(G::mapPowerLevel2Data.Count(), G::MaxEnemyLevel + 1);
  EXPECT_EQ(G::ItemLabletxt.Count(), 35);
  EXPECT_EQ(G::sObsessionMindDatas.Count(), 8);
  EXPECT_EQ(G::sMindStateLevel2Logic.Count(), 7);
  EXPECT_EQ(G::GodPowerDescs.Count(), G::sGodPowerLevel2BuildCityEffect.Count());
  EXPECT_EQ(G::mapSeasonPractice[4].Count(), 9);
  // The first level is set in bold and names past the second are greyed: 静 stands in [b], 动 and 寂
  // stay plain, the last four are grey.
  EXPECT_EQ(G::GetMindStateLevelString(g_emMindStateLevel::Lv1, g_emMindStateLevel::Lv2),
            "动[b][静][/b]寂[color=#999999]圣[/color][color=#999999]慧[/color][color=#999999]空[/color]"
            "[color=#999999]灵[/color]");
}

TEST(GameDefine, ElementsTurnRoundWithTheWorld) {
  using enum g_emElementKind;
  EXPECT_EQ(G::CheckElementRelation(Jin, Tu), g_emElementRelation::Born);
  EXPECT_EQ(G::CheckElementRelation(Jin, Huo), g_emElementRelation::Contrary);
  EXPECT_EQ(G::CheckElementRelation(Jin, None), g_emElementRelation::None);
  // With the switch on, the same pair that was Born a moment ago becomes Contrary.
  RuntimeVar::get_Var()->OpenInverseFiveElement = 1;
  EXPECT_EQ(G::CheckElementRelation(Jin, Tu), g_emElementRelation::Contrary);
  RuntimeVar::get_Var()->OpenInverseFiveElement = 0;
}

TEST(GameDefine, FormationsTurn) {
  EXPECT_EQ(G::RotateZhenSlotPos(3, 1), 0);
  // A negative turn undoes a positive one: 3 turned by 1 gives 0, and 0 turned by -1 gives 3
  // again.
  EXPECT_EQ(G::RotateZhenSlotPos(0, -1), 3);
  EXPECT_EQ(G::GetZhenSlotRot(2, 3), 3);
  // Three turns are half of the six slots, so each slot must land on the one it is connected with.
  for (int p = 0; p < 6; ++p) EXPECT_EQ(G::RotateZhenSlotPos(p, 3), G::GetConnectZhenSlotPos(p));
}

TEST(GameDefine, WordsForValues) {
  // Both sides are Str so that the last row can expect null. A day has 600 seconds: 450 make 18
  // hours and 900 make 1.5 days. For symbols, -7 in units of 2 would need more than three signs
  // and is cut to 3, while 0.1 still earns one. The hours 23.5 and 0.5 share a name because that
  // double hour spans midnight.
  struct Case {
    Str text, expected;
  } cases[] = {
      {G::Time2String(299), "299秒"},
      {G::Time2String(300), "300秒(0.5天)"},
      {lengthOfTime(1), "2分钟"},
      {lengthOfTime(450), "18个钟头"},
      {lengthOfTime(900), "1.5天"},
      {G::ValueToSymbol(-7, 2, 3), "[color=#FF0000]---[/color]"},
      {G::ValueToSymbol(0.1f, 2, 3), "[color=#009900]+[/color]"},
      {G::ChineseTime2Txt(G::Time2ChineseTime(0.5f)), "子"},
      {G::ChineseTime2Txt(G::Time2ChineseTime(3)), "寅"},
      {G::ChineseTime2Txt(G::Time2ChineseTime(23.5f)), "子"},
      {G::GetWitherReason(g_emPlantWitherReason(7)), "\n温度不适\n灵气不适"},
      {G::GetSkillName(g_emNpcSkillType::Medicine, true, g_emGongKind::Body), "内视"},
      {G::GetSkillName(g_emNpcSkillType::Medicine), "歧黄"},
      {G::GetCustItemParent(CustItemType::Armor, g_emItemLable::Hat, {}), nullptr},
  };
  for (auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST(GameDefine, StoriesAreFilled) {
  // [ITS] follows the sex of the first person and [HE] that of the second, hence 她 and 他. A
  // backslash followed by n in the text becomes a real line break.
  EXPECT_EQ(G::GetFixedStory("小云", g_emNpcSex::Female, "[NAME]拿起[ITS]剑，[HE]退了一步。\\n[TXT]", "阿山",
                             g_emNpcSex::Male, "完"),
            "小云拿起她的剑，他退了一步。\n完");
  // An empty name fills nothing, and the placeholder stays readable.
  EXPECT_EQ(G::GetFixedStory("", {}, "[NAME]"), "[NAME]");
  G::AddFixedStoryTempDic("[A]", "b");
  // A key may be added only once until the dictionary is cleared, even by the same caller.
  EXPECT_THROW(G::AddFixedStoryTempDic("[A]", "c"), std::invalid_argument);
  EXPECT_EQ(G::GetFixedStory("", {}, "[A][C]"), "b[C]");
  // A dictionary passed in replaces the temporary one for this call: [A] stays, although it is
  // still registered.
  EXPECT_EQ(G::GetFixedStory("", {}, "[A][C]", nullptr, {}, nullptr, {{"[C]", "d"}}), "[A]d");
  G::ClearFixedStoryTempDic();
  // Each letter from a to y becomes two of the next, so 25 rounds would turn one a into 2^25, or
  // 33554432, letters. Filling has to stop long before that.
  auto doubling = Dict<Str, Str>::make();
  for (char c = 'a'; c < 'z'; ++c) doubling[Str(std::string(1, c))] = std::string(2, char(c + 1));
  EXPECT_LE(G::GetFixedStory("", {}, "a", nullptr, {}, nullptr, doubling).str().size(), 100'000u);
  // Pieces are counted from 0 and empty ones keep their place, so 2 is the piece after both
  // semicolons. Its backslash is turned round and the trailing blank dropped.
  EXPECT_EQ(G::GetFixedPath("a;;b\\c ", 2), "b/c");
  EXPECT_EQ(G::GetFixedPath("a;;b\\c ", 1), "");
}
