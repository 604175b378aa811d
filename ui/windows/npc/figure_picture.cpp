/*
 * Paints a figure into one reused texture of 256 by 320 and returns the sprite over it. Drawing an
 * Npc builds its figure, hangs a suitable weapon on a person's back and passes it on to the other
 * draw, which poses, turns and frames it. Each drawing replaces the picture before it.
 */
#include "ui/windows/npc/figure_picture.h"

#include "defs/enums/weapon_kind.h"
#include "defs/equip_data.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "things/item_thing.h"
#include "view/npc/npc_look.h"

namespace Tolvaran {

constexpr int Width = 256, Height = 320;

Engine::Sprite* FigurePicture::draw(Npc& npc) {
  Engine::Figure figure = figureOf(npc);
  const bool person = isPerson(npc);
  ItemThing* weapon = npc.Equip ? npc.Equip->GetWeapon() : nullptr;
  // Not every weapon has item or equip data, so each link is tested before the next is followed.
  EquipData* equip = weapon && weapon->def->Item ? weapon->def->Item->Equip.get() : nullptr;
  if (person && equip && equip->WeaponKind != g_emWeaponKind::None)  // an axe or a pick hangs on nobody's back
    wear(figure, {.onBack = toolOf(*weapon), .color = colorOfTool(*weapon)});
  return draw(std::move(figure), person);
}

Engine::Sprite* FigurePicture::draw(Engine::Figure figure, bool isPerson) {
  if (!texture_) {
    texture_ = Engine::Texture::target(Width, Height);
    sprite_ = make<Engine::Sprite>(texture_);
  }
  figure.motion.playFrom("Idle", 0);
  figure.facing = (isPerson ? 180.f : 90.f) + turned_;
  figure.scale = 1;
  static Engine::DrawQueue queue;
  auto takeIn = [&](Vec2 middle, float size) {
    queue.begin({.center = middle, .size = size, .width = Width, .height = Height, .background = {0, 0, 0, 0}});
    figure.draw(queue, {}, {});
  };
  // A beast 2 wide gives 2 * 1.06 * 320 = 678, more than 2 * 0.95 * 256 = 486, so it is taken in
  // again around its middle with size 1.325 in place of 0.95.
  constexpr float Margin = 1.06f, Usual = 0.95f;
  isPerson ? takeIn({0, 0.7f}, 0.9f) : takeIn({0, 0.4f}, Usual);
  // Long beasts are seen from farther away.
  if (const Rect body = figure.outline(); !isPerson && body.width * Margin * Height > 2 * Usual * Width)
    takeIn({body.x + body.width / 2, body.y + body.height / 2}, body.width / 2 * Margin * Height / Width);
  queue.finish(texture_);
  return sprite_;
}

}  // namespace Tolvaran
