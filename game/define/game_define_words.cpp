// What things, levels, costs and times are called.
#include "assets/listing.h"
#include "assets/tf_mgr.h"
#include "defs/building_data.h"
#include "defs/enums/chinese_time.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/terrain_type.h"
#include "defs/enums/thing_type.h"
#include "defs/making_data.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/define/time_words.h"
#include "game/game_time.h"
#include "game/game_ult.h"
#include "game/world.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/reincarnate_data.h"
#include "npc/property_mgr.h"
#include "things/enums/plant_wither_reason.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"

namespace Tolvaran {

// -- Levels, skills, kinds

Str GameDefine::GetGongStageLevelTxt(g_emGongStageLevel l, g_emGongKind gkind) {
  // Body and God have tables of their own, and every other kind shares the general one. The level
  // must be present in the table chosen.
  if (gkind == g_emGongKind::Body) return GongStageLevelBodyTxt.at(l);
  return (gkind == g_emGongKind::God ? GongStageLevelGodTxt : GongStageLevelTxt).at(l);
}

// Inner disciples have words of their own, those who harden their bodies others again.
static Str chosen(g_emNpcSkillType type, bool disciple, g_emGongKind gkind, const List<Str>& body,
                  const List<Str>& inner, const List<Str>& outer) {
  // Discipleship is tested first, so gkind has no effect for outsiders. The enum value is used
  // directly as an index, which means all nine lists passed in by the three getters below must
  // follow the order of g_emNpcSkillType.
  return (!disciple ? outer : gkind == g_emGongKind::Body ? body : inner)[int(type)];
}
Str GameDefine::GetSkillName(g_emNpcSkillType type, bool disciple, g_emGongKind gkind) {
  return chosen(type, disciple, gkind, skilltxtBodyDisciple, skilltxtDisciple, skilltxt);
}
Str GameDefine::GetSkillDesc(g_emNpcSkillType type, bool disciple, g_emGongKind gkind) {
  return chosen(type, disciple, gkind, skillDescBodyDisciple, skillDescDisciple, skillDesc);
}
Str GameDefine::GetSkillIcon(g_emNpcSkillType type, bool disciple, g_emGongKind gkind) {
  return chosen(type, disciple, gkind, skilliconBodyDisciple, skilliconDisciple, skillicon);
}

// Builds the full tooltip of one skill. A skill the character lacks gives an empty text, and a
// banned one stops at its name with a note, before any figures are worked out.
Str GameDefine::GetSkillDesc(g_emNpcSkillType type, Npc* npc) {
  NpcPropertyMgr* properties = npc->PropertyMgr;
  auto skill = properties->SkillData->GetSkill(type);
  if (!skill) return "";
  bool disciple = npc->Rank == g_emNpcRank::Disciple;
  g_emGongKind gkind = npc->get_GongKind();
  Str name = GetSkillName(type, disciple, gkind);
  if (skill->Ban) return formatText(TFMgr::Get("[{0}](禁止)"), name);

  Vec2 ability = properties->SkillData->GetSkillEvaluate(type);
  // Equal values are caught first, so 0 out of 0 shows 100 percent instead of dividing by zero.
  // Otherwise 30 out of 40 gives 75.
  float share = ability.x == ability.y ? 100 : ability.x / ability.y * 100;
  // Addv can only lower the cap, because its sum is clamped to MAX_SKILLLEVEL. Addv2 is added
  // after the clamp and can lift the result above it: with Addv 3 and Addv2 2 the cap is
  // MAX_SKILLLEVEL + 2. The outer max stops it going below 0.
  int highest = std::max(0, std::clamp(MAX_SKILLLEVEL + skill->Addv, 0, MAX_SKILLLEVEL) + skill->Addv2);
  // Skills in noexp gain no experience for anyone, those in Dnoexp only for disciples. Both show
  // the word for "none" instead of a fraction.
  bool learnsByWork = !noexp.Contains(type) && !(disciple && Dnoexp.Contains(type));
  Str experience = learnsByWork ? Str(formatText("{0:N0}/{1:N0}", skill->Exp, skill->get_MaxExp())) : TFMgr::Get("无");
  Str love = skill->Love == 1 ? TFMgr::Get("(热爱)") : skill->Love == 2 ? TFMgr::Get("(着迷)") : Str("");
  Str effects = PropertyMgr::Instance->GetPropertyEffectDesc("SkillAbility_" + Arg(type).text(), npc);
  // Placeholders go by number, not by order: the name is argument 8 yet is printed first. Slot 4
  // is filled with an empty text, and has to remain so that the later numbers still fit.
  return formatText(
      TFMgr::Get("[{8}]{6}\n能力评分:{0:N0}/{1:N0}({9:N0}%)\n\t等级:{2}/{11}({5})\n\t经验:{3}{4}\n{7}\n\n{10}"),
      ability.x, ability.y, skill->get_Level(), experience, "", GetSkillLevelDes(skill->get_Level()), love, effects,
      name, share, GetSkillDesc(type, npc->get_IsDisciple(), gkind), highest);
}

// The first word whose bound the value reaches.
struct Grade {
  float from;
  const char* word;
};
static Str graded(float value, std::initializer_list<Grade> grades) {
  // Stops at the first bound reached, so callers must list grades from high to low. If none is
  // reached the result is a null Str; callers that need a word for every value end with a -1e9
  // row.
  for (auto& [from, word] : grades)
    if (value >= from) return TFMgr::Get(word);
  return nullptr;
}
// Level 10 reaches 6 but not 11 and gets that word; level 0 and below fall to the last row.
Str GameDefine::GetSkillLevelDes(int l) {
  return graded(l, {{16, "神乎其技"}, {11, "大师"}, {6, "精通"}, {1, "入门"}, {-1e9f, "外行"}});
}
// There is no catch-all row, so a scale under 15 earns no title and gives null. The count below
// works the same way under 500.
Str GameDefine::FishScaleTitle(float scale) {
  return graded(scale, {{25, "钓鲲者"}, {20, "湖仙钓者"}, {15, "湖怪钓者"}});
}
Str GameDefine::FishCountTitle(float count) {
  return graded(count, {{5000, "垂钓仙"}, {1000, "垂钓圣者"}, {500, "垂钓翁"}});
}
Str GameDefine::GetOutsAttractiveTxt(int Attractive) {
  return graded(Attractive, {{70, "高"}, {30, "中"}, {-1e9f, "低"}});
}
// With whole numbers the bands are symmetric: -1999 to 1999 is balanced, -2000 to -4999 is a
// decrease, and -5000 is the first fast decrease, just as 5000 is the first fast increase.
Str GameDefine::GetPopulationAddDes(int populationAdd) {
  return graded(populationAdd,
                {{5000, "快速增加"}, {2000, "增加"}, {-1999, "增减平衡"}, {-4999, "减少"}, {-1e9f, "快速减少"}});
}

// The word of a number, or what is said for all others.
static Str nth(int i, std::initializer_list<const char*> words, const Str& otherwise = nullptr) {
  // The sign is checked before the cast, since a negative number turned into size_t would become
  // huge.
  return i >= 0 && size_t(i) < words.size() ? TFMgr::Get(words.begin()[i]) : otherwise;
}
// Word order has to follow the numbering of CustItemType; a number beyond the six words gives
// null.
Str GameDefine::GetCustItemTypeName(CustItemType type) {
  return nth(int(type), {"丹药", "消耗品", "衣裤", "武器", "其他装备", "秘籍"});
}
// Types count from 1, hence the subtraction: type 1 takes the first title, while 0 and 6 give an
// empty text.
Str GameDefine::GetNpcBiographyTypeStr(int type) {
  return nth(type - 1, {"玄穹录", "群仙册", "红尘记", "轮回书", "破乾坤"}, "");
}
// Covers states 0 to 10 in enum order. A state inserted in the middle needs its word at the same
// place.
Str GameDefine::GetBuildStateStr(g_emBuildingState state) {
  return nth(int(state), {"(等待被移动)", "(等待安装)", "(等待建造材料)", "(缺乏建造材料)", "(等待建造)", "(建造中)",
                          "(正常工作)", "(停止工作)", "(被摧毁)", "(等待更换材料)", "(等待更换)"});
}
// The texts state their own figures: level n costs ten to the power n times the base and adds n
// times the effect, so level 3 says 1000 and 3. They are plain words, not computed, and have to be
// edited if the rules change.
Str GameDefine::GetDrawFuLevelDes(int level) {
  return nth(
      level,
      {"以灵气绘制本命真符，能保证最低效果。", "以10倍于白元法的灵气绘制本命真符，符咒效果提高1倍。",
       "以100倍于白元法的灵气绘制本命真符，符咒效果提高2倍。", "以1000倍于白元法的灵气绘制本命真符，符咒效果提高3倍。",
       "以10000倍于白元法的灵气绘制本命真符，符咒效果提高4倍。"},
      "");
}

// The second parameter is unnamed and has no influence on the result.
Str GameDefine::GetWorkName(g_emBehaviourWorkKind work, bool) { return workBehaviourtxt.at(work); }
Str GameDefine::RandomTalk() { return talktxts[GMathUtl::RandomGeneral(0, talktxts.Count())]; }

// Lists all levels in the order of sMindStateLevel2Logic. Levels above max are greyed, and that
// test comes first, so a current level beyond max is grey and not bold.
Str GameDefine::GetMindStateLevelString(g_emMindStateLevel cur, g_emMindStateLevel max) {
  std::string text;
  for (auto& [level, logic] : sMindStateLevel2Logic) {
    if (!text.empty()) text += TFMgr::Instance->get_SpaceConnectStr().str();
    text += formatText(level > max    ? "[color=#999999]{0}[/color]"
                       : level == cur ? "[b][{0}][/b]"
                                      : "{0}",
                       logic->Display);
  }
  return text;
}

Str GameDefine::GetBuildingTerrainTip(BuildingData* data) {
  return data->TerrainAffordanceNeeded == g_emTerrainType::ShallowWater ? TFMgr::Get("水上建筑") : Str("");
}

Str GameDefine::GetInfluenceDes() {
  return TFMgr::Get(
      "影响值是处理代理点事务的资源。主要用于建设重要建筑比如奇观和主殿，以及各种政策的消耗。主殿每日会产出影响值，在"
      "某些事件中使用处世手段也可以获得。");
}

Str GameDefine::GetWitherReason(g_emPlantWitherReason s) {
  // Reasons are separate bits, so one value can bring several lines, in the order of this table.
  // Every line starts with its own line break, which lets the result be appended directly to other
  // text.
  static constexpr std::pair<g_emPlantWitherReason, const char*> reasons[] = {
      {g_emPlantWitherReason::Temp, "\n温度不适"},      {g_emPlantWitherReason::Ling, "\n灵气不适"},
      {g_emPlantWitherReason::Fertility, "\n肥沃不适"}, {g_emPlantWitherReason::Sesson, "\n季节不适"},
      {g_emPlantWitherReason::Element, "\n五行不适"},   {g_emPlantWitherReason::LingLack, "\n灵气不足"}};
  std::string text;
  for (auto& [reason, words] : reasons)
    if (int(s) & int(reason)) text += TFMgr::Get(words);
  return text;
}

// -- Marks and colours

Str GameDefine::JoinName(const List<Str>& strs) {
  // Empty parts are dropped before joining, otherwise they would leave doubled or dangling
  // separators.
  auto words = List<Str>::make();
  for (auto& word : strs)
    if (!word.empty()) words.Add(word);
  return joinText(TFMgr::Instance->get_SpaceConnectStr(), words);
}

// Adds the # itself, so the converted colour has to come without one.
Str GameDefine::BindUBBColor(const Color& c, const Str& s) {
  return formatText("[color=#{0}]{1}[/color]", GameUlt::Color2HtmlString(c), s);
}
// Inserts the code as given; here the caller supplies the #, as the codes in Quality2Color do.
Str GameDefine::BindUBBColor(const Str& c, const Str& s) { return formatText("[color={0}]{1}[/color]", c, s); }

// Shows size as a row of signs, one for each started step. With step 1 and max 5, -2.5 becomes
// three red minus signs and 9 becomes five green plus signs. Step must not be zero, and max must
// be at least 1 for the clamp to be valid.
Str GameDefine::ValueToSymbol(float value, float step, int max) {
  if (value == 0) return "x";
  int count = int(std::clamp(std::ceil(std::abs(value) / step), 1.f, float(max)));
  return formatText("[color=#{1}]{0}[/color]", std::string(count, value > 0 ? '+' : '-'),
                    value > 0 ? "009900" : "FF0000");
}

// -- Times

g_emChineseTime GameDefine::Time2ChineseTime(float hour) {
  // Two-hour periods start on odd hours: 1 and 2.9 both give 2, 3 gives 3 and 22.9 gives 12. Zi
  // spans midnight, and without its own branch hour 23 would come out as 13.
  return hour >= 1 && hour < 23 ? g_emChineseTime(int((hour + 3) / 2)) : g_emChineseTime::Zi;
}

float GameDefine::wholeHours(float seconds) {
  // Lengths above zero but under half a day give at least 1, so a few minutes still count as an
  // hour. Zero, negative lengths and half a day or more give 0.
  return seconds > 0 && seconds < DaySeconds / 2 ? std::max(std::round(seconds / HourSeconds), 1.f) : 0;
}

Str lengthOfTime(float seconds) {
  if (seconds >= DaySeconds) return TFMgr::Get("{0:0.#}天", {seconds / DaySeconds});
  // Minutes are rounded before the choice of unit, so 59.7 minutes becomes one hour and never
  // reads as 60 minutes. Below that, a positive length shows at least 1 minute, and negative ones
  // show 0.
  const float minutes = std::round(seconds / HourSeconds * 60);
  if (minutes >= 60) return TFMgr::Get("{0:N0}个钟头", {std::round(seconds / HourSeconds)});
  return TFMgr::Get("{0:N0}分钟", {std::max(minutes, seconds > 0 ? 1.f : 0.f)});
}

bool GameDefine::tellsHours() { return TFMgr::Instance->get_SpaceConnect(); }

// Under half a day the seconds are shown even when justday is set, since the day count would round
// to 0. Where tellsHours holds, justday is ignored and lengthOfTime picks the unit.
Str GameDefine::Time2String(float t, bool justday) {
  if (tellsHours()) return lengthOfTime(t);
  const float days = t / DAY_SECOND;
  if (days < 0.5f) return formatText(TFMgr::Get("{0:F0}秒"), t);
  return formatText(TFMgr::Get(justday ? "{0:F0}天" : "{1:F0}秒({0:F1}天)"), days, t);
}

// -- Lines that gather

void GameDefine::AddTempDescLine(const Str& txt) {
  // Text is dropped unless TempDescOpen is set, so the description has to be opened before lines
  // are added.
  if (TempDescOpen) TempDesc = join({TempDesc, txt, "\n"});
}

// -- Costs

// What recipes may ask for by its kind alone
static Str anyOfKind(ItemCostData* cost) {
  constexpr std::pair<std::string_view, const char*> Kinds[] = {
      {"Food", "食物"}, {"DiscipleFood", "食物"}, {"Water", "水"}};
  for (auto [tag, name] : Kinds)
    if (cost->tag == tag)
      return formatText(TFMgr::Get("任意{0}({1}-{2}等)"), TFMgr::Get(name), cost->minlevel, cost->maxlevel);
  // A tag outside the table is returned as it stands.
  return cost->tag;
}

// Tries three sources in turn: a named item, a tag with the label prefix, then a kind such as
// food. A label that cannot be parsed or has no name falls back to the raw tag. A named item must
// have a definition, as the result of GetDef is used at once.
Str GameDefine::GetItemCostDataName(ItemCostData* itemdata) {
  if (!itemdata->name.empty()) return ThingMgr::Instance->GetDef(g_emThingType::Item, itemdata->name)->get_ThingName();
  constexpr std::string_view prefix = "_Lable";
  if (!itemdata->tag.sv().starts_with(prefix)) return anyOfKind(itemdata);
  auto lable = parseValue<g_emItemLable>(itemdata->tag.sv().substr(prefix.size()));
  return lable && HasItemLalbeName(*lable) ? GetItemLalbeName(*lable) : itemdata->tag;
}

Str GameDefine::GetStuffFrom(g_emItemLable lable) {
  List<Str> sources = ThingMgr::Instance->GetItemFrom(lable);
  if (!sources) return TFMgr::Get("采集或者历练");
  if (TFMgr::Instance->get_SpaceConnect()) return listNames(sources);  // of several words each
  std::string text;
  for (auto& source : sources) text += source + " ";
  return text;
}

Str GameDefine::GetBackStoryLogicDesc(NpcBackstoryData* story) {
  std::string text;
  // Positions in both lists are enum values, and zero entries are skipped. Only positive numbers
  // get a sign added, because negative ones bring their own: 2 reads +2 and -3 stays -3.
  auto add = [&](int value, const Str& name) {
    if (value == 0) return;
    text += formatText("{2}    <font color={3}>{0}{1}</font>\n", value > 0 ? "+" : "", value, name,
                       value > 0 ? "#84FF00" : "#FF3300");
  };
  for (int i = 0; i < story->BaseProperty.Count(); ++i)
    add(story->BaseProperty[i], GetBasePropertyName(g_emNpcBasePropertyType(i)));
  for (int i = 0; i < story->SkillLevel.Count(); ++i) add(story->SkillLevel[i], GetSkillName(g_emNpcSkillType(i)));
  return text.empty() ? Str("") : Str("\n\n" + text);
}

static int inStore(const Str& item) { return World::Instance->Warehouse->GetItemCount(item); }
// Items that GetItemNotChangeColorInfo reports are not counted as short, whatever the stock. Call
// this only for costs with a name, since stock is looked up by it.
static bool isShort(ItemCostData* cost) {
  return inStore(cost->name) < cost->get_rcount() && !ThingMgr::Instance->GetItemNotChangeColorInfo(cost->name);
}

// Lists the fixed costs and only ever lowers canMade, so a false set earlier by the caller
// survives.
static std::string neededItems(ThingBeMadeData* data, bool& canMade) {
  if (data->CostItems.empty()) return {};
  std::string text = TFMgr::Get("<font color=#B65704>必须材料:\n</font>").str();
  for (auto& cost : data->CostItems) {
    // A cost given by tag has no single item to count, so it is listed without stock and does not
    // affect canMade.
    if (cost->name.empty()) {
      text += formatText("{1} {0}\n", GameDefine::GetItemCostDataName(cost), cost->get_rcount());
      continue;
    }
    bool lacks = isShort(cost);
    if (lacks) canMade = false;
    text += formatText(lacks ? "[color=#FF0000]{1} {0} ({2})[/color]\n" : "{1} {0} ({2})\n",
                       GameDefine::GetItemCostDataName(cost), cost->get_rcount(), inStore(cost->name));
  }
  return text;
}

// Sets canMade on every path: true at first, then by the stock of the chosen main material, then
// by the fixed costs. tDef is used only when StuffCategories is not empty.
Str GameDefine::GetBeMadeTip(ThingBeMadeData* data, ThingDef* tDef, int needCount, Out<bool> canMade) {
  canMade = true;
  std::string text;
  if (!data->StuffCategories.empty()) {
    text = TFMgr::Get("<font color=#B65704>主材料:\n</font>").str();
    int have = inStore(tDef->Name);
    canMade = have >= needCount;
    text += canMade ? formatText("{1} {0} ({2})\n", tDef->get_ThingName(), needCount, have)
                    : formatText("[color=#FF0000]{1} {0} ({2})[/color]\n", tDef->get_ThingName(), have, needCount);
  }
  return text + neededItems(data, canMade);
}

// Variant for when no main material is chosen yet. The categories are alternatives, so an empty
// one is marked in red with its sources but does not rule out making the thing.
Str GameDefine::GetBeMadeTip(ThingBeMadeData* data) {
  std::string text;
  if (!data->StuffCategories.empty()) text = TFMgr::Get("<font color=#B65704>可选主材料(或):\n</font>").str();
  for (auto& stuff : data->StuffCategories) {
    Str missing = "";
    if (World::Instance->Warehouse->GetItemLableCount(stuff->name) <= 0)
      missing = formatText(TFMgr::Get("[color=#FF0000](无库存)[/color]\n[color=#604343]来源：{0}[/color]"),
                           GetStuffFrom(stuff->name));
    text += formatText("{0}{3}{1}{2}\n", data->get_RealCostStuffCount(), GetItemLalbeName(stuff->name), missing,
                       TFMgr::Instance->get_SpaceConnectStr());
  }
  // Needed only as the reference neededItems expects; its outcome is not used.
  bool canMade = true;
  return text + neededItems(data, canMade);
}

// Gives the same verdict as the tip with a chosen material, without building text. A null tDef
// skips the main material check. Keep its rules in line with neededItems, or the tip and the
// verdict will disagree.
bool GameDefine::GetCanMade(ThingBeMadeData* data, ThingDef* tDef, int needCount) {
  if (tDef && !data->StuffCategories.empty() && inStore(tDef->Name) < needCount) return false;
  for (auto& cost : data->CostItems)
    if (!cost->name.empty() && isShort(cost)) return false;
  return true;
}

}  // namespace Tolvaran
