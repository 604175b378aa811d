#pragma once
#include "ui/bindings/UI_Tip_Mouse.h"
#include "ui/framework/window.h"

namespace Tolvaran {

// A few words that follow the pointer or stick to a place of the map: the size of what is dragged.
class Wnd_TipMouse : public Window {
  GAME_CLASS(Wnd_TipMouse)
 public:
  static Wnd_TipMouse* get_Instance();
  Ref<UI::InGame::UI_Tip_Mouse> UIInfo;

  using Window::Show;
  void Show(const Str& tip);  // beside the pointer, until SetPos
  void SetPos(Vec3 place);

  void OnInit() override;
  void OnUpdate() override;

 private:
  std::optional<Vec3> targetpos;
};

}  // namespace Tolvaran
