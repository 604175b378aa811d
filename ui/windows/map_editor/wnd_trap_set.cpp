/*
 * Runs the window that lists a map's trap areas and puts tools for painting and erasing them in
 * the player's hand. The row list is rebuilt from the map's records after each change, and
 * choosing a row sets lastarea, on which drawing, both tools and the properties button depend.
 * Taking a tool binds it to the ID of that area and then passes the chosen shape to the active map
 * mode. tool_ remembers which tool was taken last.
 */
#include "ui/windows/map_editor/wnd_trap_set.h"

#include "core/text/convert.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/logic/ui_logic_mode_select_things_base.h"
#include "ui/windows/map_editor/editor_rows.h"
#include "ui/windows/map_editor/map_tools.h"
#include "ui/windows/map_editor/wnd_rpgpp_window.h"
#include "ui/windows/panels/texts.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/sl_rpg_info.h"

namespace Tolvaran {

using Mode = g_emUILogicMode;
using Shape = g_emSelectMode;

void Wnd_TrapSet::OnInit() {
  SingletonWindowEx::OnInit();
  auto& ui = *UIInfo;
  set_closeButton(ui.m_frame->closeButton());
  ui.paintButton()->onClick().set([this] { DoTrap(); });
  ui.eraseButton()->onClick().set([this] { ReTrap(); });
  ui.settingsButton()->onClick().set([this] { EditTrap(); });
  List<Str> names, values;
  for (auto [name, shape] :
       {std::pair("矩形", Shape::Rect), {"椭圆", Shape::Ellipse}, {"直线", Shape::Straight}, {"随手画", Shape::Path}}) {
    names.Add(tr(name));
    // Each value is the enum's number as text, which ChangeMode parses back into a Shape.
    values.Add(std::to_string(int(shape)));
  }
  ui.shapes()->set_items(names);
  ui.shapes()->set_values(values);
  ui.shapes()->set_selectedIndex(0);
  ui.shapes()->onChanged().set([this] { ChangeMode(); });
  EventMgr::Instance->RegisterEvent(g_emEvent::AreaChange, method(this, &Wnd_TrapSet::AreaChange));
  openOverMap(*this);
}

void Wnd_TrapSet::OnDispose() {
  // The event manager may already be gone when the window is disposed of.
  if (EventMgr::Instance)
    EventMgr::Instance->RemoveEvent(g_emEvent::AreaChange, method(this, &Wnd_TrapSet::AreaChange));
  SingletonWindowEx::OnDispose();
}

void Wnd_TrapSet::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  UpdateList();
}

void Wnd_TrapSet::OnHide() {
  // Must come before lastarea is dropped, since draw does nothing without an area.
  draw(false);
  lastarea = nullptr;
  SingletonWindowEx::OnHide();
}

void Wnd_TrapSet::draw(bool shown) {
  if (lastarea) lastarea->Show(shown, !shown, g_emTileMapType::TrapUI);
}

void Wnd_TrapSet::AreaChange(Thing*, const List<Value>& objs) {
  // Only a change of the chosen area matters; hiding and showing it again redraws its new outline.
  if (!lastarea || objs.empty() || objs[0].toObject() != lastarea.get()) return;
  draw(false);
  draw(true);
}

// --- The list

void Wnd_TrapSet::UpdateList() {
  auto& list = *UIInfo->traps();
  list.removeChildrenToPool();
  auto info = RPGMapMgr::Instance->RPGInfo;
  // Without map info the loop runs over an empty list, leaving just the plus row.
  for (auto& element : info ? info->Areas : List<Ref<RPG_Element_Area>>()) {
    Ref area = AreaMgr::Instance->FindAreaByID(element->areaid);
    auto row = addEditorRow(list, area ? area->Name : tr("（已不存在）"), EditorRowKind::Entry, area);
    // The test for null keeps a row whose area is gone from looking selected while nothing is
    // chosen, as both would be null.
    row->editButton()->set_selected(area && area == lastarea);
    row->editButton()->onClick().set([this, area] { ModifyTrap(area); });
    row->deleteButton()->onClick().set([this, element = Ref(element)] { RemoveTrap(element); });
  }
  addPlusRow(list, [this] { AddNewTrap(); });
}

void Wnd_TrapSet::AddNewTrap() {
  // The area comes first because the record is filed under its ID.
  AreaBase* area = AreaMgr::Instance->MustCreateArea("Trap");
  area->ChangeName("New Trap");
  auto element = RPGMapMgr::Instance->AddElementAreaForID(area->ID);
  element->Condition = new RPG_Element_Area_Condition;
  element->Condition->player = true;
  UpdateList();
}

void Wnd_TrapSet::ModifyTrap(AreaBase* area) {
  // Hides the previous area, so it has to run before lastarea changes.
  draw(false);
  lastarea = area;
  draw(true);
  if (auto properties = Wnd_RPGPPWindow::get_Instance(); properties->get_isShowing())
    properties->DoShowOrUpdate(nullptr, area);
  // A tool keeps the area ID it was taken with, so one still in hand is taken again for the new
  // area.
  if (isInHand(Erasing)) ReTrap();
  if (isInHand(Painting)) DoTrap();
  UpdateList();
}

void Wnd_TrapSet::RemoveTrap(RPG_Element_Area* element) {
  // The area may be gone already; then only the record is removed.
  Ref area = AreaMgr::Instance->FindAreaByID(element->areaid);
  if (area && area == lastarea) {
    draw(false);
    lastarea = nullptr;
    // Drops the tool, which would otherwise still point at the removed area's ID.
    UILogicMgr::Instance->ToDefaultMode();
  }
  RPGMapMgr::Instance->RemoveElementAreaForID(element->areaid);
  if (area) AreaMgr::Instance->RemoveArea(area);
  UpdateList();
}

// --- What is done to the one that is chosen

bool Wnd_TrapSet::isInHand(Tool tool) const {
  // tool_ alone is not enough: the player may have switched to another mode since, so the mode
  // belonging to the tool must be active too.
  return tool_ == tool && UILogicMgr::Instance->Mode == (tool == Painting ? Mode::Area : Mode::Command);
}

void Wnd_TrapSet::DoTrap() {
  if (!lastarea) return;
  takeMapTool(Mode::Area, "res/Sprs/ui/icon_storagearea", g_emUICommandType::AreaTrap, lastarea->ID);
  // Set before ChangeMode, which passes the shape on only if tool_ is in hand.
  tool_ = Painting;
  ChangeMode();
}

void Wnd_TrapSet::ReTrap() {
  if (!lastarea) return;
  takeMapTool(Mode::Command, "res/Sprs/ui/icon_storagearea_del", g_emUICommandType::RemoveAreaTrap, lastarea->ID);
  tool_ = Erasing;
  ChangeMode();
}

void Wnd_TrapSet::EditTrap() {
  if (lastarea) Wnd_RPGPPWindow::get_Instance()->DoShowOrUpdate(nullptr, lastarea);
}

void Wnd_TrapSet::ChangeMode() {
  auto shape = parseInteger(UIInfo->shapes()->get_value());
  // With no tool in hand the shape just stays in the combo box, and the next DoTrap or ReTrap
  // applies it.
  if (!shape || !isInHand(tool_)) return;
  if (auto mode = as<UILogicMode_SelectThingsBase>(UILogicMgr::Instance->GetCurMode()))
    mode->ChangeSelectMode(Shape(*shape));
}

}  // namespace Tolvaran

#include "ui/windows/map_editor/wnd_trap_set.inc"
