#include "debug/inspector/net_server.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <openssl/crypto.h>
#include <sys/socket.h>
#include <unistd.h>

#include <system_error>

#include "debug/inspector/enums/cmd_exec_result.h"
#include "debug/inspector/enums/net_cmd.h"

namespace Tolvaran::RemoteDebugger {

namespace {

constexpr size_t MostStrangers = 8, LongestGreeting = 256;
constexpr std::chrono::seconds Patience{10};

void check(int result, const char* what) {
  if (result < 0) throw std::system_error(errno, std::generic_category(), what);
}

}  // namespace

NetServer::NetServer(int port, std::string secret) : secret_(std::move(secret)) {
  tcp_listener = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  check(tcp_listener, "a socket for the inspector");
  try {
    int yes = 1;
    ::setsockopt(tcp_listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    check(::bind(tcp_listener, reinterpret_cast<sockaddr*>(&address), sizeof address), "the inspector's port");
    check(::listen(tcp_listener, MostStrangers), "the inspector's port");
  } catch (...) {
    ::close(tcp_listener);
    throw;
  }
}

NetServer::~NetServer() { ::close(tcp_listener); }

int NetServer::port() const {
  sockaddr_in address{};
  socklen_t size = sizeof address;
  ::getsockname(tcp_listener, reinterpret_cast<sockaddr*>(&address), &size);
  return ntohs(address.sin_port);
}

void NetServer::accept() {
  auto now = std::chrono::steady_clock::now();
  std::erase_if(strangers_, [&](const Stranger& s) { return !s.socket->isOpen() || now - s.came > Patience; });
  for (int socket; (socket = ::accept4(tcp_listener, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC)) >= 0;) {
    if (strangers_.size() == MostStrangers) strangers_.erase(strangers_.begin());
    strangers_.push_back({std::make_unique<FrameSocket>(socket, LongestGreeting), now});
  }
}

bool NetServer::knowsSecret(const std::string& body) const try {
  Cmd greeting(body);
  if (greeting.ReadNetCmd() != NetCmd::C2S_CustomCmd) return false;
  std::string given = greeting.ReadString().str(), wanted = "Auth " + secret_;
  return given.size() == wanted.size() && CRYPTO_memcmp(given.data(), wanted.data(), wanted.size()) == 0;
} catch (const CmdIOError&) { return false; }

void NetServer::admit() {
  for (Stranger& stranger : strangers_) {
    auto greeting = stranger.socket->take();
    if (!greeting) continue;
    if (knowsSecret(*greeting)) {
      stranger.socket->setLargestFrame(Cmd::BUFFER_SIZE);
      std::swap(tcp_client, stranger.socket);
      KLog::Info("Inspector: a tool has connected");
    } else {
      KLog::Warn("Inspector: a connection without the right token was refused");
    }
    if (stranger.socket) stranger.socket->close();
  }
  std::erase_if(strangers_, [](const Stranger& s) { return !s.socket || !s.socket->isOpen(); });
}

void NetServer::Update() {
  accept();
  admit();
  // While a client leaves too many answers unread, its further requests wait.
  while (hasClient() && tcp_client->waiting() < size_t(Cmd::BUFFER_SIZE)) {
    auto body = tcp_client->take();
    if (!body) return;
    answer(std::move(*body));
  }
}

void NetServer::answer(std::string body) {
  Cmd request(std::move(body));
  switch (cmd_parser.Execute(request)) {
    case CmdExecResult::Failed: return LogMsgToClient("net cmd execution failed");
    case CmdExecResult::HandlerNotFound: return LogMsgToClient("net cmd unknown, handler not find");
    case CmdExecResult::Succ: return;
  }
}

void NetServer::flush() {
  if (tcp_client) tcp_client->flush();
}

void NetServer::SendCommand(const Cmd& cmd) {
  if (tcp_client) tcp_client->send(cmd.written());
}

void NetServer::LogMsgToClient(std::string_view szMsg) {
  Cmd message(int(szMsg.size()));
  message.WriteNetCmd(NetCmd::S2C_Log);
  message.WriteString(szMsg);
  SendCommand(message);
}

}  // namespace Tolvaran::RemoteDebugger
