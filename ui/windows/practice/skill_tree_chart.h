#pragma once
#include "ui/bindings/UI_BntSkillTree.h"
#include "ui/bindings/UI_SkillTreeContent.h"
#include "ui/bindings/UI_SkillTreeInfo.h"
#include "ui/windows/practice/art_texts.h"
#include "uikit/graph.h"

namespace Tolvaran {

enum class LearnState { Learnable, Barred, Learned };  // pages of a slot

// The tree of a method, a row for each stage, and the card that tells of what was clicked in its window.
// The wheel zooms it, dragging moves it. A slot's data is its node.
class SkillTreeChart : public Object {
  GAME_CLASS(SkillTreeChart)
 public:
  using Slot = UI::InGame::UI_BntSkillTree;

  SkillTreeChart() = default;
  HIDDEN SkillTreeChart(UI::InGame::UI_SkillTreeContent* view, const Action<Slot*>& clicked);

  Ref<UI::InGame::UI_SkillTreeInfo> SkillTreeInfo;
  Ref<Slot> curskillbtn;
  float lastscale = 1;

  bool draw(const Str& gong, int depth, Npc* learner);  // whether there are nodes of another depth
  Slot* slotOf(const Str& node) const;
  HIDDEN void setTips(const std::function<Str(Slot*)>& textOf);  // of the nodes that are drawn
  void ChangeTreeScale(float scale);
  void resetView();
  void showCard(Slot* item, const Str& text);
  void CloseInfoPage();

  HIDDEN static void showArt(Slot& slot, EsotericaData& art, LearnState state);
  static void UpdateUniteLine(Slot* unit, const Str& line);

 private:
  Slot& slotAt(int level, int index);
  HIDDEN void showNode(Slot& slot, const TreePlace& place, Npc* learner);
  void drawLinks(Npc* learner);
  void moveTo(Vec2 corner);
  void SelectBtn(Slot* item);
  Vec2 GetPopupPos(UI::Element* item) const;

  Ref<UI::InGame::UI_SkillTreeContent> view_;
  Ref<UI::Graph> links_;
  Dict<Str, Ref<Slot>> slots_;
  Vec2 corner_, grip_;
};

}  // namespace Tolvaran
