/*
 * Holds the constants for sects, their enemies, the people of the outer world and the regions.
 * Scores and other running values pass through Steps tables into a level or rank, whose text,
 * price factor or event is then found under that key in a Dict. Plain lists are read by position,
 * so inserting an entry in the middle shifts the meaning of those behind it. SchoolMaxNpc,
 * SchoolMaxDNpc and mapPowerLevel2Data are also read by the GameDefine methods that scale sect
 * sizes and turn power into a stage.
 */
#include "defs/enums/jh_npc_data_type.h"
#include "defs/enums/school_level.h"
#include "defs/game_texts.h"
#include "game/define/game_define.h"
#include "npc/enums/npc_rich_lable.h"
#include "npc/enums/prestige_rank.h"
#include "world/enums/jh_npc_feature.h"
#include "world/enums/school_relation_rank.h"

namespace Tolvaran {

// -- Sects

const List<int> GameDefine::SchoolMaxNpc{9, 9, 14, 18};
// Stays below SchoolMaxNpc at each place. The smallest entry, 8, is also the minimum that
// GetSchoolMaxDNpc applies after scaling.
const List<int> GameDefine::SchoolMaxDNpc{8, 8, 12, 15};
// Rank0 and Rank01 share one text, so a rank cannot be told back from what is shown.
const Dict<g_emPrestigeRank, Str> GameDefine::PrestigeTxts =
    translated(Dict<g_emPrestigeRank, Str>{{g_emPrestigeRank::None, "正邪未明"},
                                           {g_emPrestigeRank::Rank13, "正道魁首"},
                                           {g_emPrestigeRank::Rank12, "正道中流"},
                                           {g_emPrestigeRank::Rank11, "名门正派"},
                                           {g_emPrestigeRank::Rank0, "亦正亦邪"},
                                           {g_emPrestigeRank::Rank01, "亦正亦邪"},
                                           {g_emPrestigeRank::Rank21, "邪门歪道"},
                                           {g_emPrestigeRank::Rank22, "邪道砥柱"},
                                           {g_emPrestigeRank::Rank23, "魔门巨擘"}});
const Dict<g_emSchoolLevel, Str> GameDefine::SchoolLevelTxts = translated(Dict<g_emSchoolLevel, Str>{
    {g_emSchoolLevel::Zhai, "山寨"}, {g_emSchoolLevel::Pai, "门派"}, {g_emSchoolLevel::Dong, "洞天"}});
// Both ends of a step count: 499 is still Zhai, 500 is Pai, and 2000 is Dong.
const GameDefine::Steps<g_emSchoolLevel> GameDefine::SchoolScore2Level{
    {2000, g_emSchoolLevel::Dong}, {500, g_emSchoolLevel::Pai}, {0, g_emSchoolLevel::Zhai}};
// Covers the levels 0 to 20. From 15 on the text no longer changes, but the keys have to be there
// for a direct lookup.
const Dict<int, Str> GameDefine::SchoolScoreLevelTxts = translated(Dict<int, Str>{
    {0, "不为人知"},  {1, "籍籍无名"},  {2, "素门凡流"},  {3, "略有耳闻"},  {4, "小有名气"},  {5, "初见江湖"},
    {6, "名声渐传"},  {7, "广为人知"},  {8, "大名鼎鼎"},  {9, "闻名遐迩"},  {10, "名扬天下"}, {11, "声震寰宇"},
    {12, "百年流传"}, {13, "名震千古"}, {14, "旷古绝今"}, {15, "万载留名"}, {16, "万载留名"}, {17, "万载留名"},
    {18, "万载留名"}, {19, "万载留名"}, {20, "万载留名"}});
// Results are not consecutive: a score of 129 gives 1 and a score of 130 gives 3.
const GameDefine::Steps<int> GameDefine::UnLockScore2Level{{3000000, 6}, {2000000, 5}, {1000000, 4},
                                                           {130, 3},     {10, 1},      {0, 0}};
// The event numbers do not follow from the level by adding a constant: 3 leads to 10009, but 4 to
// 10000. Level 0 has no event, so a lookup must allow for a missing key.
const Dict<int, int> GameDefine::UnLockLevel2Event{{1, 10007}, {2, 10008}, {3, 10009},
                                                   {4, 10000}, {5, 10001}, {6, 10002}};
// Power may be negative, and the -9999 row gives that a text of its own: -1 reads "不擅", while 0
// reads "勉强".
const GameDefine::Steps<Str> GameDefine::TangMasterPowerDesc =
    translated(GameDefine::Steps<Str>{{15, "卓越"}, {10, "擅长"}, {5, "中庸"}, {0, "勉强"}, {-9999, "不擅"}});
// Ends at 0 with no row beneath, unlike TangMasterPowerDesc, so a negative pressure reaches none
// of the thresholds.
const GameDefine::Steps<Str> GameDefine::TangMasterPressureDesc =
    translated(GameDefine::Steps<Str>{{30, "巨大"}, {20, "大"}, {10, "中"}, {0, "小"}});
// Neutral runs from 0 to just below 400, so it has no negative side: -1 is already Cold. Hostility
// takes over below -400 and Hatred below -1000.
const GameDefine::Steps<g_emSchoolRelationRank> GameDefine::SchoolRelationValue2Rank{
    {1000, g_emSchoolRelationRank::Respect},    {400, g_emSchoolRelationRank::Friendly},
    {0, g_emSchoolRelationRank::Neutral},       {-400, g_emSchoolRelationRank::Cold},
    {-1000, g_emSchoolRelationRank::Hostility}, {-9999, g_emSchoolRelationRank::Hatred}};
// Needs one row for each rank that SchoolRelationValue2Rank can produce.
const Dict<g_emSchoolRelationRank, Str> GameDefine::SchoolRelationRankTxt =
    translated(Dict<g_emSchoolRelationRank, Str>{{g_emSchoolRelationRank::Hatred, "仇恨"},
                                                 {g_emSchoolRelationRank::Hostility, "敌视"},
                                                 {g_emSchoolRelationRank::Cold, "冷淡"},
                                                 {g_emSchoolRelationRank::Neutral, "一般"},
                                                 {g_emSchoolRelationRank::Friendly, "友好"},
                                                 {g_emSchoolRelationRank::Respect, "尊敬"}});
// The factor stops rising at Neutral, so Friendly and Respect bring nothing more here. Hatred
// gives 0, which as a factor wipes out the whole amount.
const Dict<g_emSchoolRelationRank, float> GameDefine::SchoolRelationSaleSale{
    {g_emSchoolRelationRank::Hatred, 0},   {g_emSchoolRelationRank::Hostility, 0.5f},
    {g_emSchoolRelationRank::Cold, 0.8f},  {g_emSchoolRelationRank::Neutral, 1},
    {g_emSchoolRelationRank::Friendly, 1}, {g_emSchoolRelationRank::Respect, 1}};
const List<int> GameDefine::SchoolJianghuNpcCount{15, 15, 20, 20, 15, 15};
// The three RobSchoolNpc lists have six places each and rise together: the last place holds 10,
// 500 and the power range 17 to 20.
const List<int> GameDefine::RobSchoolNpcRenqing{0, 0, 1, 3, 5, 10};
const List<int> GameDefine::RobSchoolNpcFavour{50, 100, 150, 200, 300, 500};
// The ranges join without a gap or an overlap from 2 to 20 and stay within the rows of
// mapPowerLevel2Data. The last one spans four values, the others three.
const List<List<int>> GameDefine::RobSchoolNpcEnemeyPower{{2, 4}, {5, 7}, {8, 10}, {11, 13}, {14, 16}, {17, 20}};

// -- Enemies and strangers

const GameDefine::Steps<int> GameDefine::SchoolScore2EnemeyLevel{
    {250000, 20}, {200000, 19}, {160000, 18}, {120000, 17}, {80000, 16}, {40000, 15}, {25000, 14},
    {20000, 13},  {15000, 12},  {10000, 11},  {6000, 10},   {5000, 9},   {4000, 8},   {3000, 7},
    {2000, 6},    {1000, 5},    {800, 4},     {600, 3},     {400, 2},    {200, 1},    {0, 0}};
// Twenty-one rows for the power levels 0 to 20, the same span as the results of
// SchoolScore2EnemeyLevel. Column 2 is the one PowerLevel2MaxGongLevel reads: it climbs from 0 to
// 12 and stays there from row 13 on. The last four columns are zero up to row 7 and filled from
// row 8, where column 2 reaches 7 and the stage becomes Dan2. A new row at the end also raises the
// clamp in that method.
const List<List<int>> GameDefine::mapPowerLevel2Data{
    {1, 1, 0, 0, 0, 0, 0},     {2, 3, 0, 0, 0, 0, 0},     {2, 2, 1, 0, 0, 0, 0},     {2, 3, 2, 0, 0, 0, 0},
    {2, 4, 3, 0, 0, 0, 0},     {4, 4, 4, 0, 0, 0, 0},     {4, 6, 5, 0, 0, 0, 0},     {4, 8, 6, 0, 0, 0, 0},
    {6, 6, 7, 1, 1, 10, 1},    {6, 9, 8, 1, 1, 10, 1},    {6, 12, 9, 1, 1, 10, 1},   {8, 8, 10, 1, 1, 10, 2},
    {8, 12, 11, 1, 1, 10, 2},  {8, 16, 12, 1, 1, 10, 2},  {10, 20, 12, 1, 1, 15, 3}, {15, 30, 12, 1, 1, 15, 3},
    {15, 30, 12, 2, 1, 20, 4}, {15, 30, 12, 2, 3, 25, 5}, {15, 30, 12, 3, 5, 30, 6}, {15, 30, 12, 3, 7, 35, 7},
    {15, 30, 12, 3, 9, 40, 8}};
// One scale for each power level 0 to 20. It stays at 1 through level 12 and grows from 13 on,
// just where column 2 of mapPowerLevel2Data has reached its ceiling, ending at 6 for level 20.
const List<float> GameDefine::YaoShouPowerLevel2ModifyScale{1, 1, 1,    1, 1,    1, 1,    1, 1, 1, 1,
                                                            1, 1, 1.5f, 2, 2.5f, 3, 3.5f, 4, 5, 6};
// Goes with the names below, place by place: place 3 has a rate of 0.6 and the title "精英". Place 0
// has a name too, but a rate of 0.
const List<float> GameDefine::NpcLevel2TitleRate{0, 0.2f, 0.4f, 0.6f, 1, 1};
const List<Str> GameDefine::NpcLevel2TitleName = translated(List<Str>{"弟子", "弟子", "弟子", "精英", "长老", "长老"});
// Twelve entries, three in a row for each stage, in the bands of GetGongStageLevel. Those start at
// level 1 and the list at place 0, so level 4 is found at place 3, the first Dan1 entry.
const List<Str> GameDefine::FightNpcAddModifiers{
    "Modifier_NomalNpc_BasePropertie_Qi",   "Modifier_NomalNpc_BasePropertie_Qi",
    "Modifier_NomalNpc_BasePropertie_Qi",   "Modifier_NomalNpc_BasePropertie_Dan1",
    "Modifier_NomalNpc_BasePropertie_Dan1", "Modifier_NomalNpc_BasePropertie_Dan1",
    "Modifier_NomalNpc_BasePropertie_Dan2", "Modifier_NomalNpc_BasePropertie_Dan2",
    "Modifier_NomalNpc_BasePropertie_Dan2", "Modifier_NomalNpc_BasePropertie_God",
    "Modifier_NomalNpc_BasePropertie_God",  "Modifier_NomalNpc_BasePropertie_God"};
// Here each level has a modifier of its own, and the number in the name is the place plus one:
// Glv4 stands at place 3.
const List<Str> GameDefine::FightBodyNpcAddModifiers{
    "Modifier_BodyPractice_Glv1",  "Modifier_BodyPractice_Glv2",  "Modifier_BodyPractice_Glv3",
    "Modifier_BodyPractice_Glv4",  "Modifier_BodyPractice_Glv5",  "Modifier_BodyPractice_Glv6",
    "Modifier_BodyPractice_Glv7",  "Modifier_BodyPractice_Glv8",  "Modifier_BodyPractice_Glv9",
    "Modifier_BodyPractice_Glv10", "Modifier_BodyPractice_Glv11", "Modifier_BodyPractice_Glv12"};
// Each row is two pairs, and in both the first number is not above the second, so they can be read
// as ranges: Rich has 0.6 to 0.9 and 2 to 4. The second pair is fixed at 1 up to Normal.
const Dict<g_emNpcRichLable, List<float>> GameDefine::mapNpcMakeRichData{
    {g_emNpcRichLable::Poorest, {0.05f, 0.3f, 1, 1}},
    {g_emNpcRichLable::Poor, {0.2f, 0.3f, 1, 1}},
    {g_emNpcRichLable::Normal, {0.4f, 0.6f, 1, 1}},
    {g_emNpcRichLable::Rich, {0.6f, 0.9f, 2, 4}},
    {g_emNpcRichLable::Richest, {0.8f, 1, 3, 5}}};
// The two top rows are only one apart, so "致命绝境" covers just the values from 21 to below 22.
// Anything under 2, negative numbers included, falls to the last row.
const GameDefine::Steps<Str> GameDefine::FightPlacePowerDesc = translated(GameDefine::Steps<Str>{
    {22, "极度危险"}, {21, "致命绝境"}, {14, "危机四伏"}, {8, "暗藏波澜"}, {2, "略有风险"}, {-9999, "任人宰割"}});
// The [color] tags are part of the text and have to stay paired in a translation. A rate of
// exactly 0 still gets the row of 0; only a negative one reads as hopeless.
const GameDefine::Steps<Str> GameDefine::QuanhuaRate2Desc =
    translated(GameDefine::Steps<Str>{{1, "可以预见，你对此人的劝化如[color=#ffa900]当头棒喝[/color]，直入其内心深处"},
                                      {0.3f, "可以预见，此人对你的劝化[color=#f700ff]颇有兴致[/color]，应该有所共鸣"},
                                      {0.1f, "可以预见，此人对你的劝化[color=#0099ff]略有思索[/color]，也许会有所触动"},
                                      {0, "可以预见，此人对你的劝化[color=#33cc00]不屑一顾[/color]，不太能听得进去"},
                                      {-9999, "可以预见，你对此人的劝化如[color=#ffffff]对牛弹琴[/color]，完全没用"}});

// -- People of the outer world

const Dict<g_emJHNpcDataType, g_emJHNpcDataType> GameDefine::JHNpcDataMainType{
    {g_emJHNpcDataType::None, g_emJHNpcDataType::None},
    {g_emJHNpcDataType::Feature, g_emJHNpcDataType::Feature},
    {g_emJHNpcDataType::LikeItem, g_emJHNpcDataType::LikeItem},
    {g_emJHNpcDataType::LikeItem2, g_emJHNpcDataType::LikeItem},
    {g_emJHNpcDataType::LikeItem3, g_emJHNpcDataType::LikeItem},
    {g_emJHNpcDataType::LikeItem4, g_emJHNpcDataType::LikeItem},
    {g_emJHNpcDataType::HateItem, g_emJHNpcDataType::HateItem},
    {g_emJHNpcDataType::HateItem2, g_emJHNpcDataType::HateItem},
    {g_emJHNpcDataType::HateItem3, g_emJHNpcDataType::HateItem},
    {g_emJHNpcDataType::HateItem4, g_emJHNpcDataType::HateItem},
    {g_emJHNpcDataType::Carry, g_emJHNpcDataType::Carry},
    {g_emJHNpcDataType::Carry2, g_emJHNpcDataType::Carry},
    {g_emJHNpcDataType::Carry3, g_emJHNpcDataType::Carry},
    {g_emJHNpcDataType::Carry4, g_emJHNpcDataType::Carry},
    {g_emJHNpcDataType::Carry5, g_emJHNpcDataType::Carry},
    {g_emJHNpcDataType::Esoterica, g_emJHNpcDataType::Esoterica},
    {g_emJHNpcDataType::Hobby, g_emJHNpcDataType::Hobby},
    {g_emJHNpcDataType::Hobby2, g_emJHNpcDataType::Hobby},
    {g_emJHNpcDataType::Hobby3, g_emJHNpcDataType::Hobby},
    {g_emJHNpcDataType::Secret, g_emJHNpcDataType::Secret},
    {g_emJHNpcDataType::Secret2, g_emJHNpcDataType::Secret},
    {g_emJHNpcDataType::Secret3, g_emJHNpcDataType::Secret},
    {g_emJHNpcDataType::Track, g_emJHNpcDataType::Track}};
// Names main types only. A numbered kind such as LikeItem3 has no text and must first go through
// JHNpcDataMainType, which turns it into LikeItem. None has no text either, though it maps to
// itself there.
const Dict<g_emJHNpcDataType, Str> GameDefine::JHDataTxts =
    translated(Dict<g_emJHNpcDataType, Str>{{g_emJHNpcDataType::Track, "行踪"},
                                            {g_emJHNpcDataType::Feature, "性格"},
                                            {g_emJHNpcDataType::Esoterica, "绝学"},
                                            {g_emJHNpcDataType::Hobby, "执念"},
                                            {g_emJHNpcDataType::LikeItem, "心仪之物"},
                                            {g_emJHNpcDataType::HateItem, "厌恶之物"},
                                            {g_emJHNpcDataType::Secret, "隐秘"},
                                            {g_emJHNpcDataType::Carry, "随身宝物"}});
const Dict<g_emJHNpc_Feature, Str> GameDefine::JHFeatureTxts =
    translated(Dict<g_emJHNpc_Feature, Str>{{g_emJHNpc_Feature::Weak, "软弱"},
                                            {g_emJHNpc_Feature::Naive, "天真"},
                                            {g_emJHNpc_Feature::Greedy, "贪婪"},
                                            {g_emJHNpc_Feature::Tenacity, "坚韧"},
                                            {g_emJHNpc_Feature::Apathy, "冷漠"},
                                            {g_emJHNpc_Feature::NoFeature, "平淡"}});
// Lists the numbered kinds in full, so it can be read without going through JHNpcDataMainType.
// Their rows are copies of the main kind: Carry to Carry5 are identical, and a change to one has
// to be made in all five. In the third column, Feature, Hobby and Secret have 9999, far above the
// 40 to 100 of the others.
const Dict<g_emJHNpcDataType, List<float>> GameDefine::JHNpcKnowOtherBaseP{
    {g_emJHNpcDataType::None, {0.04f, 60, 60, 0.01f, 0, 0}},
    {g_emJHNpcDataType::Feature, {0.04f, 80, 9999, 0.01f, 240, 80}},
    {g_emJHNpcDataType::LikeItem, {0.05f, 20, 40, 0.02f, 200, 60}},
    {g_emJHNpcDataType::LikeItem2, {0.05f, 20, 40, 0.02f, 200, 60}},
    {g_emJHNpcDataType::LikeItem3, {0.05f, 20, 40, 0.02f, 200, 60}},
    {g_emJHNpcDataType::LikeItem4, {0.05f, 20, 40, 0.02f, 200, 60}},
    {g_emJHNpcDataType::HateItem, {0.05f, 40, 60, 0.02f, 200, 60}},
    {g_emJHNpcDataType::HateItem2, {0.05f, 40, 60, 0.02f, 200, 60}},
    {g_emJHNpcDataType::HateItem3, {0.05f, 40, 60, 0.02f, 200, 60}},
    {g_emJHNpcDataType::HateItem4, {0.05f, 40, 60, 0.02f, 200, 60}},
    {g_emJHNpcDataType::Carry, {0.04f, 60, 80, 0.03f, 280, 80}},
    {g_emJHNpcDataType::Carry2, {0.04f, 60, 80, 0.03f, 280, 80}},
    {g_emJHNpcDataType::Carry3, {0.04f, 60, 80, 0.03f, 280, 80}},
    {g_emJHNpcDataType::Carry4, {0.04f, 60, 80, 0.03f, 280, 80}},
    {g_emJHNpcDataType::Carry5, {0.04f, 60, 80, 0.03f, 280, 80}},
    {g_emJHNpcDataType::Esoterica, {0.03f, 80, 100, 0.03f, 280, 120}},
    {g_emJHNpcDataType::Hobby, {0.03f, 100, 9999, 0.1f, 320, 100}},
    {g_emJHNpcDataType::Hobby2, {0.03f, 100, 9999, 0.1f, 320, 100}},
    {g_emJHNpcDataType::Hobby3, {0.03f, 100, 9999, 0.1f, 320, 100}},
    {g_emJHNpcDataType::Secret, {0.03f, 140, 9999, 0.5f, 350, 140}},
    {g_emJHNpcDataType::Secret2, {0.03f, 140, 9999, 0.5f, 350, 140}},
    {g_emJHNpcDataType::Secret3, {0.03f, 140, 9999, 0.5f, 350, 140}},
    {g_emJHNpcDataType::Track, {0.04f, 60, 80, 0, 0, 60}}};
// Place 2 holds the neutral 1; lower places weaken a chance multiplied by it, down to 0.2, and
// higher ones strengthen it, up to 3.
const List<float> GameDefine::sGongLevel2KnowP{0.2f, 0.5f, 1, 1.5f, 2, 3};
// The place in the list is the only key, so the order must not change.
const List<Str> GameDefine::ClueType = translated(List<Str>{"参与动机", "参与者", "证据"});

// -- Regions

const GameDefine::Steps<int> GameDefine::OutsStabiltyLevel{{50, 4}, {0, 3}, {-50, 2}, {-99999, 1}};
// Keys 1 to 4 are the results of OutsStabiltyLevel. A stability of -20 misses 0 but passes -50,
// which makes level 2 and the title "人心惶惶".
const Dict<int, Str> GameDefine::OutsStabiltyTitle =
    translated(Dict<int, Str>{{1, "人心叵测"}, {2, "人心惶惶"}, {3, "蒸蒸日上"}, {4, "太平盛世"}});
// The effects described here are words only; changing a sentence does not change how a region
// behaves.
const Dict<int, Str> GameDefine::OutsStabiltyDesc =
    translated(Dict<int, Str>{{1, "凡人不轻信他人，甚至纷纷逃离。只能收集到怨念。"},
                              {2, "凡人生活困苦，更容易相信他人。"},
                              {3, "此地发展迅速，物欲横流，更容易跟风随流。"},
                              {4, "人民安居乐业，不断有流民前来此地安家，能收集到更多信仰。"}});
// Shares the keys 0 to 9 with SolveWayToDes below, so a new way needs a short name here and a
// sentence there.
const Dict<int, Str> GameDefine::SolveWayToStr = translated(Dict<int, Str>{{0, "无"},
                                                                           {1, "处世"},
                                                                           {2, "战斗"},
                                                                           {3, "魅力"},
                                                                           {4, "悟性"},
                                                                           {5, "食物"},
                                                                           {6, "灵石"},
                                                                           {7, "原木"},
                                                                           {8, "石材"},
                                                                           {9, "弟子"}});
const Dict<int, Str> GameDefine::SolveWayToDes =
    translated(Dict<int, Str>{{0, "无"},
                              {1, "采取处世手段解决问题，某些时候可以收获吸引力或影响值。"},
                              {2, "威慑他人。"},
                              {3, "吸引他人。"},
                              {4, "辩论，或是做坏事。"},
                              {5, "将食物给他人。"},
                              {6, "将灵石送人。大部分凡人都不认识灵石。"},
                              {7, "将木材送人，或是拿起木棍。"},
                              {8, "将石头送人，或是拿起砖头。"},
                              {9, "派遣众弟子或是拥有特殊标签的弟子解决问题。"}});

}  // namespace Tolvaran
