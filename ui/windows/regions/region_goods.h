#pragma once
// Prices and yields of the regions as rows of small icons, or as text. A price is shown as it will be charged.
#include "uikit/list_view.h"
#include "world/outer/outspread_mgr.h"

namespace Tolvaran {

// What builds give in a day, or what a search for treasure may find.
struct RegionYield {
  Dict<Str, int> items;  // a product of several items counts as its first
  float influence = 0;

  static RegionYield ofBuild(Region* region, OutsBuildType type, int index, const Str& build, bool treasures = false);
  static RegionYield ofRegion(Region* region, bool treasures);
  bool empty() const { return items.empty() && influence <= 0; }
  void addItems(UI::ListView& list, const Region& region, bool withCounts = true) const;
  void addInfluence(UI::ListView& list, const Region& region) const;
};

// Nothing is added for an item that doesn't exist. A bonus above 0 is shown as a factor.
void addItemIcon(UI::ListView& list, const Str& item, const Str& count, float bonus = 0, const Str& remark = {});
void addInfluenceIcon(UI::ListView& list, const Str& count, float bonus = 0, const char* name = "影响值");
Str influenceTip(const char* name = "影响值");

// What is lacking is red; so are all materials of a build that is refused, and the tips tell which ones are there.
void addMaterialPrices(UI::ListView& list, const OutspreadCost& cost, float scale, bool refused = false);
void addInfluencePrice(UI::ListView& list, const OutspreadCost& cost, float scale, const char* name, bool whole = true);
Str priceLines(OutspreadCost* cost, float scale);  // each after a line break

}  // namespace Tolvaran
