/*
 * Lets the player read the stories of one grade and pick one for a person. OpenBackStorySelect
 * must set the fields before Show, since OnShown builds the list from them. A click on a row only
 * shows the story and remembers it in shown_; Close then hands it to BackAction, whichever of the
 * two buttons was used. The last row leads to the story editor instead and hands nothing back.
 */
#include "ui/windows/making/wnd_custom_back_story_select.h"

#include "assets/tf_mgr.h"
#include "npc/enums/backstory_grades.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "ui/bindings/UI_CItem.h"
#include "ui/bindings/UI_CustomEditorFunction.h"
#include "ui/bindings/UI_TipContext4.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/windows/making/back_stories_mgr.h"
#include "ui/windows/making/made_content.h"
#include "ui/windows/npc/person_views.h"
#include "ui/windows/panels/texts.h"

namespace Tolvaran {

Wnd_CustomBackStorySelect* Wnd_CustomBackStorySelect::OpenBackStorySelect(g_emBackstoryGrades backstoryGrades,
                                                                          g_emNpcSex npcSex,
                                                                          const Action<NpcBackstoryData*>& action,
                                                                          Npc* npc) {
  auto window = make<Wnd_CustomBackStorySelect>();
  window->BackstoryGrades = backstoryGrades;
  window->NpcSex = npcSex;
  window->BackAction = action;
  window->CurNpc = npc;
  window->Show();
  return window;  // the root holds it
}

void Wnd_CustomBackStorySelect::OnInit() {
  OneTimeDialog::OnInit();
  UIInfo->m_close->onClick().add(this, &Wnd_CustomBackStorySelect::Close);
  UIInfo->m_Ok->onClick().add(this, &Wnd_CustomBackStorySelect::Close);
}

void Wnd_CustomBackStorySelect::OnShown(const Objects& objs) {
  OneTimeDialog::OnShown(objs);
  // The grade is the index, so it must be 0, 1 or 2.
  constexpr const char* titles[] = {"出身", "历世", "特殊"};  // by grade
  UIInfo->m_frame->set_title(TFMgr::Get(titles[int(BackstoryGrades)]));
  auto& his = CurNpc->PropertyMgr->BackStory;
  // Null if the person has too few stories: with two of them, grade 2 finds nothing and no row is
  // marked.
  NpcBackstoryData* present = int(BackstoryGrades) < his.Count() ? his[int(BackstoryGrades)].get() : nullptr;

  auto& list = *UIInfo->m_storylist;
  list.removeChildrenToPool();
  // Rows come from a pool and may have been used before, so all three are set each time, even an
  // empty tip.
  auto add = [&](const Str& title, const Action<>& click, const Str& tip = {}) {
    auto row = as<UI::InGame::UI_CItem>(list.addItemFromPool());
    row->set_title(title);
    row->set_tooltip(tip);
    row->onClick().set(click);
  };
  for (auto& story : NpcMgr::Instance->GetAllkNpcBackstoryDatas(BackstoryGrades, NpcSex, "Human")) {
    if (story->IsCreat == MadeContent::Shared || story->Hide == 1) continue;
    add(story->Name, [this, story] { ShowBackStory(story); });
    // The present story is marked and shown at once, so closing without a click hands back the
    // same one.
    if (!present || story->ID != present->ID) continue;
    list.set_selectedIndex(list.get_numItems() - 1);
    ShowBackStory(story);
  }
  add(
      "+", [this] { writeNew(); }, TFMgr::Get("写一个新故事"));
  // With nothing selected the index is negative, and the list goes to its top.
  list.scrollToView(std::max(list.get_selectedIndex(), 0));
}

void Wnd_CustomBackStorySelect::ShowBackStory(NpcBackstoryData* story) {
  shown_ = story;
  UIInfo->m_title->set_text(story->Name);
  UIInfo->storyText()->set_title(onPaper(PersonViews::storyOf(*CurNpc, *story)));
}

void Wnd_CustomBackStorySelect::writeNew() {
  // Hiding may let go of the last hold on this window, so it is held until the end of the method.
  Ref<Window> held = this;
  g_emBackstoryGrades grade = BackstoryGrades;
  Hide();
  BackStoriesMgr::get_Instance()->Open(grade, true);
}

void Wnd_CustomBackStorySelect::Close() {
  Ref<Window> held = this;
  Hide();
  // The window is already hidden when the action runs, and with no story shown the action is not
  // called.
  if (shown_) BackAction(shown_);
}

}  // namespace Tolvaran

#include "ui/windows/making/wnd_custom_back_story_select.inc"
