#pragma once
#include "engine/visual/figure_renderer.h"

namespace Tolvaran {

// A whole body in fixed colours.
class NpcViewTest2 : public Engine::Component {
  GAME_CLASS(NpcViewTest2)
 public:
  int Hair = 1;

 protected:
  void onFirstFrame() override;
};

// A whole body in colours that are written like #52B0ACFF, with or without the #.
class NpcViewTest3 : public Engine::Component {
  GAME_CLASS(NpcViewTest3)
 public:
  int Hair = 1;
  Str up1, up2, down1, down2;
  Str skin = "54422FFF";

  static Color GetColor(const Str& txt);

 protected:
  void onFirstFrame() override;
};

}  // namespace Tolvaran
