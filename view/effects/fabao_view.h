/*
 * Holds the wishes of the game beside the state that is shown, so that a treasure which is told
 * its place in steps still moves smoothly. The overrides mostly just store a value; the picture
 * changes when draw is called for object_.
 */
#pragma once
#include "engine/visual/drawable.h"
#include "game/stage/fabao_picture.h"

namespace Tolvaran {

class FabaoBase;
class Npc;

// A magic treasure that flies, with its trail and the thread by which its owner leads it.
class FabaoHelper : public FabaoPicture {
  GAME_CLASS(FabaoHelper)
 public:
  HIDDEN explicit FabaoHelper(FabaoBase* treasure);
  // Made this way it has no object_ and no treasure, so nothing calls draw.
  FabaoHelper() = default;
  // Named with its class because a destructor doesn't reach overrides of derived classes anyway.
  ~FabaoHelper() override { FabaoHelper::Leave(); }

  void SetNextPos(Vec3 pos, bool jump = false) override;
  void SetNextAng(float ang) override { nextang = ang; }
  void SetTarget(Vec3 pos) override;
  // A height of 5 counts as 0.5; 10 and more count as full.
  void SetHeight(float h) override { height_ = std::clamp(h / 10, 0.f, 1.f); }
  void SetTrailLength(float seconds) override { traillength = seconds; }
  void SetTrailIndex(int index) override;
  void SetScale(float s) override { scale = s; }
  // Only permits the thread; isLed has further conditions.
  void SetLineEnable(bool on) override { led_ = on; }
  void ShowSpr() override { shown_ = true; }
  void HideSpr() override { shown_ = false; }
  void Leave() override;

  HIDDEN void draw(Engine::DrawQueue& queue);

 private:
  enum class Trail { Ribbon, Faint, Twin, Dust, Embers, Coil, Echoes, Blossoms };
  struct Trace {
    Vec2 at;
    // Age in seconds of the running game, angle in degrees.
    float age, angle;
  };
  void glide(float dt);
  float longestTrace() const;
  Engine::Affine placeOf(Vec2 at, float angle, float size) const;
  void drawTrail(Engine::DrawQueue& queue, float size) const;
  void drawPieces(Engine::DrawQueue& queue) const;
  void drawThread(Engine::DrawQueue& queue) const;
  Vec2 handOf(Npc& npc) const;
  bool isLed() const;

  // Null after Leave.
  Ref<FabaoBase> fabao;
  Engine::Handle<Engine::SceneObject> object_;
  Ref<Engine::Sprite> sprite_;
  Color color_{1, 1, 1, 1}, shine_{1, 1, 1, 1}, trailColor_{1, 1, 1, 1}, power_{1, 1, 1, 1};
  Trail trail_ = Trail::Ribbon;
  // Oldest first, so trails fade towards the front of the list.
  std::vector<Trace> traces_;
  Vec2 at_, nextpos, target;
  float angle_ = 0, nextang = 0, height_ = 0, scale = 1, size_ = 1, traillength = 0.3f, clock_ = 0;
  bool placed_ = false, shown_ = true, led_ = true;
};

}  // namespace Tolvaran
