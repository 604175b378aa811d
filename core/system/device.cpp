/*
 * Answers questions about the machine from the user's settings, /proc, /sys and sysinfo. The
 * folder of pictures and the model have a fallback if nothing is found; the memory in use is then
 * an empty text.
 */
#include "core/system/device.h"

#include <sys/sysinfo.h>

#include <cstdlib>

#include "core/files/file_io.h"
#include "core/text/format.h"
#include "core/text/lines.h"
#include "core/text/unicode.h"

namespace Tolvaran {

// The desktop's own settings name the folder: XDG_PICTURES_DIR="$HOME/Pictures"
std::string GAndroidFunc::getDCIMPath() {
  const char* home = getenv("HOME");
  // An empty XDG_CONFIG_HOME counts as unset, and ~/.config is used.
  const char* config = getenv("XDG_CONFIG_HOME");
  std::string base = home ? home : ".";
  std::string settings = toldBySystem((config && *config ? config : base + "/.config") + "/user-dirs.dirs");
  constexpr std::string_view Key = "XDG_PICTURES_DIR=";
  std::string_view rest = settings;
  for (std::string_view line; nextLine(rest, line);) {
    if (!line.starts_with(Key)) continue;
    std::string_view path = trimmed(line.substr(Key.size()), "\"");
    // With HOME=/home/me, "$HOME/Pictures" loses its first 5 characters and becomes
    // /home/me/Pictures.
    return path.starts_with("$HOME") ? base + std::string(path.substr(5)) : std::string(path);
  }
  return base + "/Pictures";
}

std::string GAndroidFunc::getRunningMemory() {
  std::string status = toldBySystem("/proc/self/status");
  std::string_view rest = status;
  for (std::string_view line; nextLine(rest, line);) {
    if (line.starts_with("VmRSS:")) return std::string(trimmed(line.substr(6)));
  }
  return {};
}

float GAndroidFunc::getTotalMemory() {
  struct sysinfo info {};
  sysinfo(&info);
  // totalram counts in units of mem_unit bytes: 8589934592 units of 1 byte give 8192. If sysinfo
  // fails, the cleared struct gives 0.
  return float(double(info.totalram) * info.mem_unit / (1 << 20));
}

std::string GAndroidFunc::getModel() {
  const std::string model = toldBySystem("/sys/devices/virtual/dmi/id/product_name");
  return model.empty() ? "PC" : std::string(trimmed(model));
}

}  // namespace Tolvaran
