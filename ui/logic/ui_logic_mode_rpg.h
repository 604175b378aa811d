#pragma once
// The usual mode of an adventure: the player steers the party's leader with keys, by a click, or by holding the
// pointer down. A click also shows what lies on its cell, and does the one thing that can be done there.
// The mode only writes the leader's order to move (ui_logic_mode_rpg_moves.cpp); the leader's jobs carry it out.
#include "game/enums/ui_logic_mode.h"
#include "ui/enums/move_mode_rpg.h"
#include "ui/logic/ui_logic_mode_base.h"

namespace Tolvaran {

class CommandMoveTo;

class UILogicMode_RPG : public IBasicMode {
  GAME_CLASS(UILogicMode_RPG)
 public:
  static inline Ref<UILogicMode_RPG> Instance;
  int CurNpcX = 0, CurNpcY = 0;

  UILogicMode_RPG() { Mode = g_emUILogicMode::RPG; }
  static Npc* get_CurNpc();
  bool get_HasSelectedNonPlayer() const { return selected_; }
  bool get_HasSelectedNonPlayers() const { return true; }  // there always is a list, say the scripts
  Thing* selectedThing() const { return selected_; }

  bool SelectNpc(OrNull<Thing> thing) override;  // it leads from now on, from where the last leader stood
  void CancelSelect() {}                         // scripts call it
  void CancelSelect4Spec();                      // the next leader takes over nothing
  void SelectThing(OrNull<Thing> t) override;
  void SelectThing(OrNull<Thing> thing, bool resetSelected, int extraKey);  // for the panel
  HIDDEN static void giveUpMagic(Npc* npc);
  void SwitchMoveMode(g_emMoveMode_RPG mode) { moveMode_ = mode; }
  void InitMoveMode(g_emMoveMode_RPG mode) { moveMode_ = mode; }
  float SimpleDistance2CurNpc(int key) const;

  void ClearSelect() override {}
  void SelectNpcs(const List<Ref<Thing>>&) override {}
  void AddVirtualSelect(ISelectAdditionUpdate*) override {}
  void RemoveVirtualSelect(ISelectAdditionUpdate*) override {}

  void OnModeEnter(const List<Value>& objs) override;
  void OnModeStep(int key, float dt) override;
  void OnClickMap(Vec3 position, int key, int button) override;
  void OnMapBntDown(Vec3 position, int key, int button) override;
  void OnUpdate(int key, float dt) override;
  void OnDestroy() override { Instance = nullptr; }
  void Esc_Global() override;
  bool Esc_Global_HasAction() override;
  static bool takesKeys();  // not while somebody types or a question is open

 private:
  struct Interactions {
    int count = 0;
    Thing* started = nullptr;  // only if there was exactly one
  };
  static Interactions TalkOnlyOne(const List<Ref<Thing>>& things);
  void TalkOrShowTarget();
  void leaveBehind();

  static CommandMoveTo* CheckMoveTo(Npc* npc);
  static CommandMoveTo* AddMoveToIfNotExist(Npc* npc);
  static void handOver(Npc* old, Npc* next);
  static void dropInteraction(Npc* npc);
  static void moveByClick(Npc* npc, int key);
  static void steer(Npc* npc, Vec3 way, int target);
  void followPointer(Npc* npc, int key, float dt);
  void followKeys(Npc* npc);

  Ref<Thing> selected_;
  List<Ref<Thing>> selectedWith_ = List<Ref<Thing>>::make();
  g_emMoveMode_RPG moveMode_ = {};
  std::optional<float> held_;  // seconds for which the pointer is down on the map
  bool justEntered_ = false;
  bool tookKeys_ = false;  // in the last frame
};

}  // namespace Tolvaran
