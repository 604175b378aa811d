#pragma once
#include <filesystem>

#include "save/cloud/cloud_save_helper_base.h"

namespace Tolvaran {

// A slot's folder as one piece of data. The game runs on while it is packed and unpacked.
struct SlotArchive {
  // Limits what is unpacked, as the cloud may return anything, and so may another player.
  static constexpr int64_t Largest = 256 << 20;
  static bool isOfGame(const std::filesystem::path& file);  // by its name: a save, or biographies
  // Saves and biographies, but no pictures. In a slot from elsewhere, a link can lead to any file of the player's.
  static bool holds(const std::filesystem::path& file);
  // Whoever wants to keep a save as it is makes its file read-only. The game goes on in another slot then.
  static bool isProtected(const std::filesystem::path& save);
  // What he keeps in a slot's folder stays when the slot goes: notes, archives, copies of saves under names of his own.
  static bool isPlayers(const std::filesystem::path& entry);
  static void remove(const std::string& folder);  // the slot, and its folder if nothing else is there
  // In a slot from elsewhere there can be many thousands, and to read the head of each takes a while: then those with
  // the longest names don't count.
  static std::vector<std::filesystem::path> savesIn(const std::string& folder);
  // The game counts its slots by the clock. A shorter number may be a name that the player gave, such as a date.
  static constexpr int64_t LeastByClock = 100'000'000'000'000'000;
  // The number of the slot that another player has packed into this file and given away, or nothing.
  static std::optional<int64_t> packedSlot(const std::filesystem::path& file);
  // Empty when the folder has nothing to pack.
  static Task<std::string> pack(std::string folder, CloudSaveHelperBase::Progress progress);
  // The slot's old content gives way only when all has been unpacked, its main save is whole, and the newest of its
  // saves is as new as the player was told.
  static Task<bool> unpack(std::string packed, std::string folder, CloudSaveHelperBase::Progress progress,
                           int64_t savedAt = 0);
  // What the system still keeps in memory is gone when the machine loses its power.
  static void bringToDisk(const std::string& folder);
  // Brings a slot back that a program was replacing when it ended.
  static void restore(const std::string& folder);
  static void restoreAll(const std::string& saves);
};

}  // namespace Tolvaran
