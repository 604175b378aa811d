/*
 * Makes a gong from a rule by a chain of random draws. makeBody picks level, elements, needs and
 * stages; each stage draws its necks and their terms, and NameDef words the result. FillGongDesc
 * chooses the themes of the skill tree and writes the description. The draws share one stream, so
 * a draw that is added, dropped or moved changes what a seed gives from there on. itemCosts_ keeps
 * the items asked for, so that a recorded choice can stand in for the drawn one. Where needed,
 * weighted or anyOf find nothing, an exception ends the making.
 */
#include "practice/random_gongs/gong_maker.h"

#include <numeric>

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/thing_type.h"
#include "defs/npc_damage_pack_unit.h"
#include "defs/thing_def.h"
#include "fight/fight_mgr.h"
#include "npc/property_mgr.h"
#include "practice/enums/gong_bottle_neck_type.h"
#include "practice/gong_def.h"
#include "practice/random_gongs/draws.h"
#include "practice/random_gongs/random_gong_mgr.h"
#include "practice/random_gongs/text_name.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

using namespace GongDraws;
using Neck = g_emGongBottleNeckType;

namespace {

constexpr int BaseValues = 5;
// Also the distance between two stage levels in the table of neck names, see NameDef.
constexpr int Elements = 7;  // none and chaos among them
// NameDef places the words of the schools behind those of this many levels.
constexpr int GongLevels = 4;
constexpr int MostNecks = 100;  // of a stage

// An empty part is skipped together with its separator, so a missing middle name leaves no double
// space.
Str joined(const List<Str>& parts, const Str& separator) {
  std::string text;
  for (auto& part : parts)
    if (!part.empty()) text += (text.empty() ? "" : separator.str()) + part.str();
  return text;
}

void drawChance(GongStageNeck& neck, const RG_NeckBrokenChance& rule, int gonglv) {
  neck.CostTime = between(rule.MinCostTimeLvScale, rule.MaxCostTimeLvScale) * float(gonglv);
  // SuccessChange holds either a number as text, such as 0.25000, or the name of a property whose
  // value decides. Only a property brings a description, and an unknown one throws.
  if (chance(rule.FixRate)) {
    neck.SuccessChange = formatText("{0:F5}", between(rule.FixChanceMin, rule.FixChanceMax));
  } else {
    neck.SuccessChange = anyOf(rule.RandomProperties, "properties for the chance of a neck");
    neck.Desc = needed(PropertyMgr::Instance->GetDef(neck.SuccessChange), "a known property").Desc;
  }
  neck.FailedChangeAdd = weighted(rule.FailAdd, "what a failure adds").Add;
  // The chance is asked first, so its number is drawn even if the rule names no damage. Swapping
  // the tests would shift the draws that follow.
  if (!chance(rule.DamageRate) || rule.Damage.empty()) return;
  // anyOf throws on an empty list, so a pack without wounds has to be caught here.
  if (auto wounds = FightMgr::Instance->GetDamagesPack(rule.Damage); !wounds.empty())
    neck.Damages = {anyOf(wounds, "wounds")};
}

}  // namespace

// A school that CheckSchool refuses counts as 0, like no school at all.
int GongMaker::school() const { return extra_ && RandomGongMgr::CheckSchool(extra_->school) ? extra_->school : 0; }

Ref<GongDef> GongMaker::makeBody() {
  const RandomGongLv* level = rule_.GetLvInfo(extra_ ? extra_->lv : 0);
  const int least = extra_ ? extra_->minlv : 0;
  // Reached only if GetLvInfo finds nothing for the wished level. Then one is drawn by weight
  // among those of at least minlv, and it throws if there is none.
  if (!level) level = &weighted(rule_.lvInfos, "such a level", 0, [&](auto& one) { return one->Lv >= least; });
  auto gong = make<GongDef>();
  gong->Empty = gong->YinYang = gong->Hide = 0;
  gong->_Init = true;
  gong->ElementKind = weighted(rule_.ElementKinds, "elements").T;
  gong->FiveBaseNeed = GetFiveNeed(needed(rule_.GetFiveNeed(level->Lv), "the needs of a level"));
  gong->Stages = GetStages(*level);
  gong->Level = level->Lv;
  // Reads the level, the elements and the stages, so these must be set by now.
  NameDef(*gong);
  return gong;
}

// Gives five numbers with commas between them. A place that no draw reaches keeps its -1.
Str GongMaker::GetFiveNeed(const RGFiveNeedInfo& fiveNeed) {
  int left = fiveNeed.PropertyList.Count();
  // left counts into the array of five below; a longer list would run past its end.
  if (left < 1 || left > BaseValues) throw std::runtime_error("a level needs one to five base values");
  List<Str> needs{"-1", "-1", "-1", "-1", "-1"};
  std::array<int, BaseValues> unused;
  std::iota(unused.begin(), unused.end(), 0);
  for (auto& need : fiveNeed.Needs) {
    // Once the properties are used up, no further counts are drawn.
    for (int n = left ? upTo(need->MinCount, need->MaxCount) : 0; n > 0 && left > 0; --n) {
      // Draws without repeats by moving the picked index out of reach. With 3 left and a pick of
      // 0, left falls to 2, entries 0 and 2 change places, and the next pick is 0 or 1.
      const int pick = upTo(0, --left);
      std::swap(unused[pick], unused[left]);
      const int value = upTo(need->MinNeed, need->MaxNeed);
      // The number of the property, not the order of drawing, decides the place in the text.
      needs[int(fiveNeed.PropertyList[unused[left]])] = std::to_string(value);
    }
  }
  return joined(needs, ",");
}

// Draws a total for each group and shares it among the chosen stages by weight.
List<Ref<GongStage>> GongMaker::GetStages(const RandomGongLv& level) {
  auto stages = List<Ref<GongStage>>::make();
  for (auto& group : rule_.StageInfo->Stage) {
    const float total = between(group->RMin, group->RMax) * float(group->Value);
    const int first = stages.Count();
    int weights = 0;
    for (auto& candidate : group->Infos) {
      const bool inReach = level.Max <= 0 || level.Max >= candidate->Lv;
      // The stage at the top level is taken without a draw. A lower one needs luck with its Rate,
      // and a higher one is out. A Max of 0 or less sets no upper limit.
      if (candidate->Lv != level.Max && !(inReach && chance(candidate->Rate))) continue;
      auto stage = make<GongStage>();
      stage->Name = candidate->Name;
      stage->DisplayName = candidate->DisplayName;
      stage->Level = candidate->Lv;
      stage->Necks = GetNecks(level, candidate->Lv);
      // Value holds the bare weight for now; the loop below turns it into a share once the sum is
      // known.
      weights += stage->Value = candidate->Weight;
      stages.Add(stage);
    }
    for (int i = first; i < stages.Count(); ++i) {
      if (weights <= 0) throw std::runtime_error("the stages of a group weigh nothing");
      // Rounded up, so the shares can exceed the total: 100 split by weights 1 and 2 gives 34 and
      // 67.
      stages[i]->Value = int(std::ceil(total * (float(stages[i]->Value) / float(weights))));
    }
  }
  // Sorted only after the drawing, so the order of groups in the rule still decides the draws,
  // while naming goes by level.
  stages.Sort([](auto& a, auto& b) { return a->Level < b->Level; });
  return stages;
}

List<Ref<GongStageNeck>> GongMaker::GetNecks(const RandomGongLv& level, int stagelv) {
  const RG_NeckInfo& rule = *rule_.NeckInfo;
  auto necks = List<Ref<GongStageNeck>>::make();
  // A rule can ask for more necks than this, but no more are made.
  const int count = std::min(weighted(rule.NeckCount->RNeckCount, "numbers of necks").Count, MostNecks);
  for (int number = 1; number <= count; ++number) {
    auto neck = make<GongStageNeck>();
    const bool last = number == count;
    if (last) {
      // The last neck of the top stage is always Die. For other stages the rule may name a kind;
      // if it gives None, one is drawn below like for the earlier necks.
      neck->Kind = stagelv == level.Max ? Neck::Die : rule.GetNeckType(stagelv);
      if (auto reward = rule.GetStageModifier(stagelv)) neck->AddModifier = reward->AddModifier;
    }
    auto earlyEnough = [&](auto& kind) { return kind->MinStage <= stagelv; };
    if (neck->Kind == Neck::None) neck->Kind = weighted(rule.NeckTypes, "kinds of necks", 0, earlyEnough).Type;
    if (auto terms = rule.GetRGBroken(neck->Kind, stagelv)) drawTerms(*neck, *terms, level.Lv);
    // The necks share the stage in equal slices: the second of four lies between 0.25 and 0.5. The
    // last stands at the very end.
    neck->Location = last ? 1 : between(float(number - 1) / float(count), float(number) / float(count));
    necks.Add(neck);
  }
  return necks;
}

// What a bottleneck of a made-up method costs. Only items that mods and packs bring are ever asked for.
List<Ref<ItemCostData>> GongMaker::GetItemCost(const RG_NeckBrokenItemNeed* need, int gonglv) {
  if (!need || !chance(need->Rate)) return nullptr;
  auto& labels = weighted(need->RamdomLabels, "labels of items").RandomLabels;
  g_emItemLable label = anyOf(labels, "labels of items");
  // Drawn even if a recorded item will replace it, so that the stream moves on by the same steps.
  Str name = ThingMgr::Instance->RandomItemDefname(label, 0, int(need->MaxItemRateLvScale * float(gonglv)), Stream);
  auto isOfMod = [](const Str& item) {
    ThingDef* def = item.empty() ? nullptr : ThingMgr::Instance->GetDef(g_emThingType::Item, item, false);
    // The names are compared too, so a definition that answers under another name does not count.
    return def && def->Name == item && !def->FromMod.empty();
  };
  // On the first making the choice is added to the record, as an empty text if no mod brings the
  // item. When a gong is made again the record already has an entry here, and that one wins over
  // the draw.
  if (costsDrawn_ == itemCosts_.Count()) itemCosts_.Add(isOfMod(name) ? name : Str(""));
  name = itemCosts_[costsDrawn_++];
  // Tested again because a recorded item may come from a mod that is not there now; the neck then
  // asks for nothing.
  if (!isOfMod(name)) return nullptr;
  auto cost = make<ItemCostData>();
  cost->name = name;
  cost->count = 1;
  return {cost};
}

void GongMaker::drawTerms(GongStageNeck& neck, const RG_NeckBroken& terms, int gonglv) {
  // The bound is exclusive: 10 and 13 give 10 to 12. Equal bounds give the least value and draw
  // nothing.
  auto below = [](int least, int bound) { return float(least < bound ? upTo(least, bound - 1) : least); };
  neck.ItemCost = GetItemCost(terms.ItemNeed, gonglv);
  neck.ThunderValue = below(terms.ThunderValueMin, terms.ThunderValueMax);
  neck.NeckCountdown = below(terms.NeckCountdownMin, terms.NeckCountdownMax);
  const bool varies = terms.ExploreValueMin < terms.ExploreValueMax;
  neck.ExploreValue =
      (varies ? between(terms.ExploreValueMin, terms.ExploreValueMax) : terms.ExploreValueMin) * float(gonglv);
  if (terms.Chance) drawChance(neck, *terms.Chance, gonglv);
}

// --- Words ---

TextName& GongMaker::table(const Str& file) {
  // Each file gets one TextName, made at first use and kept for later names.
  Ref<TextName>& known = tables_[file];
  if (!known) known = new TextName(file, Stream);
  return *known;
}

void GongMaker::NameDef(GongDef& gong) {
  const RandomGongNameFile& files = *rule_.NameInfo;
  const int element = int(gong.ElementKind);
  for (auto& stage : gong.Stages) {
    // Each stage level has a block of seven rows, one for each element: element 2 at stage level 3
    // reads row 16.
    List<Str> names = table(files.NeckName).GetStrs(element + Elements * (stage->Level - 1));
    MultiRandomObj unused;
    // One less than the texts, because the number drawn is shifted by one below and the first text
    // is never used.
    unused.Start(names.Count() - 1);
    for (auto& neck : stage->Necks) {
      const int drawn = unused.Next(Stream);
      if (drawn < 0) upTo(0, 1);  // the number of names must not decide what is drawn after them
      neck->DisplayName = drawn < 0 ? TFMgr::Get("神秘瓶颈") : names[drawn + 1];
    }
  }
  // One draw decides both whether there is a word and from which row. With rates 0.3 and 0.5, a
  // number below 0.3 takes the row of the element, one below 0.8 takes row 0, and the rest gives
  // no word.
  auto middle = [&](const Str& file, float ofElement, float plain) {
    const float drawn = between(0, 1);
    return drawn < ofElement + plain || drawn < ofElement ? table(file).GetStr(drawn < ofElement ? element : 0) : Str();
  };
  List<Str> parts;
  // A daneng of 1 or more takes row 0 and goes before the school, which goes before the level.
  // School 2 reads row 6, behind the four levels.
  parts.Add(table(files.Part1Name)
                .GetStr(extra_ && extra_->daneng >= 1 ? 0
                        : school()                    ? school() + GongLevels
                                                      : gong.Level));
  parts.Add(middle(files.Part2Name, files.Part2ElementRate, files.Part2NormalRate));
  parts.Add(middle(files.Part3Name, files.Part3ElementRate, files.Part3NormalRate));
  parts.Add(table(files.Part4LvName).GetStr(gong.Level - 1));
  gong.DisplayName = joined(parts, TFMgr::Instance->get_SpaceConnectStr());
}

List<Ref<RG_RandomNodeType>> GongMaker::FillGongDesc(GongDef& gong) {
  auto& regions = rule_.SkillTree->Trees;
  std::vector<int> numbers;
  // One number for each region, even for those without nodes, so the count of draws depends only
  // on the number of regions.
  for (int i = 0; i < regions.Count(); ++i) numbers.push_back(upTo(1, 200));
  auto themes = List<Ref<RG_RandomNodeType>>::make();
  // Handed out from the last to the first: of three regions, the first one with nodes takes the
  // third number. As a fixed number it makes weighted choose without a draw.
  auto number = numbers.rbegin();
  for (auto& region : regions)
    themes.Add(region->RandomNode ? &weighted(region->RandomNode->Types, "types of nodes", *number++) : nullptr);

  const RG_Desc& words = *rule_.Desc;
  // Without a format for the level the description stays as it was, but the themes are still
  // returned, with null for regions that have no nodes.
  if (auto format = words.GetLvFormat(gong.Level)) {
    List<Str> phrases;
    // A phrase that the format already contains is left out, so it is not said twice.
    for (auto& theme : themes)
      if (theme && format->Format.sv().find(theme->EsotericaTypeDesc.sv()) == std::string_view::npos)
        phrases.Add(theme->EsotericaTypeDesc);
    gong.Desc = formatText(format->Format, words.GetSchoolDesc(school()), words.GetElementDesc(gong.ElementKind),
                           joined(phrases, TFMgr::Instance->get_SpaceConnect() ? TFMgr::Get("，又") : Str("，")));
  }
  return themes;
}

}  // namespace Tolvaran
