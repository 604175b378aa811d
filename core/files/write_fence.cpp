/*
 * Checks paths before something is written or deleted, and counts the disk space that scripts
 * take. fenceWriting comes first: it sets the folder and counts anew what lies there; while no
 * folder is set, writable lets every path through. Refusals are thrown as std::system_error. When
 * a script is about to write, writable also copies a file that isn't marked as a script's, and the
 * copy counts towards the same total as the script's other bytes.
 */
#include "core/files/write_fence.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <sys/xattr.h>

#include <atomic>
#include <mutex>
#include <system_error>
#include <unordered_set>

#include "core/files/listing.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/script/limits.h"
#include "core/state/puts_back.h"
#include "core/text/format.h"

namespace Tolvaran {

namespace fs = std::filesystem;

namespace {

fs::path fence;
thread_local bool writesFreely = false;
std::atomic<int64_t> takenByScripts = 0;

[[noreturn]] void refuse(std::errc error, const std::string& what) {
  throw std::system_error(std::make_error_code(error), what);
}

constexpr const char* OfScripts = "user.tolvaran.script";

// An editor may write into the same file: then its time is another one than the mark tells.
std::string timeOf(const fs::path& file) {
  struct stat status = {};
  return ::stat(file.c_str(), &status) ? "" : formatText("{0}.{1}", status.st_mtim.tv_sec, status.st_mtim.tv_nsec);
}

// Some disks know no marks. Then it is known until the program ends.
class Unmarked {
 public:
  static void add(const fs::path& file) {
    const HeldLock guard(lock_);
    files_.insert(keyOf(file));
  }
  static bool holds(const fs::path& file) {
    const HeldLock guard(lock_);
    return files_.contains(keyOf(file));
  }

 private:
  static std::string keyOf(const fs::path& file) {  // also after it got another name
    struct stat status = {};
    // The inode stays the same when a file is renamed, and the time changes when somebody writes
    // into it, so a changed file is no longer found here.
    return ::stat(file.c_str(), &status) ? "" : formatText("{0} {1}", int64_t(status.st_ino), timeOf(file));
  }
  static inline std::mutex lock_;
  static inline std::unordered_set<std::string> files_;
};

bool isOfScripts(const fs::path& file) {
  char time[64];
  const ssize_t size = getxattr(file.c_str(), OfScripts, time, sizeof time);
  // A mark counts while it equals the file's present time. Without one, getxattr returns -1 and
  // the set in memory decides.
  return size > 0 ? timeOf(file) == std::string_view(time, size_t(size)) : Unmarked::holds(file);
}

void keepFormer(const fs::path& file) {
  if (std::error_code none; !fs::is_regular_file(file, none) || isOfScripts(file)) return;
  const std::string former = formerName(file.string());
  // Room is taken before the copy, and both come before the caller writes: if either throws, the
  // file is still as it was. One of 10000 bytes counts as 14096.
  takeMoreRoom(former, int64_t(fs::file_size(file)) + DiskBlock);
  fs::copy_file(file, former);
}

// In the folders that scripts share with the player lies also what he has made. On a disk without marks, where nobody
// can tell whose the files of earlier days are, they count as his.
int64_t takenIn(const fs::path& folder, bool isShared) {
  int64_t bytes = 0;
  std::error_code none, isFolder;
  for (auto& entry : entriesIn(folder)) {
    const auto size = entry.file_size(isFolder);
    // The size of a folder can't be read, which sets isFolder. Folders therefore pass this line
    // and are searched even if they are the player's.
    if (isShared && !isFolder && !isOfScripts(entry)) continue;
    bytes += DiskBlock + (isFolder ? 0 : int64_t(size));
    // Links to folders aren't followed, or a link to a folder above would never end.
    if (entry.is_directory(none) && !entry.is_symlink(none)) bytes += takenIn(entry, isShared);
  }
  return bytes;
}

bool isInside(const std::string& path) {
  // The system would end the path at a zero byte and open another file than the one checked here.
  if (path.empty() || path.find('\0') != path.npos) return false;
  fs::path place = resolved(path);
  if (ScriptActs::now()) return scriptsMayWrite(place);
  if (replayPresses && !replaysMayWrite(place)) return false;
  // A player may keep his saves on another disk, and their copies where another program brings them elsewhere.
  return liesIn(place, fence) || liesIn(place, resolved(fence / "saves")) ||
         liesIn(place, resolved(fence / "savesClound"));
}

}  // namespace

void fenceWriting(const std::string& folder) {
  fence = folder.empty() ? fs::path() : resolved(folder);
  takenByScripts = 0;
  if (fence.empty()) return;
  // In FromScripts every file counts, in the other folders just the marked ones.
  for (auto name : WritableByScripts) takenByScripts += takenIn(fence / name, name != std::string_view("FromScripts"));
  takenByScripts += takenIn(fence / "replay", false);  // which they can have recorded
}

std::string writable(std::string path) {
  if (fence.empty() || writesFreely) return path;
  if (!isInside(path))
    refuse(std::errc::permission_denied, path + (ScriptActs::now() ? " is closed to scripts"
                                                 : replayPresses   ? " stays as it is while a replay is played"
                                                                   : " is outside the player's folder"));
  if (ScriptActs::now()) keepFormer(resolved(path));
  return path;
}

std::string freeName(const std::string& wished) {
  std::string name = wished;
  // For "work.lua.former" the next names are "work.lua.former2" and "work.lua.former3".
  for (int n = 2; isThere(name); ++n) name = wished + std::to_string(n);
  return name;
}

std::string formerName(const std::string& path) { return freeName(path + ".former"); }

int64_t moreRoomFor(const std::string& path, size_t bytes) {
  std::error_code isNew;
  // Writing 6000 bytes over a file of 10000 gives -4000; as a new file they give 10096.
  const auto before = fs::file_size(path, isNew);
  return isNew ? int64_t(bytes) + DiskBlock : int64_t(bytes) - int64_t(before);
}

bool leavesRoom(const std::string& path, int64_t bytes) {
  // The file and its folders may not exist yet, and only an existing place can be asked for its
  // disk. So this climbs to the nearest one.
  fs::path place = fs::absolute(path);
  while (place.has_relative_path() && !isThere(place)) place = place.parent_path();
  std::error_code unknown;
  const fs::space_info disk = fs::space(place, unknown);
  return unknown || int64_t(disk.available) - bytes >= RoomOfPlayer;
}

void takeMoreRoom(const std::string& path, int64_t bytes) {
  // A file that shrinks or keeps its size passes both checks, even on a full disk, and lowers the
  // total by what it gives back.
  if (bytes > 0 && !leavesRoom(path, bytes))
    refuse(std::errc::no_space_on_device, path + ": the last room is kept for the player's saves");
  if (bytes > 0 && takenByScripts + bytes > ScriptLimits::mostBytesWritten)
    refuse(std::errc::no_space_on_device,
           path + ": scripts have written more than a gigabyte, which lies in " + (fence / "FromScripts").string());
  takenByScripts += bytes;
}

void markAsOfScripts(const std::string& path) {
  const std::string time = timeOf(path);
  // Call this after the last write: a later one changes the time, and the file would count as the
  // player's again.
  if (setxattr(path.c_str(), OfScripts, time.data(), time.size(), 0) != 0) Unmarked::add(path);
}

std::string removable(std::string path) {
  if (!ScriptActs::now() && !replayPresses) return writable(path);
  refuse(std::errc::permission_denied, path + " can only be deleted by the player");
}

void makeFolders(const std::string& path) {
  writable(path);
  int missing = 0;
  // If only "a" exists, "a/b/c" misses two folders, for which a script is charged 8192 bytes.
  for (fs::path place = path; place.has_relative_path() && !isFolder(place); place = place.parent_path()) ++missing;
  if (missing == 0) return;
  if (ScriptActs::now()) takeMoreRoom(path, missing * DiskBlock);
  fs::create_directories(path);
}

FreeWriting::FreeWriting() : Raised(writesFreely) {}

}  // namespace Tolvaran
