#pragma once
#include "core/random/math_util.h"

namespace Tolvaran {

enum class g_emItemLable;

inline Set<Str> itemsOfGame;  // those that it has without mods

// The items of a label as they once were, by name, with their rates (-1: never drawn by it). What a seed draws from
// them stays the same when a mod or an update brings more. If the drawn one is gone, the next stands in.
Dict<Str, int> itemRates(g_emItemLable label, bool withoutMods);
Str randomItemOf(const Dict<Str, int>& rates, int minr, int maxr, GMathUtl::RandomType t);

}  // namespace Tolvaran
