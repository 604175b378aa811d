/*
 * Places the arrows, the drag handle and the rotate button around a building that is being placed,
 * and turns clicks and drags into moves by whole cells. bind hooks up the buttons; step then runs
 * with the current outline, sets positions afresh and lets keepWithin correct them. A drag lives
 * in grabbed_, measured against begin_, which step renews.
 */
#include "ui/windows/hud/arrow_buttons.h"

#include "engine/input/input.h"
#include "engine/visual/camera.h"
#include "ui/bindings/UI_BuildingMove.h"
#include "ui/bindings/UI_GameMainList.h"
#include "ui/bindings/UI_Panel_HeadMsg.h"
#include "ui/framework/windows_at.h"
#include "ui/logic/mode_screen.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_select_things_base.h"

namespace Tolvaran {

using Screen = UI::InGame::UI_WindowGameMain;

static Vec2 pointerOnMap() { return Engine::Camera::main()->screenToWorld(Engine::Input::pointer()).xy(); }

void ArrowButtons::moveBy(Vec3 cells) {
  // In any other mode, or with no distance to go, nothing happens.
  auto mode = as<UILogicMode_SelectThingsBase>(UILogicMgr::Instance->GetCurMode());
  if (mode && cells != Vec3()) mode->MoveBuildPos(cells);
}

void ArrowButtons::bind(Screen& screen) {
  screen.moveUp()->onClick().add([] { moveBy({0, 1}); });
  screen.moveDown()->onClick().add([] { moveBy({0, -1}); });
  screen.moveLeft()->onClick().add([] { moveBy({-1, 0}); });
  screen.moveRight()->onClick().add([] { moveBy({1, 0}); });
  // Keeps the distance between the pointer and the building's begin, so the building doesn't jump
  // to the pointer when it is seized.
  screen.dragHandle()->onTouchBegin().add([this] { grabbed_ = pointerOnMap() - begin_; });
}

constexpr float BesideArrow = 75, BelowArrow = 25;

// Around a building in sight they stay within reach: at the edge and at the build menu they move in together.
static void keepWithin(Screen& screen) {
  constexpr float FromBuilding = 60;
  // The lower group may go down to the edge, the upper one stays a row above it.
  const std::initializer_list<UI::Element*> lower{screen.moveDown(), screen.dragHandle(), screen.rotateButton()},
      upper{screen.moveUp(), screen.moveLeft(), screen.moveRight()};
  auto middleOf = [](const UI::Element& button) {
    return Vec2{button.get_x() + button.get_width() / 2, button.get_y() + button.get_height() / 2};
  };
  const float size = screen.moveDown()->get_height();
  // The building's box is estimated from the middles of the four arrows, moved 60 inwards. Screen
  // y grows downwards, so the up arrow gives the smaller value.
  const Vec2 from{middleOf(*screen.moveLeft()).x + FromBuilding, middleOf(*screen.moveUp()).y + FromBuilding},
      to{middleOf(*screen.moveRight()).x - FromBuilding, middleOf(*screen.moveDown()).y - FromBuilding};

  Rect free{0, 0, screen.get_width(), screen.get_height()};
  if (const auto& menu = *screen.m_MainList; menu.get_visible()) {
    const float end = menu.get_x() + menu.get_width();
    const UI::Element& tools = *menu.drawRow();  // they stand on it, at the left
    const bool isBesideTools = screen.moveLeft()->get_x() < menu.get_x() + tools.get_x() + tools.get_width();
    // A building whose middle is left of the menu's end has to stay above the menu, and above its
    // tools if the left arrow reaches over them. One further right only has to keep clear of the
    // menu's side, and only if its lower buttons reach that deep.
    if ((from.x + to.x) / 2 < end)
      free.height = menu.get_y() + (tools.get_visible() && isBesideTools ? tools.get_y() : 0);
    else if (screen.dragHandle()->get_y() + size > menu.get_y())
      free = {end, 0, free.width - end, free.height};
  }
  // The building is out of sight, so its buttons may leave with it.
  if (!free.overlaps({from.x, from.y, to.x - from.x, to.y - from.y})) return;

  float left = free.x, right = free.right();
  for (auto buttons : {lower, upper})
    for (auto button : buttons) {
      left = std::min(left, button->get_x());
      right = std::max(right, button->get_x() + button->get_width());
    }
  // One shift for all keeps the buttons in formation. If the leftmost is at -40 and none sticks
  // out at the right, aside is 40; if both sides stick out, the two parts work against each other.
  // The limit is 100 for a size of 50.
  const float most = BesideArrow + size / 2, aside = std::clamp(free.x - left + free.right() - right, -most, most);
  auto move = [&](UI::Element& button, float lowest) {
    button.setPosition(button.get_x() + aside, std::min(button.get_y(), lowest));
  };
  for (auto button : lower) move(*button, free.bottom() - size);
  const auto& head = *screen.m_HeadMsg;
  const Rect line = boxOf(head);
  for (auto button : upper) {
    // Leaves one row free below for the lower group.
    move(*button, free.bottom() - 2 * size);
    // What is to be done stands in the line at the top.
    if (head.get_visible() && line.overlaps({button->get_x(), button->get_y(), size, size}))
      button->set_y(line.bottom());
  }
}

void ArrowButtons::step(Screen& screen, const std::optional<MapArrows>& around) {
  screen.moveUp()->set_visible(around && around->upright);
  screen.moveDown()->set_visible(around && around->upright);
  screen.moveLeft()->set_visible(around && around->sideways);
  screen.moveRight()->set_visible(around && around->sideways);
  screen.dragHandle()->set_visible(around && around->handle);
  // With nothing to place, a drag that was under way ends too.
  if (!around) return grabbed_.reset();

  begin_ = around->begin;
  const Vec2 middle = (around->low + around->high) / 2;
  auto place = [](UI::Element& button, float x, float y) {
    const Vec2 at = ModeScreen::placeOnScreen({x, y});
    button.setPosition(at.x - button.get_width() / 2, at.y - button.get_height() / 2);
  };
  place(*screen.moveUp(), middle.x, around->high.y);
  place(*screen.moveDown(), middle.x, around->low.y);
  place(*screen.moveLeft(), around->low.x, middle.y);
  place(*screen.moveRight(), around->high.x, middle.y);
  const Vec2 down{screen.moveDown()->get_x(), screen.moveDown()->get_y() + BelowArrow};
  screen.dragHandle()->setPosition(down.x + BesideArrow, down.y);
  screen.rotateButton()->setPosition(down.x - BesideArrow, down.y);
  // Needs all positions set, since it reads the building's box and the outermost buttons from
  // them.
  keepWithin(screen);

  if (!grabbed_) return;
  // With the begin at 10, a hold of 0.5 and the pointer at 12.2 the way is 1.7, so the building
  // moves 2 cells. Less than half a cell rounds to nothing and waits for more.
  const Vec2 way = pointerOnMap() - *grabbed_ - begin_;
  moveBy({std::round(way.x), std::round(way.y)});
  // Checked after the move, so the last bit of the drag still counts.
  if (!Engine::Input::held(Engine::KeyCode::Mouse0)) grabbed_.reset();
}

}  // namespace Tolvaran
