/*
 * Holds what an item definition says about wearing, awakening and placing it. EquipData covers
 * weapons and clothes and may point to a horse or a cape. FabaoItemData gathers the conditions and
 * abilities of a treasure, and Init derives the level of a condition from its text.
 * FengshuiItemData is both a record and a test: CheckActive compares its demands with the room and
 * the cell where the item lies.
 */
#pragma once
// Records of an item definition for equipment, magic treasures and fengshui.

namespace Tolvaran {

class ItemEquptData;
class ItemThing;
class NpcDamagePackUnit;
enum class FabaoEvenType;
enum class g_emElementKind;
enum class g_emFabaoSpecialAbility;
enum class g_emFengshuiItemLocal;
enum class g_emFengshuiRank;
enum class g_emGongStageLevel;
enum class g_emNpcSex;
enum class g_emRoomKind;
enum class g_emWeaponKind;

// Use the getters rather than the fields that they cover, since an empty or zero field may be
// filled from the race. ModName, Speed and HRate have no such fallback here.
class HorseData : public Object {
  GAME_CLASS(HorseData, RECORD)
 public:
  Str FromRace;  // whose values fill the gaps
  Str Mod;
  Str ModName;
  // 0 or less: not given.
  float Scale = 0;
  float OffsetX = 0;
  float OffsetY = 0;
  float OffsetZ = 0;
  Str RideBip;
  float Speed = 0;
  int HRate = 0;
  Str CosmeticsMod;

  Vec3 GetOffset();
  Str GetMod();
  float GetScale();
  Str GetRideBip();

 private:
  HorseData* ofRace() const;
};

// CopyFrom overwrites every field, so nothing of the former cape remains; its argument must not be
// null.
class CapeData : public Object {
  GAME_CLASS(CapeData, RECORD)
 public:
  Str Mat = "CapeMat/CapeBase";
  Str MainTexture;  // "None" for none, as the next two
  Str MaskTexture;
  Str FlowTexture;
  Str ColorR;
  Str ColorG;
  Str ColorB;
  Str FlowColor;
  float FlowMoveX = 0;
  float FlowMoveY = 0;
  float FlowRot = 0;

  void CopyFrom(CapeData* other) { *this = *other; }
};

class AtkAniData : public Object {
  GAME_CLASS(AtkAniData)
 public:
  XML("@Name") Str Name;
  XML("@HitPoint") int HitPoint = 0;
  XML("@Bip") Str Bip;
};

class EquipData : public Object {
  GAME_CLASS(EquipData)
 public:
  List<Ref<NpcDamagePackUnit>> AtkDamage;
  List<Ref<ItemEquptData>> EquptData;
  DEFAULT("NormalAttack") Str AttackSkill;
  DEFAULT(0) float AttackSpeed = UNSET;
  DEFAULT(1.5f) float AttackRange = UNSET;
  DEFAULT(0) float Damage = UNSET;
  DEFAULT(0) float ArmorLingShield = UNSET;
  DEFAULT(0) float TemperatureMaxAdd = UNSET;
  DEFAULT(0) float TemperatureMinAdd = UNSET;
  DEFAULT(0) float PropertyScaleFromStuff = UNSET;
  Str ToolModifier;
  Str Modifier;
  g_emWeaponKind WeaponKind = {};
  List<Ref<AtkAniData>> AtkAnis;
  DEFAULT(0) int ModelID = UNSET;
  Str ModPath;
  Str NpcMod;
  g_emNpcSex NeedSex = {};
  // The type is written with its namespace because the member of the same name hides it inside
  // this class. The same goes for CapeData.
  Ref<Tolvaran::HorseData> HorseData;
  Ref<Tolvaran::CapeData> CapeData;
};

// One condition that awakens a treasure.
class FabaoActiveData : public Object {
  GAME_CLASS(FabaoActiveData)
 public:
  XML("@eventid") FabaoEvenType eventid = {};
  XML("@des") Str des;
  XML("@needcount") float needcount = 0;
  XML("@needday") int needday = 0;
  XML("@oParam") Str oParam;
  XML("@lParam") Str lParam;
  XML("@sParam") Str sParam;
  XML("@fParam") float fParam = 0;
  XML("@tParam") Str tParam;
  XML("@tParam2") Str tParam2;
  XML("@tParam3") Str tParam3;
  XML("@eParam") Str eParam;
  XML("@sex") int sex = 0;
  XML("@age") Str age;
  XML("@continuity") int continuity = 0;
  // Init sets this and `level` from lParam; before that they say nothing about the condition.
  XML("") bool NeedLParam = false;
  XML("") g_emGongStageLevel level = {};
  // Init sets this but doesn't test it: a second call parses lParam again.
  XML("") bool inited = false;

  void Init();
};

class FabaoSpecialAbility : public Object {
  GAME_CLASS(FabaoSpecialAbility, RECORD)
 public:
  XML("@Kind") g_emFabaoSpecialAbility Kind = {};
  XML("@nParam1") int nParam1 = 0;
  XML("@nParam2") int nParam2 = 0;
  XML("@fParam1") float fParam1 = 0;
  XML("@fParam2") float fParam2 = 0;
  XML("@sParam1") Str sParam1;
  XML("@sParam2") Str sParam2;
  XML("@Desc") Str Desc;
  XML("") Str Flag;

  FabaoSpecialAbility() = default;
  // Copies a definition's ability with all its parameters, but not its Flag. The argument must not
  // be null.
  explicit FabaoSpecialAbility(FabaoSpecialAbility* data) {
    *this = *data;
    // Has to come after the assignment, which would bring the other's Flag back.
    Flag = nullptr;
  }
};

class FabaoItemData : public Object {
  GAME_CLASS(FabaoItemData)
 public:
  Str InitActive;
  XML_ITEM("Condition") List<Ref<FabaoActiveData>> ActiveCondition;
  XML_ITEM("Ability") List<Ref<FabaoSpecialAbility>> SpecialAbility;
};

// What an item asks of its room to work there, and what it gives.
class FengshuiItemData : public Object {
  GAME_CLASS(FengshuiItemData, RECORD)
 public:
  DEFAULT(0) float AddV = UNSET;
  // With None, ElementPower isn't looked at.
  g_emElementKind ElementKind = {};
  // The least power of that element at the item's cell; exactly as much is enough.
  DEFAULT(0) float ElementPower = UNSET;
  // Bits: one in common with the room's kind is enough. A demand of 6 accepts rooms of kind 2 or
  // 4. If either side is 0, the kind doesn't matter.
  g_emRoomKind RoomKind = {};
  // The exact level, not the least one: an item that asks for 2 doesn't work in a room of level 3.
  // 0 or less asks for nothing.
  DEFAULT(0) int RoomLevel = UNSET;
  g_emFengshuiItemLocal Localtion = {};
  // Has to be met exactly, too. Even with None here, the room itself must have a rank other than
  // None.
  g_emFengshuiRank RoomFengshui = {};
  // Ids of further checks, all of which must pass; an empty list asks for nothing.
  List<int> Specials;
  List<Str> Modifiers;
  // Goes with Modifiers by index and may be shorter than that list.
  XML("") List<float> ModifierScale;

  // With two factors stored, index 2 and above give 1, so a modifier without a factor works at its
  // plain strength. The index must not be negative.
  float GetModidierScale(int index) const { return index < ModifierScale.Count() ? ModifierScale[index] : 1; }
  // With the cells of the room's buildings, by the kind of room that each marks.
  bool CheckActive(ItemThing* item, const Dict<g_emRoomKind, List<int>>& RoomKindKeys);

 private:
  // Judges only the place of the cell `key` by Localtion; CheckActive sees to the demands on the
  // room.
  bool wellPlaced(int key, const Dict<g_emRoomKind, List<int>>& cells) const;
};

}  // namespace Tolvaran
