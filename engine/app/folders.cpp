#include "engine/app/folders.h"

#include <cstdlib>
#include <filesystem>
#include <stdexcept>

#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/there.h"
#include "core/system/process_lock.h"

namespace Tolvaran::Engine {

namespace fs = std::filesystem;

static constexpr std::string_view TemporaryName = "tolvaran-run-", Letters = "XXXXXX";  // the system chooses those

// The one that the system names may not be there.
static fs::path folderOfTemporaries() {
  std::error_code missing;
  const fs::path named = fs::temp_directory_path(missing);
  return missing ? fs::path("/tmp") : named;
}

static std::string makeTemporary() {
  std::string path = (folderOfTemporaries() / TemporaryName).string().append(Letters);
  if (!mkdtemp(path.data())) throw std::runtime_error("no temporary folder can be made in " + path);
  return path;
}

// Those of programs that were killed. A program claims its own right after it has made it.
static void removeLeftTemporaries() {
  constexpr auto Hour = std::chrono::hours(1);
  std::error_code ignored;
  for (auto& entry : entriesIn(folderOfTemporaries())) {
    const std::string name = entry.path().filename().string();
    const bool isOurs = name.starts_with(TemporaryName) && name.size() == TemporaryName.size() + Letters.size() &&
                        fs::is_directory(entry.symlink_status(ignored)) && isThere(entry.path() / "in_use");
    if (isOurs && fs::file_time_type::clock::now() - entry.last_write_time(ignored) > Hour &&
        claimFolder(entry.path().string()))
      fs::remove_all(entry, ignored);
  }
}

static std::string usualUserFolder() {
  if (auto data = getenv("XDG_DATA_HOME"); data && *data) return std::string(data) + "/tolvaran";
  if (auto home = getenv("HOME"); home && *home) return std::string(home) + "/.local/share/tolvaran";
  return "tolvaran-data";
}

// The program lies beside its data, or in a build tree somewhere below it.
static std::string findData(const fs::path& program) {
  for (fs::path folder = program; folder.has_relative_path(); folder = folder.parent_path())
    if (isThere(folder / "data/ui")) return folder / "data";
  throw std::runtime_error("the game's data is missing: no folder data above " + program.string());
}

void Folders::open(const std::string& user, bool freshUser) {
  close();
  removeLeftTemporaries();
  try {
    temporary_ = makeTemporary();
    claimFolder(temporary_);
  } catch (const std::runtime_error&) {  // such as a full disk: the player's own folder may lie on another
    if (user.empty() && freshUser) throw;
  }
  user_ = !user.empty() ? fs::absolute(user).string() : freshUser ? temporary_ + "/user" : usualUserFolder();
  fs::create_directories(user_);
  fs::path program = fs::read_symlink("/proc/self/exe").parent_path();
  art_ = program / "art";
  data_ = findData(program);
  GFileUtil::InitPath(user_, data_);
}

void Folders::close() {
  std::error_code none;
  if (!temporary_.empty()) fs::remove_all(temporary_, none);
  temporary_ = user_ = {};
}

}  // namespace Tolvaran::Engine
