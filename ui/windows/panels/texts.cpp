/*
 * Composes the texts that panels show about people, plants, areas and effects from the present
 * state of the game. For effects, changesOf makes the lines, changesBy adds moods, and effectText
 * or effectOfArt puts the description in front. For cultivation, seatOf and hourlyGain feed both
 * paceToNextStage and wayAheadTip, so that the short line and the long tip agree. For plants,
 * PlantDay turns growing time into real time for cropText and growthText. An empty result mostly
 * means that there is nothing to say, and callers test for it.
 */
#include "ui/windows/panels/texts.h"

#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/plant_data.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/define/time_words.h"
#include "game/game_ult.h"
#include "game/kinds_of_game.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/calendar.h"
#include "map/map.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_sex.h"
#include "npc/item_equpt_data.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/population/npc_defs.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "npc/property_def.h"
#include "npc/property_mgr.h"
#include "practice/esoterica_data.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/events/game_event_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "story/modifiers/modifier_def.h"
#include "story/modifiers/modifier_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/plants/plant_thing.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "ui/framework/misc.h"
#include "ui/framework/temperature_tags.h"
#include "work/enums/behaviour_work_kind.h"
#include "work/enums/practice_behaviour_kind.h"
#include "work/job_npc_engine.h"
#include "work/toils/work_toils.h"

namespace Tolvaran {

using Colours = std::span<const std::pair<const char*, const char*>>;  // what they become

// Colours in these texts are written with a '#', so a text without one is returned without being
// copied.
static Str recoloured(const Str& text, Colours colours) {
  if (text.sv().find('#') == std::string_view::npos) return text;
  std::string result = text.str();
  // Each pair works on the result of those before it. A new colour must therefore not appear as
  // the source of a later pair, or it would be replaced again.
  for (auto [from, to] : colours) result = replaceAll(std::move(result), from, to);
  return result;
}

Str onDark(const Str& text) {
  // The search heeds upper and lower case, which is why one red is listed in both spellings.
  // Colours that aren't listed pass unchanged.
  static constexpr std::pair<const char*, const char*> lighter[] = {
      {"#FF0000", "#F08A70"}, {"#ff0000", "#F08A70"}, {"#990000", "#F08A70"}, {"#660000", "#D9A08C"},
      {"#651919", "#F08A70"}, {"#009900", "#8FD39A"}, {"#00FF00", "#8FD39A"}, {"#0000FF", "#8CBCEB"},
      {"#D06508", "#E0B060"}, {"#B65704", "#E0B060"}, {"#604343", "#B9AC93"}, {"#006B12", "#8FD39A"},
      {"#9e6404", "#E0B060"}, {"#2F6690", "#8CBCEB"}};
  return recoloured(text, lighter);
}

Str onPaper(const Str& text) {
  static constexpr std::pair<const char*, const char*> darker[] = {
      {"#84FF00", "#2F7D4F"}, {"#FF3300", "#A83A2B"},  // what is gained and lost
      {"#FFFFFF", "#2B2420"}, {"#00FF00", "#2F7D4F"}, {"#00CCFF", "#2F6690"}, {"#FF00CC", "#9A2F7D"},
      {"#FFCC00", "#9E6404"}, {"#FF66FF", "#7A3FA0"}, {"#FF0033", "#A83A2B"}};  // ranks
  return recoloured(text, darker);
}

// In the form that equipment has, whatever brings the change.
List<Str> changesOf(const List<Ref<ModifierPropertyData>>& properties, const Str& baseFive,
                    const List<Ref<ModifierSkillData>>& skills, float scale) {
  auto lines = List<Str>::make();
  // The position in baseFive says which property a number belongs to, so the counter must also
  // move on for parts that are 0 and give no line.
  int kind = 0;
  for (auto text : splitText(baseFive, ",")) {
    const Str name = GameDefine::GetBasePropertyName(g_emNpcBasePropertyType(kind++));
    // Scaled first and converted after, so a scale has to be applied here and not to the finished
    // percentage.
    const float v = NpcBaseProperty::Addv2Addp(toValue<float>(text) * scale) * 100;
    if (v != 0) lines.Add(formatText("{0}: {1}{2:N0}%", name, plusSign(v > 0), v));
  }
  for (auto& p : properties) {
    PropertyDef* def = PropertyMgr::Instance->GetDef(p->Name);
    // Each way of changing a property gets an ItemEquptData of its own with just that field set,
    // which gives it its own line. Properties without a def and values of 0 give none.
    auto add = [&](float ItemEquptData::*way, float v) {
      ItemEquptData change;
      change.*way = v;
      if (def && v != 0) lines.Add(Misc::FormatItemEquipDataStr(&change, def, scale));
    };
    add(&ItemEquptData::addv, p->AddV);
    add(&ItemEquptData::addp, p->AddP);
    add(&ItemEquptData::baddv, p->BAddV);
    add(&ItemEquptData::baddp, p->BAddP);
  }
  // Exists only to borrow GetSimpleDesc for the skills. Their levels are already scaled below,
  // hence the 1 passed to it.
  ModifierDef taught;
  for (auto& skill : skills) {
    // A copy, because the skill belongs to the def of the effect and scaling it in place would
    // change it for all who use that def.
    auto scaled = make<ModifierSkillData>();
    scaled->Name = skill->Name;
    scaled->Exp = skill->Exp;
    for (auto levels : {&ModifierSkillData::Level, &ModifierSkillData::LevelOver})
      scaled.get()->*levels = float(GameUlt::Float2Int(skill.get()->*levels * scale));  // only whole ones count
    taught.Skills.Add(scaled);
  }
  lines.AddRange(taught.GetSimpleDesc(1));
  return lines;
}

Str changesBy(ModifierDef& effect, float scale) {
  auto lines = changesOf(effect.Properties, effect.BaseFive, effect.Skills, scale);
  for (auto& mood : effect.Moods) lines.Add(moodBrought(mood));
  // moodBrought returns an empty text for a mood that is unknown or worth 0, which would leave a
  // blank line.
  lines.RemoveAll([](auto& line) { return line.empty(); });
  return joinText("\n", lines);
}

Str effectText(Npc& bearer, ModifierBase& effect) {
  const Str text = GameDefine::GetFixedStory(&bearer, effect.GetDesc());
  // Stacks multiply the strength: a Scale of 0.5 with 3 stacks is shown as 1.5 times the def.
  const Str changes = changesBy(*effect.def, effect.Scale * effect.Stack);
  return text + (text.empty() || changes.empty() ? "" : "\n") + changes;
}

// Like effectText, but the modifier is found by name and may be absent, and its changes are shown
// at full strength.
Str effectOfArt(const EsotericaDef& art, EsotericaData* data, Npc* npc) {
  const Str text = art.GetEffectDesc(data, npc);
  ModifierDef* modifier = art.Modifier.empty() ? nullptr : ModifierMgr::Instance->GetDef(art.Modifier);
  const Str changes = modifier ? changesBy(*modifier, 1) : Str();
  return text + (text.empty() || changes.empty() ? "" : "\n") + changes;
}

// Duration is in days. One that isn't positive picks the text without a time, and the last
// argument then goes unused.
Str moodBrought(const Str& mood) {
  auto def = NpcMgr::Instance->GetMoodDef(mood);
  if (!def || def->Value == 0) return {};
  return tr(def->Duration > 0 ? "{0}{1}  情绪（{2}）" : "{0}{1}  情绪", plusSign(def->Value > 0), def->Value,
            lengthOfTime(def->Duration * DaySeconds));
}

Str levelText(Npc& npc) {
  return GameDefine::GetGongStageLevelTxt(npc.get_Practice()->get_GongStateLevel(), npc.get_GongKind());
}

// Ling differs widely from place to place, and nobody meditates wherever he goes.
static BuildingThing* ownSeat(Npc& npc) {
  // A seat that is no longer valid, not in place or on another map than its owner counts as none,
  // so callers need only test for null.
  BuildingThing* own = npc.MyPractice;
  return own && own->IsValid && own->AtG && own->get_map() == npc.get_map() ? own : nullptr;
}

static bool meditates(Npc& npc) { return npc.HasSpecialFlag(g_emNpcSpecailFlag::FLAG_PRACTIVING); }

// While he sits, it is the place that counts, and this need not be his own seat: others may have taken that. Else his
// own, and where he has none, the last.
static BuildingThing* seatOf(Npc& npc) {
  // May be null if he meditates outside a building; callers have to ask meditates as well before
  // they conclude that there is no place.
  if (meditates(npc)) return npc.InBuilding;
  BuildingThing* own = ownSeat(npc);
  return own ? own : npc.get_Practice()->lastSeat();
}

static bool sitsElsewhereAsOwnIsTaken(Npc& npc) {
  BuildingThing* own = ownSeat(npc);
  // While he isn't meditating, seatOf returns his own seat, so this is false. A negative result of
  // CheckWorkSpace is taken to mean that no space is left.
  return own && own != seatOf(npc) && own->CheckWorkSpace(true) < 0;
}

// What an hour of meditation brings on this seat, else where he is; 0: it brings nothing, or he is abroad
static float hourlyGain(Npc& npc, BuildingThing* seat) {
  auto& practice = *npc.get_Practice();
  const auto kind = npc.get_GongKind();
  // Followers of Body and God gain nothing by sitting, so their result is 0 and the callers word
  // their progress separately.
  const bool sits = kind != g_emGongKind::Body && kind != g_emGongKind::God;
  const bool there = !onSpecialMap() && !npc.isAway() && npc.get_map() && npc.Key > 0;
  // At a bottleneck the gain is 0 as well, since sitting doesn't lead past it. A null seat is
  // passed on and means the place where he is.
  return sits && there && !practice.TouchNeck ? practice.gainEachSecond(seat) * HourSeconds : 0;
}

// A mind so low that cultivation is slower for it. Practice wears it down, the mode "Calm" restores it.
static float mindSlows(Npc& npc) {
  // A factor on the speed of practice, where 1 means not slowed; kinds other than Dao always get
  // 1.
  if (npc.get_GongKind() != g_emGongKind::Dao) return 1;
  return GameDefine::MindState2PracticeSpeed.get(npc.Needs->GetNeedLevel(g_emNeedType::MindState));
}

// Who is short of essence doesn't meditate, whatever he is told to pursue.
static bool lacksEssence(Npc& npc) {
  // Here a higher need level is the worse one.
  return npc.get_GongKind() == g_emGongKind::Dao && npc.Needs->GetNeedLevel(g_emNeedType::Practice) > 1;
}

// Two cases: he stands at a bottleneck for which there is no CurNeck, or the stage is full and the
// method for going on is lost.
bool waitsForMethod(Npc& npc) {
  auto& practice = *npc.get_Practice();
  if (practice.TouchNeck) return !practice.get_CurNeck();
  return practice.StageValue >= float(practice.get_CurStageValue()) && practice.isGongLost();
}

Str paceToNextStage(Npc& npc) {
  auto& practice = *npc.get_Practice();
  // The checks are in order of weight and the first that applies is the text shown. A pace appears
  // only when nothing stands in its way.
  if (waitsForMethod(npc)) return tr("功法已失传，无从突破");
  if (practice.TouchNeck || !practice.get_NextStage()) return {};
  if (npc.get_GongKind() == g_emGongKind::Body) return tr("靠淬体增长");
  if (npc.get_GongKind() == g_emGongKind::God) return tr("靠信仰增长");
  BuildingThing* seat = seatOf(npc);
  const float hourly = hourlyGain(npc, seat);
  // Covers those who are away, on a special map or without a map, where any figure would mislead.
  if (hourly <= 0) return {};
  if (lacksEssence(npc)) return tr("精元不足");
  const bool isSlowed = mindSlows(npc) < 1;
  if (isSlowed && practice.PracticeMode == g_emPracticeBehaviourKind::Quiet)
    return tr(meditates(npc) ? "打完这回坐便去调心" : "正在调心");  // who meditates instead of sleeping sits on
  if (!seat && !meditates(npc)) return tr("还没有指定蒲团");
  if (meditates(npc) && (!seat || seat != ownSeat(npc)))  // elsewhere it may be several times as much
    return tr(isSlowed ? "心境低，此处打坐每个钟头+{0:N0}" : "此处打坐每个钟头+{0:N0}", hourly);
  // Left are those who sit on their own seat, and those who aren't sitting now but have a seat of
  // their own or a last one.
  return tr(isSlowed ? "心境低，打坐每个钟头+{0:N0}" : "打坐每个钟头+{0:N0}", hourly);
}

Str wayAheadTip(Npc& npc) {
  auto& practice = *npc.get_Practice();
  std::string tip;
  auto add = [&](const Str& line) { (tip += tip.empty() ? "" : "\n") += line.sv(); };
  if (auto next = practice.get_NextStage()) add(tr("下一境界：{0}", next->DisplayName));
  auto neck = practice.neckAhead();
  // Location is the part of the stage at which the bottleneck lies. With a stage value of 1000 and
  // a Location of 0.6 the goal is 600, so at 450 there are 150 missing.
  const float goal = float(practice.get_CurStageValue()) * (neck ? neck->Location : 1);
  const float missing = goal - practice.StageValue;
  BuildingThing* seat = seatOf(npc);
  // With neither a seat nor a meditation going on, the hourly figure is reckoned for wherever he
  // happens to stand, so it isn't shown.
  const bool knowsPlace = seat || meditates(npc);
  const float hourly = hourlyGain(npc, seat);
  // Advice on meditation makes sense only where it brings something; Body and God have an hourly
  // gain of 0 and get their own lines further down.
  if (hourly > 0 && missing > 0) {
    add(tr(neck ? "离瓶颈还差{0:N0}" : "离下一境界还差{0:N0}", missing));
    // The division needs a daily gain above 0. With 150 missing and 50 a day the text speaks of 3
    // days.
    if (const float daily = practice.dailyGain(); daily > 0)
      add(tr("近日平均一天长{0:N0}，照此还要{1}", daily, lengthOfTime(missing / daily * DaySeconds)));
    if (knowsPlace)
      add(tr(seat && seat == ownSeat(npc) ? "在自己的位子上打坐，一个钟头约长{0:N0}"
             : meditates(npc)             ? "在此处打坐，一个钟头约长{0:N0}"
                                          : "在上次的位子上打坐，一个钟头约长{0:N0}",
             hourly));  // for how long it will be that much isn't known
    if (!ownSeat(npc)) add(tr("没有自己的位子，坐到哪里算哪里，快慢差得远。选中蒲团，点“指定归属”，便有了"));
    if (sitsElsewhereAsOwnIsTaken(npc)) add(tr("自己的位子让人坐了，这才坐在别处。谁睡在那间屋里，谁都会去坐"));
    if (lacksEssence(npc)) add(tr("精元不到30，便不打坐。饭食会慢慢化作精元，辟谷丹和药膳粥补得快"));
    if (const float speed = mindSlows(npc); speed < 1)
      add(tr("心境低，修行只有平常的{0:P0}。修行和练功都耗心境，点“调心”养回来", speed));
    else if (knowsPlace)
      add(tr("打坐耗心境，心境低了便要更久"));
  }
  if (npc.get_GongKind() == g_emGongKind::Body && missing > 0)
    add(tr("体修不靠打坐：每看一次淬炼结果，至少长10，同一处淬得越多，长得越多"));
  if (npc.get_GongKind() == g_emGongKind::God && missing > 0) add(tr("神道不靠打坐：用神通“炼化香火”，把信仰化作修为"));
  if (neck && !neck->Desc.empty()) add(tr("瓶颈：{0}", GameDefine::GetFixedStory(&npc, neck->Desc)));
  return tip;
}

Str bestDayOfYear(NpcPractice& practice, g_emElementKind kind) {
  // Starts from today and moves on only for a strictly better day, so among equals the next to
  // come wins. The remainder wraps round the end of the year: with 48 days and today 40, step 50
  // is day 2.
  const int length = World::Instance->Weather->YearLength, today = World::Instance->YearDayCount;
  int best = today;
  for (int day = today; day < today + length; ++day)
    if (practice.Season2Practice(kind, float(day % length)) > practice.Season2Practice(kind, float(best)))
      best = day % length;
  // A best factor of 1 or less means that no day favours this element, and the text stays empty.
  const bool seasonal = practice.Season2Practice(kind, float(best)) > 1;
  return seasonal ? tr("最旺的一天：{0}", dayText(best, World::Instance->Weather)) : Str();
}

// --- Foundation

struct Training {
  bool onGround;  // on the best that stands, else in the open
  float hourly;
};
static Training trainingOf(Npc& npc) {
  constexpr float InTheOpen = 1;
  float place = InTheOpen;
  // Misuses the search as a loop: the test rejects each ground, so FindBuilding goes on to the
  // next while the best value is kept in place.
  auto better = [&](BuildingThing* ground) {
    place = std::max(place, ground->def->Building->BasePracticeEffectiveness);
    return false;  // looks at all of them
  };
  if (Map* map = npc.get_map()) map->Things->FindBuilding(nullptr, 0, "BasePractice", {.test = better});
  // A ground no better than the open doesn't count as one, so the tip still advises building it.
  return {place > InTheOpen, npc.get_Practice()->foundationEachSecond(place) * HourSeconds};
}

static Str timeOfTraining(Npc& npc, const Training& training) {
  // An empty result is what foundationTip takes for a finished foundation. With 900 missing at 300
  // an hour the text says 3 hours; below one hour lengthOfTime picks the words.
  const float missing = GameDefine::GetScaledZhuJiCost() - npc.get_Practice()->ZhuJiValue;
  if (missing <= 0 || training.hourly <= 0) return {};
  const float hours = missing / training.hourly;  // of training, which fill no days
  return hours < 1 ? lengthOfTime(hours * HourSeconds) : tr("{0:N0}个钟头", hours);
}

static Str foundationTip(const Training& training, const Str& time) {
  if (time.empty()) return tr("筑基圆满，便可选定功法，收入内门。在那之前仍要练功：一日不练便退一千。");
  return tr(training.onGround ? "在练功场上，此人一个钟头长{0:N0}，路上不算：还要练{1}。"
                              : "在空地上，此人一个钟头长{0:N0}：还要练{1}。有了练功场，要快十几倍。",
            training.hourly, time) +
         "\n" +
         tr("外门弟子在练功的钟头里打熬根基。多排几个钟头就更快，一日不练便退一千。"
            "筑基圆满之后，便可选定功法，收入内门。");
}

FoundationAhead foundationAhead(Npc& npc) {
  const Training training = trainingOf(npc);
  const Str time = timeOfTraining(npc, training);
  return {time, foundationTip(training, time), training.onGround};
}

// Strips all breaks at the end, not just one. If there is nothing else, find_last_not_of returns
// npos, and adding 1 makes it 0, which gives an empty text.
Str withoutLastBreak(const Str& text) { return text.sv().substr(0, text.sv().find_last_not_of('\n') + 1); }

// Ids of 0 or less stand for no thing and aren't looked up; they get the same translated
// substitute as a thing that is gone.
Str nameOfThing(int id, const char* otherwise) {
  auto thing = id > 0 ? ThingMgr::Instance->FindThingByID(id) : nullptr;
  return thing ? thing->GetName() : tr(otherwise);
}

Str conditionText(Npc& npc) {
  using enum g_emNpcHealthState;
  // Death comes first and ends the text, so a corpse is never also called asleep or unconscious.
  if (npc.get_IsDeath())
    return tr(npc.IsCorpse ? "尸体({0:N0}秒)" : "弥留({0:N0}秒)", npc.CorpseTime,
              GameDefine::Time2String(npc.CorpseTime));
  // Languages that join words with spaces get commas. In others a space parts the states, but none
  // follows the bracket: asleep, down and in a coma reads "(睡觉)倒地 昏迷".
  const bool letters = TFMgr::Instance->get_SpaceConnect();
  std::string text = npc.IsSleeping ? tr("(睡觉)").str() : "";
  for (auto [state, name] : {std::pair{Downed, "倒地"}, {Coma, "昏迷"}, {Dying, "濒死"}})
    if (npc.CheckHealthState(state))
      text += (text.empty() ? "" : letters ? ", " : text.ends_with(')') ? "" : " ") + tr(name).str();
  return text;
}

Str stillFreeText(const Str& item, int need) {
  const auto& stores = *World::Instance->Warehouse;
  const int have = stores.GetItemCount(item), left = stores.unclaimed(item);
  // Says nothing if there is no stock or none of it is claimed. With 10 in store and 4 claimed, 6
  // are left: a need of 8 shows that in red, a need of 5 in the normal colour.
  if (have == 0 || left >= have) return {};
  return formatText(left < need ? "\n[color=#f08a70]{0}[/color]" : "\n{0}", tr("还剩{0}可用", std::max(left, 0)));
}

Str priorityText(int level) { return tr(level <= 0 ? "低优先" : level == 1 ? "中优先" : "高优先"); }

Str plantState(PlantThing* plant) {
  // Indexed by the plant state, so the order must match the enum. The cast to size_t turns a
  // negative state into a huge number, and the one range check then catches both ends. growthText
  // relies on the empty result.
  static constexpr const char* texts[] = {"", "(成长中)", "(成熟中)", "(已成熟)", "(凋谢中)", "(被收获)", "(被烧毁)"};
  size_t state = size_t(plant->get_PlantState());
  if (plant->GrowDisable || plant->def->Plant->Kind == g_emPlantKind::Mine || state >= std::size(texts)) return "";
  return tr(texts[state]) + (plant->IsRest ? tr("(休眠)") : Str());
}

struct PlantDay {
  // A RestBegin that isn't positive means no rest in the evening, and a negative RestEnd means
  // awake from midnight. Rest from 18 to 6 gives wakes 6, sleeps 18 and 12 hours awake.
  explicit PlantDay(const PlantData& plant)
      : wakes(float(std::max(plant.RestEnd, 0))), sleeps(plant.RestBegin > 0 ? float(plant.RestBegin) : 24) {}
  // At least one hour, since the result is used as a divisor.
  float awake() const { return std::max(sleeps - wakes, 1.f); }

  float wakes, sleeps;  // hours
};

// What lasts so many days at full pace takes longer where it sleeps at night.
static Str timeAt(float speed, const PlantData& plant, float days) {
  // Three days at speed 1 with 12 hours awake take 3 * 24 / 12 = 6 days. The speed must not be 0.
  return lengthOfTime(days / speed * DaySeconds * 24 / PlantDay(plant).awake());
}

// The same from this hour on: what lacks an hour in the evening may be ripe only in the morning.
static Str timeFrom(float hour, float speed, const PlantData& plant, float days) {
  const PlantDay day(plant);
  // Hours of growth needed, and those that today still offers. Awake from 6 to 18, at 17 o'clock
  // with 3 hours to grow, today gives 1 and leaves 2.
  const float growing = days / speed * 24, today = std::max(day.sleeps - std::max(hour, day.wakes), 0.f);
  // Each further day offers awake() hours, so the 2 left over cost one night of 12 hours. The sum
  // is 3 + 12 = 15 hours, which is 8 in the morning.
  const float nights = std::ceil(std::max(growing - today, 0.f) / day.awake());
  // Corrects the nights for the hour it is now: before waking, the rest of this night is added;
  // after falling asleep, the part already slept is taken off. At 20 o'clock in the same example
  // it is 10 hours instead of 12.
  const float asleep = nights * (24 - day.awake()) + (hour < day.wakes ? day.wakes - hour : 0) -
                       (hour > day.sleeps ? hour - day.sleeps : 0);
  return lengthOfTime((growing + asleep) * HourSeconds);
}

static Str whatHindersGrowth(PlantThing* plant) {
  auto& data = *plant->def->Plant;
  Str text = GameDefine::GetWitherReason(plant->WitherReason);
  // Rounded before it is compared, so the verdict fits the figure shown: 4.6 degrees count as 5
  // and suit a plant that needs 5.
  const long here = std::lround(plant->get_map()->GetTemperature(plant->Key));
  const bool suits = RuntimeVar::get_Var()->PlantIgnoreTemp >= 1 || (here >= data.TempMin && here <= data.TempMax);
  return suits
             ? text
             : text + tr("\n这里{0}，适宜{1}到{2}", inDegrees(here), inDegrees(data.TempMin), inDegrees(data.TempMax));
}

// What those who harvest would bring home of one plant: the least and the most skilful of them.
static std::pair<float, float> harvestYields(PlantThing* plant) {
  Map* map = World::Instance ? World::Instance->map.get() : nullptr;
  // The order of these returns matters: vain work gives nothing even for a ling plant, which
  // otherwise yields exactly its listed amount whoever harvests it.
  if (!map || !GameEventMgr::Instance) return {1, 1};
  if (RuntimeVar::get_Var()->get_IsVainWork()) return {0, 0};
  if (plant && plant->bLingPlant) return {1, 1};
  std::vector<float> farmers, others;  // who count while nobody is set to farm
  for (auto& npc : map->Things->GetPlayerActiveNpcs())
    if (npc->Rank == g_emNpcRank::Worker)
      (npc->JobEngine->isAvailableFor(g_emBehaviourWorkKind::Plant) ? farmers : others)
          .push_back(ToilHarvest::yieldFor(npc));
  const auto& yields = farmers.empty() ? others : farmers;
  // minmax needs at least one value, so a map without workers falls back to the general drop
  // factor for both ends.
  if (yields.empty()) return {GameEventMgr::Instance->dropFactor(), GameEventMgr::Instance->dropFactor()};
  auto [least, most] = std::ranges::minmax(yields);
  return {least, most};
}

static Str yieldText(ThingDef* def, PlantThing* plant = nullptr) {
  if (!def->bears()) return {};
  const auto [least, most] = harvestYields(plant);
  struct Gift {
    Str item;
    int least, most;
  };
  std::vector<Gift> gifts;
  auto add = [&](const List<Ref<DropItemData>>& items) {
    for (auto& item : items) {
      auto known = std::ranges::find(gifts, item->ThingDef, &Gift::item);
      // The same item may be listed more than once, also across both lists, and is added up to a
      // single line.
      Gift& gift = known == gifts.end() ? gifts.emplace_back(item->ThingDef, 0, 0) : *known;
      // An item that may fail to drop adds to the upper end only. A sure one with Count 3 and
      // factors 0.5 and 1.2 gives 2–4, as both are rounded up; an unsure one gives 0–4.
      const bool isSure = item->Rate >= 1 && !item->Condition;
      if (isSure) gift.least += int(std::ceil(item->Count * least));
      gift.most += int(std::ceil(item->Count * most));
    }
  };
  add(def->Harvest->HarvestItems);
  if (plant && plant->GlowPlant) add(def->Harvest->HighHarvestItems);
  Str text;
  for (auto& gift : gifts)
    if (auto item = ThingMgr::Instance->GetDef(g_emThingType::Item, gift.item, true))
      text += "\n" + tr("每株收{0}×{1}", item->get_ThingName(),
                        formatText(gift.least == gift.most ? "{0}" : "{0}–{1}", gift.least, gift.most));
  return text;
}

Str productsOf(RaceDef& race, g_emNpcSex sex) {
  using enum g_emNpcSex;
  Str text;
  for (auto& product : race.raceProducts) {
    // None as the sex asked for means that it isn't known: then all products are listed, with a
    // note on those that only one sex gives. For a known sex the others are dropped and no note is
    // needed.
    if (sex != None && product->Sex != None && product->Sex != sex) continue;
    const char* who = sex != None || product->Sex == None ? ""
                      : product->Sex == Female            ? "（只有母的）"
                                                          : "（只有公的）";
    for (auto& item : product->ProductItems)
      if (auto gift = ThingMgr::Instance->GetDef(g_emThingType::Item, item->ThingDef, true))
        text += "\n" +
                tr("驯养后，约每{0}出{1}×{2}", lengthOfTime(product->ProductTime), gift->get_ThingName(), item->Count) +
                tr(who);
  }
  return text;
}

Str growthText(PlantThing* plant) {
  using enum g_emPlantState;
  const auto state = plant->get_PlantState();
  // Growth runs in two parts: GrowProgress up to 100, and HarvestProgress after that. This flag
  // picks which of them is shown.
  const bool grown = plant->GrowProgress >= 100;
  if (plantState(plant).empty() || !(state == Riping || state == Wither || (state == Growing && !grown))) return "";
  const Str text = grown ? tr("成熟 {0:F0}%", plant->HarvestProgress) : tr("长成 {0:F0}%", plant->GrowProgress);
  // Something in the way replaces the forecast, since the time left would hold only if the plant
  // went on growing.
  if (Str hindrance = whatHindersGrowth(plant); !hindrance.empty()) return text + hindrance;
  // The efficiency is the divisor in timeFrom, so a plant that stands still must leave here.
  if (state == Wither || plant->GrowEfficiency <= 0) return text;

  auto& data = *plant->def->Plant;
  const bool ripens = data.HarvestDays > 0;
  // What remains of both parts, in days at full pace. With 4 GrowDays half done and 2 HarvestDays
  // not begun it is 2 + 2 = 4.
  const float left = std::max(data.GrowDays, 0.f) * (100 - plant->GrowProgress) / 100 +
                     (ripens ? data.HarvestDays * (100 - plant->HarvestProgress) / 100 : 0);
  return text +
         tr(ripens ? "\n约{0}后成熟" : "\n约{0}后长成",
            timeFrom(plant->get_world()->get_DayHour(), plant->GrowEfficiency, data, left)) +
         (ripens ? yieldText(plant->def, plant) : Str());
}

static float fertilityOf(AreaBase& field) {
  float sum = 0;
  for (int key : field.m_lisGrids) sum += field.get_map()->GetFertility(key);
  // The mean over the cells; the divisor of at least 1 gives 0 for a field without any.
  return sum / float(std::max(field.m_lisGrids.Count(), 1));
}

// speed: as fast as it grows there; 0: not known yet. soil: 0 for none in particular.
static Str cropText(ThingDef* def, float soil, float speed, PlantThing* standing = nullptr) {
  constexpr float PlainSoil = 0.8f, FertileSoil = 1.3f;
  constexpr float InTheOpen = 2.2f;  // times as fast as the soil alone makes it
  auto& plant = *def->Plant;
  // A negative FertilityMin marks a crop that doesn't depend on soil. One above 0.8 won't grow in
  // plain soil.
  const bool needsSoil = plant.FertilityMin >= 0, needsFertile = plant.FertilityMin > PlainSoil;
  const bool suits = soil > 0 && soil >= plant.FertilityMin;
  // Where the soil given is too poor or unknown, the time is reckoned for the ground the crop
  // would need. A crop with a minimum of 1.0 on soil of 0.8 is timed for 1.3, and the text below
  // says to choose fertile land.
  const float fertility = suits ? soil : needsFertile ? FertileSoil : needsSoil ? PlainSoil : 0;
  // An estimate for a crop that isn't growing yet; a standing plant passes its real pace, unless
  // that is 0 or less.
  if (speed <= 0) speed = PlantThing::GrowOffset{.fertilityoffset = InTheOpen * fertility}.pace();
  auto time = [&](float days) { return timeAt(speed, plant, days); };
  const float grows = std::max(plant.GrowDays, 0.f);
  auto harvest = def->Harvest ? def->Harvest->HarvestItems : nullptr;
  Str text;
  // Three kinds of crop: those that only grow up, those that are gone after one harvest, and those
  // that bear again after each HarvestDays without growing anew.
  if (harvest.empty() || plant.HarvestDays <= 0)
    text = tr("约{0}长成", time(grows));
  else if (plant.WitherDestroy >= 1)
    text = tr("约{0}一收，收过要重新播种", time(grows + plant.HarvestDays));
  else
    text = tr("约{0}初收，此后约{1}一收", time(grows + plant.HarvestDays), time(plant.HarvestDays));
  // A crop that needs fertile land gets the warning unless the soil suits it. Any other that
  // depends on soil gets the hint until the soil reaches 1.3.
  if (needsSoil && (needsFertile ? !suits : soil < FertileSoil))
    text += "\n" + tr(needsFertile ? "平常的土里不长，要选肥沃的土地" : "种在肥沃的土地上更快");
  return text + yieldText(def, standing) + "\n" +
         tr("{0}到{1}之间生长", inDegrees(plant.TempMin), inDegrees(plant.TempMax));
}

Str cropText(ThingDef* def, AreaBase* field) { return cropText(def, field ? fertilityOf(*field) : 0, 0); }

Str cropText(PlantThing* plant) {
  Map* map = plant->AtG ? plant->get_map() : nullptr;
  // A plant that isn't on the ground has no soil to ask about and passes 0, the same as for an
  // unknown field.
  return cropText(plant->def, map ? map->GetFertility(plant->Key) : 0, plant->GrowEfficiency, plant);
}

Str lingShaText(PlantThing* plant) {
  using Step = GameDefine::ValueToSymbolStepValue;
  auto signs = [](float value, float step) { return GameDefine::ValueToSymbol(value, step, 5); };
  auto& world = *World::Instance;
  // The season is worked out for today, while the other parts are read from the plant.
  float season = world.Weather->GetSeasonLingShaIncreaseSpeed(int(plant->get_ElementKind()), world.YearDayCount);
  float value = plant->LingShaValue;
  // The placeholders are numbered and don't follow the order of the text: the first line uses the
  // last two arguments. An argument put in between shifts all later numbers, in translations too.
  return tr(
      "{9}：{10:N2}%\n灵煞趋势：{8}{0:N2}/天\n　蕴养加成：{1}\n　天气加成：{2}\n　季节加成：{3}\n"
      "　五行加成：{4}\n　交感加成：{5}\n\n当前状态：{6}\n　{7}\n",
      plant->LingPlantAddvSpeed * DaySeconds, signs(plant->YunYangLingShaSpeed, Step::LsStep),
      signs(plant->WeatherSpeed, Step::Ls_WeatherStep), signs(season, Step::Ls_SeasonStep),
      signs(plant->AreaElemPowerAverage, Step::Ls_AreaElemStep),
      signs(plant->JiaoGanIncreaseSpeed, Step::Ls_JiaoGanIncreaseStep),
      GameDefine::GetValueByMap(GameDefine::LingShaTitle, value),
      GameDefine::GetValueByMap(GameDefine::LingShaDesc, value), plusSign(plant->LingPlantAddvSpeed >= 0),
      tr(value >= 0 ? "当前灵性" : "当前煞性"), std::abs(value));
}

}  // namespace Tolvaran
