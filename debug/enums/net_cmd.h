/*
 * Numbers commands by their place after C2S_CmdBegin, from 1001 to C2S_ChangeMaterial at 1018, so
 * an entry inserted midway shifts the later ones.
 */
#pragma once

namespace Tolvaran {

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
  C2S_ChangeMaterial
};

}  // namespace Tolvaran
