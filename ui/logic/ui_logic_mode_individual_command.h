#pragma once
// An order for one person, or for several, that needs a target on the map. A click picks it, the player confirms.
//   ChangeMode(g_emUILogicMode::IndividualCommand, nullptr, false, {npc, g_emIndividualCommandType::EatItem})
// What each order asks for, accepts and does stands in the folder orders/.
#include "game/enums/ui_logic_mode.h"
#include "ui/logic/target_mode.h"
#include "work/enums/individual_command_type.h"

namespace Tolvaran {

class UILogicMode_Select;
enum class g_emNpcSpecailFlag;

class UILogicMode_IndividualCommand : public TargetMode {
  GAME_CLASS(UILogicMode_IndividualCommand)
 public:
  using Type_ = g_emIndividualCommandType;

  Ref<Thing> BindThing;     // who acts; null for a group
  List<Ref<Thing>> things;  // all who act
  Type_ Type = {};
  Str szParam;  // a skill, a recipe, or the command of a magic
  int param1 = 0;
  g_emNpcSpecailFlag flag = {};  // that a magic's target must not have
  Str magicname;
  bool applyandquit = true;
  Vec3 CheckPos;  // where the target really is; set by the check
  int CheckKey = 0;
  bool quitflase = false;  // nothing is left to put on shelves
  Ref<Thing> searchthing;  // the last target, until the next order

  UILogicMode_IndividualCommand() { Mode = g_emUILogicMode::IndividualCommand; }

  // Who, which order; its parameter; for magic also flag, name and way of selecting.
  void OnModeEnter(const List<Value>& objs) override;
  void OnModeLeave() override;
  HIDDEN void GoOnFrom(OrNull<Thing> target);  // of the one before, in a group that gets an order one by one
  void OnClickMap(Vec3 pos, int key, int bnt) override;
  void DoSelectGrids() override { pressDo(); }
  g_emThingType GetThingType() override;
  bool CheckThing(int key, OrNull<Thing> t) override { return _CheckThing(key, t, false); }
  void Apply2Thing(int key, OrNull<Thing> t) override;
  void OnApplyFinish(bool did) override;
  HIDDEN ModeButtons buttons() override;

  // Pointing and picking
  void DoClickMap(int key);
  void SetCheckKey(int key, OrNull<Thing> thing);
  void MoveBuildPos(Vec3 offset) override;
  bool ToCheckThing(int key, OrNull<Thing> thing) { return _CheckThing(key, thing, true); }  // says nothing
  void DoSelect(int count, OrNull<Thing> thing);
  void pick(Thing* thing, int count) override;
  Commands DoThings(const Picks& list) override;
  void AddSelectThing(Thing* thing) { remember(thing); }
  void RemoveSelect(Thing* thing = nullptr) override;
  void CheckQuitMode(Thing* thing, Type_ type);
  bool get_MulCMD() const;
  bool get_SelectAttack() const { return attacks() || Type == Type_::RPG_QuickAtkNpc; }  // somebody to attack is picked

  // Doing it
  Commands ToApply2Thing(int key, OrNull<Thing> t, int ex = 0);
  void SetDoCount(OrNull<Thing> t, const Action<int>& SetCount, int current);
  static int get_cuiCostCount();
  void BuildBody(Npc* npc, Npc* t);
  void DeathRobBody(Npc* t, Npc* from);
  HIDDEN void addShelfMove(Thing* item, Thing* shelf);

 private:
  Thing* source() const override { return BindThing; }
  bool moves() const { return Type == Type_::MoveTo || Type == Type_::MulMoveTo; }
  bool attacks() const { return Type == Type_::Attack || Type == Type_::MulAttack; }
  bool _CheckThing(int key, Thing* t, bool checkForShow);
  void DoCheckKey(int key, Thing* thing);
  void UpdateSelect2Msg();  // whether something is picked, or how to
  void nextShelf();
  void showWhatLies(int key);
  void markSelection();
  void askForStranger();
  void showPractitioner();
  void showBothSides(Thing* foe);

  Ref<UILogicMode_Select> look_;  // finds what lies on a cell
  Ref<Thing> found_;              // what the last check took for the real target
  Commands _commands;
  std::vector<std::pair<Ref<Thing>, Ref<Thing>>> shelfInfos;  // item, shelf
  bool IsOpenTipPop = false;
  bool ordered_ = false;  // the order for the cell that is pointed at was taken
};

}  // namespace Tolvaran
