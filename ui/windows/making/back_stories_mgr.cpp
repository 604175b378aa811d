/*
 * Lists the stories that NpcMgr holds together with the unsaved ones, opens one in the form and
 * writes stories to files. A stored story is opened as a copy, so edits can't reach the game's own
 * object; modified() enters that copy in noSaveData under its ID. DoCreat later writes the file,
 * hands NpcMgr a fresh copy and drops the unsaved entry. RefreshStoryList rebuilds datas and the
 * rows, whose callbacks index datas, so it has to run after a change to what is stored or unsaved.
 */
#include "ui/windows/making/back_stories_mgr.h"

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/text/string_util.h"
#include "defs/enums/npc_skill_type.h"
#include "game/game_watch.h"
#include "npc/enums/backstory_grades.h"
#include "npc/population/npc_mgr.h"
#include "ui/bindings/UI_CusList.h"
#include "ui/bindings/UI_CustomEditorFunction.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/windows/making/made_list.h"
#include "ui/windows/making/reincarnation_mgr.h"
#include "ui/windows/making/table_headings.h"
#include "ui/windows/making/wnd_custom_editor_mgr.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

constexpr int NeverByChance = 2;  // Hide

// The pointer is tested again because prepare() can fill it; creating one regardless would replace
// an instance whose handlers are already on the page. It is assigned before Init runs, so a nested
// call during Init gets the same object.
BackStoriesMgr* BackStoriesMgr::get_Instance() {
  if (!instance) Wnd_CustomEditorMgr::get_Instance()->prepare();  // which may make it
  if (!instance) {
    instance = make<BackStoriesMgr>();
    instance->Init();
  }
  return instance;
}

void BackStoriesMgr::Init() {
  editor_ = Wnd_CustomEditorMgr::get_Instance()->UIInfo->m_ReincarnationEditor;
  page_ = editor_->m_BackStoriesGenerate;
  page_->stories()->m_upload->set_visible(false);
  page_->stories()->m_save->onClick().set([this] { Creat(true); });
  page_->stories()->m_dele->onClick().set([this] { DeleData(true); });
  setUpForm();
}

// Ticks from an earlier visit are dropped, but unsaved stories stay until Close().
void BackStoriesMgr::Open(g_emBackstoryGrades grade, bool addnew) {
  SelectData.Clear();
  editor_->m_state->set_selectedIndex(ReincarnationMgr::Stories);
  // RefreshStoryList stands first so that the list is filled even with addnew set. Its true answer
  // also means that datas[0] exists.
  if (RefreshStoryList() && !addnew) return openStory(datas[0]);
  CreatNewStory(grade);
}

void BackStoriesMgr::Close() {
  if (!instance) return;
  instance->noSaveData.Clear();
  instance->SelectData.Clear();
  instance->currBackStoryData = nullptr;
}

// --- The list ---

bool BackStoriesMgr::RefreshStoryList() {
  datas = MadeList::inOrder(NpcMgr::Instance->GetCreatNpcBackStorys(), noSaveData, MadeContent::Stories);
  // Ticks are carried over by ID, since saving or changing a story puts another object in its
  // place.
  MadeList::keepTicks(SelectData, datas, &Story::ID);
  std::vector<MadeList::Entry> entries;
  for (auto& story : datas)
    entries.push_back({story->Name, noSaveData.ContainsKey(story->ID),
                       currBackStoryData && story->ID == currBackStoryData->ID, SelectData.Contains(story)});
  MadeList use;
  use.open = [this](int i) { openStory(datas[i]); };
  use.tick = [this](int i) {
    // Remove answers false if the story wasn't ticked, and only then is it added, so one click
    // toggles.
    if (!SelectData.Remove(datas[i])) SelectData.Add(datas[i]);
  };
  use.add = [this] { CreatNewStory(g_emBackstoryGrades::Childhood); };
  use.show(*page_->stories()->m_list, entries);
  if (datas.empty()) ClearBackStory();
  return !datas.empty();
}

// The lists are copied one by one so that editing the copy's values can't touch the original's.
// BeginYear, IsCreat, Hide and NotJoinGameStart are reset, so a caller that needs them must set
// them afterwards, as DoCreat does.
Ref<NpcBackstoryData> BackStoriesMgr::GetBackStoryCopy(const Story& story) {
  auto copy = make<Story>(story);
  copy->BeginYear = copy->IsCreat = copy->Hide = 0;
  copy->NotJoinGameStart = false;
  copy->BaseProperty = story.BaseProperty.copy();
  copy->SkillLevel = story.SkillLevel.copy();
  copy->SkillLove = story.SkillLove.copy();
  copy->Features = story.Features.copy();
  constexpr int FeatureSlots = 6;
  while (copy->Features.Count() < FeatureSlots) copy->Features.Add("");
  return copy;
}

void BackStoriesMgr::openStory(Story* story) {
  // An unsaved story is edited in place, which keeps its earlier changes. A copy of a stored one
  // doesn't count as unsaved until modified() runs.
  currBackStoryData = noSaveData.ContainsKey(story->ID) ? Ref(story) : GetBackStoryCopy(*story);
  ShowBackStory();
  RefreshStoryList();
}

void BackStoriesMgr::CreatNewStory(g_emBackstoryGrades grade) {
  auto story = make<Story>();
  story->ID = MadeContent::newId([](int id) { return NpcMgr::m_mapID2Story.ContainsKey(id); });
  story->Name = withoutScripts(TFMgr::Get("新故事"));
  story->Race = "Human";
  story->Grades = grade;
  // Passing through the copy gives the new story its six feature slots.
  currBackStoryData = GetBackStoryCopy(*story);
  modified();
  ShowBackStory();
}

// Once the open story is registered here, openStory uses this very object instead of copying
// again. Repeated calls store the same entry.
void BackStoriesMgr::modified() {
  if (!currBackStoryData) return;
  noSaveData[currBackStoryData->ID] = currBackStoryData;
  SelectData.RemoveAll([this](auto& ticked) { return ticked->ID == currBackStoryData->ID; });  // it is another one now
  RefreshStoryList();
}

// --- Saving ---

void BackStoriesMgr::Creat(bool select) {
  // The ticked stories, or the open one, or none. copy() detaches the batch from SelectData, which
  // is cleared below before the coroutine has worked through it.
  Stories stories = select ? SelectData.copy() : currBackStoryData ? Stories{currBackStoryData} : Stories::make();
  if (stories.empty()) {
    if (select) Prompt::tell(TFMgr::Get("请选择需要保存的内容"));
    return;
  }
  // One nameless story stops the whole batch before anything is written.
  if (std::ranges::any_of(stories, [](auto& story) { return story->Name.empty(); }))
    return Prompt::tell(TFMgr::Get(select ? "有需要保存的内容还没有名字" : "需要保存的内容还没有名字"));
  if (select) SelectData.Clear();
  GameWatch::Instance()->StartMonoCoroutine(save(this, stories));
}

// The coroutine owns its arguments: self keeps the manager alive across the waits even if Quit()
// drops the instance. A failed story doesn't stop the rest, and the last error is the one told.
Task<> BackStoriesMgr::save(Ref<BackStoriesMgr> self, Stories stories) {
  Str failure = "";
  for (auto& story : stories) {
    // A ticked story without changes has nothing to write. The test is made at each turn because
    // noSaveData can change during the waits.
    if (!self->noSaveData.ContainsKey(story->ID)) continue;
    Str notice = TFMgr::Get("背景故事 {0} 数据写入中...", {story->Name});
    co_await MadeContent::announce(notice);
    Str error = DoCreat(story, {});
    if (!error.empty()) failure = error;
  }
  self->RefreshStoryList();
  MadeContent::tellSaved(failure);
}

// Builds one row: seven fixed cells, the base values, a "level,love" pair for each skill from
// Fight to Zhen (level 3 and love 1 give "3,1"), then the features. The closing tab leaves room
// for the last cell, Own or Shared, which DoCreat appends.
static std::string tableOf(const NpcBackstoryData& story) {
  std::vector<std::string> cells{std::to_string(story.ID),          MadeContent::cell(story.Race),
                                 std::to_string(int(story.Grades)), std::to_string(int(story.Sex)),
                                 MadeContent::cell(story.Name),     MadeContent::cellOfLines(story.Desc),
                                 std::to_string(story.BeginYear)};
  for (int change : story.BaseProperty) cells.push_back(std::to_string(change));
  for (int skill = int(g_emNpcSkillType::Fight); skill <= int(g_emNpcSkillType::Zhen); ++skill)
    cells.push_back(formatText("{0},{1}", story.SkillLevel[skill], story.SkillLove[skill]));
  for (auto& feature : story.Features) cells.push_back(MadeContent::cell(feature));
  return TableHeadings::Stories + joinText("\t", cells) + "\t";
}

// Files come first and the game's data last. A friend's story without a folder in mpath writes
// nothing and returns empty.
Str BackStoriesMgr::DoCreat(Story* story, const Str& mpath) {
  std::string table = tableOf(*story), file = std::to_string(story->ID) + ".txt";
  const bool isOwn = story->IsCreat != MadeContent::Shared;  // what a friend has made goes along, and stays his
  Str error = "";
  if (isOwn)
    error =
        MadeContent::write(MadeContent::folder(), MadeContent::Stories, file, table + std::to_string(MadeContent::Own));
  if (error.empty() && !mpath.empty())
    error = MadeContent::write(mpath, MadeContent::Stories, file, table + std::to_string(MadeContent::Shared));
  // After a failed write the story stays in noSaveData, so it can be saved again.
  if (!error.empty() || !isOwn) return error;
  // The form may still hold the story itself and go on changing it, so NpcMgr gets a copy. IsCreat
  // and Hide are set after copying because the copy resets both.
  auto stored = GetBackStoryCopy(*story);
  stored->IsCreat = MadeContent::Own;
  stored->Hide = NeverByChance;
  NpcMgr::Instance->RemoveBackStoryData(story->ID);  // it may have been of another time of life
  NpcMgr::Instance->AddAllNpcBackStoryData(stored);
  // Saving somebody writes his stories as they were saved last: what is being changed since stays unsaved.
  if (instance && instance->noSaveData.get(story->ID) == story) instance->noSaveData.Remove(story->ID);
  return "";
}

void BackStoriesMgr::keepUnsaved() {
  if (!instance) return;
  for (auto& story : instance->noSaveData.Values())
    if (!story->Name.empty()) DoCreat(story, {});
}

// --- Deleting ---

void BackStoriesMgr::DeleData(bool select) {
  // Without ticks this falls back to the open story, even when select is true; with neither,
  // nothing is asked. The question captures its own list, so ticks changed before the answer don't
  // alter what is deleted.
  if (select && !SelectData.empty()) {
    auto names = List<Str>::make();
    for (auto& story : SelectData) names.Add(story->Name);
    Str question = ownText("确定删除以下背景故事吗？\n\n{0}", {Str(joinText(",", names))});
    Prompt::confirmOnHold(question, [self = Ref(this), stories = SelectData.copy()] { self->remove(stories); });
  } else if (currBackStoryData) {
    Prompt::confirmOnHold(ownText("确定删除 {0} 吗？", {currBackStoryData->Name}),
                          [self = Ref(this), story = currBackStoryData] { self->remove({story}); });
  }
}

void BackStoriesMgr::remove(const Stories& stories) {
  Str failure = "";
  for (auto& story : stories) {
    Str error = MadeContent::remove(MadeContent::Stories, std::to_string(story->ID) + ".txt");
    // If the file can't be removed the story stays in the game and in the list, and the loop goes
    // on with the next one.
    if (!error.empty()) {
      failure = error;
      continue;
    }
    NpcMgr::Instance->RemoveBackStoryData(story->ID);
    noSaveData.Remove(story->ID);
    SelectData.RemoveAll([&](auto& ticked) { return ticked->ID == story->ID; });
    // Compared by ID because the open story is usually a copy of the one being removed.
    if (currBackStoryData && currBackStoryData->ID == story->ID) ClearBackStory();
  }
  RefreshStoryList();
  MadeContent::tellRemoved(failure);
}

}  // namespace Tolvaran

#include "ui/windows/making/back_stories_mgr.inc"
