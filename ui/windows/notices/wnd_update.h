#pragma once
#include "ui/bindings/UI_WindowUpdate.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// What is new in this version, and notices: two pages, chosen by the number that it is shown with.
class Wnd_Update : public SingletonWindowEx<Wnd_Update, UI::InGame::UI_WindowUpdate> {
  GAME_CLASS(Wnd_Update)
 public:
  HIDDEN static void opensWith(int page);
  void SetUpdateText(const Str& txt);
  void SetNoticeText(const Str& txt);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;

  List<Str> updatetxtarray;  // the paragraphs given last
};

}  // namespace Tolvaran
