#pragma once
// The start of a new game, for the menu and for scripts alike. The map's seed is taken from GameWatch.

namespace Tolvaran {

class DifficultyPack;

// The sets of difficulty labels that a player chooses from, the easiest first.
inline constexpr const char* DifficultySets[] = {"Lv0", "Lv1", "Lv2"};
inline constexpr int UsualDifficulty = 1;

void chooseDifficulty(DifficultyPack& pack, int level);  // one of DifficultySets

void startNewGame(DifficultyPack* pack, const List<Str>& affixes);
// A map to build on: no people, no events
void startSandbox(int sizeLevel, const Str& driver = "EasyFate", bool realMode = false);
void startMapEditor(int side, bool blank);  // a map for an adventure; cells along a side
void startEditors();                        // of what players make; they have a tiny map of their own

}  // namespace Tolvaran
