/*
 * Numbers the messages by their place after the two marks at 1000 and 2000, so both sides must
 * keep the same order, and new entries shift those after them. The prefix doesn't give the range:
 * C2S_DisableProfiler is 2014. Cmd sends the number as 16 bits.
 */
#pragma once

namespace Tolvaran::RemoteDebugger {

// C2S: from the tool to the game. S2C: the other way.
enum class NetCmd {
  None,
  C2S_CmdBegin = 1000,
  C2S_CmdQueryAllObjs,
  C2S_CmdSetObjActive,
  C2S_CmdSetObjStatic,
  C2S_CmdSetObjTag,
  C2S_CmdSetObjLayer,
  C2S_QueryComponent,
  C2S_GetComponentProperty,
  C2S_EnableComponent,
  C2S_ModifyComponentProperty,
  C2S_Log,
  C2S_CustomCmd,
  C2S_GetProfiler,
  C2S_EnableProfiler,
  C2S_GetFPS,
  C2S_ChangeShader,
  C2S_ChangeAllShader,
  C2S_ChangeTextrue,
  C2S_ChangeMaterial,
  S2C_CmdBegin = 2000,
  S2C_CmdQueryAllObjs,
  S2C_CmdSetObjActive,
  S2C_CmdSetObjStatic,
  S2C_CmdSetObjTag,
  S2C_CmdSetObjLayer,
  S2C_QueryComponent,
  S2C_GetComponentProperty,
  S2C_EnableComponent,
  S2C_ModifyComponentProperty,
  S2C_Log,
  S2C_CustomCmd,
  S2C_QueryFrustumObjs,
  S2C_ShowProfiler,
  C2S_DisableProfiler,
  S2C_ShowFPS,
  S2C_FinishWait,
  C2S_LoadLuaCode,
  C2S_GetLog,
  S2C_GetLog,
  SV_CmdEnd
};

}  // namespace Tolvaran::RemoteDebugger
