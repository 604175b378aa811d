// The powers and spells that somebody has, or that a spirit beast may still get.
#include "defs/enums/gong_kind.h"
#include "fight/fight_body.h"
#include "fight/fight_define.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skill_def.h"
#include "online/comments/comment_mgr.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/beasts/ls_defs.h"
#include "practice/magic_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "ui/bindings/UI_TipContext3.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/npc/panel_npc_practice.h"
#include "ui/windows/practice/wnd_skill_select_panel.h"

namespace Tolvaran {

using UI::InGame::UI_ThingMagicButton;

namespace {

// One entry of the list window, used for powers and spells alike. Left at its defaults it is an
// art already owned, without a spell name or a topic for comments.
struct Art {
  Str title, icon, description;
  Str skill = {};  // the name of a spell, which may be given a spirit
  bool have = true;
  Ref<CommentUIDef> topic = {};  // of powers
};
using Arts = std::vector<Art>;

// Null when no race information is found, in which case both lists of the beast stay empty.
LsRaceInfoDef* raceOfBeast(Npc& npc) { return LingShouMgr::Instance->GetRacePossible(npc.RaceDefName); }

// Moves the learned arts to the front and keeps the order within both halves: A missing, B
// learned, C missing, D learned becomes B, D, A, C.
Arts learnedFirst(Arts arts) {
  std::ranges::stable_partition(arts, &Art::have);
  return arts;
}

Ref<CommentUIDef> topicOf(MagicDef& def) {
  return CommentMgr::GenCommentUIDef(CommentGongSubclassTypes::Magic, def.Name, def.DisplayName, def.get_Desc(), {},
                                     !def.FromMod.empty());
}

// For a person, lists the powers he knows and skips names without a definition. For a spirit
// beast, lists everything its race can have and marks what is known, so that the player also sees
// what is still to come.
Arts magicsOf(Npc& npc) {
  Arts arts;
  auto& known = npc.get_Practice()->Magics;
  if (!npc.get_IsLingShou()) {
    for (auto& name : known)
      if (auto def = PracticeMgr::Instance->GetMagicDef(name))
        arts.push_back({def->DisplayName, def->Icon, def->get_Desc(), {}, true, topicOf(*def)});
  } else if (auto race = raceOfBeast(npc)) {
    // Possibilities without a definition have no power to learn and count as owned. Counting them
    // lets each go behind the previous one at the front: X with a definition, then P and Q
    // without, gives P, Q, X.
    int inborn = 0;
    for (auto& possible : race->PossibleMagic) {
      auto def = possible->Magic.empty() ? nullptr : PracticeMgr::Instance->GetMagicDef(possible->Magic);
      bool have = def && known.Contains(possible->Magic);
      if (def)
        arts.push_back({def->DisplayName,
                        def->Icon,
                        have && !def->get_Desc().empty() ? def->get_Desc() : possible->Desc,
                        {},
                        have,
                        topicOf(*def)});
      else
        arts.insert(arts.begin() + inborn++, {possible->DisplayName, possible->Icon, possible->Desc});
    }
  }
  return learnedFirst(arts);
}

// Follows the same division as magicsOf: known spells for a person, possible ones for a beast.
// Spells that are undefined or not meant for display are left out, so they are missing from the
// counts on the button too.
Arts skillsOf(Npc& npc) {
  Arts arts;
  auto known = npc.FightBody ? npc.FightBody->Skills : Dict<Str, float>();
  auto add = [&](const Str& name, const Str& howToGet) {
    auto def = FightMgr::Instance->GetSkillDef(name);
    if (!def || def->ShowInUI < 1) return;
    bool have = known && known.ContainsKey(name);
    // The way to get a spell is told only while it is missing. Its line break is there because
    // openList puts this text after the spell's own description.
    arts.push_back({def->DisplayName, def->GetIcon(), have ? Str("") : Str("\n" + howToGet), name, have});
  };
  if (!npc.get_IsLingShou())
    for (auto& [name, level] : known) add(name, {});
  else if (auto race = raceOfBeast(npc))
    for (auto& possible : race->PossibleSkill) add(possible->Skill, possible->Desc);
  return learnedFirst(arts);
}

// A spell with a spirit is cast by itself in a fight.
void UpdateAutoSkill(Npc* npc, const Str& skill) {
  auto& ui = *Wnd_SkillSelectPanel::get_Instance()->UIInfo;
  auto& assigned = npc->FightBody->AutoSkills;
  auto isAssigned = [&](const Str& name) { return assigned && assigned.Contains(name); };
  // Counts only assigned spells that the npc still has, so one he has lost doesn't use up a place.
  const auto count = std::ranges::count_if(assigned, [npc](auto& name) { return npc->FightBody->HasFightSkill(name); });
  // The small addition keeps a limit that comes out just under a whole number, such as 2.999995,
  // from being cut down to 2.
  const int most = int(npc->GetPropertySecond("NpcFight_FightSkillSoul") + 0.00001f);
  bool obeys = npc->get_IsRealPlayerThing() && npc->get_IsDisciple() && !npc->get_IsRent() && !npc->get_IsDeath() &&
               isOfFleshAndMind(*npc) && npc->get_GongKind() != g_emGongKind::Body;
  // Goes over all entries, not just the chosen one, because this also runs right after a change.
  // It relies on openList having stored the spell's name as the data of each entry.
  for (int i = 0; i < ui.m_magicBtns->get_childCount(); ++i) {
    auto entry = as<UI_ThingMagicButton>(ui.m_magicBtns->getChildAt(i));
    entry->mark()->set_text(tr("已指定"));
    entry->mark()->set_visible(isAssigned(entry->get_data().to<Str>()));
  }
  ui.spiritHint()->set_text(tr("只有术法登峰造极之时才能凝练出术法元灵,指定元灵的术法会在战斗时自动释放"));
  ui.spiritCount()->set_text(tr("已指定术法元灵({0}/{1})", count, most));
  ui.spiritButton()->set_title(tr(isAssigned(skill) ? "取消指定" : "指定元灵"));
  ui.spiritButton()->set_tooltip({});
  // With all places taken, say 3 of 3, an assigned spell can still be released, while the others
  // are locked until a place is free.
  ui.spiritButton()->set_enabled(obeys && (isAssigned(skill) || count < most));
  ui.spiritButton()->onClick().set([who = Ref(npc), skill] {
    auto& skills = who->FightBody->AutoSkills;
    if (!skills) skills = List<Str>::make();
    // One click handles both directions: Remove tells whether the spell was there, and only if it
    // wasn't is it added. The list is created on first use.
    if (!skills.Remove(skill)) skills.Add(skill);
    // Draws everything again from the changed list, which also gives the button its new caption
    // and handler.
    UpdateAutoSkill(who, skill);
  });
}

// Fills the shared selection window with either powers or spells. The parts for spirits are shown
// only for the spells of somebody who isn't a spirit beast, and since the window is shared they
// have to be set on each opening.
void openList(Npc* npc, const Arts& arts, bool spells) {
  auto window = Wnd_SkillSelectPanel::get_Instance();
  spells ? window->OpenSkillCheck() : window->OpenMagicCheck();
  bool assigns = spells && !npc->get_IsLingShou();
  for (Element* part : std::initializer_list<Element*>{window->UIInfo->spiritHint(), window->UIInfo->spiritButton(),
                                                       window->UIInfo->spiritCount()})
    part->set_visible(assigns);
  auto entries = List<Action<UI_ThingMagicButton*>>::make();
  // The index is taken before the entry is added and so equals its place in the list, which is
  // what OpenPage needs when it is clicked.
  for (auto& art : arts)
    entries.Add([=, who = Ref(npc), index = entries.Count()](UI_ThingMagicButton* entry) {
      entry->set_title(art.title);
      entry->set_icon(art.icon);
      entry->set_data(art.skill);
      // Arts not yet learned are dimmed but can still be clicked, so their description can be
      // read.
      entry->m_icon->set_alpha(art.have ? 1 : 0.35f);
      entry->onClick().set([=] {
        window->OpenPage(index);
        window->SetDes(spells ? Str(FightDefine::GetSkillDesc(art.skill, who) + art.description) : art.description);
        if (!spells) ConstructCommentUI(window->UIInfo->spiritButton(), art.topic);
        if (assigns) UpdateAutoSkill(who, art.skill);
      });
    });
  window->AddBtns(entries);
  // There is a first entry to select, because showArts locks its button when the list is empty.
  window->SelectBtn(0);
}

}  // namespace

// Each button keeps a copy of the list made at this refresh, so the window shows the same arts
// that were counted on the label. Beasts see learned against possible; for others the two are
// equal and one number is enough.
void Panel_NpcPractice::showArts() {
  auto show = [this](const Arts& arts, Element* label, Element* button, bool spells) {
    int all = int(arts.size()), have = int(std::ranges::count_if(arts, &Art::have));
    label->set_text(npc->get_IsLingShou() ? tr("已习得\n({0}/{1})种", have, all) : tr("已习得\n{0}种", all));
    button->set_enabled(all > 0);
    button->onClick().set([this, arts, spells] { openList(npc, arts, spells); });
  };
  show(magicsOf(*npc), Panel->magicsText(), Panel->magicsButton(), false);
  show(skillsOf(*npc), Panel->skillsText(), Panel->skillsButton(), true);
}

}  // namespace Tolvaran
