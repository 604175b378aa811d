#pragma once
// How the game's values look in Lua. Used by the files of this folder only.
#include <lua5.3/lua.hpp>
#include <unordered_set>

#include "core/files/script_reach.h"
#include "core/script/faults.h"
#include "core/script/first_values.h"
#include "core/script/limits.h"
#include "core/script/looked_at.h"
#include "core/script/lua_env.h"
#include "core/script/misspelt.h"
#include "core/script/sandbox.h"
#include "core/state/puts_back.h"
#include "core/tables/storage.h"

namespace Tolvaran::Lua {

// All userdata of ours begin with this.
enum class BoxKind : uint64_t {
  Object = 0x546f6c766172616e,  // no other library's userdata begins like this
  Container,
  Function,
  Vector
};
struct Box {
  BoxKind kind;
  Object* object;       // null for vectors
  bool isPart = false;  // read from a definition
  bool isNew = false;   // made for a script: only what that does brings it into the game
};
struct ContainerBox : Box {
  bool isLent;      // it is the game's own: a script that changes it, or hands it on, gets its own in its place
  bool isFromCall;  // the lists within may be the game's
};
struct VectorBox : Box {
  Kind type;
  float v[4];
};

Box* boxAt(lua_State* L, int index);  // null if it is something else
Object* objectAt(lua_State* L, int index);
// A script's error if it is something else, or has let go of its object: finalizers can still see such a one.
Box& checkBox(lua_State* L, int index, BoxKind kind);

bool isHeld(lua_State* L, const Object* object);  // by a script, or until the next collection

// Whether it outlives the game, as definitions do, or is a part of such an object. What scripts write there is taken
// back when their game ends, or a journey begins: the next start has them do it again. What they make themselves stays
// whole, as people take it along.
bool isOfLasting(const Box& box);
void notePart(lua_State* L, int index);  // what was read of the value at the index lies on top

// For the objects that were made for a script which only looks at them: what an operation may have made is pushed, what
// was read of the value at the index lies on top, or a script does more with this value than to look.
void pushMade(lua_State* L, const Method& operation, const Object* self, const Value& made);
void readLookedAt(lua_State* L, int index, int results);
void useLookedAt(lua_State* L, int index);

void push(lua_State* L, const Value& value);
void push(lua_State* L, const Type& type, const void* place);  // a member or an element
void pushObject(lua_State* L, Object* object);
void pushContainer(lua_State* L, Container* container);
// What an operation gives: the list may be the one in which the game keeps all people, and scripts take out of theirs
// what they don't look for.
void pushLent(lua_State* L, Container* container, bool isLent);
void pushFunction(lua_State* L, Callable* function);
void pushVector(lua_State* L, const Value& value);
Value pull(lua_State* L, int index);
Value pullGiven(lua_State* L, int index);  // what a script hands to the game: see ScriptBearer
Container* pullContainer(lua_State* L, int index);
Value pullVector(const VectorBox& box);

// Registry entries, by the address of these.
extern const char cacheKey;

// All that belongs to an environment.
struct Link : LuaLink, std::enable_shared_from_this<Link> {
  bool isSandbox = false;
  std::unordered_set<const void*> readOnly;    // members of objects
  std::unordered_set<const void*> registries;  // members, and operations that give their lists
  Missed missed;
  std::unordered_map<std::string, std::string> meant;  // by what was lacking
  ScriptLimits limits;
  FirstValues firstValues;
  LookedAt lookedAt;
  // The tables that were given to operations which run now, and the list, set or dictionary made from each
  struct Given {
    LuaTable* table;
    Ref<Container> list;
    List<Value> content;  // at first
  };
  std::vector<Given> given;
  bool hasEnded = false;  // while a script of it still runs: whoever called that closes it
};
inline Link& linkOf(lua_State* L) { return **static_cast<Link**>(lua_getextraspace(L)); }

// The userdata for a counted object: the same one as long as a script has it. `setMetatable` is called for new ones,
// with the userdata on top.
template <class F>
void pushCached(lua_State* L, const void* key, const auto& made, F setMetatable) {
  lua_rawgetp(L, LUA_REGISTRYINDEX, &cacheKey);
  if (lua_rawgetp(L, -1, key) == LUA_TNIL) {
    lua_pop(L, 1);
    new (lua_newuserdata(L, sizeof(made))) auto(made);
    retain(made.object);
    setMetatable();
    lua_pushvalue(L, -1);
    lua_rawsetp(L, -3, key);
  }
  lua_remove(L, -2);
}

// Throws when scripts and the game have called one another so deeply that the program's stack is half full. Lua only
// counts the calls within a coroutine.
void checkDepth();

void pushError(lua_State* L, const std::exception& error);

// Runs game code for a script: its exceptions become script errors, raised when nothing is left to destroy. So the code
// itself must raise none.
template <class F>
int guarded(lua_State* L, F run) {
  Link& link = linkOf(L);
  int results = -1;
  {
    ScriptLimits::GameRuns unhindered(link.limits, L);
    ScriptActs acts(link.isSandbox);
    try {
      if (link.hasEnded) throw std::runtime_error("the game that this script belongs to has ended");
      checkDepth();
      if (link.isSandbox)
        results = Faults::survive([](void* work) -> int { return (*static_cast<F*>(work))(); }, &run);
      else
        results = run();
    } catch (const std::exception& e) { pushError(L, e); }
  }
  if (link.limits.isLost()) link.limits.leaveLost();
  if (link.limits.overran()) link.limits.check(L);  // an error, also if the game has caught it
  return results >= 0 ? results : lua_error(L);
}

// The arguments of a call, converted. Few enough stand on the stack.
class Arguments : PutsBack {
 public:
  Arguments(lua_State* L, int first);
  ~Arguments() override;
  const Value* begin() const { return values_; }
  int count() const { return count_; }
  void takeBack() const;  // puts into the script's tables what became of their lists

 private:
  static constexpr int Few = 8;
  explicit Arguments(Link& link)
      : values_(reinterpret_cast<Value*>(few_)), link_(link), firstGiven_(link_.given.size()) {}

  alignas(Value) char few_[Few * sizeof(Value)];
  Value* values_;
  int count_ = 0;
  Link& link_;
  const size_t firstGiven_;
};

inline bool isStatic(const Method::Form& form) { return form.def->flags & Static; }

// The limits of a sandbox; elsewhere they allow everything.
bool isClosed(lua_State* L, const Class& owner, std::string_view method);
// Throws if it is nil where the type is an object's, or a number that the type's enumeration doesn't have.
void refuseWrong(lua_State* L, int index, const Type& type, const char* place);

// For lists, sets and dictionaries that are closed to scripts: these get their own, and can't change the game's through
// it. Gives the number of results.
int pushCopy(lua_State* L, Object* container);

// To the value on top, which is taken. Scripts may have filled their table so that this never ends.
void setGlobal(lua_State* L, std::string_view name);

// Null if the environment is lost, where the game goes on without scripts. Throws if it has ended.
lua_State* stateOf(const LuaSlot& slot);

// Leaves the function that a text of code makes, or what is wrong with the text. The limits hold for it too.
bool loadText(lua_State* L, std::string_view text, const std::string& name);

int releaseBox(lua_State* L);
int callMethod(lua_State* L, const Method& method, Object* self, int firstArgument);
void openNames(lua_State* L);                         // the table CS
void openVectors(lua_State* L);                       // CS.Tolvaran.Vector3 and its like
bool pushStaticMember(lua_State* L, const Class& c);  // whose name stands at 2; false: there is none
// An operation of the class `owner`, as objects of the class `of` have it
void pushMethodCall(lua_State* L, const Class* owner, const Method* method, const Class* of);

}  // namespace Tolvaran::Lua
