#pragma once
#include "practice/formations/zhen.h"
#include "ui/bindings/UI_CreateZhen.h"
#include "ui/framework/window_part.h"

namespace Tolvaran {

// What the edited plan is worth: stability, scale and load, and its suits. A shape has no people yet, so the player
// picks a disciple to measure it against.
class Wnd_ZhenShapeDetail : public WindowPartOf<UI::InGame::UI_CreateZhen> {
  GAME_CLASS(Wnd_ZhenShapeDetail)
 public:
  void UpdateInfo(ZhenShape* edited);
  void UpdateInfo(Zhen* trial);
  void ShowSub(ZhenShape* edited, int nodeidx);  // marks what would go with this node; -1: nothing
  bool NeedSelectZsNpc() const { return !fakeNpc; }
  void SelectFakeCoreNpc(const Action<>& then = {});
  Zhen* get_CurDetailZ() const { return zToShowInfo ? zToShowInfo : zToCalc; }

  void OnInit() override;
  void OnShown(const Window::Objects& objs) override;
  void OnHide() override;

 private:
  void SetFakeCoreNpc(Npc* npc);
  void showText(const Str& text);
  void UpdateSpecialThree(const Zhen& z, bool useTotalStability);
  void explain(UI::InGame::UI_ZhenPropPercent* gauge, const char* value, const Str& warning);

  int fakeNpcId = 0;  // kept while the editor is closed
  Ref<Npc> fakeNpc;
  Ref<ZhenShape> shape;
  Ref<Zhen> zToCalc, zToShowInfo;  // of the shape, of the scheme
};

}  // namespace Tolvaran
