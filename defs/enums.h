/*
 * Gives names to the numbers that definitions, saves and scripts use for things, people, buildings
 * and terrain. Values without a number of their own count on from the one before, so a name put in
 * the middle shifts those after it; new ones belong at the end. Several of these enumerations also
 * have a header of their own in the enums folder: both lists must agree, and a source file can
 * include only one of the two.
 */
#pragma once
// Enumerations of this folder. Their numbers stand in saves and scripts.

namespace Tolvaran {

enum class CustItemType { Dan, Cost, Armor, Weapon, OtherEquip, Esoterica, _Count };
enum class FabaoEvenType {
  None,
  KillCount,
  SoulCrystalYou,
  SoulCrystalLing,
  SoulCrystal,
  Carry,
  UseNpcJing,
  UseNpcLing,
  BrokenNeck,
  BrokenNeckElement,
  RefiningDan,
  MapStay,
  Trance,
  Other
};
// Single bits that can be combined: 6 is Rot90 with FlipV.
enum class eTileFlags { None, Updated, Rot90, FlipV = 4, FlipH = 8 };
enum class g_emBuildingState {
  WaitMove,
  WaitMoveHere,
  WaitMats,
  WaitingMats,
  WaitBuild,
  Building,
  Working,
  Stoped,
  Destroied,
  WaitChangeMats,
  ChangeMats
};
enum class g_emChineseTime { None, Zi, Chou, Yin, Mou, Chen, Si, Wu, Wei, Shen, You, Xu, Hai };
enum class g_emColliderKind { None, Open, Slow, Across, ThrowOver, NoPass };
enum class g_emElementKind { None, Jin, Mu, Shui, Huo, Tu, Chaos };
enum class g_emElementRelation { None, Same, Born, Contrary };
// The same room is 100 apart in the two groups: BesideKitchen is 106, DnotBesideKitchen 206.
enum class g_emFengshuiItemLocal {
  None,
  Corner,
  CornerThree,
  StickingWall,
  DontStickingWall,
  BesideDoor,
  BesideBedRoom = 101,
  BesideAncestorRoom,
  BesideWorkRoom,
  BesideBaoRoom,
  BesideDanRoom,
  BesideKitchen,
  DnotBesideBedRoom = 201,
  DnotBesideAncestorRoom,
  DnotBesideWorkRoom,
  DnotBesideBaoRoom,
  DnotBesideDanRoom,
  DnotBesideKitchen
};
enum class g_emFengshuiRank { None, Best, VeryGood, Good, Bad, VeryBad, Worst };
enum class g_emHarvestTag { None, SquatCollection, StandCollection, Harvest, Cut, Dig, Slaughter, Open };
enum class g_emItemKind { None, Material, Equipment, Consumable, Practice };
enum class g_emJHNpcDataType {
  None,
  Feature,
  LikeItem,
  LikeItem2,
  LikeItem3,
  LikeItem4,
  HateItem,
  HateItem2,
  HateItem3,
  HateItem4,
  Carry,
  Carry2,
  Carry3,
  Carry4,
  Carry5,
  Esoterica,
  Hobby,
  Hobby2,
  Hobby3,
  Secret,
  Secret2,
  Secret3,
  Track
};
// Without a None, zero is Perception.
enum class g_emNpcBasePropertyType {
  Perception,
  Physique,
  Charisma,
  Intelligence,
  Luck,
  // A divider with the number 5: the properties before it are 0 to 4, those after it 6 to 11.
  _FUNCTIONBEGIN,
  Pain,
  Consciousness,
  Meridian,
  Movement,
  Operation,
  Feeling
};
enum class g_emNpcInteractiveKind {
  None,
  SayHello,
  Talk,
  DeepTalk,
  Neglect,
  Quarrel,
  Insult,
  Fight,
  // The number 8 has no name here, nor has 12 below; the explicit values keep the later ones in
  // place.
  Declaration = 9,
  Amuse,
  BeDeclaration,
  Intimacy = 13,
  Tenderness
};
enum class g_emNpcSkillType {
  None,
  Fight,
  Qi,
  SocialContact,
  Medicine,
  Cooking,
  Building,
  Farming,
  Mining,
  Art,
  Manual,
  DouFa,
  DanQi,
  Fabao,
  FightSkill,
  Barrier,
  Zhen
};
enum class g_emPlantKind { None, HighPlant, LowPlant, Mine, Object };
enum class g_emProduceKind {
  None,
  Cooking,
  Smithing,
  Handwork,
  Sew,
  StoneWork,
  DrugProduct,
  CutWood,
  RefiningDan,
  Sacrifice,
  Refining
};
enum class g_emSchoolLevel { None, Zhai, Pai, Dong };
enum class g_emSelectMode { None, Single, Line, Straight, Rect, Ellipse, Path };
// Bits and their unions: Water is 4 + 8, GroundShallowWater 2 + 8, and All the sum of the four
// single ones. A union is tested with a bitwise and, not by equality.
enum class g_emTerrainType {
  None,
  Ground = 2,
  DepthWater = 4,
  ShallowWater = 8,
  Floor = 16,
  Water = 12,
  GroundShallowWater = 10,
  All = 30
};
// Clockwise from Up at 1 to Left at 4.
enum class g_emThingDir { None, Up, Right, Down, Left };
enum class g_emThingType { None, Npc, Item, Plant, Building, Space, CMD };
enum class g_emWeaponKind { None, Sword, Spear, Glove, Bow, Double };

}  // namespace Tolvaran
