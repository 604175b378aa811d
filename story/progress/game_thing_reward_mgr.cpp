/*
 * Loads numbered rewards and turns them into things on the map. InitConfig fills static tables,
 * which outlive a single manager. GiveRewards works in two phases: it splits the rewards into
 * stacks and has findPlaces reserve a cell for each one that isn't influence, and only if that
 * succeeds does it create items, add influence and show a message. The callback, if there is one,
 * hears the outcome either way.
 */
#include "story/progress/game_thing_reward_mgr.h"

#include <set>

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "defs/defs_loader.h"
#include "defs/enums/thing_type.h"
#include "defs/table_rows.h"
#include "defs/thing_def.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "practice/practice_mgr.h"
#include "story/messages/message_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "world/outer/outspread_mgr.h"
#include "world/trade/trade_items.h"

namespace Tolvaran {

namespace {

constexpr const char* Folder = "Settings/Rewards/GameThing";
constexpr int AroundReturn = 30;
constexpr int Messages[] = {85, 87, 90};  // by tip type; the next number where people explore

// Works on a copy because the rewards passed in may be the shared entries of Rewards, whose Count
// must not change.
Ref<RewardInfo> part(RewardInfo* reward, int count) {
  Ref copy = reward->Copy();
  copy->Count = count;
  return copy;
}

}  // namespace

Ref<RewardInfo> RewardInfo::Copy() const { return new RewardInfo(*this); }

void GameThingRewardMgr::InitConfig() {
  // The tables are static, so a later manager finds them filled and reads them again only when
  // ReloadSettings is on.
  if (Rewards && !GameWatch::Instance()->ReloadSettings) return;
  DefsLoader::LoadXmlInheritDefs<RewardDefs>(Folder, AnimDefs);
  AnimalDic = Dict<Str, Ref<TradeAnimal>>::make();
  for (auto& [flag, def] : AnimDefs) AnimalDic[flag] = def->Box;
  Rewards = Dict<int, Ref<RewardInfo>>::make();
  forEachRow(rowsByNumber(Folder), [](auto& row) {
    auto reward = readRow<RewardInfo>(row);
    reward->FromMod = row.Flag();
    Rewards[reward->ID] = reward;
  });
  forEachTranslation(Folder, Rewards, [](RewardInfo& reward, auto& row) {
    reward.FabaoName = row["FabaoName"];
    reward.FabaoDes = row["FabaoDes"];
  });
}

TradeAnimal* GameThingRewardMgr::GetAnimalRewardDefByFlag(const Str& flag) const { return AnimalDic.get(flag); }

ItemThing* GameThingRewardMgr::GetMould(const Str& id) {
  // AfterLoad and AfterLoad2 run just once for an item, before it enters the cache. A failed
  // search isn't remembered, so the id is looked up again next time.
  if (ItemThing* known = SpecialCacheItems.get(id)) return known;
  ItemThing* item = ThingMgr::Instance->SpecialItems.get(id);
  if (!item) return nullptr;
  item->AfterLoad();
  item->AfterLoad2();
  SpecialCacheItems[id] = item;
  return item;
}

// The field that names the item depends on the type: SpellLevel for a talisman, the animal's box
// item for an animal, ItemName for the rest. An unknown animal flag gives null.
ThingDef* GameThingRewardMgr::defOf(RewardInfo* reward) {
  if (reward->Type == RewardInfo::Talisman) return PracticeMgr::Instance->GetSpellDefByLevel(reward->SpellLevel);
  if (reward->Type == RewardInfo::Animal) {
    TradeAnimal* animal = GetAnimalRewardDefByFlag(reward->ItemName);
    return animal ? ThingMgr::Instance->GetDef(g_emThingType::Item, animal->get_BOX_ITEM()) : nullptr;
  }
  return ThingMgr::Instance->GetDef(g_emThingType::Item, reward->ItemName);
}

namespace {

struct Stack {
  Ref<RewardInfo> reward;
  ThingDef* def;  // null: influence
  int cell = 0;
};

// Each gets a free cell of its own. False: there is no room for all.
bool findPlaces(std::vector<Stack>& stacks, const List<int>& cells) {
  Map& map = *World::Instance->map;
  std::set<int> taken;
  bool room = true;
  for (auto& [reward, def, cell] : stacks) {
    if (reward->Type == RewardInfo::Influence) continue;
    // Takes the first cell that is unused by earlier stacks, not in the dark and able to hold this
    // stack. Cell 0 stands for "none found", so a stack without a def keeps 0 and makes the whole
    // search fail.
    if (def)
      for (int free : cells)
        if (!taken.contains(free) && !map.IsInDark(free, true) && map.GirdCanDrop(free, reward->Count, def)) {
          taken.insert(cell = free);
          break;
        }
    room = room && cell;
  }
  return room;
}

}  // namespace

void GameThingRewardMgr::GiveRewards(const List<Ref<RewardInfo>>& rewards, const Action<bool>& rs,
                                     const List<int>& counts, int tipType) {
  Map* map = World::Instance->map;
  auto ways = map->Things->FindBuildingForName("ExploreBackPlace");
  auto cells = ways.empty() ? map->GetActivityScope() : GridMgr::Inst->GetAroundGrid(ways[0]->Key, AroundReturn);
  std::vector<Stack> stacks;
  for (int i = 0; i < rewards.Count(); ++i) {
    RewardInfo* reward = rewards[i];
    // Rewards beyond the end of counts are given once: with counts {2} and two rewards, the first
    // is doubled and the second stays as it is.
    int count = reward->Count * (i < counts.Count() ? counts[i] : 1);
    if (reward->Type == RewardInfo::Influence) {
      stacks.push_back({part(reward, count), nullptr});
      continue;
    }
    ThingDef* def = defOf(reward);
    // With a MaxStack of 100, a count of 250 becomes stacks of 100, 100 and 50. The lower bound of
    // 1 keeps the loop below moving; without a def the whole count forms one stack.
    const int most = def ? std::max(def->MaxStack, 1) : count;
    if (!reward->SpecialID.empty()) {
      ItemThing* mould = GetMould(reward->SpecialID);
      if (!mould) KLog::Err("没有找到SpecialID为:{0}的道具", reward->SpecialID);
      def = mould ? mould->def.get() : nullptr;
    }
    // Once there are more of them than cells, there is no room for all.
    for (; count > 0 && int(stacks.size()) <= cells.Count() + rewards.Count(); count -= most)
      stacks.push_back({part(reward, std::min(count, most)), def});
  }

  // So far only stacks have been planned, so stopping here hands out nothing, not even influence.
  if (!findPlaces(stacks, cells)) {
    Stage::Get().ShowTip(TFMgr::Get("领取失败,没有可放置奖励的区域"));
    if (rs) rs(false);
    return;
  }

  List<Ref<Thing>> made;
  // The message shows one item for each name, however many stacks of it were made.
  std::set<Str> names;
  int last = 0;
  for (auto& [reward, def, cell] : stacks) {
    if (reward->Type == RewardInfo::Influence) {
      OutspreadMgr::Instance->AddInfluence(reward->Count);
      continue;
    }
    last = cell;
    ItemThing* item = ThingMgr::Instance->AddItemThingByRewardInfo(reward, cell);
    if (item && names.insert(item->GetName()).second) made.Add(item);
  }
  if (last) Stage::Get().LookAt(last);
  // The range check keeps the index within Messages; any other tipType gives the rewards without a
  // message. Type 1 uses message 87, or 88 if an ExploreBackPlace building was found.
  if (tipType >= TaskBook && tipType < Silent) {
    if (made.empty())
      Stage::Get().ShowTip(TFMgr::Get("领取成功"));
    else
      MessageMgr::Instance->AddMessage(Messages[tipType] + !ways.empty(), made, {}, -1, 0, 0, {}, {}, true);
  }
  if (rs) rs(true);
}

}  // namespace Tolvaran

#include "story/progress/game_thing_reward_mgr.inc"
