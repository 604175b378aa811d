#include "core/files/write_fence.h"

#include <algorithm>
#include <filesystem>
#include <system_error>

namespace Tolvaran {

namespace fs = std::filesystem;

namespace {

fs::path fence;
thread_local int freeWriters = 0;

bool liesIn(const fs::path& path, const fs::path& folder) {
  return std::mismatch(folder.begin(), folder.end(), path.begin(), path.end()).first == folder.end();
}

// Where the path leads. Links are followed step by step: ".." behind a link leaves the place that it points to.
fs::path resolved(const fs::path& path) {
  fs::path place;
  for (auto& part : fs::absolute(path))
    if (!part.empty()) place = fs::weakly_canonical(place / part);
  return place.has_filename() ? place : place.parent_path();
}

bool isInside(const std::string& path) {
  if (path.empty() || path.find('\0') != path.npos) return false;
  fs::path place = resolved(path);
  return liesIn(place, fence) || liesIn(place, resolved(fence / "saves"));  // a player may keep them on another disk
}

}  // namespace

void fenceWriting(const std::string& folder) { fence = folder.empty() ? fs::path() : resolved(folder); }

std::string writable(std::string path) {
  if (fence.empty() || freeWriters > 0 || isInside(path)) return path;
  throw std::system_error(std::make_error_code(std::errc::permission_denied), path + " is outside the player's folder");
}

void makeFolders(const std::string& path) { fs::create_directories(writable(path)); }

FreeWriting::FreeWriting() { ++freeWriters; }
FreeWriting::~FreeWriting() { --freeWriters; }

}  // namespace Tolvaran
