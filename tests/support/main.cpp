#include <filesystem>

#include "core/files/file_util.h"

// What tests write lands in a folder of its own, never in the player's.
int main(int argc, char** argv) {
  testing::InitGoogleMock(&argc, argv);
  std::filesystem::current_path(std::filesystem::canonical("/proc/self/exe").parent_path());
  std::string folder = std::filesystem::temp_directory_path() / "tolvaran-test-XXXXXX";
  if (!mkdtemp(folder.data())) return 1;
  Tolvaran::GFileUtil::InitPath(folder, std::filesystem::canonical(TOLVARAN_SOURCE "/data").string());
  int result = RUN_ALL_TESTS();
  std::filesystem::remove_all(folder);
  return result;
}
