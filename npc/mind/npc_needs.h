#pragma once
#include "npc/mind/need_base.h"

namespace Tolvaran {

namespace SaveLoad {
class SL_Npc;
}  // namespace SaveLoad

class NpcNeeds : public Object {
  GAME_CLASS(NpcNeeds)
 public:
  Dict<int, Ref<NeedBase>> m_mapNeeds = Dict<int, Ref<NeedBase>>::make();
  Ref<Npc> Me;
  float runwait = 5;  // new needs rest for so many seconds
  float needdt = 0;

  NpcNeeds() = default;
  explicit NpcNeeds(Npc* npc) : Me(npc) {}
  void AddNeed(NeedBase* need);
  NeedBase* GetNeed(g_emNeedType type) const { return m_mapNeeds.get(int(type)); }
  float GetNeedValue(g_emNeedType type) const;  // 100 when it has no such need
  int GetNeedLevel(g_emNeedType type) const;    // 0 when it has no such need
  float AddNeedValue(g_emNeedType type, float value);
  void Step(float dt);
  void GetSaveData(SL_Npc* data) const;
  void AfterLoad(SL_Npc* data);
};

}  // namespace Tolvaran
