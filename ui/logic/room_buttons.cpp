#include "ui/logic/room_buttons.h"
#include "defs/thing_def.h"
#include "engine/input/pointer.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/grid_mgr.h"
#include "things/thing.h"
#include "ui/bindings/UI_AutoBuildBtn.h"
#include "ui/logic/mode_screen.h"
#include "uikit/package.h"

namespace Tolvaran {

// A floor's stands in the middle of the room, a roof's on its upper left corner. 0: it has none.
static int buttonCell(AreaRoom& room, bool onWalls) {
  std::vector<int> cells(room.m_lisGrids.begin(), room.m_lisGrids.end());
  if (onWalls) {
    cells.clear();
    for (auto& wall : room.m_lisWalls)
      if (wall) cells.push_back(wall->Key);
  }
  if (cells.empty()) return 0;
  std::sort(cells.begin(), cells.end(), std::greater());
  int side = GridMgr::Inst->Size;
  return onWalls ? *std::min_element(cells.begin(), cells.end(), [side](int a, int b) { return a % side < b % side; })
                 : cells[(cells.size() - 1) / 2];
}

// Who draws a frame round the whole room begins at its corner, where the button is.
static void passDragsOn(UI::Component& button) {
  button.set_draggable(true);
  button.on(UI::EventType::DragStart).add([](UI::Event* event) {
    event->preventDefault();  // it stays where it is
    Engine::Pointer::passOn(event->touchId);
  });
}

void RoomButtons::show(ThingDef* stuff, bool onWalls, const Action<int>& fill) {
  clear();
  auto holder = ModeScreen::holderOfMapButtons();
  if (!holder) return;
  for (auto& area : AreaMgr::Instance->GetAreas("Room")) {
    int key = as<AreaRoom>(area) ? buttonCell(*as<AreaRoom>(area), onWalls) : 0;
    if (!key) continue;
    Ref<UI::Component> button = UI::Package::create("AutoBuildBtn");
    if (stuff) button->set_icon("thing://" + std::to_string(int(stuff->Type)) + "," + stuff->Name.str() + ",");
    button->onClick().add([fill, id = area->ID] { fill(id); });
    passDragsOn(*button);
    holder->addChild(button);
    buttons_.push_back({key, button});
  }
  follow();
}

void RoomButtons::follow() {
  for (auto& [key, button] : buttons_) {
    Vec2 at = ModeScreen::placeOnScreen(GridMgr::Inst->Grid2Pos(key));
    button->setPosition(at.x - button->get_width() / 2, at.y - button->get_height() / 2);
  }
}

void RoomButtons::clear() {
  for (auto& room : std::exchange(buttons_, {})) room.Btn->Dispose();
}

}  // namespace Tolvaran
