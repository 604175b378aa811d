#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

class BiomeDef;
class BiomeReplaceDef;

// The kinds of country that maps can be, and what can be sown where.
class BiomenMgr : public IManagerModule {
  GAME_CLASS(BiomenMgr)
 public:
  static inline Ref<BiomenMgr> Instance;
  static inline Dict<Str, Ref<BiomeDef>> m_mapBiomenDefs;
  static inline Dict<Str, Dict<Str, List<Str>>> m_mapPlantGroup;  // by group and type of area

  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }
  static BiomeDef* GetBiomenDef(const Str& name);
  static BiomeReplaceDef* GetReplaceDef(const Str& name);  // null if there is none
  List<Str> GetPlantFromGroup(const Str& Group, const Str& Area);

 private:
  void InitPlantGroups();
};

}  // namespace Tolvaran
