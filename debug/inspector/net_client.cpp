#include "debug/inspector/net_client.h"

#include <netdb.h>
#include <sys/socket.h>

#include "core/crypto/crypto.h"
#include "debug/inspector/enums/cmd_exec_result.h"
#include "debug/inspector/enums/net_cmd.h"
#include "debug/inspector/s2c_handlers.h"

namespace Tolvaran::RemoteDebugger {

constexpr size_t LargestAnswer = 1 << 30;

void NetClient::Connect(const Str& host, int port, const Str& token) {
  if (get_IsConnected()) return;
  addrinfo wish{.ai_flags = AI_NUMERICSERV, .ai_family = AF_INET, .ai_socktype = SOCK_STREAM};
  addrinfo* found = nullptr;
  int error = ::getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wish, &found);
  if (error != 0) throw std::runtime_error(host.str() + ": " + ::gai_strerror(error));
  int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  bool begun = socket >= 0 && (::connect(socket, found->ai_addr, found->ai_addrlen) == 0 || errno == EINPROGRESS);
  ::freeaddrinfo(found);
  tcp_client = std::make_unique<FrameSocket>(socket, LargestAnswer);
  if (!begun) {
    Disconnect();
    throw std::runtime_error("no connection to " + host.str());
  }
  waiting_ = true;
  S2CHandlers::Init(*this);
  SendText(NetCmd::C2S_CustomCmd, "Auth " + token);
}

void NetClient::SendCmd(Cmd* cmd) {
  if (tcp_client) tcp_client->send(cmd->written());
}

void NetClient::SendText(NetCmd cmd, const Str& text) {
  Cmd message(int(text.size()));
  message.WriteNetCmd(cmd);
  message.WriteString(text);
  SendCmd(&message);
}

void NetClient::SendLua(const Str& source) { SendText(NetCmd::C2S_LoadLuaCode, Base64::Encode(source)); }

void NetClient::Update() {
  if (!tcp_client) return;
  tcp_client->flush();
  if (waiting_ && (!tcp_client->isOpen() || tcp_client->waiting() == 0)) {
    waiting_ = false;
    tcp_client->isOpen() ? KLog::Info("connect successfully") : KLog::Err("no game answers there");
  }
  while (auto body = tcp_client->take()) {
    Cmd message(std::move(*body));
    CmdExecResult result = cmd_parser.Execute(message);
    if (result == CmdExecResult::HandlerNotFound) KLog::Warn("net cmd unknown");
    if (result == CmdExecResult::Failed) KLog::Warn("net cmd execution failed");
  }
}

}  // namespace Tolvaran::RemoteDebugger

#include "debug/inspector/net_client.inc"
