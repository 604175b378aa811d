#include "debug/inspector/remote_server.h"

#include "debug/inspector/custom_cmd.h"
#include "debug/inspector/main_server.h"
#include "engine/scene/scene_object.h"
#include "game/g_env.h"
#include "uikit/root.h"
#include "view/map/map_camera.h"
#include "view/map/map_render.h"

namespace Tolvaran::RemoteDebugger {

static void showNpcAndUI(bool shown) {
  UI::Root::instance()->set_visible(shown);
  if (MapRender::Instance) MapRender::Instance->NpcRoot->setActive(shown);
}

// The map is flat: there is no way to turn the camera about it.
static void offerCommands() {
  CustomCmd::callHideNpcAndUI = [] { showNpcAndUI(false); };
  CustomCmd::callShowNpcAndUI = [] { showNpcAndUI(true); };
  CustomCmd::callGoAndRotaionCamera = [](int x, int y, int) {
    if (MapCamera::Instance) MapCamera::Instance->LookPos(Vec3(float(x), float(y)));
  };
}

void RemoteServer::start(int port) {
  if (!GEnv::get_EnableTest()) return KLog::Err("The inspector only runs with the test switch, --test");
  offerCommands();
  Engine::SceneObject::create(ObjectName)->add<RemoteServer>([port](RemoteServer& server) { server.port = port; });
}

void RemoteServer::onCreate() {
  object()->persist();
  MainServer::Instance()->Init(port);
}

void RemoteServer::onFrame() { MainServer::Instance()->Update(); }
void RemoteServer::onDestroy() { MainServer::Instance()->UnInit(); }

}  // namespace Tolvaran::RemoteDebugger

#include "debug/inspector/remote_server.inc"
