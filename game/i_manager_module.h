#pragma once
// What the main manager asks of every manager of the running game.

namespace Tolvaran {

namespace SaveLoad {
class SL_GAME;
}  // namespace SaveLoad

class IManagerModule : public Object {
  GAME_CLASS(IManagerModule)
 public:
  virtual bool get_DontInitByThread() const { return false; }
  virtual bool get_PauseUpdate() const { return false; }     // stepped while the game is paused, too
  virtual bool get_NotPauseRender() const { return false; }  // rendered while paused
  GAMES_OWN virtual void InitConfig() = 0;                   // reads definitions; touches nothing but its own
  GAMES_OWN virtual void Init() = 0;                         // after all managers have read theirs
  GAMES_OWN virtual void Destroy() = 0;
  virtual void Step(float /*dt*/) {}    // game seconds
  virtual void Render(float /*dt*/) {}  // real seconds
  virtual void Save(SL_GAME*) {}
  virtual void Load(SL_GAME*) {}
  GAMES_OWN virtual void AfterLoad(SL_GAME*) {}
  virtual void AfterLoad2(SL_GAME*) {}
  virtual void PreRun() {}
  virtual void OnGui() {}
  virtual void OnBeginRun() {}
  virtual bool get_PreInit() const { return false; }  // set up with the main menu already
  virtual Str get_Desc() const { return "载入配置"; }
};

}  // namespace Tolvaran
