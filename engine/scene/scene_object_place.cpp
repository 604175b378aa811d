/*
 * Works out on demand where an object lies in the world, and keeps the result until moved() drops
 * it. Local values are the ones stored; world setters turn theirs into local ones through the
 * parent.
 */
#include "engine/scene/scene_object.h"

namespace Tolvaran::Engine {

void SceneObject::moved() {
  // place() asks the parent first, so a known place has only known ones above it.
  if (!placeIsKnown_) return;  // then nothing below is known either
  placeIsKnown_ = false;
  for (auto& child : children_) child->moved();
}

const Placement& SceneObject::place() const {
  if (!placeIsKnown_) {
    place_ = Placement::from(position_, rotation_, scale_);
    if (parent_) place_ = parent_->place() * place_;
    placeIsKnown_ = true;
  }
  return place_;
}

Quat SceneObject::rotation() const { return parent_ ? parent_->rotation() * rotation_ : rotation_; }

// Multiplied axis by axis, whatever the rotations between are.
Vec3 SceneObject::scale() const {
  auto outer = parent_ ? parent_->scale() : Vec3{1, 1, 1};
  return {outer.x * scale_.x, outer.y * scale_.y, outer.z * scale_.z};
}

void SceneObject::setLocalPosition(Vec3 position) {
  position_ = position;
  moved();
}

void SceneObject::setLocalRotation(Quat rotation) {
  rotation_ = rotation;
  moved();
}

void SceneObject::setLocalScale(Vec3 scale) {
  scale_ = scale;
  moved();
}

void SceneObject::setPosition(Vec3 position) {
  // If an axis of the parent has no length, the inverse gives 0 and the object lands on the
  // parent's origin.
  setLocalPosition(parent_ ? parent_->place().inverse().point(position) : position);
}

void SceneObject::setRotation(Quat rotation) {
  setLocalRotation(parent_ ? parent_->rotation().inverse() * rotation : rotation);
}

}  // namespace Tolvaran::Engine
