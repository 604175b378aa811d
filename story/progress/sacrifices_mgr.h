#pragma once
// Altars: the player offers so many of an item and gets something by chance.
#include "defs/def_base.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

class RewardInfo;

class SacrificeRewardData : public Object {
  GAME_CLASS(SacrificeRewardData)
 public:
  int GameThingID = 0;  // the reward's number
  int MinCount = 1;
  int MaxCount = 1;
  int Weights = 0;
};

class SacrificesDef : public NameDefBase {
  GAME_CLASS(SacrificesDef)
 public:
  Str Display;
  Str Desc;
  Str Icon;
  Str NeedItem;
  int Count = 0;
  List<Ref<SacrificeRewardData>> Pools;
};
class SacrificesDefs : public Object {
  GAME_CLASS(SacrificesDefs)
 public:
  XML("List") XML_ITEM("Def") List<Ref<SacrificesDef>> Defs;
};

class SacrificesMgr : public IManagerModule {
  GAME_CLASS(SacrificesMgr)
 public:
  static inline Ref<SacrificesMgr> Instance;
  static inline Dict<Str, Ref<SacrificesDef>> Defs;

  int lastSeed = -1;  // the day whose number began the draws

  void InitConfig() override;
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }

  // things: how many of each, by id. Null, and nothing is taken, if one of them can't be offered.
  Ref<RewardInfo> DoSacrifices(const Str& poolName, const Dict<int, int>& things);
  Ref<RewardInfo> RandomRewardFromPool(const List<Ref<SacrificeRewardData>>& pools);
};

}  // namespace Tolvaran
