#include "npc/mind/npc_relation.h"

#include "core/containers/fetch.h"
#include "core/text/name_hash.h"
#include "game/enums/event.h"
#include "game/game_time.h"
#include "game/once_begun.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_trait_defs.h"
#include "save/records/sl_npc_relatiom_data.h"
#include "things/thing_mgr.h"
#include "work/orders/ex_param.h"

namespace Tolvaran {

Npc* NpcRelation::me() const { return Mgr->me; }
void NpcRelation::tellFavour() { me()->raise(g_emEvent::ModifierFavour); }

static bool isOver(const NpcFavourDef& def, float age) { return def.Duration > 0 && age >= def.Duration * DaySeconds; }

void NpcRelationData::tellAges() {
  for (int i = 0; i < reasons_.Count(); ++i) {
    auto& age = ages_[size_t(i)];
    float& told = reasons_[i]->KeepTime;
    if (told != age.told) age.time = told;  // a script has set it
    told = age.told = age.time;
  }
}

void NpcRelationData::listReasons() {
  constexpr int Steps = 16;
  stepsUntilListed_ = Steps;
  tellAges();
  reasons_.Clear();
  ages_.clear();
  for (auto& [name, labels] : FavourLables)
    for (auto& label : labels) {
      reasons_.Add(label);
      ages_.push_back({label->def, label->KeepTime, label->KeepTime});
    }
}

// Reasons to like others pass, and move what is felt for them while they last.
void NpcRelation::Step(float) {
  if (!me()->get_IsPlayerThing()) return;
  float now = World::Instance->get_TolSecond();
  if (lastupdate == 0) lastupdate = now;
  float elapsed = now - lastupdate;
  if (elapsed < 1) return;
  lastupdate = now + World::RandomRange(0.f, 1.f);
  float speed = me()->GetPropertySecond(u"FavourChangeSpeedRate"_hash);
  if (foundAt_ != departures_) findMoving();
  for (int i = 0; i < moving_.Count(); ++i) {
    if (i + 3 < moving_.Count()) fetch(moving_[i + 3].get());
    Ref<NpcRelationData> data = moving_[i];
    if (--data->stepsUntilListed_ < 0) data->listReasons();
    data->AtRest = data->ages_.empty();
    if (data->AtRest) foundAt_ = -1;
    float timed = 0, lasting = 0, value = data->get_Value();
    bool passed = false;
    for (auto& age : data->ages_) {
      age.time += elapsed;
      if (isOver(*age.def, age.time))
        passed = true;
      else
        (age.def->Duration != 0 ? timed : lasting) += float(age.def->GetRealDef(value)->Value);
    }
    if (passed) dropPassed(data);
    data->CurValue = timed;
    data->AddValue = lasting;
    data->BaseValue = std::clamp(data->BaseValue + elapsed * timed * 0.0012f * speed, -100.f, 100.f);
  }
}

void NpcRelation::findMoving() {
  bool somebodyWent = std::exchange(forgotAt_, departures_) != departures_;
  foundAt_ = departures_;
  moving_.Clear();
  for (auto& [id, data] : m_mapRelations) {
    if (!data || (somebodyWent && !Npc::byId(id)))
      m_mapRelations.Remove(id);
    else if (!data->AtRest)
      moving_.Add(data);
  }
}

void NpcRelation::dropPassed(NpcRelationData* data) {
  data->tellAges();
  data->stepsUntilListed_ = 0;
  for (auto& [name, labels] : data->FavourLables) {
    if (!labels.RemoveAll([](auto& label) { return isOver(*label->def, label->KeepTime); }) || !labels.empty())
      continue;
    for (auto& [id, relation] : m_mapRelations)
      if (relation == data) labelsGone(Npc::byId(id), NpcMgr::Instance->GetFavourDef(name));
  }
  tellFavour();
}

NpcRelationData* NpcRelation::GetRelationData(Npc* npc) const {
  return npc && npc != me() ? m_mapRelations.get(npc->ID).get() : nullptr;
}

void NpcRelation::InitRelationData(Npc* npc) {
  if (npc == me() || m_mapRelations.get(npc->ID)) return;
  auto data = make<NpcRelationData>();
  data->npc = ExParam::Create(npc);
  m_mapRelations[npc->ID] = data;
  foundAt_ = -1;
}

float NpcRelation::GetCurFavour(Npc* npc) const {
  NpcRelationData* data = GetRelationData(npc);
  return data ? data->CurValue : 0;
}

FavourLable* NpcRelation::AddFavour(Npc* him, const Str& name, const Str& text) {
  if (!him || him == me()) return nullptr;
  NpcFavourDef* def = NpcMgr::Instance->GetFavourDef(name);
  if (!def) return nullptr;
  for (auto& trait : him->PropertyMgr->FeatureList) {
    if (def->MutexFeatures.Contains(trait->Name)) return nullptr;
  }
  InitRelationData(him);
  auto& relation = m_mapRelations[him->ID];
  auto& labels = relation->FavourLables[def->Name];
  if (labels.Count() >= def->MaxStack && def->MaxStack != UNSET) return nullptr;
  if (std::exchange(relation->AtRest, false)) foundAt_ = -1;
  relation->stepsUntilListed_ = 0;
  auto label = make<FavourLable>();
  label->npc = relation->npc;
  label->def = def;
  label->ExTxt = text;
  labels.Add(label);
  if (labels.Count() == 1 && def->RecordBeFavour > 0 && him->get_RelationData())
    him->get_RelationData()->AddBeFavour(me(), def->Name);
  tellFavour();
  return label;
}

void NpcRelation::RemoveFavour(Npc* him, const Str& name) {
  NpcRelationData* data = GetRelationData(him);
  NpcFavourDef* def = NpcMgr::Instance->GetFavourDef(name);
  if (!data || !def) return;
  auto labels = data->FavourLables.get(def->Name);
  if (!labels.empty()) RemoveFavour(him, labels[0]);
}

void NpcRelation::RemoveFavour(Npc* him, FavourLable* label) {
  NpcRelationData* data = GetRelationData(him);
  if (!data || !label) return;
  Ref<NpcFavourDef> def = label->def;
  auto labels = data->FavourLables.get(def->Name);
  if (!labels.Remove(label)) return;
  data->stepsUntilListed_ = 0;
  if (labels.empty()) labelsGone(him, def);
  tellFavour();
}

void NpcRelation::labelsGone(Npc* him, NpcFavourDef* def) {
  if (def && def->RecordBeFavour > 0 && him->get_RelationData())
    him->get_RelationData()->RemoveBeFavour(me(), def->Name);
}

void NpcRelation::AddBeFavour(Npc* npc, const Str& name) {
  auto& npcs = m_mapBeFavour[name];
  if (!npcs.Contains(npc)) npcs.Add(npc);
}
void NpcRelation::RemoveBeFavour(Npc* npc, const Str& name) { m_mapBeFavour.get(name).Remove(npc); }

void NpcRelation::RemoveAllFavour() {
  m_mapRelations.Clear();
  m_mapBeFavour.Clear();
  foundAt_ = -1;
}

void NpcRelation::RemoveNpcFavour(Npc* npc) {
  m_mapRelations.Remove(npc->ID);
  foundAt_ = -1;
  for (auto& [name, npcs] : m_mapBeFavour) npcs.Remove(npc);
}

// --- Saves ---

void NpcRelation::GetSaveData(SL_NpcPropertyMgr* record) {
  auto data = make<SL_NpcRelatiomData>();
  record->RelationData = data;
  data->Interactive = NpcInteractiveList;
  data->Cache = m_mapNameCache;
  for (auto& [id, relation] : m_mapRelations) {
    if (relation) relation->tellAges();
    if (ThingMgr::Instance->FindThingByID(id)) data->Relation[id] = relation;
  }
  if (!me()->get_IsSmartRace()) return;
  auto ids = [](const List<Ref<Npc>>& npcs) {
    auto list = List<int>::make();
    for (auto& npc : npcs) {
      if (npc->IsValid && npc->get_IsSmartRace()) list.Add(npc->ID);
    }
    return list;
  };
  for (auto& [name, npcs] : m_mapRelationShips) data->Ships[name] = ids(npcs);
  for (auto& [name, npcs] : m_mapBeFavour) data->BeFavour[name] = ids(npcs);
}

// Those who are there by now, beside whom he knows already
static void findOthers(NpcRelation& mine, const SL_NpcRelatiomData& data) {
  const auto eachNew = [](auto& known, const auto& saved, auto&& then) {
    for (auto& [name, ids] : saved) {
      List<Ref<Npc>>& list = known[name];
      if (!list) list = List<Ref<Npc>>::make();
      for (int id : ids)
        if (Npc* npc = Npc::byId(id); npc && !list.Contains(npc)) {
          list.Add(npc);
          then(npc, name);
        }
    }
  };
  eachNew(mine.m_mapRelationShips, data.Ships,
          [&](Npc* npc, const Str& name) { mine.m_mapRelationShipByNpc[npc->ID].Add(name); });
  eachNew(mine.m_mapBeFavour, data.BeFavour, [](Npc*, const Str&) {});
}

void NpcRelation::AfterLoad(SL_NpcPropertyMgr* record) {
  SL_NpcRelatiomData* data = record->RelationData;
  if (!data) return;
  findOthers(*this, *data);
  if (WorldMgr::Instance->FightLoading)  // a party is unpacked one by one
    OnceBegun::act([mine = Ref(this), data = Ref(data)] { findOthers(*mine, *data); });
  if (data->Interactive) NpcInteractiveList = data->Interactive;
  if (data->Relation) m_mapRelations = data->Relation;
  foundAt_ = -1;
  for (auto& [id, relation] : m_mapRelations)  // a mod that is gone takes its favours along
    for (auto& [name, labels] : relation->FavourLables) {
      labels.RemoveAll([](auto& label) { return !label || !label->def; });
      for (auto& label : labels) label->npc = relation->npc;
    }
  if (data->Cache) m_mapNameCache = data->Cache;
}

}  // namespace Tolvaran

#include "npc/mind/npc_relation.inc"
