#pragma once
#include "debug/inspector/cmd.h"

namespace Tolvaran::RemoteDebugger {

class NetClient;

// What the tool does with the game's answers.
class S2CHandlers : public Object {
  GAME_CLASS(S2CHandlers)
 public:
  static inline Action<> OnUpdateData;  // the tool knows something new
  static inline Action<Str> OnLog;      // the game says something
  HIDDEN static void Init(NetClient& net_client);

 private:
  static void S2C_QueryAllObjs(Cmd& c);
  static void S2C_QueryFrustumObjs(Cmd& c);
  static void S2C_SetObjActive(Cmd& c);
  static void S2C_SetObjLayer(Cmd& c);
  static void S2C_QueryComponent(Cmd& c);
  static void S2C_GetComponentProperty(Cmd& c);
  static void S2CDebugLog(Cmd& c);
  static void S2CGetLog(Cmd& c);
  static void S2C_ShowProfiler(Cmd& c);
};

}  // namespace Tolvaran::RemoteDebugger
