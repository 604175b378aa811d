/*
 * Names kinds of items, counted up from 0 to Horse at 37. Other is fixed at 100, so names added
 * after Horse do not shift it.
 */
#pragma once

namespace Tolvaran {

enum class g_emItemLable {
  None,
  Wood,
  WoodBlock,
  Rock,
  RockBlock,
  Metal,
  Plant,
  PlantProduct,
  Ingredient,
  Meat,
  Leather,
  Cloth,
  Bone,
  Weapon,
  FightFabao,
  TreasureFabao,
  Hat,
  Clothes,
  Trousers,
  Food,
  Drug,
  Dan,
  Spell,
  Tool,
  MetalBlock,
  Esoterica,
  LeftoverMaterial,
  SpellPaper,
  LingStone,
  Garbage,
  SoulCrystal,
  Treasure,
  Influence,
  SPStuffCategories,
  BambooBlock,
  Cape,
  Horse,
  Other = 100
};

}  // namespace Tolvaran
