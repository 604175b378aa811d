#pragma once
// Kinds of NPCs: who has which body, looks, ages, names, parts that fight on their own, and what they leave behind.
#include "core/random/math_util.h"
#include "defs/def_base.h"
#include "defs/equip_data.h"
#include "defs/stand_ins.h"
#include "defs/thing_aspects.h"
#include "defs/thing_collider_data.h"

namespace Tolvaran {

enum class IllHandLabel;
enum class g_emNpcRaceType;
enum class g_emWisdomRaceKind;

class RacePropertyData : public Object {
  GAME_CLASS(RacePropertyData)
 public:
  XML("@Name") Str Name;
  XML("@Value") Str Value;
};
class RaceAniOverride : public RacePropertyData {
  GAME_CLASS(RaceAniOverride)
};
class FreeAniData : public Object {
  GAME_CLASS(FreeAniData)
 public:
  XML("@Name") Str Name;
  XML("@Length") float Length = 0;
};

// The five base values of people of a sex and age.
class RaceBaseFiveData : public Object {
  GAME_CLASS(RaceBaseFiveData)
 public:
  XML("@Sex") g_emNpcSex Sex = {};
  XML("@AgeMin") int AgeMin = UNSET;
  XML("@AgeMax") int AgeMax = UNSET;
  XML("#text") Str ValueText;  // between ","
};

// What kept animals give, and how they breed; times in seconds.
class RaceProduct : public Object {
  GAME_CLASS(RaceProduct)
 public:
  float ProductTime = UNSET;
  g_emNpcSex Sex = {};
  List<Ref<DropItemData>> ProductItems;
};
class RacePregnant : public Object {
  GAME_CLASS(RacePregnant)
 public:
  float PregnantTime = UNSET;
  float PregnantInterval = UNSET;
  float PregnantRate = UNSET;
  Str PregnantItem;
  int MinBirthCount = UNSET;
  int MaxBirthCount = UNSET;
};

// What elite beasts of some stages drop.
class RaceEliteDrop : public Object {
  GAME_CLASS(RaceEliteDrop)
 public:
  XML("@MinJinJie") int MinJinJie = 0;
  XML("@MaxJinJie") int MaxJinJie = 0;
  XML("Items") List<Ref<DropItemData>> DropItems;
};

// A part of a body that is an NPC of its own in a fight.
class Condtion : public Object {
  GAME_CLASS(Condtion)
 public:
  XML("@Name") Str Name;
  XML("@Min") float Min = 0;
  XML("@Max") float Max = 0;
};
class RacePart : public Object {
  GAME_CLASS(RacePart)
 public:
  XML("@Name") Str Name;
  Str Local;
  Str DisplayName;
  Str ThingName;
  float Ling = 0;
  Str Modifier;
  Str InverseFiveElementModifier;
  Str FightModifier;
  Str ImmortalScaleModifier;
  List<Ref<DropItemData>> DropItems;
  List<Ref<Condtion>> Condtions;
};

class RaceDef : public InheritDefBase, public IDefParser {
  GAME_CLASS(RaceDef)
 public:
  g_emWisdomRaceKind WisdomRaceKind = {};
  DEFAULT("NpcBase") Str Template;     // the thing that its NPCs are made from
  DEFAULT(0) int GentrateNpc = UNSET;  // 1: strangers may be of this race
  Str ToLs;
  Str SymbiosisLs;
  DEFAULT(0) int SymbiosisLsV = UNSET;
  Str LsTreeName;
  List<Str> LsExtraFabao;
  DEFAULT(0) int AnimalType = UNSET;  // 2: can become a spirit beast
  DEFAULT(0) int AnimatorAnimal = UNSET;
  Str Mod;
  Str FemaleMod;
  DEFAULT(0) int KeepModColor = UNSET;
  Str DisplayName;
  Str Desc;
  Str NormalAttack;
  Str MaleName;
  Str FemaleName;
  DEFAULT(0) int HerdAnimal = UNSET;
  Str Body;
  DEFAULT(1) int HasGenders = UNSET;
  DEFAULT(0) int HasEquip = UNSET;
  // Ages from which a new NPC has a story of that time
  int ChildhoodAge = UNSET;
  int AdultAge = UNSET;
  DEFAULT(0) int CheckAdultStory = UNSET;
  int EventAge = UNSET;
  DEFAULT(1) int AutoAniSpeed = UNSET;
  DEFAULT(1) float AutoSpeedScale = UNSET;
  DEFAULT(14) float GenerateMinAge = UNSET;
  DEFAULT(50) float GenerateMaxAge = UNSET;
  float YearSkillPoint = UNSET;
  Str NameGeneratorPrefix;
  Str NameGeneratorMaleSuffix;
  Str NameGeneratorFemaleSuffix;
  Str TalkBefore;
  Str TalkAfter;
  g_emNpcRaceType RaceType = {};
  Str FightDriver;
  DEFAULT(0) int HasLing = UNSET;
  Str PartBrokenEffect;
  Ref<ThingColliderData> Collider;
  DEFAULT(0) int ForbidFly = UNSET;
  DEFAULT(0) int LingKill = UNSET;
  DEFAULT(0) int NoLingering = UNSET;
  Str Rolepaint;
  float RolepaintScale = UNSET;
  DEFAULT(0) int MonsterRun = UNSET;
  Str ExtraFoodTag;
  DEFAULT(0) int LingShouMove = UNSET;
  List<Str> BreedingLikeTame;
  XML("Products") List<Ref<RaceProduct>> raceProducts;
  XML("RacePregnant") Ref<Tolvaran::RacePregnant> racePregnant;
  XML_ITEM("Drop") List<Ref<RaceEliteDrop>> EliteDrops;
  DEFAULT(0) int Revive = UNSET;
  DEFAULT(0) float WarningRange = UNSET;
  DEFAULT(1) float StrikeBack = UNSET;
  DEFAULT(0) int WinterHide = UNSET;
  Str YGRace;  // as a human
  Str JYRace;  // the elite beast
  Str RebornRace;
  Str FromRace;  // the animal that this race was
  DEFAULT(0) float FreeLength = UNSET;
  List<Str> FreeAni;
  List<Ref<FreeAniData>> FreeAnis;
  List<Ref<RaceAniOverride>> ReplaceAni;
  Str Flag;
  Str HitBip;
  Str CastBip;
  Str LcHand;
  List<Ref<RaceBaseFiveData>> BaseFive;
  List<Ref<DropItemData>> SlaughterItems;
  List<Ref<RacePropertyData>> BaseP;  // only while loading, as the next
  List<Ref<RacePropertyData>> ReplaceP;
  XML("") Dict<Str, Str> BaseProperties;         // kind of base value: the property that holds it
  XML("") Dict<Str, Str> ReplaceProperties;      // property: the one used in its place
  XML("") Dict<int, int> ReplaceHashProperties;  // the same by hash
  XML("") Dict<Str, Str> ReplaceAnis;
  List<Ref<RacePart>> FightParts;
  DEFAULT(1) int LeaveBody = UNSET;
  Str Modifier;
  Str InverseFiveElementModifier;
  Str FightModifier;
  Str ImmortalScaleModifier;
  DEFAULT(0) int NoFight = UNSET;
  Str TexPath;
  List<Str> Preloading;
  List<Str> RaceSuperPart;
  List<Str> BornSkill;
  List<Str> BornMagic;
  List<Str> AnimalModifier;
  List<Str> AnimalModifierRemove;
  IllHandLabel IllustratedHandLabel = {};
  Str HorseItem;
  Ref<Tolvaran::HorseData> HorseData;
  DEFAULT(0) int NoLOD = UNSET;
  DEFAULT(0) int Special = UNSET;

  HIDDEN void Parse() override;
  HIDDEN void indexValues();                                     // once it is read
  HIDDEN bool isLost() const { return Name == StandIn::Usual; }  // it stands for one that no longer exists
  RacePart* GetPart(const Str& name) const;
  Str GetMod(g_emNpcSex sex) const;
  List<int> GetBaseProperties(g_emNpcSex sex, int age) const;  // null: by chance
  Str GetSpecTalk(const Str& talk) const;

  // What an animal does when it rests; never the same twice running.
  HIDDEN static Str drawFreeMovement(RaceDef* race, Out<float> length, Out<Str> last);
};

class RaceDefs : public Object {
  GAME_CLASS(RaceDefs)
 public:
  XML("List") XML_ITEM("RaceDef") List<Ref<RaceDef>> Defs;
};

// How the picture of a thinking race differs from a human's.
class RaceSpecialModDef : public InheritDefBase {
  GAME_CLASS(RaceSpecialModDef)
 public:
  Str Original;
  Str ModelName;
  DEFAULT(0) int ReplaceBody = UNSET;
  DEFAULT(0) int ReplaceHand = UNSET;
  DEFAULT(0) int ReplaceArms = UNSET;
  DEFAULT(0) int ReplaceHead = UNSET;
  DEFAULT(1) int NoHair = UNSET;
  DEFAULT(0) int Back = UNSET;
  DEFAULT(0) int Tail = UNSET;
  List<Str> SkinColor;
  Str MainTex;
  Str MainMaskTex;
  DEFAULT("{0}_head01") Str HeadName;
  DEFAULT("{0}_Lhands01") Str LhandName;
  DEFAULT("{0}_Rhands01") Str RhandName;
  List<Str> BodyTexs;
  List<Str> BodyMaskTexs;
  Str FeatureMod;
  DEFAULT("Bip001 Head") Str FeatureBip;
};
class RaceSpecialModDefs : public Object {
  GAME_CLASS(RaceSpecialModDefs)
 public:
  XML("List") XML_ITEM("Def") List<Ref<RaceSpecialModDef>> Defs;
};

}  // namespace Tolvaran
