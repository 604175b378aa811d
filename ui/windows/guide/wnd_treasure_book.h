#pragma once
#include "ui/bindings/UI_TreasureBook.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/guide/treasure_item_info.h"

namespace Tolvaran {

// The task book. It is shown with a chapter's id, or with -1 for the chapter that the player has come to.
class Wnd_TreasureBook : public SingletonWindowEx<Wnd_TreasureBook, UI::InGame::UI_TreasureBook> {
  GAME_CLASS(Wnd_TreasureBook)
 public:
  HIDDEN static void opensWith(const Value& task);
  bool needUpdate = false;
  bool isAuto = false;  // it opened by itself: closing shows where it is found again

  int get_SelectChapter() const { return _selectChapter; }
  void set_SelectChapter(int position);
  void SelectTask(int index);
  void GetChapterReward(int index);
  void GetTaskReward(int index);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void DoHideAnimation() override;

 private:
  void LoadData();
  void Resort();
  int positionOf(int chapterId) const;
  int chapterToShow(const Objects& objs) const;
  void RenderChapterItem(int index, Element* entry);
  void RenderTaskItem(int index, Element* entry);
  void clickChapter(int index);
  void clickTask(int index);
  void switchMiniDisplay();
  const TreasureTaskInfo& taskAt(int index) const { return Chapters.at(_selectChapter).Tasks.at(index); }

  HIDDEN std::vector<TreasureChapterInfo> Chapters;
  int _selectChapter = -1;
};

}  // namespace Tolvaran
