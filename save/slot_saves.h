#pragma once
#include <filesystem>
#include <set>

#include "save/save_head.h"

namespace Tolvaran {

// The saves in a slot's folder. Its main save and the automatic ones under the names that the game gave them are the
// game's. It never deletes, moves or renames anything else: what a player keeps there, under whatever name, is his.
struct SlotSaves {
  struct Save {
    std::filesystem::path file;
    Ref<SaveHead> head;
    bool isPlayers = false;  // an automatic one that he has copied, renamed or made read-only
  };
  std::vector<Save> main;       // with several the slot is in disorder; V is -1 if only a damaged one is left
  std::vector<Save> automatic;  // the oldest first
  bool hasMore = false;         // in a slot from elsewhere there can be thousands, whose heads nobody waits for

  // Of the heads in one folder, which have a kilobyte each. From elsewhere come longer ones, for which nobody waits.
  static constexpr int MostOfHeads = 16 << 20;

  SlotSaves(const std::filesystem::path& folder, int64_t id);
  explicit SlotSaves(int64_t id);  // in the player's folder
  bool isSound() const { return main.size() == 1 && main[0].head->V >= 0; }
  std::set<Str> digests() const;  // of the game's own
  int64_t newest() const;         // when the last was made
  bool isOfLaterVersion() const;  // of the game, whose saves may hold more than this one knows

  // What the game keeps beside a save: the lives of its people, which all saves of a slot share, beside the main one;
  // and the pictures of its map.
  static std::filesystem::path livesOf(const std::filesystem::path& save);
  // After their save, before its head takes its present name. On any thread, once it is known which they are.
  static void renameLives(const std::filesystem::path& lives, const std::filesystem::path& save);
  static std::filesystem::path picturesOf(const std::filesystem::path& save);

  // What belongs to a copy of the slot for another machine: the saves, and the lives of their people.
  std::vector<std::string> filesToPack() const;
  // Deletes what is the game's. Throws before it deletes anything if the player has protected one of them.
  void remove() const;

  // Whoever wants to keep a game as it is makes its file or folder read-only. It is played on in another slot then.
  bool isProtected() const;
  void refuseProtected() const;  // throws
};

}  // namespace Tolvaran
