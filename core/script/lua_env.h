#pragma once
#include <stdexcept>

#include "core/script/lua_ref.h"

namespace Tolvaran {

// An error raised by a script, or while compiling one: "file:line: message", followed by the calls that led there.
struct LuaError : std::runtime_error {
  LuaError(const std::string& message, const std::string& calls)
      : std::runtime_error((heard ? heard(message, calls) : "") + message + "\n" + calls), message(message) {}
  std::string message;
  // Is told of every error, wherever it is caught. Gives "FILE:LINE: " if it knows more of the place than the message.
  static inline std::string (*heard)(const std::string& message, const std::string& calls) = nullptr;
};

// One Lua environment with the game's classes in the global table CS: CS.Tolvaran.ThingMgr.Instance.
// Objects, lists and callbacks that scripts got from the game are held by them until their garbage is collected.
class LuaEnv : public Object {
  GAME_CLASS(LuaEnv)
 public:
  LuaEnv();
  ~LuaEnv() override;
  // Ends it. Tables and functions that the game still holds fail when they are used, and do no harm.
  GAMES_OWN void Dispose();
  // Which script was stuck, so that the environment is used no more; null if none was.
  HIDDEN Str whyLost() const;

  // Compiles and runs a text; the name stands in error messages. Returns all results.
  HIDDEN std::vector<Value> DoString(std::string_view text, const Str& chunkName = "chunk",
                                     LuaTable* globals = nullptr);
  HIDDEN Value GetGlobal(std::string_view name);
  HIDDEN void SetGlobal(std::string_view name, const Value& value);
  HIDDEN Ref<LuaTable> NewTable();

  // The only source of modules for `require`. It throws if there is no such module.
  using Loader = std::function<std::string(const Str& module)>;
  HIDDEN void SetLoader(Loader loader);
  // A step of garbage collection.
  HIDDEN void Tick();
  // How many objects were made for scripts that have only looked at them, and those of them that no script has any
  // more.
  HIDDEN size_t lookedAt() const;
  HIDDEN std::vector<Ref<Object>> takeForgotten();

  HIDDEN lua_State* state() const { return link_->state; }

 private:
  std::shared_ptr<LuaLink> link_;
};

}  // namespace Tolvaran
