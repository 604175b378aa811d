// The form of the story that is open.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_skill_type.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "npc/enums/backstory_grades.h"
#include "npc/enums/npc_sex.h"
#include "npc/population/life_skills.h"
#include "npc/population/npc_feature_mgr.h"
#include "npc/population/npc_mgr.h"
#include "story/modifiers/modifier_def.h"
#include "ui/bindings/UI_CSFItem.h"
#include "ui/bindings/UI_CSFItemBtn.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_InputTextArea.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_StoriesBasePropertyProgressBarDouble.h"
#include "ui/bindings/UI_StoriesPanel.h"
#include "ui/bindings/UI_StoriesSkillProgressBarDouble.h"
#include "ui/bindings/UI_StoriesSkillSliderH.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_lovebtn.h"
#include "ui/windows/making/back_stories_mgr.h"
#include "ui/windows/making/change_row.h"
#include "ui/windows/making/wnd_custom_feature_select.h"
#include "ui/windows/wnd_message.h"
#include "work/enums/behaviour_work_kind.h"

namespace Tolvaran {

using Work = g_emBehaviourWorkKind;
// Levels and base values may be negative too: they run from -20 to 20 and from -10 to 10.
constexpr int MostLevels = 20, MostBaseValue = 10, MostFeatures = 6, LoveDegrees = 3;

UI::InGame::UI_StoriesPanel& BackStoriesMgr::form() const { return *page_->m_storiesPanel; }

// The place of an item is what gets stored: the handlers cast the selected index straight to the
// enum, so the order of the items must follow the enum's values.
static void fill(UI::ComboBox& box, std::initializer_list<const char*> items) {
  auto names = List<Str>::make();
  for (auto item : items) names.Add(TFMgr::Get(item));
  box.set_items(names);
}

// The handlers for the story's fields look up currBackStoryData when they fire, so they stay valid
// when another story is opened, and they do nothing while none is.
void BackStoriesMgr::setUpForm() {
  auto& f = form();
  fill(*f.m_Sex, {"不限制", "男", "女"});
  fill(*f.m_Race, {"人类"});
  fill(*f.m_Grades, {"出身", "历世", "特殊"});
  f.m_Race->set_selectedIndex(0);
  f.m_Sex->onChanged().set([this] {
    if (!currBackStoryData) return;
    currBackStoryData->Sex = g_emNpcSex(form().m_Sex->get_selectedIndex());
    modified();
  });
  f.m_Grades->onChanged().set(this, &BackStoriesMgr::changeGrade);
  f.nameInput()->m_title->onChanged().set([this] { takeText(form().nameInput()->m_title, &Story::Name); });
  f.textInput()->m_title->onChanged().set([this] { takeText(form().textInput()->m_title, &Story::Desc); });

  const std::pair<const char*, const char*> words[] = {
      {"NAME", "插入角色名字"}, {"IT", "插入第三人称代词（他/她）"}, {"ITS", "插入语第三人称物主代词（他的/她的）"}};
  f.words()->removeChildrenToPool();
  for (auto& [word, tip] : words) {
    auto button = as<UI::Button>(f.words()->addItemFromPool());
    button->set_title(word);
    button->set_tooltip(TFMgr::Get(tip));
    // Puts the bare word in brackets, such as [NAME], into the description; only the tooltip is
    // translated.
    button->onClick().set([this, word] { form().textInput()->m_title->insert(formatText("[{0}]", word)); });
  }
}

void BackStoriesMgr::ClearBackStory() {
  // Forgotten before the inputs are emptied: should that raise a change event, takeText finds no
  // story and can't overwrite the old one with blanks.
  currBackStoryData = nullptr;
  auto& f = form();
  f.words()->set_visible(false);
  for (UI::Component* input : std::initializer_list<UI::Component*>{f.nameInput(), f.textInput()}) {
    input->set_text("");
    input->set_enabled(false);
  }
  for (auto list : {f.m_tags, f.m_skillList, f.m_BasePropertyList}) list->removeChildrenToPool();
}

// Needs an open story. Showing it can also change it, because showSkills and showBaseValues write
// values back that are out of range or barred.
void BackStoriesMgr::ShowBackStory() {
  auto& f = form();
  auto& story = *currBackStoryData;
  f.words()->set_visible(true);
  f.nameInput()->set_enabled(true);
  f.textInput()->set_enabled(true);
  f.m_Sex->set_selectedIndex(int(story.Sex));
  f.m_Grades->set_selectedIndex(int(story.Grades));
  f.nameInput()->set_text(story.Name);
  f.textInput()->set_text(story.GetReplaceDesc(nullptr));
  showSkills();
  showBaseValues();
  showFeatures();
}

// Serves both name and description through the member pointer. The story keeps the text that
// GetNewWord returns, and the input is rewritten only if that differs from what was typed, so both
// hold the same.
void BackStoriesMgr::takeText(UI::Element* input, Str Story::*member) {
  if (!currBackStoryData) return;
  Str typed = input->get_text(), shown = GameUlt::GetNewWord(typed);
  if (shown != typed) input->set_text(shown);
  currBackStoryData.get()->*member = shown;
  modified();
}

// Asks before a story gets another time of life: people who have lived through it find it by that.
void BackStoriesMgr::changeGrade() {
  if (!currBackStoryData) return;
  if (!noModifyTip && NpcMgr::m_mapID2Story.ContainsKey(currBackStoryData->ID)) {
    // Only the answer "1" silences the warning, and |= keeps it silent whatever a later answer
    // says. The Ref keeps the manager alive until the message is answered.
    auto hear = [self = Ref(this)](const Str& answer) { self->noModifyTip |= answer == "1"; };
    auto warning = Wnd_Message::Show(TFMgr::Get("注意：修改已存在背景故事的分类可能会导致引用轮回者相应背景丢失。"),
                                     Wnd_Message::OkCancel, hear, true);
    warning->UIInfo->okButton()->set_title(TFMgr::Get("不再提醒"));
    warning->UIInfo->cancelButton()->set_title(TFMgr::Get("好的"));
  }
  // Doesn't wait for the message: the new grade is stored whichever button is pressed.
  currBackStoryData->Grades = g_emBackstoryGrades(form().m_Grades->get_selectedIndex());
  modified();
}

// --- What it changes ---

// Traits can bar work. Manual work is barred when all its kinds are.
bool BackStoriesMgr::isBarred(g_emNpcSkillType skill) const {
  Set<Work> barred;
  for (auto& name : currBackStoryData->Features)
    if (auto effect = name.empty() ? nullptr : NpcMgr::Instance->FeatureMgr->GetDef(name)->ModifierDef)
      for (Work work : effect->BanJobs) barred.Add(work);
  // Has to come before the loop below, where a single barred work is enough. With only Smithing
  // and Sew barred, Manual stays open.
  if (skill == g_emNpcSkillType::Manual)
    return barred.Contains(Work::Smithing) && barred.Contains(Work::Sew) && barred.Contains(Work::Handwork);
  for (Work work : barred)
    if (auto linked = GameDefine::BehaviourLinkSkill.find(work); linked && *linked == skill) return true;
  return false;
}

// Rows follow the order of LifeSkills, but levels and loves are stored under the number of the
// skill, so the row's index must not be used for them.
void BackStoriesMgr::showSkills() {
  form().m_skillList->itemRenderer = [this](int i, UI::Element* item) {
    auto row = as<UI::InGame::UI_StoriesSkillProgressBarDouble>(item);
    int skill = int(LifeSkills[i]);
    bool barred = isBarred(LifeSkills[i]);
    row->m_text->set_text(GameDefine::GetSkillName(LifeSkills[i]));
    row->m_icon->set_icon(GameDefine::GetSkillIcon(LifeSkills[i]));
    row->set_enabled(!barred);
    int& level = currBackStoryData->SkillLevel[skill];
    int allowed = barred ? 0 : std::clamp(level, -MostLevels, MostLevels);
    // exchange stores the allowed level and returns the old one: a stored 25 becomes 20 and marks
    // the story as modified, while 12 stays and doesn't. A barred skill loses its level for good;
    // taking the trait away later leaves it at 0.
    if (std::exchange(level, allowed) != allowed) modified();
    ChangeRow change{row->m_level, row->m_levelb, row->m_Color, MostLevels};
    change.show(float(allowed));
    change.edit([this, skill](float value) {
      // The fraction is dropped before comparing, so moving from 3.2 to 3.7 stores 3 again and
      // doesn't count as a change.
      if (std::exchange(currBackStoryData->SkillLevel[skill], int(value)) != int(value)) modified();
    });
    row->m_love->m_lovelevel->set_selectedIndex(currBackStoryData->SkillLove[skill]);
    row->m_love->onClick().set([this, skill, degree = row->m_love->m_lovelevel] {
      int& love = currBackStoryData->SkillLove[skill];
      // Each click goes one degree further and starts over after the last: 0, 1, 2, 0.
      love = (love + 1) % LoveDegrees;
      degree->set_selectedIndex(love);
      modified();
    });
  };
  form().m_skillList->set_numItems(int(std::size(LifeSkills)));
}

void BackStoriesMgr::showBaseValues() {
  // Here the row's index is also the number of the property, both for its name and for its stored
  // value.
  form().m_BasePropertyList->itemRenderer = [this](int i, UI::Element* item) {
    auto row = as<UI::InGame::UI_StoriesBasePropertyProgressBarDouble>(item);
    row->m_text->set_text(GameDefine::GetBasePropertyName(g_emNpcBasePropertyType(i)));
    ChangeRow change{row->m_level, row->m_leveltxt, row->m_Color, MostBaseValue, 0, "+0"};
    int& stored = currBackStoryData->BaseProperty[i];
    int allowed = std::clamp(stored, -MostBaseValue, MostBaseValue);
    // As with the skills, a value out of range is corrected in the story itself: 13 becomes 10 and
    // marks it as modified.
    if (std::exchange(stored, allowed) != allowed) modified();
    change.show(float(allowed));
    change.edit([this, i](float value) {
      if (std::exchange(currBackStoryData->BaseProperty[i], int(value)) != int(value)) modified();
    });
  };
  form().m_BasePropertyList->set_numItems(currBackStoryData->BaseProperty.Count());
}

// --- Traits ---

void BackStoriesMgr::showFeatures() {
  // Empty slots are left out, so the rows have no gaps even if the slots do. The renderer holds
  // its own copy of the names, which later changes to Features don't touch until this runs again.
  std::vector<Str> names;
  for (auto& name : currBackStoryData->Features)
    if (!name.empty()) names.push_back(name);
  form().m_tags->itemRenderer = [this, names](int i, UI::Element* item) {
    auto tag = as<UI::InGame::UI_CSFItem>(item);
    // The first row is the button that adds, so row i shows names[i - 1]; two traits make three
    // rows.
    bool adds = i == 0;
    NpcFeatureDef* feature = adds ? nullptr : NpcMgr::Instance->FeatureMgr->GetDef(names[size_t(i - 1)]);
    tag->m_state->set_selectedIndex(!adds);
    tag->m_add->set_title(adds ? Str("+") : feature->DisplayName);
    tag->m_add->set_tooltip(adds ? TFMgr::Get("添加特性") : feature->Desc);
    // Both are cleared because a reused row may have had the other role; a trait's row must not
    // open the selection, nor the adding row remove a trait.
    tag->m_add->onClick().clear();
    tag->m_dele->onClick().clear();
    if (adds)
      tag->m_add->onClick().add(this, &BackStoriesMgr::chooseFeatures);
    else
      tag->m_dele->onClick().add([this, name = names[size_t(i - 1)]] { removeFeature(name); });
  };
  form().m_tags->set_numItems(int(names.size()) + 1);
}

void BackStoriesMgr::chooseFeatures() {
  auto chosen = List<Str>::make();
  for (auto& name : currBackStoryData->Features)
    if (!name.empty()) chosen.Add(name);
  // Holds on to the story for which the selection was opened, so the choice is written there even
  // if another one has become current by then.
  auto take = [self = Ref(this), story = currBackStoryData](List<Str> names) {
    // Rewrites all six slots: two chosen names fill the first two, and the other four become
    // empty, which also drops traits that were deselected.
    for (int i = 0; i < MostFeatures; ++i) story->Features[i] = i < names.Count() ? names[i] : Str("");
    self->modified();
    self->showSkills();
    self->showFeatures();
  };
  Wnd_CustomFeatureSelect::OpenFeatureSelect(chosen, List<Str>::make(), currBackStoryData->Sex, MostFeatures, take,
                                             nullptr);
}

void BackStoriesMgr::removeFeature(const Str& name) {
  auto& features = currBackStoryData->Features;
  // Empties the slot instead of taking it out, since chooseFeatures writes to all six by index.
  // The name must be among the features. It belongs to the click handler that showFeatures
  // replaces, so it is read before that.
  features[features.IndexOf(name)] = "";
  modified();
  // Traits bar skills, so the skill rows are drawn again after the slot has changed. A skill that
  // is no longer barred can then be edited.
  showSkills();
  showFeatures();
}

}  // namespace Tolvaran
