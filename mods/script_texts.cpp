#include "mods/script_texts.h"

#include <filesystem>
#include <lua5.3/lua.hpp>
#include <ranges>

#include "core/crypto/crypto.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/script_reach.h"
#include "core/files/tab_table.h"
#include "core/files/there.h"
#include "core/log/log.h"
#include "core/object/class.h"
#include "core/script/allowance.h"
#include "core/text/convert.h"
#include "core/text/escapes.h"
#include "core/text/format.h"
#include "core/text/nearest.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "core/xml/xml_document.h"
#include "mods/mod_files.h"

namespace Tolvaran {

bool isOfName(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }

namespace {

// Hands over the name behind each `start` that is no end of a longer name, as far as it is a call.
void forEachCall(std::string_view text, std::string_view start, const std::function<void(std::string_view)>& use) {
  for (size_t at = text.find(start); at != text.npos; at = text.find(start, at + 1)) {
    if (at > 0 && isOfName(text[at - 1])) continue;
    const std::string_view rest = text.substr(at + start.size());
    const auto end = std::ranges::find_if_not(rest, isOfName);
    if (end != rest.begin() && end != rest.end() && (*end == '(' || *end == '"'))
      use(rest.substr(0, size_t(end - rest.begin())));
  }
}

// Why Lua can't read a text; empty if it can. Nothing is run.
std::string syntaxFault(const std::string& script) {
  constexpr size_t Longest = 100'000;  // nothing ends Lua while it reads, and a made-up list of numbers can take hours
  if (script.size() > Longest) return {};
  static const std::unique_ptr<lua_State, void (*)(lua_State*)> lua(luaL_newstate(), lua_close);
  const bool reads = luaL_loadbufferx(lua.get(), script.data(), script.size(), "=script", "t") == LUA_OK;
  const std::string fault = reads ? "" : lua_tostring(lua.get(), -1);
  lua_settop(lua.get(), 0);
  return fault;
}
bool isScript(const std::string& text) { return syntaxFault(text).empty(); }

// The members and columns that hold what a player reads. The game runs none of them.
constexpr std::string_view Wordings[] = {
    "Key",          "Value",   "Text",         "Name",       "DisplayName", "DisplayNameF", "DisplayNameM", "ThingName",
    "Title",        "Titles",  "Names",        "Desc",       "Des",         "Descript",     "Description",  "StoryDesc",
    "ValueDesc",    "Txt",     "ValuesDesc",   "EffectDesc", "TargetDesc",  "SpecialDesc",  "SelectDesc",   "TaskDesc",
    "EndDesc",      "TipDesc", "Tip",          "Tips",       "TipsContent", "Display",      "Content",      "Story",
    "Format",       "Hobby",   "SingleFormat", "Q",          "SA",          "FA",           "MA",           "talks",
    "EnterContent", "OName",   "displayName",  "m_szName",   "Say"};

// Marks that give words a look, or stand for words
constexpr std::string_view Marks[] = {
    "color", "size",         "align",      "url",   "keycode",    "temperature", "relativetemperature",
    "name",  "hename",       "phename",    "other", "obj_friend", "obj_npc",     "my_property",
    "get",   "desc_daytime", "rand_string"};
constexpr std::string_view MarksOfMarks[] = {"set", "rand_lable"};  // what they stand for is a mark again

template <class List>
bool isIn(const List& list, std::string_view name) {
  return std::ranges::find(list, name) != std::end(list);
}

// What stands between two brackets. A name that is put together could be that of another mark.
bool isHarmlessMark(std::string_view mark) {
  const size_t equals = mark.find('=');
  if (equals != mark.npos) {
    const std::string name = lowerCase(std::string(mark.substr(0, equals)));
    return isIn(Marks, name) || (isIn(MarksOfMarks, name) && mark.find_first_of("={", equals + 1) == mark.npos);
  }
  for (size_t place = mark.find('{'); place != mark.npos; place = mark.find('{', place + 1))
    if (place > 0 && (isOfName(mark[place - 1]) || mark[place - 1] == '}')) return false;
  return true;
}

// "Manual [" is followed by a name, and "[Grade {0}" by words: no mark is called so.
bool isHarmlessOpening(std::string_view rest) {
  const std::string_view name = rest.substr(0, rest.find('='));
  return rest.empty() ||
         std::ranges::any_of(name, [](char c) { return c == ' ' || static_cast<unsigned char>(c) >= 0x80; });
}

bool hasOnlyHarmlessMarks(std::string_view text) {
  if (lowerCase(std::string(text)).find("lua=") != std::string::npos) return false;  // in the place of "[{0}]"
  for (size_t at = text.find('['); at != text.npos; at = text.find('[', at + 1)) {
    const size_t end = text.find_first_of("[]", at + 1);
    const std::string_view mark = text.substr(at + 1, end - at - 1);
    if (end == text.npos ? !isHarmlessOpening(mark) : text[end] == '[' || !isHarmlessMark(mark)) return false;
  }
  return true;
}

// Whether a text does something in one of the ways in which the game runs texts: as statements, as a value, or as the
// first of several values. Without the signs of a call or a change it can only go round in a loop.
bool readsAsScript(const std::string& text) {
  constexpr size_t Longest = 10'000;  // reading a script can take long
  const auto has = [&](const char* word) { return text.find(word) != text.npos; };
  if (text.find_first_of("=({\"'[") == text.npos) return (has("do") || has("until") || has("goto")) && isScript(text);
  return text.size() > Longest || isScript(text) || isScript("return " + text) || isScript(asValue(text));
}

// `name` is the path of a member, such as "Selections.0.Display", or a column.
bool isWording(std::string_view name) {
  while (!name.empty() && (std::isdigit(static_cast<unsigned char>(name.back())) || name.back() == '.'))
    name.remove_suffix(1);
  name.remove_prefix(name.rfind('.') + 1);
  return isIn(Wordings, name);
}

bool isHarmless(std::string_view name, std::string_view text) {
  if (!hasOnlyHarmlessMarks(text)) return false;
  if (isWording(name)) return true;
  auto parts = splitText(text, "|");  // "gain|3|it:Take()": some orders have a script behind a movement and its seconds
  if (parts.size() > 1) parts.push_back(text);
  return std::ranges::none_of(parts, [](auto part) { return readsAsScript(std::string(part)); });
}

// A language's word that changes with the person may take the place of words only, never of parts of a mark.
bool isHarmlessLabel(pugi::xml_node node) {
  const std::string_view word = node.attribute("Label").value();
  return std::ranges::none_of(word, [](char c) { return static_cast<unsigned char>(c) < 0x80; }) &&
         std::ranges::none_of(node.attributes(), [](auto attribute) {
           return std::string_view(attribute.value()).find_first_of("=[]") != std::string_view::npos;
         });
}

bool isHarmless(pugi::xml_node node) {
  return isHarmless(node.name(), node.text().get()) && (!node.attribute("Label") || isHarmlessLabel(node)) &&
         std::ranges::all_of(node.attributes(),
                             [](auto attribute) { return isHarmless(attribute.name(), attribute.value()); });
}

bool isHarmlessXml(const std::string& text) {
  struct Walker : pugi::xml_tree_walker {
    bool for_each(pugi::xml_node& node) override { return node.type() != pugi::node_element || isHarmless(node); }
  } walker;
  pugi::xml_document document;
  return !parseXml(document, text) || document.traverse(walker);
}

bool isHarmlessTable(const std::string& text) {
  if (trimmed(text).starts_with('{')) return false;  // a record: more than words
  const auto table = KTabReader::OpenString(text, "");
  if (!table) return text.empty();
  for (auto line : splitText(text, "\n"))  // not all who read it need titles
    if (!std::ranges::all_of(splitText(trimmed(line), "\t"), hasOnlyHarmlessMarks)) return false;
  for (int row = 1; row <= table->Row(); ++row)
    for (int column = 1; column <= table->ColumnCount(); ++column)
      if (const std::string* cell = table->cell(row, column)) {
        const std::string name = table->GetColumnName(column).value_or("");
        if (!isHarmless(name, *cell) || !isHarmless(name, unescaped(*cell))) return false;  // the game reads either
      }
  return true;
}

// What the places on maps say: "..._Config.txt" lists the members, "..._Dictionary.txt" the words.
bool isHarmlessOfMap(const std::string& text, bool listsMembers) {
  return std::ranges::all_of(splitText(text, "\r\n"), [&](std::string_view row) {
    const auto cells = splitText(row, "\t");
    return listsMembers ? cells.size() < 2 || isWording(cells[1]) : hasOnlyHarmlessMarks(row);
  });
}

bool isHarmless(const std::filesystem::path& file, const std::filesystem::path& folder) {
  if (!isReadAsText(file)) return true;
  const std::string extension = file.extension(), name = file.filename();
  const std::string text = GFileUtil::ReadTXT(file.string(), true).value_or("");
  if (ModFiles::asUtf8(text) != text) return false;  // another encoding can hide a script
  if (extension == ".xml") return isHarmlessXml(text);
  if (extension != ".txt" && !extension.empty()) return false;  // a dictionary may have none
  const auto inLanguage = file.lexically_relative(folder);
  const bool isOfMap = std::ranges::distance(inLanguage) > 2 && *std::next(inLanguage.begin()) == "SL";
  return isOfMap ? isHarmlessOfMap(text, name.ends_with("_Config.txt")) : isHarmlessTable(text);
}

bool knows(std::string_view helper, std::string_view operation) {
  const Class* known = findClass(helper);
  return !known || known->findMethod(operation);
}

std::vector<std::string_view> operationsOf(std::initializer_list<std::string_view> helpers) {
  std::vector<std::string_view> names;
  for (std::string_view helper : helpers)
    for (const Class* type = findClass(helper); type; type = type->base)
      for (int i = 0; i < type->def->methodCount; ++i)
        if (!(type->def->methods[i].flags & Private)) names.emplace_back(type->def->methods[i].name);
  return names;
}

std::string_view nameAtEnd(std::string_view text) {
  return text.substr(size_t(std::find_if_not(text.rbegin(), text.rend(), isOfName).base() - text.begin()));
}

// "function Home:Pay(me, item)" and "Home.Pay = "
void addOperations(const std::string& script, ScriptOperations& operations) {
  const std::string_view text = script;
  constexpr std::string_view Function = "function ";
  for (size_t at = text.find(Function); at != text.npos; at = text.find(Function, at + 1)) {
    const size_t open = text.find('(', at);
    if (open == text.npos) break;
    const std::string_view whole = text.substr(at + Function.size(), open - at - Function.size());
    const std::string_view parameters = text.substr(open + 1, text.find(')', open) - open - 1);
    operations[std::string(whole)] = parameters == "me" || parameters.starts_with("me,");
    operations.try_emplace(std::string(nameAtEnd(whole)));
  }
  for (size_t at = text.find('='); at != text.npos; at = text.find('=', at + 1)) {
    const std::string_view before = trimmed(text.substr(0, at)), name = nameAtEnd(before);
    if (!name.empty() && before.substr(0, before.size() - name.size()).ends_with('.'))
      operations.try_emplace(std::string(name));
  }
}

}  // namespace

bool mayBeModule(const std::filesystem::path& name) {
  return isReadAsText(name) && std::ranges::none_of(name, isHidden);
}

std::string faultOfScriptText(std::string_view text) {
  if (text.find("[lua=") != text.npos) return {};  // a text for players, with values in it
  bool runs = text.find("GMod.") != text.npos || text.find("GameMain:") != text.npos;
  std::string unknown;
  const auto check = [&](std::string_view whose, std::initializer_list<std::string_view> helpers) {
    forEachCall(text, std::string(whose) + ":", [&](std::string_view operation) {
      runs = true;
      if (std::ranges::any_of(helpers, [&](auto helper) { return knows(helper, operation); })) return;
      const bool isPersons = whose == "me" && knows("Tolvaran.Npc", operation);
      unknown = formatText("{0} has no {1}{2}", whose, operation,
                           isPersons ? formatText("; did you mean me.npcObj:{0}?", operation)
                                     : didYouMean(operation, operationsOf(helpers)));
    });
  };
  check("me", {"Tolvaran.NpcLuaHelper", "Tolvaran.PlantLuaHelper"});
  check("me.npcObj", {"Tolvaran.Npc"});
  check("world", {"Tolvaran.WorldLuaHelper"});
  if (!runs) return {};
  if (isScriptText(text)) return unknown;
  const auto parts = splitText(text, "|");
  const bool isOfOrder = parts.size() > 2 && parseFloat(parts[1]);  // "gain|3|it:Take()"
  const std::string script(isOfOrder ? parts[2] : text);
  return isScriptText(script) ? unknown : syntaxFault(script);
}

bool isScriptText(std::string_view text) {
  const std::string script(text);
  return isScript("return " + script) || isScript(script);
}

std::string asValue(std::string_view text) { return "return ({" + std::string(text) + "\n})[1]"; }

// "x = 1" could stand among the values, too, as that of a key.
bool isStatement(std::string_view text) {
  const std::string_view script = trimmed(text);
  const auto behindName = std::ranges::find_if_not(script, isOfName);
  const bool assigns = trimmed({behindName, script.end()}).starts_with('=');
  return isScript(std::string(text)) && (assigns || !isScript(asValue(text)));
}

ScriptOperations operationsInScripts(bool onlyOfMods) {
  ScriptOperations operations;
  ModFiles::GetFiles(
      "Scripts",
      [&](const std::string& file, const Str& mod) {
        if (!onlyOfMods || !mod.empty()) addOperations(ModFiles::read(file, false).value_or(""), operations);
      },
      ".lua");
  return operations;
}

std::string faultOfModuleCalls(std::string_view text, const ScriptOperations& operations) {
  for (std::string_view start : {"GMod.", "GameMain:GetMod("})
    for (size_t at = text.find(start); at != text.npos; at = text.find(start, at + 1)) {
      const size_t colon = text.find(':', at + start.size()), open = text.find('(', colon);
      if (colon == text.npos || open == text.npos) break;
      const std::string_view module = text.substr(at, colon - at), operation = text.substr(colon + 1, open - colon - 1);
      const std::string name(trimmed(module.substr(start.size()), "\"'()"));
      if (!std::ranges::all_of(name, isOfName) || !std::ranges::all_of(operation, isOfName)) continue;
      if (start == "GMod." && !operations.contains(name)) return formatText("there is no {0}", module);
      if (!operations.contains(operation))
        return formatText("{0} has no {1}{2}", module, operation, didYouMean(operation, std::views::keys(operations)));
      const auto known = operations.find(name + ":" + std::string(operation));
      if (known != operations.end() && known->second && !firstText(text.substr(open)).empty())
        return formatText("{0}:{1} wants to know whom: {0}:{1}(me, ...)", module, operation);
    }
  return {};
}

std::string_view firstText(std::string_view values) {
  if (!values.starts_with("(\"") && !values.starts_with("('")) return {};
  const size_t end = values.find(values[1], 2);
  if (end == values.npos || end + 1 == values.size() || (values[end + 1] != ')' && values[end + 1] != ',')) return {};
  return values.substr(2, end - 2);
}

std::unordered_set<std::string> valuesInScripts(std::string_view call) {
  std::unordered_set<std::string> names;
  ModFiles::GetFiles(
      "Scripts",
      [&](const std::string& file, const Str& mod) {
        const std::string text = ModFiles::read(file, false).value_or("");
        for (size_t at = text.find(call); at != text.npos; at = text.find(call, at + 1))
          if (auto name = firstText(std::string_view(text).substr(at + call.size())); !name.empty() || !mod.empty())
            names.emplace(name);
      },
      ".lua");
  return names;
}

std::string withoutComments(std::string script) {
  for (size_t at = script.find("--"); at != script.npos; at = script.find("--", at)) {
    size_t end = script.find('\n', at);
    const size_t open = script.find_first_not_of('=', at + 3);
    if (script.compare(at, 3, "--[") == 0 && open != script.npos && script[open] == '[')  // over several lines
      end = script.find("]" + script.substr(at + 3, open - at - 3) + "]", open);
    for (end = std::min(end, script.size()); at < end; ++at)
      if (script[at] != '\n') script[at] = ' ';
  }
  return script;
}

static bool isLinkedFolder(const std::filesystem::path& path) {  // the game follows a link, we don't
  std::error_code none;
  return std::filesystem::is_symlink(path, none) && std::filesystem::is_directory(path, none);
}

static bool holdsScript(const std::filesystem::path& path, const std::string& folder) {
  std::error_code none;
  if (std::filesystem::is_directory(path, none))
    return isLinkedFolder(path) ||
           std::ranges::any_of(entriesIn(path), [&](auto& inside) { return holdsScript(inside.path(), folder); });
  if (!std::filesystem::is_regular_file(path, none) || isHarmless(path, folder)) return false;
  KLog::Dbg("{0} holds a script", path.string());
  return true;
}

bool holdsScripts(const std::string& folder, std::string_view localpath) {
  bool any = false;
  try {
    Allowance::use(folder, [&] {
      std::filesystem::path path = folder;
      for (auto& name : std::filesystem::path(localpath)) any |= isLinkedFolder(path /= name);
      any = any || (isFile(path) && holdsScript(path, folder)) ||
            std::ranges::any_of(entriesIn(path), [&](auto& entry) { return holdsScript(entry.path(), folder); });
    });
  } catch (const std::exception& e) {
    KLog::Warn("{0}", e.what());
    return true;
  }
  return any;
}

static std::string sizeAndTime(const std::filesystem::directory_entry& file) {
  std::error_code none;
  return std::to_string(file.file_size(none)) + " " +
         std::to_string(file.last_write_time(none).time_since_epoch().count());
}

// Each file with its path in the mod; of a folder that is a link, where it leads. What scripts can't read comes and
// goes, and line ends change when a mod is copied.
static void addDigests(const std::filesystem::path& mod, const std::string& place, bool reads, std::string& digests) {
  auto entries = entriesIn(mod / place);
  std::ranges::sort(entries);
  for (auto& entry : entries) {
    std::error_code none;
    const std::string file = entry.path().filename().string();
    std::string name = place + "/" + file, text;
    if (isHidden(file)) continue;
    if (!entry.is_directory(none)) {
      if (!isReadAsText(name) || isNoteOfMod(std::filesystem::path(name).lexically_normal())) continue;
      const std::string path = entry.path().string();
      const uintmax_t size = entry.file_size(none);
      try {
        if (size > LongestFile)
          text = std::to_string(size);  // the game doesn't read it
        else if (!reads)
          text = sizeAndTime(entry);
        else
          text = size > Allowance::LargeFile ? GFileUtil::GetFileHash(path)
                                             : replaceAll(readFile(path).value_or(""), "\r\n", "\n");
      } catch (const std::system_error&) { text = sizeAndTime(entry); }  // the player has no right to read it
    } else if (entry.is_symlink(none)) {
      text = std::filesystem::read_symlink(entry.path(), none).string();
      name += "/";
    } else {
      addDigests(mod, name, reads, digests);
      continue;
    }
    digests += name + '\0' + KSignUtil::Sign(KSignType::HMAC_SHA256, "", text);
  }
}

std::string digestOfTexts(const std::string& mod, std::initializer_list<const char*> folders) {
  GameActs itself;
  std::string digests;
  const auto addAll = [&](bool reads) {
    for (auto folder : folders) addDigests(mod, folder, reads, digests);
  };
  try {
    Allowance::use(mod, [&] { addAll(true); });
  } catch (const std::exception& e) {  // each time alike, or the next save would never know it
    KLog::Warn("{0}", e.what());
    digests.clear();
    addAll(false);
  }
  constexpr size_t Enough = 32;
  return KSignUtil::Sign(KSignType::HMAC_SHA256, "", digests).substr(0, Enough);
}

}  // namespace Tolvaran
