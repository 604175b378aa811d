#pragma once
#include "ui/bindings/UI_FiveBaseShow.h"

namespace Tolvaran {

class Npc;

// Somebody's five base values and potential, for a radar chart and the captions around it.
struct BaseValueChart {
  static constexpr int Spokes = 6;
  static List<float> valuesOf(Npc& npc);
  static void label(UI::InGame::UI_FiveBaseShow& chart, Npc* npc);  // without anybody, the names alone
};

}  // namespace Tolvaran
