/*
 * Counts the frames of an object in windows of at least one second, then sends the mean rate and
 * frame time to the tool. Start resets the counters and enables the component; onFrame counts
 * until the time is up, and Stop reports and disables it.
 */
#include "debug/switches/fps_count.h"

#include "debug/inspector/enums/net_cmd.h"
#include "debug/inspector/main_server.h"
#include "engine/scene/scene_object.h"

namespace Tolvaran {

using namespace RemoteDebugger;
using namespace std::chrono_literals;
using Milliseconds = std::chrono::duration<double, std::milli>;

void FpsCount::Start(Engine::SceneObject* go) {
  auto count = go->get<FpsCount>();
  if (!count) count = go->add<FpsCount>();
  count->restart();
}

void FpsCount::restart() {
  d_TotalFps = i_FrameCount = i_TotalFrameCount = i_SecondCount = 0;
  t_Begin = t_Last = Clock::now();
  setEnabled(true);
}

void FpsCount::onFrame() {
  GetFrameTime();
  if (Clock::now() - t_Begin > 15s) Stop();
}

void FpsCount::GetFrameTime() {
  ++i_FrameCount;
  ++i_TotalFrameCount;
  auto now = Clock::now();
  if (now - t_Last < 1s) return;
  // Scaled by the window's real length: 63 frames in 1050 ms count as 60.
  d_TotalFps += i_FrameCount * 1000 / Milliseconds(now - t_Last).count();
  i_FrameCount = 0;
  ++i_SecondCount;
  t_Last = now;
}

void FpsCount::Stop() {
  // A measurement without a finished window sends nothing, which also keeps the mean from dividing
  // by zero.
  if (NetServer* server = MainServer::Instance()->server(); server && i_SecondCount > 0) {
    double frameTime = Milliseconds(Clock::now() - t_Begin).count() / i_TotalFrameCount;
    // A mean of 60 and 16.67 ms give "60.0|17".
    std::string text = formatText("{0:F1}|{1:F0}", d_TotalFps / i_SecondCount, frameTime);
    Cmd message(int(text.size()));
    message.WriteNetCmd(NetCmd::S2C_ShowFPS);
    message.WriteString(text);
    server->SendCommand(message);
  }
  setEnabled(false);
}

}  // namespace Tolvaran

#include "debug/switches/fps_count.inc"
