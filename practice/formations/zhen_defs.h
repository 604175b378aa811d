#pragma once
// What formations are drawn from: kinds of nodes with slots, suits, and the values they give.
#include "defs/def_base.h"

namespace Tolvaran {

enum class g_emElementKind;
enum class g_emGongStageLevel;
enum class g_emNpcSex;
enum class g_emNpcSkillType;
enum class g_emZhenSuitType;

class SkillLevelCondition : public Object {
  GAME_CLASS(SkillLevelCondition)
 public:
  XML("@Type") g_emNpcSkillType Type = {};
  XML("@Level") int Level = 0;
};
class GongKindCondition : public Object {
  GAME_CLASS(GongKindCondition)
 public:
  XML("@GongKind") g_emElementKind GongKind = {};
  XML("@GongName") Str GongName;
};
class LuaCondition : public Object {
  GAME_CLASS(LuaCondition)
 public:
  Str Func;
  Str Param;
};

// What somebody must be to stand on a node.
class ZhenCommonCondition : public Object {
  GAME_CLASS(ZhenCommonCondition)
 public:
  g_emNpcSex SexNeed = {};
  g_emGongStageLevel GongLevelNeed = {};
  float MaxLingNeed = 0;
  float DaoHangNeed = 0;
  Str EquipmentNeed;
  Str EsotericaNeed;
  Ref<SkillLevelCondition> SkillNeed;
  Ref<GongKindCondition> GongNeed;
  Ref<LuaCondition> LuaNeed;
};

class ZhenSlot : public Object {
  GAME_CLASS(ZhenSlot)
 public:
  XML("@SlotName") Str SlotName;
  XML("@Pos") int Pos = 0;  // side of the node, 0 to 5
};
class ZhenNodeSkillInfo : public Object {
  GAME_CLASS(ZhenNodeSkillInfo)
 public:
  XML("@Name") Str Name;
  XML("@Cost") int Cost = 0;
};
class ZhenSuitNode : public Object {
  GAME_CLASS(ZhenSuitNode)
 public:
  List<Ref<ZhenCommonCondition>> Condition;
  Str SuitName;  // none: counts for every suit
  int V = 0;     // which member of the suit; below 0: any
};

class ZhenNodeDef : public InheritDefBase {
  GAME_CLASS(ZhenNodeDef)
 public:
  XML("@DisplayName") Str DisplayName;
  XML("@HideInUi") int HideInUi = 0;
  XML("@Main") int Main = 0;
  XML("@Base") int Base = 0;  // 0: never to be had, 1: from the start, else once unlocked
  int Lv = 0;
  List<Ref<ZhenNodeSkillInfo>> DefaultSkillList;
  XML("Slot") List<Ref<ZhenSlot>> Slots;
  List<Ref<ZhenCommonCondition>> NpcCondition;
  List<Ref<ZhenSuitNode>> Suit;
  List<Str> SlotSuits;

  DefBase* GetBase() override;
  bool get_IsMain() const { return Main == 1; }
  Set<int> get_SlotPos();
  int get_SlotCount() { return get_SlotPos().Count(); }
  int get_SlotSignature();
  bool HasSlot(int pos) { return get_SlotPos().Contains(pos); }
  bool HasSlot(const Str& slotType) { return slotTypes().Contains(slotType); }
  // Whether a slot of this kind could link with one of the node's.
  bool CheckSlot(const Str& slotName);
  bool CheckSlot(const Set<Str>& canset);
  bool IsMatchSignature(int signature, Out<int> rot);
  bool IsMatchSignature(int signature);

 private:
  Set<Str> slotTypes();

  Set<int> positions_;
  Set<Str> types_;
};
class ZhenNodeDefs : public Object {
  GAME_CLASS(ZhenNodeDefs)
 public:
  static constexpr const char* XmlRoot = "ZhenNodeDefs";
  XML("List") XML_ITEM("Def") List<Ref<ZhenNodeDef>> Defs;
};

class ZhenSlotEffect : public Object {
  GAME_CLASS(ZhenSlotEffect)
 public:
  XML("@Type") Str Type;
  XML("@Value") float Value = 0;
};
class ZhenSlotDef : public NameDefBase {
  GAME_CLASS(ZhenSlotDef)
 public:
  XML("@DisplayName") Str DisplayName;
  Str SlotType;
  Str SlotName;
  int Lv = 0;  // its weight in the pressure of a shape
  List<Ref<ZhenSlotEffect>> Effect;
  List<Ref<ZhenSlotEffect>> CoreEffect;  // on the main node
};
class ZhenSlotDefs : public Object {
  GAME_CLASS(ZhenSlotDefs)
 public:
  static constexpr const char* XmlRoot = "ZhenSlotDefs";
  XML("List") XML_ITEM("Def") List<Ref<ZhenSlotDef>> Defs;
};

class ZhenSuitEffect : public Object {
  GAME_CLASS(ZhenSuitEffect)
 public:
  int RequireCount = 0;
  Str DisplayName;
  Str Description;
  // Saved with the formation that has it
  SAVED g_emZhenSuitType SuitType = {};
  int Cost = 0;
  Str TypeExtra;
  SAVED Str SParam1;
  SAVED float fParam1 = 0;
};
class ZhenSuitDef : public NameDefBase {
  GAME_CLASS(ZhenSuitDef)
 public:
  XML("@DisplayName") Str DisplayName;
  Str Description;
  List<Str> NodeName;  // its members
  List<Ref<ZhenSuitEffect>> SuitEffect;
  Str TexPath;
};
class ZhenSuitDefs : public Object {
  GAME_CLASS(ZhenSuitDefs)
 public:
  static constexpr const char* XmlRoot = "ZhenSuitDefs";
  XML("List") XML_ITEM("Def") List<Ref<ZhenSuitDef>> Defs;
};

class ZhenSlotSuitCondition : public Object {
  GAME_CLASS(ZhenSlotSuitCondition)
 public:
  XML("@A") Str A;
  XML("@B") Str B;
  XML("@Count") int Count = 0;  // links from A to B
};
class SlotSuitDef : public NameDefBase {
  GAME_CLASS(SlotSuitDef)
 public:
  XML("@Base") int Base = 0;  // 1: every formation can have it
  XML("@DisplayName") Str DisplayName;
  int HideInUi = 0;
  List<Ref<ZhenSlotSuitCondition>> Conditions;
  List<Ref<ZhenSuitEffect>> SuitEffect;
  Str TexPath;
};
class SlotSuitDefs : public Object {
  GAME_CLASS(SlotSuitDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<SlotSuitDef>> Defs;
};

// Lets slots of different types link. An empty side stands for any type.
class SlotMatchRuleDef : public IntDefBase {
  GAME_CLASS(SlotMatchRuleDef)
 public:
  XML("@A") Str A;
  XML("@B") Str B;
  XML("@Type") int Type = 0;  // 0: as equals, 1: without effect, else special

  static int ABType2K(const Str& A, const Str& B);
  int GetKey() override { return ABType2K(A, B); }
};
class SlotMatchRuleDefs : public Object {
  GAME_CLASS(SlotMatchRuleDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<SlotMatchRuleDef>> Defs;
};

// A value of a formation: slots and suits add to it, or it is computed from others.
class SlotPropertyDef : public NameDefBase {
  GAME_CLASS(SlotPropertyDef)
 public:
  float BaseValue = 0;
  Str Descript;
  Str Tip;
  Str PropVTip;
};
class SlotPropertyDefs : public Object {
  GAME_CLASS(SlotPropertyDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<SlotPropertyDef>> Defs;
};
class SlotPropertyVDef : public NameDefBase {
  GAME_CLASS(SlotPropertyVDef)
 public:
  Str Descript;
  Str ToolTips;
  Str LuaToolTips;
  int HideInUi = 0;
  int Type = 0;  // it grows with 1: BaseV, 2: the number of nodes, 3: the pressure
  float BaseV = 0;
  Str p1, p2, p3, p4;
  float Min = 0, Max = 0;
};
class SlotPropertyVDefs : public Object {
  GAME_CLASS(SlotPropertyVDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<SlotPropertyVDef>> Defs;
};

class NodeLevelInfoDef : public IntDefBase {
  GAME_CLASS(NodeLevelInfoDef)
 public:
  XML("@DisplayName") Str DisplayName;
  XML("@Color") Str Color;
};
class NodeLevelInfoDefs : public Object {
  GAME_CLASS(NodeLevelInfoDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<NodeLevelInfoDef>> Defs;
};
class NodeTypeInfoDef : public NameDefBase {
  GAME_CLASS(NodeTypeInfoDef)
 public:
  XML("@DisplayName") Str DisplayName;
};
class NodeTypeInfoDefs : public Object {
  GAME_CLASS(NodeTypeInfoDefs)
 public:
  static constexpr const char* XmlRoot = "Defs";
  XML("List") XML_ITEM("Def") List<Ref<NodeTypeInfoDef>> Defs;
};

}  // namespace Tolvaran
