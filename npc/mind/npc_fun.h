#pragma once

namespace Tolvaran {

class FunBase;
class JobBase;
class Npc;
namespace SaveLoad {
class SL_Npc;
}  // namespace SaveLoad

// What an NPC does for fun, and how tired it is of each kind.
class NpcFun : public Object {
  GAME_CLASS(NpcFun)
 public:
  static constexpr float LeastTired = -0.2f, MostTired = 0.85f;

  int sID = 1;
  Ref<Npc> npc;
  Dict<Str, float> m_mapTired = Dict<Str, float>::make();
  List<Ref<FunBase>> m_lisFuns = List<Ref<FunBase>>::make();
  float tt = 0.1f;

  NpcFun() = default;
  explicit NpcFun(Npc* npc) : npc(npc) {}
  void AddFun(const Str& name);
  FunBase* GetFunBase(int id) const;
  float GetTired(const Str& type) const { return m_mapTired.get(type, LeastTired); }
  void AddTired(const Str& type, float value);
  // What it would enjoy most of what it can begin now.
  Ref<JobBase> GetFun(Out<Ref<FunBase>> fun, bool nobuilding = false);
  void Step(float dt);
  void GetSaveData(SL_Npc* data) const;
  void AfterLoad(SL_Npc* data);

  // The job of a pastime and its id; null for an NPC that has no pastimes.
  HIDDEN static Ref<JobBase> choose(Npc* npc, Out<int> fun, bool nobuilding);
};

}  // namespace Tolvaran
