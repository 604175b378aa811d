/*
 * Exchanges offered items for a reward drawn by weight from a pool. DoSacrifices checks every
 * offer before it takes anything, then leaves the draw to RandomRewardFromPool, which looks
 * rewards up in GameThingRewardMgr and returns a copy. The items are reduced here, but giving the
 * reward is up to the caller.
 */
#include "story/progress/sacrifices_mgr.h"

#include "core/log/log.h"
#include "defs/defs_loader.h"
#include "defs/thing_def.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "story/progress/game_thing_reward_mgr.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "work/lock_tool.h"

namespace Tolvaran {

static constexpr auto Stream = World::RandomType::emSacrifice;

void SacrificesMgr::InitConfig() {
  if (Defs && !GameWatch::Instance()->ReloadSettings) return;
  DefsLoader::LoadXmlInheritDefs<SacrificesDefs>("Settings/Sacrifices", Defs);
}

static ItemThing* offered(int id, int count, const Str& name) {
  auto item = as<ItemThing>(ThingMgr::Instance->FindThingByID(id));
  bool fits = item && item->IsValid && item->def->Name == name && count > 0 && item->Lock->get_FreeCount() >= count &&
              item->InWhoseBag <= 0 && item->InWhoseHand <= 0 && !item->get_IsInRemote();
  return fits ? item : nullptr;
}

Ref<RewardInfo> SacrificesMgr::DoSacrifices(const Str& poolName, const Dict<int, int>& things) {
  SacrificesDef* pool = Defs.get(poolName);
  if (!pool) {
    KLog::Err("未找到指定奉献池:{0}", poolName);
    return nullptr;
  }
  // Checking and taking are separate passes, so a bad entry at the end can't leave earlier items
  // already reduced.
  for (auto& [id, count] : things)
    if (!offered(id, count, pool->NeedItem)) {
      KLog::Err("出现了不匹配的奉献道具!");
      return nullptr;
    }
  for (auto& [id, count] : things) {
    ItemThing* item = offered(id, count, pool->NeedItem);
    item->ChangeCount(item->Count - count, true);
  }
  return RandomRewardFromPool(pool->Pools);
}

Ref<RewardInfo> SacrificesMgr::RandomRewardFromPool(const List<Ref<SacrificeRewardData>>& pools) {
  const auto rewardOf = [](auto& entry) { return GameThingRewardMgr::Instance->GetRewardInfo(entry->GameThingID); };
  // Entries with an unknown reward or a negative weight weigh 0 and can't be drawn, so rewardOf is
  // not null for the chosen one.
  const auto weigh = [&](auto& entry) { return rewardOf(entry) ? std::max(entry->Weights, 0) : 0; };
  int total = 0;
  for (auto& entry : pools) total += weigh(entry);
  if (total <= 0) return nullptr;
  // The first draw on a new day restarts the stream from the day number; later draws that day
  // continue it.
  if (int today = World::Instance->DayCount; std::exchange(lastSeed, today) != today)
    World::SetRander(Stream, new Dwy::GRandom(uint32_t(today)));
  int draw = World::RandomRange(0, total, Stream);
  for (auto& entry : pools) {
    // With weights 5, 3 and 2, a draw of 6 becomes 1 after the first entry and -2 after the
    // second, which is chosen.
    if ((draw -= weigh(entry)) >= 0) continue;
    Ref copy = rewardOf(entry)->Copy();
    copy->Count *= World::RandomRange(entry->MinCount, entry->MaxCount + 1, Stream);
    return copy;
  }
  return nullptr;
}

}  // namespace Tolvaran

#include "story/progress/sacrifices_mgr.inc"
