#include "debug/inspector/main_server.h"

#include <filesystem>

#include "core/crypto/secret.h"
#include "core/files/file_io.h"
#include "debug/inspector/c2s_handlers.h"
#include "debug/inspector/out_profiler.h"
#include "engine/app/folders.h"

namespace Tolvaran::RemoteDebugger {

constexpr std::chrono::milliseconds PollInterval{200};

static std::string tokenPath() { return Engine::Folders::user() + "/" + MainServer::TokenFile; }

void MainServer::Init(int port) {
  UnInit();
  std::string secret = newSecret();
  auto server = std::make_unique<NetServer>(port, secret);
  writeFile(tokenPath(), secret, 0600);
  net_server = std::move(server);
  C2SHandlers::Init(*net_server);
  KLog::Info("The inspector listens on port {0}; its token is in {1}", net_server->port(), tokenPath());
}

void MainServer::Update() {
  OutProfiler::Update();
  if (!net_server) return;
  net_server->flush();
  auto now = std::chrono::steady_clock::now();
  if (now - _tickNetLast <= PollInterval) return;
  net_server->Update();
  _tickNetLast = now;
}

void MainServer::UnInit() {
  if (!std::exchange(net_server, nullptr)) return;
  std::error_code none;
  std::filesystem::remove(tokenPath(), none);
}

}  // namespace Tolvaran::RemoteDebugger
