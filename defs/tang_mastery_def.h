#pragma once
#include "defs/def_base.h"

namespace Tolvaran {

class Npc;
enum class g_emNpcBasePropertyType;
enum class g_emNpcSkillType;

// What it takes to lead one of the sect's halls.
class TangMasteryDef : public InheritDefBase {
  GAME_CLASS(TangMasteryDef)
 public:
  Str Desc;
  Str Icon;
  Str DisplayName;
  List<g_emNpcSkillType> Skills;
  List<g_emNpcBasePropertyType> FiveBases;
  Str GRank;  // bonus by stage of cultivation, from the first on: "1,2,3,4,5"
  DEFAULT(0) float DaoHang = UNSET;
  Str GongSkill;
  Str AreaModifierWai;
  Str AreaModifierNei;
  Str Modifier;
  XML("") List<int> GRankA;

  const List<int>& GetGRank();
  int GetLevel(Npc* npc);
  Str GetPowerDesc(Npc* npc);

 private:
  struct Bonus;
  std::vector<Bonus> bonuses(Npc* npc);
};
class TangMasteryDefs : public Object {
  GAME_CLASS(TangMasteryDefs)
 public:
  static constexpr const char* XmlRoot = "TangDefs";
  XML("List") XML_ITEM("Tang") List<Ref<TangMasteryDef>> Defs;
};

}  // namespace Tolvaran
