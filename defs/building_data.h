/*
 * Holds what a definition says about a building: how it is placed, what it is made of, what it
 * produces and what it burns. BuildingData is the main record, with BeMade, Drive and the list of
 * products hanging from it. Its methods turn the orientation text into directions and keep the
 * result in the record, which is why they aren't const.
 */
#pragma once
#include "defs/enums/select_mode.h"
#include "defs/enums/terrain_type.h"
#include "defs/making_data.h"

namespace Tolvaran {

// Their values aren't needed here. Those of g_emSelectMode and g_emTerrainType are, as defaults
// below, so their headers are included.
enum class g_emProduceKind;
enum class g_emRoomKind;
enum class g_emThingDir;

// What a building burns to run.
class BuildingDriveData : public Object {
  GAME_CLASS(BuildingDriveData)
 public:
  XML_ITEM("Stuff") List<Ref<StuffData>> StuffCategories;
  int CostStuffCount = UNSET;
  XML_ITEM("Item") List<Ref<ItemCostData>> CostItems;
  DEFAULT(10) float Duration = UNSET;  // of one unit of fuel
  DEFAULT(0) int DriveJustProdece = UNSET;
  DEFAULT(0) int AlwaysDrive = UNSET;
  // With the defaults the rate may be anything from 0 to 9999, in practice without a bound.
  DEFAULT(0) int RateMin = UNSET;
  DEFAULT(9999) int RateMax = UNSET;
  Str DrivingTexPath;
};

class BuildingProduceMenuData : public Object {
  GAME_CLASS(BuildingProduceMenuData)
 public:
  Str ThingDef;
  int Count = 1;

  // The constructor with arguments takes away the implicit one, which reading needs in order to
  // create an empty record and fill it afterwards.
  BuildingProduceMenuData() = default;
  BuildingProduceMenuData(const Str& item, int count) : ThingDef(item), Count(count) {}
};

// Yes and no are kept as int, not bool, because an int can also be UNSET. So a definition that
// says 0 against its parent's 1 differs from one that says nothing and takes the 1.
class BuildingData : public Object {
  GAME_CLASS(BuildingData)
 public:
  DEFAULT(1) int AutoUnLock = UNSET;
  Str Perfab;
  DEFAULT(9999999) int MaxCount = UNSET;
  Str HelperClass;
  DEFAULT(g_emSelectMode::Single) g_emSelectMode BuildMode = {};
  DEFAULT(0) int ShowFree = UNSET;
  DEFAULT(0) int OwnerCount = UNSET;
  DEFAULT(0) int IsDoor = UNSET;
  DEFAULT(0) int IsWall = UNSET;
  DEFAULT(0) int IsBed = UNSET;
  DEFAULT(0) int CanMakeRoom = UNSET;
  DEFAULT(0) int LeaveResourcesWhenKilled = UNSET;
  // An enum has no UNSET and starts at its zero value, which counts as not given; the DEFAULT then
  // applies.
  DEFAULT(g_emTerrainType::Ground) g_emTerrainType TerrainAffordanceNeeded = {};
  DEFAULT(0.7f) float RemovePriceFactor = UNSET;
  DEFAULT(0) int BePackage = UNSET;
  DEFAULT(0) int IsVirtualBuilding = UNSET;  // has no body until it is finished
  DEFAULT(0) int DontRemoveVirtual = UNSET;
  DEFAULT(0) int VAddToMap = UNSET;
  Str FloorDefName;
  DEFAULT(0) int IsRoof = UNSET;
  DEFAULT(0) int NoColor = UNSET;
  DEFAULT(0) int SpringFlag = UNSET;
  DEFAULT(0) int IsFloor = UNSET;
  Str WorkTexPath;
  DEFAULT(0) int MaxWorker = UNSET;
  DEFAULT(1) float RestEffectiveness = UNSET;
  DEFAULT(1) float BasePracticeEffectiveness = UNSET;
  DEFAULT(1) float PracticeEffectiveness = UNSET;
  Str WorkAnimation;
  DEFAULT(0) int NoFight = UNSET;
  DEFAULT(0) int NoFengshui = UNSET;
  int NotDemolished = UNSET;
  DEFAULT(1) int BagDrop = UNSET;
  XML_ITEM("Produce") List<Ref<BuildingProduceMenuData>> Produces;
  g_emProduceKind ProduceKind = {};
  DEFAULT(0) int ProducePriority = UNSET;
  DEFAULT(1) int SelectProduceStuff = UNSET;
  Ref<ThingBeMadeData> BeMade;
  Ref<BuildingDriveData> Drive;
  Str WoodTexPath;
  DEFAULT(Vec3(1.9f, 3, 1)) Vec3 SnowRenderData;
  g_emRoomKind RoomKind = {};
  Str FillTarrain;
  XML("Orientation") Str OrientationTxt;  // "F,B,R": down, up, to the sides
  DEFAULT(0) float NotRandom = UNSET;
  Str WorkModifier;
  DEFAULT(0) int AutoOrientation = UNSET;
  // Null until get_Orientation() is first called. After that the text isn't looked at again, so a
  // later change of OrientationTxt has no effect.
  XML("") List<g_emThingDir> _Orientation;

  List<g_emThingDir> get_Orientation();
  int GetAutoOrientation();
  g_emThingDir GetViewDir(g_emThingDir dir);
};

}  // namespace Tolvaran
