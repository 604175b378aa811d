// The bubble in which a spirit beast asks what the player thinks of a deed.
#include "npc/npc.h"
#include "ui/bindings/UI_item_face.h"
#include "ui/framework/window_by_name.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/tips/wnd_dialogbox_window.h"
#include "view/npc/npc_view.h"

namespace Tolvaran {

constexpr int WithFace = 1;

// May be called again and again: a question that is already open is found by its clickface, and
// only its face is refreshed.
void NpcView::ShowQuestion(const Str& text, int level, float timeLeft) {
  if (!Wnd_GameMain::get_Ready()) return;
  Wnd_DialogboxWindow* bubble = Wnd_DialogboxWindow::Find(&npc());
  if (!bubble || !bubble->clickface) {
    bubble = Wnd_DialogboxWindow::Get(text, &npc(), -1, 0, 1, WithFace);
    if (!bubble) return;
    // The handler holds a Ref, so the beast outlives the bubble that points to it.
    bubble->clickface = [beast = Ref<Npc>(&npc())] { showWindow("Wnd_LsTrain", {Value(beast.get())}); };
  }
  auto& face = *bubble->DialogboxWindow->m_face;
  // Levels 0 and 1 both show the first face.
  face.m_Kind->set_selectedIndex(std::max(level - 1, 0));
  face.m_n8->set_fillAmount(timeLeft);
}

void NpcView::HideQuestion() {
  // Bubbles without a clickface are other talk and stay open.
  if (auto bubble = Wnd_DialogboxWindow::Find(&npc()); bubble && bubble->clickface) bubble->DoDispose();
}

}  // namespace Tolvaran
