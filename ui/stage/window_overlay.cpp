/*
 * Puts the labels, speech bubbles and steering of the map views on screen by way of the window
 * classes. A bubble is looked up by the thing it belongs to, and a click action on its face marks
 * it as a question; showQuestion and hideQuestion tell questions from plain speech by that alone.
 * Bubbles need the main game window to be ready.
 */
#include "ui/stage/window_overlay.h"

#include "engine/scene/scene_object.h"
#include "npc/npc.h"
#include "things/thing.h"
#include "ui/bindings/UI_item_face.h"
#include "ui/framework/input_mgr.h"
#include "ui/labels/thing_hud.h"
#include "ui/stage/camera_steering.h"
#include "ui/windows/beasts/wnd_ls_train.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/hud/wnd_game_speed_btn.h"
#include "ui/windows/tips/wnd_dialogbox_window.h"

namespace Tolvaran {

Ref<Object> WindowOverlay::makeLabel(Thing* thing) { return new ThingHUD(thing); }
void WindowOverlay::updateLabels(float dt) { ThingHUD::UpdateAll(dt); }
void WindowOverlay::clearLabels() { ThingHUD::Clear(); }

void WindowOverlay::showSpeech(Thing* thing, const Str& text, float seconds) {
  if (Wnd_GameMain::get_Ready()) Wnd_DialogboxWindow::Get(text, thing, seconds);
}

void WindowOverlay::showQuestion(Thing* beast, const Str& text, int level, float timeLeft) {
  constexpr int WithFace = 1;
  if (!Wnd_GameMain::get_Ready()) return;
  Wnd_DialogboxWindow* bubble = Wnd_DialogboxWindow::Find(beast);
  // An open question is kept and just gets its face refreshed; text is used when a bubble is made.
  if (!bubble || !bubble->clickface) {
    bubble = Wnd_DialogboxWindow::Get(text, beast, -1, 0, 1, WithFace);
    if (!bubble) return;
    // The Ref keeps the person alive for a click that may come much later.
    bubble->clickface = [asking = Ref(as<Npc>(beast))] { Wnd_LsTrain::ShowNpc(asking); };
  }
  auto& face = *bubble->DialogboxWindow->m_face;
  // Levels count from 1, pages from 0: level 3 shows page 2, levels 1 and 0 both show page 0.
  face.m_Kind->set_selectedIndex(std::max(level - 1, 0));
  face.timeLeft()->set_visible(true);
  face.timeLeft()->set_fillMethod(UI::FillMethod::Radial);
  face.timeLeft()->set_fillAmount(timeLeft);
}

void WindowOverlay::hideQuestion(Thing* beast) {
  if (auto bubble = Wnd_DialogboxWindow::Find(beast); bubble && bubble->clickface) bubble->DoDispose();
}

void WindowOverlay::steer(Engine::SceneObject& camera) { camera.add<CameraSteering>(); }

void WindowOverlay::lockKeys(bool locked) {
  if (InputMgr::Instance) InputMgr::Instance->set_LockInput(locked);
}

bool WindowOverlay::hidesTheMap() const { return Wnd_GameSpeedBtn::get_InTopSpeedMode(); }

bool WindowOverlay::isHidden() const { return !UI::Root::instance()->get_visible(); }

}  // namespace Tolvaran
