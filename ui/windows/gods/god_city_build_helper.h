#pragma once
#include <map>

#include "practice/gods/god_practice.h"

namespace Tolvaran {

namespace Engine {
class Canvas;
}

// The picture of a god's city: terraced rings in the clouds, seen from above at a slant. It reads the record each time
// that it is drawn, and keeps only the point of view and what is still moving.
class GodCityBuildHelper : public Object {
  GAME_CLASS(GodCityBuildHelper)
 public:
  int selected = -1;  // a cell
  int marked = -1;    // the same, while nothing is built there
  Str preview;        // a building, shown faintly on the selected cell

  void InitCity(GodPractice* god, Vec2 size);
  void Update(float dt);  // lets cells that are new drop in
  void turn(float degrees) { turn_ += degrees; }
  void zoom(float degrees) { fieldOfView_ = std::clamp(fieldOfView_ - degrees, 20.f, 50.f); }
  void raise(int cell) { risingSince_[cell] = clock_; }  // its building is new

  int cellAt(Vec2 point) const;  // -1 for none
  Vec2 middleOf(int cell) const;
  Vec2 above(int cell) const;                   // over its roof
  static int viewLevel(int level, int levels);  // 0 to 2
  HIDDEN void paint(Engine::Canvas& canvas) const;

 private:
  float unit() const;  // the width of a ring on the screen
  Vec2 project(float radius, float angle, int ring) const;
  std::vector<Vec2> arc(int cell, float radius) const;
  std::vector<int> cellsFromBehind() const;
  GCityBuilding* buildingOn(int cell) const;
  Vec2 dropOf(int cell) const;
  void paintClouds(Engine::Canvas& canvas, bool front) const;
  void paintGround(Engine::Canvas& canvas, int cell) const;
  void paintBuilding(Engine::Canvas& canvas, int cell) const;

  Ref<GodPractice> god_;
  Vec2 size_;
  float turn_ = 0, fieldOfView_ = 35, clock_ = 0;
  std::map<int, float> landsAt_, risingSince_;
};

}  // namespace Tolvaran
