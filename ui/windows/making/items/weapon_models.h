#pragma once
// The weapons that a player can choose from for his own. A model is known by its path, as definitions name it.
#include "uikit/graph.h"

namespace Tolvaran {

enum class g_emWeaponKind;

struct WeaponModels {
  static std::vector<Str> of(g_emWeaponKind kind);
  static Str first(g_emWeaponKind kind) { return of(kind).at(0); }
  static void show(UI::Graph& where, const Str& path);
};

}  // namespace Tolvaran
