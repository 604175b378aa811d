#include "ui/stage/window_overlay.h"

#include "engine/scene/scene_object.h"
#include "things/thing.h"
#include "ui/framework/input_mgr.h"
#include "ui/labels/thing_hud.h"
#include "ui/stage/camera_steering.h"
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

void WindowOverlay::steer(Engine::SceneObject& camera) { camera.add<CameraSteering>(); }

void WindowOverlay::lockKeys(bool locked) {
  if (InputMgr::Instance) InputMgr::Instance->set_LockInput(locked);
}

bool WindowOverlay::hidesTheMap() const { return Wnd_GameSpeedBtn::get_InTopSpeedMode(); }

}  // namespace Tolvaran
