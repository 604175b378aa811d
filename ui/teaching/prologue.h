#pragma once
// The night on which the sect is attacked while its master forms his golden core. One disciple does what he asks for,
// and learns on the way how to give orders, to make things and to build. Files: prologue.cpp (its means, the attack),
// prologue_errands.cpp (talisman, ore, ingots, tripod), prologue_end.cpp.
#include "core/tasks/task.h"
#include "ui/teaching/teach_ex_mgr.h"

namespace Tolvaran {

class BuildingHelperZhen;
class BuildingThing;
class ItemThing;
class Npc;
class Wnd_GameMain;

class Prologue {
 public:
  explicit Prologue(TeachExMgr* stage);
  Task<> play();  // throws when its save lacks something

 private:
  // Means
  static Task<> talk(Str speaker, Str text, Str voice, Str english = {});
  Task<> heroSays(Str text, Str voice);
  static Task<> card(Str text);
  static void hint(const Str& text);  // empty: none
  Task<> look(float x, float y, float size, float move, float zoom);
  static Task<> press(Str window, Str name, Str path, float fx = 0, float fy = 0);  // the player has to click it
  // Parts of windows have other names in the package, by which lessons find them.
  static constexpr const char *CloseButton = "n5", *ConfirmButton = "n157", *MoreButton = "n170", *OneButton = "n32",
                              *SpeedPanel = "n151", *MoodArea = "n211", *BuildingFace = "n103";
  Task<> select(Ref<Thing> thing);
  Task<> clickCell(int key, Ref<Thing> marked, float arrowY = 0);
  static void freeze(const List<int>& ids, bool frozen);
  static void play(float speed, bool sys);
  void follow(Thing* thing);  // null: nobody

  Task<> opening();
  Task<> gossip();
  Task<> attack();
  Task<> request();
  Task<> equipTalisman();
  Task<> mine();
  Task<> smelt();
  Task<> explainElements();
  Task<> buildTripod();
  Task<> planWork();
  Task<> breakThrough();
  Task<> victory();

  Ref<TeachExMgr> stage_;
  Ref<Wnd_GameMain> screen_;
  Ref<Npc> master_, hero_, unhappy_;
  Ref<BuildingThing> furnace_, formation_, tripod_;
  Ref<ItemThing> talisman_;
};

}  // namespace Tolvaran
