// How thoughts read, what their fragments give, and the story that they make of a life.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/npc.h"
#include "npc/property_mgr.h"
#include "practice/beasts/ls_defs.h"
#include "story/modifiers/modifier_def.h"

namespace Tolvaran {

namespace {

using Mgr = HumanoidEvolutionMgr;

// The thought's sentence, with what nameOf(fragment, place) says of each fragment.
template <class NameOf>
Str sentence(const ThinkFrag& thought, NameOf nameOf) {
  // Places are filled one after another, from {0} up. A fragment without a definition appears
  // under its bare name.
  std::string text = thought.DescFormat.str();
  for (int i = 0; i < thought.frags.Count(); ++i) {
    HEFragmentDef* def = Mgr::Fragments.GetDef(thought.frags[i]);
    text = replaceAll(text, "{" + std::to_string(i) + "}", (def ? nameOf(*def, i) : thought.frags[i]).str());
  }
  return text;
}

const char* plus(bool wanted) { return wanted ? "+" : ""; }

// Each line brings its own line break in front, so the result can follow a heading directly, and
// no changes give an empty text. A value of 0 is shown as +0.
Str baseValueLines(const Dict<int, float>& changes) {
  Str text = "";
  for (auto& [index, value] : changes)
    text += formatText("\n{0}{1}{2}", GameDefine::GetBasePropertyName(g_emNpcBasePropertyType(index)), plus(value >= 0),
                       value);
  return text;
}

Str propertyLine(Npc* npc, const LsPropertyExtraInfo& change) {
  return "\n" + PropertyMgr::Instance->GetPropertyAddtionDesc(change.PName, npc, change.Addv, change.Addp, change.BAddv,
                                                              change.BAddp);
}

struct SkillChange {
  float level = 0, exp = 0, overLimit = 0;
};

Str skillLines(g_emNpcSkillType skill, const SkillChange& change) {
  Str text = "", name = GameDefine::GetSkillName(skill);
  auto levels = [&](const char* format, float value) {
    int whole = GameUlt::Float2Int(value);
    if (value != 0) text += "\n" + formatText(TFMgr::Get(format), plus(whole >= 0), whole, name);
  };
  levels("{0}{1:F0}  {2}等级", change.level);
  if (change.exp != 0)
    text += "\n" + formatText(TFMgr::Get("{0}{1}  {2}经验"), plus(change.exp >= 0), change.exp, name);
  levels("{0}{1:F0}  {2}等级(提高上限)", change.overLimit);
  return text;
}

}  // namespace

// A negative colorIdx colours every name; 1 colours just that of the second fragment.
Str ThinkFrag::GetDesc(int colorIdx, const Str& race) const {
  return sentence(*this, [&](HEFragmentDef& frag, int i) {
    Str name = colorIdx < 0 || colorIdx == i ? frag.GetFormatDisplayName(race) : frag.GetFormatDisplayName_NoColor();
    // The doubled braces leave the place in the text: the first fragment ends in ({0}). It
    // survives, because sentence has then finished with place 0 and looks next for {1}.
    return formatText("<ti frag=\"{2}\">{0}({{{1}}})</ti>", name, i, frags[i]);
  });
}

// Colour comes in two layers: with a rule each name takes its own, and unless nocolor is set the
// whole sentence gets the colour of the main fragment's level. nocolor doesn't touch the names, so
// for plain text herule must be null too, as GetThinkTalk passes it.
Str ThinkFrag::GetNormalDesc(HumanoidEvoRuleDef* herule, bool nocolor) const {
  Str text = sentence(*this, [&](HEFragmentDef& frag, int) {
    return herule ? frag.GetFormatDisplayName(herule, true) : frag.GetFormatDisplayName_NoColor();
  });
  HEFragmentDef* first = Mgr::Fragments.GetDef(mainFragment());
  return nocolor || !first ? text : GameDefine::BindUBBColor(first->GetLevelColor(), text);
}

Str ThinkFrag::ToString() const {
  return formatText("C:{0} Cd:{1} frags:{2}", DescFormat, RemoveCountDown, joinText(",", frags));
}

Str ThinkAggregate::ToString() const { return formatText("C:{0} frags:{1}", Combine, frag); }

Str ThinkFinal::ToString() const {
  List<Str> texts;
  for (auto& aggregate : aggregates) texts.Add(aggregate->ToString());
  return formatText("C:{0} aggregates:{1}", Combine, joinText("\n", texts));
}

// --- What fragments give ---

Str HumanoidEvolutionMgr::GetFragDesc(Npc* npc, const Str& frag, bool nocolor) {
  HEFragmentDef* def = Fragments.GetDef(frag);
  if (!def) return {};
  Str text = nocolor ? def->DisplayName : def->GetFormatDisplayName(npc->RaceDefName);
  text += formatText(TFMgr::Get("\n{0}级"), def->Level) + baseValueLines(def->BaseFiveP);
  for (auto& change : def->Properties) text += propertyLine(npc, *change);
  for (auto& skill : def->Skills) text += skillLines(skill->Name, {skill->Level, skill->Exp, skill->LevelOver});
  return text;
}

Str HumanoidEvolutionMgr::GetAggListDesc(Npc* npc, const Aggregates& aggregates, const Str& title,
                                         const Set<Str>& noeffect) {
  Set<Str> counted;
  Dict<int, float> baseValues;
  Dict<Str, Ref<LsPropertyExtraInfo>> properties;
  std::vector<std::pair<g_emNpcSkillType, SkillChange>> skills;
  for (auto& aggregate : aggregates) {
    HEFragmentDef* def = Fragments.GetDef(aggregate->frag);
    // Add is false for a fragment already counted, so repeats give nothing: one of +2 held twice
    // and one of +3 make 5, not 7. Fragments in noeffect are left out before they reach counted.
    if (!def || noeffect.Contains(aggregate->frag) || !counted.Add(aggregate->frag)) continue;
    for (auto& [index, value] : def->BaseFiveP) baseValues[index] += value;
    for (auto& change : def->Properties) {
      // sum refers to the entry in the table, so the new object is stored at once. It needs its
      // PName here, since propertyLine looks up the text by it.
      auto& sum = properties[change->PName];
      if (!sum) (sum = new LsPropertyExtraInfo)->PName = change->PName;
      sum->Add(change);
    }
    for (auto& skill : def->Skills) {
      auto known = std::ranges::find_if(skills, [&](auto& one) { return one.first == skill->Name; });
      // The reference holds only until the next emplace_back, which may move the elements, so it
      // mustn't outlive this turn of the loop. The vector keeps the skills in the order in which
      // they were first met.
      auto& sum = known != skills.end() ? known->second : skills.emplace_back(skill->Name, SkillChange{}).second;
      // Each share is made whole before it is added, so the total is a sum of whole numbers, not a
      // rounded sum of fractions.
      sum.level += float(GameUlt::Float2Int(skill->Level));
      sum.exp += float(GameUlt::Float2Int(skill->Exp));
      sum.overLimit += float(GameUlt::Float2Int(skill->LevelOver));
    }
  }
  Str text = title + baseValueLines(baseValues);
  for (auto& [name, sum] : properties) text += propertyLine(npc, *sum);
  for (auto& [skill, sum] : skills) text += skillLines(skill, sum);
  return text;
}

// --- How it came to understand ---

Str HumanoidEvolutionMgr::GetAggThinkInfo(Npc* npc, const Aggregates& aggregates) {
  Dict<Str, List<Str>> byKind;
  for (auto& aggregate : aggregates) {
    HEFragmentDef* def = Fragments.GetDef(aggregate->frag);
    if (!def) continue;
    Str name = def->GetFormatDisplayName(npc->RaceDefName);
    if (!byKind[def->Type].Contains(name)) byKind[def->Type].Add(name);
  }
  auto all = [&](const char* kind) { return joinText(",", byKind.get(kind)); };
  // [NAME] stays in the text as it is. Kinds other than these three are collected but not shown.
  return formatText(TFMgr::Get("[NAME]通过经历{0}，认识{1}，感受{2}。成功开启灵智，化形成功。"), all(FRAG_SCENE),
                    all(FRAG_TARGET), all(FRAG_EMOTION));
}

Str HumanoidEvolutionMgr::GetFinalNodeThinkInfo(const Str& npcRaceDefName, const Str& format, ThinkFinal* fr,
                                                HumanoidEvoRuleDef* r, bool hasColor) {
  if (!r) r = ruleOf(npcRaceDefName);
  Dict<Str, Str> byKind;
  // One name is kept for each kind: a later aggregate of the same kind replaces the earlier one.
  for (auto& aggregate : fr->aggregates)
    if (HEFragmentDef* def = Fragments.GetDef(aggregate->frag))
      byKind[def->Type] = hasColor ? def->GetFormatDisplayName(r, true) : def->DisplayName;
  // The formats count on this order: 0 year, 1 day, 2 scene, 3 emotion, 4 target. Days are stored
  // from 0, so a CreateYearDay of 0 reads as day 1.
  return formatText(format, GameDefine::GetDisplayYear(fr->CreateYear), fr->CreateYearDay + 1, byKind.get(FRAG_SCENE),
                    byKind.get(FRAG_EMOTION), byKind.get(FRAG_TARGET));
}

Str HumanoidEvolutionMgr::GetFinalNodeThinkInfo(const Str& npcRaceDefName, const Finals& finals, bool showTimeStamp) {
  // The sentence without a date simply leaves places 0 and 1 unused, so both can go through the
  // same call.
  Str format = showTimeStamp
                   ? TFMgr::Get("天苍 {0}年第{1}日,通过从{2}获取的理智，对{3}的感知，对{4}的认知，产生了一点灵智碎片。")
                   : TFMgr::Get("[NAME]通过从{2}获取的理智，对{3}的感知，对{4}的认知，产生了一点灵智碎片。");
  List<Str> lines;
  for (auto& insight : finals) lines.Add(GetFinalNodeThinkInfo(npcRaceDefName, format, insight, nullptr, false));
  return joinText("\n", lines);
}

}  // namespace Tolvaran
