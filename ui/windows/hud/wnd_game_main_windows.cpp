// Which windows lie on top: tips over everything, and a grey cover under the one that the player is using.
#include <ranges>

#include "ui/logic/ui_logic_mode_global.h"
#include "ui/windows/hud/top_window.h"
#include "ui/windows/hud/wnd_camera.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/hud/wnd_game_main_back.h"
#include "ui/windows/panels/wnd_tip_pop_panel.h"
#include "ui/windows/wnd_message.h"
#include "uikit/root.h"

namespace Tolvaran {

namespace {

auto& toptipwins = *new List<Ref<Window>>(List<Ref<Window>>::make());

bool closable(Window* window) {
  return window->get_closeButton() || dynamic_cast<IEscOverride*>(window) || as<Wnd_Message>(window);
}

// Modal windows hold the game by themselves if they want to.
bool holdsGame(Window* window) { return closable(window) && !window->clickback && !window->get_modal(); }

void raise(Window* window) {
  if (auto root = window->get_root()) root->setChildIndex(window, root->get_childCount() - 1);
}

}  // namespace

Window* topWindow() {
  auto root = Root::instance();
  for (int i = root->get_childCount(); i-- > 0;)
    if (auto window = as<Window>(root->getChildAt(i)); window && !toptipwins.Contains(window)) return window;
  return nullptr;
}

void Wnd_GameMain::AddTopTipWin(Window* window) {
  if (!window) return;
  if (!toptipwins.Contains(window)) toptipwins.Add(window);
  raise(window);
}

void Wnd_GameMain::RemoveTopTipWin(Window* window) { toptipwins.Remove(window); }

void Wnd_GameMain::ClearTopTips() {
  for (auto& window : toptipwins.copy()) window->Hide();
  toptipwins.Clear();
}

// Nothing is moved while the order is right: each move lays the screen out anew.
void Wnd_GameMain::CheckTopWindow() {
  auto root = Root::instance();
  auto back = wnd_GameMainBack::get_Instance();
  std::vector<Window*> coveredTips;
  bool belowWindow = false, belowModal = false, pause = false;
  LastWin = nullptr;
  for (int i = root->get_childCount(); i-- > 0;) {
    auto window = as<Window>(root->getChildAt(i));
    // The thing tip stays where it was shown: over the window that asked for it, under a later dialog.
    if (!window || window == back || as<Wnd_TipPopPanel>(window)) continue;
    if (toptipwins.Contains(window)) {
      if (belowWindow) coveredTips.push_back(window);
      continue;
    }
    belowWindow = true;
    belowModal |= window->get_modal();
    if (window == this) continue;
    if (!LastWin && !belowModal && closable(window)) LastWin = window;
    pause |= holdsGame(window);
  }

  if (back->get_parent() == root) {
    int at = root->getChildIndex(back);
    int wanted = LastWin ? root->getChildIndex(LastWin) : root->getChildIndex(this) + 1;
    root->setChildIndex(back, at < wanted ? wanted - 1 : wanted);
  }
  for (Window* tip : coveredTips | std::views::reverse)
    if (!root->brokenOut || (as<Wnd_Camera>(tip) && Wnd_Camera::isAllowed())) raise(tip);
  back->DoShow(LastWin, pause);
}

}  // namespace Tolvaran
