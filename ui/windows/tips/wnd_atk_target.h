#pragma once
// The mark over a part of a boss, while the player picks a target: its name and the energy it has left.
#include "ui/bindings/UI_AtkTarget.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Wnd_AtkTarget : public WindowEx<UI::InGame::UI_AtkTarget> {
  GAME_CLASS(Wnd_AtkTarget)
 public:
  static Wnd_AtkTarget* Show(Vec3 position, const Str& name);
  void UpdatePos(Vec3 position);
  void SetState(int s) { UIInfo->m_State->set_selectedIndex(s); }  // 1: the pointer is over it
  void SetLing(float p) { UIInfo->lingBar()->set_fillAmount(p); }

  // Keeps a mark over each part that can be aimed at; none while nothing is aimed.
  static void markParts(bool aiming);
  HIDDEN static Npc* partAt(Vec3 picture);  // whose mark is there

 private:
  Ref<Npc> part_;
};

}  // namespace Tolvaran
