// What a building can be made of, and what it costs.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/building_data.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/select_mode.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/making_data.h"
#include "defs/thing_aspects.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/game_main.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "things/enums/item_lable.h"
#include "things/item_defs.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "ui/bindings/UI_Bnt_Stuff.h"
#include "ui/bindings/UI_Button_icon_text.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/windows/hud/build_menu.h"
#include "ui/windows/hud/panel_res_tree.h"
#include "ui/windows/panels/texts.h"

namespace Tolvaran {

namespace {

// Needs a building whose BeMade is set. The count there is turned into pieces of this particular
// material, so it can differ from one material to another.
int amountOf(ThingDef* material, ThingDef* building) {
  return piecesOf(material, building->Building->BeMade->get_RealCostStuffCount());
}

int inStock(const Str& item) { return World::Instance->Warehouse->GetItemCount(item); }

// Only the amount turns red when stock is short: a need of 20 with 5 in store gives a red x20,
// then the name and (5).
Str materialLine(ThingDef* material, int need) {
  const int have = inStock(material->Name);
  return formatText(have < need ? "[color=#f08a70]x{0}[/color] {1} ({2})" : "x{0} {1} ({2})", need,
                    material->get_ThingName(), have) +
         stillFreeText(material->Name, need);
}

// Also why, if it isn't enough
Str stillFreeTip(const Str& item, int need) {
  const auto& stores = *World::Instance->Warehouse;
  const Str text = stillFreeText(item, need);
  if (text.empty() || stores.unclaimed(item) >= need) return text;
  // Tells the two reasons apart. With a need of 20, 30 in store and 10 usable, 10 < 20 means that
  // some is held back. With 5 in store and all 5 usable, min gives 5 and 5 < 5 fails, so the other
  // text is chosen: the rest is claimed by other work.
  const bool isKept = stores.usable(item) < std::min(need, stores.GetItemCount(item));
  return text + "\n" + TFMgr::Get(isKept ? "禁用的和交易区里的不能取用" : "别的都有建造和制作等着要用");
}

// What else it takes: the pictures beside the material have no names.
Str otherLines(ThingDef* building) {
  Str text = "";
  for (auto& cost : building->Building->BeMade->CostItems)
    if (ThingDef* item = cost->name.empty() ? nullptr : itemDefOrNull(cost->name))
      text += "\n" + materialLine(item, cost->get_rcount());
  return text;
}

// Beside the material
void showExtraCosts(ThingDef* building, UI::InGame::UI_Bnt_Stuff& button) {
  auto costs = building->Building->BeMade->CostItems;
  button.m_Mode->set_selectedIndex(!costs.empty());
  // The button is reused for other materials and buildings, so the old chips go back to the pool
  // before new ones are added.
  button.costs()->removeChildrenToPool();
  for (auto& cost : costs) {
    auto& chip = *as<UI::InGame::UI_Button_icon_text>(button.costs()->addItemFromPool());
    int need = cost->get_rcount();
    auto item = cost->name.empty() ? nullptr : ThingMgr::Instance->GetDef(g_emThingType::Item, cost->name);
    chip.set_icon(item ? Panel_ResTree::iconOf(item) : Str());
    chip.m_icon->set_visible(item);
    // A cost with an item shows its icon and a bare number. One without has no icon, so it shows x
    // and the number, and its tooltip has to name it.
    chip.set_title(formatText(item ? "{0}" : "x{0}", need));
    chip.set_tooltip(item ? Str(formatText("{1} {0} ({2})", item->get_ThingName(), need, inStock(cost->name)) +
                                stillFreeTip(cost->name, need))
                          : GameDefine::GetItemCostDataName(cost));
    chip.m_Mode->set_selectedIndex(item && inStock(cost->name) < need);
  }
}

Str productsOf(ThingDef* def) {
  constexpr int MostLines = 8;  // what a workbench makes would be higher than the screen
  // Up to 8 products get a line each, while 9 or more run on, joined by dots. The first name
  // starts on a new line either way, because the caller puts a heading in front.
  const char* between = def->Building->Produces.Count() > MostLines ? " · " : "\n";
  Str text = "";
  auto add = [&](const Str& name) { text += (text.empty() ? "\n" : between) + name; };
  for (auto& product : def->Building->Produces) {
    auto item = itemDefOrNull(product->ThingDef);
    if (!item) continue;
    // The first leftover product adds one general word and ends the list, so products after it are
    // not named.
    if (item->Item->Lable == g_emItemLable::LeftoverMaterial) return add(TFMgr::Get("角料")), text;
    add(item->get_ThingName());
  }
  return text;
}

// What it does for the place around it.
Str comfortsOf(ThingDef* def) {
  // A light with a radius of 9999 or more is described without a distance. UsualRoom must agree
  // with the 25 written out in the text about warmth.
  constexpr int Everywhere = 9999, UsualRoom = 25;
  Str text = "";
  auto add = [&](const Str& line) { text += "\n" + line; };
  auto made = def->Building->BeMade;
  const bool takesStuff = made && !made->StuffCategories.empty();
  if (def->Beauty != 0) add(tr(takesStuff ? "美观：{0}，另加材料的" : "美观：{0}", def->Beauty));
  // Warmth of exactly 0, or no heat at all, gives no line. Cooling does give one, and plusSign is
  // told which of the two it is.
  if (const float warmth = def->Heat ? AreaRoom::warmthFrom(*def->Heat, UsualRoom) : 0; warmth != 0)
    add(tr("25格的房间：{1}[relativetemperature]{0:N1}[/relativetemperature]", warmth, plusSign(warmth > 0)));
  if (LightData* light = def->Light; light && light->Value > 0)
    add(light->Radius < Everywhere ? tr("光照：{0:N0}%，照{1}格远", light->Value, light->Radius)
                                   : tr("光照：{0:N0}%", light->Value));
  return text;
}

}  // namespace

ThingDef* BuildMenu::buildingOf(Entry* entry) {
  if (entry->CMDType != "Build") return nullptr;
  return ThingMgr::Instance->GetDef(g_emThingType::Building, entry->get_ObjName());
}

// QuickBuild offers every material the building accepts, otherwise the warehouse decides. The
// result is copied before sorting, so the order of the source list is left alone.
List<Ref<ThingDef>> BuildMenu::materialsOf(ThingDef* def) {
  auto found = GameMain::Instance->QuickBuild ? ThingMgr::Instance->GetBuildingAllStuff(def->Name)
                                              : World::Instance->Warehouse->FindMadeItemDefByThingDef(def);
  // Sorts by element first and by rate within it, as long as rates stay below 10: element 1 with
  // rate 5 gives 15 and comes before element 2 with rate 3, which gives 23.
  auto order = [](ThingDef* material) { return material->Rate + 10 * int(material->ElementKind); };
  auto sorted = List<Ref<ThingDef>>::make();
  for (auto& material : found) sorted.Add(material);
  sorted.Sort([&](auto& a, auto& b) { return order(a) < order(b); });
  return sorted;
}

// A building that takes no material is not lacking one, although materialsOf may be empty for it
// too.
bool BuildMenu::lacksMaterial(ThingDef* def) {
  auto made = def->Building->BeMade;
  return made && !made->StuffCategories.empty() && materialsOf(def).empty();
}

// The last material picked wins if this building can have it now. Otherwise the first in sorted
// order is taken, and null means there is none.
ThingDef* BuildMenu::materialFor(ThingDef* def) const {
  auto materials = materialsOf(def);
  for (auto& material : materials)
    if (material->Name == LastStuff) return material;
  return materials.empty() ? nullptr : materials[0].get();
}

// Each part brings its own heading and appears only if it has something to say. The break left at
// the end is cut off once everything is joined.
Str BuildMenu::tipOf(ThingDef* def) {
  auto& building = *def->Building;
  Str tip = def->get_Desc(), terrain = GameDefine::GetBuildingTerrainTip(&building), products = productsOf(def);
  if (building.NoFengshui < 1 && World::Instance->get_Fengshui())
    tip += TFMgr::Get("\n[color=#009600]风水建筑[/color]");
  if (!terrain.empty()) tip += TFMgr::Get("\n[color=#B65704]地形需求[/color]") + "\n" + terrain;
  if (building.BeMade) tip += "\n" + withoutLastBreak(GameDefine::GetBeMadeTip(building.BeMade));
  if (!products.empty()) tip += TFMgr::Get("\n[color=#B65704]产出:[/color]") + products;
  if (const Str comforts = comfortsOf(def); !comforts.empty())
    tip += TFMgr::Get("\n[color=#B65704]周围:[/color]") + comforts;
  return onDark(withoutLastBreak(tip));
}

// Fills the text and the material buttons for the chosen entry. An order has no definition: it
// shows its description, and the list is emptied.
void BuildMenu::UpdateStuffList(Entry* entry) {
  Ref<ThingDef> def = buildingOf(entry), material = def ? materialFor(def) : nullptr;
  auto materials = def ? materialsOf(def) : List<Ref<ThingDef>>::make();
  panel_->m_title->set_text(material ? materialLine(material, amountOf(material, def)) + otherLines(def)
                            : def    ? Str()
                                     : TFMgr::Get(entry->Desc));
  panel_->materialsTitle()->set_visible(!materials.empty());
  const bool isDrawn = def && def->Building->BuildMode > g_emSelectMode::Single;  // another material begins anew
  panel_->materialsTitle()->set_text(TFMgr::Get(isDrawn ? "材料（先选后画）" : "材料"));
  // Everything is captured by value because the list can call the renderer after this method has
  // returned. The copied references keep the definitions alive until then.
  panel_->m_StuffList->itemRenderer = [=, this](int i, UI::Element* item) {
    constexpr Color Enough{1, 1, 1, 1}, TooFew{1, 0, 0, 1};
    auto& button = *as<UI::InGame::UI_Bnt_Stuff>(item);
    auto& each = materials[i];
    int need = amountOf(each, def), have = inStock(each->Name);
    button.set_name(each->Name);
    button.set_title(each->get_ThingName());
    button.set_tooltip(each->get_ThingName() + stillFreeTip(each->Name, need));
    button.set_icon(Panel_ResTree::iconOf(each));
    button.m_count->set_text(formatText("x{0}", need));
    button.m_count->set_color(have < need ? TooFew : Enough);
    showExtraCosts(def, button);
    button.m_Fouls->set_visible(each->ElementKind != g_emElementKind::None);
    button.m_Fouls->m_Fouls->set_selectedIndex(int(each->ElementKind));
    button.m_Select->set_selectedIndex(each == material);
    button.onClick().set([this, name = each->Name] {
      // Must be set before choose, which finds the material through LastStuff. Choosing the same
      // entry again starts the mode anew with that material and moves the selection mark.
      LastStuff = name;
      choose(chosen_);
    });
  };
  panel_->m_StuffList->set_numItems(materials.Count());
}

}  // namespace Tolvaran
