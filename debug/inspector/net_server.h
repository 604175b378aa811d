#pragma once
#include "debug/inspector/cmd_parsing.h"
#include "debug/inspector/frame_socket.h"

namespace Tolvaran::RemoteDebugger {

// The game's side of the inspector. Only programs of this machine reach it, and only those that know its secret: the
// first message of a connection must be the custom command "Auth SECRET". It then takes the place of the one before.
class NetServer {
 public:
  NetServer(int port, std::string secret);  // port 0: any free one; throws std::system_error if it can't be had
  ~NetServer();

  int port() const;
  bool hasClient() const { return tcp_client && tcp_client->isOpen(); }
  void RegisterHandler(NetCmd cmd, CmdHandler handler) { cmd_parser.RegisterHandler(cmd, std::move(handler)); }
  void Update();                     // answers everything that has arrived
  void flush();                      // goes on with answers that were too long to be sent at once
  void SendCommand(const Cmd& cmd);  // to nobody, if there is no client
  void LogMsgToClient(std::string_view szMsg);

 private:
  struct Stranger {
    std::unique_ptr<FrameSocket> socket;
    std::chrono::steady_clock::time_point came;
  };
  void accept();
  void admit();
  bool knowsSecret(const std::string& body) const;
  void answer(std::string body);

  int tcp_listener = -1;
  const std::string secret_;
  std::vector<Stranger> strangers_;  // they have said nothing yet
  std::unique_ptr<FrameSocket> tcp_client;
  CmdParsing cmd_parser;
};

}  // namespace Tolvaran::RemoteDebugger
