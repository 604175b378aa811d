#pragma once
#include "engine/draw/draw_queue.h"

namespace Tolvaran::Engine {

struct Lamp {
  Vec2 at;
  float radius = 4;
  Color color{1, 0.8f, 0.5f};
  float strength = 1;
  bool indoors = false, adds = true;
  bool operator==(const Lamp&) const = default;
};

// Day colour, lamps and fog over what has been drawn of the map. It is drawn small and kept while nothing changes.
class LightMap {
 public:
  static constexpr int apron = 7;  // cells beyond the map's border in which it gets dark

  // The colour of the day: 1 shows pictures as they are.
  void setAmbient(Color color);
  // How bright lamps appear, under the sky and in rooms. Below 0, that follows the colour of the day.
  void setLampShares(float outside, float inside);
  // Lamps are drawn anew when they change or when the camera moves.
  void setLamps(std::vector<Lamp> lamps);
  // The shadows of clouds: how dark, and how far the wind has carried them.
  void setClouds(float shade, Vec2 drift);
  // One byte for each cell: 0 seen, 127 remembered, 255 never seen. Smoothed here.
  void setFog(std::span<const uint8_t> cells, int size);

  void draw(DrawQueue& queue);

 private:
  void drawLamps(const CameraView& view);
  void drawClouds(const CameraView& view);
  void drawVeil(const CameraView& view);

  Color ambient_{1, 1, 1};
  float shade_ = 0, outside_ = -1, inside_ = -1;
  Vec2 drift_;
  std::vector<Lamp> lamps_;
  bool changed_ = true, fogChanged_ = true;
  CameraView drawnFor_;
  Ref<Texture> light_, fog_, veil_;
  Painter painter_;
};

}  // namespace Tolvaran::Engine
