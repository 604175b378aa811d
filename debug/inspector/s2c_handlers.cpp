#include "debug/inspector/s2c_handlers.h"

#include "core/crypto/crypto.h"
#include "core/files/file_io.h"
#include "core/files/write_fence.h"
#include "debug/inspector/component_extension.h"
#include "debug/inspector/enums/net_cmd.h"
#include "debug/inspector/net_client.h"
#include "debug/inspector/show_panel_data_set.h"
#include "engine/app/folders.h"

namespace Tolvaran::RemoteDebugger {

using Data = ShowPanelDataSet;

void S2CHandlers::Init(NetClient& net_client) {
  auto handle = [&](NetCmd cmd, void (*take)(Cmd&)) {
    net_client.RegisterHandler(cmd, [take](NetCmd, Cmd& c) {
      take(c);
      if (OnUpdateData) OnUpdateData();
      return true;
    });
  };
  handle(NetCmd::S2C_CmdQueryAllObjs, S2C_QueryAllObjs);
  handle(NetCmd::S2C_QueryFrustumObjs, S2C_QueryFrustumObjs);
  handle(NetCmd::S2C_CmdSetObjActive, S2C_SetObjActive);
  handle(NetCmd::S2C_CmdSetObjLayer, S2C_SetObjLayer);
  handle(NetCmd::S2C_QueryComponent, S2C_QueryComponent);
  handle(NetCmd::S2C_GetComponentProperty, S2C_GetComponentProperty);
  handle(NetCmd::S2C_ShowProfiler, S2C_ShowProfiler);
  auto quietly = [&](NetCmd cmd, void (*take)(Cmd&)) {
    net_client.RegisterHandler(cmd, [take](NetCmd, Cmd& c) { return take(c), true; });
  };
  quietly(NetCmd::S2C_Log, S2CDebugLog);
  quietly(NetCmd::S2C_ShowFPS, S2CDebugLog);  // frames per second | milliseconds of a frame
  quietly(NetCmd::S2C_GetLog, S2CGetLog);
  for (NetCmd cmd : {NetCmd::S2C_EnableComponent, NetCmd::S2C_ModifyComponentProperty, NetCmd::S2C_FinishWait})
    quietly(cmd, [](Cmd&) {});
}

void S2CHandlers::S2C_QueryAllObjs(Cmd& c) {
  Data::InitDataSet();
  for (auto& rd : IObject::DeSerializerArray<GameObj>(c.ReadString())) Data::AddGameObj(*rd);
}

void S2CHandlers::S2C_QueryFrustumObjs(Cmd& c) {
  Data::InitDataSet();
  for (auto& rd : IObject::DeSerializerArray<GameObj>(c.ReadString())) Data::AddFrustumRDObject(*rd);
}

void S2CHandlers::S2C_SetObjActive(Cmd& c) {
  Ref changed = IObject::DeSerialize<GameObj>(c.ReadString());
  GameObj* known = changed ? Data::ms_GameObjDict.get(changed->m_nInstanceID) : nullptr;
  if (known) known->m_bActive = changed->m_bActive;
}

void S2CHandlers::S2C_SetObjLayer(Cmd& c) {
  for (auto& changed : IObject::DeSerializerArray<GameObj>(c.ReadString()))
    if (GameObj* known = Data::ms_GameObjDict.get(changed->m_nInstanceID)) known->m_nLayer = changed->m_nLayer;
}

void S2CHandlers::S2C_QueryComponent(Cmd& c) {
  Data::ms_remoteComponent = nullptr;
  Data::ms_currentSelectComps = List<Ref<CompObj>>::make();
  for (auto& component : IObject::DeSerializerArray<CompObj>(c.ReadString())) {
    Data::AddCompObj(*component);
    Data::ms_currentSelectComps.Add(component);
  }
}

void S2CHandlers::S2C_GetComponentProperty(Cmd& c) {
  auto list = IObject::DeSerializerArray<PropertyObj>(c.ReadString());
  Data::ms_currentPropertys = List<Ref<PropertyObj>>::make();
  for (auto& property : list) Data::ms_currentPropertys.Add(property);
  ComponentExtension::SetPropertys(Data::ms_remoteComponent, list);
}

void S2CHandlers::S2CDebugLog(Cmd& c) {
  Str text = c.ReadString();
  KLog::Info("{0}", text);
  if (OnLog) OnLog(text);
}

void S2CHandlers::S2CGetLog(Cmd& c) {
  std::string path = Engine::Folders::user() + "/MobileLog.txt";
  writeFile(path, Base64::Decode(c.ReadString()));
  KLog::Info("GetLog:{0}", path);
}

void S2CHandlers::S2C_ShowProfiler(Cmd& c) {
  std::string folder = Engine::Folders::user() + "/RemoteProfilerLog";
  makeFolders(folder);
  writeFile(folder + "/P1.raw", c.rest());
  KLog::Info("Measured: {0}/P1.raw", folder);
}

}  // namespace Tolvaran::RemoteDebugger

#include "debug/inspector/s2c_handlers.inc"
