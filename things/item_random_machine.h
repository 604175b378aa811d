#pragma once
#include "core/random/math_util.h"
#include "things/enums/item_lable.h"

namespace Tolvaran {

class ItemThing;
enum class g_emSeason;

// Random items, made but not placed. Rates run from 0 to 12.
class ItemRandomMachine : public Object {
  GAME_CLASS(ItemRandomMachine)
 public:
  using RandomType = GMathUtl::RandomType;
  static inline const List<g_emItemLable> FabaoOitem = {
      g_emItemLable::Wood,         g_emItemLable::WoodBlock,  g_emItemLable::Rock,
      g_emItemLable::RockBlock,    g_emItemLable::Metal,      g_emItemLable::Plant,
      g_emItemLable::PlantProduct, g_emItemLable::Ingredient, g_emItemLable::Meat,
      g_emItemLable::Leather,      g_emItemLable::Cloth,      g_emItemLable::Weapon,
      g_emItemLable::Clothes,      g_emItemLable::Trousers,   g_emItemLable::Food,
      g_emItemLable::Tool,         g_emItemLable::MetalBlock, g_emItemLable::LeftoverMaterial,
      g_emItemLable::SpellPaper,   g_emItemLable::Garbage,    g_emItemLable::Other};  // what treasures grow out of

  // One of the label. Q 0: any quality.
  static ItemThing* RandomItem(g_emItemLable lable, int minrate = 0, int maxrate = 12, float Q = 0,
                               g_emSeason season = {}, const Str& stuff = {});
  // An item of this definition, of any material unless one is named. A quality below 0: any.
  static ItemThing* RandomItem(const Str& itemname, const Str& stuff = {}, int minrate = 0, int maxrate = 12,
                               float qadd = -1, int count = 1, RandomType rt = {});
  static ItemThing* RandomFabao(g_emItemLable lable, int minrate = 0, int maxrate = 12, float Q = 0,
                                const Str& oitemname = {}, const Str& ostuff = {}, int rate = 0, bool keeprate = false,
                                bool fabaoEmbryo = false);
  static ItemThing* RandomFu(const Str& name = {}, float q = 0);
  static ItemThing* CreateJieCloud();
  static ItemThing* GetSuperPartItem(const Str& superpartname);
  static void DropRPGItems(const Str& itemname, int key, int count = 1);  // -1: any number

 private:
  static void giveMaterial(ItemThing* item, Str stuff, int minrate, int maxrate, std::optional<float> quality,
                           RandomType rt);
};

}  // namespace Tolvaran
