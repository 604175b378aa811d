/*
 * Holds what is known of a power before anybody casts it. Costs come as plain numbers, as Lua
 * texts that may replace them, and as further costs that a script gathers. Callers use the
 * RealCost methods, which share one private helper, instead of reading the numbers. Targets are
 * written as text and turned into a bit mask when first asked for.
 */
#pragma once
// Supernatural powers: what they cost, and what they are cast on.
#include "defs/def_base.h"
#include "defs/dlc_condition_list.h"
#include "defs/item_data.h"
#include "practice/magic_cost_check.h"

namespace Tolvaran {

class Npc;
class Thing;
enum class IllHandLabel;
enum class MagicType;
enum class g_emIndividualCommandType;
enum class g_emMagicKind;
// Its values are combined as bits in m_target, so a new kind of target needs a bit of its own.
// Declared without a type, these enums are ints, which lets them be members without their headers.
enum class g_emMagicTarget;
enum class g_emNpcSpecailFlag;
enum class g_emSelectMode;

class MagicDef : public InheritDefBase {
  GAME_CLASS(MagicDef)
 public:
  XML("@Type") MagicType Type = {};  // Class: a script decides what it can be cast on
  Str DisplayName;
  // Used when DLCDesc is missing or gives an empty text; get_Desc makes the choice.
  XML("Desc") Str _Desc;
  Ref<DLCConditionList> DLCDesc;
  Str Icon;
  Str Ani;
  // A Lua text goes before the number of its name.
  DEFAULT(0) float CostLing = UNSET;
  Str LuaCostLing;
  DEFAULT(0) float CostMaxLing = UNSET;
  Str LuaCostMaxLing;
  DEFAULT(0) float CostAge = UNSET;
  Str LuaCostAge;
  DEFAULT(0) float CostGong = UNSET;
  DEFAULT(0) float CostFaith = UNSET;
  Str LuaCostFaith;
  // Run by GetECost for its effect on "rs"; what it returns is not read.
  Str LuaGetCost;
  List<Ref<ItemCostData>> ItemCost;
  DEFAULT(0) float MinDis = UNSET;
  DEFAULT(0) float Param1 = UNSET;
  DEFAULT(0) float Param2 = UNSET;
  DEFAULT(0) float Param3 = UNSET;
  DEFAULT(0) float Param4 = UNSET;
  DEFAULT(0) float Param5 = UNSET;
  Str sParam1;
  Str sParam2;
  Str sParam3;
  Str sParam4;
  Str sParam5;
  Str CheckTag;
  int BatchType = 1;
  DEFAULT(0) float GodPower = UNSET;
  DEFAULT(0) float Penalty = UNSET;
  DEFAULT(0) float ScoreBase = UNSET;
  DEFAULT(0) float ScoreGood = UNSET;
  DEFAULT(0) float ScoreBad = UNSET;
  Str TargetMood;
  Str CastFavour;
  // The script class that MagicBase::Init creates for a cast.
  Str ClassName;
  Str TargetAni;
  Str TargetDesc;
  DEFAULT(99999) int MaxArea = UNSET;
  g_emMagicKind Kind = {};
  IllHandLabel IllustratedHandLabel = {};
  Str CMD;
  g_emIndividualCommandType SelectType = {};
  g_emNpcSpecailFlag CheckFlag = {};
  g_emNpcSpecailFlag EnableFlag = {};
  g_emSelectMode SelectMode = {};
  Str SelectTarget;  // "Npc|Item"
  Str TexPath;
  DEFAULT(0) int ShowInPAttacker = UNSET;
  List<Ref<ThinkData>> UnLockThink;
  // Built from SelectTarget by CheckTarget. 0 means not built yet or no target, so a changed
  // SelectTarget has no effect once this is set.
  XML("") int m_target = 0;

  Str get_Desc() const;
  void set_Desc(const Str& desc) { _Desc = desc; }
  bool CheckTarget(g_emMagicTarget t);
  float RealCostLing(Npc* npc) const { return cost(LuaCostLing, CostLing, npc); }
  float RealCostAge(Npc* npc) const { return cost(LuaCostAge, CostAge, npc); }
  float RealCostFaith(Npc* npc) const { return cost(LuaCostFaith, CostFaith, npc); }
  float RealCostMaxLing(Npc* npc) const { return cost(LuaCostMaxLing, CostMaxLing, npc); }
  Ref<MagicExtraCost> GetECost(OrNull<Npc> npc);  // null: none

 private:
  float cost(const Str& script, float plain, Npc* npc) const;
};
class MagicDefs : public Object {
  GAME_CLASS(MagicDefs)
 public:
  static constexpr const char* XmlRoot = "Magics";
  XML("List") XML_ITEM("Magic") List<Ref<MagicDef>> Magics;
};

}  // namespace Tolvaran
