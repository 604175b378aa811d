#pragma once
#include "game/game_ult.h"

namespace Tolvaran {

// A file that belongs to a player: a head that says whose it is, and an encrypted text.
struct PlayerFile {
  Ref<GameUlt::FileHead> head;  // null if there is none
  std::string text;

  static std::optional<PlayerFile> read(const Str& path, std::string_view key);  // nothing if there is no file
  static PlayerFile of(const std::string& bytes, std::string_view key);
  bool isMine() const;
  void write(const Str& path, std::string_view key);
  // Scripts may want settings kept as often as they like, and the game would wait for the disk each time. So what they
  // ask for is written some seconds later, all at once.
  static bool isForLater();
  static void writeWhatWaits(float seconds);  // that have passed
  // The player believes that what he has set is kept.
  static void tellUnwritten(const Str& path, const std::exception& why);
};

}  // namespace Tolvaran
