#include "things/item_rates.h"

#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/world.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

Dict<Str, int> itemRates(g_emItemLable label) {
  auto rates = Dict<Str, int>::make();
  for (auto& name : ThingMgr::mapLable2ItemName.get(label)) {
    ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Item, name);
    rates[name] = !def->Item || def->Item->NotRandom == 0 ? def->Rate : -1;
  }
  return rates;
}

Str randomItemOf(const Dict<Str, int>& rates, int minr, int maxr, GMathUtl::RandomType t) {
  const List<Str> names = rates.Keys();
  const int count = names.Count();
  if (count == 0) return nullptr;
  auto next = [&](int start, auto test) {
    for (int i = 0; i < count; ++i)
      if (test(names[(start + i) % count])) return (start + i) % count;
    return -1;
  };
  int drawn = -1;
  if (minr > 0 || maxr < 12)
    drawn = next(World::RandomRange(1, count + 1, t) - 1, [&](const Str& name) {
      const int rate = rates.get(name);
      return minr <= rate && rate <= maxr;
    });
  if (drawn < 0) drawn = World::RandomRange(0, count, t);
  auto items = ThingMgr::s_mapThingDefs.get(int(g_emThingType::Item));
  const int there = next(drawn, [&](const Str& name) { return items.ContainsKey(name); });
  return there < 0 ? Str() : names[there];
}

}  // namespace Tolvaran
