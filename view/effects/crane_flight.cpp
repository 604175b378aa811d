#include "view/effects/crane_flight.h"

#include "engine/app/random.h"
#include "view/map/sight.h"

namespace Tolvaran {

using namespace Engine;

void CraneFlight::begin(SceneObject* parent, Vec2 over, float mapSide) {
  constexpr float Speed = 3;
  const float along = Random::range(0.f, mapSide);
  const Vec2 sides[] = {{0, along}, {mapSide, along}, {along, 0}, {along, mapSide}};
  const Vec2 start = sides[Random::range(0, 4)], way = (over - start).normalized();
  auto object = SceneObject::create("crane", parent);
  object->setPosition({start.x, start.y, 0});
  auto flight = object->add<CraneFlight>();
  flight->speed_ = way * Speed;
  flight->left_ = mapSide * 1.5f / Speed;
  flight->bird_ = object->add<FigureRenderer>();
  flight->bird_->figure = Figure::animal("crane");
  flight->bird_->figure.motion.play("Fly");
  flight->bird_->figure.facing = std::atan2(way.x, way.y) * 57.29578f;
  flight->bird_->figure.scale = Random::range(0.6f, 0.9f) * 1.4f;
  flight->bird_->sortingLayer = SortingLayer::Marker;
  flight->bird_->lift = 3;
}

void CraneFlight::onAnimate() {
  float dt = Sight::gameDelta();
  bird_->figure.motion.paused = dt == 0;
  Vec3 at = object()->position();
  object()->setPosition({at.x + speed_.x * dt, at.y + speed_.y * dt, at.z});
  if ((left_ -= dt) <= 0) object()->destroy();
}

}  // namespace Tolvaran

#include "view/effects/crane_flight.inc"
