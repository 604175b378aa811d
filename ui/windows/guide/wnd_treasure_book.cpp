/*
 * Shows chapters of tasks with their progress and hands out the rewards that are due. Chapters is
 * filled once from TreasureBookMgr and sorted again at each opening and each change of chapter, so
 * a position holds only until the next Resort, while a chapter's ID lasts. Clicks and Enter end in
 * takeRewards and set needUpdate; OnUpdate then redraws the lists once. Taking a reward leaves the
 * order as it is, so rows don't jump under the pointer.
 */
#include "ui/windows/guide/wnd_treasure_book.h"

#include "core/text/format.h"
#include "game/enums/game_mode.h"
#include "game/enums/ui_logic_mode.h"
#include "game/game_watch.h"
#include "online/account/db_mgr.h"
#include "save/globle_data_mgr.h"
#include "save/miscellaneous_save_mgr.h"
#include "story/progress/game_thing_reward_mgr.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_TreasureBookChapterItem.h"
#include "ui/bindings/UI_TreasureBookFollowList.h"
#include "ui/bindings/UI_TreasureBookTaskItem.h"
#include "ui/bindings/UI_guanzhu.h"
#include "ui/enums/treasure_status.h"
#include "ui/windows/guide/wnd_treasure_help_panel.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/panels/reward_render_info.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/prompt.h"
#include "ui/windows/wnd_message.h"
#include "uikit/tweens.h"

namespace Tolvaran {

class Item;

using enum TreasureStatus;
using namespace UI::InGame;

namespace {

constexpr const char* MiniDisplayKey = "ShowMiniTask";

// All but the first, which has a picture.
Str otherRewards(const List<Ref<RewardInfo>>& rewards) {
  // Starts at 1 because showFirst draws reward 0. Rewards that can't be rendered or have a count
  // of 0 are left out, and if none remain the result is a null text, which callers test with
  // empty().
  std::string others;
  for (int i = 1; i < rewards.Count(); ++i) {
    auto reward = RewardRenderInfo::GetGameThingRenderInfo(rewards[i], 1);
    if (reward && reward->Count > 0)
      others += formatText("{0}{1} X{2}", others.empty() ? "" : "  ", reward->Display, reward->Count);
  }
  return others.empty() ? Str() : tr("另有：{0}", others);
}

void showFirst(UI::Loader& icon, UI::TextField& count, const List<Ref<RewardInfo>>& rewards) {
  Ref<RewardRenderInfo> reward;
  if (!rewards.empty()) reward = RewardRenderInfo::GetGameThingRenderInfo(rewards[0], 1);
  // An empty or null list, a reward without render info and one without an icon all end in the
  // same placeholder, with no tooltip and no count. RenderChapterItem passes null for a locked
  // chapter to keep its reward hidden.
  const bool known = reward && !reward->Icon.empty();
  icon.set_url(known ? reward->Icon : Str("res/Sprs/ui/icon_what"));
  icon.set_tooltip(known ? formatText("{0}\n{1}", reward->Display, reward->Desc) : "");
  count.set_text(known ? formatText("X{0}", reward->Count) : "");
}

// Serves chapters and tasks alike, as both offer the same three methods. A reward that is due
// replaces the numbers with the call to take it.
template <class Item>
Str progressOf(const Item& item) {
  if (item.Status() == CanFinished) return tr("点击领取");
  return formatText("{0}/{1}", item.FinishedTaskCount(), item.TaskTargetCount());
}

int waitingRewards(const TreasureChapterInfo& chapter) {
  // Tasks of a locked chapter don't count, even if they are done already.
  if (chapter.Status() == Lock) return 0;
  return int(std::ranges::count(chapter.Tasks, CanFinished, [](auto& each) { return each.Status(); }));
}

// The position of the first task whose reward is due, or -1. It is valid until the next Resort.
int waitingTask(const TreasureChapterInfo& chapter) {
  auto task = std::ranges::find(chapter.Tasks, CanFinished, [](auto& each) { return each.Status(); });
  return task == chapter.Tasks.end() ? -1 : int(task - chapter.Tasks.begin());
}

// Does nothing unless the reward is due, so callers needn't check the status first.
template <class Item>
void takeRewards(const Item& item, const Str& event) {
  if (item.Status() != CanFinished) return;
  // The callback holds the data and not the item, since Resort may have moved the items in the
  // meantime. Only when the rewards were really given is the item marked by Get(); otherwise it
  // can be tried again.
  GameThingRewardMgr::Instance->GiveRewards(item.data->rewards, [data = item.data, event](bool given) {
    if (!given) return;
    DBMgr::Track(event, {}, true);
    data->Get();
  });
  if (auto screen = Wnd_GameMain::get_Ready()) screen->Hear("tasks", {});
}

// True for the chapter's own reward and for one of its tasks; a locked chapter has neither.
bool hasReward(const TreasureChapterInfo& chapter) {
  return chapter.Status() == CanFinished || (chapter.Status() != Lock && waitingTask(chapter) >= 0);
}

}  // namespace

void Wnd_TreasureBook::OnInit() {
  clickback = true;  // the game goes on
  LoadData();
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
  UIInfo->chapters()->itemRenderer = [this](int index, Element* entry) { RenderChapterItem(index, entry); };
  UIInfo->tasks()->itemRenderer = [this](int index, Element* entry) { RenderTaskItem(index, entry); };
  UIInfo->showsOnScreen()->onChanged().add(this, &Wnd_TreasureBook::switchMiniDisplay);
  on(UI::EventType::Submit).add([this] {  // Enter: the next reward of the open chapter, then its own, then other ones
    // The open chapter goes first. Only when nothing is due there does the selection jump to the
    // first chapter that has something.
    if (!hasReward(Chapters.at(_selectChapter)))
      if (auto next = std::ranges::find_if(Chapters, hasReward); next != Chapters.end())
        set_SelectChapter(int(next - Chapters.begin()));
    // Looked up after the jump, because _selectChapter and the order of the tasks may both have
    // changed. If nothing is due anywhere, GetChapterReward gets a chapter that takeRewards
    // ignores.
    const int task = waitingTask(Chapters.at(_selectChapter));
    task < 0 ? GetChapterReward(_selectChapter) : clickTask(task);
  });
}

void Wnd_TreasureBook::LoadData() {
  // Without the manager Chapters stays empty, and OnShowUpdate closes the window before anything
  // reads a chapter.
  if (!TreasureBookMgr::Instance) return;
  for (auto& [chapter, tasks] : TreasureBookMgr::Instance->m_TaskMap) {
    Chapters.push_back({chapter, {}});
    for (auto& task : tasks) Chapters.back().Tasks.push_back({task});
  }
}

void Wnd_TreasureBook::OnShowUpdate(const Objects& objs) {
  // DoHideAnimation may have left the window shrunk to nothing or still shrinking, so both are
  // undone before it is shown.
  UI::Tweens::kill(this);
  setScale(1, 1);
  if (Chapters.empty() || GameWatch::Instance()->Mode == g_emGameMode::Fight) return Hide();
  SingletonWindowEx::OnShowUpdate(objs);
  DBMgr::Track("#OpenTreasureBook", {}, true);
  UILogicMgr::Instance->ChangeMode(g_emUILogicMode::Select);
  // Otherwise set_SelectChapter would return early when the same position is chosen as last time,
  // and nothing would be redrawn.
  _selectChapter = -1;
  // chapterToShow returns a position, so the order has to be settled before it is asked.
  Resort();
  set_SelectChapter(chapterToShow(objs));
  UIInfo->showsOnScreen()->set_selected(GlobleDataMgr::Instance->GetInt(MiniDisplayKey, 1) > 0);
  center();
  MiscellaneousSaveMgr::Instance->DataFactory->SetInt("T_TaskNotice", 0);
}

// --- The chosen chapter ---

// Open chapters first; in each, first what can be taken and last what has been.
void Wnd_TreasureBook::Resort() {
  // false sorts before true, so the pair puts open chapters ahead of locked ones and then goes by
  // Sort.
  std::ranges::stable_sort(Chapters, {}, [](auto& c) { return std::pair(c.Status() == Lock, c.data->Sort); });
  for (auto& chapter : Chapters)
    std::ranges::stable_sort(chapter.Tasks, {}, [](auto& task) {
      // A task that can be taken gives (false, false), an unfinished one (true, false) and a
      // finished one (true, true), which yields just that order; Sort decides among equals.
      return std::tuple(task.Status() != CanFinished, task.Status() == Finished, task.data->Sort);
    });
}

int Wnd_TreasureBook::positionOf(int chapterId) const {
  auto found = std::ranges::find(Chapters, chapterId, [](auto& chapter) { return chapter.data->ID; });
  // An unknown id falls back to the first chapter.
  return found == Chapters.end() ? 0 : int(found - Chapters.begin());
}

int Wnd_TreasureBook::chapterToShow(const Objects& objs) const {
  // Opened without an argument, the book shows the first chapter.
  if (objs.empty() || objs[0].isNull()) return 0;
  if (int id = objs[0].to<int>(); id != -1) return positionOf(id);
  int count = int(Chapters.size());
  for (int i = count; i-- > 0;)
    if (Chapters[i].Status() == Finished) return (i + 1) % count;
  return 0;
}

void Wnd_TreasureBook::set_SelectChapter(int position) {
  if (position == _selectChapter) return;
  // The id is kept because Resort may move the chapter away from the given position.
  int id = Chapters.at(position).data->ID;
  Resort();
  _selectChapter = positionOf(id);
  TreasureBookMgr::Instance->SetChapterNotice(id, false);
  needUpdate = true;
  // Draws the rows in their new order at once, so that the scrolling below aims at the right one.
  // The tasks wait for OnUpdate.
  UIInfo->chapters()->set_numItems(int(Chapters.size()));
  UIInfo->chapters()->scrollToView(_selectChapter);
  UIInfo->tasks()->get_scrollPane()->scrollTop();
  SelectTask(-1);
}

void Wnd_TreasureBook::SelectTask(int index) {
  auto& rows = *UIInfo->tasks();
  // Marks one row and clears the others; -1 matches none and so clears them all.
  for (int i = 0; i < rows.get_childCount(); ++i)
    as<UI_TreasureBookTaskItem>(rows.getChildAt(i))->m_choose->set_selectedIndex(i == index);
}

// --- Drawing ---

void Wnd_TreasureBook::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  // However many changes a frame brings, the lists are drawn once. With no chapter chosen the test
  // stops early and needUpdate stays set for later.
  if (_selectChapter < 0 || !std::exchange(needUpdate, false)) return;
  auto& chapter = Chapters[_selectChapter];
  // Page 2 is for a chapter with everything finished, 1 for an open one and 0 for a locked one.
  UIInfo->m_Status->set_selectedIndex(chapter.IsAllFinished() ? 2 : chapter.Status() != Lock);
  UIInfo->chapters()->set_numItems(int(Chapters.size()));
  // Each row goes through taskAt, so this count must not exceed the number of the chapter's tasks.
  UIInfo->tasks()->set_numItems(chapter.TaskTargetCount());
  UIInfo->m_enterHint->set_visible(std::ranges::any_of(Chapters, hasReward));
}

void Wnd_TreasureBook::RenderChapterItem(int index, Element* entry) {
  auto& row = *as<UI_TreasureBookChapterItem>(entry);
  auto& chapter = Chapters[index];
  bool open = chapter.Status() != Lock;
  row.heading()->set_text(open ? chapter.data->Desc : Str("??????"));
  row.progress()->set_text(progressOf(chapter));
  row.m_ChapterStatus->set_selectedIndex(int(chapter.Status()));
  showFirst(*row.rewardPicture(), *row.rewardCount(), open ? chapter.data->rewards : nullptr);
  const Str others = open ? otherRewards(chapter.data->rewards) : Str();
  if (!others.empty()) {
    // Three rewards, the first of them five pieces, read "X5 +2".
    row.rewardCount()->set_text(
        formatText("{0} +{1}", row.rewardCount()->get_text(), chapter.data->rewards.Count() - 1));
    row.rewardPicture()->set_tooltip(row.rewardPicture()->get_tooltip() + "\n" + others);  // it covers the row's
  }
  row.set_tooltip(open ? others : chapter.data->LockTips);
  // Its own reward may have been taken before those of its tasks.
  const int waiting = waitingRewards(chapter);
  row.m_waiting->set_text(waiting ? tr("待领{0}份", waiting) : Str());
  // The tick gives way to the number of waiting rewards.
  row.tick()->set_alpha(waiting ? 0 : 1);
  // set replaces the handler from the last drawing; add would pile up one more at every redraw.
  row.onClick().set([this, index] { clickChapter(index); });
  row.m_Selection->set_selectedIndex(index == _selectChapter);
  row.m_Notice->set_selectedIndex(open && TreasureBookMgr::Instance->GetChapterNotice(chapter.data->ID));
}

void Wnd_TreasureBook::RenderTaskItem(int index, Element* entry) {
  auto& row = *as<UI_TreasureBookTaskItem>(entry);
  auto& task = taskAt(index);
  auto status = task.Status();
  row.m_title->set_text(task.data->HelpTitle);
  row.taskName()->set_text(task.data->Desc);
  row.progress()->set_text(status == Finished ? tr("{0}/{1}(完成)", task.FinishedTaskCount(), task.TaskTargetCount())
                                              : progressOf(task));
  showFirst(*row.rewardPicture(), *row.rewardCount(), task.data->rewards);
  row.m_moreRewards->set_text(otherRewards(task.data->rewards));
  // The pages start one below the status values.
  row.m_TaskStatus->set_selectedIndex(int(status) - 1);
  row.background()->onClick().set([this, index] { clickTask(index); });
  row.rewardPicture()->onClick().set([this, index] { GetTaskReward(index); });
  auto waits = row.getTransition("t0");
  if (status != CanFinished)
    waits->stop();
  else if (!waits->get_playing())
    waits->play({}, -1);
  row.followStar()->set_selected(task.data->get_Follow());
  row.followStar()->set_enabled(status != Finished);
  // Holds the task's data and not its index, so the star still belongs to the same task after a
  // Resort.
  row.followStar()->onClick().set([data = task.data, &row] { data->set_Follow(row.followStar()->get_selected()); });
}

// --- Clicks ---

void Wnd_TreasureBook::clickChapter(int index) {
  auto& chapter = Chapters[index];
  const int id = chapter.data->ID;
  if (chapter.Status() == Lock) {
    Prompt::tip(chapter.data->LockTips.empty() ? tr("尚未解锁") : chapter.data->LockTips);
  } else {
    // Comes before the selection, whose Resort could make index point to another chapter.
    GetChapterReward(index);
    set_SelectChapter(index);
  }
  // Goes by the id, as the chapter may stand elsewhere by now.
  UIInfo->chapters()->scrollToView(positionOf(id), true);
}

void Wnd_TreasureBook::clickTask(int index) {
  auto& task = taskAt(index);
  if (task.Status() == Finished) Prompt::tip(tr("奖励已领取。"));
  if (task.Status() == UnFinished) Wnd_TreasureHelpPanel::explain(*task.data);
  GetTaskReward(index);
  // Asked again, since the reward may have been given in the line above; a finished task isn't
  // marked.
  SelectTask(task.Status() == Finished ? -1 : index);
}

void Wnd_TreasureBook::GetChapterReward(int index) {
  // The event's number is the position in the current order, counted from 1: index 2 ends in
  // Chapter3.
  takeRewards(Chapters.at(index), formatText("#TreasureBook_GetReward_Chapter{0}", index + 1));
  needUpdate = true;
}

void Wnd_TreasureBook::GetTaskReward(int index) {
  takeRewards(taskAt(index), "#TreasureBook_GetReward");
  needUpdate = true;
}

// The first time in a game that it is switched off, the player is asked.
void Wnd_TreasureBook::switchMiniDisplay() {
  // Sets the box and the saved value together, so the two can't differ.
  auto set = [box = UIInfo->showsOnScreen()](bool shown) {
    box->set_selected(shown);
    GlobleDataMgr::Instance->SetInt(MiniDisplayKey, shown);
  };
  bool wanted = UIInfo->showsOnScreen()->get_selected();
  if (wanted || !TreasureBookMgr::get_NeedConfim()) return set(wanted);
  set(true);
  auto hear = [set](const Str& answer) {
    // Any other answer leaves the display on, as it was set before the question, and the question
    // will come again.
    if (answer != "1") return;
    TreasureBookMgr::set_NeedConfim(false);
    set(false);
  };
  Wnd_Message::Show(
      tr("关闭主界面显示后，在主界面无法看到Haldorn宝典进度，请确认是否关闭？\n(在游戏设置中可以再次打开显示)"),
      Wnd_Message::OkCancel, hear, /*modal=*/false, {}, Wnd_Message::Message, 0, {}, /*needPause=*/true);
}

void Wnd_TreasureBook::DoHideAnimation() {
  constexpr float Seconds = 0.3f;
  auto screen = Wnd_GameMain::get_Ready();
  // isAuto is used up here, so a later closing by hand is plain. The flight also needs the main
  // screen and its small task list to fly to.
  if (!std::exchange(isAuto, false) || !screen || !TreasureBookMgr::get_ShowMini()) return HideImmediately();
  // The target is converted to the parent's coordinates, in which the window's own position
  // counts.
  UI::Tweens::move(this, screen->UIInfo->followedTreasures()->toObject({}, get_parent()), Seconds);
  UI::Tweens::scale(this, {}, Seconds)->onEnd([this] { HideImmediately(); });
}

}  // namespace Tolvaran

#include "ui/windows/guide/wnd_treasure_book.inc"
