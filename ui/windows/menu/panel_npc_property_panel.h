#pragma once
#include "core/object/dict.h"
#include "ui/bindings/UI_NpcPropertyPanel.h"
#include "ui/framework/panel_base.h"
#include "ui/framework/starof_david.h"
#include "ui/windows/npc/experience_choice.h"
#include "ui/windows/npc/figure_picture.h"
#include "ui/windows/panels/wnd_entry_description_panel.h"

namespace Tolvaran {

enum class g_emNpcSkillType;
class NpcRolepaintUI;

// What somebody is like, and for the lead the choice of experiences.
class Panel_NpcPropertyPanel : public Panel_Base {
  GAME_CLASS(Panel_NpcPropertyPanel)
 public:
  using BestSkills = Dict<g_emNpcSkillType, float>;

  Ref<UI::InGame::UI_NpcPropertyPanel> Panel;
  Ref<Npc> npc;
  Action<> slotsChanged;  // an experience brings more people along, or fewer

  explicit Panel_NpcPropertyPanel(UI::InGame::UI_NpcPropertyPanel* p);
  void SetUpdateNpcsMaxSkillScore(const BestSkills& datas) { GNpcSkillMaxScore = datas; }
  void UpdateData(Npc* n, bool hasname = true, bool updateex = true);
  void UpdateSkill();
  void OnHide() override;

 private:
  void tellOf(NpcExperienceDef* experience);
  void showIdentity();
  void showStories();

  BestSkills GNpcSkillMaxScore;
  List<Ref<DrawEntryBtnInfo>> drawBtns;  // tags that a click explains
  Ref<StarofDavid> SoDObj;
  Ref<NpcRolepaintUI> portrait_;
  FigurePicture figure_;
  Ref<ExperienceChoice> experiences_;
};

}  // namespace Tolvaran
