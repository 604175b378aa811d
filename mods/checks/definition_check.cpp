/*
 * Checks the XML files in a mod's settings and reports, with file and line, what the game would
 * misread or not find. `check` takes one file: it parses it, sends translations to
 * `checkTranslation`, and walks each definition with `checkElement`, which compares every element
 * with tables of paths. Faults go through `tell`, which needs `file_`, `lineEnds_` and `told_` of
 * the present file. Known words, places and folders are kept from file to file, so repeated
 * definitions are found across a whole mod.
 */
#include "mods/checks/definition_check.h"

#include <array>

#include "core/object/class.h"
#include "core/text/format.h"
#include "core/text/nearest.h"
#include "core/text/string_util.h"
#include "core/text/text_encoding.h"
#include "core/text/unicode.h"
#include "mods/checks/defined_names.h"
#include "mods/checks/mod_names.h"
#include "mods/checks/named_files.h"
#include "mods/checks/names_in_scripts.h"
#include "mods/made_by_player.h"
#include "mods/mod_faults.h"
#include "mods/mod_files.h"
#include "mods/script_texts.h"

namespace Tolvaran {

// True if the path fits the node and its parents, read from the end: "RaceDef/BaseFive/li" means
// an li in a BaseFive in a RaceDef, however deep that is. The first test only spares most nodes
// the splitting.
static bool stands(pugi::xml_node node, std::string_view path) {
  if (!path.ends_with(node.name())) return false;
  for (auto names = splitText(path, "/"); !names.empty(); names.pop_back(), node = node.parent())
    if (names.back() != node.name()) return false;
  return true;
}

static bool isBroken(pugi::xml_node node) {
  return !isUtf8(node.value()) ||
         std::ranges::any_of(node.attributes(), [](auto attribute) { return !isUtf8(attribute.value()); });
}

// "ThingDef/Item/tea.xml"
static std::string belowSettings(const std::string& file) {
  // The file's path must contain "/Settings/"; `check` makes sure of it before it calls this. The
  // last occurrence counts, as a folder further up may have the same name.
  constexpr std::string_view Settings = "/Settings/";
  return file.substr(file.rfind(Settings) + Settings.size());
}

void DefinitionCheck::check(const std::string& file) {
  if (file.find("/Settings/") == file.npos) return;  // a language's other files have no names
  pugi::xml_document document;
  const std::string text = ModFiles::read(file, false).value_or("");
  if (!parseXml(document, text)) return;
  // These three must be set before the first `tell`, which would otherwise name the file and lines
  // of the check before.
  file_ = file;
  lineEnds_.clear();
  for (size_t at = text.find('\n'); at != text.npos; at = text.find('\n', at + 1)) lineEnds_.push_back(ptrdiff_t(at));
  told_ = 0;
  if (!isUtf8(text))
    if (const pugi::xml_node broken = document.find_node(&isBroken)) tell(broken, OtherLetters);
  // A parent is of the same kind, and so is what a text translates; each kind has one folder below the first.
  const std::string below = belowSettings(file), kind = below.substr(0, below.find('/'));
  if (std::string_view(document.document_element().name()) == "Texts")
    return checkTranslation(document.document_element().first_child(), kind);
  const std::string_view root = document.document_element().name();
  // In a folder where nobody looks, the definitions have no effect, so their own faults aren't
  // told. The whole file is meant, hence no line.
  if (const std::string right = rightFolder(std::filesystem::path(below).parent_path(), root); !right.empty())
    return ModFiles::reportBadFile(file,
                                   formatText("{0}: the game looks for <{1}> in Settings/{2}", file, root, right));
  for (pugi::xml_node definition : document.document_element().first_child()) {
    checkNameAndType(definition, below);
    demand(definition, definition.attribute("Parent").value(), kind);
    // Such a command carries the name of the thing it builds.
    if (std::string_view(definition.attribute("CMDType").value()) == "Build")  // of the build menu
      demand(definition, definition.attribute("Name").value(), "ThingDef");
    checkElement(definition);
  }
}

void DefinitionCheck::checkTranslation(pugi::xml_node texts, const std::string& kind) {
  // In these folders the names of the texts aren't names of definitions.
  constexpr std::array KeyedOtherwise{"Comment", "Cosmetics", "Ui"};
  if (std::ranges::find(KeyedOtherwise, kind) != KeyedOtherwise.end()) return;
  for (pugi::xml_node text : texts) {
    demand(text, text.attribute("Name").value(), kind);
    if (kind == "ThingDef" && !text.attribute("sParam"))
      tell(text, "the text of a thing also names its Type: sParam=\"Item\", \"Building\" or \"Plant\"");
    // Whoever reads the texts of the present language knows all that they can say.
    if (file_.find("/" + ModFiles::languagePath("")) != file_.npos) continue;
    for (pugi::xml_node element : text) {
      const std::string_view path = element.name();
      // Only the part before the first dot is an element's name; what follows leads further down.
      // It is compared with all elements that the game's own files of this kind use.
      compareWord(element, path.substr(0, path.find('.')), {kind, kind, "//*", false});
    }
  }
}

// Where the game has its definitions of a kind, if nobody looks for any in this folder.
std::string DefinitionCheck::rightFolder(std::filesystem::path folder, std::string_view root) {
  if (folder.string().starts_with("RPG/")) return {};  // each map has a folder of its own
  if (ofGame_.empty())
    ModFiles::GetFiles(
        "Settings",
        [&](const std::string& file, const Str& mod) {
          // Only the game's own files tell where it looks: no mod's, and no translations. One file
          // for each folder is enough, as only its root is read below.
          if (!mod.isNull() || file.find("/Settings/Language/") != file.npos) return;
          ofGame_.try_emplace(std::filesystem::path(belowSettings(file)).parent_path().string(), file);
        },
        ".xml");
  // A folder below a known one is fine, too: "ThingDef/Item/Drinks" passes if the game has files
  // in "ThingDef/Item".
  for (; !folder.empty(); folder = folder.parent_path())
    if (ofGame_.contains(folder.string())) return {};
  if (folderOfRoot_.empty())
    for (auto& [other, file] : ofGame_) {
      pugi::xml_document document;
      if (document.load_file(file.c_str())) folderOfRoot_.try_emplace(document.document_element().name(), other);
    }
  const auto right = folderOfRoot_.find(std::string(root));
  return right == folderOfRoot_.end() ? std::string() : right->second;
}

// Of two definitions with one name the later one counts; among the player's own, that of its editor's file does.
// `below` is the path of their file in the mod's settings.
void DefinitionCheck::checkNameAndType(pugi::xml_node definition, std::filesystem::path below) {
  const std::string_view name = definition.attribute("Name").value(), type = definition.attribute("Type").value();
  const std::string_view root = definition.parent().parent().name();
  if (name.empty() || definition.attribute("Disable") || *below.begin() == "RPG") return;
  const bool isThing = root == "ThingDefs";
  if (isThing && type.empty()) return tell(definition, formatText("{0} has no Type, and can't be found", name));
  // The root "Defs" says nothing about the kind, so the folder stands in for it.
  const std::string kind = root == "Defs" ? below.parent_path().string() : std::string(root);  // which many kinds have
  const std::string mod = file_.substr(0, file_.rfind("/Settings/"));
  // The mod is part of the key, so replacing a definition of the game or of another mod is no
  // fault. The type counts for things alone: an Item and a Plant may share a name.
  const auto [first, isNew] = places_.try_emplace(formatText("{0}|{1}|{2}|{3}", mod, kind, isThing ? type : "", name),
                                                  placeOf(definition).substr(file_.rfind("/Settings/") + 1));
  if (!isNew && !MadeByPlayer::holds(file_))
    tell(definition, formatText("{0} stands in {1}, too; the later one counts", name, first->second));
}

// What stands at a path that may end in an attribute; null if the element isn't the one that is meant.
static const char* valueAt(pugi::xml_node node, std::string_view path) {
  // "A/B@C" is the attribute C of a B in an A. An attribute that is missing gives an empty text,
  // not null.
  const size_t at = path.find('@');
  if (!stands(node, path.substr(0, at))) return nullptr;
  return at == path.npos ? node.text().get() : node.attribute(std::string(path.substr(at + 1)).c_str()).value();
}

// Of what has the value at a path: an attribute stands beside others, an element beside elements.
static std::string_view kindOf(pugi::xml_node node, std::string_view path) {
  if (path.find('@') != path.npos)
    return node.attribute("Kind") ? node.attribute("Kind").value() : node.attribute("Type").value();
  // The first of these elements that exists decides, even if another one stands there as well.
  for (const char* naming : {"ClassName", "NodeClass", "Kind"})
    if (const pugi::xml_node kind = node.parent().child(naming)) return trimmed(kind.text().get());
  return {};
}

void DefinitionCheck::checkElement(pugi::xml_node node, int depth) {
  constexpr int Deepest = 100;  // whoever reads the definition refuses it
  if (depth > Deepest) return;
  for (auto& [path, folder] : NamingFields)
    if (const char* name = valueAt(node, path)) demand(node, name, folder);
  // Here the same path means different folders, depending on the kind that stands beside it.
  for (auto& [kind, path, folder] : NamingByKinds)
    if (const char* name = valueAt(node, path); name && kindOf(node, path) == kind) demand(node, name, folder);
  for (auto& [path, least] : LeastValues)
    if (const char* text = valueAt(node, path); text && toValue<double>(text, least) < least)
      tell(node, formatText("\"{0}\" is no value for {1}; it must be at least {2}", text,
                            path.substr(path.find_last_of("/@") + 1), least));
  for (auto& path : ItemFields)
    if (const char* name = valueAt(node, path)) demandItem(node, trimmed(name));
  // Merely remarks: such a value works but may be a slip. They don't count towards the limit in
  // `tell`. The last number is the value in percent, so 1.5 is told as 150.
  for (auto& [path, from, remark] : DoubtfulValues)
    if (const char* text = valueAt(node, path); text && toValue<double>(text) >= from)
      ModFaults::remark(
          file_, placeOf(node) + ": " +
                     formatText(remark, path.substr(path.find_last_of("/@") + 1), text, toValue<double>(text) * 100));
  for (auto& field : WordFields)
    if (const char* word = valueAt(node, field.path)) compareWord(node, word, field);
  for (auto& [path, instead] : IdleAbilities)
    if (const char* name = valueAt(node, path)) checkAbility(node, name, instead);
  // From here come rules that a table can't hold, each for one path.
  demandOrder(node);
  for (pugi::xml_attribute attribute : node.attributes()) checkText(node, attribute.value());
  checkText(node, node.text().get());
  const auto isHere = [&](std::string_view path) { return stands(node, path); };
  if (std::ranges::any_of(ScriptClasses, isHere)) demandClass(node, node.text().get());
  if (std::ranges::any_of(ScriptValues, isHere) && isStatement(node.text().get()))
    tell(node, formatText("{0} takes a value, such as a call, and no statement such as \"return\"", node.name()));
  if (const std::string name = node.text().get(); !name.empty() && isHere("Modifier/ClassName"))
    if (!findClassIgnoringCase("Tolvaran." + name)) tell(node, "there is no class " + name);
  if (stands(node, "RaceDef/Mod") || stands(node, "RaceDef/FemaleMod")) demandFigure(node, node.text().get());
  if (stands(node, "Spell/Template")) demandTemplate(node, node.text().get());
  if (stands(node, "TexPath")) demandExtension(node, node.text().get());
  if (stands(node, "Building/WorkAnimation")) demandMovements(node, node.text().get());
  if (stands(node, "Equip/ModPath") && *node.text().get()) {
    // The label stands at the definition, two levels above the ModPath.
    const std::string_view label = node.parent().parent().attribute("Lable").value();
    if (label != "Clothes" && label != "Trousers")
      demandModel(node, node.text().get());
    else if (!node.parent().child("ModelID"))  // beside it the other is merely idle
      tell(node, "only hats and weapons have a ModPath; <ModelID> says how clothes look");
  }
  if (stands(node, "ThingDef/Collider/Data")) checkFootprint(node.parent().parent(), node.text().get());
  if (stands(node, "Gong/FiveBaseNeed")) demandFive(node, "FiveBaseNeed");
  if (stands(node, "RaceDef/BaseFive/li")) demandFive(node, "BaseFive");
  if (stands(node, "Modifier/BaseFive")) doubtPoints(node, node.text().get());
  if (stands(node, "Gong/Skill/li")) compareSkill(node, node.text().get());
  if (const std::string_view menu = node.attribute("Kind").value(); stands(node, "MainList/List/Data"))
    if (menu != "Builds" && menu != "Commands") tell(node, "no menu shows this: its Kind must be Builds or Commands");
  // Texts were read with their element above, so only elements are followed.
  for (pugi::xml_node child : node)
    if (child.type() == pugi::node_element) checkElement(child, depth + 1);
}

// Any text may hold paths, placeholders or a script, so all of these are tried on each one. Only
// the last search works without the script's comments, where a name does no harm.
void DefinitionCheck::checkText(pugi::xml_node node, std::string_view text) {
  demandFiles(node, text);
  checkPlaceholders(node, text);
  if (auto fault = faultOfScriptText(text); !fault.empty()) tell(node, fault);
  if (auto fault = scripts_.faultOfModules(text); !fault.empty()) tell(node, fault);
  for (auto& lack : scripts_.lacksOf(withoutComments(std::string(text)))) tell(node, lack);
}

// Without its name, an index of a script's own can't be read; a text in the script can.
static bool isIndex(std::string_view text, size_t begin, size_t end) {
  return isScriptText(text) && !isScriptText(std::string(text.substr(0, begin)).append(text.substr(end)));
}

// In stories: a misspelt one is read as it stands. Elsewhere [Build] may be a button.
void DefinitionCheck::checkPlaceholders(pugi::xml_node node, std::string_view text) {
  constexpr std::string_view Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz",
                             Small = Letters.substr(26);
  const bool isStory = file_.find("/MapStories/") != file_.npos;
  constexpr std::array Known{"NAME", "HENAME", "TNAME",   "PLACE",  "SCHOOL", "TSCHOOL", "BUILD",
                             "TXT",  "EXTXT",  "ITS",     "TITS",   "HIS",    "TIT",     "TITLE",
                             "ITEM", "TIME",   "WEATHER", "PLAYER", "TARGET", "NPC"};
  for (size_t at = text.find('['); at != text.npos; at = text.find('[', at + 1)) {
    const size_t end = text.find_first_not_of(Letters, at + 1);
    // Only letters between the brackets count, and at least three of them: [1] and [AB] are passed
    // over, [ITS] isn't.
    if (end == text.npos || text[end] != ']' || end < at + 4) continue;
    const std::string_view name = text.substr(at + 1, end - at - 1);
    if (std::ranges::find(Known, name) != Known.end()) continue;
    // In a story a word such as [Name], with a capital first, is taken for a slip if it matches a
    // known placeholder. Outside stories a word with small letters is left alone.
    const bool isSlip = isStory && Small.find(name[0]) == Small.npos &&
                        std::ranges::any_of(Known, [&](std::string_view known) { return sameWord(known, name); });
    if (name.find_first_of(Small) != name.npos && !isSlip) continue;
    // A word in capitals is told only if it resembles a known one; others may be the author's own.
    if (const std::string meant = didYouMean(name, Known); !meant.empty() && !isIndex(text, at + 1, end))
      tell(node, formatText("nothing is put in the place of [{0}]{1}", name, meant));
  }
}

// A path with an extension is one of a picture or a sound that a mod brings, another one of a picture of the game.
void DefinitionCheck::demandFiles(pugi::xml_node node, std::string_view written) {
  // One text may list several paths, parted by semicolons, and each is looked for by itself. Names
  // of music are given without their folder, so it is put before them.
  if (stands(node, "TeachingDef/Texpath")) return;  // those of lessons lie elsewhere
  const bool isMusic = stands(node, "BGM/li") || stands(node, "DaySound") || stands(node, "NightSound");
  const std::string folder = isMusic ? "Sound/BGM/" : "";
  for (std::string_view part : splitText(written, ";"))
    if (auto lack = files_.lackOf(folder + std::string(trimmed(part))); !lack.empty()) tell(node, lack);
}

void DefinitionCheck::demand(pugi::xml_node node, std::string_view written, std::string_view folders) {
  if (auto lack = defined_.lackOf(written, folders); !lack.empty()) tell(node, lack);
}

void DefinitionCheck::compareWord(pugi::xml_node node, std::string_view word, const WordField& field) {
  // The words are gathered once for each path, and from the game's own files only; a mod's
  // misspelling would otherwise prove itself right.
  auto [words, isNew] = words_.try_emplace(std::string(field.path));
  if (isNew)
    ModFiles::GetFiles(
        "Settings/" + std::string(field.folder),
        [&](const std::string& file, const Str& mod) {
          pugi::xml_document document;
          if (!mod.isNull() || !document.load_file(file.c_str())) return;
          // The query may find attributes, elements or texts; what counts is the value, the name
          // or the text.
          for (auto found : document.select_nodes(field.known))
            words->second.insert(found.attribute()                           ? found.attribute().value()
                                 : found.node().type() == pugi::node_element ? found.node().name()
                                                                             : found.node().value());
        },
        ".xml");
  if (words->second.contains(std::string(word))) return;
  constexpr size_t Short = 4, Long = 6;
  // Short words that a mod may have made up need more proof. From six letters on, one wrong letter
  // is enough. With five, the word must be longer than the known one: "Bloom" is told beside
  // "Loom", but not beside "Blood". With four or fewer, nothing is told.
  const auto maySlip = [&](std::string_view known) {
    return !field.mayBeShortOwn || word.size() >= Long || (word.size() > Short && word.size() > known.size());
  };
  // A word that is further off than one letter is taken for the mod's own and passes in silence.
  for (std::string_view known : words->second)
    if (maySlip(known) && lettersApart(word, known) == 1)
      return tell(node, formatText("the game knows no \"{0}\"; did you mean {1}?", word, known));
}

// The count starts anew with each file, so one bad file can't hide the faults of the next.
void DefinitionCheck::tell(pugi::xml_node node, const std::string& fault) {
  constexpr int Most = 100;  // nobody mends more at once
  if (++told_ > Most) return;
  ModFiles::reportBadFile(file_, formatText("{0}: {1}", placeOf(node), fault));
}

std::string DefinitionCheck::placeOf(pugi::xml_node node) const {
  return formatText("{0}:{1}", file_, std::ranges::lower_bound(lineEnds_, node.offset_debug()) - lineEnds_.begin() + 1);
}

}  // namespace Tolvaran
