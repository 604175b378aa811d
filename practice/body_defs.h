#pragma once
// What tempering works into bodies, and the weapons that bodies become by it.
#include "defs/def_base.h"
#include "defs/npc_damage_pack_unit.h"

namespace Tolvaran {

class BodyQuenchingData;
enum class g_emBodyPractice_ChangeType;
enum class g_emBodyPractice_Property;
enum class g_emSuperPartEquptKind;

class BPSuperPartP : public Object {
  GAME_CLASS(BPSuperPartP)
 public:
  XML("@Name") g_emBodyPractice_Property Name = {};
  XML("@AddV") float AddV = 0;
  XML("@AddP") float AddP = 0;
  XML("@BAddV") float BAddV = 0;
  XML("@BAddP") float BAddP = 0;
};

// A quality of a part of the body.
class BodyQuenchingLabelDef : public InheritDefBase {
  GAME_CLASS(BodyQuenchingLabelDef)
 public:
  Str DisplayName;
  Str Group;  // those of one group exclude each other
  Str Desc;
  int Rate = 0;
  DEFAULT(1) int MaxLevel = UNSET;
  // More qualities for parts of a kind, by level
  DEFAULT(0) float LabelNumAddBone = UNSET;
  DEFAULT(0) float LabelNumAddFlesh = UNSET;
  DEFAULT(0) float LabelNumAddOrgan = UNSET;
  List<Ref<BPSuperPartP>> SuperPartProperties;
  Str Modifier;
};
class BodyQuenchingLabelDefs : public Object {
  GAME_CLASS(BodyQuenchingLabelDefs)
 public:
  XML("List") XML_ITEM("Def") List<Ref<BodyQuenchingLabelDef>> Defs;
};

class LabelCacheWeightAddtionData : public Object {
  GAME_CLASS(LabelCacheWeightAddtionData)
 public:
  XML("@Name") Str Name;
  XML("@Value") float Value = 0;
};
// A way of tempering.
class BPQuenchingMethodDef : public InheritDefBase {
  GAME_CLASS(BPQuenchingMethodDef)
 public:
  Str DisplayName;
  Str Desc;
  DEFAULT(0) float CycleScaleAddtion = UNSET;
  DEFAULT(1) int RollCount = UNSET;
  DEFAULT(0) int LabelMoreCount = UNSET;
  DEFAULT(0) float CostScaleAddtion = UNSET;
  Str ItemNeed;
  DEFAULT(0) int CantLoop = UNSET;
  List<Ref<LabelCacheWeightAddtionData>> LabelCacheWeightAddtion;
  Str SpecialFlag;  // REBUILD, RESET, YISHAN, or NEEDCACHE_ and the name of a cache
};
class BPQuenchingMethods : public Object {
  GAME_CLASS(BPQuenchingMethods)
 public:
  XML("List") XML_ITEM("Def") List<Ref<BPQuenchingMethodDef>> Defs;
};

class BPLabelEntry : public Object {
  GAME_CLASS(BPLabelEntry)
 public:
  XML("@Label") Str Label;
  XML("@Lv") int Lv = 0;
  XML("@LinkItem") Str ItemStr;  // the materials and parts that it is limited to
  XML("@BodyPart") Str BodyStr;
  XML("@Weight") float Weight = 1;

  bool IsFit(const Str& parttype, const Str& item, const Str& partname) const;
};
class BPDrawnLabel : public Object {
  GAME_CLASS(BPDrawnLabel, RECORD)
 public:
  Str Label;
  int Lv = 0;
};
// Qualities to draw from.
class BPLabelCacheDef : public InheritDefBase {
  GAME_CLASS(BPLabelCacheDef)
 public:
  List<Ref<BPLabelEntry>> Labels;
  DEFAULT(99) int BaseRate = UNSET;
  Str WeightProperty;
};
class BPLabelCacheDefs : public Object {
  GAME_CLASS(BPLabelCacheDefs)
 public:
  XML("List") XML_ITEM("Def") List<Ref<BPLabelCacheDef>> Defs;
};

class BPPartLabelData : public Object {
  GAME_CLASS(BPPartLabelData)
 public:
  XML("@Name") Str Name;
  XML("@Levels") Str Levels;  // needed for each level of the whole, with commas

  HIDDEN const std::vector<int>& levels() const;
  List<int> GetLevelValue() const;  // the same for scripts; null if there are none
  // The level of the whole that a part's first qualities allow, at most this one
  int CheckLevel(OrNull<BodyQuenchingData> qdata, int max, int labelmax) const;
  int get_MaxNeedLevel() const;

 private:
  mutable std::vector<int> levels_;
};
class BPPartData : public Object {
  GAME_CLASS(BPPartData)
 public:
  XML("@Name") Str Name;
  XML("@Core") bool Core = false;
  XML("@Change") g_emBodyPractice_ChangeType Change = {};
  List<Ref<BPPartLabelData>> Labels;
};
class BPLevelData : public Object {
  GAME_CLASS(BPLevelData)
 public:
  Str Title;
  Str Desc;
  SAVED Str Modifier;
  SAVED List<Str> UnLockMagic;
  SAVED List<Str> QuenchingMethods;
  SAVED List<Str> UnLockAttitude;
  List<Ref<BPSuperPartP>> SuperPartProperties;
};
// A weapon made of parts of the body.
class BPSuperPartDef : public InheritDefBase {
  GAME_CLASS(BPSuperPartDef)
 public:
  Str Prefix;
  Str Suffix;
  Str Desc;
  List<Ref<BPPartData>> Parts;
  List<Ref<BPLevelData>> Levels;
  List<Ref<NpcDamagePackUnit>> DamagePack;
  Str DefaultBody;
  g_emSuperPartEquptKind EquptAdvise = {};
  DEFAULT("TXtieshankao") Str AtkAni;
  DEFAULT("TXshenqufangyu") Str DefAni;
  DEFAULT("Effect/dwy/Prefab/tixiu/fx_putong01") Str AtkEffect;
  DEFAULT("Effect/dwy/Prefab/tixiu/fx_FYputong") Str DefEffect;
  Str EffectColor;

  Str displayName() const;
};
class BPSuperPartDefs : public Object {
  GAME_CLASS(BPSuperPartDefs)
 public:
  XML("List") XML_ITEM("Def") List<Ref<BPSuperPartDef>> Defs;
};

// A stance in a fight.
class BPAttitudeDef : public InheritDefBase {
  GAME_CLASS(BPAttitudeDef)
 public:
  Str DisplayName;
  Str Desc;
  DEFAULT(0) int NoAtk = UNSET;
  DEFAULT(1) int AtkFabaoCount = UNSET;  // treasures that it bears before it turns on them
  Str Modifier;
};
class BPAttitudes : public Object {
  GAME_CLASS(BPAttitudes)
 public:
  XML("List") XML_ITEM("Def") List<Ref<BPAttitudeDef>> Defs;
};

}  // namespace Tolvaran
