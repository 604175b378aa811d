// Steps that wait for the player to do something.
#include "core/log/log.h"
#include "defs/enums/building_state.h"
#include "engine/app/time.h"
#include "engine/input/input.h"
#include "game/main_manager.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/map.h"
#include "map/things_data.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_BuildingMove.h"
#include "ui/bindings/UI_Button_Cancel.h"
#include "ui/bindings/UI_Button_Do.h"
#include "ui/bindings/UI_SearchMain.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/framework/input_mgr.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_area.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "ui/logic/ui_logic_mode_select_things_base.h"
#include "ui/teaching/hole_of.h"
#include "ui/teaching/lesson_texts.h"
#include "ui/teaching/teach_ex_mgr.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/practice/wnd_fu_patinter.h"
#include "ui/windows/search/search_main_panel.h"
#include "ui/windows/teaching/wnd_teach_show.h"
#include "ui/windows/tips/wnd_arrow.h"
#include "uikit/button.h"
#include "uikit/list_view.h"
#include "view/map/map_camera.h"
#include "work/lock_tool.h"
#include "work/orders/command.h"

namespace Tolvaran {

using Engine::Input, Engine::KeyCode;

namespace {

Wnd_TeachMash& mask() { return *Wnd_TeachMash::get_Instance(); }

// Ids without a thing, or with one that is no longer valid, are left out, so the result can be
// shorter than the list of ids.
std::vector<Ref<Thing>> thingsOf(const List<int>& ids) {
  std::vector<Ref<Thing>> things;
  for (int id : ids)
    if (Thing* thing = ThingMgr::Instance->FindThingByID(id); thing && thing->IsValid) things.push_back(thing);
  return things;
}

// Gives null if the cell holds no building; callers have to check.
BuildingThing* buildingAt(int key) {
  return as<BuildingThing>(World::Instance->map->Things->GetThingAtGrid(key, g_emThingType::Building));
}

// Which buttons a step opens beside the one that it points at. They are locked again with it.
class Permits {
 public:
  void add(std::initializer_list<Element*> elements) {
    for (Element* element : elements)
      if (auto button = as<UI::Button>(element)) {
        // The button is also kept by reference, so that the destructor can withdraw the permission
        // however the step ends.
        button->permitted = true;
        buttons_.push_back(button);
      }
  }
  // Runs when the coroutine that owns the Permits finishes, on an early co_return too. It sets
  // false whatever the value was before.
  ~Permits() {
    for (auto& button : buttons_) button->permitted = false;
  }

 private:
  std::vector<Ref<UI::Button>> buttons_;
};

// The buttons with which something laid out on the map is confirmed or changed.
void permitBuilding(Permits& permits) {
  auto& info = *Wnd_GameMain::get_Instance()->UIInfo;
  permits.add({info.confirmButton(), info.cancelButton(), info.moveDown(), info.moveUp(), info.moveLeft(),
               info.moveRight(), info.dragHandle()});
}

}  // namespace

// Finds the element that the step names, which find leaves in FObj, and waits for the click on it
// through the mask. False means that the element was not found and nothing was waited for.
Task<bool> TeachingMgr::clickUi(Ref<TeachTask> step) {
  auto& data = *step->UiData;
  if (!co_await find(step->UiData)) co_return false;
  MaskHole hole = holeOf(*step, data);
  // A NeedArrow of 2 leaves the hole without a pointer; other values keep it.
  hole.pointedAt = data.NeedArrow != 2;
  co_await Wnd_TeachMash::clicked(FObj, hole);
  Root::instance()->LockBringTop = false;
  co_return true;
}

// --- Things and areas on the map ---

Task<> TeachingMgr::clickItem(Ref<TeachTask> step) {
  auto& data = *step->ItemData;
  auto logic = UILogicMgr::Instance;
  // The first item has precedence over the first building cell, and later entries of both lists
  // are not looked at here.
  Ref<Thing> thing = !data.Items.empty()       ? ThingMgr::Instance->FindThingByID(data.Items[0])
                     : !data.BuildKeys.empty() ? buildingAt(data.BuildKeys[0])
                                               : nullptr;
  if (!thing) {
    KLog::Err("{0}: the thing of a step is missing", teachingDef->Name);
    co_return;
  }
  UILogicModeBase::SelectLock = false;
  // These flags hold only for this step; the end of the method lowers them again, so a new way out
  // after this line must do the same.
  UILogicMgr::LockDrag = IsTeachSelect = true;
  selectitems = List<int>::make();
  selectitems.Add(thing->ID);
  // The camera is moved to the thing only if the step names no cell of its own to look at.
  if (step->LookKey <= 0) co_await TeachExMgr::Instance->MoveCamera(thing->get_ViewPos(), 0, 0, 0);
  arrowAt(thing->ID, step->direction(Wnd_Arrow::UpperLeft));
  // People and items are picked from the search panel, other things directly on the map.
  if (thing->ThingType == g_emThingType::Npc || thing->ThingType == g_emThingType::Item) {
    auto panel = Wnd_GameMain::get_Instance()->SearchMainPanel;
    std::function<bool()> rests = [panel] { return !panel->UIInfo->get_hasTween(); };
    // The entry can be pointed at only while the panel is open and at rest. The panel is reopened
    // if needed, given 0.2 seconds, and then watched until its tween is over; if it has been
    // closed meanwhile, all this starts again.
    do {  // a key or a click may close it before it rests
      if (!panel->isShowing) panel->Show();
      co_await RealSeconds(0.2);
      co_await Until(rests);
    } while (!panel->isShowing);
    if (Ref<Element> entry = panel->SelectItem(thing)) {
      // A step without interface data still gets a hole, with the default values of an empty
      // TeachUiData.
      auto size = step->UiData ? step->UiData : make<TeachUiData>();
      co_await Wnd_TeachMash::clicked(entry, holeOf(*step, *size));
    } else {
      KLog::Err("{0}: {1} is not listed", teachingDef->Name, thing->GetName());
    }
    if (panel->isShowing) panel->Hide();
  } else {
    constexpr int UsualSize = 50;
    // One positive side is enough for the step's own size to be used for both. Without either, the
    // frame is 50 by 50; with 80 and 60 it is 80 by 60.
    bool sized = data.Width > 0 || data.Height > 0;
    mask().LockRect(thing->get_ViewPos(), float(sized ? data.Width : UsualSize), float(sized ? data.Height : UsualSize),
                    step->framed());
    NoQuit = false;
    // Without an order the step is done when the thing is selected, otherwise when the thing bears
    // that order.
    if (data.CMD.empty()) {
      co_await SelectThing(thing);
    } else {
      logic->BasicMode->JustThing = thing->ID;
      std::function<bool()> ordered = [thing, step] { return thing->CheckCommandSingle(step->ItemData->CMD); };
      co_await Until(ordered);
    }
  }
  hideArrows();
  logic->CommandThing = nullptr;
  selectitems.Clear();
  IsTeachSelect = UILogicMgr::LockDrag = Root::instance()->LockBringTop = false;
}

// Waits until an area is selected. An empty name accepts whichever area it is; otherwise the name
// is compared with the short name of the area's class.
Task<> TeachingMgr::clickArea(Ref<TeachTask> step) {
  auto selection = UILogicMgr::Instance->BasicMode;
  selection->JustThing = 0;
  // The lock is lifted before ClearSelect, as selectFreely does for the same call.
  UILogicModeBase::SelectLock = false;
  selection->ClearSelect();
  mask().LockRect(step->LookKey, float(step->AreaData->Width), float(step->AreaData->Height), step->framed());
  NoQuit = false;
  std::function<bool()> selected = [selection, step] {
    auto area = selection->CurSelectArea;
    return area && (step->AreaData->Name.empty() || step->AreaData->Name == area->getClass()->shortName());
  };
  co_await Until(selected);
}

// Cells to be clicked, or to be given an order
Task<> TeachingMgr::clickCells(Ref<TeachTask> step) {
  auto& data = *step->MapKeyData;
  auto map = World::Instance->map;
  IsTeachSelect = true;
  floor = List<int>::make();
  co_await NextFrame();
  for (int key : data.Keys) floor.Add(key);
  // The centre of the frame is MapKey if it is at least 1, else LookKey, but things override both
  // and the last one wins. With MapKey 120 and things at 300 and 305, the frame is laid around
  // 305.
  int centre = data.MapKey >= 1 ? data.MapKey : step->LookKey;
  auto things = thingsOf(data.Items);
  for (auto& thing : things) floor.Add(centre = thing->Key);
  mask().LockRect(centre, float(data.Width), float(data.Height), step->framed());
  // The arrow is attached to the hole, so it is shown only when the hole has stopped moving.
  std::function<bool()> rests = [] { return !mask().UIInfo->m_Hole->get_hasTween(); };
  co_await Until(rests);
  auto pointer = Wnd_Arrow::ShowArrow(mask().UIInfo->m_Hole, step->direction(Wnd_Arrow::UpperLeft));
  arrows[centre] = pointer;
  UILogicModeBase::SelectLock = NoQuit = false;
  auto logic = UILogicMgr::Instance;
  // Forgets the last click from before this step; otherwise an old click on one of the accepted
  // cells would end the wait at once.
  logic->m_Global->lastclickkey = -1;
  std::function<bool()> done = [logic, step, things, map, accepted = floor] {
    auto& order = step->MapKeyData->CMD;
    if (order.empty()) return accepted.Contains(logic->m_Global->lastclickkey);
    // A cell bears the order if one of the command things lying on it answers to that name.
    auto bears = [&](int key) {
      for (auto& thing : map->Things->GetThingsAtGrid(key))
        if (thing->ThingType == g_emThingType::CMD && !thing->CheckCommand(order).empty()) return true;
      return false;
    };
    // An empty list counts as fulfilled: with no cells the things alone decide, and with no things
    // the cells do.
    return std::all_of(step->MapKeyData->Keys.begin(), step->MapKeyData->Keys.end(), bears) &&
           std::all_of(things.begin(), things.end(), [&](auto& thing) { return thing->CheckCommandSingle(order); });
  };
  co_await Until(done);
  co_await NextFrame();
  hideArrows();
  IsTeachSelect = false;
  floor.Clear();
}

// --- Keys ---

static void pressOrder(int fromLast) {
  auto buttons = Wnd_GameMain::get_Instance()->UIInfo->m_thinginfo->m_cmdbnts;
  int at = buttons->get_childCount() - fromLast;
  if (at < 0) return;
  if (auto button = as<UI::Button>(buttons->getChildAt(at))) button->click();
}

// Gives the test that ends a key step. Five names are read directly from the input; the others are
// looked up as bindings, where "stay" means held, "up" means released, and any other state, an
// empty one included, means pressed down.
static std::function<bool()> whenPressed(const Str& name, const Str& state) {
  if (name == "Cancel") return [] { return Input::wentUp(KeyCode::Mouse1); };
  if (name == "F1") return [] { return Input::wentDown(KeyCode::F1); };
  if (name == "F2") return [] { return Input::wentDown(KeyCode::F2); };
  if (name == "LCtrl1") return [] { return Input::held(KeyCode::LeftControl) && Input::wentDown(KeyCode::Alpha1); };
  if (name == "Num1") return [] { return Input::wentDown(KeyCode::Alpha1); };
  return [name, state] {
    auto& keys = *InputMgr::Instance;
    return state == "stay" ? keys.GetInputKey(name)
           : state == "up" ? keys.GetInputKeyUp(name)
                           : keys.GetInputKeyDown(name);
  };
}

// Shows the keys, waits for them and then carries out their effect itself, since the test from
// whenPressed only watches the input.
Task<> TeachingMgr::clickKey(Ref<TeachTask> step) {
  constexpr int Digit = 1;  // keeps the same things as outside lessons
  Str name = step->InputData->InputName;
  auto layer = Wnd_TeachShow::get_Instance();
  auto captions = List<Str>::make();
  auto binding = InputMgr::Instance->GetInputKeyData(name);
  if (binding) {
    // The initial keys are these, or have no effect any more.
    for (auto& keys : {binding->_NewKey1, binding->_NewKey2}) {
      if (!keys || keys.empty()) continue;
      // An empty caption separates two alternative bindings. Keys A and B for the first and C for
      // the second give "A", "B", "", "C"; if the first is missing, no separator is added.
      if (!captions.empty()) captions.Add("");
      for (auto key : keys) captions.Add(InputMgr::KeyToCaption(key));
    }
    layer->ShowTeachPanel(formatText(lessonText(step->TaskDesc), binding->GetKeyCodeStr()), "");
  } else if (name == "LCtrl1") {
    captions = {"LCtrl", "1"};
  } else if (name == "Num1") {
    captions = {"1"};  // that above the letters
  } else {
    captions = {name};
  }
  layer->UIInfo->cover()->set_visible(true);
  layer->ShowInputPanel(captions);
  // Names the one binding that this step is about, so it has to be set before the wait begins.
  InputMgr::Instance->SpecialPermission = name;
  // Selecting stays locked while the step waits, except for Num1.
  UILogicModeBase::SelectLock = name != "Num1";
  NoQuit = false;
  std::function<bool()> done = whenPressed(name, step->InputData->InputState);
  co_await Until(done);
  auto selection = UILogicMgr::Instance->BasicMode;
  if (name == "Cancel") CancelSelect();
  if (name == "F1") pressOrder(1);
  if (name == "F2") pressOrder(2);
  // With several things selected the hotkey gets the whole list, otherwise the single current
  // thing.
  if (name == "LCtrl1" && selection->SelectThings.Count() > 1)
    ThingMgr::Instance->SetHotKey(selection->SelectThings, Digit);
  else if (name == "LCtrl1")
    ThingMgr::Instance->SetHotKey(selection->get_CurSelectThing(), Digit);
  if (name == "Num1") ThingMgr::Instance->Jump2HotKey(Digit);
  // The step leaves selection and input both locked, whatever it had opened for the wait.
  UILogicModeBase::SelectLock = true;
  InputMgr::Instance->set_LockInput(true);
  layer->UIInfo->cover()->set_visible(false);
  layer->HideInputPanel();
  co_await NextFrame();
}

// --- Waiting for work and time ---

Task<> TeachingMgr::waitSeconds(Ref<TeachTask> step) {
  // The game is set going first if it stands still.
  if (!MainManager::Instance->get_Runing()) MainManager::Instance->Play(0, false);
  NoQuit = false;
  for (double left = step->WaitTime; left > 0;) {
    co_await NextFrame();
    // Time spent while InQuit is set is not counted, so the rest of the wait is still due
    // afterwards.
    if (!InQuit) left -= Engine::Time::realDelta();
  }
}

// Waits for work to be finished: the step ends when nothing listed is still outstanding.
Task<> TeachingMgr::waitForOrders(Ref<TeachTask> step) {
  auto things = thingsOf(step->ItemData->Items);
  auto map = World::Instance->map;
  // Cells without a building are passed over, so they do not hold up the step.
  for (int key : step->ItemData->BuildKeys)
    if (auto building = buildingAt(key)) things.emplace_back(building);
  NoQuit = false;
  if (!MainManager::Instance->get_Runing()) MainManager::Instance->Play(0, false);
  std::function<bool()> done = [step, things, map] {
    auto& data = *step->ItemData;
    for (auto& thing : things) {
      // A thing that has vanished in the meantime, for example because it was used up, counts as
      // done.
      if (!thing->IsValid) continue;
      auto building = as<BuildingThing>(thing.get());
      // With an order, a thing holds up the step as long as it still bears that order. Without
      // one, only buildings can: with BuildFinish until they reach the state Working, with
      // BuildingProduceTask until their list of production tasks is empty.
      if (!data.CMD.empty()
              ? thing->CheckCommandSingle(data.CMD) != nullptr
              : building && ((data.BuildFinish > 0 && building->get_BuildingState() != g_emBuildingState::Working) ||
                             (data.BuildingProduceTask > 0 && building->ProduceMachine &&
                              building->ProduceMachine->GetTaskCount() > 0)))
        return false;
    }
    // On these cells it is the command things that must be gone, not the orders of particular
    // things.
    for (int key : data.SpaceKeys)
      for (auto& holder : map->Things->GetThingsAtGrid(key))
        if (holder->ThingType == g_emThingType::CMD && !holder->CheckCommand(data.CMD).empty()) return false;
    return true;
  };
  // The first check comes after 0.2 seconds, then again at that interval. While InQuit is set the
  // step cannot end, even if the work is done.
  do { co_await RealSeconds(0.2); } while (InQuit || !done());
}

// --- Dragging and building ---

// An order has reached all that it was meant for. What was dragged too far is dropped again.
bool TeachingMgr::dragged(const Str& order, const List<Ref<Thing>>& things) {
  auto& logic = *UILogicMgr::Instance;
  auto all = [&](auto&& test) { return std::all_of(things.begin(), things.end(), test); };
  if (order == "Select") {
    // The loop goes over a copy because it removes things from the real selection.
    auto selected = logic.BasicMode->SelectThings.copy();
    for (auto& thing : selected)
      if (!things.Contains(thing)) {
        thing->OnSelected(false);
        logic.BasicMode->SelectThings.Remove(thing);
      }
    // If A and B are wanted and A, B and C were selected, C has just been dropped and this is
    // already true. If B is missing, A stays selected and the player can add B.
    return all([&](auto& thing) { return logic.BasicMode->SelectThings.Contains(thing); });
  }
  // Orders that are not tested as a command on the thing are recognised by their effect: a lock,
  // the actable flag or the state of the building.
  if (order == "EatItem") return all([](auto& thing) { return thing->Lock->get_IsLocked(); });
  if (order == "ActableFalse") return all([](auto& thing) { return !thing->get_Actable(); });
  if (order == "ActableTrue") return all([](auto& thing) { return thing->get_Actable(); });
  if (order == "ReBuild")
    return all([](auto& thing) {
      auto building = as<BuildingThing>(thing.get());
      return building && building->get_BuildingState() == g_emBuildingState::WaitMats;
    });
  if (auto shapes = as<UILogicMode_SelectThingsBase>(logic.GetCurMode())) {
    // While a shape is still being drawn nothing is judged; only one that waits for confirmation
    // is.
    if (!shapes->InWaitConfirm) return false;
    // The shape must cover the cells of all the things, and further cells do no harm. One that
    // misses a thing is cancelled, so that the player draws it anew.
    if (all([&](auto& thing) { return shapes->LastGrid.Contains(thing->Key); })) return true;
    shapes->CancelLastGrind();
    return false;
  }
  return all([&](auto& thing) { return thing->CheckCommandSingle(order); });
}

// Lets the player drag over several things and leaves the decision about the end to dragged, which
// is asked repeatedly with the same list of things.
Task<> TeachingMgr::dragOver(Ref<TeachTask> step) {
  constexpr int MostArrows = 5;
  auto& data = *step->DragingData;
  UILogicModeBase::SelectLock = false;
  IsTeachSelect = true;
  selectitems = List<int>::make();
  if (data.Width > 0 && data.Height > 0 && step->LookKey > 0)
    mask().LockRect(step->LookKey, float(data.Width), float(data.Height), step->framed());
  auto things = List<Ref<Thing>>::make();
  for (auto& thing : thingsOf(data.Items)) {
    things.Add(thing);
    selectitems.Add(thing->ID);
    // The limit counts the ids that the step lists, not the things found: 5 ids give an arrow for
    // each thing found, 6 give none.
    if (data.Items.Count() <= MostArrows) arrowAt(thing->ID, step->direction(Wnd_Arrow::UpperLeft));
  }
  // These four orders set SelectM; the others leave it off.
  SelectM = data.CMD == "Select" || data.CMD == "ReBuild" || data.CMD == "ActableFalse" || data.CMD == "ActableTrue";
  Shift = data.Shift == 1;
  Ctrl = data.Ctrl == 1;
  NoQuit = false;
  // Without an order there is nothing to wait for and the step ends at once.
  if (!data.CMD.empty()) {
    std::function<bool()> done = [step, things] { return dragged(step->DragingData->CMD, things); };
    co_await Until(done);
  }
  SelectM = Shift = Ctrl = IsTeachSelect = false;
}

// Shows the ghosts and waits until the player has planned all of them. False is passed on from
// clickUi when the button to be clicked first was not found.
Task<bool> TeachingMgr::placeBuildings(Ref<TeachTask> step) {
  UILogicModeBase::SelectLock = false;
  SetBlueprintView(step->BlueprintData, step->Dir);
  // If no wanted building is known there are no ghosts, the flag stays down and the last wait ends
  // immediately.
  IsTeachBlueprint = !ghosts_.empty();
  NoQuit = false;
  // Lives until the method returns, so the confirm and move buttons stay open both during the
  // click on the interface and during the placing.
  Permits permits;
  permitBuilding(permits);
  if (step->UiData && !step->UiData->Name.empty() && !co_await clickUi(step)) co_return false;
  UILogicModeBase::SelectLock = false;
  UILogicMgr::Instance->BasicMode->JustThing = 0;
  // The test may run on after other owners have let go of the manager, so it holds a reference of
  // its own.
  Ref<TeachingMgr> keep = this;
  std::function<bool()> placed = [keep] { return !keep->IsTeachBlueprint; };
  co_await Until(placed);
  co_return true;
}

// Follows the drawing of an area frame by frame instead of with a single test, because the confirm
// button may be opened and pointed at only after a shape has been drawn.
Task<> TeachingMgr::drawArea(Ref<TeachTask> step) {
  auto& data = *step->AreaData;
  selectitems = data.Keys.copy();
  IsTeachArea = IsTeachSelect = true;
  if (data.Width >= 1 && data.Height >= 1 && step->LookKey >= 1)
    mask().LockRect(step->LookKey, float(data.Width), float(data.Height), step->framed());
  UILogicModeBase::SelectLock = NoQuit = false;
  Permits permits;
  bool pointed = false;
  for (;;) {
    co_await NextFrame();
    // Repeated in each frame, so the camera is frozen again if something else released it; the end
    // of the method releases it.
    MapCamera::Instance->FreezeCamera(true);
    auto mode = as<UILogicMode_Area>(UILogicMgr::Instance->GetCurMode());
    bool waits = mode && mode->InWaitConfirm;
    // Two things must hold: IsTeachArea has been lowered, and no drawn shape still waits to be
    // confirmed.
    if (!waits && !IsTeachArea) break;
    // The exchange is reached only when a shape waits, so the mask is laid around the confirm
    // button the first time and never again in this step.
    if (!waits || std::exchange(pointed, true)) continue;
    constexpr float Beside = -41.5f;
    auto confirm = Wnd_GameMain::get_Instance()->UIInfo->confirmButton();
    permits.add({confirm});
    mask().LockObject(confirm, {.x = Beside, .y = Beside});
  }
  MapCamera::Instance->FreezeCamera(false);
  mask().Hide();
}

// --- Talismans ---

Task<> TeachingMgr::drawTalisman() {
  mask().Hide();
  UILogicModeBase::SelectLock = NoQuit = false;
  Ref<Wnd_FuPatinter> window = Wnd_FuPatinter::shown();
  if (!window) co_return;
  Permits permits;
  permits.add({window->UIInfo->doneButton()});
  std::function<bool()> closed = [window] { return !window->get_isShowing(); };
  co_await Until(closed);
}

}  // namespace Tolvaran
