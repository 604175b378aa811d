#pragma once
#include "save/slot_saves.h"

namespace Tolvaran {

// A mod, a translation or a save from elsewhere can ruin whatever the player has, and nobody notices before the next
// save lies over the old one. So that stays for some days in "BeforeMods" beside the saves, below the day's date.
struct DayCopies {
  static void keepRecords();  // of the player, as they stood before the day's first scripts ran
  static void keepSaves(const std::filesystem::path& slot, int64_t id);  // as they stood before the day's first save

  // The same for whoever can't wait, as large games take a moment.
  class OfGame {
   public:
    OfGame(const std::filesystem::path& slot, int64_t id);
    void make();  // on any thread
    void tellIfFailed() const;

   private:
    std::filesystem::path folderOfSaves_, today_, kept_;
    std::vector<std::string> files_;  // none if they are kept already
    std::optional<std::runtime_error> failure_;
  };
};

}  // namespace Tolvaran
