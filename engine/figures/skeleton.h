#pragma once
#include "engine/draw/affine.h"

namespace Tolvaran::Engine {

// Figures are drawn from three sides; to the left they are mirrored.
enum class Facing : uint8_t { Front, Back, Side };
struct Turn {
  Facing facing = Facing::Front;
  bool mirrored = false;
};
// 0 looks up the map, 90 to the right, 180 down.
Turn turnOf(float degrees);

// How a bone is moved away from its rest.
struct BonePose {
  float swing = 0;            // degrees forwards
  float spread = 0;           // degrees outwards
  float rise = 0, shift = 0;  // cells upwards and forwards
};
using Pose = std::vector<BonePose>;
Pose between(const Pose& a, const Pose& b, float t);

// Flat bones with joints for each facing. Coordinates are cells, from the ground between the feet.
class Skeleton {
 public:
  struct Bone {
    std::string name;
    int parent;                 // stands before its children; -1 for the first one
    std::array<Vec2, 3> joint;  // by facing
    float side = 0;             // -1 or 1: which side of the picture is outwards, seen from the front
    bool held = false;          // in a hand: it doesn't get shorter with the arm
  };
  // A place on a bone that tools, bubbles and effects hang on.
  struct Point {
    std::string name;
    int bone;
    std::array<Vec2, 3> at;
  };

  Skeleton(std::vector<Bone> bones, std::vector<Point> points) : bones_(std::move(bones)), points_(std::move(points)) {}
  static const Skeleton& human();

  const std::vector<Bone>& bones() const { return bones_; }
  const std::vector<Point>& points() const { return points_; }
  int find(std::string_view name) const;  // -1 when there is none
  const Point* point(std::string_view name) const;
  void mirror(Pose& pose) const;  // left and right change places; the whole body stays where it is

  // Computes for each bone the transform from its rest position to the pose.
  void place(const Pose& pose, Facing facing, std::vector<Affine>& bones) const;

 private:
  std::vector<Bone> bones_;
  std::vector<Point> points_;
};

}  // namespace Tolvaran::Engine
