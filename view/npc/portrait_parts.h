#pragma once
#include <array>

#include "view/enums/npc_rolepaint_part.h"
#include "view/npc/npc_rolepaint_part_data.h"

namespace Tolvaran {

class Npc;
class ThingDef;
enum class g_emThingType;

using PortraitPaths = std::array<Str, size_t(NpcRolepaintPart::_Count)>;

// Which of the drawn pictures somebody has. Every choice follows from the seed, so that people keep their faces.
struct PortraitParts {
  // Fills in what the record doesn't know yet.
  static void choose(NpcRolepaintPartData& data);
  static bool choose(Npc& npc, NpcRolepaintPartData& data);  // true: an ugly face, whatever wounds have made of it
  static PortraitPaths paths(const NpcRolepaintPartData& data);
  static List<Color> colorsOfClothes(const NpcRolepaintPartData& data);  // the cloth's and its edges'
  static std::vector<Str> marks(const NpcRolepaintPartData& data);       // over them: scars, wounds, signs

  static Str hairOfThing(const ThingDef* def, g_emThingType type);  // that became human; empty: a plain one

  static Str GetRaceStr(const Str& race);  // the word for it in the names of pictures
  static bool headsDifferBySex(const Str& word);
};

}  // namespace Tolvaran
