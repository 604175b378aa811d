#pragma once
#include "core/object/dict.h"

namespace Tolvaran {

class ItemThing;
class RewardInfo;
enum class g_emBattlePassRewardType;

// What a cell shows of a reward.
class RewardRenderInfo : public Object {
  GAME_CLASS(RewardRenderInfo)
 public:
  Str Icon, Display, Desc;
  int Count = 0;
  Str LabelDesc;  // its grades, or that it is a secret treasure
  g_emBattlePassRewardType Type = {};
  bool HasItem = false;

  static Ref<RewardRenderInfo> GetGameThingRenderInfo(OrNull<RewardInfo> r, int count);
  static Ref<RewardRenderInfo> GetGameThingRenderInfo(int id, int count);
  static Ref<RewardRenderInfo> GetGameThingRenderInfo(const Str& id, OrNull<ItemThing> item, int count);
  static Str DoItemDesc(const Str& id, ItemThing* item);  // made once for each id
  Str GetCountDesc(Out<bool> visable) const;

 private:
  static inline Dict<Str, Str> ItemDesc;
};

}  // namespace Tolvaran
