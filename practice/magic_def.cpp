/*
 * Answers what a power is called on for: its description, its targets and its costs, some of them
 * worked out by Lua texts from the def.
 */
#include "practice/magic_def.h"

#include "core/text/string_util.h"
#include "engine/app/guarded.h"
#include "lua/lua_mgr.h"
#include "npc/npc.h"
#include "practice/enums/magic_target.h"

namespace Tolvaran {

Str MagicDef::get_Desc() const {
  Str special = DLCDesc ? DLCDesc->GetValid() : Str();
  return special.empty() ? _Desc : special;
}

bool MagicDef::CheckTarget(g_emMagicTarget t) {
  // "Npc|Item" is joined into one mask on first use and kept. None asks the opposite: whether no
  // target is named.
  if (!m_target && !SelectTarget.empty()) {
    for (auto kind : splitText(SelectTarget, "|")) m_target |= int(KStringUtl::toValue<g_emMagicTarget>(kind));
  }
  return t == g_emMagicTarget::None ? m_target == 0 : (int(t) & m_target) > 0;
}

// Whoever lists all powers of somebody asks for their costs: an error in one ends no list.
float MagicDef::cost(const Str& script, float plain, Npc* npc) const {
  if (script.empty()) return plain;
  Value cost;
  Engine::guarded(Name.sv(), [&] {
    cost = LuaMgr::Instance->NpcDoLuaWithResult(npc, script, {{"magic", Value(const_cast<MagicDef*>(this))}});
  });
  // A script that fails or gives no number falls back to the plain cost.
  return cost.isNumber() ? float(cost.toDouble()) : plain;
}

Ref<MagicExtraCost> MagicDef::GetECost(Npc* npc) {
  if (LuaGetCost.empty()) return nullptr;
  auto cost = make<MagicExtraCost>();
  Engine::guarded(Name.sv(), [&] {
    LuaMgr::Instance->NpcDoLua(npc, LuaGetCost, {{"rs", Value(cost)}, {"magic", Value(this)}});
  });
  // The script fills the object passed as "rs"; left empty, it counts as no cost.
  return cost->costs.empty() ? nullptr : cost;
}

}  // namespace Tolvaran

#include "practice/magic_def.inc"
