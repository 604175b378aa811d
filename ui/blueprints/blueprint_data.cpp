/*
 * Answers what a blueprint needs, whether the game knows and can build its parts, and whether it
 * may be shared. Each part turns its names into definitions by building, material and item, which
 * give null for what can't be found; the texts and checks are built on these. Results aren't kept
 * but worked out anew from the parts, so they follow the present stock and what is unlocked.
 */
#include "ui/blueprints/blueprint_data.h"

#include <unordered_set>

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "defs/building_data.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/making_data.h"
#include "defs/thing_aspects.h"
#include "defs/thing_def.h"
#include "game/enums/game_mode.h"
#include "game/game_main.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "things/has_tag.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/panels/texts.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

using Counts = std::vector<std::pair<ThingDef*, int>>;

// A blueprint may well come from a game with other mods: what is missing is no error for the log.
ThingDef* defOrLost(g_emThingType type, const Str& name, bool orLost) {
  auto& things = *ThingMgr::Instance;
  // The map is asked first, and a name it lacks goes on to GetDef as an empty one. GetDef thus
  // isn't asked for a name that the game doesn't know.
  bool known = !name.empty() && things.s_mapThingDefs.get(int(type)).ContainsKey(name);
  return things.GetDef(type, known ? name : Str(), orLost);
}
ThingDef* buildingNamed(const Str& name, bool orLost = false) {
  return defOrLost(g_emThingType::Building, name, orLost);
}
ThingDef* itemNamed(const Str& name, bool orLost = false) {
  // No name means that no item was wanted, so this is null even with orLost.
  return name.empty() ? nullptr : defOrLost(g_emThingType::Item, name, orLost);
}

// Keeps one entry for each item, in the order of first appearance, so the text follows the
// blueprint. After 2 of A and 1 of B, adding 3 of A gives 5 of A and 1 of B.
void add(Counts& counts, ThingDef* item, int count) {
  auto found = std::ranges::find(counts, item, &Counts::value_type::first);
  if (found == counts.end())
    counts.emplace_back(item, count);
  else
    found->second += count;
}

Str stockOf(ThingDef* item, int need) {
  // With 3 in stock and 5 needed, the 3 is shown in red; with none in stock a text takes the
  // number's place. Enough stock is shown plainly.
  int have = World::Instance->Warehouse->GetItemCount(item->Name);
  if (have >= need) return formatText("({0})", have);
  return formatText("<font color=#FF0000>({0})</font>", have ? Str(std::to_string(have)) : TFMgr::Get("无库存"));
}

// The first entry with this name in the build menu decides, and a building that the menu doesn't
// list counts as locked. Callers must therefore pass menuName() and not the plain name.
bool isLocked(const Str& name) {
  for (auto& [type, entries] : UILogicMgr::Instance->MainMenuListDatas.get("Builds"))
    for (auto& entry : entries) {
      if (entry->get_ObjName() != name) continue;
      // QuickBuild opens what the menu lists, but not what is missing there.
      if (GameMain::Instance->QuickBuild) return false;
      // Being known isn't enough: the menu entry must also be unlocked and fit the game mode.
      bool known =
          buildingNamed(name, true)->Building->AutoUnLock > 0 || SchoolMgr::Instance->IsBuildingInUnLockList(name);
      return !known || !Wnd_GameMain::Unlocked(entry) ||
             !Wnd_GameMain::FitsGame(entry, World::Instance->GameMode == g_emGameMode::Build);
    }
  return true;
}

}  // namespace

Str BlueprintBuildData::menuName() const {
  constexpr std::pair<const char*, const char*> Forms[] = {
      {"Building_Tower1", "Building_Tower2"},   {"Building_ShiBei1", "Building_ShiBei"},
      {"Building_Gu1", "Building_Gu"},          {"Lantern2", "Lantern1"},
      {"Building_PenZai3", "Building_PenZai2"}, {"Building_Zhong1", "Building_Zhong"}};
  // Lantern2 becomes Lantern1, for example; a name that isn't in the left column comes back
  // unchanged.
  for (auto [form, listed] : Forms)
    if (name == form) return listed;
  return name;
}

ThingDef* BlueprintBuildData::building() const {
  return buildingNamed(GameWatch::Instance()->WG_P ? name : menuName());
}

// A stranger's blueprint may name anything, even the player's only treasure. What the building can't be made of gives
// way to its usual material.
ThingDef* BlueprintBuildData::material() const {
  ThingDef *def = building(), *named = itemNamed(stuffname);
  ThingBeMadeData* made = def ? def->Building->BeMade.get() : nullptr;
  if (!made || stuffname.empty()) return nullptr;
  // Without a filter the item's label alone decides; with one, the item must pass both.
  const bool isFiltered = made->StuffFilter && !made->StuffFilter.Contains(stuffname);
  if (named && !isFiltered && made->lables().Contains(named->Item->Lable)) return named;
  // Also reached when the game doesn't know the named item, so the result can differ from
  // stuffname. The first usual stuff is taken, and null if there is none.
  const auto usual = ThingMgr::Instance->GetBuildingAllStuff(def->Name);
  return usual.empty() ? nullptr : usual[0].get();
}

// Elsewhere nobody would see it, and it might go with the building.
ThingDef* BlueprintBuildData::item() const {
  ThingDef* def = building();
  return def && hasTag(*def, "ItemShelf") ? itemNamed(itemdefname) : nullptr;
}

// --- Texts ---

Str BlueprintData::get_GetDisplayname() const {
  return FromSettings || displayname.empty() ? displayname : GameUlt::GetNewWord(displayname);
}

Str BlueprintData::GetTexPath(bool needfilehead) const {
  return (needfilehead ? "file://" : "") + GFileUtil::Join(filepath.sv(), std::to_string(id) + ".png");
}

// What `stock` says of an item stands behind its count.
static Str listNeeds(const BlueprintData& blueprint, const Str& separator, const Str& format, bool skipmoditem,
                     const std::function<Str(ThingDef*, int)>& stock) {
  // Kept apart because the same item can be building stuff in one part and lie on a shelf in
  // another.
  Counts materials, placed;
  for (auto& part : blueprint.blueprintBuildDatas) {
    auto def = part->building();
    if (!def && !skipmoditem) def = buildingNamed(part->name, true);
    if (!def) continue;
    if (auto stuff = part->material()) {
      // BeMade needs no check here: material() gives null for a building without it. It also gives
      // null for an unknown building, so such a part adds no stuff.
      int plain = def->Building->BeMade->get_RealCostStuffCount();
      // The stuff can change how many are needed; one without such data costs the plain count.
      auto use = materialOf(stuff);
      add(materials, stuff, use ? use->GetCostCount(plain) : plain);
    }
    auto item = hasTag(*def, "ItemShelf") ? itemNamed(part->itemdefname, !skipmoditem) : nullptr;
    if (item) add(placed, item, 1);
  }
  Str text = "";
  auto write = [&](const Str& heading, const Counts& counts) {
    for (auto& [item, count] : counts) {
      // Each item is in the list once, so this holds for the first entry only. An empty list
      // writes no heading either.
      text += item == counts[0].first ? heading : separator;
      text += TFMgr::Get("{2}{0}x{1}", {item->get_ThingName(), count, format});
      if (stock) text += stock(item, count);
    }
  };
  write(TFMgr::Get("建造材料：\n"), materials);
  write(TFMgr::Get("\n放置物品：\n"), placed);
  return text;
}

Str BlueprintData::GetNeed(Out<bool> hadneed, const Str& separator, const Str& format, bool shownowstuffcount,
                           bool skipmoditem) const {
  hadneed = true;
  return listNeeds(*this, separator, format, skipmoditem, shownowstuffcount ? stockOf : nullptr);
}

Str BlueprintData::needs(const Str& separator, bool withStock) const {
  bool any = false;
  return GetNeed(any, separator, "", withStock, true);
}

Str BlueprintData::needsAndWhatIsFree() const {
  return listNeeds(*this, "\n", "", true,
                   [](ThingDef* item, int need) { return stockOf(item, need) + stillFreeText(item->Name, need); });
}

Str BlueprintData::GetDes(Out<bool> hadneed, bool shownowstuffcount) const {
  hadneed = true;
  return description(shownowstuffcount);
}

Str BlueprintData::description(bool withStock) const {
  Str text = needs("\n", withStock);
  // The blank line only stands between the two texts; without needs the text begins with the
  // heading of the description.
  if (!text.empty()) text += "\n\n";
  return GameUlt::GetNewWord(text + TFMgr::Get("蓝图说明：\n") + des, !FromSettings);
}

Str BlueprintData::lossWarning() const {
  return isWhole() ? Str("") : TFMgr::Get("<font color=#FF0000>蓝图中存在失落之物！\n</font>");
}

// --- What can be built ---

bool BlueprintData::CheckBuildOrItem(Out<PackThings> dlcthings) const {
  // Gathers the pack things among buildings and items, grouped by their DLC number. The result
  // doesn't depend on them: it only says whether the blueprint is whole.
  PackThings found;
  for (auto& part : blueprintBuildDatas)
    for (auto& name : {part->name, part->itemdefname})
      if (auto thing = name.empty() ? nullptr : ThingMgr::Instance->GetDLCThing(name)) found[thing->DLC].Add(thing);
  dlcthings = found;
  return isWhole();
}

// An item must be known even if its building is no shelf. The stuff isn't checked, because
// material() can replace it.
bool BlueprintData::isWhole() const {
  for (auto& part : blueprintBuildDatas)
    if (!part->building() || (!part->itemdefname.empty() && !itemNamed(part->itemdefname))) return false;
  return true;
}

// The first part of each name
static std::vector<BlueprintBuildData*> kindsIn(const BlueprintData& blueprint) {
  // Saves asking the same question for every one of many equal walls. The set only views the names
  // and the result points to the blueprint's own parts, so the blueprint must stay unchanged while
  // these are in use.
  std::vector<BlueprintBuildData*> kinds;
  std::unordered_set<std::string_view> names;
  for (auto& part : blueprint.blueprintBuildDatas)
    if (names.insert(part->name.sv()).second) kinds.push_back(part);
  return kinds;
}

List<Str> BlueprintData::CheckBuildUnLockOnlyName() const {
  List<Str> locked;
  // The menu is asked by its own name but the part's name is reported: Lantern2 is looked up as
  // Lantern1 and listed as Lantern2.
  for (auto part : kindsIn(*this))
    if (part->building() && isLocked(part->menuName())) locked.Add(part->name);
  return locked;
}

List<Ref<ThingDef>> BlueprintData::CheckBuildUnLock() const {
  List<Ref<ThingDef>> locked;
  // Different names can lead to the same building, such as Building_Gu1 and Building_Gu, so the
  // list is still checked for duplicates.
  for (auto part : kindsIn(*this))
    if (auto def = part->building(); def && !locked.Contains(def) && isLocked(part->menuName())) locked.Add(def);
  return locked;
}

List<Ref<ThingDef>> BlueprintData::GetAllBuilds() const {
  // Made at once, so that the caller gets an empty list and not null when nothing is found.
  auto all = List<Ref<ThingDef>>::make();
  for (auto part : kindsIn(*this))
    if (auto def = part->building(); def && !all.Contains(def)) all.Add(def);
  return all;
}

// --- Sharing ---

bool BlueprintData::CheckBlueSize() const {
  constexpr int Widest = 20;
  // From 5 to 25 is a difference of 20 and passes; from 5 to 26 doesn't.
  return maxx - minx <= Widest && maxy - miny <= Widest;
}

bool BlueprintData::CheckMod() const {
  for (auto& part : blueprintBuildDatas)
    if (!part->m_sMod.empty()) return true;
  return false;
}

Ref<BlueprintData> BlueprintData::Copy() const {
  // FromSettings isn't taken over, so the copy's texts are treated as a player's own.
  auto copy = make<BlueprintData>();
  copy->id = id;
  copy->displayname = get_GetDisplayname();
  copy->minx = minx, copy->miny = miny, copy->maxx = maxx, copy->maxy = maxy;
  copy->blueprintBuildDatas = blueprintBuildDatas.copy();
  copy->des = des;
  copy->creat = creat;
  copy->sort = sort;
  copy->mod = mod;
  copy->filepath = filepath;
  return copy;
}

}  // namespace Tolvaran

#include "ui/blueprints/blueprint_data.inc"
