#pragma once
// Windows about one person that are still to come.
// Only a class derived from Window counts for windowExists.

namespace Tolvaran {

class Wnd_LsFoodInfo : public Object {
  GAME_CLASS(Wnd_LsFoodInfo)
 public:
  static void ShowNpcFoodNu(Npc*) { LATER("what a spirit beast has eaten"); }
};

class Wnd_SkillSelectPanel : public Object {
  GAME_CLASS(Wnd_SkillSelectPanel)
 public:
  static inline bool isInSkill = false;
  static void HideSelectSkill() { LATER("choosing a skill or a magic"); }
  void OpenMagicSelect(Npc*, AreaBase*, bool /*reset*/) { LATER("choosing a skill or a magic"); }
};

}  // namespace Tolvaran
