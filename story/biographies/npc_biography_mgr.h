#pragma once
// Whoever leaves the sect for good gets a biography. It waits here for the next save, and then stands in a file beside
// it.
#include "story/biographies/noted_lives.h"

namespace Tolvaran {

class Npc;

class NpcBiographyMgr : public Object {
  GAME_CLASS(NpcBiographyMgr)
 public:
  static inline Ref<NpcBiographyMgr> Instance;

  NpcBiographyMgr();
  void Init() { Instance = this; }
  GAMES_OWN void Destroy() { Instance = nullptr; }

  HIDDEN static void record(Npc& npc, BiographyType type);  // only of the player's people
  void AddNpcBiography(Npc* npc, int type);
  void AddTeachNpc();
  void ReadOldAllNpcs();  // the dead and the ascended who are still there

  // Saves are named "SLOT/NAME". Under a new name, the biographies of the old one come along.
  void Save(const Str& name, const Str& old, bool automatic = false);
  static Dict<int, Ref<NpcBiographyData>> DoLoad(const Str& path);  // null: it has none

 private:
  void keep(const Ref<NpcBiographyData>& life);
  void recordAgain(Npc& npc);
  void recordMissing(const Dict<int, Ref<NpcBiographyData>>& known);

  Dict<int, Ref<NpcBiographyData>> m_npcbiographydic;  // not yet written
  Str bookIn_;                                         // the save whose lives couldn't be taken along yet
  bool compared_ = false;        // the file shows all who are gone in this game, and none who live
  AllNoted noted_;               // by scripts, and not yet written
  Dict<Ref<Npc>, int> numbers_;  // under which they have first noted each of the people
};

}  // namespace Tolvaran
