#include "game/script_bearer.h"

#include "core/script/g_lua_table.h"
#include "engine/app/guarded.h"
#include "lua/lua_mgr.h"

namespace Tolvaran {

void replaceBearer(const Str& bearer, bool isGone) {
  endRulesOfFormer(bearer);
  try {
    Ref events = new GLuaTable(LuaMgr::Instance->GetModule("_Event"));
    events->tell("Replace", {bearer, isGone});
  } catch (const std::exception& e) { Engine::warnOnce(e.what()); }  // a mod has taken the module away
}

}  // namespace Tolvaran
