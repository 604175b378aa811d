#pragma once
#include "engine/visual/drawable.h"

namespace Tolvaran {

class Thing;

// A light that flies along an arc with a trail behind it, also while the game is paused.
class FlyLineRender : public Engine::Drawable {
  GAME_CLASS(FlyLineRender)
 public:
  // The ends of the line follow begin and end, as long as these are there. cb hears where it has arrived.
  static FlyLineRender* Fly(Vec3 from, Vec3 to, float t, Color color = {1, 1, 1, 1}, Action<Vec3> cb = {},
                            Thing* begin = nullptr, Thing* end = nullptr);
  Vec3 GetPointAtTime(float s) const;  // 0 to 1
  HIDDEN void draw(Engine::DrawQueue& queue) override;

 protected:
  void onAnimate() override;

 private:
  Vec3 from_, to_;
  Color color_;
  float MaxT = 1, T = 0;
  Action<Vec3> CallBack;
  Ref<Thing> begin, end;
};

// A straight ray that grows to its end, and lasts for seconds of the running game; with 0, until it is killed.
class BeamRender : public Engine::Drawable {
  GAME_CLASS(BeamRender)
 public:
  static BeamRender* Begin(Vec3 from, Vec3 to, float t, Color color = {1, 1, 1, 1}, Action<Vec3> cb = {},
                           Thing* begin = nullptr, Thing* end = nullptr);
  void SetColor(Color c) { color_ = c; }
  void Kill() { T = 0.01f; }
  HIDDEN Engine::SceneObject* foot();  // stands where it starts
  HIDDEN void draw(Engine::DrawQueue& queue) override;

 protected:
  void onAnimate() override;

 private:
  Vec3 tip() const { return beginpos + (endpos - beginpos) * disf; }

  Vec3 beginpos, endpos;
  Color color_;
  float T = 0, disf = 0;
  Engine::Handle<Engine::SceneObject> foot_;
  Action<Vec3> CallBack;
  Ref<Thing> begin, end;
};

// A bright core within a coloured shine, through places of the picture; towards its start it fades to `tail`.
void drawShine(Engine::DrawQueue& queue, std::span<const Vec2> points, float width, Color color, float tail);

}  // namespace Tolvaran
