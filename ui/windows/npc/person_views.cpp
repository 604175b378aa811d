#include "ui/windows/npc/person_views.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_defs.h"
#include "npc/population/npc_mgr.h"

namespace Tolvaran::PersonViews {

void showAbility(UI::InGame::UI_SkillProgressBarDouble& row, Npc& npc, g_emNpcSkillType kind) {
  constexpr float MostAbility = 50;
  auto& skills = *npc.PropertyMgr->SkillData;
  auto skill = skills.GetSkill(kind);
  Vec2 ability = skills.GetSkillEvaluate(kind);
  row.set_max(MostAbility);
  row.set_value(skill->Ban ? 0 : ability.y);
  row.m_bar2->set_scaleX(std::clamp(ability.x / MostAbility, 0.f, 1.f));
  row.m_level->set_text(skill->Ban ? Str("-") : formatText("{0:N0}", ability.x));
  row.m_Love->set_selectedIndex(skill->Ban ? 0 : skill->Love);
  row.m_Ban->set_selectedIndex(skill->Ban);
}

std::vector<Str> relationTitles(Npc& npc) {
  std::vector<Str> titles;
  for (auto& [name, others] : npc.get_RelationData()->m_mapRelationShips) {
    auto opposite = NpcMgr::Instance->GetRelationDef(NpcMgr::Instance->GetRelationDef(name)->get_Opposite());
    if (!opposite || opposite->Hide > 0) continue;
    for (auto& other : others)
      if (other) titles.push_back(TFMgr::Get("{0}的{1}", {other->get_Name(), opposite->GetRelationName(other, &npc)}));
  }
  return titles;
}

}  // namespace Tolvaran::PersonViews
