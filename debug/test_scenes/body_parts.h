#pragma once
#include "engine/figures/figure.h"
#include "engine/visual/sprite_renderer.h"

namespace Tolvaran {

// People taken apart: each part of a figure is an object of its own, seen from the front and named after its place,
// such as "man001_1_clothes". What lies in front comes later.
struct BodyParts {
  using Renderer = Engine::SpriteRenderer;

  static std::vector<Renderer*> stand(Engine::SceneObject& body, const Engine::PersonLook& look, const Str& prefix);
  static std::string nameOf(const Engine::SceneObject& part);  // "clothes"
  // Joins all active parts into one mesh with one texture, and hides them. The masks are laid out like the texture.
  using MaskOf = std::function<Engine::Image(const Renderer& part, const Engine::Image& picture)>;
  static void combine(Engine::SceneObject& body, const MaskOf& maskOf = {});
};

}  // namespace Tolvaran
