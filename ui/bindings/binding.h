#pragma once
#include "uikit/toolkit.h"

// In each generated class: its address in the package, how to make one, and its description for scripts.
#define BINDING(NAME, ID)                                     \
  GAME_CLASS(UI_##NAME)                                       \
  static constexpr const char* URL = "ui://0xrxw6g7" ID;      \
  static UI_##NAME* CreateInstance() { /* null if unknown */  \
    return ::Tolvaran::UI::Package::create<UI_##NAME>(#NAME); \
  }
