/*
 * Builds the paths of the selectable weapon models from a table of families, and draws the one
 * with a given path into a graph.
 */
#include "ui/windows/making/items/weapon_models.h"

#include "defs/enums/weapon_kind.h"
#include "engine/draw/canvas.h"
#include "view/npc/npc_look.h"

namespace Tolvaran {

std::vector<Str> WeaponModels::of(g_emWeaponKind kind) {
  struct Family {
    const char* name;
    int count;
  };
  static constexpr Family families[] = {{"", 0},     {"jian", 11}, {"chang", 13},
                                        {"huan", 6}, {"gong", 8},  {"shuangshou", 9}};
  // The table is indexed by the enum's value, so its order must match. Kind 0 has no models, and
  // first() throws for it.
  const Family& family = families[int(kind)];
  std::vector<Str> paths;
  for (int i = 1; i <= family.count; ++i)
    paths.push_back("Mod/Prop/Weapon/weapon_" + std::string(family.name) + std::to_string(i));
  return paths;
}

// Leaning, as large as there is room.
void WeaponModels::show(UI::Graph& where, const Str& path) {
  Ref<Engine::Sprite> sprite = Engine::Pictures::find(Engine::toolPicture(toolOfModel(path)));
  where.painter = [sprite](Engine::Canvas& canvas, Vec2 size) {
    if (!sprite) return;
    Vec2 own = sprite->size();
    // The smaller ratio keeps the proportions: 200 by 100 in a square of 100 gives 0.45, drawn 90
    // by 45.
    float scale = std::min(size.x / own.x, size.y / own.y) * 0.9f;
    canvas.picture(*sprite, {(size.x - own.x * scale) / 2, (size.y - own.y * scale) / 2, own.x * scale, own.y * scale});
  };
}

}  // namespace Tolvaran
