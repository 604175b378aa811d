#pragma once
#include "core/tasks/task.h"
#include "ui/bindings/UI_WindowNotice.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// What the makers have to tell at present. The menu marks its button while there is something new.
class Wnd_Notice : public SingletonWindowEx<Wnd_Notice, UI::InGame::UI_WindowNotice> {
  GAME_CLASS(Wnd_Notice)
 public:
  static Task<> CheckNewNotice();
  void SetNoticeText(const Str& txt);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

  List<Str> updatetxtarray;  // the paragraphs shown last

 private:
  Task<> GetUpdateAndNotice();
};

}  // namespace Tolvaran
