#pragma once
#include "engine/visual/line_renderer.h"
#include "game/stage/fabao_picture.h"
#include "view/map/map_sprites.h"

namespace Tolvaran {

// A magic treasure that flies, with a shining trail.
class FabaoHelper : public FabaoPicture {
  GAME_CLASS(FabaoHelper)
 public:
  HIDDEN explicit FabaoHelper(FabaoBase* fabao);
  FabaoHelper() = default;

  void SetNextPos(Vec3 pos, bool jump = false) override;
  void SetNextAng(float ang) override;
  void SetHeight(float height) override { height_ = height; }
  void SetTrailLength(float length) override { trailLength_ = length; }
  void SetScale(float scale) override;
  void SetLineEnable(bool on) override;
  void ShowSpr() override { setShown(true); }
  void HideSpr() override { setShown(false); }
  void Leave() override;

 private:
  void setShown(bool shown);
  void follow();

  Ref<MapSprite> sprite_;
  Engine::Handle<Engine::LineRenderer> trail_;
  std::vector<Vec2> way_;
  float height_ = 0.6f, trailLength_ = 2;
};

// Dark clouds gather over somebody.
class JieCloudView : public CloudPicture {
  GAME_CLASS(JieCloudView)
 public:
  JieCloudView();
  void SetPos(Vec3 pos) override;
  void SetP(float p) override;
  void Kill() override { clouds_.clear(); }

 private:
  std::vector<Ref<MapSprite>> clouds_;
};

}  // namespace Tolvaran
