#pragma once
// What the one whom the player leads can do with a thing, besides the general buttons that are marked for it.

namespace Tolvaran {

class Npc;
class Thing;
enum class g_emFightCamp;
enum class g_emSelectThingSort;

class ThingRPGUIActionBntBase : public Object {
  GAME_CLASS(ThingRPGUIActionBntBase)
 public:
  using Test = Fn<bool(Thing*, Npc*)>;

  int index = 0;
  bool Hide = false;
  Str Name, Icon, Desc, Flag;
  g_emFightCamp Camp = {}, DisAbleCamp = {};
  Test IsVaild = [](Thing*, Npc*) { return true; };
  Action<Thing*, Npc*> Act = [](Thing*, Npc*) {};
  Test IsActed = [](Thing*, Npc*) { return false; };
  Test IsEnable = [](Thing*, Npc*) { return true; };
};

class ThingRPGUICommamdDefine : public Object {
  GAME_CLASS(ThingRPGUICommamdDefine)
 public:
  using Table = Dict<g_emSelectThingSort, List<Ref<ThingRPGUIActionBntBase>>>;
  static const Table& get_sThingRPGUICommands();
};

}  // namespace Tolvaran
