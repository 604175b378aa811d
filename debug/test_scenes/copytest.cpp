/*
 * Unpacks two archives into one folder. The first comes from an asset's bytes, as a task that the
 * object runs from the first frame on; the second is a file, unpacked at the press of a button and
 * then rid of two scripts.
 */
#include "debug/test_scenes/copytest.h"

#include <filesystem>

#include "core/files/file_util.h"
#include "core/files/write_fence.h"
#include "core/pack/zip.h"
#include "debug/test_scenes/test_scene.h"
#include "engine/assets/assets.h"

namespace Tolvaran {

static std::string target() { return GFileUtil::LocateFile("unzip"); }

static const TestScene copytestScene("copytest", [](Wnd_TestScene& window) {
  Ref test = window.root().add<copytest>();
  window.addButton("UnZip2", [test] { test->UnZip2(); });
  window.addLabel([] { return std::filesystem::exists(target()) ? target() : "-"; });
});

void copytest::UnZip() {
  auto archive = Engine::Assets::bytes("Tolvaran.bytes");
  if (!archive) throw std::runtime_error("there is no asset Tolvaran.bytes");
  object()->start(ZipHelper::UnZip(*archive, target(), {}, ZipHelper::Changes(), {}));
}

void copytest::UnZip2() {
  wait = ZipHelper::UnZip(GFileUtil::FindFile("Tolvaran.zip"), target());
  if (!wait) return KLog::Err("Tolvaran.zip can't be unpacked");
  // With an error code, remove doesn't throw when it fails, so trouble with one script doesn't
  // keep the other.
  std::error_code none;
  for (const char* script : {"/Scripts/define.lua", "/Scripts/lib.lua"})
    std::filesystem::remove(writable(target() + script), none);
}

}  // namespace Tolvaran

#include "debug/test_scenes/copytest.inc"
