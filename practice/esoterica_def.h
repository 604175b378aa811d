#pragma once
#include "defs/def_base.h"
#include "defs/dlc_condition_list.h"
#include "defs/produce_mode_data.h"
#include "defs/stand_ins.h"
#include "practice/enums/gong_stage_level.h"

namespace Tolvaran {

class EsotericaData;
class Npc;
enum class g_emElementKind;
enum class g_emEsotericaType;
enum class g_emNpcSpecailFlag;

class EsotericaZhenShape : public Object {
  GAME_CLASS(EsotericaZhenShape)
 public:
  XML("@Name") Str Name;
  Str ShapeInfo;
  Str Descript;
};

// A secret art that disciples study, with all that it teaches and unlocks.
class EsotericaDef : public InheritDefBase {
  GAME_CLASS(EsotericaDef)
 public:
  Str Icon;  // that of its type when empty
  DEFAULT(0) int StarLevel = UNSET;
  Str DisplayName;
  XML("Desc") Str _Desc;
  Ref<DLCConditionList> DLCDesc;
  Str EffectDesc;
  DEFAULT(0) int Hide = UNSET;
  g_emGongStageLevel GLevel = g_emGongStageLevel::Qi;  // needed
  DEFAULT(500) int Exp = UNSET;
  DEFAULT(1) int Difficulty = UNSET;
  g_emElementKind Element = {};
  DEFAULT(0) int Level = UNSET;
  g_emEsotericaType Type = {};
  DEFAULT(0) int MyTreasure = UNSET;
  DEFAULT(0) int GodSoulCount = UNSET;
  SAVED List<Str> Skills;  // saved with the treasure that lends them, as are flags and modifier
  List<Str> Dans;
  List<Str> Fabaos;
  List<Str> Places;
  List<int> Secrets;
  SAVED List<g_emNpcSpecailFlag> Flags;
  List<Str> Magics;
  List<Str> Spells;
  List<Str> Buildings;
  List<Str> Mutex;
  List<Str> PreNeed;
  SAVED Str Modifier;
  List<Str> ZhenNodes;
  List<Ref<EsotericaZhenShape>> ZhenShapes;
  List<Str> KnowFoods;
  List<Str> GodGuards;
  int OtherWorld = UNSET;
  int DownMod = UNSET;
  Ref<ProduceModeData> ProduceMode;

  Str get_Desc() const;
  void set_Desc(const Str& v) { _Desc = v; }
  Str GetIcon() const;
  HIDDEN bool isLost() const { return Name == StandIn::Art; }  // it stands for one that no longer exists
  virtual bool get_IsSysEsoterica() const { return true; }
  virtual Str GetEffectDesc(EsotericaData* /*data*/ = nullptr, Npc* /*npc*/ = nullptr) const { return EffectDesc; }
};
class EsotericaDefs : public Object {
  GAME_CLASS(EsotericaDefs)
 public:
  static constexpr const char* XmlRoot = "Esotericas";
  XML("List") XML_ITEM("Esoterica") List<Ref<EsotericaDef>> datas;
};

}  // namespace Tolvaran
