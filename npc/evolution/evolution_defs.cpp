/*
 * Turns the text in the evolution definitions into lists and numbers, and answers lookups for
 * weights, colours, display names and thunder tables. The Parse methods fill derived fields, which
 * the lookups and findFault then read, so they have to run first. Parsing doesn't report errors
 * itself: a text that can't be read leaves a null list or a 0, and findFault puts the reason into
 * words.
 */
#include "npc/evolution/evolution_defs.h"

#include "core/text/convert.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "game/define/game_define.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "practice/beasts/ls_defs.h"
#include "story/modifiers/modifier_def.h"

namespace Tolvaran {

namespace {

constexpr int BaseValues = 5;

// "1,,2.5"; an empty place is 0. Null if one of them is no number.
List<float> numbersOf(const Str& text) {
  // An empty text gives an empty list, which is no fault; only null means that the text could not
  // be read.
  auto numbers = List<float>::make();
  if (text.empty()) return numbers;
  for (auto piece : splitText(text, ",")) {
    auto number = trimmed(piece).empty() ? 0.f : parseFloat(piece);
    if (!number) return nullptr;
    numbers.Add(*number);
  }
  return numbers;
}

// No value if the names can't be parsed; parse then stores 0, and HERaceInfoDef::findFault names
// the entry.
std::optional<int> lightOf(const Str& names) { return parseEnum(enumOf<g_emHEEnvirLight>(), names.sv()); }

}  // namespace

// --- Fragments ---

void HEFragmentDef::Parse() {
  if (Properties.empty()) Properties = nullptr;
  BaseFiveP = nullptr;  // the parent's is not ours to change
  auto changes = numbersOf(BaseFive);
  // Zeros are left out and places after the fifth are ignored: \"0,,3\" gives the single entry 2
  // -> 3.
  for (int i = 0; i < std::min(changes.Count(), BaseValues); ++i)
    if (changes[i] != 0) BaseFiveP[i] = changes[i];
}

Str HEFragmentDef::findFault() const {
  if (!numbersOf(BaseFive)) return "BaseFive is no list of numbers";
  if (!FeatureTag.empty() && FeatureValue == UNSET) return "FeatureTag has no FeatureValue";
  return {};
}

// Each level is three rates apart, so level 2 takes the colour of rate 6; negative levels count as
// 0.
Color HEFragmentDef::GetLevelColor() const { return GameDefine::GetRateColor(std::max(Level, 0) * 3); }
Str HEFragmentDef::GetLevelColorSup() const { return GameDefine::BindUBBColor(GetLevelColor(), "■"); }

Str HEFragmentDef::GetFormatDisplayName_NoColor() const {
  return formatText("[b]{0}[/b][sup]{1}[/sup]", DisplayName, GetLevelColorSup());
}

// Without a rule there is no colour to look up, and the bare name comes back without markup.
Str HEFragmentDef::GetFormatDisplayName(HumanoidEvoRuleDef* rule, bool nolevel) const {
  if (!rule) return DisplayName;
  return formatText("[color=#{0}][b]{1}[/b][/color][sup]{2}[/sup]", HumanoidEvolutionMgr::GetColor(rule, Name),
                    DisplayName, nolevel ? Str("") : GetLevelColorSup());
}

Str HEFragmentDef::GetFormatDisplayName(const Str& race) const {
  return GetFormatDisplayName(HumanoidEvolutionMgr::ruleOf(race), true);
}

// --- Races ---

void HERacePerferEnviroment::parse() {
  if (!Desc.empty()) Desc = replaceAll(Desc.str(), "\\n", "\n");
  lightOrC = List<int>::make();
  // An entry is added even for unknown names, so that lightOrC keeps the same indices as Light.
  for (auto& names : Light) lightOrC.Add(lightOf(names).value_or(0));
}

int HERaceFragR::GetWeight(const Str& tag) const {
  // A ban wins over a weight given for the same tag.
  if (BanTag.Contains(tag)) return -1;
  auto entry = ModifyTagWeight.Find([&](auto& one) { return one->Tag == tag; });
  return entry ? entry->Weight : 0;
}

int HERaceFrag::GetWeight(const Str& type, const Str& tag) const {
  auto kind = FragR.Find([&](auto& one) { return one->Type == type; });
  int weight = kind ? kind->GetWeight(tag) : 0;
  // 0 means that the kind has nothing to say about the tag, so the general Weight applies; a ban's
  // -1 is not 0 and gets through.
  return weight != 0 ? weight : Weight;
}

Str HERaceInfoDef::findFault() const {
  if (MaxThink == UNSET || MaxThinkCache == UNSET || ThinkLast == UNSET || AggLast == UNSET || QiZhiVFullNeed == UNSET)
    return "MaxThink, MaxThinkCache, ThinkLast, AggLast or QiZhiVFullNeed is not set";
  // The environment may be missing, but if there is one, its kinds of light must be readable.
  if (PeferEnvironment)
    for (auto& names : PeferEnvironment->Light)
      if (!lightOf(names)) return formatText("PeferEnvironment/Light: {0} is no kind of light", names);
  return {};
}

// --- Rules ---

float HEFinalNode::at(const List<float>& values, int n) const {
  // Counts from Min and stays within the list: with Min 3 and values 10, 8, 5, an n of 4 gives 8,
  // while 1 gives 10 and 9 gives 5. An empty list gives 0.
  return values.empty() ? 0 : values[std::clamp(n - Min, 0, values.Count() - 1)];
}

void HumanoidEvoRuleDef::Parse() {
  if (!FinalNode) return;
  FinalNode->thunderdays = numbersOf(FinalNode->ThunderCountdown);
  FinalNode->thundervs = numbersOf(FinalNode->ThunderValue);
}

Str HumanoidEvoRuleDef::findFault() const {
  if (!FinalNode) return "FinalNode is missing";
  if (!FinalNode->thunderdays) return "FinalNode/ThunderCountdown is no list of numbers";
  if (!FinalNode->thundervs) return "FinalNode/ThunderValue is no list of numbers";
  return {};
}

Str HumanoidEvoRuleDef::GetColorByFragTypeAndLevel(const Str& type, int level) const {
  Str own, ofKind;
  // Level 0 is the colour for the whole kind, used if the level has none of its own. The loop runs
  // to the end, so of several matching entries the last one counts; without a match the result is
  // null.
  for (auto& entry : Color) {
    if (entry->Type == type && entry->Level == level) own = entry->Color;
    if (entry->Type == type && entry->Level == 0) ofKind = entry->Color;
  }
  return own.isNull() ? ofKind : own;
}

}  // namespace Tolvaran

#include "npc/evolution/evolution_defs.inc"
