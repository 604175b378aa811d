#include "uikit/tweens.h"

#include "engine/app/time.h"
#include "uikit/element.h"

namespace Tolvaran::UI {
namespace {

using Engine::Tween;

struct Owned {
  const Element* owner;
  Ref<Tween> tween;
};
std::vector<Owned>& owned = *new std::vector<Owned>;  // elements may end last

Tween* own(const Element* owner, Tween* tween) {
  static int64_t cleaned = -1;  // once in a frame, as a script can begin thousands
  if (std::exchange(cleaned, Engine::Time::frame()) != Engine::Time::frame())
    std::erase_if(owned, [](auto& o) { return !o.tween->active(); });
  owned.push_back({owner, tween});
  return tween->clock(Engine::TweenClock::Real);
}

}  // namespace

Tween* Tweens::move(Element* e, Vec2 to, float seconds) {
  return own(e, Tween::value<Vec2>(
                    [e] {
                      return Vec2{e->get_x(), e->get_y()};
                    },
                    [e](Vec2 v) { e->setPosition(v.x, v.y); }, to, seconds));
}

Tween* Tweens::resize(Element* e, Vec2 to, float seconds) {
  return own(e, Tween::value<Vec2>(
                    [e] {
                      return Vec2{e->get_width(), e->get_height()};
                    },
                    [e](Vec2 v) { e->setSize(v.x, v.y); }, to, seconds));
}

Tween* Tweens::scale(Element* e, Vec2 to, float seconds) {
  return own(e, Tween::value<Vec2>(
                    [e] {
                      return Vec2{e->get_scaleX(), e->get_scaleY()};
                    },
                    [e](Vec2 v) { e->setScale(v.x, v.y); }, to, seconds));
}

Tween* Tweens::alpha(Element* e, float to, float seconds) {
  return own(e, Tween::value<float>([e] { return e->get_alpha(); }, [e](float v) { e->set_alpha(v); }, to, seconds));
}

Tween* Tweens::turn(Element* e, float toDegrees, float seconds) {
  return own(e, Tween::value<float>([e] { return e->get_rotation(); }, [e](float v) { e->set_rotation(v); }, toDegrees,
                                    seconds));
}

Tween* Tweens::number(Element* owner, float from, float to, float seconds, std::function<void(float)> set) {
  return own(owner, Tween::value<float>(from, to, seconds, std::move(set)));
}

Tween* Tweens::wait(Element* owner, float seconds, std::function<void()> then) {
  return own(owner, Tween::wait(seconds))->onEnd(std::move(then));
}

bool Tweens::running(const Element* element) {
  return std::any_of(owned.begin(), owned.end(), [&](auto& o) { return o.owner == element && o.tween->active(); });
}

void Tweens::kill(const Element* element, bool complete) {
  for (size_t i = 0; i < owned.size(); ++i)
    if (owned[i].owner == element) Ref<Tween>(owned[i].tween)->kill(complete);
}

}  // namespace Tolvaran::UI
