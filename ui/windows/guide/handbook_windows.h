/*
 * Declares the two windows of the handbook, one for all the entries that can be discovered and one
 * for the lore. The first remembers what was chosen in its menu and which records are listed, and
 * may own the managers they come from. The second keeps nothing but the LoreBook that fills it.
 */
#pragma once
#include "story/handbook/illustrated_hand_txt.h"
#include "ui/bindings/UI_AllIllustratedHandWindow.h"
#include "ui/bindings/UI_IllustratedHandbookWindow.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/guide/handbook_entry.h"
#include "ui/windows/guide/lore_book.h"

namespace Tolvaran {

class Wnd_AllIllustratedHandWindow;
class Wnd_IllustratedHandbookWindow;

// The illustrated handbook: all that can be discovered, in colour once it has been.
class Wnd_AllIllustratedHandWindow
    : public SingletonWindowEx<Wnd_AllIllustratedHandWindow, UI::InGame::UI_AllIllustratedHandWindow> {
  GAME_CLASS(Wnd_AllIllustratedHandWindow)
 public:
  static Wnd_AllIllustratedHandWindow* ShowWin();

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  // Defined in the source file, which keeps the managers out of this header. A shared_ptr can hold
  // a type that is still incomplete here.
  struct Definitions;

  void UpdateList();
  void addLabels(const IllustratedHandTxt::Part& part, UI::ListView& list);
  void ShowMainList();
  void MainListItemRenderer(int index, Element* entry);

  // Type and label together name the part of the book that is listed when nothing is sought.
  IllHandType m_curtype = {};
  // lastclick just marks a button in the menu and is None until a label is clicked.
  IllHandLabel m_curlabel = {}, lastclick = {};
  // The listed records in the order of the rows; null after the window has been hidden.
  List<Ref<IllHandData>> m_curdatas;
  HIDDEN std::set<IllHandType> unfolded_;
  // Set just when the window had to make the managers itself, from OnShowUpdate until OnHide.
  std::shared_ptr<Definitions> definitions_;
};

class Wnd_IllustratedHandbookWindow
    : public SingletonWindowEx<Wnd_IllustratedHandbookWindow, UI::InGame::UI_IllustratedHandbookWindow> {
  GAME_CLASS(Wnd_IllustratedHandbookWindow)
 public:
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

 private:
  LoreBook book_;
};

}  // namespace Tolvaran
