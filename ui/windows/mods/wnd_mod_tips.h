#pragma once
#include "ui/bindings/UI_ModTips.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// A notice that the player accepts or refuses, and may ask never to see again.
class Wnd_ModTips : public WindowEx<UI::InGame::UI_ModTips> {
  GAME_CLASS(Wnd_ModTips)
 public:
  using Answer = Action<int, bool>;  // 1 for accepted; whether the box is ticked

  static inline Ref<Wnd_ModTips> Newest;
  static Wnd_ModTips* DoShow(const Str& txt, const Answer& action, const Str& head = {});

  void OnInit() override;
  void OnHide() override;

 private:
  void answer(int accepted, bool ticked);

  Answer m_backaction;
};

}  // namespace Tolvaran
