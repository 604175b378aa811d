#pragma once

namespace Tolvaran {

enum class IllHandLabel {
  None,
  Dan,
  Baowu,
  Treasure,
  Spell,
  Curiosity,
  FSItem,
  DOther,
  Equip,
  Food,
  Material,
  WOther,
  Gong,
  ShangGuZhen,
  SlotSuit,
  Magic,
  Animal,
  JYAnimal,
  Boss,
  LsAnimal,
  YsAnimal,
  Building,
  Plant,
  Weather,
  School,
  Place,
  MapStory,
  Practice,
  NaturalWonders,
  Fish,
  Dele = 1000
};

}  // namespace Tolvaran
