#pragma once
#include "debug/inspector/net_server.h"

namespace Tolvaran::RemoteDebugger {

// The inspector of this game: a tool on the same machine looks into the scene, changes it and runs scripts.
class MainServer : public Singleton<MainServer> {
 public:
  // Tools find the token that lets them in in this file of the player's folder.
  static constexpr const char* TokenFile = "inspector.token";

  void Init(int port);
  void Update();  // every frame; looks for messages a few times a second
  void UnInit();
  NetServer* server() const { return net_server.get(); }  // null unless it runs

 private:
  std::unique_ptr<NetServer> net_server;
  std::chrono::steady_clock::time_point _tickNetLast;
};

}  // namespace Tolvaran::RemoteDebugger
