// Items that rewards describe.
#include "assets/tf_mgr.h"
#include "core/state/raised.h"
#include "fight/fabao_data.h"
#include "game/define/game_define.h"
#include "game/script_bearer.h"
#include "game/world.h"
#include "map/map.h"
#include "online/player_data_mgr.h"
#include "practice/practice_mgr.h"
#include "story/progress/game_thing_reward_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/thing_class_base.h"
#include "things/thing_mgr.h"
#include "work/lock_tool.h"
#include "world/trade/trade_items.h"

namespace Tolvaran {

namespace {

// Turns the description of a reward into an item and, if asked, drops it on the map. A reward with
// a SpecialID is a copy of a mould under a new ID. For the others, made() checks the numbers,
// packs them into a Wish and hands it to the maker for the reward's type. A maker that can't
// deliver returns null, and the null is passed on to the caller.
constexpr int HighestRate = 15;

template <class T>
T within(T value, T low, T high, T otherwise) {
  // A value out of range is replaced, not moved to the nearest limit: a MinRate of 20 with limits
  // 0 and 15 becomes 0, the value given as otherwise.
  return value >= low && value <= high ? value : otherwise;
}

// What the makers need, worked out once by made(). The quality is already drawn, and count is the
// reward's count times the number of times it is given. The reward itself is only borrowed.
struct Wish {
  RewardInfo* reward;
  int count;
  float quality;
  int minRate, maxRate;
};

ItemThing* plainItem(const Wish& wish) {
  auto reward = wish.reward;
  return ItemRandomMachine::RandomItem(reward->ItemName, reward->Stuff, wish.minRate, wish.maxRate, -1, wish.count);
}

ItemThing* talisman(const Wish& wish) {
  auto reward = wish.reward;
  // The paper is chosen by the level, so SpellLevel 2 asks for "Item_SpellPaperLv2", while
  // ItemName names the spell.
  ItemThing* item = PracticeMgr::Instance->RandomSpellItem("Item_SpellPaperLv" + std::to_string(reward->SpellLevel),
                                                           reward->ItemName, wish.quality, -1, -1, reward->IsFake == 1,
                                                           World::RandomRange(wish.minRate, wish.maxRate));
  // The count was no part of the request above, so it is set on the finished item.
  if (item) item->ChangeCount(wish.count);
  return item;
}

ItemThing* secretTreasure(const Wish& wish) {
  ItemThing* item = plainItem(wish);
  if (!item) return nullptr;
  // Quality is drawn here from the reward's own limits, so the checked wish.quality plays no part.
  item->InheritDataFromMade(nullptr, 0, 100, {}, World::RandomRange(wish.reward->MinQuality, wish.reward->MaxQuality));
  if (item->FabaoAcriveData) item->FabaoAcriveData->DoActice();
  // The caller gets what ActiveFabaoEmbryo returns, so use that result and not the item from
  // above.
  return item->ActiveFabaoEmbryo();
}

ItemThing* treasure(const Wish& wish) {
  auto reward = wish.reward;
  // Any FabaoKind but 0 asks for a TreasureFabao. The rates are passed as the reward states them,
  // not as made() checked them.
  ItemThing* item = ItemRandomMachine::RandomFabao(
      reward->FabaoKind != 0 ? g_emItemLable::TreasureFabao : g_emItemLable::FightFabao, reward->MinRate,
      reward->MaxRate, wish.quality, reward->ItemName, reward->Stuff, 0, true, /*fabaoEmbryo=*/true);
  if (!item) return nullptr;
  // Name and description go through TFMgr first. An empty one leaves what the item already has.
  if (!reward->FabaoName.empty()) item->SetName(TFMgr::Get(reward->FabaoName));
  if (!reward->FabaoDes.empty()) item->SetDesc(TFMgr::Get(reward->FabaoDes));
  if (item->Fabao) item->Fabao->AddGodCount(reward->GodCount);
  item->ChangeCount(wish.count);
  return item;
}

ItemThing* cratedAnimal(const Wish& wish) {
  // For animals ItemName is a flag that finds the animal. The item that is made is the box the
  // animal names, and the animal is packed into it last.
  TradeAnimal* animal = GameThingRewardMgr::Instance->GetAnimalRewardDefByFlag(wish.reward->ItemName);
  if (!animal) return nullptr;
  ItemThing* crate = ItemRandomMachine::RandomItem(animal->get_BOX_ITEM(), wish.reward->Stuff, wish.minRate,
                                                   wish.maxRate, -1, wish.count);
  if (!crate) return nullptr;
  crate->SetQuality(wish.quality);
  crate->MakePackAnimal(animal);
  return crate;
}

ItemThing* made(RewardInfo* reward, int times) {
  // The upper limit is checked against the lower one. With MinQuality 0.6 and MaxQuality 0.4, the
  // 0.4 is out of range and becomes 1, so quality is drawn from 0.6 to 1.
  float low = within(reward->MinQuality, 0.f, 1.f, 0.f), high = within(reward->MaxQuality, low, 1.f, 1.f);
  int minRate = within(reward->MinRate, 0, HighestRate, 0);
  // The rates follow the same rule: 8 and 5 become 8 and 15.
  Wish wish{reward, reward->Count * times, World::RandomRange(low, high), minRate,
            within(reward->MaxRate, minRate, HighestRate, HighestRate)};
  switch (reward->Type) {
    case RewardInfo::Item: {
      ItemThing* item = plainItem(wish);
      // Quality is set here because plainItem doesn't pass it on. The other makers deal with it
      // themselves.
      if (item) item->SetQuality(wish.quality);
      return item;
    }
    case RewardInfo::Talisman: return talisman(wish);
    case RewardInfo::Treasure: return reward->IsMiBao == 1 ? secretTreasure(wish) : treasure(wish);
    case RewardInfo::Animal: return cratedAnimal(wish);
    default: return nullptr;
  }
}

}  // namespace

static Ref<ItemThing> copyOf(ItemThing* mould) {
  const Raised withoutClass(isOnlyRead);  // that begins when the copy has its number
  return PlayerDataMgr::Instance()->GetItemCopy(mould);
}

ItemThing* ThingMgr::CreateItemThingByRewardInfo(RewardInfo* reward, int count) {
  if (!reward) return nullptr;
  if (reward->SpecialID.empty()) {
    Ref<ItemThing> item = made(reward, count);
    // An item that the registry already knows by its ID isn't added a second time.
    if (item && !FindThingByID(item->ID)) AddThing(item);
    return item;
  }
  Ref<ItemThing> item = copyOf(GameThingRewardMgr::Instance->GetMould(reward->SpecialID));
  if (!item) return nullptr;
  item->AfterLoad();
  item->AfterLoad2();
  item->ClearKeyInfo();
  item->Author = nullptr;
  // One new number serves the item and both of its locks, which name their owner by ID. With mid
  // at 500 all three get 500 and mid becomes 501. This has to come before AddThing, so that the
  // item is registered under its own number.
  item->ID = item->Lock->OwenerID = item->CMDLock->OwenerID = mid++;
  AddThing(item);
  // Begun only now, since copyOf held the class back until the item had its ID and its place in
  // the registry.
  ThingClassBase::begin(item);
  return item;
}

ItemThing* ThingMgr::AddItemThingByRewardInfo(RewardInfo* reward, int key, int count) {
  Map* map = World::Instance->map;
  // Without a map nothing is made at all, so no item is left in the registry with nowhere to lie.
  ItemThing* item = map ? CreateItemThingByRewardInfo(reward, count) : nullptr;
  if (!item) return nullptr;
  // From here on the item is the one DropItem returns, which may be null.
  item = map->DropItem(item, key, {.click = true});
  if (item && item->View) item->View->ShowItemRay(GameDefine::GetRateColor(item->get_Rate()));
  return item;
}

}  // namespace Tolvaran
