#include "core/script/limits.h"

#include <chrono>
#include <cstdlib>
#include <ctime>

#include "core/object/step_memory.h"
#include "core/script/allowance.h"
#include "core/script/binding.h"
#include "core/script/machine_limits.h"
#include "core/system/free_memory.h"

namespace Tolvaran {

namespace {

constexpr int InstructionsBetweenLooks = 100;
constexpr std::string_view FullMachine = "the machine has no memory left for scripts";
// Entries in the registry: the functions that aren't called any more, and the accounts of those that stand for others
const char retiredKey = 0, standInKey = 0;

double clockTime() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

struct LimitIsPassed {};

}  // namespace

double ScriptLimits::secondsComputed() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) + 1e-9 * double(time.tv_nsec);
}

static bool isOfGame(const lua_Debug& function) { return std::string_view(function.source).starts_with("@Scripts/"); }

static bool isOfAuthor(const lua_Debug& function) { return !isOfGame(function); }
static bool isNamedByGame(const lua_Debug& function) { return *function.source == '@' || *function.source == '='; }

static bool isOfAnybody(const lua_Debug&) { return true; }

// The innermost call of such a function, of those that a script wrote
static bool findCall(lua_State* L, lua_Debug& call, bool (*isIt)(const lua_Debug&)) {
  for (int level = 0; L && lua_getstack(L, level, &call); ++level)
    if (lua_getinfo(L, "Sl", &call) && call.currentline > 0 && strcmp(call.source, "=sandbox") != 0 && isIt(call))
      return true;
  return false;
}

// Lua shortens long names, so that nobody could tell whose script it is.
std::string ScriptLimits::placeIn(const lua_Debug& function, int line) {
  return (isNamedByGame(function) ? function.source + 1 : function.short_src) + (":" + std::to_string(line));
}

std::string ScriptLimits::placeOfAuthor(lua_State* L) {
  lua_Debug call;
  if (!findCall(L, call, isOfAuthor) && !findCall(L, call, isOfAnybody)) return {};
  return placeIn(call, call.currentline) + ": ";
}

std::string ScriptLimits::authorAtWork(lua_State* L) {
  lua_Debug call;
  const auto isOfFile = [](const lua_Debug& function) { return isOfAuthor(function) && isNamedByGame(function); };
  const bool isAny = findCall(L, call, isOfFile) || findCall(L, call, isOfAuthor);
  return isAny ? placeIn(call, call.currentline) : std::string();
}

bool ScriptLimits::isCalledByGame(lua_State* L) {
  lua_Debug call;
  return findCall(L, call, isOfAnybody) && isOfGame(call);
}

void ScriptLimits::grow(size_t bytes) {
  if (garbage.grows(bytes)) lookAtOnce(main_);
}

void* ScriptLimits::allocate(void* self, void* block, size_t oldSize, size_t size) {
  auto& limits = *static_cast<ScriptLimits*>(self);
  if (!block) oldSize = 0;  // then it is the kind of what is made
  if (size > oldSize && limits.inScript_ && limits.used_ - oldSize + size > limits.roof_) {
    limits.refuseMemory();
    limits.garbage.limitWeakTables();
    return nullptr;
  }
  if (size > oldSize) {
    limits.refused_ = false;
    limits.grow(size - oldSize);
  }
  limits.used_ += size - oldSize;
  HeldMemory::letGo(block);
  if (size == 0) {
    free(block);
    return nullptr;
  }
  const bool isHeld = HeldMemory::isDrawn(size) && limits.hasPayer();  // now, as Lua may be moving its stack
  void* place = realloc(block, size);
  if (!place) {
    limits.used_ -= size - oldSize;
    limits.garbage.limitWeakTables();
  } else if (isHeld) {
    limits.hold(place, size);
  }
  return place;
}

// Lua collects its garbage and tries again; only then the script fails, and no pcall holds it. Nothing may be allocated
// in Lua here.
void ScriptLimits::refuseMemory() {
  if (overran_) return;
  excess_ = placeOfAuthor(main_) + TooMuchMemory;
  if (!std::exchange(refused_, true)) return;
  overran_ = true;
  lookAtOnce(main_);
}

void ScriptLimits::begin(lua_State* L) {
  main_ = L;
  findLibrary(L);
  startClock();
  for (auto key : {&retiredKey, &standInKey}) {
    lua_newtable(L);
    lua_newtable(L);
    lua_pushliteral(L, "k");
    lua_setfield(L, -2, "__mode");
    lua_setmetatable(L, -2);
    lua_rawsetp(L, LUA_REGISTRYINDEX, key);
  }
  garbage.begin(L);
}

// Calls count, too: functions of Lua's library can call each other for ever without an instruction between them.
void ScriptLimits::watch(lua_State* L) { lua_sethook(L, look, LUA_MASKCOUNT | LUA_MASKCALL, InstructionsBetweenLooks); }

void ScriptLimits::lookAtOnce(lua_State* L) { lua_sethook(L, look, LUA_MASKCOUNT | LUA_MASKCALL, 1); }

void ScriptLimits::look(lua_State* L, lua_Debug*) {
  ScriptLimits& limits = Lua::linkOf(L).limits;
  sinceLook_ = 0;
  const bool atOnce = lua_gethookcount(L) == 1;
  if (limits.garbage.isDue()) limits.garbage.step(L);
  if (!limits.overran_ && limits.payer_ && limits.payer_->isFull())
    limits.garbage.collect(L);  // some of it may be held by nobody
  if (atOnce) watch(L);
  const bool isForGarbage = atOnce && !limits.overran_ && limits.begun_ < 0 && !limits.partsTakeLong();
  if (isForGarbage || !limits.isBusy()) {                  // the game can come upon a script's metatable by itself
    if (L == limits.main_) lua_sethook(L, nullptr, 0, 0);  // the clock will set it again
    return;
  }
  if (!atOnce && !limits.overran_ && !isDue_) return;
  isDue_ = limits.partsTakeLong();  // whoever called them may run in another coroutine
  limits.check(L);
}

bool ScriptLimits::partsTakeLong() const { return computed_ - computedBefore_ > ScriptAccount::mostSeconds; }

bool ScriptLimits::runsForAuthor(lua_State* L) const {
  lua_Debug call;
  return L != main_ || findCall(L, call, isOfAuthor);
}

bool ScriptLimits::machineIsFull() {
  if (machineIsFull_) machineIsFull_ = bytesUsed() > mostOfMachine;  // since the clock has ticked, it may be free again
  return machineIsFull_ && !isSaving;
}

size_t ScriptAccount::mostNow() { return ScriptLimits::machineIsFull() ? mostBytes / 16 : mostBytes; }

const char* ScriptLimits::exceeded(lua_State* L) {
  constexpr const char* AgainAndAgain = "the scripts keep the game waiting again and again";
  constexpr const char* KeepTooMuch = "the scripts keep more than two gigabytes of memory";
  // The game's own scripts call many others, of which each has its limits. Whoever calls these scripts himself, again
  // and again, answers for all that comes of it.
  if (partsTakeLong() && runsForAuthor(L)) return AgainAndAgain;
  // A tail call leaves only the game's own scripts on the stack, though one of their parts called them.
  constexpr double Enough = 2;
  if (wholes_ > 1 && computed_ - computedBefore_ > Enough * ScriptAccount::mostSeconds) return AgainAndAgain;
  if (begun_ < 0) return nullptr;
  if (machineIsFull() && runsForAuthor(L)) return FullMachine.data();
  constexpr double LeastShare = 0.1;  // of the machine, however busy it is: else the script waits for something
  const double computed = secondsComputed() - begun_;
  if (computed >= mostSeconds) return "the script has run for ten seconds at a stretch";
  if (clockTime() - calledAt_ > std::max(mostSecondsByClock, computed / LeastShare))
    return "the script lets the game wait for a minute";
  if (!payer_ || !payer_->rests()) return nullptr;
  return payer_->isFull() ? KeepTooMuch : AgainAndAgain;
}

void ScriptLimits::check(lua_State* L) {
  if (!main_) return;
  if (!payer_) findPayer(L);
  if (!overran_) {
    const char* excess = exceeded(L);
    if (!excess) return;
    excess_ = placeOfAuthor(L) + excess;
    overran_ = true;
  }
  lookAtOnce(L);  // fails again after each instruction, so that no pcall holds the script
  lua_pushlstring(L, excess_.data(), excess_.size());
  throw LimitIsPassed();  // Lua takes it for an error, but calls no handler of the script's, which nothing could end
}

ScriptLimits::Stretch::Stretch(lua_State* L, bool ofItsOwn)
    : kept_(Lua::linkOf(L).shared_from_this()),
      limits_(Lua::linkOf(L).limits),
      state_(L),
      caller_(limits_.caller_),
      outer_(running_),
      whole_(ofItsOwn || limits_.depth_ == 0),
      payer_(limits_.payer_),
      calledAt_(limits_.calledAt_),
      begun_(limits_.begun_),
      computedBefore_(limits_.computedBefore_),
      pages_(limits_.pages_),
      roof_(limits_.roof_),
      overran_(limits_.overran_) {
  ++limits_.depth_;
  StepMemory::scriptBegins();
  if (!whole_) return;
  ++limits_.wholes_;
  sinceLook_ = 0;
  limits_.calledAt_ = clockTime();
  limits_.caller_ = nullptr;
  limits_.payer_ = nullptr;
  limits_.unpaid_ = 0;
  limits_.begun_ = -1;
  limits_.computedBefore_ = computed_;
  limits_.roof_ = limits_.used_ + mostBytes;
  limits_.overran_ = false;
  if (limits_.main_) running_ = &limits_;
}

std::string ScriptLimits::Stretch::excessOf(int status) const {
  return status == LUA_ERRMEM || limits_.overran_ ? limits_.excess_ : std::string();
}

ScriptLimits::Stretch::~Stretch() {
  --limits_.depth_;
  // The file that the game reads meanwhile has no part in it.
  if (!outer_) Allowance::leaveOut(computed_ - limits_.computedBefore_);
  running_ = outer_;
  if (!whole_) return;
  --limits_.wholes_;
  const bool isExcess = limits_.overran_;
  if (isExcess) limits_.ofTexts_.wake();  // only the script at fault has been ended
  limits_.payer_ = payer_;
  // A part with limits of its own doesn't use up those of the whole.
  limits_.begun_ =
      limits_.depth_ > 0 && begun_ >= 0 && limits_.begun_ >= 0 ? begun_ + secondsComputed() - limits_.begun_ : begun_;
  limits_.calledAt_ = calledAt_ + clockTime() - limits_.calledAt_;
  limits_.computedBefore_ = computedBefore_;
  limits_.caller_ = caller_;
  limits_.pages_ = pages_;
  limits_.roof_ = roof_;
  limits_.overran_ = overran_ || limits_.isLost_;
  if (limits_.isLost_) return;
  if (limits_.main_) overran_ ? lookAtOnce(limits_.main_) : lua_sethook(limits_.main_, nullptr, 0, 0);
  if (limits_.isBusy()) {
    if (!limits_.main_ || !limits_.partsTakeLong()) return;
    isDue_ = true;
    lookAtOnce(state_);
    return;
  }
  if (Lua::linkOf(state_).hasEnded)
    lua_close(state_);
  else if (isExcess)
    giveBack(state_);
}

// Frees the memory of a script that took too much, or other scripts would soon find none left.
void ScriptLimits::giveBack(lua_State* L) {
  Lua::linkOf(L).limits.garbage.collect(L);
  giveFreeMemoryBack();
}

// A text: where the function on top of the stack is written. None for whole files, which stand for themselves, and for
// functions of the game's own scripts: they make one on the same line for each operation of all mods.
static bool pushItsLines(lua_State* L) {
  lua_Debug info;
  lua_pushvalue(L, -1);
  lua_getinfo(L, ">S", &info);
  const bool hasOwn = info.linedefined > 0 && !isOfGame(info);
  if (hasOwn) lua_pushfstring(L, "%s:%d", info.source, info.linedefined);
  return hasOwn;
}

void ScriptLimits::retire(lua_State* L) {
  if (excess_.ends_with(FullMachine)) return;  // others may have taken it
  constexpr int MostOfSameLines = 4;           // a thousand functions that a loop has made would take hours
  anyRetired_ = true;
  lua_rawgetp(L, LUA_REGISTRYINDEX, &retiredKey);
  lua_pushvalue(L, -2);
  lua_pushboolean(L, true);
  lua_rawset(L, -3);
  lua_insert(L, -2);
  if (pushItsLines(L)) {
    anyLinesRetired_ = true;
    lua_pushvalue(L, -1);
    lua_rawget(L, -4);
    const lua_Integer before = lua_tointeger(L, -1);
    lua_pop(L, 1);
    before < MostOfSameLines ? lua_pushinteger(L, before + 1) : lua_pushboolean(L, true);
    lua_rawset(L, -4);
  }
  lua_remove(L, -2);
}

// "Bell" of "@Bell/Scripts/bell.lua". What scripts have made of texts counts together.
ScriptAccount& ScriptLimits::accountIn(std::string_view source) {
  const std::string_view mod = source.starts_with('@') ? source.substr(1, source.find('/') - 1) : "";
  const auto known = accounts_.find(mod);
  return known != accounts_.end() ? known->second : accounts_[std::string(mod)];
}

// Of the function on top of the stack. None for the game's own scripts, nor for the texts that it runs, with the
// functions in them: whoever they call pays.
ScriptAccount* ScriptLimits::accountOf(lua_State* L) {
  if (!main_ || !lua_isfunction(L, -1)) return nullptr;
  lua_Debug function;
  lua_pushvalue(L, -1);
  lua_getinfo(L, ">S", &function);
  if (*function.source == '=') return nullptr;
  if (!isOfGame(function)) return &accountIn(function.source);
  lua_rawgetp(L, LUA_REGISTRYINDEX, &standInKey);
  lua_pushvalue(L, -2);
  lua_rawget(L, -2);
  auto account = static_cast<ScriptAccount*>(lua_touserdata(L, -1));
  lua_pop(L, 2);
  return account;
}

bool ScriptLimits::isOfOther(lua_State* L) {
  ScriptAccount* account = isBusy() ? accountOf(L) : nullptr;
  return account && account != payer_;
}

void ScriptLimits::standIn(lua_State* L) {
  ScriptAccount* account = accountOf(L);
  lua_pop(L, 1);
  if (!account) return;
  lua_rawgetp(L, LUA_REGISTRYINDEX, &standInKey);
  lua_pushvalue(L, -2);
  lua_pushlightuserdata(L, account);
  lua_rawset(L, -3);
  lua_pop(L, 1);
}

// The innermost mod's file, or else the texts. As long as only the game's own scripts are at work, nobody pays; nor
// does anybody for its own texts once they keep too much together, when no others run.
void ScriptLimits::findPayer(lua_State* L) {
  lua_Debug call;
  const auto isOfMod = [](const lua_Debug& function) { return isOfAuthor(function) && *function.source == '@'; };
  if (findCall(L, call, isOfMod))
    payer_ = &accountIn(call.source);
  else if (findCall(L, call, isOfAuthor) && (payerOfTexts_ != &ofTexts_ || !ofTexts_.isFull()))
    payer_ = payerOfTexts_;
  const double unpaid = std::exchange(unpaid_, 0);
  if (payer_) payer_->add(unpaid);
}

bool ScriptLimits::hasPayer() {
  if (!main_ || wholes_ == 0 || isLost_) return false;
  if (!payer_) findPayer(caller_ ? caller_ : main_);
  return payer_;
}

void ScriptLimits::hold(const void* place, size_t size) {
  if (payer_->hold(place, size) > ScriptAccount::mostBytes / 2) grow(size);  // garbage may keep much of the game's
  if (!payer_->isFull()) return;
  startCounting();
  lookSoon();
}

void ScriptLimits::holdForGame(const void* place, size_t size) {
  if (running_ && watchesThisThread() && running_->hasPayer()) running_->hold(place, size);
}

void ScriptLimits::payForTexts(lua_State* L, const std::string& file) {
  ScriptLimits& limits = Lua::linkOf(L).limits;
  limits.payerOfTexts_ = file.empty() ? &limits.ofTexts_ : &limits.accountIn("@" + file);
}

bool ScriptLimits::areTextsFull(lua_State* L) { return L && Lua::linkOf(L).limits.ofTexts_.isFull(); }

bool ScriptLimits::isRetired(lua_State* L) {
  if (modsRest || ScriptAccount::mayAnyRest())
    if (ScriptAccount* account = accountOf(L); account && (modsRest || account->rests())) return true;
  if (!anyRetired_) return false;
  lua_rawgetp(L, LUA_REGISTRYINDEX, &retiredKey);
  lua_pushvalue(L, -2);
  bool forGood = lua_rawget(L, -2) == LUA_TBOOLEAN;
  lua_pop(L, 1);
  lua_insert(L, -2);
  if (!forGood && anyLinesRetired_ && pushItsLines(L)) {
    forGood = lua_rawget(L, -3) == LUA_TBOOLEAN;
    lua_pop(L, 1);
  }
  lua_remove(L, -2);
  return forGood;
}

}  // namespace Tolvaran
