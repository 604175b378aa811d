/*
 * Turns yields and prices of regions into pooled icons or lines of text. A RegionYield is summed
 * up by walking the products of one build or of the whole region, and is then written to a list.
 * Prices are compared with what is in stock and coloured accordingly before they become icons. The
 * icon functions only append, so a caller that redraws has to empty the list first.
 */
#include "ui/windows/regions/region_goods.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "things/item_defs.h"
#include "ui/bindings/UI_ctresicon.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

using UI::InGame::UI_ctresicon;

namespace {

// The bonus is a share on top of the base: 0.5 shows as x1.5. Entries come from a pool, so text,
// tip and visibility are set each time, lest an earlier use show through. The loader is returned
// for the caller to set the picture.
UI::Loader* addIcon(UI::ListView& list, const Str& count, const Str& tip, float bonus) {
  auto entry = as<UI_ctresicon>(list.addItemFromPool());
  entry->set_text(count);
  entry->set_tooltip(tip);
  entry->bonus()->set_visible(bonus > 0);
  entry->bonus()->set_text(formatText("x{0}", 1 + bonus));
  return entry->m_icon;
}

Str priceTag(auto count, bool atHand) {
  return formatText(atHand ? "[color=#FFFFFF]{0}[/color]" : "[color=#FF0000]{0}[/color]", count);
}

// Adds to what the yield already holds, so ofRegion can sum up all builds with it. The amounts are
// those for the region's present level.
void addBuild(RegionYield& yield, Region* region, OutsBuildType type, int index, const Str& build, bool treasures) {
  OutspreadMgr::TraverRegionProduct(region, type, index, build, region->Level, treasures,
                                    [&](Region*, Str product, int count) {
                                      OutspreadProductDef* def = OutspreadMgr::GetProductDef(product);
                                      if (!def) return;
                                      // Influence is given per unit of the product: 0.5 with a
                                      // count of 4 adds 2.
                                      yield.influence += def->Influence * float(count);
                                      if (!def->Products.empty()) yield.items[def->Products[0]] += count;
                                    });
}

}  // namespace

RegionYield RegionYield::ofBuild(Region* region, OutsBuildType type, int index, const Str& build, bool treasures) {
  RegionYield yield;
  addBuild(yield, region, type, index, build, treasures);
  return yield;
}

RegionYield RegionYield::ofRegion(Region* region, bool treasures) {
  RegionYield yield;
  region->ForeachBuild(
      [&](OutsBuildType type, int idx, Str build) { addBuild(yield, region, type, idx, build, treasures); });
  return yield;
}

// The region's factor is not multiplied into the count but shown beside it: a count of 10 with a
// scale of 0.5 reads 10 and x1.5. Without counts the factor is left out too.
void RegionYield::addItems(UI::ListView& list, const Region& region, bool withCounts) const {
  for (auto& [item, count] : items)
    addItemIcon(list, item, withCounts ? std::to_string(count) : "", withCounts ? region.IncreateScale : 0);
}

void RegionYield::addInfluence(UI::ListView& list, const Region& region) const {
  if (influence > 0) addInfluenceIcon(list, formatText("{0}", influence), region.IncreateScale);
}

// The remark follows the description directly, so it has to bring its own line break.
void addItemIcon(UI::ListView& list, const Str& item, const Str& count, float bonus, const Str& remark) {
  if (ThingDef* def = itemDef(item))
    showThingIcon(addIcon(list, count, formatText("{0}\n{1}{2}", def->get_ThingName(), def->get_Desc(), remark), bonus),
                  def);
}

Str influenceTip(const char* name) { return formatText("{0}\n{1}", TFMgr::Get(name), GameDefine::GetInfluenceDes()); }

void addInfluenceIcon(UI::ListView& list, const Str& count, float bonus, const char* name) {
  addIcon(list, count, influenceTip(name), bonus)->set_url(GameDefine::GetInfluenceIcon());
}

void addInfluencePrice(UI::ListView& list, const OutspreadCost& cost, float scale, const char* name, bool whole) {
  if (cost.Influence <= 0) return;
  // A cost of 15 at scale 0.5 is 7.5. That uncut amount is compared with the stock; the tag shows
  // 7 if whole is set, otherwise 7.5.
  const float need = float(cost.Influence) * scale;
  const bool atHand = need <= float(OutspreadMgr::Instance->get_Influence());
  addInfluenceIcon(list, whole ? priceTag(int(need), atHand) : priceTag(need, atHand), 0, name);
}

void addMaterialPrices(UI::ListView& list, const OutspreadCost& cost, float scale, bool refused) {
  for (auto& mat : cost.Mats) {
    int need = mat->CountAt(scale);
    const bool atHand = OutspreadMgr::Instance->CanCostItem(mat->ItemName, need);
    addItemIcon(list, mat->ItemName, priceTag(need, atHand && !refused), 0,
                atHand && refused ? "\n" + TFMgr::Get("这一样够了，缺的是别的。") : Str());
  }
}

// No cost gives an empty text, so the result can be appended without a check. Scaled amounts are
// cut, not rounded: 5 at 0.5 reads 2.
Str priceLines(OutspreadCost* cost, float scale) {
  std::string lines;
  if (!cost) return lines;
  auto add = [&](const char* line, int amount) {
    if (amount > 0) lines += formatText(TFMgr::Get(line), int(float(amount) * scale));
  };
  add("\n影响值x{0}", cost->Influence);
  add("\n信众x{0}", cost->Population);
  add("\n稳定度x{0}", cost->Stability);
  for (auto& mat : cost->Mats)
    if (ThingDef* def = itemDef(mat->ItemName))
      lines += formatText(TFMgr::Get("\n{1}x{0}"), mat->CountAt(scale), def->get_ThingName());
  return lines;
}

}  // namespace Tolvaran
