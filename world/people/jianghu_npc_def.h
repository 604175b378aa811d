#pragma once
#include "defs/def_base.h"

namespace Tolvaran {

class DropItemData;
enum class g_emEsotericaType;
enum class g_emGongStageLevel;
enum class g_emJHNpcDataType;
enum class g_emJHNpc_Feature;
enum class g_emNpcSex;

// Who somebody of the outer world is. Named people stand in Settings/Jianghu/Npc; what is not written there is drawn.
class JianghuNpcDef : public InheritDefBase {
  GAME_CLASS(JianghuNpcDef)
 public:
  class EsotericaData : public Object {
    GAME_CLASS(EsotericaData)
   public:
    g_emEsotericaType Type = {};
    Str Name;
  };

  XML("@School") DEFAULT(0) int School = UNSET;
  Str LastName;
  Str FristName;
  Str Race;
  g_emNpcSex Sex = {};
  g_emGongStageLevel GongLevel = {};
  Str Titles;  // with commas between them: one of these
  g_emJHNpc_Feature Feature = {};
  List<Str> LikeItems;
  List<Str> HateItems;
  List<Ref<DropItemData>> Carry;
  Ref<EsotericaData> Esoterica;
  List<int> Hobby;
  List<int> Secret;               // clues
  DEFAULT(0) float Fame = UNSET;  // how well others know them, if not by their stage
  DEFAULT(0) int CNOnly = UNSET;
  XML("") Str Title;

  bool DataExits(g_emJHNpcDataType t) const;
  Str itemOf(g_emJHNpcDataType fact) const;  // that a fact is about, if any
  Str fullName() const;
  bool isFemale() const;
  Str artName() const;  // of their secret art
};

class JianghuNpcDefs : public Object {
  GAME_CLASS(JianghuNpcDefs)
 public:
  XML("List") XML_ITEM("Def") List<Ref<JianghuNpcDef>> Defs;
};

}  // namespace Tolvaran
