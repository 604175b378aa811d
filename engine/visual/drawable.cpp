/*
 * Keeps what drawables share: a material, shared or own, and the place and order they are queued
 * with.
 */
#include "engine/visual/drawable.h"

namespace Tolvaran::Engine {

// An own material is copied along, so that changing one drawable's leaves the other's alone.
Drawable::Drawable(const Drawable& other)
    : Component(other),
      sortingLayer(other.sortingLayer),
      order(other.order),
      visible(other.visible),
      material_(other.materialIsOwn_ ? make<Material>(*other.material_) : other.material_),
      materialIsOwn_(other.materialIsOwn_) {}

void Drawable::setMaterial(Material* material) {
  material_ = material;
  materialIsOwn_ = false;
}

Material* Drawable::ownMaterial() {
  // Sets the flag and tests its old value at once, so only the first call after setMaterial()
  // copies.
  if (!std::exchange(materialIsOwn_, true))
    material_ = material_ ? make<Material>(*material_) : make<Material>("Sprite");
  return material_;
}

Affine Drawable::place() const {
  const Placement& p = object()->place();
  return {p.x.xy(), p.y.xy(), p.origin.xy()};
}

DrawOrder Drawable::drawOrder() const { return {sortingLayer, order, object()->place().origin.z}; }

}  // namespace Tolvaran::Engine
#include "engine/visual/drawable.inc"
