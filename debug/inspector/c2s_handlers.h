#pragma once
#include "debug/inspector/game_obj.h"
#include "debug/inspector/net_server.h"

namespace Tolvaran::RemoteDebugger {

// What the tool can ask of the game. Each answers whether it went well.
class C2SHandlers {
 public:
  static void Init(NetServer& net_server);

 private:
  using Handler = bool (C2SHandlers::*)(Cmd&);
  explicit C2SHandlers(NetServer& net_server) : net_server(net_server) {}

  bool C2S_QueryAllObjs(Cmd&);
  bool C2S_SetObjectActive(Cmd&);
  bool C2S_SetObjectLayer(Cmd&);
  bool C2S_QueryComponents(Cmd&);
  bool C2S_GetComponentProperty(Cmd&);
  bool C2S_EnableComponent(Cmd&);
  bool C2S_ModifyComponentProperty(Cmd&);
  bool C2S_CustomCmd(Cmd&);
  bool C2S_EnableProfiler(Cmd&);
  bool C2S_DisableProfiler(Cmd&);
  bool C2S_GetFPS(Cmd&);
  bool C2S_ChangeShader(Cmd&);
  bool C2S_ChangeAllShader(Cmd&);
  bool C2S_ChangeTextrue(Cmd&);
  bool C2S_ChangeMaterial(Cmd&);
  bool C2S_LoadLuaCode(Cmd&);
  bool C2S_GetLog(Cmd&);

  void reply(NetCmd cmd, const Str& json);
  // Tells the tool of an error; the answer then counts as given.
  bool told(const std::function<bool()>& answer);

  NetServer& net_server;
};

}  // namespace Tolvaran::RemoteDebugger
