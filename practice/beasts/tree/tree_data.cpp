/*
 * Holds what the nodes of a tree pass to each other and remember. Intermediate data are small
 * typed values under names; decisions and cooldowns are kept with times from the world's clock.
 * Create turns script and game values into data, and GetValue turns them back.
 */
#include "practice/beasts/tree/tree_data.h"

#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "things/thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

static Ref<TreeIntermediateData> datum(const char* type, int n, const Str& s = {}, float f = 0) {
  auto made = make<TreeIntermediateData>();
  made->type = type;
  made->n = n;
  made->s = s;
  made->f = f;
  return made;
}

Ref<TreeIntermediateData> TreeIntermediateData::Create(const Value& v) {
  // Numbers, keys and ids of things and areas share n, so the type letter alone tells them apart.
  if (v.kind() == Kind::Int64) return datum("i", int(v.toWhole()));
  if (v.kind() == Kind::Double) return datum("f", 0, {}, float(v.toDouble()));
  if (v.kind() == Kind::Text) return datum("s", 0, v.toText());
  if (v.kind() != Kind::Object) return nullptr;
  // Things and areas are kept by id, and thing() and GetValue look them up anew each time.
  if (auto found = as<Thing>(v.counted())) return datum("I", found->ID);
  if (auto area = as<AreaBase>(v.counted())) return datum("A", area->ID);
  // A ready datum is taken as it is, not copied, which lets one from CreateKey keep its type.
  return as<TreeIntermediateData>(v.counted());
}
Ref<TreeIntermediateData> TreeIntermediateData::CreateKey(int key) { return datum("K", key); }
Ref<TreeIntermediateData> TreeIntermediateData::Copy() const { return datum(type.c_str(), n, s, f); }

Thing* TreeIntermediateData::thing() const { return get_IsThing() ? ThingMgr::Instance->FindThingByID(n) : nullptr; }

Value TreeIntermediateData::GetValue() const {
  if (get_IsKey() || get_IsInt()) return n;
  if (get_IsArea()) return AreaMgr::Instance->FindAreaByID(n);
  if (get_IsString()) return s;
  if (get_IsFloat()) return f;
  return thing();
}

static double now() { return World::Instance->TolSecondD; }
// An empty name or "_" in a row means that nothing is stored or read.
static bool legal(const Str& k) { return !k.empty() && k != "_"; }

void TreeData::WriteRecord(const Str& key, const Str& value) {
  decisionRecord[key] = value;
  lastdrt = now();
}

// The next question becomes likelier for half a day.
bool TreeData::CheckDecisionRPassTime() const {
  constexpr double Certain = 300;
  double passed = now() - lastdrt;
  // With no decision yet the answer is yes. After 150 seconds the rate is 0.5, and from 300 on it
  // is certain.
  return lastdrt <= 0 || passed >= Certain || World::RandomRate(float(passed / Certain));
}

TreeIntermediateData* TreeData::GetIData(const Str& k) const {
  return legal(k) ? IntermediateData.get(k).get() : nullptr;
}
void TreeData::AddIData(const Str& k, const Value& value) {
  if (!legal(k)) return;
  // A value of an unsupported kind leaves the older datum in place.
  if (auto made = TreeIntermediateData::Create(value)) IntermediateData[k] = made;
}

bool TreeData::CheckCD(const Str& k, double cdTime) const {
  if (!cdRecord.ContainsKey(k)) return true;
  // A time of zero or less asks for the usual one. If there is none, it stays as it is and the
  // check passes.
  if (LsCD* usual = cdTime <= 0 ? LingShouMgr::Instance->GetLsCD(k) : nullptr) cdTime = usual->Sec;
  return cdTime <= now() - cdRecord.get(k);
}
void TreeData::SetCD(const Str& k) { cdRecord[k] = now(); }

}  // namespace Tolvaran

#include "practice/beasts/tree/tree_data.inc"
