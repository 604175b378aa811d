#pragma once
#include "practice/random_gongs/random_gong_def.h"

namespace Tolvaran {

class GongDef;
class GongStage;
class GongStageNeck;
class ItemCostData;
class RandomRuleInfo;
class TextName;

// Draws a gong from a rule, all but its tree. Throws if the rule lacks something.
class GongMaker {
 public:
  using NameTables = Dict<Str, Ref<TextName>>;  // by their path

  GongMaker(const RandomGongDef& rule, const RandomRuleInfo* extra, NameTables& tables, const List<Str>& formerCosts)
      : rule_(rule), extra_(extra), tables_(tables), itemCosts_(formerCosts.copy()) {}

  Ref<GongDef> makeBody();
  // Decides what each region of the tree is about, and says so in the gong's description. Null for plain regions.
  List<Ref<RG_RandomNodeType>> FillGongDesc(GongDef& gong);

  const List<Str>& itemCosts() const { return itemCosts_; }

  static Str GetFiveNeed(const RGFiveNeedInfo& fiveNeed);

 private:
  List<Ref<GongStage>> GetStages(const RandomGongLv& level);
  List<Ref<GongStageNeck>> GetNecks(const RandomGongLv& level, int stagelv);
  void drawTerms(GongStageNeck& neck, const RG_NeckBroken& terms, int gonglv);
  List<Ref<ItemCostData>> GetItemCost(const RG_NeckBrokenItemNeed* need, int gonglv);
  void NameDef(GongDef& gong);
  TextName& table(const Str& file);
  int school() const;  // 0: none

  const RandomGongDef& rule_;
  const RandomRuleInfo* extra_;
  NameTables& tables_;
  List<Str> itemCosts_;
  int costsDrawn_ = 0;
};

}  // namespace Tolvaran
