#pragma once
// Keeps what the program writes and deletes inside the player's folder. Mods can call the game's operations with paths
// of their own making, so whatever changes a file asks here first. `writeFile` does that by itself.
#include <cstdint>
#include <string>

#include "core/state/raised.h"

namespace Tolvaran {

void fenceWriting(const std::string& folder);  // empty: no fence, as at the program's start

// The same path; throws std::system_error if it lies outside of the fence. Nothing that the player has made is lost to
// a script: what it is about to write over is kept beside, as "work.lua.former".
std::string writable(std::string path);
// The same for what goes for good. Only the player throws away what he has made: no script does, and no replay, which
// presses where another player has pressed.
std::string removable(std::string path);
std::string freeName(const std::string& wished);  // with a number if something is there already
std::string formerName(const std::string& path);  // a free one beside it, for what is kept

constexpr int64_t DiskBlock = 4096;         // the least that a file or a folder takes
void makeFolders(const std::string& path);  // with those above it

// Whatever isn't the player's own saving leaves him this much of the disk. Whether it does after so many more bytes
constexpr int64_t RoomOfPlayer = 512 << 20;
bool leavesRoom(const std::string& path, int64_t bytes);
// A file of scripts, or one that they have had recorded, is about to take so many more bytes; less than none once it
// has become shorter. Throws if there is no room for them, or they have let the player's folder grow too much: since
// the start, and by what they had written before.
void takeMoreRoom(const std::string& path, int64_t bytes);
int64_t moreRoomFor(const std::string& path, size_t bytes);  // than the file takes that is there, if one is
void markAsOfScripts(const std::string& path);               // it needn't be kept when they write it again

// While one lives, its thread may write anywhere. Never for a path that a mod could have chosen.
struct FreeWriting : Raised {
  FreeWriting();
};

}  // namespace Tolvaran
