/*
 * Defines the data that decides which thoughts combine, which traits and properties they give, and
 * how heaven tries the result. A race points to its rule by RaceRule, and the rule holds the
 * colours and the thunder tables. Fragments are matched to combinations by their Type and to each
 * other by their merge tag. Some fields are kept as text and again in a parsed form; the methods
 * use the parsed one, so Parse has to run before them.
 */
#pragma once
// How animals that think become human: fragments of thoughts, and what can be made of them.
#include "defs/def_base.h"
#include "defs/defs_base.h"

namespace Tolvaran {

class HumanoidEvoRuleDef;
class ModifierSkillData;
class LsPropertyExtraInfo;

class HEFragmentDef : public InheritDefBase, public IDefParser {
  GAME_CLASS(HEFragmentDef)
 public:
  int NotRandom = UNSET;
  Str Type;  // Scene, Target, Emotion
  Str Tag;
  Str DisplayName;
  // Fragments with the same MTag can stand together in an aggregate, whatever their names.
  Str MTag;
  List<Str> SingleFormat;
  int Level = UNSET;
  // If this is set, FeatureValue has to be set too, or findFault reports it.
  Str FeatureTag;
  int FeatureValue = UNSET;
  // What this fragment gives to an animal that it helped to become human
  List<Ref<LsPropertyExtraInfo>> Properties;
  List<Ref<ModifierSkillData>> Skills;
  // Up to five numbers separated by commas; an empty place means no change.
  Str BaseFive;
  int OtherWorld = UNSET;
  int DownMod = UNSET;
  // Made from BaseFive by Parse: the key is the place in that text from 0 to 4, and only values
  // other than 0 are stored.
  XML("") Dict<int, float> BaseFiveP;

  HIDDEN void Parse() override;
  HIDDEN Str findFault() const;  // null: none
  // Without an MTag the name takes its place, so such a fragment goes only with itself or with one
  // whose MTag is that name.
  Str get_MergeTag() const { return MTag.empty() ? Name : MTag; }
  Color GetLevelColor() const;
  Str GetLevelColorSup() const;
  Str GetFormatDisplayName_NoColor() const;
  Str GetFormatDisplayName(OrNull<HumanoidEvoRuleDef> rule, bool nolevel = false) const;
  Str GetFormatDisplayName(const Str& race) const;
};
using HEFragmentDefs = DefsBase<HEFragmentDef>;

class HERacePerferEnviroment : public Object {
  GAME_CLASS(HERacePerferEnviroment)
 public:
  Str PlantDesc;
  Str LightDesc;
  Str LiveDesc;
  Str Desc;
  List<Str> Light;  // "Dark,InRoom": one of the entries has to hold whole
  List<Str> Plant;
  DEFAULT(0) int MinLiveCount = UNSET;
  DEFAULT(0) int MaxLiveCount = UNSET;
  List<Str> LiveType;
  List<Str> LiveSize;
  List<Str> LiveRace;
  // One number for each entry of Light, at the same index; 0 where the entry could not be read.
  XML("") List<int> lightOrC;

  HIDDEN void parse();
};

class HERaceTagW : public Object {
  GAME_CLASS(HERaceTagW)
 public:
  int Weight = 0;
  Str Tag;
};
class HERaceFragR : public Object {
  GAME_CLASS(HERaceFragR)
 public:
  Str Type;
  // Tags in this list get -1, even if ModifyTagWeight has an entry for them.
  List<Str> BanTag;
  List<Ref<HERaceTagW>> ModifyTagWeight;

  int GetWeight(const Str& tag) const;  // -1: never, 0: as others
};
class HERaceFrag : public Object {
  GAME_CLASS(HERaceFrag)
 public:
  // The weight for tags that FragR neither bans nor gives a weight other than 0.
  DEFAULT(1) int Weight = UNSET;
  List<Ref<HERaceFragR>> FragR;

  int GetWeight(const Str& type, const Str& tag) const;
};

class HERaceInfoDef : public InheritDefBase, public IDefParser {
  GAME_CLASS(HERaceInfoDef)
 public:
  Str Type;
  Str Size;
  Str RaceRule;
  // This and the next three numbers, as well as QiZhiVFullNeed, have no default to fall back on:
  // findFault reports a race that leaves one unset.
  int MaxThink = UNSET;
  int MaxThinkCache = UNSET;
  int ThinkLast = UNSET;
  int AggLast = UNSET;
  Str NaiveTalk;
  // Compared with QiZhiPassTime, and later credited to the half-demon's need for practice.
  float QiZhiVFullNeed = UNSET;  // seconds of thinking until it can be human
  Ref<HERacePerferEnviroment> PeferEnvironment;
  Ref<HERaceFrag> Frag;

  HIDDEN void Parse() override {
    if (PeferEnvironment) PeferEnvironment->parse();
  }
  HIDDEN Str findFault() const;
};
using HERaceInfoDefs = DefsBase<HERaceInfoDef>;

class HEEvoFeatureActiveConditon : public Object {
  GAME_CLASS(HEEvoFeatureActiveConditon)
 public:
  Str Tag;
  // The sum over all insights must be at least Min and less than Max. Only a negative value leaves
  // a side open; a Max of 0 is a real bound, which no sum of 0 or more can meet.
  int Min = 0;
  int Max = 0;
};
class HumanoidEvoFeatureDef : public InheritDefBase {
  GAME_CLASS(HumanoidEvoFeatureDef)
 public:
  Str Feature;
  // All of these have to hold at once for the trait to be granted.
  List<Ref<HEEvoFeatureActiveConditon>> ActivationTag;
};
using HumanoidEvoFeatureDefs = DefsBase<HumanoidEvoFeatureDef>;

class HEThinkRandomR : public Object {
  GAME_CLASS(HEThinkRandomR)
 public:
  int W = 0;
  List<Str> Format;
  List<Str> R;

  int get_Weight() const { return W; }
};
class HEThinkRandomRs : public Object {
  GAME_CLASS(HEThinkRandomRs)
 public:
  List<Ref<HEThinkRandomR>> Random;
};
class HEMergeInfo : public Object {
  GAME_CLASS(HEMergeInfo)
 public:
  Str Name;
};
class HEAggregate : public Object {
  GAME_CLASS(HEAggregate)
 public:
  List<Ref<HEMergeInfo>> Type;
};
class HEFinalNode : public Object {
  GAME_CLASS(HEFinalNode)
 public:
  // The number of insights needed, though never less than one, and also the number that the first
  // entry of both thunder tables belongs to.
  int Min = 0;
  // Picks the thunder entry for a stolen body, whose own insights are not counted.
  int Max = 0;
  Str ThunderValue;  // by the number of nodes from Min on, as the next
  Str ThunderCountdown;
  List<Ref<HEMergeInfo>> Type;
  // Null after Parse if the text could not be read, which findFault reports; an empty list is
  // allowed and yields 0.
  XML("") List<float> thunderdays;
  XML("") List<float> thundervs;

  float GetThunderValue(int n) const { return at(thundervs, n); }
  float GetThunderDay(int n) const { return at(thunderdays, n); }

 private:
  float at(const List<float>& values, int n) const;
};
class HEFragColor : public Object {
  GAME_CLASS(HEFragColor)
 public:
  Str Type;
  // 0 makes the entry the default for its Type, for levels without an entry of their own.
  int Level = 0;
  Str Color;
};
class HumanoidEvoRuleDef : public InheritDefBase, public IDefParser {
  GAME_CLASS(HumanoidEvoRuleDef)
 public:
  Ref<HEThinkRandomRs> Fragment;
  Ref<HEAggregate> Aggregate;
  Ref<HEFinalNode> FinalNode;
  List<Ref<HEFragColor>> Color;

  HIDDEN void Parse() override;
  HIDDEN Str findFault() const;
  Str GetColorByFragTypeAndLevel(const Str& type, int level) const;
};
using HumanoidEvoRuleDefs = DefsBase<HumanoidEvoRuleDef>;

class HEMergeType : public Object {
  GAME_CLASS(HEMergeType)
 public:
  Str T;
  float Scale = 0;
};
class HECombineDef : public InheritDefBase {
  GAME_CLASS(HECombineDef)
 public:
  Str T;
  Str DisplayName;
  // The order counts: the entry at place i names the kind that thought i has to supply, and there
  // must be as many entries as thoughts.
  List<Ref<HEMergeType>> Type;
};
using HECombineDefs = DefsBase<HECombineDef>;

}  // namespace Tolvaran
