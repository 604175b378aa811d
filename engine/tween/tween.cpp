/*
 * Runs changes over time from one shared list. Creating a tween lists it; advance() adds time to
 * the listed ones of its clock, seek() turns that time into a part of the way and shows it, and
 * finish() calls back at the end. Combined tweens leave the list and are driven by the one that
 * holds them. Callbacks may create, kill or combine tweens during all this, so loops that can call
 * them walk a copy of the list.
 */
#include "engine/tween/tween.h"

#include "engine/app/guarded.h"

namespace Tolvaran::Engine {

Tween* Tween::create(const Entity* owner, float seconds, std::function<Show()> begin) {
  auto tween = make<Tween>();
  tween->owner_ = owner;
  tween->seconds_ = std::max(seconds, 0.f);
  tween->begin_ = std::move(begin);
  tween->listed_ = true;
  all_.push_back(tween);
  return tween;
}

Tween* Tween::ease(Ease ease) { return ease_ = ease, this; }
Tween* Tween::delay(float seconds) { return delay_ = seconds, this; }
Tween* Tween::loops(int count, TweenLoop kind) { return loops_ = count, loopKind_ = kind, this; }
Tween* Tween::clock(TweenClock clock) { return clock_ = clock, this; }
Tween* Tween::owner(const Entity* owner) { return owner_ = owner, this; }
Tween* Tween::onEnd(std::function<void()> callback) { return end_ = std::move(callback), this; }
Tween* Tween::onStep(std::function<void()> callback) { return step_ = std::move(callback), this; }

// The delay counts once, not for each loop: delay 1 and 3 loops of 2 seconds make 7.
double Tween::length() const { return loops_ < 0 ? HUGE_VAL : delay_ + double(seconds_) * loops_; }

// With delay 1 and 3 loops of 2 seconds, time 6 gives 2.5 turns: turn 2, part 0.5. At the end the
// last turn is taken with part 1, so that the end is shown and not the start of another loop.
bool Tween::seek(double time) {
  if (time < delay_) return false;
  // Done once, after the delay; loops and restarts keep the start that was read here.
  if (!show_) show_ = begin_();
  bool over = time >= length();
  double turns = over ? loops_ : (time - delay_) / seconds_;
  double turn = over ? loops_ - 1 : std::floor(turns);
  float part = turns - turn;
  if (loopKind_ == TweenLoop::BackAndForth && std::fmod(turn, 2) == 1) part = 1 - part;
  // Eased after the mirroring, so the way back follows the same curve in reverse.
  show_(eased(ease_, part));
  if (step_) step_();
  return over;
}

void Tween::finish() {
  // Set before the callback, so that a restart from within it holds.
  ended_ = true;
  if (end_) end_();
}

void Tween::restart() {
  time_ = 0;
  paused_ = ended_ = false;
  // Puts the object back at once instead of at the next advance; in a combined tween this also
  // revives the parts that had ended.
  if (show_) show_(0);
  if (!std::exchange(listed_, true)) all_.emplace_back(this);
}

void Tween::kill(bool complete) {
  if (ended_) return;
  // Comes first, so that a kill from a callback below returns at once. The tween stays listed
  // until the next advance removes it.
  ended_ = true;
  if (!complete || loops_ < 0 || orphaned()) return;
  seek(length());
  finish();
}

void Tween::killAll(const Entity* owner, bool complete) {
  // Parts of a combined tween are off the list, so a sequence is found by its own owner and not by
  // those of its parts.
  for (auto& tween : std::vector(all_))
    if (tween->owner_ == owner) tween->kill(complete);
}

bool Tween::any(const Entity* owner) {
  return std::any_of(all_.begin(), all_.end(), [&](auto& tween) { return tween->owner_ == owner && tween->active(); });
}

void Tween::advance(TweenClock clock, float seconds) {
  for (auto& tween : std::vector(all_)) {
    if (!tween->listed_) continue;  // it has become a part of another meanwhile
    // Ends without showing anything more, as the object to be changed may be the destroyed owner.
    if (tween->orphaned()) tween->ended_ = true;
    if (tween->playing() && tween->clock_ == clock)
      guarded("tween", [&] {
        // A callback within seek() may have killed the tween; the second check prevents finishing
        // it twice.
        if (tween->seek(tween->time_ += seconds) && !tween->ended_) tween->finish();
      });
  }
  // Sets the flag along with the removal, as restart() relies on it to list a tween just once.
  std::erase_if(all_, [](auto& tween) { return !(tween->listed_ = !tween->ended_); });
}

void Tween::reset() { all_.clear(); }

Tween* Tween::wait(float seconds) {
  return create(nullptr, seconds, [] { return [](float) {}; });
}

// Each part starts where the one before ends: lengths 1 and 2 give starts 0 and 1. Lengths are
// read here, so delays and loops of the parts must be set before.
Tween* Tween::sequence(const std::vector<Ref<Tween>>& parts) {
  std::vector<Part> timed;
  double start = 0;
  for (auto& tween : parts) {
    timed.push_back({tween, start});
    start += tween->length();
  }
  return combine(std::move(timed));
}

Tween* Tween::together(const std::vector<Ref<Tween>>& parts) {
  std::vector<Part> timed;
  for (auto& tween : parts) timed.push_back({tween, 0});
  return combine(std::move(timed));
}

Tween* Tween::combine(std::vector<Part> parts) {
  double end = 0;
  for (auto& [tween, start] : parts) {
    // Otherwise advance() would move the part a second time.
    std::erase(all_, tween);
    tween->listed_ = false;
    end = std::max(end, start + tween->length());
  }
  auto show = [parts, end, last = 0.f](float t) mutable {
    // Time running backwards means a new loop or a restart, so parts that had ended may run again.
    bool newLoop = t < last;
    last = t;
    for (auto& [tween, start] : parts) {
      if (newLoop) tween->ended_ = false;
      if (tween->ended_ || t * end < start) continue;
      // At the end each part gets its exact length, since t * end - start could fall short by
      // rounding and leave it unfinished.
      if (tween->orphaned())
        tween->ended_ = true;
      else if (tween->seek(t >= 1 ? tween->length() : t * end - start))
        tween->finish();
    }
  };
  return create(nullptr, end, [show] { return show; })->ease(Ease::Linear);
}

Tween* Tween::move(SceneObject* object, Vec3 to, float seconds) {
  return change<Vec3>(
      object, [=] { return object->position(); }, [=](Vec3 v) { object->setPosition(v); }, to, seconds);
}

Tween* Tween::moveLocal(SceneObject* object, Vec3 to, float seconds) {
  return change<Vec3>(
      object, [=] { return object->localPosition(); }, [=](Vec3 v) { object->setLocalPosition(v); }, to, seconds);
}

static float& part(Vec3& v, int axis) { return axis == 0 ? v.x : axis == 1 ? v.y : v.z; }

Tween* Tween::moveAxis(SceneObject* object, int axis, float to, float seconds) {
  auto get = [=] {
    Vec3 position = object->position();
    return part(position, axis);
  };
  // Reads the position afresh, so the other axes stay free for other tweens.
  auto set = [=](float v) {
    Vec3 position = object->position();
    part(position, axis) = v;
    object->setPosition(position);
  };
  return change<float>(object, get, set, to, seconds);
}

Tween* Tween::moveLocalAxis(SceneObject* object, int axis, float to, float seconds) {
  auto get = [=] {
    Vec3 position = object->localPosition();
    return part(position, axis);
  };
  auto set = [=](float v) {
    Vec3 position = object->localPosition();
    part(position, axis) = v;
    object->setLocalPosition(position);
  };
  return change<float>(object, get, set, to, seconds);
}

// The short way round about each axis.
static Vec3 nearest(Vec3 from, Vec3 to) {
  // From 350 to 10 the remainder of -340 is 20, so the turn goes to 370. No turn is longer than
  // 180 degrees.
  auto near = [](float a, float b) { return a + std::remainder(b - a, 360.f); };
  return {near(from.x, to.x), near(from.y, to.y), near(from.z, to.z)};
}

Tween* Tween::turn(SceneObject* object, Vec3 toAngles, float seconds) {
  return create(object, seconds, [=]() -> Show {
    Vec3 from = object->angles(), to = nearest(from, toAngles);
    return [=](float t) { object->setAngles(between(from, to, t)); };
  });
}

Tween* Tween::turnLocal(SceneObject* object, Vec3 toAngles, float seconds) {
  return create(object, seconds, [=]() -> Show {
    Vec3 from = object->localAngles(), to = nearest(from, toAngles);
    return [=](float t) { object->setLocalAngles(between(from, to, t)); };
  });
}

Tween* Tween::scale(SceneObject* object, Vec3 to, float seconds) {
  return change<Vec3>(
      object, [=] { return object->localScale(); }, [=](Vec3 v) { object->setLocalScale(v); }, to, seconds);
}

}  // namespace Tolvaran::Engine
