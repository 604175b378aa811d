#pragma once
#include "uikit/package.h"

namespace Tolvaran::UI::InGame {

// The generated tables of all components, in four parts.
std::span<const ComponentInfo> bindings1();
std::span<const ComponentInfo> bindings2();
std::span<const ComponentInfo> bindings3();
std::span<const ComponentInfo> bindings4();

struct InGameBinder {
  // Tells the toolkit which class belongs to which component of the package. Harmless when done again.
  static void BindAll() {
    for (auto part : {bindings1(), bindings2(), bindings3(), bindings4()}) Package::add(part);
  }
};

}  // namespace Tolvaran::UI::InGame
