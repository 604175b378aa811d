/*
 * Keeps what the service has told of disciples in three tables by code, and raises the event only
 * once the entry is in place. The setters pass over empty data without telling anybody. Bodies
 * stay packed until their text is asked for.
 */
#include "online/arena/npc_fight_online.h"

#include "engine/web/web.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "online/comments/comment_mgr.h"
#include "online/comments/p_invoke.h"
#include "save/seven_zip_helper.h"

namespace Tolvaran {

using SevenZip::SevenZipHelper;

constexpr size_t LongestBody = 4 << 20, LongestText = 16 << 20;  // bytes; a disciple with all he has takes a tenth

void NpcFightOnline::tell(const char* what, const Str& id) {
  if (EventMgr::Instance) EventMgr::Instance->EventTrigger(g_emEvent::NpcFightOnline, nullptr, {what, id});
}

void NpcFightOnline::SetNpcInfo(const Str& id, Info* data) {
  if (!data) return;
  info_[id] = data;
  tell("InfoReady", id);
}

void NpcFightOnline::SetNpcFightLog(const Str& id, const Log& data) {
  if (!data) return;
  logs_[id] = data;
  tell("FightLogReady", id);
}

void NpcFightOnline::SetNpcBodyData(const Str& id, const std::string& data) {
  if (data.empty() || data.size() > LongestBody) return;
  bodies_[id] = data;
  tell("DataReady", id);
}

Str NpcFightOnline::GetNpcBodyDataString(const Str& id) const {
  auto found = bodies_.find(id);
  if (found == bodies_.end()) return {};
  try {
    // The limit here is for the unpacked text, since a small body can hold a huge one. A failure
    // is logged and gives null, as if there were no body.
    return SevenZipHelper::Unzip(found->second, 0, LongestText);
  } catch (const std::exception& e) { KLog::Warn("the disciple {0}: {1}", id, e.what()); }
  return {};
}

Task<> NpcFightOnline::DownloadFile(Str id) {
  // The download lasts over several frames; keep holds the object until the answer is stored.
  Ref<NpcFightOnline> keep = this;
  auto request = Engine::Web::get(PInvoke::GetFightDataDownloadUrl(CommentMgr::get_NetworkID(), id).str());
  while (!request->done) co_await NextFrame();
  if (!request->failed()) SetNpcBodyData(id, request->answer);
}

void NpcFightOnline::DownloadBodyData(const Str& id) { GameWatch::Instance()->StartMonoCoroutine(DownloadFile(id)); }

}  // namespace Tolvaran

#include "online/arena/npc_fight_online.inc"
