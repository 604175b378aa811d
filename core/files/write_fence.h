#pragma once
// Keeps what the program writes and deletes inside the player's folder. Mods can call the game's operations with paths
// of their own making, so whatever changes a file asks here first. `writeFile` does that by itself.
#include <string>

namespace Tolvaran {

void fenceWriting(const std::string& folder);  // empty: no fence, as at the program's start

// The same path; throws std::system_error if it lies outside of the fence.
std::string writable(std::string path);
// The same for what goes for good. Only the player throws away what he has made: no script does, and no replay, which
// presses where another player has pressed.
std::string removable(std::string path);
inline bool replayPresses = false;

void makeFolders(const std::string& path);  // with those above it

// While one lives, its thread may write anywhere. Never for a path that a mod could have chosen.
class FreeWriting {
 public:
  FreeWriting();
  ~FreeWriting();
  FreeWriting(const FreeWriting&) = delete;
};

}  // namespace Tolvaran
