// The powers and spells that somebody has, or that a spirit beast may still get.
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skill_def.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/beasts/ls_defs.h"
#include "practice/magic_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/windows/npc/panel_npc_practice.h"

namespace Tolvaran {

namespace {

struct Art {
  Str title, icon, description;
  Str skill = {};  // the name of a spell, which may be given a spirit
  bool have = true;
};
using Arts = std::vector<Art>;

LsRaceInfoDef* raceOfBeast(Npc& npc) { return LingShouMgr::dicRacePossible.get(npc.RaceDefName); }

Arts learnedFirst(Arts arts) {
  std::ranges::stable_partition(arts, &Art::have);
  return arts;
}

Arts magicsOf(Npc& npc) {
  Arts arts;
  auto& known = npc.get_Practice()->Magics;
  if (!npc.get_IsLingShou()) {
    for (auto& name : known)
      if (auto def = PracticeMgr::Instance->GetMagicDef(name))
        arts.push_back({def->DisplayName, def->Icon, def->get_Desc()});
  } else if (auto race = raceOfBeast(npc)) {
    int inborn = 0;
    for (auto& possible : race->PossibleMagic) {
      auto def = possible->Magic.empty() ? nullptr : PracticeMgr::Instance->GetMagicDef(possible->Magic);
      bool have = def && known.Contains(possible->Magic);
      if (def)
        arts.push_back({def->DisplayName,
                        def->Icon,
                        have && !def->get_Desc().empty() ? def->get_Desc() : possible->Desc,
                        {},
                        have});
      else
        arts.insert(arts.begin() + inborn++, {possible->DisplayName, possible->Icon, possible->Desc});
    }
  }
  return learnedFirst(arts);
}

Arts skillsOf(Npc& npc) {
  Arts arts;
  auto known = npc.FightBody ? npc.FightBody->Skills : Dict<Str, float>();
  auto add = [&](const Str& name, const Str& howToGet) {
    auto def = FightMgr::Instance->GetSkillDef(name);
    if (!def || def->ShowInUI < 1) return;
    bool have = known && known.ContainsKey(name);
    arts.push_back({def->DisplayName, def->GetIcon(), have ? Str("") : Str("\n" + howToGet), name, have});
  };
  if (!npc.get_IsLingShou())
    for (auto& [name, level] : known) add(name, {});
  else if (auto race = raceOfBeast(npc))
    for (auto& possible : race->PossibleSkill) add(possible->Skill, possible->Desc);
  return learnedFirst(arts);
}

}  // namespace

void Panel_NpcPractice::showArts() {
  auto show = [this](const Arts& arts, UI::Element* label, UI::Element* button, bool) {
    int all = int(arts.size()), have = int(std::ranges::count_if(arts, &Art::have));
    label->set_text(npc->get_IsLingShou() ? tr("已习得\n({0}/{1})种", have, all) : tr("已习得\n{0}种", all));
    button->set_visible(false);
  };
  show(magicsOf(*npc), Panel->m_n448, Panel->m_n452, false);
  show(skillsOf(*npc), Panel->m_n451, Panel->m_n453, true);
}

}  // namespace Tolvaran
