// Operations that are declared and not built yet.
#include "things/elixir_gas_mgr.h"

namespace Tolvaran {

// Each body here only hands its own label to LATER, so arguments stay unnamed and no member
// changes. The same methods are defined in elixir_gas_mgr.cpp, and linking both would define them
// twice.
void ElixirGasMgr::InitConfig() { LATER("elixir gas mgr: init config"); }
void ElixirGasMgr::Step(float) { LATER("elixir gas mgr: step"); }
void ElixirGasMgr::Save(SL_GAME*) { LATER("elixir gas mgr: save"); }
void ElixirGasMgr::Load(SL_GAME*) { LATER("elixir gas mgr: load"); }
void ElixirGasMgr::AfterLoad2(SL_GAME*) { LATER("elixir gas mgr: after load2"); }
// The result of LATER is returned directly, so it must convert to bool here and to Str in
// chooseEffect.
bool ElixirGasMgr::get_Enable() const { return LATER("elixir gas mgr: enable"); }
void ElixirGasMgr::AddGas(g_emElementKind, float) { LATER("elixir gas mgr: add gas"); }
void ElixirGasMgr::ChangeGasByElixir(ThingDef*, int) { LATER("elixir gas mgr: change gas by elixir"); }
void ElixirGasMgr::ClearGas() { LATER("elixir gas mgr: clear gas"); }
void ElixirGasMgr::decay() { LATER("elixir gas mgr: decay"); }
void ElixirGasMgr::UpdateGasView() { LATER("elixir gas mgr: update gas view"); }
Str ElixirGasMgr::chooseEffect() const { return LATER("elixir gas mgr: choose effect"); }
void ElixirGasMgr::changeEffect(const Str&, bool) { LATER("elixir gas mgr: change effect"); }

}  // namespace Tolvaran
