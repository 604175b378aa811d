#pragma once
// Icons on cells: those of standing orders, and those that a mode puts on what the player drags over.
#include "view/map/map_icon.h"

namespace Tolvaran {

struct RenderPool {
  static void AddCMDIcon(int key, const Str& name, float scale);  // a cell shows each of them once
  static void RemoveCMDIcon(int key, const Str& name);
  static MapIcon* GetCMDIcon(int key, const Str& name);

  static void outlineOrders(bool on);  // while the player gives others

  static void AddUIIcon(int key, const Str& name);  // a cell keeps the first
  static void RemoveUIIcon(int key);
  static void RemoveALLUIIcon();

  static void SetIconShow(bool b);  // of those that are there now
  static void clear();              // the map ends
};

}  // namespace Tolvaran
