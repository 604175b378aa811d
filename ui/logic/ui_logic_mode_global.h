#pragma once
// Runs beside every mode: back to selecting, moving the map, closing windows, numbers for what is selected.
#include "ui/framework/window.h"
#include "ui/logic/ui_logic_mode_base.h"

namespace Tolvaran {

// A window that answers Escape itself.
class IEscOverride {
 public:
  virtual ~IEscOverride() = default;
  virtual void Esc() = 0;
};

class UILogicMode_Global : public UILogicModeBase {
  GAME_CLASS(UILogicMode_Global)
 public:
  int lastclickkey = 0;
  bool isdraging = false;
  bool IsCheckTips = false;  // this press has shown a tip, and is no click

  int CheckTips(int key);
  void OnMapBntDown(Vec3 v, int key, int bnt) override;
  void OnClickMap(Vec3 v, int key, int bnt) override;
  void OnDragBegin(Vec3 pos, int key, int bnt) override;
  void OnDraging(Vec3 pos, int key, int bnt) override;
  void OnDragEnd(Vec3 pos, int key, int bnt) override;
  void DisDragging() override { isdraging = false; }
  void OnUpdate(int key, float dt) override;

  static Window* GetTopWindow();  // the one that Escape means
  static void EscSelect();
  static Vec3 GetInputPos(int index = 0);  // the place on the map under the pointer
  HIDDEN static void escapeFrom(Window* window);
  HIDDEN static bool isDeaf(Window* window);  // it has just come up: Escape isn't meant for it

 private:
  void escape();
  bool breaksOut();
  void numbers();

  float bntdowntime = 0;         // until a held press shows a tip
  std::optional<Vec3> grabbed_;  // the place on the map that follows the pointer
  int strokes_ = 0;              // of Escape, in a row
  double lastStroke_ = 0;
};

}  // namespace Tolvaran
