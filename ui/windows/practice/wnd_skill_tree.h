#pragma once
#include "npc/npc.h"
#include "ui/bindings/UI_WindowSkillTree.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/practice/skill_tree_chart.h"

namespace Tolvaran {

// Where a disciple's insight is spent: on the tree of the method, on carried books and on the six skills.
class Wnd_SkillTree : public SingletonWindowEx<Wnd_SkillTree, UI::InGame::UI_WindowSkillTree> {
  GAME_CLASS(Wnd_SkillTree)
 public:
  HIDDEN static void opensWith(Npc* npc, int depth = 0);
  using Slot = SkillTreeChart::Slot;

  Ref<SkillTreeChart> chart;

  void ShowTree(Npc* n, int dp) { ShowOrUpdate({n, dp}); }
  void InitTree(OrNull<Npc> n) {
    if (n) ShowTree(n, depth);
  }
  void RefreshTree(Npc* n);
  void UpdateDate();
  void ChangeDepth();

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void showPerson(Npc* npc, int dp);
  void listBooks();
  void listSkills();

  // wnd_skill_tree_learning.cpp. The data of an item is a node, a book or a learned art; else data2 is a skill.
  void tellOf(Slot* item);
  Str textOf(Slot& item) const;
  bool canLearn(Slot& item) const;
  void learn();

  Ref<Npc> _npc;
  int depth = 0;
  Cadence refresh_{1};
  EventWatch events_;
};

}  // namespace Tolvaran
