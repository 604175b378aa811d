#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

class BiomeDef;
class BiomeReplaceDef;

// Sets of rules that turn the ground and the plants of a new map into others.
class BiomeReplaceInfos : public Object {
  GAME_CLASS(BiomeReplaceInfos)
 public:
  BiomeReplaceDef* GetDef(const Str& name) const;  // null if there is none
  const Dict<Str, Ref<BiomeReplaceDef>>& get_ForEachKey() const;
};

// The kinds of country that maps can be, and what can be sown where.
class BiomenMgr : public IManagerModule {
  GAME_CLASS(BiomenMgr)
 public:
  static inline Ref<BiomenMgr> Instance;
  static inline Ref<BiomeReplaceInfos> BiomeRInfo = new BiomeReplaceInfos;
  static inline Dict<Str, Ref<BiomeDef>> m_mapBiomenDefs;
  static inline Dict<Str, Dict<Str, List<Str>>> m_mapPlantGroup;  // by group and type of area

  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }
  static BiomeDef* GetBiomenDef(const Str& name);
  List<Str> GetPlantFromGroup(const Str& Group, const Str& Area);

 private:
  void InitPlantGroups();
};

void loadCountries(Dict<Str, Ref<BiomeDef>>& all);  // also for the menu, before any game

}  // namespace Tolvaran
