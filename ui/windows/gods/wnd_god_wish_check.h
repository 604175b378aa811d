/*
 * Declares the window for a single wish, which ShowWish opens for a god's person and a wish id;
 * the references to god and offer are held only while it is in use.
 */
#pragma once
#include "ui/bindings/UI_WindowGodWishCheck.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class GodPractice;
class GodWishOffer;
class Npc;
class NpcRolepaintUI;

// One wish of a believer, to be granted or refused.
class Wnd_GodWishCheck : public SingletonWindowEx<Wnd_GodWishCheck, UI::InGame::UI_WindowGodWishCheck> {
  GAME_CLASS(Wnd_GodWishCheck)
 public:
  // Null once the window is hidden, or if the wish yields no offer.
  Ref<GodWishOffer> offer;

  void ShowWish(Npc* n, int i);

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  void showBeliever();

  Ref<GodPractice> god_;
  int id = 0;
  Ref<NpcRolepaintUI> rp;
};

}  // namespace Tolvaran
