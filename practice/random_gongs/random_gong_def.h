#pragma once
// The rule by which gongs are made up. Saves keep only a gong's seed: whoever changes a rule changes the gongs in them.
#include "defs/def_base.h"
#include "defs/enums/element_kind.h"
#include "practice/random_gongs/neck_rules.h"
#include "practice/random_gongs/tree_rules.h"

namespace Tolvaran {

enum class g_emNpcBasePropertyType;

class RandomGongLv : public Weighted {
  GAME_CLASS(RandomGongLv)
 public:
  XML("@Lv") int Lv = 0;
  XML("@Max") int Max = 0;                                  // the stage at whose end its way breaks off
  XML("@MaxEsoLevel") g_emGongStageLevel MaxEsoLevel = {};  // the highest row of its tree
};

class RandomGongNameFile : public Object {
  GAME_CLASS(RandomGongNameFile)
 public:
  Str NeckName;
  Str Part1Name;
  Str Part2Name;
  Str Part3Name;
  Str Part4LvName;
  float Part2ElementRate = 0;
  float Part2NormalRate = 0;
  float Part3ElementRate = 0;
  float Part3NormalRate = 0;
};

class RandomGongFiveNeed : public Object {
  GAME_CLASS(RandomGongFiveNeed)
 public:
  XML("@MinCount") int MinCount = 0;
  XML("@MaxCount") int MaxCount = 0;
  XML("@MinNeed") int MinNeed = 0;
  XML("@MaxNeed") int MaxNeed = 0;

  Str ToString() const;
};
class RGFiveNeedInfo : public Object {
  GAME_CLASS(RGFiveNeedInfo)
 public:
  XML("@Lv") int Lv = 0;
  List<g_emNpcBasePropertyType> PropertyList;
  XML("Need") XML_FLAT List<Ref<RandomGongFiveNeed>> Needs;
};

class RandomGongElementKindInfo : public Weighted {
  GAME_CLASS(RandomGongElementKindInfo)
 public:
  XML("@T") g_emElementKind T = {};

  Str ToString() const;
};

// A stage that a gong may have; its weight is its share of the group's value.
class RG_StageInfo : public Weighted {
  GAME_CLASS(RG_StageInfo)
 public:
  XML("@Lv") int Lv = 0;
  XML("@Rate") float Rate = 0;
  XML("@Name") Str Name;
  XML("@DisplayName") Str DisplayName;
};
class RG_Stages : public Object {
  GAME_CLASS(RG_Stages)
 public:
  XML("@Value") int Value = 0;
  XML("@RMin") float RMin = 0;
  XML("@RMax") float RMax = 0;
  XML("li") XML_FLAT List<Ref<RG_StageInfo>> Infos;
};
class RandomGongStageInfo : public Object {
  GAME_CLASS(RandomGongStageInfo)
 public:
  XML("Stage") XML_FLAT List<Ref<RG_Stages>> Stage;
};

class RG_GongDesFormat : public Object {
  GAME_CLASS(RG_GongDesFormat)
 public:
  XML("@Level") int Level = 0;
  XML("@Format") Str Format;  // {0} where it comes from, {1} its element, {2} what its tree is good at
};
class RG_SchoolDesc : public Object {
  GAME_CLASS(RG_SchoolDesc)
 public:
  XML("@Id") int Id = 0;
  XML("@Name") Str Name;
};
class RG_ElementKindDesc : public Object {
  GAME_CLASS(RG_ElementKindDesc)
 public:
  XML("@T") g_emElementKind T = {};
  XML("@Desc") Str Desc;
};
class RG_Desc : public Object {
  GAME_CLASS(RG_Desc)
 public:
  List<Ref<RG_GongDesFormat>> Format;
  List<Ref<RG_SchoolDesc>> School;
  List<Ref<RG_ElementKindDesc>> ElementKind;

  RG_GongDesFormat* GetLvFormat(int lv) const;
  Str GetElementDesc(g_emElementKind elementKind) const;
  Str GetSchoolDesc(int school) const;
};

class RandomGongDef : public NameDefBase {
  GAME_CLASS(RandomGongDef)
 public:
  XML("Lv") List<Ref<RandomGongLv>> lvInfos;
  Ref<RandomGongNameFile> NameInfo = new RandomGongNameFile;
  XML("FiveNeed") List<Ref<RGFiveNeedInfo>> FiveNeeds;
  XML("ElementKind") List<Ref<RandomGongElementKindInfo>> ElementKinds;
  Ref<RandomGongStageInfo> StageInfo = new RandomGongStageInfo;
  Ref<RG_NeckInfo> NeckInfo = new RG_NeckInfo;
  Ref<RG_SkillTreeInfo> SkillTree = new RG_SkillTreeInfo;
  Ref<RG_Desc> Desc = new RG_Desc;

  RandomGongLv* GetLvInfo(int lv) const;
  RGFiveNeedInfo* GetFiveNeed(int lv) const;
};

}  // namespace Tolvaran
