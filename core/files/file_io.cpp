#include "core/files/file_io.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <system_error>

#include "core/files/script_reach.h"
#include "core/files/write_fence.h"

namespace Tolvaran {
namespace {

[[noreturn]] void fail(const std::string& path) { throw std::system_error(errno, std::generic_category(), path); }

struct Descriptor {
  int fd;
  ~Descriptor() {
    if (fd >= 0) ::close(fd);
  }
};

// Beside the file, whose name may be as long as the disk allows. Browsers and file managers have endings of their own.
std::string partOf(const std::string& path) {
  constexpr std::string_view Ending = ".writing";
  constexpr size_t LongestName = 255;
  const size_t mostOfPath = path.rfind('/') + 1 + LongestName - Ending.size();
  return path.substr(0, mostOfPath) + std::string(Ending);
}

void writeToDisk(const std::string& path, std::string_view bytes, unsigned mode) {
  // A folder from elsewhere, such as a save's, can hold a link here that leads to another file of the player's.
  ::unlink(path.c_str());
  Descriptor file{::open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_NOFOLLOW | O_CLOEXEC, mode)};
  if (file.fd < 0) fail(path);
  while (!bytes.empty()) {
    ssize_t put = ::write(file.fd, bytes.data(), bytes.size());
    if (put < 0 && errno != EINTR) fail(path);
    if (put > 0) bytes.remove_prefix(put);
  }
  if (!ScriptActs::now() && ::fsync(file.fd) != 0) fail(path);  // scripts write as often as they like, and all wait
}

}  // namespace

std::optional<std::string> readFile(const std::string& path, int64_t longest) {
  // In place of a file there may be a pipe that nobody writes to, or a device that never ends.
  Descriptor file{::open(readable(path).c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK)};
  if (file.fd < 0) {
    if (errno == ENOENT || errno == ENOTDIR) return std::nullopt;
    fail(path);
  }
  struct stat status = {};
  if (::fstat(file.fd, &status) != 0) fail(path);
  if (!S_ISREG(status.st_mode) && !S_ISDIR(status.st_mode)) errno = ENXIO, fail(path);
  if (status.st_size > longest) errno = EFBIG, fail(path);
  // The system's own files say that they are empty, and some never end.
  const size_t most = size_t(status.st_size) + (16 << 20);
  std::string bytes;
  for (;;) {
    size_t have = bytes.size();
    bytes.resize(have + std::max<size_t>(65536, have));
    ssize_t got = ::read(file.fd, bytes.data() + have, bytes.size() - have);
    if (got < 0 && errno != EINTR) fail(path);
    bytes.resize(have + std::max<ssize_t>(got, 0));
    if (got == 0) return bytes;
    if (bytes.size() > most) errno = EFBIG, fail(path);
  }
}

std::string toldBySystem(const std::string& path) {
  try {
    return readFile(path).value_or("");
  } catch (const std::exception&) { return {}; }
}

void writeFile(const std::string& path, std::string_view bytes, unsigned mode) {
  std::string part = writable(partOf(writable(path)));
  const int64_t more = ScriptActs::now() ? moreRoomFor(path, bytes.size()) : 0;
  if (more > 0) takeMoreRoom(path, more);
  try {
    writeToDisk(part, bytes, mode);
    if (ScriptActs::now()) markAsOfScripts(part);
    std::filesystem::rename(part, path);
  } catch (const std::system_error&) {
    ::unlink(part.c_str());  // on a full disk it takes the last room
    throw;
  }
  if (more < 0) takeMoreRoom(path, more);
  if (ScriptActs::now()) return;
  // The new name must outlast a loss of power too.
  Descriptor folder{::open(std::filesystem::absolute(path).parent_path().c_str(), O_RDONLY | O_CLOEXEC)};
  if (folder.fd >= 0) ::fsync(folder.fd);
}

std::string putAside(const std::string& path) try {
  const std::string aside = freeName(path + ".damaged");
  std::filesystem::rename(writable(path), aside);
  return aside;
} catch (const std::system_error&) { return {}; }  // it is missing, or its folder can't be written anyway

}  // namespace Tolvaran
