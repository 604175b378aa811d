/*
 * Times single Lua operations on a Beast, in a plain environment or a sandboxed one. The script is
 * compiled once and returns a function, and only calls of that function are timed.
 */
#include "bench/core/beast.h"
#include "core/script/lua_env.h"
#include "core/script/sandbox.h"

namespace Tolvaran {

// One item is one turn of the script's loop, whose own cost the case "empty" shows.
static void Script(benchmark::State& state, const char* work, bool isMod = false) {
  auto env = make<LuaEnv>();
  if (isMod) makeSandbox(*env);
  auto beast = make<Beast>();
  // The beast is its own young, so that young[0] finds an object. This ring is cut again after the
  // loop.
  beast->Young.Add(beast);
  env->SetGlobal("me", beast);
  std::string text =
      "local me, young, x = me, me.Young; return function() for i = 1, 10000 do " + std::string(work) + " end end";
  auto run = env->DoString(text)[0].to<Action<>>();
  for (auto _ : state) run();
  state.SetItemsProcessed(state.iterations() * 10000);
  beast->Young.Clear();
  env->Dispose();
  releaseEnded();
}
BENCHMARK_CAPTURE(Script, empty, "");
BENCHMARK_CAPTURE(Script, emptyInMod, "", true);
BENCHMARK_CAPTURE(Script, readField, "x = me.Age");
// Mother is never set here, so this reads an empty reference.
BENCHMARK_CAPTURE(Script, readObject, "x = me.Mother");
BENCHMARK_CAPTURE(Script, writeField, "me.Age = i");
BENCHMARK_CAPTURE(Script, readElement, "x = young[0]");
BENCHMARK_CAPTURE(Script, call, "x = me:GetAge()");
BENCHMARK_CAPTURE(Script, callWithTwoTexts, "me:Rename('wolf', 'wood')");

}  // namespace Tolvaran
