#pragma once
// An order for one person, or for several, that needs a target on the map. A click picks it, the player confirms.
//   ChangeMode(g_emUILogicMode::IndividualCommand, nullptr, false, {npc, g_emIndividualCommandType::EatItem})
#include "ui/logic/planning.h"
#include "ui/logic/ui_logic_mode_select_things_base.h"

namespace Tolvaran {

class UILogicMode_IndividualCommand : public UILogicMode_SelectThingsBase {
  GAME_CLASS(UILogicMode_IndividualCommand)
 public:
  using Type_ = g_emIndividualCommandType;
  static constexpr Type_ BrokenNeck{1}, MulMoveTo{23}, BodyTuna{36};  // beside those that definitions name

  Ref<Thing> BindThing;                                // who acts
  List<Ref<Thing>> things = List<Ref<Thing>>::make();  // all who act
  Type_ Type = {};
  Ref<Thing> lasttarget;  // picked, not yet confirmed
  Str refusal;            // why the last pick was none

  UILogicMode_IndividualCommand() { Mode = g_emUILogicMode::IndividualCommand; }

  void OnModeEnter(const List<Value>& objs) override;
  void OnModeLeave() override;
  void OnClickMap(Vec3 pos, int key, int bnt) override;
  void DoSelectGrids() override;
  g_emThingType GetThingType() override;
  bool CheckThing(int key, Thing* t) override;
  void Apply2Thing(int key, Thing* t) override;
  void OnApplyFinish(bool did) override;

 private:
  bool moves() const { return Type == Type_::MoveTo || Type == MulMoveTo; }
  bool attacks() const { return Type == Type_::Attack || Type == Type_::MulAttack; }
  const char* question() const;
  Npc* actor() const;
  Thing* targetAt(Vec3 pos, int key);
  bool refuse(const char* why);
  bool checkPlace(int key);
  bool checkItem(ItemThing* item);
  bool checkEquipment(ItemThing* item);
  bool checkAttack(Thing* t);
  void moveThem(int key);
  void attack(Thing* t);
  void breakNeck(int key);

  HIDDEN std::optional<Planning> planning_;
};

}  // namespace Tolvaran
