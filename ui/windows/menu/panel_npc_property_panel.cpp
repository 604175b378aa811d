#include "ui/windows/menu/panel_npc_property_panel.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/game_define.h"
#include "game/game_ult.h"
#include "game/runtime_var.h"
#include "npc/enums/npc_sex.h"
#include "npc/enums/wisdom_race_kind.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_defs.h"
#include "npc/population/npc_experience_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_trait_defs.h"
#include "npc/population/race_def.h"
#include "npc/population/reincarnate_data.h"
#include "practice/npc_practice.h"
#include "ui/bindings/UI_BackStoryItem.h"
#include "ui/bindings/UI_BntExperience.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_ElementProgressBar.h"
#include "ui/bindings/UI_FeatureItem.h"
#include "ui/bindings/UI_FiveBaseShow.h"
#include "ui/bindings/UI_JuanzouPanel.h"
#include "ui/bindings/UI_NpcInfoListItem.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/bindings/UI_SkillProgressBarDouble.h"
#include "ui/bindings/UI_TxtFive.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/windows/menu/base_value_chart.h"
#include "ui/windows/npc/person_views.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

using Skill = g_emNpcSkillType;
using UI::Element;

namespace {

constexpr Skill SKILLS[] = {Skill::Mining,        Skill::Farming, Skill::Building, Skill::Manual,
                            Skill::SocialContact, Skill::Art,     Skill::Cooking,  Skill::Medicine,
                            Skill::Fight,         Skill::Qi,      Skill::DouFa,    Skill::DanQi};
constexpr Skill WorkNotHave[] = {Skill::Cooking, Skill::Building, Skill::Farming, Skill::Mining};  // of disciples
enum Tag { Trait, Relation, BackStory };
constexpr int FREE_POINTS = 5;
constexpr const char* BORN_ANIMAL = "YaoGuai_Experiences0";

NpcExperienceDef* experienceOf(Element* entry) { return as<NpcExperienceDef>(entry->get_data().toObject()); }

bool has(Npc* npc, NpcExperienceDef* experience) { return npc->PropertyMgr->ExperienceList.Contains(experience); }

bool suits(Npc* npc, NpcExperienceDef* experience) {
  if (experience->Hide > 0) return has(npc, experience);
  auto kind = experience->RaceKind;
  bool forOneKind = kind == g_emWisdomRaceKind::Human || kind == g_emWisdomRaceKind::YaoGuai;
  return !forOneKind || kind == npc->get_Race()->WisdomRaceKind;
}

}  // namespace

Panel_NpcPropertyPanel::Panel_NpcPropertyPanel(UI::InGame::UI_NpcPropertyPanel* p) : Panel(p) {
  Panel->m_n143->m_n149->onClickItem().set(this, &Panel_NpcPropertyPanel::OnClickItem);
  Panel->m_n11->set_informationOnly(true);
  Panel->m_globle->set_visible(false);
  SoDObj = StarofDavid::NewView(Panel->m_n80->m_FiveBase, Color{1, 142 / 255.f, 0, 230 / 255.f});
  portrait_ = make<NpcRolepaintUI>(Panel->m_n155.get());
}

void Panel_NpcPropertyPanel::OnHide() {
  Panel_Base::OnHide();
  portrait_->UIHide();
  Wnd_EntryDescriptionPanel::Clear();
}

void Panel_NpcPropertyPanel::UpdateData(Npc* n, bool, bool updateex) {
  npc = n;
  auto& panel = *Panel;
  showIdentity();
  BaseValueChart::label(*panel.m_n80, npc);
  SoDObj->UpdateData(BaseValueChart::valuesOf(*npc));
  drawBtns = decltype(drawBtns)::make();
  showStories();
  showTraits();
  Wnd_EntryDescriptionPanel::Save("NpcPropertyPanel", drawBtns);
  UpdateSkill();
  panel.m_n143->set_visible(npc->IsLead);
  if (npc->IsLead && updateex) UpdateExperience();
  portrait_->SetNpc(npc);
}

void Panel_NpcPropertyPanel::showIdentity() {
  auto& panel = *Panel;
  RaceDef* race = npc->get_Race();
  Str lifespan = npc->get_IsDisciple() ? std::to_string(int(npc->get_MaxAge())) : "?";
  panel.m_n32->set_text(npc->get_Name());
  panel.m_n32->set_color(GameUlt::HtmlString2Color(npc->ComeNpc ? "#9e6404" : "#2b2420"));
  panel.m_n68->set_text(TFMgr::Get("{1}({0})\n{2:F0}岁\n寿元:{3}",
                                   {npc->get_Sex() == g_emNpcSex::Female ? race->FemaleName : race->MaleName,
                                    race->DisplayName, std::floor(npc->get_Age()), lifespan}));

  auto former =
      npc->Reaincarnate > 0 ? NpcMgr::Instance->GetReincarnateDataByID(npc->Reaincarnate, npc->IsPrefabNpc) : nullptr;
  Str origin = former ? Str(replaceAll(former->Desc.str(), "\\n", "\n")) : npc->SpecailDesc;
  panel.m_n152->set_visible(!origin.empty());
  panel.m_n152->set_tooltip(origin);
  panel.m_n288->set_visible(!former || former->FixedLooks.empty());

  auto animal = npc->AnimalHumanFrom;
  panel.m_n259->set_visible(animal && animal->state == 0);
  if (!animal) return;
  float delay = npc->get_IsRealPlayerThing() ? RuntimeVar::get_Var()->ToHumanThunderDelay : 0;
  panel.m_n258->set_text(
      TFMgr::Get("化形天劫: {0}", {GameDefine::Time2String(float(animal->ThunderComing) + delay, true)}));
}

void Panel_NpcPropertyPanel::showStories() {
  auto& stories = npc->PropertyMgr->BackStory;
  std::initializer_list<UI::Component*> labels = {Panel->m_n18, Panel->m_n39, Panel->m_n41};
  for (int i = 0; auto label : labels) {
    NpcBackstoryData* story = i < stories.Count() ? stories[i].get() : nullptr;
    label->set_text(story ? story->Name : TFMgr::Get("无"));
    label->set_tooltip(story ? GameDefine::GetFixedStory(npc, story->GetReplaceDesc(npc)) +
                                   GameDefine::GetBackStoryLogicDesc(story)
                             : Str());
    label->onClick().clear();
    if (story) drawBtns.Add(new DrawEntryBtnInfo(label, story->Name, label->get_tooltip(), BackStory));
    ++i;
  }
}

void Panel_NpcPropertyPanel::showTraits() {
  auto& panel = *Panel;
  auto add = [&](Tag kind, const Str& title, const Str& meaning) {
    auto entry = as<UI::InGame::UI_FeatureItem>(panel.m_n37->addItemFromPool());
    entry->set_text(title);
    entry->set_tooltip(meaning);
    entry->m_Mode->set_selectedIndex(kind);
    entry->onClick().clear();
    drawBtns.Add(new DrawEntryBtnInfo(entry, title, meaning, kind));
  };
  panel.m_n37->removeChildrenToPool();
  for (auto& feature : npc->PropertyMgr->FeatureList)
    if (feature->HideInUI < 1) add(Trait, feature->DisplayName, GameDefine::GetFixedStory(npc, feature->Desc));
  for (auto& title : PersonViews::relationTitles(*npc)) add(Relation, title, npc->get_Name() + ": " + title);
  panel.m_n45->removeChildrenToPool();
  for (auto& [work, bans] : npc->PropertyMgr->BanJobMap)
    if (bans >= 1) panel.m_n45->addItemFromPool()->set_text(GameDefine::GetWorkName(work));
  panel.m_CantDo->set_visible(panel.m_n45->get_numItems() > 0);
}

void Panel_NpcPropertyPanel::UpdateSkill() {
  auto& list = *Panel->m_n11;
  list.removeChildrenToPool();
  auto& data = *npc->PropertyMgr->SkillData;
  for (Skill kind : SKILLS) {
    auto row = as<UI::InGame::UI_SkillProgressBarDouble>(list.addItemFromPool());
    if (!row || !data.GetSkill(kind)) continue;
    row->set_visible(!npc->get_IsDisciple() || !std::ranges::count(WorkNotHave, kind));
    PersonViews::showAbility(*row, *npc, kind);
    row->m_text->set_text(GameDefine::GetSkillName(kind, npc->get_IsDisciple()));
    row->m_icon->set_icon(GameDefine::GetSkillIcon(kind));
    row->m_G->set_selectedIndex(bool(GNpcSkillMaxScore));
    if (GNpcSkillMaxScore) row->m_globle->set_value(GNpcSkillMaxScore.get(kind));
    row->set_tooltip(GameDefine::GetSkillDesc(kind, npc.get()));
  }
}

// --- Experiences ---

int Panel_NpcPropertyPanel::GetMaxExpPoint() const {
  return int(npc->GetProperty("LeadExperienceAddtion")) + FREE_POINTS;
}

int Panel_NpcPropertyPanel::spentPoints() const {
  int points = 0;
  for (auto& experience : npc->PropertyMgr->ExperienceList) points += experience->Point;
  return points;
}

void Panel_NpcPropertyPanel::UpdateExperience() {
  auto& list = *Panel->m_n143->m_n149;
  list.removeChildrenToPool();
  for (auto& [name, def] : NpcExperienceMgr::s_mapcExperienceDefs) {
    if (!suits(npc, def)) continue;
    auto entry = as<UI::InGame::UI_BntExperience>(list.addItemFromPool());
    entry->set_title(def->DisplayName);
    entry->set_data(def);
    entry->m_Mode->set_selectedIndex(def->Point < 0 ? 2 : 1);
    entry->m_n25->set_text(formatText("{0}", def->Point));
    entry->m_n48->set_visible(def->Recommend > 0);
    Str desc = GameDefine::GetFixedStory(npc, npc->PropertyMgr->GetExperinceDesc(def));
    if (!def->Mutex.empty()) desc += TFMgr::Get("\n\n[color=#9e6404]不能共存：[/color]");
    for (auto& other : def->Mutex)
      if (auto excluded = NpcExperienceMgr::s_mapcExperienceDefs.get(other)) desc += "\n" + excluded->DisplayName;
    entry->onRollOver().set([this, group = def->Group] { lightGroup(group, true); });
    entry->onRollOut().set([this, group = def->Group] { lightGroup(group, false); });
    entry->set_tooltip(def->Recommend > 0 ? TFMgr::Get("[新手推荐]\n") + desc : desc);
  }
  UpdateExperienceState();
}

// Of one group, only one can be had.
void Panel_NpcPropertyPanel::lightGroup(const Str& group, bool on) {
  auto& list = *Panel->m_n143->m_n149;
  for (int i = 0; i < list.get_childCount(); ++i) {
    auto entry = as<UI::InGame::UI_BntExperience>(list.getChildAt(i));
    entry->m_Light->set_selectedIndex(on && !group.empty() && experienceOf(entry)->Group == group);
  }
}

// Grey: it doesn't suit, or its points are missing.
void Panel_NpcPropertyPanel::UpdateExperienceState() {
  int left = GetMaxExpPoint() - spentPoints();
  auto& panel = *Panel->m_n143;
  for (int i = 0; i < panel.m_n149->get_childCount(); ++i) {
    auto entry = as<UI::Button>(panel.m_n149->getChildAt(i));
    auto experience = experienceOf(entry);
    bool owned = has(npc, experience);
    entry->set_selected(owned);
    bool tooDear = owned ? left < -experience->Point : left < experience->Point;
    entry->set_greyed((!owned && !npc->PropertyMgr->CheckExperienceVaild(experience->Name)) || tooDear);
  }
  panel.m_n147->set_text(TFMgr::Get("人生经历 {0}", {left}));
}

void Panel_NpcPropertyPanel::OnClickItem(UI::Event* event) {
  auto entry = as<UI::Button>(event->data.toObject());
  auto experience = experienceOf(entry);
  Str refusal;
  if (npc->ComeNpc || !npc->SpecailDesc.empty()) refusal = TFMgr::Get("轮回者不能改变经历。");
  if (experience->Name == BORN_ANIMAL) refusal = TFMgr::Get("此经历不可改变");
  if (entry->get_greyed() || !refusal.empty()) {
    entry->set_selected(has(npc, experience));
    if (!refusal.empty()) Prompt::tip(refusal);
    return;
  }
  if (has(npc, experience))
    npc->PropertyMgr->RemoveExperience(experience->Name);
  else
    npc->PropertyMgr->AddExperience(experience->Name);
  UpdateData(npc, true, false);
  UpdateExperienceState();
  if (experience->NpcSlot != 0 && slotsChanged) slotsChanged();
}

}  // namespace Tolvaran

#include "ui/windows/menu/panel_npc_property_panel.inc"
