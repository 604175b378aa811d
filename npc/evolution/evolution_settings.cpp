// Reads the definitions, and builds the tables by which fragments are drawn and combined.
#include "core/log/log.h"
#include "defs/def_table.h"
#include "defs/former_defs.h"
#include "mods/made_by_player.h"
#include "npc/evolution/humanoid_evolution_mgr.h"

namespace Tolvaran {

namespace {

const std::string Folder = "Settings/HumanoidEvolution/";

// The fault is a format of its own and is filled first, then set behind folder and name: a race
// Fox from a mod Woods reads "Woods: Settings/HumanoidEvolution/Race, Fox: there is no rule X".
// Definitions of the game itself get no prefix.
template <class... A>
void report(const char* folder, NameDefBase& def, std::string_view fault, const A&... args) {
  KLog::Err("{0}{1}{2}, {3}: {4}", def.FromMod.empty() ? Str("") : def.FromMod + ": ", Folder, folder, def.Name,
            formatText(fault, args...));
}

template <class Def>
FormerDefs<Def> formers;

template <class Def>
void noteFormer(Def* def, Def* former) {
  formers<Def>.note(def, former);
}

// The exchange takes the noted formers and leaves an empty list, so that the next load starts
// afresh. The callback reports a fault and returns true for it; the text goes in as an argument,
// so braces in it aren't read as a format.
template <class Def, class Table>
void dropFaulty(Table& table, const char* folder) {
  std::exchange(formers<Def>, {}).dropFaulty(table.ForEachKey(), [&](Def* def) {
    const Str fault = def->findFault();
    if (!fault.empty()) report(folder, *def, "{0}", fault);
    return !fault.empty();
  });
}

}  // namespace

Ref<DefTable> HumanoidEvolutionMgr::get_Fragments() { return tableForScripts(Fragments); }
Ref<DefTable> HumanoidEvolutionMgr::get_RaceInfos() { return tableForScripts(RaceInfos); }
Ref<DefTable> HumanoidEvolutionMgr::get_Features() { return tableForScripts(Features); }
Ref<DefTable> HumanoidEvolutionMgr::get_Rules() { return tableForScripts(Rules); }
Ref<DefTable> HumanoidEvolutionMgr::get_Combines() { return tableForScripts(Combines); }

void HumanoidEvolutionMgr::LoadSetting() {
  Fragments.LoadDef(Folder + "ThinkFragment", {.each = [](HEFragmentDef* fragment, HEFragmentDef* former) {
                      MadeByPlayer::mark(*fragment);
                      noteFormer(fragment, former);
                      if (fragment->FromMod.empty()) fragmentsOfGame.Add(fragment->Name);
                    }});
  RaceInfos.LoadDef(Folder + "Race", {.each = noteFormer<HERaceInfoDef>});
  Features.LoadDef(Folder + "Feature");
  Rules.LoadDef(Folder + "Rule", {.each = noteFormer<HumanoidEvoRuleDef>});
  Combines.LoadDef(Folder + "Combine");
  LoopManager::LoadSetting();
}

// Faulty definitions go first, so that the tables below are built from the ones that stay.
// RaceTypeFrag is only emptied here: RandomRaceFrag fills it on demand, and old entries would keep
// fragments that have left.
void HumanoidEvolutionMgr::CheckSetting() {
  dropFaulty<HEFragmentDef>(Fragments, "ThinkFragment");
  dropFaulty<HERaceInfoDef>(RaceInfos, "Race");
  dropFaulty<HumanoidEvoRuleDef>(Rules, "Rule");

  TypeRandomTagFrag.Clear();
  RaceTypeFrag.Clear();
  // A fragment with NotRandom above 0 stays out of the table for drawing, but
  // CreateSingleFragThink can still make a thought of it by name.
  for (auto& [name, frag] : Fragments.ForEachKey())
    if (frag->NotRandom <= 0) TypeRandomTagFrag[frag->Type][frag->Tag].Add(name);

  ruleCombine.Clear();
  // Trees are made once for a rule, however many races use it; a rule that no race names gets
  // none.
  for (auto& [name, race] : RaceInfos.ForEachKey()) {
    HumanoidEvoRuleDef* rule = Rules.GetDef(race->RaceRule);
    if (!rule)
      report("Race", *race, "there is no rule {0}", race->RaceRule);
    else if (!ruleCombine.ContainsKey(rule->Name))
      ruleCombine.Add(rule->Name, GetRuleCombine(rule));
  }
}

Ref<RuleCombineInfo> HumanoidEvolutionMgr::GetRuleCombine(HumanoidEvoRuleDef* rule) {
  auto trees = make<RuleCombineInfo>();
  trees->frag2agg = BuildCombine(rule->Aggregate ? rule->Aggregate->Type : nullptr);
  trees->agg2final = BuildCombine(rule->FinalNode->Type);
  return trees;
}

// Combinations that begin with the same kinds share nodes: X of kinds A, A, B and Y of A, A, C
// part only at the third step, where the node for B holds the result X and the one for C holds Y.
// Of two with the same kinds in the same order, the later one in infos stays.
Ref<CombineMatchInfo> HumanoidEvolutionMgr::BuildCombine(const List<Ref<HEMergeInfo>>& infos) {
  auto root = make<CombineMatchInfo>();
  for (auto& info : infos) {
    HECombineDef* combination = Combines.GetDef(info->Name);
    if (!combination) {
      KLog::Err("{0}Rule: there is no combination {1}", Folder, info->Name);
      continue;
    }
    CombineMatchInfo* node = root;
    for (auto& position : combination->Type) {
      auto& next = node->Next[position->T];
      if (!next) next = new CombineMatchInfo;
      node = next;
    }
    node->Result = combination->Name;
  }
  return root;
}

HumanoidEvoRuleDef* HumanoidEvolutionMgr::ruleOf(const Str& race) {
  HERaceInfoDef* info = RaceInfos.GetDef(race);
  return info ? Rules.GetDef(info->RaceRule) : nullptr;
}

Str HumanoidEvolutionMgr::GetColor(HumanoidEvoRuleDef* rule, const Str& frag) {
  HEFragmentDef* def = Fragments.GetDef(frag);
  return rule && def ? rule->GetColorByFragTypeAndLevel(def->Type, def->Level) : Str();
}

}  // namespace Tolvaran
