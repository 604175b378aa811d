#pragma once
// Small views of what an agent, a member or a candidate can do.
#include "ui/bindings/UI_FiveBaseShow.h"
#include "ui/bindings/UI_SkillProgressBarMini.h"
#include "ui/windows/panels/wnd_entry_description_panel.h"

namespace Tolvaran {

class Npc;
enum class g_emNpcSkillType;

inline const Color PersonChartColour{1, 142 / 255.f, 0, 230 / 255.f};

// Each of these is divided by `whole` for its spoke.
void drawChart(UI::InGame::UI_FiveBaseShow& chart, const List<float>& values, float whole, Color colour);
void labelChart(UI::InGame::UI_FiveBaseShow& chart, const List<float>& values);

UI::InGame::UI_SkillProgressBarMini* addSkill(UI::ListView& list, g_emNpcSkillType skill, int level, const Str& tip);

// Tags of back stories and traits; a click on one explains it.
class TraitTags {
 public:
  explicit TraitTags(UI::ListView& list);
  void add(const Str& name, const Str& description);
  void addTraitsOf(Npc& npc);
  void explainAs(const Str& key) const { Wnd_EntryDescriptionPanel::Save(key, drawBtns); }

 private:
  UI::ListView& list_;
  List<Ref<DrawEntryBtnInfo>> drawBtns = List<Ref<DrawEntryBtnInfo>>::make();
};

}  // namespace Tolvaran
