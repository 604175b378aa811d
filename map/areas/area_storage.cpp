/*
 * Decides which items a storage takes and which of its cells are free. UpdateStorageCharValue
 * turns the filter fields into accepted_, and CheckItemValid tests an item's packed number against
 * that, while CheckItemVaild reads the fields and the item directly. After a change to a filter
 * field UpdateStorageCharValue has to run, or the numbers are still judged by the old filter.
 * CleanExcludeItems orders away what the filter refuses.
 */
#include "map/areas/area_storage.h"

#include "assets/tf_mgr.h"
#include "defs/area_type_def.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "map/areas/area_mgr.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "things/buildings/building_thing.h"
#include "things/enums/item_lable.h"
#include "things/item_thing.h"
#include "things/space_thing.h"
#include "work/orders/base_commands.h"
#include "work/orders/command.h"
#include "work/orders/give.h"

namespace Tolvaran {

// Higher rates are packed as this one, and as upper bound of the filter it means no limit.
constexpr int MostRate = 12;

int AreaStorage::GetQidx(float q) {
  // Tested first, since -1 would otherwise fall below 0.3 and count as index 1. The bounds belong
  // to the upper class: 0.3 gives 2.
  if (q == -1) return 0;  // has no quality
  return q < 0.3f ? 1 : q < 0.6f ? 2 : q < 0.9f ? 3 : 4;
}

int AreaStorage::GetCharValue(bool bigfish, int qidx, bool fsitem, int ek, int label, int rate) {
  // Each part has its own range: rate below 32, label below 128, element and quality below 8. Rate
  // 5, label 2, element 3, an fsitem of quality 2 and no big fish make 5 + 64 + 12288 + 32768 +
  // 131072 = 176197.
  return rate + label * 32 + ek * 4096 + fsitem * 0x8000 + qidx * 0x10000 + bigfish * 0x80000;
}

int AreaStorage::GetItemStorageCharValue(ItemThing* item) {
  // CheckItemValid refuses each negative number, so no item is accepted nowhere.
  if (!item) return -1;
  return GetCharValue(item->FishScale >= GameDefine::BigFishScale, GetQidx(item->GetQuality()), item->FSItemState > 0,
                      int(item->get_ElementKind()), int(item->def->Item->Lable), std::min(item->get_Rate(), MostRate));
}

void AreaStorage::UpdateStorageCharValue() {
  // A lower bound of -1 is allowed so that rate 0 can pass, as the bound itself is excluded.
  const auto rate = [](float v) { return int(std::nearbyint(std::clamp(v, -1.f, float(MostRate)))); };
  const auto take = [](auto& taken, const List<bool>& included) {
    // Stops at the shorter of the two, so a long list can't write beyond the bits, and what a
    // short one lacks stays refused.
    for (int i = 0; i < std::min(included.Count(), int(taken.size())); ++i) taken[i] = included[i];
  };
  accepted_ = {.aboveRate = rate(IncludeItemRate.x),
               .mostRate = rate(IncludeItemRate.y),
               .fsItem = onlyFSItem,
               .bigFish = onlyBigFish};
  constexpr int Labels = 37;
  for (int i = 0; i < Labels; ++i) accepted_.labels[i] = !ExcludeItemLable.Contains(i);
  accepted_.labels[int(g_emItemLable::Other)] = !ExcludeItemLable.Contains(int(g_emItemLable::Other));
  take(accepted_.elements, IncludeElement);
  take(accepted_.qualities, IncludeItemQ);
  // Answers kept from the old filter must not outlive it.
  AreaMgr::ClearStorageItemCharCache();
}

// The number is taken apart as GetCharValue has put it together.
bool AreaStorage::CheckItemValid(int key) const {
  // For 176197 the element is 176197 / 4096 = 43, and 43 % 8 = 3.
  const auto part = [key](int unit, int count) { return key / unit % count; };
  const int rate = part(1, 32);
  return key >= 0 && rate > accepted_.aboveRate && rate <= accepted_.mostRate && accepted_.labels[part(32, 128)] &&
         accepted_.elements[part(4096, 8)] && part(0x8000, 2) == accepted_.fsItem &&
         accepted_.qualities[part(0x10000, 8)] && key / 0x80000 == accepted_.bigFish;
}

bool AreaStorage::CheckItemVaild(ItemThing* item) const {
  if (!item || ExcludeItemLable.Contains(int(item->def->Item->Lable))) return false;
  auto element = item->get_ElementKind();
  // Chaos passes this check whatever the list says and is not used as an index into it.
  if (element != g_emElementKind::Chaos && !IncludeElement[int(element)]) return false;
  int rate = item->get_Rate();
  // With bounds 0 and 12 rate 0 is refused, while 1 and 15 pass; with an upper bound of 8, 9 is
  // refused.
  if (IncludeItemRate.x >= rate || (rate > IncludeItemRate.y && IncludeItemRate.y < MostRate)) return false;
  if ((onlyFSItem && item->FSItemState < 1) || (onlyBigFish && item->FishScale < GameDefine::BigFishScale))
    return false;
  return IncludeItemQ[GetQidx(item->GetQuality())];
}

void AreaStorage::CleanExcludeItems(bool all) {
  for (auto& slot : m_lisSpace) {
    Thing* held = slot->get_CurThing();
    if (!held || !held->IsValid || (!all && CheckItemVaild(as<ItemThing>(held)))) continue;
    if (Command* carry = giveOnce<CommandCarry>(held)) carry->ClearCreateTime();
  }
}

void AreaStorage::OnInit(AreaTypeDef*) {
  nameIt(TFMgr::Get("仓库"));
  HasHUD = true;
  // A loaded storage keeps its saved filter; OnAfterLoad prepares accepted_ for it.
  if (isLoading()) return;
  ExcludeItemLable.Add(int(g_emItemLable::Garbage));
  Priority = 1;
  UpdateStorageCharValue();
}

void AreaStorage::OnAfterLoad() {
  for (int key : m_lisGrids) {
    OnAddGird(key);
    // Buildings that already stand on a cell block it, as OnBuildingEnter does for new ones.
    if (get_map()->Things->GetThingAtGrid(key, g_emThingType::Building)) _RemoveFromFree(slotAt(key));
  }
  if (ExcludeItemLables) {
    ExcludeItemLable = Set<int>::make();
    for (int label : ExcludeItemLables) ExcludeItemLable.Add(label);
    // Emptied once taken over, so the old list can't replace the set again after the next save.
    ExcludeItemLables = nullptr;
  }
  if (!IncludeItemQ) IncludeItemQ = {true, true, true, true, true};
  if (!IncludeElement) IncludeElement = {true, true, true, true, true, true, true};
  float version = GameWatch::Instance()->LoadVersion;
  if (version > 0 && version < 1.17f) {  // these came later
    ExcludeItemLable.Add(int(g_emItemLable::Cape));
    ExcludeItemLable.Add(int(g_emItemLable::Horse));
  }
  // Comes last: accepted_ is not saved and must follow the fields as corrected above.
  UpdateStorageCharValue();
}

void AreaStorage::OnAddGird(int key) { get_map()->AddLifeArea(key); }

void AreaStorage::OnRemoveGird(int key) {
  get_map()->RemoveLifeArea(key);
  SpaceThing* slot = slotAt(key);
  Thing* held = slot ? slot->get_CurThing() : nullptr;
  if (!held || !held->IsValid) return;
  giveOnce<CommandCarry>(held);
  // The slot goes with its cell, so the thing is detached from it as well as ordered away.
  held->set_SpaceThing(nullptr);
}

// No place is offered on which somebody builds.
void AreaStorage::SpaceFree(SpaceThing* slot) {
  if (!get_map()->Things->GetThingAtGrid(slot->Key, g_emThingType::Building)) AreaBase::SpaceFree(slot);
}

void AreaStorage::OnBuildingEnter(int key, BuildingThing*) { _RemoveFromFree(slotAt(key)); }
void AreaStorage::OnBuildingLeave(int key, BuildingThing*) { _AddToFree(slotAt(key)); }

}  // namespace Tolvaran

#include "map/areas/area_storage.inc"
