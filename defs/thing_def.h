#pragma once
// What a kind of things is: every thing points to its definition. Aspects that it doesn't have are null.
#include "core/text/convert.h"
#include "core/xml/xml_element.h"
#include "defs/building_data.h"
#include "defs/def_base.h"
#include "defs/item_data.h"
#include "defs/plant_data.h"
#include "defs/thing_aspects.h"
#include "defs/thing_collider_data.h"

namespace Tolvaran {

class DLCConditionList;
class ProduceModeData;
enum class IllHandLabel;
enum class g_emColliderKind;
enum class g_emThingType;

class ThingDef : public DefBase {
  GAME_CLASS(ThingDef)
 public:
  XML("") bool _Init = false;  // completed from its parent
  XML("") int NameHash = 0;
  DEFAULT(0) int HideNotInstall = UNSET;
  XML("@Name") Str Name;
  XML("@Parent") Str Parent;
  XML("@Type") g_emThingType Type = {};
  XML("@Disable") DEFAULT(0) int Disable = UNSET;
  List<Ref<FragInThing>> Frags;
  Str TonglingHair;
  Str ClassName;  // of its script
  DEFAULT(1) int Rate = UNSET;
  XML_ITEM("Tag") List<Ref<TagDef>> Tags;
  DEFAULT(1) int MaxStack = UNSET;
  DEFAULT(0) int MaxRandomInFightMap = UNSET;
  DEFAULT(0) int TileID = UNSET;
  XML("Color") DEFAULT("FFFFFFFF") Str ColorTxt;
  DEFAULT(1) float TexScale = UNSET;
  Str TexPath;  // variants, separated by ";"
  Str FabaoTexPath;
  Str ModPath;
  XML("Desc") Str _Desc;
  Ref<DLCConditionList> DLCDesc;
  DEFAULT(5) float ModScale = UNSET;
  XML("ThingName") Str _ThingName;
  DEFAULT(0) int NoElementKind = UNSET;
  g_emElementKind ElementKind = {};
  DEFAULT(1) int SelectAble = UNSET;
  DEFAULT(1) int VisualAble = UNSET;
  Str FilthLeaving;
  DEFAULT(0) int CastShadow = UNSET;
  DEFAULT((Vec2{1, 2})) Vec2 ShadowSize;
  DEFAULT(0) float VisionRadius = UNSET;
  Str BindWeather;
  Str BindModifier;
  DEFAULT(0) int Beauty = UNSET;
  int UseHitPoints = UNSET;
  DEFAULT(100) int MaxHitPoints = UNSET;
  DEFAULT(0) int GrowAble = UNSET;
  DEFAULT(0) int NotDoTongLing = UNSET;
  DEFAULT(0) float LingMin = UNSET;
  DEFAULT(0) float LingMax = UNSET;
  Ref<FlammabilityData> Flammability;
  Ref<ItemData> Item;
  Ref<PlantData> Plant;
  Ref<BuildingData> Building;
  Ref<NpcData> Npc;
  Ref<LingData> Ling;
  Ref<ElementData> Element;
  Ref<HarvestData> Harvest;
  Ref<LightData> Light;
  Ref<HeatData> Heat;
  Ref<AuraData> Fertility;
  DEFAULT(0) int BlockLight = UNSET;
  DEFAULT(0) int BlockMissile = UNSET;
  List<Ref<MenuData>> StoryBnts;
  Ref<ProduceModeData> ProduceMode;
  g_emColliderKind ColliderKind = {};
  IllHandLabel IllustratedHandLabel = {};
  Ref<ThingColliderData> Collider;
  Ref<EggBirthCondition> EggCondition;
  DEFAULT(0) int FrameStep = UNSET;
  DEFAULT(0) int KeepModelColor = UNSET;
  DEFAULT(0) int HideRoof = UNSET;
  Str From;
  XML_REST List<Ref<XmlElement>> Params;  // free parameters
  int OtherWorld = UNSET;                 // 1: made by a player
  int DownMod = UNSET;
  int HideInOtherWorld = UNSET;

  Str get_Desc() const;
  void set_Desc(const Str& v) { _Desc = v; }
  bool get_HideByDLC();
  Str get_ThingName() const { return _ThingName.empty() ? Name : _ThingName; }
  void set_ThingName(const Str& v) { _ThingName = v; }
  Tolvaran::Color get_Color() const;
  Str GetTexPath(int index = 0) const;
  Value GetParam(const Str& name, const Value& otherwise) const;
  HIDDEN bool bears() const { return Harvest && !Harvest->HarvestItems.empty(); }  // of a plant: something to harvest
};

class ThingDefs : public Object {
  GAME_CLASS(ThingDefs)
 public:
  XML("List") XML_ITEM("ThingDef") List<Ref<ThingDef>> Defs = List<Ref<ThingDef>>::make();
};

// Which costs of a building of the game stay as they are when building costs are scaled, so that no mod changes that.
class ThingDefBuildScale : public Object {
  GAME_CLASS(ThingDefBuildScale)
 public:
  int NoScale = 0;
  Dict<Str, int> CostNoScaleV;

  static Ref<ThingDefBuildScale> GetBuildScale(OrNull<ThingDef> def);  // null when all are scaled
};

}  // namespace Tolvaran
