/*
 * Supplies the constants of cultivation: stage names, texts for teachings and resources, and the
 * numbers behind practice speed, breakthroughs and the golden core. Two sorts of table work
 * together. A Steps table turns a running value into a small level, and a Dict or List holds what
 * belongs to that level, as the results 0 to 4 of DingLuLevel are the keys of DingLu2PracticeCost.
 * Both sides have to cover the same levels. Steps rows stand from the highest threshold down to
 * the lowest, an order to keep when adding one.
 */
#include "defs/game_texts.h"
#include "game/define/game_define.h"
#include "practice/enums/esoterica_type.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/enums/practice_resource_type.h"

namespace Tolvaran {

// -- Practice

const Dict<g_emGongStageLevel, Str> GameDefine::GongStageLevelTxt =
    translated(Dict<g_emGongStageLevel, Str>{{g_emGongStageLevel::None, "无"},
                                             {g_emGongStageLevel::Qi, "练气期"},
                                             {g_emGongStageLevel::Dan1, "结丹期"},
                                             {g_emGongStageLevel::Dan2, "金丹期"},
                                             {g_emGongStageLevel::God, "元神期"},
                                             {g_emGongStageLevel::God2, "在世真仙"}});
// A second set of names over the same six stages, as is the body set below. A new stage needs a
// row in all three.
const Dict<g_emGongStageLevel, Str> GameDefine::GongStageLevelGodTxt =
    translated(Dict<g_emGongStageLevel, Str>{{g_emGongStageLevel::None, "无"},
                                             {g_emGongStageLevel::Qi, "苦行境"},
                                             {g_emGongStageLevel::Dan1, "传道境"},
                                             {g_emGongStageLevel::Dan2, "神国境"},
                                             {g_emGongStageLevel::God, "圆满境"},
                                             {g_emGongStageLevel::God2, "在世神灵"}});
const Dict<g_emGongStageLevel, Str> GameDefine::GongStageLevelBodyTxt =
    translated(Dict<g_emGongStageLevel, Str>{{g_emGongStageLevel::None, "无"},
                                             {g_emGongStageLevel::Qi, "淬体期"},
                                             {g_emGongStageLevel::Dan1, "洗髓期"},
                                             {g_emGongStageLevel::Dan2, "脱胎期"},
                                             {g_emGongStageLevel::God, "混元期"},
                                             {g_emGongStageLevel::God2, "不朽金身"}});
const Dict<g_emEsotericaType, Str> GameDefine::EsotericaTypeStr =
    translated(Dict<g_emEsotericaType, Str>{{g_emEsotericaType::Fabao, "御器"},
                                            {g_emEsotericaType::Skill, "术法"},
                                            {g_emEsotericaType::Barrier, "护御"},
                                            {g_emEsotericaType::Dan, "炼丹"},
                                            {g_emEsotericaType::Refining, "炼器"},
                                            {g_emEsotericaType::Gong, "修行"},
                                            {g_emEsotericaType::Art, "其他"}});
// Has the same seven keys as EsotericaTypeStr but words them as activities. The two do not match
// word for word: Art is "其他" there and "进行调心" here.
const Dict<g_emEsotericaType, Str> GameDefine::EsotercaKindDesc =
    translated(Dict<g_emEsotericaType, Str>{{g_emEsotericaType::Fabao, "练习御物"},
                                            {g_emEsotericaType::Skill, "练习术法"},
                                            {g_emEsotericaType::Barrier, "练习护体"},
                                            {g_emEsotericaType::Dan, "炼制丹药"},
                                            {g_emEsotericaType::Refining, "炼制法宝"},
                                            {g_emEsotericaType::Gong, "练习功法"},
                                            {g_emEsotericaType::Art, "进行调心"}});
const Dict<g_emPracticeResourceType, Str> GameDefine::PracticeResourcTxts =
    translated(Dict<g_emPracticeResourceType, Str>{{g_emPracticeResourceType::Ling, "灵气"},
                                                   {g_emPracticeResourceType::Experience, "历练值"},
                                                   {g_emPracticeResourceType::Understand, "领悟值"},
                                                   {g_emPracticeResourceType::Stage, "修为"},
                                                   {g_emPracticeResourceType::Age, "寿元"}});
// The last two places hold the same number, so the final step brings no further gain.
const List<float> GameDefine::TREEEXP_KILL{500, 2000, 3500, 6000, 10000, 10000};
// Each pair is a lower and an upper bound, and the first pair, {0, 0}, leaves nothing to draw. The
// last two pairs are alike.
const List<List<int>> GameDefine::StageLevel2RandomSkillPoint{{0, 0}, {0, 5}, {5, 20}, {20, 50}, {30, 75}, {30, 75}};
// Read as lower bounds, 45 misses 80 and gets the name in the row of 30.
const GameDefine::Steps<Str> GameDefine::PracticeLing2MoonNameMap{
    {80, "PracticeLing1"}, {30, "PracticeLing2"}, {10, "PracticeLing3"}, {0, "PracticeLing4"}};
const GameDefine::Steps<Str> GameDefine::PracticeElement2MoonNameMap{
    {1.9f, "PracticeElement1"}, {0.6f, "PracticeElement2"}, {0, "PracticeElement3"}, {-2, "PracticeElement4"}};
const GameDefine::Steps<float> GameDefine::ElementPower2PracticeEfficiency{{2, 1.5f},  {1.85f, 1.5f}, {1, 1.2f}, {0, 1},
                                                                           {-1, 0.8f}, {-1.9f, 0.5f}, {-2, 0.1f}};
// Uses the thresholds of ElementPower2PracticeEfficiency, but the values are offsets with signs,
// not factors. Zero power still earns 0.02.
const GameDefine::Steps<float> GameDefine::ElementPower2BrokenRate{
    {2, 0.1f}, {1.85f, 0.1f}, {1, 0.05f}, {0, 0.02f}, {-1, -0.02f}, {-1.9f, -0.05f}, {-2, -0.1f}};
// Keys are plain integers, not the enum. Only 1 and 2 lift the rate; the others leave it at 1.
const Dict<int, float> GameDefine::PracticeBehaviour2UnderstandRate{{0, 1}, {1, 1.2f}, {2, 2}, {3, 1}, {4, 1}, {5, 1}};
// Five rows of nine factors around 1. Within each row the columns 1, 3, 5 and 7 are equal, and so
// are 0 and 8, so a change to one of them should be repeated in its twins.
const List<List<float>> GameDefine::mapSeasonPractice{{0.9f, 1.3f, 0.7f, 1.3f, 1.1f, 1.3f, 0.9f, 1.3f, 0.9f},
                                                      {1.1f, 0.9f, 0.9f, 0.9f, 0.7f, 0.9f, 1.3f, 0.9f, 1.1f},
                                                      {0.9f, 0.7f, 0.9f, 0.7f, 1.3f, 0.7f, 1.1f, 0.7f, 0.9f},
                                                      {1.3f, 0.9f, 1.1f, 0.9f, 0.9f, 0.9f, 0.7f, 0.9f, 1.3f},
                                                      {0.7f, 1.1f, 1.3f, 1.1f, 0.9f, 1.1f, 0.9f, 1.1f, 0.7f}};
// Follows mapSeasonPractice cell by cell as a fifth of the distance from 1: a factor of 1.3 there
// is 0.06 here, and 0.7 is -0.06. Changing one table alone breaks that match.
const List<List<float>> GameDefine::mapSeasonBroken{
    {-0.02f, 0.06f, -0.06f, 0.06f, 0.02f, 0.06f, -0.02f, 0.06f, -0.02f},
    {0.02f, -0.02f, -0.02f, -0.02f, -0.06f, -0.02f, 0.06f, -0.02f, 0.02f},
    {-0.02f, -0.06f, -0.02f, -0.06f, 0.06f, -0.06f, 0.02f, -0.06f, -0.02f},
    {0.06f, -0.02f, 0.02f, -0.02f, -0.02f, -0.02f, -0.06f, -0.02f, 0.06f},
    {-0.06f, 0.02f, 0.06f, 0.02f, -0.02f, 0.02f, -0.02f, 0.02f, -0.06f}};
// Level 1 is the top and 9 the bottom, so a smaller number is better. An amount of 60000 misses
// 85000 but passes 55000, which makes level 3.
const GameDefine::Steps<int> GameDefine::GoldDanLevel{{145000, 1}, {85000, 2}, {55000, 3}, {40000, 4}, {30000, 5},
                                                      {21000, 6},  {13000, 7}, {6000, 8},  {0, 9}};
// The thresholds of GoldDanLevel once more, for going from level to amount: level n sits at place
// n - 1, so level 3 finds 55000 at place 2. Both tables must be changed together.
const List<float> GameDefine::GoldDanValue{145000, 85000, 55000, 40000, 30000, 21000, 13000, 6000, 0};
// Keys 1 to 9 are the results of GoldDanLevel. The first number falls from 1.5 at the best levels
// to 0.2 at level 9, passing 1 at levels 4 to 6.
const Dict<int, List<float>> GameDefine::GlodDanEffectBroken{
    {1, {1.5f, 1}}, {2, {1.5f, 1}},    {3, {1.5f, 0.1f}},   {4, {1, 0.3f}},    {5, {1, 0.25f}},
    {6, {1, 0.2f}}, {7, {0.3f, 0.1f}}, {8, {0.25f, 0.06f}}, {9, {0.2f, 0.03f}}};
const GameDefine::Steps<int> GameDefine::DingLuLevel{{1, 4}, {0.75f, 3}, {0.5f, 2}, {0.25f, 1}, {-99999, 0}};
// The cost is 4 minus the level, so the full level 4 comes to 0.
const Dict<int, float> GameDefine::DingLu2PracticeCost{{0, 4}, {1, 3}, {2, 2}, {3, 1}, {4, 0}};
// Each pair is a one-character mark followed by the sentence that explains it, so the order inside
// the pair matters.
const Dict<int, List<Str>> GameDefine::DingLu2DescTxt =
    translated(Dict<int, List<Str>>{{0, {"空", "鼎炉潜力尚未开发，炼精化气效率极高。"}},
                                    {1, {"始", "鼎炉潜力开发伊始，炼精化气效率较高。"}},
                                    {2, {"中", "鼎炉潜力开发泰半，炼精化气效率正常。"}},
                                    {3, {"盈", "鼎炉潜力几尽枯竭，炼精化气效率较慢。"}},
                                    {4, {"满", "鼎炉潜力开发至极限，需结丹以突破鼎炉之限。"}}});
// 0.50001 and 1e-5 are there to give the exact middle and exact zero levels of their own: 0.5 is
// level 5 and 0 is level 9, while 0.51 is level 4 and 0.01 is level 8.
const GameDefine::Steps<int> GameDefine::mapYinyangLevel{{1, 1},    {0.9f, 2}, {0.6f, 3},  {0.50001f, 4}, {0.5f, 5},
                                                         {0.4f, 6}, {0.1f, 7}, {1e-5f, 8}, {0, 9}};
// The first entry only fills place 0, so that a level from mapYinyangLevel can be used as the
// index directly: level 5 finds YinYang5.
const List<Str> GameDefine::mapYinyangEffect{"",
                                             "Modifier_DLC_Halvik_YinYang1",
                                             "Modifier_DLC_Halvik_YinYang2",
                                             "Modifier_DLC_Halvik_YinYang3",
                                             "Modifier_DLC_Halvik_YinYang4",
                                             "Modifier_DLC_Halvik_YinYang5",
                                             "Modifier_DLC_Halvik_YinYang6",
                                             "Modifier_DLC_Halvik_YinYang7",
                                             "Modifier_DLC_Halvik_YinYang8",
                                             "Modifier_DLC_Halvik_YinYang9",
                                             "Modifier_DLC_Halvik_YinYang10"};
// Values up to 11 give 0; 12 to 14 give 1, 15 gives 2, and 16 or more gives 3.
const GameDefine::Steps<int> GameDefine::EsotericaRandomLevel{{16, 3}, {15, 2}, {12, 1}, {7, 0}, {0, 0}};
// The steps are very uneven: the range from 90000 up to just below 1000000 stays at 4, and after
// that each further million adds one.
const GameDefine::Steps<int> GameDefine::Ling2FabaoRate{
    {4000000, 8}, {3000000, 7}, {2000000, 6}, {1000000, 5}, {90000, 4}, {40000, 3}, {15000, 2}, {1500, 1}, {0, 0}};
// Place 1 holds the highest number, 10, and the values fall from there to 0 at the last place.
const List<int> GameDefine::FengShuiRefining{0, 10, 7, 6, 4, 3, 0};
// Going by the names, the key counts generations: -1 holds masters, 0 brothers, 1 children, and -2
// and 2 lie one generation further. For -1, 0 and 1 the direct relation is in column 2 and the
// "Other" one in column 3; for -2 and 2 both stand one column further right.
const Dict<int, List<Str>> GameDefine::ApprenticeRelations{
    {-2, {"", "", "", "PracticeMasterMaster", "PracticeOtherMasterMaster"}},
    {-1, {"", "", "PracticeMaster", "PracticeOtherMaster", "PracticeOtherMaster"}},
    {0, {"", "", "PracticeBrother", "PracticeOtherBrother", ""}},
    {1, {"", "", "PracticeChild", "PracticeOtherChild", ""}},
    {2, {"", "", "", "PracticeChildChild", "PracticeOtherChildChild"}}};

}  // namespace Tolvaran
