#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "core/xml/xml_document.h"
#include "mods/checks/naming_fields.h"

namespace Tolvaran {

class DefinedNames;
class NamedFiles;
class NamesInScripts;

// Tells authors of mods what their definitions, and translations of these, ask for in vain.
class DefinitionCheck {
 public:
  DefinitionCheck(DefinedNames& defined, NamedFiles& files, NamesInScripts& scripts)
      : defined_(defined), files_(files), scripts_(scripts) {}

  void check(const std::string& file);

 private:
  void tell(pugi::xml_node node, const std::string& fault);
  std::string placeOf(pugi::xml_node node) const;

  void checkTranslation(pugi::xml_node texts, const std::string& kind);
  std::string rightFolder(std::filesystem::path folder, std::string_view root);
  void checkNameAndType(pugi::xml_node definition, std::filesystem::path below);
  void checkElement(pugi::xml_node node, int depth = 0);
  void checkText(pugi::xml_node node, std::string_view text);
  void checkPlaceholders(pugi::xml_node node, std::string_view text);
  void demandFiles(pugi::xml_node node, std::string_view written);
  void demand(pugi::xml_node node, std::string_view written, std::string_view folders);
  void compareWord(pugi::xml_node node, std::string_view word, const WordField& field);

  // Of single elements; most know one kind of them. To demand is to tell of what isn't there or can't be, to compare
  // only of what is nearly another: a mod may have words of its own.
  void demandOrder(pugi::xml_node node);
  void demandFive(pugi::xml_node node, std::string_view name);
  void doubtPoints(pugi::xml_node node, std::string_view numbers);
  void demandItem(pugi::xml_node node, std::string_view name);
  void checkAbility(pugi::xml_node node, std::string_view name, std::string_view instead);
  void compareSkill(pugi::xml_node node, std::string_view name);
  void checkFootprint(pugi::xml_node definition, std::string_view cells);
  void demandClass(pugi::xml_node node, const std::string& name);
  void demandMovements(pugi::xml_node node, std::string_view written);
  void demandTemplate(pugi::xml_node node, const std::string& path);
  void demandExtension(pugi::xml_node node, std::string_view path);
  void demandModel(pugi::xml_node node, std::string_view path);
  void demandFigure(pugi::xml_node node, std::string_view path);

  DefinedNames& defined_;
  NamedFiles& files_;
  NamesInScripts& scripts_;
  std::string file_;                 // that is read now
  std::vector<ptrdiff_t> lineEnds_;  // in it
  int told_ = 0;                     // of it
  using Names = std::unordered_set<std::string>;
  Names classes_;                                        // that scripts describe
  Names movements_;                                      // of people
  std::map<std::string, Names> words_;                   // of the game, by the path in WordFields
  std::map<std::string, std::string> ofGame_;            // one file of each folder below its settings
  std::map<std::string, std::string> folderOfRoot_;      // by the element that the game's own files there begin with
  std::unordered_map<std::string, std::string> places_;  // file and line, by mod, kind and name of a definition
};

}  // namespace Tolvaran
