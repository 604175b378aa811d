/*
 * Keeps the fixed numbers and texts that turn a state of mind, an obsession, a standing between
 * two people or a visitor's mood into game values. The MindState2 tables share the keys 0 to 7, so
 * one state can be looked up across them, with state 3 as the neutral middle of the factors. The
 * data is filled during static initialisation, whose order between source files C++ leaves open,
 * so another file's initialiser must not read it.
 */
#include "defs/game_texts.h"
#include "game/define/game_define.h"
#include "work/enums/practice_behaviour_kind.h"

namespace Tolvaran {

// Condition and description are both plain strings standing side by side, so swapping them still
// compiles and merely shows the wrong text.
static Ref<GameDefine::ObsessionMindData> obsession(int id, const char* name, List<int> count, const char* condition,
                                                    const char* desc, const char* modifier) {
  auto o = make<GameDefine::ObsessionMindData>();
  o->ID = id, o->Name = name, o->Count = count, o->ConDesc = condition, o->Desc = desc, o->Modifier = modifier;
  // The loop takes addresses, so keepText works on the fields of the new object and not on copies.
  // Modifier is left out because it is an identifier, not a text to show.
  for (Str* text : {&o->Name, &o->Desc, &o->ConDesc}) keepText(*text);
  return o;
}

// -- Minds

const Dict<int, Str> GameDefine::MindState2Txt = translated(Dict<int, Str>{{0, "心境崩溃"},
                                                                           {1, "心境崩溃"},
                                                                           {2, "心境不稳"},
                                                                           {3, "心境中正"},
                                                                           {4, "心境圆润"},
                                                                           {5, "心境通明"},
                                                                           {6, "心境无暇"},
                                                                           {7, "心境无暇"}});
// Eight states share six names: 0 goes with 1, and 6 with 7, just as in the texts above.
const Dict<int, Str> GameDefine::MindState2MoodName{{0, "FrameOfMind1"}, {1, "FrameOfMind1"}, {2, "FrameOfMind2"},
                                                    {3, "FrameOfMind3"}, {4, "FrameOfMind4"}, {5, "FrameOfMind5"},
                                                    {6, "FrameOfMind6"}, {7, "FrameOfMind6"}};
const Dict<int, float> GameDefine::MindState2TreeExp{{0, 0.1f}, {1, 0.1f}, {2, 0.4f}, {3, 1},
                                                     {4, 1.2f}, {5, 1.5f}, {6, 2},    {7, 2}};
const Dict<int, float> GameDefine::MindState2PracticeSpeed{{0, 0.1f}, {1, 0.1f}, {2, 0.4f}, {3, 1},
                                                           {4, 1.2f}, {5, 1.5f}, {6, 1.5f}, {7, 1.5f}};
// The neutral value is 0 here but 1 in the next table, so this one reads as an offset and the next
// as a factor.
const Dict<int, float> GameDefine::MindState2Refining{{0, -2},   {1, -2},   {2, -0.4f}, {3, 0},
                                                      {4, 0.1f}, {5, 0.2f}, {6, 0.3f},  {7, 0.3f}};
const Dict<int, float> GameDefine::MindState2RefiningRate{{0, 0.1f}, {1, 0.1f}, {2, 0.3f}, {3, 1},
                                                          {4, 1.5f}, {5, 2},    {6, 3},    {7, 3}};
// States 0 to 2 give 0, so as a factor it stops understanding altogether instead of slowing it.
const Dict<int, float> GameDefine::MindState2UnderstandRate{{0, 0},    {1, 0}, {2, 0}, {3, 1},
                                                            {4, 1.5f}, {5, 3}, {6, 5}, {7, 5}};
const Dict<int, float> GameDefine::MindState2BrokenNeck{{0, 0.1f}, {1, 0.1f}, {2, 0.4f}, {3, 1},
                                                        {4, 1.2f}, {5, 2},    {6, 3},    {7, 3}};
const Dict<int, float> GameDefine::MindState2GoldDan{{0, 0.3f}, {1, 0.3f}, {2, 0.6f}, {3, 1},
                                                     {4, 1.2f}, {5, 1.5f}, {6, 2},    {7, 2}};
// Runs against the other tables: a better state lowers the number, from 2 at state 0 to nothing at
// 6 and 7.
const Dict<int, float> GameDefine::MindState2Demon{{0, 2},    {1, 2},    {2, 1.2f}, {3, 1},
                                                   {4, 0.6f}, {5, 0.1f}, {6, 0},    {7, 0}};
// In each row the second and fourth speeds are equal and negative. State 7 has no positive speed
// at all, so by these numbers it can only hold or sink.
const Dict<int, List<float>> GameDefine::MindStateChangeSpeeds{
    {0, {0.01f, -0.2f, 0.01f, -0.2f}}, {1, {0.01f, -0.1f, 0.02f, -0.1f}}, {2, {0.1f, -0.1f, 0.2f, -0.1f}},
    {3, {0, -0.04f, 0.1f, -0.04f}},    {4, {0, -0.03f, 0.05f, -0.03f}},   {5, {0, -0.05f, 0.01f, -0.05f}},
    {6, {0, -0.02f, 0.001f, -0.02f}},  {7, {-0.2f, -0.2f, 0, -0.2f}}};
// Three rows per behaviour, with one column for each state 0 to 7. The three numbers of a column
// add up to 1, so they can serve as chances: None at state 4 splits into 0.7, 0.3 and 0. Keep that
// sum when changing one of them.
const Dict<g_emPracticeBehaviourKind, List<List<float>>> GameDefine::MindState2Job{
    {g_emPracticeBehaviourKind::None,
     {{0, 0, 0, 0.5f, 0.7f, 1, 1, 1}, {0, 0, 0, 0.5f, 0.3f, 0, 0, 0}, {1, 1, 1, 0, 0, 0, 0, 0}}},
    {g_emPracticeBehaviourKind::Practice,
     {{0, 0, 1, 1, 1, 1, 1, 1}, {0, 0, 0, 0, 0, 0, 0, 0}, {1, 1, 0, 0, 0, 0, 0, 0}}},
    {g_emPracticeBehaviourKind::Quiet, {{0, 0, 0, 0, 0, 0, 0, 0}, {0, 0, 0, 0, 0, 0, 0, 0}, {1, 1, 1, 1, 1, 1, 1, 1}}},
    {g_emPracticeBehaviourKind::Skill, {{0, 0, 0, 0, 0, 0, 0, 0}, {0, 0, 1, 1, 1, 1, 1, 1}, {1, 1, 0, 0, 0, 0, 0, 0}}}};
// IDs equal the places in the list, so a new entry belongs at the end. Each row of counts has four
// rising values and a closing 0; where seconds are counted, the first value of 21600 is six hours.
// The placeholders {0} and {1:N0} must survive in a translated condition. Levels quoted in a
// description are text only: editing them does not alter the modifier.
const List<Ref<GameDefine::ObsessionMindData>> GameDefine::sObsessionMindDatas{
    obsession(0, "杀戮", {64, 81, 100, 121, 0}, "杀死{0}({1:N0})个生灵",
              "被杀戮之念萦绕，修行速度，学习速度，心境大幅下降。角色在此状态下战斗时专注杀戮而战法激进，因此御器技能突"
              "破极限2级，术法技能突破极限2级，护体技能降低5级。",
              "Modifier_Sys_EnianHeart_ShaLu"),
    obsession(1, "自弃", {64, 81, 100, 121, 0}, "失败累积{0}({1:N0})次（炼丹，炼器，突破，战斗中倒地）",
              "被自弃之念萦绕，修行速度，学习速度，心境大幅下降。角色在此状态下战斗时自暴自弃而奋不顾死，因此御器技能突"
              "破极限2级，术法技能突破极限2级，护体技能降低5级。",
              "Modifier_Sys_EnianHeart_ZiQi"),
    obsession(2, "贪婪", {36, 49, 64, 81, 0}, "食用12阶的物品累积{0}({1:N0})次",
              "被贪婪之念萦绕，修行速度，学习速度，心境大幅下降。角色在此状态下战斗时不舍珍宝而倍加惜命，因此御器技能，"
              "术法技能降低2级，护体技能突破极限3级。",
              "Modifier_Sys_EnianHeart_TanLan"),
    obsession(3, "享乐", {21600, 29400, 38400, 48600, 0}, "情绪高于150累计{0}({1:N0})秒",
              "被享乐之念萦绕，修行速度，学习速度，心境大幅下降。角色在此状态下战斗时贪图享乐而倍加惜命，因此御器技能，"
              "术法技能降低2级，护体技能突破极限3级。",
              "Modifier_Sys_EnianHeart_XiangLe"),
    obsession(4, "傲慢", {100, 121, 144, 169, 0}, "获得成功{0}({1:N0})次（炼丹，炼器，突破，击败相同或更高境界的敌人）",
              "被傲慢之念萦绕，修行速度，学习速度，心境大幅下降。角色在此状态下战斗时傲慢自得而心态优越，因此御器技能，"
              "术法技能，护体技能均突破极限1级。",
              "Modifier_Sys_EnianHeart_AoMan"),
    obsession(5, "悲悯", {60, 90, 120, 150, 0}, "累计获得{0}({1:N0})点功德",
              "被悲悯之念萦绕，修行速度，学习速度，心境大幅下降。角色在此状态下战斗时心怀悲悯而心态优越，因此御器技能，"
              "术法技能，护体技能均突破极限1级。",
              "Modifier_Sys_EnianHeart_WeiShan"),
    obsession(6, "焦虑", {21600, 29400, 38400, 48600, 0}, "处在瓶颈状态不突破累积{0}({1:N0})秒",
              "被焦虑之念萦绕，修行速度，学习速度，心境大幅下降。角色在此状态下战斗时焦躁惶恐而急进难安，因此御器技能突"
              "破极限4级，术法技能，护体技能降低3级。",
              "Modifier_Sys_EnianHeart_JiaoLv"),
    obsession(7, "抑郁", {21600, 29400, 38400, 48600, 0}, "情绪低于50累计{0}({1:N0})秒",
              "被抑郁之念萦绕，修行速度，学习速度，心境大幅下降。角色在此状态下战斗时情绪低沉而心静消极，因此术法技能突"
              "破极限4级，御器技能，护体技能降低3级。",
              "Modifier_Sys_EnianHeart_YiYu")};

// -- Relations

const Dict<int, List<float>> GameDefine::SocialContactRate{
    {3, {40, 50, 9, 1, 0, 0}},   {2, {40, 50, 8, 2, 0, 0}},   {1, {50, 40, 4, 4, 2, 0}},  {0, {50, 35, 3, 10, 2, 0}},
    {-1, {40, 30, 2, 20, 8, 0}}, {-2, {40, 5, 1, 40, 10, 4}}, {-3, {10, 1, 0, 60, 20, 9}}};
// Rows of SocialContactRate add up to 100, these do not: the sum is 25 at key 3, 3.5 at 0 and
// nothing from -2 down.
const Dict<int, List<float>> GameDefine::LikeSocialContactRate{{3, {5, 20, 0}},   {2, {3, 10, 0}},    {1, {1, 5, 0}},
                                                               {0, {0.5f, 3, 0}}, {-1, {0.1f, 1, 0}}, {-2, {0, 0, 0}},
                                                               {-3, {0, 0, 0}}};
const Dict<int, List<float>> GameDefine::LoverSocialContactRate{{3, {10, 10}}, {2, {5, 5}},  {1, {3, 3}}, {0, {1, 1}},
                                                                {-1, {0, 0}},  {-2, {0, 0}}, {-3, {0, 0}}};
// Read as lower bounds from the top, a mood of 79 misses 80 and lands on the row of 40. The -9999
// row catches whatever is left.
const GameDefine::Steps<Str> GameDefine::Mood2VistorTxt =
    translated(GameDefine::Steps<Str>{{120, "非常满意"}, {80, "还算不错"}, {40, "平淡乏味"}, {-9999, "非常糟糕"}});

}  // namespace Tolvaran
