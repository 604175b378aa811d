/*
 * Shows one person's identity, base values, stories, traits, skills and portrait, and lets a
 * leader choose experiences. UpdateData is the way in: it stores the person and refreshes each
 * section from it, collecting the entries that the description panel can open along the way.
 * Changing an experience comes back through a callback into UpdateData, so its effects on the
 * values show at once.
 */
#include "ui/windows/menu/panel_npc_property_panel.h"

#include "assets/tf_mgr.h"
#include "core/text/string_util.h"
#include "defs/enums/npc_skill_type.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "game/runtime_var.h"
#include "npc/enums/npc_sex.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "npc/population/reincarnate_data.h"
#include "practice/npc_practice.h"
#include "ui/bindings/UI_BackStoryItem.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_ElementProgressBar.h"
#include "ui/bindings/UI_FiveBaseShow.h"
#include "ui/bindings/UI_JuanzouPanel.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/bindings/UI_SkillGroupPic.h"
#include "ui/bindings/UI_SkillProgressBarDouble.h"
#include "ui/bindings/UI_TipContext4.h"
#include "ui/bindings/UI_TxtFive.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/windows/menu/base_value_chart.h"
#include "ui/windows/npc/person_views.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/prompt.h"
#include "uikit/picture.h"
#include "uikit/tweens.h"

namespace Tolvaran {

Panel_NpcPropertyPanel::Panel_NpcPropertyPanel(UI::InGame::UI_NpcPropertyPanel* p) : Panel(p) {
  experiences_ = make<ExperienceChoice>(Panel->experiencePanel().get());
  experiences_->refuses = [this](NpcExperienceDef* experience) {
    // People who come back cannot change any experience, and the animal-born one is fixed for
    // everybody. If both apply, the message about returning wins.
    const bool comesBack = npc->ComeNpc || !npc->SpecailDesc.empty();
    const bool refused = comesBack || experience->Name == ExperienceChoice::BornAnimal;
    if (refused) Prompt::tip(TFMgr::Get(comesBack ? "轮回者不能改变经历。" : "此经历不可改变"));
    return refused;
  };
  experiences_->changed = [this](NpcExperienceDef* experience) {
    // The experience list itself reported this change, so it is not shown anew and the description
    // stays on the experience the player is looking at.
    UpdateData(npc, true, /*updateex=*/false);
    if (experience->NpcSlot != 0 && slotsChanged) slotsChanged();
  };
  experiences_->clicked = [this](NpcExperienceDef* experience) { tellOf(experience); };
  Panel->skills()->set_informationOnly(true);
  Panel->m_globle->set_visible(false);
  // Uses the same key under which UpdateData saves the entries.
  Panel->traits()->onClick().set([] { Wnd_EntryDescriptionPanel::openFirst("NpcPropertyPanel"); });
  SoDObj = StarofDavid::NewView(Panel->baseValues()->m_FiveBase, Color{1, 142 / 255.f, 0, 230 / 255.f});
  portrait_ = make<NpcRolepaintUI>(Panel->portrait().get());
}

void Panel_NpcPropertyPanel::OnHide() {
  Panel_Base::OnHide();
  portrait_->UIHide();
  Wnd_EntryDescriptionPanel::Clear();
}

void Panel_NpcPropertyPanel::UpdateData(Npc* n, bool, bool updateex) {
  // The previous person is kept to decide below whether the experience part fades in.
  Ref<Npc> before = std::exchange(npc, n);
  auto& panel = *Panel;
  showIdentity();
  BaseValueChart::label(*panel.baseValues(), npc);
  SoDObj->UpdateData(BaseValueChart::valuesOf(*npc));
  // A fresh list for each update. showStories and showTraits add their entries to it, so it is
  // saved only after both.
  drawBtns = decltype(drawBtns)::make();
  showStories();
  PersonViews::showTraits(*panel.traits(), *npc, drawBtns);
  explainEmpty(*panel.traits(), "还看不出什么，日子久了才见性情");
  PersonViews::showBarredWork(*panel.barredWork(), *panel.m_CantDo, *npc);
  Wnd_EntryDescriptionPanel::Save("NpcPropertyPanel", drawBtns);
  UpdateSkill();
  for (UI::Element* part : std::initializer_list<UI::Element*>{panel.experiencePanel(), panel.experienceBox()}) {
    part->set_visible(npc->IsLead);  // only the leader chooses experiences
    // Fades in only when the panel was empty or showed somebody who is not a leader; going from
    // one leader to another causes no flicker.
    if (!npc->IsLead || (before && before->IsLead)) continue;
    part->set_alpha(0);
    UI::Tweens::alpha(part, 1, 0.3f);
  }
  if (npc->IsLead && updateex) {
    experiences_->show(npc);
    // Starts with the first offered experience, so the description does not keep that of the last
    // person.
    if (!experiences_->offered().empty()) tellOf(experiences_->offered()[0]);
  }
  portrait_->SetNpc(npc);
  Panel->m_mod->set_texture(make<UI::Picture>(figure_.draw(*npc)));
}

void Panel_NpcPropertyPanel::tellOf(NpcExperienceDef* experience) {
  Panel->experienceName()->set_text(experience->DisplayName);
  Panel->experienceText()->set_title(ExperienceChoice::inOneSize(experiences_->textOf(experience)));
  // The truth value serves as the index: 1 if the person has the experience, 0 if not.
  Panel->m_SelectEx->set_selectedIndex(experiences_->has(experience));
}

void Panel_NpcPropertyPanel::showIdentity() {
  auto& panel = *Panel;
  RaceDef* race = npc->get_Race();
  // Only disciples see a number; for others a question mark stands here and the tooltip below
  // explains it.
  Str lifespan = npc->get_IsDisciple() ? std::to_string(int(npc->get_MaxAge())) : "?";
  panel.name()->set_text(npc->get_Name());
  panel.name()->set_color(GameUlt::HtmlString2Color(npc->ComeNpc ? "#9e6404" : "#2b2420"));
  // The age is floored because F0 would round: 19.7 years must read 19, not 20. The placeholders
  // put the race before the word for the sex.
  panel.about()->set_text(TFMgr::Get("{1}({0})\n{2:F0}岁\n寿元:{3}",
                                     {npc->get_Sex() == g_emNpcSex::Female ? race->FemaleName : race->MaleName,
                                      race->DisplayName, std::floor(npc->get_Age()), lifespan}));
  panel.about()->set_tooltip(npc->get_IsDisciple() ? Str()
                                                   : TFMgr::Get("凡人不知自己的寿元，踏上修行之路后才看得清。"));

  auto former =
      npc->Reaincarnate > 0 ? NpcMgr::Instance->GetReincarnateDataByID(npc->Reaincarnate, npc->IsPrefabNpc) : nullptr;
  // The record writes line breaks as a backslash and an n, which become real ones here. Without a
  // former life the person's own special description is used, and if that is empty too the mark is
  // hidden.
  Str origin = former ? Str(replaceAll(former->Desc.str(), "\\n", "\n")) : npc->SpecailDesc;
  panel.originMark()->set_visible(!origin.empty());
  panel.originMark()->set_tooltip(origin);
  // A former life with fixed looks leaves no face to edit.
  panel.faceBox()->set_visible(!former || former->FixedLooks.empty());

  auto animal = npc->AnimalHumanFrom;
  // Without an animal origin the row is hidden here, before the early return.
  panel.tribulationRow()->set_visible(animal && animal->state == 0);
  if (!animal) return;
  // The additional delay counts only for the player's own people, so the time shown for others is
  // the bare countdown.
  float delay = npc->get_IsRealPlayerThing() ? RuntimeVar::get_Var()->ToHumanThunderDelay : 0;
  panel.tribulationText()->set_text(
      TFMgr::Get("化形天劫: {0}", {GameDefine::Time2String(float(animal->ThunderComing) + delay, true)}));
}

void Panel_NpcPropertyPanel::showStories() {
  auto& stories = npc->PropertyMgr->BackStory;
  std::initializer_list<UI::Component*> labels = {Panel->story1(), Panel->story2(), Panel->story3()};
  // There are always three labels; those beyond the person's stories say that the slot is empty.
  for (int i = 0; auto label : labels) {
    NpcBackstoryData* story = i < stories.Count() ? stories[i].get() : nullptr;
    label->set_text(story ? story->Name : TFMgr::Get("无"));
    label->set_tooltip(story ? PersonViews::storyOf(*npc, *story)
                             : TFMgr::Get("出身与往日的营生，各占一格。这一格还是空白。"));
    // The labels are reused from person to person, so old click handlers are removed before a new
    // entry is tied to the label.
    label->onClick().clear();
    // Reads the tooltip back from the label, so it has to follow set_tooltip.
    if (story) drawBtns.Add(new DrawEntryBtnInfo(label, story->Name, label->get_tooltip(), PersonViews::BackStory));
    ++i;
  }
}

void Panel_NpcPropertyPanel::UpdateSkill() {
  PersonViews::showSkills(*Panel->skills(), *npc, [this](PersonViews::SkillRow& row, g_emNpcSkillType kind) {
    // The second bar appears in its other state only if maximum scores exist. It takes the row's
    // own maximum, so both bars are on one scale and can be compared.
    row.m_G->set_selectedIndex(bool(GNpcSkillMaxScore));
    row.m_globle->set_max(row.get_max());
    row.m_globle->getChild("title")->set_visible(false);
    if (GNpcSkillMaxScore) row.m_globle->set_value(GNpcSkillMaxScore.get(kind));
  });
  PersonViews::markBestGroup(*npc, {Panel->m_Gl0, Panel->m_Gl1, Panel->m_Gl2});
}

}  // namespace Tolvaran

#include "ui/windows/menu/panel_npc_property_panel.inc"
