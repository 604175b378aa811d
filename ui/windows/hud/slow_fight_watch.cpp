/*
 * Measures the frame rate of a fight over stretches of at least 3 seconds and, at 10 frames per
 * second or less, asks whether to draw less. The answer goes to MessageMgr, and the camera is told
 * to refresh its rendering.
 */
#include "ui/windows/hud/slow_fight_watch.h"

#include "assets/tf_mgr.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "save/player_settings.h"
#include "story/messages/message_mgr.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/windows/wnd_message.h"
#include "view/map/map_camera.h"

namespace Tolvaran {

void SlowFightWatch::step(float realSeconds) {
  constexpr int Asking = 2;
  bool watches = GameWatch::Instance()->Mode == g_emGameMode::Fight && !dnotRemindAgain && !dontRemindAgainAllTime &&
                 MessageMgr::Instance->get_InFightN() && PlayerSettings::FightRenderless.get() == Asking;
  ++frames_;
  if (watches && (seconds_ += realSeconds) < AvgFpsDuration) return;
  // `watches` comes first, so nothing is divided by 0 seconds. 27 frames in 3 seconds make 9 and
  // bring up the question; 60 make 20, and a new stretch begins.
  bool slow = watches && float(frames_) / seconds_ <= FpsThreshold;
  frames_ = 0;
  seconds_ = 0;
  if (!slow) return;

  dnotRemindAgain = true;
  auto answered = [](const Str& answer) {
    MessageMgr::Instance->tempFightRenderless = answer == "1";
    if (MapCamera::Instance) MapCamera::Instance->RefreshCameraRender();
  };
  auto question = Wnd_Message::Show(
      TFMgr::Get("当前游戏运行效率较低，是否开启鏖战模式？\n\n[size=14]"
                 "（鏖战模式：关闭场景效果，只保留战斗表现，解决卡顿问题。在设置中可随时开关。）[/size]"),
      Wnd_Message::OkCancelCheckBox, answered, false, {}, Wnd_Message::Message, 0, {}, true);
  question->UIInfo->okWithTick()->set_title(TFMgr::Get("是"));
  question->UIInfo->cancelWithTick()->set_title(TFMgr::Get("否"));
  // The tick is static: it silences later watches too, while dnotRemindAgain silences only this
  // one.
  question->UIInfo->tickBox()->onClick().set(
      [](UI::Event* event) { dontRemindAgainAllTime = as<UI::Button>(event->sender)->get_selected(); });
}

}  // namespace Tolvaran
