/*
 * Keeps running totals of what the colony holds and needs, by item name and by label, and answers
 * questions about supplies and materials from them. Stacks report their changes through AddItem
 * and ChangeItemCount, which meet in changeTotals, where both tables and the food and drug sums
 * move together; requests report through changeNeed. Every piece or need that is added has to be
 * taken off again by the same amount, or the totals drift. Several queries add what the remote
 * storage holds while it can be used. Step turns the totals into warnings, and buildings are
 * counted separately.
 */
#include "things/world_warehouse.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "defs/enums/npc_race_type.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/difficulty_mgr.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "story/messages/message_ids.h"
#include "story/progress/lesson_ids.h"
#include "things/enums/item_lable.h"
#include "things/item_defs.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/remote_storage.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

// Held is index 0 and Needed is index 1 in the number pair of each name or label.
enum { Held, Needed };  // places in the pairs of numbers

WorldWarehouse::WorldWarehouse(Tolvaran::World* world) : World(world) {}

template <class Pairs, class Key>
static int& entry(Pairs& pairs, const Key& key, int place) {
  // A key seen for the first time has no pair yet and gets {0, 0}. The result is a reference, so
  // callers change the stored number directly.
  auto& pair = pairs[key];
  if (!pair) pair = {0, 0};
  return pair[place];
}

RemoteStorage* WorldWarehouse::openStorage() const {
  Map* map = World ? World->map.get() : nullptr;
  // Null covers a missing world, map or storage as well as one that cannot be used, and callers
  // then count nothing from it.
  return map && map->SpaceRing && map->SpaceRing->get_CanUse() ? map->SpaceRing.get() : nullptr;
}

static int forbidden(const Map& map, const Str& item) {
  // The totals include pieces that lie on the ground but may not be used. With one usable stack of
  // 20 and one barred stack of 5 the result is 5. Items not yet found, or not on the ground, are
  // left out.
  int count = 0;
  for (int id : map.Things->GetNameItemList(item))
    if (auto lying = as<ItemThing>(ThingMgr::Instance->FindThingByID(id)); lying && lying->AtG && lying->BeFound)
      count += lying->get_Actable() ? 0 : lying->Count;
  return count;
}

constexpr float EatenDaily = 36;  // as people really do, summer and winter
constexpr float FullMeal = 50, Meals = 3;
// 3 * 50 / 36 is about 4.17 days. isFoodLow draws its line at the same amount, 150 nutrition per
// person.
const float WorldWarehouse::FewDays = Meals * FullMeal / EatenDaily;

float WorldWarehouse::get_CanUseFoodCount() const {
  auto storage = openStorage();
  return FoodCount + (storage ? storage->FoodCount : 0);
}
float WorldWarehouse::daysOfFood(int people) const {
  float food = get_CanUseFoodCount();
  // Names with nothing held are passed over before their definition is looked up. For the rest,
  // the nutrition of barred food is taken off again, since the food sum includes it.
  for (auto& [name, pair] : m_mapItemsAtGround)
    if (ThingDef* def = pair[Held] < 1 ? nullptr : itemDefOrNull(name); def && def->Item->Food)
      food -= float(forbidden(*World->map, name)) * def->Item->Food->Nutrition;
  // Clamped at 0 after the subtraction. With 360 nutrition left, two people have 360 / 36 / 2 = 5
  // days. The number of people must be above 0.
  return std::max(food, 0.f) / EatenDaily / float(people);
}
// Two people are short below 300 nutrition. With nobody to feed the limit is 0, so an empty larder
// is not reported. Barred food still counts here, unlike in daysOfFood.
bool WorldWarehouse::isFoodLow(int people) const { return get_CanUseFoodCount() / FullMeal < Meals * float(people); }
int WorldWarehouse::get_CanUseDrugCount() const {
  auto storage = openStorage();
  return DrugCount + (storage ? storage->DrugCount : 0);
}
float WorldWarehouse::get_CanUsePracticeFoodCount() const {
  auto storage = openStorage();
  return PracticeFoodCount + (storage ? storage->PracticeFoodCount : 0);
}

void WorldWarehouse::changed(const Str& name) {
  // Sent for changes in stock and in need by name; a need by label alone does not raise it.
  EventMgr::Instance->EventTrigger(g_emEvent::WarehouseItemChange, nullptr, {name});
}

// --- Items ---

static bool counts(ItemThing* item) { return item->TagData->GetTagLevel("_SysWater") < 1; }

void WorldWarehouse::AddItem(ItemThing* item) {
  // Takes in the whole stack without looking at BeFound or Add2Warehouse, which ChangeItemCount
  // does require. Items tagged as water are left out on both paths, so they cannot unbalance the
  // totals.
  if (counts(item)) changeTotals(item, item->Count);
}

void WorldWarehouse::ChangeItemCount(ItemThing* item, int change, bool) {
  if (counts(item) && item->BeFound && item->Add2Warehouse) changeTotals(item, change);
}

void WorldWarehouse::changeTotals(ItemThing* item, int change) {
  const Str& name = item->def->Name;
  ItemData& data = *item->def->Item;
  // Kept as a reference, so the check at the end sees the new value and can set it back.
  int& held = entry(m_mapItemsAtGround, name, Held);
  held += change;
  entry(m_mapitemLableAtGround, data.Lable, Held) += change;
  if (data.Food) {
    // change may be negative: taking away 3 pieces of nutrition 20 lowers the sum by 60.
    FoodCount += change * data.Food->Nutrition;
    PracticeFoodCount += change * data.Food->PracticeNutrition;
  }
  if (data.Lable == g_emItemLable::Drug) DrugCount += change;
  // Comes after the totals have moved, because the lessons read the new counts.
  if (World->NewBee) checkLessons(item);
  changed(name);
  // Below zero, more was taken off than had been put in; that is logged and the count for this
  // name returns to 0.
  if (held < 0) {
    KLog::Err("m_mapItemsAtGround < 0");
    held = 0;
  }
}

// What beginners are told to gather.
void WorldWarehouse::checkLessons(ItemThing* item) {
  // Reached at 50 pieces, and checked just when the changed item is itself a wood block.
  if (item->def->Item->Lable == g_emItemLable::WoodBlock && GetItemLableCount(g_emItemLable::WoodBlock) > 49)
    PlayerNews::learn(LessonId::Timber);
  // hasLearned is asked before the three counts are added up, which spares that work once the
  // lesson is known. The foods count together: 20, 20 and 10 are enough.
  if (item->def->Item->Food && !PlayerNews::hasLearned(LessonId::Provisions) &&
      GetItemCount("Item_Cake") + GetItemCount("Item_Jerky") + GetItemCount("Item_PreservedFruit") > 49)
    PlayerNews::learn(LessonId::Provisions);
}

void WorldWarehouse::AddItemNeed(int count, const Str& name, g_emItemLable lable) { changeNeed(count, name, lable); }
void WorldWarehouse::RemoveItemNeed(int count, const Str& name, g_emItemLable lable) {
  changeNeed(-count, name, lable);
}

void WorldWarehouse::changeNeed(int count, const Str& name, g_emItemLable lable) {
  // A name takes precedence and the label is then ignored; with neither, nothing happens. A need
  // can create the entry for an item that was never held, which is why several loops below test
  // Held first.
  if (!name.empty()) {
    entry(m_mapItemsAtGround, name, Needed) += count;
    changed(name);
  } else if (lable != g_emItemLable::None) {
    entry(m_mapitemLableAtGround, lable, Needed) += count;
  }
}

int WorldWarehouse::GetItemCount(const Str& name) const {
  auto pair = m_mapItemsAtGround.get(name);
  auto storage = openStorage();
  // An unknown name counts as 0. Barred pieces are included; usable takes them off.
  return (pair ? pair[Held] : 0) + (storage ? storage->GetItemCount(name) : 0);
}

int WorldWarehouse::GetItemCount(ThingDef* def) const { return def ? GetItemCount(def->Name) : 0; }

int WorldWarehouse::usable(const Str& item) const { return GetItemCount(item) - forbidden(*World->map, item); }

int WorldWarehouse::unclaimed(const Str& item) const {
  const auto pair = GetItemData(item);
  // Can be negative: 12 held, 2 of them barred and 15 needed gives -5.
  return usable(item) - (pair ? pair[Needed] : 0);
}

int WorldWarehouse::GetItemLableCount(g_emItemLable lable) const {
  auto pair = m_mapitemLableAtGround.get(lable);
  auto storage = openStorage();
  return (pair ? pair[Held] : 0) + (storage ? storage->GetLabelCount(lable) : 0);
}

// --- What could serve as material ---

List<Ref<WorldWarehouse::LableCountData>> WorldWarehouse::GetLableCount(const List<g_emItemLable>& lables,
                                                                        int count) const {
  // Made up front, so that no match gives an empty list and not a null one.
  auto all = List<Ref<LableCountData>>::make();
  for (auto& [name, pair] : m_mapItemsAtGround) {
    ThingDef* def = pair[Held] < 1 ? nullptr : itemDefOrNull(name);
    if (!def || !lables.Contains(def->Item->Lable)) continue;
    auto data = make<LableCountData>();
    data->name = name;
    data->count = pair[Held];
    // The pieces needed depend on the definition, so the same count can give a different need for
    // each item.
    data->need = piecesOf(def, count);
    all.Add(data);
  }
  return all;
}

bool WorldWarehouse::CheckLableCount(const List<g_emItemLable>& lables, int count) const {
  auto all = GetLableCount(lables, count);
  // One item has to cover the amount alone. If 10 are needed of either, 6 of one and 5 of another
  // do not pass; an empty list does not pass either.
  return std::any_of(all.begin(), all.end(), [](auto& data) { return data->count >= data->need; });
}

List<Ref<ThingDef>> WorldWarehouse::FindItemDefByLables(const List<g_emItemLable>& lables, bool one,
                                                        const List<Str>& restricts) const {
  List<Ref<ThingDef>> found;
  for (auto& [name, pair] : m_mapItemsAtGround) {
    ThingDef* def = pair[Held] < 1 ? nullptr : itemDefOrNull(name);
    // A null restricts lets every name through; otherwise it lists the names allowed.
    if (!def || !lables.Contains(def->Item->Lable) || (restricts && !restricts.Contains(name))) continue;
    found.Add(def);
    if (one) return found;
  }
  // Reached with one set just when the ground had no match. Definitions already found on the
  // ground are not listed twice.
  if (auto storage = openStorage())
    for (auto& def : storage->FindItemDefByLables(lables, one, restricts))
      if (!found.Contains(def)) found.Add(def);
  return found;
}

List<Ref<ThingDef>> WorldWarehouse::FindMadeItemDefByThingDef(ThingDef* def, bool one) const {
  // Despite the name, the result is the materials at hand from which def could be made. An item's
  // own BeMade is used first, then that of a building.
  ThingBeMadeData* made = def->Item ? def->Item->BeMade.get() : def->Building ? def->Building->BeMade.get() : nullptr;
  if (!made || made->StuffCategories.empty()) return List<Ref<ThingDef>>::make();
  // The filter by name applies to buildings; an item passes a null list, which means no limit.
  return FindItemDefByLables(made->lables(), one, def->Building ? made->StuffFilter : List<Str>());
}

static bool matches(ThingDef* def, ItemCostData* cost) {
  // An empty name in the cost accepts any item.
  if (!cost->name.empty() && cost->name != def->Name) return false;
  if (def->Tags.empty()) return cost->tag.empty();
  // One fitting tag is enough, and both level bounds are included: 2 to 4 accepts 2, 3 and 4. A
  // definition's tag with an empty name fits whatever is asked.
  return std::any_of(def->Tags.begin(), def->Tags.end(), [cost](auto& tag) {
    return tag->Name.empty() ||
           (tag->Name == cost->tag && cost->minlevel <= tag->Level && tag->Level <= cost->maxlevel);
  });
}

List<Ref<ThingDef>> WorldWarehouse::FindItemDefByNameTag(const List<Ref<ItemCostData>>& costs) const {
  List<Ref<ThingDef>> found;
  for (auto& [name, pair] : m_mapItemsAtGround) {
    // Held is not tested, so a name that is merely needed, or has run down to 0, can match too.
    ThingDef* def = itemDefOrNull(name);
    if (def && std::any_of(costs.begin(), costs.end(), [def](auto& cost) { return matches(def, cost); }))
      found.Add(def);
  }
  return found;
}

// --- Buildings ---

void WorldWarehouse::AddNewBuilding(ThingDef* def) {
  // Must be read before the increment, which creates the key. RemoveBuilding lowers the count but
  // keeps the key, so a kind that was pulled down and built again is not a first one.
  bool first = !m_mapExsitBuilding.ContainsKey(def->Name);
  ++m_mapExsitBuilding[def->Name];
  for (auto& tag : def->Tags) ++m_mapExsitBuildingTag[tag->Name];
  // Three buildings of a new kind bring 10 + 1 + 1 = 12.
  SchoolMgr::Instance->AddUnLockScore(first ? 10 : 1);
  DifficultyMgr::Instance->AddBuild(def->Name);
}

void WorldWarehouse::RemoveBuilding(ThingDef* def) {
  int* count = m_mapExsitBuilding.find(def->Name);
  // An unknown kind, or one already at 0, is ignored together with its tags, so the count does not
  // go below 0.
  if (!count || *count < 1) return;
  --*count;
  for (auto& tag : def->Tags)
    if (int* tagged = m_mapExsitBuildingTag.find(tag->Name)) --*tagged;
}

// --- Warnings and listings ---

void WorldWarehouse::Step(float dt) {
  updatedt += dt;
  // Time keeps adding up during a fight, so the first step afterwards checks at once if 5 have
  // passed.
  if (updatedt < 5 || World->GameMode == g_emGameMode::Fight) return;
  updatedt = 0;
  int people = World->map->Things->GetPlayerActiveNpcs(g_emNpcRaceType::Wisdom).Count();
  warn(isFoodLow(people), MessageId::FoodLow, "23");
  warn(get_CanUseDrugCount() < 10, MessageId::MedicineLow, "24");
}

void WorldWarehouse::warn(bool low, int message, const char* help) {
  // Recovery ends the message. While the shortage lasts, message and help are sent again at every
  // check.
  if (!low) return PlayerNews::endMessage(message);
  PlayerNews::message(message);
  Stage::Get().ShowMiniHelp(help);
}

static Str nameOf(const Str& item) {
  ThingDef* def = itemDefOrNull(item);
  // A key with no definition is shown as it stands, so the listings still name it.
  return def ? def->get_ThingName() : item;
}

Str WorldWarehouse::GetGroundDEBUG() {
  std::string text;
  auto line = [&](const Str& name, const List<int>& pair) {
    text += formatText(TFMgr::Get("{0}:{1} 需求:{2}\n"), name, pair[Held], pair[Needed]);
  };
  for (auto& [name, pair] : m_mapItemsAtGround) line(nameOf(name), pair);
  text += "\nlable:";
  for (auto& [lable, pair] : m_mapitemLableAtGround) line(GameDefine::GetItemLalbeName(lable), pair);
  return text;
}

Str WorldWarehouse::GetTempList() {
  std::string text;
  for (auto& [name, pair] : m_mapItemsAtGround) {
    // Entries are not erased when they reach zero, so they are skipped here; GetGroundDEBUG shows
    // them.
    if (pair[Held] == 0 && pair[Needed] == 0) continue;
    Str need = pair[Needed] < 1 ? Str("") : Str(formatText("(-{0})", pair[Needed]));
    // The figure is the whole need, not the shortfall: 3 held and 5 needed shows 3 followed by
    // (-5) in red.
    if (pair[Held] < pair[Needed]) need = "[color=#FF0000]" + need + "[/color]";
    text += formatText("{0}: {1}{2}\n", nameOf(name), pair[Held], need);
  }
  text += TFMgr::Get("\n分类需求:").sv();
  for (auto& [lable, pair] : m_mapitemLableAtGround)
    if (pair[Needed] >= 1) text += formatText("{0}\n", GameDefine::GetItemLalbeName(lable));
  return text;
}

}  // namespace Tolvaran

#include "things/world_warehouse.inc"
