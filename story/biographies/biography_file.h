#pragma once
// The file of biographies beside a save: blocks of an encrypted head and packed records, one added by each save.
#include "story/biographies/npc_biography_data.h"

namespace Tolvaran {

class NBHead : public Object {
  GAME_CLASS(NBHead, RECORD)
 public:
  int64_t count = 0;  // bytes that follow
  Str v;              // of the program
};

class BiographyFile {
 public:
  using Records = Dict<int, Ref<NpcBiographyData>>;  // by the NPC

  explicit BiographyFile(const Str& save);  // "SLOT/NAME"
  // The saves that have one, the latest first.
  static List<Str> findAll();

  bool exists() const;
  void replaceWith(const BiographyFile& other) const;
  void append(const List<Ref<NpcBiographyData>>& records) const;
  void drop(const std::function<bool(NpcBiographyData&)>& outdated) const;
  // Null if there is no file. Damage is logged, and what stands before it is kept.
  Records read(bool* damaged = nullptr) const;

 private:
  static std::string blockOf(const List<Ref<NpcBiographyData>>& records);
  std::optional<std::string> bytes() const;  // a file that no game could have written counts as missing
  std::vector<std::string_view> blocksIn(std::string_view bytes) const;  // without their heads
  Records livesIn(std::string_view block, bool& damaged) const;

  std::string path_;
};

}  // namespace Tolvaran
