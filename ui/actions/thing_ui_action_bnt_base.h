#pragma once
// A button for what the player selected. Its functions get the thing and the area of the selection; one of them is
// null. Windows offer a button when IsVaild, grey when not IsEnable, as done when IsActed.
#include "core/object/life.h"

namespace Tolvaran {

class AreaBase;
class Thing;
enum class g_emBehaviourWorkKind;
enum class g_emFightCamp;
enum class g_emIndividualCommandType;
enum class g_emSelectThingSort;

class ThingUIActionBntBase : public Object {
  GAME_CLASS(ThingUIActionBntBase)
 public:
  using Test = Fn<bool(Thing*, AreaBase*)>;

  bool showInZhen = false;             // also for things in a formation
  g_emSelectThingSort ThingSort = {};  // where the window found it
  int index = 0;
  bool Hide = false;  // the selection ends with a press
  Str Name, Icon, Desc;
  bool UseMyUBB = false;  // the description is a story's text
  bool RPG = false;
  bool Shift = false;    // with Shift a press adds an order
  bool PicksOn = false;  // with Shift the player picks one target after the other
  Str PointerIcon;       // while he picks; empty: the button's own
  Str Flag;
  g_emFightCamp Camp = {}, DisAbleCamp = {};  // only for this one; not for that one
  int MulTarget = 0;  // several things: 0 not offered, 1 for all, 2 and 4 one after the other, 3 for the first
  g_emBehaviourWorkKind WorkKind = {};
  bool InEditorRPG = false;
  bool canBack = false;
  g_emIndividualCommandType exType = {};

  Fn<List<Vec3>(Thing*, AreaBase*)> GetTargetPos = [](Thing*, AreaBase*) { return List<Vec3>(); };
  Test IsVaild = [](Thing*, AreaBase*) { return true; };
  Action<Thing*, AreaBase*> Act = [](Thing*, AreaBase*) {};
  Test IsActed = [](Thing*, AreaBase*) { return false; };
  Test IsEnable = [](Thing*, AreaBase*) { return true; };
  Fn<Str(Thing*)> EnableInfo = [](Thing*) { return Str(); };  // why it is grey, where that isn't plain

 protected:
  Life life_;  // scripts can hold its functions for longer
};

}  // namespace Tolvaran
