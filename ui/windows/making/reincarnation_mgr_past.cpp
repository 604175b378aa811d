// What somebody brings along from his life: traits, experiences, thoughts and stories.
#include "assets/tf_mgr.h"
#include "core/text/string_util.h"
#include "game/define/game_define.h"
#include "npc/enums/backstory_grades.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_defs.h"
#include "npc/population/npc_experience_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "ui/bindings/UI_GongNameLableBak.h"
#include "ui/bindings/UI_LingzhiSelect.h"
#include "ui/bindings/UI_ReincarnationPropertyPaneStory.h"
#include "ui/bindings/UI_TipContext4.h"
#include "ui/bindings/UI_bnt_kicknpc.h"
#include "ui/windows/making/reincarnation_mgr.h"
#include "ui/windows/making/wnd_custom_back_story_select.h"
#include "ui/windows/making/wnd_custom_feature_select.h"
#include "ui/windows/making/wnd_select_sp.h"
#include "ui/windows/npc/experience_choice.h"
#include "ui/windows/npc/person_views.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

// The limits are handed to the selection windows too. YoungestAdult is the least age for a second
// story, even where a race is adult earlier.
constexpr int MostThinks = 10, MostFeatures = 3, YoungestAdult = 16;

// Thinks keeps the names in one string: "a|b" gives two names, an empty string an empty list.
// joinText with the same separator is the way back.
static List<Str> namesOf(const Str& thinks) {
  auto names = List<Str>::make();
  if (!thinks.empty())
    for (auto name : splitText(thinks, "|")) names.Add(Str(name));
  return names;
}

// --- Traits ---

void ReincarnationMgr::RefreshFeature() {
  auto tags = PersonViews::Tags::make();
  PersonViews::showTraits(*panel().traits(), *_currNpcData, tags);
  Wnd_EntryDescriptionPanel::Save("ReincarnationMgr", tags);
}

void ReincarnationMgr::UpFeatureList() {
  if (!_currReincarnateData) return;
  // Traits that come with his stories are kept apart from those the player chose, as only the
  // latter may be changed. If a story gives A and the record has A and B, then A is given and B is
  // chosen.
  auto given = List<Str>::make(), chosen = List<Str>::make();
  for (auto& story : _currNpcData->PropertyMgr->BackStory)
    for (int i = 0; story && i < story->Features.Count(); ++i)
      if (!story->Features[i].empty()) given.Add(story->Features[i]);
  for (auto& name : _currReincarnateData->Features)
    if (!given.Contains(name)) chosen.Add(name);
  auto take = [self = Ref(this), person = _currReincarnateData](List<Str> names) {
    // The answer comes later, when somebody else may be shown. It is dropped then, rather than
    // given to the wrong person.
    if (self->_currReincarnateData != person) return;
    person->Features = names;
    self->RefreshReincarnateData();
  };
  Wnd_CustomFeatureSelect::OpenFeatureSelect(chosen, given, _currReincarnateData->Sex, MostFeatures, take,
                                             _currNpcData);
}

// --- Experiences ---

void ReincarnationMgr::RefreshExperience() {
  auto& his = *_currNpcData->PropertyMgr;
  for (auto& name : _currReincarnateData->Experiences)
    if (NpcExperienceMgr::s_mapcExperienceDefs.ContainsKey(name)) his.AddExperience(name);
  // Must follow the loop above. It rebuilds the known names from the shown person, so an
  // experience not yet added to him would be lost from the record.
  takeExperiences();
  experiences_->show(_currNpcData);
  // With nothing on offer there is no first entry to describe, so the description is emptied.
  if (experiences_->offered().empty()) return SetExperienceDesc("", "", false);
  NpcExperienceDef* first = experiences_->offered()[0];
  SetExperienceDesc(first->DisplayName, experiences_->textOf(first), experiences_->has(first));
}

// Makes the record agree with the shown person. If the record has A and X, X has no definition,
// and he has A and B, the result is X, A, B.
void ReincarnationMgr::takeExperiences() {
  auto& names = _currReincarnateData->Experiences;
  // Those of a mod that is off stay with him.
  names.RemoveAll([](auto& name) { return NpcExperienceMgr::s_mapcExperienceDefs.ContainsKey(name); });
  for (auto& experience : _currNpcData->PropertyMgr->ExperienceList) names.Add(experience->Name);
}

void ReincarnationMgr::SetExperienceDesc(const Str& title, const Str& text, bool taken) {
  panel().storyText()->set_title(ExperienceChoice::inOneSize(text));
  panel().storyTitle()->set_text(title);
  panel().m_SelectEx->set_selectedIndex(taken);
}

// --- Thoughts of those who were animals ---

void ReincarnationMgr::RefreshLingZhi() {
  auto& p = panel();
  auto names = isHuman() ? List<Str>::make() : namesOf(_currReincarnateData->Thinks);
  bool mayAdd = !isHuman() && names.Count() < MostThinks;
  // The names are captured by value, since rows are drawn after this line and must match the count
  // set below.
  p.thoughts()->itemRenderer = [this, names](int i, UI::Element* item) {
    auto row = as<UI::InGame::UI_LingzhiSelect>(item);
    bool adds = i >= names.Count();
    NpcThinkComplete* think = adds ? nullptr : NpcMgr::Instance->GetNpcThinkComplete(names[i]);
    // A thought whose definition isn't found still gets a row with a substitute title, so it can
    // be seen and removed.
    row->set_title(adds ? Str("+") : think ? think->DisplayName : TFMgr::Get("失落的灵智"));
    row->removeButton()->set_visible(!adds);
    // A row may have served as "+" or as a thought before, so its old handlers have to go before
    // one is added.
    row->onClick().clear();
    row->removeButton()->onClick().clear();
    if (adds)
      row->onClick().add(this, &ReincarnationMgr::AddLingZhi);
    else
      row->removeButton()->onClick().add([this, name = names[i]](UI::Event* event) {
        event->stop();  // the row may be the next "+"
        DeleLingZhi(name);
      });
  };
  // One row more than there are thoughts, for the "+": three thoughts make four rows, ten make
  // ten.
  p.thoughts()->set_numItems(names.Count() + mayAdd);
  auto origin = _currNpcData->AnimalHumanFrom;
  // The time is shown only for somebody who has an animal origin and at least one thought.
  bool counts = origin && !names.empty();
  p.thunderText()->set_text(
      counts ? TFMgr::Get("化形天劫: {0}", {GameDefine::Time2String(float(origin->ThunderComing), true)}) : Str(""));
  p.thunderRow()->set_visible(counts);
}

void ReincarnationMgr::AddLingZhi() {
  if (!_currReincarnateData) return;
  auto take = [self = Ref(this), person = _currReincarnateData](List<Str> names, int) {
    // Without a list, or with somebody else shown by now, his thoughts stay as they are.
    if (!names || self->_currReincarnateData != person) return;
    Str joined = joinText("|", names);
    // An unchanged choice ends here and causes no refresh.
    if (joined == person->Thinks) return;
    person->Thinks = joined;
    self->RefreshReincarnateData();
  };
  Wnd_SelectSP::DoShow(namesOf(_currReincarnateData->Thinks), Wnd_SelectSP::Thinks, take, {}, MostThinks);
}

void ReincarnationMgr::DeleLingZhi(const Str& name) {
  auto names = namesOf(_currReincarnateData->Thinks);
  // Goes by name and not by row, so the handler doesn't depend on where the thought now stands in
  // the list.
  names.Remove(name);
  _currReincarnateData->Thinks = joinText("|", names);
  RefreshReincarnateData();
}

// --- Stories ---

void ReincarnationMgr::RefreshBackStory() {
  auto& p = panel();
  auto& stories = _currNpcData->PropertyMgr->BackStory;
  // In the order of the grades: the place in this array is compared with a grade below and is also
  // the place in the person's story list.
  UI::InGame::UI_ReincarnationPropertyPaneStory* slots[] = {p.childhoodStory(), p.adultStory(), p.eventStory()};
  for (int i = 0; auto slot : slots) {
    // The list may be shorter than three or have a null entry, and either is shown as no story.
    NpcBackstoryData* story = i < stories.Count() ? stories[i].get() : nullptr;
    slot->set_title(story ? story->Name : TFMgr::Get("无"));
    slot->set_tooltip(story ? PersonViews::storyOf(*_currNpcData, *story) : Str());
    slot->set_greyed(!isHuman() && i != int(g_emBackstoryGrades::Event));
    ++i;
  }
  // Has to come after the loop, which would otherwise overwrite these special titles of the second
  // slot.
  auto& adult = *p.adultStory();
  if (!isHuman()) {
    adult.set_title(TFMgr::Get("妖族化形"));
    if (auto origin = _currNpcData->AnimalHumanFrom) {
      Str past = HumanoidEvolutionMgr::Instance->GetFinalNodeThinkInfo(origin->FromRace, origin->thinkFinals, false);
      adult.set_tooltip(GameDefine::GetFixedStory(_currNpcData, past));
    }
  } else if (_currNpcData->get_Age() < YoungestAdult) {
    adult.set_title(TFMgr::Get("年龄不足"));
    adult.set_tooltip({});
    adult.set_greyed(true);
  }
}

void ReincarnationMgr::OpenStorySelect(int slot) {
  if (!_currReincarnateData) return;
  auto grade = g_emBackstoryGrades(slot);
  // The same rule by which RefreshBackStory greys the slots: non-humans can choose only the event
  // story.
  if (!isHuman() && grade != g_emBackstoryGrades::Event) return;
  // The later of the two ages counts: a race that is adult at 14 still needs 16, one that is adult
  // at 18 needs 18.
  float needed = std::max(float(_currNpcData->get_Race()->AdultAge), float(YoungestAdult));
  if (grade == g_emBackstoryGrades::Adult && _currNpcData->get_Age() < needed)
    return Prompt::tip(TFMgr::Get("年龄不足16岁,无法选择历世!"));
  auto take = [self = Ref(this)](NpcBackstoryData* story) { self->SetBackStory(story); };
  Wnd_CustomBackStorySelect::OpenBackStorySelect(grade, _currNpcData->get_Sex(), take, _currNpcData);
}

void ReincarnationMgr::SetBackStory(NpcBackstoryData* story) {
  if (!_currReincarnateData) return;
  int Record::*slots[] = {&Record::BackStory1, &Record::BackStory2, &Record::BackStory3};
  // The story's own grade picks the field, not the slot that was clicked, so the grade must be one
  // of these three. A story already there is replaced.
  _currReincarnateData.get()->*slots[int(story->Grades)] = story->ID;
  RefreshReincarnateData();
}

}  // namespace Tolvaran
