#pragma once
// Stories that befall people, and rumours of the outer world with a place and an end.
#include "defs/def_base.h"

namespace Tolvaran {

class Thing;
class CatchAnimalInfo;

class DropItemData;
class NpcDamagePackUnit;
enum class g_emEffectAffixType;
enum class g_emExploreKind;

class MapStorySelection : public Object {
  GAME_CLASS(MapStorySelection)
 public:
  Str RuleType;
  Str Display;
  Str Tip;
  Str Say;
  Str Condition;  // scripts, like the next three
  Str DisplayCondition;
  Str OKResult;
  Str NOResult;
  int Reroll = 0;
};

class MapStoryDef : public InheritDefBase, public IDefParser {
  GAME_CLASS(MapStoryDef)
 public:
  Str RuleKind;
  g_emExploreKind Kind = {};
  Str DisplayName;
  Str Desc;
  Str GlobleOKResult;
  Str GlobleNOResult;
  DEFAULT(0) int TalkMode = UNSET;
  List<Ref<MapStorySelection>> Selections;
  List<Ref<NpcDamagePackUnit>> DamageCache;
  List<Ref<DropItemData>> ItemCache;
  List<Ref<DropItemData>> ItemCache2;
  List<Ref<DropItemData>> ItemCache3;
  List<Ref<DropItemData>> ItemCache4;
  List<Ref<DropItemData>> ItemCache5;
  List<Ref<DropItemData>> ItemCache6;
  List<Ref<DropItemData>> ItemCache7;
  List<Ref<DropItemData>> ItemCache8;
  List<Ref<DropItemData>> ItemCache9;
  List<Ref<DropItemData>> ItemCache10;
  List<Ref<DropItemData>> ItemCache11;
  List<Ref<DropItemData>> ItemCache12;
  List<Ref<DropItemData>> ItemCache13;
  List<Ref<DropItemData>> ItemCache14;
  List<Ref<DropItemData>> ItemCache15;
  List<Ref<DropItemData>> ItemCache16;
  List<Ref<DropItemData>> ItemCache17;
  List<Ref<DropItemData>> ItemCache18;
  List<Ref<DropItemData>> ItemCache19;
  List<Ref<DropItemData>> ItemCache20;
  List<Ref<DropItemData>> ItemCache21;
  List<Ref<DropItemData>> ItemCache22;
  List<Ref<DropItemData>> ItemCache23;
  List<Ref<DropItemData>> ItemCache24;
  List<Ref<DropItemData>> ItemCache25;
  Str TexPath;

  HIDDEN void Parse() override;
};

class MapStoryDefs : public Object {
  GAME_CLASS(MapStoryDefs)
 public:
  static constexpr const char* XmlRoot = "Stories";
  XML("List") XML_ITEM("Story") List<Ref<MapStoryDef>> Defs;
};

class SecretDef : public DefBase {
  GAME_CLASS(SecretDef)
 public:
  int ID = 0;
  Str Name;
  Str Story;
  Str Place;  // several with bars between them: one of these
  bool Auto = false;
  float Begin = 0;
  float Duration = 0;  // days; 0: without an end
  float Interval = 0;
  Str Desc;
  Str EndDesc;
  bool NeedEnter = false;
  bool Once = false;
  int Hide = 0;
  Str Flag;
  Str MsgShowType;
  NO_COLUMN List<g_emEffectAffixType> AffixConditions;

  // It comes by itself, and nothing says how often.
  HIDDEN bool isUnpaced() const { return Auto && !Once && Interval <= 0; }
};

class SecretData : public Object {
  GAME_CLASS(SecretData, RECORD)
 public:
  static Ref<SecretData> GetDefaultAdd() { return new SecretData; }
  Ref<SecretData> Copy() const;
  HIDDEN static Ref<SecretData> about(Thing* thing, Thing* seeker);
  Str told() const;                        // as people hear of it
  HIDDEN Str tell(const Str& text) const;  // another text about it, such as that of its end

  Str Place;
  int ID = 0;
  float End = 0;
  int Bind = 0;    // the thing it is about
  int DoBind = 0;  // who looks into it
  int Param1 = 0;
  int Param2 = 0;
  Str sParam1;
  Str sParam2;
  List<int> StayNpcs;
  Str Desc;
  Str Flag;
  Str ExTxt;
  List<Ref<CatchAnimalInfo>> animalInfos;  // that wait there to be caught
};

}  // namespace Tolvaran
