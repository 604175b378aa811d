#pragma once
#include "npc/population/npc_trait_defs.h"

namespace Tolvaran {

class Npc;

// Pieces of people's lives before the game, bought with points when somebody is made.
class NpcExperienceMgr : public Object {
  GAME_CLASS(NpcExperienceMgr)
 public:
  using Check = Fn<bool(NpcExperienceDef*)>;

  static inline Dict<Str, Ref<NpcExperienceDef>> s_mapcExperienceDefs;

  NpcExperienceMgr();  // reads them once
  Dict<Str, Ref<NpcExperienceDef>> get_m_mapcExperienceDefs() const { return s_mapcExperienceDefs; }
  NpcExperienceDef* GetDef(const Str& name);
  void RandomNpcExperiences(Npc* npc, int points, bool vip = false, bool noG3 = false);
  NpcExperienceDef* RandomExperience(const Check& check = {}, const Str& group = {});
  // What somebody brings to a new game.
  static void DoExperience(Npc* npc, NpcExperienceDef* def);
};

}  // namespace Tolvaran
