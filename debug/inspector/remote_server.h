#pragma once
#include "engine/scene/component.h"

namespace Tolvaran::RemoteDebugger {

// Keeps the inspector running while scenes come and go.
class RemoteServer : public Engine::Component {
  GAME_CLASS(RemoteServer)
 public:
  static constexpr int DefaultPort = 4996;
  static constexpr const char* ObjectName = "RemoteDebugger";

  int port = DefaultPort;

  // For developers only: without the test switch it stays closed, and says so.
  HIDDEN static void start(int port);

 protected:
  void onCreate() override;
  void onFrame() override;
  void onDestroy() override;
};

}  // namespace Tolvaran::RemoteDebugger
