#pragma once

namespace Tolvaran {

enum class IllHandKind {
  Item,
  Spell,
  Building,
  Plant,
  Rock,
  Weather,
  Gong,
  SlotSuit,
  Magic,
  School,
  Place,
  Race,
  MapStory,
  Zhen,
  Practice
};

}  // namespace Tolvaran
