#pragma once
#include <array>
#include <span>

#include "core/files/file_util.h"

namespace Tolvaran {

// What the player makes with the game's editors lies in folders beside his saves. Each is read like a mod, but only for
// the kinds that its editors write, which lie in its "Settings".
struct MadeFolder {
  const char* name;
  uint64_t id;  // in its record, as a mod has one
  std::span<const char* const> kinds;

  std::string path() const { return GFileUtil::GetSaveFolder() + "/" + name; }
};

struct MadeFolders {
  static constexpr const char* People = "/Npc/Reincarnate/";
  static constexpr const char* Stories = "/Npc/Backstories/";
  static constexpr const char* Thinks = "/HumanoidEvolution/ThinkComplete/";
  static constexpr const char* Fragments = "/HumanoidEvolution/ThinkFragment/";
  static constexpr std::array KindsOfPeople{People, Stories, Thinks, Fragments};
  // Items, secret manuals, their effects and formulas
  static constexpr std::array KindsOfItems{"/ThingDef/Item/", "/Esoterica/", "/Modifiers/", "/Practice/DanFormula/"};

  static constexpr MadeFolder OfPeople{"CreateReincarnation", 1000000, KindsOfPeople};
  static constexpr MadeFolder OfBlueprints{"CreateBlueprint", 1000001, {}};  // which are no definitions
  static constexpr MadeFolder OfItems{"CreateItems", 1000002, KindsOfItems};
  static constexpr std::array All{OfPeople, OfBlueprints, OfItems};
};

}  // namespace Tolvaran
