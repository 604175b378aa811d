#pragma once
// Builds the list of one kind of selection, a button at its place:
//   list.add(27, "重建", "重新建造这个建筑。", "building01").ours().when(isRuin).does(rebuild);
// A button is not offered while a kind of command that it needs doesn't exist.
#include "defs/enums/fight_camp.h"
#include "ui/actions/thing_ui_command_define.h"
#include "ui/framework/show_window.h"
#include "ui/logic/orders/dialogs.h"
#include "ui/logic/orders/order.h"
#include "work/enums/behaviour_work_kind.h"
#include "work/enums/individual_command_type.h"

namespace Tolvaran {
class PlantThing;
}  // namespace Tolvaran

namespace Tolvaran::Actions {

using Order = g_emIndividualCommandType;
using Work = g_emBehaviourWorkKind;
using Orders::tell, Orders::confirm;

enum Several { All = 1, InTurn, First, AlwaysInTurn };
enum Cancelling { AllOrders, OneOrder, OrdersAndPicking };

// Scripts and replays of strangers press buttons with whatever they like.
template <class T>
T& expected(Object* given) {
  if (T* found = as<T>(given)) return *found;
  throw std::invalid_argument("this button needs a " + T::classInfo()->name);
}

// T is the kind of thing or area that the list is for.
template <class T>
class Row {
 public:
  using Test = std::function<bool(T&)>;
  using Deed = std::function<void(T&)>;
  explicit Row(ThingUIActionBntBase* button) : b_(button) {}

  Row& ours() { return b_->Camp = g_emFightCamp::Player, *this; }
  Row& notEnemies() { return b_->DisAbleCamp = g_emFightCamp::Enemy, *this; }
  Row& inEditor() { return b_->InEditorRPG = true, *this; }
  Row& forHero() { return b_->RPG = true, *this; }
  Row& hides() { return b_->Hide = true, *this; }
  Row& adds() { return b_->Shift = true, addsUnmarked(); }  // with Shift; before what the button does
  Row& addsUnmarked() { return adds_ = b_->PicksOn = true, *this; }
  Row& picksOn() { return b_->PicksOn = true, *this; }
  Row& pointer(const char* icon) { return b_->PointerIcon = std::string("res/Sprs/ui/icon_") + icon, *this; }
  Row& staysPressed() { return b_->canBack = true, *this; }
  Row& tellsStory() { return b_->UseMyUBB = true, *this; }
  Row& several(Several how) { return b_->MulTarget = how, *this; }
  Row& work(Work kind) { return b_->WorkKind = kind, *this; }
  Row& starts(Order type) { return b_->exType = type, *this; }
  Row& flag(const char* name) { return b_->Flag = name, *this; }

  Row& when(const Test& test);                               // besides what was demanded before
  Row& enabled(const Test& test, const char* refusal = "");  // said by a press while it is grey
  Row& refuses(const std::function<const char*(T&)>& why);   // the same, if there are several reasons
  Row& done(const Test& test);
  Row& note(const char* text);  // below its tip
  Row& does(const Deed& deed);
  Row& pointsAt(const std::function<Thing*(T&)>& target);
  Row& pointsAtAll(const std::function<std::vector<Thing*>(T&)>& targets);
  template <class W>
  Row& opens() {  // with the thing or the area
    return does([](T& x) { showWindow<W>(&x); });
  }

  // For things: shown as done while there is such a command, with lines to its places
  Row& shows(const char* command);
  Row& toggles(const char* command, const Deed& begin, Cancelling how = AllOrders);  // a second press takes it back
  Row& picks(Order type);
  Row& picks(Order type, const char* command, Cancelling how = AllOrders);
  Row& simpleAction(const char* flag, const std::function<void(T&, const Str& flag)>& begin);

 private:
  ThingUIActionBntBase* b_;
  bool adds_ = false;
};

template <class T>
class ButtonList {
 public:
  explicit ButtonList(int count) { buttons_.items().resize(count); }
  // Places count from 1; an icon is one of the interface's, or a whole path.
  Row<T> add(int place, const char* name, const char* desc, const char* icon);
  Row<T> addCommand(int place, const char* command, const List<Str>& links, const char* name, const char* desc,
                    const char* icon);
  operator ThingUICommandDefine::Buttons() const { return buttons_; }

 private:
  Row<T> put(int place, ThingUIActionBntBase* button, const char* name, const char* desc, const char* icon);
  ThingUICommandDefine::Buttons buttons_ = ThingUICommandDefine::Buttons::make();
};

using Buttons = ThingUICommandDefine::Buttons;
Buttons buildingButtons();
Buttons itemButtons();
Buttons plantButtons();
Buttons areaButtons(g_emSelectThingSort sort);
Buttons fightButtons();
void addShrineButtons(ButtonList<BuildingThing>& list);
void addOwnButtons(ButtonList<Npc>& list);
void addSocialButtons(ButtonList<Npc>& list);
void addEditorButtons(ButtonList<Npc>& list);
void addEditorButtons(ButtonList<BuildingThing>& list);
void addEditorButtons(ButtonList<ItemThing>& list);
void addEditorButtons(ButtonList<PlantThing>& list);
template <class T>
void addSpiritButtons(ButtonList<T>& list, Cancelling how);  // at places 2 and 3

// The player picks a target for somebody's order; if he cancels that, `back` leads to where he came from.
void pickTarget(Thing* who, Order type, const Str& icon = {}, bool shift = false, const Value& parameter = {});
void onCancel(const Action<>& back);
void pickCellByScript(const char* purpose, Thing* thing, bool shift = true, const Str& icon = {});
void moveBuilding(BuildingThing* building, ItemThing* packed = nullptr);
Thing* newPlaceOf(Thing& moved);
void writeOn(BuildingThing& building);
void clearShelf(BuildingThing& shelf);
bool hasOwnWill(Npc& npc);    // no puppet, no zombie
bool isOursAtHome(Npc& npc);  // not sent to a fight
bool outsideFights();
bool shiftHeld();
bool hasOrder(Thing& t, const char* command);

}  // namespace Tolvaran::Actions
