#include "practice/magic_def.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "lua/lua_mgr.h"
#include "npc/npc.h"
#include "npc/property_mgr.h"
#include "practice/enums/magic_target.h"
#include "practice/practice_mgr.h"

namespace Tolvaran {

// --- Definitions ---

Str MagicDef::get_Desc() const {
  Str special = DLCDesc ? DLCDesc->GetValid() : Str();
  return special.empty() ? _Desc : special;
}

bool MagicDef::CheckTarget(g_emMagicTarget t) {
  if (!m_target && !SelectTarget.empty()) {
    for (auto kind : splitText(SelectTarget, "|")) m_target |= int(KStringUtl::toValue<g_emMagicTarget>(kind));
  }
  return t == g_emMagicTarget::None ? m_target == 0 : (int(t) & m_target) > 0;
}

float MagicDef::cost(const Str& script, float plain, Npc* npc) const {
  if (script.empty()) return plain;
  Value cost = LuaMgr::Instance->NpcDoLuaWithResult(npc, script, {{"magic", Value(const_cast<MagicDef*>(this))}});
  return cost.isNumber() ? float(cost.toDouble()) : plain;
}

Ref<MagicExtraCost> MagicDef::GetECost(Npc* npc) {
  if (LuaGetCost.empty()) return nullptr;
  auto cost = make<MagicExtraCost>();
  LuaMgr::Instance->NpcDoLua(npc, LuaGetCost, {{"rs", Value(cost)}, {"magic", Value(this)}});
  return cost->costs.empty() ? nullptr : cost;
}

// --- Further costs: what a spirit beast has gathered ---

namespace {

struct Store {
  const char* key;
  const char* measure;
  bool nutrition;
  float least = 0;
};
constexpr Store STORES[] = {
    {"LcGrowth", "GrowPercent", false}, {"LcNeiDan", "NeiDan", false},    {"LcShuFa", "ShuFa", false},
    {"LcQiGan", "QiGan", false},        {"LcHuTi", "HuTi", false},        {"LcLingZhi", "LingZhi", false, 100},
    {"LcNeiDanNu", "NeiDan", true},     {"LcShuFaNu", "ShuFa", true},     {"LcQiGanNu", "QiGan", true},
    {"LcHuTiNu", "HuTi", true},         {"LcLingZhiNu", "LingZhi", true},
};

Str measureName(const char* measure) {
  PropertyDef* property = PropertyMgr::Instance->GetDef(LsData::GetPropertyNameByP(measure));
  return property ? property->DisplayName : Str(measure);
}

// Definitions come from mods, too: a name stays a name.
Str scriptText(const Str& name) {
  std::string safe;
  for (char c : name.sv()) {
    if (std::isalnum(static_cast<unsigned char>(c)) || c == '_') safe += c;
  }
  return safe;
}

template <class Use>
void eachCost(MagicExtraCost* cost, Use use) {
  if (!cost) return;
  for (const Store& store : STORES) {
    if (Value* v = cost->costs.find(store.key)) use(store, float(v->toDouble()));
  }
}

bool pays(const Store& store, Npc* npc, float v) {
  if (!npc->get_IsLingShou()) return false;
  if (store.nutrition) return true;
  float has = npc->LsInfo->get(store.measure, npc);
  return has >= store.least && has >= v;
}

}  // namespace

List<Str> MagicCostCheck::BuildSortk(const Dict<Str, Value>& costs) {
  auto keys = List<Str>::make();
  for (const Store& store : STORES) {
    if (costs.ContainsKey(store.key)) keys.Add(store.key);
  }
  return keys;
}

bool MagicCostCheck::Check(MagicExtraCost* cost, Npc* npc) {
  bool all = true;
  eachCost(cost, [&](const Store& store, float v) { all &= pays(store, npc, v); });
  return all;
}

void MagicCostCheck::Cost(MagicExtraCost* cost, Npc* npc) {
  eachCost(cost, [&](const Store& store, float v) {
    if (!npc->get_IsLingShou()) return;
    LsData* beast = npc->LsInfo;
    store.nutrition ? beast->Nurtition->set(store.measure, beast->Nurtition->get(store.measure) - v)
                    : beast->AddP(npc, store.measure, -v);
  });
}

Str MagicCostCheck::GetDesc(MagicExtraCost* cost, Npc* npc) {
  if (!cost || cost->costs.isNull()) return nullptr;
  std::string text;
  eachCost(cost, [&](const Store& store, float v) {
    if (store.nutrition) return;
    float has = npc->get_IsLingShou() ? npc->LsInfo->get(store.measure, npc) : 0;
    Str name = measureName(store.measure);
    std::string line = store.least > 0
                           ? formatText(TFMgr::Get("{0}：{1:N0}({2:N0})(最低需要有:{3:N0})"), name, v, has, store.least)
                           : formatText("{0}：{1:N0}({2:N0})", name, v, has);
    text += "\n" + (pays(store, npc, v) ? line : "[color=#FF0000]" + line + "[/color]");
  });
  return text;
}

// --- The script that does the work ---

void MagicBase::Init(const Str& defname) {
  def = PracticeMgr::Instance->GetMagicDef(defname);
  if (!def) return;
  auto made = LuaMgr::Instance->Run(
      formatText("return GameMain:GetMod('MagicHelper'):NewMagicClass('{0}')", scriptText(def->ClassName)));
  auto table = made.empty() ? nullptr : as<LuaTable>(made[0].counted());
  if (!table) {
    KLog::Err("{0} Error", defname);
    return;
  }
  GLuaTable::Init(table);
  CallFunctionNoRs("Init");
}

bool MagicBase::TargetCheck(int key, Thing* t) { return CallFunction<bool>("TargetCheck", key, t); }
bool MagicBase::EnableCheck(Thing* t) { return CallFunction<bool>("EnableCheck", t); }
void MagicBase::MagicEnter(const List<int>& ids, bool isthing) { CallFunctionNoRs("MagicEnter", ids, isthing); }
int MagicBase::MagicStep(float dt, float keep) { return CallFunction<int>("MagicStep", dt, keep); }
void MagicBase::MagicLeave(bool success) { CallFunctionNoRs("MagicLeave", success); }
Str MagicBase::GetSaveData() { return CallFunction<Str>("GetSaveData"); }
float MagicBase::GetProgress() { return CallFunction<float>("GetProgress"); }
void MagicBase::LoadData(const Str& txt, const List<int>& ids, bool isthing) {
  CallFunctionNoRs("LoadData", txt, ids, isthing);
}

}  // namespace Tolvaran

#include "practice/magic_def.inc"
