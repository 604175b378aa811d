#pragma once
#include "ui/bindings/UI_GongSkillTree.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/practice/skill_tree_chart.h"

namespace Tolvaran {

class GongDef;

// The tree of a method, only to be looked at. Its argument is the method.
class Wnd_GongSkillTree : public SingletonWindowEx<Wnd_GongSkillTree, UI::InGame::UI_GongSkillTree> {
  GAME_CLASS(Wnd_GongSkillTree)
 public:
  HIDDEN static void opensWith(GongDef* gong);
  static void ShowSkillTree(const Str& gong);
  Ref<SkillTreeChart> chart;

  void UpdateDate();
  void ChangeDepth();
  Str GetTip(SkillTreeChart::Slot* slot) const;

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

 private:
  Ref<GongDef> gong;
  int depth = 0;
};

}  // namespace Tolvaran
