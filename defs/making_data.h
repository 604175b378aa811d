/*
 * Describes a recipe: conditions of skill and research, one main stuff chosen by label, and
 * further items at fixed counts or scaled ones. The main stuff and each further item have their
 * own scale and their own switch against it. Read the amounts through get_RealCostStuffCount and
 * get_rcount, which apply these; the plain fields hold the unscaled numbers.
 */
#pragma once
// What it takes to build or make a thing.

namespace Tolvaran {

enum class g_emItemLable;

class BaseSkillData : public Object {
  GAME_CLASS(BaseSkillData)
 public:
  XML("@name") Str name;
  XML("@level") int level = 0;
};

// Skills and researches share BaseSkillData, a name with a level, but stay in separate lists.
class ActionCondition : public Object {
  GAME_CLASS(ActionCondition)
 public:
  XML("Skills") XML_ITEM("Skill") List<Ref<BaseSkillData>> SkillRequirements;
  XML("Researchs") XML_ITEM("Research") List<Ref<BaseSkillData>> ResearchRequirements;
};

class StuffData : public Object {
  GAME_CLASS(StuffData)
 public:
  XML("@name") g_emItemLable name = {};
};

class ItemCostData : public Object {
  GAME_CLASS(ItemCostData)
 public:
  XML("@name") Str name;
  XML("@tag") Str tag;
  XML("@minlevel") int minlevel = 0;
  // Together with minlevel this gives a range that is wide open at the top unless the recipe
  // narrows it.
  XML("@maxlevel") int maxlevel = 9999;
  XML("@count") int count = 1;
  XML("@quenching") int quenching = 0;
  // Above 0, countscale is ignored and the count stays as written.
  XML("@noscale") int noscale = 0;
  XML("") float countscale = 1;

  // Rounds up: a count of 3 at a scale of 0.5 is 1.5 and takes 2; with noscale it stays 3.
  int get_rcount() const { return noscale > 0 ? count : int(std::ceil(countscale * count)); }
};

class ThingBeMadeData : public Object {
  GAME_CLASS(ThingBeMadeData)
 public:
  int NeedUnlock = UNSET;
  float WorkToMake = UNSET;
  DEFAULT(0) float Quality = UNSET;
  DEFAULT(0) int InheritStuffTileID = UNSET;
  Str ArtDesc;
  Ref<ActionCondition> Condition;
  XML_ITEM("Stuff") List<Ref<StuffData>> StuffCategories;  // one material with any of these labels
  // UNSET where no main stuff is asked for; get_RealCostStuffCount turns that into 0.
  int CostStuffCount = UNSET;
  XML_ITEM("Item") List<Ref<ItemCostData>> CostItems;
  List<Str> StuffFilter;
  // Affects the main stuff only; each entry of CostItems has its own noscale.
  DEFAULT(0) int NoScale = UNSET;
  DEFAULT(0) int NoPrefix = UNSET;
  XML("") DEFAULT(1) float CostStuffScale = UNSET;

  // A count of 5 at a CostStuffScale of 0.5 is 2.5 and takes 3; with NoScale above 0 it stays 5.
  // The multiplier of the chosen material isn't in it yet: piecesOf adds that.
  int get_RealCostStuffCount() const;
  // The labels of the material, in order; null without any.
  HIDDEN List<g_emItemLable> lables() const;
};

}  // namespace Tolvaran
