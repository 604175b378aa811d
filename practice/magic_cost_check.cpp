// Further costs of a power: what a spirit beast has gathered.
#include "practice/magic_cost_check.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "npc/npc.h"
#include "practice/beasts/ling_shou_mgr.h"

namespace Tolvaran {

namespace {

// Ties a cost's key to the measure of the beast that pays it. One measure can stand behind two
// keys, one for its nutrition.
struct Store {
  const char* key;
  const char* measure;
  bool nutrition;
  // The beast must have this much however small the cost: a LingZhi cost of 20 is refused at 90
  // and met at 100.
  float least = 0;
};
constexpr Store STORES[] = {
    {"LcGrowth", "GrowPercent", false}, {"LcNeiDan", "NeiDan", false},    {"LcShuFa", "ShuFa", false},
    {"LcQiGan", "QiGan", false},        {"LcHuTi", "HuTi", false},        {"LcLingZhi", "LingZhi", false, 100},
    {"LcNeiDanNu", "NeiDan", true},     {"LcShuFaNu", "ShuFa", true},     {"LcQiGanNu", "QiGan", true},
    {"LcHuTiNu", "HuTi", true},         {"LcLingZhiNu", "LingZhi", true},
};

// Goes by the table and not by the dictionary, so the order is fixed and keys the table lacks are
// passed over. A null cost has no entries, so Check lets it through.
template <class Use>
void eachCost(MagicExtraCost* cost, Use use) {
  if (!cost) return;
  for (const Store& store : STORES) {
    if (Value* v = cost->costs.find(store.key)) use(store, float(v->toDouble()));
  }
}

bool pays(const Store& store, Npc* npc, float v) {
  if (!npc->get_IsLingShou()) return false;
  // A nutrition cost never refuses a beast; it is only taken off in Cost.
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
    // Takes without asking whether there is enough, so Check has to come first.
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
    // Nutrition costs stay out of the text, and so does everything for somebody without beast
    // data.
    if (store.nutrition || !npc->LsInfo) return;
    float has = npc->LsInfo->get(store.measure, npc);
    Str name = LingShouMgr::GetPName(store.measure);
    std::string line = store.least > 0
                           ? formatText(TFMgr::Get("{0}：{1:N0}({2:N0})(最低需要有:{3:N0})"), name, v, has, store.least)
                           : formatText("{0}：{1:N0}({2:N0})", name, v, has);
    // Red marks what can't be paid, by the same test that Check uses. The line break comes first,
    // so the text can follow another.
    text += "\n" + (pays(store, npc, v) ? line : "[color=#FF0000]" + line + "[/color]");
  });
  return text;
}

}  // namespace Tolvaran

#include "practice/magic_cost_check.inc"
