#include "ui/windows/npc/figure_picture.h"

#include "view/npc/npc_look.h"

namespace Tolvaran {

constexpr int Width = 256, Height = 320;

Engine::Sprite* FigurePicture::draw(Npc& npc) {
  if (!texture_) {
    texture_ = Engine::Texture::target(Width, Height);
    sprite_ = make<Engine::Sprite>(texture_);
  }
  Engine::Figure figure = figureOf(npc);
  figure.motion.playFrom("Idle", 0);
  figure.facing = isPerson(npc) ? 180 : 90;
  figure.scale = 1;
  static Engine::DrawQueue queue;
  queue.begin({.center = {0, isPerson(npc) ? 0.7f : 0.4f},
               .size = isPerson(npc) ? 0.9f : 0.95f,
               .width = Width,
               .height = Height,
               .background = {0, 0, 0, 0}});
  figure.draw(queue, {}, {});
  queue.finish(texture_);
  return sprite_;
}

}  // namespace Tolvaran
