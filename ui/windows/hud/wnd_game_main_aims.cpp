// What the player is asked to do next: the aims of a beginner, the followed task of the book, a tutorial's step.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "save/miscellaneous_save_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/progress/achievement_mgr.h"
#include "story/progress/challenge_helper.h"
#include "story/progress/teach_mgr.h"
#include "story/progress/treasure_book_mgr.h"
#include "ui/bindings/UI_PanelTeach.h"
#include "ui/bindings/UI_TaskItem.h"
#include "ui/bindings/UI_TreasureBookFollowList.h"
#include "ui/bindings/UI_wenhao.h"
#include "ui/framework/show_window.h"
#include "ui/windows/guide/wnd_treasure_book.h"
#include "ui/windows/guide/wnd_treasure_help_panel.h"
#include "ui/windows/hud/wnd_game_main.h"

namespace Tolvaran {

// Wires the row once; what it shows comes from showFollowedTask, which leaves the chapter in data
// and reads the player's fold choice from data2.
void Wnd_GameMain::initAims() {
  auto& followed = *UIInfo->followedTreasures();
  followed.help()->onClick().add([](UI::Event* event) {
    // The help button lies within the row, so the click ends here; otherwise the row's own handler
    // would open the book as well.
    event->stop();
    if (auto task = TreasureBookMgr::Instance->UpdateFollowTask()) Wnd_TreasureHelpPanel::explain(*task);
  });
  // Each arrow is a triangle in a box of 16 by 12. Folding puts its tip at (8, 0) with the base at
  // y = 12, unfolding puts the tip at (8, 12) with the base at y = 0.
  auto foldBy = [&followed](UI::Graph& arrow, bool fold) {
    constexpr float Width = 16, Height = 12;
    const float tip = fold ? 0 : Height;
    arrow.drawPolygon({{0, Height - tip}, {Width / 2, tip}, {Width, Height - tip}}, {0.42f, 0.29f, 0.16f, 1});
    arrow.onClick().add([&followed, fold](UI::Event* event) {
      event->stop();
      // Only the choice is stored here. The page changes when showFollowedTask next combines it
      // with the room left on the screen.
      followed.set_data2(fold);
    });
  };
  foldBy(*followed.foldMark(), true);
  foldBy(*followed.unfoldMark(), false);
  followed.onClick().add([&followed] { showWindow<Wnd_TreasureBook>(followed.get_data()); });
}

void Wnd_GameMain::UpdateTask() {
  const char* const TaskTitle[] = {"生存目标", "门派建设", "修行进阶"};
  if (!UIInfo) return;
  // Outside a beginner's game the level counts as 3, which hides the box. TaskTitle has entries
  // for 0 to 2 only, so the return for 3 and above must stay ahead of the lookup.
  int level = World::Instance->NewBee ? TeachMgr::Instance->GetLevel() : 3;
  UIInfo->aimsBox()->set_visible(level < 3);
  UIInfo->m_task->removeChildrenToPool();
  if (level >= 3) return;
  UIInfo->aimsTitle()->set_text(TFMgr::Get(TaskTitle[level]));
  for (auto& [id, texts] : TeachMgr::Instance->Tasks) {
    // A level owns the nine ids after its tens: level 1 takes 11 to 19, while 10 and 20 belong to
    // none.
    if (id <= level * 10 || id >= level * 10 + 10) continue;
    auto& line = *as<UI::InGame::UI_TaskItem>(UIInfo->m_task->addItemFromPool());
    line.set_text(TFMgr::Get(texts[0]));
    line.set_tooltip(TFMgr::Get(texts[1]));
    line.m_Mode->set_selectedIndex(TeachMgr::Instance->CheckTask(id));
  }
}

// The goal of a challenge takes the place of the task book's.
static bool showsChallenge(Wnd_GameMain& screen) {
  auto challenge = World::Instance->CHelper;
  if (!challenge) return false;
  // A finished challenge has an empty goal, which hides the panel and gives the place back to the
  // followed task.
  Str goal = challenge->IsFinished ? Str() : challenge->goal();
  auto& panel = *screen.UIInfo->m_TeachPanel;
  if (goal.empty())
    screen.HideTeachPanel();
  else if (!panel.get_visible() || panel.get_text() != goal)
    screen.ShowTeachPanel(goal, "");
  return !goal.empty();
}

void Wnd_GameMain::showFollowedTask() {
  auto& followed = *UIInfo->followedTreasures();
  if (showsChallenge(*this)) return followed.set_visible(false);
  // With the mini display off no task is asked for, and the row hides just as it does when nothing
  // is followed.
  auto task = TreasureBookMgr::get_ShowMini() ? TreasureBookMgr::Instance->UpdateFollowTask() : nullptr;
  followed.set_visible(task);
  followed.set_data(task ? task->Chapter : -1);
  if (!task) return;
  const bool done = task->Progress == task->fParam;
  // Lack of room folds the row without touching data2, so the player's own choice is back in force
  // once both pages return to 0.
  const bool crowded = UIInfo->m_CmdsHide->get_selectedIndex() != 0 || UIInfo->m_ShowTeam->get_selectedIndex() != 0;
  const bool folded = crowded || followed.get_data2().toBool();
  followed.m_Status->set_selectedIndex(folded);
  followed.title()->set_text(task->HelpTitle);
  followed.set_tooltip(done ? task->Desc + "\n" + TFMgr::Get("做成了，奖励还等着你：点这里去领。") : task->Desc);
  followed.progress()->set_text(formatText("({0}/{1})", task->Progress, task->fParam));
  followed.doneMark()->set_visible(done);
}

// Plays the "Update" transition on every call, which is why showsChallenge calls it only for a
// hidden panel or a changed goal.
void Wnd_GameMain::ShowTeachPanel(const Str& title, const Str& desc) {
  auto& panel = *UIInfo->m_TeachPanel;
  panel.set_visible(true);
  panel.set_alpha(1);  // a window may have covered the last task of the prologue
  panel.set_text(title);
  panel.m_desc->set_text(desc);
  panel.m_desc->set_visible(!desc.empty());
  panel.getTransition("Update")->play();
}

void Wnd_GameMain::HideTeachPanel() { UIInfo->m_TeachPanel->set_visible(false); }

// Clearing the sect's map counts once in each game.
void Wnd_GameMain::OnFogChange(float dark) {
  auto& saved = *MiscellaneousSaveMgr::Instance;
  auto& watch = *GameWatch::Instance();
  // Modes ordered after HardCore don't count. A darkness of exactly 0.1 already does, 0.11 not
  // yet.
  if (watch.Mode > g_emGameMode::HardCore || dark > 0.1f || saved.GetInt("SchoolFog") >= 1) return;
  // The mark is saved even when there is no Achievement to add to, and from then on the test above
  // returns early.
  saved.DataFactory->SetInt("SchoolFog", 1);
  if (watch.Achievement) watch.Achievement->AddCount(g_emAchievementCountKind::OpenFog, 1);
}

}  // namespace Tolvaran
