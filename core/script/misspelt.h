#pragma once
#include <string>
#include <string_view>

struct lua_State;

namespace Tolvaran {
class Class;
}

namespace Tolvaran::Lua {

// What a script last asked for in vain. As with any table of Lua it got nil, and only what it does with that may fail.
struct Missed {
  std::string name;
  const Class* owner = nullptr;  // or a namespace:
  std::string prefix;            // "Tolvaran."
};

// The name is the second value on the stack. These leave nil there, and return the number of results.
int missMember(lua_State* L, const Class& owner);
int missInContainer(lua_State* L);  // a list, set or dictionary
int missStatic(lua_State* L, const Class& owner);
int missInNamespace(lua_State* L, const std::string& prefix);

// Handles errors: behind "attempt to call a nil value (method 'Tel')" it adds who has no Tel, and what was meant.
int explainError(lua_State* L);

}  // namespace Tolvaran::Lua
