#pragma once
#include "map/per_cell.h"

namespace Tolvaran {

// How much snow lies on each cell, 0 to 255. It changes in passes over the whole map, a slice in each step.
class SnowData : public Object {
  GAME_CLASS(SnowData)
 public:
  SAVED_P Str get_data() const;
  void set_data(const Str& text);

  void Init(int x, int y);
  void LoadInit(int x, int y);
  uint8_t GetSnow(int key) const { return size_t(key) < snow_.size() ? snow_[key] : 0; }
  void Step(float dt);
  void SetAllSnow(float v);  // 0 to 1, where it is cold
  void AllSnow(uint8_t v);
  // The share of trees, buildings and roofs that is white. Light snow stays on them, though not on the ground.
  HIDDEN float onThings() const { return onThings_; }
  HIDDEN void setOnThings(float share) { onThings_ = std::clamp(share, 0.f, 1.f); }
  void Destroy() {}

 private:
  PerCell<uint8_t> snow_;
  float onThings_ = 0;
  int next_ = 0;
  bool lies_ = true;     // somewhere, as far as the last pass saw
  bool seldom_ = false;  // nothing to be expected of this pass
};

}  // namespace Tolvaran
