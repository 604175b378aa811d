/*
 * Looks up whether a name is defined in a folder of Settings/ and words the complaint if it isn't.
 * `lackOf` asks `in` for the names of each folder; only when all of them lack the name does it
 * search for a hint, first among the words that players read, then among similar names. Both
 * indexes are filled at the first question about a folder and kept, so files that change later
 * aren't noticed.
 */
#include "mods/checks/defined_names.h"

#include <functional>
#include <ranges>

#include "core/files/tab_table.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "core/xml/xml_document.h"
#include "mods/mod_files.h"

namespace Tolvaran {

// "Walking Speed", "walking_speed" and "WalkingSpeed" all become "walkingspeed".
static std::string withoutGaps(std::string_view text) {
  std::string letters = lowerCase(text);
  std::erase_if(letters, [](char c) { return c == ' ' || c == '_' || c == '-'; });
  return letters;
}

// Definitions stand two levels below the root. A file that can't be read counts as empty.
static void eachDefinitionIn(const std::string& folder, const std::function<void(pugi::xml_node)>& see) {
  const auto read = [&](const std::string& file, const Str&) {
    pugi::xml_document document;
    const std::string text = ModFiles::read(file, false).value_or("");
    document.load_buffer(text.data(), text.size());
    for (pugi::xml_node list : document.document_element())
      for (pugi::xml_node definition : list) see(definition);
  };
  ModFiles::GetFiles(folder, read, ".xml");
}

// What stands in tables has no names.
static void noteNumbersIn(const std::string& folder, DefinedNames::TypesByName& found) {
  const auto read = [&](const std::string& file, const Str&) {
    const auto table = KTabReader::OpenString(ModFiles::read(file, false).value_or(""), file);
    // The numbers are taken from row 3 on.
    for (int row = 3; table && row <= table->Row(); ++row)
      if (const std::string* number = table->cell(row, table->GetColumnNumber("ID")))
        found[std::string(trimmed(*number))].insert("");
  };
  ModFiles::GetFiles(folder, read, ".txt");
}

// Authors write "WalkingSpeed" for what the screen calls so, and its name is MoveSpeed.
std::string DefinedNames::meantByWords(const std::string& written, const std::string& folder) {
  auto [found, isNew] = shown_.try_emplace(folder);
  const auto note = [&](pugi::xml_node definition) {
    const char* words = definition.child_value("DisplayName");
    if (!*words) words = definition.child_value("ThingName");
    // The first definition with these words keeps them. The untranslated files are read first, so
    // they win over a translation with the same words.
    if (*words) found->second.try_emplace(withoutGaps(words), definition.attribute("Name").value());
  };
  const std::string place = "Settings/" + folder;
  if (isNew) eachDefinitionIn(place, note);
  if (isNew && ModFiles::translates()) eachDefinitionIn(ModFiles::GetLanguageFile(place).str(), note);
  const auto meant = found->second.find(withoutGaps(written));
  return meant == found->second.end() ? "" : formatText("; did you mean {0}?", meant->second);
}

// The reference stays valid while other folders are read, because an `unordered_map` doesn't move
// its elements.
const DefinedNames::TypesByName& DefinedNames::in(const std::string& folder) {
  auto [found, isNew] = defined_.try_emplace(folder);
  const auto note = [&](pugi::xml_node definition) {
    const pugi::xml_attribute name = definition.attribute("Name"), key = definition.attribute("Key");
    found->second[name  ? name.value()
                  : key ? key.value()
                        : definition.child_value("Name")]
        .insert(definition.attribute("Type").value());
  };
  if (isNew) eachDefinitionIn("Settings/" + folder, note);
  // Tables are read only where no XML file defined anything.
  if (isNew && found->second.empty()) noteNumbersIn("Settings/" + folder, found->second);
  return found->second;
}

// An empty name is no lack, so callers may pass on an attribute that isn't there.
std::string DefinedNames::lackOf(std::string_view written, std::string_view folders) {
  const std::string name(trimmed(written));
  if (name.empty() || folders.empty()) return {};
  for (auto& folder : splitText(folders, ","))
    if (in(std::string(folder)).contains(name)) return {};
  std::string hint;
  for (auto& folder : splitText(folders, ","))
    if (hint.empty()) hint = meantByWords(name, std::string(folder));
  for (auto& folder : splitText(folders, ","))
    if (hint.empty()) hint = hints_(name, std::views::keys(in(std::string(folder))));
  return formatText("there is no {0} in Settings/{1}{2}", name, replaceAll(std::string(folders), ",", ", "), hint);
}

}  // namespace Tolvaran
