/*
 * Answers the inspector tool's requests about the running game. Init ties one shared handler
 * object to the command numbers; a handler reads its fields from the Cmd in the order they were
 * written, acts, and sends any reply or error text through net_server. The two query handlers
 * record objects and components by id in GameRunTimeDataSet, and later requests look up their
 * targets there.
 */
#include "debug/inspector/c2s_handlers.h"

#include "assets/tf_mgr.h"
#include "core/crypto/crypto.h"
#include "debug/inspector/comp_obj.h"
#include "debug/inspector/component_extension.h"
#include "debug/inspector/custom_cmd.h"
#include "debug/inspector/enums/batch_option.h"
#include "debug/inspector/enums/net_cmd.h"
#include "debug/inspector/game_run_time_data_set.h"
#include "debug/inspector/out_profiler.h"
#include "debug/inspector/remote_server.h"
#include "debug/switches/fps_count.h"
#include "engine/scene/scenes.h"
#include "lua/lua_mgr.h"

namespace Tolvaran::RemoteDebugger {

using Engine::SceneObject;
using Objects = std::vector<Ref<GameObj>>;

namespace {

// With everything below it, inactive objects too
template <class F>
void eachBelow(SceneObject& object, const F& act) {
  // The object comes before what is below it. The list of children is copied, so act may change
  // the hierarchy without upsetting the loop.
  act(object);
  for (auto& child : std::vector(object.children())) eachBelow(*child, act);
}

// Turns a failed lookup into an exception, so callers get a reference they needn't check for null.
// Inside told the text goes to the tool; C2S_GetFPS calls this outside told, so there the
// exception leaves the handler.
template <class T>
T& existing(T* object) {
  if (!object) throw std::invalid_argument("the game has no such object; ask for the list again");
  return *object;
}

// Takes one string off the message, so fields after it can still be read, as C2S_SetObjectLayer
// does with its option. The result is never null.
template <class T>
Ref<T> readOne(Cmd& c) {
  Ref<T> record = IObject::DeSerialize<T>(c.ReadString());
  if (!record) throw std::invalid_argument("the message holds no " + std::string(T::classInfo()->shortName()));
  return record;
}

}  // namespace

void C2SHandlers::Init(NetServer& net_server) {
  // Each registered lambda holds a share of this object, which keeps it alive after Init returns.
  // The constructor is private, so make_shared couldn't call it. The object keeps a reference to
  // net_server, which must outlive the handlers.
  auto handlers = std::shared_ptr<C2SHandlers>(new C2SHandlers(net_server));
  const std::pair<NetCmd, Handler> all[] = {
      {NetCmd::C2S_CmdQueryAllObjs, &C2SHandlers::C2S_QueryAllObjs},
      {NetCmd::C2S_CmdSetObjActive, &C2SHandlers::C2S_SetObjectActive},
      {NetCmd::C2S_CmdSetObjLayer, &C2SHandlers::C2S_SetObjectLayer},
      {NetCmd::C2S_QueryComponent, &C2SHandlers::C2S_QueryComponents},
      {NetCmd::C2S_GetComponentProperty, &C2SHandlers::C2S_GetComponentProperty},
      {NetCmd::C2S_EnableComponent, &C2SHandlers::C2S_EnableComponent},
      {NetCmd::C2S_ModifyComponentProperty, &C2SHandlers::C2S_ModifyComponentProperty},
      {NetCmd::C2S_CustomCmd, &C2SHandlers::C2S_CustomCmd},
      {NetCmd::C2S_EnableProfiler, &C2SHandlers::C2S_EnableProfiler},
      {NetCmd::C2S_DisableProfiler, &C2SHandlers::C2S_DisableProfiler},
      {NetCmd::C2S_GetFPS, &C2SHandlers::C2S_GetFPS},
      {NetCmd::C2S_ChangeShader, &C2SHandlers::C2S_ChangeShader},
      {NetCmd::C2S_ChangeAllShader, &C2SHandlers::C2S_ChangeAllShader},
      {NetCmd::C2S_ChangeTextrue, &C2SHandlers::C2S_ChangeTextrue},
      {NetCmd::C2S_ChangeMaterial, &C2SHandlers::C2S_ChangeMaterial},
      {NetCmd::C2S_LoadLuaCode, &C2SHandlers::C2S_LoadLuaCode},
      {NetCmd::C2S_GetLog, &C2SHandlers::C2S_GetLog},
  };
  // The member pointer is copied into the lambda, because the array is gone once Init returns.
  for (auto& [cmd, handler] : all)
    net_server.RegisterHandler(cmd,
                               [handlers, handler = handler](NetCmd, Cmd& c) { return ((*handlers).*handler)(c); });
}

// The message is sized by its text alone; the room that the Cmd constructor adds, 200 bytes, holds
// the 2 bytes of the command number and the 4 of the length. A text of 1000 bytes gets a buffer of
// 1200, of which 1006 are written.
void C2SHandlers::reply(NetCmd cmd, const Str& json) {
  Cmd message(int(json.size()));
  message.WriteNetCmd(cmd);
  message.WriteString(json);
  net_server.SendCommand(message);
}

// Only exceptions are turned into text and true. A false from the answer itself is passed on and
// sends nothing, as when C2S_ModifyComponentProperty finds no component.
bool C2SHandlers::told(const std::function<bool()>& answer) try { return answer(); } catch (const std::exception& e) {
  net_server.LogMsgToClient(e.what());
  return true;
}

// --- Scene objects ---

bool C2SHandlers::C2S_QueryAllObjs(Cmd&) {
  GameRunTimeDataSet::InitDataSet();
  Objects all;
  auto add = [&](SceneObject& object) {
    all.push_back(make<GameObj>(object));
    GameRunTimeDataSet::ms_gameObjectDict.try_emplace(object.id(), &object);
  };
  // Only the roots are checked for being active. Inactive objects below an active root are listed,
  // while an inactive root is left out with its whole tree.
  for (auto& root : Engine::Scenes::roots())
    if (root->active()) eachBelow(*root, add);
  reply(NetCmd::S2C_CmdQueryAllObjs, IObject::SerializerArray(all));
  return true;
}

bool C2SHandlers::C2S_SetObjectActive(Cmd& c) {
  return told([&] {
    Ref wanted = readOne<GameObj>(c);
    SceneObject& object = existing(GameRunTimeDataSet::gameObject(wanted->m_nInstanceID));
    object.setActive(wanted->m_bActive);
    // The reply is made from the object after the change, not from the request, so the tool sees
    // the state that was reached.
    reply(NetCmd::S2C_CmdSetObjActive, IObject::Serialize(*make<GameObj>(object)));
    return true;
  });
}

bool C2SHandlers::C2S_SetObjectLayer(Cmd& c) {
  return told([&] {
    Ref wanted = readOne<GameObj>(c);
    auto option = BatchOption(c.ReadInt32());
    SceneObject& object = existing(GameRunTimeDataSet::gameObject(wanted->m_nInstanceID));
    // Checked before anything changes, so a wrong layer leaves the whole tree as it was.
    if (wanted->m_nLayer < 0 || wanted->m_nLayer > 31) throw std::invalid_argument("layers go from 0 to 31");
    Objects changed;
    auto change = [&](SceneObject& one) {
      one.layer = wanted->m_nLayer;
      changed.push_back(make<GameObj>(one));
    };
    if (option == BatchOption::eContainChildren) eachBelow(object, change);
    // The two options exclude each other. With eCancle, or a number outside the enum, no layer
    // changes and the reply is an empty list.
    if (option == BatchOption::eOnlySelf) change(object);
    reply(NetCmd::S2C_CmdSetObjLayer, IObject::SerializerArray(changed));
    return true;
  });
}

// --- Components ---

bool C2SHandlers::C2S_QueryComponents(Cmd& c) {
  return told([&] {
    SceneObject* object = GameRunTimeDataSet::gameObject(readOne<GameObj>(c)->m_nInstanceID);
    // Unlike in the two setters above, an unknown object is no error here: the request counts as
    // done, and no reply is sent.
    if (!object) return true;
    std::vector<Ref<CompObj>> all;
    for (auto& component : object->components()) {
      all.push_back(make<CompObj>(*component));
      // The tool sends this id back to read or change the component, so it is recorded while the
      // list is made.
      GameRunTimeDataSet::ms_componentDict.try_emplace(component->id(), component);
    }
    reply(NetCmd::S2C_QueryComponent, IObject::SerializerArray(all));
    return true;
  });
}

// Has its own catch instead of told, because here an error must also count as a failure: told
// would return true.
bool C2SHandlers::C2S_GetComponentProperty(Cmd& c) try {
  Engine::Component* component = GameRunTimeDataSet::component(readOne<CompObj>(c)->m_nInstanceID);
  if (!component) return false;
  reply(NetCmd::S2C_GetComponentProperty, IObject::SerializerArray(ComponentExtension::GetPropertys(component)));
  return true;
} catch (const std::exception& e) {
  net_server.LogMsgToClient(e.what());
  return false;
}

bool C2SHandlers::C2S_EnableComponent(Cmd& c) {
  Ref wanted = readOne<CompObj>(c);
  // An id that isn't found changes nothing, since SetValue returns at once for a null component.
  ComponentExtension::SetValue(GameRunTimeDataSet::component(wanted->m_nInstanceID), "enabled", wanted->m_bEnable);
  return true;
}

bool C2SHandlers::C2S_ModifyComponentProperty(Cmd& c) {
  Str text = c.ReadString();
  return told([&] {
    auto list = IObject::DeSerializerArray<PropertyObj>(text);
    if (list.empty()) throw std::invalid_argument("the message holds no property that can be set");
    // The first entry decides the component for the whole list; the ids in later entries aren't
    // looked at.
    Engine::Component* component = GameRunTimeDataSet::component(list[0]->m_nComponentID);
    if (!component) return false;
    ComponentExtension::SetPropertys(component, list);
    return true;
  });
}

// --- The program ---

bool C2SHandlers::C2S_CustomCmd(Cmd& c) {
  return told([&] { return CustomCmd::Execute(c.ReadString()); });
}

bool C2SHandlers::C2S_EnableProfiler(Cmd&) {
  OutProfiler::Start();
  return true;
}

bool C2SHandlers::C2S_DisableProfiler(Cmd&) {
  OutProfiler::End();
  return true;
}

bool C2SHandlers::C2S_GetFPS(Cmd&) {
  FpsCount::Start(&existing(Engine::Scenes::find(RemoteServer::ObjectName)));
  return true;
}

// The text runs like the game's own scripts, in their sandbox.
bool C2SHandlers::C2S_LoadLuaCode(Cmd& c) {
  KLog::Err("LoadLuaCode:");
  std::string source = Base64::Decode(c.ReadString());
  if (!LuaMgr::Instance) {
    KLog::Warn("{0}", TFMgr::Get("游戏中才能执行Lua"));
    return false;
  }
  // If the script throws, the message of success below is skipped and the exception leaves the
  // handler.
  LuaMgr::Instance->DoString(source);
  net_server.LogMsgToClient("加载Lua成功");
  return true;
}

bool C2SHandlers::C2S_GetLog(Cmd&) { return true; }  // the tool can read the file: it is on the same machine

}  // namespace Tolvaran::RemoteDebugger
