#pragma once
#include "save/slot_saves.h"

namespace Tolvaran {

// A mod, a translation or a save from elsewhere can ruin whatever the player has, and nobody notices before the next
// save lies over the old one. So that stays for some days in "BeforeMods" beside the saves, below the day's date.
struct DayCopies {
  static void keepRecords();  // of the player, as they stood before the day's first scripts ran
  static void keepSaves(const SlotSaves& slot, int64_t id);  // as they stood before the day's first save of this game
  // The oldest day's saves, if a new one has no room. Whether there were any. On any thread.
  static bool dropOldestSaves(const std::filesystem::path& folderOfSaves);
};

}  // namespace Tolvaran
