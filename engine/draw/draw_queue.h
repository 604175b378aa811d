#pragma once
#include "engine/draw/camera_view.h"
#include "engine/draw/mesh.h"
#include "engine/draw/painter.h"
#include "engine/draw/sprite.h"
#include "engine/draw/still_ground.h"

namespace Tolvaran::Engine {

// Sorting layers, back to front. Buildings, high plants and people share one band, so that they cover each other by
// their rows.
enum class SortingLayer : int {
  Ground = 0,  // kept from frame to frame as long as nothing on it changes
  PlantLow = 10,
  Item = 11,
  Standing = 20,
  Default = 30,
  Light = 40,  // light and fog fall on what lies below
  Marker = 50,
  UI = 60,
};
// "PlantLow", "Building", "PlantHigh", "Npc", "UI", ...
SortingLayer sortingLayer(std::string_view name);

// Later ones cover earlier ones: first by layer, then by order, then the greater depth lies farther back.
// What is equal in all is drawn in the order of adding.
struct DrawOrder {
  SortingLayer layer = SortingLayer::Default;
  int order = 0;
  float depth = 0;
};

struct SpriteDraw {
  const Sprite* sprite = nullptr;
  Affine place;  // of the sprite's pivot, on the map
  DrawOrder order;
  Color32 color{255, 255, 255, 255};  // for shaders of the game's own it can be anything: the bytes arrive as they are
  Color32 extra{0, 0, 0, 0};          // of "Sprite": r how grey, g how much it only adds light
  bool flipX = false, flipY = false;
  const Material* material = nullptr;
};

// All that one camera draws in a frame, in any order of adding.
class DrawQueue {
 public:
  void begin(const CameraView& view);
  void add(const SpriteDraw& draw);
  // Triangles in map coordinates.
  void add(const Paint& paint, std::span<const Vertex> vertices, std::span<const uint32_t> triangles,
           const DrawOrder& order);
  void add(const Paint& paint, const Rect& area, const DrawOrder& order, Color32 color = {255, 255, 255, 255});
  void add(const Mesh& mesh, const Material& material, const Affine& place, const DrawOrder& order,
           Color32 color = {255, 255, 255, 255});
  // A line through points, getting wider and changing its colour from start to end.
  void line(std::span<const Vec2> points, float startWidth, float endWidth, Color32 start, Color32 end,
            const DrawOrder& order);
  void finish(Texture* target = nullptr);

  const CameraView& view() const { return view_; }
  size_t spriteCount() const { return items_.size(); }
  size_t batchCount() const { return painter_.batchCount(); }

 private:
  struct Item {
    Paint paint;
    size_t firstVertex, vertexCount, firstIndex, indexCount;
  };
  struct Place {
    uint64_t key;
    uint32_t item;
    bool operator<(const Place& o) const { return key != o.key ? key < o.key : item < o.item; }
  };
  void push(const Paint& paint, const DrawOrder& order, size_t firstVertex, size_t firstIndex);
  DrawnShape shapeOf(const Place& place) const;

  CameraView view_;
  Affine toPixels_;
  std::vector<Item> items_;
  std::vector<Place> places_;
  std::vector<Vertex> vertices_;
  std::vector<uint32_t> indices_;
  Painter painter_;
  StillGround ground_;
};

}  // namespace Tolvaran::Engine
