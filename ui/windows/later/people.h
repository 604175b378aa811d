#pragma once
// Windows about one person that are still to come.
// Only a class derived from Window counts for windowExists.

namespace Tolvaran {

class Wnd_NpcInfo : public Object {
  GAME_CLASS(Wnd_NpcInfo)
 public:
  static bool HasNewInfo(Npc*, const Str& /*tag*/) { return LATER("the window of a person"); }
  bool IsSelected(Npc*) { return LATER("the window of a person"); }
};

class Wnd_NpcSetting : public Object {
  GAME_CLASS(Wnd_NpcSetting)
 public:
  static void ShowSet(Npc*) { LATER("a person's settings"); }
};

class Wnd_LsFoodInfo : public Object {
  GAME_CLASS(Wnd_LsFoodInfo)
 public:
  static void ShowNpcFoodNu(Npc*) { LATER("what a spirit beast has eaten"); }
};

class Panel_NpcPractice : public Object {
  GAME_CLASS(Panel_NpcPractice)
 public:
  static void OpenPracticePanel(Npc*) { LATER("the page of a person's cultivation"); }
  void ShowGong() { LATER("the page of a person's cultivation"); }
};

}  // namespace Tolvaran
