#pragma once
// The file of biographies beside a save: blocks of an encrypted head and packed records, one added by each save. What
// scripts have noted stands in blocks of its own at the end, which are written anew and can't grow for ever.
#include "story/biographies/noted_lives.h"

namespace Tolvaran {

class NBHead : public Object {
  GAME_CLASS(NBHead, RECORD)
 public:
  int64_t count = 0;        // bytes that follow
  Str v;                    // of the program
  bool isNoted = false;     // by scripts
  bool isOfPeople = false;  // of the player
};

class BiographyFile {
 public:
  using Records = Dict<int, Ref<NpcBiographyData>>;  // by the NPC

  explicit BiographyFile(const Str& save);  // "SLOT/NAME"
  // The saves that have one, the latest first.
  static List<Str> findAll();

  bool exists() const;
  void replaceWith(const BiographyFile& other) const;
  void append(const List<Ref<NpcBiographyData>>& records, const AllNoted& noted = {}) const;
  // Shows the others again, and returns them as read() would.
  Records hide(const std::function<bool(NpcBiographyData&)>& isBack) const;
  // Null if there is no file. Damage is logged, and what stands before it is kept.
  Records read(bool* damaged = nullptr) const;

  static std::string textOf(NpcBiographyData& life);
  static constexpr size_t Longest = 100'000;  // a longer life would be too dear to read, with all others beside it
  static void shorten(NpcBiographyData& life, size_t longest = Longest);

 private:
  struct Block {
    std::string_view whole, body;
    Ref<NBHead> head;
    Records lives = nullptr;  // once they are read
    bool isWhole = false;     // nothing of them is damaged, or was too dear
  };
  static std::string blockOf(std::string_view text, bool isNoted = false, bool isOfPeople = false);
  std::optional<std::string> bytes() const;  // a file that no game could have written counts as missing
  std::vector<Block> blocksIn(std::string_view bytes) const;
  Records livesIn(const Block& block, bool& damaged, uint64_t& room) const;
  void readLives(std::vector<Block>& blocks) const;
  static Records shownOf(const std::vector<Block>& blocks);

  std::string path_;
};

}  // namespace Tolvaran
