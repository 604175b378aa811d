/*
 * Adds pieces to a heap and settles what the mixed heap's material, freshness, health and ling
 * become. Both ways of adding mix the freshness before they grow the heap, because the weight of
 * the new pieces comes from the old count. Neither asks takesMore, so that check is up to the
 * caller.
 */
#include "things/heaps.h"

#include "defs/item_data.h"
#include "game/game_time.h"
#include "things/item_thing.h"
#include "work/orders/command.h"

namespace Tolvaran::Heaps {

bool goesAsWhole(Thing& heap) {
  static const Str WholeHeap[] = {"Melting", "TradeCarry"};
  return std::ranges::any_of(WholeHeap,
                             [&](auto& order) { return heap.CheckCommandSingle(order, /*checkcount=*/true); });
}

bool takesMore(Thing& heap) { return heap.get_Actable() && !goesAsWhole(heap); }

static void grow(Thing& heap, int count, ThingDef* material) {
  if (heap.StuffDef != material) {
    heap.StuffDef = nullptr;
    heap.m_szName = nullptr;
  }
  heap.ChangeCount(heap.Count + count);
}

float freshFor(const ThingDef& def) {
  const RotData* rot = def.Item ? def.Item->Rot.get() : nullptr;
  // Kinds without rot data give 0, as do negative days.
  return rot ? std::max(rot->DaysToRotStart, 0.f) * DaySeconds : 0;
}

// Nobody sorts the old pieces from the new: a heap keeps for the mean of what lies in it.
static void mixFreshness(ItemThing& heap, int count, float fresh, float health) {
  if (!heap.def->Item || !heap.def->Item->Rot || count <= 0) return;
  // 5 pieces joining 15 have a share of 0.25, so 800 seconds mixed with 400 become 700.
  const float share = float(count) / float(std::max(heap.Count, 0) + count);
  heap.RotStartDay = std::lerp(std::max(heap.RotStartDay, 0.f), std::max(fresh, 0.f), share);
  heap.Hp = std::min(std::lerp(heap.Hp, health, share), heap.get_MaxHp());
}

void addNew(ItemThing& heap, int count) {
  mixFreshness(heap, count, freshFor(*heap.def), heap.get_MaxHp());
  grow(heap, count, nullptr);
}

void add(Thing& heap, Thing& more) {
  auto goods = as<ItemThing>(&heap);
  auto added = as<ItemThing>(&more);
  if (goods && added) mixFreshness(*goods, added->Count, added->RotStartDay, added->Hp);
  grow(heap, more.Count, more.StuffDef);
  heap.AddLing(more.get_LingV());
}

}  // namespace Tolvaran::Heaps
