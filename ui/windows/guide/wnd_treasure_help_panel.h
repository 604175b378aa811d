#pragma once
#include "story/progress/treasure_book_mgr.h"
#include "ui/bindings/UI_TreasureHelpPanel.h"
#include "ui/framework/film.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Explains one task of the book: by a page of the help, by pictures to leaf through, or by a film.
class Wnd_TreasureHelpPanel : public SingletonWindowEx<Wnd_TreasureHelpPanel, UI::InGame::UI_TreasureHelpPanel> {
  GAME_CLASS(Wnd_TreasureHelpPanel)
 public:
  enum Type { Topic, Pictures, Moving };
  static constexpr float StepTime = 2;  // seconds for which a picture stays while they turn by themselves

  HIDDEN static void explain(const TreasureBookMgr::TaskData& task);
  // objs: the name of the topic, a list of picture files, or a film. A type below 0 has no help.
  void ShowPanel(int type, const Str& title, const Str& des, const List<Value>& objs);
  void Step(int dir);

  void OnInit() override;
  void OnHide() override;
  void OnUpdate() override;

 private:
  void CarouselRender(int index, Element* item);
  void showPicture(int index);
  void GetSelection();

  Str JumpHelpPos;
  List<Str> imageList;
  Film film_;
  int turningTo_ = -1;  // the picture that is on its way
  float timer = 0;
};

}  // namespace Tolvaran
