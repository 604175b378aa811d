/*
 * Lists the items of a label with their rates, then picks one by a random start and a walk around
 * the list. Because the walk skips names without a definition, an old list still gives a result
 * after items have gone.
 */
#include "things/item_rates.h"

#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/world.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

Dict<Str, int> itemRates(g_emItemLable label, bool withoutMods) {
  auto rates = Dict<Str, int>::make();
  for (auto& name : ThingMgr::mapLable2ItemName.get(label)) {
    if (withoutMods && !itemsOfGame.Contains(name)) continue;
    ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Item, name);
    // An item barred from random picks stays in the list at -1, so the positions of the others
    // don't shift.
    rates[name] = !def->Item || def->Item->NotRandom == 0 ? def->Rate : -1;
  }
  return rates;
}

Str randomItemOf(const Dict<Str, int>& rates, int minr, int maxr, GMathUtl::RandomType t) {
  const List<Str> names = rates.Keys();
  const auto items = ThingMgr::s_mapThingDefs.get(int(g_emThingType::Item));
  const int count = names.Count();
  if (count == 0) return nullptr;
  // Tries each name once, wrapping at the end: with 3 names and start 2 the order is 2, 0, 1.
  auto next = [&](int start, auto test) {
    for (int i = 0; i < count; ++i)
      if (Str name = names[(start + i) % count]; items.ContainsKey(name) && test(rates.get(name))) return name;
    return Str();
  };
  // The full range 0 to 12 skips the rate test. A narrower range that finds nothing falls through
  // to a second draw, which takes any rate.
  if (minr > 0 || maxr < 12) {
    const Str drawn =
        next(World::RandomRange(1, count + 1, t) - 1, [&](int rate) { return minr <= rate && rate <= maxr; });
    if (!drawn.empty()) return drawn;
  }
  return next(World::RandomRange(0, count, t), [](int) { return true; });
}

}  // namespace Tolvaran
