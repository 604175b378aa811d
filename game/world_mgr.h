#pragma once
#include "core/tasks/task.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

class World;
namespace SaveLoad {
class SL_RPGMap;
}  // namespace SaveLoad

// Makes, keeps, saves and ends the running world.
class WorldMgr : public IManagerModule {
  GAME_CLASS(WorldMgr)
 public:
  static Ref<WorldMgr> Instance;

  void InitConfig() override {}
  void Init() override { Instance = this; }
  void Destroy() override;
  void Step(float dt) override;
  void Save(SL_GAME* gamedata) override;
  GAMES_OWN void Load(SL_GAME* gamedata) override;
  void AfterLoad(SL_GAME* data) override;
  void AfterLoad2(SL_GAME* data) override;
  void OnBeginRun() override;

  GAMES_OWN Task<> Create();
  GAMES_OWN void Load(SL_RPGMap* loaddata);  // all but AfterLoad2
  void RenderWorld(float dt);                // after the managers' own rendering
  void SaveFog() {}

  Ref<World> curWorld;
  bool IsLoading = false;  // no events are heard meanwhile
  bool FightLoading = false;
  bool MapMakeBuild = false;

 private:
  void startLoaded();
  void takeWorld(World* saved);
};

}  // namespace Tolvaran
