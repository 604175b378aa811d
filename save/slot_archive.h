#pragma once
#include <filesystem>

#include "save/cloud/cloud_save_helper_base.h"

namespace Tolvaran {

// A slot's folder as one piece of data. The game runs on while it is packed and unpacked.
struct SlotArchive {
  // Limits what is unpacked, as the cloud may return anything, and so may another player.
  static constexpr int64_t Largest = 256 << 20;
  // Empty when the folder has nothing to pack.
  static Task<std::string> pack(std::string folder, CloudSaveHelperBase::Progress progress);
  // The slot's old saves give way only when all has been unpacked, its main save is whole, and the newest of its saves
  // is as new as the player was told. What he keeps in the slot stays there.
  static Task<bool> unpack(std::string packed, std::string folder, CloudSaveHelperBase::Progress progress,
                           int64_t savedAt = 0);
  // Where a slot is unpacked. If the program ends meanwhile, restoreAll removes it.
  static std::filesystem::path unpackingPlace(const std::filesystem::path& folder);
  // Finishes or takes back what a program was doing to its slots when it ended.
  static void restoreAll(const std::string& saves);
};

}  // namespace Tolvaran
