#include "game/scenes.h"

#include "core/files/script_reach.h"
#include "engine/app/time.h"
#include "engine/scene/scenes.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "world/fight_maps/travellers.h"

namespace Tolvaran {

using Engine::SceneObject;

Str LoadScene::nextSceneName;

namespace {

// Hands the engine's time on to the game.
class GameScene : public Engine::Component {
 public:
  void setKind(std::string_view scene) {
    game_->FightMap = scene == SceneNameDef::FightWorld;
    game_->RPGMap = scene == SceneNameDef::RPGWorld;
  }

 protected:
  void onCreate() override { game_->Awake(); }
  void onFixedStep() override { game_->FixedStep(Engine::Time::delta()); }
  void onFrame() override { game_->Frame(Engine::Time::realDelta()); }
  void onDestroy() override { game_->OnDestroy(); }

 private:
  Ref<GameMain> game_ = new GameMain;
};

}  // namespace

void defineGameScenes() {
  for (auto name : {SceneNameDef::GameWorld, SceneNameDef::FightWorld, SceneNameDef::RPGWorld})
    Engine::Scenes::define(name, [name] {
      SceneObject::create("game")->add<GameScene>([name](GameScene& scene) { scene.setKind(name); });
    });
  Engine::Scenes::define(SceneNameDef::LoadScene, [] { Engine::Scenes::load(LoadScene::nextSceneName); });
}

void leaveTimeToPlayer() {
  constexpr double Enough = 10;  // seconds
  constexpr int MostInARow = 8;
  static int hurried = 0;
  if (!ScriptActs::caused()) return;
  if (Engine::Time::sinceSceneLoad() >= Enough) hurried = 0;
  if (hurried >= MostInARow) throw std::runtime_error("scripts lead from map to map and leave the player no time");
  ++hurried;
}

void LoadScene::LoadLevel(const Str& name) {
  // A script may send people on a journey, which begins with a save. Whatever else takes the place of a running game is
  // for the player.
  if (ScriptActs::now() && GameWatch::get_InGame() && !isPartyAway()) throw std::runtime_error("no script ends a game");
  nextSceneName = name;
  Engine::Scenes::load(SceneNameDef::LoadScene);
}

}  // namespace Tolvaran
