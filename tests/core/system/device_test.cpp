/*
 * Checks that a picture folder is still named when the desktop's list of user folders can't be
 * read.
 */
#include "core/system/device.h"

#include <filesystem>

using namespace Tolvaran;

TEST(Device, DoesWithoutWhatTheSystemKeepsToItself) {
  const std::string settings = testing::TempDir() + "unreadable";
  std::filesystem::create_directories(settings + "/user-dirs.dirs");  // a folder can't be read as a file
  setenv("XDG_CONFIG_HOME", settings.c_str(), 1);
  EXPECT_TRUE(GAndroidFunc::getDCIMPath().ends_with("/Pictures"));
  // The environment belongs to the whole process, so later tests would see the change.
  unsetenv("XDG_CONFIG_HOME");
  std::filesystem::remove_all(settings);
}
