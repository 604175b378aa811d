#pragma once
#include "core/math/color.h"
#include "engine/scene/scene_object.h"
#include "engine/tween/ease.h"

namespace Tolvaran::Engine {

// Manual ones move only while the world runs: it advances them itself.
enum class TweenClock : uint8_t { Frame, Real, FixedStep, Manual };
enum class TweenLoop : uint8_t { Restart, BackAndForth };

// A change over time. It runs from its creation on; what it starts from is read when it begins to move.
//
//   Tween::move(view, target, 0.5f)->ease(Ease::Linear)->onEnd([this] { arrive(); });
class Tween : public Object {
 public:
  static Tween* move(SceneObject* object, Vec3 to, float seconds);
  static Tween* moveLocal(SceneObject* object, Vec3 to, float seconds);
  static Tween* moveAxis(SceneObject* object, int axis, float to, float seconds);  // 0, 1, 2: x, y, z
  static Tween* moveLocalAxis(SceneObject* object, int axis, float to, float seconds);
  static Tween* turn(SceneObject* object, Vec3 toAngles, float seconds);
  static Tween* turnLocal(SceneObject* object, Vec3 toAngles, float seconds);
  static Tween* scale(SceneObject* object, Vec3 to, float seconds);
  // Hops of this height along the way, which is even.
  static Tween* jump(SceneObject* object, Vec3 to, float height, int count, float seconds);
  // Away and back this often; randomness is how far, in degrees, the direction strays from a line.
  static Tween* shake(SceneObject* object, Vec3 strength, float seconds, int perSecond = 10, float randomness = 90,
                      bool fading = true);
  // Any value that lerp knows: numbers, vectors, colours.
  template <class V>
  static Tween* value(std::function<V()> get, std::function<void(V)> set, V to, float seconds);
  template <class V>
  static Tween* value(V from, V to, float seconds, std::function<void(V)> set);
  static Tween* wait(float seconds);
  // Tweens one after another. They take the clock of the whole.
  static Tween* sequence(const std::vector<Ref<Tween>>& parts);
  static Tween* together(const std::vector<Ref<Tween>>& parts);

  Tween* ease(Ease ease);  // out-quad unless set
  Tween* delay(float seconds);
  Tween* loops(int count, TweenLoop kind = TweenLoop::Restart);  // below 0: without end
  Tween* clock(TweenClock clock);
  Tween* owner(const Entity* owner);  // when it is destroyed, the tween ends without its callback
  Tween* onEnd(std::function<void()> callback);
  Tween* onStep(std::function<void()> callback);

  bool active() const { return !ended_; }
  bool playing() const { return !ended_ && !paused_; }
  void pause() { paused_ = true; }
  void play() { paused_ = false; }
  void restart();                    // from where it started the first time, also after its end
  void kill(bool complete = false);  // complete: at its end place, with its callback
  static void killAll(const Entity* owner, bool complete = false);
  static bool any(const Entity* owner);

  static void advance(TweenClock clock, float seconds);
  static void reset();

 private:
  struct Part {
    Ref<Tween> tween;
    double start;
  };
  using Show = std::function<void(float)>;

  static Tween* create(const Entity* owner, float seconds, std::function<Show()> begin);
  static Tween* combine(std::vector<Part> parts);
  template <class V>
  static Tween* change(const Entity* owner, std::function<V()> get, std::function<void(V)> set, V to, float seconds);
  double length() const;
  bool seek(double time);  // true at the end
  void finish();
  bool orphaned() const { return owner_ && owner_->destroyed(); }

  std::function<Show()> begin_;  // reads the start and gives what shows a part of the way
  Show show_;
  Ref<const Entity> owner_;
  std::function<void()> end_, step_;
  double time_ = 0;
  float seconds_ = 0, delay_ = 0;
  int loops_ = 1;
  Ease ease_ = Ease::OutQuad;
  TweenLoop loopKind_ = TweenLoop::Restart;
  TweenClock clock_ = TweenClock::Frame;
  bool paused_ = false, ended_ = false, listed_ = false;

  static inline std::vector<Ref<Tween>> all_;
};

// Unlike core's lerp these go beyond both ends: some ways of easing need it.
inline float between(float a, float b, float t) { return a + (b - a) * t; }
inline Vec2 between(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }
inline Vec3 between(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }
inline Color between(Color a, Color b, float t) { return a * (1 - t) + b * t; }

template <class V>
Tween* Tween::change(const Entity* owner, std::function<V()> get, std::function<void(V)> set, V to, float seconds) {
  return create(owner, seconds,
                [get, set, to]() -> Show { return [from = get(), set, to](float t) { set(between(from, to, t)); }; });
}

template <class V>
Tween* Tween::value(std::function<V()> get, std::function<void(V)> set, V to, float seconds) {
  return change<V>(nullptr, std::move(get), std::move(set), to, seconds);
}

template <class V>
Tween* Tween::value(V from, V to, float seconds, std::function<void(V)> set) {
  return change<V>(
      nullptr, [from] { return from; }, std::move(set), to, seconds);
}

}  // namespace Tolvaran::Engine
