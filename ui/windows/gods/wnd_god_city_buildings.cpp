// What can be built on an empty cell, and the panel of one building.
#include "game/stage/stage.h"
#include "practice/enums/god_city_building_effect.h"
#include "practice/enums/god_city_building_kind.h"
#include "practice/gods/god_guard_def.h"
#include "practice/practice_mgr.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_RichTextMid.h"
#include "ui/bindings/UI_SelectedBuildingPanel.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/bindings/UI_button3.h"
#include "ui/windows/gods/wnd_god_city.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/prompt.h"
#include "uikit/scroll_pane.h"

namespace Tolvaran {

// The name must have a definition, because the result is dereferenced at once. Callers pass a key
// of the definition table, the name of a list item that was set from such a key, or the name of a
// standing building.
static GodCityBuildingDef& defOf(const Str& name) { return *PracticeMgr::Instance->GetGodCityBuildingDef(name); }

// The handlers are added and not set, so a second call on the same panel would make each click act
// twice.
void Wnd_GodCity::bindBuildings() {
  auto& panel = *UIInfo->chosenBuilding();
  // One handler on the list serves all its items. The event carries the clicked one, so items that
  // come from the pool need no handler of their own.
  UIInfo->plans()->onClickItem().add(
      [this](UI::Event* event) { ClickBuildingBnt(as<Element>(event->data.toObject())); });
  panel.closeButton()->onClick().add([this] { ClearUI(); });
  panel.buildButton()->onClick().add([this] { BuildingLevelUp(); });
  panel.removeButton()->onClick().add([this] { BuildingRemove(); });
  panel.pauseButton()->onClick().add([this] { BuildingCloseOrOpen(); });
  panel.guardianButton()->onClick().add([this] { BuildingSetGuard(); });
  panel.makeGuardianButton()->onClick().add([this] { Change2Guard(); });
}

void Wnd_GodCity::UpdateBuildingList() {
  auto& list = *UIInfo->plans();
  UIInfo->m_build->set_visible(true);
  list.removeChildrenToPool();
  for (auto& name : PracticeMgr::s_mapGodCityBuildingDefs.Keys()) {
    const GodCityBuildingDef& def = defOf(name);
    if (def.Hide == 1 || !god().IsBuildingUnLock(name)) continue;
    Component* item = list.addItemFromPool();
    // The key of the definition travels as the item's name: ClickBuildingBnt makes it the preview,
    // and showDemands checks the demands by it.
    item->set_name(name);
    item->set_text(def.DisplayName);
    item->set_icon(def.Icon);
  }
  // Items from the pool may still be greyed or carry an old tooltip; this sets both anew.
  showDemands();
}

void Wnd_GodCity::ClickBuildingBnt(Element* item) {
  if (item->get_greyed()) return Prompt::tip(item->get_tooltip());
  auto& panel = *UIInfo->chosenBuilding();
  // The preview must be set before showDemands, which writes description and button state just for
  // the item whose name equals it.
  CityHelper->preview = item->get_name();
  panel.set_visible(true);
  panel.m_Mode->set_selectedIndex(0);
  panel.heading()->set_text(item->get_text());
  panel.buildButton()->set_title(tr("建造"));
  panel.pauseButton()->set_title(tr("停"));
  // Nothing stands on the cell yet, so there is nothing to remove or to pause.
  panel.removeButton()->set_greyed(true);
  panel.pauseButton()->set_greyed(true);
  showDemands();
  panel.description()->get_scrollPane()->scrollTop();
}

// Selects the building and fills the panel from it. If the id yields no building, SelectBuilding
// becomes null and the panel is hidden; callers pass 0 for that.
void Wnd_GodCity::ShowBuilding(int id) {
  auto& panel = *UIInfo->chosenBuilding();
  SelectBuilding = god().GetBuilding(id);
  panel.set_visible(SelectBuilding);
  if (!SelectBuilding) return;
  const GodCityBuildingDef& def = defOf(SelectBuilding->name);
  // Kinds 0 and 1 share page 0, and each higher kind has the page one below its number: kind 3
  // opens page 2.
  panel.m_Mode->set_selectedIndex(std::max(int(def.Kind) - 1, 0));
  // Levels are stored from zero, so a new building at level 0 reads "Lv.1".
  panel.heading()->set_text(formatText("{0} Lv.{1}", def.DisplayName, SelectBuilding->level + 1));
  panel.buildButton()->set_title(tr("升级"));
  // The title names what a click will do, not the present state: an open building offers to stop.
  panel.pauseButton()->set_title(SelectBuilding->close == GCityBuilding::Open ? tr("停") : tr("启"));
  panel.removeButton()->set_greyed(!npc->get_IsPlayerThing());
  panel.pauseButton()->set_greyed(!npc->get_IsPlayerThing());
  // Without a guardian, or without a definition for it, name, tooltip and icon are emptied;
  // otherwise those of the building shown before would remain.
  GCityGuardData* guardian = god().GetGuardData(SelectBuilding->nParam);
  GodGuardDef* kind = guardian ? PracticeMgr::Instance->GetGodGuardDef(guardian->cname) : nullptr;
  panel.guardianName()->set_text(kind ? formatText("{0}·{1}", kind->DisplayName, guardian->name) : Str(""));
  panel.guardianName()->set_tooltip(kind ? kind->Desc : Str());
  panel.guardianButton()->set_icon(kind ? kind->Icon : Str());
  showDemands();
}

// Needs a selected building. A level without this effect costs 9999, which greys the button for
// any smaller amount of faith.
float Wnd_GodCity::investitureCost() const {
  auto cost =
      defOf(SelectBuilding->name).GetEffectData(SelectBuilding->level, g_emGodCityBuildingEffect::MakeGuardCost);
  return cost ? cost->fParam1 : 9999;
}

// All that depends on the faith and the people at hand.
void Wnd_GodCity::showDemands() {
  auto& panel = *UIInfo->chosenBuilding();
  Str demands;
  // The list counts only while it is visible. Each item is tested for level 0, and the text that
  // the check leaves in demands is used before the next item overwrites it.
  for (int i = 0; UIInfo->m_build->get_visible() && i < UIInfo->plans()->get_childCount(); ++i) {
    Element* item = UIInfo->plans()->getChildAt(i);
    item->set_greyed(!god().CheckLevelData(item->get_name(), 0, demands, GodPractice::GetRing(CityHelper->selected)));
    const Str about = demands + "\n" + defOf(item->get_name()).get_Desc();
    item->set_tooltip(item->get_text() + "\n" + about);
    if (item->get_name() != CityHelper->preview) continue;
    panel.description()->set_title(about);
    panel.buildButton()->set_greyed(item->get_greyed());
    panel.buildButton()->set_tooltip(withoutLastBreak(demands));
  }
  if (!SelectBuilding) return;
  const GodCityBuildingDef& def = defOf(SelectBuilding->name);
  // The check is for the next stored level: a building shown as "Lv.1" has level 0 and is tested
  // for 1.
  const bool may = god().CheckLevelData(SelectBuilding->name, SelectBuilding->level + 1, demands);
  panel.buildButton()->set_greyed(!may || !npc->get_IsPlayerThing());
  panel.buildButton()->set_tooltip(withoutLastBreak(demands));
  panel.description()->set_title(demands.empty() || def.Kind == g_emGodCityBuildingKind::Guard
                                     ? def.get_Desc()
                                     : tr("{0}\n升级条件：\n{1}", def.get_Desc(), demands));
  if (def.Kind != g_emGodCityBuildingKind::MakeGuard) return;
  // Faith equal to the cost is enough: 300 of 300 isn't lacking, 299 is.
  const bool lacking = investitureCost() > god().Faith;
  panel.makeGuardianButton()->set_greyed(lacking);
  // The colour tags are arguments 2 and 3 and enclose both numbers; they are empty when the faith
  // suffices.
  panel.makeGuardianButton()->set_tooltip(
      tr("将一名信仰程度达到100%的核心信徒永久转化为护法。\n消耗信仰：{2}{0:N0}/{1:N0}{3}", investitureCost(),
         god().Faith, lacking ? "[color=#ff0000]" : "", lacking ? "[/color]" : ""));
}

// One button serves two cases: with a selected building it raises the level, without one it builds
// the preview on the selected cell.
void Wnd_GodCity::BuildingLevelUp() {
  if (!mayRule()) return;
  // Faith and people may have changed since the panel was drawn, so the button is brought up to
  // date before its greyed state decides.
  showDemands();
  if (auto button = UIInfo->chosenBuilding()->buildButton(); button->get_greyed())
    return Prompt::tip(button->get_tooltip());
  GCityBuilding* building = SelectBuilding;
  const bool isNew = !building;
  if (building) {
    god().BuildingLevelUp(building);
  } else {
    // The exchange hands over the name and clears the preview in one step, so that it can't be
    // built a second time.
    building = god().AddBuilding(std::exchange(CityHelper->preview, nullptr), CityHelper->selected);
    UIInfo->m_build->set_visible(false);
  }
  ShowBuilding(building ? building->id : 0);
  // An upgrade ends here; the mark, the raising and the sound belong to new buildings.
  if (!building || !isNew) return;
  CityHelper->marked = -1;
  CityHelper->raise(building->root);
  Stage::Get().PlaySound("Sound/UI/godbuildingup");
}

void Wnd_GodCity::BuildingCloseOrOpen() {
  if (!SelectBuilding || !mayRule()) return;
  god().CloseOrOpenBuilding(SelectBuilding, GCityBuilding::Stopped);
  // Shows the same building again, so that the title of the pause button turns with its state.
  ShowBuilding(SelectBuilding->id);
}

void Wnd_GodCity::BuildingRemove() {
  if (!SelectBuilding || !mayRule()) return;
  god().RemoveBuilding(SelectBuilding->root);
  Stage::Get().PlaySound("Sound/UI/godbuildingdown");
  // The selection must be dropped before the list is rebuilt, because showDemands would go on to
  // read the removed building.
  ShowBuilding(0);
  UpdateBuildingList();
  // The cell is empty again and gets its mark back, which BuildingLevelUp took away with -1.
  CityHelper->marked = CityHelper->selected;
}

}  // namespace Tolvaran
