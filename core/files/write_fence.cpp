#include "core/files/write_fence.h"

#include <system_error>

#include "core/files/script_reach.h"

namespace Tolvaran {

namespace fs = std::filesystem;

namespace {

fs::path fence;
thread_local int freeWriters = 0;

bool isInside(const std::string& path) {
  if (path.empty() || path.find('\0') != path.npos) return false;
  fs::path place = resolved(path);
  if (ScriptActs::now()) return scriptsMayWrite(place);
  return liesIn(place, fence) || liesIn(place, resolved(fence / "saves"));  // a player may keep them on another disk
}

}  // namespace

void fenceWriting(const std::string& folder) { fence = folder.empty() ? fs::path() : resolved(folder); }

std::string writable(std::string path) {
  if (fence.empty() || freeWriters > 0 || isInside(path)) return path;
  const char* why = ScriptActs::now() ? " is closed to scripts" : " is outside the player's folder";
  throw std::system_error(std::make_error_code(std::errc::permission_denied), path + why);
}

std::string removable(std::string path) {
  if (!ScriptActs::now() && !replayPresses) return writable(path);
  throw std::system_error(std::make_error_code(std::errc::permission_denied),
                          path + " can only be deleted by the player");
}

void makeFolders(const std::string& path) { fs::create_directories(writable(path)); }

FreeWriting::FreeWriting() { ++freeWriters; }
FreeWriting::~FreeWriting() { --freeWriters; }

}  // namespace Tolvaran
