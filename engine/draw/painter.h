#pragma once
#include <span>

#include "engine/draw/affine.h"
#include "engine/draw/material.h"

namespace Tolvaran::Engine {

struct Vertex {
  Vec2 at;  // pixels from the top left
  Vec2 uv;
  Color32 color{255, 255, 255, 255};
  // For the shader. Of "Sprite": r how grey it is, g how much it only adds light instead of covering.
  Color32 extra{0, 0, 0, 0};
};

// What triangles are filled with.
struct Paint {
  Shader* shader;
  Texture* texture;
  const Material* material = nullptr;
  int level = -1;  // which of the reduced textures; below 0 the one that fits
  bool operator==(const Paint&) const = default;
};

// Draws triangles so that later ones cover earlier ones, with few changes of paint: a triangle joins an earlier
// batch of its paint when nothing that was drawn in between lies below it.
class Painter {
 public:
  // toMap places the pixels on the map, for shaders that ask where they are.
  void begin(int width, int height, const Affine& toMap = {});
  void add(const Paint& paint, std::span<const Vertex> vertices, std::span<const uint32_t> triangles);
  void quad(const Paint& paint, const Vertex (&corners)[4]);  // in the order of a walk around it
  // Where the picture goes: to the device or into a target, and there with its lower left corner at a place.
  struct Destination {
    Texture* target = nullptr;
    std::optional<Color> background;  // without one, it is drawn over what is there
    int left = 0, low = 0;
    float layers = 128;  // of whatever lies over one another, if mods take part
  };
  void finish(const Destination& to);

  int width() const { return width_; }
  int height() const { return height_; }
  size_t batchCount() const { return used_; }
  size_t triangleCount() const;

 private:
  struct Batch {
    Paint paint;
    int level;  // of the texture
    std::vector<uint32_t> triangles;
  };
  struct Use {
    Paint paint;
    int level;
    std::vector<int> batches;  // ascending
  };
  Batch& batchFor(const Paint& paint, int level, std::span<const Vertex> vertices);

  static constexpr int fieldSize = 32;
  int width_ = 0, height_ = 0, columns_ = 0, rows_ = 0;
  Affine toMap_;
  std::vector<int> topBatch_;  // for each field of the picture, the last batch that drew there
  std::vector<Batch> batches_;
  size_t used_ = 0;
  std::vector<Use> uses_;
  size_t usesUsed_ = 0, lastUse_ = 0;
  std::vector<Vertex> vertices_;
  std::vector<uint32_t> indices_;
};

}  // namespace Tolvaran::Engine
