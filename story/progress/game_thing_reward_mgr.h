#pragma once
// Rewards by number, and how the player gets them:
//   rewards->GiveRewards({rewards->GetRewardInfo(12)}, [](bool given) { ... });
#include "defs/def_base.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

class ItemThing;
class ThingDef;
class TradeAnimal;

class RewardInfo : public DefBase {
  GAME_CLASS(RewardInfo)
 public:
  enum Kind { Item, Talisman, Treasure, Influence, Animal };

  Ref<RewardInfo> Copy() const;

  int ID = 0;
  Str ItemName;  // of an item or a spell, or the flag of an animal
  int Type = 0;
  int Count = 0;
  float MinQuality = 0;
  float MaxQuality = 0;
  int MinRate = 0;
  int MaxRate = 0;
  int SpellLevel = 0;
  int IsFake = 0;
  Str Stuff;
  int FabaoKind = 0;  // 0: one to fight with
  Str FabaoName;
  Str FabaoDes;
  int GodCount = 0;
  int IsMiBao = 0;
  Str SpecialID;  // of a ready-made item
  bool Stackable = false;
};

// An animal that can be a reward, by its flag.
class RewardDef : public NameDefBase {
  GAME_CLASS(RewardDef)
 public:
  Ref<TradeAnimal> Box;
};
class RewardDefs : public Object {
  GAME_CLASS(RewardDefs)
 public:
  XML("List") XML_ITEM("Def") List<Ref<RewardDef>> Defs;
};

class GameThingRewardMgr : public IManagerModule {
  GAME_CLASS(GameThingRewardMgr)
 public:
  enum TipType { TaskBook, Warehouse, NormalWarehouse, Silent };

  static inline Ref<GameThingRewardMgr> Instance;
  static inline Dict<int, Ref<RewardInfo>> Rewards;
  static inline Dict<Str, Ref<RewardDef>> AnimDefs;
  static inline Dict<Str, Ref<TradeAnimal>> AnimalDic;  // what these definitions hold

  Dict<Str, Ref<ItemThing>> SpecialCacheItems = Dict<Str, Ref<ItemThing>>::make();

  bool get_PreInit() const override { return true; }
  void InitConfig() override;
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }

  RewardInfo* GetRewardInfo(int id) const { return Rewards.get(id); }
  TradeAnimal* GetAnimalRewardDefByFlag(const Str& flag) const;
  ItemThing* GetMould(const Str& id);  // a ready-made item to be copied; null if there is none
  // All of them or none: each stack needs a free cell where the sect lives. counts: how often each is given.
  void GiveRewards(const List<Ref<RewardInfo>>& rewards, const Action<bool>& rs = {}, const List<int>& counts = {},
                   int tipType = TaskBook);

 private:
  ThingDef* defOf(RewardInfo* reward);
};

}  // namespace Tolvaran
