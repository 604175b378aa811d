#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

class TerrainDef;

// The kinds of ground, kept from one game to the next.
class TerrainMgr : public IManagerModule {
  GAME_CLASS(TerrainMgr)
 public:
  static inline Ref<TerrainMgr> Instance;
  static inline Ref<TerrainDef> Sand;  // stands for unknown ones
  static inline Dict<Str, Ref<TerrainDef>> m_mapTerrainDefs;

  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override { Instance = this; }
  void Destroy() override;
  static TerrainDef* GetTerraniDef(const Str& name);        // completed from its parents
  HIDDEN static Ref<TerrainDef> savedDef(const Str& name);  // keeps an unknown name
};

}  // namespace Tolvaran
