#pragma once
#include "defs/def_base.h"

namespace Tolvaran {

class ItemThing;
class Npc;
enum class HeLianType;
enum class HelianKind;

// Something of a cultivator that can be put into equipment.
class FabaoHelianData : public DefBase {
  GAME_CLASS(FabaoHelianData)
 public:
  int id = 0;
  HeLianType type = {};
  // Whoever wears such a treasure loses what these gave, whatever they say by then.
  SAVED HelianKind kind = {};
  SAVED Str name;
  SAVED Str sParam;
  SAVED float fParam = 0;
  SAVED float fParam2 = 0;
  int lv = 0;
  Str des;
  Str disname;  // "[TXT]" stands for the name that is made up
};

class FabaoHeLianMgr : public Object {
  GAME_CLASS(FabaoHeLianMgr)
 public:
  static inline Dict<int, Ref<FabaoHelianData>> m_fabaoHelians;
  static inline Dict<int, List<int>> m_fabaoHelianTypeList;

  static void InitFabaoHelianDef();
  static FabaoHelianData* GetFabaoHelianData(int id);
  static List<Ref<FabaoHelianData>> GetFabaoHeliansForType(HeLianType type);
  static Str GetFabaoHelianName(int id, const Str& sparam = {});
  static Str GetFabaoHelianDes(int id, const Str& sparam = {});
  static int GetActiveCount(int id);
  static Str GetHelianTypeStr(HeLianType type);
  static Str GetHelianKindStr(HelianKind kind);
  static int GetHelianLv(Npc* npc);
  static Str GetHelianLvStr(int level);
  static bool CheckCanHelian(Npc* npc, HeLianType type, Out<Str> reason);
  static float GetFitValue(Npc* npc, ItemThing* item, int level);
  static int GetCost(Npc* npc, ItemThing* item, int level);
};

}  // namespace Tolvaran
