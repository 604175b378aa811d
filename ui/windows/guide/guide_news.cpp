/*
 * Turns news from the game into announcements and refreshed windows. tellGuides compares the word
 * it gets with those it knows and reads the value as the type that belongs to that word; an
 * unknown word does nothing. Achievements go to their queue, finished tasks become a tip, and the
 * introduction of the task book runs as a coroutine. Windows that show the data are refreshed or
 * closed only if they are open.
 */
#include "ui/windows/guide/guide_news.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "engine/app/app.h"
#include "game/game_watch.h"
#include "game/replay/replay_mgr.h"
#include "game/world.h"
#include "save/globle_data_mgr.h"
#include "story/progress/treasure_book_mgr.h"
#include "ui/framework/show_window.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "ui/windows/guide/achievement_windows.h"
#include "ui/windows/guide/handbook_windows.h"
#include "ui/windows/guide/wnd_treasure_book.h"
#include "ui/windows/practice/wnd_cang_jing_ge_window.h"
#include "ui/windows/prompt.h"
#include "ui/windows/tips/wnd_public_tips.h"

namespace Tolvaran {

// Once in a player's life, and never in a game that is to happen again.
static bool isFirstTime(const Str& key) {
  auto player = GlobleDataMgr::Instance;
  if (ReplayMgr::Instance->State != ReplayState::Stop) return false;
  // A missing entry reads as 1, which means not yet. Asking uses up the first time: the entry is
  // set to 0 and saved before the answer is given.
  if (!Engine::App::attended() || !player || player->GetInt(key, 1) != 1) return false;
  player->SetInt(key, 0);
  GlobleDataMgr::SaveData();
  return true;
}

// It waits until the player has closed what he reads.
static Task<> introduceTaskBook() {
  // The world is remembered, so the wait also ends when the game is left or another one begins.
  const Ref<World> world = World::Instance;
  while (World::Instance == world && UILogicMode_Global::GetTopWindow()) co_await NextFrame();
  const bool isOver = World::Instance != world;
  // isFirstTime has to stand last, because it would use up the one showing even if the book can't
  // be opened now.
  if (isOver || !TreasureBookMgr::get_Enable() || !isFirstTime("ShowTreasureBookAuto")) co_return;
  showWindow<Wnd_TreasureBook>()->isAuto = true;
  Prompt::tell(TFMgr::Get("不要忘记查阅太真宝典，可以获得大量奖励。"));
}

// A click leads to its chapter.
static void praise(const TreasureBookMgr::TaskData& task) {
  // The chapter is copied, since the click may come long after the task that was passed in.
  auto leadOn = [chapter = task.Chapter](Wnd_PublicTips* tip) {
    tip->SetOnClick([chapter] { showWindow<Wnd_TreasureBook>(chapter); });
  };
  Wnd_PublicTips::PopupToCenterWait({0, 100}, formatText(TFMgr::Get("太真宝典: {0} 已完成"), task.Desc), 20, 0.5f, 1,
                                    0.3f, leadOn, 100);
}

void tellGuides(const Str& what, const Value& value) {
  if (what == "achievement") Wnd_AchievementShow::AchievementShow(value.to<int>());
  if (what == "teacher has spoken") GameWatch::Instance()->StartMonoCoroutine(introduceTaskBook());
  if (what == "task finished" && Engine::App::attended()) praise(*value.to<TreasureBookMgr::TaskData*>());
  // The open book is only marked here and not rebuilt at once.
  if (what == "tasks")
    if (auto book = Wnd_TreasureBook::shown()) book->needUpdate = true;
  if (what == "tasks begin anew")
    if (auto book = Wnd_TreasureBook::shown()) book->Hide();
  if (what == "handbook")
    if (auto lore = Wnd_IllustratedHandbookWindow::shown()) lore->ShowOrUpdate();
  if (what == "CangJingGe")
    if (auto library = Wnd_CangJingGeWindow::shown()) library->ShowOrUpdate();
}

}  // namespace Tolvaran
