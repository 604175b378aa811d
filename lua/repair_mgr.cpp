#include "lua/repair_mgr.h"

#include "assets/tf_mgr.h"
#include "core/crypto/crypto.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/write_fence.h"
#include "core/log/log.h"
#include "core/state/puts_back.h"
#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "engine/app/frame.h"
#include "game/g_env.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "lua/lua_mgr.h"
#include "online/net/published_file.h"
#include "save/records/sl_game.h"
#include "save/records/sl_repair.h"
#include "save/save_mgr.h"

namespace Tolvaran {

void RepairMgr::Save(SL_GAME* data) {
  data->Repair = make<SaveLoad::SL_Repair>();
  for (int id : repairMgrID) data->Repair->_UnNeedRepairID.Add(id);
}

void RepairMgr::AfterLoad2(SL_GAME* data) {
  repairMgrID = data->Repair && data->Repair->_UnNeedRepairID ? data->Repair->_UnNeedRepairID : List<int>::make();
  CheckGameVaild();
}

Str RepairMgr::service() { return GEnv::RepairAddress.empty() ? "" : hexText(md5(GEnv::RepairAddress.sv())); }

void RepairMgr::CheckGameVaild() {
  if (GEnv::RepairAddress.empty()) return;
  KLog::Dbg("{0}", TFMgr::Get("开始载入补丁"));
  Engine::tasks().start(GetUpdate(), &tasks_);
}

// After two lines of heading each line names a repair, the versions of the saves that need it, and its files:
// 12_1.1,1.2_wells.lua,roofs.lua      13_,_all.lua
void RepairMgr::readList(const std::string& list) {
  constexpr size_t HeadingLines = 2;
  auto lines = splitText(list, "\n");
  float version = GameWatch::Instance()->LoadVersion;
  auto bound = [](std::string_view text) { return text.empty() ? -1.f : parseValue<float>(text); };
  for (size_t i = HeadingLines; i < lines.size(); ++i) {
    std::string_view line = trimmed(lines[i]);
    if (line.empty()) continue;
    auto wrong = [&] {
      return std::runtime_error("functionList.txt:" + std::to_string(i + 1) + ": " + std::string(line));
    };
    size_t first = line.find('_'), second = line.find('_', first + 1);
    if (first == line.npos || second == line.npos) throw wrong();
    auto id = parseValue<int>(line.substr(0, first));
    auto range = splitText(line.substr(first + 1, second - first - 1), ",");
    if (!id || range.size() != 2) throw wrong();
    auto from = bound(range[0]), to = bound(range[1]);
    if (!from || !to) throw wrong();
    auto files = List<Str>::make();
    for (auto name : splitText(line.substr(second + 1), ",")) {
      if (!PublishedFile::isPlainName(name)) throw wrong();
      files.Add(name);
    }
    if (!repairMgrID.Contains(*id) && *from <= version && (*to == -1 || version <= *to)) functions[*id] = files;
  }
}

Task<> RepairMgr::GetUpdate() {
  Ref keep = this;
  PublishedFile list = co_await PublishedFile::fetch("functionList.txt");
  if (!list.trouble.empty()) co_return;
  functions = Dict<int, List<Str>>::make();
  readList(list.content);
  auto repairs = functions;
  bool isTold = false;
  for (int id : repairs.Keys()) {
    // A repair is made whole or not at all: what can't be had today is tried again after the next load.
    List<Str> files = repairs[id];
    std::vector<std::string> scripts;
    for (int i = 0; i < files.Count(); ++i) {
      PublishedFile script = co_await PublishedFile::fetch(files[i].str());
      if (script.trouble.empty()) scripts.push_back(std::move(script.content));
    }
    if (std::ssize(scripts) < files.Count()) continue;
    co_await FixedStep();
    SaveMgr::leaveFormer();
    if (!std::exchange(isTold, true))
      Stage::Get().ShowMessage(
          TFMgr::Get("游戏所用的服务发布了修补，已在这局游戏中运行。原来的存档会原样保留，此后的进度存入新的存档。"));
    for (int i = 0; i < files.Count(); ++i) run(id, files[i], scripts[i]);
  }
}

// What a repair leaves in the game, such as a script that waits, is known after loading by its file among the player's
// settings, like a mod's. A save can say of any script that it is a repair's.
static void keepForLoading(const std::string& script) {
  const std::string folder = GFileUtil::LocateFile("Settings/Repairs");
  try {
    makeFolders(folder);
    writeFile(folder + "/" + KSignUtil::Sign(KSignType::HMAC_SHA256, "", script) + ".lua", script);
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
}

void RepairMgr::run(int id, const Str& file, const std::string& script) {
  KLog::Dbg("{0}", TFMgr::Get("加载{0}配置文件", {file}));
  keepForLoading(script);
  repairMgrID.Add(id);
  LuaMgr::Instance->SetGlobal("REPAIRING_FROM", service());
  const AtEnd done([] { LuaMgr::Instance->SetGlobal("REPAIRING_FROM", nullptr); });
  try {
    LuaMgr::Instance->DoString(script);
  } catch (const std::exception& e) {
    KLog::Err("{0}", TFMgr::Get("修复程序加载失败，错误信息：{0}", {Str(std::string(e.what()))}));
  }
}

}  // namespace Tolvaran

#include "lua/repair_mgr.inc"
