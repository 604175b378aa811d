/*
 * Fills the tables for bodily practice and for those who strive for godhood. Player-visible words
 * go through translated, or through keepText inside mindLevel, while tables of plain numbers are
 * initialised directly. Several god tables are cut at the same thresholds or share the same
 * positions, so that one value can be looked up in each of them for its name, its rate and its
 * effects. Such tables have to be edited together. All of this is built at start-up, before any
 * code asks for it through GameDefine.
 */
#include "defs/game_texts.h"
#include "game/define/game_define.h"
#include "practice/enums/body_practice_property.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/enums/mind_state_level.h"
#include "practice/enums/super_part_equpt_kind.h"

namespace Tolvaran {

// Makes one row of sMindStateLevel2Logic. It runs while that map is being initialised, so whatever
// keepText relies on must already work at that point. The last two arguments are both C strings:
// swapping the speed text and the breakthrough text still compiles and only shows in the game.
static Ref<GameDefine::MindStateLevel2Logic> mindLevel(const char* display, const char* color, int safePopulation,
                                                       g_emGongStageLevel stage, const char* speed,
                                                       const char* broken) {
  auto o = make<GameDefine::MindStateLevel2Logic>();
  o->Display = display, o->Color = color, o->SafePopulation = safePopulation, o->Stage = stage;
  o->SpeedDesc = speed, o->BrokenDesc = broken;
  // The list holds pointers because a braced list of Str would hold copies, and keepText would
  // then get those instead of the fields. Color is left out, being a code and not a word. A
  // further text field has to be added here to be translated.
  for (Str* text : {&o->Display, &o->SpeedDesc, &o->BrokenDesc}) keepText(*text);
  return o;
}

// -- Bodies

const Dict<g_emBodyPractice_Property, Str> GameDefine::BPPropertyName = translated(
    Dict<g_emBodyPractice_Property, Str>{{g_emBodyPractice_Property::AtkPower, "攻击威力: {0:F0}"},
                                         {g_emBodyPractice_Property::DefPower, "防御坚韧: {0:F0}"},
                                         {g_emBodyPractice_Property::AtkRate, "攻击命中: {0:P3}"},
                                         {g_emBodyPractice_Property::DefRate, "防御成功: {0:P3}"},
                                         {g_emBodyPractice_Property::ArmorPenetration, "攻击穿透: {0:P3}"},
                                         {g_emBodyPractice_Property::CatchFabao, "法宝镇压: {0:P3}"},
                                         {g_emBodyPractice_Property::FightCost, "真炁消耗: {0:F2}/秒"},
                                         {g_emBodyPractice_Property::RecoverQi, "真炁恢复: {0:F2}/秒"},
                                         {g_emBodyPractice_Property::ResistanceJin, "金属性伤害减免: {0:P3}"},
                                         {g_emBodyPractice_Property::ResistanceMu, "木属性伤害减免: {0:P3}"},
                                         {g_emBodyPractice_Property::ResistanceShui, "水属性伤害减免: {0:P3}"},
                                         {g_emBodyPractice_Property::ResistanceHuo, "火属性伤害减免: {0:P3}"},
                                         {g_emBodyPractice_Property::ResistanceTu, "土属性伤害减免: {0:P3}"}});
// Powers are shown without decimals, qi per second with two, and rates as percentages with three.
// P3 multiplies by 100, so rates are stored as fractions: 0.125 reads as 12.5 percent. The formats
// repeat those in BPPropertyName and should change with them. The table is translated because of
// the word for second.
const Dict<g_emBodyPractice_Property, Str> GameDefine::BPPropertyValueFormat =
    translated(Dict<g_emBodyPractice_Property, Str>{{g_emBodyPractice_Property::AtkPower, "{0:F0}"},
                                                    {g_emBodyPractice_Property::DefPower, "{0:F0}"},
                                                    {g_emBodyPractice_Property::AtkRate, "{0:P3}"},
                                                    {g_emBodyPractice_Property::DefRate, "{0:P3}"},
                                                    {g_emBodyPractice_Property::ArmorPenetration, "{0:P3}"},
                                                    {g_emBodyPractice_Property::CatchFabao, "{0:P3}"},
                                                    {g_emBodyPractice_Property::FightCost, "{0:F2}/秒"},
                                                    {g_emBodyPractice_Property::RecoverQi, "{0:F2}/秒"},
                                                    {g_emBodyPractice_Property::ResistanceJin, "{0:P3}"},
                                                    {g_emBodyPractice_Property::ResistanceMu, "{0:P3}"},
                                                    {g_emBodyPractice_Property::ResistanceShui, "{0:P3}"},
                                                    {g_emBodyPractice_Property::ResistanceHuo, "{0:P3}"},
                                                    {g_emBodyPractice_Property::ResistanceTu, "{0:P3}"}});
// The part before the line break is the heading, the rest explains it. The five resistances have a
// heading only, so code that splits the text must cope with a missing second part.
const Dict<g_emBodyPractice_Property, Str> GameDefine::BPPropertyDesc = translated(Dict<g_emBodyPractice_Property, Str>{
    {g_emBodyPractice_Property::AtkPower, "攻击威力\n此秘体发动攻击时造成伤害的强度。"},
    {g_emBodyPractice_Property::DefPower, "防御坚韧\n此秘体承受攻击时抵抗伤害的程度。"},
    {g_emBodyPractice_Property::AtkRate, "攻击命中\n尝试使用此秘体进攻时的成功几率。"},
    {g_emBodyPractice_Property::DefRate, "防御成功\n尝试使用此秘体承担伤害时的成功几率。"},
    {g_emBodyPractice_Property::ArmorPenetration,
     "攻击穿透\n使用此秘体攻击拥有灵气护盾的目标时，攻击穿透灵气护盾的比率。"},
    {g_emBodyPractice_Property::CatchFabao,
     "法宝镇压\n使用此秘体与法宝进行缠斗时，直接将法宝捕获镇压的几率。敌人御器能力越强，捕获法宝后真炁消耗速度就越大"
     "。"},
    {g_emBodyPractice_Property::FightCost, "真炁消耗\n在启用该秘体时，会持续的消耗真炁。"},
    {g_emBodyPractice_Property::RecoverQi, "真炁恢复\n在启用该秘体时，会持续的恢复真炁。"},
    {g_emBodyPractice_Property::ResistanceJin, "金属性伤害减免"},
    {g_emBodyPractice_Property::ResistanceMu, "木属性伤害减免"},
    {g_emBodyPractice_Property::ResistanceShui, "水属性伤害减免"},
    {g_emBodyPractice_Property::ResistanceHuo, "火属性伤害减免"},
    {g_emBodyPractice_Property::ResistanceTu, "土属性伤害减免"}});
const Dict<g_emSuperPartEquptKind, Str> GameDefine::BPSuperPartEquptKindName =
    translated(Dict<g_emSuperPartEquptKind, Str>{{g_emSuperPartEquptKind::Attack, "攻击"},
                                                 {g_emSuperPartEquptKind::Defense, "防御"},
                                                 {g_emSuperPartEquptKind::Effect, "效果"}});

// -- Gods

const Dict<g_emMindStateLevel, Ref<GameDefine::MindStateLevel2Logic>> GameDefine::sMindStateLevel2Logic{
    {g_emMindStateLevel::Lv0, mindLevel("动", "#B0ACA1", 1000, g_emGongStageLevel::None,
                                        "神修在心境为“动”时，心境会自然提高，情绪越好，提高速度越快。",
                                        "欲动中求静，需在放纵之下保持心境为100，持续{0:N1}天。")},
    {g_emMindStateLevel::Lv1,
     mindLevel("静", "#FFFFFF", 20000, g_emGongStageLevel::None,
               "神修在心境为“静”时，心境会匀速自然提高，不收任何外部条件影响。",
               "欲静中求寂，需在心斋之下保持心境200，且心绪低于50，持续{0:N1}天。角色悟性越高，需要持续的时间越长。")},
    {g_emMindStateLevel::Lv2,
     mindLevel("寂", "#33CC00", 100000, g_emGongStageLevel::Dan2,
               "神修在心境为“寂”时，心境只有在心绪低于100时才会增加。心绪越低，增加速度越快。反之则会减少。",
               "欲寂中求圣，必须达神国境后，在克己状态下保持心境300，神性大于20，持续{0:N1}"
               "天。角色悟性越高，需要持续的时间越长。")},
    {g_emMindStateLevel::Lv3,
     mindLevel("圣", "#0099FF", 200000, g_emGongStageLevel::None,
               "神修在心境为“圣”时，心境只有在神性大于50的情况下才会增加，神性越高，增加速度越快。反之则会减少。",
               "欲圣中求慧，必须保持心境400，持续{0:N1}天。角色悟性越高，需要持续的时间越短。")},
    {g_emMindStateLevel::Lv4,
     mindLevel("慧", "#F700FF", 500000, g_emGongStageLevel::God,
               "神修在心境为“慧”时，心境只有在悟性大于8的情况下才会增加，悟性越高，增加速度越快。反之则会减少。",
               "欲慧中求空，必须达圆满境后，在心斋之下保持心境500，且心绪低于10，持续{0:N1}天。")},
    {g_emMindStateLevel::Lv5,
     mindLevel(
         "空", "#FFA900", 1000000, g_emGongStageLevel::None,
         "神修在心境为“空”时，心境只有在心绪低于50的情况下才会增加，心绪越低，增加速度越快。反之则会减少。",
         "欲空中求灵，必须在纵欲状态下，保持心境600，且人性大于60，持续{0:N1}天。角色机缘越高，需要持续时间越短。")},
    {g_emMindStateLevel::Lv6,
     mindLevel("灵", "#FF99FF", 2000000, g_emGongStageLevel::None,
               "神修在心境为“灵”时，心境已然圆满，将持续上升，不收任何外部条件影响。", "已然圆满，不可突破。")}};
// Five texts by position, level 0 to 4, matching the five entries of
// sGodPowerLevel2BuildCityEffect.
const List<Str> GameDefine::GodPowerDescs = translated(List<Str>{
    "你的情感依然很丰富，依然会被喜怒哀乐所动。这些凡人的情感让你对神力的掌握倍加艰难，但也正因如此，就算是很平凡很微小"
    "的信仰你都能感受并收取。",
    "你对凡人的情感逐渐收敛，已经很少会有极端的狂喜或悲恸。得益于此，你对神力的掌握渐渐加深，但来自众生的那些平凡微小的"
    "信仰你已无法尽数感知。",
    "凡人的喜怒哀乐对你的影响越来越少，而你对神力的运用也渐入佳境。但逐渐失去凡人心态的你也越发难以吸收那些平凡而普通的"
    "信仰。",
    "你的情感已经十分淡漠，很少有什么事可以让你动容。你对神力的运用越发自如，但来自诸多平凡信众的信仰对你而言已近乎尘砾"
    "。",
    "你几乎没有了人类的情感，众生在你眼中皆无不同。你对神力的运用已达巅峰，但绝大部分普通的信仰对你已经毫无意义。"});
// Doubles with each level around a neutral 1 at level 2, so level 4 has sixteen times the value of
// level 0.
const List<float> GameDefine::sGodPowerLevel2BuildCityEffect{0.25f, 0.5f, 1, 2, 4};
// Low values are the calm ones: 5 gives the text of the 0 row, 250 that of the 200 row. The three
// tables after it use the same five thresholds; one moved here alone would let the word disagree
// with the effects.
const GameDefine::Steps<Str> GameDefine::MoodComplexity2Desc = translated(
    GameDefine::Steps<Str>{{200, "心咆意哮"}, {100, "心猿意马"}, {50, "心念芜杂"}, {10, "心宁气静"}, {0, "心如止水"}});
// Calm pays: 30 falls in the 10 row and gives 9, while 200 or more gives 0.
const GameDefine::Steps<int> GameDefine::MoodComplexity2Rate{{200, 0}, {100, 3}, {50, 6}, {10, 9}, {0, 12}};
// Two numbers per step, both rising as the mind calms: 120 gives 0.5 and -2, and the 50 row, 1 and
// 0, is the middle.
const GameDefine::Steps<List<float>> GameDefine::MoodComplexity2PracticeEffect{
    {200, {0.1f, -5}}, {100, {0.5f, -2}}, {50, {1, 0}}, {10, {2, 2}}, {0, {3, 5}}};
// Repeats the first numbers of MoodComplexity2PracticeEffect as a table of its own, so a change
// there does not arrive here.
const GameDefine::Steps<float> GameDefine::MoodComplexity2BuildCity{{200, 0.1f}, {100, 0.5f}, {50, 1}, {10, 2}, {0, 3}};
// Read by position. From the second entry each is 40 times the one before, up to 64000; the sixth
// is 0.
const List<int> GameDefine::WishTypeLevelScore{1, 1, 40, 1600, 64000, 0};
const GameDefine::Steps<int> GameDefine::WishScoreFLevel{{0.7f, 2}, {0.3f, 1}, {0, 0}};
// With int keys GetValueByMap takes x as an int, so a fraction is cut off first: 99.9 becomes 99
// and gives 0, while 100 gives 1.
const Dict<int, int> GameDefine::WishScoreLevel{{500, 2}, {100, 1}, {0, 0}};
const Dict<int, int> GameDefine::Population2NameLevel{{1000000, 2}, {10000, 1}, {0, 0}};
// GetValueByMap would jump from 1 to 48 at 480000. GetLinearValueByMap slides between the rows, so
// that 240000, halfway, lies at 24.5.
const GameDefine::Steps<float> GameDefine::GodCityArea{{480000, 48}, {0, 1}};
// Keys are exact ranks in rising order, so GetValueByMap would stop at the 0 row for each of them;
// use a direct look-up. Rank 1 is best, with 2 and 5, and it falls to 0.1 and -5 at rank 6. Rank 0
// stands apart: the low 0.1, but no deduction.
const Dict<int, List<float>> GameDefine::BuildingFengshui2BuildGodCity{
    {0, {0.1f, 0}}, {1, {2, 5}}, {2, {1.5f, 3}}, {3, {1.2f, 1}}, {4, {0.5f, -1}}, {5, {0.2f, -3}}, {6, {0.1f, -5}}};
// Best in the middle, from 50 to just under 101, and worse towards dark and glare alike: 30 and
// 120 both give 0.8 and -2. The threshold 101 keeps a light of 100 in the best step. The -9999 row
// takes whatever is below 20.
const GameDefine::Steps<List<float>> GameDefine::Light2BuildGodCity{
    {140, {0.5f, -5}}, {101, {0.8f, -2}}, {50, {1.5f, 5}}, {20, {0.8f, -2}}, {-9999, {0.5f, -5}}};

}  // namespace Tolvaran
