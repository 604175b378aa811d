#pragma once
#include "lua/lua_mgr.h"
#include "lua/story_lua_helper.h"

namespace Tolvaran {

// Scripts know the story as "story" while this lives.
class StoryGlobal {
 public:
  explicit StoryGlobal(StoryLuaHelper* story) : known_(story) {
    if (known_) LuaMgr::Instance->SetGlobal("story", story);
  }
  ~StoryGlobal() {
    if (known_ && LuaMgr::Instance) LuaMgr::Instance->SetGlobal("story", Value());  // else it has ended the game
  }
  StoryGlobal(const StoryGlobal&) = delete;
  StoryGlobal& operator=(const StoryGlobal&) = delete;

 private:
  bool known_;
};

}  // namespace Tolvaran
