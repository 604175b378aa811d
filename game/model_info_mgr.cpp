/*
 * Finds what is known of the machine's model, or falls back to what the device reports. InitData
 * has to run first: it starts a new map and has readTable fill it from each table found.
 * GetModelInfo then hands out the entries of that map themselves, not copies.
 */
#include "game/model_info_mgr.h"

#include <filesystem>

#include "core/files/file_util.h"
#include "core/files/tab_table.h"
#include "core/log/log.h"
#include "core/system/device.h"

namespace Tolvaran {

bool ModelInfoMgr::isInit = false;
Dict<Str, Ref<ModelInfo>> ModelInfoMgr::modelinfos;

// The first table that lists a model describes it; those of top models only add their mark.
static void readTable(const std::filesystem::path& file) {
  auto table = KTabReader::Open(file.string(), true);
  if (!table) return;
  bool top = file.filename().string().find("Top") != std::string::npos;
  for (int row = 2; row <= table->Row(); ++row) {
    Str model = table->GetValue(row, "Model", std::string());
    if (model.empty()) continue;
    // A reference into the map: a new model gets its empty entry here, and the assignment below
    // fills it in place.
    auto& info = ModelInfoMgr::modelinfos[model];
    if (!info) {
      info = new ModelInfo;
      info->Brand = table->GetValue(row, "Brand", std::string());
      info->RAM = table->GetValue(row, "RAM", 0.f);
      info->FixLevel = table->GetValue(row, "FixLevel", 0);
    }
    // Once set, the mark stays, in whatever order the files are read.
    info->IsTop |= top;
  }
}

void ModelInfoMgr::InitData() {
  modelinfos = Dict<Str, Ref<ModelInfo>>::make();
  GFileUtil::ForeachFiles(
      GFileUtil::FindFile("Settings/Model"), [](auto&) { return true; }, readTable);
  isInit = true;
}

Ref<ModelInfo> ModelInfoMgr::GetModelInfo() {
  Str name = GAndroidFunc::getModel();
  KLog::Dbg("Tolvaran->DeviceName:{0}", name);
  if (!isInit) return nullptr;
  Ref info = modelinfos.get(name);
  if (!info) {
    // This one isn't added to the map, so each call for an unlisted model makes another.
    info = new ModelInfo;
    info->Brand = "UnKown";
    info->RAM = GAndroidFunc::getTotalMemory() / 1024;
  }
  // For a listed model this changes the shared entry: 5.5 becomes 6, and later calls leave it at
  // 6.
  info->RAM = std::ceil(info->RAM);
  KLog::Dbg("Tolvaran->TotalMemory:{0}", info->RAM);
  return info;
}

}  // namespace Tolvaran

#include "game/model_info_mgr.inc"
