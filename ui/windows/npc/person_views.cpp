/*
 * Fills list widgets with what a person can do and is: skills, traits, relations and barred work.
 * The functions keep no state; they read the Npc and write into the widgets they are given, and
 * those that fill a list first send its old rows back to the pool. showSkills draws its rows
 * through showAbility, and showTraits takes its relation entries from relationTitles.
 */
#include "ui/windows/npc/person_views.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/define/game_define.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/life_skills.h"
#include "npc/population/npc_defs.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_trait_defs.h"
#include "ui/bindings/UI_FeatureItem.h"
#include "ui/bindings/UI_NpcInfoListItem.h"
#include "ui/bindings/UI_SkillGroupPic.h"

namespace Tolvaran::PersonViews {
namespace {

using Skill = g_emNpcSkillType;
constexpr Skill WorkerSkills[] = {Skill::Mining,        Skill::Farming,    Skill::Building, Skill::Manual,
                                  Skill::SocialContact, Skill::Art,        Skill::Cooking,  Skill::Medicine,
                                  Skill::Fight,         Skill::Qi,         Skill::DouFa,    Skill::DanQi,
                                  Skill::Fabao,         Skill::FightSkill, Skill::Barrier,  Skill::Zhen};
constexpr Skill DiscipleSkills[] = {Skill::Fight,   Skill::SocialContact, Skill::Art,   Skill::Qi,
                                    Skill::Manual,  Skill::Medicine,      Skill::Fabao, Skill::FightSkill,
                                    Skill::Barrier, Skill::Zhen};
// Counts from the front of DiscipleSkills, so its order matters: a Body disciple gets Fight to
// Medicine.
constexpr int BodySkills = 6;  // the first of a disciple's

}  // namespace

// The span points into the constant tables above, so it stays valid after the call. Whoever isn't
// of a smart race gets an empty one.
std::span<const Skill> skillsOf(Npc& npc) {
  if (!npc.get_IsSmartRace()) return {};
  if (!npc.get_IsDisciple()) return WorkerSkills;
  return {DiscipleSkills, npc.get_GongKind() == g_emGongKind::Body ? BodySkills : std::size(DiscipleSkills)};
}

void showAbility(SkillRow& row, Npc& npc, g_emNpcSkillType kind) {
  constexpr float MostAbility = 50;
  auto& skills = *npc.PropertyMgr->SkillData;
  auto skill = skills.GetSkill(kind);
  Vec2 ability = skills.GetSkillEvaluate(kind);
  row.set_max(MostAbility);
  // A ban empties the main bar, fed by y, but leaves the second bar showing x.
  row.set_value(skill->Ban ? 0 : ability.y);
  // scaleX is a fraction: 25 of 50 gives 0.5, and 60 is held at 1.
  row.m_bar2->set_scaleX(std::clamp(ability.x / MostAbility, 0.f, 1.f));
  row.m_level->set_text(skill->Ban ? Str("-") : formatText("{0:N0}", ability.x));
  row.m_Love->set_selectedIndex(skill->Ban ? 0 : skill->Love);
  row.m_Ban->set_selectedIndex(skill->Ban);
}

void showSkills(UI::ListView& list, Npc& npc, const std::function<void(SkillRow&, g_emNpcSkillType)>& more) {
  constexpr Skill WorkNotHave[] = {Skill::Cooking, Skill::Building, Skill::Farming, Skill::Mining};
  list.removeChildrenToPool();
  for (Skill kind : LifeSkills) {
    auto row = as<SkillRow>(list.addItemFromPool());
    if (!row || !npc.PropertyMgr->SkillData->GetSkill(kind)) continue;
    row->set_visible(!npc.get_IsDisciple() || !std::ranges::count(WorkNotHave, kind));
    showAbility(*row, npc, kind);
    row->m_text->set_text(GameDefine::GetSkillName(kind, npc.get_IsDisciple()));
    row->m_icon->set_icon(GameDefine::GetSkillIcon(kind));
    row->m_G->set_selectedIndex(0);
    row->set_tooltip(GameDefine::GetSkillDesc(kind, &npc));
    if (more) more(*row, kind);
  }
}

void markBestGroup(Npc& npc, std::initializer_list<UI::InGame::UI_SkillGroupPic*> marks) {
  constexpr size_t GroupSize = 4;
  std::vector<float> sums(marks.size());
  // Each mark stands for four skills in the order of LifeSkills: indexes 0 to 3 add to the first
  // sum, 4 to 7 to the second. Skills beyond the last mark are left out.
  for (size_t i = 0; i < std::size(LifeSkills) && i / GroupSize < sums.size(); ++i) {
    sums[i / GroupSize] += npc.PropertyMgr->SkillData->GetSkillEvaluate(LifeSkills[i]).y;
  }
  // A tie marks nobody: sums of 40, 55 and 55 leave the marks at 0, while 40, 55 and 30 mark the
  // second. marks must not be empty, or there is no maximum to read.
  float best = *std::ranges::max_element(sums);
  bool single = std::ranges::count(sums, best) == 1;
  for (size_t i = 0; auto mark : marks) mark->m_Level->set_selectedIndex(single && sums[i++] == best);
}

void showTraits(UI::ListView& list, Npc& npc, Tags& tags) {
  auto add = [&](Tag kind, const Str& title, const Str& meaning) {
    auto entry = as<UI::InGame::UI_FeatureItem>(list.addItemFromPool());
    entry->set_text(title);
    entry->set_tooltip(meaning);
    entry->m_Mode->set_selectedIndex(kind);
    // Entries come from the pool and may carry an earlier user's click handler.
    entry->onClick().clear();
    tags.Add(new DrawEntryBtnInfo(entry, title, meaning, kind));
  };
  list.removeChildrenToPool();
  for (auto& feature : npc.PropertyMgr->FeatureList)
    if (feature->HideInUI < 1) add(Trait, feature->DisplayName, GameDefine::GetFixedStory(&npc, feature->Desc));
  for (auto& title : relationTitles(npc)) add(Relation, title, TFMgr::Get("{0}是{1}", {npc.get_Name(), title}));
}

void showBarredWork(UI::ListView& list, Element& whole, Npc& npc) {
  list.removeChildrenToPool();
  for (auto& [work, bans] : npc.PropertyMgr->BanJobMap)
    if (bans >= 1) list.addItemFromPool()->set_text(GameDefine::GetWorkName(work));
  whole.set_visible(list.get_numItems() > 0);
}

Str storyOf(Npc& npc, NpcBackstoryData& story) {
  return GameDefine::GetFixedStory(&npc, story.GetReplaceDesc(&npc)) + GameDefine::GetBackStoryLogicDesc(&story);
}

std::vector<Str> relationTitles(Npc& npc) {
  std::vector<Str> titles;
  for (auto& [name, others] : npc.get_RelationData()->m_mapRelationShips) {
    // The title tells what this person is to the other, so the stored relation is turned round to
    // its opposite. Relations without one, or with a hidden one, give no title.
    auto opposite = NpcMgr::Instance->GetRelationDef(NpcMgr::Instance->GetRelationDef(name)->get_Opposite());
    if (!opposite || opposite->Hide > 0) continue;
    for (auto& other : others)
      if (other) titles.push_back(TFMgr::Get("{0}的{1}", {other->get_Name(), opposite->GetRelationName(other, &npc)}));
  }
  return titles;
}

}  // namespace Tolvaran::PersonViews
