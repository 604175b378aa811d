#pragma once
#include "npc/npc.h"
#include "practice/enums/broken_neck_type.h"
#include "practice/gong_def.h"
#include "ui/bindings/UI_WindowBrokenNeck.h"
#include "ui/framework/event_watch.h"
#include "ui/framework/window_ex.h"
#include "ui/logic/ui_logic_mode_global.h"

namespace Tolvaran {

// Starts a disciple's breakthrough or tribulation. While the player picks the place, it stands aside and tells how
// good the cell under the pointer is.
class Wnd_BrokenNeck : public SingletonWindowEx<Wnd_BrokenNeck, UI::InGame::UI_WindowBrokenNeck>, public IEscOverride {
  GAME_CLASS(Wnd_BrokenNeck)
 public:
  HIDDEN static void opensWith(Npc* npc, BrokenNeckType type);
  Ref<Npc> npc;
  BrokenNeckType ntype = BrokenNeckType::Normal;
  Ref<GongStageNeck> neck;  // none for a tribulation
  int key = 0;              // the place; 0: none yet

  void Show(Npc* t, BrokenNeckType type) { ShowOrUpdate({t, type}); }
  void Esc() override;

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void followPicking();
  void clickBrokenNeck();
  void clickBrokenGodNeck();
  bool mayBegin(UI::Element* button);
  void pickPlace(const List<Value>& args);
  bool qualifies() const;
  void takePlace();

  // What it shows (wnd_broken_neck_content.cpp)
  void UpdateCancelBnt(bool finish = false);
  void showNeck(bool finish);
  void showTribulation();
  void showCount(int count);
  void showProspects();
  void UpdateNeed();
  bool paid() const;
  bool needsPlace() const;
  bool showResources();  // these tell whether all is at hand
  bool showItems();

  bool picking_ = false, begun_ = false;
  Vec2 oldXy;  // where it stood before the place was picked
  EventWatch events_;
};

}  // namespace Tolvaran
