/*
 * Fills constant tables of GameDefine that turn elements, ranks and measured values into words,
 * colours, scores and effect numbers. The tables work in chains: a Steps table pairs bounds with
 * ranks, levels or words, and a rank or level then serves as the key or position in the next
 * table. Every Steps table here lists its bounds from high to low, and tables that share a set of
 * bounds have to be changed together. Everything is built during static initialisation, top to
 * bottom within this file, so code that runs in another file's static initialisers cannot count on
 * these values being ready.
 */
#include "defs/enums/element_kind.h"
#include "defs/enums/fengshui_item_local.h"
#include "defs/enums/fengshui_rank.h"
#include "defs/enums/thing_dir.h"
#include "defs/game_texts.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "things/enums/room_kind.h"

namespace Tolvaran {

// Converts the codes one by one and keeps their order, so a colour's position in the result is its
// position in the braces. The colour tables below depend on that, since they carry no keys.
static List<Color> colours(std::initializer_list<const char*> codes) {
  auto all = List<Color>::make();
  for (const char* code : codes) all.Add(GameUlt::HtmlString2Color(code));
  return all;
}

// Builds one room record on the heap. The assignments come first because keepText is handed the
// stored fields, not the raw arguments. Name and Desc go through keepText here, whereas the word
// tables are wrapped in translated.
static Ref<GameDefine::RoomKindData> roomKind(const char* name, g_emThingDir dir, const char* desc) {
  auto o = make<GameDefine::RoomKindData>();
  o->Name = name, o->Dir = dir, o->Desc = desc;
  keepText(o->Name), keepText(o->Desc);
  return o;
}

// -- Elements

const Dict<g_emElementKind, Str> GameDefine::Element2Txt =
    translated(Dict<g_emElementKind, Str>{{g_emElementKind::None, "无"},
                                          {g_emElementKind::Jin, "金"},
                                          {g_emElementKind::Mu, "木"},
                                          {g_emElementKind::Shui, "水"},
                                          {g_emElementKind::Huo, "火"},
                                          {g_emElementKind::Tu, "土"},
                                          {g_emElementKind::Chaos, "混元"}});
// Has the same seven keys as Element2Txt, but with the word for "attribute" joined on, for use
// inside a sentence about an item. A new element needs a row in both.
const Dict<g_emElementKind, Str> GameDefine::FSItemElementDesc =
    translated(Dict<g_emElementKind, Str>{{g_emElementKind::None, ""},
                                          {g_emElementKind::Jin, "金属性"},
                                          {g_emElementKind::Mu, "木属性"},
                                          {g_emElementKind::Shui, "水属性"},
                                          {g_emElementKind::Huo, "火属性"},
                                          {g_emElementKind::Tu, "土属性"},
                                          {g_emElementKind::Chaos, "混元属性"}});
// Follows a single ring: Jin, Shui, Mu, Huo, Tu and back to Jin. Chaos stands outside the ring and
// yields None. None itself has no row, so a reader has to deal with it before looking up, and must
// not feed the result for Chaos straight back in.
const Dict<g_emElementKind, g_emElementKind> GameDefine::ElementBornMap_Real{
    {g_emElementKind::Jin, g_emElementKind::Shui}, {g_emElementKind::Mu, g_emElementKind::Huo},
    {g_emElementKind::Shui, g_emElementKind::Mu},  {g_emElementKind::Huo, g_emElementKind::Tu},
    {g_emElementKind::Tu, g_emElementKind::Jin},   {g_emElementKind::Chaos, g_emElementKind::None}};
// Exact inverse of ElementBornMap_Real for the five ring elements: Jin leads to Shui there, so
// Shui leads to Jin here. The two are written out separately, so an edit to one has to be mirrored
// by hand in the other.
const Dict<g_emElementKind, g_emElementKind> GameDefine::ReverseElementBornMap_Real{
    {g_emElementKind::Jin, g_emElementKind::Tu},   {g_emElementKind::Mu, g_emElementKind::Shui},
    {g_emElementKind::Shui, g_emElementKind::Jin}, {g_emElementKind::Huo, g_emElementKind::Mu},
    {g_emElementKind::Tu, g_emElementKind::Huo},   {g_emElementKind::Chaos, g_emElementKind::None}};
// Each of the five goes to the element two steps further along the ring of ElementBornMap_Real.
// From Jin the steps are Shui, then Mu, so Jin gives Mu. Chaos again yields None.
const Dict<g_emElementKind, g_emElementKind> GameDefine::ElementContraryMap_Real{
    {g_emElementKind::Jin, g_emElementKind::Mu},   {g_emElementKind::Mu, g_emElementKind::Tu},
    {g_emElementKind::Shui, g_emElementKind::Huo}, {g_emElementKind::Huo, g_emElementKind::Jin},
    {g_emElementKind::Tu, g_emElementKind::Shui},  {g_emElementKind::Chaos, g_emElementKind::None}};
// Inverse of ElementContraryMap_Real: Huo gives Jin there, so Jin gives Huo here. Keep both in
// step.
const Dict<g_emElementKind, g_emElementKind> GameDefine::ReverseElementContraryMap_Real{
    {g_emElementKind::Jin, g_emElementKind::Huo}, {g_emElementKind::Mu, g_emElementKind::Jin},
    {g_emElementKind::Shui, g_emElementKind::Tu}, {g_emElementKind::Huo, g_emElementKind::Shui},
    {g_emElementKind::Tu, g_emElementKind::Mu},   {g_emElementKind::Chaos, g_emElementKind::None}};
// The lowest bound is 0.2, so smaller and negative values have no phrase of their own.
const GameDefine::Steps<Str> GameDefine::mapElementPowerDesc =
    translated(GameDefine::Steps<Str>{{1.5f, "极其利于"}, {1.2f, "特别利于"}, {0.7f, "较为利于"}, {0.2f, "稍微利于"}});
// Five rows of nine, addressed purely by position, so neither rows nor columns may be reordered.
// The values are limited to 0.002 and 0.006 with either sign. Within a row, columns 1, 3, 5 and 7
// hold the same number, and so do columns 0 and 8; in the first row those are 0.006 and -0.002.
const List<List<float>> GameDefine::mapSeasonLingSha{
    {-0.002f, 0.006f, -0.006f, 0.006f, 0.002f, 0.006f, -0.002f, 0.006f, -0.002f},
    {0.002f, -0.002f, -0.002f, -0.002f, -0.006f, -0.002f, 0.006f, -0.002f, 0.002f},
    {-0.002f, -0.006f, -0.002f, -0.006f, 0.006f, -0.006f, 0.002f, -0.006f, -0.002f},
    {0.006f, -0.002f, 0.002f, -0.002f, -0.002f, -0.002f, -0.006f, -0.002f, 0.006f},
    {-0.006f, 0.002f, 0.006f, 0.002f, -0.002f, 0.002f, -0.002f, 0.002f, -0.006f}};

// -- Colours

const List<Color> GameDefine::ElementColors =
    colours({"#FFCC00FF", "#006600FF", "#0099FFFF", "#CC0000FF", "#666600FF", "#FFFFFFFF"});
// Seven entries, as many as there are ranks in FengshuiTxts, but found by position and not by key.
// Reordering the rank enum would shift the colours without any compile error.
const List<Color> GameDefine::FengshuiColors =
    colours({"#FFFFFFFF", "#009900FF", "#1AA100FF", "#9AFF9AFF", "#FFF92BFF", "#FF8211FF", "#FF0000FF"});
// These codes have six digits, without the alpha pair that the two lists above spell out.
// Positions 5, 6 and 7 share one colour on purpose of the table's length: dropping a duplicate
// would move the last colour from position 8.
const List<Color> GameDefine::RateColors =
    colours({"#FFFFFF", "#00FF00", "#00CCFF", "#FF00CC", "#FFCC00", "#FF66FF", "#FF66FF", "#FF66FF", "#FF0033"});
// A dark grey at full opacity, given as fractions from 0 to 1 and not as a hex code.
const Color GameDefine::FireColor{0.24f, 0.24f, 0.24f, 1};

// -- What values are called

const GameDefine::Steps<Str> GameDefine::Quality2Txt =
    translated(GameDefine::Steps<Str>{{0.9f, "精品"}, {0.6f, "优秀"}, {0.3f, "一般"}, {0, "糟糕"}, {-9999, "无品质"}});
// Bounds match Quality2Txt row for row, so that a word and its colour change at the same value.
// These are codes and not words, hence no call to translated.
const GameDefine::Steps<Str> GameDefine::Quality2Color{
    {0.9f, "#FFCC00"}, {0.6f, "#FF0033"}, {0.3f, "#00CCFF"}, {0, "#00FF00"}, {-9999, "#FFFFFF"}};
const GameDefine::Steps<Str> GameDefine::Beauty2Txt =
    translated(GameDefine::Steps<Str>{{12, "华丽"}, {6, "精美"}, {2, "普通"}, {-9999, "丑陋"}});
// Uses the bounds of Beauty2Txt. Moving a bound in only one of them would show a word in its
// neighbour's colour.
const GameDefine::Steps<Str> GameDefine::Beauty2Color{
    {12, "#FFCC00"}, {6, "#FF0033"}, {2, "#00CCFF"}, {-9999, "#00FF00"}};
// Each name spans three rates: 3, 4 and 5 share a row, and 6 starts the next. Rates from 15 upward
// are shown as question marks. There is no row below 0.
const GameDefine::Steps<Str> GameDefine::Rate2Txt =
    translated(GameDefine::Steps<Str>{{15, "???"}, {12, "圣物"}, {9, "神物"}, {6, "灵物"}, {3, "宝物"}, {0, "凡物"}});
// Ends at 0 and, unlike the tables with a -9999 row, has nothing for negative input.
const GameDefine::Steps<Str> GameDefine::FertilityDesc =
    translated(GameDefine::Steps<Str>{{2, "土壤肥沃"}, {1.6f, "土壤丰饶"}, {0.8f, "土壤良质"}, {0, "土壤贫瘠"}});
// The ordinary middle band lies around zero, from -0.5 up to 0.5, so a spot with no beauty at all
// is called plain and not dirty.
const GameDefine::Steps<Str> GameDefine::BeautyDesc = translated(GameDefine::Steps<Str>{{8, "宛如仙境"},
                                                                                        {3, "景色绝美"},
                                                                                        {1.5f, "景观优美"},
                                                                                        {0.5f, "景观不错"},
                                                                                        {-0.5f, "环境平常"},
                                                                                        {-2, "环境脏乱"},
                                                                                        {-9999, "环境恶劣"}});
// The comfortable band starts at 0 and ends where 30 begins. The last row has a bound far below
// real temperatures, so it serves as the catch-all for values under -40.
const GameDefine::Steps<Str> GameDefine::TemperatureDesc =
    translated(GameDefine::Steps<Str>{{50, "极热"}, {30, "炎热"}, {0, "温度适宜"}, {-40, "寒冷"}, {-9999, "极寒"}});
// The bound is 101 and not 100, so a light of exactly 100 still counts as suitable, and only more
// than that is called dazzling.
const GameDefine::Steps<Str> GameDefine::LightDesc =
    translated(GameDefine::Steps<Str>{{140, "刺眼"}, {101, "晃眼"}, {50, "光线适宜"}, {20, "昏暗"}, {-9999, "漆黑"}});
// Zero lies on the good side: 0 has the faint positive title, while -10 falls to the -30 row with
// the faint negative one. The lowest bound is -100, with no catch-all beneath it.
const GameDefine::Steps<Str> GameDefine::LingShaTitle = translated(GameDefine::Steps<Str>{
    {70, "灵性澎湃"}, {30, "灵性充沛"}, {0, "灵性隐隐"}, {-30, "煞性隐隐"}, {-70, "煞性凝练"}, {-100, "煞性凌冽"}});
// Same six bounds as LingShaTitle, so title and explanation agree. The texts describe a trade: the
// higher the value, the slower the thing grows and the more it helps its surroundings.
const GameDefine::Steps<Str> GameDefine::LingShaDesc =
    translated(GameDefine::Steps<Str>{{70, "自身生长速度很慢，对周边环境产生极大的正面增益。"},
                                      {30, "自身生长速度较慢，对周边环境产生较大的正面增益。"},
                                      {0, "自身生长速度略慢，对周边环境产生略微的正面增益。"},
                                      {-30, "自身生长速度略快，对周边环境产生略微的负面影响。"},
                                      {-70, "自身生长速度较快，对周边环境产生较大的负面影响。"},
                                      {-100, "自身生长速度很快，对周边环境产生极大的负面影响。"}});

// -- Fengshui

const Dict<g_emFengshuiRank, Str> GameDefine::FengshuiTxts =
    translated(Dict<g_emFengshuiRank, Str>{{g_emFengshuiRank::None, "无"},
                                           {g_emFengshuiRank::Best, "大吉"},
                                           {g_emFengshuiRank::VeryGood, "吉"},
                                           {g_emFengshuiRank::Good, "小吉"},
                                           {g_emFengshuiRank::Bad, "小凶"},
                                           {g_emFengshuiRank::VeryBad, "凶"},
                                           {g_emFengshuiRank::Worst, "大凶"}});
// Same keys as FengshuiTxts with grander names for a whole school. Both include None, which
// several of the rank tables below leave out.
const Dict<g_emFengshuiRank, Str> GameDefine::SchoolFengshuiTxts =
    translated(Dict<g_emFengshuiRank, Str>{{g_emFengshuiRank::None, "无"},
                                           {g_emFengshuiRank::Best, "仙家洞天"},
                                           {g_emFengshuiRank::VeryGood, "修行宝地"},
                                           {g_emFengshuiRank::Good, "灵秀之地"},
                                           {g_emFengshuiRank::Bad, "冲煞之所"},
                                           {g_emFengshuiRank::VeryBad, "逆运之局"},
                                           {g_emFengshuiRank::Worst, "九幽绝地"}});
// Bounds mirror each other around zero, but 0 itself belongs to Good. A score of 1.2 is VeryGood,
// -0.5 is Bad and -3 falls through to Worst. None does not occur, so a scored building gets a real
// rank.
const GameDefine::Steps<g_emFengshuiRank> GameDefine::BuildingFengShuiRankMap{
    {1.6f, g_emFengshuiRank::Best}, {1, g_emFengshuiRank::VeryGood},    {0, g_emFengshuiRank::Good},
    {-1, g_emFengshuiRank::Bad},    {-1.6f, g_emFengshuiRank::VeryBad}, {-99999, g_emFengshuiRank::Worst}};
// Not centred on zero: Good needs at least 3, so an empty score of 0 is already Bad, whose row
// starts at -2. Scores under -100000 reach the None row, which makes a huge negative number usable
// as a mark for "no rank".
const GameDefine::Steps<g_emFengshuiRank> GameDefine::RoomFengShuiRankMap{
    {13, g_emFengshuiRank::Best},        {8, g_emFengshuiRank::VeryGood}, {3, g_emFengshuiRank::Good},
    {-2, g_emFengshuiRank::Bad},         {-6, g_emFengshuiRank::VeryBad}, {-100000, g_emFengshuiRank::Worst},
    {-100000000, g_emFengshuiRank::None}};
// Bounds are 4.5, 2 and 0 with their negatives, on a narrower scale than the rooms use. Scores of
// the two kinds must not be mixed.
const GameDefine::Steps<g_emFengshuiRank> GameDefine::SchoolShuiRankMap{
    {4.5f, g_emFengshuiRank::Best}, {2, g_emFengshuiRank::VeryGood},    {0, g_emFengshuiRank::Good},
    {-2, g_emFengshuiRank::Bad},    {-4.5f, g_emFengshuiRank::VeryBad}, {-99999, g_emFengshuiRank::Worst}};
// Signed amounts with equal size for opposite ranks, 0.5 for Best against -0.5 for Worst. None is
// listed with 0, so an unranked building can be looked up like the others and changes nothing.
const Dict<g_emFengshuiRank, float> GameDefine::BuildingFengshui2Success{
    {g_emFengshuiRank::None, 0},     {g_emFengshuiRank::Best, 0.5f}, {g_emFengshuiRank::VeryGood, 0.3f},
    {g_emFengshuiRank::Good, 0.1f},  {g_emFengshuiRank::Bad, -0.1f}, {g_emFengshuiRank::VeryBad, -0.3f},
    {g_emFengshuiRank::Worst, -0.5f}};
// Shaped like BuildingFengshui2Success, but far smaller: Best gives 0.15 here and 0.5 there.
const Dict<g_emFengshuiRank, float> GameDefine::BuildingFengshui2Q{
    {g_emFengshuiRank::None, 0},      {g_emFengshuiRank::Best, 0.15f}, {g_emFengshuiRank::VeryGood, 0.08f},
    {g_emFengshuiRank::Good, 0.02f},  {g_emFengshuiRank::Bad, -0.02f}, {g_emFengshuiRank::VeryBad, -0.08f},
    {g_emFengshuiRank::Worst, -0.15f}};
// The third table of this shape, peaking at 0.25. A new rank would need a row in all three.
const Dict<g_emFengshuiRank, float> GameDefine::BuildingFengshui2Efficiency{
    {g_emFengshuiRank::None, 0},      {g_emFengshuiRank::Best, 0.25f}, {g_emFengshuiRank::VeryGood, 0.15f},
    {g_emFengshuiRank::Good, 0.05f},  {g_emFengshuiRank::Bad, -0.05f}, {g_emFengshuiRank::VeryBad, -0.15f},
    {g_emFengshuiRank::Worst, -0.25f}};
// Weighted towards the bad: Best gives 8 but Worst takes 12, and Good gives 4 while Bad takes 6.
// One Good and one Bad together therefore come to -2. None has no row and must be filtered out by
// whoever looks up.
const Dict<g_emFengshuiRank, float> GameDefine::Building2RoomFengshui{
    {g_emFengshuiRank::Best, 8}, {g_emFengshuiRank::VeryGood, 6}, {g_emFengshuiRank::Good, 4},
    {g_emFengshuiRank::Bad, -6}, {g_emFengshuiRank::VeryBad, -8}, {g_emFengshuiRank::Worst, -12}};
// These strings are identifiers, numbered from best to worst, and stay out of translated. Changing
// one breaks its link to whatever carries the same name.
const Dict<g_emFengshuiRank, Str> GameDefine::RoomFengshui2Npc{
    {g_emFengshuiRank::Best, "FengShui1"},    {g_emFengshuiRank::VeryGood, "FengShui2"},
    {g_emFengshuiRank::Good, "FengShui3"},    {g_emFengshuiRank::Bad, "FengShui4"},
    {g_emFengshuiRank::VeryBad, "FengShui5"}, {g_emFengshuiRank::Worst, "FengShui6"}};
// Three numbers per rank, told apart only by position. The first is signed and symmetric, the
// second stays positive and equals 1 at Good, and the third is 0 for both Good and Bad, so only
// the stronger ranks make use of it.
const Dict<g_emFengshuiRank, List<float>> GameDefine::RoomFengShuiEffect{
    {g_emFengshuiRank::Best, {0.5f, 2, 2}},         {g_emFengshuiRank::VeryGood, {0.2f, 1.5f, 1}},
    {g_emFengshuiRank::Good, {0.1f, 1, 0}},         {g_emFengshuiRank::Bad, {-0.1f, 0.8f, 0}},
    {g_emFengshuiRank::VeryBad, {-0.2f, 0.5f, -1}}, {g_emFengshuiRank::Worst, {-0.5f, 0.2f, -2}}};
// Symmetric points with no row for None. The smallest step is 1, so a ranked entry is never worth
// 0.
const Dict<g_emFengshuiRank, float> GameDefine::SchoolFengshuiConvert{
    {g_emFengshuiRank::Best, 5}, {g_emFengshuiRank::VeryGood, 3}, {g_emFengshuiRank::Good, 1},
    {g_emFengshuiRank::Bad, -1}, {g_emFengshuiRank::VeryBad, -3}, {g_emFengshuiRank::Worst, -5}};
// Six numbers per rank, again by position. The third is 0 throughout but has to stay, since
// removing it would shift the three behind it. The fifth runs against the rest: -0.1 for Best and
// 0.2 for Worst. The second column repeats that of RoomFengShuiEffect.
const Dict<g_emFengshuiRank, List<float>> GameDefine::SchoolFengShuiEffect{
    {g_emFengshuiRank::Best, {0.1f, 2, 0, 0.2f, -0.1f, 0.2f}},
    {g_emFengshuiRank::VeryGood, {0.05f, 1.5f, 0, 0.15f, -0.05f, 0.15f}},
    {g_emFengshuiRank::Good, {0.02f, 1, 0, 0.05f, 0, 0.05f}},
    {g_emFengshuiRank::Bad, {-0.02f, 0.8f, 0, 0, 0.05f, 0}},
    {g_emFengshuiRank::VeryBad, {-0.05f, 0.5f, 0, -0.2f, 0.15f, -0.05f}},
    {g_emFengshuiRank::Worst, {-0.1f, 0.2f, 0, -0.5f, 0.2f, -0.1f}}};

// -- Rooms

const Dict<g_emRoomKind, Ref<GameDefine::RoomKindData>> GameDefine::m_RoomKindData{
    {g_emRoomKind::AncestorRoom, roomKind("祖师殿", g_emThingDir::Down, "坐北朝南")},
    {g_emRoomKind::BaoRoom, roomKind("炼宝阁", g_emThingDir::Right, "坐西朝东")},
    {g_emRoomKind::BedRoom, roomKind("卧房", g_emThingDir::Down, "坐北朝南")},
    {g_emRoomKind::DanRoom, roomKind("炼丹房", g_emThingDir::Right, "坐西朝东")},
    {g_emRoomKind::Kitchen, roomKind("厨房", g_emThingDir::Left, "坐东朝西")},
    {g_emRoomKind::StorageRoom, roomKind("仓库", g_emThingDir::Up, "坐南朝北")},
    {g_emRoomKind::WorkRoom, roomKind("工坊", g_emThingDir::Right, "坐西朝东")}};
// Only the middle band is rewarded: 0.5 falls in the 0.2 row and gives 3, whereas 0.1 and 0.8 both
// give -4. Being too empty costs as much as being too full.
const GameDefine::Steps<float> GameDefine::LayoutValueLevel{{1, -4}, {0.7f, -4}, {0.2f, 3}, {0, -4}};
// Shares its bounds with LayoutValueLevel, so the one fitting word goes with the one positive
// score.
const GameDefine::Steps<Str> GameDefine::LayoutValueDesc =
    translated(GameDefine::Steps<Str>{{1, "拥挤"}, {0.7f, "拥挤"}, {0.2f, "恰当"}, {0, "空旷"}});
// The rows at 9999 and 8 carry the same word, as do the top pairs in the neighbouring tables. Edit
// both together.
const GameDefine::Steps<Str> GameDefine::ImpressionValueDesc =
    translated(GameDefine::Steps<Str>{{9999, "豪华"}, {8, "豪华"}, {4.5f, "精致"}, {2, "普通"}, {1, "简陋"}});
// Two words appear twice, at 9999 and 8 and again at 3 and 1, so four different words cover six
// rows.
const GameDefine::Steps<Str> GameDefine::BeautyValueDesc = translated(GameDefine::Steps<Str>{
    {9999, "美轮美奂"}, {8, "美轮美奂"}, {3, "普通"}, {1, "普通"}, {0, "丑陋"}, {-9999, "满目凋敝"}});
// A Dict and not a Steps table, so an exact lookup finds only the listed sizes; 30 is not a key.
// The values 0 to 5 are positions in the two lists of room sizes below.
const Dict<int, int> GameDefine::FSItemRoomLevel{{100, 5}, {50, 4}, {20, 3}, {10, 2}, {1, 1}, {0, 0}};
// Six words for levels 0 to 5. The blank at position 0 keeps the smallest named size at 1.
const List<Str> GameDefine::RoomLevelDesc = translated(List<Str>{"", "极小", "狭小", "适中", "宽大", "极大"});
// Yields 0 to 2, the positions in FSItemPowerDesc, whose words therefore run from weakest to
// strongest while these rows run from strongest to weakest.
const GameDefine::Steps<int> GameDefine::FengshuiItemPowerLevel{{9999, 2}, {5, 1}, {2, 0}};
const List<Str> GameDefine::FSItemPowerDesc = translated(List<Str>{"略有灵韵", "灵韵天生", "灵韵澎湃"});
// Parallel to RoomLevelDesc, but phrased to stand before a noun. Position 0 means any size here,
// where the other list is blank.
const List<Str> GameDefine::FSItemRoomLevelDesc =
    translated(List<Str>{"任意大小的", "极小的", "狭小的", "大小适中的", "宽大的", "极大的"});
// The Beside keys and their DnotBeside counterparts form six pairs that name the same object in
// opposite phrases. The text names the furniture and not the room: BesideKitchen speaks of the
// stove. Add to both halves when a room kind is added.
const Dict<g_emFengshuiItemLocal, Str> GameDefine::mapFSItemLocalDesc =
    translated(Dict<g_emFengshuiItemLocal, Str>{{g_emFengshuiItemLocal::None, ""},
                                                {g_emFengshuiItemLocal::Corner, "位于墙角"},
                                                {g_emFengshuiItemLocal::CornerThree, "三面为墙"},
                                                {g_emFengshuiItemLocal::StickingWall, "贴墙而放"},
                                                {g_emFengshuiItemLocal::DontStickingWall, "不贴墙"},
                                                {g_emFengshuiItemLocal::BesideDoor, "位于门旁"},
                                                {g_emFengshuiItemLocal::BesideBedRoom, "位于床第蒲团之侧"},
                                                {g_emFengshuiItemLocal::BesideAncestorRoom, "位于祖师牌位之侧"},
                                                {g_emFengshuiItemLocal::BesideWorkRoom, "位于工坊台案之侧"},
                                                {g_emFengshuiItemLocal::BesideBaoRoom, "位于炼宝台之侧"},
                                                {g_emFengshuiItemLocal::BesideDanRoom, "位于炼丹炉之侧"},
                                                {g_emFengshuiItemLocal::BesideKitchen, "位于炉灶之侧"},
                                                {g_emFengshuiItemLocal::DnotBesideBedRoom, "远离床第蒲团"},
                                                {g_emFengshuiItemLocal::DnotBesideAncestorRoom, "远离祖师牌位"},
                                                {g_emFengshuiItemLocal::DnotBesideWorkRoom, "远离工坊台案"},
                                                {g_emFengshuiItemLocal::DnotBesideBaoRoom, "远离炼宝台"},
                                                {g_emFengshuiItemLocal::DnotBesideDanRoom, "远离炼丹炉"},
                                                {g_emFengshuiItemLocal::DnotBesideKitchen, "远离炉灶"}});

}  // namespace Tolvaran
