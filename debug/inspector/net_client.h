#pragma once
#include "debug/inspector/cmd_parsing.h"
#include "debug/inspector/frame_socket.h"

namespace Tolvaran::RemoteDebugger {

// The tool's side of the inspector.
class NetClient : public Object {
  GAME_CLASS(NetClient)
 public:
  // Begins to connect. The token is in the game's file "inspector.token".
  void Connect(const Str& host, int port, const Str& token);
  void Disconnect() { tcp_client = nullptr; }
  bool get_IsConnected() const { return tcp_client && tcp_client->isOpen(); }
  HIDDEN void RegisterHandler(NetCmd cmd, CmdHandler handler) { cmd_parser.RegisterHandler(cmd, std::move(handler)); }
  void SendCmd(Cmd* cmd);
  void SendText(NetCmd cmd, const Str& text);  // a message that holds nothing else
  void SendLua(const Str& source);             // to run in the game
  void Update();                               // takes what has arrived

 private:
  std::unique_ptr<FrameSocket> tcp_client;
  bool waiting_ = false;  // for the connection
  CmdParsing cmd_parser;
};

}  // namespace Tolvaran::RemoteDebugger
