/*
 * Fills the counters and the tree of goods from the warehouse. OnShow() sets icons and tips once
 * and leaves the numbers to UpdateData(), which sorts the known kinds into groups and adds a node
 * for each group that has any, followed by its kinds if the group is in unfolded_. A click on a
 * group changes that set and runs UpdateData() again, so the set carries the folding from one
 * filling to the next. A click on a kind steps through its pieces on the ground by way of
 * showNextItem(). shortages() needs no panel and compares stock with demand by itself.
 */
#include "ui/windows/hud/panel_res_tree.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "online/comments/comment_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_defs.h"
#include "things/item_thing.h"
#include "things/remote_storage.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "ui/bindings/UI_CTResTreeNode.h"
#include "ui/bindings/UI_Panel_ThingInfo.h"
#include "ui/bindings/UI_panel_Res.h"
#include "ui/framework/misc.h"
#include "ui/framework/tree_view_res.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/panels/texts.h"
#include "view/map/map_camera.h"
#include "world/outer/outspread_mgr.h"

namespace Tolvaran {

namespace {

using Label = g_emItemLable;

struct Group {
  const char *name, *icon;
  std::vector<Label> labels;
};
// Must stay the index of the food entry in Groups: showGroup() tells by it which node gets the
// days of supply.
constexpr int FoodGroup = 0;
// The position in this table is the group's identity: it is what unfolded_ holds, and plus one it
// names the node.
const Group Groups[] = {
    {"食物", "object_food001", {Label::Food, Label::Ingredient, Label::Meat}},
    {"药物", "object_herbal", {Label::Drug}},
    {"木头", "object_wood", {Label::Wood, Label::WoodBlock, Label::BambooBlock}},
    {"石头", "object_stone", {Label::Rock, Label::RockBlock}},
    {"金属", "object_ironingot", {Label::Metal, Label::MetalBlock}},
    {"皮毛布料", "object_ApieceOfFur", {Label::PlantProduct, Label::Leather, Label::Cloth}},
    {"修行相关",
     "object_fuzhou03b",
     {Label::LingStone, Label::SpellPaper, Label::Spell, Label::Dan, Label::SoulCrystal}},
};

// The kinds of items that have been in store or asked for, by their groups.
auto kindsInStock() {
  std::array<std::vector<ThingDef*>, std::size(Groups)> kinds;
  auto add = [&](const Str& name) {
    auto def = name == "Item_Water" ? nullptr : itemDefOrNull(name);
    // A name without a definition, and water, give null and skip the loop. The second count keeps
    // a kind from being listed twice when both the warehouse and the space ring name it.
    for (size_t i = 0; def && i < kinds.size(); ++i)
      if (std::ranges::count(Groups[i].labels, def->Item->Lable) && !std::ranges::count(kinds[i], def))
        kinds[i].push_back(def);
  };
  for (auto& [name, counts] : World::Instance->Warehouse->m_mapItemsAtGround) add(name);
  if (currentMap()->IsSpaceRingOpen())
    currentMap()->SpaceRing->ForeachItemInStorage([&](const Str& name, int) { add(name); });
  return kinds;
}

// Where the player can be shown an item: on the ground, or with one of the sect.
Thing* placeOf(ItemThing* item) {
  // An ID of 0 or below means that nobody carries the item, so it has to lie on the ground itself.
  // Otherwise its holder stands for it, if he can be shown. Null means that there is nothing to
  // select, and showNextItem() passes such an item over.
  if (item->InWhoseBag <= 0) return item->AtG ? item : nullptr;
  Thing* holder = ThingMgr::Instance->FindThingByID(item->InWhoseBag);
  bool reachable = holder && holder->IsValid && holder->AtG && holder->get_IsPlayerThing() && !holder->get_IsHide();
  return reachable ? holder : nullptr;
}

}  // namespace

Panel_ResTree::Panel_ResTree(UI::InGame::UI_WindowGameMain* screen) : screen_(screen) {}

Str Panel_ResTree::iconOf(ThingDef* item) { return formatText("thing://{0},{1},", int(item->Type), item->Name); }

std::vector<Panel_ResTree::Shortage> Panel_ResTree::shortages() {
  std::vector<Shortage> found;
  auto& warehouse = *World::Instance->Warehouse;
  for (auto& [name, counts] : warehouse.m_mapItemsAtGround) {
    // The stock is asked for only if something is needed. Without a need both numbers are 0, the
    // next line finds no shortage and the entry is dropped. With 3 in stock and 5 needed, {def, 3,
    // 5} is added.
    int need = counts[1], have = need > 0 ? warehouse.GetItemCount(name) : 0;
    auto def = have < need ? ThingMgr::Instance->GetDef(g_emThingType::Item, name) : nullptr;
    if (def && def->Item->IsWater <= 0) found.push_back({def, have, need});
  }
  return found;
}

void Panel_ResTree::OnShow(const List<Value>& objs) {
  Panel_Base::OnShow(objs);
  auto tell = [](Element* counter, const char* topic, const Str& tip) {
    addCommentInlet(counter, CommentMgr::GetCommentData({topic}));
    counter->set_tooltip(tip + UpdateCommentTips(counter, tip));
  };
  tell(screen_->spiritStones(), CommentMainUITypes::LingShi,
       TFMgr::Get("货币\n灵石是各大门派和行商之间流通的唯一货币。"));
  tell(screen_->influence(), CommentMainUITypes::Influence,
       TFMgr::Get("影响值") + "\n" + GameDefine::GetInfluenceDes());
  screen_->spiritStones()->set_icon(iconOf(itemDef(SpiritStone)));
  screen_->influence()->set_icon(GameDefine::GetInfluenceIcon());
  UpdateData();
}

void Panel_ResTree::UpdateData() {
  auto& warehouse = *World::Instance->Warehouse;
  screen_->spiritStones()->set_text(formatText("{0}", warehouse.GetItemCount(SpiritStone)));
  screen_->influence()->set_text(formatText("{0}", OutspreadMgr::Instance->get_Influence()));

  auto kinds = kindsInStock();
  TreeViewRes tree(*screen_->m_resfull->tree());
  for (int group = 0; group < int(kinds.size()); ++group) {
    if (kinds[group].empty()) continue;
    int count = 0;
    std::vector<std::pair<int, ThingDef*>> stocks;
    // Kinds that have run out are left out of the sum and the tooltip, but still get their own
    // line below when the group is unfolded.
    for (ThingDef* def : kinds[group])
      if (int have = warehouse.GetItemCount(def->Name); have > 0) {
        count += have;
        stocks.push_back({have, def});
      }
    // What makes up most of the sum is told first.
    std::ranges::stable_sort(stocks, std::greater(), [](auto& stock) { return stock.first; });
    std::vector<std::string> parts;
    for (auto [have, def] : stocks) parts.push_back(formatText("{0} {1}", def->get_ThingName(), have));
    showGroup(group, count, joinText(" · ", parts), tree);
    if (unfolded_.contains(group))
      for (ThingDef* def : kinds[group]) showItem(def, tree);
  }
}

void Panel_ResTree::fitScreen() {
  constexpr float Highest = 440, AboveButtons = 300;
  auto& tree = *screen_->m_resfull->tree();
  // The limit is lower while the info on a selected thing is open. Content 350 high gets 300 then,
  // and its full 350 otherwise.
  float room = screen_->m_thinginfo->get_visible() ? AboveButtons : Highest;
  tree.set_height(std::min(tree.get_scrollPane()->get_contentHeight(), room));
}

void Panel_ResTree::showGroup(int group, int count, const Str& parts, TreeViewRes& tree) {
  auto& cell = tree.addNode(1);
  cell.set_name(formatText("{0}", group + 1));
  cell.set_icon(Str("res/Sprs/object/") + Groups[group].icon);
  cell.set_title(formatText("{0}", count));
  cell.set_tooltip(TFMgr::Get(Groups[group].name) + "\n" + parts + "\n" + TFMgr::Get("还没人认领的不算在内。"));
  const int people = currentMap()->Things->GetPlayerActiveNpcs().Count();
  cell.m_days->set_visible(group == FoodGroup && people > 0);
  if (cell.m_days->get_visible()) {
    auto& stores = *World::Instance->Warehouse;
    const float days = stores.daysOfFood(people);
    // The text cuts the fraction off, the colour below is chosen by the exact number: 2.9 days
    // read as 2.
    cell.m_days->set_text(tr("够{0}天", int(days)));
    cell.m_days->set_color(days < stores.FewDays ? Color32(240, 138, 112) : Color32(207, 195, 166));
    cell.m_days->set_tooltip(
        tr("存粮够{0}人吃{1}天，照平日的饭量，往后的收成不算在内。算的是多顶饱，不是件数", people, int(days)));
  }
  cell.onClick().set([this, group] {
    // erase() returns 0 if the group was folded, and only then is it inserted, so each click turns
    // the state round.
    if (unfolded_.erase(group) == 0) unfolded_.insert(group);
    UpdateData();
  });
}

void Panel_ResTree::showItem(ThingDef* def, TreeViewRes& tree) {
  auto& cell = tree.addNode(2);
  auto counts = World::Instance->Warehouse->GetItemData(def->Name);
  int have = World::Instance->Warehouse->GetItemCount(def->Name), need = counts ? counts[1] : 0;
  // The number in brackets is the whole need, not what is missing: 3 in stock for a need of 5
  // reads 3(-5) in red, 8 in stock reads 8(-5) in plain colour, and without a need just 8.
  const char* form = have < need ? "[color=#f08a70]{0}(-{1})[/color]" : need > 0 ? "{0}(-{1})" : "{0}";
  cell.set_name(def->Name);
  cell.set_icon(iconOf(def));
  cell.set_title(formatText(form, have, need));
  const Str waiting = need > 0 ? "\n" + tr("(-{0})：建造和制作等着要用的", need) : Str();
  cell.set_tooltip(def->get_ThingName() + "\n" + def->get_Desc() + waiting);
  cell.m_days->set_visible(false);
  // Only pieces on the ground take part here, not carried ones. lastindex is passed by reference
  // and shared by the kinds, so a click on another kind goes on from the last ID shown.
  cell.onClick().set(
      [this, def] { showNextItem([def](ItemThing* item) { return item->def == def && item->AtG; }, lastindex); });
}

bool Panel_ResTree::showNextItem(const std::function<bool(ItemThing*)>& fits, int& lastId) {
  ItemThing* next = nullptr;
  Thing* selected = UILogicMgr::Instance->BasicMode->get_CurSelectThing();  // comes last
  // The smallest tuple wins, and false sorts before true: first what isn't selected now, then IDs
  // above lastId, then the lowest ID. With 4, 7 and 9 on the ground, nothing selected and lastId
  // 7, 9 is next; after it no ID is higher and the round starts again at 4.
  auto turn = [&](ItemThing* item) { return std::tuple(placeOf(item) == selected, item->ID <= lastId, item->ID); };
  for (auto& thing : ThingMgr::Instance->GetThingList(g_emThingType::Item)) {
    auto item = as<ItemThing>(thing);
    // Place and filter are asked last, only for an item that would win. `fits` can therefore count
    // on an item that is valid, found and within reach.
    if (item->IsValid && item->BeFound && (!next || turn(item) < turn(next)) && placeOf(item) && fits(item))
      next = item;
  }
  if (!next) return false;
  lastId = next->ID;
  Thing* shown = placeOf(next);
  UILogicMgr::Instance->BasicMode->SelectThing(shown);
  if (MapCamera::Instance) MapCamera::Instance->turnTo(shown->Key);
  return true;
}

}  // namespace Tolvaran

#include "ui/windows/hud/panel_res_tree.inc"
