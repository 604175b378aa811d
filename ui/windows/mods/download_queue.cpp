/*
 * Keeps the ids that wait for a download apart from the one that is running, and words what the
 * player is told about them. start() moves an id from the waiting list to the running place.
 * finish() frees that place and names the first in line, but leaves it in the list until start()
 * is called with it.
 */
#include "ui/windows/mods/download_queue.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "game/game_watch.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

using Platform = GameWatch::GMode;

void DownloadQueue::start(uint64_t id) {
  // countText() adds the running one to the list's length, so an id left in the list would count
  // twice.
  downlist.Remove(id);
  ModDownloading = id;
  isDownloading = true;
}

bool DownloadQueue::ignores(uint64_t ended) const {
  bool calledOff = GameWatch::Instance()->gmod == Platform::WG && ended != ModDownloading;
  if (calledOff) KLog::Dbg("{0}{1}", ended, TFMgr::Get("  取消下载"));
  return calledOff;
}

std::optional<uint64_t> DownloadQueue::finish() {
  isDownloading = false;
  ModDownloading = 0;
  return downlist.empty() ? std::nullopt : std::optional(downlist[0]);
}

Str DownloadQueue::countText() const {
  return TFMgr::Get("正在下载 ：") + std::to_string(downlist.Count() + isDownloading);
}

Str DownloadQueue::waitingText(const ModData& mod) {
  return TFMgr::Get("下载 ") + mod.DisplayName + TFMgr::Get(" : 等待服务器响应");
}

void DownloadQueue::tellFailure(const ModData& mod) {
  Platform platform = GameWatch::Instance()->gmod;
  if (platform == Platform::ST)
    Prompt::tell(TFMgr::Get("{0} 下载失败，请检查网络连接是否稳定，同时移至Steam下载界面恢复下载", {mod.DisplayName}));
  if (platform == Platform::WG) Prompt::tell(mod.DisplayName + TFMgr::Get("\n下载失败，请尝试重新下载"));
}

}  // namespace Tolvaran
