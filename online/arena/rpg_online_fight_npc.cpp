/*
 * Each public request starts a private coroutine, which sends a question through CommentMgr,
 * waits, and goes on only if isOver() says that the map is still the same. Outgoing, a disciple is
 * uploaded first and his fight reported afterwards. Incoming, findOpponent() keeps the proposed
 * code, fetch() brings the data, and arrive() makes an NPC of them. The tasks hold a Ref to their
 * object, since the map manager may let go of it while they wait.
 */
#include "online/arena/rpg_online_fight_npc.h"

#include "core/log/log.h"
#include "core/script/faults.h"
#include "core/script/lua_ref.h"
#include "engine/app/guarded.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "npc/npc.h"
#include "online/arena/comment_fight_type.h"
#include "online/arena/rpg_yin_tian.h"
#include "online/comments/comment_mgr.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

namespace {

void start(Task<> task) { GameWatch::Instance()->StartMonoCoroutine(std::move(task)); }
NpcFightOnline& known() { return *World::Instance->FightOnline; }
CommentMgr& service() { return *CommentMgr::Instance; }

// Somebody waits for the answer, so a question that can't be asked has an empty one.
Ref<IWebRequest> ask(const std::function<IWebRequest*()>& question) {
  // Stays null if the question throws; upload() and findOpponent() then go on as with a request
  // that brought no answer.
  Ref<IWebRequest> request;
  Engine::guarded("a question to the service", [&] { request = question(); });
  return request;
}

}  // namespace

// A newer object in the map manager also ends this one, so an answer from an earlier stay can't
// reach the next map. The tasks ask again after waiting, before they touch known() or service(),
// which dereference their instances unchecked.
bool RPGOnlineFightNpc::isOver() const {
  return !RPGMapMgr::Instance || RPGMapMgr::Instance->OnlineFightNpc != this || !CommentMgr::Instance ||
         !World::Instance;
}

// An id of 0 or less means that npc is no copy, and he is returned himself. If copy 12 stands for
// 5, the result is Npc::byId(5); null stays null.
Npc* RPGOnlineFightNpc::GetOriNpc(Npc* npc) const {
  int original = npc ? RPGMapMgr::Instance->FindOriIdByCopyId(npc->ID) : 0;
  return original > 0 ? Npc::byId(original) : npc;
}

NpcFightOnline::Info* RPGOnlineFightNpc::GetNpcInfo(const Str& shareCode) const {
  return shareCode.empty() ? nullptr : known().GetNpcinfo(shareCode);
}

// --- Up ---

void RPGOnlineFightNpc::UploadNpc(Npc* npc, const Action<Npc*, Str>& callback) {
  start(upload(GetOriNpc(npc), callback));
}

// The parameters are values, as the caller's references may be gone when the coroutine resumes.
// Even a null npc reaches the callback, with an empty code.
Task<> RPGOnlineFightNpc::upload(Ref<Npc> npc, Action<Npc*, Str> callback) {
  Ref<RPGOnlineFightNpc> keep = this;
  Ref<IWebRequest> request;
  if (npc) request = ask([&] { return service().LaunchCommentNetworkForUploadNpc("rpgworld", npc); });
  co_await CommentMgr::WaitRequest(request);
  if (!isOver() && callback) callback(npc, request ? request->GetLastResponseV() : Str());
}

void RPGOnlineFightNpc::UploadFightResult(Npc* npc, const Str& target_shareCode, int rs, int fighttype) {
  if (!npc) return;
  // begun_ is cleared before the report starts, so a second call with the same code sends nothing.
  if (!target_shareCode.empty() && begun_ == target_shareCode) {
    begun_ = nullptr;
    start(report(GetOriNpc(npc), target_shareCode, rs, fighttype));
  }
  // This doesn't depend on begun_: YtFightResult() has its own guard, and takes a result only
  // while HasYt is -1.
  if (fighttype == CommentFightType::YinTianFight) RPGMapMgr::Instance->YinTian->YtFightResult(rs == 1);
}

Task<> RPGOnlineFightNpc::report(Ref<Npc> npc, Str target, int rs, int fighttype) {
  Ref<RPGOnlineFightNpc> keep = this;
  // A disciple without a code is uploaded first. The upload can fail, so the code is tested again
  // before the report.
  if (npc && npc->ShareCode.empty()) co_await upload(npc, {});
  if (!isOver() && npc && !npc->ShareCode.empty())
    service().LaunchCommentNetworkForGetNpcFightEnd(target, npc, rs, fighttype);
}

// --- Down ---

void RPGOnlineFightNpc::RandomNearPowerNpc(Npc* npc, const Action<Str>& callback) {
  // While one search runs, further calls return at once and their callbacks are never called.
  if (std::exchange(waitRandomFightNpc, true)) return;
  start(findOpponent(World::Instance->GetNpcFightPower(npc), npc ? npc->ShareCode : Str(), callback));
}

Task<> RPGOnlineFightNpc::findOpponent(float power, Str code, Action<Str> callback) {
  Ref<RPGOnlineFightNpc> keep = this;
  Ref request = ask([&] { return service().LaunchCommentNetworkForGetNpcFightDataRandom(power, code); });
  co_await CommentMgr::WaitRequest(request);
  // Comes before the test of isOver(), so that the flag is cleared even when the map has been
  // left.
  waitRandomFightNpc = false;
  if (isOver()) co_return;
  Str answer = request ? request->GetLastResponseV() : Str();
  // After a null answer the callback hears the opponent proposed before, if there was one.
  if (!answer.isNull()) randomFightNpcID = answer;
  if (callback) callback(randomFightNpcID);
}

void RPGOnlineFightNpc::DownloadAndCreateRandomNpc4Cs(const Str& shareCode, int key,
                                                      const Action<Npc*, int>& callback) {
  start(fetch(shareCode, key, callback));
}

Task<> RPGOnlineFightNpc::fetch(Str shareCode, int key, Action<Npc*, int> callback) {
  Ref<RPGOnlineFightNpc> keep = this;
  int error = 0;
  // Data that are known already need no request; otherwise the info comes first, and the file only
  // if there is info.
  if (known().GetNpcBodyDataString(shareCode).empty()) {
    if (!GetNpcInfo(shareCode))
      co_await CommentMgr::WaitRequest(service().LaunchCommentNetworkForGetNpcFightData(shareCode));
    if (isOver()) co_return;
    // Only missing info gives error 1. If the download brings nothing or the data can't be read,
    // the callback hears null and 0.
    if (GetNpcInfo(shareCode))
      co_await known().DownloadFile(shareCode);
    else
      error = 1;
  }
  if (isOver()) co_return;
  Npc* npc = arrive(shareCode, key);
  if (callback) callback(npc, error);
}

// A disciple whose data can't be read doesn't come: what a stranger has sent is no fault of the game.
Npc* RPGOnlineFightNpc::arrive(const Str& shareCode, int key) {
  Str text = known().GetNpcBodyDataString(shareCode);
  if (text.empty()) return nullptr;
  try {
    Npc* npc = nullptr;
    Faults::contain([&] {
      npc = RPGMapMgr::Instance->ImportNpc(key, text);
      npc->ShareCode = shareCode;
    });
    return npc;
  } catch (const std::exception& e) { KLog::Warn("the disciple {0}: {1}", shareCode, e.what()); }
  return nullptr;
}

void RPGOnlineFightNpc::GetFightLog(const Str& shareCode, bool forceRequest,
                                    const Action<Str, NpcFightOnline::Log>& callback) {
  // With a known log the callback runs before this method returns; otherwise it runs later, from
  // fetchLog().
  auto log = known().GetNpcFightLog(shareCode);
  if (!log || forceRequest)
    start(fetchLog(shareCode, callback));
  else if (callback)
    callback(shareCode, log);
}

Task<> RPGOnlineFightNpc::fetchLog(Str shareCode, Action<Str, NpcFightOnline::Log> callback) {
  Ref<RPGOnlineFightNpc> keep = this;
  co_await CommentMgr::WaitRequest(service().LaunchCommentNetworkForGetNpcFightLog(shareCode));
  if (!isOver() && callback) callback(shareCode, known().GetNpcFightLog(shareCode));
}

}  // namespace Tolvaran

#include "online/arena/rpg_online_fight_npc.inc"
