#include "game/world_mgr.h"

#include "game/world.h"

namespace Tolvaran {

Ref<WorldMgr> WorldMgr::Instance;

void WorldMgr::Destroy() {
  if (curWorld) curWorld->Destroy();
  curWorld = nullptr;
  Instance = nullptr;
}

void WorldMgr::Step(float dt) {
  if (curWorld) curWorld->Step(dt);
}

void WorldMgr::RenderWorld(float dt) {
  if (curWorld) curWorld->Render(dt);
}

void WorldMgr::OnBeginRun() {
  if (curWorld) curWorld->CheckFinaleAll(0);
}

void WorldMgr::Save(SL_GAME*) { LATER("saving the world"); }
void WorldMgr::Load(SL_GAME*) { LATER("loading the world"); }
void WorldMgr::AfterLoad(SL_GAME*) { LATER("after loading the world"); }
void WorldMgr::AfterLoad2(SL_GAME*) { IsLoading = false; }
Task<> WorldMgr::Create() { co_return; }
Task<> WorldMgr::Load(SL_RPGMap*) { co_return; }
void WorldMgr::InitTilemapValue(int) {}
void WorldMgr::takeWorld(World*) {}

}  // namespace Tolvaran

#include "game/world_mgr.inc"
