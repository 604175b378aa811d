/*
 * Uses flock on small files to keep processes apart; the system drops such a lock when the last
 * descriptor of the open file is closed. KProcessExcl keeps its descriptor until EndExcl,
 * claimFolder keeps it open for the rest of the process.
 */
#include "core/system/process_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>
#include <system_error>
#include <thread>

#include "core/log/log.h"
#include "core/state/puts_back.h"

namespace Tolvaran::VUD {

KProcessExcl& KProcessExcl::Instance() {
  static KProcessExcl one;
  return one;
}

std::string KProcessExcl::lockFile() {
  return std::filesystem::temp_directory_path() /
         ("B53E125B-CBB8-46EC-A059-9D00E80EE6DD." + std::to_string(getuid()) + ".vud_excl_file");
}

// Claims aren't counted: a second call while the claim is held gives true, and a single EndExcl
// ends it.
bool KProcessExcl::tryBegin() {
  const HeldLock guard(lock_);
  if (file_ >= 0) return true;
  // Without O_CLOEXEC a program started from here would inherit the descriptor and could hold the
  // lock after this process has ended.
  int file = open(lockFile().c_str(), O_RDWR | O_CREAT | O_CLOEXEC | O_NOFOLLOW, 0600);
  if (file < 0) throw std::system_error(errno, std::generic_category(), lockFile());
  if (flock(file, LOCK_EX | LOCK_NB) != 0) {
    close(file);
    return false;
  }
  file_ = file;
  return true;
}

// Tries every 100 ms. The first nine failures give a short warning, the tenth names the file, and
// later ones are silent. An error on opening the file ends the wait with tryBegin's exception.
void KProcessExcl::BeginExcl() {
  for (int attempt = 1; !tryBegin(); ++attempt) {
    if (attempt < 10) {
      KLog::Warn("[ProcessExcl] Another process exclusiving, waiting...");
    } else if (attempt == 10) {
      KLog::Warn("[ProcessExcl] Another process still holds {0}", lockFile());
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
  }
}

void KProcessExcl::EndExcl() {
  const HeldLock guard(lock_);
  if (file_ >= 0) close(std::exchange(file_, -1));
}

}  // namespace Tolvaran::VUD

// The file may belong to root, if the game was once run so. Reading is enough for a lock on most disks.
static int openClaim(const std::string& path) {
  constexpr int Safely = O_CLOEXEC | O_NOFOLLOW;
  int file = open(path.c_str(), O_RDWR | O_CREAT | Safely, 0644);
  if (file < 0 && errno == EACCES) file = open(path.c_str(), O_RDONLY | Safely);
  // Deleting needs rights to the folder, not to the file, so one that can't even be read may still
  // be replaced.
  if (file < 0 && errno == EACCES && unlink(path.c_str()) == 0)
    file = open(path.c_str(), O_RDWR | O_CREAT | Safely, 0644);
  return file;
}

bool Tolvaran::claimFolder(const std::string& folder) {
  const int file = openClaim(folder + "/in_use");
  if (file < 0 || flock(file, LOCK_EX | LOCK_NB) == 0) return true;  // and it stays open; some disks know no locks
  // Kept before close, which may change errno.
  const bool isTaken = errno == EWOULDBLOCK;
  close(file);
  return !isTaken;
}
