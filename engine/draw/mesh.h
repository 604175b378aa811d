#pragma once
#include "core/math/vec.h"
#include "engine/draw/identity.h"
#include "engine/draw/texture.h"

namespace Tolvaran::Engine {

// Triangles made by code. They are drawn flat: z counts for nothing.
struct Mesh : Object {
  const int id = nextIdentity();
  std::string name;
  std::vector<Vec3> vertices;
  std::vector<Vec2> uv;         // (0, 0) where there are too few
  std::vector<Color32> colors;  // white where there are too few
  std::vector<uint32_t> triangles;

  // A rectangle with the whole texture, its lower left corner at the origin.
  static Ref<Mesh> rectangle(float width, float height) {
    auto mesh = make<Mesh>();
    mesh->vertices = {{0, 0}, {0, height}, {width, height}, {width, 0}};
    mesh->uv = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    mesh->triangles = {0, 1, 2, 0, 2, 3};
    return mesh;
  }
};

}  // namespace Tolvaran::Engine
