#pragma once
// What can happen to the world, how often, and its weathers: Settings/World and Settings/Weather.
#include "defs/def_base.h"

namespace Tolvaran {

enum class IllHandLabel;
enum class g_emElementKind;
enum class g_emMapProperty;
enum class g_emSeason;
enum class g_emWeatherKind;
enum class g_emWorldFlag;

class EventData : public DefBase {
  GAME_CLASS(EventData)
 public:
  int ID = 0;
  Str Kind;
  Str Name;
  int UnLockLevel = 0;
  NO_COLUMN g_emWorldFlag WorldFlag = {};  // has to be set, if one is named
  Str Desc;
  float Weight = 0;
  int NpcStay = 0;  // who goes to the place: 1 the first sect, 2 the second, 3 the winner
  COLUMN("PopTip") bool Poptip = false;
  Str ClassName;
  float fParam1 = 0;
  Str sParam1;
  float fParam2 = 0;
  Str sParam2;
  float fParam3 = 0;
  Str sParam3;
  float fParam4 = 0;
  Str sParam4;
  bool FromFightMap = false;
  Str MsgShowType;
  Str RuntimeFlag;
  HIDDEN NO_COLUMN Str File;  // where it stands
  HIDDEN NO_COLUMN int Row = 0;
};

// One kind of event that a driver draws.
class EventDriverTypeData : public Object {
  GAME_CLASS(EventDriverTypeData)
 public:
  XML("@Name") Str Name;
  XML("@Weight") float Weight = 0;
  int UnLockLevel = 0;
  Str DisplayName;
  Str Desc;
  float ProtectTime = 0;  // days before the first
  float IntervalMin = 0;  // days between two
  float IntervalMax = std::numeric_limits<float>::max();
};

// How often things happen in a game, and how hard it is.
class EventDriverDef : public InheritDefBase {
  GAME_CLASS(EventDriverDef)
 public:
  Str DisplayName;
  DEFAULT(2) float AverageTimePerEvent = UNSET;  // days
  DEFAULT(0) float BlankWeight = UNSET;          // of nothing happening
  DEFAULT(0) float ThunderAddion = UNSET;
  DEFAULT(0) float DoubleRate = UNSET;
  DEFAULT(0) float TripleRate = UNSET;
  DEFAULT(0) float GoldAddtion = UNSET;
  DEFAULT(0) float TreeExpAddtion = UNSET;
  DEFAULT(0) float GrowAddp = UNSET;
  DEFAULT(0) float DropAddp = UNSET;
  DEFAULT(0) float BaseMood = UNSET;
  DEFAULT(0) float WorkAddp = UNSET;
  DEFAULT(0) float PracticeAddp = UNSET;
  DEFAULT(0) float MapExploringAddp = UNSET;
  Str MindStateMoods;
  DEFAULT(1) float FightDifficultCoefficient = UNSET;
  XML_ITEM("Type") List<Ref<EventDriverTypeData>> Types;
};

class EventDriverDefs : public Object {
  GAME_CLASS(EventDriverDefs)
 public:
  static constexpr const char* XmlRoot = "EventDrivers";
  XML("List") XML_ITEM("Driver") List<Ref<EventDriverDef>> Drivers;
};

class WeatherEffect : public Object {
  GAME_CLASS(WeatherEffect)
 public:
  XML("@Name") g_emMapProperty Name = {};
  XML("@Value") float Value = 0;
  XML("@SpeedPerDay") float SpeedPerDay = 0;
};

class WeatherDef : public InheritDefBase {
  GAME_CLASS(WeatherDef)
 public:
  Str DisplayName;
  Str Icon;
  Str Kind;  // one weather of each kind at a time; none: a kind of its own
  Str ClassName;
  Str Modifier;
  DEFAULT(1) float DurationMin = UNSET;  // days
  DEFAULT(1) float DurationMax = UNSET;
  DEFAULT(-1000) float TempMin = UNSET;
  DEFAULT(1000) float TempMax = UNSET;
  XML("SunColor") DEFAULT("00000000") Str SunColorTxt;
  DEFAULT(0) float Thunder = UNSET;
  g_emWeatherKind ShowKind = {};
  DEFAULT(0) float ShowWeight = UNSET;
  List<g_emSeason> Season;  // none: any
  List<Ref<WeatherEffect>> MapEffect;
  Str Mod;
  DEFAULT(-1) float LockHour = UNSET;
  Str StoryDesc;
  DEFAULT(0) int Event = UNSET;
  DEFAULT(0) int CantOver = UNSET;
  DEFAULT(0) int CantDispel = UNSET;
  DEFAULT(0) int DispelLevel = UNSET;
  Str TunaItem;
  DEFAULT(0) int TunaItemCount = UNSET;
  g_emElementKind TunaElement = {};
  List<Str> IgnoreDispel;
  Str TexPath;
  IllHandLabel IllustratedHandLabel = {};

  Str get_Group() const { return Kind.empty() ? Name : Kind; }
  Color get_SunColor() const;
};

class WeatherDefs : public Object {
  GAME_CLASS(WeatherDefs)
 public:
  static constexpr const char* XmlRoot = "Weathers";
  XML("List") XML_ITEM("Weather") List<Ref<WeatherDef>> Defs;
};

}  // namespace Tolvaran
