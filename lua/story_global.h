#pragma once
#include "core/state/puts_back.h"
#include "lua/lua_mgr.h"
#include "lua/story_lua_helper.h"

namespace Tolvaran {

// Scripts know the story as "story" while this lives.
class StoryGlobal {
 public:
  explicit StoryGlobal(StoryLuaHelper* story) : known_(story) {
    if (known_) LuaMgr::Instance->SetGlobal("story", story);
  }

 private:
  bool known_;
  AtEnd<> end_{[this] {
    if (known_ && LuaMgr::Instance) LuaMgr::Instance->SetGlobal("story", Value());  // else it has ended the game
  }};
};

}  // namespace Tolvaran
