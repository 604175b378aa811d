#pragma once
#include <array>

namespace Tolvaran {

// Where the people, stories and thoughts lie that the player makes with the game's editors.
struct MadeFolders {
  static constexpr const char* People = "/Settings/Npc/Reincarnate/";
  static constexpr const char* Stories = "/Settings/Npc/Backstories/";
  static constexpr const char* Thinks = "/Settings/HumanoidEvolution/ThinkComplete/";
  static constexpr const char* Fragments = "/Settings/HumanoidEvolution/ThinkFragment/";
  static constexpr std::array All{People, Stories, Thinks, Fragments};

  // Items, secret manuals, their effects and formulas, each in "Settings"
  static constexpr std::array OfItems{"/ThingDef/Item/", "/Esoterica/", "/Modifiers/", "/Practice/DanFormula/"};
};

}  // namespace Tolvaran
