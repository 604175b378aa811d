#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

class DamageInfo;

// A formation that stands: several people fight as one, led by the one at its core.
class Zhen : public Object {
  GAME_CLASS(Zhen)
 public:
  SAVED float MagicPowerK_Normal = 1;
  SAVED float FabaoPowerK_Normal = 1;
  SAVED List<int> revealNpcIds;  // members that enemies can see and hit
  SAVED float RevealTime = 0;
  List<Ref<Npc>> npcInZhen;
  Ref<Npc> coreNpc;

  Npc* RandomNpc(bool /*exceptCore*/ = false) {
    LATER("choose a member of a formation");
    return nullptr;
  }
};

class ZhenMgr : public IManagerModule {
  GAME_CLASS(ZhenMgr)
 public:
  static inline Ref<ZhenMgr> Instance;

  Zhen* GetZhen(Npc*) {
    LATER("find the formation of somebody");
    return nullptr;
  }
  bool IsZhenNodeReveal(Zhen*, Npc*) { return LATER("see who is revealed in a formation"), false; }
  bool ChangeZhen(Zhen*, Npc* /*core*/) { return LATER("change the core of a formation"), false; }
  float HitZhen(Zhen*, float v, DamageInfo*, Npc* /*hit*/) { return LATER("spread damage in a formation"), v; }
  int GetZRPoint(Zhen*) { return LATER("points of a formation"), 0; }
  void CostZhenRPoint(Zhen*, int) { LATER("spend points of a formation"); }
  float GetZhenSkillCostLing(Zhen*, FightSkillDef*) { return LATER("cost of a formation's skill"), 0; }
  void RecoverZhenSkillCD(Zhen*) { LATER("shorten waits in a formation"); }
  void AddLing2Zhen(Zhen*, float /*ling*/, bool /*average*/) { LATER("ling of a formation"); }
  void BoardcastToZhenNode(Zhen*, const Str& /*info*/, const Str& /*v*/) { LATER("tell the members of a formation"); }
  void OnZhenLingAdd(Npc*, float) { LATER("ling of a member of a formation"); }
  void OnZhenNpcPosChange(Npc*) { LATER("move in a formation"); }
  void OnNpcLostAct(Npc*) { LATER("formations without a member"); }
  void OnNpcDeath(Npc*) { LATER("formations after a death"); }
  void BrokenNpcNode(Npc*) { LATER("break a place of a formation"); }
  List<int> GetSchemeIdsFromCoreNpcId(int) { return {}; }
};

}  // namespace Tolvaran
