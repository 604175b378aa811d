#pragma once
#include "game/enums/game_mode.h"

namespace Tolvaran {

enum class g_emMutationExtent;

// Journeys and the editors are never saved. A save that claims to be one would open in windows that can't save it
// again.
constexpr g_emGameMode modeOfSave(g_emGameMode stated) {
  return stated >= g_emGameMode::Normal && stated <= g_emGameMode::Build ? stated : g_emGameMode::Normal;
}

// What stands before a save and can be read without loading it.
class SaveHead : public Object {
  GAME_CLASS(SaveHead, RECORD)
 public:
  float V = 0;  // version of the game; -1 for a damaged save
  g_emGameMode M = g_emGameMode::Normal;
  bool T = false;  // the body is plain text, not packed
  List<Str> Ms;    // mods
  Str U;           // local time
  List<int> DLCs;
  List<int> CloseDlCs;
  Str Level;
  float GameTime = 0;  // game seconds
  int Year = 0;
  int YearDay = 0;
  Str Master;
  Str SchoolLevel;
  Str SchoolRemenberNum;
  Str SetLv;
  bool F = false;  // the finale was reached
  Str UserID;
  Str C1;    // digest of the body
  Str file;  // without folder and extension
  Dict<Str, int> SaveChallenge;
  bool ShowChallenge = false;
  bool Perfect = false;
  int64_t SaveID = 0;
  int64_t SaveTicks = 0;
  int Type = 0;  // 1: saved by itself
  List<Str> Affix;
  Dict<g_emMutationExtent, int> MutationInfo;
  List<Str> Lost;        // what the game lacked when it was saved, as when a mod was removed
  List<Str> PlayedWith;  // the mods that it was played with, as modsSince tells them; null in older saves

  int64_t get_ID() const { return SaveID; }
  void set_ID(int64_t id) { SaveID = id; }
};

}  // namespace Tolvaran
