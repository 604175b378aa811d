#pragma once
#include "engine/visual/drawable.h"
#include "game/stage/fabao_picture.h"
#include "view/effects/effect_pool.h"

namespace Tolvaran {

class FabaoBase;

// A magic treasure that flies, with a shining trail and the thread by which its owner leads it.
class FabaoHelper : public FabaoPicture {
  GAME_CLASS(FabaoHelper)
 public:
  HIDDEN explicit FabaoHelper(FabaoBase* treasure);
  FabaoHelper() = default;
  ~FabaoHelper() override { FabaoHelper::Leave(); }

  void SetNextPos(Vec3 pos, bool jump = false) override;
  void SetNextAng(float ang) override { nextang = ang; }
  void SetTarget(Vec3 pos) override;
  void SetHeight(float h) override { height_ = std::clamp(h / 10, 0.f, 1.f); }
  void SetTrailLength(float seconds) override { traillength = seconds; }
  void SetTrailIndex(int index) override;
  void SetScale(float s) override { scale = s; }
  void SetLineEnable(bool on) override { led_ = on; }
  void ShowSpr() override { shown_ = true; }
  void HideSpr() override { shown_ = false; }
  void Leave() override;

  HIDDEN void draw(Engine::DrawQueue& queue);

 private:
  struct Trace {
    Vec2 at;
    float age;
  };
  void glide(float dt);
  void drawThread(Engine::DrawQueue& queue) const;

  Ref<FabaoBase> fabao;
  Engine::Handle<Engine::SceneObject> object_;
  Ref<Engine::Sprite> sprite_;
  Color color_{1, 1, 1, 1}, shine_{1, 1, 1, 1};
  std::vector<Trace> trail_;
  Vec2 at_, nextpos, target;
  float angle_ = 0, nextang = 0, height_ = 0, scale = 1, traillength = 0.3f;
  bool placed_ = false, shown_ = true, led_ = true;
};

// Dark clouds gather over somebody.
class JieCloudView : public CloudPicture {
  GAME_CLASS(JieCloudView)
 public:
  void SetPos(Vec3 pos) override;
  void SetMode(bool ofFaith) override;
  void SetP(float p) override;
  void Begin(bool openbolt) override;
  void Kill() override { cloud = {}, bolt = {}, FaithObj = {}; }

 private:
  HeldEffect cloud, bolt, FaithObj;
  Vec3 pos_;
  float gathered_ = 0;
};

}  // namespace Tolvaran
