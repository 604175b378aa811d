/*
 * Runs the editor page on which the player makes characters. RefreshReincarnateList joins the
 * saved and the unsaved people into datas; opening one makes a copy, and RefreshReincarnateData
 * shows that copy, builds a preview Npc from it and enters it in _noSaveData. untouched_ holds the
 * IDs of those who were opened but not changed. Edits call RefreshReincarnateData without a
 * record, which redraws the shown person and marks him as changed.
 */
#include "ui/windows/making/reincarnation_mgr.h"

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/text/name_hash.h"
#include "game/game_ult.h"
#include "game/world.h"
#include "npc/enums/backstory_grades.h"
#include "npc/enums/npc_body_type.h"
#include "npc/enums/npc_sex.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/npc.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "npc/population/race_def.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_CusList_android.h"
#include "ui/bindings/UI_CustomEditorFunction.h"
#include "ui/bindings/UI_InputTextArea.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/windows/making/back_stories_mgr.h"
#include "ui/windows/making/custom_ling_zhi_mgr.h"
#include "ui/windows/making/made_list.h"
#include "ui/windows/making/wnd_custom_editor_mgr.h"
#include "ui/windows/menu/wnd_input_npc.h"
#include "ui/windows/npc/experience_choice.h"
#include "ui/windows/panels/wnd_entry_description_panel.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

ReincarnationMgr* ReincarnationMgr::get_Instance() {
  if (!instance) Wnd_CustomEditorMgr::get_Instance()->prepare();  // which may make it
  // Tested a second time, because prepare may have set it; otherwise a second manager would take
  // the place of the first.
  if (!instance) {
    instance = make<ReincarnationMgr>();
    // Called after instance is set, so that code which asks for the manager during Init finds this
    // one.
    instance->Init();
  }
  return instance;
}

void ReincarnationMgr::Quit() {
  if (!instance) return;
  instance->rolepaintUI->UIHide();
  instance->xrolepaintUI->UIHide();
  Wnd_EntryDescriptionPanel::Clear();
  // Comes last, since it may free the manager whose portraits are hidden above.
  instance = nullptr;
}

Str ReincarnationMgr::get_modpath() { return MadeContent::folder(); }

void ReincarnationMgr::Open(bool) {
  Wnd_CustomEditorMgr::get_Instance()->showPage(Wnd_CustomEditorMgr::Reincarnators);
  editor_->m_state->set_selectedIndex(People);
  // Ticks are drawn from this list, so it is emptied before the refresh.
  _SelectData.Clear();
  // With nobody in the list a random person is made; otherwise the first one is opened.
  if (!RefreshReincarnateList()) return CreatReincarnateData();
  OpenReinBtn(datas[0]);
}

void ReincarnationMgr::Close() {
  // Unsaved people are dropped without a question here; Back asks before it leads to this.
  _noSaveData.Clear();
  _SelectData.Clear();
  ClearNPCData();
  Wnd_CustomEditorMgr::get_Instance()->showPage(Wnd_CustomEditorMgr::Menu);
}

Str ReincarnationMgr::fullName(const Record& person) {
  return TFMgr::Instance->GetNpcFullName(person.LastName, person.FristName);
}

// --- The list ---

bool ReincarnationMgr::RefreshReincarnateList() {
  datas = MadeList::inOrder(NpcMgr::Instance->GetCreatReincarnatesValues(), _noSaveData, MadeContent::People);
  // Whoever is opened is a copy from then on, and has to be ticked again.
  _SelectData.RemoveAll([&](auto& person) { return !datas.Contains(person); });
  // Filled in the order of datas, so that the place which a row reports is also the place in
  // datas.
  std::vector<MadeList::Entry> entries;
  for (auto& person : datas)
    entries.push_back({fullName(*person), _noSaveData.ContainsKey(person->ID),
                       _currReincarnateData && person->ID == _currReincarnateData->ID, _SelectData.Contains(person)});
  MadeList use;
  use.open = [this](int i) { OpenReinBtn(datas[i]); };
  use.tick = [this](int i) {
    // Remove answers false for somebody who wasn't ticked, and he is added then.
    if (!_SelectData.Remove(datas[i])) _SelectData.Add(datas[i]);
  };
  use.add = [this] { CreatReincarnateData(); };
  use.show(*_reincarnationGenerate->people()->m_list, entries);
  return !datas.empty();
}

// Editing works on a copy, so the record in the list's source stays as it is.
void ReincarnationMgr::OpenReinBtn(Record* person) { RefreshReincarnateData(GetReincarnateCopy(*person)); }

Ref<ReincarnateData> ReincarnationMgr::GetReincarnateCopy(const Record& oldData) {
  auto copy = make<Record>(oldData);
  copy->set_Seed(oldData.get_Seed());
  // The lists are copied one by one, so that changes to the copy don't reach the old record.
  copy->Features = oldData.Features.copy();
  copy->Experiences = oldData.Experiences.copy();
  copy->Relations = oldData.Relations.copy();
  // Gives exactly count numbers: missing ones become 0 and surplus ones are dropped. The list 4, 2
  // with a count of 5 becomes 4, 2, 0, 0, 0.
  auto points = [](const List<int>& old, size_t count) {
    auto numbers = List<int>::make();
    for (size_t i = 0; i < count; ++i) numbers.Add(int(i) < old.Count() ? old[int(i)] : 0);
    return numbers;
  };
  copy->FiveInfo = points(oldData.FiveInfo, 5);
  copy->SklliInfo = points(oldData.SklliInfo, std::size(LifeSkills));
  copy->SklliLoveInfo = points(oldData.SklliLoveInfo, std::size(LifeSkills));
  return copy;
}

// --- The one who is shown ---

void ReincarnationMgr::CreatReincarnateData() {
  auto person = make<Record>();
  World::SetRandomSeed(0);
  NpcMgr& people = *NpcMgr::Instance;
  RaceDef* race = people.GetRaceDef("Human");
  person->ID = MadeContent::newId([](int id) { return NpcMgr::Reincarnates.ContainsKey(id); });
  // Race, sex and age come first, because the stories, names, hair and beard below are chosen by
  // them.
  person->Race = race->Name;
  person->Sex = g_emNpcSex(World::RandomRange(1, 3));
  person->Age = World::RandomRange(int(race->GenerateMinAge), int(race->GenerateMaxAge));
  auto storyOf = [&](g_emBackstoryGrades grade) {
    NpcBackstoryData* story = people.GetRandomStory(grade, person->Sex, person->Race);
    // 0 stands for no story.
    return story ? story->ID : 0;
  };
  person->BackStory1 = storyOf(g_emBackstoryGrades::Childhood);
  person->BackStory2 = storyOf(g_emBackstoryGrades::Adult);
  person->FristName = people.GetRandomSuffixName(person->Race, person->Sex);
  person->LastName = people.GetRandomPrefixName(person->Race, person->Sex);
  bool male = person->Sex == g_emNpcSex::Male;
  person->BodyType = g_emNpcBodyType::Normal;
  person->Hair = World::RandomRange(1, male ? 11 : 6);
  // Men of 30 and older may get a beard; everybody else has 0.
  person->Beard = male && person->Age > 29 ? World::RandomRange(0, 6) : 0;
  person->BodyColor = World::RandomRange(0, 3);
  person->IsCreat = MadeContent::Own;
  person->IsRealReincarnate = 1;  // or each new preview would have a face drawn by lot
  person->ClothesStuff = person->Desc = "";
  // Going through the copy gives the new person point lists of full length.
  RefreshReincarnateData(GetReincarnateCopy(*person));
}

void ReincarnationMgr::set_IsModify(bool v) {
  // False does nothing: the mark isn't taken back here.
  if (!v || !_currReincarnateData) return;
  untouched_.erase(_currReincarnateData->ID);
  _noSaveData[_currReincarnateData->ID] = _currReincarnateData;
  RefreshReincarnateList();
}

// Shows somebody for editing. He counts as changed until he is saved.
void ReincarnationMgr::RefreshReincarnateData(Record* record) {
  // With a record, somebody is opened; without one, the person already shown is drawn again after
  // a change.
  if (record) _currReincarnateData = record;
  if (!_currReincarnateData) return;
  const int id = _currReincarnateData->ID;
  // Worked out before set_IsModify below, which enters him in _noSaveData and takes him out of
  // untouched_. Opened for the first time, he is in neither and counts as untouched. Opened again
  // after a real change, he is in _noSaveData alone and stays changed. A redraw without a record
  // gives false.
  const bool isUntouched = record && (!_noSaveData.ContainsKey(id) || untouched_.contains(id));
  UpHuziSelect();
  makePreview();
  UpAgeSelect();
  UpHairSelect();
  upFace();
  RefreshLingZhi();
  RefreshIdentityInfo();
  RefreshExperience();
  RefreshFiveInfo();
  RefreshBackStory();
  RefreshNPCViwe();
  RefreshSkill();
  RefreshFeature();
  RefreshPanelEnable();
  set_IsModify(true);
  // Puts back the mark that set_IsModify has just erased.
  if (isUntouched) untouched_.insert(id);
}

// The editor's game stands still, so that nothing else lets go of what has ended.
void ReincarnationMgr::forget(Npc* preview) {
  auto& things = *ThingMgr::Instance;
  things.RemoveThing(preview, true);
  // Goes through a copy, so that taking things out can't upset the loop.
  for (auto& [id, thing] : things.m_mapThingbyID.copy())
    if (!thing->IsValid) things.RemoveThingInList(thing);
}

void ReincarnationMgr::dropPreview() {
  // The portraits are hidden first, so that they don't show an Npc who is gone.
  rolepaintUI->UIHide();
  xrolepaintUI->UIHide();
  if (_currNpcData) forget(_currNpcData);
  _currNpcData = nullptr;
}

void ReincarnationMgr::makePreview() {
  // The preview is built anew from the record and its seed each time, so the old one has to go
  // first. The record must not be null here.
  dropPreview();
  auto& person = *_currReincarnateData;
  _currNpcData = NpcRandomMechine::RandomNpc(person.raceName(), person.Sex, person.get_Seed(), {}, person.LastName,
                                             person.FristName, true, 0, _currReincarnateData, 0);
  panel().m_Type->set_selectedIndex(!isHuman());
  // Puts the state back to 0 for humans, so that the choice made for an earlier person doesn't
  // stay.
  if (isHuman()) panel().m_State->set_selectedIndex(0);
  auto origin = _currNpcData->AnimalHumanFrom;
  HumanoidEvoRuleDef* rule = origin ? HumanoidEvolutionMgr::ruleOf(origin->FromRace) : nullptr;
  // Somebody without such an origin, or whose race has no rule, needs nothing more.
  if (!rule) return;
  // The empty text is tested first, so that it counts as none; "a|b" counts as two.
  int thinks = person.Thinks.empty() ? 0 : int(splitText(person.Thinks, "|").size());
  origin->ThunderComing = double(rule->FinalNode->GetThunderDay(thinks)) * DaySeconds;
  origin->state = AToHFrom::HasPassed;
  origin->bodyType = panel().m_State->get_selectedIndex() == 0 ? AToHFrom::Human : AToHFrom::HalfHuman;
}

// Closes the character on the page.
void ReincarnationMgr::ClearNPCData() {
  dropPreview();
  // Cleared before RefreshPanelEnable, which then covers the page and hides the choice buttons.
  _currReincarnateData = nullptr;
  Wnd_EntryDescriptionPanel::Clear();
  for (auto popup :
       {panel().looksPopup(), panel().talentsPopup(), panel().skillsPopup(), _reincarnationGenerate->m_ReinDesc})
    showPopup(popup, false);
  RefreshPanelEnable();
}

void ReincarnationMgr::RefreshPanelEnable() {
  _reincarnationGenerate->m_Mask->set_selectedIndex(!_currReincarnateData);
  editor_->choiceButtons()->set_visible(bool(_currReincarnateData));
}

// --- Pop-ups, name and description ---

void ReincarnationMgr::showPopup(UI::Group* popup, bool shown) {
  // Set before CheckMask, which reads whether the pop-ups are visible.
  popup->set_visible(shown);
  CheckMask();
  if (shown) RefreshNpcRolepaint();  // a portrait fits the size that its widget has now
}

// Behind a pop-up nothing can be pressed.
void ReincarnationMgr::CheckMask() {
  auto isOpen = [](UI::Group* popup) { return popup->get_visible(); };
  bool anyOpen = isOpen(_reincarnationGenerate->m_ReinDesc) || isOpen(panel().looksPopup()) ||
                 isOpen(panel().talentsPopup()) || isOpen(panel().skillsPopup());
  editor_->m_Touchable->set_selectedIndex(anyOpen);
  panel().m_ShowLingZhi->set_selectedIndex(!anyOpen);
}

void ReincarnationMgr::showDescription() {
  if (!_currReincarnateData) return;
  // The description is stored with its breaks written as \n, so they are turned back for the
  // input.
  _reincarnationGenerate->m_descinput->set_title(MadeContent::lines(_currReincarnateData->Desc));
  _reincarnationGenerate->m_list->set_selectedIndex(0);
  showPopup(_reincarnationGenerate->m_ReinDesc, true);
}

void ReincarnationMgr::SetName() {
  if (!_currNpcData) return;
  auto take = [self = Ref(this)](Str family, Str given, Str, g_emNpcSex, Str) {
    // The answer comes later, when the person may have been closed.
    if (!self->_currReincarnateData) return;
    // Both names are joined for the check, so that a word running across them is found too. After
    // a refusal the old name stays.
    if (GameUlt::WordCheck(family + given)) return Prompt::tell(TFMgr::Get("文中含有敏感词汇，请斟酌后重书。"));
    self->_currReincarnateData->LastName = family;
    self->_currReincarnateData->FristName = given;
    self->RefreshReincarnateData();
  };
  Wnd_InputNpc::get_Instance()->InputName(take, _currReincarnateData->LastName, _currReincarnateData->FristName);
}

// --- Leaving ---

void ReincarnationMgr::Back() {
  // The page decides what is asked about: people and stories on the first, thoughts on Thinks. On
  // another page this leaves without a question.
  int page = editor_->m_state->get_selectedIndex();
  bool unsaved = page == People ? anythingUnsaved() || BackStoriesMgr::anythingUnsaved()
                                : page == Thinks && CustomLingZhiMgr::anythingUnsaved();
  if (!unsaved) return leave();
  Prompt::confirm(ownText("现在退出未保存的数据将丢失"), [self = Ref(this)] { self->leave(); });
}

void ReincarnationMgr::leave() {
  // Leaving goes in two steps: another page leads back to People, and People closes the whole
  // editor.
  if (editor_->m_state->get_selectedIndex() != People) {
    editor_->m_state->set_selectedIndex(People);
    RefreshReincarnateList();
    return RefreshReincarnateData();
  }
  BackStoriesMgr::Close();
  CustomLingZhiMgr::Close();
  Close();
}

}  // namespace Tolvaran

#include "ui/windows/making/reincarnation_mgr.inc"
