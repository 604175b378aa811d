/*
 * Lists experiences for one Npc and adds or removes them by click, within a budget of points. show
 * gathers them in offered_, whose order is also that of the list's children, so drawing, lighting
 * and clicks share one index. What he has is kept in his PropertyMgr and not here; after a change
 * showState works out anew which entries are selected or grey.
 */
#include "ui/windows/npc/experience_choice.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/enums/wisdom_race_kind.h"
#include "game/define/game_define.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_experience_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "ui/bindings/UI_BntExperience.h"
#include "ui/bindings/UI_Button_iconOnly.h"

namespace Tolvaran {

using UI::InGame::UI_BntExperience;
constexpr int FREE_POINTS = 5;

ExperienceChoice::ExperienceChoice(UI::InGame::UI_JuanzouPanel* panel) : panel_(panel) {
  panel->experiences()->itemRenderer = [this](int index, UI::Element* item) { showEntry(index, item); };
  panel->experiences()->onClickItem().set([this](UI::Event* event) {
    click(panel_->experiences()->getChildIndex(as<UI::Element>(event->data.toObject())));
  });
}

bool ExperienceChoice::has(NpcExperienceDef* experience) const {
  return npc_->PropertyMgr->ExperienceList.Contains(experience);
}

static bool suits(g_emWisdomRaceKind wanted, Npc& npc) {
  // Only Human and YaoGuai restrict the choice; any other wanted kind suits every race.
  bool forOneKind = wanted == g_emWisdomRaceKind::Human || wanted == g_emWisdomRaceKind::YaoGuai;
  return !forOneKind || wanted == npc.get_Race()->WisdomRaceKind;
}

void ExperienceChoice::show(Npc* npc) {
  npc_ = npc;
  offered_.clear();
  for (auto& name : NpcExperienceMgr::s_mapcExperienceDefs.Keys()) {
    NpcExperienceDef* def = NpcMgr::Instance->ExperienceMgr->GetDef(name);
    // What he already has is listed even if it is hidden or meant for another race, so that it can
    // be given back. With ofMods false, those of mods are left out even then.
    if ((ofMods || def->IsMod != 1) && (has(def) || (def->Hide < 1 && suits(def->RaceKind, *npc))))
      offered_.push_back(def);
  }
  // offered_ must be complete by now, as showEntry reads it by index.
  panel_->experiences()->set_numItems(int(offered_.size()));
  showState();
}

Str ExperienceChoice::storyOf(NpcExperienceDef& experience, Npc* npc) {
  return GameDefine::GetFixedStory(npc, npc->PropertyMgr->GetExperinceDesc(&experience));
}

Str ExperienceChoice::textOf(NpcExperienceDef* experience) const {
  Str text = storyOf(*experience, npc_);
  if (!experience->Mutex.empty()) text += TFMgr::Get("\n\n[color=#9e6404]不能共存：[/color]");
  for (auto& other : experience->Mutex)
    if (NpcExperienceMgr::s_mapcExperienceDefs.ContainsKey(other))
      text += "\n" + NpcMgr::Instance->ExperienceMgr->GetDef(other)->DisplayName;
  if (experience->Recommend > 0) text = TFMgr::Get("[新手推荐]\n") + text;
  Str reason = obstacle(*experience);
  return reason.empty() ? text : formatText("[color=#9e6404]{0}[/color]\n{1}", reason, text);
}

Str ExperienceChoice::inOneSize(const Str& text) {
  std::string plain = text.str();
  // Only these size tags go; other markup, such as colours, stays.
  for (const char* size : {"[size=10]", "[size=14]", "[/size]"}) plain = replaceAll(plain, size, "");
  return plain;
}

void ExperienceChoice::showEntry(int index, UI::Element* item) {
  auto entry = as<UI_BntExperience>(item);
  NpcExperienceDef* experience = offered_[size_t(index)];
  entry->set_title(experience->DisplayName);
  // Mode 2 is for experiences that give points back; a price of zero counts with the costly ones.
  entry->m_Mode->set_selectedIndex(experience->Point < 0 ? 2 : 1);
  entry->points()->set_text(formatText("{0}", experience->Point));
  entry->recommended()->set_visible(experience->Recommend > 0);
  entry->setTooltip([this, experience](UI::Element*, const Value&) { return textOf(experience); });
  // set and not add, so that an item rendered again answers for its new experience only.
  entry->onRollOver().set([this, group = experience->Group] { lightGroup(group, true); });
  entry->onRollOut().set([this, group = experience->Group] { lightGroup(group, false); });
}

// Of one group, only one can be had.
void ExperienceChoice::lightGroup(const Str& group, bool on) {
  // Without the test for an empty group, all experiences that have no group would light up
  // together.
  for (int i = 0; i < int(offered_.size()); ++i)
    as<UI_BntExperience>(panel_->experiences()->getChildAt(i))
        ->m_Light->set_selectedIndex(on && !group.empty() && offered_[size_t(i)]->Group == group);
}

// The property loses its fraction before the free points are added: 2.7 gives 2 + 5 = 7.
int ExperienceChoice::GetMaxExpPoint() const { return int(npc_->GetProperty("LeadExperienceAddtion")) + FREE_POINTS; }

int ExperienceChoice::spentPoints() const {
  int points = 0;
  // Negative points lower the sum: 3 and -2 spend 1, which leaves 4 of 5.
  for (auto& experience : npc_->PropertyMgr->ExperienceList) points += experience->Point;
  return points;
}

Str ExperienceChoice::obstacle(NpcExperienceDef& experience) const {
  int left = GetMaxExpPoint() - spentPoints(), price = experience.Point;  // too much may have been spent already
  // Giving back one that brought points takes them away again. With 5 in all, and 7 and -3 chosen,
  // 1 is left; dropping the -3 would need 3, so it is refused.
  if (has(&experience)) return price < 0 && left < -price ? TFMgr::Get("它给的点数已经用去。") : Str();
  if (auto rival = npc_->PropertyMgr->rivalOf(experience))
    return TFMgr::Get("与已选的“{0}”不能并存。", {rival->DisplayName});
  // What is free or gives points passes even when left is negative.
  return price > 0 && left < price ? TFMgr::Get("经历点数不够。") : Str();
}

void ExperienceChoice::showState() {
  for (int i = 0; i < int(offered_.size()); ++i) {
    auto entry = as<UI::Button>(panel_->experiences()->getChildAt(i));
    NpcExperienceDef* experience = offered_[size_t(i)];
    entry->set_selected(has(experience));
    // Grey but not disabled, so that a click still arrives and clicked hears of it.
    entry->set_greyed(!obstacle(*experience).empty());
  }
  panel_->heading()->set_text(TFMgr::Get("人生经历：还有{0}点", {GetMaxExpPoint() - spentPoints()}));
}

void ExperienceChoice::click(int index) {
  // Keeps this object alive should a callback let go of it.
  Ref<ExperienceChoice> held = this;
  NpcExperienceDef* experience = offered_[size_t(index)];
  auto entry = as<UI::Button>(panel_->experiences()->getChildAt(index));
  if (refuses(experience) || entry->get_greyed()) {
    // Puts back the selection in case the button has toggled itself with the click.
    entry->set_selected(has(experience));
  } else {
    if (has(experience))
      npc_->PropertyMgr->RemoveExperience(experience->Name);
    else
      npc_->PropertyMgr->AddExperience(experience->Name);
    // Comes before showState, so that whatever the listener changes is counted in the points and
    // the grey entries.
    changed(experience);
    showState();
  }
  if (clicked) clicked(experience);
}

}  // namespace Tolvaran

#include "ui/windows/npc/experience_choice.inc"
