#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <unordered_set>

namespace Tolvaran {

bool isOfName(char c);  // as Lua spells names

// What is wrong with a text of a definition that is a script, as those of stories are: Lua can't read it, or it asks
// `me` or `world` for something that they don't know. Empty if nothing is, and for all other texts.
std::string faultOfScriptText(std::string_view text);
bool isScriptText(std::string_view text);  // a result is a statement, a condition an expression
// Some give a value: the condition of a choice, or what comes of using an item. The game runs them as the first of
// several values.
std::string asValue(std::string_view text);
bool isStatement(std::string_view text);  // which gives none

// What the modules of scripts offer, as "Pay" and as "Home:Pay", and whether it begins with `me`:
// GMod.Home:Pay(me, "Item_Wood", 5)
using ScriptOperations = std::map<std::string, bool, std::less<>>;
ScriptOperations operationsInScripts(bool onlyOfMods = false);
std::string faultOfModuleCalls(std::string_view text, const ScriptOperations& operations);

// Whether a language's folder holds more than words: of a mod that the player hasn't switched on, only words count.
// What is shown may have the marks that are known to be harmless; whatever else stands there must not read as a script.
// With a path in that folder, only what lies there is looked at.
bool holdsScripts(const std::string& folder, std::string_view localpath = "");
// Of all in these folders that the game may read as texts. Scripts read no others as modules, or a mod could change
// without notice.
std::string digestOfTexts(const std::string& mod, std::initializer_list<const char*> folders);
bool mayBeModule(const std::filesystem::path& name);

// The name in ("Name") or ("Name", 2); nothing if it is put together while the script runs.
std::string_view firstText(std::string_view values);
// The first ones of all calls such as ":Class"; an empty one if a mod has such a call whose value isn't written out
std::unordered_set<std::string> valuesInScripts(std::string_view call);
std::string withoutComments(std::string script);  // with blanks in their place: all else stays in its line

}  // namespace Tolvaran
