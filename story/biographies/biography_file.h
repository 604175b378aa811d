#pragma once
// The file of biographies beside a save: blocks of an encrypted head and packed records, one added by each save. What
// scripts have noted has a block of its own, which can't grow for ever, and says nothing about the player's people.
#include "story/biographies/npc_biography_data.h"

namespace Tolvaran {

class NBHead : public Object {
  GAME_CLASS(NBHead, RECORD)
 public:
  int64_t count = 0;     // bytes that follow
  Str v;                 // of the program
  bool isNoted = false;  // by scripts
};

class BiographyFile {
 public:
  using Records = Dict<int, Ref<NpcBiographyData>>;  // by the NPC
  struct Lives {
    Records ofGame = Records::make(), noted = Records::make();
  };

  explicit BiographyFile(const Str& save);  // "SLOT/NAME"
  // The saves that have one, the latest first.
  static List<Str> findAll();

  bool exists() const;
  void replaceWith(const BiographyFile& other) const;
  void append(const List<Ref<NpcBiographyData>>& records, const std::string& noted = {}) const;
  static void note(std::string& noted, NpcBiographyData& life);  // for a script
  void drop(const std::function<bool(NpcBiographyData&)>& outdated) const;
  // Nothing if there is no file. Damage is logged, and what stands before it is kept.
  std::optional<Lives> lives(bool* damaged = nullptr) const;
  Records read(bool* damaged = nullptr) const;  // all of them

 private:
  struct Block {
    std::string_view whole, body;
    bool isNoted;
  };
  static std::string blockOf(std::string_view text, bool isNoted);
  static std::string textOf(const List<Ref<NpcBiographyData>>& records);
  std::optional<std::string> bytes() const;  // a file that no game could have written counts as missing
  std::vector<Block> blocksIn(std::string_view bytes) const;
  Records livesIn(std::string_view block, bool& damaged) const;

  std::string path_;
};

}  // namespace Tolvaran
