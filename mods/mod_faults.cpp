#include "mods/mod_faults.h"

#include <cstring>
#include <filesystem>
#include <functional>
#include <lua5.3/lua.hpp>
#include <map>
#include <optional>
#include <set>

#include "core/files/file_io.h"
#include "core/files/listing.h"
#include "core/files/there.h"
#include "core/log/log.h"
#include "core/script/allowance.h"
#include "core/script/limits.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "mods/mod_flag.h"
#include "mods/mods_at_work.h"
#include "mods/script_texts.h"
#include "mods/texts_in_game.h"
#include "mods/texts_of_files.h"

namespace Tolvaran {

using Notes = std::vector<std::pair<std::string, std::string>>;  // files with what is said of them

static Notes all, remarks;  // in the order of reading

// What tells whether a file is still the one that something was said of
using State = std::pair<std::filesystem::file_time_type, uintmax_t>;
static std::map<std::string, State> noted;
static State stateOf(const std::string& file) {
  std::error_code none;
  return {std::filesystem::last_write_time(file, none), std::filesystem::file_size(file, none)};
}

// Whether it is new
static bool noteIn(Notes& notes, const std::string& file, const std::string& text) {
  // A script can fail in every step, each time in other words, however long.
  constexpr int Most = 100;  // of one file
  constexpr size_t Longest = 1000;
  const std::pair entry{file, std::string(firstChars(text, Longest))};
  const bool isNew = std::ranges::count(notes, file, &Notes::value_type::first) < Most &&
                     std::ranges::find(notes, entry) == notes.end();
  if (isNew) notes.push_back(entry);
  if (isNew) noted.try_emplace(file, stateOf(file));
  return isNew;
}

void ModFaults::note(const std::string& file, const std::string& fault) { noteIn(all, file, fault); }

void ModFaults::remark(const std::string& file, const std::string& text) {
  static std::set<std::string> told;  // each game reads the mods again
  if (noteIn(remarks, file, text) && told.insert(text).second) KLog::Warn("{0}", text);
}

size_t ModFaults::count() { return all.size(); }

void ModFaults::tellOf(const Str& flag, const std::string& fault) {
  KLog::Err("{0}", fault);
  for (auto& [name, mod] : ModsMgr::Instance->Mods)
    if (modNameIn(flag) == mod->Name) note(mod->Path.str() + "/Info.json", fault);
}

using Place = std::pair<std::string, ptrdiff_t>;  // file and line; empty if it isn't known

// A mod may hold files that are large or can't be read. They take the place from an error, and nothing else.
static Place seekIn(const ModData& mod, const std::function<Place()>& seek) {
  Place place;
  try {
    Allowance::use("errors of " + mod.Path.str(), [&] { place = seek(); });
  } catch (const std::exception& e) { KLog::Dbg("{0}", e.what()); }
  return place;
}

static std::string readIfPossible(const std::string& file) {
  try {
    return readFile(file, Allowance::LargeFile).value_or("");
  } catch (const std::system_error&) { return {}; }
}

// The lines in which definitions have their names, by file. Each is read once, however much is wrong with it.
using Lines = std::map<std::string, ptrdiff_t>;
static std::map<std::string, Lines> linesOfNames;

static const Lines& linesOfNamesIn(const std::string& file) {
  auto [known, isNew] = linesOfNames.try_emplace(file);
  Lines& lines = known->second;
  if (!isNew) return lines;
  const std::string whole = readIfPossible(file);
  constexpr std::string_view Start = "Name=\"";
  ptrdiff_t line = 1;
  size_t before = 0;
  for (size_t at = whole.find(Start); at != whole.npos; at = whole.find(Start, at + 1)) {
    line += std::count(whole.begin() + ptrdiff_t(before), whole.begin() + ptrdiff_t(at), '\n');
    before = at;
    const size_t name = at + Start.size();
    lines.try_emplace(whole.substr(name, whole.find('"', name) - name), line);
  }
  return lines;
}

std::string ModFaults::placeOf(const std::string& fault, const std::string& file) {
  if (fault.starts_with(file)) return {};
  const Lines& lines = linesOfNamesIn(file);
  const auto found = lines.find(fault.substr(0, fault.find(": ")));
  return found == lines.end() ? std::string() : formatText("{0}:{1}: ", file, found->second);
}

// Where a mod defines it, as "FILE:LINE: "; both empty if no file has the name as it stands.
static std::pair<std::string, std::string> definitionOf(const Str& flag, const std::string& folder, const Str& name) {
  for (auto& [key, mod] : ModsMgr::Instance->Mods) {
    if (modNameIn(flag) != mod->Name) continue;
    const auto [file, line] = seekIn(*mod, [&]() -> Place {
      for (const std::string& file : filesBelow(mod->Path.str() + "/Settings/" + folder, {".xml"})) {
        const Lines& lines = linesOfNamesIn(file);
        if (const auto found = lines.find(name.str()); found != lines.end()) return {file, found->second};
      }
      return {};
    });
    if (!file.empty()) return {file, formatText("{0}:{1}: ", file, line)};
  }
  return {};
}

// How many definitions of each mod were told since a file was read: to look for one takes its time, and a mod may have
// hundreds of thousands that are wrong.
static std::map<std::string, int> told;

void ModFaults::tellOf(const Str& flag, const std::string& fault, const std::string& folder, const Str& name) {
  constexpr int Most = 1000;
  if (!flag.empty() && ++told[flag.str()] > Most) return;
  const auto [file, place] = definitionOf(flag, folder, name);
  if (file.empty()) return tellOf(flag, fault);
  KLog::Err("{0}", place + fault);
  note(file, place + fault);
}

// The definitions of mods that take the place of the game's, and the files where they were found
static std::map<std::string, std::string> namesakes;

void ModFaults::tellOfNamesake(const Str& former, const Str& flag, std::string_view folder, const Str& name,
                               const std::string& members) {
  if (flag.empty() || former == flag) return;
  auto& mods = ModsMgr::Instance->Mods;
  ModData *other = mods.get(modNameIn(former)), *mod = mods.get(modNameIn(flag));
  if (!mod || mod->ofOtherWorld()) return;
  folder.remove_prefix(folder.find('/') + 1);
  if (former.empty()) {
    constexpr size_t MostLookedFor = 100;  // in all files of their folder
    const std::string what = formatText("{0}/{1}/{2}", flag, folder, name);
    if (namesakes.size() >= MostLookedFor && !namesakes.contains(what)) return;
    const auto [file, place] = definitionOf(flag, std::string(folder), name);
    namesakes[what] = file;
    if (!file.empty()) remark(file, formatText("{0}the game has {1}, too, and this one replaces it", place, name));
    return;
  }
  if (!other || other->ofOtherWorld() || mod->needs(other->Name)) return;
  const char* fault = members.empty() ? "the mod {0} has {1}, too, and this one replaces it"
                                      : "the mod {0} changes {1}, too, and this one replaces its {2}";
  tellOf(flag, formatText(fault, other->Name, name, members), std::string(folder), name);
}

// Scripts without a file of their own that have failed, and where they were written: they may fail in every step.
static std::map<std::pair<std::string, std::string>, Place> snippets;

static std::pair<std::string, std::string> lastError;  // and where the text was written that failed

void ModFaults::forget(const std::string& file) {
  lastError = {};
  snippets.clear();
  told.clear();
  linesOfNames.erase(file);
  std::erase_if(namesakes, [&](auto& entry) { return entry.second == file; });
  for (auto notes : {&all, &remarks}) std::erase_if(*notes, [&](auto& entry) { return entry.first == file; });
  noted.erase(file);
}

void ModFaults::forgetChanged() {
  std::vector<std::string> changed;
  for (auto& [file, state] : noted)
    if (state != stateOf(file)) changed.push_back(file);
  for (auto& file : changed) forget(file);
}

// Null if it is in none
static const ModData* modWithFile(const std::string& file) {
  for (auto& [name, mod] : ModsMgr::Instance->Mods)
    if (file.starts_with(mod->Path.str() + "/")) return mod;
  return nullptr;
}

static std::vector<std::string> notesOf(const ModData& mod, const Notes& notes, std::string_view shown) {
  const std::string folder = mod.Path.str() + "/";
  std::vector<std::string> found;
  for (auto& [file, text] : notes)
    if (file.starts_with(folder) && isThere(file)) found.push_back(replaceAll(text, folder, shown));
  return found;
}

std::vector<std::string> ModFaults::of(const ModData& mod, std::string_view shown) { return notesOf(mod, all, shown); }
std::vector<std::string> ModFaults::remarksOn(const ModData& mod, std::string_view shown) {
  return notesOf(mod, remarks, shown);
}

Str ModFaults::firstOf(const ModData& mod) {
  const auto found = of(mod);
  return found.empty() ? nullptr : Str(found[0]);
}

// The folders of mods, by what errors of scripts call them. The player's copy of a mod that ships may lie in a folder
// of the same name.
static std::map<std::string, std::string> foldersOfScripts;

std::string ModFaults::shortName(const std::string& file) {
  const ModData* mod = modWithFile(file);
  if (!mod) return file;
  const std::string folder = mod->Path.str();
  std::string name = std::filesystem::path(folder).filename().string();
  while (name == "Scripts" || foldersOfScripts.try_emplace(name, folder).first->second != folder)
    name += "'";  // "Scripts/" are only the game's own
  return name + file.substr(folder.size());
}

// In whose script a place lies, "Bell/Scripts/bell.lua:12"; null if it is in nobody's
static const ModData* modAtPlace(const std::string& place) {
  const auto folder = foldersOfScripts.find(place.substr(0, place.find('/')));
  if (folder == foldersOfScripts.end()) return nullptr;
  for (auto& [name, mod] : ModsMgr::Instance->Mods)
    if (mod->Path.sv() == folder->second) return mod;
  return nullptr;
}

static Str modOfScript(const std::string& place) {
  const ModData* mod = modAtPlace(place);
  return mod ? mod->Name : Str();
}

// The file in which a place lies; empty if it is no mod's
static std::string fileAt(const std::string& place) {
  const ModData* mod = modAtPlace(place);
  const size_t end = place.find(".lua:");
  if (!mod || end == place.npos) return {};
  const std::string file = mod->Path.str() + place.substr(place.find('/'), end + 4 - place.find('/'));
  return isThere(file) ? file : std::string();
}

// "function Bell:Ring()" is no use of Ring.
static bool uses(std::string_view text, std::string_view operation) {
  constexpr size_t Longest = 100;  // of what it belongs to
  for (size_t at = text.find(operation); at != text.npos; at = text.find(operation, at + 1)) {
    const size_t end = at + operation.size(), from = at - std::min(at, Longest);
    std::string_view before = text.substr(from, at - from);
    if ((end < text.size() && isOfName(text[end])) || !(before.ends_with(':') || before.ends_with('.'))) continue;
    while (!before.empty() && (isOfName(before.back()) || before.back() == ':' || before.back() == '.'))
      before.remove_suffix(1);
    if (!trimmed(before).ends_with("function")) return true;
  }
  return false;
}

bool ModFaults::isUsed(std::string_view operation, const std::string& place) {
  const ModData* owner = modAtPlace(place);
  if (!owner) return true;  // it isn't written as a function
  const auto isCalledIn = [&](const std::string& text, const ModData& mod) {
    return uses(text, operation) || (&mod == owner && text.find("](self") != text.npos);  // self[event.data](self)
  };
  for (auto& mod : modsAtWork()) {
    const Place found = seekIn(*mod, [&]() -> Place {
      for (const char* folder : {"/Scripts", "/Settings"})
        for (const std::string& file : filesBelow(mod->Path.str() + folder, {".lua", ".xml", ".txt", ".json"}))
          if (isCalledIn(readIfPossible(file), *mod)) return {file, 1};
      return {};
    });
    if (!found.first.empty()) return true;
  }
  return false;
}

// A script between quotes stands there with other signs than it runs with, such as \" for ". Its words are
// " if a then b end ".
static std::string wordsOf(std::string_view text) {
  std::string words = " ";
  for (char c : text) {
    if (isOfName(c) || (c & 0x80))
      words += c;
    else if (words.back() != ' ')
      words += ' ';
  }
  return words.back() == ' ' ? words : words + ' ';
}

static bool hasWords(const std::string& file, const std::string& words) {
  TextsOfFiles texts;
  texts.add(file);
  return wordsOf(texts.all()).find(words) != std::string::npos;
}

// Without Chinese, which a definition may spell by its numbers: &#28783;
static std::string_view longestName(std::string_view words) {
  std::string_view longest;
  for (size_t end; (end = words.find(' ')) != words.npos; words.remove_prefix(end + 1))
    if (end > longest.size() && std::ranges::all_of(words.substr(0, end), isOfName)) longest = words.substr(0, end);
  return longest;
}

// Two mods may have texts that differ in their signs alone: the one where it stands as it runs counts. Else it is the
// first with its words, unless they are so short that anybody may have them.
static Place placeOfSnippet(const std::string& snippet, const std::string& words) {
  constexpr size_t Telling = 20;
  const std::string_view rarest = longestName(words);  // files without it needn't be taken apart, which takes its time
  Place asItRuns, byWords;
  for (auto& mod : modsAtWork()) {
    asItRuns = seekIn(*mod, [&]() -> Place {
      for (const char* folder : {"/Scripts", "/Settings"})
        for (const std::string& file : filesBelow(mod->Path.str() + folder, {".lua", ".xml", ".txt", ".json"})) {
          const std::string whole = readIfPossible(file);
          const size_t at = whole.find(snippet);
          const bool mayCount = at != whole.npos || (words.size() >= Telling && byWords.first.empty());
          if (!mayCount || whole.find(rarest) == whole.npos) continue;
          if (!words.empty() && !hasWords(file, words)) continue;
          if (at != whole.npos) return {file, std::count(whole.begin(), whole.begin() + ptrdiff_t(at), '\n') + 1};
          byWords = {file, 1};
        }
      return {};
    });
    if (!asItRuns.first.empty()) return asItRuns;
  }
  return byWords;
}

// "[GameMain:GetMod('Bell'):Rign()]:1: ...", or the beginning of a longer text: the script of a story or a button has
// no file of its own. It is looked for where it was written, or where the whole text was, if that is given.
static Place writtenAt(const std::string& error, std::string_view text = {}) {
  const size_t end = error.find("]:");
  if (!error.starts_with('[') || end == error.npos) return {};
  std::string snippet = error.substr(1, end - 1);
  if (snippet.ends_with("...")) snippet.resize(snippet.size() - 3);
  constexpr size_t Longest = 60;   // Lua quotes no more; whoever writes such errors himself may
  constexpr ptrdiff_t Most = 100;  // that stand nowhere
  if (snippet.empty() || snippet.size() > Longest) return {};
  if (snippet.starts_with("string \"")) return {};  // a script has put it together, and named it as it liked
  const std::pair key{snippet, std::string(text)};
  if (const auto known = snippets.find(key); known != snippets.end()) return known->second;
  if (std::ranges::count(snippets, Place(), [](auto& entry) { return entry.second; }) >= Most) return {};
  return snippets[key] = placeOfSnippet(snippet, wordsOf(text));
}

static std::string noteOfSnippet(const std::string& error, const std::string& place) {
  const auto [file, line] = writtenAt(place);
  if (file.empty()) return {};
  const std::string where = formatText("{0}:{1}: ", file, line);
  ModFaults::note(file, where + error);
  return where;
}

// A function that stands in the planned script is its own, too: they share its globals, which nobody else can get.
static bool isPlanned(lua_State* L, lua_Debug& call) {
  const Ref<LuaFunction>& planned = ModFaults::planned.function;
  if (!planned || !lua_checkstack(L, 2) || !lua_getinfo(L, "fu", &call)) return false;
  planned->slot.push(L);
  const void* globals = lua_upvalueid(L, -1, 1);
  bool isItsOwn = false;
  for (int i = 1; i <= call.nups; ++i) isItsOwn |= lua_upvalueid(L, -2, i) == globals;
  lua_pop(L, 2);
  return isItsOwn;
}

// Null if no file of a mod runs; nothing if that can't be told.
static std::optional<Str> modOnStack() {
  lua_State* L = ScriptLimits::caller();
  lua_Debug call;
  for (int level = 0; L && lua_getstack(L, level, &call); ++level) {  // the place in an error would shorten a long name
    if (!lua_getinfo(L, "St", &call)) continue;
    const bool isFile = *call.source == '@';
    if (Str mod = isFile ? modOfScript(call.source + 1) : Str(); !mod.empty()) return mod;
    if (!ModFaults::planned.mod.empty() && isPlanned(L, call)) return ModFaults::planned.mod;
    // It took the place of its caller, behind which stands whoever that one was called by.
    if (call.istailcall) return isFile ? std::nullopt : std::optional(Str());
  }
  return Str();
}

Str ModFaults::modOfRunningFile() { return modOnStack().value_or(Str()); }

// The texts without a file of their own that have run in this game, by what errors call them
static std::map<std::string, std::set<std::string, std::less<>>, std::less<>> haveRun;
static size_t bytesOfRuns = 0;
constexpr size_t MostBytesOfRuns = 16 << 20;  // scripts can make up as many as they like

// Texts without a file of their own, and whether they are somebody else's than the game's. Whoever changes one of the
// game's stories has the rest of its text in his mod, too: that stays the game's.
static std::map<std::string, bool, std::less<>> areOfOthers;

static bool isOfOthers(const std::string& text) {
  constexpr size_t Most = 3000;  // there aren't that many in the game: somebody makes them up
  if (const auto known = areOfOthers.find(text); known != areOfOthers.end()) return known->second;
  return areOfOthers.size() >= Most || (areOfOthers[text] = !standsInGame(text));
}

bool ModFaults::isOfGame(const Str& text) { return !isOfOthers(text.str()); }

void ModFaults::noteOfGame(const char* text) { areOfOthers[text] = false; }

void ModFaults::noteRun(const Snippet& snippet) {
  const auto known = haveRun.find(snippet.name.sv());
  if (bytesOfRuns > MostBytesOfRuns || (known != haveRun.end() && known->second.contains(snippet.text.sv()))) return;
  bytesOfRuns += snippet.name.size() + snippet.text.size();
  haveRun[snippet.name.str()].insert(snippet.text.str());
}

void ModFaults::forgetRuns() {
  planned = {};
  haveRun.clear();
  areOfOthers.clear();
  bytesOfRuns = 0;
}

static Str modOfText(const std::string& place, std::string_view text) {
  const ModData* mod = modWithFile(writtenAt(place, text).first);
  return mod ? mod->Name : Str();
}

Str ModFaults::modAtWork() {
  const auto known = modOnStack();
  if (!known || !known->empty()) return known.value_or(Str());
  // A text that only begins like one of a mod's isn't its own.
  const std::string place = ScriptLimits::placeOfAuthor(ScriptLimits::caller());
  if (!running.name.empty() && place.starts_with(running.name.str() + ":")) return modOfText(place, running.text.sv());
  // A function that a text has left. Any of those that begin alike may have made it.
  const auto texts = haveRun.find(place.substr(0, place.rfind("]:") + 1));
  if (texts == haveRun.end() || bytesOfRuns > MostBytesOfRuns) return {};
  const Str mod = modOfText(place, *texts->second.begin());
  const bool isSure = std::ranges::all_of(texts->second, [&](auto& text) { return modOfText(place, text) == mod; });
  return isSure ? mod : Str();
}

// Whether a file of a mod waits, or a text that a script has put together; of these, the game's own make only what they
// have let wait.
static bool isFileOfModOnStack(lua_State* L) {
  const bool isMain = lua_pushthread(L);
  lua_pop(L, 1);
  if (!isMain) return true;  // the game's own scripts make no coroutines
  lua_Debug call;
  for (int level = 0; lua_getstack(L, level, &call) && lua_getinfo(L, "S", &call); ++level) {
    const std::string_view source = call.source;
    const bool isNamedByGame = source.starts_with('=') || source.starts_with("@Scripts/");
    if (!isNamedByGame && !(ModFaults::planned.isOfGame && isPlanned(L, call))) return true;
  }
  return false;
}

bool ModFaults::isModAtWork() {
  if (actsForMod) return true;
  lua_State* L = ScriptLimits::caller();
  if (!L) return false;
  if (bytesOfRuns > MostBytesOfRuns || isFileOfModOnStack(L)) return true;
  if (!running.text.empty() && isOfOthers(running.text.str())) return true;
  lua_Debug call;
  for (int level = 0; lua_getstack(L, level, &call) && lua_getinfo(L, "S", &call); ++level) {
    const auto texts = *call.source == '=' ? haveRun.find(std::string_view(call.source + 1)) : haveRun.end();
    if (texts != haveRun.end() && std::ranges::any_of(texts->second, isOfOthers)) return true;
  }
  return false;
}

std::string ModFaults::noteOfScript(const std::string& error, const std::string& calls) {
  const std::string caller = ScriptLimits::authorAtWork(ScriptLimits::caller());
  // It goes on through the scripts that wait for the one that failed. Once none does, the same text is another error.
  const auto former = std::exchange(lastError, {});
  if (!error.empty() && error == former.first) {
    if (!caller.empty()) lastError = former;
    return former.second;
  }
  const Str own = modOfScript(caller);
  if (calls.empty() && !error.starts_with(caller) && (own.empty() || own != modOfScript(error))) return {};
  const std::string place = calls.empty() ? error : calls.substr(0, calls.find('\n'));
  const std::string file = fileAt(place);
  if (!file.empty()) {
    if (!caller.empty()) lastError = {error, ""};
    return note(file, error.starts_with(place) ? error : place + ": " + error), "";
  }
  for (auto& [name, mod] : ModsMgr::Instance->Mods)
    if (place.starts_with(mod->Name.str() + ": ")) return note(mod->Path.str() + "/Info.json", error), "";
  const std::string where = noteOfSnippet(error, place);
  if (!where.empty() && !caller.empty()) lastError = {error, where};
  return where;
}

}  // namespace Tolvaran
