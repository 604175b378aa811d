/*
 * Reckons what can be told of a breakthrough before it is tried: the factors that lie in the
 * person and the moment, those of the chosen place, and the likely outcome. Outlook::of picks one
 * of three calculations by the kind of bottleneck. Each fills the person's factors first and
 * returns if key is below 1, before it asks anything of the place. GetPlusFlag turns the values
 * into marks around Neutral, while the texts show the amounts themselves.
 */
#include "ui/windows/practice/breakthrough_outlook.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/map_effect_kind.h"
#include "game/define/game_define.h"
#include "game/game_time.h"
#include "game/game_ult.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/effect_map_data.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/npc.h"
#include "practice/breakthrough_chance.h"
#include "practice/enums/gong_bottle_neck_type.h"
#include "practice/gods/god_practice.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "ui/windows/panels/texts.h"

namespace Tolvaran {
namespace {

using Outlook = BreakthroughOutlook;
using Neck = g_emGongBottleNeckType;
constexpr auto level = Outlook::GetPlusFlag;

Str times(float v) { return formatText("×{0:0.##}", v); }
// With tenths, as whole numbers in a sum with so many parts come to another result.
Str plus(float share) { return formatText("{0}{1:0.#}%", share > 0 ? "+" : "", share * 100); }

// What multiplies the chance and has no line of its own is reckoned into the lines of what it multiplies.
Outlook ofChance(Npc& npc, bool byTalisman, int key) {
  auto& way = *npc.get_Practice();
  const BreakthroughChance chance = way.chanceOfBreakthrough(key);
  const float all = chance.core * chance.senses * (byTalisman ? 2 : 1);
  // Luck multiplies only the base and the experience, whereas the other summands take just the
  // common factor. With a core of 1, senses of 1.1 and a talisman, all is 2.2, and a weather of
  // 0.02 reads +4.4%.
  const float own = all * chance.luck;
  auto added = [&](const char* title, float v, float step, const char* tip) {
    // The mark is judged by the bare value and the text by the multiplied one, so a talisman
    // doubles the percentage without changing the mark.
    return Outlook::Factor{title, level(v, 0, step), tip, plus(v * all)};
  };
  Outlook outlook;
  outlook.base = chance.base * own;
  outlook.own = {
      {"经验加成", level(chance.experience, 0, 0.1f), "从之前突破失败中获得的成功率加成。失败次数越多，成功率越高。",
       plus(chance.experience * own)},
      {"心境加成", level(chance.mind, 1, 0.2f), "突破时的心境对突破成功率的影响。", times(chance.mind)},
      {"附加加成", level(chance.effects, 1, 0.1f), "突破时正在生效成功率造成影响的附加效果，例如丹药、奇遇等等。",
       times(chance.effects)},
      added("风水加成", chance.fengshui, 0.02f, "突破时门派风水对突破成功率的影响。"),
      added("天气加成", chance.weather, 0.02f, "突破时的天气对突破成功率的影响。"),
      added("阴阳加成", chance.light, 0.008f,
            "突破时的阴阳偏向对突破成功率的影响。\n在五行属性中，火木属阳性，在白天得到加成；金水属阴性，在夜晚得"
            "到加成；土则需要阴阳均衡。"),
      added("时节加成", chance.season, 0.012f,
            "突破时时节对突破成功率的影响。\n春属木，夏属火，秋属金，冬属水，土属性则在每季末尾最佳。")};
  // Goes to the last line of the list, so the season has to stay there. The Ref keeps the practice
  // alive until the function is called.
  outlook.own.back().bestDay = [way = Ref(&way)] { return bestDayOfYear(*way); };
  if (key < 1) return outlook;
  const float rate = chance.whole();
  // The talisman's doubling isn't part of whole(), so it is applied here: a rate of 0.45 reads
  // 90%.
  outlook.outcome = byTalisman ? Str(formatText("{0:N0}%", rate * 200)) : GameUlt::GetRateString(rate);
  // The tenths are those that are full, so 89.9% mustn't read as 90%. Beyond certainty there are none.
  const float percent = chance.sum() * (byTalisman ? 200 : 100);
  // The added hundredth makes up for rounding errors, so that 90 held as 89.9999 isn't cut to 89.
  outlook.sum = byTalisman || percent >= 100 ? std::round(percent) : std::floor(percent + 0.01f);
  // Only the text is held between 0 and 100; sum keeps its value beyond that.
  outlook.total = byTalisman ? outlook.outcome : Str(formatText("{0:0}%", std::clamp(outlook.sum, 0.f, 100.f)));
  outlook.ofPlace = {added("五行匹配", chance.element, 0.02f, "突破地点的五行属性与功法的匹配度对突破成功率的影响。"),
                     added("灵气浓度", chance.ling, 0.05f, "突破地点的灵气浓度对突破成功率的影响。")};
  return outlook;
}

// While a core is formed, which takes these seconds from now on.
float meanLight(float seconds) {
  constexpr int Samples = 101;
  auto& world = *World::Instance;
  float sum = 0;
  for (int i = 0; i < Samples; ++i) {
    // Takes the middle of each of 101 equal slices of the time. The hour may run past midnight, so
    // it is wrapped below: 23 plus 2 hours is read as hour 1.
    const float hour = world.get_DayHour() + (float(i) + 0.5f) / Samples * seconds / HourSeconds;
    sum += world.Weather->lightOfHour(std::fmod(hour, 24.f));
  }
  return sum / Samples;
}

Outlook ofGoldenCore(Npc& npc, int key, bool yin) {
  auto& way = *npc.get_Practice();
  // Stays empty unless the YinYang of the gong is at least 1; only then does the choice of yin
  // matter.
  NpcPractice::OwnElement element;
  // Reckoned with a share of 1, so the time is the same whichever side is chosen.
  const float seconds = npc.get_MaxLing() / way.BaseAbsorbEffectGold(1);
  float light = World::Instance->Weather->GetLight(), taken = 1;
  if (way.get_Gong()->YinYang >= 1) {
    light = meanLight(seconds);  // that of this moment doesn't last
    const float yang = NpcPractice::yangOf(light);
    element = yin ? g_emElementKind::Shui : g_emElementKind::Huo;
    // The two sides share the light: with a yang of 0.7, Huo takes 0.7 and Shui 0.3.
    taken = std::max(yin ? 1 - yang : yang, 0.001f);  // it is divided by
  }
  Outlook outlook;
  auto factor = [](const char* title, float v, float step, const char* tip) {
    return Outlook::Factor{title, level(v, 1, step), tip, times(v)};
  };
  auto season = factor("时节加成", way.SeasonEffectGold(element), 0.06f,
                       "结丹时时节对丹品的影响。\n春属木，夏属火，秋属金，冬属水，土属性则在每季末尾最佳。");
  season.bestDay = [way = Ref(&way), kind = element.value_or(g_emElementKind::None)] {
    return bestDayOfYear(*way, kind);
  };
  outlook.own = {
      factor("心境加成", way.MindStateEffectGold(), 0.2f, "结丹时的心境对丹品的影响。"),
      factor("天气加成", way.WeatherEffectGold(element), 0.1f, "结丹时的天气对丹品的影响。"),
      factor("阴阳加成", way.LightEffectGold(element), 0.04f,
             "结丹时的阴阳偏向对丹品的影响。\n在五行属性中，火木属阳性，在白天得到加成；金水属阴性，在夜晚得到加成；土"
             "则需要阴阳均衡。"),
      season,
      factor("功法匹配", way.GetFiveBaseEfficiency(element), 0.1f, "结丹时自身属性与功法的匹配度对丹品的影响。")};
  if (key < 1) return outlook;
  // Speed times duration gives the size of the whole core, which the table then turns into a
  // grade.
  const float core = way.goldSpeed(key, element, taken, light) * seconds;
  outlook.outcome =
      TFMgr::Get("{0}品", {GameUlt::Num2Chinese(GameDefine::GetValueByMap(GameDefine::GoldDanLevel, core))});
  const float ling = npc.get_map()->GetLing(key), absorbed = way.BaseAbsorbEffectGold(taken);
  outlook.ofPlace = {
      {"灵气加成", level(ling / 250, 1, 0.2f), "结丹地点的灵气浓度对结丹效果的影响。", times(1 + ling / 50 / absorbed)},
      factor("五行匹配", way.ElementEffectGold(key, element), 0.1f,
             "结丹地点的五行属性与功法的匹配度对结丹效果的影响。")};
  return outlook;
}

Outlook ofGodCity(Npc& npc, int key) {
  Outlook outlook;
  GodPractice* god = npc.get_Practice()->GodPracticeData;
  if (!god) return outlook;
  // The second column of a table row is an offset from Neutral; a shorter row counts as no offset.
  auto tabled = [](const List<float>& row) { return Outlook::Neutral + (row.Count() > 1 ? int(row[1]) : 0); };
  const float mood = npc.get_MoodData() ? npc.get_MoodData()->get_MoodComplexity() : 0;
  // One step for each full hundred of followers, up to Best: 250 give 2.
  outlook.own = {{"信徒加成", std::clamp(god->Population / 100, 0, Outlook::Best), "信徒数量对神国面积的影响。"},
                 {"心境加成", level(god->GetMindStateLevel2BuildCity(), 1.5f, 0.3f), "心境层次对神国面积的影响。"},
                 {"神性加成", level(god->GetGodPower2BuildCity(), 1.6f, 0.3333f), "神性对神国面积的影响。"},
                 {"心绪加成", tabled(GameDefine::GetValueByMap(GameDefine::MoodComplexity2PracticeEffect, mood)),
                  "心绪对神国面积的影响。"}};
  if (key < 1) return outlook;
  // May be null when the place is in no room. The lines that need a room then get the mark 0
  // without asking it.
  AreaRoom* room = AreaMgr::Instance->roomAt(key);
  const int cells = GodPractice::cityCells(god->GetBuildCitySpeed(room, key) * GameDefine::GODCITY_BUILDNEED);
  outlook.outcome = TFMgr::Get("{0}境", {cells});
  // Perfect means the greatest number of cells, not merely a high one.
  outlook.perfect = cells == GodPractice::MostCells;
  auto ofRoom = [&](int aspect) { return room ? level(god->GetRoom2BuildCity(room, key, aspect), 1, 0.2f) : 0; };
  const float light =
      npc.get_map()->Effect->GetEffectMax(key, g_emMapEffectKind::Light, World::Instance->Weather->GetLight() * 0.5f);
  outlook.ofPlace = {
      {"礼器奢华", ofRoom(1), "房间内生效，受房间内建筑和物品的品阶影响。"},
      {"景观殊胜", ofRoom(2), "房间内生效，受房间内美观影响。"},
      {"布置得体", ofRoom(3), "房间内生效，受房间内布局影响。"},
      {"仪所宽广", ofRoom(4), "房间内生效，受房间尺寸影响。"},
      {"风水相宜", room ? tabled(GameDefine::BuildingFengshui2BuildGodCity.get(int(room->get_FengShui()))) : 0,
       "房间内生效，受房间风水影响。"},
      {"光烛妥帖", room ? tabled(GameDefine::GetValueByMap(GameDefine::Light2BuildGodCity, light)) : 0,
       "房间内生效，受房间光照影响。"}};
  return outlook;
}

}  // namespace

int Outlook::GetPlusFlag(float v, float b, float offset) {
  // A value that is infinite or not a number has no distance from the base to measure, so it
  // counts as neutral.
  return std::isfinite(v) ? GameUlt::GetPlusFlag(v, b, offset, Neutral) : Neutral;
}

Outlook Outlook::of(Npc& npc, Neck kind, int key, bool yin) {
  Outlook outlook;
  if (kind == Neck::Chance || kind == Neck::FuPractice)
    outlook = ofChance(npc, kind == Neck::FuPractice, key);
  else if (kind == Neck::Gold)
    outlook = ofGoldenCore(npc, key, yin);
  else if (kind == Neck::GodCity)
    outlook = ofGodCity(npc, key);
  else
    return outlook;
  // Without a place there is no outcome yet, so its text asks for one. Other kinds of bottleneck
  // have returned above with an empty outlook.
  if (key < 1) outlook.outcome = TFMgr::Get("选择地点");
  return outlook;
}

}  // namespace Tolvaran
