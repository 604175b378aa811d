#include "ui/windows/pickers/wnd_select_stuff.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "things/world_warehouse.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

using Entry = UI::InGame::UI_SelectStuffPopupMenu_item;

void Wnd_SelectStuff::Select(ThingDef* def, const Action<ThingDef*>& cb) {
  thingDef = def;
  CallBack = cb;
  ShowOrUpdate();
}

void Wnd_SelectStuff::OnInit() {
  PopupWindow::OnInit();
  set_closeButton(UIInfo->m_frame->closeButton());
  UIInfo->m_list->itemRenderer = [this](int i, Element* entry) { showEntry(as<Entry>(entry), thingDef, stuffAt(i)); };
  UIInfo->m_list->onClickItem().add([this](UI::Event* event) {
    // The Ref holds the material while the callback runs, which may ask anew and so replace
    // SelectDefs.
    Ref stuff = stuffAt(UIInfo->m_list->getChildIndex(clickedEntry<Entry>(event)));
    // Taken out before the call, so that a callback set by a new Select isn't wiped afterwards.
    auto chosen = std::exchange(CallBack, {});
    Hide();
    if (chosen) chosen(stuff);
  });
}

void Wnd_SelectStuff::fillList() {
  SelectDefs = World::Instance->Warehouse->FindMadeItemDefByThingDef(thingDef, false).copy();
  UIInfo->m_list->set_numItems(SelectDefs.Count() + 1);
  UIInfo->m_list->clearSelection();
}

void Wnd_SelectStuff::showEntry(Entry* entry, ThingDef* made, ThingDef* stuff) {
  entry->set_tooltip(stuff ? stuff->get_Desc() : Str());
  if (!stuff) {
    entry->set_icon("res/Sprs/ui/icon_anything");
    return entry->set_title(TFMgr::Get("任 意"));
  }
  showThingIcon(entry->m_icon, stuff);
  entry->set_title(formatText("{0}×{1}", stuff->get_ThingName(), costOf(made, stuff)));
}

int Wnd_SelectStuff::costOf(ThingDef* made, ThingDef* stuff) {
  auto recipe = made->Building ? made->Building->BeMade : made->Item ? made->Item->BeMade : nullptr;
  // Without a recipe, or for any material, there is no number of pieces to tell.
  if (!recipe || !stuff) return 0;
  int count = recipe->get_RealCostStuffCount();
  return piecesOf(stuff, count);
}

bool Wnd_SelectStuff::hasAllFor(ThingBeMadeData* recipe) {
  // A recipe without material categories passes on GetCanMade alone; the others also need the full
  // cost in the warehouse under their labels.
  return GameDefine::GetCanMade(recipe, nullptr, 0) &&
         (recipe->StuffCategories.empty() ||
          World::Instance->Warehouse->CheckLableCount(recipe->lables(), recipe->get_RealCostStuffCount()));
}

}  // namespace Tolvaran

#include "ui/windows/pickers/wnd_select_stuff.inc"
