#pragma once
#include "npc/npc.h"
#include "ui/bindings/UI_WindowPainter.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/practice/brushwork.h"

namespace Tolvaran {

// The player paints a talisman by hand, after a pattern or freely.
// The callback hears the talisman, how well it was painted, no picture, whether without its pattern, and whether an
// earlier painting was taken; for a figure that is no talisman, no name and the figure's key.
class Wnd_FuPatinter : public SingletonWindowEx<Wnd_FuPatinter, UI::InGame::UI_WindowPainter> {
  GAME_CLASS(Wnd_FuPatinter)
 public:
  using Painted = Action<Str, float, Value, bool, bool>;

  // With `waithide` the window stays after `cb`, until whoever opened it calls DoHide or the player closes it.
  static void Show(const Painted& cb, OrNull<Npc> npc, bool waithide = false, int paperRate = 1);
  // For a breakthrough: painting costs ling, and `cb` also hears the power. Closing gives it (null, 0, 0, false).
  static void ShowForFuBroken(OrNull<Npc> npc, const Action<Str, float, int, bool>& cb);

  void DoHide();                      // once something was painted
  void SetMousePainter(bool paints);  // false: the paper takes no strokes
  void ChangePower(int power);
  void ChangeFuKind(const Str& name);  // empty: the blank one

  bool get_PauseWhenUiOpen() const override { return true; }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void listTalismans();
  void listPowers();
  void startOver(const char* question, const Action<>& change);
  void paint(Vec2 pixels, bool newStroke);
  void showPaper();
  float lingPerFrame() const;
  void finish();
  void savePattern();
  void handOver(const Str& name, float value, bool notemp, bool quick = false);

  Ref<Npc> npc;
  Painted CallBack;
  Action<Str, float, int, bool> BrokenCallBack;
  Str SelectName;
  int selectpower = 0;
  int paperRate_ = 1;
  Brushwork painting_, pattern_;
  bool drowing = false, waithide = false, willhide = false;
  bool takesStrokes_ = true;
  bool savesPattern_ = false;  // what is painted becomes a picture, no talisman
};

}  // namespace Tolvaran
