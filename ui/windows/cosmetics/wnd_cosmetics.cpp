/*
 * Puts the cosmetics panel into a framed, modal window and, outside a game, loads thing and NPC
 * definitions for as long as it is shown. They are loaded before the panel opens and released
 * after it has closed.
 */
#include "ui/windows/cosmetics/wnd_cosmetics.h"

#include "assets/tf_mgr.h"
#include "game/game_watch.h"
#include "npc/population/npc_mgr.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

// The menu reads none by itself.
struct Wnd_Cosmetics::Definitions {
  Definitions() {
    things->InitConfig();
    people->InitConfig();
  }
  ~Definitions() {
    things->Destroy();
    people->Destroy();
  }
  Ref<ThingMgr> things = make<ThingMgr>();
  Ref<NpcMgr> people = make<NpcMgr>();
};

// The panel has no frame of its own.
void Wnd_Cosmetics::OnInit() {
  SingletonWindowEx::OnInit();
  auto frame = UI::InGame::UI_WindowFrame::CreateInstance();
  frame->set_title(TFMgr::Get("装扮"));
  frame->setSize(UIInfo->get_width(), UIInfo->get_height());
  if (auto closing = frame->getController("hasClose")) closing->set_selectedIndex(1);
  // Index 0 puts the frame behind the panel's own content.
  UIInfo->addChildAt(frame, 0);
  useFrame(this, frame);
  set_modal(true);
  panel = new Panel_Cosmetics(UIInfo);
}

void Wnd_Cosmetics::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  CenterOn(Root::instance(), true);
  // Showing the window again while it holds definitions does not load them twice.
  if (!GameWatch::get_InGame() && !definitions_) definitions_ = std::make_shared<Definitions>();
  panel->Show();
}

void Wnd_Cosmetics::OnHide() {
  // The panel is no window itself, so the hiding is passed on by hand.
  if (panel->IsShowing) panel->OnHide();
  definitions_ = nullptr;
  SingletonWindowEx::OnHide();
}

}  // namespace Tolvaran

#include "ui/windows/cosmetics/wnd_cosmetics.inc"
