#include "debug/inspector/out_profiler.h"

#include <filesystem>

#include "core/files/file_io.h"
#include "core/files/write_fence.h"
#include "debug/inspector/enums/net_cmd.h"
#include "debug/inspector/main_server.h"
#include "debug/inspector/profiler.h"
#include "engine/app/folders.h"

namespace Tolvaran::RemoteDebugger {

namespace fs = std::filesystem;

constexpr int FramesOfFirstCapture = 3;

std::string OutProfiler::m_strSavePath() { return Engine::Folders::user() + "/ProfilerLog"; }

void OutProfiler::Start() {
  makeFolders(m_strSavePath());
  Clear();
  Profiler::setLogFile(m_strSavePath() + "/P1");
  Profiler::enableBinaryLog = Profiler::enabled = true;
  m_bEnable = true;
  // The first one waits for the measuring itself to settle.
  m_StopFrame = m_StopFrame == 0 ? m_Count + FramesOfFirstCapture : m_Count;
}

void OutProfiler::Update() {
  Profiler::frame();
  if (!Profiler::enabled || !m_bEnable || !fs::exists(m_strSavePath())) return;
  if (m_Count == m_StopFrame) {
    Profiler::enableBinaryLog = false;
    Profiler::setLogFile({});
    m_bEnable = false;
    ReadAndSend();
  }
  ++m_Count;
}

void OutProfiler::ReadAndSend() {
  NetServer* server = MainServer::Instance()->server();
  if (!server) return;
  for (auto& entry : fs::directory_iterator(m_strSavePath())) {
    try {
      auto bytes = readFile(entry.path());
      if (!bytes) continue;
      Cmd message(int(bytes->size()));
      message.WriteNetCmd(NetCmd::S2C_ShowProfiler);
      message.WriteByte(*bytes);
      server->SendCommand(message);
    } catch (const std::exception& e) { return server->LogMsgToClient(e.what()); }
  }
}

void OutProfiler::End() {
  Profiler::enabled = m_bEnable = false;
  Clear();
}

void OutProfiler::Clear() {
  Profiler::setLogFile({});
  std::error_code none;
  for (auto& entry : fs::directory_iterator(m_strSavePath(), none)) fs::remove(entry.path());
}

}  // namespace Tolvaran::RemoteDebugger
