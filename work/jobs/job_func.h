#pragma once
#include "work/jobs/job_base.h"

namespace Tolvaran {

enum class g_emGridDir;

// Ways over the map that several jobs share.
class JobFunc : public Object {
  GAME_CLASS(JobFunc)
 public:
  // A cell near the map's edge that the worker can reach, or 0.
  static int FindWalkableEdge(OrNull<Npc> Worker, bool usetkeyasdef = false, int r = 50);
  static List<Ref<ToilBase>> GetLeaveMapToilList(Npc* Worker, int r = 50);
  static int GetRandomSideKey(g_emThingDir dir);
  static int RandomNearOkKey(Npc* Worker, int k);
  static ToilBase* GetRandomMoveNearToil(Npc* Worker, const Str& desc = {}, const Str& ani = {});
  // The next cell in a direction, along obstacles; 0: none. The direction changes only if there is one.
  static int GetNextMove(Npc* npc, int key, int x, int y, Out<g_emGridDir> nextdir);
  static int GetNextMove(Npc* npc, int key, int x, int y);
  static bool CheckGridWalkAble(Npc* npc, int p);
  static bool RPG_FightFollow(JobBase* job);
  static float GetThunderScale(Npc* npc, float N);
};

}  // namespace Tolvaran
