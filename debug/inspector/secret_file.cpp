/*
 * Replaces whatever stands under the path with a new file that holds the secret, and throws if it
 * can't be created or written whole.
 */
#include "debug/inspector/secret_file.h"

#include <fcntl.h>
#include <unistd.h>

#include <system_error>

#include "core/files/write_fence.h"

namespace Tolvaran::RemoteDebugger {

void writeSecret(const std::string& path, const std::string& secret) {
  ::unlink(writable(path).c_str());
  // O_EXCL refuses a name that exists again after the unlink.
  int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_NOFOLLOW | O_CLOEXEC, 0600);
  bool whole = file >= 0 && ::write(file, secret.data(), secret.size()) == ssize_t(secret.size());
  if (file >= 0) ::close(file);
  if (!whole) throw std::system_error(errno, std::generic_category(), path);
}

}  // namespace Tolvaran::RemoteDebugger
