#pragma once
#include "engine/draw/camera_view.h"
#include "engine/draw/painter.h"

namespace Tolvaran::Engine {

// Triangles in pixels of the view, as parts of common lists.
struct DrawnShape {
  Paint paint;
  std::span<const Vertex> vertices;
  std::span<const uint32_t> triangles;
};

// Keeps the picture of the ground. Only what the camera newly sees and what has changed is drawn again.
class StillGround {
 public:
  // The view must stand on whole pixels. The shapes are in the order of drawing.
  void update(const CameraView& view, std::span<const DrawnShape> shapes);
  // Lays the picture under everything else.
  void draw(Painter& painter) const;

 private:
  struct Area {  // in pixels of the map; y points down
    int left = 0, top = 0, right = 0, bottom = 0;
    bool empty() const { return right <= left || bottom <= top; }
    Area common(const Area& o) const {
      return {std::max(left, o.left), std::max(top, o.top), std::min(right, o.right), std::min(bottom, o.bottom)};
    }
    Area around(const Area& o) const {
      if (empty()) return o;
      return {std::min(left, o.left), std::min(top, o.top), std::max(right, o.right), std::max(bottom, o.bottom)};
    }
  };
  struct Content {
    uint64_t hash;
    Area area;
    bool operator<(const Content& o) const { return hash < o.hash; }
  };
  Area changes(std::vector<Content>& now);
  void redraw(const Area& area, std::span<const DrawnShape> shapes);

  Ref<Texture> buffer_;  // the map's pixels repeat over it
  Area seen_;
  float scale_ = 0;
  Color background_;
  std::vector<Content> content_;
  Painter painter_;
};

}  // namespace Tolvaran::Engine
