#pragma once

namespace Tolvaran {

class Npc;

// Lives of people, kept over several games.
class NpcBiographyMgr : public Object {
  GAME_CLASS(NpcBiographyMgr)
 public:
  void AddNpcBiography(Npc*, int /*type*/) { LATER("lives of people"); }
};

}  // namespace Tolvaran
