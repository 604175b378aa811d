#pragma once

namespace Tolvaran {

// What scripts may do with an NPC.
class NpcLuaHelper : public Object {
  GAME_CLASS(NpcLuaHelper)
 public:
  Ref<Npc> npcObj;

  NpcLuaHelper() = default;
  explicit NpcLuaHelper(Npc* npc) : npcObj(npc) {}
};

}  // namespace Tolvaran
