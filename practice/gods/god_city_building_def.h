#pragma once
// What can be built in a god's city: each level with its price, what it demands and what it grants.
#include "defs/def_base.h"
#include "practice/enums/god_city_building_effect.h"
#include "practice/enums/god_city_building_kind.h"

namespace Tolvaran {

class DLCConditionList;
class FabaoSpecialAbility;

// What is saved is what a building gives for as long as it stands.
class GodCityBuildingDef : public InheritDefBase, public IDefParser {
  GAME_CLASS(GodCityBuildingDef)
 public:
  class ItemCost : public Object {
    GAME_CLASS(ItemCost)
   public:
    XML("@Name") Str Name;
    XML("@Count") int Count = 1;
  };
  class CostData : public Object {
    GAME_CLASS(CostData)
   public:
    float Faith = 0;
    List<Ref<ItemCost>> Items;  // from the god's own bag
  };
  class PropertyCondition : public Object {
    GAME_CLASS(PropertyCondition)
   public:
    static constexpr int Equal = 0, AtLeast = 1, AtMost = 2;
    XML("@Name") Str Name;
    XML("@Type") int Type = 0;
    XML("@Value") float Value = 0;
  };
  class ConditionData : public Object {
    GAME_CLASS(ConditionData)
   public:
    float GodPenalty = 0;  // above 0 the least, below 0 the most
    Str FiveBase;          // the least perception, physique, charisma, intelligence and luck, between commas
    List<Ref<PropertyCondition>> Properties;

    List<int> GetFiveBaseNeed();

   private:
    List<int> _FiveBase;
  };
  class EffectData : public Object {
    GAME_CLASS(EffectData)
   public:
    SAVED XML("@Type") g_emGodCityBuildingEffect Type = {};
    SAVED XML("@sParam1") Str sParam1;
    XML("@sParam2") Str sParam2;
    SAVED XML("@fParam1") float fParam1 = 0;
    XML("@fParam2") float fParam2 = 0;
    SAVED Ref<FabaoSpecialAbility> Ability;
  };
  class LevelData : public SimpeDLCCheckXMLNode {
    GAME_CLASS(LevelData)
   public:
    Ref<CostData> Cost;
    SAVED int Population = 0;  // whom it occupies, in all
    Str Modifier;
    Ref<ConditionData> Condition;
    SAVED List<Ref<EffectData>> Effects;
  };

  SAVED Str Tag;  // "Fabao": it serves the god's relic, and rests while the god is dead
  DEFAULT(g_emGodCityBuildingKind::Normal) g_emGodCityBuildingKind Kind = {};
  Str DisplayName;
  XML("Desc") Str _Desc;
  Ref<DLCConditionList> DLCDesc;
  DEFAULT(0) int MaxCount = UNSET;  // 0: any number
  DEFAULT(0) int Locked = UNSET;
  Str Icon;
  DEFAULT(0) int Hide = UNSET;
  Str Mod;
  SAVED Str Modifier;  // holds while the building stands, open or not
  DEFAULT(1) int RingMin = UNSET;
  DEFAULT(4) int RingMax = UNSET;
  XML("") int Size = 1;
  SAVED List<Ref<LevelData>> Levels;

  Str get_Desc() const;
  void set_Desc(const Str& v) { _Desc = v; }
  void Parse() override;
  LevelData* levelAt(int level) const { return level >= 0 && level < Levels.Count() ? Levels[level].get() : nullptr; }
  EffectData* GetEffectData(int level, g_emGodCityBuildingEffect effect) const;  // the first of that type
  bool fitsRing(int ring) const { return ring >= RingMin && ring <= RingMax; }
};

class GodCityBuildingDefs : public Object {
  GAME_CLASS(GodCityBuildingDefs)
 public:
  XML("List") XML_ITEM("Def") List<Ref<GodCityBuildingDef>> Defs;
};

}  // namespace Tolvaran
