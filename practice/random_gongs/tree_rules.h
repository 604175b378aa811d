#pragma once
// How the skill tree of a made-up gong is filled: a grid of five realms by twelve columns, divided into regions.
#include "fight/enums/fight_skill_kind.h"
#include "practice/enums/esoterica_type.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/random_gongs/weighted.h"

namespace Tolvaran {

class NpcSkillTreeDef;

class RG_Count : public Object {
  GAME_CLASS(RG_Count)
 public:
  float Min_LvScale = 0;
  int Min_Add = 0;
  float Max_LvScale = 0;
  int Max_Add = 0;

  float GetMin(int GongLv) const { return Min_LvScale * float(GongLv) + float(Min_Add); }
  float GetMax(int GongLv) const { return Max_LvScale * float(GongLv) + float(Max_Add); }
};

class RG_EsotericaType : public Weighted {
  GAME_CLASS(RG_EsotericaType)
 public:
  XML("#text") g_emEsotericaType EsotericaType = {};
};
// What a region can be about.
class RG_RandomNodeType : public Weighted {
  GAME_CLASS(RG_RandomNodeType)
 public:
  XML("@EsotericaTypeDesc") Str EsotericaTypeDesc;
  XML("EsoType") XML_FLAT List<Ref<RG_EsotericaType>> EsoTypes;
  XML("FightSkillKind") XML_FLAT List<g_emFightSkillKind> FightSkillKinds;
};
// The arts of one row in gongs of one level.
class RG_RandomNodeInfo : public Object {
  GAME_CLASS(RG_RandomNodeInfo)
 public:
  XML("@Level") g_emGongStageLevel Level = {};
  XML("@GongLv") int GongLv = 0;
  XML("@MinCount") int MinCount = 0;
  XML("@MaxCount") int MaxCount = 0;
  XML("@ValueCoe") float ValueCoe = 0;
  XML("@DaoHang") float DaoHang = 0;
  XML("@ValueDesc") Str ValueDesc;
  XML("@MinValueCoeScale") float MinValueCoeScale = 0;
  XML("@MaxValueCoeScale") float MaxValueCoeScale = 0;
  XML("@MaxDaoHangSub") float MaxDaoHangSub = 0;
  XML("@MaxDaoHangAdd") float MaxDaoHangAdd = 0;
};
class RG_RandomNode : public Object {
  GAME_CLASS(RG_RandomNode)
 public:
  List<Ref<RG_RandomNodeInfo>> NodeInfo;
  XML("Type") XML_FLAT List<Ref<RG_RandomNodeType>> Types;

  RG_RandomNodeInfo* GetRNodeInfo(int GongLv, g_emGongStageLevel StageLevel) const;
};

// A region. Without RandomNode it is filled with arts that teach magic.
class RG_RandomTree : public Object {
  GAME_CLASS(RG_RandomTree)
 public:
  XML("@MinIndex") int MinIndex = 0;
  XML("@MaxIndex") int MaxIndex = 0;
  XML("@MinLevel") g_emGongStageLevel MinLevel = {};
  XML("@MaxLevel") g_emGongStageLevel MaxLevel = {};
  XML("@LinkUp") int LinkUp = 0;  // above 0: its arts are learnt from the lowest up
  Str EsotericaListFile;
  Ref<RG_Count> EsotericaCount;
  Ref<RG_Count> SkillCount;
  Ref<RG_RandomNode> RandomNode;
};

// Random skills for the cells that are left.
class RG_SkillTreeEmpty : public Object {
  GAME_CLASS(RG_SkillTreeEmpty)
 public:
  float Chance_LvScale = 0;
  g_emGongStageLevel MinLevel = {};
  g_emGongStageLevel MaxLevel = {};
  int MinIndex = 0;
  int MaxIndex = 0;
};

class RG_SkillTreeInfo : public Object {
  GAME_CLASS(RG_SkillTreeInfo)
 public:
  Str FightSkillEsoID;
  XML_ITEM("Node") List<Ref<NpcSkillTreeDef>> FixNodes;
  XML("Tree") XML_FLAT List<Ref<RG_RandomTree>> Trees;
  Ref<RG_SkillTreeEmpty> TreeEmpty = new RG_SkillTreeEmpty;
};

}  // namespace Tolvaran
