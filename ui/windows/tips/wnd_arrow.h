#pragma once
// Shows the player where to click: on a cell, a thing or an element.
#include "ui/bindings/UI_UIArrow.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Wnd_Arrow : public SingletonWindowEx<Wnd_Arrow, UI::InGame::UI_UIArrow> {
  GAME_CLASS(Wnd_Arrow)
 public:
  // From where it points
  enum Direction { Left, UpperLeft, Above, UpperRight, Right, LowerRight, Below, LowerLeft };

  // Each makes a new arrow, which the caller ends with DoHide. It is hidden when the thing isn't on the map.
  static Wnd_Arrow* ShowArrowKey(int key, int dir = 0, float offsetx = 0, float offsety = 0);
  static Ref<Wnd_Arrow> ShowArrow(int id, int dir = 0, float offsetx = 0, float offsety = 0);
  static Wnd_Arrow* ShowArrow(Element* obj, int dir);

  void ArrowPos(Vec3 pos, int dir = 0, float offsetx = 0, float offsety = 0);
  void ArrowThing(int id, int dir = 0, float offsetx = 0, float offsety = 0);
  void ArrowUI(Element* obj, int dir = 0, float fx = 0, float fy = 0);
  void DoHide() { Hide(); }

  void OnUpdate() override;
  void OnHide() override;

 private:
  void appear(int dir, Vec2 offset);

  int ThingID = 0;
  std::optional<Vec3> place_;  // on the map
  Vec2 Offset;
};

}  // namespace Tolvaran
