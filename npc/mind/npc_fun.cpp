/*
 * Picks a pastime the NPC can start now, preferring the kinds it is least tired of. AddFun fills
 * the list, AddTired raises the weariness of a kind, Step lets it fade, and GetFun reads both to
 * find a job.
 */
#include "npc/mind/npc_fun.h"

#include "game/world.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "save/records/sl_npc.h"
#include "work/jobs/fun_define.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

void NpcFun::AddFun(const Str& name) {
  Ref<FunBase> fun = FunDefine::Instance->CreateFun(name);
  if (!fun) return;
  // Ids start at 1, which leaves 0 free for choose to report that nothing was found.
  fun->ID = sID++;
  m_lisFuns.Add(fun);
}

FunBase* NpcFun::GetFunBase(int id) const {
  return m_lisFuns.Find([&](auto& fun) { return fun->ID == id; });
}

void NpcFun::AddTired(const Str& type, float value) {
  m_mapTired[type] = std::clamp(GetTired(type) + value, LeastTired, MostTired);
}

Ref<JobBase> NpcFun::GetFun(Out<Ref<FunBase>> fun, bool nobuilding) {
  // Among equals the order changes from time to time.
  std::vector<std::pair<float, Ref<FunBase>>> order;
  for (auto& one : m_lisFuns) {
    if (one->FunDef->SexNeed != g_emNpcSex::None && one->FunDef->SexNeed != npc->get_Sex()) continue;
    auto place = order.begin() + World::RandomRange(0, int(order.size()) + 1);
    order.insert(place, {GetTired(one->FunDef->FunType), one});
  }
  // The sort must be stable, or the random places given to equally tiring pastimes would not
  // count.
  std::stable_sort(order.begin(), order.end(), [](auto& a, auto& b) { return a.first < b.first; });
  for (auto& [tired, one] : order) {
    if (nobuilding && !one->FunDef->NeedBuilding.empty()) continue;
    if (Ref<JobBase> job = one->TryGetJob(npc)) {
      fun = one;
      return job;
    }
  }
  fun = nullptr;
  return nullptr;
}

void NpcFun::Step(float dt) {
  tt -= dt;
  if (tt > 0) return;
  // One pass takes off 0.001 however long dt was, so going from 0.85 down to -0.2 takes about 1050
  // passes.
  tt = 1;
  for (auto& [type, tired] : m_mapTired) tired = std::max(tired - 0.001f, LeastTired);
}

void NpcFun::GetSaveData(SL_Npc* data) const {
  for (auto& [type, tired] : m_mapTired) data->Funs[type] = tired;
}
void NpcFun::AfterLoad(SL_Npc* data) {
  // Kinds that the save does not list keep their present value.
  for (auto& [type, tired] : data->Funs) m_mapTired[type] = tired;
}

Ref<JobBase> NpcFun::choose(Npc* npc, Out<int> fun, bool nobuilding) {
  if (!npc->Fun) return nullptr;
  Ref<FunBase> chosen;
  auto job = npc->Fun->GetFun(chosen, nobuilding);
  fun = chosen ? chosen->ID : 0;
  return job;
}

}  // namespace Tolvaran

#include "npc/mind/npc_fun.inc"
