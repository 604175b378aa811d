#pragma once
#include <chrono>

#include "save/slot_saves.h"

namespace Tolvaran {

// A mod, a translation or a save from elsewhere can ruin whatever the player has, and nobody notices before the next
// save lies over the old one. So that stays for some days in "BeforeMods" beside the saves, below the day's date.
struct DayCopies {
  static void keepRecords();  // of the player, as they stood before the day's first scripts ran
  static void keepSaves(const std::filesystem::path& slot, int64_t id);  // as they stood before the day's first save
  // Likewise what the player has drawn: a map, or a file that belongs to one. Once more after each half hour.
  static constexpr std::chrono::minutes HalfAnHour{30}, AtOnce{0};
  static void keepMap(const std::filesystem::path& folder, std::chrono::minutes after = HalfAnHour);
  static void keepEdited(const std::filesystem::path& file, std::chrono::minutes after = HalfAnHour);
  static void keepDeleted(const std::filesystem::path& file);  // whatever else he has made, before he throws it away
  static bool keepReplaced(const std::filesystem::path& slot, int64_t id);  // which gives way to another, each time
  static std::filesystem::path originOf(const std::filesystem::path& map);  // that was copied; empty if it wasn't

  // The same for whoever can't wait, as large games take a moment.
  class Copy {
   public:
    Copy(const std::filesystem::path& slot, int64_t id);
    Copy(const std::filesystem::path& name, const std::function<std::vector<std::string>()>& files);
    void make();  // on any thread
    bool tellIfFailed() const;

   private:
    std::filesystem::path folderOfSaves_, today_, kept_;
    std::vector<std::string> files_;  // none if they are kept already
    std::optional<std::runtime_error> failure_;
  };
};

}  // namespace Tolvaran
