/*
 * Follows the stones from their day to their fall on the map. Step() sets HasYt to 1 when they are
 * ready, YtWaitFightResult() turns that into -1 for the fight, and YtFightResult() into 0.
 * Victories there and paid fights of the log add to the same AwardFromRPGCount, which Step() pays
 * out once the player is at home. Save() and Load() carry this state in a record, and
 * OverrideFromRPGMap() takes it over after a stay.
 */
#include "online/arena/rpg_yin_tian.h"

#include "assets/tf_mgr.h"
#include "engine/app/time.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "online/arena/arena_ids.h"
#include "online/arena/comment_fight_type.h"
#include "online/arena/rpg_online_fight_npc.h"
#include "online/comments/comment_mgr.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_mgr.h"
#include "things/item_defs.h"
#include "things/item_thing.h"
#include "things/steps/day_check.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/sl_rpg_load_extra.h"

namespace Tolvaran {

namespace {

// The comparison relies on the order of g_emGameMode: whatever stands up to HardCore counts as
// home.
bool atHome() {
  return GameWatch::Instance()->Mode <= g_emGameMode::HardCore && WorldMgr::Instance && !WorldMgr::Instance->IsLoading;
}

bool waitsForClaim(const CommentNetworkDataForGetNpcFightLog& fight) {
  return fight.beginfight == 0 && fight.result == 1 && fight.fighttype == CommentFightType::YinTianFight;
}

}  // namespace

// Without a record the numbers keep their defaults, and only the set and the day check are made.
RPGYinTian::RPGYinTian() { Load(nullptr); }

void RPGYinTian::GetAward(int fightid) {
  // The test must come before Add(), or no fight would count. A second call with the same id
  // changes nothing.
  if (!IsAwarded(fightid)) ++AwardFromRPGCount;
  AwardedID.Add(fightid);
}

void RPGYinTian::YtWaitFightResult() {
  if (get_HasAwardYt()) HasYt = -1;
}

void RPGYinTian::YtFightResult(bool win) {
  // A result counts only after YtWaitFightResult(), and once, since HasYt leaves -1 here.
  if (HasYt != -1) return;
  HasYt = 0;
  AwardFromRPGCount += win;
  Stage::Get().ShowMessage(TFMgr::Get(win ? "应天争夺成功，返回门派后可获得凝聚的灵石" : "应天争夺失败"));
}

void RPGYinTian::Step(float) {
  if (!atHome()) return;
  // The count is set to 0 before the stones fall, so the next step can't pay them again.
  if (AwardFromRPGCount > 0) DropYinTianAward(std::exchange(AwardFromRPGCount, 0));
  // Goes before the day check, which may add the same message anew in this step.
  if (std::exchange(remoteYtFightMsg, false)) MessageMgr::Instance->RemoveMessage(MessageId::ArenaStonesCondense);
  if (get_IsYtOpen() && NextYinTian->Check(YtIntervalDay)) {
    HasYt = 1;
    GameEventMgr::Instance->TriggerEvent(EventId::ArenaStonesCondense);
    MessageMgr::Instance->AddMessage(MessageId::ArenaStonesCondense);
  }
  watchDefences();
}

void RPGYinTian::DropYinTianAward(int count) {
  constexpr int Many = 10, Share = 6000, Least = 3000, Most = 8999;
  int stones = 0;
  // Up to 10 awards are drawn one by one: 3 give 9000 to 26997 stones. Above that one draw does
  // for all: 12 give 72000 and up to 1000 more, close to the same average.
  if (count > Many)
    stones = World::RandomRange(0, 1000) + count * Share;
  else
    for (int i = 0; i < count; ++i) stones += World::RandomRange(Least, Most + 1);
  auto& map = *World::Instance->map;
  auto things = List<Ref<Thing>>::make();
  for (auto& item : map.DropItems(SpiritStone, {}, stones, map.RandomBronGrid())) things.Add(item);
  MessageMgr::Instance->AddMessage(MessageId::ArenaStonesFell, things);
}

// --- The disciples whom strangers meet there ---

void RPGYinTian::watchDefences() {
  constexpr double Interval = 600;
  // The time moves on only when the service is asked, so the first step after it is offered
  // doesn't wait another ten minutes.
  if (Engine::Time::real() < nextCheckT || !CommentMgr::get_Offered()) return;
  nextCheckT = Engine::Time::real() + Interval;
  for (auto& npc : World::Instance->map->Things->GetPlayerActiveNpcs())
    if (!npc->ShareCode.empty())
      RPGMapMgr::Instance->OnlineFightNpc->GetFightLog(npc->ShareCode, true, FightLogCallback);
}

void RPGYinTian::FightLogCallback(const Str&, const NpcFightOnline::Log& logs) {
  // The log arrives later, when the player may have left home. One message is enough for all
  // unpaid fights, and nothing is paid here.
  if (!atHome()) return;
  for (auto& fight : logs)
    if (waitsForClaim(*fight) && !RPGMapMgr::Instance->YinTian->IsAwarded(fight->fightid))
      return MessageMgr::Instance->AddMessage(MessageId::ArenaDefenceWon);
}

// --- In saves, and on adventures ---

void RPGYinTian::Save(Ref<SL_YinTian>& e) const {
  if (!e) e = new SL_YinTian;
  e->AwardCount = AwardFromRPGCount;
  e->OpenYinTian = YtState;
  e->AwardedID = AwardedID;
  e->NextYinTian = NextYinTian;
  e->hasYt = HasYt;
}

void RPGYinTian::Load(SL_YinTian* e) {
  if (e) {
    AwardFromRPGCount = e->AwardCount;
    YtState = e->OpenYinTian;
    AwardedID = e->AwardedID;
    NextYinTian = e->NextYinTian;
    HasYt = e->hasYt;
  }
  // A record may lack either of them, but GetAward() and Step() use them unchecked.
  if (!AwardedID) AwardedID = Set<int>::make();
  if (!NextYinTian) NextYinTian = new DayCheck;
}

void RPGYinTian::OverrideFromRPGMap(SL_YinTian* e) {
  // Must be read before Load() replaces YtState. If the player opened it during the stay, the 28
  // days are counted from his return.
  bool wasOpen = get_IsYtOpen();
  Load(e);
  if (!wasOpen && get_IsYtOpen()) NextYinTian->CreateNextCheckDayAndDaySec(YtIntervalDay);
  // Stones that are still ready keep their message. Otherwise an undecided fight ends here, and
  // the next step at home removes the message.
  if (HasYt == 1) return;
  HasYt = 0;
  remoteYtFightMsg = true;
}

}  // namespace Tolvaran

#include "online/arena/rpg_yin_tian.inc"
