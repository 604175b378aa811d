/*
 * Makes, moves and draws short-lived pictures. Each animation step emits those that are due,
 * advances them all and drops the outlived; drawing only blends size and colour by age.
 */
#include "engine/visual/particles.h"

#include <numbers>

#include "engine/app/random.h"
#include "engine/app/time.h"

namespace Tolvaran::Engine {

void Particles::emit(int count) {
  Vec2 place = object()->position().xy();
  for (int i = 0; i < count; ++i)
    all_.push_back({place + Random::inCircle() * spread, speed + Random::inCircle() * scatter, 0,
                    turning ? Random::range(0.f, 360.f) : 0, Random::range(-turning, turning)});
}

void Particles::onAnimate() {
  float seconds = paused ? 0 : Time::delta();
  due_ += perSecond * seconds;
  emit(int(due_));
  // Keeps the fraction for later: 30 a second in steps of 0.02 give 0.6, then 1.2, so one is made
  // and 0.2 stays.
  due_ -= std::floor(due_);
  for (One& one : all_) {
    one.age += seconds;
    one.speed.y -= gravity * seconds;
    one.at += one.speed * seconds;
    one.angle += one.turning * seconds;
  }
  std::erase_if(all_, [this](const One& one) { return one.age >= life; });
}

void Particles::draw(DrawQueue& queue) {
  SpriteDraw one{.sprite = sprite, .order = drawOrder(), .material = sharedMaterial()};
  if (glowing) one.extra.g = 255;
  for (const One& particle : all_) {
    float t = particle.age / life, size = lerp(startSize, endSize, t);
    one.place = Affine::move(particle.at) * Affine::turn(particle.angle * std::numbers::pi_v<float> / 180) *
                Affine::scale(size, size);
    one.color = lerp(startColor, endColor, t);
    queue.add(one);
  }
}

}  // namespace Tolvaran::Engine
#include "engine/visual/particles.inc"
