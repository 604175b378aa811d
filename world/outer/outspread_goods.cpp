// What the regions cost and what they yield. Their storehouses pay first, then the sect's ring, then what lies at home.
#include "defs/enums/thing_type.h"
#include "defs/most_made.h"
#include "defs/thing_def.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "save/records/sl_outspread.h"
#include "story/messages/message_mgr.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "world/enums/outs_build_type.h"
#include "world/outer/outspread_ids.h"
#include "world/outer/outspread_mgr.h"

namespace Tolvaran {

namespace {

// Cuts toward zero: 7 at a scale of 0.5 is 3.5 and gives 3. Payment and refund both use it, so
// their amounts match.
int scaled(int amount, float scale) { return int(float(amount) * scale); }

}  // namespace

// --- Paying ---

bool OutspreadMgr::CanCostItem(const Str& name, int count) {
  Map& map = *World::Instance->map;
  // Only the rest is asked of the map: of 50 with 20 stored and 10 in the ring, 20. The rest can
  // be 0 or less.
  return map.Things->CheckItemCount(name, count - GlobalStorage.get(name) - map.GetSpaceRingItemCount(name));
}

bool OutspreadMgr::CanCostMatItems(OutspreadCost* cost, float scale) {
  return !cost || !cost->Mats.Find([&](auto& mat) { return !CanCostItem(mat->ItemName, mat->CountAt(scale)); });
}

bool OutspreadMgr::CanCostMats(Region* region, OutspreadCost* cost, float scale) {
  if (!cost) return true;
  int believers = region ? region->get_SelfReligionPopulation() : 0;
  return float(cost->Influence) * scale <= float(get_Influence()) &&
         float(cost->Population) * scale <= float(believers) && CanCostMatItems(cost, scale);
}

// Doesn't ask whether the price can be paid; CanCostMats does. The region must be there unless the
// cost is null.
bool OutspreadMgr::CostMaterial(Region* region, OutspreadCost* cost, float scale) {
  if (!cost) return true;
  AddInfluence(-scaled(cost->Influence, scale));
  if (int people = scaled(cost->Population, scale); people > 0) region->AddPopulation(-people, Region::OwnSect);
  region->AddStability(-scaled(cost->Stability, scale));
  for (auto& mat : cost->Mats) CostItem(region, mat->ItemName, mat->CountAt(scale));
  return true;
}

// Materials return to the ring or the home map, even those a storehouse paid. Pass the scale of
// the payment, or the amounts won't match.
void OutspreadMgr::GiveBackMaterial(Region* region, OutspreadCost* cost, float scale) {
  if (!cost) return;
  AddInfluence(scaled(cost->Influence, scale));
  if (region) {
    region->AddPopulation(scaled(cost->Population, scale), 0);
    region->AddStability(scaled(cost->Stability, scale));
  }
  for (auto& mat : cost->Mats) AddItem2Map4Lua(mat->ItemName, mat->CountAt(scale));
}

void OutspreadMgr::CostItem(Region* region, const Str& name, int count, Map* map) {
  int stored = std::min(GlobalStorage.get(name), count);
  CostFromRegionStorage(region, name, stored);
  (map ? map : World::Instance->map.get())->CostItemInMap(name, count - stored);
}

// What the first region can't cover passes down the line: for 25, with 10 in the first and 20 in
// the next, 10 and then 15 are taken. Meeting the first again in the loop does no harm, since by
// then it has none left or nothing is owed.
void OutspreadMgr::CostFromRegionStorage(Region* first, const Str& name, int count) {
  count = CostRegionStorageItem(first, name, count);
  for (auto& [other, region] : slData->Regions) count = CostRegionStorageItem(region, name, count);
}

int OutspreadMgr::CostRegionStorageItem(Region* region, const Str& name, int count) {
  int taken = region ? std::min(region->ProductStorage.get(name), count) : 0;
  if (taken > 0) Add2RegionStorage(region, name, -taken);
  return count - taken;
}

// --- Storing and bringing home ---

void OutspreadMgr::Add2RegionStorage(Region* region, const Str& name, int count) {
  // The two tables have to move together, because CostItem plans by GlobalStorage, the sum over
  // the regions. A negative count takes out.
  addToCount(region->ProductStorage, name, count);
  addToCount(GlobalStorage, name, count);
}

int OutspreadMgr::FindAddItemKey() {
  int key = AreaMgr::Instance->RandomAreaSpace("Trade");
  return GridMgr::Inst->KeyVaild(key) ? key : World::Instance->map->RandomBronGrid();
}

void OutspreadMgr::AddItem2PlayerMap(int key, const Str& name, int count) {
  Map* map = World::Instance->map;
  if (count < 1 || map->AddToSpaceRing(name, count)) return;
  ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Item, name);
  // The loop below subtracts the stack each round, so a MaxStack under 1 is raised to 1, or count
  // would never fall.
  const int stack = def ? std::max(def->MaxStack, 1) : 0;
  for (count = mostMadeOf(count, stack); count > 0; count -= stack)
    map->DropItem(ThingMgr::Instance->AddItemThing(0, name, map, std::min(stack, count)), key);
}

void OutspreadMgr::TakeProductFromStorage(Region* region) {
  if (!region->ProductStorage) return;
  int key = FindAddItemKey();
  // Runs over a copy, since Add2RegionStorage changes the table being emptied.
  for (auto& [item, stored] : region->ProductStorage.copy()) {
    Add2RegionStorage(region, item, -stored);
    AddItem2PlayerMap(key, item, stored);
  }
  region->changed();
  MessageMgr::Instance->RemoveMessageByOther2(MessageId::StorageFull, region->RegionName);
}

// --- Producing ---

// A product of several items comes as a mixture of them, by chance.
void OutspreadMgr::_Product(Region* region, const Str& product, int count, float scale) {
  OutspreadProductDef* def = GetProductDef(product);
  if (!def) return;
  // Influence comes before the look at storage room, so a full region still earns it. Floor takes
  // a negative yield further down: -0.5 becomes -1.
  AddInfluence(int(std::floor(def->Influence * float(count) * scale)));
  int amount = std::min(region->get_CanStorageSize(), scaled(count, scale)), left = amount;
  if (def->Products.empty() || amount <= 0) return;
  if (def->Products.Count() > 1) {
    std::vector<float> weights;
    float sum = 0;
    for (int i = 0; i < def->Products.Count(); ++i) sum += weights.emplace_back(World::RandomRange(0.01f, 1.f));
    for (int i = 0; i < def->Products.Count(); ++i) {
      // Shares are cut to whole numbers. For 7 items and weights 0.5, 0.25 and 0.5 they are 2.8,
      // 1.4 and 2.8, stored as 2, 1 and 2; the 2 still in left then go to the first item, which
      // ends with 4.
      int part = scaled(amount, weights[i] / sum);
      Add2RegionStorage(region, def->Products[i], part);
      left -= part;
    }
  }
  Add2RegionStorage(region, def->Products[0], left);
  region->changed();
}

void OutspreadMgr::Product_WithScale(Region* region, const Str& product, int count) {
  // An increase of -1 or lower stops the yield, influence included.
  if (float scale = 1 + region->IncreateScale; scale > 0) _Product(region, product, count, scale);
}

void OutspreadMgr::TraverProduct(Region* region, OutsBuildType type, int index, const Str& productType, bool advance,
                                 const ProductAction& action) {
  OutspreadRegionDef* def = region->get_def();
  if (!def) return;
  bool onPoint = type == OutsBuildType::Point && index >= 0 && index < def->Points.Count();
  if (auto point = onPoint ? GetPointDef(def->Points[index]->Point) : nullptr)
    for (auto& yield : advance ? point->GetAdvProducts(productType) : point->GetProducts(productType))
      action(region, yield->Product, yield->Count);
  // The region's own yields come on top of the point's, not instead of them.
  for (auto& yield : advance ? def->GetAdvProducts(productType) : def->GetBasicProducts(productType))
    action(region, yield->Product, yield->Count);
}

void OutspreadMgr::TraverRegionProduct(Region* region, OutsBuildType type, int index, const Str& build, int level,
                                       bool advance, const ProductAction& action) {
  OutspreadBuildDef* def = region ? GetBuildDef(build) : nullptr;
  if (Str productType = def ? def->GetProductType(level) : Str(); !productType.empty())
    TraverProduct(region, type, index, productType, advance, action);
}

void OutspreadMgr::GiveBuildProduct(Region* region, OutsBuildType type, int index, const Str& build, bool advance) {
  OutspreadBuildDef* def = GetBuildDef(build);
  if (!def || def->GetProductType(region->Level).empty()) return;
  TraverRegionProduct(region, type, index, build, region->Level, advance, [&](Region*, Str product, int count) {
    // An advance counts at scale 1; only the daily yield feels the region's increase.
    advance ? Product(region, product, count) : Product_WithScale(region, product, count);
  });
  region->warnIfFull();
}

void OutspreadMgr::RegionProductUpdate(Region* region, int day) {
  // The day mark lets one yield through, however often this is called. Skipped days aren't made
  // up: going from day 10 to 13 gives one yield.
  if (day <= region->LastAutoProductDay) return;
  region->LastAutoProductDay = day;
  region->ForeachBuild(
      [&](OutsBuildType type, int idx, Str build) { GiveBuildProduct(region, type, idx, build, false); });
}

void OutspreadMgr::GiveAdvanceProduct(Region* region) {
  if (!region) return;
  region->ForeachBuild(
      [&](OutsBuildType type, int idx, Str build) { GiveBuildProduct(region, type, idx, build, true); });
}

void OutspreadMgr::GetOutsInfo(Dict<Str, float>& products, List<Ref<PolicyCostInfo>>& costs) {
  products = Dict<Str, float>::make();
  costs = List<Ref<PolicyCostInfo>>::make();
  for (auto& entry : slData->Regions) {
    Region* region = entry.second;
    region->ForeachBuild([&](OutsBuildType type, int idx, Str build) {
      TraverRegionProduct(region, type, idx, build, region->Level, false, [&](Region*, Str product, int count) {
        // A forecast in fractions, by product and not by item, which ignores storage room.
        products[product] += (1 + region->IncreateScale) * float(count);
      });
    });
    auto policy = GetPolicyDef(region->get_Policy());
    if (!policy || !policy->CostPerDay) continue;
    auto info = make<PolicyCostInfo>();
    info->Cost = policy->CostPerDay;
    info->Scale = GetPolicyCostScale(region, policy);
    costs.Add(info);
  }
}

// Replaces a running increase and doesn't add to it. stepRegion counts the duration down and then
// clears the scale; a duration of 0 or less isn't counted down, so that scale holds until it is
// set anew.
void OutspreadMgr::SetRegionBaseProductIncrease(Region* region, float scale, float duration) {
  region->IncreateScale = scale;
  region->IncreaseDur = duration;
}

void OutspreadMgr::SetFaithNpcRegion(Npc* npc, float scale, float duration) {
  for (auto& region : worshippersOf(npc)) SetRegionBaseProductIncrease(region, scale, duration);
}

}  // namespace Tolvaran
