#include "engine/figures/skeleton.h"

namespace Tolvaran::Engine {

Turn turnOf(float degrees) {
  float turned = std::remainder(degrees, 360.f);
  if (std::fabs(turned) < 45) return {Facing::Back};
  if (std::fabs(turned) > 135) return {Facing::Front};
  return {Facing::Side, turned < 0};
}

Pose between(const Pose& a, const Pose& b, float t) {
  Pose pose(std::min(a.size(), b.size()));
  for (size_t i = 0; i < pose.size(); i++)
    pose[i] = {lerp(a[i].swing, b[i].swing, t), lerp(a[i].spread, b[i].spread, t), lerp(a[i].rise, b[i].rise, t),
               lerp(a[i].shift, b[i].shift, t)};
  return pose;
}

int Skeleton::find(std::string_view name) const {
  for (size_t i = 0; i < bones_.size(); i++)
    if (bones_[i].name == name) return int(i);
  return -1;
}

const Skeleton::Point* Skeleton::point(std::string_view name) const {
  for (const Point& p : points_)
    if (p.name == name) return &p;
  return nullptr;
}

void Skeleton::mirror(Pose& pose) const {
  for (size_t i = 1; i < pose.size(); i++) {
    if (bones_[i].side == 0) pose[i].spread = -pose[i].spread;
    // A bone's twin follows it directly, or it has none.
    if (bones_[i].side < 0 && i + 1 < pose.size() && bones_[i + 1].side > 0) std::swap(pose[i], pose[i + 1]);
  }
}

void Skeleton::place(const Pose& pose, Facing facing, std::vector<Affine>& placed) const {
  constexpr float radians = 3.14159265f / 180;
  placed.resize(bones_.size());
  for (size_t i = 0; i < bones_.size(); i++) {
    const Bone& bone = bones_[i];
    const BonePose p = i < pose.size() ? pose[i] : BonePose{};
    Vec2 joint = bone.joint[size_t(facing)];
    Affine own;
    if (facing == Facing::Side) {
      // Seen from the side, only bones in the middle of the body turn by their spread; that of limbs doesn't show.
      own = Affine::turn((p.swing + (bone.side == 0 ? p.spread : 0)) * radians);
      own.origin = {p.shift, p.rise};
    } else {
      // Seen from the front, what swings forwards gets shorter, and beyond a right angle it points upwards.
      float length = bone.parent < 0 || bone.held ? 1 : std::cos(p.swing * radians);
      if (std::fabs(length) < 0.45f) length = length < -0.2f ? -0.45f : 0.45f;
      float outwards = facing == Facing::Back ? -bone.side : bone.side;
      own = Affine::turn(p.spread * (outwards == 0 ? 1 : outwards) * radians) * Affine::scale(1, length);
      own.origin = {0, p.rise};
    }
    Affine moved = Affine::move(joint) * own * Affine::move(-joint);
    if (bone.parent < 0) {
      placed[i] = moved;
      continue;
    }
    const Affine& parent = placed[size_t(bone.parent)];
    placed[i] = bone.held && facing != Facing::Side ? Affine::move(parent * joint - joint) * moved : parent * moved;
  }
}

}  // namespace Tolvaran::Engine
