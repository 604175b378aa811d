#pragma once
#include "ui/bindings/UI_TeachTipShow.h"
#include "ui/framework/film.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class TeachChapter;

// The layer in which a lesson speaks: what to do, which keys to press, texts that want to be read, chapters and their
// tasks. Its buttons leave the lesson or skip a step, whatever else is locked.
class Wnd_TeachShow : public SingletonWindowEx<Wnd_TeachShow, UI::InGame::UI_TeachTipShow> {
  GAME_CLASS(Wnd_TeachShow)
 public:
  void ShowTeachPanel(const Str& title, const Str& desc);
  void HideTeachPanel();
  void ShowInputPanel(const List<Str>& inputstrs);
  void HideInputPanel() { UIInfo->keyPanel()->set_visible(false); }
  // Close: a press ends it when `timer` seconds have passed.
  void ShowTips(int Type, const Str& Desc, bool Close, float timer);
  void HideShowTips() { UIInfo->tip()->set_visible(false); }
  void ShowVideo(const Str& videopath);
  void HideVideo();
  void Quit();
  void HideShowChapter() { UIInfo->m_showchapter->set_selectedIndex(0); }

  void OnInit() override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void repeatCoveredTask();
  void placeTeachPanel();
  void makeRoom();
  void skipStep();

  bool tipsclose_ = false;
  float time_ = 0;
  Film film_;
};

}  // namespace Tolvaran
