#include "npc/mind/npc_needs.h"

#include "core/containers/fetch.h"
#include "npc/enums/need_type.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/mind/mind_needs.h"
#include "npc/npc.h"
#include "save/records/sl_npc.h"

namespace Tolvaran {

static constexpr float STEP = 0.5f;  // seconds

void NpcNeeds::AddNeed(NeedBase* need) {
  Ref<NeedBase> kept = need;
  need->begin();
  m_mapNeeds[int(need->NeedType)] = kept;
}

float NpcNeeds::GetNeedValue(g_emNeedType type) const {
  NeedBase* need = GetNeed(type);
  return need ? need->get_RealValue() : 100;
}

int NpcNeeds::GetNeedLevel(g_emNeedType type) const {
  NeedBase* need = GetNeed(type);
  return need ? need->GetLevel() : 0;
}

float NpcNeeds::AddNeedValue(g_emNeedType type, float value) {
  if (type == g_emNeedType::Practice && value > 0 && Me->get_ThinkableAnimal()) Me->A2H->QiZhiPassTime += value;
  NeedBase* need = GetNeed(type);
  if (!need) return 0;
  if (value != 0) need->ChangeValue(need->get_Value() + value);
  return need->get_Value();
}

void NpcNeeds::Step(float dt) {
  if (runwait > 0) {
    runwait -= dt;
    return;
  }
  needdt += dt;
  if (needdt < STEP) return;
  float t = std::exchange(needdt, 0);
  for (auto& [type, need] : m_mapNeeds) fetch(need.get());
  for (auto& [type, need] : m_mapNeeds) need->Step(t);
}

void NpcNeeds::GetSaveData(SL_Npc* data) const {
  for (auto& [type, need] : m_mapNeeds) data->NeedData[g_emNeedType(type)] = {need->get_Value(), need->fParam};
}

void NpcNeeds::AfterLoad(SL_Npc* data) {
  if (auto mind = as<MindStateNeed>(GetNeed(g_emNeedType::MindState))) mind->MindLevelUp();  // a god's goes above 100
  if (data->Needs) {                                                                         // as old games saved them
    for (auto& [type, value] : data->Needs) {
      if (NeedBase* need = GetNeed(type)) need->ChangeValue(value);
    }
    return;
  }
  for (auto& [type, values] : data->NeedData) {
    NeedBase* need = GetNeed(type);
    if (need && values.Count() > 1) need->ChangeValue(values[0], values[1]);
  }
}

}  // namespace Tolvaran

#include "npc/mind/npc_needs.inc"
