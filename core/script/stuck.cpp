// Scripts that are stuck within one instruction, where nothing of theirs can be ended
#include <link.h>

#include <csetjmp>

#include "core/script/allowance.h"
#include "core/script/binding.h"
#include "core/script/own_code.h"
#include "core/system/memory_shortage.h"

namespace Tolvaran {

struct ScriptLimits::WayOut {
  WayOut* outer;
  sigjmp_buf place;
};

static uintptr_t libraryStart = 0, libraryEnd = 0;

// Where its code lies. Built into the program it couldn't be told from the game's, and no script would be left.
void ScriptLimits::findLibrary(lua_State* L) {
  if (libraryEnd) return;
  lua_getglobal(L, "next");
  auto known = reinterpret_cast<uintptr_t>(lua_tocfunction(L, -1));
  lua_pop(L, 1);
  if (isOwnCode(known)) return;
  dl_iterate_phdr(
      [](dl_phdr_info* library, size_t, void* known) {
        for (int i = 0; i < library->dlpi_phnum; ++i) {
          const auto& part = library->dlpi_phdr[i];
          const uintptr_t start = library->dlpi_addr + part.p_vaddr, end = start + part.p_memsz;
          const uintptr_t place = *static_cast<uintptr_t*>(known);
          if (part.p_type == PT_LOAD && place >= start && place < end) libraryStart = start, libraryEnd = end;
        }
        return int(libraryEnd > 0);
      },
      &known);
}

bool ScriptLimits::isInLibrary(void* context) {
  const uintptr_t at = placeOf(context);
  return at >= libraryStart && at < libraryEnd;
}

// From a signal. Only out of Lua's own code: the allocator or the game may be in the middle of something that others
// rely on. What lies between is Lua's, too, as a script runs; so nothing of the game's is left half done.
void ScriptLimits::leaveStuck(void* context) {
  if (!inScript_ || !wayOut_ || !isInLibrary(context)) return;
  leave();
}

void ScriptLimits::leave() {
  PutsBack::leave(__builtin_frame_address(0), wayOut_);
  siglongjmp(wayOut_->place, 1);
}

// The script may have been called by the game for another script. Whatever the game does there ends by an exception,
// which cleans up, and then the outer one is left from here.
void ScriptLimits::leaveLost() {
  if (!inScript_) refuseLost();
  leave();
}

void ScriptLimits::refuseLost() const {
  if (isLost_) throw Allowance::TooCostly(excess_.c_str());
}

void ScriptLimits::lose(lua_State* L, std::string_view nameOfText) {
  if (isLost_) return;
  excess_ = nameOfText.empty() ? placeOfAuthor(L) : std::string(nameOfText) + ": ";
  excess_ += "the script is stuck within one instruction; no others run until the next game";
  isLost_ = overran_ = true;
  Lua::linkOf(L).state = nullptr;
}

int ScriptLimits::Stretch::call(int arguments, int results, int handler, std::string_view nameOfText) {
  const bool before = limits_.inScript_;
  if (whole_) {
    lua_pushvalue(state_, -arguments - 1);
    limits_.payer_ = limits_.accountOf(state_);
    lua_pop(state_, 1);
  }
  WayOut out{limits_.wayOut_, {}};
  // Whoever calls the script may be cleaning up, which no limit ends. They hold for the script all the same.
  const bool mustFinishAfter = std::exchange(mustFinish, false), leavesAfter = std::exchange(Faults::isLeaving, false);
  const Faults::OpenErrors errors;
  Faults::OpenErrors::setAside();
  const bool isLeft = sigsetjmp(out.place, 0) != 0;
  int status = LUA_OK;
  if (!isLeft) {
    limits_.wayOut_ = &out;
    limits_.inScript_ = limits_.main_ != nullptr;
    status = lua_pcall(state_, arguments, results, handler);
  }
  limits_.inScript_ = before;
  limits_.wayOut_ = out.outer;
  errors.putBack();
  mustFinish = mustFinishAfter;
  Faults::isLeaving = leavesAfter;
  if (status == LUA_ERRMEM && !limits_.overran_ && !limits_.refused_) MemoryShortage::note();
  if (!isLeft) return status;
  const Raised whole(mustFinish);  // the limits that the script has passed
  limits_.lose(state_, nameOfText);
  throw LuaError(limits_.excess_, "");
}

}  // namespace Tolvaran
