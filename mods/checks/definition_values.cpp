// What single elements of definitions ask for.
#include <array>
#include <ranges>
#include <set>

#include "core/files/file_util.h"
#include "core/files/tab_table.h"
#include "core/text/format.h"
#include "core/text/nearest.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "engine/assets/assets.h"
#include "mods/checks/defined_names.h"
#include "mods/checks/definition_check.h"
#include "mods/checks/named_files.h"
#include "mods/mod_faults.h"
#include "mods/script_texts.h"

namespace Tolvaran {

// <TempMin> above <TempMax>. Of a mere <Min> and <Max> the latter may be -1, for none.
void DefinitionCheck::demandOrder(pugi::xml_node node) {
  std::string name = node.name();
  if (!name.ends_with("Min") || name.size() == 3) return;
  const pugi::xml_node most = node.parent().child(name.replace(name.size() - 3, 3, "Max").c_str());
  if (most && node.text().as_double() > most.text().as_double())
    tell(node, formatText("{0} {1} is above {2} {3}", node.name(), node.text().get(), name, most.text().get()));
}

void DefinitionCheck::demandFive(pugi::xml_node node, std::string_view name) {
  const std::string_view written = node.text().get();
  if (const size_t count = splitText(written, ",").size(); !written.empty() && count != 5)
    tell(node, formatText("{0} has {1} numbers, and wants 5", name, count));
}

// Somebody who wants 30% writes 30 points, and has 300%.
void DefinitionCheck::doubtPoints(pugi::xml_node node, std::string_view numbers) {
  constexpr double Many = 10, Percent = 10;  // of what a person has by nature, for a point
  constexpr int Abilities = 5;               // what stands behind them isn't added by tenths
  for (auto number : splitText(numbers, ",") | std::views::take(Abilities))
    if (const double points = toValue<double>(number); points >= Many)
      return ModFaults::remark(
          file_, formatText("{0}: {1} in BaseFive adds {2:N0}%; 10% is 1", placeOf(node), points, points * Percent));
}

// One that no definition has is told as such.
void DefinitionCheck::demandItem(pugi::xml_node node, std::string_view name) {
  const auto& things = defined_.in("ThingDef");
  const auto found = things.find(std::string(name));
  if (found != things.end() && !found->second.contains("Item") && !found->second.contains(""))
    tell(node, formatText("{0} is no item, but a {1}", name, lowerCase(*found->second.begin())));
}

// Pages, stories and the game itself read what people have by nature.
void DefinitionCheck::checkAbility(pugi::xml_node node, std::string_view name, std::string_view instead) {
  constexpr std::array Abilities{"Perception", "Physique", "Charisma", "Intelligence", "Luck"};
  if (std::ranges::find(Abilities, name) != Abilities.end())
    tell(node, formatText("{0} changes nobody here; {1} does", name, instead));
}

// What a master does after his death, and in a fight. A mod may have words of its own for its halls.
void DefinitionCheck::compareSkill(pugi::xml_node node, std::string_view name) {
  constexpr std::array Known{"NormalFabao", "NormalShield", "bihu",     "chumo",    "ciqi",
                             "cuiti",       "guanding",     "hufaciyu", "jiangdao", "kaiguang"};
  if (std::ranges::find(Known, name) != Known.end()) return;
  if (const std::string meant = didYouMean(name, Known); !meant.empty())
    tell(node, formatText("no method has the skill {0}{1}", name, meant));
}

// Also of a definition that is left out for another fault: else its author hears of this one later.
void DefinitionCheck::checkFootprint(pugi::xml_node definition, std::string_view cells) {
  const std::string_view name = definition.attribute("Name").value(),
                         work = definition.child("Building").child_value("ProduceKind");
  if (std::ranges::count(cells, '1') > 1 && cells.find_first_of("2367") == cells.npos)
    tell(definition, formatText("{0} has no middle: its Collider has no 3", name));
  if (!work.empty() && work != "None" && cells.find_first_of("4567") == cells.npos)
    tell(definition, formatText("nobody can work at {0}: its Collider has no 4", name));
}

void DefinitionCheck::demandClass(pugi::xml_node node, const std::string& name) {
  if (classes_.empty()) classes_ = valuesInScripts(":Class");
  if (!name.empty() && !classes_.contains(name) && !classes_.contains(""))
    tell(node, formatText("no script describes the class {0}{1}", name, didYouMean(name, classes_)));
}

void DefinitionCheck::demandMovements(pugi::xml_node node, std::string_view written) {
  if (movements_.empty())
    if (auto table = KTabReader::Open(GFileUtil::FindFile("Settings/Display/NpcAnimations.txt"), true))
      for (int row = 1; row <= table->Row(); ++row)
        if (const std::string* name = table->cell(row, 1)) movements_.insert(*name);
  for (std::string_view name : splitText(written, ","))
    if (!name.empty() && !movements_.empty() && !movements_.contains(std::string(name)))
      tell(node, formatText("nobody can move like {0}{1}", name, didYouMean(name, movements_)));
}

// A talisman's brush follows a list of strokes, or a picture.
void DefinitionCheck::demandTemplate(pugi::xml_node node, const std::string& path) {
  static constexpr std::string_view Digits = "0123456789.";
  const auto isPoint = [](std::string_view text) {
    const size_t comma = text.find_first_not_of(Digits);
    return comma != 0 && comma < text.size() - 1 && text[comma] == ',' &&
           text.find_first_not_of(Digits, comma + 1) == text.npos;
  };
  const size_t end = path.find_first_not_of(Digits);
  if (end > 0 && end < path.size() && path[end] == ',') {
    for (std::string_view point : splitText(path, " ;\r\n\t"))
      if (!point.empty() && !isPoint(point))
        return tell(node, formatText("\"{0}\" is no point of a stroke, such as 50,90", point));
    return;
  }
  if (!path.empty() && path.find('.') == path.npos) demandFiles(node, path + ".png");
}

// The game's own pictures are named without one.
void DefinitionCheck::demandExtension(pugi::xml_node node, std::string_view path) {
  if (path.empty() || path.find_first_of(".:;") != path.npos) return;
  const std::string name = lowerCase(path);
  if (files_.pictures().empty() || name.starts_with("icon/") || name.starts_with("res/sprs/"))
    return;  // looked for already
  if (!Engine::Assets::exists(path))
    tell(node, formatText("there is no picture {0}; those of a mod end in .png or .jpg", path));
}

// Of a hat, or of a tool in somebody's hand; a mod's own are files, which demandFiles looks for.
void DefinitionCheck::demandModel(pugi::xml_node node, std::string_view path) {
  const std::string name = lowerCase(path.substr(path.rfind('/') + 1));
  if (name.empty() || name.find('.') != name.npos) return;
  constexpr std::string_view Tools = "npc/tool_", People = "npc/", Worn = "_f";
  std::set<std::string> known;
  for (std::string_view picture : files_.pictures())
    if (picture.starts_with(Tools))
      known.emplace(picture.substr(Tools.size()));
    else if (picture.starts_with(People) && picture.ends_with(Worn))
      known.emplace(picture.substr(People.size(), picture.size() - People.size() - Worn.size()));
  if (!known.empty() && !known.contains(name))
    tell(node, formatText("there is no model {0}{1}", path, didYouMean(name, known)));
}

// Animals of the game are called by their names; a mod's own are files, which demandFiles looks for.
void DefinitionCheck::demandFigure(pugi::xml_node node, std::string_view path) {
  const std::string name = lowerCase(path);
  if (name.empty() || name == "human" || name.find('.') != name.npos) return;
  constexpr std::string_view Animals = "animal/";
  std::set<std::string> known;
  for (std::string_view picture : files_.pictures())
    if (picture.starts_with(Animals)) known.emplace(picture.substr(Animals.size(), picture.find('_') - Animals.size()));
  if (!known.empty() && !known.contains(name))
    tell(node,
         formatText("there is no figure {0}, and the picture of a mod ends in .png{1}", path, didYouMean(name, known)));
}

}  // namespace Tolvaran
