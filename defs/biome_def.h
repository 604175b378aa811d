/*
 * Holds plain data read from XML, with hardly any logic. BiomeDef is the root of one tree, in
 * which the weather, seasons, needs, plants and animals hang as parts; BiomeReplaceDef is the root
 * of another, with rules that replace terrain and plants. Parts held by Ref are null where nothing
 * gives them, so code that reads them has to check.
 */
#pragma once
// A kind of country: what its ground looks like, its seasons and weather, what grows and lives there.
#include "defs/defs_loader.h"
#include "defs/params.h"
#include "defs/thing_aspects.h"

namespace Tolvaran {

// A class used only through Ref needs no more than its name here. The enums can be members by
// value without their headers, because a scoped enum has a known size, that of int, even before
// its values are listed.
class NpcDamagePackUnit;
enum class g_emBiomePlaceType;
enum class g_emTerrainType;
enum class g_emWeatherKind;

class BiomeRenderLayer : public Object {
  GAME_CLASS(BiomeRenderLayer)
 public:
  Str Texture0;
  Str Texture1;
  Str Texture2;
  Str Texture3;
  Str Color0;
  Str Color1;
  Str Color2;
  Str Color3;
  // Takes the elements that no other member claims, so a layer can carry settings that this class
  // doesn't know. GetParam finds them by name.
  XML_REST List<Ref<XmlElement>> Params;

  Value GetParam(const Str& name, const Value& otherwise) const { return paramOf(Params, name, otherwise); }
};

class BiomePlantData : public Object {
  GAME_CLASS(BiomePlantData)
 public:
  g_emBiomePlaceType Type = {};
  Str PlantName;
  float Param = 0;
  int LoveLing = 1;
};

class BiomeSpecialData : public Object {
  GAME_CLASS(BiomeSpecialData)
 public:
  g_emBiomePlaceType Type = {};
  Str Source;
  Str Name;
  int Param = UNSET;
};

// The numbers start at 1 and not at UNSET: an entry that gives just a name has 1 for each of them.
class BiomeAnimalData : public Object {
  GAME_CLASS(BiomeAnimalData)
 public:
  Str AnimalName;
  int ClusterRadius = 1;
  int ClusterCount = 1;
  int Count = 1;
  List<Str> Terrains;
  int LoveLing = 1;
};

// The numbers start as UNSET so that a biome can change one of them and leave the others to its
// parent. If the biome and its parents give nothing but a TempTopMax of 40, the span goes from -20
// to 40.
class BiomeWeatherData : public Object {
  GAME_CLASS(BiomeWeatherData)
 public:
  DEFAULT(1) float ProtectYear = UNSET;  // years with milder temperatures
  DEFAULT(0) float ProtectTempMinAdd = UNSET;
  DEFAULT(0) float ProtectTempMaxAdd = UNSET;
  DEFAULT(-20) float TempTopMin = UNSET;
  DEFAULT(35) float TempTopMax = UNSET;
  DEFAULT(10) float SunMin = UNSET;
  DEFAULT(100) float SunMax = UNSET;
  DEFAULT(10) float TempOffset = UNSET;
};

class BiomeNeedData : public Object {
  GAME_CLASS(BiomeNeedData)
 public:
  List<float> SubSpeed;  // by level, from 1 on
  Str Damage;
};

// Each need is a member of its own, so a biome can give one and take the others from its parent.
class BiomeNeedDatas : public Object {
  GAME_CLASS(BiomeNeedDatas)
 public:
  Ref<BiomeNeedData> Food;
  Ref<BiomeNeedData> Water;
  Ref<BiomeNeedData> Rest;
  Ref<BiomeNeedData> Fun;
};

class BiomeSeasonWeatherData : public Object {
  GAME_CLASS(BiomeSeasonWeatherData)
 public:
  XML("@Kind") g_emWeatherKind Kind = {};
  XML("@Rate") float Rate = 0;
  XML("@Weight") float Weight = 0.5f;
  XML("@Duration") float Duration = 1;
  XML("@Thunder") float Thunder = 0;
};

class BiomeSeasonData : public Object {
  GAME_CLASS(BiomeSeasonData)
 public:
  // Has no DEFAULT, so it stays UNSET if neither the biome nor a parent gives it.
  XML("@Length") int Length = UNSET;  // days
  Str DaySound;
  Str NightSound;
  List<Ref<BiomeSeasonWeatherData>> Weathers;
};

class BiomeSeasonsDatas : public Object {
  GAME_CLASS(BiomeSeasonsDatas)
 public:
  Ref<BiomeSeasonData> Spring;
  Ref<BiomeSeasonData> Summer;
  Ref<BiomeSeasonData> Autumn;
  Ref<BiomeSeasonData> Winter;
};

// Damages that the surroundings do
class BiomeEnvironmentDisease : public Object {
  GAME_CLASS(BiomeEnvironmentDisease)
 public:
  List<Ref<NpcDamagePackUnit>> Base;
  List<Ref<NpcDamagePackUnit>> HighTemp;
  List<Ref<NpcDamagePackUnit>> LowTemp;
};

class JYLocateRate : public Object {
  GAME_CLASS(JYLocateRate)
 public:
  XML("@Race") Str Race;
  XML("@Rate") float Rate = 0;
};

class BiomeJYLocate : public Object {
  GAME_CLASS(BiomeJYLocate)
 public:
  XML("@Terrain") g_emTerrainType TerrainType = {};
  // The JY elements stand directly in this one, without an element for the list around them.
  XML_FLAT XML_ITEM("JY") List<Ref<JYLocateRate>> JY;
};

class BiomeDef : public InheritDefBase {
  GAME_CLASS(BiomeDef)
 public:
  List<Ref<ItemGroup>> BeginItem;
  List<Ref<ItemGroup>> BeginItem2;
  // A member without an XML name is read by its own name. The spelling here is thus that of the
  // settings files, and changing it in one place alone would lose the value.
  Ref<BiomeRenderLayer> BurshLayer1;
  Ref<BiomeRenderLayer> BurshLayer2;
  Str Layer1Mat;
  Str Layer2Mat;
  Ref<BiomeWeatherData> Weather;
  DEFAULT(0.5f) float PlantReproduce = UNSET;
  Ref<BiomeNeedDatas> Needs;
  Ref<BiomeEnvironmentDisease> EnvironmentDisease;
  XML_ITEM("Plant") List<Ref<BiomePlantData>> Plants;
  Ref<BiomeSeasonsDatas> Seasons;
  XML_ITEM("Special") List<Ref<BiomeSpecialData>> Specials;
  Str PlantGroup;
  XML_ITEM("Animal") List<Ref<BiomeAnimalData>> Animals;
  List<Str> BGM;
  List<Str> PlantAble;
  List<Str> DisciplePlantAble;
  // Flat like the list within it: the JYLocate elements are children of the biome itself, and
  // there may be several.
  XML_FLAT XML_ITEM("JYLocate") List<Ref<BiomeJYLocate>> JYLocate;
  Str NoonColor;
  Str NightColor;
  DEFAULT(1) float NoonAmbient = UNSET;
  DEFAULT(1) float NightAmbient = UNSET;
  DEFAULT(1) float LightMax = UNSET;
  Str WhiteSkyLight;
};

// Has a class of its own because its items are called Biome; DefsBase, which serves
// BiomeReplaceDef below, expects Def.
class BiomeDefs : public Object {
  GAME_CLASS(BiomeDefs)
 public:
  XML("List") XML_ITEM("Biome") List<Ref<BiomeDef>> Defs;
};

// How the ground and the plants of a finished map turn into others.
class BiomeTerrainR : public Object {
  GAME_CLASS(BiomeTerrainR)
 public:
  Str From;
  Str To;
  int Neq = 0;  // 1: everything but From
  float Rate = 0;
};

class BiomePlantRToItem : public Object {
  GAME_CLASS(BiomePlantRToItem)
 public:
  XML("@W") int W = 0;
  XML("@V") Str V;

  // Gives W under a name that tells what the number is; the attribute in the file stays short.
  int get_Weight() const { return W; }
};

class BiomePlantR : public Object {
  GAME_CLASS(BiomePlantR)
 public:
  Str From;
  Str To;
  List<Ref<BiomePlantRToItem>> ToList;
  float Rate = 0;
  int RemoveIfNoNew = 0;
};

class BiomeReplaceDef : public InheritDefBase {
  GAME_CLASS(BiomeReplaceDef)
 public:
  List<Ref<BiomeTerrainR>> Terrain;
  List<Ref<BiomePlantR>> Plant;
  // The empty XML name keeps this out of the file: it is for code to fill, not for authors.
  XML("") Dict<Str, Ref<BiomePlantR>> t2Plant;
};
using BiomeReplaceDefs = DefsBase<BiomeReplaceDef>;

}  // namespace Tolvaran
