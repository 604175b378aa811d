#pragma once
// What told lessons need: a lock on the player's input that may be held several times, a hidden interface, camera moves
// and waits in which the player can do nothing. It also tells the prologue (prologue.cpp).
#include "core/tasks/task.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

class Thing;

class TeachExMgr : public IManagerModule {
  GAME_CLASS(TeachExMgr)
 public:
  static inline Ref<TeachExMgr> Instance;

  int LockCount = 0, HideUICount = 0;

  // Ids of the prologue's save
  List<int> PNpcs = {118721, 118713, 118710, 118704, 118698, 118695, 165290, 165269, 241767};  // disciples
  int D1Npc = 160946;                                                                          // a defender
  List<int> ENpcs = {169603, 169609, 169615, 169620, 169627};                                  // invaders
  List<int> DNpcs = {217597, 156621, 217594, 160946, 217591};                                  // defenders
  int Zhujue = 241767;                                                                         // whom the player leads
  int Master = 112696;                                                                         // of the sect
  int Mine = 988;                                                                              // a rock
  int MineMaker = 266708;                                                                      // a furnace
  int ZhenId = 82091;                                                                          // a formation
  int smid = 118757;  // a disciple in a bad mood

  void InitConfig() override {}
  void Init() override { Instance = this; }
  void Destroy() override;

  // The map hears no right click and doesn't move.
  bool get_IsLockInput() const { return LockCount > 0; }
  void LockInput();
  void UnLockInput();
  void HideUI();
  void ShowUI();
  void ClearSelect();
  Str GetLanguageVoice(const Str& key, const Str& enPath = {}) const;

  Task<> GWaitForSeconds(float s);
  Task<> SetCmdState(bool v);  // opens or closes the list of orders
  Task<> SelectThing(Ref<Thing> t);
  Task<> CommandLeave();
  // Size 0 keeps the zoom; times of 0 follow from the distance.
  Task<> MoveCamera(int key, float size, float moved, float sized, bool hideui);
  Task<> MoveCamera(Vec3 pos, float size, float moved, float sized);
  Task<> MoveCameraSize(float v);

  void Test();
  Task<> DoTest();  // the prologue
  HIDDEN bool playsStory() const { return bool(story_); }
  Task<> DoTest2();  // a click on the first thing that can be done with the selection

 private:
  RoutineRef story_;
};

}  // namespace Tolvaran
