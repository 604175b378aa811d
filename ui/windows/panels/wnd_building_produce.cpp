/*
 * Lets the player pick a product from a workshop's menu and hands the pick to the product list.
 * Showing the window settles the building and copies its menu without the locked entries; drawing
 * and clicking then both go by index into that copy. Redraws are held back to an interval unless
 * the pick has changed since the last one.
 */
#include "ui/windows/panels/wnd_building_produce.h"

#include "engine/app/time.h"
#include "things/buildings/building_thing.h"
#include "things/thing_mgr.h"
#include "ui/framework/opened_with.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

using UI::InGame::UI_Bnt_ProduceItem;

void Wnd_BuildingProduce::ShowBuild(BuildingThing* building) { ShowOrUpdate({building}); }

void Wnd_BuildingProduce::OnInit() {
  SingletonWindowEx::OnInit();
  clickback = true;
  useFrame(this, UIInfo->m_frame);
  ProduceList = new Panel_BuildingProduceList(UIInfo->m_Plist);
  ProduceList->SetUIInfo(UIInfo);
  auto menu = UIInfo->m_SelectList.get();
  menu->onClickItem().add([this, menu](UI::Event* event) {
    ProduceList->Choose(offered_[menu->getChildIndex(clickedEntry<Element>(event))]);
  });
  menu->itemRenderer = [this](int i, Element* entry) {
    auto button = as<UI_Bnt_ProduceItem>(entry);
    Panel_BuildingProduceList::RenderShowListItem(button, Building, offered_[i], false);
    button->chosenMark()->set_visible(offered_[i] == ProduceList->get_Chosen());
  };
}

void Wnd_BuildingProduce::OnShowUpdate(const Objects& objs) {
  // A building passed in replaces the current one. On a refresh without one the current building
  // stays, and the selection is asked only while there is none.
  if (auto named = openedWith<Wnd_BuildingProduce>(objs)) Building = named;
  if (!Building) Building = as<BuildingThing>(UILogicMgr::Instance->GetViewAndTestMode()->get_CurSelectThing());
  if (!Building || !Building->ProduceMachine) return Hide();
  UIInfo->m_frame->set_title(Building->GetName());
  // Locked entries are removed from a copy, since RemoveAll on the machine's own list would take
  // them out of the workshop's menu.
  offered_ = Building->ProduceMachine->m_lisProduceMenu.copy();
  offered_.RemoveAll(
      [](BuildingProduceData* entry) { return !ThingMgr::Instance->IsMadeUnlock(entry->get_thingDef()); });
  ProduceList->SetBuilding(Building);
  ProduceList->Choose(nullptr);
  UpdateSelectList();
}

void Wnd_BuildingProduce::UpdateSelectList() {
  marked_ = ProduceList->get_Chosen();
  sinceDrawn_ = 0;
  UIInfo->m_SelectList->set_numItems(offered_.Count());
}

// Drawing asks the stores about every product, which is too much for each frame.
void Wnd_BuildingProduce::OnUpdate() {
  constexpr float Interval = 0.1f;
  if (!Building || !Building->IsValid) return Hide();
  // Time is added before either test. At 0.03 s a frame the sum runs 0.03, 0.06, 0.09, and the
  // fourth frame, at 0.12, draws; a changed pick draws at once.
  if ((sinceDrawn_ += Engine::Time::realDelta()) < Interval && marked_ == ProduceList->get_Chosen()) return;
  ProduceList->OnUpdate(0);
  UpdateSelectList();
}

void Wnd_BuildingProduce::OnHide() {
  // Building has to be empty for the next opening without arguments to fall back on the selected
  // thing.
  Building = nullptr;
  offered_ = nullptr;
  ProduceList->SetBuilding(nullptr);
  UpdateSelectList();
}

}  // namespace Tolvaran

#include "ui/windows/panels/wnd_building_produce.inc"
