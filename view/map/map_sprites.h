#pragma once
#include "engine/visual/drawable.h"

namespace Tolvaran {

// A picture that stands on the map for as long as somebody holds it. There are many thousands of them, so they are no
// scene objects, and only those near the camera cost anything.
class MapSprite : public Object {
 public:
  static constexpr float ThinsIn = 0.35f;  // seconds, until whom it hides is seen through it
  ~MapSprite() override;

  Ref<Engine::Sprite> sprite;
  Ref<Engine::Material> material, winter;  // the second under snow, if it takes any
  Engine::SortingLayer layer = Engine::SortingLayer::Standing;
  int order = 0;
  Vec2 offset;     // of the picture, from its place
  Vec2 away;       // how far it still has to fly there
  float size = 1;  // the share of its full size, while its thing turns into something else
  float back = 0;  // how much farther up the map than its place it is drawn
  float angle = 0;
  float sway = 0;  // how much it bends in the wind
  Vec2 scale{1, 1};
  Color32 color{255, 255, 255, 255}, extra{0, 0, 0, 0};
  bool flipX = false;
  bool visible = true;
  bool outdoors = false;  // snow falls on it
  bool isTree = false;    // people, animals and buildings are seen through it
  bool selected = false;

  Vec2 place() const { return place_; }
  void moveTo(Vec2 place);
  void draw(Engine::DrawQueue& queue);

 private:
  friend class MapSprites;
  const Engine::Material* shownMaterial() const;

  Vec2 place_;
  int chunk_ = -1;
  float thinned_ = 0;  // 1: whom it hides is seen through it
};

using BuiltCells = std::vector<uint8_t>;  // how much is built on each cell of a map

// While this object lives, whatever hides these places is transparent.
class PlanInSight {
 public:
  explicit PlanInSight(std::vector<Vec2> places);
  ~PlanInSight();
  PlanInSight(const PlanInSight&) = delete;
  PlanInSight& operator=(const PlanInSight&) = delete;

  const std::vector<Vec2> places;
};

// While this object lives, this selected building is drawn before the trees that would hide it, and a tree that stands
// on one of its places of work is seen well.
class SelectedInSight {
 public:
  SelectedInSight(const MapSprite& picture, std::vector<Vec2> feet, std::vector<Vec2> workplaces);
  ~SelectedInSight();
  SelectedInSight(const SelectedInSight&) = delete;
  SelectedInSight& operator=(const SelectedInSight&) = delete;

  const Ref<const MapSprite> picture;
  const std::vector<Vec2> feet, workplaces;
};

// What is built is seen through trees alone.
class BuiltInSight {
 public:
  explicit BuiltInSight(std::vector<Vec2> places);
  ~BuiltInSight();
  BuiltInSight(const BuiltInSight&) = delete;
  BuiltInSight& operator=(const BuiltInSight&) = delete;

 private:
  void count(int change);
  std::vector<Vec2> places_;
  std::shared_ptr<BuiltCells> cells_;  // of its map
};

// Draws them.
class MapSprites : public Engine::Drawable {
  GAME_CLASS(MapSprites)
 public:
  static void setSnow(float amount);  // 0 to 1
  // What stands before this place becomes transparent until it is forgotten; unless throughAll, only trees do so.
  // Gives its number, which wasHidden takes once all are forgotten.
  HIDDEN static int keepInSight(Vec2 feet, bool throughAll);
  HIDDEN static void keepNothingInSight();
  HIDDEN static bool wasHidden(int number);
  static void setWind(float force);  // from 1 on
  static void takesSnow(Engine::Material* material);
  static void clear();  // the map ends, also for what somebody still holds of it
  HIDDEN void draw(Engine::DrawQueue& queue) override;
};

}  // namespace Tolvaran
