#include "ui/windows/hud/arrow_buttons.h"

#include "engine/input/input.h"
#include "engine/visual/camera.h"
#include "ui/bindings/UI_BuildingMove.h"
#include "ui/bindings/UI_GameMainList.h"
#include "ui/logic/mode_screen.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_select_things_base.h"

namespace Tolvaran {

using Screen = UI::InGame::UI_WindowGameMain;

static Vec2 pointerOnMap() { return Engine::Camera::main()->screenToWorld(Engine::Input::pointer()).xy(); }

void ArrowButtons::moveBy(Vec3 cells) {
  auto mode = as<UILogicMode_SelectThingsBase>(UILogicMgr::Instance->GetCurMode());
  if (mode && cells != Vec3()) mode->MoveBuildPos(cells);
}

void ArrowButtons::bind(Screen& screen) {
  screen.moveUp()->onClick().add([] { moveBy({0, 1}); });
  screen.moveDown()->onClick().add([] { moveBy({0, -1}); });
  screen.moveLeft()->onClick().add([] { moveBy({-1, 0}); });
  screen.moveRight()->onClick().add([] { moveBy({1, 0}); });
  screen.dragHandle()->onTouchBegin().add([this] { grabbed_ = pointerOnMap() - begin_; });
}

// At the edge they move inwards together.
static void keepWithin(Screen& screen) {
  const std::initializer_list<UI::Element*> all{screen.moveUp(),    screen.moveDown(),   screen.moveLeft(),
                                                screen.moveRight(), screen.dragHandle(), screen.rotateButton()};
  float left = 0, right = screen.get_width();
  for (auto button : all) {
    left = std::min(left, button->get_x());
    right = std::max(right, button->get_x() + button->get_width());
  }
  for (auto button : all) button->set_x(button->get_x() - left - (right - screen.get_width()));
}

void ArrowButtons::step(Screen& screen, const std::optional<MapArrows>& around) {
  screen.moveUp()->set_visible(around && around->upright);
  screen.moveDown()->set_visible(around && around->upright);
  screen.moveLeft()->set_visible(around && around->sideways);
  screen.moveRight()->set_visible(around && around->sideways);
  screen.dragHandle()->set_visible(around && around->handle);
  if (!around) return grabbed_.reset();

  begin_ = around->begin;
  const Vec2 middle = (around->low + around->high) / 2;
  constexpr float BesideArrow = 75, BelowArrow = 25;
  const auto& menu = *screen.m_MainList;
  const float left = std::min(ModeScreen::placeOnScreen({around->low.x, middle.y}).x,
                              ModeScreen::placeOnScreen({middle.x, middle.y}).x - BesideArrow) -
                     screen.moveLeft()->get_width() / 2;
  const bool aboveMenu = menu.get_visible() && left < menu.get_x() + menu.get_width();
  const float bottom = aboveMenu ? menu.get_y() : screen.get_height();
  const float lowest = bottom - screen.dragHandle()->get_height(), above = lowest - screen.dragHandle()->get_height();
  auto place = [](UI::Element& button, float x, float y, float lowest) {
    const Vec2 at = ModeScreen::placeOnScreen({x, y});
    button.setPosition(at.x - button.get_width() / 2, std::min(at.y - button.get_height() / 2, lowest));
  };
  place(*screen.moveUp(), middle.x, around->high.y, above);
  place(*screen.moveDown(), middle.x, around->low.y, lowest);
  place(*screen.moveLeft(), around->low.x, middle.y, above);
  place(*screen.moveRight(), around->high.x, middle.y, above);
  const Vec2 down{screen.moveDown()->get_x(), std::min(screen.moveDown()->get_y() + BelowArrow, lowest)};
  screen.dragHandle()->setPosition(down.x + BesideArrow, down.y);
  screen.rotateButton()->setPosition(down.x - BesideArrow, down.y);
  keepWithin(screen);

  if (!grabbed_) return;
  const Vec2 way = pointerOnMap() - *grabbed_ - begin_;
  moveBy({std::round(way.x), std::round(way.y)});
  if (!Engine::Input::held(Engine::KeyCode::Mouse0)) grabbed_.reset();
}

}  // namespace Tolvaran
