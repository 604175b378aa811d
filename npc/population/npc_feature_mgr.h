#pragma once
#include "core/object/set.h"
#include "npc/population/npc_trait_defs.h"

namespace Tolvaran {

// The traits that people can have.
class NpcFeatureMgr : public Object {
  GAME_CLASS(NpcFeatureMgr)
 public:
  static inline Dict<Str, Ref<NpcFeatureDef>> m_mapFeatureDefs;
  static inline List<Str> m_lisNormalFeatures;  // those given by chance
  HIDDEN static inline Set<Str> ofGame;         // also if a mod changes them

  NpcFeatureMgr();  // reads them once
  NpcFeatureDef* GetDef(const Str& name);
  Dict<Str, Ref<NpcFeatureDef>> GetMapFeatureDefs() const { return m_mapFeatureDefs.copy(); }
  Str GetRandomFeature();
  void DebugPrint();
};

}  // namespace Tolvaran
