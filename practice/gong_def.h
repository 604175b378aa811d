#pragma once
// Ways of cultivation: stages to climb, and the necks in them that have to be broken through.
#include "defs/def_base.h"
#include "defs/making_data.h"

namespace Tolvaran {

class NpcDamagePackUnit;
enum class IllHandLabel;
enum class g_emElementKind;
enum class g_emGongBottleNeckType;
enum class g_emGongKind;
enum class g_emPracticeResourceType;

class BottleNeckCost : public Object {
  GAME_CLASS(BottleNeckCost)
 public:
  XML("@kind") g_emPracticeResourceType kind = {};
  XML("@value") float value = 0;
};

class GongStageNeck : public Object {
  GAME_CLASS(GongStageNeck)
 public:
  XML("@Name") Str Name;
  XML("@Location") float Location = 0;  // share of the stage that lies before it
  XML("@Kind") g_emGongBottleNeckType Kind = {};
  Str DisplayName;
  Str Desc;
  int Value = 100;
  Str Story = "sys_brokenneck";
  // A number, or a property of the NPC
  Str SuccessChange = "1";
  Str FailedChangeAdd = "0";
  float ExploreValue = 0;
  float ThunderValue = 100;
  float NeckCountdown = 0;  // seconds; above 0 it has to be tried by then
  float CostTime = 10;
  XML_ITEM("Item") List<Ref<ItemCostData>> ItemCost;
  XML_ITEM("Resource") List<Ref<BottleNeckCost>> ResourceCost;
  List<Ref<NpcDamagePackUnit>> Damages;
  // What success brings
  float AddMaxAge = 0;
  float AddLingMax = 0;
  float AddPracticeNeed = 0;
  float AddLingAbsorbSpeed = 0;
  int AddEsotericaMax = 0;
  Str AddModifier;
  Str FailModifier;
  List<Str> Esoterocas;
  List<Str> SuperParts;
  List<Str> BodyAttitude;
  List<Str> QuenchingMethods;
};

class GongStage : public Object {
  GAME_CLASS(GongStage)
 public:
  XML("@Name") Str Name;
  XML("@Level") int Level = 0;
  XML_ITEM("Neck") List<Ref<GongStageNeck>> Necks;
  Str DisplayName;
  Str Desc;
  int Value = 0;
};

class GongDef : public InheritDefBase, public IDefParser {
  GAME_CLASS(GongDef)
 public:
  XML("") int Level = 0;  // of a made-up one
  DEFAULT(0) int Empty = UNSET;
  DEFAULT(0) int YinYang = UNSET;
  Str DisplayName;
  Str Desc;
  Str SelectDesc;
  Str FiveBaseNeed;  // of perception, physique, charisma, intelligence, luck; "3,-1,5,0,0": below 0 it doesn't matter
  Str SkillSetName;
  DEFAULT(0) int Hide = UNSET;
  g_emElementKind ElementKind = {};
  g_emGongKind GongKind = {};
  XML_ITEM("Stage") List<Ref<GongStage>> Stages;
  List<Str> Skill;
  List<Str> Magic;
  List<Str> GodGuards;
  List<Str> SuperParts;
  List<Str> BodyAttitude;
  List<Str> QuenchingMethods;
  IllHandLabel IllustratedHandLabel = {};
  Str TexPath;
  XML("") List<int> FiveBase;

  void Parse() override { FiveBase = nullptr; }  // the parent's may have been worked out already
  List<int> GetFiveBaseNeed();
  bool CheckSkill(const Str& name) const { return Skill.Contains(name); }
  int GetLogic2Stage(int llvl) const;
  void CopyFrom(GongDef* def);
};

class GongDefs : public Object {
  GAME_CLASS(GongDefs)
 public:
  static constexpr const char* XmlRoot = "Gongs";
  XML("List") XML_ITEM("Gong") List<Ref<GongDef>> Defs;
};

}  // namespace Tolvaran
